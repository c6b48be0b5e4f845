/*
 * Holds the bank's own choices for services, products, GST numbers and countries, and turns the
 * ids stored in a voucher line into readable names. `namesOf` looks a line's fields up in the
 * table that `byField` builds from these lists and the shared master lists.
 */
import { getShortMonthName } from '#base/dates'
import { byFare, masterLists, states, travelClasses, travelModes } from '../masters'
import type { Line } from '../store'

/**
 * Vouchers store the id, while products and claim types refer to a service by its name, so a
 * changed name must be changed in those places too.
 */
export const services = [
  { id: 1, name: 'Mobile' },
  { id: 2, name: 'Tablet' },
  { id: 3, name: 'Laptop' },
]

/** Only those of priority 1 can be claimed. */
export const products = [
  { id: 11, name: 'Mobile handset', service: 'Mobile', priority: 1 },
  { id: 12, name: 'Charger', service: 'Mobile', priority: 1 },
  { id: 13, name: 'Earphones', service: 'Mobile', priority: 1 },
  { id: 14, name: 'Smart watch', service: 'Mobile', priority: 2 },
  { id: 21, name: 'Tablet computer', service: 'Tablet', priority: 1 },
  { id: 22, name: 'Stylus', service: 'Tablet', priority: 1 },
  { id: 31, name: 'Laptop computer', service: 'Laptop', priority: 1 },
  { id: 32, name: 'Laptop bag', service: 'Laptop', priority: 1 },
]

export const companyGstins = [
  { gstin: '27AAACA1234B1Z5', description: 'Maharashtra, 27AAACA1234B1Z5' },
  { gstin: '24AAACA1234B1ZB', description: 'Gujarat, 24AAACA1234B1ZB' },
]

/** Bhutan's currency has not been set up. */
export const countries = [
  {
    id: 1,
    name: 'United States',
    currency: { foreignCurrencyID: 2, conversionRate: 83.25, roundDecimal: 2 },
  },
  { id: 2, name: 'Japan', currency: { foreignCurrencyID: 3, conversionRate: 0.56, roundDecimal: 0 } },
  { id: 3, name: 'Bhutan' },
]

/**
 * A key must be the exact field name in the line, and its list must have `id` and `name`. Travel
 * modes use other key names, so they are reshaped here.
 */
const byField = (): Record<string, { id: number; name: string }[]> => ({
  ServiceName: services,
  NameOfItem: products,
  ForeignCountry: countries,
  CurrencyID: masterLists.FillCurrancyMaster,
  RelationType: masterLists.FillRelationType,
  ServiceProvider: masterLists.FillServiceProviderMaster,
  FromPlace: masterLists.FillCityMaster,
  ToPlace: masterLists.FillCityMaster,
  PaymentId: masterLists.FillPaymentIdMaster,
  PaymentSource: masterLists.FillPaymentSourceMaster,
  AccommodationType: masterLists.FillAccommodationType,
  CityCategory: masterLists.FillCityCategoryMaster,
  CarType: masterLists.FillCarType,
  ExpenceTypeID: masterLists.FillExpenceTypeMaster,
  Project: masterLists.FillProjectMaster,
  StateOfVendor: states,
  TravelPurpose: masterLists.FillTravelPurposeMaster,
  TravelClass: travelClasses,
  TravelMode: [...travelModes, ...byFare].map(mode => ({ id: mode.TravelModeID, name: mode.TravelModeDesc })),
})

/** The names of a line's choices, each under its field's name and "Desc". */
export function namesOf(line: Line): Line {
  // Ids are stored as text, so ServiceName '3' gives ServiceNameDesc 'Laptop'. A missing field
  // becomes NaN, which equals no id, and adds nothing.
  const names = Object.entries(byField()).flatMap(([key, list]) =>
    list.filter(({ id }) => id === Number(line[key])).map(({ name }) => [`${key}Desc`, name]),
  )
  // A missing month gives NaN, and that leaves out `ClaimMonthDesc`.
  const month = Number(line.ClaimMonth)
  return { ...Object.fromEntries(names), ...(month && { ClaimMonthDesc: getShortMonthName(month) }) }
}
