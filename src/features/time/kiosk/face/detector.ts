import { nets, TinyFaceDetectorOptions, tf } from '@vladmandic/face-api'
import weights from '@vladmandic/face-api/model/tiny_face_detector_model.bin?url'
import manifest from '@vladmandic/face-api/model/tiny_face_detector_model-weights_manifest.json'

const { tinyFaceDetector } = nets

type Weights = Parameters<typeof tf.io.decodeWeights>[1]

const options = new TinyFaceDetectorOptions({ inputSize: 160, scoreThreshold: 0.5 })

/** How much of the picture's width a face takes in front of a kiosk; people behind take less. */
const leastWidth = 0.15

/** Whether somebody stands before the camera. */
export async function hasFace(picture: HTMLVideoElement) {
  if (!tinyFaceDetector.isLoaded) {
    const bytes = await (await fetch(weights)).arrayBuffer()
    tinyFaceDetector.loadFromWeightMap(tf.io.decodeWeights(bytes, manifest[0]!.weights as Weights))
  }
  // The detector would wait for ever for a video that has no picture right now.
  if (picture.readyState < picture.HAVE_FUTURE_DATA) return false
  const faces = await tinyFaceDetector.locateFaces(picture, options)
  return faces.some(({ relativeBox }) => relativeBox.width > leastWidth)
}
