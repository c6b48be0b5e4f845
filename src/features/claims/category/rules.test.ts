/*
 * Checks the amount rules, the unit check and the configuration date rule with tables of input and
 * expected result, without rendering a form. The amount cases type one field at a time through
 * `afterChange`, feeding each result into the next step, since the outcome must not depend on
 * which field came last.
 */
import { expect, test } from 'vitest'
import { typed } from '#tests/typed'
import type { Voucher } from '../core/vouchers'
import { afterChange } from '../form/rules'
import { amountRules, checkFuelUnits, claimedTotal } from './amounts'
import { configDateValidation } from './dates'

/**
 * Puts each item first in turn and permutes the rest, so two items give 2 orders and three give 6.
 * A list of fewer than two items is its own only order, which ends the recursion.
 */
const orders = <T>(items: T[]): T[][] =>
  items.length < 2
    ? [items]
    : items.flatMap((item, at) => orders(items.toSpliced(at, 1)).map(rest => [item, ...rest]))

// Taxi shows the sum: 10 × 15 + 25 = 175.00. A lone "." is no number and leaves the result blank
// rather than zero, while zero units give a rate of 0.00 instead of a division by zero.
test.each<[string, string, Voucher, Voucher]>([
  ['Mobile', '1', { BillAmount: '800', OtherAmountSubs: '200' }, { ClaimAmount: '600.00' }],
  ['Outstation', '21', { FuelRate: '10', Distance: '15', OtherAmountSubs: '25' }, { ClaimAmount: '175.00' }],
  ['Outstation', '21', { FuelRate: '12.5', Distance: '3' }, { ClaimAmount: '37.50' }],
  ['Outstation', '21', { FuelRate: '.', Distance: '3', OtherAmountSubs: '25' }, { ClaimAmount: '' }],
  ['Taxi', '1', { FuelRate: '10', Distance: '15', OtherAmountSubs: '25' }, { ClaimAmount: '175.00' }],
  ['Car Fuel', '1', { BillAmount: '100', AppliedUnits: '3' }, { FuelRate: '33.33' }],
  ['Car Fuel', '1', { BillAmount: '100', AppliedUnits: '0' }, { FuelRate: '0.00' }],
  ['Car Fuel', '1', { BillAmount: '.', AppliedUnits: '3' }, { FuelRate: '' }],
])('%s, sub-type %s: %o gives %o in any order of typing', (typeName, subTypeId, typed, expected) => {
  const shows = (key: string) => key in typed || key in expected
  const setting = { typeName, subTypeId, year: 'CY', hasFuelRate: false, shows } as const
  for (const order of orders(Object.entries(typed))) {
    let values: Voucher = {}
    for (const [key, value] of order)
      values = afterChange(amountRules, { ...values, [key]: value }, [key], setting)
    expect(values).toMatchObject(expected)
  }
})

const stay = {
  AccommodationAmount: '200',
  FoodAmount: '30',
  DailyAllowancesAmount: '40',
  AlchohalicAmount: '20',
}

// Charges of 150.10 on 500 make 650.1. A blank charge or a blank claim amount gives no total at
// all, and the stay's amounts count for sub-type 19 but not for 20.
test.each<[Voucher, string | undefined]>([
  [{ AgentCharges: '150.10' }, '650.1'],
  [{ AgentCharges: '' }, undefined],
  [{ AgentCharges: '150', ClaimAmount: '' }, undefined],
  [{ ClaimSubTypeID: '19', OtherAmountAddition: '50', ...stay }, '800'],
  [{ ClaimSubTypeID: '19', OtherAmount: '50', ...stay }, '800'],
  [{ ClaimSubTypeID: '20', OtherAmountAddition: '50', ...stay }, undefined],
])('a claim of 500 with %o has the claimed total %s', (extras, total) => {
  expect(claimedTotal({ ClaimAmount: '500', ...extras })?.toString()).toBe(total)
})

test.each([
  ['8.9', '8.9'],
  ['100,125', '100.125'],
  ['1000', '1000 !'],
  ['-2', '-2 !'],
])('units typed as %s are %s', (text, value) => {
  expect(typed(checkFuelUnits, text)).toBe(value)
})

// The boundary is 30 days: 1 to 31 March is exactly 30 and passes, 1 to 30 March is 29 and is
// refused. A configuration before the invoice gives a negative difference, so it is refused too.
// An empty date or a year such as 0002 isn't judged.
test.each([
  ['2026-03-01', '2026-03-31', false],
  ['2026-03-01', '2026-03-30', true],
  ['2026-03-01', '2026-02-01', true],
  ['', '2026-03-30', false],
  ['2026-03-01', '0002-03-31', false],
])('invoiced on %s and configured on %s is refused: %s', (InvoiceDate, ConfigDate, isRefused) => {
  expect(!!configDateValidation({ InvoiceDate, ConfigDate })).toBe(isRefused)
})
