/*
 * Shows the face pictures of one employee and takes decisions on them. The code and name come from
 * `sessionVars.faceAttendance`, which the registration list fills before it leads here. A decision
 * is confirmed, sent to the server and followed by a new load, so the cards show what the server
 * holds and not what was hoped for. Ticks may stand on pictures of any status, but the buttons at
 * the bottom send just those that are pending.
 */
import './faceKiosk.css'
import { repeat } from 'lit/directives/repeat.js'
import { isOwnCode } from '#base/identity'
import { textMessages } from '#base/texts'
import { sessionVars } from '#base/vars'
import { trackView } from '#device/analytics'
import { confirm, showPopup } from '#frame/popups'
import { html, nothing, state, type TemplateResult, t } from '#frame/view'
import { apisController } from '#server/addresses'
import { companyConfiguration } from '#session/company'
import { badge, type Tone } from '#ui/badge'
import { dayText } from '#ui/dayName'
import { HandedPage } from '#ui/handedPage'
import { Selection } from '#ui/selection'
import { emptyState, Fetched } from '#ui/states'
import {
  deleteImage,
  type FaceImage,
  faceDecisions,
  getFaceConfiguration,
  getFaceImages,
  updateImage,
} from './face.server'

/**
 * Taken from the keys of `faceDecisions`, so a decision added there does not compile until
 * `labels` has a word for it.
 */
type Decision = keyof typeof faceDecisions

const { messages } = textMessages

/**
 * Both the number and the word must fit: 3 with "Pending" waits, 3 with another description does
 * not. The case of the word does not matter.
 */
const isPending = ({ uploadingStatus, uploadingStatusDescription }: FaceImage) =>
  uploadingStatus === 3 && uploadingStatusDescription.toLowerCase() === 'pending'

const labels: Record<Decision, string> = { approve: 'Approve', reject: 'Reject', delete: 'Delete' }

/**
 * The keys are in lower case because `card` lowers the status before it looks here. A status
 * without an entry gets the tone "info".
 */
const colours: Record<string, Tone> = { approved: 'success', rejected: 'danger', pending: 'warning' }

/** One employee's pictures, to approve, reject, delete and add to. */
export default class FaImagesDetails extends HandedPage<string> {
  /** The employee's code. */
  protected readonly given = sessionVars.faceAttendance?.selectedEmployeeCode
  protected readonly list = 'faceRegistration'
  /** The picture that is shown large. */
  @state() private large?: number

  private images = new Fetched(this, () => getFaceImages(this.handed))

  /** Nobody decides on their own pictures. */
  private mayDecide = sessionVars.faceAttendance?.tabType !== 'self' && !isOwnCode(this.given)

  override init() {
    trackView('FA-DetailsPage', 'faImagesDetailsLayout')
  }

  /**
   * Rows are told apart by their id, since each load brings new objects for the same pictures.
   */
  private ticked = new Selection<FaceImage>(this, ({ encodingId }) => encodingId)

  /** Of the ticked pictures, those that wait for a decision. */
  private get selected() {
    // With five pictures ticked of which two are pending, this gives two. The count on the screen
    // and both buttons at the bottom go by it.
    return this.ticked.rows.filter(isPending)
  }

  /**
   * Serves one card as well as the whole selection. Without a yes nothing is sent and the ticks
   * stay.
   */
  private async decide(decision: Decision, title: string, images: FaceImage[]) {
    const isDanger = decision !== 'approve'
    if (!(await confirm({ title: t(title), btnText: t(labels[decision]), isDanger }))) return
    const send = decision === 'delete' ? deleteImage : updateImage
    // `finally` passes a refusal on after starting the load, so the line that clears the ticks is
    // then skipped and the same choice can be sent again. The load is not waited for.
    await send({
      imageApprovalList: images.map(({ encodingId }) => ({
        imageId: encodingId,
        statusId: faceDecisions[decision],
      })),
    }).finally(() => {
      // After a refusal too: a colleague may have decided.
      this.images.load()
    })
    // Reached once the server has accepted. This empties the whole selection, also after a
    // decision made on a single card.
    this.ticked.choose([])
  }

  private async addNewRegistration() {
    // Asked at each tap, before the popup opens: if this fails, no popup appears.
    const { isAzureService } = await getFaceConfiguration()
    const options = { count: 5, empCode: this.handed, isAzureService }
    if (await showPopup('addFaceRegistrationPopup', options)) await this.images.load()
  }

