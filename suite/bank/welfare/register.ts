/*
 * Holds each company's stays in its houses, both the bookings and the passing holds on places, and
 * decides whether a new or moved stay fits in. Raw dates from a request become nights in nightsOf;
 * checkStay then tests the day, the price and the places, with totalOf and isFree doing the work.
 * All of it reads one shared register per company from registerOf. People and bookings in it are
 * compared by identity, so callers have to hand in the stored objects and not copies.
 */
import { addDays, type Day, daysBetween, isDay, writeDay } from '#base/days'
import type { StayPlace } from '#features/bank/welfare/wizard/wizard.server'
import { todayOf } from '#suite/calendar'
import { type Company, nameOf, type Person, personOf } from '#suite/company'
import { notify } from '#suite/home/notifications'
import { type Asking, kept, refuse } from '#suite/suite'
import { amount } from '#ui/money'
import { type House, holidayHome, houseOf, isApprover, rateOf, takesBed } from './houses'

export const [pending, approved, rejected, cancelled] = [1, 2, 3, 4]

export interface Nights {
  /**
   * The stay runs up to `to` without including its night: from the 10th to the 12th is two nights,
   * and the next guest may come on the 12th.
   */
  from: Day
  to: Day
}

interface Guest {
  name: string
  email: string | null
  mobileNumber: string | null
  born: Day | null
  food: string | null
  relation: string
}

export interface Stored extends Nights {
  id: number
  person: Person
  house: House
  purposeId: number | null
  reasonId: number | null
  /**
   * A bedId of 0 means the whole room.
   */
  places: StayPlace[]
  guests: Guest[]
  status: number
  remarks?: string
}

interface Hold extends StayPlace, Nights {
  person: Person
  /**
   * In ms on the company's clock; from this moment on the hold no longer counts.
   */
  until: number
}

/** Who, in which house, for which purpose, from how many days after today, and with which status. */
const samples: [string, number, number | null, number, number][] = [
  ...[3, 5, 7].flatMap((house, at) =>
    [20, 24, 28].map((from): (typeof samples)[number] => [
      'P1002',
      house,
      house === 5 ? null : 3,
      from + at,
      pending,
    ]),
  ),
  ['P1001', 3, 1, -300, approved],
  ['P1001', 5, null, -240, approved],
  ['P1001', 7, 2, -180, cancelled],
  ['P1001', 3, 3, -120, approved],
  ['P1001', 5, null, -90, rejected],
  ['P1001', 7, 1, -40, approved],
  ['P1001', 3, 2, 1, approved],
  ['P1001', 7, 1, 5, approved],
  ['P1001', 3, 3, 12, pending],
  ['P1001', 7, 2, 15, pending],
  ['P1001', 5, null, 40, pending],
  ['P1001', 5, null, 60, approved],
]

/**
 * Days are counted from the company's today, so the samples always include past and coming stays.
 * Any other company starts with no bookings.
 */
function seed(company: Company): Stored[] {
  if (company.code !== 'AMBRA') return []
  return samples.map(([code, houseId, purposeId, days, status], index) => {
    const [person, house, from] = [personOf(company, code), houseOf(houseId), addDays(todayOf(company), days)]
    const { roomId, beds } = house.rooms[0]!
    const { email, mobile, born } = person
    const self = {
      name: nameOf(person),
      email,
      mobileNumber: mobile,
      born,
      food: 'Vegetarian',
      relation: 'Self',
    }
    const friend = {
      name: 'Madhav Sane',
      email: null,
      mobileNumber: null,
      born: null,
      food: null,
      relation: 'Others',
    }
    // Ids follow the order of the samples, from 501 on. Purpose 3 gives reason 31, while null
    // stays null. Without a purpose the friend comes along as a second guest, yet the stay still
    // takes one place.
    return {
      id: 501 + index,
      person,
      house,
      purposeId,
      reasonId: purposeId && purposeId * 10 + 1,
      from,
      to: addDays(from, 2),
      places: [{ roomId, bedId: takesBed(house, purposeId) ? beds[0]!.bedId : 0 }],
      guests: purposeId ? [self] : [self, friend],
      status,
    }
  })
}

