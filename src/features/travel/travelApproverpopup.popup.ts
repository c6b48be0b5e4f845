/*
 * Shows one trip awaiting or past a decision and lets it be approved, rejected or, for the
 * employee's own approved trip, downloaded. `read` gathers a `Trip` tuple and `body` destructures
 * it by position, so both must keep the same order. Approving and rejecting go through the shared
 * approval functions, wrapped in `tellFailure`, which turns most errors into an alert.
 */
import { oneAtATime } from '#base/oneAtATime'
import { textMessages } from '#base/texts'
import { saveAndOpen } from '#device/files'
import { noteSection } from '#features/approvals/approvalSheet'
import { approve, askAndReject } from '#features/approvals/decide'
import type { ApprovalRecord } from '#features/approvals/record'
import { RequestPopup } from '#features/approvals/requestPopup'
import { alert } from '#frame/popups'
import { html, nothing, t } from '#frame/view'
import { isAborted, RequestError } from '#server/errors'
import { isSameId } from '#server/read'
import { failureText, quiet } from '#server/servers'
import { chooseTravelServer } from '#server/travel'
import { facts } from '#ui/facts'
import { fold } from '#ui/fold'
import { money } from '#ui/money'
import { soon } from '#ui/states'
import { itineraryList } from './itinerary'
import { toastMessage } from './notice'
import {
  documentName,
  downloadTravelPDF,
  getGeneralTravelInfo,
  getItineraryDataForTravelDesk,
  getTravelHistory,
  type StoredLeg,
  type TravelInfo,
} from './travel.server'

type Trip = [itinerary: StoredLeg[], info: TravelInfo, approverRemark?: string]

/** Why it was rejected, for whoever asked. */
async function readRemark({ id }: ApprovalRecord) {
  // The remark is looked up in the whole travel history by id; without a list or a matching trip
  // the result is undefined.
  const trips = await soon(getTravelHistory())
  return trips?.find(trip => isSameId(trip.id, id))?.ApproverRemarks
}

/** A trip that an employee wants to make. */
export default class TravelApproverPopup extends RequestPopup<Trip> {
  protected readonly heading = 'Travel Details'

  constructor() {
    super()
    chooseTravelServer()
  }

  protected read(record: ApprovalRecord): Promise<Trip> {
    // The requests start together, and one rejection fails the whole read. The history is fetched
    // only for one's own request; otherwise the third slot is undefined at once.
    return Promise.all([
      getItineraryDataForTravelDesk(record),
      getGeneralTravelInfo(record),
      this.isOwn ? readRemark(record) : undefined,
    ])
  }

  /** The dialog is gone when a failure comes to light. */
  private async tellFailure(decision: Promise<boolean>) {
    try {
      return await decision
    } catch (error) {
      if (isAborted(error)) throw error
      // A `RequestError` with status 200, say, shows its own failure text, while one with status
      // 500 or any other kind of error gets the general message.
      const isTechnical = !(error instanceof RequestError) || error.status >= 400
      alert({
        title: t(textMessages.messageTitle.errorTitle),
        message: isTechnical ? t('Somethinng went technically wrong!!') : failureText(error),
      })
      // After the alert the failure resolves to true, so only an abort reaches the caller as a
      // rejection.
      return true
    }
  }

  protected override approve() {
    // Closing comes before the request is sent, so a later failure can't be shown in this popup.
    // The `approve` called next is the imported function, not this method.
    this.close()
    return this.tellFailure(approve(this.record, { asked: quiet }))
  }

  protected override reject() {
    return this.tellFailure(askAndReject(this.record, { asked: quiet }))
  }

  private download = oneAtATime(async () => {
    // An arrow function keeps `this` bound when the template passes `download` as a click handler.
    const { id } = this.record
    const address = await downloadTravelPDF({ TravelRequestID: id })
    if (address) await saveAndOpen({ address, name: documentName(id) })
    else toastMessage('error', 'File not available.')
  })

  protected body([itinerary, info, approverRemark]: Trip) {
    const hasDocument = this.isOwn && this.record.approvalStatusString === 'Approved'
    return html`
      ${
        hasDocument
          ? html`<button class="btn btn-light w-100" type="button" @click=${this.download}>${t('Download')}</button>`
          : nothing
      }
      ${fold(t('Itinerary'), itineraryList(itinerary))}
      ${
        Object.values(info).some(Boolean)
          ? fold(
              t('About the trip'),
              html`<div class="d-grid gap-3">
                ${facts({ Purpose: info.purpose })}
                ${facts({ Sponsor: info.sponsor, Project: info.project, Stay: info.stay, Cab: info.cab, Advance: money(info.advance) })}
              </div>`,
            )
          : nothing
      }
      ${noteSection(t('Approver Comment'), approverRemark)}`
  }
}
