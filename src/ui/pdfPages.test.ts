/*
 * Runs `PdfPages` in a browser on PDFs that are made here, by jsPDF or, where the content of a
 * page must be controlled exactly, as PDF source. `show` puts such a file into a view; the tests
 * then scroll, touch or click and look at the canvases within the `[data-page]` places: which
 * exist, how wide they are and what colour their pixels have. Drawing goes on after `show` has
 * returned, so the expectations about it poll. The last test follows files that can't be shown to
 * the fake device.
 */
import { jsPDF } from 'jspdf'
import { expect, test, vi } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { fakeDevice } from '#device/fake'
import { html, View } from '#frame/view'
import { showView } from '#tests/showView'
import { button, sees } from '#tests/taps'
import { PdfPages } from './pdfPages'
import { Fetched } from './states'

/**
 * The PDF is read from an object URL, as from any other address. The pages may still be undrawn
 * when the view is returned.
 */
async function show(paper: Blob) {
  const address = URL.createObjectURL(paper)
  const { view } = await showView(
    class extends View {
      pages = new PdfPages(this)
      pdf = new Fetched(this, () => this.pages.read(address))
      override render = () => html`<main class="app-main">${this.pdf.show(this.pages.show)}</main>`
    },
  )
  return view
}

test('of a long PDF only the pages near the sight hold a picture', async () => {
  const paper = new jsPDF()
  for (let number = 1; number <= 20; number++) {
    paper.text(`Paragraph ${number}.`, 20, 20)
    // jsPDF starts with one page, so the twentieth round adds none. The one added in round 9 is
    // the tenth, the only one in landscape.
    if (number < 20) paper.addPage('a4', number === 9 ? 'landscape' : 'portrait')
  }
  const view = await show(paper.output('blob'))
  await expect.element(page.getByRole('img', { name: 'Paragraph 1.' })).toBeVisible()
  const pages = [...view.querySelectorAll('[data-page]')]
  // The numbers, counted from 1, of the pages that hold a canvas now.
  const drawn = () => pages.flatMap((place, index) => (place.querySelector('canvas') ? [index + 1] : []))
  const wide = pages[9]!
  expect(wide.clientWidth / wide.clientHeight).toBeCloseTo(297 / 210, 1)
  // To the end and back: page 1 has to lose its canvas and then get one again.
  for (const [number, far] of [
    [20, 1],
    [1, 20],
  ] as const) {
    pages[number - 1]!.scrollIntoView()
    await expect.poll(drawn).toContain(number)
    await expect.poll(drawn).not.toContain(far)
    expect(drawn().length).toBeLessThan(6)
  }
})

test('two fingers, a double tap and a button enlarge a page, which stays as sharp and in its place', async () => {
  const paper = new jsPDF()
  paper.text('Small print', 100, 150)
  const view = await show(paper.output('blob'))
  await expect.element(page.getByRole('img', { name: 'Small print' })).toBeVisible()
  const sheet = view.querySelector('[data-page]')!
  const box = () => sheet.getBoundingClientRect()
  // One canvas pixel for each device pixel across the sheet, give or take one for rounding.
  // Without a canvas the width counts as 0, which isn't sharp.
  const isSharp = () =>
    Math.abs((view.querySelector('canvas')?.width ?? 0) - sheet.clientWidth * devicePixelRatio) <= 1
  await expect.poll(isSharp).toBe(true)
  const { width, height, left, top } = box()
  // The point between the fingers lies off the middle across, so enlarging about the sheet's
  // centre would fail the check of `left`.
  const [x, y] = [left + width * 0.6, top + height / 2]
  // Two fingers, each `apart` pixels from the point. From 20 to 60 their distance grows from 40 to
  // 120, which makes the page three times as wide.
  const put = (type: string, apart: number) => {
    const touches = [-apart, apart].map(
      (by, identifier) => new Touch({ identifier, target: sheet, clientX: x + by, clientY: y }),
    )
    sheet.dispatchEvent(new TouchEvent(type, { touches, bubbles: true, cancelable: true }))
  }
  put('touchstart', 20)
  put('touchmove', 60)
  expect(box().width).toBeCloseTo(3 * width, 0)
  // A precision of -1 allows 5 pixels either way.
  expect(box().left + box().width * 0.6).toBeCloseTo(x, -1)
  expect(box().top + box().height / 2).toBeCloseTo(y, -1)
  // The sheet is three times as wide now, so only a canvas drawn anew at that size passes.
  await expect.poll(isSharp).toBe(true)

  // On an enlarged page the double tap leads back to the first width.
  await userEvent.dblClick(sheet)
  await expect.poll(() => box().width).toBeCloseTo(width, 0)
  await button('Zoom in').click()
  await expect.element(button('Zoom out')).toHaveFocus()
  await expect.poll(() => box().width).toBeGreaterThan(1.4 * width)
})

