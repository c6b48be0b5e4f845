/*
 * Shows stored bookings to their holders and to the approver, and lets them be decided, moved or
 * cancelled. Looking at a booking notes its id and dates for that person, and setStatus refuses
 * unless the note still matches, so nobody decides on dates they have not seen. Approving,
 * rejecting and cancelling run through setStatus, while updateBooking changes the dates itself and
 * sends the booking back to pending. Bookings are changed in place in the company's register.
 */
import { ageOf, writeDay } from '#base/days'
import { pageOf, paperOf, rupees } from '#suite/bank/papers'
import { sendOtpFor, takeOtpFor } from '#suite/bank/passwords'
import { todayOf } from '#suite/calendar'
import { nameOf, type Person } from '#suite/company'
import { notify } from '#suite/home/notifications'
import { type Answers, type Asking, good, kept, refuse } from '#suite/suite'
import { forPensioners, houseTypeNames, isApprover, purposes, reasons } from './houses'
import {
  approved,
  bookingOf,
  cancelled,
  checkStay,
  needsPassword,
  nightsOf,
  nightsText,
  pending,
  registerOf,
  rejected,
  type Stored,
  stands,
  tellApprover,
  totalOf,
} from './register'

const statusNames: Record<number, string> = {
  [pending]: 'Pending',
  [approved]: 'Approved',
  [rejected]: 'Rejected',
  [cancelled]: 'Cancelled',
}

/**
 * The total is worked out anew from the house, purpose, places and nights, so it follows a change
 * of dates. The booking itself is passed as the nights.
 */
const summaryOf = (stored: Stored) => ({
  bookingId: stored.id,
  statusId: stored.status,
  bookedBy: nameOf(stored.person),
  guestHouseName: `${stored.house.guestHouseName}, ${stored.house.cityName}`,
  houseTypeName: houseTypeNames[stored.house.houseTypeId],
  checkinDate: `${stored.from}T00:00:00`,
  checkoutDate: `${stored.to}T00:00:00`,
  totalAmount: totalOf(stored.house, stored.purposeId, stored.places.length, stored).toNumber(),
})

const roomNumbersOf = ({ house, places }: Stored) =>
  places
    .map(({ roomId, bedId }) => {
      // The place must belong to the booking's house, since a room that is not found would throw.
      // In house 1, room 11 with bed 111 reads "101, Bed A".
      const { roomNumber, beds } = house.rooms.find(room => room.roomId === roomId)!
      return bedId ? `${roomNumber}, Bed ${beds.find(bed => bed.bedId === bedId)?.bedNumber}` : roomNumber
    })
    .join(', ')

function listOf({ company, query }: Asking, fits: (stored: Stored) => boolean) {
  // filter makes a new array, so reverse puts the newest first without disturbing the register.
  const found = registerOf(company).bookings.filter(fits).reverse()
  // The count covers the whole result, not just the page.
  return good(pageOf(found, query).map(summaryOf), { totalCount: found.length })
}

/**
 * Being the approver does not help here: somebody else's booking is refused.
 */
function ownBooking(asking: Asking, id: unknown) {
  const stored = bookingOf(asking, id)
  return stored.person === asking.person ? stored : refuse('This is not your booking.')
}

const checkApprover = ({ person }: Asking) => isApprover(person) || refuse('You do not decide on bookings.')

/**
 * Checks the right to decide and the remark before the booking is looked up.
 */
function toDecide(asking: Asking) {
  checkApprover(asking)
  if (!asking.body.remarks?.trim()) refuse('Please give a remark.')
  return bookingOf(asking, asking.body.bookingId)
}

/**
 * Serves as a fingerprint of the stay: when the dates move, the text changes and what was noted
 * before no longer matches.
 */
const stayOf = ({ id, from, to }: Stored) => `booking ${id} from ${from} to ${to}`

/** The stay that each person has last looked at, or chosen. */
const seenBy = kept(() => new Map<Person, string>())

/** A holiday home's first request only has a password sent. */
function setStatus(asking: Asking, stored: Stored, status: number, message: string) {
  const stay = stayOf(stored)
  // One stay is remembered for a person, so looking at another booking in between also leads to
  // this refusal.
  if (seenBy(asking.company).get(asking.person) !== stay)
    refuse('This booking has been changed. Please look at it again.')
  // A rejection goes through without a password.
  if (needsPassword(stored) && status !== rejected) {
    // The purpose holds the booking, its dates and the new status, so approving and cancelling the
    // same stay have different purposes.
    const purpose = `${stay}: ${status}`
    // Nothing has been stored at this point, and the null in place of the id marks that. The
    // caller must send the request again with the password.
    if (!asking.body.otp) return good(null, { message: sendOtpFor(asking, purpose) })
    takeOtpFor(asking, purpose)
  }
  const { company, person, body } = asking
  // A blank remark clears the earlier one.
  Object.assign(stored, { status, remarks: body.remarks || undefined })
  // Someone who cancels their own booking is not notified.
  if (person !== stored.person)
    notify(stored.person, `${stored.house.guestHouseName}: ${message}`, body.remarks, company.now())
  return good(stored.id, { message })
}

