/*
 * Plans a trip: source, destination and travel mode, with a map, the route and an estimated price,
 * and then starts it. The form's values hold both places, and `route` follows them, asking for a
 * route as soon as both are set. The source can come from the phone's position, a tap on the map
 * or a search; `sourceChoice` makes the latest of these win. Starting needs a valid form and a
 * loaded route, and hands the new trip to the opener.
 */
import { oneAtATime } from '#base/oneAtATime'
import { after } from '#base/scope'
import { getPosition } from '#device/location'
import { type PlaceOnMap, type Point, searchPlaces } from '#device/places'
import { getRoute } from '#device/roads'
import { tell } from '#frame/popups'
import { toastAlert } from '#frame/toast'
import { html, nothing, state, t, View } from '#frame/view'
import { facts } from '#ui/facts'
import { Following } from '#ui/following'
import { Form } from '#ui/form'
import { placeMap } from '#ui/map'
import { inRupees } from '#ui/money'
import { searchField } from '#ui/searchList'
import { failedLine } from '#ui/states'
import { chips } from '#ui/tabs'
import { placeAt } from './placeAt'
import { estimatedPrice, rateOf } from './rules'
import type { TravelMode } from './travelClaims.server'
import { startTrip, type Trip } from './trip.server'

interface Plan {
  source?: PlaceOnMap
  destination?: PlaceOnMap
  mode: string
}

/**
 * Covers only what the user enters. Whether a route has been found is asked separately in `start`.
 */
const validateStartTrip = ({ source, destination, mode }: Plan) => ({
  source: !source && 'Please enter source location',
  destination: !destination && 'Please enter destination location',
  mode: !mode && 'Please select traveling mode',
})

/**
 * The place travels along with its entry, so a chosen line gives back the coordinates without
 * another search.
 */
const entryOf = (place: PlaceOnMap) => ({ place, value: place.address, label: place.address })

/** From where to where, and how. */
export default class PlanTrip extends View<{ modes: TravelMode[]; onStart: (trip: Trip) => void }> {
  private form = new Form<Plan>(this, { mode: '' }, validateStartTrip)
  /**
   * The first function says what to look up, and is undefined while either end is missing; the
   * second one does the looking up.
   */
  private route = new Following(
    this,
    () => {
      const { source, destination } = this.form.values
      return source && destination && { source, destination }
    },
    async ({ source, destination }, signal) => {
      const route = await getRoute(source, destination)
      // An aborted lookup returns silently. Otherwise an answer for places that have since changed
      // would clear the new destination and report a missing route.
      if (route || signal.aborted) return route
      // With the destination gone there is nothing left to look up, and the user can pick another
      // one from the same source.
      this.resetDestinationLocation()
      tell('No route found for given location points', 'Route Not Found')
    },
    { isOnce: true },
  )
  /** Counts the choices of a source: an address that comes late gives way to a newer choice. */
  private sourceChoice = 0
  /** The map waits for the position a moment, or it would begin with another town. */
  @state() private isLocating = true

  override init() {
    const showMap = () => {
      this.isLocating = false
    }
    // Whichever comes first, the position or the timer, reveals the map; the second call changes
    // nothing.
    this.setCurrentLocationMarker().then(showMap)
    after(1000, showMap, this.signal)
  }

  private choose(end: 'source' | 'destination', place?: PlaceOnMap) {
    // A search or clearing of the source outdates lookups under way. The destination needs no
    // count, as nothing looks it up in the background.
    if (end === 'source') this.sourceChoice++
    this.form.set({ [end]: place })
  }

  /**
   * Serves both the phone's position and a tap on the map. A failed lookup and one without a
   * result end alike, with a toast and no source.
   */
  private async findSource(finding: Promise<PlaceOnMap | undefined>, notFound: string) {
    // Say the position lookup takes number 1 and the user then picks a source, which makes the
    // count 2: the late position finds 1 is no longer current and is dropped.
    const mine = ++this.sourceChoice
    const source = await finding.catch(() => undefined)
    // Comes before the toast, or a late failure would complain although another source has been
    // chosen or the page is gone.
    if (mine !== this.sourceChoice || this.signal.aborted) return
    if (!source) toastAlert(t(notFound))
    return source
  }

