/*
 * Reads the PDF at the given address and draws its pages in a sheet. The same PdfPages object
 * reads and draws, with Fetched between them holding the result; the download button waits for
 * that result.
 */
import { saveAndOpen } from '#device/files'
import { html, t, View } from '#frame/view'
import { PdfPages } from '#ui/pdfPages'
import { sheet } from '#ui/sheet'
import { Fetched } from '#ui/states'

/** Shows a PDF within the app. */
export default class InAppPdfView extends View<{ url: string; title?: string }> {
  private pages = new PdfPages(this)
  private pdf = new Fetched(this, () => this.pages.read(this.options.url))

  private save = () => {
    const { url, title } = this.options
    // Without a title the saved file still gets a name with an ending.
    return saveAndOpen({ address: url, name: title ?? 'Document.pdf' })
  }

  override render() {
    return sheet(this, {
      title: this.options.title ?? t('Document'),
      body: this.pdf.show(this.pages.show),
      foot:
        this.pdf.value &&
        html`<button class="btn btn-light w-100" @click=${this.save}>${t('Download')}</button>`,
    })
  }
}
