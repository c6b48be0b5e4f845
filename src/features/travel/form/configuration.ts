/*
 * Translates the rows of the travel service into the fields that the form draws, checks and sends.
 * Each part of the form has a table from the service's names or labels to a key and a kind.
 * fieldsOf applies such a table to the rows, drops what is hidden or unknown to it, and settles
 * label, choices and locks. configurationOf runs this for all parts and adds the modes, the
 * sponsor's rules and the limits.
 */
import { t } from '#base/translate'
import type { Choice } from '#ui/choices'
import type { FormParts, TravelFieldRow } from './form.server'

/**
 * The kind decides how a value is checked and worded. A result is for showing: fieldsOf locks it
 * whatever the service says.
 */
export type TravelKind =
  'text' | 'remark' | 'phone' | 'email' | 'amount' | 'number' | 'date' | 'time' | 'place' | 'list' | 'result'

/** A field that the company shows. */
export interface TravelField {
  /** The name of its value, in the request and in what is sent. */
  key: string
  label: string
  kind: TravelKind
  isRequired: boolean
  isLocked: boolean
  choices: Choice[]
}

/** What the app knows of a field that the service names. */
type Known = [key: string, kind: TravelKind, choices?: Choice[]]

/**
 * The service may send the text “&nbsp” in place of a name; it counts as none, and the alias is
 * used.
 */
const isName = (text: string) => !!text && text !== '&nbsp'

const nameOf = (row: TravelFieldRow) => (isName(row.FIELDNAME) ? row.FIELDNAME : row.ALIASFIELDNAME)

/** An option without an id is sent as its text. */
const ownChoices = ({ ddlOptions }: TravelFieldRow) =>
  ddlOptions
    .split(',')
    .filter(Boolean)
    .map(option => {
      // “Cash~2, Card” gives the values “2” and “Card” under the labels “Cash” and “Card”.
      const [label = '', id] = option.split('~').map(part => part.trim())
      return { value: id || label, label }
    })

/** A field that the app knows nothing of is a text or a list under its own name. */
const asConfigured = (row: TravelFieldRow): Known => [
  nameOf(row).replace(/^[^a-z]+|\W/gi, ''),
  row.ControlType === 'ddl' ? 'list' : 'remark',
]

/** The fields to draw, in their order. A hidden one is left out, and a locked one never required. */
function fieldsOf(
  rows: TravelFieldRow[],
  knownOf: (row: TravelFieldRow) => Known | undefined,
): TravelField[] {
  return rows.flatMap(row => {
    // A row without a match has no key and is dropped below. The row's own options are read just
    // where the table gives no choices, so an explicit empty list stays empty.
    const [key, kind, choices = ownChoices(row)] = knownOf(row) ?? []
    if (!key || !kind || !row.ISVIEW) return []
    // The lock is settled before isRequired: nobody could fill a mandatory field that is locked.
    const isLocked = !row.IsEdit || kind === 'result'
    const label = isName(row.Lables) ? row.Lables : row.ALIASFIELDNAME
    return [{ key, label, kind, choices, isLocked, isRequired: row.ISMANDATORY && !isLocked }]
  })
}

/**
 * A row whose name isn't in the table gives undefined, and fieldsOf then leaves it out. This lets
 * several parts pick their fields from the same rows.
 */
const byName = (table: Record<string, Known>) => (row: TravelFieldRow) => table[nameOf(row)]

interface Mode {
  name: string
  id: string
}

/** "Air~1", or a bare "Air". */
export function modeOf(option: string): Mode {
  // “Rail” becomes id 2, “Bus” id 3, and an empty option “Road” with id 3. An id given after the
  // tilde wins over these.
  const [given = '', id] = option.split('~').map(part => part.trim())
  return { name: given || 'Road', id: id || ({ Air: '1', Rail: '2' }[given] ?? '3') }
}

function legFields(rows: TravelFieldRow[], modes: Choice[]) {
  return fieldsOf(
    rows,
    byName({
      ddlTravelMode: ['TravelMode', 'list', modes],
      txtSource: ['Source', 'place'],
      txtDestination: ['Destination', 'place'],
      txtStartDate: ['DepartureDate', 'date'],
      txtEndDate: ['ReturndateDate', 'date'],
    }),
  )
}

/**
 * Reads the same rows as legFields; the names in the table keep the two apart.
 */
function ticketFields(rows: TravelFieldRow[], modes: Choice[]) {
  return fieldsOf(
    rows,
    byName({
      TicketTravelMode: ['TicketTravelMode', 'list', modes],
      TicketAirline: ['TicketAirline', 'list'],
      TicketAmount: ['TicketAmount', 'amount'],
      TicketTax: ['TicketTax', 'amount'],
      TicketCurrencyType: ['TicketCurrencyType', 'list'],
      TicketPaidBy: ['TicketPaidBy', 'list'],
    }),
  )
}

