/*
 * Adds further claim types to the catalogue, made anew for each company because the late ride's
 * form depends on it. The fields are written in the catalogue's short notation, where "*" marks a
 * mandatory field and "!" a locked one, and common pieces are spliced in from the standard types.
 * Outstation tours name conveyance as the type they follow, which sorts them at 1 + 0.5 = 1.5,
 * between conveyance and meals, despite their id of 17.
 */
import type { Answers } from '#suite/suite'
import { type ClaimType, typeIds } from './catalogue'
import { bill, end, travelled } from './standardTypes'

/**
 * Both equipment sub-types share this text, and a replacement only puts the payment source in
 * front. The order of the keys is the order of the fields, so moving one here moves it in both
 * forms.
 */
const equipment = `AssetType* InvoiceDate* ConfigDate* StateOfVendor BillIssuePersonName TelephoneNo! ${bill} ${end}`

/**
 * The keys must match those in the field text. A key without a label here, such as `AssetType`,
 * isn't renamed by the company.
 */
const equipmentLabels = {
  ClaimDate: 'Payment date',
  InvoiceDate: 'Invoice date (when you bought it)',
  ConfigDate: 'Configuration date (when it was set up)',
}

/** Only the second generation fills in the clock's times of a late ride, and locks them. */
const types = (lock: string): ClaimType[] => [
  {
    id: 13,
    code: 'CarMaintenance',
    name: 'Car Maintenance',
    category: 1,
    eligibility: 30_000,
    lastYear: 24_000,
    subTypes: [
      { id: 1301, name: 'Servicing', fields: `CarType CarNo ${bill} OtherAmountAddition ${end}` },
      { id: 1302, name: 'Insurance', fields: `CarType CarNo ${bill} ${end}` },
    ],
  },
  {
    id: 14,
    code: 'Equipment',
    name: 'Equipment',
    category: 1,
    eligibility: 60_000,
    lastYear: 0,
    subTypes: [
      { id: 1401, name: 'New purchase', fields: equipment, labels: equipmentLabels },
      { id: 1402, name: 'Replacement', fields: `PaymentSource ${equipment}`, labels: equipmentLabels },
    ],
  },
  {
    id: 15,
    code: 'LateDuty',
    name: 'Late Duty Ride Home',
    category: 1,
    eligibility: 18_000,
    lastYear: 15_000,
    subTypes: [
      {
        id: 1501,
        name: 'Ride home',
        fields:
          `ClaimDate* BillMonth* ArrivalTime${lock} ArrivalTimeMIN${lock} DepartureTime${lock} ` +
          `DepartureTimeMIN${lock} FromPlace BillAmount* ClaimAmount* ${end}`,
        labels: { ...travelled, ArrivalTime: 'Arrival at work', DepartureTime: 'Departure from work' },
        dailyLimit: 400,
        cityLimits: { 2: 700 },
      },
    ],
  },
  {
    id: 16,
    code: 'Tickets',
    name: 'Tickets',
    category: 2,
    eligibility: 45_000,
    lastYear: 40_000,
    subTypes: [
      {
        id: 1601,
        name: 'Rail and air',
        fields: `${bill} AgentCharges FromPlace* ToPlace* CityCategory PaymentSource TravelPurpose ${end}`,
      },
    ],
  },
  {
    id: typeIds.outstation,
    follows: typeIds.conveyance,
    code: 'Outstation',
    name: 'Outstation Tours',
    category: 2,
    eligibility: 40_000,
    lastYear: 36_000,
    subTypes: [
      {
        id: 19,
        name: 'Tour',
        fields:
          `${bill} OtherAmountAddition AccommodationType AccommodationAmount FoodAmount DailyAllowancesAmount ` +
          `AlchohalicAmount ${end}`,
        labels: { AccommodationAmount: 'Accommodation', DailyAllowancesAmount: 'Daily allowances' },
      },
      {
        id: 21,
        name: 'Own vehicle, over 150 km a day',
        fields: `ClaimDate* TravelMode* Distance* FuelRate! OtherAmountSubs ClaimAmount* TravelPurpose* ${end}`,
        labels: {
          ...travelled,
          TravelMode: 'Vehicle',
          FuelRate: 'Rate per km',
          Distance: 'Distance in km',
          OtherAmountSubs: 'Tolls and parking',
        },
        drive: { least: 150, otherwise: 'Conveyance' },
      },
    ],
  },
  {
    id: 18,
    code: 'DependantCare',
    name: 'Dependant Care',
    category: 2,
    eligibility: 20_000,
    lastYear: 20_000,
    subTypes: [{ id: 1801, name: 'Day care', fields: `RelationType* ${bill} ${end}` }],
  },
]

/**
 * The mark is glued to the four clock fields of the late ride: with "!" they read `ArrivalTime!`
 * and so on and are locked, with an empty text they stay open and optional.
 */
export const claimTypes: Answers['claimTypes'] = ({ code }) =>
  code === 'AMBRA' ? [] : types(code === 'NEXT' ? '!' : '')
