/*
 * Checks how amounts are shown, read and summed: tables of values run through `money` and
 * `getAmountInrFraction`, then `amount` and `typedAmount` meet texts that hold no number, and
 * `sum` has to stay exact.
 */
import { expect, test } from 'vitest'
import { amount, getAmountInrFraction, money, sum, typedAmount } from './money'

// 1.005 as a binary number lies just below its name, yet rounds up, as Big reads its digits.
// -0.001 becomes zero before its sign is looked at, so no minus is left.
test.each([
  [104860, '₹1,04,860', '₹1,04,860.00'],
  [' 1,04,860.5 ', '₹1,04,860.50', '₹1,04,860.50'],
  [1.005, '₹1.01', '₹1.01'],
  ['.5', '₹0.50', '₹0.50'],
  ['12.', '₹12', '₹12.00'],
  [0, '₹0', '₹0.00'],
  [-0.001, '₹0', '₹0.00'],
  ['-250', '-₹250', '-₹250.00'],
  ['9007199254740993.25', '₹9,00,71,99,25,47,40,993.25', '₹9,00,71,99,25,47,40,993.25'],
  [null, '', ''],
  ['N/A', '', ''],
])('%j is shown as %j, and with its fraction as %j', (value, short, full) => {
  expect([money(value), getAmountInrFraction(value)]).toEqual([short, full])
})

test.each([
  [{ sign: 'KD', decimals: 3 }, '1234567.891', 'KD\u00a01,234,567.891'],
  [{ sign: 'KD', decimals: 3 }, '12.5', 'KD\u00a012.500'],
  [{ sign: 'AED', decimals: 2 }, '-70000.00', '-AED\u00a070,000'],
  [{ sign: '$', decimals: 2 }, 68736, '$68,736'],
  [{ sign: '¥', decimals: 0 }, '1200.5', '¥1,201'],
  // The marks keep an Arabic sign on the left of its figure.
  [{ sign: 'د.ك', decimals: 3 }, 5, '\u200eد.ك\u200e\u00a05'],
])('in %j %j is %j', (currency, value, shown) => expect(money(value, currency)).toBe(shown))

test('what is no amount is never read as one', () => {
  // "1,5" fails because the last group after a comma needs three digits.
  const values = [undefined, '', ' ', '.', '1.2.3', '1,5', '1e3', '12 km', Number.NaN, true, [], {}]
  expect(values.map(amount)).toEqual(values.map(() => undefined))
  expect([' ', '1.2.3', '0'].map(text => String(typedAmount(text)))).toEqual(['empty', 'invalid', '0'])
})

test('sums are exact, and pass over what is missing', () => {
  expect(String(sum([0.1, '0.2', null, '', amount('1.1')!.times(3)]))).toBe('3.6')
})
