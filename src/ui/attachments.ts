import './attachments.css'
import { html, nothing, type TemplateResult } from 'lit'
import { ifDefined } from 'lit/directives/if-defined.js'
import { createRef, ref } from 'lit/directives/ref.js'
import { until } from 'lit/directives/until.js'
import { textMessages } from '#base/texts'
import { t } from '#base/translate'
import { takePhoto } from '#device/camera'
import { chooseFiles, type FileRule, photosAndPdfs } from '#device/chosenFiles'
import { openFile, saveAndOpen } from '#device/files'
import type { PhotoChoice } from '#device/hardware'
import { isFocusFree } from '#frame/focus'
import { confirm } from '#frame/popups'
import type { AnyView } from '#frame/view'
import { fileNameIn } from './documents'
import { faultText } from './field'
import { Form } from './form'
import { icon } from './icon'

export interface Attachment<T> {
  name: string
  /** What the user calls it, where the stored name doesn't tell. */
  chosenName?: string
  /** What the upload answered: what the form sends in the file's place. */
  data: T
  /** Shows the file, or downloads it. */
  open: () => unknown
  /** The chosen file, where nothing else can show it. */
  file?: File
  /** Of a picture: what shows it, small. The same promise each time. */
  picture?: () => Promise<TemplateResult>
}

interface Options<T> {
  /** The most files that the form takes, one unless told otherwise; several can be chosen at once. */
  limit?: number
  /** Each new choice drops the earlier files, even where it is refused. */
  replaces?: boolean
  label?: string
  hint?: string
  /** What may be chosen: photos and PDFs of up to 5 MB unless given. */
  takes?: FileRule | (() => FileRule)
  /** Finds the stored name in the upload's answer: it is shown, too. */
  nameOf?: (data: T) => string
  /** Opens the stored file, in place of the chosen one. */
  open?: (data: T) => unknown
  /** How a picture is taken; false where the form offers no camera. */
  photo?: PhotoChoice | false
  /** Offers the album beside the camera. */
  hasAlbum?: boolean
  /** The album takes the place of the phone's files. */
  isPhotoOnly?: boolean
  /** Asked before the camera or the chooser opens; they stay shut unless this gives true. */
  mayAdd?: () => Promise<boolean>
  /** Asks the user (`askToRemove`) or a server; the file stays unless this gives true. */
  mayRemove?: (attachment: Attachment<T>) => Promise<boolean>
  /** The user has added or removed a file. */
  onChange?: () => void
}

interface Shown {
  isReadOnly?: boolean
  isRequired?: boolean
  /** Of the button to choose a file, and what is wrong: `form.mark('files')`. */
  id?: string
  error?: string
}

/** In place of an upload, for files that travel with their form: `data` then holds the files themselves. */
export const held = async (file: File) => file

export const askToRemove = async () =>
  !!(await confirm({
    title: t('Are you sure you want to remove attachment?'),
    btnText: t('Remove'),
    isDanger: true,
  }))

/** A server may number the file, or shorten its name. */
const isToldBy = (stored: string, chosen: string) =>
  stored.toLowerCase().includes(chosen.toLowerCase()) || stored.startsWith(chosen.slice(0, 8))

/** A file to look at; with `onRemove` also to take away. */
export function attachmentRow(
  { name: stored, chosenName, open, picture }: Omit<Attachment<unknown>, 'data'>,
  onRemove?: () => void,
) {
  const name = chosenName ?? stored
  return html`<div class="box">
    ${picture ? nothing : html`<i class="bi bi-paperclip"></i>`}
    <button
      class="btn btn-link flex-fill justify-content-start text-truncate"
      type="button"
      aria-label=${`${t('View')} ${name}`}
      @click=${() => open()}
    >
      ${picture ? html`<span class="attachment-picture">${until(picture(), icon('paperclip'))}</span>` : nothing}
      <span class="d-grid text-start">
        <span class="text-truncate">${name}</span>
        ${chosenName ? html`<small class="fw-normal text-truncate">${stored}</small>` : nothing}
      </span>
    </button>
    ${
      onRemove
        ? html`<button class="btn btn-icon" type="button" data-word=${t('Remove')} aria-label=${`${t('Remove')} ${name}`} @click=${onRemove}>
            <i class="bi bi-x-lg"></i>
          </button>`
        : nothing
    }
  </div>`
}

/** A file that came with a form, by its whole address. */
export function fileRow(address: string) {
  const name = fileNameIn(address)
  return attachmentRow({ name, open: () => saveAndOpen({ address, name }) })
}

/**
 * The files of a form: chosen or photographed, checked, uploaded, looked at and removed.
 * `files = new Attachments(this, upload, { nameOf })`; draw `${this.files.show()}`, and send `this.files.data`.
 */
export class Attachments<T> {
  readonly #form: Form<{ list: Attachment<T>[] }>
  readonly #host: AnyView
  readonly #upload: (file: File) => Promise<T>
  readonly #options: Options<T>
  readonly #element = createRef<HTMLElement>()

