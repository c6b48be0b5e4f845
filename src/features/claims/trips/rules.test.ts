/*
 * Pins down the price estimate and the faults of a fare, with the edge cases of both.
 */
import { expect, test } from 'vitest'
import { amount } from '#ui/money'
import { estimatedPrice, fareFault } from './rules'

// Prices are rounded to whole rupees: 12.5 × 5 is 62.5 and gives 63, and 850 m count as 0.85 km,
// so 10.2 gives 10.
test.each([
  ['1,234.5 km', 8, '9876'],
  ['12.5 km', 5, '63'],
  ['850 m', 12, '10'],
  ['', 12, undefined],
  ['12.5 km', undefined, undefined],
])('%s at a rate of %s costs %s', (distance, rate, price) => {
  expect(estimatedPrice(distance, amount(rate))?.toString()).toBe(price)
})

// A fare equal to the balance passes, and without a balance there is no upper limit here.
test.each([
  ['', 100, 'Please enter actual fare amount.'],
  ['0.00', 100, 'Actual fare should be greater than 0.'],
  ['100.01', 100, 'Claim amount should be less or equal to your claim balance eligibility 100 Rs.'],
  ['100', 100, undefined],
  ['9999', undefined, undefined],
])('a fare of "%s" with a balance of %s: %s', (fare, balance, fault) => {
  expect(fareFault(fare, amount(balance))).toBe(fault)
})
