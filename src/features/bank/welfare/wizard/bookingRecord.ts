/*
 * Builds the two records that leave the wizard: the query for the price and the booking itself.
 * Both come from the same search, house and guests, and nothing is stored or sent here.
 */
import { ageOf, type Day, isDay } from '#base/days'
import type { Money } from '#ui/money'
import { dateTimeOf } from '../houseTypes'
import type { PriceQuery } from '../price.server'
import type { StaySearch } from '../search/search'
import type { House } from '../search/search.server'
import { type Guest, relations } from './guests'

/**
 * Rooms are counted through their guests, once each: guests in 101, 101 and 102 make 2, and a held
 * room without a guest adds nothing.
 */
export const searchPriceQuery = (search: StaySearch, house: House, guests: Guest[]): PriceQuery => ({
  PurposeId: search.purposeId,
  ReasonId: search.reasonId,
  HouseTypeId: search.houseTypeId,
  CheckinDate: search.checkinDate,
  CheckoutDate: search.checkoutDate,
  TotalRoomOrBedCount: new Set(guests.map(({ roomId }) => roomId)).size,
  GuestHouseId: house.guestHouseId,
})

/**
 * Without a valid date of birth both the date and the age stay undefined.
 */
const guestRecordOf = (guest: Guest, today: Day) => ({
  name: guest.name.trim(),
  email: guest.email,
  mobileNumber: guest.mobileNumber,
  dateOfBirth: isDay(guest.dateOfBirth) ? dateTimeOf(guest.dateOfBirth) : undefined,
  foodPreferenceId: guest.foodPreferenceId,
  relationShipId: guest.relationShipId === relations.self ? Number(relations.self) : guest.relationShipId,
  roomId: guest.roomId,
  gender: guest.gender,
  relationshipText: guest.relationshipText,
  age: isDay(guest.dateOfBirth) ? ageOf(guest.dateOfBirth, today) : undefined,
})

/**
 * The place of the house wins over that of the search, which may name a state without a city.
 */
export const bookingRecordOf = (
  search: StaySearch,
  house: House,
  guests: Guest[],
  total: Money,
  today: Day,
) => ({
  stateId: house.stateId ?? search.stateId,
  cityId: house.cityId ?? search.cityId,
  locationId: house.locationId ?? search.locationId,
  purposeId: search.purposeId ?? null,
  reasonId: search.reasonId ?? null,
  otherReasonText: '',
  houseTypeId: search.houseTypeId,
  checkinDate: dateTimeOf(search.checkinDate),
  checkoutDate: dateTimeOf(search.checkoutDate),
  guestHouseId: house.guestHouseId,
  totalAmount: total.toString(),
  totalPerson: guests.length,
  guestDetails: guests.map(guest => guestRecordOf(guest, today)),
})
