/*
 * Checks what becomes of a chosen file before a form gets it: photos are turned, shrunk and
 * renamed, and unusable files are refused with a message. The tests put a file into the fake
 * device and let `chooseFile` fetch it from there, then look at the name, size and pixels of the
 * result. Where a message or question appears, the promise is kept unawaited until the dialog has
 * been dealt with.
 */
import { expect, onTestFinished, test, vi } from 'vitest'
import { page } from 'vitest/browser'
import { openApp } from '#tests/openApp'
import { picture } from '#tests/pictures'
import { button, told } from '#tests/taps'
import {
  chooseFile,
  chooseFiles,
  type FileRule,
  photosAndDocuments,
  photosAndPdfs,
  pictures,
  validateFile,
} from './chosenFiles'
import { fakeDevice } from './fake'
import { hardware } from './hardware'

/**
 * One byte for each letter, which holds for codes up to 255.
 */
const bytes = (text: string) => Uint8Array.from(text, letter => letter.charCodeAt(0))

/** What a camera notes: it lay on its side, in a certain place. */
const notes = bytes(
  '\xff\xe1\0\x28Exif\0\0MM\0\x2a\0\0\0\x08\0\x01\x01\x12\0\x03\0\0\0\x01\0\x06\0\0\0\0\0\0at home',
)

const photographed = (name: string, size: [number, number]) => {
  const photo = picture(`${name}.jpg`, size, pen => {
    const { data } = pen.getImageData(0, 0, ...size)
    // Noise compresses badly and so makes the photo heavy; every fourth byte is the opacity, kept
    // full.
    for (let at = 0; at < data.length; at++) data[at] = at % 4 === 3 ? 255 : (at * at) % 251
    pen.putImageData(new ImageData(data, ...size), 0, 0)
  })
  // The notes go right behind the two bytes that start a JPEG. The name is used as given, so it
  // may lack an ending while the type still says what the file is.
  return new File([photo.slice(0, 2), notes, photo.slice(2)], name, { type: photo.type })
}

/**
 * Sets the file before asking, as the fake chooser hands over whatever is there.
 */
const choose = (file: File, rule: FileRule = { endings: photosAndPdfs }) => {
  fakeDevice.file = file
  return chooseFile(rule)
}

async function shapeOf(file?: File) {
  const { width, height } = await createImageBitmap(file!)
  return [file!.name, width, height]
}

test('a photo is sent upright, light and without what the camera noted, whatever its name', async () => {
  await openApp()
  const [photo, small] = [photographed('IMG_0042.JPG', [3000, 1500]), photographed('1000042', [900, 600])]
  expect(photo.size).toBeGreaterThan(1_000_000)
  const sent = await choose(photo)
  // Upright, the photo is 1500 by 3000; its longer side shrinks to 1600, which leaves 800 for the
  // other.
  expect(await shapeOf(sent)).toEqual(['IMG_0042.JPG', 800, 1600])
  expect(sent!.size).toBeLessThan(500_000)
  expect(await sent!.text()).not.toContain('at home')
  const upright = await choose(small, { endings: photosAndPdfs, photo: { width: 680, height: 840 } })
  // Upright it is 600 by 900. To fit 680 by 840 the height decides: 840 / 900 of 600 is 560. The
  // missing ending is added.
  expect(await shapeOf(upright)).toEqual(['1000042.jpg', 560, 840])
  expect(await upright!.text()).not.toContain('at home')
})

test('a picture is neither enlarged nor drawn anew without need, stays transparent, and a long receipt legible', async () => {
  await openApp()
  const light = picture('a.jpg')
  expect(await (await choose(light))!.arrayBuffer()).toEqual(await light.arrayBuffer())
  // Only the left half is painted, so the right half is transparent.
  const logo = await choose(picture('logo.png', [2000, 2000], pen => pen.fillRect(0, 0, 1000, 2000)))
  expect(await shapeOf(logo)).toEqual(['logo.png', 1600, 1600])
  const pen = new OffscreenCanvas(1, 1).getContext('2d')!
  // Shifted by 1500, the single pixel shows column 1500 of 1600, within the transparent half; its
  // fourth value is the opacity.
  pen.drawImage(await createImageBitmap(logo!), -1500, 0)
  expect(pen.getImageData(0, 0, 1, 1).data[3]).toBe(0)
  const receipt = await choose(picture('receipt.png', [1000, 6000]), { photo: { width: 720, height: 1280 } })
  // Only the width is held to its limit: 720 / 1000 of 6000 is 4320. Fitting the height of 1280
  // would leave a strip about 213 wide.
  expect(await shapeOf(receipt)).toEqual(['receipt.jpg', 720, 4320])
})

