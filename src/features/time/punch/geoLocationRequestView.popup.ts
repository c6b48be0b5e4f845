/*
 * Shows one request for a work location: the address with a map on demand, the dates and
 * restrictions asked for, the comments, and the locations the employee has already. The details
 * that are read for the request's id are what the body is drawn from. The only state kept here is
 * whether the map is open.
 */
import { noteSection } from '#features/approvals/approvalSheet'
import type { ApprovalRecord } from '#features/approvals/record'
import { RequestPopup, required } from '#features/approvals/requestPopup'
import { html, nothing, state, t } from '#frame/view'
import { dayText } from '#ui/dayName'
import { facts } from '#ui/facts'
import { fold } from '#ui/fold'
import { placeMap } from '#ui/map'
import { getLocationChangeDetails, type LocationChangeDetails } from './location.server'

/**
 * Only a missing radius gives an empty text; 0 is still shown as "0 m".
 */
const metres = (radius?: number) => (radius === undefined ? '' : `${radius} m`)

/** A place where an employee wants to punch. */
export default class GeoLocationRequest extends RequestPopup<LocationChangeDetails> {
  /**
   * The map starts closed. As this is reactive state, changing it draws the popup again.
   */
  @state() private isMapShown = false

  protected get heading() {
    return this.isOwn ? 'Location Mapping' : 'Location Request'
  }

  protected async read({ requestId }: ApprovalRecord) {
    // The call gives nothing for any code other than 1 and passes on no reason, so the message has
    // to come from here.
    return required(
      await getLocationChangeDetails(requestId),
      'Unable to fetch request details, please try again',
    )
  }

  /**
   * Draws the button and, while open, the map below it. One flag drives the label, the icon's
   * neighbour text and what assistive technology is told.
   */
  private map(latitude: number, longitude: number, address: string) {
    return html`
      <button
        class="btn btn-link"
        aria-expanded=${this.isMapShown}
        @click=${() => {
          this.isMapShown = !this.isMapShown
        }}
      >
        <i class="bi bi-map"></i>${t(this.isMapShown ? 'Hide map' : 'Show Map')}
      </button>
      ${
        this.isMapShown
          ? placeMap({ place: { latitude, longitude }, title: `${t('Requested location')}: ${address}` })
          : nothing
      }`
  }

  protected body({ location, assignedLocations, cancelledComment, approverComment }: LocationChangeDetails) {
    // Coordinates are compared with undefined below, not tested for truth, because 0 is a proper
    // latitude or longitude and must still get its map.
    const { latitude, longitude, address, punchInRestriction, punchOutRestriction } = location
    // A restriction that the server left out gives false rather than "No", so that unknown is not
    // reported as a clear no.
    const yesOrNo = (isOn?: boolean) => isOn !== undefined && t(isOn ? 'Yes' : 'No')
    return html`
      ${facts({ 'Location Address': address })}
      ${latitude === undefined || longitude === undefined ? nothing : this.map(latitude, longitude, address)}
      ${fold(
        t('Mapping Details'),
        facts({
          From: dayText(location.fromDate),
          To: dayText(location.toDate),
          Radius: metres(location.radius),
          'Punch-In Restriction': yesOrNo(punchInRestriction),
          'Punch-Out Restriction': yesOrNo(punchOutRestriction),
        }),
      )}
      ${noteSection(t('Remarks'), location.remark)} ${noteSection(t('Cancelled Comment'), cancelledComment)}
      ${noteSection(t('Approver Comment'), approverComment)}
      ${fold(
        t('Assigned Locations'),
        html`<ul class="list-group">
          ${assignedLocations.map(
            ({ address, radius }) => html`<li class="list-group-item px-0">
              <span class="icon"><i class="bi bi-geo-alt"></i></span><span><b>${address}</b><small>${metres(radius)}</small></span>
            </li>`,
          )}
        </ul>`,
        false,
      )}`
  }
}
