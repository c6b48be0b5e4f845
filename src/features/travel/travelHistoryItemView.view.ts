/*
 * Draws one past travel request as a card and runs what its status permits: cancelling while
 * pending, or downloading and closing once approved. Both ways of ending it share `end`, which
 * asks for a remark, sends it and then tells the owner through the callbacks. The state fields
 * drive the display: `loaded` shows the progress bar, and `path` turns the Download button into
 * View.
 */
import { inOneLine } from '#base/lines'
import { oneAtATime } from '#base/oneAtATime'
import { openOutside } from '#device/browser'
import { askForStoragePermissions, downloadFileInStorage, openFile } from '#device/files'
import type { ConfirmOptions } from '#frame/confirm.popup'
import { toastAlert } from '#frame/toast'
import { html, nothing, state, t, View } from '#frame/view'
import { askRemark } from '#ui/askRemark'
import { decisionBadge } from '#ui/badge'
import { daySpan, dayText } from '#ui/dayName'
import { facts } from '#ui/facts'
import { fold } from '#ui/fold'
import { progress } from '#ui/progress'
import { Fetched } from '#ui/states'
import { showApprovers } from './approvers'
import { itineraryList } from './itinerary'
import { toastMessage } from './notice'
import {
  cancelTravelRequest,
  closeTRF,
  documentName,
  downloadTravelPDF,
  getItineraryDataForTravelDesk,
  type PastRequest,
  type StoredLeg,
} from './travel.server'

interface Options {
  request: PastRequest
  /**
   * The list answers by adding the id to its ended ones, which empties this card's place.
   */
  onEnd: () => void
  /** It couldn't be ended: it may stand otherwise than shown. */
  onFailure: () => void
}

/** One request, with what can be done about it. */
export default class TravelHistoryItem extends View<Options> {
  /** How much of the document has come, while it comes. */
  @state() private loaded?: number
  /**
   * Empty until a download reports a file path; `actions` then offers View instead of Download.
   */
  @state() private path = ''
  @state() private isUnfolded = false
  /** Asked for once somebody wants to see it. */
  private itinerary?: Fetched<StoredLeg[]>

  private get fileName() {
    return documentName(this.options.request.id)
  }

  private async end(
    send: (request: PastRequest, remark: string) => Promise<unknown>,
    done: string,
    question: ConfirmOptions,
  ) {
    const { request, onEnd, onFailure } = this.options
    // A failed send calls `onFailure`, which reloads the list, and then rethrows so that
    // `askRemark` learns of it too instead of taking the send for a success.
    const sendIt = (remark: string) =>
      send(request, remark).catch(error => {
        onFailure()
        throw error
      })
    const about = `travel request ${request.id}`
    const message = inOneLine(this.name, daySpan(request.FromDate, request.ToDate))
    const asked = { ...question, message, cancelText: t('Keep it'), about, remark: true }
    // A falsy answer ends here: the card stays and no toast appears.
    if (!(await askRemark(this, asked, sendIt))) return
    onEnd()
    toastAlert(t(done))
  }

  private rejectRequest = () =>
    this.end(cancelTravelRequest, 'Rejected', {
      title: t('Are you sure you want to reject the request?'),
      btnText: t('Cancel request'),
      isDanger: true,
    })

  private closeRequest = () =>
    this.end(closeTRF, 'TRF Closed', { title: t('Please enter the remarks.'), btnText: t('Close trip') })

  private downloadTicket = oneAtATime(async () => {
    const address = await downloadTravelPDF(this.options.request)
    // This return comes before `loaded` is set, so a missing document never shows a progress bar.
    if (!address) return toastMessage('error', 'File not available.')
    await askForStoragePermissions()
    // Zero already shows the bar, labelled as loading, before the first progress report.
    this.loaded = 0
    try {
      // Awaited inside the `try` so that the bar stays until the download has settled; `finally`
      // removes it even when the download throws.
      await this.downloadFile(address)
    } finally {
      this.loaded = undefined
    }
  })

