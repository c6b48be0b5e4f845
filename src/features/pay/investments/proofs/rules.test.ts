/*
 * Checks the calculations and rules behind the proof form without opening the app: totals,
 * eligibility, the order of faults and the reading of stored entries. Raw rows first pass through
 * the same parsers that read the server's replies, and `shapeOf` turns them into the form that the
 * fault checks work on. Most tables change one valid set of values at a time, so a case shows
 * which rule speaks first.
 */
import { expect, test } from 'vitest'
import { enteredProof, investmentType } from '../records'
import { proofFaults } from './faults'
import { houseProperty } from './houseProperty'
import { configuration, question } from './proofs.server'
import { isEligible, type Shape, shapeOf } from './shape'
import { emptyProof, type ProofValues } from './values'
import { gstTotals } from './voucher'

/**
 * The type and the rows are both parsed without an investment type id, so their defaults agree and
 * the rows are kept as belonging to the type.
 */
const shape = (Configuration: object, more = {}, rows: object[] = []) =>
  shapeOf(investmentType({}), configuration({ Configuration, ...more }), rows.map(question))

/**
 * Faults are told in the order of their keys, and empty ones are skipped. By default the proof is
 * attached and the address proof is missing, which lets the rent cases reach that fault.
 */
const firstFault = (of: Shape, values: Partial<ProofValues>, documents = { proof: 'a.pdf', address: '' }) =>
  Object.values(proofFaults(of, { ...emptyProof, ...values }, documents)).find(Boolean)

// The tax is rounded to whole rupees, half upwards: 1481.4 gives 1481 and 4.5 gives 5. An empty
// percent counts as 0.
test.each([
  ['12345', '12', '1481', '13826'],
  ['25', '18', '5', '30'],
  ['1000', '', '0', '1000'],
])('%s at %s %% GST', (base, percent, ...totals) => {
  // The comparison goes by position, so the tax has to stay before the total in the result.
  expect(Object.values(gstTotals(base, percent)).map(String)).toEqual(totals)
})

// From 900 less 100 comes 800, then 30% of it, 240, the remaining 560, and 60 after 500 of
// interest. A negative rent counts as 0, hence -100 in the second case. For 0.55 the 30% rounds to
// 0.17 and the rest is 0.55 - 0.17 = 0.38, not 0.385 rounded by itself.
test.each([
  [
    ['900', '100', '500', ''],
    ['800', '240', '560', '60'],
  ],
  [
    ['-5', '100', '20', '10'],
    ['-100', '-30', '-70', '-100'],
  ],
  [
    ['333', '', '', ''],
    ['333', '99.9', '233.1', '233.1'],
  ],
  [
    ['0.55', '', '', ''],
    ['0.55', '0.17', '0.38', '0.38'],
  ],
])('house property %j', (given, results) => {
  const [AnnualRent = '', MunicipalTax = '', FirstLenderInterest = '', SecondLenderInterest = ''] = given
  const typed = { AnnualRent, MunicipalTax, FirstLenderInterest, SecondLenderInterest }
  expect(Object.values(houseProperty(typed)).map(String)).toEqual(results)
})

// Answers match the questions by position. The first question mentions a city but warns on a NO,
// so the unwarned second one is taken for the city question, even when it only names cities. Its
// NO is accepted for ADD80EEA, but a missing answer is not.
test.each<[code: string, answers: string[], isOpen: boolean, place?: string]>([
  ['ADD80EE', ['1', '1', '2026-05-01'], true],
  ['ADD80EE', ['1', '0', '2026-05-01'], false],
  ['ADD80EE', ['1', '1', ''], false],
  ['ADD80EEA', ['1', '0', '2026-05-01'], true],
  ['ADD80EEA', ['1', '', '2026-05-01'], false],
  ['ADD80EEA', ['0', '1', '2026-05-01'], false],
  ['ADD80EEA', ['1', '0', '2026-05-01'], true, 'Does it lie in Mumbai, Delhi or Chennai?'],
  ['other', ['1', '1', '2026-05-01'], false],
])('%s answered %j takes an amount: %s', (code, answers, isOpen, place = 'Is it in a metro city?') => {
  const rows = [
    {
      QuestionType: 'Radio',
      Question: 'Is it your only house in any city?',
      PopUpMsg: 'Only one is allowed.',
    },
    { QuestionType: 'radioButton', Question: place },
    { QuestionType: 'DATE' },
  ]
  // The index serves as the question's id, which is also the key the answers get below.
  const questions = rows.map((row, DQ_ID) => question({ ...row, DQ_ID }))
  expect(isEligible({ code, questions }, Object.fromEntries(answers.entries()))).toBe(isOpen)
})

/**
 * A voucher without faults; the cases below spoil it field by field.
 */
