/*
 * Takes a pensioner from the search for a house to a booking that waits for approval. Rooms are
 * shown with what is free for the nights, and reserveBedOrRoom then holds a place for a short
 * time. createBooking accepts guests just for rooms the person holds for exactly the same nights,
 * and turns those holds into a booking. Holds and bookings both stand in the company's register,
 * which these handlers change directly.
 */
import { daysBetween } from '#base/days'
import type { bookingRecordOf } from '#features/bank/welfare/wizard/bookingRecord'
import { type Answers, type Asking, good, refuse } from '#suite/suite'
import {
  foods,
  forPensioners,
  holidayHome,
  houseOf,
  houses,
  housesIn,
  official,
  rateOf,
  reasons,
  takesBed,
} from './houses'
import {
  bookingOf,
  checkStay,
  isFree,
  liveHolds,
  nightsOf,
  pending,
  registerOf,
  stands,
  tellApprover,
  totalOf,
} from './register'

/**
 * In milliseconds, so a hold lasts 15 minutes, or 900000.
 */
const holdLife = 15 * 60_000

function roomsOf(asking: Asking, houseId: unknown) {
  const { rooms, isClosed } = houseOf(houseId)
  const nights = nightsOf(asking.query.CheckInDate, asking.query.CheckOutDate)
  // A bedId of 0 asks for the room as a whole. In a closed house nothing is available.
  const isAvailable = (roomId: number, bedId: number) =>
    !isClosed && isFree(asking, { roomId, bedId }, nights)
  return rooms.map(room => ({
    ...room,
    isAvailable: isAvailable(room.roomId, 0),
    beds: room.beds.map(bed => ({ ...bed, isAvailable: isAvailable(room.roomId, bed.bedId) })),
  }))
}

