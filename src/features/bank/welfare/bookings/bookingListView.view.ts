/*
 * Lists the user's own bookings, with a filter by house type where 0 stands for all. The chosen
 * type is state of this view, and the list's request reads it at the moment it loads. Cards open
 * the detail popup, which reports back through two callbacks.
 */
import { showPopup } from '#frame/popups'
import { html, state, t, View } from '#frame/view'
import { select } from '#ui/choices'
import { Paged } from '#ui/paged'
import type { StayTab } from '../welfare.server'
import { bookingCards } from './bookingCards'
import { type BookingRow, getAllPreviousBookings, ownPaging } from './bookings.server'

/** The user's own bookings, of all house types or of one. */
export default class BookingList extends View<{ houseTabs: StayTab[] }> {
  @state() private houseTypeId = 0

  private bookings = new Paged(this, page => getAllPreviousBookings(this.houseTypeId, page), ownPaging)

  private filterBy(houseTypeId: number) {
    // Must be set before the load, which reads it for its query.
    this.houseTypeId = houseTypeId
    this.bookings.load()
  }

  private open = (data: BookingRow) =>
    showPopup('bookingDetailPopup', {
      data,
      onChange: this.bookings.refresh,
      // Replaces onChange after a cancellation: the filter returns to all types, and that loads
      // the list too.
      onCancelled: () => this.filterBy(0),
    })

  override render() {
    const types = this.options.houseTabs.map(({ houseTypeId, tabName }) => ({
      value: houseTypeId,
      label: tabName,
    }))
    return html`
      ${select({
        id: 'welfareHouseType',
        label: t('House type'),
        value: this.houseTypeId,
        choices: [{ value: 0, label: t('All') }, ...types],
        isDisabled: !types.length,
        onChange: id => this.filterBy(Number(id)),
      })}
      ${bookingCards(this.bookings, { onOpen: this.open, emptyText: t('The stays that you book appear here.') })}`
  }
}
