/*
 * Pins the rules for medical fields, days and the voucher data set with small tables of input and
 * expected output. The functions are called directly, without a view or a server.
 */
import { expect, test } from 'vitest'
import { typed } from '#tests/typed'
import type { FieldKind } from '../../core/fields'
import { daysInHospital, treatmentBounds } from './treatment'
import { doctorsName, medicalTyping } from './typing'
import { medicalDataSet } from './vouchers'

const officers = 'MedicalReimbursement'
const clerical = 'MedicalReimbursementClerical'

// The last two columns are the text typed and what comes back: the same text followed by an
// exclamation mark, or nothing, as for 0 in OtherAmount. The claim code matters for billMemoNo,
// which has a filter of its own for officers and the plain text one for the clerical code.
test.each<[string, FieldKind, string, string, string]>([
  ['BillAmount', 'amount', officers, '12345678', '12345678 !'],
  ['BillAmount', 'amount', officers, '123.456', '123.456 !'],
  ['ClaimAmount', 'amount', officers, '1.2.3', '1.2.3 !'],
  ['TotalSpecsCost', 'amount', officers, '0.5', '0.5 !'],
  ['OtherAmount', 'amount', officers, '0', ''],
  ['billMemoNo', 'text', officers, '#12/A', '#12/A !'],
  ['billMemoNo', 'text', officers, '/12', ''],
  ['billMemoNo', 'text', officers, '12345678901234567', '12345678901234567 !'],
  ['billMemoNo', 'text', clerical, 'A-12/3', 'A-12/3 !'],
  ['nameOfSubDoctor', 'text', officers, 'Dr. (ENT)', 'Dr. (ENT) !'],
])('%s (%s) of %s takes %s as %s', (key, kind, claimCode, text, kept) => {
  expect(typed(medicalTyping({ key, kind }, claimCode)!, text)).toBe(kept)
})

// The same text is marked in the table above for nameOfSubDoctor, whose filter has no points or
// brackets.
test("a doctor's name keeps its points and brackets", () => {
  expect(typed(doctorsName, 'Dr. (ENT)')).toBe('Dr. (ENT)')
})

// The first and last day both count: from the 1st to the 3rd is 2 apart, plus 1 makes 3. Reversed
// days come to -1, which is not above 0 and so gives undefined.
test.each([
  ['2024-03-01', '2024-03-03', 3],
  ['2024-03-01', '2024-03-01', 1],
  ['2024-03-03', '2024-03-01', undefined],
  ['2024-03-01', '', undefined],
])('from %s to %s in hospital are %s days', (from, to, days) => {
  expect(daysInHospital(from, to)).toBe(days)
})

test('the last circle with an earliest date bounds the days', () => {
  // Called without a date it makes a circle that sets no bound, which the search from the end
  // passes over.
  const circle = (MinDate?: string) => ({ AwardStaffId: '1', Name: '', MaxAmount: undefined, MinDate })
  expect(treatmentBounds([circle('2024-04-01'), circle('2024-06-15'), circle()]).startdate).toBe('2024-06-15')
  expect(treatmentBounds([circle()])).toEqual({ startdate: undefined, enddate: undefined })
})

test('the data set has its ten attributes in their order, escaped once', () => {
  // Has no Id and no medCode, to show their defaults of 0 and empty. The path NA has to come out
  // empty, and Cess must not appear at all.
  const voucher = {
    ClaimAmount: '250.00',
    BillAmount: '300.00',
    nameOfSubDoctor: "St John's Subsidiary",
    ClaimDate: '2024-03-05',
    billMemoNo: 'A-1',
    expensesId: '2',
    expenses: 'Medicines',
    FilePath: 'NA',
    Cess: '12',
  }
  expect(medicalDataSet([voucher])).toBe(
    "<NewDataset><Root billDate = '03/05/2024' FilePath = '' Id = '0' billMemoNo = 'A-1' expenses = 'Medicines' " +
      "expensesId = '2' nameOfSubDoctor = 'St John&apos;s Subsidiary' billAmount = '300.00' claimAmount = '250.00' " +
      "medCode = ''  /></NewDataset>",
  )
})
