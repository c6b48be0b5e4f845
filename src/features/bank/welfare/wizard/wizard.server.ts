/*
 * Reads the houses, rooms, family members and food preferences that the booking wizard offers, and
 * sends its reservations and the final booking. The readers declared with `record` and `list` give
 * the shape of a reply and, through `Read`, the exported types too. `RoomsStep` calls
 * `reserveRoomOrBed` as soon as a place is ticked or given back, so the server hears of places
 * before `createBooking` is called.
 */
import { dataIn } from '#features/bank/schemeReplies'
import {
  count,
  first,
  type Id,
  list,
  map,
  optional,
  type Read,
  record,
  reply,
  rowsWith,
  text,
  unread,
  yes,
} from '#server/read'
import { day } from '#server/readDates'
import { needed } from '#server/reason'
import type { Asked } from '#server/servers'
import { addsTo, harmless, orNone, quiet } from '#server/servers'
import { getAllPreviousBookings } from '../bookings/bookings.server'
import type { StayDates } from '../houseTypes'
import { welfareServices } from '../welfare.server'

const house = record({
  description: text,
  contactNumber: text,
  checkInTime: text,
  checkOutTime: text,
  amenities: list(text),
})
export type HouseDetails = Read<typeof house>

export const getGuestHouseDetails = (GuestHouseId: Id) =>
  dataIn(welfareServices.get('getViewGuestHouseDetails', { GuestHouseId }, reply(first(house)), quiet))

/** What isn't known may be tried: a place that is taken is refused. */
const unlessTaken = map(optional(yes), isAvailable => isAvailable ?? true)

/**
 * A room has its own `isAvailable` and each of its beds another. `placesOf` uses the room's for a
 * stay that takes whole rooms and the beds' for one that takes beds.
 */
const rooms = list(
  record({
    roomId: count,
    roomNumber: text,
    roomType: text,
    /** The whole of it. */
    isAvailable: unlessTaken,
    beds: list(record({ bedId: count, bedNumber: text, isAvailable: unlessTaken })),
  }),
)
export type Room = Read<typeof rooms>[number]

export const getRoomList = (GuestHouseId: Id, { checkinDate, checkoutDate }: StayDates) =>
  welfareServices.get(
    'getRoomList',
    { GuestHouseId, CheckInDate: checkinDate, CheckOutDate: checkoutDate },
    rooms,
    orNone,
  )

/**
 * `relationsOf` offers `familyId` as the code of a relation beside '-1' and '-2', so a member's id
 * must differ from both.
 */
const family = rowsWith(
  'familyId',
  record({
    familyId: text,
    description: text,
    firstName: text,
    middleName: text,
    lastName: text,
    dateOfBirth: day('YYYY-MM-DD'),
    gender: text,
  }),
)
export type StayFamilyMember = Read<typeof family>[number]

export const getFamilyMembers = () =>
  welfareServices.get('welfare/getFamilyDetails', undefined, family, orNone)

const foods = rowsWith('foodPreferenceId', record({ foodPreferenceId: text, foodType: text }))

export const getFoodPreferences = () => welfareServices.get('getFoodPreferenceList', undefined, foods, needed)

/** A bed, or with the `bedId` 0 a whole room. */
export interface StayPlace {
  roomId: number
  bedId: number
}

/**
 * One call both takes a place and gives it back: `isReserve` decides. `RoomsStep.renew` sends
 * false and then true for the same place. Callers that pass no `asked` get `harmless`.
 */
export const reserveRoomOrBed = (
  { roomId, bedId }: StayPlace,
  isReserve: boolean,
  dates: StayDates,
  asked: Asked = harmless,
) =>
  welfareServices.post(
    'reserveBedOrRoom',
    { roomId, bedId, isReserve, fromDate: dates.checkinDate, toDate: dates.checkoutDate },
    unread,
    asked,
  )

interface NewBooking {
  houseTypeId: number
  checkinDate: string
  checkoutDate: string
  totalAmount: string
}

/**
 * `addsTo` gets a way to read the previous bookings of the same house type, and the three values
 * that describe this one. The dates are cut to ten characters, so '2030-05-01T00:00:00' is
 * compared as '2030-05-01', while the server is sent the uncut text.
 */
export const createBooking = (booking: NewBooking) =>
  welfareServices.post(
    'createBooking',
    booking,
    unread,
    addsTo(async () => (await getAllPreviousBookings(booking.houseTypeId, 1)).data, {
      checkinDate: booking.checkinDate.slice(0, 10),
      checkoutDate: booking.checkoutDate.slice(0, 10),
      totalAmount: booking.totalAmount,
    }),
  )
