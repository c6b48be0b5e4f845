/*
 * Checks the claim form's rules with worked figures. One table types a voucher's fields one after
 * another through `afterChange`, each step building on the values of the last. The others call
 * `normalised`, `excessOf`, `faultsIn` and `locksCarSubType` directly and compare what comes back,
 * with no state shared between the cases but the constant `rules` and `good`.
 */
import { expect, test } from 'vitest'
import { amount } from '#ui/money'
import { type ClaimField, keyInWords } from '../core/fields'
import type { ClaimType } from '../core/types.server'
import type { Voucher } from '../core/vouchers'
import { faultsIn, standardChecks } from './checks'
import {
  afterChange,
  claimFollowsBill,
  excessOf,
  gstTotal,
  mobileSubtraction,
  normalised,
  ratePerUnit,
  rateTimesDistance,
} from './rules'
import { locksCarSubType } from './variants'

/**
 * The order counts, as a later rule overwrites an earlier one's claim amount. `claimFollowsBill`
 * first copies 800, then `mobileSubtraction` makes it 600.00; the other way round, 800 would
 * stand. `ratePerUnit` comes last because it divides the claim amount that the others have given.
 */
const rules = [rateTimesDistance, claimFollowsBill, mobileSubtraction, gstTotal, ratePerUnit]

test.each<[string, Voucher, Voucher]>([
  ['Conveyance', { FuelRate: '0.335', Distance: '3' }, { BillAmount: '1.01', ClaimAmount: '1.01' }],
  ['Conveyance', { FuelRate: '12', Distance: '' }, { ClaimAmount: '0.00' }],
  [
    'Hotel',
    { BillAmount: '100', SGST: '9', CGST: '9' },
    { ClaimAmount: '118.00', TotalGSTBillAmount: '118.00' },
  ],
  ['Hotel', { BillAmount: '', SGST: '' }, { ClaimAmount: '', TotalGSTBillAmount: '' }],
  ['Mobile', { BillAmount: '800', OtherAmountSubs: '200' }, { ClaimAmount: '600.00' }],
  ['Books', { BillAmount: '800', OtherAmountSubs: '200' }, { ClaimAmount: '800' }],
  ['Car Fuel', { FuelRate: '', BillAmount: '600', AppliedUnits: '8' }, { FuelRate: '75.00' }],
  ['Car Fuel', { FuelRate: '', BillAmount: '600', AppliedUnits: '0' }, { FuelRate: '0.00' }],
])('%s: %o gives %o in either order of typing', (typeName, typed, expected) => {
  // A field counts as shown just where the row names it, even with an empty value. That decides
  // which rules apply: without Distance, for instance, `rateTimesDistance` stays out.
  const setting = { typeName, year: 'CY', hasFuelRate: true, shows: (key: string) => key in typed } as const
  // An empty FuelRate is shown but not typed, so that `ratePerUnit` can fill it: 600 / 8 gives
  // 75.00, and zero units give 0.00 instead of a division by zero.
  const entries = Object.entries(typed).filter(([key, value]) => value || key !== 'FuelRate')
  for (const order of [entries, entries.toReversed()]) {
    let values: Voucher = {}
    // Only the key just typed is passed as changed. With the units typed first, the rate is 0.00
    // until the bill arrives; the bill then changes the claim amount, and that sets off
    // `ratePerUnit`.
    for (const [key, value] of order) values = afterChange(rules, { ...values, [key]: value }, [key], setting)
    expect(values).toMatchObject(expected)
  }
})

// Text with a digit that is no amount, or with too many decimals, stays for the check to name. A
// lone "." has no digit, so whole rupees turn it into 0.00.
test.each([
  ['99.6', false, '99.60'],
  ['', false, ''],
  ['500-', false, '500-'],
  ['99.5', true, '100.00'],
  ['-4', true, '0.00'],
  ['.', true, '0.00'],
  ['200..4', true, '200..4'],
  ['5000.004500', true, '5000.004500'],
  ['1.500', false, '1.500'],
  ['1.500', true, '1.500'],
])('leaves "%s" (whole rupees: %s) as "%s"', (typed, isWhole, shown) => {
  expect(normalised(typed, { isWhole })).toBe(shown)
})

