/*
 * Turns a request into the boxes of the summary, each a title with labelled lines. Sections of the
 * request supply fields and values; linesOf picks the lines and textOf words each value by the
 * kind of its field. boxesOf puts the boxes in their order and numbers those that can occur more
 * than once.
 */
import { joinNames } from '#base/lines'
import { t } from '#base/translate'
import { dayText } from '#ui/dayName'
import { money } from '#ui/money'
import type { TravelConfiguration, TravelField } from './configuration'
import {
  advanceSections,
  chosenText,
  currencyOf,
  isSponsored,
  legSection,
  servicesOf,
  type TravelRequest,
  type TravelSection,
  travellerSection,
  tripSection,
  unsentParticulars,
} from './request'

/** A part of the summary: values under their labels. */
export interface Box {
  title: string
  number?: number
  lines: [label: string, value: string][]
}

/** The summary's own words for some fields; the others keep the company's. */
const labels: Record<string, string | undefined> = {
  CheckInDateStay: 'Check in date',
  CheckInTimeStay: 'Check in time',
  CheckOutDateStay: 'Checkout date',
  CheckoutTimeStay: 'Checkout time',
  StayHotelGuestHouse: 'Hotel Name',
  StayRoomtype: 'Room type',
  StayTotalAmount: 'Total amount',
  PickupLocationCar: 'Pick-Up Location',
  PickupDateCar: 'Pick-Up Date',
  PickupTimeCar: 'Pick-Up Time',
  DropOffLocationCar: 'Drop Location',
  DropOffDateCar: 'Drop Date',
  DropOffTimeCar: 'Drop Time',
}

/**
 * These keys choose the lines of a journey and their order; other fields of the leg don't appear
 * in the summary.
 */
const legKeys = ['Source', 'Destination', 'DepartureDate', 'ReturndateDate', 'TravelMode']

const stayKeys = [
  'CheckInDateStay',
  'CheckInTimeStay',
  'CheckOutDateStay',
  'CheckoutTimeStay',
  'StayHotelGuestHouse',
  'StayRoomtype',
  'StayTotalAmount',
]

/**
 * A result is money if its key has “Amount” in it or starts with “Total”: StayTotalAmount is,
 * StayDays stays a plain number. Where money gives nothing for a value, the raw value is shown.
 */
function textOf(field: TravelField, section: TravelSection, value: string) {
  const { key, kind } = field
  if (kind === 'list') return chosenText(field, value)
  if (kind === 'date') return dayText(value)
  const isMoney = kind === 'amount' || (kind === 'result' && /Amount|^Total/.test(key))
  return (isMoney && money(value, currencyOf(section))) || value
}

/** The lines of these keys, in their order; of all fields unless given. */
export const linesOf = (section: TravelSection, keys = section.fields.map(({ key }) => key)): Box['lines'] =>
  keys.flatMap(key => {
    // A key whose field is hidden, or whose value is empty, gives no line.
    const field = section.fields.find(one => one.key === key)
    const value = section.values[key]
    if (!field || !value) return []
    return [[labels[key] ?? field.label, textOf(field, section, value)]]
  })

/**
 * The number counts the sections handed in, not the legs: if the second journey alone has a stay,
 * that stay is number 1.
 */
const numbered = (title: string, sections: TravelSection[], keys?: string[]): Box[] =>
  sections.map((section, index) => ({ title, number: index + 1, lines: linesOf(section, keys) }))

/** Who travels; by name alone where the service names no fields. */
function travellerLines(request: TravelRequest, configuration: TravelConfiguration): Box['lines'] {
  const traveller = travellerSection(request, configuration)
  const { FirstName, MiddleName, LastName } = traveller.values
  if (!traveller.fields.length)
    return [['Name', request.colleague?.label ?? joinNames(FirstName, MiddleName, LastName)]]
  // Particulars that won't be sent are left out, as the summary shows what goes out.
  const keys = traveller.fields.map(({ key }) => key)
  return linesOf(
    traveller,
    keys.filter(key => !unsentParticulars.includes(key)),
  )
}

const kinds = {
  domestic: 'Domestic',
  international: 'International',
  oneway: 'One way',
  roundtrip: 'Round trip',
  multicity: 'Multi-city',
}

/** What will be sent, one box for each entry. */
export function boxesOf(request: TravelRequest, configuration: TravelConfiguration): Box[] {
  const { travelType, tripType, sponsor } = request
  const { ticketsOf, stayOf, cabs } = servicesOf(request, configuration)
  const legs = request.legs.map((_, index) => index)
  // Both types are asserted to be there, because requestFaults asks for them in the first step.
  // The sponsor's line stays in the list with an empty value if nobody sponsors the trip.
  const trip: Box['lines'] = [
    ['Travel type', t(kinds[travelType!])],
    ['Trip type', t(kinds[tripType!])],
    ['Sponsor', (isSponsored(request, configuration) && sponsor?.label) || ''],
    ...linesOf(tripSection(request, configuration)),
  ]
  // Looks at what was entered, not at the values of the section, so that a computed balance alone
  // doesn't count as asking for an advance.
  const isAsked = ({ entered }: TravelSection) => Object.values(entered).some(Boolean)
  const advances = advanceSections(request, configuration)
  // It can't be asked for once the request has gone.
  const noAdvance: Box[] = [{ title: 'Advance Details', lines: [['Advance', t('None')]] }]
  // Legs without a ticket or stay drop out through flatMap. For the advance, “None” is shown if
  // the company has such fields and none was used; otherwise each advance asked for gets its box,
  // and an empty list adds nothing.
  return [
    { title: 'Trip Details', lines: trip },
    ...numbered(
      'Itinerary Details',
      legs.map(index => legSection(request, configuration, index)),
      legKeys,
    ),
    ...numbered('Ticket Details', legs.flatMap(ticketsOf)),
    ...numbered(
      'Stay Details',
      legs.flatMap(index => stayOf(index) ?? []),
      stayKeys,
    ),
    ...numbered('Cab Details', cabs),
    { title: 'Traveller Details', lines: travellerLines(request, configuration) },
    ...(configuration.advance.length && !advances.some(isAsked)
      ? noAdvance
      : numbered('Advance Details', advances.filter(isAsked))),
  ]
}
