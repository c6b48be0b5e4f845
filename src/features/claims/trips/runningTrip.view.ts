/*
 * Shows the trip under way with a ticking clock and lets the employee end it. The trip and the
 * travel modes come from the parent; the rate is looked up by the trip's mode and prices the
 * estimated distance. The road still to go is measured from the device's position and replaces the
 * estimate once it is known. Ending hands the trip, now with its end time, back to the parent.
 */
import { every } from '#base/scope'
import { hardware } from '#device/hardware'
import { getDistanceForTwoLatLong } from '#device/roads'
import { alert } from '#frame/popups'
import { html, t, View } from '#frame/view'
import { clockText } from '#ui/dayName'
import { inRupees } from '#ui/money'
import { Fetched } from '#ui/states'
import { estimatedPrice, rateOf } from './rules'
import type { TravelMode } from './travelClaims.server'
import { endTriprequestCall, presentTime, type Trip } from './trip.server'
import { tripCard } from './tripCard'
import { readTripStart, runningFor } from './tripTime'

/** The trip under way, until the employee ends it. */
export default class RunningTrip extends View<{
  trip: Trip
  modes: TravelMode[]
  onEnd: (ended: Trip) => void
}> {
  /** Without it the estimate of the start stays. */
  private remaining = new Fetched(this, async () => {
    // Compared with undefined and not by truthiness, since 0 is a valid coordinate.
    const { DestinationLatitude: latitude, DestinationLongitude: longitude } = this.options.trip
    if (latitude === undefined || longitude === undefined) return
    return getDistanceForTwoLatLong(await hardware.position(), { latitude, longitude })
  })

  override init() {
    // The running time is no state of its own: each redraw works it out again from the start time,
    // so a late tick loses nothing.
    every(1000, () => this.requestUpdate(), this.signal)
  }

  private end = async () => {
    const { trip, onEnd } = this.options
    // Taken once, so that the server and the parent get the same end time.
    const EndTime = presentTime()
    // If this throws, onEnd isn't reached and the trip stays under way.
    const message = await endTriprequestCall(trip, EndTime)
    // Comes before the message, so the parent holds the ended trip while the popup is still open.
    onEnd({ ...trip, EndTime })
    await alert({ title: t('Success'), message: message || t('The trip has ended.') })
  }

  override render() {
    const { trip, modes } = this.options
    const rate = rateOf(trip.TravelMode, modes)
    const left = this.remaining.value
    return html`
      <main class="app-main stack">
        <section class="card card-body text-bg-primary gap-2">
          <small>${t('Trip under way')}</small>
          <span class="big" role="timer">${runningFor(trip.StartTime)}</span>
        </section>
        ${tripCard(trip, {
          Started: clockText(readTripStart(trip.StartTime)),
          'Time to reach': trip.TravelTime,
          ...(left
            ? { 'Distance left': left.distance, 'Time left': left.duration }
            : { Distance: trip.EstimatedDistance }),
          [t('Rate', 'price')]: rate && `${rate} Rs./KM`,
          Estimate: inRupees(estimatedPrice(trip.EstimatedDistance, rate)),
        })}
      </main>
      <section class="app-actions">
        <button class="btn btn-primary w-100" @click=${this.end}>${t('End trip')}</button>
      </section>`
  }
}