export const microService: Answers['microService'] = forPensioners({
  getGuestHouseList: asking =>
    housesIn(asking.query).map(house => {
      const { guestHouseId, stateId, cityId, locationId, guestHouseName, address } = house
      const { PurposeId } = asking.query
      // Where beds are let singly, a room counts as soon as one of its beds is free, and it counts
      // once even if both are.
      const free = roomsOf(asking, guestHouseId).filter(room =>
        takesBed(house, PurposeId) ? room.beds.some(bed => bed.isAvailable) : room.isAvailable,
      )
      // rateOf refuses a missing purpose for houses other than holiday homes, which then refuses
      // the whole search.
      const offer = { availableRooms: free.length, pricePerday: Number(rateOf(house, PurposeId)) }
      return { guestHouseId, stateId, cityId, locationId, guestHouseName, address, ...offer }
    }),

  getRoomList: asking => roomsOf(asking, asking.query.GuestHouseId),

  reserveBedOrRoom(asking) {
    const { company, person, body } = asking
    const place = { roomId: body.roomId, bedId: body.bedId }
    const nights = nightsOf(body.fromDate, body.toDate)
    // The room id alone leads to the house, so room ids must differ between houses. The comparison
    // is strict, so the body must send a number.
    const house = houses.find(({ rooms }) => rooms.some(({ roomId }) => roomId === place.roomId))
    if (!house || house.isClosed) refuse('This room cannot be booked.')
    // Giving a place back skips this check.
    if (body.isReserve && !isFree(asking, place, nights)) refuse('Somebody else has just taken this one.')
    // Leaves out the person's own hold on this place. Reserving it again therefore renews the hold
    // instead of adding a second one, and giving it back means storing the others alone.
    const others = liveHolds(company).filter(
      hold => hold.person !== person || hold.roomId !== place.roomId || hold.bedId !== place.bedId,
    )
    const own = { ...place, ...nights, person, until: company.now() + holdLife }
    registerOf(company).holds = body.isReserve ? [...others, own] : others
  },

  getBookingTotalPrice(asking) {
    const { PurposeId, CheckinDate, CheckoutDate, TotalRoomOrBedCount, GuestHouseId, BookingId } =
      asking.query
    const [house, nights] = [houseOf(GuestHouseId), nightsOf(CheckinDate, CheckoutDate)]
    const priced = BookingId ? bookingOf(asking, BookingId) : undefined
    // Zero, a blank and a text that is no number are refused alike.
    const noOfRooms = Number(TotalRoomOrBedCount) || refuse('No room is chosen.')
    const total = totalOf(house, PurposeId, noOfRooms, nights).toNumber()
    // When an existing booking is priced, its own holder counts, and the booking itself is left
    // out so that it is not compared with itself.
    const own = registerOf(asking.company).bookings.filter(
      one => one !== priced && one.person === (priced ?? asking).person && one.house === house && stands(one),
    )
    // The flag below is true if another stay in this house ends on the day this one begins, or
    // begins on the day it ends: a stay from the 5th to the 7th touches one from the 7th to the
    // 9th.
    const noOfDays = daysBetween(nights.from, nights.to)
    return {
      rentBreakUp: [{ noOfRooms, noOfDays, pricePerday: Number(rateOf(house, PurposeId)), total }],
      totalPrice: total,
      isConsecutiveApplied: own.some(({ from, to }) => to === nights.from || from === nights.to),
    }
  },

  createBooking(asking) {
    const { company, person } = asking
    // The type ties the fields to the wizard's record but checks nothing at run time.
    const sent: ReturnType<typeof bookingRecordOf> = asking.body
    const { purposeId, reasonId, guestDetails } = sent
    const [house, nights] = [houseOf(sent.guestHouseId), nightsOf(sent.checkinDate, sent.checkoutDate)]
    const isReasoned = reasons.some(one => one.purposeId === purposeId && one.reasonId === reasonId)
    // A holiday home takes neither purpose nor reason. Other houses need a pair from the list:
    // purpose 2 goes with reason 21, not with 11.
    if (house.houseTypeId === holidayHome ? purposeId || reasonId : !isReasoned)
      refuse('This reason does not fit the stay.')
    if (!guestDetails?.length || guestDetails.length !== sent.totalPerson)
      refuse('The guests are not complete.')

    const held = liveHolds(company).filter(
      hold => hold.person === person && hold.from === nights.from && hold.to === nights.to,
    )
    // Guests who share a room give one entry. The hold must be of the right kind, a bed for an
    // official stay in a guest house and a whole room otherwise; the latest one wins.
    const used = [...new Set(guestDetails.map(({ roomId }) => Number(roomId)))].map(
      roomId =>
        held.findLast(hold => hold.roomId === roomId && !!hold.bedId === takesBed(house, purposeId)) ??
        refuse('Your reservation has lapsed. Please choose the room again.'),
    )
    if (used.length > (purposeId === official ? 1 : 2)) refuse('These are too many rooms.')
    const stay = { house, purposeId, places: used.map(({ roomId, bedId }) => ({ roomId, bedId })) }
    checkStay(asking, stay, nights)

    // An unknown food is refused here, before the register is touched, so no half-made booking
    // remains.
    const guests = guestDetails.map(
      ({ name, email, mobileNumber, dateOfBirth, foodPreferenceId, relationshipText }) => ({
        name,
        email,
        mobileNumber,
        born: dateOfBirth?.slice(0, 10) ?? null,
        food:
          foods.find(food => food.foodPreferenceId === Number(foodPreferenceId))?.foodType ??
          refuse('This food is not served.'),
        relation: relationshipText,
      }),
    )
    const register = registerOf(company)
    // Counts on from the last booking, so the register must not be empty and new bookings must go
    // to its end.
    const id = register.bookings.at(-1)!.id + 1
    const booking = { id, person, ...stay, reasonId, ...nights, guests, status: pending }
    register.bookings.push(booking)
    tellApprover(company, booking, 'asks for')
    // The booking now takes the place of these holds; others of the same person stay.
    register.holds = register.holds.filter(hold => !used.includes(hold))
    return good(id, { message: 'Your booking waits for approval.' })
  },
})
