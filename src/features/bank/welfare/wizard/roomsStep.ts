import { loading } from '#frame/loader'
import { type AnyView, html, t } from '#frame/view'
import { isRefusal } from '#server/errors'
import { quiet } from '#server/servers'
import { Fetched } from '#ui/states'
import { tickRow } from '#ui/tickRow'
import { mostPlaces, takesBed } from '../houseTypes'
import type { StaySearch } from '../search/search'
import type { House } from '../search/search.server'
import { getRoomList, type Room, reserveRoomOrBed, type StayPlace } from './wizard.server'

export interface NamedPlace extends StayPlace {
  roomNumber: string
  roomType: string
  /** Empty for a whole room. */
  bedNumber: string
}

export const placeName = ({ roomNumber, bedNumber }: NamedPlace) =>
  bedNumber ? `${roomNumber}, ${t('Bed')} ${bedNumber}` : roomNumber

const isSame = (one: StayPlace, other: StayPlace) => one.roomId === other.roomId && one.bedId === other.bedId

function placesOf({ roomId, roomNumber, roomType, isAvailable, beds }: Room, areBeds: boolean) {
  const parts = areBeds ? beds : [{ bedId: 0, bedNumber: '', isAvailable }]
  return parts.map(part => ({ roomId, roomNumber, roomType, ...part }))
}

/** The rooms or beds of a house. The server holds those that are ticked, until they are let go. */
export class RoomsStep {
  /** In the order in which they were ticked. */
  held: NamedPlace[] = []
  /** Ticked, but not yet answered. */
  #asked: NamedPlace[] = []
  readonly #rooms
  readonly #host: AnyView
  readonly #wanted: () => { search: StaySearch; house: House }

  constructor(host: AnyView, wanted: () => { search: StaySearch; house: House }) {
    this.#host = host
    this.#wanted = wanted
    this.#rooms = new Fetched(host, () => getRoomList(wanted().house.guestHouseId, wanted().search))
  }

  async #select(place: NamedPlace, isOn: boolean) {
    this.#host.requestUpdate()
    // A double tap means one.
    if (this.#asked.some(one => isSame(one, place))) return
    if (isOn) this.#asked = [...this.#asked, place]
    try {
      await reserveRoomOrBed(place, isOn, this.#wanted().search)
      this.held = isOn ? [...this.held, place] : this.held.filter(one => !isSame(one, place))
      if (this.#host.signal.aborted) this.letGo()
    } catch (error) {
      // Somebody else may have been quicker.
      if (isOn) this.#rooms.load()
      throw error
    } finally {
      this.#asked = this.#asked.filter(one => one !== place)
      this.#host.requestUpdate()
    }
  }

  giveBack = (place: NamedPlace) => this.#select(place, false)

  /** Gives back all but the rooms that were booked. One that can't be given back lapses by itself. */
  letGo(booked: NamedPlace[] = []) {
    const spare = this.held.filter(place => !booked.includes(place))
    this.held = []
    return Promise.allSettled(
      spare.map(place => reserveRoomOrBed(place, false, this.#wanted().search, quiet)),
    )
  }

  /** Takes each room again, as its hold may have lapsed. Gives whether nobody else has taken one since. */
  async renew() {
    const [places, dates] = [this.held, this.#wanted().search]
    const take = async (place: NamedPlace) => {
      await reserveRoomOrBed(place, false, dates, quiet).catch(() => {})
      await reserveRoomOrBed(place, true, dates, quiet)
    }
    const answers = await Promise.allSettled(places.map(take)).finally(loading())
    this.held = places.filter((_, at) => {
      const answer = answers[at]!
      return answer.status === 'fulfilled' || !isRefusal(answer.reason)
    })
    if (this.#host.signal.aborted) this.letGo()
    const areAllHeld = this.held.length === places.length
    if (!areAllHeld) this.#rooms.load()
    return areAllHeld
  }

  #row = (place: ReturnType<typeof placesOf>[number]) => {
    const chosen = [...this.held, ...this.#asked]
    const isOn = chosen.some(one => isSame(one, place))
    return tickRow({
      title: `${t('Room')} ${placeName(place)}`,
      details: [place.roomType, place.isAvailable || isOn ? '' : t('Taken')],
      isOn,
      isDisabled: !isOn && (!place.isAvailable || chosen.length >= mostPlaces(this.#wanted().search)),
      onChange: isTicked => this.#select(place, isTicked),
    })
  }

  show() {
    const { search } = this.#wanted()
    const hint = takesBed(search)
      ? 'Choose one bed.'
      : mostPlaces(search) === 1
        ? 'Choose one room.'
        : 'Choose one room or two.'
    return this.#rooms.show(
      rooms => html`<p class="mb-0">${t(hint)}</p>
        <div class="list-group welfare-rooms">${rooms.flatMap(room => placesOf(room, takesBed(search))).map(this.#row)}</div>`,
      { empty: { title: t('This house has no rooms to book') } },
    )
  }
}
