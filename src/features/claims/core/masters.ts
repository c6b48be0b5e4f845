import { loginFields } from '#base/identity'
import type { Asked } from '#server/servers'
import type { TypeAndSubType } from './request'

/** Whose lists are asked for. */
export interface ClaimListQuestion extends TypeAndSubType {
  /** The number of the employee's travel rules; asked for only where a list depends on it. */
  travelRules: () => Promise<number>
}

/** The request of a single list, and the columns of its rows. */
export interface SingleMaster {
  key: string
  id: string
  label: string
  table?: 'Table4'
  body?: (question: ClaimListQuestion) => object | Promise<object>
  /** Where code 0 is a refusal to be told, and not an empty list. */
  asked?: Asked
  /** Its rows count whatever code comes with them. */
  holdsAtAnyCode?: boolean
}

interface Master {
  /** Ask for the list in the combined request; the first one names its rows. */
  flags?: string[]
  /** The name of its rows, where they come along with another list's. */
  rows?: string
  single?: SingleMaster
  /** What stands first and chooses nothing, where that isn't "Select". */
  first?: string
}

const ofSubType = ({ ClaimSubTypeID, ClaimTypeID }: TypeAndSubType) => ({ ClaimSubTypeID, ClaimTypeID })

const cities: Master = {
  flags: ['FillCityMaster'],
  single: { key: 'claim__city_master', id: 'TRAVELCITYID', label: 'TRAVELCITYDESC', holdsAtAnyCode: true },
}

/** Fields whose flag is "Fill" and their own name. */
const namesakes = [
  'MaritalStatus',
  'RelationType',
  'CarType',
  'TreatmentDetails',
  'HSNCodeSACCode',
  'TravelWBS',
  'TravelBusinessArea',
  'TravelCostCenter',
  'StateOfEmployer',
  'ActionType',
  'ATTRONE',
  'ATTRTWO',
  'ATTRTHREE',
  'ATTRFOUR',
  'ATTRFIVE',
  'Qualification',
  'HrlpvVendorName',
]

/** Where the choices of each list come from, by the field's key. */
export const claimMasters: Record<string, Master | undefined> = {
  ...Object.fromEntries(namesakes.map(key => [key, { flags: [`Fill${key}`] }])),
  ServiceProvider: { flags: ['FillServiceProviderMaster'] },
  PaymentModeID: { flags: ['FillPaymentModeMaster'] },
  ExpenceTypeID: { flags: ['FillExpenceTypeMaster'] },
  ChargingEntityID: { flags: ['FillChargingEntityMaster'] },
  Project: { flags: ['FillProjectMaster'] },
  CurrencyID: { flags: ['FillCurrancyMaster'] },
  Bank: { flags: ['FillBankMaster'] },
  BusinessID: { flags: ['FillBusinessMaster', 'FillCurrancyMaster'] },
  CarNo: { flags: ['FillCarType'], rows: 'CarNo' },
  AssetType: {
    flags: ['FillAssetType'],
    single: {
      key: 'claim_get_asset_type',
      id: 'AssetTypeID',
      label: 'AssetType',
      body: question => ({ ClaimID: '0', ...ofSubType(question), ...loginFields() }),
      asked: { loader: false },
    },
  },
  FromPlace: cities,
  ToPlace: cities,
  AccommodationType: {
    flags: ['FillAccommodationType'],
    single: { key: 'claim_get_accommodation_type', id: 'ArrangementTypeID', label: 'ArrangementTypeDesc' },
  },
  TravelPurpose: {
    flags: ['FillTravelPurposeMaster'],
    single: {
      key: 'claim_travel_purpose',
      id: 'TRAVELPURPOSEID',
      label: 'TRAVELPURPOSEDESC',
      holdsAtAnyCode: true,
    },
  },
  CityCategory: {
    flags: ['FillCityCategoryMaster'],
    single: {
      key: 'claim_city_category_master',
      id: 'CityCategoryID',
      label: 'CityCategoryDesc',
      holdsAtAnyCode: true,
    },
  },
  PaymentSource: {
    flags: ['FillPaymentSourceMaster'],
    single: {
      key: 'claim_payment_source_master',
      id: 'PaymentSourceID',
      label: 'PaymentSourceDesc',
      holdsAtAnyCode: true,
    },
  },
  PaymentId: {
    flags: ['FillPaymentIdMaster'],
    single: {
      key: 'getCurrencyAndPaymentMode',
      table: 'Table4',
      id: 'PaymentID',
      label: 'Payment',
      body: ofSubType,
    },
  },
  StateOfVendor: {
    single: { key: 'claimStateList', id: 'STATEID', label: 'DESCRIPTION', body: ofSubType },
    first: 'Select State',
  },
  TravelMode: {
    single: {
      key: 'claim_travel_mode_master',
      id: 'TravelModeID',
      label: 'TravelModeDesc',
      holdsAtAnyCode: true,
      body: async question => ({ ...ofSubType(question), CombinationID: await question.travelRules() }),
    },
  },
}

/** The lists that every form with single requests asks for one by one. */
export const travelLists = [
  'AccommodationType',
  'TravelPurpose',
  'FromPlace',
  'ToPlace',
  'CityCategory',
  'PaymentSource',
]

const flagsOf = (key: string) =>
  key === 'ChildNameEducation' ? ['FillRelationType'] : (claimMasters[key]?.flags ?? [])

/** The vendors' flag is the only one that is left out while it is off. */
const usualFlags = Object.keys(claimMasters)
  .filter(key => key !== 'HrlpvVendorName')
  .flatMap(flagsOf)

/** The combined request's body for the lists of these fields. */
export const dropDownBody = (question: TypeAndSubType, keys: string[]) => ({
  ...ofSubType(question),
  ...Object.fromEntries(usualFlags.map(flag => [flag, '0'])),
  ...Object.fromEntries(keys.flatMap(flagsOf).map(flag => [flag, '1'])),
  ...loginFields(),
})
