import { addDays, type Day, isDay } from '#base/days'

/** How tabs, house types, purposes and reasons are told apart: by their names, without blanks and in small letters. */
export const comparableName = (name: string) => name.replace(/\s/g, '').toLowerCase()

interface HouseType {
  hasPurpose: boolean
  /** An official stay takes one bed, and not a room. */
  hasBeds: boolean
  /** Its bookings are approved and cancelled with a one-time password. */
  needsPassword: boolean
  /** In place of the purpose's limits: how far ahead a stay begins, and how long it is when it is first booked. */
  days?: { ahead: number; nights: number }
}

const transitHouse: HouseType = { hasPurpose: true, hasBeds: false, needsPassword: false }

const houseTypes = new Map<string, HouseType>([
  ['guesthouse', { hasPurpose: true, hasBeds: true, needsPassword: false }],
  [
    'holidayhome',
    { hasPurpose: false, hasBeds: false, needsPassword: true, days: { ahead: 120, nights: 124 } },
  ],
  ['transitguesthouse', transitHouse],
])

export const isHouseType = (name: string) => houseTypes.has(comparableName(name))

export const houseTypeOf = (name: string) => houseTypes.get(comparableName(name)) ?? transitHouse

/** What a search and a booking both say about a stay. */
export interface Stay {
  houseTypeName: string
  purposeName: string
}

export const isOfficial = ({ purposeName }: Pick<Stay, 'purposeName'>) =>
  purposeName.toLowerCase() === 'official'

export const takesBed = (stay: Stay) => isOfficial(stay) && houseTypeOf(stay.houseTypeName).hasBeds

/** Rooms, or beds. */
export const mostPlaces = (stay: Stay) => (isOfficial(stay) ? 1 : 2)

export function getMaxDays(stay: Stay, limit: 'ahead' | 'nights' = 'ahead') {
  const byPurpose = isOfficial(stay) ? 90 : stay.purposeName.toLowerCase() === 'personal' ? 30 : 365
  return houseTypeOf(stay.houseTypeName).days?.[limit] ?? byPurpose
}

export interface StayDates {
  checkinDate: Day
  checkoutDate: Day
}

/** The first and the last day that each of the two dates can be. */
export function stayLimits({ checkinDate }: StayDates, today: Day, ahead: number, nights: number) {
  const from = isDay(checkinDate) ? checkinDate : today
  return {
    checkinDate: { min: today, max: addDays(today, ahead) },
    checkoutDate: { min: addDays(from, 1), max: addDays(from, nights) },
  }
}
export type DateLimits = ReturnType<typeof stayLimits>

/** A day as the server takes it: its beginning in UTC, since a midnight in India is the day before there. */
export const dateTimeOf = (day: Day) => `${day}T00:00:00.000Z`
