/*
 * Pins the rules of the bank claim form with tables of cases: typing, dates, frequency, prices,
 * faults, refusals and the wording of vouchers. Where claim types differ, a row gives a code and
 * codeRules supplies the rules, so a change to one code's rules shows up here. The cases share
 * only constants and can run in any order.
 */
import { describe, expect, test } from 'vitest'
import { typed } from '#tests/typed'
import { amount } from '#ui/money'
import type { Voucher } from '../../core/vouchers'
import { faultsIn } from '../../form/checks'
import { withAnswer } from '../answer'
import { bankField, readFields, voucherInWords } from '../fields'
import type { SubModuleData } from '../setUp.server'
import { excludedAmount, pricedAmounts } from './amounts'
import { validatesInputes } from './checks'
import { codeRules } from './claimCodes'
import { billCycle, claimDateBounds, frequencyFault, isClaimDateBefore, nextWinterPurchase } from './dates'
import { refusalFor } from './refusals'
import { typingOf } from './typing'

// Each row gives a code, a field, the text typed and what stands afterwards. Text is either
// amended, as "12,5" becomes "12.5" and "#" drops out of a remark, or kept with " !" behind it, as
// a bill number of 17 characters is. The same field can differ by code: "-1234.56" stands as a
// claim amount, while "-5" as a bill amount gets the mark.
describe('what a field lets in', () => {
  test.each([
    ['Apron', 'Remarks', '(', ''],
    ['Apron', 'Remarks', 'a(b) #1 \\ x_y', 'a(b) 1 \\ x_y'],
    ['Apron', 'Remarks', 'a'.repeat(301), `${'a'.repeat(301)} !`],
    ['Apron', 'BillNo', '-12', ''],
    ['Apron', 'BillNo', '12/A-4, B', '12/A-4, B'],
    ['Apron', 'BillNo', '12345678901234567', '12345678901234567 !'],
    ['BriefcaseForOfficers', 'BillNo', 'A.B-1', 'A.B-1 !'],
    ['SpectacleReimbursement', 'TotalSpecsCost', '1234567', '1234567 !'],
    ['LaptopReimbursement', 'BillAmount', '12,5', '12.5'],
    ['LaptopReimbursement', 'BillAmount', '0.5', '0.5 !'],
    ['Utility', 'BillAmount', '0', ''],
    ['Utility', 'BillAmount', '-5', '-5 !'],
    ['Utility', 'ClaimAmount', '-1234.56', '-1234.56'],
    ['Utility', 'ClaimAmount', '1.2.3', '1.2.3 !'],
    ['Utility', 'OtherAmount', '1234.56', '1234.56'],
    ['Utility', 'GSTINOfVendor', ' 27abcde-1234f1z5 ', '27ABCDE1234F1Z5'],
    ['Utility', 'GSTINOfVendor', '27ABCDE1234F1Z55', '27ABCDE1234F1Z55 !'],
    ['Utility', 'MobileNumber', '98a76', '98a76 !'],
    ['Utility', 'MobileNumber', '5876', '5876 !'],
    ['Utility', 'DoctorName', 'Dr. Rao, 2', 'Dr. Rao, 2 !'],
    ['Utility', 'DoctorName', ' ', ''],
  ])('%s, %s: %j', (code, key, text, stands) => {
    expect(typed(typingOf(bankField(key), codeRules(code))!, text)).toBe(stands)
  })
})

// A cycle whose end day comes before its start day runs into the next month: 26 to 25 in December
// ends on 25 January. A day the month lacks becomes its last one, so 31 gives 30 April or 28
// February.
test.each([
  [26, 25, '2024-12-01', '2024-12-26', '2025-01-25'],
  [1, 31, '2025-02-01', '2025-02-01', '2025-02-28'],
  [31, 30, '2025-04-01', '2025-04-30', '2025-05-30'],
  [31, 30, '2025-01-01', '2025-01-31', '2025-02-28'],
  [31, 30, '2025-02-01', '2025-02-28', '2025-03-30'],
])('the bill cycle from day %i to day %i in %s', (start, end, month, FromDate, ToDate) => {
  expect(billCycle(month, start, end)).toEqual({ FromDate, ToDate })
})

// The wait is two years and a day. 29 February 2024 has no counterpart in 2026, so it moves on to
// 1 March and the extra day makes 2 March. An empty day stays empty.
test.each([
  ['2023-01-15', '2025-01-16'],
  ['2024-02-29', '2026-03-02'],
  ['2022-12-31', '2025-01-01'],
  ['', ''],
])('after winter clothes of %j the next are paid from %j', (last, next) => {
  expect(nextWinterPurchase(last)).toBe(next)
})

