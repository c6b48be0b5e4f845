/*
 * Holds the fixed catalogue of houses, with their rates, purposes, reasons and foods, and the
 * rules that other welfare code asks of it. Ids are computed from positions and house numbers, so
 * the order of the lists is part of the data. housesIn narrows the catalogue by a query, and the
 * lists of states, cities and locations are drawn from its result. forPensioners wraps a whole set
 * of handlers, so a handler added to such a set is guarded too.
 */
import { ownPension } from '#suite/bank/pensioners'
import { relativesOf } from '#suite/bank/relatives'
import type { Person } from '#suite/company'
import { type Answer, type Answers, type Asking, refuse } from '#suite/suite'

export const [guestHouse, holidayHome] = [1, 2]
/**
 * The position is the house type id. The blank at 0 keeps the names in step with the ids, which
 * begin at 1.
 */
export const houseTypeNames = ['', 'Guest House', 'Holiday Home', 'Transit Guest House']

/**
 * Must agree with the place of 'Official' in the purposes below, whose ids are their positions
 * plus 1.
 */
export const official = 1
export const purposes = ['Official', 'Personal', 'Medical'].map((purposeName, at) => ({
  purposeId: at + 1,
  purposeName,
}))

/**
 * A reason belongs to one purpose, and createBooking accepts no other pairing.
 */
export const reasons = [
  { purposeId: 1, reasonId: 11, reasonName: "Pensioners' meeting" },
  { purposeId: 1, reasonId: 12, reasonName: 'Inquiry or hearing' },
  { purposeId: 2, reasonId: 21, reasonName: 'Personal Family Members' },
  { purposeId: 2, reasonId: 22, reasonName: 'Other Personal Visit' },
  { purposeId: 3, reasonId: 31, reasonName: 'Treatment' },
]

export const foods = ['Vegetarian', 'Non-vegetarian', 'Jain'].map((foodType, at) => ({
  foodPreferenceId: at + 1,
  foodType,
}))

/**
 * The position in these two lists gives the id: Maharashtra is state 1 and Pune city 11. A new
 * name belongs at the end, or the ids after it shift.
 */
const states = ['Maharashtra', 'Kerala']
const cities = ['Pune', 'Mumbai', 'Lonavala', 'Kochi', 'Munnar']

/** `rates` are a night's, in the order of the purposes; a holiday home has one. */
const house = (
  id: number,
  houseTypeId: number,
  name: string,
  place: string,
  rates: string[],
  isClosed = false,
) => {
  // The place must read location, city, state, parted by a comma and a blank, with the city and
  // state spelled as in the lists above.
  const [locationName = '', cityName = '', stateName = ''] = place.split(', ')
  // The house number goes into the ids below it: house 4 has location 104, its second room is 42
  // and bed B there is 422. Room ids thus differ between houses, which reserveBedOrRoom needs, and
  // no bed has the id 0, which stands for a whole room.
  return {
    guestHouseId: id,
    houseTypeId,
    guestHouseName: name,
    address: place,
    locationId: 100 + id,
    locationName,
    cityId: cities.indexOf(cityName) + 11,
    cityName,
    stateId: states.indexOf(stateName) + 1,
    stateName,
    rates,
    isClosed,
    rooms: [1, 2, 3].map(room => ({
      roomId: id * 10 + room,
      roomNumber: `10${room}`,
      roomType: room === 3 ? null : 'Double, air-conditioned',
      beds: ['A', 'B'].map((bedNumber, bed) => ({ bedId: id * 100 + room * 10 + bed + 1, bedNumber })),
    })),
  }
}

export const houses = [
  house(1, 1, 'Deccan Guest House', 'Shivajinagar, Pune, Maharashtra', ['150', '600', '300']),
  house(2, 1, 'Kothrud Guest House', 'Kothrud, Pune, Maharashtra', ['150', '500', '250'], true),
  house(3, 1, 'Harbour Guest House', 'Marine Drive, Kochi, Kerala', ['200', '700', '350']),
  house(4, 2, 'Hill View Holiday Home', 'Tungarli, Lonavala, Maharashtra', ['450.50']),
  house(5, 2, 'Tea Garden Holiday Home', 'Chithirapuram, Munnar, Kerala', ['550']),
  house(6, 3, 'Seaside Transit House', 'Nariman Point, Mumbai, Maharashtra', ['400', '900', '450']),
  house(7, 3, 'Airport Transit House', 'Nedumbassery, Kochi, Kerala', ['300', '800', '400']),
]
export type House = (typeof houses)[number]

/**
 * Takes the id as a number or as the text of a query.
 */
export const houseOf = (id: unknown) =>
  houses.find(({ guestHouseId }) => guestHouseId === Number(id)) ?? refuse('This house is not known.')

/**
 * A holiday home ignores the purpose. In house 1, purpose 3 reads rates[2], which is '300'. A
 * missing purpose finds no rate and is refused.
 */
export const rateOf = ({ houseTypeId, rates }: House, purposeId: unknown) =>
  rates[houseTypeId === holidayHome ? 0 : Number(purposeId) - 1] ??
  refuse('Please give the purpose of the stay.')

