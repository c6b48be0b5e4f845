/*
 * Draws a status filter above the bookings of that status. The status is not kept here: a choice
 * goes out through onStatus, and the list reads the current one from the options. A popup opened
 * from a card gets the list's refresh, so that a decision made there changes what stands here.
 */
import { showPopup } from '#frame/popups'
import { html, t, View } from '#frame/view'
import { select } from '#ui/choices'
import { FollowingList } from '#ui/followingList'
import { bookingCards } from './bookingCards'
import { approvalPaging, type BookingRow, getBookingListForApproval } from './bookings.server'
import { aprovalFilters } from './rules'

/** Others' bookings of one status, for the one who decides on them. */
export default class ApprovalList extends View<{ status: number; onStatus: (status: number) => void }> {
  private bookings = new FollowingList(
    this,
    () => this.options.status,
    getBookingListForApproval,
    approvalPaging,
  )

  private open = (data: BookingRow) =>
    showPopup('approvalBookingDetailsPopup', { data, onChange: this.bookings.refresh })

  override render() {
    return html`
      ${select({
        id: 'welfareStatus',
        label: t('Status'),
        value: this.options.status,
        choices: aprovalFilters.map(({ id, label }) => ({ value: id, label: t(label) })),
        onChange: id => this.options.onStatus(Number(id)),
      })}
      ${bookingCards(this.bookings, {
        onOpen: this.open,
        namesBooker: true,
        emptyText: t('Bookings of this status appear here.'),
      })}`
  }
}
