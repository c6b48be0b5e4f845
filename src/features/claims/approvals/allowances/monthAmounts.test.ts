/*
 * Checks the sums behind a month's approval without a popup: the scale switch, typed fuel, and the
 * names of the rows.
 */
import { expect, test } from 'vitest'
import { amount } from '#ui/money'
import { type DecidedRow, higherScale, namedRows, totalPayable } from './monthAmounts'

/**
 * The optional figures may be left out, as in a row that has no amount for the lower scale.
 */
const row = (id: number, claimed: number, other?: number, litres?: number, rate?: number): DecidedRow => ({
  claimSubTypeId: String(id),
  ClaimSubDesc: `Row ${id}`,
  ClaimAmount: amount(claimed),
  OtherAmount: amount(other),
  Litre: amount(litres),
  RatePerLitre: amount(rate),
  ApprovedAmount: undefined,
})

// At the lower scale 8.9 litres count as 8, and 8 × 95.5 is 764. In "amounts", row 101 has no
// other amount and adds nothing: 300 + 500 + 0 + 2000 = 2800. Without a fuel row the fuel is an
// empty string.
test.each<[string, DecidedRow[], keepsScale: boolean, fuel: string, payable: string]>([
  ['litres at the higher scale', [row(33, 955, 8, 10, 95.5)], true, '955', '955'],
  ['litres without it', [row(33, 955, 8, 10, 95.5)], false, '764', '764'],
  ['back at the higher scale, part of a litre too', [row(33, 1041, 8, 10.9, 95.5)], true, '1041', '1041'],
  ['whole litres only', [row(33, 1051, 8.9, 10.9, 95.5)], false, '764', '764'],
  ['never more fuel than was claimed', [row(33, 700, 8, 10, 95.5)], true, '700', '700'],
  [
    'amounts',
    [row(31, 450, 300), row(32, 750, 500), row(101, 400), row(33, 2500, 2000)],
    false,
    '2000',
    '2800',
  ],
  ['paise, and no fuel', [row(31, 250.5, 200.25), row(101, 399.99, 399.99)], false, '', '600.24'],
])('a switch: %s', (_, rows, keepsScale, fuel, payable) => {
  const changes = higherScale(rows, keepsScale)
  expect([changes.fuel, totalPayable(rows, changes).toString()]).toEqual([fuel, payable])
})

test('the claimed amounts stand until a change, and the handset counts after one', () => {
  const rows = [row(31, 250.5, 250.5), row(101, 400, 400), row(33, 1200, 1200)]
  expect(totalPayable(rows).toString()).toBe('1850.5')
  // Only the fuel follows the box: 250.5 + 400 + 1000.
  expect(totalPayable(rows, { keepsScale: true, fuel: '1000' }).toString()).toBe('1650.5')
})

test('the rows are the claim’s, in its order', () => {
  const subTypes = ['31', '32', '33'].map(id => ({ claimSubTypeId: id, claimSubDesc: `Type ${id}` }))
  const names = namedRows([row(33, 1), row(101, 1), row(31, 1)], subTypes).map(one => one.ClaimSubDesc)
  // Row 101 has no sub type and keeps its own description.
  expect(names).toEqual(['Type 33', 'Row 101', 'Type 31'])
})
