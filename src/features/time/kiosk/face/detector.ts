import {
  extractFaces,
  type FaceDetection,
  type FaceLandmarks68,
  nets,
  type Point,
  TinyFaceDetectorOptions,
  tf,
} from '@vladmandic/face-api'
import landmarkWeights from '@vladmandic/face-api/model/face_landmark_68_tiny_model.bin?url'
import landmarkManifest from '@vladmandic/face-api/model/face_landmark_68_tiny_model-weights_manifest.json'
import printWeights from '@vladmandic/face-api/model/face_recognition_model.bin?url'
import printManifest from '@vladmandic/face-api/model/face_recognition_model-weights_manifest.json'
import faceWeights from '@vladmandic/face-api/model/tiny_face_detector_model.bin?url'
import faceManifest from '@vladmandic/face-api/model/tiny_face_detector_model-weights_manifest.json'
import type { Face } from './visits'

const { tinyFaceDetector, faceLandmark68TinyNet, faceRecognitionNet } = nets

type Net = Pick<typeof faceRecognitionNet, 'isLoaded' | 'loadFromWeightMap'>
type Weights = Parameters<typeof tf.io.decodeWeights>[1]

async function load(net: Net, address: string, [manifest]: { weights: unknown }[]) {
  if (net.isLoaded) return
  const bytes = await (await fetch(address)).arrayBuffer()
  net.loadFromWeightMap(tf.io.decodeWeights(bytes, manifest!.weights as Weights))
}

export function prepare() {
  // The first look needs half the time: its programs are made for pictures and layers of any size.
  tf.ENV.set('WEBGL_USE_SHAPES_UNIFORMS', true)
  return Promise.all([
    load(tinyFaceDetector, faceWeights, faceManifest),
    // People can be captured without these as well.
    Promise.all([
      load(faceLandmark68TinyNet, landmarkWeights, landmarkManifest),
      load(faceRecognitionNet, printWeights, printManifest),
    ]).catch(() => {}),
  ])
}

/** What the library's types leave out. */
const engine = tf as unknown as {
  backend(): { gpgpu?: { gl: WebGLRenderingContext } }
  findBackendFactory(name: string): unknown
  removeBackend(name: string): void
  registerBackend(name: string, factory: unknown, priority: number): void
  setBackend(name: string): Promise<boolean>
}

/** The phone's graphics card, which does the work. */
const graphics = () => engine.backend().gpgpu?.gl

/** A phone may take its graphics card away, as after a sleep, and all that was kept there is lost. */
async function startAnew() {
  for (const net of [tinyFaceDetector, faceLandmark68TinyNet, faceRecognitionNet]) net.dispose(false)
  const backend = engine.findBackendFactory('webgl')
  engine.removeBackend('webgl')
  engine.registerBackend('webgl', backend, 2)
  await engine.setBackend('webgl')
  await prepare()
}

const options = new TinyFaceDetectorOptions({ inputSize: 224, scoreThreshold: 0.4 })

/** How much of the picture's width a face takes in front of a kiosk; people behind take less. */
const leastWidth = 0.15

/** Whoever the kiosk is for stands in front and in the middle: at the picture's edge a face counts half. */
const prominence = ({ relativeBox: { left, width } }: FaceDetection) =>
  width * (1 - Math.abs(left + width / 2 - 0.5))

/** How much wider than the face its picture is: servers tell it better with some room, but might take a neighbour's instead. */
const room = 0.75

/** The picture of one moment: the steps of a look take their time. */
const frame = document.createElement('canvas')

/** Whoever stands in front, without those beside them. */
const person = document.createElement('canvas')

function cutOut({ box: { left, right, width } }: FaceDetection) {
  const from = Math.max(0, Math.round(left - (room / 2) * width))
  person.width = Math.min(frame.width, right + (room / 2) * width) - from
  person.height = frame.height
  person.getContext('2d', { willReadFrequently: true })!.drawImage(frame, -from, 0)
}

/** The face upright and always in the same place, as it is best compared. */
const upright = document.createElement('canvas')
upright.width = 150
upright.height = 150

const middle = (points: Point[]) => {
  const sum = (of: 'x' | 'y') => points.reduce((total, point) => total + point[of], 0)
  return { x: sum('x') / points.length, y: sum('y') / points.length }
}

/** Draws it upright, and tells whether it looks into the camera. */
function straighten(marks: FaceLandmarks68) {
  const [left, right] = [middle(marks.getLeftEye()), middle(marks.getRightEye())]
  const mouth = middle(marks.getMouth())
  const [across, down] = [right.x - left.x, right.y - left.y]
  const scale =
    (0.45 * upright.width) / Math.hypot(mouth.x - (left.x + right.x) / 2, mouth.y - (left.y + right.y) / 2)
  const pen = upright.getContext('2d')!
  pen.resetTransform()
  pen.clearRect(0, 0, upright.width, upright.height)
  pen.translate(0.5 * upright.width, 0.43 * upright.height)
  pen.rotate(-Math.atan2(down, across))
  pen.scale(scale, scale)
  pen.drawImage(frame, -(left.x + right.x + mouth.x) / 3, -(left.y + right.y + mouth.y) / 3)
  // From the left eye to the right one the tip of the nose is halfway.
  const nose = marks.getNose()[3]!
  const way = ((nose.x - left.x) * across + (nose.y - left.y) * down) / (across ** 2 + down ** 2)
  return way > 0.15 && way < 0.85
}

async function printOf(face: FaceDetection) {
  const [cut] = await extractFaces(frame, [face])
  const marks = (await faceLandmark68TinyNet.detectLandmarks(cut!)) as FaceLandmarks68
  const { x, y } = face.box.clipAtImageBorders(frame.width, frame.height)
  const isStraight = straighten(marks.shiftBy(x, y))
  return { isStraight, print: (await faceRecognitionNet.computeFaceDescriptor(upright)) as Float32Array }
}

export interface SeenFace extends Face {
  /** That person alone, until the next look: by now somebody else may stand there. */
  picture: HTMLCanvasElement
}

/** The face of whoever stands before the camera. */
export async function findFace(picture: HTMLVideoElement) {
  if (graphics()?.isContextLost()) await startAnew()
  const looked = new AbortController()
  // Without its card a look would never end.
  const lost = new Promise<never>((_, reject) =>
    graphics()?.canvas.addEventListener('webglcontextlost', reject, { signal: looked.signal }),
  )
  return Promise.race([look(picture), lost]).finally(() => looked.abort())
}

async function look(picture: HTMLVideoElement): Promise<SeenFace | undefined> {
  // There may be no picture right now.
  if (picture.readyState < picture.HAVE_FUTURE_DATA) return
  frame.width = picture.videoWidth
  frame.height = picture.videoHeight
  frame.getContext('2d', { willReadFrequently: true })!.drawImage(picture, 0, 0)
  const faces = await tinyFaceDetector.locateFaces(frame, options)
  const [face] = faces
    .filter(({ relativeBox }) => relativeBox.width > leastWidth)
    .toSorted((one, other) => prominence(other) - prominence(one))
  if (!face) return
  cutOut(face)
  return { picture: person, place: face.box, ...(await printOf(face).catch(() => undefined)) }
}
