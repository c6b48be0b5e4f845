/*
 * Holds the fixed lists behind the claim forms and answers the requests for them. A list is kept
 * once as ids and names, and rows gives it the column names that each answer wants, so the
 * combined request and the single ones share the same ids. Other files look up towns and payment
 * modes in masterLists by these ids too, so the order of a numbered list carries meaning. The
 * answers change with the request's flags, claim type or travel mode, and in one case with the
 * person.
 */
import { inPart } from '#suite/sent'
import type { Answers } from '#suite/suite'
import { typeIds } from './catalogue'

/** A list whose ids count from 1. */
const numbered = (...names: string[]) => names.map((name, index) => ({ id: index + 1, name }))

type List = ReturnType<typeof numbered>

/**
 * The two names become the keys of each row: states with 'STATEID' and 'DESCRIPTION' starts with {
 * STATEID: 24, DESCRIPTION: 'Gujarat' }.
 */
const rows = (list: List, id: string, name: string) => list.map(row => ({ [id]: row.id, [name]: row.name }))

/** The lists by their flags in the combined request. */
export const masterLists = {
  FillAccommodationType: numbered('Hotel', 'Guest house', 'Own arrangement'),
  FillAssetType: numbered('Laptop', 'Tablet', 'Printer'),
  FillCarType: numbered('Bank Car', 'Self'),
  FillCityCategoryMaster: numbered('Metro', 'Other city'),
  FillCityMaster: numbered('Pune', 'Mumbai', 'Surat', 'Bengaluru', 'Chennai', 'Delhi'),
  FillCurrancyMaster: numbered('Indian rupee', 'US dollar', 'Japanese yen'),
  FillExpenceTypeMaster: numbered('Local transport', 'Laundry', 'Porterage', 'Hotel', 'Meals'),
  FillPaymentIdMaster: numbered('Cash', 'Card', 'UPI'),
  FillPaymentSourceMaster: numbered('Own money', 'Company card'),
  FillProjectMaster: numbered('Dyeing line', 'Loom renewal'),
  FillRelationType: numbered('Son', 'Daughter'),
  FillServiceProviderMaster: numbered('Telvia', 'Bharat Link'),
  FillTravelPurposeMaster: numbered(
    'Visit to a customer',
    'Visit to another plant',
    'Training',
    'Visit to a supplier',
  ),
}

/** The company's cars come with the car types. */
const cars = ['MH12 KT 4021', 'MH12 KT 4388'].map(number => ({
  Master: 'CarNo',
  ID: number,
  Description: number,
}))

/**
 * These ids don't count from 1, so they are written out instead of going through numbered.
 */
export const states = [
  { id: 24, name: 'Gujarat' },
  { id: 29, name: 'Karnataka' },
  { id: 27, name: 'Maharashtra' },
]

/**
 * The rate is for one kilometre: a sample drive of 45 km by car comes to 540. The order counts as
 * well, since modesOf takes the first two for outstation claims, and so do the ids, since the
 * classes build on them.
 */
export const travelModes = [
  { TravelModeID: 1, TravelModeDesc: 'Car', FuelRate: 12 },
  { TravelModeID: 2, TravelModeDesc: 'Bike', FuelRate: 5 },
  { TravelModeID: 3, TravelModeDesc: 'Auto', FuelRate: 15 },
]

/** They have no rate: their fare is typed. */
export const byFare = ['Bus', 'Taxi'].map((TravelModeDesc, index) => ({
  TravelModeID: 4 + index,
  TravelModeDesc,
  FuelRate: null,
}))

/** The travel modes of a claim type, where they aren't those of a trip. */
const modesOf: Record<number, (typeof travelModes | typeof byFare)[number][] | undefined> = {
  [typeIds.conveyance]: [...travelModes, ...byFare],
  [typeIds.outstation]: travelModes.slice(0, 2),
}

/**
 * Made from the master list, so a purpose has the same id here as in the combined request.
 */
export const travelPurposes = masterLists.FillTravelPurposeMaster.map(({ id, name }) => ({
  TRAVELPURPOSEID: id,
  TRAVELPURPOSEDESC: name,
}))

/** A class's id begins with its mode's. */
export const travelClasses = [
  { id: 11, name: 'Own car' },
  { id: 12, name: 'Hired car' },
  { id: 21, name: 'Own bike' },
  { id: 31, name: 'Metered' },
]

/**
 * In fillAllDropDowns a list is sent only if its flag is the text '1'. All chosen lists share one
 * table and are told apart by Master, so FillCityMaster starts with ID 1 and Description Pune.
 * FillCarType brings the cars as well, under a Master of their own.
 */
export const core: Answers['core'] = {
  fillAllDropDowns: ({ body }) => ({
    Table1: [
      ...Object.entries(masterLists)
        .filter(([flag]) => body[flag] === '1')
        .flatMap(([Master, list]) => rows(list, 'ID', 'Description').map(row => ({ Master, ...row }))),
      ...(body.FillCarType === '1' ? cars : []),
    ],
  }),
  claim_get_asset_type: () => ({ Table1: rows(masterLists.FillAssetType, 'AssetTypeID', 'AssetType') }),
  claim_get_accommodation_type: () => ({
    Table1: rows(masterLists.FillAccommodationType, 'ArrangementTypeID', 'ArrangementTypeDesc'),
  }),
  // The payment modes answer as Table4 here, while Table1 stays null.
  getCurrencyAndPaymentMode: () => ({
    Table1: null,
    Table4: rows(masterLists.FillPaymentIdMaster, 'PaymentID', 'Payment'),
  }),
  claimStateList: () => ({ Table1: rows(states, 'STATEID', 'DESCRIPTION') }),
  claim_travel_purpose: () => ({ Table1: travelPurposes }),
  // The id is made a number to fit the keys of modesOf. A type without an entry there gets the
  // modes of a trip: Car, Bike and Auto.
  claim_travel_mode_master: ({ body }) => ({ Table1: modesOf[Number(body.ClaimTypeID)] ?? travelModes }),
  claim__city_master: () => ({ Table1: rows(masterLists.FillCityMaster, 'TRAVELCITYID', 'TRAVELCITYDESC') }),
  claim_city_category_master: () => ({
    Table1: rows(masterLists.FillCityCategoryMaster, 'CityCategoryID', 'CityCategoryDesc'),
  }),
  claim_payment_source_master: () => ({
    Table1: rows(masterLists.FillPaymentSourceMaster, 'PaymentSourceID', 'PaymentSourceDesc'),
  }),
  // The tens of a class id name its mode: 12 divided by 10 and rounded down is 1, so mode 1 gets
  // classes 11 and 12. Modes 4 and 5 have no classes and give no rows.
  claim_travel_class_master: ({ body }) =>
    inPart({
      Table1: rows(
        travelClasses.filter(({ id }) => Math.floor(id / 10) === Number(body.TravelModeID)),
        'TravelClassID',
        'TravelClassDesc',
      ),
    }),
  // IsFuelRate is text, not a boolean. Mode 2 answers 'True' with 5, mode 5 answers 'False' with
  // null, and an unknown mode gives an empty table.
  claim_get_fuel_rate: ({ body }) => ({
    Table1: [...travelModes, ...byFare]
      .filter(({ TravelModeID }) => TravelModeID === Number(body.TravelModeID))
      .map(({ FuelRate }) => ({ IsFuelRate: FuelRate ? 'True' : 'False', FuelRate })),
  }),
  claim_get_employeec_common_data: ({ person }) => ({
    Table1: [{ FirstName: person.firstName, LastName: person.lastName, MobileNo: person.mobile }],
  }),
}
