/*
 * Builds the claim types a company offers, chosen by its code: AMBRA gets an empty list, every
 * other code the two tables below, and a code found in tripIds a local trip type as well. The
 * tables leave the category out, and claimTypes adds it while joining them. Each sub-type
 * describes its form as one string of field names, which fieldRowsOf in types.ts splits at the
 * spaces and turns into rows in the same order. There an asterisk makes a field mandatory and an
 * exclamation mark closes it to editing. The amounts, limits and flags are read by the balance and
 * the checks in store.ts.
 */
import type { Answers } from '#suite/suite'
import { type ClaimType, typeIds } from './catalogue'

/**
 * Names are parted by exactly one space, because two in a row would give a row with an empty field
 * name.
 */
const amounts = 'BillAmount* ClaimAmount*'
/**
 * BillNo is optional here. A voucher without one is left out of the search for bills claimed
 * before, while hotel stays ask for it with BillNo*.
 */
export const bill = `ClaimDate* BillNo ${amounts}`
/**
 * Meals spell these two out instead, because they need FilePath* with the asterisk.
 */
export const end = 'Remarks FilePath'
/**
 * FuelRate is shown but cannot be edited, and only the means of travel has to be filled in.
 */
const journey = `TravelMode* TravelClass Distance FuelRate! DepartureTime DepartureTimeMIN ArrivalTime ArrivalTimeMIN`

/** What the date of a claim is that has no bill. */
const claimed = { ClaimDate: 'Claim date' }
/**
 * Keys are field names without their marks, since the label is looked up after the marks are
 * stripped. A key such as ClaimDate* would never match.
 */
export const travelled = { ClaimDate: 'Day of travel' }

/**
 * eligibility holds for the current claim year and lastYear for the one before; a lastYear of 0
 * keeps a type out of last year's list. With isLimitShared the sub-types of a day add up: a
 * working meal of 300 and a late shift meal of 250 make 550, over the limit of 500, and submitting
 * is refused. Where allowsViolation is set, the claim goes through and is only marked as a
 * violation.
 */
const nonCtc: Omit<ClaimType, 'category'>[] = [
  {
    id: typeIds.conveyance,
    code: 'Conveyance',
    name: 'Conveyance',
    eligibility: 24_000,
    lastYear: 18_000,
    allowsViolation: true,
    subTypes: [
      {
        id: 101,
        name: 'Travel up to 150 km a day',
        fields: `ClaimDate* BillNo ${journey} ${amounts} ExcessAmount! TravelPurpose* ${end}`,
        labels: { ...travelled, Distance: 'Distance in km', FuelRate: 'Rate per km' },
        dailyLimit: 1000,
        drive: { most: 150, otherwise: 'Outstation Tours, “Own vehicle, over 150 km a day”' },
      },
      { id: 102, name: 'Parking and tolls', fields: `${bill} ExcessAmount! ${end}`, dailyLimit: 300 },
    ],
  },
  {
    id: typeIds.meals,
    code: 'Meals',
    name: 'Meals',
    eligibility: 12_000,
    lastYear: 9000,
    isLimitShared: true,
    subTypes: [
      { id: 201, name: 'Working meal', fields: `${bill} PaymentId Remarks FilePath*`, dailyLimit: 500 },
      { id: 202, name: 'Late shift meal', fields: `${bill} Remarks FilePath*`, dailyLimit: 500 },
    ],
  },
  {
    id: typeIds.hotel,
    code: 'Hotel',
    name: 'Hotel',
    eligibility: 60_000,
    lastYear: 50_000,
    needsHr: true,
    subTypes: [
      {
        id: 301,
        name: 'Stay in India',
        fields:
          'ClaimDate* BillNo* FromDate* ToDate* FromPlace* AccommodationType ' +
          `PaymentSource BillAmount* SGST CGST IGST TotalGSTBillAmount! ClaimAmount* ${end}`,
        labels: { FromDate: 'Check-in', ToDate: 'Check-out', FromPlace: 'Town of the hotel' },
        dailyLimit: 6000,
        cityLimits: { 2: 9000 },
      },
    ],
  },
  {
    id: typeIds.mobile,
    code: 'Telephone',
    name: 'Mobile',
    eligibility: 12_000,
    lastYear: 9600,
    subTypes: [
      {
        id: 401,
        name: 'Monthly bill',
        fields:
          'BillMonth* ClaimDate* ServiceProvider BillNo BillIssuePersonName! TelephoneNo! ' +
          `BillAmount* OtherAmountSubs ClaimAmount* ${end}`,
      },
    ],
  },
  {
    id: typeIds.childEducation,
    code: 'ChildEducation',
    name: 'Child Education',
    eligibility: 36_000,
    lastYear: 30_000,
    subTypes: [
      {
        id: 501,
        name: 'School fees',
        fields:
          'ClaimDate* BillNo RelationType* ChildNameEducation* DateOfBirth! Curriculum! School! EduGrade! ' +
          `PrimarySecondary! ${amounts} ${end}`,
      },
    ],
  },
  {
    id: typeIds.lta,
    code: 'LTA',
    name: 'LTA',
    eligibility: 80_000,
    lastYear: 40_000,
    userform: 'LeaveTravelAllowance.aspx',
    subTypes: [
      {
        id: 601,
        name: 'Leave travel',
        fields: `FromDate ToDate FromPlace ToPlace Persons! ${bill} ExemptAmount! ${end}`,
        labels: claimed,
      },
    ],
  },
  {
    id: typeIds.advance,
    code: 'Advance',
    name: 'Advance',
    eligibility: 25_000,
    lastYear: 0,
    userform: 'AdvanceClaim.aspx',
    subTypes: [
      { id: 701, name: 'Advance', fields: 'ClaimDate* ClaimTypes! ClaimAmount* Remarks', labels: claimed },
    ],
  },
  {
    id: typeIds.travelExpenses,
    code: 'TravelExpense',
    name: 'Travel Expenses',
    eligibility: 75_000,
    lastYear: 60_000,
    subModule: 'TRF',
    subTypes: [
      { id: 801, name: 'Tickets', fields: `${bill} FromPlace ToPlace PaymentId Project ${end}` },
      {
        id: 802,
        name: 'Hotel, meals and other expenses',
        fields: `${bill} ExpenceTypeID BillIssuePersonName ${end}`,
      },
    ],
  },
  {
    id: typeIds.relocation,
    code: 'Relocation',
    name: 'Relocation',
    eligibility: 50_000,
    lastYear: 50_000,
    blocked: 'Packing &amp; transport can be claimed only <b>after a transfer order</b>.',
    subTypes: [{ id: 901, name: 'Packers and movers', fields: `${bill} ${end}` }],
  },
]

