import type { ReactiveController } from 'lit'
import type { PDFDocumentProxy } from 'pdfjs-dist'
import { readDocument } from '#device/files'
import { type AnyView, html, type TemplateResult, t } from '#frame/view'

export interface Pdf {
  document: PDFDocumentProxy
  /** The first page's width to its height. */
  ratio: number
}

/** Draws a PDF as wide as its place, each page while it is near. `${pages.show(await pages.read(url))}`. */
export class PdfPages implements ReactiveController {
  #shown?: Pdf
  readonly #host: AnyView
  /** The pages that are drawn: each picture takes megabytes, and goes once its page is out of sight. */
  readonly #drawn = new Map<HTMLCanvasElement, AbortController>()
  readonly #inView = new IntersectionObserver(
    entries => {
      for (const { isIntersecting, target } of entries) {
        const canvas = target as HTMLCanvasElement
        if (isIntersecting) this.#draw(canvas)
        else this.#empty(canvas)
      }
    },
    // The second one is for what scrolls within a popup.
    { rootMargin: '50%', scrollMargin: '50%' } as IntersectionObserverInit,
  )

  constructor(host: AnyView) {
    this.#host = host
    host.addController(this)
  }

  hostUpdated() {
    for (const canvas of this.#host.querySelectorAll('canvas[data-page]')) this.#inView.observe(canvas)
  }

  hostDisconnected() {
    this.#inView.disconnect()
    for (const canvas of this.#drawn.keys()) this.#empty(canvas)
  }

  /** The document ends with the view. */
  async read(url: string): Promise<Pdf> {
    const [{ getDocument, GlobalWorkerOptions }, worker, file] = await Promise.all([
      import('pdfjs-dist/legacy/build/pdf.mjs'),
      import('pdfjs-dist/legacy/build/pdf.worker.min.mjs?url'),
      readDocument(url, this.#host.signal),
    ])
    GlobalWorkerOptions.workerSrc = worker.default
    const document = await getDocument({ data: await file.arrayBuffer(), useSystemFonts: true }).promise
    const { signal } = this.#host
    const end = () => document.loadingTask.destroy()
    if (signal.aborted) end()
    signal.throwIfAborted()
    signal.addEventListener('abort', end)
    const { width, height } = (await document.getPage(1)).getViewport({ scale: 1 })
    return { document, ratio: width / height }
  }

  async #draw(canvas: HTMLCanvasElement) {
    const drawing = new AbortController()
    this.#drawn.set(canvas, drawing)
    try {
      await this.#drawPage(canvas, drawing.signal)
    } catch (error) {
      if (!drawing.signal.aborted) throw error
    }
  }

  #empty(canvas: HTMLCanvasElement) {
    this.#drawn.get(canvas)?.abort()
    this.#drawn.delete(canvas)
    canvas.width = canvas.height = 0
  }

  async #drawPage(canvas: HTMLCanvasElement, signal: AbortSignal) {
    const page = await this.#shown!.document.getPage(Number(canvas.dataset.page))
    signal.throwIfAborted()
    const scale = (canvas.clientWidth * devicePixelRatio) / page.getViewport({ scale: 1 }).width
    const viewport = page.getViewport({ scale })
    canvas.width = viewport.width
    canvas.height = viewport.height
    const drawing = page.render({ canvas, viewport })
    signal.addEventListener('abort', () => {
      drawing.cancel()
      page.cleanup()
    })
    await drawing.promise
    const words = (await page.getTextContent()).items.map(item => ('str' in item ? item.str : '')).join(' ')
    if (words.trim()) canvas.ariaLabel = words
  }

  show = (pdf: Pdf): TemplateResult => {
    this.#shown = pdf
    return html`
      <div class="stack">
        ${Array.from(
          { length: pdf.document.numPages },
          (_, index) => html`<canvas
            class="w-100 bg-white border rounded"
            role="img"
            aria-label=${`${t('Page')} ${index + 1}`}
            style="aspect-ratio: ${pdf.ratio}"
            data-page=${index + 1}
          ></canvas>`,
        )}
      </div>`
  }
}
