/*
 * Shows a position on a map, either the phone's own or that of a punch waiting to be confirmed. A
 * place given in the options is shown as it is, with a button that closes the popup with true;
 * otherwise the network is checked, the position read and its address looked up. Both ways fill
 * one fetched value, from which the map, the text and the error with its retry are drawn.
 */
import { after } from '#base/scope'
import { readStored } from '#base/store'
import { textMessages } from '#base/texts'
import { sessionVars } from '#base/vars'
import { getPosition, LocationError } from '#device/location'
import { addressOf, type PlaceOnMap, type Point } from '#device/places'
import { html, nothing, state, t, View } from '#frame/view'
import { needNetwork } from '#server/errors'
import { number, record, text } from '#server/read'
import { mockLocationDisableMessage } from '#session/position'
import { placeMap, roundCoordinate } from '#ui/map'
import { sheet } from '#ui/sheet'
import { Fetched } from '#ui/states'

interface Options {
  /** The position of a punch that waits for the employee to confirm it. */
  place?: PlaceOnMap
}

const { messages, messageSubject } = textMessages

const place = record({ latitude: number, longitude: number, formattedAddress: text })

/** Where the map stands until the phone's position is known. */
function lastKnownPlace(): Point | undefined {
  // The stored place may be missing or incomplete, and counts only with both coordinates and an
  // address. It merely centres the map and is not marked as the current position.
  const { latitude, longitude, formattedAddress } = readStored('userlastKnownLocation', place) ?? {}
  return latitude && longitude && formattedAddress ? { latitude, longitude } : undefined
}

/** Shows where the phone is. Gives true where the employee confirmed the position of a waiting punch. */
export default class PositionMap extends View<Options, true> {
  @state() private isFull = false

  private place = new Fetched(this, async () => {
    // A new reading could differ from the position that is about to be confirmed, so none is made.
    if (this.options.place) return this.options.place
    // Giving up on the network closes the popup. Throwing the error on stops the steps below, so
    // no position is read for a closed popup.
    await needNetwork().catch(error => {
      this.close()
      throw error
    })
    const fix = await getPosition({ signal: this.signal })
    // An address kept in the session spares the lookup. A failed lookup gives an empty text
    // instead of an error, because the coordinates alone are still worth showing.
    const kept = sessionVars.successFullLocationData
    const address = kept?.formattedAddress ?? (await addressOf(fix).catch(() => ''))
    if (kept) kept.formattedAddress = address
    return { latitude: fix.latitude, longitude: fix.longitude, address }
  })

  override init() {
    // After two minutes the popup closes without a result, which does not confirm a waiting punch.
    after(120_000, () => this.close(), this.signal)
    this.isFull = !!this.options.place
  }

  override render() {
    const { value: place } = this.place
    return sheet(this, {
      title: t('Current Location'),
      body: html`
        ${placeMap({ place, title: place?.address, centre: lastKnownPlace(), isFull: this.isFull })}
        <div class="box mt-3">
          <div class="flex-fill d-flex align-items-center gap-2" role="status">${this.details()}</div>
          <button
            class="btn btn-icon"
            aria-label=${this.isFull ? t('Smaller map') : t('Larger map')}
            @click=${() => {
              this.isFull = !this.isFull
            }}
          >
            ${this.isFull ? html`<i class="bi bi-fullscreen-exit"></i>` : html`<i class="bi bi-arrows-fullscreen"></i>`}
          </button>
        </div>`,
      foot: this.options.place
        ? html`<button class="btn btn-primary w-100" @click=${() => this.close(true)}>${t('Confirm')}</button>`
        : undefined,
    })
  }

  private details() {
    // The error is looked at first, then a missing place, which at that point means that the
    // position is still being found.
    const { value: place, error, load } = this.place
    if (error) {
      // A fake position has its own message; other failures share the general one.
      const isMock = error instanceof LocationError && error.reason === 'mock'
      return html`
        <span class="flex-fill">${t(isMock ? mockLocationDisableMessage : messageSubject.getLocationError)}</span>
        <button class="btn btn-link" @click=${load}>${t('Retry')}</button>`
    }
    if (!place)
      return html`<span class="spinner-border spinner-border-sm"></span>${t('Finding your position')}`
    // Without an address the coordinates stand alone. They are rounded for display: 19.07601234 is
    // shown as 19.076012.
    return html`<span>
      ${place.address ? html`<b>${place.address}</b>` : nothing}
      <small>
        ${messages.lat} ${roundCoordinate(place.latitude)}, ${messages.lng} ${roundCoordinate(place.longitude)}
      </small>
    </span>`
  }
}