/**
 * The fuel fields come in as a parameter because they differ by company. Petrol and diesel share
 * the same string.
 */
const ctc = (fuel: string): Omit<ClaimType, 'category'>[] => [
  {
    id: typeIds.carFuel,
    code: 'Fuel',
    name: 'Car Fuel',
    eligibility: 48_000,
    lastYear: 42_000,
    hasFuelConversion: true,
    subTypes: [
      { id: 1101, name: 'Petrol', fields: fuel },
      { id: 1102, name: 'Diesel', fields: fuel },
    ],
  },
  {
    id: typeIds.books,
    code: 'Books',
    name: 'Books',
    eligibility: 10_000,
    lastYear: 8000,
    subTypes: [{ id: 1201, name: 'Books and journals', fields: `${bill} OtherAmountAddition ${end}` }],
  },
]

/**
 * A code without an entry yields undefined, and claimTypes then adds no trip type. The 22 also
 * stands in the JSON file in trips.ts, so the two have to change together.
 */
const tripIds: Record<string, number | undefined> = { DEMO: 71, NEXT: 22 }

/**
 * Sets its category itself, as claimTypes adds it without mapping. The sub-type's id derives from
 * the type's: 71 gives 711 and 22 gives 221.
 */
const trip = (id: number): ClaimType => ({
  id,
  follows: typeIds.conveyance,
  code: 'TRANSPORT_TRAVEL_CLAIM_TRIP',
  name: 'Local Trips',
  category: 2,
  eligibility: 5000,
  lastYear: 0,
  subTypes: [
    {
      id: id * 10 + 1,
      name: 'Local trip',
      fields: `ClaimDate* ${amounts} Distance TravelPurpose ${end}`,
      labels: { ...travelled, Distance: 'Distance in km' },
    },
  ],
})

/** Only the second generation works the rate out. */
const fuelFields = (code: string) =>
  `CarType CarNo ${bill} AppliedUnits ${code === 'NEXT' ? 'FuelRate! ' : ''}${end}`

/**
 * The spread copies only the outer object of each type. The subTypes arrays of the first table are
 * therefore the same objects for every company, and changing one in place would change it for all.
 */
export const claimTypes: Answers['claimTypes'] = ({ code }) =>
  code === 'AMBRA'
    ? []
    : [
        ...nonCtc.map(type => ({ ...type, category: 2 as const })),
        ...ctc(fuelFields(code)).map(type => ({ ...type, category: 1 as const })),
        ...(tripIds[code] ? [trip(tripIds[code])] : []),
      ]
