import type { ReactiveController } from 'lit'
import type { PDFDocumentProxy } from 'pdfjs-dist'
import dingbats from 'pdfjs-dist/standard_fonts/FoxitDingbats.pfb?url'
import symbols from 'pdfjs-dist/standard_fonts/FoxitSymbol.pfb?url'
import jbig2 from 'pdfjs-dist/wasm/jbig2.wasm?url'
import openjpeg from 'pdfjs-dist/wasm/openjpeg.wasm?url'
import { openFile, readDocument } from '#device/files'
import { type AnyView, html, type TemplateResult, t } from '#frame/view'
import { fileNameIn } from './documents'
import { Zoom } from './zoom'

interface Shown {
  document: PDFDocumentProxy
  /** Each page's width to its height: a page that takes its shape only once it is drawn moves what is read below it. */
  ratios: number[]
}

/** One that only another viewer may open. */
interface Closed {
  file: Blob
  name: string
  hasPassword: boolean
}

export type Pdf = Shown | Closed

/** What only some documents need, such as a scan's pictures, or the ticks in a form. */
const parts: Record<string, string> = {
  'FoxitDingbats.pfb': dingbats,
  'FoxitSymbol.pfb': symbols,
  'jbig2.wasm': jbig2,
  'openjpeg.wasm': openjpeg,
}

class Parts {
  async fetch({ filename }: { filename: string }) {
    const part = parts[filename]
    if (!part) throw new Error(`The app has no ${filename}`)
    return new Uint8Array(await (await fetch(part)).arrayBuffer())
  }
}

async function ratioOf(document: PDFDocumentProxy, page: number) {
  const { width, height } = (await document.getPage(page)).getViewport({ scale: 1 })
  return width / height
}

const closed = ({ file, name, hasPassword }: Closed) => html`
  <section class="card state">
    <span class="icon">${hasPassword ? html`<i class="bi bi-lock"></i>` : html`<i class="bi bi-file-earmark-pdf"></i>`}</span>
    <h2>${t(hasPassword ? 'This document has a password' : "This document can't be shown here")}</h2>
    <p>${t(hasPassword ? 'Open it in another app to enter the password.' : 'It may be damaged. Try to open it in another app.')}</p>
    <button class="btn btn-light" type="button" @click=${() => openFile(file, /\.pdf$/i.test(name) ? name : `${name}.pdf`)}>
      ${t('Open with another app')}
    </button>
  </section>`

/** Of a drawn page: as sharp as a scan, and no more than a phone can hold. */
const mostPixels = 8_000_000

interface Drawing {
  width: number
  ending: AbortController
}

