/*
 * Checks the approver's figures at their edges: exactly the bill, just below and just above it,
 * and advances smaller and larger than the approved total.
 */
import { expect, test } from 'vitest'
import { sum } from '#ui/money'
import { sanctionFigures, validateApproveAmount } from './sanction'

/**
 * The JSON round trip turns amounts into strings, so they can be compared with plain values.
 */
const plain = (figures: object) => JSON.parse(JSON.stringify(figures))

// 500.01 is above the bill, so it counts as 0, which is below 500 and calls for a remark.
test.each([
  ['500', '', { approved: '500', isAboveBill: false, needsRemark: false }],
  ['499.99', '', { approved: '499.99', isAboveBill: false, needsRemark: true }],
  ['', 'No bill', { approved: '0', isAboveBill: false, needsRemark: false }],
  ['500.01', '', { approved: '0', isAboveBill: true, needsRemark: true }],
])('"%s" of a bill of 500, with the remark "%s"', (entered, remark, expected) => {
  expect(plain(validateApproveAmount(entered, sum([500]), remark))).toEqual(expected)
})

// 100.1 and 200.2 make 300.3; less an advance of 400 that is -99.7, or 0 when stopping at zero.
// Rows name only the figures they are about.
test.each([
  [
    '',
    false,
    { advanceAmountTaken: false, payable: '300.3', creditedToSalary: '300.3', creditedToCharges: '0' },
  ],
  [
    '100',
    false,
    { advanceAmountTaken: true, payable: '200.3', creditedToSalary: '0', creditedToCharges: '300.3' },
  ],
  ['400', false, { payable: '-99.7' }],
  ['400', true, { payable: '0' }],
])('an advance of "%s", stopping at zero: %s', (advance, stopsAtZero, expected) => {
  expect(plain(sanctionFigures(['100.1', '200.2'], advance, { stopsAtZero }))).toMatchObject(expected)
})