export const registerOf = kept(company => ({ bookings: seed(company), holds: [] as Hold[] }))

/**
 * A pending booking blocks its place just as an approved one does; rejecting or cancelling frees
 * it.
 */
export const stands = ({ status }: Stored) => status === pending || status === approved

/**
 * Lapsed holds stay in the list and are skipped here, so read holds through this and not from the
 * register.
 */
export const liveHolds = (company: Company) =>
  registerOf(company).holds.filter(({ until }) => until > company.now())

/** Nobody else holds it in these nights, and no booking has it but the one that is `moved`. */
export function isFree({ company, person }: Asking, place: StayPlace, { from, to }: Nights, moved?: Stored) {
  const booked = registerOf(company)
    .bookings.filter(one => one !== moved && stands(one))
    .flatMap(one => one.places.map(own => ({ ...own, from: one.from, to: one.to })))
  // The asker's own hold must not stand in the way of the booking it was made for.
  const held = liveHolds(company).filter(hold => hold.person !== person)
  // Two stays clash if they share a room, share a bed or one of them has the whole room, and
  // overlap in at least one night. The 20th to 22nd and the 22nd to 24th do not overlap.
  return ![...booked, ...held].some(
    other =>
      other.roomId === place.roomId &&
      (!other.bedId || !place.bedId || other.bedId === place.bedId) &&
      other.from < to &&
      from < other.to,
  )
}

/** Takes a day, or its beginning in UTC. */
export function nightsOf(checkIn: unknown, checkOut: unknown): Nights {
  // A missing value becomes the text 'undefined', which is no day and is refused below.
  const [from = '', to = ''] = [checkIn, checkOut].map(given => String(given).replace('T00:00:00.000Z', ''))
  return isDay(from) && isDay(to) && from < to ? { from, to } : refuse('These dates are no stay.')
}

/**
 * Two places for three nights cost six times the house's rate.
 */
export const totalOf = (house: House, purposeId: unknown, places: number, { from, to }: Nights) =>
  amount(rateOf(house, purposeId))!.times(places).times(daysBetween(from, to))

/** Refuses a stay in the past, at another price than the house's, or in a place that is taken. */
export function checkStay(
  asking: Asking,
  stay: Pick<Stored, 'house' | 'purposeId' | 'places'>,
  nights: Nights,
  moved?: Stored,
) {
  const { house, purposeId, places } = stay
  if (nights.from < todayOf(asking.company)) refuse('This day has passed.')
  // The price is worked out again here, and an amount that cannot be compared counts as a wrong
  // one.
  if (!amount(asking.body.totalAmount)?.eq(totalOf(house, purposeId, places.length, nights)))
    refuse('The price has changed.')
  if (!places.every(place => isFree(asking, place, nights, moved)))
    refuse('The room is taken on these dates.')
}

export const bookingOf = ({ company }: Asking, id: unknown) =>
  registerOf(company).bookings.find(one => one.id === Number(id)) ?? refuse('This booking does not exist.')

export const needsPassword = ({ house }: Stored) => house.houseTypeId === holidayHome

export const nightsText = ({ from, to }: Nights) =>
  `${writeDay(from, 'D MMM')} to ${writeDay(to, 'D MMM YYYY')}`

/** Whoever decides on stays hears that one waits. */
export function tellApprover(company: Company, stored: Stored, asks: string) {
  // The first approver in the list is the one told; a company without any would fail here.
  const approver = company.people.find(isApprover)!
  const news = `${nameOf(stored.person)} ${asks} ${nightsText(stored)}. Decide under Welfare › Approve/Reject Requests.`
  notify(approver, `${stored.house.guestHouseName}: a stay waits for you`, news, company.now())
}
