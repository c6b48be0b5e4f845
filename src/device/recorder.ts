const formats = ['video/webm; codecs=vp9', 'video/mp4', 'video/webm']

/** Leaves room for a line of text, however small the camera's picture is. */
const leastWidth = 720

/** Encoders want even sides. */
const even = (length: number) => 2 * Math.round(length / 2)

function recordingFormat() {
  const mimeType = formats.find(format => MediaRecorder.isTypeSupported(format))
  if (!mimeType) console.warn('no suitable mimetype found for this device')
  return mimeType
}

/**
 * Records a live camera with its sound; `drawOver` adds to every frame. Gives the function that finishes the
 * recording and hands it over. Where `signal` ends first, the recording is dropped.
 */
export function startRecording(
  camera: HTMLVideoElement,
  drawOver: (context: CanvasRenderingContext2D) => void,
  signal: AbortSignal,
) {
  const canvas = document.createElement('canvas')
  canvas.width = even(Math.max(leastWidth, camera.videoWidth))
  canvas.height = even((canvas.width * camera.videoHeight) / camera.videoWidth)
  const context = canvas.getContext('2d')!
  const picture = canvas.captureStream(25).getVideoTracks()[0]!
  const sound = (camera.srcObject as MediaStream).getAudioTracks()
  const recorder = new MediaRecorder(new MediaStream([picture, ...sound]), { mimeType: recordingFormat() })

  const pieces: Blob[] = []
  recorder.ondataavailable = ({ data }) => pieces.push(data)
  const event = (name: 'start' | 'stop') => new Promise(resolve => recorder.addEventListener(name, resolve))
  const [started, stopped] = [event('start'), event('stop')]
  const stop = () => {
    if (recorder.state !== 'inactive') recorder.stop()
    picture.stop()
  }
  const draw = () => {
    if (recorder.state === 'inactive') return
    if (camera.paused) camera.play().catch(() => {})
    context.drawImage(camera, 0, 0, canvas.width, canvas.height)
    drawOver(context)
    requestAnimationFrame(draw)
  }

  signal.addEventListener('abort', stop)
  recorder.start()
  draw()

  return async () => {
    // A recorder that is stopped before its first picture is encoded gives an empty file.
    await Promise.race([started, stopped])
    stop()
    await stopped
    // The servers take this label, whatever the format is.
    return new Blob(pieces, { type: 'video/mp4' })
  }
}
