import type { PhotoSize } from './hardware'

/** What goes over a weak line within half a minute, and into every form. */
const light = 500_000

const mostPixels = 12_000_000

/** What cameras and editors note in a picture: the place, the phone, who took it, or which side is up. */
const notes = /Exif\0|eXIf|EXIF|ns\.adobe\.com|Photoshop 3\.0|Raw profile type/

const textOf = async (bytes: Blob) => new TextDecoder('latin1').decode(await bytes.arrayBuffer())

/** A picture may lie on its side. A long receipt is read by its width, however long it is. */
function scaleFor(wide: number, high: number, { width = 1600, height = 1600 }: PhotoSize) {
  const [short, long] = [Math.min(wide, high), Math.max(wide, high)]
  const isStrip = long > 3 * short
  return Math.min(
    1,
    Math.min(width, height) / short,
    isStrip ? 1 : Math.max(width, height) / long,
    Math.sqrt(mostPixels / (wide * high)),
  )
}

function draw(picture: CanvasImageSource, wide: number, high: number, scale: number) {
  const canvas = document.createElement('canvas')
  canvas.width = Math.round(wide * scale)
  canvas.height = Math.round(high * scale)
  const pen = canvas.getContext('2d')!
  // Small print must stay legible.
  pen.imageSmoothingQuality = 'high'
  pen.drawImage(picture, 0, 0, canvas.width, canvas.height)
  return { canvas, pen }
}

async function encode(canvas: HTMLCanvasElement, type: string, quality = 100) {
  const encoded = await new Promise<Blob | null>(resolve => canvas.toBlob(resolve, type, quality / 100))
  if (!encoded) throw new Error('The picture could not be encoded.')
  return encoded
}

async function encodePhoto({ canvas, pen }: ReturnType<typeof draw>, wanted = 80, most = light) {
  // What is transparent would turn black.
  pen.globalCompositeOperation = 'destination-over'
  pen.fillStyle = 'white'
  pen.fillRect(0, 0, canvas.width, canvas.height)
  let quality = wanted
  let photo = await encode(canvas, 'image/jpeg', quality)
  while (photo.size > most && quality > 45) {
    quality -= 15
    photo = await encode(canvas, 'image/jpeg', quality)
  }
  return photo
}

/** What the camera sees at this moment, as a JPEG no larger than asked for. */
export async function fitPhoto(camera: HTMLVideoElement, size: PhotoSize) {
  const { videoWidth: wide, videoHeight: high } = camera
  const photo = await encodePhoto(draw(camera, wide, high, scaleFor(wide, high, size)), size.quality)
  return new File([photo], 'photo.jpg', { type: photo.type })
}

/** Unlike a bitmap, it is never held whole: of 48 megapixels the browser reads only as many as are drawn. */
async function load(address: string) {
  const picture = new Image()
  const loaded = new Promise((resolve, reject) =>
    Object.assign(picture, { onload: resolve, onerror: reject }),
  )
  picture.src = address
  await loaded
  return picture
}

export async function isAnimated(file: Blob, kind: string) {
  if (kind === 'gif') return (await textOf(file)).split('!\xf9\x04').length > 2
  const start = await textOf(file.slice(0, 65_536))
  return kind === 'png' ? /acTL.*IDAT/s.test(start) : kind === 'webp' && start.includes('ANIM')
}

function isTransparent({ canvas, pen }: ReturnType<typeof draw>) {
  const { data } = pen.getImageData(0, 0, canvas.width, canvas.height)
  for (let at = 3; at < data.length; at += 4) if (data[at]! < 255) return true
  return false
}

const mimes: Record<string, string> = { jpg: 'image/jpeg', png: 'image/png' }

/** A chosen picture upright, without its notes, and no larger or heavier than it has to be. Fails for what can't be drawn. */
export async function fitPicture(file: File, kind: string, size: PhotoSize = {}) {
  const address = URL.createObjectURL(file)
  try {
    const picture = await load(address)
    const { naturalWidth: wide, naturalHeight: high } = picture
    const scale = scaleFor(wide, high, size)
    const isFit = scale === 1 && file.size <= light && kind in mimes
    if (isFit && !notes.test(await textOf(file))) return file.slice(0, file.size, mimes[kind])
    const drawn = draw(picture, wide, high, scale)
    const cutOut = kind !== 'jpg' && isTransparent(drawn) && (await encode(drawn.canvas, mimes.png!))
    const isLight = cutOut && cutOut.size <= light
    const fitted = isLight ? cutOut : await encodePhoto(drawn, size.quality, Math.min(light, file.size))
    // Some phones have little room for all that is drawn.
    drawn.canvas.width = drawn.canvas.height = 0
    return fitted
  } finally {
    URL.revokeObjectURL(address)
  }
}