/**
 * Beds are let singly just for official stays in a guest house; a transit house gives whole rooms
 * even then.
 */
export const takesBed = ({ houseTypeId }: House, purposeId: unknown) =>
  houseTypeId === guestHouse && Number(purposeId) === official

export const isApprover = ({ code }: Person) => code === 'P1004'

/** The houses are for pensioners who have not been separated. */
export function forPensioners(answers: NonNullable<Answers['microService']>) {
  // Both checks run at each request and before the handler, so a person who becomes separated is
  // shut out from the next request on.
  const guarded = (answer: Answer) => (asking: Asking) => {
    // The result is not used: the call stands here for its own check of the pension.
    ownPension(asking.company, asking.person)
    return asking.person.roles.includes('separated')
      ? refuse('The houses are not open to you.')
      : answer(asking)
  }
  // The keys stay as they are, so requests reach the wrapped handlers under the same names.
  return Object.fromEntries(Object.entries<Answer>(answers).map(([key, answer]) => [key, guarded(answer)]))
}

/** Those of the type and in the place that a query names. */
export function housesIn({ HouseTypeId, StateId, CityId, LocationId }: Asking['query']) {
  // A blank or missing filter lets every house through.
  const fits = (asked: string | undefined, id: number) => !asked || Number(asked) === id
  // The type is not optional: without it the comparison is with NaN and no house is found.
  return houses.filter(
    one =>
      one.houseTypeId === Number(HouseTypeId) &&
      fits(StateId, one.stateId) &&
      fits(CityId, one.cityId) &&
      fits(LocationId, one.locationId),
  )
}

/**
 * The map keeps one entry for an id, so two houses in Pune give the city once. Because housesIn
 * applies the other filters too, a chosen state narrows the cities.
 */
const listOf =
  (kind: 'state' | 'city' | 'location') =>
  ({ query }: Asking) =>
    [...new Map(housesIn(query).map(one => [one[`${kind}Id`], one[`${kind}Name`]]))].map(([id, name]) => ({
      [`${kind}Id`]: id,
      [`${kind}Name`]: name,
    }))

/**
 * The id is the name without blanks and signs, as in ApproveRejectRequests. A name that is no
 * house type is at -1, which is raised to 0. What `more` holds comes last and wins, which is how
 * the Club House gets its type 4.
 */
const tab = (tabName: string, iconName: string | null, color: string | null, more: object = {}) => ({
  tabId: tabName.replace(/\W/g, ''),
  tabName,
  houseTypeId: Math.max(0, houseTypeNames.indexOf(tabName)),
  isVisible: true,
  isReport: false,
  iconName,
  color,
  iconclass: null,
  ...more,
})

export const microService: Answers['microService'] = forPensioners({
  // The tab for decisions is added for the approver alone; hiding it guards nothing, as the
  // handlers check the person themselves.
  getTabs: ({ person }) => [
    tab('Dashboard', 'dashboard', 'blue'),
    tab('Guest House', 'hotel', 'green'),
    tab('Holiday Home', 'beach_access', 'orange'),
    tab('Transit Guest House', 'luggage', 'purple'),
    tab('Club House', null, null, { houseTypeId: 4, isVisible: false }),
    tab('Occupancy Report', null, null, { isReport: true }),
    ...(isApprover(person) ? [tab('Approve/Reject Requests', 'approval', 'red')] : []),
  ],

  getStates: listOf('state'),
  getCities: listOf('city'),
  getLocations: listOf('location'),
  getPurposes: () => purposes,
  // Without a purpose the list is empty.
  getReasons: ({ query }) => reasons.filter(({ purposeId }) => purposeId === Number(query.PurposeId)),
  getFoodPreferenceList: () => foods,

  getViewGuestHouseDetails({ query }) {
    const { guestHouseId, cityName, houseTypeId } = houseOf(query.GuestHouseId)
    return {
      description: `A quiet house of the bank in ${cityName}, with a caretaker by day and night.`,
      contactNumber: houseTypeId === holidayHome ? null : `020 2565 110${guestHouseId}`,
      checkInTime: '12:00 noon',
      checkOutTime: '10:00 am',
      amenities: ['Lift', 'Hot water', 'Dining room', 'Parking'],
    }
  },

  'welfare/getFamilyDetails': ({ company, person }) =>
    relativesOf(company, person).map(({ familyId, name, relation }) => {
      // The first word is the first name and the rest the last name: a name of three words gives
      // one and two, and a single word leaves the last name blank.
      const [firstName, ...others] = name.split(' ')
      return {
        familyId,
        description: relation,
        firstName,
        middleName: null,
        lastName: others.join(' '),
        dateOfBirth: null,
        gender: null,
      }
    }),

  // The request is not read, so the table is the same for every house and booking.
  getCancellationCharges: () => [
    { daysBeforeOccupancy: 2, penaltyAmount: '100% of the rent' },
    { daysBeforeOccupancy: 7, penaltyAmount: '50% of the rent' },
    { daysBeforeOccupancy: null, penaltyAmount: 'NIL ' },
  ],
})
