import { openInApp } from '#device/browser'
import { openFile } from '#device/files'
import { html, t, View } from '#frame/view'
import { trackView } from '#session/analytics'

declare global {
  interface Popups {
    viewAttachment: ViewAttachment
  }
}

interface Options {
  /** The heading. */
  message: string
  /** An https address, which opens in the in-app browser, or the path of a saved file. */
  fileAttachmentPath: string
  /** The file's name, where its path doesn't end in it. */
  name?: string
}

/** Offers to open a document. */
export default class ViewAttachment extends View<Options> {
  override className = 'modal show d-block'

  override init() {
    trackView('view_attachment_popup', 'viewAttachment')
  }

  private async open() {
    const { fileAttachmentPath: path, name = path.split('/').pop()! } = this.options
    this.close()
    await (/^https:\/\//i.test(path) ? openInApp(path) : openFile(path, name))
  }

  override render() {
    const { message } = this.options
    this.ariaLabel = message
    return html`
      <div class="modal-dialog modal-dialog-centered">
        <div class="modal-content">
          <div class="modal-body"><h2 class="text-break">${message}</h2></div>
          <div class="modal-footer">
            <button class="btn btn-light" @click=${() => this.close()}>${t('Close')}</button>
            <button class="btn btn-primary" @click=${this.open}>${t('View')}</button>
          </div>
        </div>
      </div>`
  }
}
