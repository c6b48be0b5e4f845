import { daysBetween } from '#base/days'
import { amount, companyCurrency, currencyNamed, sum } from '#ui/money'
import { noCar, type TravelConfiguration, type TravelField } from './configuration'
import type { Suggestion } from './form.server'

/** What has been entered in a section, by its fields' keys. A day is YYYY-MM-DD, a choice its id. */
export type TravelValues = Record<string, string | undefined>

/** One stretch of the trip, with what is to be booked for it. */
export interface TravelLeg {
  values: TravelValues
  /** One voucher, or one each way; none while "Ticket" isn't ticked. */
  tickets: TravelValues[]
  /** "1" a hotel or guest house, "2" the traveller's own arrangement. */
  stayType: string
  stay?: TravelValues
  /** Those of the stay's hotel. */
  roomTypes: string[]
}

export interface TravelRequest {
  travelType?: 'domestic' | 'international'
  tripType?: 'oneway' | 'roundtrip' | 'multicity'
  legs: TravelLeg[]
  trip: TravelValues
  isSponsored: boolean
  sponsor?: Suggestion
  /** "0" the user, "1" a colleague, "2" somebody outside the company. */
  travellerType: string
  colleague?: Suggestion
  traveller: TravelValues
  advances: TravelValues[]
  cabs: TravelValues[]
  document?: { file: File; storedName: string }
  /** Places that were typed, not picked: only these are checked. */
  typedPlaces: Set<string>
}

export const newLeg = (): TravelLeg => ({ values: {}, tickets: [], stayType: '', roomTypes: [] })

export const newRequest = (): TravelRequest => ({
  legs: [newLeg()],
  trip: {},
  isSponsored: false,
  travellerType: '0',
  traveller: {},
  advances: [{}],
  cabs: [{}],
  typedPlaces: new Set(),
})

/** Some fields with their values: what is drawn, checked, summed up and sent is always this. */
export interface TravelSection {
  /** Sets its fields apart from those of the other sections. */
  id: string
  fields: TravelField[]
  /** Takes what the user enters. */
  entered: TravelValues
  /** With what follows from that. */
  values: TravelValues
}

const section = (
  id: string,
  fields: TravelField[],
  entered: TravelValues,
  results: TravelValues = {},
  usual: TravelValues = {},
): TravelSection => ({
  id,
  fields,
  entered,
  values: { ...usual, ...entered, ...results },
})

const locked = (field: TravelField): TravelField => ({ ...field, isLocked: true, isRequired: false })

/** Between two legs nobody comes back: each has the day on which the next one starts. */
const untilNext = (field: TravelField): TravelField => ({
  ...field,
  label: 'Until',
  isRequired: !field.isLocked,
})

/** A leg goes on from the one before, and lasts until the next one. The last may still have a stay to come. */
function usualDays({ legs }: TravelRequest, index: number): TravelValues {
  const { values, stayType } = legs[index]!
  const next = legs[index + 1]?.values.DepartureDate
  const DepartureDate = legs[index - 1]?.values.ReturndateDate
  const days = [values.DepartureDate || DepartureDate, next].filter(day => !!day).sort()
  return { DepartureDate, ReturndateDate: next || !stayType ? days.at(-1) : undefined }
}

export function legSection(request: TravelRequest, { leg: fields }: TravelConfiguration, index: number) {
  const { values } = request.legs[index]!
  const withEnd = (change: (field: TravelField) => TravelField) =>
    fields.map(field => (field.key === 'ReturndateDate' ? change(field) : field))
  if (request.tripType === 'oneway')
    return section(`leg${index}`, withEnd(locked), values, { ReturndateDate: '' })
  return request.tripType === 'multicity'
    ? section(`leg${index}`, withEnd(untilNext), values, {}, usualDays(request, index))
    : section(`leg${index}`, fields, values)
}

export const tripSection = ({ trip }: TravelRequest, configuration: TravelConfiguration) =>
  section('trip', configuration.trip, trip)

