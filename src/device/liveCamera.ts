import { aborted } from '#server/errors'

/**
 * Opens the front camera until `signal` ends, and gives its picture, running and muted, to put on the screen.
 * `onLost` hears that the phone took the camera or the microphone away.
 */
export async function openLiveCamera(
  { hasSound, onLost }: { hasSound: boolean; onLost: () => void },
  signal: AbortSignal,
) {
  const stream = await navigator.mediaDevices.getUserMedia({ audio: hasSound, video: { facingMode: 'user' } })
  const release = () => {
    for (const track of stream.getTracks()) track.stop()
  }
  // The user may have left while the phone was asking for the permission.
  if (signal.aborted) {
    release()
    throw aborted()
  }
  signal.addEventListener('abort', release)
  for (const track of stream.getTracks()) track.addEventListener('ended', onLost, { signal })

  const camera = document.createElement('video')
  Object.assign(camera, { muted: true, playsInline: true, srcObject: stream })
  await camera.play()
  if (signal.aborted) throw aborted()
  return camera
}

/** The camera's picture of this moment, as a JPEG. */
export async function stillOf(camera: HTMLVideoElement, quality: number) {
  const canvas = document.createElement('canvas')
  canvas.width = camera.videoWidth
  canvas.height = camera.videoHeight
  canvas.getContext('2d')!.drawImage(camera, 0, 0)
  const image = await new Promise<Blob | null>(resolve => canvas.toBlob(resolve, 'image/jpeg', quality))
  if (!image) throw new Error('The picture could not be encoded.')
  return image
}
