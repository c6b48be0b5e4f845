import { aborted } from '#server/errors'

interface Wanted {
  /** The camera on the screen's side unless told otherwise. */
  facing?: 'user' | 'environment'
  hasSound?: boolean
  /** As sharp as any photo needs it: twice the size at which photos are sent. */
  isSharp?: boolean
  /** Hears that the phone took the camera or the microphone away. */
  onLost: () => void
}

const sharp = { width: { ideal: 2560 }, height: { ideal: 1920 }, resizeMode: 'none' }

/** Opens the camera until `signal` ends, and gives its picture, running and muted, to put on the screen. */
export async function openLiveCamera(
  { facing = 'user', hasSound = false, isSharp, onLost }: Wanted,
  signal: AbortSignal,
) {
  const video = { facingMode: facing, ...(isSharp && sharp) }
  const stream = await navigator.mediaDevices.getUserMedia({ audio: hasSound, video })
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
