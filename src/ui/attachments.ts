import { html, nothing, type TemplateResult } from 'lit'
import { takePhoto } from '#device/camera'
import { chooseFile, openFile, validateImgPdfFile } from '#device/files'
import { alert } from '#frame/popups'
import { textMessages } from '#frame/texts'
import { t } from '#frame/translate'
import type { AnyView } from '#frame/view'

export interface Attachment<T> {
  name: string
  /** The file, or the address where the server keeps it. */
  file: Blob | string
  /** What the upload answered: what the form sends in its place. */
  data: T
}

interface Options {
  /** The most files that the form takes; one unless told otherwise. */
  limit?: number
  label?: string
  hint?: string
  accept?: string
  /** Gives what is wrong with a chosen file, in the user's words. */
  check?: (file: File) => string | undefined
}

/**
 * The files of a form: chosen or photographed, checked, uploaded, looked at and removed.
 * `files = new Attachments(this, async file => (await upload(file)).data)`, then `${this.files.show()}`.
 */
export class Attachments<T> {
  list: Attachment<T>[] = []
  readonly #host: AnyView
  readonly #upload: (file: File) => Promise<T>
  readonly #options: Options

  constructor(host: AnyView, upload: (file: File) => Promise<T>, options: Options = {}) {
    this.#host = host
    this.#upload = upload
    this.#options = options
  }

  clear() {
    this.list = []
    this.#host.requestUpdate()
  }

  async #add(file: File | undefined, check = validateImgPdfFile) {
    if (!file) return
    const fault = check(file)
    if (fault) return void alert({ title: t(textMessages.messageTitle.alert), message: fault })
    const data = await this.#upload(file)
    this.list = [...this.list, { name: file.name, file, data }]
    this.#host.requestUpdate()
  }

  #choose = async () => {
    const { accept = '.jpg,.jpeg,.png,.pdf', check } = this.#options
    await this.#add(await chooseFile({ accept }), check)
  }

  #photograph = async () => this.#add(await takePhoto(), this.#options.check)

  #remove(attachment: Attachment<T>) {
    this.list = this.list.filter(other => other !== attachment)
    this.#host.requestUpdate()
  }

  show(): TemplateResult {
    const { limit = 1, label = t('Attach a file'), hint = t('PDF or photo') } = this.#options
    return html`
      ${this.list.map(
        attachment => html`
          <div class="box">
            <i class="bi bi-paperclip"></i>
            <button
              class="btn btn-link flex-fill justify-content-start text-truncate"
              type="button"
              aria-label=${`${t('View')} ${attachment.name}`}
              @click=${() => openFile(attachment.file, attachment.name)}
            >
              <span class="text-truncate">${attachment.name}</span>
            </button>
            <button
              class="btn btn-icon"
              type="button"
              aria-label=${`${t('Remove')} ${attachment.name}`}
              @click=${() => this.#remove(attachment)}
            >
              <i class="bi bi-x-lg"></i>
            </button>
          </div>`,
      )}
      ${
        this.list.length < limit
          ? html`<div class="d-flex gap-2">
              <button class="form-control d-flex align-items-center gap-2" type="button" @click=${this.#choose}>
                <i class="bi bi-paperclip"></i>${label}<small class="ms-auto">${hint}</small>
              </button>
              <button class="btn btn-light btn-icon" type="button" aria-label=${t('Take a photo')} @click=${this.#photograph}>
                <i class="bi bi-camera"></i>
              </button>
            </div>`
          : nothing
      }`
  }
}
