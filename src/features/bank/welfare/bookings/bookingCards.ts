/*
 * Draws bookings as cards for the user's own list and for the approver's. The list object that is
 * passed in decides what to show: it gets the function that draws one card, and the empty state
 * for when there are no bookings.
 */
import '../welfare.css'
import { html, nothing, t } from '#frame/view'
import { badge } from '#ui/badge'
import { dayText } from '#ui/dayName'
import { facts } from '#ui/facts'
import { icon } from '#ui/icon'
import { getAmountInrFraction } from '#ui/money'
import type { Paged } from '#ui/paged'
import type { BookingRow } from './bookings.server'
import { aprovalFilters } from './rules'

/**
 * Asks for the status alone, so that a list row and a full booking both fit. A missing or unknown
 * status gives no badge.
 */
export function bookingBadge({ statusId }: Pick<BookingRow, 'statusId'>) {
  const status = aprovalFilters.find(({ id }) => id === statusId)
  return status ? badge(status.tone, status.label) : nothing
}

interface Cards {
  onOpen: (row: BookingRow) => unknown
  emptyText: string
  /** The bookings are other people's. */
  namesBooker?: boolean
}

export function bookingCards(bookings: Paged<BookingRow>, { onOpen, emptyText, namesBooker }: Cards) {
  const card = (row: BookingRow) => {
    // Names the card on screen and for screen readers alike, such as "Booking 518".
    const name = `${t('Booking')} ${row.bookingId}`
    return html`<article class="card card-body gap-3" aria-label=${name}>
      <div>
        <div class="d-flex flex-wrap align-items-center justify-content-between gap-2 mb-1">
          <small>${name}</small>${bookingBadge(row)}
        </div>
        <b class="d-block">${row.guestHouseName}</b>
        <small>${namesBooker ? row.bookedBy : ''}</small>
      </div>
      ${facts({
        'Check-in': dayText(row.checkinDate),
        'Check-out': dayText(row.checkoutDate),
        Type: row.houseTypeName,
        Amount: getAmountInrFraction(row.totalAmount),
      })}
      <button class="btn btn-light mt-auto" @click=${() => onOpen(row)}>${t('Booking details')}</button>
    </article>`
  }
  const empty = { icon: icon('house-heart'), title: t('No bookings'), text: emptyText }
  return html`<div class="mt-2">${bookings.show(card, { className: 'stack welfare-cards', empty })}</div>`
}
