/*
 * Checks the rules for the address and the cover, and the record made from both, by calling the
 * functions directly with no view or server. The tables of faults start from a valid entry, change
 * a few fields in each row, and name the faults expected in the order in which they are reported.
 */
import { expect, test } from 'vitest'
import type { Faults } from '#ui/form'
import { addressFaults, type PolicyAddress } from './address'
import { coverFaults, noCover, type Offers, type PolicyCover } from './cover'
import { enrolmentRecord } from './record'

/**
 * A rule that passes may leave its key behind with a false value, so keys are kept by their fault.
 */
const wrong = (faults: Faults<object>) => Object.keys(faults).filter(name => faults[name])

const entry = { value: '1', label: 'One' }
const address = {
  addressLine: '7 Road',
  country: entry,
  state: entry,
  city: entry,
  pinCode: '411005',
  alternateNo: '',
}

// The limits are inclusive: 1000 letters pass and 1001 fail. A PIN code of five digits and a
// mobile number of eleven are faults, and a lone space counts as no address.
test.each<[Partial<PolicyAddress>, string[]]>([
  [{ addressLine: 'a'.repeat(1000), alternateNo: '9822011002' }, []],
  [{ addressLine: 'a'.repeat(1001) }, ['addressLine']],
  [{ addressLine: ' ', state: undefined, city: undefined }, ['addressLine', 'state', 'city']],
  [{ pinCode: '41100', alternateNo: '98220110022' }, ['pinCode', 'alternateNo']],
])('the faults of an address, case %#', (change, names) => {
  expect(wrong(addressFaults({ ...address, ...change }))).toEqual(names)
})

const offers: Offers = {
  calendars: [{ calenderId: 26, calenderDescription: '2026-2027' }],
  dependants: ['12', '15'].map(familyId => ({ familyId, name: '', relation: '' })),
  vendors: [],
  categories: [],
}
/**
 * 99 is not on offer and 15 stands before 12, which puts both the filtering and the ordering to
 * the test.
 */
const cover = { ...noCover, familyIds: ['15', '99', '12'], nomineeName: 'Sudha', nomineeRelationship: 'Wife' }

// An empty list of vendors asks for nothing, while an undefined one is a fault of the lists
// themselves.
test.each<[Partial<PolicyCover>, Offers, string[]]>([
  [{}, {}, []],
  [{ familyIds: ['99'], nomineeName: ' ' }, {}, ['familyIds', 'nomineeName']],
  [{}, { calendars: [] }, ['calenderId']],
  [{ vendorId: '7' }, { vendors: [entry], categories: [entry] }, ['vendorId', 'categoryId']],
  [{}, { vendors: undefined }, ['offers']],
  [{ currentlyEmployed: true }, {}, ['nameOfEmployerSelf', 'benefitsAvailableSelf']],
  [{ spouseEmployed: true, nameOfEmployerSpouse: 'College' }, {}, ['benefitsAvailableSpouse']],
])('the faults of %j with the lists %j', (change, lists, names) => {
  expect(wrong(coverFaults({ ...cover, ...change }, { ...offers, ...lists }))).toEqual(names)
})

test('the record names only what is on offer, the family in the order of its list', () => {
  // The year 25 is not on offer, so the single open year, 26, takes its place.
  const record = enrolmentRecord(
    { policyId: 12 },
    address,
    { ...cover, calenderId: '25', vendorId: '7' },
    offers,
  )
  expect(record).toMatchObject({ calenderId: 26, familyIds: '12,15', vendorId: undefined })
})
