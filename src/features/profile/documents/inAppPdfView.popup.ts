import type { PDFDocumentProxy } from 'pdfjs-dist'
import { html, t, View } from '#frame/view'
import { sheet } from '#ui/sheet'
import { Fetched } from '#ui/states'

declare global {
  interface Popups {
    inAppPdfView: InAppPdfView
  }
}

async function read(url: string) {
  const [{ getDocument, GlobalWorkerOptions }, worker, response] = await Promise.all([
    import('pdfjs-dist/legacy/build/pdf.mjs'),
    import('pdfjs-dist/legacy/build/pdf.worker.min.mjs?url'),
    fetch(url),
  ])
  if (!response.ok) throw new Error(`The document could not be fetched: ${response.status}`)
  GlobalWorkerOptions.workerSrc = worker.default
  return getDocument({ data: await response.arrayBuffer(), useSystemFonts: true }).promise
}

/** Shows a PDF within the app. Each page is drawn when it comes into view. */
export default class InAppPdfView extends View<{ url: string; title?: string }> {
  private ratio = 1

  private pdf = new Fetched(this, async () => {
    const pdf = await read(this.options.url)
    const end = () => pdf.loadingTask.destroy()
    if (this.signal.aborted) end()
    this.signal.throwIfAborted()
    this.signal.addEventListener('abort', end)
    const { width, height } = (await pdf.getPage(1)).getViewport({ scale: 1 })
    this.ratio = width / height
    return pdf
  })

  private inView = new IntersectionObserver(entries => {
    for (const { isIntersecting, target } of entries) {
      if (!isIntersecting) continue
      this.inView.unobserve(target)
      this.draw(target as HTMLCanvasElement).catch(error => {
        // A page that is being drawn when the document is closed is given up.
        if (!this.signal.aborted) throw error
      })
    }
  })

  private async draw(canvas: HTMLCanvasElement) {
    const page = await this.pdf.value!.getPage(Number(canvas.dataset.page))
    const scale = (canvas.clientWidth * devicePixelRatio) / page.getViewport({ scale: 1 }).width
    const viewport = page.getViewport({ scale })
    canvas.width = viewport.width
    canvas.height = viewport.height
    await page.render({ canvas, viewport }).promise
    const words = (await page.getTextContent()).items.map(item => ('str' in item ? item.str : '')).join(' ')
    if (words.trim()) canvas.ariaLabel = words
  }

  override updated() {
    for (const canvas of this.querySelectorAll('canvas:not([width])')) this.inView.observe(canvas)
  }

  override onClose() {
    this.inView.disconnect()
  }

  override render() {
    return sheet(this, {
      title: this.options.title ?? t('Document'),
      body: this.pdf.show(pdf => this.pages(pdf)),
    })
  }

  private pages({ numPages }: PDFDocumentProxy) {
    return html`
      <div class="stack">
        ${Array.from(
          { length: numPages },
          (_, index) => html`<canvas
            class="w-100 bg-white border rounded"
            role="img"
            aria-label=${`${t('Page')} ${index + 1}`}
            style="aspect-ratio: ${this.ratio}"
            data-page=${index + 1}
          ></canvas>`,
        )}
      </div>`
  }
}
