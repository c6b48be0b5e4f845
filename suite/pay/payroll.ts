import { daysBetween, financialYear, startOfMonth } from '#base/days'
import { firstDayOf, todayOf } from '#suite/calendar'
import { lastDayOf } from '#suite/career/employed'
import { type Company, digitsOf, nameOf, type Person, postOn } from '#suite/company'
import { previousPayOf, type Relief, reliefsOf, rentalIncomeOf } from './declared'
import { type Regime, regimeOf, startingRegimeOf } from './regimes'
import { contributionOf } from './vpf'

// One payroll for slips, tax and Form 16, so that their figures agree. Amounts are whole rupees, a financial year is
// the year of its April, and a month is its first day.

export interface Line {
  code: string
  name: string
  type: 'Earning' | 'Deduction'
  amount: number
}

const basicPay: [designation: RegExp, monthly: number][] = [
  [/Manager/, 82_000],
  [/Trainee|Operator|Storekeeper|Electrician/, 21_000],
  [/Engineer|Officer/, 48_000],
]

export const panOf = (person: Person) => `ABCP${nameOf(person).split(' ').at(-1)![0]}${digitsOf(person)}E`

export const totalOf = (lines: { amount: number }[]) => lines.reduce((sum, { amount }) => sum + amount, 0)

export const ofType = (lines: Line[], type: Line['type']) => lines.filter(line => line.type === type)

export const yearName = (year: number) => `${year}-${year + 1}`

/** A request names a year "2026-2027" for the micro-services, "2026" for the core web service. */
export const yearIn = (FinYear: unknown) => Number.parseInt(String(FinYear), 10)

export const thisYear = (company: Company) => financialYear(todayOf(company)).year

const firstYear = (company: Company) => financialYear(firstDayOf(company)).year - 2

/** The months of a year in which the person is employed. */
const monthsOf = (person: Person, year: number) =>
  Array.from({ length: 12 }, (_, index) => startOfMonth(`${year}-04-01`, index)).filter(
    month => month >= startOfMonth(person.joined),
  )

/** The payroll begins two years before the company was first looked at, and goes up to last month. */
export function paidMonthsOf(company: Company, person: Person, year: number) {
  if (year < firstYear(company)) return []
  const lastDay = lastDayOf(company, person)
  return monthsOf(person, year).filter(
    month => month < startOfMonth(todayOf(company)) && month <= (lastDay ?? month),
  )
}

/** The years with a slip, the newest first. */
export const yearsOf = (company: Company, person: Person) =>
  Array.from(
    { length: thisYear(company) - firstYear(company) + 1 },
    (_, back) => thisYear(company) - back,
  ).filter(year => paidMonthsOf(company, person, year).length)

/** Who joins within a month is paid from that day on. */
function partWorked({ joined }: Person, month: string) {
  const end = startOfMonth(month, 1)
  return joined > month ? daysBetween(joined, end) / daysBetween(month, end) : 1
}

function earningsOf(person: Person, month: string): Line[] {
  const raise = 2000 * (financialYear(month).year - 2026)
  // It was agreed for the first post: a transfer doesn't change it.
  const { designation } = postOn(person, person.joined)
  const wholeBasic = (basicPay.find(([title]) => title.test(designation))?.[1] ?? 38_000) + raise
  const basic = Math.round(wholeBasic * partWorked(person, month))
  const earning = (code: string, name: string, amount: number): Line => ({
    code,
    name,
    type: 'Earning',
    amount: Math.round(amount),
  })
  return [
    earning('BASIC', 'Basic pay', basic),
    earning('HRA', 'House rent allowance', (basic * 40) / 100),
    earning(
      'SPL',
      // The old payroll wrote its heads in this way.
      person.joined < '2015' ? 'SPECIAL_ALLOWANCE_SETTLEMENT_2014' : 'Special allowance',
      (basic * 55) / 100,
    ),
    ...(month.endsWith('-10-01') ? [earning('BONUS', 'Festival bonus', basic / 2)] : []),
  ]
}