  override render() {
    return html`
      <main class="app-main">
        <div class="head mt-0">
          <h2>${sessionVars.faceAttendance?.selectedEmployeeName}</h2>
          <button class="btn btn-link" @click=${this.addNewRegistration}>
            <i class="bi bi-plus-lg"></i>${t('Add pictures')}
          </button>
        </div>
        ${
          companyConfiguration().facePunchinOutAllowed
            ? html`<p class="small">${t('To punch at the door: on the sign-in page enter the company code, tap “More”, then “Punch with your face”.')}</p>`
            : nothing
        }
        ${this.images.show(images =>
          images.length
            ? html`
              ${this.mayDecide ? this.selection(images) : nothing}
              <div class="row g-2">
                ${repeat(
                  images,
                  ({ encodingId }) => encodingId,
                  image => this.card(image),
                )}
              </div>`
            : emptyState({
                icon: html`<i class="bi bi-person-bounding-box"></i>`,
                title: t('No pictures yet'),
                text: t('Add pictures of the face, to punch with it.'),
              }),
        )}
      </main>
      ${this.mayDecide && this.images.value?.some(isPending) ? this.decideOnAll() : nothing}`
  }

  private selection(images: FaceImage[]) {
    // Counts every picture, pending or not, so one without a tick keeps the button at "Select
    // all". `has` is passed on without its object and must work without `this`.
    const isAll = images.every(this.ticked.has)
    return html`
      <div class="d-flex align-items-center justify-content-between">
        <small role="status">${this.selected.length} ${t('selected')}</small>
        <button class="btn btn-link" @click=${() => this.ticked.choose(isAll ? [] : images)}>
          ${isAll ? t('Deselect all') : t('Select all')}
        </button>
      </div>`
  }

  private decideOnAll() {
    // Read once, so that a tap sends the same pictures by which the buttons were enabled.
    const { selected } = this
    return html`
      <section class="app-actions d-flex gap-2">
        <button
          class="btn btn-light flex-fill"
          ?disabled=${!selected.length}
          @click=${() => this.decide('reject', messages.rejectReq, selected)}
        >
          ${t('Reject all')}
        </button>
        <button
          class="btn btn-primary flex-fill"
          ?disabled=${!selected.length}
          @click=${() => this.decide('approve', messages.approveAll, selected)}
        >
          ${t('Approve all')}
        </button>
      </section>`
  }

  /**
   * Approve and reject stand on pending pictures, for those who may decide. Delete stands on each
   * card whatever its status, so employees can remove their own pictures too.
   */
  private card(image: FaceImage) {
    const { encodingId, imagePath, uploadingStatusDescription: status, uploadedOn } = image
    // One id is kept for the whole page, so enlarging a picture shrinks the one that was large
    // before.
    const isLarge = this.large === encodingId
    const date = dayText(uploadedOn)
    // The decision's key becomes part of the question, as in "Are you sure you want to delete the
    // image?", and `decide` translates the finished sentence.
    const button = (decision: Decision, icon: TemplateResult) => html`
      <button
        class="btn btn-icon"
        aria-label=${t(labels[decision])}
        @click=${() => this.decide(decision, `Are you sure you want to ${decision} the image?`, [image])}
      >
        ${icon}
      </button>`
    return html`
      <article class=${isLarge ? 'col-12' : 'col-6'} aria-label="${status}, ${date}">
        <div class="card">
          <button
            class="btn p-0"
            aria-label=${isLarge ? t('Show smaller') : t('Show larger')}
            aria-pressed=${isLarge}
            @click=${() => {
              this.large = isLarge ? undefined : encodingId
            }}
          >
            <img class="face-shot" src=${apisController.base('_image_path') + imagePath} alt="" />
          </button>
          <div class="d-flex align-items-center justify-content-between px-3 pt-2">
            ${badge(colours[status.toLowerCase()] ?? 'info', status)}
            ${this.mayDecide ? html`<label class="form-check">${this.ticked.box(image, t('Select'))}</label>` : nothing}
          </div>
          <small class="px-3">${date}</small>
          <div class="d-flex justify-content-end px-1">
            ${
              this.mayDecide && isPending(image)
                ? html`${button('approve', html`<i class="bi bi-check-lg"></i>`)}
                  ${button('reject', html`<i class="bi bi-x-lg"></i>`)}`
                : nothing
            }
            ${button('delete', html`<i class="bi bi-trash"></i>`)}
          </div>
        </div>
      </article>`
  }
}
