import { jsPDF } from 'jspdf'
import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { html, View } from '#frame/view'
import { showView } from '#tests/showView'
import { PdfPages } from './pdfPages'
import { Fetched } from './states'

test('of a long PDF only the pages near the sight hold a picture', async () => {
  const paper = new jsPDF()
  for (let number = 1; number <= 20; number++) {
    paper.text(`Paragraph ${number}.`, 20, 20)
    if (number < 20) paper.addPage('a4', number === 1 ? 'landscape' : 'portrait')
  }
  const address = URL.createObjectURL(paper.output('blob'))
  const { view } = await showView(
    class extends View {
      pages = new PdfPages(this)
      pdf = new Fetched(this, () => this.pages.read(address))
      override render = () => html`<main>${this.pdf.show(this.pages.show)}</main>`
    },
  )
  await expect.element(page.getByRole('img', { name: 'Paragraph 1.' })).toBeVisible()
  const pages = [...view.querySelectorAll('[data-page]')]
  const drawn = () => pages.flatMap((place, index) => (place.querySelector('canvas') ? [index + 1] : []))
  const wide = page.getByRole('img', { name: 'Paragraph 2.' })
  await expect.poll(() => wide.element().clientWidth / wide.element().clientHeight).toBeCloseTo(297 / 210, 1)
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