test('an animated picture moves on where the form takes it, and is a photo elsewhere', async () => {
  await openApp()
  const frame = '!\xf9\x04\0\x0a\0\0\0,\0\0\0\0\x01\0\x01\0\0\x02\x02D\x01\0'
  // The same frame twice makes it an animation.
  const moving = bytes(`GIF89a\x01\0\x01\0\x80\0\0\0\0\0\xff\xff\xff${frame}${frame};`)
  const wave = new File([moving], 'wave.gif', { type: 'image/gif' })
  expect((await choose(wave, { endings: pictures }))!.name).toBe('wave.gif')
  expect((await choose(wave))!.name).toBe('wave.jpg')
})

test('what nobody could open is refused at once, with what would do', async () => {
  await openApp()
  const offer = 'Please choose a file of up to 5 MB of these types: JPG, PNG, PDF.'
  // The endings alone don't decide: a damaged picture is refused in spite of its right name and
  // type. Nor does a PDF's mark count when it stands further inside, as in the zip.
  for (const [file, fault] of [
    [new File([], 'bill.pdf'), 'This file is empty.'],
    [new File(['\0\0\0\x18ftypheic'], 'IMG_1.HEIC'), "This picture can't be read."],
    [new File(['cut off'], 'bill.jpg', { type: 'image/jpeg' }), "This picture can't be read."],
    [new File(['MZ'], 'bill.pdf.exe'), 'This type of file is not accepted.'],
    [new File(['PK\x03\x04bill.pdf%PDF-1.7'], 'bills.zip'), 'This type of file is not accepted.'],
    [new File([new Uint8Array(5.01 * 1024 * 1024)], 'bill.pdf'), 'This file is too large.'],
  ] as const) {
    // The catch is attached at once, because the refusal may arrive while the test still waits for
    // the message.
    const refused = choose(file).catch(error => error.name)
    await told(`${fault} ${offer}`)
    expect(await refused).toBe('AbortError')
  }
  fakeDevice.file = [picture('a.jpg'), new File([], 'b.jpg')]
  const several = chooseFiles().catch(error => error.name)
  // With several files the message names the one at fault.
  await told(/b\.jpg\s*This file is empty/)
  await several
  // ".03" is no known ending, so the one that fits the content is added behind it and nothing is
  // cut off.
  expect((await choose(new File(['%PDF-1.7'], 'Scan 12.03')))!.name).toBe('Scan 12.03.pdf')
  // Exactly 5 MB still passes, and capitals in the ending don't matter.
  const document = { name: 'a.XLSX', size: 5 * 1024 * 1024 }
  expect(validateFile(document, { endings: photosAndDocuments })).toBeUndefined()
})

test('a HEIC photo comes once more from an Android phone’s album, which converts it', async () => {
  await openApp()
  fakeDevice.become('android')
  const heic = new File(['\0\0\0\x18ftypheic'], 'IMG_1.HEIC')
  fakeDevice.photo = picture('photo.jpg')
  const converted = choose(heic)
  await button('Choose from the album').click()
  expect((await converted)!.name).toBe('photo.jpg')
  const refused = choose(heic).catch(error => error.name)
  await button('Cancel').click()
  // Whoever declines the album gets the usual refusal.
  await told(/Please choose a file of up to 5 MB/)
  expect(await refused).toBe('AbortError')
})

test('a message stands over the form while a file is awaited, and gives it up', async () => {
  await openApp()
  let arrive!: (files: File[]) => void
  const chooser = vi.spyOn(hardware, 'chooseFiles')
  onTestFinished(() => chooser.mockRestore())
  // Each call leaves its promise open until the test calls `arrive`, like a file that is slow to
  // come from a cloud.
  chooser.mockImplementation(() => new Promise(resolve => (arrive = resolve)))
  const waiting = page.getByRole('alertdialog', { name: 'Waiting for the file…' })
  const late = chooseFile()
  await expect.element(waiting).toBeVisible()
  arrive([new File(['%PDF'], 'cloud.pdf')])
  expect((await late)!.name).toBe('cloud.pdf')
  await expect.element(waiting).not.toBeInTheDocument()
  const dropped = chooseFile()
  await button('Cancel', waiting).click()
  // Giving up is no error: the result is undefined, whereas a refused file rejects.
  expect(await dropped).toBeUndefined()
})
