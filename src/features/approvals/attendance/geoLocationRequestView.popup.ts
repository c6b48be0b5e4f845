/*
 * Shows the place where an employee wants to punch, with its map, its mapping rules, the comments
 * made on it and the places already assigned. `body` draws everything from the loaded details; the
 * sole state kept here is whether the map is open. Approving is left to `RequestPopup`, as this
 * dialog adds no edits of its own.
 */
import { getDateTime } from '#frame/dates'
import { html, nothing, state, t } from '#frame/view'
import { RequestError } from '#server/errors'
import { fold } from '#ui/fold'
import { placeMap } from '#ui/map'
import { facts, note } from '../approvalSheet'
import type { ApprovalRecord } from '../record'
import { RequestPopup } from '../requestPopup'
import { getLocationChangeDetails, type LocationChangeDetails } from './details.server'

declare global {
  interface Popups {
    geoLocationRequestView: GeoLocationRequest
  }
}

/**
 * A missing or empty date is returned as it is, so `getDateTime` is called only with a real value.
 */
const dayOf = (date?: string) => date && getDateTime(date, { month: true }).date

/** A place where an employee wants to punch. */
export default class GeoLocationRequest extends RequestPopup<LocationChangeDetails> {
  /**
   * The map starts closed and is built only while this is true; closing it takes it out of the
   * template rather than hiding it. The button's label and `aria-expanded` follow the same value.
   */
  @state() private isMapShown = false

  /**
   * The title depends on whose request it is, so it is worked out on reading instead of being a
   * fixed field.
   */
  protected get heading() {
    return this.isOwn ? 'Location Mapping' : 'Location Request'
  }

  protected async read({ requestId }: ApprovalRecord) {
    const { code, data } = await getLocationChangeDetails(requestId)
    if (code !== 1 || !data) throw new RequestError('Unable to fetch request details, please try again')
    return data
  }

  /**
   * The inner `address` and `radius` of the assigned places shadow nothing that is needed there:
   * the requested place's own address is used above, in the facts and the map title.
   */
  protected body({ location, assignedLocations, cancelledComment, approverComment }: LocationChangeDetails) {
    const { latitude, longitude, address, punchInRestriction, punchOutRestriction } = location
    const yesOrNo = (isOn: boolean) => t(isOn ? 'Yes' : 'No')
    return html`
      ${facts({ 'Location Address': address })}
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
      }
      ${fold(
        t('Mapping Details'),
        facts({
          From: dayOf(location.fromDate),
          To: dayOf(location.toDate),
          Radius: `${location.radius} m`,
          'Punch-In Restriction': yesOrNo(punchInRestriction),
          'Punch-Out Restriction': yesOrNo(punchOutRestriction),
        }),
      )}
      ${note(t('Remarks'), location.remark)} ${note(t('Cancelled Comment'), cancelledComment)}
      ${note(t('Approver Comment'), approverComment)}
      ${fold(
        t('Assigned Locations'),
        html`<ul class="list-group">
          ${assignedLocations.map(
            ({ address, radius }) => html`<li class="list-group-item px-0">
              <span class="icon"><i class="bi bi-geo-alt"></i></span><span><b>${address}</b><small>${radius} m</small></span>
            </li>`,
          )}
        </ul>`,
        false,
      )}`
  }
}
