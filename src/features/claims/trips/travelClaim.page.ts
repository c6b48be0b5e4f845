/*
 * Leads a trip through planning, running and claiming by picking one of three views at each
 * render. The running trip lives in sessionVars, shared with the header, while the ended one is
 * held here. Nothing is picked until the set-up has arrived; without one, a notice takes the place
 * of the views.
 */
import { sessionVars } from '#base/vars'
import { trackView } from '#device/analytics'
import { view } from '#frame/slot'
import { stays } from '#frame/unsent'
import { html, state, t, View } from '#frame/view'
import { icon } from '#ui/icon'
import { Fetched } from '#ui/states'
import { prepareTripClaims, setRunningTrip } from './setUp'
import type { Trip } from './trip.server'

/** A trip from its plan to its claim. One that has ended can be claimed only until the page is left. */
export default class TravelClaim extends View {
  @state() private ended?: Trip
  /**
   * Not a state: setting it causes no redraw, so the claim's view stays on show after the claim.
   */
  private isClaimed = false
  private setUp = new Fetched(this, async () => {
    await prepareTripClaims()
    return sessionVars.travelPOCJSON
  })

  override init() {
    trackView('claim_travel_module')
    // An ended trip counts as unsent until it is claimed.
    stays<Trip>(this, 'trip', {
      isEntered: true,
      get: () => (this.isClaimed ? undefined : this.ended),
      set: trip => {
        this.ended = trip
      },
    })
  }

  private onStart = (trip: Trip) => {
    setRunningTrip(trip)
    // A change in sessionVars redraws nothing by itself. onEnd needs no such call, as it sets a
    // state.
    this.requestUpdate()
  }

  private onEnd = (trip: Trip) => {
    setRunningTrip(undefined)
    this.ended = trip
  }

  private onClaimed = () => {
    this.isClaimed = true
  }

  override render() {
    const setUp = this.setUp.value
    if (!setUp)
      return html`<main class="app-main">
        ${this.setUp.show(() => html``, {
          empty: {
            icon: icon('taxi-front'),
            title: t('Trips cannot be claimed'),
            text: t('Please ask your HR team.'),
          },
        })}
      </main>`
    const modes = setUp.travelingMode
    const running = sessionVars.travelClaim
    // Checked before the running trip, so that an ended one gets its claim first.
    if (this.ended) return view('claimTrip', { trip: this.ended, setUp, onClaimed: this.onClaimed })
    if (running) return view('runningTrip', { trip: running, modes, onEnd: this.onEnd })
    return view('planTrip', { modes, onStart: this.onStart })
  }
}