test('an accessory is no older than its device, and the device gets no younger', () => {
  const period = { startdate: '2026-04-01', enddate: '2026-12-26' }
  const date = '2026-10-05'
  // For an accessory the device's day replaces the start of the period; while the device itself is
  // edited, its day replaces the end. The other bound stays as it was.
  expect(claimDateBounds({ period, device: { date, isEdited: false } })).toEqual({
    ...period,
    startdate: date,
  })
  expect(claimDateBounds({ period, device: { date, isEdited: true } })).toEqual({ ...period, enddate: date })
})

// The limit falls between 31 March and 1 April 2024, and only for codes whose rules have one: the
// laptop of 31 March passes.
test.each([
  ['MobileReimbursement', '2024-03-31', true],
  ['MobileReimbursementWorkman', '2024-03-31', true],
  ['MobileReimbursement', '2024-04-01', false],
  ['LaptopReimbursement', '2024-03-31', false],
])('%s of %s is too old for accessories: %s', (code, ClaimDate, isTooOld) => {
  expect(isClaimDateBefore([{ ClaimDate }], codeRules(code))).toBe(isTooOld)
})

// The earlier claims are of 9 June and 20 July 2024. Two years on, 8 June 2026 still counts both
// and is refused, while on 9 June the first has dropped out. The iPad row goes by yearDifference
// and a count of 1, so the July claim alone refuses it. The monthly row counts a claim later than
// the day asked about, and "days" sets no limit.
test.each([
  ['LaptopReimbursement', 'YEARLY', '2026-06-08', 'You can apply 2 reimbursement within 2 Year.'],
  ['LaptopReimbursement', 'yearly', '2026-06-09', undefined],
  ['IpadReimbursement', 'yearly', '2027-06-09', 'You can apply 1 reimbursement within 3 Year.'],
  ['LaptopReimbursement', 'monthly', '2024-07-01', 'You can apply 2 reimbursement within 2 Month.'],
  ['LaptopReimbursement', 'days', '2024-07-01', undefined],
])('%s, %s, on %s', (code, frequencyType, date, fault) => {
  const data = { recurrenceCount: 2, frequencySpan: 2, yearDifference: 3, frequencyType } as SubModuleData
  expect(frequencyFault(date, ['2024-06-09', '2024-07-20', undefined], data, codeRules(code))).toBe(fault)
})

test('the cost is paid up to the eligibility, with the taxes on show', () => {
  const rates = { cgst: amount(9), sgst: amount(9), igst: amount(18) }
  const priced = pricedAmounts(
    { TotalSpecsCost: '1000.05' },
    { shows: key => key !== 'IGST', rates, cap: amount(800) },
  )
  // 9% of 1000.05 is 90.0045, so two taxes rounded to 90.00 make 180.00, where rounding their sum
  // of 180.009 would give 180.01. The cap of 800 applies before tax: 800 plus twice 72 is 944.
  // IGST is not shown, so it adds nothing despite its rate.
  expect(priced).toMatchObject({
    TotalGSTonAppliedAmt: '180.00',
    BillAmount: '1180.05',
    PayableAmount: '800.00',
    PayableCGSTAmount: '72.00',
    PayableIGSTAmount: '0.00',
    ClaimAmount: '944.00',
  })
})

test('the other amount and the excess amount exclude each other, but not beside an insurance amount', () => {
  // Stands for a form that shows every field but the insurance amount.
  const without = (key: string) => key !== 'InsuranceAmount'
  expect(excludedAmount({ OtherAmount: '5' }, without)).toEqual(['ExcessAmount'])
  expect(excludedAmount({ ExcessAmount: '15' }, without)).toEqual(['OtherAmount'])
  expect(excludedAmount({ OtherAmount: '5' }, () => true)).toEqual([])
})

const tooMuch = 'Claim amount can not be greater than Bill amount!'

