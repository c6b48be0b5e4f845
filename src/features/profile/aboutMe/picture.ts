import { oneAtATime } from '#base/oneAtATime'
import { settings } from '#base/settings'
import { textMessages } from '#base/texts'
import { user } from '#base/user'
import { sessionVars } from '#base/vars'
import { takePhoto } from '#device/camera'
import { chooseFile, photos } from '#device/chosenFiles'
import { askForStoragePermissions } from '#device/files'
import { cancelled } from '#features/approvals/cancel'
import { loading } from '#frame/loader'
import { showPopup, tell } from '#frame/popups'
import { type AnyView, html, nothing, t } from '#frame/view'
import { ajaxErrorCall, RequestError } from '#server/errors'
import { Fetched } from '#ui/states'
import { isSame } from '../form/fields'
import { getStagingProfilePhoto, type PictureKind } from './picture.server'
import { type PictureWay, readCorePictureWay, readPictureWay } from './sendPicture'

const { errorTitle } = textMessages.messageTitle

/** In megabytes with two decimals. */
const isTooLarge = (bytes: number) => Math.round((bytes / 1_048_576) * 100) > 100

/** Nothing where the user gave up after a failure. */
async function readWay() {
  for (;;) {
    try {
      return await (settings.isSelvaneCustomer ? readCorePictureWay() : readPictureWay()).finally(loading())
    } catch (error) {
      if (!(error instanceof RequestError)) throw error
      if (!(await ajaxErrorCall(error, true))) return
    }
  }
}

/** A page's way to change the employee's pictures, from the card or from their section. */
export class ProfilePicture {
  readonly #host: AnyView
  readonly #size: { width: number; height: number }
  /** After a failure the picture counts as free: the server refuses a second one itself. */
  readonly #staged: Fetched<{ isPending: boolean }>

  /** A picture is scaled to fit `size`. */
  constructor(host: AnyView, size = { width: 1024, height: 1024 }) {
    this.#host = host
    this.#size = size
    this.#staged = new Fetched(
      host,
      async () => {
        const staged = await getStagingProfilePhoto()
        if (!staged && !host.signal.aborted) tell('Some error in fetching data.', errorTitle)
        return staged ?? { isPending: false }
      },
      { isOnce: true },
    )
    // What was taken back may have been the picture.
    cancelled.listen(() => this.#staged.load(), host.signal)
  }

  get isPending() {
    return !!this.#staged.value?.isPending
  }

  /** It isn't known yet whether a picture waits. */
  get isChecking() {
    return this.#staged.isLoading
  }

  /** For the card. It waits until it is known whether the profile may be changed. */
  control() {
    if (sessionVars.viewProfile !== false) return nothing
    return html`<button
      class="btn btn-icon"
      id="changePicture"
      aria-label=${t('Change picture')}
      @click=${this.#uploadUserProfilePic}
    >
      ${this.isPending ? html`<i class="bi bi-hourglass-split"></i>` : html`<i class="bi bi-camera"></i>`}
    </button>`
  }

  /** Sends a picture of the user's choice. Gives its address where it is in place at once. */
  async uploadPicHandler(kind: PictureKind, way: PictureWay) {
    if (!this.#mayChange(kind, way)) return
    const file = await chooseFile({ endings: photos, photo: { ...this.#size, quality: 90 } })
    if (!file) return void tell('Please select image first')
    const isFace = kind !== 'BankJoiningPhoto'
    const upright = await showPopup('newPicture', { file, isFace }, this.#host.signal)
    return upright && this.#send(kind, upright, way)
  }

  /** Nothing covers the page while a picture is taken, nor while its state is asked for. */
  #uploadUserProfilePic = oneAtATime(async () => {
    await askForStoragePermissions()
    const [way] = await Promise.all([readWay(), this.#staged.value ?? this.#staged.load()])
    if (!way || !this.#mayChange('ProfilePicture', way)) return
    const from = await showPopup('pictureSource', {}, this.#host.signal)
    const file = from && (await takePhoto({ from, ...this.#size, quality: 90, keepsCopy: true }))
    // The camera has shown its picture already.
    const upright =
      file && from === 'album'
        ? await showPopup('newPicture', { file, isFace: true }, this.#host.signal)
        : file
    if (upright) await this.#send('ProfilePicture', upright, way)
  })

  /** Tells the user why not. */
  #mayChange(kind: PictureKind, { fields }: PictureWay) {
    if (!fields.some(({ fieldCode, editFlag }) => isSame(fieldCode, kind) && editFlag))
      tell('Profile picture is not editable, please contact to your HR person', errorTitle)
    else if (this.isPending && kind !== 'BankJoiningPhoto')
      tell('Cannot upload profile picture as previously modified profile picture is pending for approval.')
    else return true
    return false
  }

  async #send(kind: PictureKind, file: File, way: PictureWay) {
    if (isTooLarge(file.size)) return void tell('File size should be less than 1MB.')
    const sent = await way.send(kind, file)
    if (!sent || kind === 'BankJoiningPhoto') return sent?.address
    if (sent.status) this.#staged.value = { isPending: sent.status === 'pending' }
    else await this.#staged.load()
    const isInPlace = !this.isPending && (sent.status || !this.#staged.error)
    if (isInPlace && user && sent.address) user.EmployeePhoto = sent.address
    this.#host.requestUpdate()
    return isInPlace ? sent.address : undefined
  }
}
