/*
 * Checks the rules of the entertainment form as plain functions: the order of months, the filter
 * for remarks, the rounding of amounts and the faults of the fields.
 */
import { expect, test } from 'vitest'
import { typed } from '#tests/typed'
import { bankField } from '../../bank/fields'
import { faultsIn } from '../../form/checks'
import { checkRemarksCharCount, convertToFloat, firstInTurn, validatesInputes } from './rules'

test('a month waits for the open ones before it', () => {
  // Month 6 is closed. So 6 goes back over 5 to 4, while 7 finds no open month before it and
  // stands for itself, as does 9, which has no 8.
  const months = [4, 5, 6, 7, 9].map(ID => ({ ID, IsApplicable: ID !== 6 }))
  expect(months.map(month => firstInTurn(month, months).ID)).toEqual([4, 4, 4, 7, 9])
})

test('a remark keeps its allowed characters, and may have 300', () => {
  // The forbidden signs are taken out before the length is measured: 602 characters lose their 301
  // '#', and the 301 left are still one too many.
  expect(checkRemarksCharCount(`<b>#1</b> "Tea" & 5% (x)`, '')).toBe(`b1/b "Tea" & 5% x`)
  expect(typed(checkRemarksCharCount, '#a'.repeat(301))).toBe(`${'a'.repeat(301)} !`)
})

test('an amount that is left has two decimals', () => {
  // 0.49 rounds to 0 and becomes none, while 0.5 rounds up to 1 and is kept as 0.50, not as 1.00.
  expect(['0.49', '0.5', '12.5', '', '.'].map(convertToFloat)).toEqual([
    '0.00',
    '0.50',
    '12.50',
    '0.00',
    '0.00',
  ])
})

test.each([
  [{ BillAmount: '', ClaimAmount: '' }, 'Bill amount cannot be zero!'],
  [{ BillAmount: '.' }, 'Please provide valid bill amount.'],
  [{ ExcessAmount: '', OtherAmount: '' }, expect.stringMatching(/^Please enter value either/)],
  [{ ExcessAmount: '' }, undefined],
  [{ BillAmount: '5', ClaimAmount: '0.00' }, 'Claim amount cannot be zero!'],
])('the fields %j', (values, fault) => {
  const shown = { isMandatory: false, isEditable: true, order: 0, subTypeId: '' }
  // The shown fields are the keys of each case. That is why an empty ExcessAmount is a fault
  // beside OtherAmount and none alone.
  const fields = Object.keys(values).map(key => ({ ...bankField(key), ...shown }))
  expect(Object.values(faultsIn(validatesInputes, { fields, values }))[0]).toEqual(fault)
})
