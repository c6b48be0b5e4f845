import { type Day, writeDay } from '#base/days'
import type { Instalments } from '#features/approvals/approvals.server'
import { dataSet } from '#server/dataSet'
import { amount, type Money, sum, zero } from '#ui/money'
import { calculateEndMonth } from '../../bank/instalments'
import { decimals } from '../../core/money'
import type { SentLine } from './summary.server'

/** A line that says what was claimed on it. */
export type DecidedLine = SentLine & { ClaimedAmount: Money }

/** What stands in a line's boxes. The amount of a foreign line is in its own currency. */
export interface DecidedEntry {
  amount: string
  remark: string
  start: Day
  instalments: string
}

export interface EnteredLine {
  line: DecidedLine
  entry: DecidedEntry
}

export const isWhole = (line: SentLine): line is DecidedLine => !!line.TransactionID && !!line.ClaimedAmount

/** The rate of a line that was billed in another currency. */
export const foreignRateOf = ({ ExchangeRate: rate }: DecidedLine) =>
  rate?.gt(0) && !rate.eq(1) ? rate : undefined

export const decimalsOf = (line: DecidedLine) => (foreignRateOf(line) ? line.ForeignRoundDecimal : decimals())

/** The approved amounts that a line came with: in the bill's currency, and in the base currency. */
function asItCame(line: DecidedLine) {
  const base = line.ActionAmount ?? line.ClaimedAmount
  const given = line.ActionBillAmount?.gt(0) || base.eq(0) ? line.ActionBillAmount : line.BillAmount
  return { bill: (given ?? base.div(foreignRateOf(line) ?? 1)).round(decimalsOf(line)), base }
}

export function firstEntry(line: DecidedLine): DecidedEntry {
  const { bill, base } = asItCame(line)
  return {
    amount: (foreignRateOf(line) ? bill : base).toFixed(decimalsOf(line)),
    remark: '',
    start: line.DeductionStartDate ?? '',
    instalments: line.NoOfEMI ? String(line.NoOfEMI) : '',
  }
}

/** What a line's box comes to. An empty one counts 0; one that is no amount, or too high, leaves the line as it came. */
export function approvedOf(line: DecidedLine, typed: string) {
  const bill = typed ? amount(typed) : zero
  if (!bill || bill.eq(firstEntry(line).amount)) return { ...asItCame(line), isTooHigh: false }
  const rate = foreignRateOf(line)
  const base = bill.times(rate ?? 1).round(decimals())
  const isTooHigh = base.gt(line.ClaimedAmount) || !!(rate && line.BillAmount?.lt(bill))
  return { ...(isTooHigh ? asItCame(line) : { bill, base }), isTooHigh }
}

export const approvedTotal = (lines: EnteredLine[]) =>
  sum(lines.map(({ line, entry }) => approvedOf(line, entry.amount).base))

export const hasApprovedAmtExceeded = (lines: EnteredLine[]) =>
  lines.some(({ line, entry }) => approvedOf(line, entry.amount).isTooHigh)

export const instalmentsOf = (lines: EnteredLine[]): Instalments[] =>
  lines
    .filter(({ entry }) => calculateEndMonth(entry))
    .map(({ line, entry }) => ({
      ClaimDetailID: line.TransactionID,
      DeductionStartDate: writeDay(entry.start, 'MM/DD/YYYY'),
      NoOfEMI: Number(entry.instalments),
      DeductionEndMonth: calculateEndMonth(entry),
    }))

const taxes = [
  'ServiceTax',
  'SwachhBharatTax',
  'KrishiKalyanTax',
  'GoodsAndServicesTax',
  'OtherTax',
  'SGST',
  'CGST',
  'IGST',
]

function rowOf({ line, entry }: EnteredLine) {
  const { bill, base } = approvedOf(line, entry.amount)
  const taxOf = (name: string) => (sum([line.voucher[name]]).eq(0) ? 0 : line.voucher[name])
  return {
    ClaimDetailID: ` ${line.TransactionID}`,
    ActionBillAmount: bill.toFixed(decimalsOf(line)),
    ActionAmount: base.toFixed(decimals()),
    VerifierRemarks: entry.remark,
    ...Object.fromEntries(taxes.map(name => [name, taxOf(name)])),
    Taxcode: '',
  }
}

export const summaryDataSet = (lines: EnteredLine[]) => dataSet(lines.map(rowOf), { end: '/>' })
