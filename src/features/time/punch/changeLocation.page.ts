/*
 * Shows the places where the employee may punch on a map and lets them request another one. A
 * place can come from a tap on the map, an address search, typed coordinates, the device's
 * position or a request left unsent, and all of these end in `choose`, which fills the coordinate
 * form and finds a missing address. "Next" needs a place with an address before it opens the
 * request popup. Once the request is made, the choice is cleared and the assigned places are
 * loaded again.
 */
import { textMessages } from '#base/texts'
import { trackView } from '#device/analytics'
import { hardware, type Reading } from '#device/hardware'
import { addressOf, getLocationFromMaps, type PlaceOnMap, type Point, searchPlaces } from '#device/places'
import { onBack } from '#frame/back'
import { leadTo } from '#frame/focus'
import { loading } from '#frame/loader'
import { askToLose, showPopup, tell } from '#frame/popups'
import { giveUp, stays, unsentAt } from '#frame/unsent'
import { html, nothing, state, t, View } from '#frame/view'
import { switchLocationOn } from '#session/position'
import { actionRow } from '#ui/actionRow'
import { field } from '#ui/field'
import { Form, submitting } from '#ui/form'
import { icon } from '#ui/icon'
import { placeMap, roundCoordinate } from '#ui/map'
import { searchAndPick } from '#ui/searchList'
import { Fetched, failedState } from '#ui/states'
import { getAssignedLocations } from './location.server'

/**
 * The map's centre while no assigned place is known.
 */
const mumbai = { latitude: 19.076, longitude: 72.8777 }

/**
 * Gives the message for a blank text, the other message for one that is no number, such as
 * "19,07", and `false` for a good one.
 */
const faultOf = (text: string, blank: string, invalid: string) =>
  text.trim() ? Number.isNaN(Number(text)) && invalid : blank

/** What is asked for waits under this name, its place together with its dates and limits. */
const request = 'new work location'

/** Shows where the employee may punch, and asks for another place. */
export default class ChangeLocation extends View {
  /**
   * Can be true without a place: the request button opens the choice before anything is picked.
   */
  @state() private isChoosing = false
  /** The chosen place; its address may still be on its way. */
  @state() private place?: PlaceOnMap
  /**
   * Its unchanged state mirrors the chosen place, so a change means that coordinates were typed
   * and not yet looked up.
   */
  private coordinates = new Form(
    this,
    { latitude: '', longitude: '' },
    ({ latitude, longitude }) => ({
      latitude: faultOf(latitude, 'Please provide latitude', 'Please enter valid latitude'),
      longitude: faultOf(longitude, 'Please provide longitude', 'Please enter valid longitude'),
    }),
    { isSearch: true },
  )
  /** Readings too inaccurate to be taken at once. */
  private getCurrentLocationCall = 0

  private locations = new Fetched(this, getAssignedLocations)

  constructor() {
    super()
    // A kept place comes back through `choose`, so the choice opens and the coordinates are filled
    // as for a fresh pick. It is kept only while a request is unsent under the same name.
    stays<PlaceOnMap>(this, 'place', {
      as: () => request,
      isKept: () => !!unsentAt(request),
      get: () => this.place,
      set: place => this.choose(place, place.address),
    })
  }

  override init() {
    trackView('LocationMapping', 'changeLocation')
    // `cancel` returns a promise, which is truthy at once. The back step therefore counts as
    // handled while choosing, even if the user then decides to stay.
    onBack(() => this.isChoosing && !!this.cancel(), this.signal)
  }

  private cancel = async () => {
    // The question is put only when something unsent would be lost; otherwise the choice closes
    // straight away.
    if (!unsentAt(request) || (await askToLose())) this.closeNewLocationRequest()
  }

  /**
   * Serves both cancelling and a finished request, so the place, the unsent request and the typed
   * coordinates go together and none of them turns up in the next request.
   */
  private closeNewLocationRequest() {
    this.isChoosing = false
    this.place = undefined
    giveUp(request)
    this.coordinates.reset({ latitude: '', longitude: '' })
  }