/** The fields of a stay are known by their labels. */
function sortStayData(rows: TravelFieldRow[]) {
  // These labels must match the service's text exactly, capitals and brackets included; a row with
  // another label isn't drawn.
  const ofBoth: Record<string, Known> = {
    'Check In(Date)': ['CheckInDateStay', 'date'],
    'Check Out(Date)': ['CheckOutDateStay', 'date'],
    'Check In(Time)': ['CheckInTimeStay', 'time'],
    'Check Out(Time)': ['CheckoutTimeStay', 'time'],
    Remarks: ['StayRemarks', 'remark'],
    Days: ['StayDays', 'result'],
    Nights: ['StayNights', 'result'],
  }
  // The room types start empty, because they depend on the hotel and are loaded once one is
  // chosen.
  const ofHotel: Record<string, Known> = {
    ...ofBoth,
    'Hotel / Guest House': ['StayHotelGuestHouse', 'list'],
    'Room type': ['StayRoomtype', 'list', []],
    Amount: ['StayAmount', 'amount'],
    'Currency Type': ['StayCurrencyType', 'list'],
    Tax: ['StayTax', 'amount'],
    'Total Amount': ['StayTotalAmount', 'result'],
    'Paid By': ['StayPaidBy', 'list'],
  }
  const ofOwn: Record<string, Known> = { ...ofBoth, Address: ['StayAddress', 'text'] }
  // Both lists come from the same rows. Where the user arranges the stay, a row labelled “&nbsp”
  // is kept as a field of the company's own; for a hotel it is dropped.
  return {
    stayAtHotel: fieldsOf(rows, row => ofHotel[row.Lables]),
    selfStay: fieldsOf(rows, row => (row.Lables === '&nbsp' ? asConfigured(row) : ofOwn[row.Lables])),
  }
}

/** No car: the service gives this the same id as "nothing chosen". */
export const noCar = 'none'

/**
 * With the prefix, id 7 becomes “Company 7” in one list and “Self 7” in the other, so the choice
 * stays unique. Whatever reads a car type has to expect that prefix.
 */
function createOptions(ofCompany: Choice[], own: Choice[]): Choice[] {
  const heading = (label: string) => ({ value: label, label: t(label), isDisabled: true })
  // The two lists may use the same ids.
  const cars = (by: string, list: Choice[]) =>
    list.map(({ value, label }) => ({ value: `${by} ${value}`, label }))
  // The headings are disabled choices among the others, so they group the cars but can't be
  // picked.
  return [
    heading('Booked By Company'),
    ...cars('Company', ofCompany),
    heading('Booked By Self'),
    ...cars('Self', own),
    { value: noCar, label: t('None') },
  ]
}

/**
 * The options of the row are the company's cars, while the list named international is offered as
 * booked by the user.
 */
function cabFields({ carDetails, international }: FormParts['itineraryData']) {
  const listOf = (row: TravelFieldRow) => {
    const lists: Record<string, Known> = {
      'Car Type': ['CarType', 'list', createOptions(ownChoices(row), international)],
      'Currency Type': ['CurrencyType', 'list'],
      'Paid By': ['PaidBy', 'list'],
    }
    return lists[row.ALIASFIELDNAME]
  }
  // The amount is a result here and therefore locked, unlike the rate and the kilometres, which
  // are entered.
  const others = byName({
    txtPickupLocation: ['PickupLocationCar', 'place'],
    txtPickupDate: ['PickupDateCar', 'date'],
    txtPickupTime: ['PickupTimeCar', 'time'],
    txtDropOffLocation: ['DropOffLocationCar', 'place'],
    txtDropOffDate: ['DropOffDateCar', 'date'],
    txtDropOffTime: ['DropOffTimeCar', 'time'],
    txtRate: ['Rate', 'amount'],
    txtKms: ['Kms', 'number'],
    txtAmount: ['Amount', 'result'],
  })
  // Taken out beforehand, since asConfigured would otherwise turn these two rows into fields for
  // text.
  const rows = carDetails.filter(({ FIELDNAME }) => !/^txtCarDeviation(Message|Flag)$/.test(FIELDNAME))
  // From the most to the least specific: known lists, known names, then any other row under its
  // own name. So an unknown row is still drawn here, unlike in the legs.
  const knownOf = (row: TravelFieldRow) =>
    (row.ControlType === 'ddl' && listOf(row)) || others(row) || asConfigured(row)
  // The times of a cab may stay empty even where the service calls them mandatory.
  return fieldsOf(rows, knownOf).map(field =>
    field.kind === 'time' ? { ...field, isRequired: false } : field,
  )
}

