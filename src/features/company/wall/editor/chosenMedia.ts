/*
 * Keeps the pictures or the one video chosen for a wall post, and draws them with the buttons that
 * add, crop and delete. The files live in the form's `media` value and not in the class, so each
 * change hands the form a new array. Before anything is added, `mediaOf` counts what the post
 * already has together with what was chosen. `areThere` has to be awaited before sending, because
 * it can shorten the list.
 */
import { textMessages } from '#base/texts'
import { chooseFile, chooseFiles, isThere, largestVideo, pictures } from '#device/chosenFiles'
import { alert, showSecondPopup } from '#frame/popups'
import { type AnyView, html, nothing, type TemplateResult, t } from '#frame/view'
import type { Form } from '#ui/form'
import { icon } from '#ui/icon'
import { carousel, videoPlayer } from '../post/carousel'
import type { WallPost } from '../post/post.server'
import { previewsFor } from '../previews'
import type { WallConfig } from '../wall.server'
import { isVideo, mediaOf, type WallDraft } from './draft'

const { messageTitle, messages } = textMessages

const refuse = (message: string, title: string = messageTitle.alert) => alert({ title: t(title), message })

const tool = (label: string, sign: TemplateResult, onClick: () => unknown) =>
  html`<button class="btn btn-light btn-icon" type="button" aria-label=${label} @click=${onClick}>${sign}</button>`

const source = (label: string, sign: TemplateResult, onClick: () => unknown) =>
  html`<button class="btn btn-light btn-sm flex-fill" type="button" @click=${onClick}>${sign}${label}</button>`

const shown = (address: string, isPlayed: boolean, label: string) =>
  isPlayed ? videoPlayer(address) : html`<img src=${address} alt=${label} />`

/** The editor's pictures, or its one video. What a post already has is shown, and stays as it is. */
export class ChosenMedia {
  readonly #form: Form<WallDraft>
  readonly #post: () => WallPost | undefined
  readonly #previewOf: (file: File) => string

  /**
   * `post` is a function asked at each use, so this can be built before the post is looked up.
   */
  constructor(host: AnyView, form: Form<WallDraft>, post: () => WallPost | undefined) {
    this.#form = form
    this.#post = post
    this.#previewOf = previewsFor(host)
  }

  get #files() {
    return this.#form.values.media
  }

  async #addPictures(limit: number) {
    const { count, hasVideo } = mediaOf(this.#form.values, this.#post())
    const files = await chooseFiles({
      endings: pictures,
      most: largestVideo,
      title: messageTitle.alert,
      // A text refuses the whole batch, and an empty choice passes without one. With a limit of 5
      // and 3 media present, 3 more give 6 and none of them is added. A video that is already
      // there is reported before the limit is.
      check: ({ length }) =>
        length > 0 &&
        ((hasVideo && t(messages.maxFilesAllowed)) ||
          (count + length > limit && `${t('The most pictures in a post:')} ${limit}`)),
    })
    if (files.length) this.#form.set({ media: [...this.#files, ...files] })
  }

  async #addVideo() {
    // `Infinity` leaves the size to the check below, which has its own message and title.
    const file = await chooseFile({ accept: 'video/*', most: Infinity })
    if (!file) return
    if (file.size > largestVideo)
      return refuse(
        `${t('Maximum of one atachment is allowed.')}\n${t('A video may be up to 100 MB.')}`,
        messageTitle.ohSnapTitle,
      )
    // Even one picture rules a video out, and so does another video. That is why the `set` below
    // may replace the whole list: nothing is chosen at that point.
    if (mediaOf(this.#form.values, this.#post()).count) return refuse(t(messages.maxFilesAllowed))
    if (!isVideo(file)) return refuse(t('Please choose a video.'))
    this.#form.set({ media: [file] })
  }

  /** Whether all that was chosen can still be sent; otherwise it says what is missing, and takes it away. */
  async areThere() {
    const there = await Promise.all(this.#files.map(isThere))
    // `there` holds the answers in the order of the files, so the position links the two.
    const missing = this.#files.filter((_, at) => !there[at])
    if (!missing.length) return true
    this.#form.set({ media: this.#files.filter(file => !missing.includes(file)) })
    const names = missing.map(({ name }) => name).join(', ')
    // The message isn't awaited: the caller learns at once that it must not send, while the popup
    // is still open.
    refuse(t('No longer on the phone: {names}. Please choose another one.', { names }))
    return false
  }

  async #crop(file: File, at: number) {
    // Closing the popup without saving gives no file, and the picture then stays as it was. A
    // cropped one takes the same place in the order.
    const cropped = await showSecondPopup('cropPicture', { file, address: this.#previewOf(file) })
    if (cropped)
      this.#form.set({ media: this.#files.map((other, index) => (index === at ? cropped : other)) })
  }

  #remove(at: number) {
    this.#form.set({ media: this.#files.filter((_, index) => index !== at) })
  }

  show({ contentTypes, ImageUploadLimit }: WallConfig) {
    // Media from the post get no tools, as only the chosen files can be cropped or deleted here. A
    // new post has none.
    const present = (this.#post()?.postURL ?? []).map(
      medium => html`<div class="wall-slide">${shown(medium.fileName, medium.isVideo, t('Picture'))}</div>`,
    )
    const chosen = this.#files.map(
      (file, at) => html`<div class="wall-slide">
        ${shown(this.#previewOf(file), isVideo(file), file.name)}
        <span class="wall-tools">
          ${isVideo(file) ? nothing : tool(`${t('Crop')} ${file.name}`, icon('crop'), () => this.#crop(file, at))}
          ${tool(`${t('Delete')} ${file.name}`, icon('trash'), () => this.#remove(at))}
        </span>
      </div>`,
    )
    // `filter(Boolean)` drops the kinds that aren't allowed, so that `sources.length` is 0 and the
    // row disappears when none is left. An event gets no video button, in line with the fault that
    // `draftFaults` reports for it.
    const sources = [
      contentTypes.includes('Image') &&
        source(t('Add pictures'), icon('image'), () => this.#addPictures(ImageUploadLimit)),
      contentTypes.includes('Video') &&
        !this.#form.values.isEvent &&
        source(t('Add a video'), icon('camera-video'), () => this.#addVideo()),
    ].filter(Boolean)
    return html`
      ${carousel([...present, ...chosen])}
      ${sources.length ? html`<div class="d-flex gap-2">${sources}</div>` : nothing}`
  }
}
