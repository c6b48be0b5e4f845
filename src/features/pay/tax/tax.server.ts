/*
 * Asks for a year's tax summary, salary months, exemptions and taxation, from whichever of two
 * services the settings name. The services wrap their rows differently, so each request pairs a
 * service with a reader that unwraps its reply, and callers get one shape from both. The summary
 * also has codes to judge, which `getSummary` turns into an income, a refusal or an error. The
 * other three requests are built by `rowsOf`.
 */
import { loginFields } from '#base/identity'
import { settings } from '#base/settings'
import { refused } from '#server/errors'
import {
  both,
  first,
  inside,
  list,
  map,
  messageOf,
  named,
  number,
  type Read,
  type Reader,
  record,
  rowsWith,
  text,
  whole,
} from '#server/read'
import { day } from '#server/readDates'
import { type Asked, coreService, microService, orNone } from '#server/servers'
import { amount } from '#ui/money'
import { getCoreYears, getTaxYears } from '../financialYears.server'

// The first generation asks the micro-services, the second the core web service. Their records differ only in case.

export const getFinYear = () => (settings.isSelvaneCustomer ? getCoreYears() : getTaxYears())

const ofCore = (FinYear: string, TransType: string) => ({
  FinYear,
  ...loginFields(),
  TransType,
})

const income = record({
  regime: text,
  grossSalary: amount,
  /** What is taxed beside the salary; not every server tells it. */
  otherIncome: amount,
  exemptions: amount,
  taxableIncome: amount,
  totalTax: amount,
  taxDeducted: amount,
})

export type Income = Read<typeof income>

const told = record({ code: number })

/** Code 0 comes with the reason why there is no summary. */
const summary = <Wanted>(incomeOf: Reader<Income | undefined, Wanted>) =>
  both(
    map(incomeOf, income => ({ income })),
    reply => ({ ...told(reply), message: messageOf(reply) }),
  )

/**
 * The micro-services hold the rows in `data.salary`, the core service in `Table1`. Either way the
 * first row is the year's income, and a reply without rows gives undefined.
 */
const salaryOf = map(record({ data: record({ salary: first(income) }) }), ({ data }) => data.salary)
const firstRowOf = inside('Table1', first(income))

export function askForSummary(FinYear: string, signal: AbortSignal) {
  // `getSummary` judges the codes itself, so `anyCode` goes with both requests.
  const asked = { quiet: true, anyCode: true, signal }
  return settings.isSelvaneCustomer
    ? coreService.post(
        'salary_summary_old',
        ofCore(FinYear, 'TaxComputationDetails'),
        summary(firstRowOf),
        asked,
      )
    : microService.get('salary_summary_new', { FinYear }, whole(summary(salaryOf)), asked)
}

/**
 * Code 1 without a row gives an undefined income, which means an empty year. A code other than 0
 * or 1, or none at all, throws, so the tab shows a failed load rather than an empty one.
 */
export async function getSummary(FinYear: string, signal: AbortSignal) {
  const { code, message, income } = await askForSummary(FinYear, signal)
  if (code === 1) return { income }
  if (code === 0) return { refusal: message }
  throw refused()
}

/** A tab's rows for a year: `NAME_new` of the micro-services, `NAME_old` of the core web service. */
function rowsOf<Name extends string, Row, Wanted>(
  name: Name,
  TransType: string,
  rows: Reader<Row[], Wanted>,
) {
  // Only the core service wraps its rows in `Table1`; the micro-services' reply is read with
  // `rows` as it is.
  const table = inside('Table1', rows)
  return (FinYear: string, signal: AbortSignal) => {
    const asked: Asked = { ...orNone, signal }
    return settings.isSelvaneCustomer
      ? coreService.post(`${name}_old`, ofCore(FinYear, TransType), table, asked)
      : microService.get(`${name}_new`, { FinYear }, rows, asked)
  }
}

const payHead = record({ payheadCode: text, headCode: text, type: named('payheadType', text), amount })

export type PayHead = Read<typeof payHead>

/**
 * The order of the months matters: `TaxSalary` opens the last one and steps to the neighbours in
 * the list.
 */
const months = rowsWith('month', record({ month: day('DD/MM/YYYY'), salary: list(payHead) }))

export type SalaryMonth = Read<typeof months>[number]

export const getSalary = rowsOf('salary_details', 'SalaryDetails', months)

const figures = rowsWith('label', record({ label: text, amount }))

export const getExemptions = rowsOf('exemption_details', 'ExemptionDetails', figures)
export const getTaxation = rowsOf('taxation_details', 'TaxationDetails', figures)