function travellerFields(rows: TravelFieldRow[]) {
  const kinds: Record<string, TravelKind> = {
    Phone: 'phone',
    PhoneMobileNumber: 'phone',
    EmailID: 'email',
    OfficialEmailID: 'email',
    Remarks: 'remark',
  }
  return fieldsOf(rows, row => {
    // The key is the service's name without leading signs and digits, blanks or punctuation: “1.
    // Seat No” becomes “SeatNo”. The kind “remark” that comes with it is replaced below, so an
    // unlisted field is a plain text without a check of its content.
    const [key, kind] = asConfigured(row)
    return [key, kind === 'list' ? kind : (kinds[key] ?? 'text')]
  })
}

/**
 * Builds rows in the service's own shape, so that the built-in fields take the same way through
 * fieldsOf. Without a second argument none is mandatory.
 */
const usualFields = (labels: Record<string, string>, mandatory?: string): TravelFieldRow[] =>
  Object.entries(labels).map(([FIELDNAME, Lables]) => ({
    FIELDNAME,
    Lables,
    ALIASFIELDNAME: '',
    ControlType: '',
    ISMANDATORY: FIELDNAME === mandatory,
    ISVIEW: true,
    IsEdit: true,
    ddlOptions: '',
  }))

// For a service that names no fields.

const usualGuest = usualFields(
  {
    FirstName: 'First name',
    LastName: 'Last name',
    OfficialEmailID: 'E-mail',
    PhoneMobileNumber: 'Mobile number',
  },
  'FirstName',
)

const usualAdvance = usualFields({
  txtUDAdvanceAllowance: 'Advance amount',
  txtTotalBalance: 'Left of the limit',
  txtUDThirdPartyAllowance: 'Advance for a third party',
  txtUDThirdPartyEligibility: 'Limit for the third party',
  txtTotalThirdParty: 'Left for the third party',
})

/**
 * Fields of an advance that aren't named here are still drawn, as configurationOf falls back to
 * asConfigured for them.
 */
const advanceField = byName({
  txtUDAdvanceAllowance: ['AdvanceAllowance', 'amount'],
  txtTotalBalance: ['TotalBalance', 'result'],
  txtUDThirdPartyAllowance: ['ThirdPartyAllowance', 'amount'],
  txtUDThirdPartyEligibility: ['ThirdPartyEligibility', 'amount'],
  txtTotalThirdParty: ['TotalThirdParty', 'result'],
})

/**
 * Reads the first row alone. Its flags stand in the order stay, cab, ticket: “1|0|1” means that
 * stay and ticket are paid, the cab not. A missing row, part or number counts as not paid.
 */
function setSponsorConfig([row]: FormParts['createReqData']['sponsorTrip']) {
  const [stay, cab, ticket] = (row?.SponsorTripFreezeTravelDesk ?? '').split('|').map(flag => !!Number(flag))
  return { showFlag: !!row?.SponsorTripFlag, pays: { stay: !!stay, cab: !!cab, ticket: !!ticket } }
}

/** The form as the company's travel service shapes it. */
export function configurationOf({ createReqData, personalData, itineraryData: data }: FormParts) {
  const modeRow = data.itineraryDetails.find(row => nameOf(row) === 'ddlTravelMode')
  const modes = modeRow?.ddlOptions ? modeRow.ddlOptions.split(',').map(modeOf) : []
  // The choices carry the name of the mode as their value, as the form compares names such as
  // “Air”; the ids remain in modes.
  const modeChoices = modes.map(({ name }) => ({ value: name, label: name }))
  const { PolicyDocLimit: limit = 0, IsAdvanceValidationRequired } = data.commonConfig ?? {}
  // The usual advance fields step in where the service sends no list at all. An empty list is
  // taken as it is and means no advance fields. A document limit that is missing or not above zero
  // becomes 5.
  return {
    modes,
    leg: legFields(data.itineraryDetails, modeChoices),
    trip: fieldsOf(data.itineraryDetails, byName({ txtPurpose: ['Purpose', 'remark'] })),
    ticket: ticketFields(data.itineraryDetails, modeChoices),
    ...sortStayData(data.stayDetailsList),
    cab: cabFields(data),
    traveller: {
      domestic: travellerFields(personalData.travellerDetails),
      international: travellerFields(personalData.intTravellerDetails),
    },
    guest: travellerFields(usualGuest),
    self: personalData.self,
    advance: fieldsOf(
      personalData.advanceDetails ?? usualAdvance,
      row => advanceField(row) ?? asConfigured(row),
    ),
    hasBalances: IsAdvanceValidationRequired === '1',
    advanceEligibility: personalData.allowance?.dtAdvanceAllowance?.AdvanceEligibility,
    sponsor: setSponsorConfig(createReqData.sponsorTrip),
    /** In MB. */
    documentLimit: limit > 0 ? limit : 5,
  }
}

/**
 * Derived from the function, so a property added there is known wherever the type is used.
 */
export type TravelConfiguration = ReturnType<typeof configurationOf>
