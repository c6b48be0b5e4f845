import { jsPDF } from 'jspdf'
import { render, type TemplateResult } from 'lit'
import { domToCanvas } from 'modern-screenshot'
import { pageBreaks } from './pageBreaks'

/** A4, in millimetres. */
const margin = 15
const printed = { width: 210 - 2 * margin, height: 297 - 2 * margin }

/** A picture of the form at the paper's width, whatever the screen's, and the heights at which its rows end. */
async function capture(form: TemplateResult) {
  const holder = Object.assign(document.createElement('div'), { className: 'form12bb-print', inert: true })
  document.body.append(holder)
  try {
    render(form, holder)
    const paper = holder.querySelector('article')!
    const picture = await domToCanvas(paper, { scale: 2, font: false, backgroundColor: '#fff' })
    const { top, height } = paper.getBoundingClientRect()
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

/** The whole form on as many pages as it needs, broken between its rows. */
export async function makePdf(form: TemplateResult): Promise<Blob> {
  const { picture, ends } = await capture(form)
  const perPixel = printed.width / picture.width
  const pdf = new jsPDF({ unit: 'mm', format: 'a4', compress: true })
  let top = 0
  for (const bottom of pageBreaks(ends, Math.floor(printed.height / perPixel))) {
    if (top) pdf.addPage()
    pdf.addImage(strip(picture, top, bottom), 'PNG', margin, margin, printed.width, (bottom - top) * perPixel)
    top = bottom
  }
  return pdf.output('blob')
}