/** Who pays for the first service of which that is said. */
function payerOf({ legs }: TravelRequest, { ticket, stayAtHotel }: TravelConfiguration) {
  const said = (fields: TravelField[], key: string, entered: TravelValues = {}) =>
    fields.flatMap(field => (field.key === key ? chosenText(field, entered[key]) : []))
  return legs
    .flatMap(({ tickets, stay }) => [
      ...tickets.flatMap(one => said(ticket, 'TicketPaidBy', one)),
      ...said(stayAtHotel, 'StayPaidBy', stay),
    ])
    .find(Boolean)
}

const isOwnCurrency = (code: string) =>
  /^[a-z]{3}$/i.test(code) && currencyNamed(code).sign === companyCurrency().sign

/** What holds for a service until the user says otherwise: at home the company's currency, and who pays for the others. */
function usualIn(fields: TravelField[], request: TravelRequest, configuration: TravelConfiguration) {
  const payer = payerOf(request, configuration)
  const isUsual = ({ key }: TravelField, label: string) =>
    key.endsWith('CurrencyType')
      ? request.travelType === 'domestic' && isOwnCurrency(label)
      : key.endsWith('PaidBy') && label === payer
  return Object.fromEntries(
    fields.flatMap(field =>
      field.choices
        .filter(({ label }) => isUsual(field, label))
        .map(({ value }) => [field.key, String(value)] as const),
    ),
  )
}

export const ticketSections = (request: TravelRequest, configuration: TravelConfiguration, index: number) => {
  const { ticket } = configuration
  const usual = usualIn(ticket, request, configuration)
  const onGround = ticket.filter(({ key }) => key !== 'TicketAirline')
  return request.legs[index]!.tickets.map((values, way) => {
    const { TicketTravelMode: mode = 'Air' } = values
    return section(`ticket${index}-${way}`, mode === 'Air' ? ticket : onGround, values, {}, usual)
  })
}

function stayResults({
  CheckInDateStay = '',
  CheckOutDateStay = '',
  StayAmount,
  StayTax,
}: TravelValues): TravelValues {
  const nights = daysBetween(CheckInDateStay, CheckOutDateStay)
  return {
    StayNights: nights >= 0 ? String(nights) : '',
    StayDays: nights >= 0 ? String(nights + 1) : '',
    StayTotalAmount: StayAmount || StayTax ? sum([StayAmount, StayTax]).toFixed() : '',
  }
}

export function staySection(request: TravelRequest, configuration: TravelConfiguration, index: number) {
  const { stayAtHotel, selfStay } = configuration
  const { stay, stayType, roomTypes } = request.legs[index]!
  const choices = roomTypes.map((label, position) => ({ value: String(position), label }))
  const ofHotel = stayAtHotel.map(field => (field.key === 'StayRoomtype' ? { ...field, choices } : field))
  if (!stay) return
  const journey = legSection(request, configuration, index).values
  const usual = {
    ...usualIn(stayAtHotel, request, configuration),
    CheckInDateStay: journey.DepartureDate,
    CheckOutDateStay: journey.ReturndateDate,
  }
  const results = stayResults({ ...usual, ...stay })
  return section(`stay${index}`, stayType === '1' ? ofHotel : selfStay, stay, results, usual)
}

export function travellerSection(request: TravelRequest, { traveller, guest, self }: TravelConfiguration) {
  const { travelType = 'domestic', travellerType } = request
  const isGuest = travellerType === '2'
  const configured = traveller[travelType]
  const isKnown = ({ key }: TravelField) => !isGuest && key in self
  const fields = (isGuest && !configured.length ? guest : configured).map(field =>
    isKnown(field) ? locked(field) : field,
  )
  return section('traveller', fields, request.traveller, travellerType === '0' ? self : {})
}

/** Particulars that the traveller's step shows, and the service doesn't take. */
export const unsentParticulars = ['BusinessArea', 'CostCenter']