  constructor(host: AnyView, upload: (file: File) => Promise<T>, options: Options<NoInfer<T>> = {}) {
    this.#host = host
    this.#upload = upload
    this.#options = options
    this.#form = new Form<{ list: Attachment<T>[] }>(host, { list: [] }, undefined, {
      revive: values => ({ list: (values as { list: Attachment<T>[] }).list.map(this.#openable) }),
    })
  }

  /** Nobody can show a stored file that came with its record, until that comes anew. */
  #openable = (one: Attachment<T>): Attachment<T> => {
    const { open } = this.#options
    const show = () => (open ? open(one.data) : one.file && openFile(one.file, one.file.name))
    return { ...one, open: one.open ?? show }
  }

  get list() {
    return this.#form.values.list
  }

  get data() {
    return this.list.map(({ data }) => data)
  }

  /** Starts from the files that a record already has. */
  set(list: Attachment<T>[]) {
    this.#form.reset({ list })
  }

  clear() {
    this.#form.set({ list: [] })
    this.#form.letGo()
  }

  get #room() {
    const { limit = 1, replaces } = this.#options
    return limit - (replaces ? 0 : this.list.length)
  }

  async #change(list: Attachment<T>[]) {
    this.#form.set({ list })
    this.#options.onChange?.()
    await this.#host.updateComplete
    // The button that was pressed may be gone.
    if (isFocusFree()) this.#element.value?.querySelector('button')?.focus()
  }

  /** For files that the form has chosen by itself, such as a bill that it has read. */
  async add(files: File[]) {
    const { nameOf, open, replaces } = this.#options
    // They stay until the upload has succeeded.
    const replaced = replaces ? this.list : []
    for (const file of files) {
      const data = await this.#upload(file)
      const name = nameOf?.(data) || file.name
      const chosenName = isToldBy(name, file.name) ? undefined : file.name
      const others = this.list.filter(other => !replaced.includes(other))
      const added = { name, chosenName, data, ...(!open && { file }) } as Attachment<T>
      await this.#change([...others, this.#openable(added)])
    }
  }

  #choose = async () => {
    const { mayAdd, isPhotoOnly, limit = 1, photo, replaces } = this.#options
    const { takes = { endings: photosAndPdfs } } = this.#options
    if (isPhotoOnly) return this.#photograph('album')
    if (mayAdd && !(await mayAdd())) return
    const room = this.#room
    const files = await chooseFiles({
      title: textMessages.messageTitle.alert,
      photo: photo || undefined,
      ...(typeof takes === 'function' ? takes() : takes),
      multiple: room > 1,
      check: chosen => chosen.length > room && `${t('The most files that can be attached:')} ${limit}`,
    }).catch(async refusal => {
      if (replaces) await this.#change([])
      throw refusal
    })
    await this.add(files)
  }

  async #photograph(from: PhotoChoice['from']) {
    const { mayAdd } = this.#options
    if (mayAdd && !(await mayAdd())) return
    const photo = await takePhoto({ ...this.#options.photo, from })
    if (photo) await this.add([photo])
  }

  async #remove(attachment: Attachment<T>) {
    const { mayRemove } = this.#options
    if (mayRemove && !(await mayRemove(attachment))) return
    await this.#change(this.list.filter(other => other !== attachment))
  }

  #sources({ id, error, isRequired }: Shown) {
    const { photo, hasAlbum, isPhotoOnly, replaces } = this.#options
    const { length } = this.list
    const label =
      replaces && length
        ? t(length > 1 ? 'Replace the files' : 'Replace the file')
        : (this.#options.label ?? t('Attach a file'))
    const hint = this.#options.hint ?? t(isPhotoOnly ? 'Photo' : 'PDF or photo')
    const source = (from: PhotoChoice['from'], name: string, icon: TemplateResult) => html`
      <button class="btn btn-light btn-icon flex-shrink-0" type="button" aria-label=${name} @click=${() => this.#photograph(from)}>
        ${icon}
      </button>`
    return html`
      <div class="d-flex align-items-center gap-2">
        <button
          class="form-control d-flex flex-wrap align-items-center column-gap-2 text-start ${error ? 'is-invalid' : ''}"
          id=${ifDefined(id)}
          type="button"
          aria-describedby=${error ? `${id}_error` : nothing}
          @click=${this.#choose}
        >
          <i class="bi bi-paperclip"></i><span class="flex-fill ${isRequired ? 'is-required' : ''}">${label}</span><small>${hint}</small>
        </button>
        ${hasAlbum ? source('album', t('Choose from the album'), html`<i class="bi bi-image"></i>`) : nothing}
        ${photo === false ? nothing : source('camera', t('Take a photo'), html`<i class="bi bi-camera"></i>`)}
      </div>`
  }

  show(shown: Shown = {}): TemplateResult {
    const { isReadOnly, id, error } = shown
    return html`
      <div class="d-flex flex-column gap-2" ${ref(this.#element)}>
        ${this.list.map(attachment => attachmentRow(attachment, isReadOnly ? undefined : () => this.#remove(attachment)))}
        ${isReadOnly || this.#room < 1 ? nothing : this.#sources(shown)} ${faultText(error, id)}
      </div>`
  }
}
