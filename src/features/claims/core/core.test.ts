/*
 * Checks the pure steps between a voucher in the form and the servers. On the way out, vouchers
 * become rows of an XML string and field keys become list flags. On the way back, stored values
 * regain the form's keys. The remaining cases cover labels, kinds of input and the first day of a
 * claim month.
 */
import { expect, test } from 'vitest'
import { readDataSet } from '#suite/claims/dataSet'
import { chosenOf } from './fieldControls'
import { type ClaimField, fieldKindOf, keyInWords } from './fields'
import { dropDownBody } from './masters'
import { storedVoucher } from './stored.server'
import { submissionDataSet, valuesFrom } from './vouchers'
import { firstOfClaimMonth } from './year'

test('writes each voucher with its own values, escaped once, and the root id', () => {
  const vouchers = [
    { ClaimDate: '2026-05-04', Remarks: ` St John's & "co" <1>`, DepartureTime: '09:15', TransactionID: '7' },
    { BillMonth: ' 5 ', Remarks: '  ', DepartureTime: '18:00' },
  ]
  // The day 2026-05-04 goes out month first, as 05/04/2026. Remarks keep their leading space, yet
  // blank ones become empty; TransactionID is left out, and BillMonth travels as ClaimMonth.
  expect(submissionDataSet(vouchers, "R'1")).toBe(
    "<NewDataset><Root ClaimDate = '05/04/2026' Remarks = ' St John&apos;s &amp; &quot;co&quot; &lt;1&gt;' " +
      "DepartureTime = '09:15'  RtId='R&apos;1'  />" +
      "<Root ClaimMonth = '5' Remarks = '' DepartureTime = '18:00'  RtId='R&apos;1'  /></NewDataset>",
  )
  expect(submissionDataSet([], 'R')).toBe('<NewDataset></NewDataset>')
})

// A lone OtherAmountSubs or OtherAmountAddition is sent as OtherAmount, an empty one as 0. With
// both present, only the subtracted one takes that name, so neither overwrites the other.
test.each([
  [{ OtherAmountSubs: '5.00' }, { OtherAmount: '5.00' }],
  [{ OtherAmountAddition: '' }, { OtherAmount: '0' }],
  [
    { OtherAmountAddition: '2.00', OtherAmountSubs: '5.00' },
    { OtherAmountAddition: '2.00', OtherAmount: '5.00' },
  ],
  [{ BillMonth: '4', ClaimMonth: '4' }, { ClaimMonth: '4' }],
])('sends %o as %o in every row', (voucher, row) => {
  const sent = { ...row, RtId: 'R' }
  expect(readDataSet(submissionDataSet([voucher, voucher], 'R'))).toEqual([sent, sent])
})

test('a stored choice is an id or a name in any case; where none is stored, a nameless one is not taken for it', () => {
  const [car, nameless] = [
    { value: 1, label: 'Car' },
    { value: 2, label: '' },
  ]
  // '2' finds the nameless choice by its id. The empty string must not be looked up among the
  // names, where it would match that empty label.
  const stored = ['1', 'CAR', '2', '', undefined]
  expect(stored.map(one => chosenOf([car!, nameless!], one))).toEqual([
    car,
    car,
    nameless,
    undefined,
    undefined,
  ])
})

test('finds a stored voucher’s values under the servers’ names', () => {
  const keys = ['BillMonth', 'OtherAmountSubs', 'OtherAmountAddition', 'Remarks', 'FromPlace']
  const fields = keys.map(key => ({ key }) as ClaimField)
  // OtherAmount fills the subtracted amount because the addition is stored under its own name;
  // "NA" and the place "0" are read as empty.
  const stored = {
    ClaimMonth: '4',
    OtherAmount: '5',
    OtherAmountAddition: '2',
    Remarks: 'NA',
    FromPlace: '0',
  }
  expect(Object.values(valuesFrom(fields, stored))).toEqual(['4', '5', '2', '', ''])
})

test.each([
  ['2', 'MH12 KT 4388', 'MH12 KT 4388'],
  ['2', '0', 'Personal Car'],
  ['1', '0', '0'],
])('a stored car of type %s with the number "%s" has "%s"', (CarType, CarNo, expected) => {
  expect(storedVoucher({ CarType, CarNo }).CarNo).toBe(expected)
})

// The count covers flags sent as 0 too. Both places share one flag, and the vendors' flag is added
// only when asked for, hence 32.
test.each([
  [['FromPlace', 'ToPlace'], ['FillCityMaster'], 31],
  [['BusinessID'], ['FillBusinessMaster', 'FillCurrancyMaster'], 31],
  [['ChildNameEducation', 'AssetType'], ['FillAssetType', 'FillRelationType'], 31],
  [['HrlpvVendorName'], ['FillHrlpvVendorName'], 32],
  [['TravelMode', 'BillNo'], [], 31],
])('asks for the lists of %o with %o', (keys, on, count) => {
  const body = dropDownBody({ ClaimTypeID: '1', ClaimSubTypeID: '2' }, keys)
  const flags = Object.entries(body).filter(([name]) => name.startsWith('Fill'))
  expect(flags).toHaveLength(count)
  expect(flags.flatMap(([name, value]) => (value === '1' ? name : [])).sort()).toEqual(on)
})

test.each([
  ['TotalGSTBillAmount', 'Bill amount with GST', 'amount'],
  ['OtherGSTAmount', 'Other GST amount', 'amount'],
  ['DateOfBirth', 'Date of birth', 'date'],
  ['CurrencyID', 'Currency', 'list'],
  ['ArrivalTime', 'Arrival time', 'time'],
  ['VendorName', 'Vendor name', 'text'],
])('shows %s as "%s", entered as %s', (key, label, kind) => {
  expect([keyInWords(key), fieldKindOf(key)]).toEqual([label, kind])
})

// The year runs from April to March: in January 2027, CY still began in April 2026, so its
// December lies in 2026.
test.each([
  [12, 'CY', '2027-01-15', '2026-12-01'],
  [4, 'CY', '2027-01-15', '2026-04-01'],
  [3, 'CY', '2026-12-26', '2027-03-01'],
  [3, 'LY', '2026-12-26', '2026-03-01'],
] as const)('month %i of %s begins, seen from %s, on %s', (month, year, today, first) => {
  expect(firstOfClaimMonth(month, year, today)).toBe(first)
})
