/*
 * Pins the arithmetic of claims by worked totals: the lines of a month, the check of a typed fuel
 * rate, the ticking of leave travel blocks and the split into exempt and taxable parts. Amounts
 * are compared as strings, so the rounding is tested along with the sum.
 */
import { expect, test } from 'vitest'
import { typed } from '#tests/typed'
import { amount, sum } from '#ui/money'
import { selectedAmount, splitOf, tickedAfter } from './leaveTravelAmounts'
import { calculateTotal, linesOf, type MonthlyEntered, ratePerLiterValidate, type Situation } from './lines'

const row = (ClaimSubTypeID: string, eligible: number, ClaimSubCode = '', IsView = true) => ({
  ClaimSubTypeID,
  ClaimSubCode,
  ClaimSubDesc: '',
  IsView,
  BalanceEligibility: amount(eligible),
})

/**
 * Row 33 holds litres, not rupees, when there is a fuel rate. Row 7 is not in view, and its 90
 * enters no total although it is ticked by default.
 */
const rows = [
  row('31', 300),
  row('32', 500),
  row('33', 12.5),
  row('101', 400, 'Mobile3in1'),
  row('7', 90, '', false),
]

// With everything ticked, 12.5 litres become 13, and 13 × 95.41 = 1240.33 counts as 1240; with
// 300, 500 and 400 that makes 2440. Unrounded litres give 12.5 × 95.41 = 1192.625, hence 1193.
test.each<[string, Partial<MonthlyEntered>, Partial<Situation>, string]>([
  ['all, with the litres rounded before the rate', {}, {}, '2440'],
  ['litres as they stand in the 5-in-1 claim', { ticked: ['33'] }, { countsWholeLitres: false }, '1193'],
  ['only what is ticked', { ticked: ['31', '101'] }, {}, '700'],
  ['paise as they are typed', { ticked: ['31'], typed: { 31: '250.50' } }, {}, '250.5'],
  [
    'the same litres and rate alike, when they are typed',
    { ticked: ['33'], litres: '12.5', rate: '95.41' },
    {},
    '1240',
  ],
  ['fewer litres', { ticked: ['33'], litres: '10' }, {}, '954'],
  ['nothing for a rate below 1', { ticked: ['33'], litres: '10' }, { fuelRate: amount(0.5) }, '0'],
  ['a rounded amount without a vehicle', { ticked: ['33'] }, { fuelRate: undefined }, '13'],
  ['no mobile at a higher scale', {}, { isAtHigherScale: true }, '2040'],
  ['no conveyance in a month of leave', {}, { isWhollyOnLeave: true }, '1200'],
])('the total counts %s', (_, entered, situation, total) => {
  const lines = linesOf(
    rows,
    { ticked: ['31', '32', '33', '101', '7'], typed: {}, ...entered },
    {
      fuelRate: amount(95.41),
      isAtHigherScale: false,
      isWhollyOnLeave: false,
      countsWholeLitres: true,
      ...situation,
    },
  )
  expect(calculateTotal(lines).toString()).toBe(total)
})

test.each([
  ['0.5', '0.5 !'],
  ['1234', '1234 !'],
  ['12.345', '12.345 !'],
  ['999.99', '999.99'],
])('the rate %s is taken as "%s"', (text, value) => {
  expect(typed(ratePerLiterValidate, text)).toBe(value)
})

// Ticking block 2 takes in blocks 0 to 2: 1500.75 + 2000, with nothing for the blank one, counts
// as 3500. Unticking block 1 leaves only block 0.
test('blocks are ticked in their order, and count whole rupees', () => {
  const blocks = [1500.75, 2000, undefined, 900].map(one => ({ EligibilityAmt: amount(one) }))
  expect(selectedAmount(blocks, tickedAfter(2, true)).toString()).toBe('3500')
  expect(selectedAmount(blocks, tickedAfter(1, false)).toString()).toBe('1500')
})

test.each([
  [undefined, false, '3000', '0'],
  ['-5', false, '3000', '0'],
  ['3500', false, '3000', '0'],
  ['1000.9', false, '1000', '2000'],
  ['abc', false, '0', '3000'],
  ['1000', true, '0', '3000'],
])('of 3000, "%s" exempt, taxed: %s', (typed, isTaxed, exempt, taxable) => {
  // The order of the values matters: splitOf has to give the exempt part before the taxable one.
  expect(Object.values(splitOf(sum([3000]), isTaxed, typed)).map(String)).toEqual([exempt, taxable])
})