/** Only the first section has balances. */
export function advanceSections({ advances }: TravelRequest, configuration: TravelConfiguration) {
  const { advance: fields, hasBalances, advanceEligibility } = configuration
  const withoutBalances = fields.filter(({ kind }) => kind !== 'result')
  return advances.map((values, index) => {
    if (index || !hasBalances) return section(`advance${index}`, withoutBalances, values)
    const { AdvanceAllowance, ThirdPartyAllowance: drawn, ThirdPartyEligibility: allowed } = values
    return section(`advance${index}`, fields, values, {
      TotalBalance: advanceEligibility?.minus(sum([AdvanceAllowance])).toFixed(),
      TotalThirdParty:
        drawn || allowed
          ? sum([allowed])
              .minus(sum([drawn]))
              .toFixed()
          : '',
    })
  })
}

function cabAmount({ Rate, Kms }: TravelValues) {
  const distance = amount(Kms)
  return distance && amount(Rate)?.times(distance).toFixed()
}

export function cabSections(request: TravelRequest, configuration: TravelConfiguration) {
  const { cab } = configuration
  if (!cab.length) return []
  const usual = usualIn(cab, request, configuration)
  return request.cabs.map((values, index) =>
    section(`cab${index}`, cab, values, { Amount: cabAmount(values) }, usual),
  )
}

/** One in which nothing was entered, and nothing has to be. */
const isLeftBlank = ({ fields, entered }: TravelSection) =>
  !fields.some(({ isRequired }) => isRequired) && !Object.values(entered).some(Boolean)

/** None unless something was entered for one of them; then all but those marked "None". */
function wantedCabs(request: TravelRequest, configuration: TravelConfiguration) {
  const cabs = cabSections(request, configuration).filter(
    cab => cab.values.CarType !== noCar && !isLeftBlank(cab),
  )
  return cabs.some(({ entered }) => Object.values(entered).some(Boolean)) ? cabs : []
}

export const isSponsored = (request: TravelRequest, { sponsor }: TravelConfiguration) =>
  sponsor.showFlag && request.isSponsored

/** The kinds of service that are left to the sponsor; none without one. */
export const sponsorPays = (request: TravelRequest, configuration: TravelConfiguration) =>
  isSponsored(request, configuration)
    ? configuration.sponsor.pays
    : { ticket: false, stay: false, cab: false }

/** The services that count: what a sponsor pays for is neither checked nor sent. */
export function servicesOf(request: TravelRequest, configuration: TravelConfiguration) {
  const pays = sponsorPays(request, configuration)
  return {
    ticketsOf: (leg: number) => (pays.ticket ? [] : ticketSections(request, configuration, leg)),
    stayOf: (leg: number) => (pays.stay ? undefined : staySection(request, configuration, leg)),
    cabs: pays.cab ? [] : wantedCabs(request, configuration),
  }
}

/** What was asked for and is left to the sponsor. */
export function sponsoredServices(request: TravelRequest, configuration: TravelConfiguration) {
  const pays = sponsorPays(request, configuration)
  return {
    ticket: pays.ticket && request.legs.some(({ tickets }) => tickets.length),
    stay: pays.stay && request.legs.some(({ stay }) => stay),
    cab: pays.cab && wantedCabs(request, configuration).length > 0,
  }
}

export const sponsoredNotes = {
  ticket: "Ticket voucher won't be considered cause it is sponsored.",
  stay: "Stay voucher won't be considered cause it is sponsored.",
  cab: "Cab voucher won't be considered cause it is sponsored.",
}

export const sponsorWarnings = ({ ticket, stay }: { ticket: boolean; stay: boolean }) =>
  [
    ticket && stay && 'Ticket and stay vouchers will not be considered cause they are sponsored.',
    ticket && sponsoredNotes.ticket,
    stay && sponsoredNotes.stay,
  ].filter(warning => warning !== false)

/** The words of a list's choice; empty while none is made. */
export const chosenText = ({ choices }: TravelField, value?: string) =>
  choices.find(choice => choice.value === value)?.label ?? ''

/** What a section's amounts are in: the currency that is chosen there, else the company's own. */
export function currencyOf({ fields, values }: TravelSection) {
  const chosen = fields.find(({ key }) => key.endsWith('CurrencyType'))
  return currencyNamed(chosen ? chosenText(chosen, values[chosen.key]) : '')
}
