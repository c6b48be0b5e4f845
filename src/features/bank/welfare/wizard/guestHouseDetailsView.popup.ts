/*
 * Leads through the four steps of booking a stay and closes with true at the end. Places are held
 * on the server while the user goes on: the rooms step reserves them, the guests step assigns
 * guests to them, and the summary asks for the price and books. A hold can lapse meanwhile, so it
 * is renewed after a failed booking or when an unfinished stay is restored, and a failed renewal
 * leads back to the rooms. Closing lets go of what is still held.
 */
import { today } from '#base/days'
import { stepSheet } from '#features/bank/stepSheet'
import { onBack } from '#frame/back'
import { alert, confirm, tell } from '#frame/popups'
import { stays } from '#frame/unsent'
import { html, nothing, t, View } from '#frame/view'
import { callLink } from '#ui/callLink'
import { toldTime } from '#ui/dayName'
import { facts } from '#ui/facts'
import { Following } from '#ui/following'
import { icon } from '#ui/icon'
import { sendAll } from '#ui/sending'
import { Fetched } from '#ui/states'
import { Steps } from '#ui/steps'
import { bookingBody } from '../bookingBody'
import { stayText } from '../dateFields'
import { takesBed } from '../houseTypes'
import { getTotalPrice } from '../price.server'
import type { StaySearch } from '../search/search'
import type { House } from '../search/search.server'
import { bookingRecordOf, searchPriceQuery } from './bookingRecord'
import { guestFields } from './guestFields'
import { GuestsStep } from './guestsStep'
import { type NamedPlace, placeName, RoomsStep } from './roomsStep'
import { createBooking, getGuestHouseDetails, type HouseDetails } from './wizard.server'

const houseFacts = ({
  description,
  contactNumber,
  checkInTime,
  checkOutTime,
  amenities,
}: HouseDetails) => html`
  ${description ? html`<p class="mb-0">${description}</p>` : nothing}
  ${facts({ 'Check-in from': toldTime(checkInTime), 'Check-out by': toldTime(checkOutTime), Telephone: contactNumber && callLink(contactNumber), Amenities: amenities.join(', ') })}`

/** Books a stay in one house; gives true once it is booked. */
export default class BookingWizard extends View<{ search: StaySearch; house: House }, boolean> {
  private steps = new Steps(this, ['House', 'Rooms', 'Guests', 'Summary'])
  private details = new Fetched(this, () => getGuestHouseDetails(this.options.house.guestHouseId))
  private rooms = new RoomsStep(this, () => this.options)
  /**
   * The step receives functions instead of values, so it sees the places as they are held at the
   * moment it asks.
   */
  private guests = new GuestsStep(
    this,
    () => this.options.search,
    () => this.rooms.held,
    () => this.steps.go('Guests'),
  )
  /**
   * False before the last step, so no price is asked for until rooms and guests are settled.
   */
  private price = new Following(
    this,
    () =>
      this.steps.isLast &&
      searchPriceQuery(this.options.search, this.options.house, this.guests.selectedGuests),
    getTotalPrice,
  )

  override init() {
    onBack(this.leaveGuest, this.signal, this)
    stays<NamedPlace[]>(this, 'rooms', {
      isEntered: true,
      // An empty list counts as nothing to keep.
      get: () => (this.rooms.held.length ? this.rooms.held : undefined),
      set: this.holdAgain,
    })
    this.guests.stay()
  }

  /** Meanwhile somebody else may have taken one. */
  private holdAgain = async (places: NamedPlace[]) => {
    // Put in place first, because renew works on the held places.
    this.rooms.held = places
    if (!(await this.rooms.renew())) this.steps.go('Rooms')
  }

  private leaveGuest = () => {
    // False passes the Back press on, to the previous step or out of the popup. True says that
    // closing the form has used it up.
    if (!this.guests.editing) return false
    this.guests.cancel()
    return true
  }

  override onClose() {
    this.rooms.letGo()
  }

