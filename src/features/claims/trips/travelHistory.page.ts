/*
 * Lists the ended trips as cards and marks which of them were claimed. The trips come from
 * getTrips, pass through longList to card, and are laid out by the same tripCard that shows a
 * running trip. A trip without a claim also gets a hint on how to claim its fare elsewhere.
 */
import { sessionVars } from '#base/vars'
import { trackView } from '#device/analytics'
import { html, nothing, t, View } from '#frame/view'
import { badge } from '#ui/badge'
import { clockText, dayName } from '#ui/dayName'
import { icon } from '#ui/icon'
import { longList } from '#ui/longList'
import { inRupees } from '#ui/money'
import { Fetched } from '#ui/states'
import { getTrips, type Trip } from './trip.server'
import { tripCard } from './tripCard'
import { durationOf, readTripStart } from './tripTime'

/**
 * A function, so that the texts are translated when a card is drawn and not when the module loads.
 */
const unclaimed = () => html`
  <p class="mt-3 mb-2">
    ${t('It can no longer be claimed as a trip. Claim its fare as conveyance.')}
  </p>
  <a class="btn btn-light btn-sm" href="#claims">${t('Claims')}</a>`

function card(trip: Trip) {
  // ClaimId is a text, and "0" would be truthy as it stands. Number turns "0" and an empty text
  // into 0, and text that is no number into NaN, so these count as not claimed; "12" counts as
  // claimed.
  const isClaimed = !!Number(trip.ClaimId)
  const figures = {
    Day: dayName(readTripStart(trip.StartTime)),
    Started: clockText(readTripStart(trip.StartTime)),
    Duration: durationOf(trip),
    Distance: trip.EstimatedDistance,
    Fare: inRupees(trip.ActualCost),
    Claim: isClaimed ? badge('success', 'Claimed') : badge('secondary', 'Not claimed'),
  }
  return tripCard(trip, figures, isClaimed ? undefined : unclaimed())
}

/** The trips that the employee has ended. */
export default class TravelHistory extends View {
  private trips = new Fetched(this, () => getTrips('Ended'))

  override init() {
    trackView('claim_travel_module')
  }

  override render() {
    return html`<main class="app-main stack">
      ${
        sessionVars.pageNavigationObject?.Travel === 'Y'
          ? html`<a class="btn btn-light" href="#travelHistoryLayout"><i class="bi bi-airplane"></i>${t('Travel requests')}</a>`
          : nothing
      }
      ${this.trips.show(trips => longList(trips, card, { className: 'stack' }), {
        empty: {
          icon: icon('taxi-front'),
          title: t('No trips yet'),
          text: t('A trip appears here once you end it.'),
        },
      })}
    </main>`
  }
}
