import type { PhotoChoice } from './hardware'

/** The picture, or what the camera sees at this moment, as a JPEG no larger than asked for. */
export async function fitPhoto(
  source: File | HTMLVideoElement,
  { width = Infinity, height = Infinity, quality = 80 }: PhotoChoice,
) {
  const picture = source instanceof File ? await createImageBitmap(source) : source
  const { videoWidth: wide, videoHeight: high } =
    picture instanceof ImageBitmap ? { videoWidth: picture.width, videoHeight: picture.height } : picture
  const scale = Math.min(1, width / wide, height / high)
  const canvas = document.createElement('canvas')
  canvas.width = Math.round(wide * scale)
  canvas.height = Math.round(high * scale)
  const pen = canvas.getContext('2d')!
  // What is transparent would turn black.
  pen.fillStyle = 'white'
  pen.fillRect(0, 0, canvas.width, canvas.height)
  // Small print must stay legible.
  pen.imageSmoothingQuality = 'high'
  pen.drawImage(picture, 0, 0, canvas.width, canvas.height)
  const fitted = await new Promise<Blob | null>(resolve =>
    canvas.toBlob(resolve, 'image/jpeg', quality / 100),
  )
  if (!fitted) throw new Error('The picture could not be encoded.')
  return new File([fitted], 'photo.jpg', { type: fitted.type })
}
