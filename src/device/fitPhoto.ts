import type { PhotoChoice } from './hardware'

/** The picture as a phone's camera would give it: a JPEG, no larger than asked for. */
export async function fitPhoto(
  file: File,
  { width = Infinity, height = Infinity, quality = 80 }: PhotoChoice,
) {
  const picture = await createImageBitmap(file)
  const scale = Math.min(1, width / picture.width, height / picture.height)
  const canvas = new OffscreenCanvas(Math.round(picture.width * scale), Math.round(picture.height * scale))
  const pen = canvas.getContext('2d')!
  // What is transparent would turn black.
  pen.fillStyle = 'white'
  pen.fillRect(0, 0, canvas.width, canvas.height)
  pen.drawImage(picture, 0, 0, canvas.width, canvas.height)
  const fitted = await canvas.convertToBlob({ type: 'image/jpeg', quality: quality / 100 })
  return new File([fitted], 'photo.jpg', { type: fitted.type })
}