const voucher = {
  ReceiptNumber: '1',
  InvoiceDate: '2026-05-01',
  SupplierName: 'Shop',
  SupplierGSTno: '22AAAAA0000A1Z5',
  Goodspurchased: '1',
  BaseAmt: '100',
  GSTRate: '12',
  PaymentMode: '1',
  PaymentDate: '2026-05-01',
  noofperson: '1',
}

// The first case proves the base valid. Where two fields are wrong, the earlier one is told. A
// blank counts as empty, 00 as zero, and a GSTIN fails if it is short, in small letters or has 0
// as its thirteenth character.
test.each<[Partial<ProofValues>, string | undefined]>([
  [{}, undefined],
  [{ ReceiptNumber: ' ', SupplierName: '' }, 'Invoice number is mandatory'],
  [{ SupplierGSTno: '22AAAAA' }, 'Please enter valid GSTIN No '],
  [{ SupplierGSTno: '22AAAAA0000A0Z5' }, 'Please enter valid GSTIN No '],
  [{ SupplierGSTno: '22aaaaa0000a1z5' }, 'Please enter valid GSTIN No '],
  [{ Goodspurchased: '7', BaseAmt: '' }, 'Please Specify the Others if any'],
  [{ BaseAmt: '00' }, 'Base amount is mandatory it cannot be empty or zero'],
  [{ GSTRate: '5' }, 'GST percent cannot be less than 12 and greater than 28'],
  [{ PaymentMode: '-1' }, 'Please select payment mode'],
  [{ PaymentDate: '' }, 'Payment date is mandatory'],
  [{ noofperson: '0' }, 'Number of dependant is mandatory'],
])('a voucher with %j: %s', (changed, fault) => {
  expect(firstFault(shape({ Invest_Type_Code: 'LTCLTA' }), { ...voucher, ...changed })).toBe(fault)
})

const withShare = shape({ SharePercentage: 1, PossesionDate: true })
/**
 * Fills amount and possession date, so that a case using it can fail only on what it is about.
 */
const owned = { DeclaredAmount: '5', PossesionDate: '2026-05-01' }
const rent = shape({ SectionId: 2 })

// Share comes before amount, and amount before possession date. Text that is no number counts as
// an empty share, while exactly 100 is allowed. A payment date may be left out once its switch is
// 0.
test.each<[Shape, Partial<ProofValues>, string | undefined]>([
  [withShare, { SharePercentage: 'abc' }, 'Share % value cannot be empty!'],
  [withShare, { SharePercentage: '150' }, 'Share % value can not be greater 100!'],
  [withShare, { SharePercentage: '-5' }, 'Share % value can not be a negative value.'],
  [withShare, { SharePercentage: '100' }, 'Please enter an amount.'],
  [withShare, { SharePercentage: '100', DeclaredAmount: '5' }, 'Please enter the possession date.'],
  [withShare, { SharePercentage: '12.5', ...owned }, undefined],
  [rent, { LandlordName: ' ' }, 'Landlord name is mandatory'],
  [rent, { LandlordName: 'A' }, 'Landlord address is mandatory'],
  [rent, { LandlordName: 'A', LandlordAddress: 'B' }, 'Address proof attachment is mandatory'],
  [shape({ Invest_Type_Code: 'LTCLTA', paymentdate: 0 }), { ...voucher, PaymentDate: '' }, undefined],
  [
    shape({ Invest_Type_Code: 'PerPhyDis' }, { OptionsList: [{ OptionNo: 1 }] }),
    {},
    'Please select an option.',
  ],
  [
    shape({ Invest_Type_Code: 'MEDSPEDEIS' }, { DiseaseList: [{ ID: 1 }] }),
    owned,
    'Please select the disease.',
  ],
  [shape({ Invest_Type_Code: '80EEB' }), owned, 'Please enter the loan sanction date.'],
  [shape({ SectionId: 7 }), { FirstLenderInterest: '100' }, undefined],
  [
    shape({ SectionId: 4 }, {}, [{ QuestionType: 'Amount', Question: 'Salary' }]),
    { previousEmployer: ['0'] },
    'Please fill Salary as it cannot be blank or zero.',
  ],
])('case %#: the first fault is told', (of, values, fault) => {
  expect(firstFault(of, values)).toBe(fault)
})

test('a stored date is day first, and a voucher has whole numbers', () => {
  // Only a day-first date is read, so the invoice date written year first comes back empty. The
  // base amount is cut, not rounded: 1500.75 becomes 1500.
  expect(
    enteredProof({ PossesionDate: '05/03/2024', InvoiceDate: '2024-03-31', BaseAmt: 1500.75 }),
  ).toMatchObject({
    PossesionDate: '2024-03-05',
    InvoiceDate: '',
    BaseAmt: '1500',
  })
})
