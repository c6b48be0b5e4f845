/*
 * Answers questions about a year's income tax in two forms from one set of functions. The year is
 * checked by askedYear, then the figures come from the payroll's computation or its slips. The
 * micro-service returns them as objects, while the core service sends the same functions through
 * table, so a field renamed here changes in both.
 */
import { writeDay } from '#base/days'
import { type Answers, type Asking, refuse } from '#suite/suite'
import { computationOf, paidMonthsOf, slipOf, totalOf, yearIn, yearName, yearsOf } from './payroll'

function askedYear({ company, person, query, body }: Asking) {
  // The query goes before the body. A year that can't be read becomes NaN, which is in no list,
  // and so is refused like a year without a slip.
  const year = yearIn(query.FinYear ?? body.FinYear)
  return yearsOf(company, person).includes(year) ? year : refuse('The tax is not computed for this year.')
}

const computed = (asking: Asking) => computationOf(asking.company, asking.person, askedYear(asking))

function summary(asking: Asking) {
  const { regime, gross, rentalIncome, previousIncome, exemptions, taxable, total, deducted } =
    computed(asking)
  // The sum is taken before the ||, so other income of 0 becomes null. It is part of the taxable
  // income but not of grossSalary, so grossSalary less exemptions need not give taxableIncome.
  return {
    regime,
    grossSalary: gross,
    otherIncome: rentalIncome + previousIncome || null,
    exemptions: totalOf(exemptions),
    taxableIncome: taxable,
    totalTax: total,
    taxDeducted: deducted,
  }
}

const salary = (asking: Asking) =>
  paidMonthsOf(asking.company, asking.person, askedYear(asking)).map(month => ({
    month: writeDay(month, 'DD/MM/YYYY'),
    salary: slipOf(asking.person, month).map(({ code, name, type, amount }) => ({
      payheadCode: code,
      headCode: name,
      payheadType: type,
      amount,
    })),
  }))

function exemptions(asking: Asking) {
  const all = computed(asking).exemptions
  return [
    ...all.map(({ name, amount }) => ({ label: name, amount })),
    { label: 'Total exemptions', amount: totalOf(all) },
  ]
}

function taxation(asking: Asking) {
  // The total is the tax and its cess: a tax of 25,000 has a cess of 1,000 and a total of 26,000.
  const { rentalIncome, previousIncome, taxable, tax, cess, total, deducted } = computed(asking)
  return [
    ...(rentalIncome ? [{ label: 'Income from house property', amount: rentalIncome }] : []),
    ...(previousIncome ? [{ label: 'Income from the previous employer', amount: previousIncome }] : []),
    { label: 'Taxable income', amount: taxable },
    { label: 'Income tax', amount: tax },
    { label: 'Surcharge', amount: null },
    { label: 'Health and education cess', amount: cess },
    { label: 'Total tax', amount: total },
    { label: 'Deducted so far', amount: deducted },
  ]
}

export const microService: Answers['microService'] = {
  payslip_getfinyear_new: ({ company, person }) =>
    yearsOf(company, person).map(year => ({ year: yearName(year) })),
  salary_summary_new: asking => ({ salary: summary(asking) }),
  salary_details_new: salary,
  exemption_details_new: exemptions,
  taxation_details_new: taxation,
}

/** The core web service writes the same rows with capitals, and its numbers as texts. */
const table = (rowsOf: (asking: Asking) => object[]) => (asking: Asking) => ({
  Table1: JSON.stringify(rowsOf(asking), (_, value) => (typeof value === 'number' ? value.toFixed(2) : value))
    .replaceAll('"payhead', '"PayHead')
    .replace(/"\w+":/g, name => name.replace(/\w/, letter => letter.toUpperCase())),
})

/**
 * Here Table1 is one JSON text, not a list. In it payheadCode becomes PayHeadCode, 200 becomes
 * "200.00", and null stays null. The summary is a single object, so it is wrapped to make a row.
 */
export const core: Answers['core'] = {
  salary_summary_old: table(asking => [summary(asking)]),
  salary_details_old: table(salary),
  exemption_details_old: table(exemptions),
  taxation_details_old: table(taxation),
}
