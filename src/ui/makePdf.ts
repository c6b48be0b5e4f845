import { jsPDF } from 'jspdf'
import { render, type TemplateResult } from 'lit'
import { domToCanvas } from 'modern-screenshot'
import { pageBreaks } from './pageBreaks'

/** A4, in millimetres. */
const margin = 15
const printed = { width: 210 - 2 * margin, height: 297 - 2 * margin }

/** Pixels of a canvas; an iPhone draws nothing on a larger one. */
const mostPixels = 4096 * 4096

/** A picture of the form at the paper's width, whatever the screen's, and the heights at which its rows end. */
async function capture(form: TemplateResult) {
  const holder = Object.assign(document.createElement('div'), { className: 'paper-print', inert: true })
  document.body.append(holder)
  try {
    render(form, holder)
    const paper = holder.querySelector('article')!
    await Promise.all([...paper.querySelectorAll('img')].map(photo => photo.decode()))
    const { top, width, height } = paper.getBoundingClientRect()
    // A margin for the canvas's rounding.
    const scale = Math.min(2, Math.sqrt(mostPixels / (width * height)) * 0.99)
    const picture = await domToCanvas(paper, { scale, font: false, backgroundColor: '#fff' })
    const rowEnds = [...paper.querySelectorAll('tbody tr')].map(row =>
      Math.ceil(((row.getBoundingClientRect().bottom + 1 - top) * picture.height) / height),
    )
    return { picture, ends: [...rowEnds, picture.height] }
  } finally {
    holder.remove()
  }
}

function strip(picture: HTMLCanvasElement, top: number, bottom: number) {
  const part = Object.assign(document.createElement('canvas'), { width: picture.width, height: bottom - top })
  part.getContext('2d')!.drawImage(picture, 0, -top)
  return part
}

/** A `paper` on as many pages as it needs, broken between its tables' rows, in any script. Photos want JPEG. */
export async function makePdf(form: TemplateResult, format: 'PNG' | 'JPEG' = 'PNG'): Promise<Blob> {
  const { picture, ends } = await capture(form)
  const perPixel = printed.width / picture.width
  const pdf = new jsPDF({ unit: 'mm', format: 'a4', compress: true })
  let top = 0
  for (const bottom of pageBreaks(ends, Math.floor(printed.height / perPixel))) {
    if (top) pdf.addPage()
    const page = strip(picture, top, bottom).toDataURL(`image/${format.toLowerCase()}`, 0.85)
    pdf.addImage(page, format, margin, margin, printed.width, (bottom - top) * perPixel)
    top = bottom
  }
  return pdf.output('blob')
}
