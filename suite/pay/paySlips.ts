/*
 * Answers requests for payslips as tables or as documents, working them out from the payroll on
 * each call. A month is first looked up among the paid months of the financial year in the
 * request, and only then do its lines go to tableOf as rows or to printed as text. Pay runs take
 * another way: their ids are months, accepted only when they are among the runs that can be
 * listed.
 */
import { getDateTime } from '#base/dates'
import { writeDay } from '#base/days'
import type { Person } from '#suite/company'
import { type Answers, type Asking, refuse } from '#suite/suite'
import { documentFor, rupees } from './documents'
import { type Line, ofType, paidMonthsOf, slipOf, totalOf, yearIn, yearName, yearsOf } from './payroll'

const monthName = (month: string) => getDateTime(month, { monthYear: true }).date

const paidMonths = ({ company, person, body }: Asking) => paidMonthsOf(company, person, yearIn(body.FinYear))

/**
 * The comparison is strict, so FinMonth must have exactly the form that writeDay gives for 'M'. A
 * calendar month occurs once in a financial year, which makes it enough to find the slip.
 */
const askedMonth = (asking: Asking) =>
  paidMonths(asking).find(month => writeDay(month, 'M') === asking.body.FinMonth)

/**
 * Sums the lines by name, so that one function serves a single slip and a whole year: twelve lines
 * of professional tax at 200 become one of 2400. Names keep the order in which they first appear.
 */
function printed(lines: Line[]) {
  const [earnings, deductions] = [ofType(lines, 'Earning'), ofType(lines, 'Deduction')]
  const group = (title: string, own: Line[]) => [
    `${title}: ${rupees(totalOf(own))}`,
    ...[...new Set(own.map(({ name }) => name))].map(
      name => `    ${name}: ${rupees(totalOf(own.filter(line => line.name === name)))}`,
    ),
    '',
  ]
  // Deductions are held as positive amounts, hence the subtraction.
  const netPay = totalOf(earnings) - totalOf(deductions)
  return [...group('Earnings', earnings), ...group('Deductions', deductions), `Net pay: ${rupees(netPay)}`]
}

const tableOf = (person: Person, month: string) => ({
  Table1: slipOf(person, month).map(({ name, type, amount }) => ({
    PAYHEADDESC: name,
    PayHeadType: type,
    Amount: amount.toFixed(2),
    Total: null,
    TaxApp: type === 'Earning' ? 'True' : 'False',
    ExemptApp: 'False',
    OpenMonth: '0',
  })),
})

/** The accounting service has run the last three months; a run's id is its month. */
const payRunsOf = ({ company, person }: Asking) =>
  yearsOf(company, person)
    .flatMap(year => paidMonthsOf(company, person, year).reverse())
    .slice(0, 3)

export const microService: Answers['microService'] = {
  finNewMonth: ({ company, person, query }) =>
    query.TransType === 'GetFinYear'
      ? yearsOf(company, person).map(year => ({ finYear: yearName(year) }))
      : refuse('This kind of request is not known.'),
}

export const core: Answers['core'] = {
  payslip_getfinyear: ({ company, person }) => ({
    Table1: yearsOf(company, person).map(year => ({ ID: year, Description: yearName(year) })),
  }),
  payslip_details(asking) {
    const month = askedMonth(asking)
    return month ? tableOf(asking.person, month) : refuse('No data found')
  },
  downloadPayslip(asking) {
    const month = askedMonth(asking)
    if (!month) return { Table1: '' }
    return {
      Table1: documentFor(asking, `Payslip for ${monthName(month)}`, printed(slipOf(asking.person, month))),
    }
  },
  // In the present year this covers only the months paid so far.
  get_cumulative_payslip(asking) {
    const lines = paidMonths(asking).flatMap(month => slipOf(asking.person, month))
    if (!lines.length) return refuse('No data found')
    const title = `Cumulative payslip for ${yearName(yearIn(asking.body.FinYear))}`
    return { Table1: documentFor(asking, title, printed(lines)) }
  },
  aus_check_payroll_integration: () => ({ Table1: null }),
  aus_get_payruns_xero: asking => ({
    Table1: payRunsOf(asking).map(month => ({ ID: month, Description: monthName(month) })),
  }),
  // slipOf works out lines for whatever month it is given, paid or not, so the id is checked
  // first.
  aus_get_payslip_details_xero: asking =>
    payRunsOf(asking).includes(asking.body.PayRunId)
      ? tableOf(asking.person, asking.body.PayRunId)
      : refuse('There is no such pay run.'),
}