  private async choose(point: Point, address = '') {
    // This object is held on to while the address is looked up. If another place is chosen
    // meanwhile, the late address lands in the old object and leaves the new place alone.
    const place = { ...point, address }
    this.isChoosing = true
    this.place = place
    // What differs from them later was typed since, and is another place.
    this.coordinates.reset({ latitude: String(point.latitude), longitude: String(point.longitude) })
    // With an address given there is nothing to look up. Otherwise the map already shows the point
    // while its address is on the way.
    if (address) return
    const known = await addressOf(point).catch(() => '')
    // A failed or empty lookup falls back to the rounded coordinates, so the place always ends up
    // with an address, which "Next" requires.
    place.address = known || `${roundCoordinate(point.latitude)}, ${roundCoordinate(point.longitude)}`
    this.requestUpdate()
  }

  private searchOnLatLong(event: KeyboardEvent) {
    if (event.key !== 'Enter' || !(event.target instanceof HTMLInputElement)) return
    const { latitude, longitude } = this.coordinates.values
    // With both fields filled, Enter goes on to submit the form, which checks the numbers.
    if (latitude.trim() && longitude.trim()) return
    // Keeps the form from being submitted as well. With "19.07" and no longitude the message asks
    // for the longitude; with both blank it asks for the latitude first.
    event.preventDefault()
    tell(
      latitude.trim() ? 'Please enter proper Longitude' : 'Please enter proper latitude',
      textMessages.messageTitle.alert,
    )
  }

  private searchLocationUsingLatLong = async () => {
    const { latitude, longitude } = this.coordinates.values
    // The answer tells the caller whether to go on: `false` leaves the former place as it was.
    if (!this.coordinates.check()) return false
    await this.choose({ latitude: Number(latitude), longitude: Number(longitude) })
    return true
  }

  private async getCurrentLocation() {
    // Without location switched on no reading is tried; the user is led to switch it on instead.
    if (!(await hardware.isLocationOn())) return switchLocationOn()
    // `loading()` runs at once, and the function it returns runs when the search settles, whether
    // it succeeds or fails.
    const found = await this.findCurrentLocation().finally(loading())
    // If the view's signal was aborted during the wait, neither a place nor a message follows.
    this.signal.throwIfAborted()
    if (found) return this.choose(found, found.address)
    await tell(
      'Unable to get your current location, please check your device settings for location service.',
      textMessages.messageTitle.alert,
    )
  }

  /** The point is that of the maps' best match; the next one has the address by which people know the place. */
  private async findCurrentLocation(): Promise<PlaceOnMap | undefined> {
    const reading = await this.readPosition()
    if (!reading) return
    // A single match serves for both point and address, and a failed lookup counts as no match.
    const [best, next = best] = await getLocationFromMaps(reading).catch(() => [])
    // The bare reading is still usable: its empty address makes `choose` look one up.
    if (!best) return { ...reading, address: '' }
    const { lat = reading.latitude, lng = reading.longitude } = best.geometry.location
    return { latitude: lat, longitude: lng, address: next!.formatted_address }
  }

  /** The third poor reading is taken all the same. */
  private async readPosition(): Promise<Reading | undefined> {
    for (;;) {
      const reading = await hardware.position().catch(() => undefined)
      // A reading accurate to less than 40 metres ends the loop at once.
      if (reading && reading.accuracy < 40) return reading
      // A failed reading counts like a poor one. From a count of 0, accuracies of 80, 60 and 50
      // give back the one of 50; if the third try fails, the result is `undefined` and the user is
      // told so.
      if (++this.getCurrentLocationCall < 3) continue
      this.getCurrentLocationCall = 0
      return reading
    }
  }