  private async downloadFile(address: string) {
    const onProgress = (part: number) => {
      this.loaded = part
    }
    const saved = await downloadFileInStorage({ address, name: this.fileName, onProgress })
    // Assigning the path redraws the card. What follows sorts the outcome: code 1 is success, a
    // failed save only gives a message, and anything else opens the address in the browser
    // instead.
    this.path = saved.filePath
    if (saved.code === 1) return toastMessage('success', 'Document downloaded')
    if (saved.failed === 'save') return toastMessage('error', 'Got File system Error, Please try again')
    toastMessage('error', 'Document download failure, opening in local browser')
    await openOutside(address)
  }

  private toggleItinerary = () => {
    this.isUnfolded = !this.isUnfolded
    // Created on the first toggle only, so folding and unfolding again reuses the same `Fetched`.
    // The lookup uses `TravelRequestID`, whereas the card's texts and file name use `id`.
    this.itinerary ??= new Fetched(this, () =>
      getItineraryDataForTravelDesk({ id: this.options.request.TravelRequestID }),
    )
  }

  private get name() {
    const { Source, Destination } = this.options.request
    // Missing places are dropped before joining: Paris and Rome give "Paris to Rome", Paris alone
    // gives "Paris", and neither gives the general title.
    return [Source, Destination].filter(Boolean).join(` ${t('to')} `) || t('Travel request')
  }

  private button(label: string, act: () => unknown) {
    // The spoken label adds the trip and its id, since several cards in a list carry buttons with
    // the same text.
    return html`<button
      class="btn btn-light btn-sm flex-fill"
      aria-label="${label}: ${this.name}, ${this.options.request.id}"
      @click=${act}
    >
      ${label}
    </button>`
  }

  private actions() {
    // Lowercasing makes "Approved" and "APPROVED" equal. A status other than pending or approved
    // gets no action here.
    const status = this.options.request.Status.toLowerCase()
    if (status === 'pending') return this.button(t('Cancel request'), this.rejectRequest)
    if (status !== 'approved') return nothing
    const document = this.path
      ? this.button(t('View'), () => openFile(this.path, this.fileName))
      : this.button(t('Download'), this.downloadTicket)
    return html`${document} ${this.button(t('Close trip'), this.closeRequest)}`
  }

  private progressBar(value: number) {
    // Progress is a fraction from 0 to 1, rounded down: 0.456 reads as 45 and 0.999 as 99, so 100
    // appears only at the end.
    const text = value ? `${Math.floor(100 * value)}${t('% loaded...')}` : t('Loading')
    return progress({ label: t('Download'), value, max: 1, text })
  }

  /**
   * Until the first unfolding `itinerary` is undefined and its section stays blank. The bar is
   * tested against undefined, not falsiness, because a `loaded` of 0 must still show it.
   */
  override render() {
    const { TravelRequestID, id, Purpose, TravellerName, Status, FromDate, ToDate, ApproverRemarks } =
      this.options.request
    const { name } = this
    return html`<article class="card" aria-label=${name}>
      <div class="item">
        <span class="icon"><i class="bi bi-airplane"></i></span>
        <span><b>${name}</b><small>${t('Request')} ${id}</small></span>
        ${decisionBadge(Status)}
      </div>
      <div class="card-body pt-0 d-grid gap-3">
        ${facts({ From: dayText(FromDate), To: dayText(ToDate), Traveller: TravellerName, Purpose, 'Approver Remark': ApproverRemarks }, { isInPairs: true })}
        ${fold(
          t('Itinerary'),
          html`${this.itinerary?.show(itineraryList, { empty: { title: t('No data found') } })}`,
          this.isUnfolded,
          this.toggleItinerary,
        )}
        ${this.loaded === undefined ? nothing : this.progressBar(this.loaded)}
        <div class="d-flex flex-wrap gap-2">
          ${this.button(t('Approver details'), () => showApprovers(TravelRequestID))} ${this.actions()}
        </div>
      </div>
    </article>`
  }
}