/** Draws a PDF as wide as its place, each page while it is near. `${pages.show(await pages.read(url))}`. */
export class PdfPages implements ReactiveController {
  #shown?: Shown
  readonly #host: AnyView
  /** The pages that are drawn. */
  readonly #drawn = new Map<HTMLElement, Drawing>()
  readonly #zoom: Zoom
  /** Each takes megabytes, and time to make: once its page is out of sight it is there for another one. */
  readonly #free: HTMLCanvasElement[] = []
  readonly #inView = new IntersectionObserver(
    entries => {
      for (const { isIntersecting, target } of entries) {
        if (isIntersecting) this.#draw(target as HTMLElement)
        else this.#empty(target as HTMLElement)
      }
    },
    // The second one is for what scrolls within a popup.
    { rootMargin: '50%', scrollMargin: '50%' } as IntersectionObserverInit,
  )

  /** Once a page has its new size it is drawn as sharp as before. */
  readonly #resized = new ResizeObserver(() => {
    clearTimeout(this.#settling)
    this.#settling = window.setTimeout(() => {
      for (const [place, { width }] of this.#drawn) if (place.clientWidth !== width) this.#draw(place)
    }, 150)
  })
  #settling = 0

  constructor(host: AnyView) {
    this.#host = host
    this.#zoom = new Zoom(host)
    host.addController(this)
  }

  hostUpdated() {
    for (const place of this.#host.querySelectorAll('[data-page]')) {
      this.#inView.observe(place)
      this.#resized.observe(place)
    }
  }

  hostDisconnected() {
    this.#inView.disconnect()
    this.#resized.disconnect()
    clearTimeout(this.#settling)
    for (const place of this.#drawn.keys()) this.#empty(place)
    for (const canvas of this.#free.splice(0)) canvas.width = canvas.height = 0
  }

  /** The document ends with the view. Another app gets it under its name. */
  async read(url: string, name = fileNameIn(url)): Promise<Pdf> {
    const [{ getDocument, GlobalWorkerOptions }, worker, file] = await Promise.all([
      import('pdfjs-dist/legacy/build/pdf.mjs'),
      import('pdfjs-dist/legacy/build/pdf.worker.min.mjs?url'),
      readDocument(url, this.#host.signal),
    ])
    GlobalWorkerOptions.workerSrc = worker.default
    const data = await file.arrayBuffer()
    const { signal } = this.#host
    signal.throwIfAborted()
    const opening = getDocument({ data, useSystemFonts: true, BinaryDataFactory: Parts })
    signal.addEventListener('abort', () => opening.destroy())
    try {
      const document = await opening.promise
      const first = await ratioOf(document, 1)
      // A damaged page leaves the others readable.
      const ratios = Array.from({ length: document.numPages }, (_, index) =>
        ratioOf(document, index + 1).catch(() => first),
      )
      return { document, ratios: await Promise.all(ratios) }
    } catch (error) {
      signal.throwIfAborted()
      const hasPassword = (error as Error).name === 'PasswordException'
      return { file, name, hasPassword }
    }
  }

  async #draw(place: HTMLElement) {
    const former = this.#drawn.get(place)?.ending
    const ending = new AbortController()
    ending.signal.addEventListener('abort', () => former?.abort())
    this.#drawn.set(place, { width: place.clientWidth, ending })
    try {
      await this.#drawPage(place, ending.signal)
      former?.abort()
    } catch (error) {
      if (!ending.signal.aborted) throw error
    }
  }

  #empty(place: HTMLElement) {
    this.#drawn.get(place)?.ending.abort()
    this.#drawn.delete(place)
  }

  async #drawPage(place: HTMLElement, signal: AbortSignal) {
    const page = await this.#shown!.document.getPage(Number(place.dataset.page))
    signal.throwIfAborted()
    const { width, height } = page.getViewport({ scale: 1 })
    const scale = Math.min(
      (place.clientWidth * devicePixelRatio) / width,
      Math.sqrt(mostPixels / (width * height)),
    )
    const viewport = page.getViewport({ scale })
    const canvas =
      this.#free.pop() ?? Object.assign(document.createElement('canvas'), { className: 'd-block w-100' })
    // A drawing that was given up has left its shifts and clips there: to set the size clears them.
    Object.assign(canvas, { width: viewport.width, height: viewport.height })
    const drawing = page.render({ canvas, viewport })
    signal.addEventListener('abort', () => {
      drawing.cancel()
      page.cleanup()
      canvas.remove()
      this.#free.push(canvas)
    })
    await drawing.promise
    // There from the beginning, it would be shown anew with each step of the drawing. One of another size goes out of sight.
    place.prepend(canvas)
    const words = (await page.getTextContent()).items.map(item => ('str' in item ? item.str : '')).join(' ')
    if (words.trim()) place.ariaLabel = words
  }

  show = (pdf: Pdf): TemplateResult => {
    if ('file' in pdf) return closed(pdf)
    this.#shown = pdf
    return html`
      <div class="zoomable stack" ${this.#zoom.here}>
        ${pdf.ratios.map(
          (ratio, index) => html`<div
            class="bg-white border rounded overflow-hidden"
            role="img"
            aria-label=${`${t('Page')} ${index + 1}`}
            style="aspect-ratio: ${ratio}"
            data-page=${index + 1}
          ></div>`,
        )}
        ${this.#zoom.button()}
      </div>`
  }
}
