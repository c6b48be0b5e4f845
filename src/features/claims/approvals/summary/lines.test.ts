/*
 * Checks the arithmetic of claim lines without a browser: what a typed amount comes to in both
 * currencies, what a box starts with, when a deduction ends and how the data set is written. The
 * lines are built by lineOf with just the figures a case needs.
 */
import { expect, test } from 'vitest'
import { amount } from '#ui/money'
import { calculateEndMonth } from '../../bank/instalments'
import { approvedOf, type DecidedLine, firstEntry, summaryDataSet } from './lines'

type Amounts = Partial<Record<'ActionAmount' | 'BillAmount' | 'ActionBillAmount' | 'ExchangeRate', number>>

/**
 * An amount that is not given stays absent, not 0, so that the fallbacks from one figure to the
 * next are put to the test.
 */
const lineOf = (ClaimedAmount: number, amounts: Amounts = {}, ForeignRoundDecimal = 2) =>
  ({
    TransactionID: '71',
    ForeignRoundDecimal,
    voucher: { SGST: '9.50', CGST: '0.00', IGST: '' },
    ...Object.fromEntries(
      Object.entries({ ClaimedAmount, ...amounts }).map(([name, one]) => [name, amount(one)]),
    ),
  }) as unknown as DecidedLine

const dollars = { ExchangeRate: 80, BillAmount: 10 }

// Either limit is enough to be too high: 12 dollars at 80 make 960, well within a claim of 2000,
// but exceed the bill of 10. A box left at its first amount keeps the line's own base figure, so
// 10.00 dollars stay 700 and do not become 800.
test.each<[string, DecidedLine, typed: string, bill: string, base: string, isTooHigh?: true]>([
  [
    'untouched, with a higher bill',
    lineOf(100, { BillAmount: 150, ActionBillAmount: 0 }),
    '100.00',
    '150',
    '100',
  ],
  ['lowered', lineOf(100, { BillAmount: 150 }), '80', '80', '80'],
  ['emptied', lineOf(100), '', '0', '0'],
  ['with a slip', lineOf(100, { ActionAmount: 90 }), '80..5', '90', '90'],
  ['above its claim', lineOf(100, { ActionAmount: 90 }), '100.01', '90', '90', true],
  ['raised again to its claim', lineOf(100, { ActionAmount: 90 }), '100', '100', '100'],
  ['in dollars', lineOf(800, dollars), '7.33', '7.33', '586.4'],
  ['above its dollars', lineOf(2000, dollars), '12', '10', '2000', true],
  ['dollars that were claimed in part', lineOf(700, dollars), '10.00', '10', '700'],
  ['dollars without a bill, within the claim', lineOf(800, { ExchangeRate: 80 }), '9', '9', '720'],
  ['dollars without a bill, beyond it', lineOf(800, { ExchangeRate: 80 }), '10.01', '10', '800', true],
])('a line %s', (_, line, typed, bill, base, isTooHigh) => {
  const approved = approvedOf(line, typed)
  expect([String(approved.bill), String(approved.base), approved.isTooHigh]).toEqual([
    bill,
    base,
    !!isTooHigh,
  ])
})

test('a foreign line starts with its bill, in the decimals of its currency', () => {
  expect(firstEntry(lineOf(560, { ExchangeRate: 0.56, BillAmount: 1000 }, 0)).amount).toBe('1000')
})

// The start month is itself the first instalment, so twelve from April end in March.
test.each([
  ['2024-04-01', '12', 'March-2025'],
  ['2024-11-30', '3', 'January-2025'],
  ['2024-11-01', '1', 'November-2024'],
  ['2024-11-01', '0', ''],
  ['', '3', ''],
])('a deduction from %s in %s instalments ends in "%s"', (start, instalments, end) => {
  expect(calculateEndMonth({ start, instalments })).toBe(end)
})

// The id goes out with a space before it, the apostrophe is escaped, and a tax of 0.00 or an empty
// one is written as a bare 0, while 9.50 keeps its text.
test('the data set has its thirteen attributes', () => {
  const line = lineOf(100)
  expect(summaryDataSet([{ line, entry: { ...firstEntry(line), amount: '80', remark: "it's" } }])).toBe(
    "<NewDataset><Root ClaimDetailID = ' 71' ActionBillAmount = '80.00' ActionAmount = '80.00' " +
      "VerifierRemarks = 'it&apos;s' ServiceTax = '0' SwachhBharatTax = '0' KrishiKalyanTax = '0' " +
      "GoodsAndServicesTax = '0' OtherTax = '0' SGST = '9.50' CGST = '0' IGST = '0' Taxcode = ''/></NewDataset>",
  )
})