// Excesses already given to earlier vouchers are taken off: 1300 + 50 - 1000 - 300 leaves 50.00.
// Whole rupees round down before comparing, so 1000.75 goes nowhere beyond 1,000.
test.each([
  ['700', [{ ClaimAmount: '600' }], false, '300.00'],
  ['400', [{ ClaimAmount: '600' }], false, '0.00'],
  ['50', [{ ClaimAmount: '1300', ExcessAmount: '300' }], false, '50.00'],
  ['1000.75', [], false, '0.75'],
  ['1000.75', [], true, '0.00'],
])('%s after %o (whole rupees: %s) is %s beyond 1,000', (ClaimAmount, earlier, isWhole, excess) => {
  expect(excessOf({ ClaimAmount }, earlier, amount(1000)!, { isWhole })).toBe(excess)
})

/**
 * Passes every check as it stands, so a row's fault comes from its own changes.
 */
const good = {
  FilePath: 'a.pdf',
  ClaimDate: '2026-05-04',
  BillAmount: '400',
  ClaimAmount: '400',
  BillNo: 'B1',
}

test.each<[Voucher, string | undefined]>([
  [{}, undefined],
  [{ FilePath: '', ClaimDate: '' }, 'Attachment is mandatory.'],
  [{ ClaimDate: '', BillAmount: '' }, 'Please choose claim date.'],
  [{ BillAmount: '0.004' }, 'Bill amount cannot be zero!'],
  [{ BillAmount: '-5' }, 'Bill amount should be greater than 0.'],
  [{ BillAmount: '' }, 'Please provide valid bill amount.'],
  [{ ClaimAmount: '500' }, 'Claim amount can not be greater than Bill amount!'],
  [{ ClaimAmount: '472', TotalGSTBillAmount: '472' }, undefined],
  [{ ClaimAmount: '473', TotalGSTBillAmount: '472' }, 'Claim amount can not be greater than Bill amount!'],
  [{ ClaimAmount: '436', SGST: '18', CGST: '18' }, undefined],
  [{ ClaimAmount: '437', SGST: '18', CGST: '18' }, 'Claim amount can not be greater than Bill amount!'],
  [{ ClaimAmount: '', BillNo: '' }, 'Please provide claim amount.'],
  [{ ClaimAmount: '0' }, 'Claim amount cannot be zero!'],
  [{ ClaimAmount: '-1' }, 'Claim amount should be greater than 0.'],
  [{ ClaimAmount: '.' }, 'Please provide valid claim amount.'],
  [{ BillNo: ' ' }, 'Bill number is mandatory.'],
  [{ ClaimDate: '2026-03-31' }, 'The earliest date is 1\u00a0Apr\u00a02026.'],
  [{ ClaimDate: '2026-12-01' }, 'The latest date is 30\u00a0Nov\u00a02026.'],
  [{ FromDate: '2026-05-04', ToDate: '2026-05-03' }, 'To date cannot be before from date.'],
  [{ InvoiceDate: '2026-05-04', ConfigDate: '2026-05-04' }, undefined],
  [
    { InvoiceDate: '2026-05-04', ConfigDate: '2026-05-03' },
    'Invoice Date Cannot be Greater than Config Date !',
  ],
])('a voucher with %o: %s', (changes, fault) => {
  const values = { ...good, ...changes }
  // Each value gets a mandatory field, so a row that adds SGST also has it shown, and the claim
  // may then reach 400 + 18 + 18 = 436.
  const fields = Object.keys(values).map(
    key => ({ key, label: keyInWords(key), isMandatory: true, isEditable: true }) as ClaimField,
  )
  const period = { startdate: '2026-04-01', enddate: '2026-11-30' }
  // Only the first fault is compared, so rows with two faults also pin down which comes first.
  // Without faults this is undefined.
  expect(Object.values(faultsIn(standardChecks, { fields, values, period }))[0]).toBe(fault)
})

// Company and claim type must both match, whatever their case.
test.each([
  ['QuentaBank', 'CAR FUEL', true],
  ['quentabankqa', 'Car Maintenance', true],
  ['quentabank', 'Books', false],
  ['NEXT', 'Car Fuel', false],
])('%s locks the sub-type of %s: %s', (company, claimDesc, isLocked) => {
  expect(locksCarSubType({ claimDesc } as ClaimType, company)).toBe(isLocked)
})