  /** Whoever has taken a second room may only have forgotten who sleeps there. */
  private async giveUpEmptyRooms() {
    // The filter makes a list of its own, so giving back a place does not disturb the loop. Rooms
    // given up before a Keep stay given up.
    for (const place of this.rooms.held.filter(one => !this.occupied.includes(one))) {
      const isSpare = await confirm({
        title: t('Nobody is in room {room} yet.', { room: place.roomNumber }),
        message: t('Add a guest to it, or give it up.'),
        cancelText: t('Keep'),
        btnText: t('Give up'),
      })
      if (!isSpare) return false
      await this.rooms.giveBack(place)
    }
    return true
  }

  private get occupied() {
    // Compares by identity, so placeOf has to return the very objects in held.
    return this.rooms.held.filter(place =>
      this.guests.selectedGuests.some(guest => this.guests.placeOf(guest) === place),
    )
  }

  private async book() {
    const { search, house } = this.options
    // Present here, because Book has no action until there is a price.
    const total = this.price.value!.totalPrice
    const booking = bookingRecordOf(search, house, this.guests.selectedGuests, total, today())
    try {
      await sendAll(this, () => createBooking(booking))
    } catch (error) {
      // The failure may come from a lapsed hold. If it can be renewed, the user stays on the
      // summary and can book again; the error is passed on in both cases.
      if (!(await this.rooms.renew())) this.steps.go('Rooms')
      throw error
    }
    // The occupied places are named so that they stay reserved for the booking. This comes before
    // the message, which can stay open for long.
    this.rooms.letGo(this.occupied)
    await alert({
      title: t('Booking Created'),
      message: `${t('Booking Successful')}. ${t('Before you travel, please see in the booking that it is approved.')}`,
      icon: icon('check-lg'),
      isSuccess: true,
    })
    this.close(true)
  }

  private next = async () => {
    const { current } = this.steps
    if (current === 'Summary') return this.book()
    if (current === 'Rooms' && !this.rooms.held.length)
      return tell(
        takesBed(this.options.search) ? 'Please select a bed to proceed' : 'Please select a room to proceed',
        'Warning',
      )
    // The order matters: only when the guests pass their check is the user asked about empty
    // rooms, and one Keep stops the step.
    if (current !== 'Guests' || ((await this.guests.check()) && (await this.giveUpEmptyRooms())))
      this.steps.next()
  }

  private step() {
    const { search, house } = this.options
    switch (this.steps.current) {
      case 'House':
        return html`<div>
            <b class="d-block">${house.guestHouseName}</b>
            <small class="d-block">${house.address}</small>
            <small>${stayText(search)}</small>
          </div>
          ${this.details.show(houseFacts)}`
      case 'Rooms':
        return this.rooms.show()
      case 'Guests':
        return guestFields(this.guests)
      case 'Summary': {
        // Passed without its object, so shown must not depend on being called as a method.
        const guests = this.guests.selectedGuests.map(this.guests.shown)
        // The house is spread after the search, so its value wins where both have the same field.
        return bookingBody(
          { ...search, ...house, guests, roomNumbers: this.occupied.map(placeName).join(', ') },
          this.price,
        )
      }
    }
  }

  private buttons() {
    const { steps, guests } = this
    // An open guest form takes over both buttons, so Next cannot leave the step with unsaved
    // entries.
    if (guests.editing)
      return { nextText: t('Save guest'), next: guests.save, back: { text: t('Cancel'), go: guests.cancel } }
    if (steps.isLast) return { nextText: t('Book'), next: this.price.value && this.next }
    // On an official stay the form waits for the user's details, and there is nothing to check
    // until they have come.
    const isFormComing = steps.current === 'Guests' && guests.isOfficial && guests.self.isLoading
    return { nextText: t('Next'), next: isFormComing ? undefined : this.next }
  }

  override render() {
    return stepSheet(this, this.steps, { title: t('Book a stay'), body: this.step(), ...this.buttons() })
  }
}
