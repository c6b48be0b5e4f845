/*
 * Finds what keeps a request from going on, as messages under the ids of the fields. There is one
 * check for each step that takes entries: the trip, the traveller with the advances, and the cabs.
 * Each builds the sections of its step from the request and passes them through faultsOf, then
 * adds the rules that span several fields or legs. A value that is false, empty or undefined means
 * no fault.
 */
import { numberValidation, phoneNumberValidation, validateEmail } from '#base/checks'
import { isDay } from '#base/days'
import { remarkText } from '#ui/remarkText'
import type { TravelConfiguration, TravelField, TravelKind } from './configuration'
import {
  advanceSections,
  chosenText,
  isSponsored,
  legSection,
  servicesOf,
  sponsorPays,
  type TravelRequest,
  type TravelSection,
  travellerSection,
  tripSection,
} from './request'

/** By the ids of the fields, in the order of the screen. */
export type TravelFaults = Record<string, string | false | undefined>

/**
 * The screen marks its fields with the same ids, so a fault shows up only where both sides build
 * the id here.
 */
export const idOf = ({ id }: TravelSection, key: string) => `${id}-${key}`

export const pleaseFill = 'Please fill this in.'

/**
 * numberValidation is truthy for a bad text, so a good one passes its falsy result on as “no
 * fault”. The phone and e-mail checks below work alike.
 */
const notText = (text: string) => numberValidation(text) && 'Please enter numbers not text.'

const entryChecks: Partial<Record<TravelKind, (text: string) => string | false>> = {
  remark: remarkText.fault,
  place: remarkText.fault,
  phone: text => phoneNumberValidation(text) && 'Enter a valid phone number.',
  email: text => validateEmail(text) && 'Email syntax is not correct.',
  amount: notText,
  number: notText,
}

/** Why a typed text can't stand in its field. */
export function entryFault(
  { typedPlaces }: TravelRequest,
  { entered }: TravelSection,
  { key, kind }: TravelField,
) {
  // An empty text is no fault here; faultOf decides whether the field had to be filled.
  const text = entered[key]?.trim()
  // A place that isn't among typedPlaces skips the text check. The lookup takes the text as
  // entered, untrimmed.
  const isKnown = kind === 'place' && !typedPlaces.has(entered[key]!)
  return text && !isKnown && entryChecks[kind]?.(text)
}

/**
 * A list counts as filled if its value still leads to a text, a date if it is a real day, and the
 * rest if more than blanks is there.
 */
function isFilled(field: TravelField, { values }: TravelSection) {
  const value = values[field.key]
  if (field.kind === 'list') return !!chosenText(field, value)
  return field.kind === 'date' ? isDay(value) : !!value?.trim()
}

/** The ends that can't lie before their starts. */
const spans = [
  ['DepartureDate', 'ReturndateDate'],
  ['CheckInDateStay', 'CheckOutDateStay'],
  ['PickupDateCar', 'DropOffDateCar'],
] as const

/**
 * Serves all three spans, not just stays: for DropOffDateCar it gives the value of PickupDateCar,
 * and for a key that ends no span undefined.
 */
export const startOfStay = ({ values }: TravelSection, key: string) => {
  const start = spans.find(([, end]) => end === key)?.[0]
  return start && values[start]
}

/**
 * Emptiness comes first, so the checks below can count on a value. An empty optional field passes,
 * and a locked one is spared the check of its text, as the user couldn't correct it.
 */
function faultOf(request: TravelRequest, field: TravelField, section: TravelSection) {
  if (!isFilled(field, section)) return field.isRequired && pleaseFill
  const fault = !field.isLocked && entryFault(request, section, field)
  if (fault) return fault
  // Days are compared as texts, which needs the year first: “2025-03-09” lies before “2025-03-10”.
  // Without a start the comparison is with an empty text, and nothing is less than that.
  return (
    section.values[field.key]! < (startOfStay(section, field.key) ?? '') && 'This date is before the start.'
  )
}

/**
 * An undefined section, such as the stay of a leg without one, adds no entries.
 */
const faultsOf = (request: TravelRequest, sections: (TravelSection | undefined)[]): TravelFaults =>
  Object.fromEntries(
    sections.flatMap(
      section =>
        section?.fields.map(field => [idOf(section, field.key), faultOf(request, field, section)]) ?? [],
    ),
  )

/** What a leg still lacks for its tickets, and for the next leg: its mode, and all else that can be entered. */
export const missingIn = (leg: TravelSection) =>
  leg.fields.filter(field => !field.isLocked && !isFilled(field, leg)).map(({ key }) => idOf(leg, key))

function legFaults(request: TravelRequest, configuration: TravelConfiguration, index: number): TravelFaults {
  const leg = legSection(request, configuration, index)
  const { ticketsOf, stayOf } = servicesOf(request, configuration)
  const faults = faultsOf(request, [leg, ...ticketsOf(index), stayOf(index)])
  // The first leg has none above it, so both dates fall back and the comparison below finds no
  // fault.
  const { DepartureDate = '', ReturndateDate } = request.legs[index - 1]?.values ?? {}
  const start = leg.values.DepartureDate
  // A fault of the date itself is kept. Otherwise the leg may not start before the return date
  // above, or before the departure there if no return is given: after a departure on 2025-05-02,
  // 2025-05-01 is refused and 2025-05-02 passes.
  faults[idOf(leg, 'DepartureDate')] ||=
    !!start && start < (ReturndateDate || DepartureDate) && 'This date is before the trip above.'
  const { stay, stayType } = request.legs[index]!
  // Stay type 1 is the hotel or guest house. It needs a stay voucher unless the sponsor pays for
  // stays.
  const isWithoutStay = stayType === '1' && !stay && !sponsorPays(request, configuration).stay
  return {
    ...faults,
    [idOf(leg, 'stayType')]: isWithoutStay && 'Please tick “Stay” below, and fill in the hotel.',
  }
}

/**
 * The order of the entries follows the screen, so new ones belong at their place. The entry “legs”
 * is no field: it marks the block with the button for a further journey.
 */
export const requestFaults = (request: TravelRequest, configuration: TravelConfiguration): TravelFaults => ({
  travelType: !request.travelType && 'Select Domestic or International travel.',
  tripType: !request.tripType && 'Select Oneway or Roundtrip or Multicity travel type.',
  sponsor: isSponsored(request, configuration) && !request.sponsor && 'Please choose the sponsor.',
  ...faultsOf(request, [tripSection(request, configuration)]),
  ...Object.assign({}, ...request.legs.map((_, index) => legFaults(request, configuration, index))),
  legs:
    request.tripType === 'multicity' &&
    request.legs.length < 2 &&
    'Please add the second journey, or choose another trip type.',
})

export const validateTravellerData = (
  request: TravelRequest,
  configuration: TravelConfiguration,
): TravelFaults => ({
  colleague: request.travellerType === '1' && !request.colleague && 'Please choose the employee.',
  ...faultsOf(request, [
    travellerSection(request, configuration),
    ...advanceSections(request, configuration),
  ]),
})

/** Without a car type no cab is booked, whatever else was entered. */
export function validateCabData(request: TravelRequest, configuration: TravelConfiguration): TravelFaults {
  // These entries are spread last and so replace the general message for the car type. The choice
  // “none” is a value too, and passes.
  const { cabs } = servicesOf(request, configuration)
  const untyped = cabs.filter(({ values }) => !values.CarType).map(cab => idOf(cab, 'CarType'))
  return {
    ...faultsOf(request, cabs),
    ...Object.fromEntries(untyped.map(id => [id, 'Choose a car type, or “None” for no cab.'])),
  }
}
