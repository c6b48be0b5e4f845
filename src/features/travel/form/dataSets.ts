/*
 * Turns the request into the flat body that the travel service takes when a request is saved.
 * bodyOf puts it together from the sections of request.ts, so what is sent follows the same rules
 * as what is drawn. Itinerary and cabs become XML text with one row per leg or cab, while the
 * traveller, the advances and the stays' lists travel as plain values. Services left to a sponsor
 * are dropped by servicesOf before any row is made.
 */
import { writeDay } from '#base/days'
import { type DataRow, dataSet } from '#server/dataSet'
import type { TravelConfiguration, TravelField } from './configuration'
import {
  advanceSections,
  chosenText,
  isSponsored,
  legSection,
  servicesOf,
  type TravelRequest,
  type TravelSection,
  travellerSection,
  tripSection,
  unsentParticulars,
} from './request'

/**
 * The function listed in form.server.ts searches the itinerary text for a day in single quotes, so
 * the format written here and the one sought there must agree.
 */
const written = (row: string, rows: DataRow[]) =>
  dataSet(rows, { root: 'NewDataSet', row, equals: '=', end: '/>' })

const flag = (isOn: unknown) => (isOn ? '1' : '0')

/**
 * A day kept as 2024-03-05 is sent as 05-03-2024. Other values are trimmed, and a missing one
 * becomes an empty string.
 */
const valueOf = ({ key, kind }: TravelField, { values }: TravelSection) =>
  kind === 'date' ? writeDay(values[key], 'DD-MM-YYYY') : (values[key]?.trim() ?? '')

/** The values of the fields on show, and no others. */
const rowOf = (section?: TravelSection, prefix = ''): Record<string, string> =>
  Object.fromEntries(section?.fields.map(field => [prefix + field.key, valueOf(field, section)]) ?? [])

function itineraryRows(request: TravelRequest, configuration: TravelConfiguration) {
  const { ticketsOf, stayOf, cabs } = servicesOf(request, configuration)
  return request.legs.map(({ values, stayType }, index) => {
    // A leg without tickets, or with sponsored ones, gives undefined here: its flags become '0'
    // and rowOf adds no keys. The second voucher's keys are prefixed, so TicketPaidBy becomes
    // ReturnTicketPaidBy and doesn't overwrite the first's. Cabs belong to the whole trip, hence
    // their flags are the same in every row.
    const [[ticket, returnTicket], stay] = [ticketsOf(index), stayOf(index)]
    return {
      RowNumber: index,
      TravelModeID: configuration.modes.find(({ name }) => name === values.TravelMode)?.id ?? '',
      ...rowOf(legSection(request, configuration, index)),
      addTicketChecked: flag(ticket),
      isTicketAllFilled: flag(ticket),
      ...rowOf(ticket),
      ...rowOf(returnTicket, 'Return'),
      AddHotelChecked: flag(stay),
      isStayAllFilled: flag(stay),
      selectedStayType: stay ? stayType : '-1',
      ...rowOf(stay),
      AddCarChecked: flag(cabs.length),
      isCarAllFilled: flag(cabs.length),
    }
  })
}

function collectCabData(cab: TravelSection) {
  // Splits at the first space only: 'Own Large Car' gives BookedBy 'Own' and CarType 'Large Car'.
  // This CarType replaces the unsplit one from rowOf, so it has to come after the spread.
  const [BookedBy, CarType] = (cab.values.CarType ?? '').split(/ (.*)/)
  return { ...rowOf(cab), CarType, BookedBy }
}

/**
 * The order matters: in the spread form a list's position here is its position in each group of
 * four.
 */
const stayLists = ['StayHotelGuestHouse', 'StayRoomtype', 'StayCurrencyType', 'StayPaidBy']

/** The choices of the stays' lists, as ids and as words. */
export function collectStayData(stays: TravelSection[], isSpread: boolean) {
  const pairs = stays.flatMap(({ fields, values }) =>
    fields
      .filter(({ key }) => stayLists.includes(key))
      .flatMap(field => {
        // A list without a choice is sent as '-1' with an empty text. When spread, each field
        // fills four places: StayPaidBy with id '2' gives '-1', '-1', '-1', '2'. Ids and texts are
        // built as pairs, so both results stay equally long and in step.
        const own = [values[field.key] || '-1', chosenText(field, values[field.key])]
        return isSpread ? stayLists.map(name => (name === field.key ? own : ['-1', ''])) : [own]
      }),
  )
  return { StayValues: pairs.map(([value]) => value), StayTexts: pairs.map(([, text]) => text) }
}

/**
 * The service's names on the left, the form's field keys on the right.
 */
const particulars = {
  First_Name: 'FirstName',
  Middle_Name: 'MiddleName',
  Last_Name: 'LastName',
  Traveller_Email_ID: 'OfficialEmailID',
  Grade: 'Grade',
  Designation: 'Designation',
  WBS_Code: 'WBSProjectName',
  Profit_Centre: 'ProfitCenter',
  Entity_Code: 'EntityCode',
  Traveller_Phone_No: 'PhoneMobileNumber',
}

function collectTravellerData(request: TravelRequest, configuration: TravelConfiguration) {
  const traveller = travellerSection(request, configuration)
  const shown = rowOf(traveller)
  // Where the service names no fields, it still learns who travels.
  const known = traveller.fields.length ? shown : traveller.values
  // These keys are kept out of travellerFields: the first ones already go in travellerInfo, the
  // others aren't taken by the service. Any further field on show is passed on under its own key.
  const unsent = [...Object.values(particulars), ...unsentParticulars]
  return {
    travellerType: request.travellerType,
    TravellerCode: request.colleague?.value ?? '',
    travellerInfo: Object.fromEntries(
      Object.entries(particulars).map(([name, key]) => [name, known[key] ?? '']),
    ),
    travellerFields: Object.fromEntries(Object.entries(shown).filter(([key]) => !unsent.includes(key))),
  }
}

/** The whole request as the travel service takes it. */
export function bodyOf(
  request: TravelRequest,
  configuration: TravelConfiguration,
  spreadsStayLists: boolean,
) {
  const { stayOf, cabs } = servicesOf(request, configuration)
  // Legs without a stay are skipped and leave no gap in the list.
  const stays = request.legs.flatMap((_, index) => stayOf(index) ?? [])
  // A sponsor picked before the trip was unmarked as sponsored remains in the request, but isn't
  // sent. SponsorTrip is 1 only when a sponsor has been picked as well.
  const sponsor = isSponsored(request, configuration) ? request.sponsor : undefined
  return {
    travelType: request.travelType,
    tripType: request.tripType,
    ...rowOf(tripSection(request, configuration)),
    xmlTextItenary: written('Itinerary', itineraryRows(request, configuration)),
    xmlTextCar: cabs.length ? written('Car', cabs.map(collectCabData)) : '',
    ...collectStayData(stays, spreadsStayLists),
    ...collectTravellerData(request, configuration),
    Advances: advanceSections(request, configuration).map(advance => rowOf(advance)),
    SponsorTrip: sponsor ? 1 : 0,
    sponsorName: sponsor?.label ?? '',
    DocumentName: request.document?.storedName ?? '',
  }
}

export type RequestBody = ReturnType<typeof bodyOf>
