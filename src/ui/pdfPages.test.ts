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
    if (number < 20) paper.addPage()
  }
  const address = URL.createObjectURL(paper.output('blob'))
  const { view } = await showView(
    class extends View {
      pages = new PdfPages(this)
      pdf = new Fetched(this, () => this.pages.read(address))
      override render = () => html`<main>${this.pdf.show(this.pages.show)}</main>`
    },
  )
  const canvases = () => [...view.querySelectorAll('canvas')]
  const drawn = () => canvases().flatMap(({ width }, index) => (width ? [index + 1] : []))
  await expect.element(page.getByRole('img', { name: 'Paragraph 1.' })).toBeVisible()
  for (const [number, far] of [
    [20, 1],
    [1, 20],
  ] as const) {
    canvases()[number - 1]!.scrollIntoView()
    await expect.poll(drawn).toContain(number)
    await expect.poll(drawn).not.toContain(far)
    expect(drawn().length).toBeLessThan(6)
  }
})
