/*
 * Holds the requests about welfare bookings and the shapes in which their replies are read. Lists
 * and details share one summary, which lets the popup lay the details over the list's row.
 * Requests that change a booking also say how to find out what became of them when their answer is
 * lost: they read the booking again and compare it.
 */
import { dataIn, recordId } from '#features/bank/schemeReplies'
import { serverFile } from '#features/bank/serverFile'
import {
  asIs,
  first,
  type Id,
  list,
  map,
  messageOf,
  number,
  type Read,
  record,
  reply,
  rowsWith,
  text,
  whole,
} from '#server/read'
import { day } from '#server/readDates'
import { needed } from '#server/reason'
import type { Asked } from '#server/servers'
import { addsTo, orNone, quiet, seenBy } from '#server/servers'
import { amount } from '#ui/money'
import type { StayDates } from '../houseTypes'
import { welfareServices } from '../welfare.server'
import { approved, cancelled, pending, rejected } from './rules'

const summary = {
  statusId: number,
  bookedBy: text,
  guestHouseName: text,
  houseTypeName: text,
  checkinDate: day('YYYY-MM-DD'),
  checkoutDate: day('YYYY-MM-DD'),
  totalAmount: amount,
}

const rows = rowsWith('bookingId', record({ bookingId: recordId, ...summary }))
export type BookingRow = Read<typeof rows>[number]

/**
 * The request and the list that pages through it both use this size, so they cannot disagree.
 */
export const ownPaging = { size: 5, first: 1 }
export const approvalPaging = { size: 10, first: 1 }

/** The house type 0 stands for all. */
export const getAllPreviousBookings = (houseTypeId: number, PageIndex: number) =>
  welfareServices.get(
    'getPreviousBookingList',
    { PageSize: ownPaging.size, PageIndex, HouseTypeId: houseTypeId || undefined },
    reply(rows),
    orNone,
  )

/** A list of one status holds no other. */
export function getBookingListForApproval(ApprovalStatus: number, PageIndex: number) {
  const query = { PageSize: approvalPaging.size, PageIndex, ApprovalStatus }
  // A row without a status takes the one that was asked for. Later code, such as the badge and the
  // check of what may be done, then has a status to go by.
  const withStatus = map(rows, all =>
    all.map((row): BookingRow => ({ ...row, statusId: row.statusId ?? ApprovalStatus })),
  )
  return welfareServices.get('getBookingListForApproval', query, reply(withStatus), orNone)
}

const booking = record({
  ...summary,
  guestHouseId: recordId,
  houseTypeId: number,
  address: text,
  purposeId: number,
  purposeName: text,
  reasonId: number,
  reasonName: text,
  roomNumbers: text,
  totalRoomOrBedCount: number,
  remarks: text,
  guests: list(
    record({
      name: text,
      email: text,
      mobileNumber: text,
      dateOfBirth: day('YYYY-MM-DD'),
      age: number,
      foodPreference: text,
      relationShip: text,
    }),
  ),
})
export type Booking = Read<typeof booking>

export const getBookingDetailsById = (BookingId: Id) =>
  dataIn(welfareServices.get('getBookingDetailsById', { BookingId }, reply(first(booking)), quiet))

const chargeRules = list(record({ daysBeforeOccupancy: number, penaltyAmount: text }))
export type ChargeRule = Read<typeof chargeRules>[number]

export const getCancellationCharges = (asked: Asked = needed) =>
  welfareServices.get('getCancellationCharges', undefined, chargeRules, asked)

/** Empty ones ask the server to send a password, where it wants one. */
export interface Password {
  /**
   * Sent empty at first and filled in the second time, together with syncVal.
   */
  otp?: string
  syncVal?: string
}

export const approveReject = (decision: { bookingId: Id; status: boolean; remarks: string } & Password) =>
  welfareServices.post(
    'approveRejectRequest',
    decision,
    whole(messageOf),
    seenBy(async () => {
      // Three answers are possible: true if the booking has the status that was wanted, false if
      // it is still pending, and undefined if that cannot be told. An approval that finds the
      // booking rejected gives undefined, since somebody else must have decided.
      const { statusId } = await getBookingDetailsById(decision.bookingId)
      return (
        statusId === (decision.status ? approved : rejected) || (statusId === pending ? false : undefined)
      )
    }),
  )

export const cancelBooking = (
  cancellation: { bookingId: Id; remarks: string; isApprover: boolean } & Password,
) =>
  welfareServices.post(
    'cancelBooking',
    cancellation,
    whole(messageOf),
    seenBy(async () => {
      const { statusId } = await getBookingDetailsById(cancellation.bookingId)
      // A missing status proves nothing, so it gives undefined rather than false.
      return statusId === undefined ? undefined : statusId === cancelled
    }),
  )

/**
 * Saved takes both a code of exactly 1 and some data. The message is kept in either case, so that
 * a refusal can be explained.
 */
const outcome = map(reply(asIs), ({ code, data, message }) => ({ isSaved: code === 1 && !!data, message }))

/**
 * Any reply code is let through, because outcome judges the code itself. The new dates also serve
 * to recognise the change in the booking if the answer is lost.
 */
export const modifyBooking = ({
  bookingId,
  totalAmount,
  ...dates
}: { bookingId: Id; totalAmount: string } & StayDates) =>
  welfareServices.post('updateBooking', { bookingId, totalAmount, ...dates }, outcome, {
    anyCode: true,
    ...addsTo(() => getBookingDetailsById(bookingId), dates),
  })

export const getBookingDocument = (BookingId: Id) =>
  welfareServices.get('getBookingDocument', { BookingId }, serverFile)