  private async setCurrentLocationMarker() {
    const here = getPosition({ signal: this.signal }).then(placeAt)
    const notFound = 'Your position was not found. Search for the place, or tap the map.'
    const source = await this.findSource(here, notFound)
    if (source) this.form.preset({ source })
  }

  /**
   * A tap always sets the source, never the destination.
   */
  private addMarker = async (point: Point) => {
    const source = await this.findSource(placeAt(point, { isTapped: true }), 'No address was found there.')
    if (source) this.form.set({ source })
  }

  private resetDestinationLocation = () => this.choose('destination')

  private resetCompleteTrip = () => {
    // The reset would clear the mode as well, so it is kept aside and put back; only the places
    // start over.
    const { mode } = this.form.values
    this.form.reset()
    this.form.set({ mode })
    // This also takes a new number, so an address still on its way from an earlier tap can't fill
    // the emptied source.
    this.setCurrentLocationMarker()
  }

  /**
   * Run one at a time, so a second tap during the request doesn't start a second trip.
   */
  private start = oneAtATime(async () => {
    if (!this.form.check()) return
    // Kept in a constant, so the trip is started with the very route that was checked here,
    // whatever happens during the sending.
    const route = this.route.value
    if (!route) return toastAlert(t('The trip can start once its route is shown.'))
    const trip = await this.form.send(({ source, destination, mode }) =>
      startTrip(source!, destination!, route, mode),
    )
    this.options.onStart(trip)
  })

  override render() {
    const { source, destination } = this.form.values
    // Once there is a route, the map takes no more taps, the hint goes away and no centre is
    // given; before that the map centres on the source or else the destination.
    const route = this.route.value
    // A list of one or none, so that a missing place simply drops out when the stops are spread
    // together.
    const stop = (label: string, place?: PlaceOnMap) =>
      place ? [{ ...place, label, title: place.address }] : []
    return html`
      <main class="app-main form">
        ${placeMap({
          stops: [...stop('S', source), ...stop('D', destination)],
          route: route?.line,
          centre: route ? undefined : (source ?? destination),
          isWaiting: this.isLocating && !source && !destination,
          hasZoom: true,
          onPick: route ? undefined : this.addMarker,
        })}
        ${route ? nothing : html`<small>${t('Tap the map to start from another place.')}</small>`}
        ${this.placeField('source', t('Source'))} ${this.placeField('destination', t('Destination'))}
        ${
          destination
            ? html`<div class="d-flex gap-2">
                <button class="btn btn-light btn-sm flex-fill" @click=${this.resetDestinationLocation}>${t('Clear destination')}</button>
                <button class="btn btn-light btn-sm flex-fill" @click=${this.resetCompleteTrip}>${t('Start over')}</button>
              </div>`
            : nothing
        }
        ${chips({
          label: t('Travel mode'),
          choices: this.options.modes.map(({ TravelModeDesc: name }) => ({ value: name, label: name })),
          ...this.form.bind('mode'),
        })}
        ${this.estimates()}
      </main>
      <section class="app-actions">
        <button class="btn btn-primary w-100" @click=${this.start}>${t('Start trip')}</button>
      </section>`
  }

  private placeField(end: 'source' | 'destination', label: string) {
    // The form holds a place where the search field wants an entry, so the value is taken out and
    // converted.
    const { value, ...bound } = this.form.bind(end)
    return searchField({
      ...bound,
      label,
      value: value && entryOf(value),
      leastLength: 3,
      noMatch: t('No place found'),
      choices: async text => (await searchPlaces(text)).map(entryOf),
      // Stands after the spread to replace the form's own handler: a new source must go through
      // `choose` to be counted. A cleared entry passes undefined and empties that end.
      onChange: entry => this.choose(end, entry?.place),
    })
  }

  /**
   * A failure goes before the waiting line, which in turn shows only with both ends set. Without a
   * route there is no estimate at all.
   */
  private estimates() {
    const { value: route, error, isLoading } = this.route
    const { source, destination, mode } = this.form.values
    if (error) return failedLine(this.route, t('The route did not load'))
    if (isLoading && source && destination)
      return html`<p class="box" role="status">${t('Finding the route')}</p>`
    if (!route) return nothing
    const price = estimatedPrice(route.distance, rateOf(mode, this.options.modes))
    return html`<section class="card card-body" aria-label=${t('Estimates')}>
      ${facts({ Distance: route.distance, Duration: route.duration, Estimate: inRupees(price) })}
    </section>`
  }
}