/** The year's pay, with the months to come. */
export const grossOf = (person: Person, year: number) =>
  totalOf(monthsOf(person, year).flatMap(month => earningsOf(person, month)))

interface Rates {
  standardDeduction: number
  /** Up to this income no tax is due. */
  taxFree: number
  slabs: [above: number, percent: number][]
}

const regimes: Record<Regime, Rates> = {
  Old: {
    standardDeduction: 50_000,
    taxFree: 500_000,
    slabs: [
      [250_000, 5],
      [500_000, 20],
      [1_000_000, 30],
    ],
  },
  New: {
    standardDeduction: 75_000,
    taxFree: 1_200_000,
    slabs: [
      [400_000, 5],
      [800_000, 10],
      [1_200_000, 15],
      [1_600_000, 20],
    ],
  },
}

/** The tax on a year's income. Only the old regime knows reliefs. */
export function taxOn(gross: number, regime: Regime, declared: Relief[] = []) {
  const { standardDeduction, taxFree, slabs } = regimes[regime]
  const exemptions = [
    { name: 'Standard deduction', amount: standardDeduction },
    ...(regime === 'Old' ? declared : []).map(({ name, declared, limit = Infinity }) => ({
      name,
      amount: Math.min(declared, limit),
    })),
  ].filter(({ amount }) => amount > 0)
  const taxable = Math.max(0, gross - totalOf(exemptions))
  const inSlabs = slabs.map(([above, percent], index) => {
    const part = Math.max(0, Math.min(taxable, slabs[index + 1]?.[0] ?? Infinity) - above)
    return { amount: Math.round((part * percent) / 100) }
  })
  // Whoever earns a little more than is free pays no more than that little in the new regime.
  const most = taxable <= taxFree ? 0 : regime === 'New' ? taxable - taxFree : Infinity
  const tax = Math.min(totalOf(inSlabs), most)
  const cess = Math.round((tax * 4) / 100)
  return { gross, regime, exemptions, taxable, tax, cess, total: tax + cess }
}

/** What is declared or chosen in the app changes no slip that was paid: it is settled at the year's end. */
function taxDeducted(person: Person, month: string) {
  const { year } = financialYear(month)
  const months = monthsOf(person, year)
  const { total } = taxOn(grossOf(person, year), startingRegimeOf(person))
  const share = Math.floor(total / months.length)
  return month === months.at(-1) ? total - share * (months.length - 1) : share
}

export function slipOf(person: Person, month: string): Line[] {
  const earnings = earningsOf(person, month)
  const ofBasic = (percent: number) => Math.round((earnings[0]!.amount * percent) / 100)
  const deduction = (code: string, name: string, amount: number): Line => ({
    code,
    name,
    type: 'Deduction',
    amount,
  })
  const voluntary = contributionOf(person)
  return [
    ...earnings,
    deduction('PF', 'Provident fund', ofBasic(12)),
    ...(voluntary ? [deduction('VPF', 'Voluntary provident fund', ofBasic(voluntary))] : []),
    deduction('PT', 'Professional tax', 200),
    deduction('TDS', 'Income tax', taxDeducted(person, month)),
  ]
}

/** A year's tax by what was declared and chosen for it, and how much of it was deducted from the pay. */
export function computationOf(company: Company, person: Person, year: number) {
  const gross = grossOf(person, year)
  const rentalIncome = rentalIncomeOf(company, person, year)
  const previousPay = previousPayOf(company, person, year)
  const computed = taxOn(
    gross + rentalIncome + previousPay.income,
    regimeOf(company, person, year),
    reliefsOf(company, person, year),
  )
  const paid = paidMonthsOf(company, person, year).map(month => ({ amount: taxDeducted(person, month) }))
  const deducted = totalOf(paid) + previousPay.taxDeducted
  return { ...computed, gross, rentalIncome, previousIncome: previousPay.income, deducted }
}