/** Pages full of ink; the one in the middle takes long to draw within a group of its own. */
function slowPdf(count: number) {
  // So many strokes keep the drawing busy long enough for the test to scroll away in the middle of
  // it.
  const lines = Array.from({ length: 40_000 }, (_, line) => `${line % 90} ${line % 70} m 90 80 l S`).join(
    '\n',
  )
  const stream = (text: string, entries = '') =>
    `<< ${entries} /Length ${text.length} >> stream\n${text}\nendstream`
  const pages = Array.from({ length: count }, (_, index) => {
    // Of 15 pages it is index 7, the eighth, that gets the slow content; the others are filled
    // black.
    const content = index === count >> 1 ? 4 : 3
    return `<< /Type /Page /Parent 2 0 R /MediaBox [0 0 100 100] /Contents ${content} 0 R /Resources << /XObject << /Slow 5 0 R >> >> >>`
  })
  // An object's number is its place in this list, counted from 1: 3 is the black square, 4 calls
  // the slow group, 5 is that group, and the pages start at 6. Moving an entry breaks the
  // references.
  const objects = [
    '<< /Type /Catalog /Pages 2 0 R >>',
    `<< /Type /Pages /Count ${count} /Kids [${pages.map((_, index) => `${index + 6} 0 R`).join(' ')}] >>`,
    stream('0 0 100 100 re f'),
    stream('/Slow Do'),
    stream(lines, '/Type /XObject /Subtype /Form /BBox [50 10 90 60] /Group << /S /Transparency >>'),
    ...pages,
  ]
  const text = objects.map((object, index) => `${index + 1} 0 obj ${object} endobj`).join('\n')
  return new Blob([`%PDF-1.7\n${text}\ntrailer << /Root 1 0 R >>`])
}

test('a page is drawn whole where another one’s drawing was given up', async () => {
  const view = await show(slowPdf(15))
  const drawn = () => [...view.querySelectorAll('canvas')]
  // The red value of a pixel near the top left and of one near the bottom right: 0 for black ink,
  // 255 for white paper. The pages are square, so the width serves for both directions.
  const corners = (canvas: HTMLCanvasElement) =>
    [1, canvas.width - 2].map(at => canvas.getContext('2d')!.getImageData(at, at, 1, 1).data[0])
  await expect.poll(drawn).not.toHaveLength(0)
  const pages = [...view.querySelectorAll('[data-page]')]
  // Only the slow page strokes lines, so the first call tells that its drawing has begun. The spy
  // still lets the strokes through.
  const lines = vi.spyOn(CanvasRenderingContext2D.prototype, 'stroke')
  pages[7]!.scrollIntoView()
  await expect.poll(() => lines.mock.calls.length).toBeGreaterThan(0)
  // Leaves page 8 while it is being drawn; the pages around the last one must come out black to
  // both corners all the same.
  pages[14]!.scrollIntoView()
  await expect.poll(() => pages[14]!.querySelector('canvas')).toBeTruthy()
  await expect.poll(() => drawn().length).toBeGreaterThan(2)
  expect(drawn().flatMap(corners)).not.toContain(255)
})

/** A page that a red JPEG 2000 picture fills, as of a scan. */
function scan() {
  const picture = atob(
    '/0//UQAvAAAAAAAIAAAACAAAAAAAAAAAAAAACAAAAAgAAAAAAAAAAAADBwEBBwEBBwEB/1IADAAAAAEAAAQEAAH/XAAEQED/ZAAlAAFDcmVhdGVkIGJ5IE9wZW5KUEVHIHZlcnNpb24gMi41LjT/kAAKAAAAAAAmAAH/k8+0FBQAXK+H34AoEVBUo2/fgCgRUFSjb//Z',
  )
  // A PDF picture is one unit wide and high; `cm` stretches it to 90 by 90, the whole page.
  const text = `%PDF-1.5
1 0 obj << /Type /Catalog /Pages 2 0 R >> endobj
2 0 obj << /Type /Pages /Count 1 /Kids [3 0 R] >> endobj
3 0 obj << /Type /Page /Parent 2 0 R /MediaBox [0 0 90 90] /Contents 4 0 R /Resources << /XObject << /Scan 5 0 R >> >> >> endobj
4 0 obj << /Length 28 >> stream\n90 0 0 90 0 0 cm /Scan Do    \nendstream endobj
5 0 obj << /Type /XObject /Subtype /Image /Width 8 /Height 8 /Filter /JPXDecode /Length ${picture.length} >> stream\n${picture}\nendstream endobj
trailer << /Root 1 0 R >>`
  // Each character stands for one byte. A Blob made of the string itself would write those above
  // 127 as two bytes in UTF-8, and spoil the picture and its length.
  return new Blob([Uint8Array.from(text, letter => letter.charCodeAt(0))])
}

test('a scan shows its picture', async () => {
  const view = await show(scan())
  // Gives null until there is a canvas, so that the poll goes on.
  const middle = () => {
    const canvas = view.querySelector('canvas')
    return canvas && [...canvas.getContext('2d')!.getImageData(canvas.width / 2, canvas.width / 2, 1, 1).data]
  }
  await expect.poll(middle).toEqual([255, 0, 0, 255])
})

/**
 * Well formed, but with nothing to show, so it has to end like a damaged file.
 */
const withoutPages = `%PDF-1.4
1 0 obj << /Type /Catalog /Pages 2 0 R >> endobj
2 0 obj << /Type /Pages /Count 0 /Kids [] >> endobj
trailer << /Root 1 0 R >>`

test('a PDF with a password, and a damaged one, go to the phone’s own viewer', async () => {
  const locked = new jsPDF({ encryption: { userPassword: 'secret' } }).output('blob')
  for (const [file, words] of [
    [locked, 'This document has a password'],
    [new Blob(['%PDF, or nearly']), "This document can't be shown here"],
    [new Blob([withoutPages]), "This document can't be shown here"],
  ] as const) {
    await show(file)
    await sees(words)
    await button('Open with another app').click()
    // The size tells that the other app gets the file of this round, and not the one before.
    await expect.poll(() => fakeDevice.saved.at(-1)?.file.size).toBe(file.size)
    expect(fakeDevice.opened).toHaveLength(1)
  }
})