export const microService: Answers['microService'] = forPensioners({
  getPreviousBookingList(asking) {
    // A missing or zero type lists the houses of every type.
    const type = Number(asking.query.HouseTypeId)
    return listOf(
      asking,
      ({ person, house }) => person === asking.person && (!type || house.houseTypeId === type),
    )
  },

  getBookingListForApproval(asking) {
    checkApprover(asking)
    return listOf(asking, ({ status }) => status === Number(asking.query.ApprovalStatus))
  },

  getBookingDetailsById(asking) {
    // The approver may open the bookings of others, everybody else just their own.
    const stored = (isApprover(asking.person) ? bookingOf : ownBooking)(asking, asking.query.BookingId)
    const { house, purposeId, reasonId } = stored
    // Must stay after the lookup, so that a refused look is not noted. Without this note setStatus
    // refuses the later decision.
    seenBy(asking.company).set(asking.person, stayOf(stored))
    // A guest without a date of birth keeps null for both the date and the age.
    return {
      ...summaryOf(stored),
      guestHouseId: house.guestHouseId,
      houseTypeId: house.houseTypeId,
      address: house.address,
      purposeId,
      purposeName: purposes.find(one => one.purposeId === purposeId)?.purposeName ?? null,
      reasonId,
      reasonName: reasons.find(one => one.reasonId === reasonId)?.reasonName ?? null,
      roomNumbers: roomNumbersOf(stored),
      totalRoomOrBedCount: stored.places.length,
      remarks: stored.remarks ?? null,
      guests: stored.guests.map(({ born, food, relation, ...guest }) => ({
        ...guest,
        dateOfBirth: born && `${born}T00:00:00`,
        age: born && ageOf(born, todayOf(asking.company)),
        foodPreference: food,
        relationShip: relation,
      })),
    }
  },

  getBookingDocument(asking) {
    const stored = ownBooking(asking, asking.query.BookingId)
    return paperOf(asking, 'Booking', stored.id, [
      `Booking ${stored.id} of ${nameOf(stored.person)}`,
      `${stored.house.guestHouseName}, room ${roomNumbersOf(stored)}`,
      `From ${writeDay(stored.from, 'D MMM YYYY')} to ${writeDay(stored.to, 'D MMM YYYY')}`,
      `Guests: ${stored.guests.map(({ name }) => name).join(', ')}`,
      `Total: ${rupees(summaryOf(stored).totalAmount)}`,
      `Status: ${statusNames[stored.status]}`,
    ])
  },

  approveRejectRequest(asking) {
    const stored = toDecide(asking)
    // Stops a second decision, which would otherwise overwrite the first.
    if (stored.status !== pending) refuse('This booking has been decided already.')
    return asking.body.status
      ? setStatus(asking, stored, approved, 'The booking is approved.')
      : setStatus(asking, stored, rejected, 'The booking is rejected.')
  },

  cancelBooking(asking) {
    // The flag in the body merely chooses the way; toDecide still checks the person. An approver
    // who cancels their own booking without the flag needs no remark.
    const stored = asking.body.isApprover ? toDecide(asking) : ownBooking(asking, asking.body.bookingId)
    // A stay that ends today can still be cancelled.
    if (!stands(stored) || stored.to < todayOf(asking.company))
      refuse('This booking can no longer be cancelled.')
    return setStatus(asking, stored, cancelled, 'The booking is cancelled.')
  },

  updateBooking(asking) {
    const { bookingId, checkinDate, checkoutDate } = asking.body
    const [stored, nights] = [ownBooking(asking, bookingId), nightsOf(checkinDate, checkoutDate)]
    // A stay that begins today can still be moved, one that began earlier cannot.
    if (!stands(stored) || stored.from < todayOf(asking.company))
      refuse('This booking can no longer be changed.')
    checkStay(asking, stored, nights, stored)
    // Has to be read before the new nights overwrite the old ones, as the message to the approver
    // names both.
    const before = nightsText(stored)
    // An earlier approval does not carry over to the new dates, and its remark goes with it.
    Object.assign(stored, nights, { status: pending, remarks: undefined })
    tellApprover(asking.company, stored, `has moved the stay of ${before} to`)
    // The holder can act on the new dates at once. An approver's note still has the old dates, so
    // their decision is refused until they look again.
    seenBy(asking.company).set(asking.person, stayOf(stored))
    return good(stored.id, { message: 'The booking is changed.' })
  },
})