  private async showLocationRestriction() {
    const isTyped = this.coordinates.isChanged
    // Typed coordinates are turned into a place first; otherwise the request would go on with the
    // place chosen before them. If they are invalid, it stops here with the form's own messages.
    if (isTyped && !(await this.searchLocationUsingLatLong().finally(loading()))) return
    // Covers both no place at all and a place whose address hasn't arrived yet.
    if (!this.place?.address)
      return tell('Select location from map or search in text box first.', textMessages.messageTitle.alert)
    // When the popup ends without a result, the choice stays as it is and can be tried again.
    if (!(await showPopup('raiseNewLocation', { place: this.place, request }))) return
    this.closeNewLocationRequest()
    this.locations.load()
  }

  override render() {
    // The map is full only outside the choice. It waits for the assigned places just while the
    // first load runs, and not once the user is choosing. Their addresses become the markers'
    // titles.
    return html`
      <main class="app-main stack">
        ${placeMap({
          place: this.place,
          title: this.place?.address,
          others: this.locations.value?.map(({ address, ...place }) => ({ ...place, title: address })),
          centre: this.locations.value?.[0] ?? mumbai,
          isWaiting: this.locations.isLoading && !this.locations.value && !this.isChoosing,
          isFull: !this.isChoosing,
          hasZoom: true,
          maxZoom: 13,
          onPick: point => this.choose(point),
        })}
        ${this.isChoosing ? html`<section class="stack">${this.choice()}</section>` : this.overview()}
      </main>
      <section class="app-actions d-flex gap-2">
        ${
          this.isChoosing
            ? html`
              <button class="btn btn-light flex-fill" @click=${this.cancel}>${t('Cancel')}</button>
              <button class="btn btn-primary flex-fill" @click=${this.showLocationRestriction}>${t('Next')}</button>`
            : html`<button
                class="btn btn-primary w-100"
                @click=${() => {
                  this.isChoosing = true
                  leadTo(this, 'main > section')
                }}
              >
                ${t('Request a work location')}
              </button>`
        }
      </section>`
  }

  private overview() {
    const { error, load } = this.locations
    return html`
      ${error ? failedState(error, load, t('Your locations did not load')) : nothing}
      <div class="list-group">
        ${actionRow(icon('geo-alt'), 'Existing locations', 'Where you can punch', () =>
          showPopup('existingLocations'),
        )}
        <button class="list-group-item list-group-item-action" @click=${() => showPopup('infoLocationMapping')}>
          <span class="icon"><i class="bi bi-info-circle"></i></span>
          <span><b>${t('How it works')}</b></span>
          <i class="bi bi-chevron-right"></i>
        </button>
      </div>`
  }

  private choice() {
    const { place } = this
    // Both fields are bound to the one coordinate form, so picking a place elsewhere rewrites what
    // they show.
    const coordinate = (name: 'latitude' | 'longitude', label: string) =>
      field({ label, inputMode: 'decimal', enterKeyHint: 'search', ...this.coordinates.bind(name) })
    return html`
      ${
        place
          ? html`<p class="box" role="status">
              <i class="bi bi-geo-alt-fill"></i><span>${place.address || t('Finding the address')}</span>
            </p>`
          : nothing
      }
      ${searchAndPick({
        label: t('Search an address'),
        leastLength: 3,
        delay: 300,
        noMatch: t('No place found'),
        choices: async text =>
          (await searchPlaces(text)).map(place => ({ place, value: place.address, label: place.address })),
        picture: () => html`<i class="bi bi-geo-alt"></i>`,
        onChoose: ({ place }) => this.choose(place, place.address),
      })}
      <button class="btn btn-light" @click=${this.getCurrentLocation}>
        <i class="bi bi-crosshair"></i>${t('Where I am now')}
      </button>
      <form class="form" novalidate @keydown=${this.searchOnLatLong} @submit=${submitting(this.searchLocationUsingLatLong)}>
        <div class="row">
          <div class="col-6">${coordinate('latitude', t('Latitude'))}</div>
          <div class="col-6">${coordinate('longitude', t('Longitude'))}</div>
        </div>
        <button class="btn btn-light">${t('Show these coordinates')}</button>
      </form>`
  }
}
