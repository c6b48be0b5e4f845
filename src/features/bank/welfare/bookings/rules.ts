import { type Day, daysBetween } from '#base/days'
import { t } from '#base/translate'
import type { Id } from '#server/read'
import type { Tone } from '#ui/badge'
import type { PriceQuery } from '../price.server'
import type { Booking, BookingRow, ChargeRule } from './bookings.server'

export const [pending, approved, rejected, cancelled] = [1, 2, 3, 4]

/** A booking's statuses. */
export const aprovalFilters: { id: number; label: string; tone: Tone }[] = [
  { id: pending, label: 'Pending', tone: 'warning' },
  { id: approved, label: 'Approved', tone: 'success' },
  { id: rejected, label: 'Rejected', tone: 'danger' },
  { id: cancelled, label: 'Cancelled', tone: 'secondary' },
]

/** What can still be done with a booking. What isn't known of it is left to the server. */
export function possibleWith(
  booking: Pick<BookingRow, 'statusId' | 'checkinDate' | 'checkoutDate'>,
  today: Day,
) {
  const isAmong = (...statuses: number[]) =>
    booking.statusId === undefined || statuses.includes(booking.statusId)
  const stands = isAmong(pending, approved)
  const isUntil = (day: Day | undefined) => stands && (!day || today <= day)
  return {
    canDecide: isAmong(pending),
    canCancel: isUntil(booking.checkoutDate),
    canMove: isUntil(booking.checkinDate),
  }
}

/** What a cancellation costs today, by the first rule that fits; empty where none does. */
export function chargeText(rules: ChargeRule[], checkinDate: Day | undefined, today: Day) {
  if (!checkinDate) return ''
  const days = daysBetween(today, checkinDate)
  const rule = rules.find(({ daysBeforeOccupancy = Infinity }) => daysBeforeOccupancy >= days)
  const penalty = rule?.penaltyAmount.trim()
  if (!penalty) return ''
  const charge =
    penalty === 'NIL' ? t('No cancellation charges.') : `${t('Cancellation charges')}: ${penalty}.`
  return `${charge} ${t('Days before check-in')}: ${Math.max(days, 0)}`
}

export const changePriceQuery = (BookingId: Id, booking: Booking): PriceQuery => ({
  PurposeId: booking.purposeId,
  ReasonId: booking.reasonId,
  HouseTypeId: booking.houseTypeId,
  CheckinDate: booking.checkinDate,
  CheckoutDate: booking.checkoutDate,
  TotalRoomOrBedCount: booking.totalRoomOrBedCount,
  GuestHouseId: booking.guestHouseId,
  BookingId,
})