// Only the first fault is compared, so with both fields empty the date's message wins over the
// amount's. The ceiling for OfficialTravel is the bill at its exchange rate, 10000 × 0.56 = 5600,
// or the bill plus other tax, 100 + 10 = 110. An empty IMEI number is refused on the first voucher
// only, but a 14-digit one on a later voucher too.
test.each<[string, Voucher, string | undefined, boolean?]>([
  ['Utility', { ClaimDate: '', ClaimAmount: '' }, 'Please choose claim date.'],
  ['Utility', { OtherTax: '' }, 'Other tax cannot be zero!'],
  ['Utility', { OtherTax: '-1' }, 'Other tax should be greater than 0.'],
  ['Utility', { OtherTax: '99999999' }, undefined],
  ['Utility', { OtherTax: '100000000' }, 'Other tax should be less than 99999999.'],
  ['Utility', { OtherTax: '1-2' }, 'Please provide valid other tax.Only number is accepted'],
  ['Utility', { BillAmount: '' }, 'Please provide valid bill amount.'],
  ['Utility', { ClaimAmount: '0.00' }, 'Claim amount cannot be zero!'],
  ['IpadReimbursement', { ClaimAmount: '0.00' }, undefined],
  ['IpadReimbursement', { ClaimAmount: '-3' }, 'Claim amount should be greater than 0.'],
  ['MobileReimbursement', { ImeiNumber: '' }, 'IMEI Number is mandatory.'],
  ['MobileReimbursement', { ImeiNumber: '' }, undefined, false],
  ['IpadReimbursement', { ImeiNumber: '12345678901234' }, 'Please enter valid IMEI Number.', false],
  ['Apron', { BillAmount: '500', ClaimAmount: '500.01' }, tooMuch],
  ['OfficialTravel', { BillAmount: '10000', ExchangeRate: '0.56', ClaimAmount: '5600' }, undefined],
  ['OfficialTravel', { BillAmount: '10000', ExchangeRate: '0.56', ClaimAmount: '9000' }, tooMuch],
  ['OfficialTravel', { BillAmount: '100', OtherTax: '10', ClaimAmount: '110' }, undefined],
  ['LaptopReimbursement', { BillAmount: '500', ClaimAmount: '590' }, undefined],
  ['LaptopRestoration', { InsuranceAmount: '0', OtherAmount: '5', ExcessAmount: '9' }, undefined],
])('%s with %j: %s', (code, values, fault, isFirst = true) => {
  // A row's keys decide which fields exist, so an empty value tests a mandatory field, while a key
  // left out has no field at all.
  const fields = Object.keys(values).map(key => ({
    ...bankField(key),
    isMandatory: true,
    isEditable: true,
    order: 0,
    subTypeId: '',
  }))
  expect(Object.values(faultsIn(validatesInputes(codeRules(code), isFirst), { fields, values }))[0]).toBe(
    fault,
  )
})

/**
 * The sections are joined in the order in which the rules list them, so reordering a hides list
 * fails these cases.
 */
const form = 'disclaimers notes entry save submit'

// A sabbatical on a picked date hides nothing for a device and clears the date; without a date the
// same code hides the whole form.
test.each([
  ['sabbatical', 'WinterAllowance', true, form, true],
  ['sabbatical', 'Glucometer', true, form, false],
  ['sabbatical', 'Water Scar', true, 'save submit', false],
  ['sabbatical', 'WaterScar', true, '', false],
  ['sabbatical', 'SpectacleReimbursement', true, `${form} approvers`, false],
  ['sabbatical', 'MobileReimbursementWorkman', false, form, false],
  ['sabbatical', 'MobileReimbursementWorkman', true, '', true],
  ['sabbatical', 'CrecheAllowance', true, '', false],
  ['scp', 'Apron', true, 'disclaimers notes', true],
  ['scp', 'WinterAllowance', true, 'disclaimers notes entry submit', true],
] as const)('%s for %s, with a date: %s', (outcome, code, hasDate, hidden, clearsDate) => {
  const refusal = refusalFor({ outcome, message: 'No' }, codeRules(code), {
    hasDate,
    hasNothingToRestore: false,
  })
  // An empty string means a refusal that hides nothing; no refusal at all would give undefined and
  // fail.
  expect([refusal?.hides.join(' '), !!refusal?.clearsDate]).toEqual([hidden, clearsDate])
})

// The percent sign depends on the payable amount, not on the tax field itself.
test.each([
  ['9000.00', 'CGST %'],
  ['0.00', 'CGST'],
])('of a voucher with %s payable the tax is read as %s', (PayableAmount, label) => {
  expect(readFields([bankField('CGST')], { PayableAmount })).toMatchObject([{ label }])
})

test('a choice is read by its name, and left out where only its id is known', () => {
  const item = { NameOfItem: '21', NameOfItemDesc: 'Tablet computer' }
  // ServiceName has an id but no description beside it, so it reads as empty rather than as "2".
  expect(voucherInWords({ ...item, ServiceName: '2', BillNo: '12', ClaimMonth: '10' })).toMatchObject({
    ServiceName: '',
    NameOfItem: 'Tablet computer',
    BillNo: '12',
    BillMonth: 'October',
  })
})

test('the answer to a claim’s question stands where no remark is cut for it', () => {
  // The answer and its space take 23 characters, which would bring 290 to 313, and remarks of 301
  // are already too long.
  const long = 'a'.repeat(290)
  const remarksWith = (isYes: boolean, ...all: string[]) =>
    withAnswer(
      all.map(Remarks => ({ Remarks })),
      'Was it stitched?',
      isYes,
    ).map(({ Remarks }) => Remarks)
  const said = remarksWith(true, long, 'Blue', 'NA')
  expect(said).toEqual([long, 'Was it stitched - Yes. Blue', 'NA'])
  // A no is not written down; it takes an earlier yes out again. A remark that held nothing else
  // goes back to "NA".
  expect(remarksWith(false, long, said[1]!, 'Was it stitched - Yes.')).toEqual([long, 'Blue', 'NA'])
})
