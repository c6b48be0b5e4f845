/*
 * Works out salary structures and keeps revised ones until a transfer takes them up. The current
 * salary comes from an approved revision if there is one, otherwise from this month's pay slip.
 * For a new one, `generateSalaryBreakup` splits an annual CTC, `saveRevisedSal` stages the lines
 * under the position that is left, and `getPositionCodeSalaryDetails` shows them beside the
 * current ones. Staged lines do not change the salary: that takes an entry in `revisedSalariesOf`.
 */
import { startOfMonth } from '#base/days'
import { todayOf } from '#suite/calendar'
import type { Company, Person } from '#suite/company'
import { slipOf } from '#suite/pay/payroll'
import { type Answers, kept, refuse } from '#suite/suite'
import { positionInCare } from './store'

export interface SalaryLine {
  id: number
  headCode: string
  payHeadDescription: string
  monthlyRate: number
  yearlyValue: number
}

/** From whole rupees a year. One head comes twice, and the CTC is the last row but one. */
function structure(basic: number, rent: number, special: number): SalaryLine[] {
  const fund = Math.round((basic * 12) / 100)
  // The order matters, because `saveRevisedSal` finds the CTC by its place. The repeated head is
  // not counted twice in the totals, so adding up the rows gives too much.
  const heads: [code: string, name: string, yearly: number][] = [
    ['BASIC', 'Basic pay', basic],
    ['HRA', 'House rent allowance', rent],
    ['SPL', 'Special allowance', special],
    ['HRA', 'House rent allowance', rent],
    ['EPF', "Employer's provident fund", fund],
    ['CTC', 'Cost to company', basic + rent + special + fund],
    ['GROSS', 'Gross pay', basic + rent + special],
  ]
  // The id comes from the place in the list, as the code cannot tell the two 'HRA' rows apart.
  // Twelve rounded monthly rates may miss the yearly value by a few rupees.
  return heads.map(([headCode, payHeadDescription, yearlyValue], index) => ({
    id: index + 1,
    headCode,
    payHeadDescription,
    monthlyRate: Math.round(yearlyValue / 12),
    yearlyValue,
  }))
}

/** The special allowance takes what is left, so that the heads add up to the CTC. */
export function breakupOf(ctc: number) {
  const basic = Math.round((ctc * 48) / 100)
  const rent = Math.round((basic * 40) / 100)
  // For 120,000 the basic pay is 57,600, the rent allowance 23,040 and the fund 6,912, which
  // leaves 32,448. The fund must be rounded here just as in `structure`, or the heads would miss
  // the CTC.
  return structure(basic, rent, ctc - basic - rent - Math.round((basic * 12) / 100))
}

/** The structures that came with approved transfers, by employee. */
export const revisedSalariesOf = kept(() => new Map<string, SalaryLine[]>())

export function salaryOf(company: Company, person: Person) {
  const slip = slipOf(person, startOfMonth(todayOf(company)))
  // A head that is not on the slip counts as 0.
  const yearly = (head: string) => 12 * (slip.find(({ code }) => code === head)?.amount ?? 0)
  return (
    revisedSalariesOf(company).get(person.code) ?? structure(yearly('BASIC'), yearly('HRA'), yearly('SPL'))
  )
}

export const ctcOf = (company: Company, person: Person) =>
  salaryOf(company, person).find(({ headCode }) => headCode === 'CTC')!.yearlyValue

/** What is saved for a transfer that is not yet sent, by the position that is left. */
export const stagedOf = kept(() => ({
  lastId: 500,
  byPosition: new Map<string, { id: number; lines: SalaryLine[] }>(),
}))

const leastCtc = 120_000

/**
 * Digits sent as a string are accepted, and exactly 120,000 passes. Fractions and text that is no
 * number are refused.
 */
function ctcIn(sent: unknown) {
  const ctc = Number(sent)
  return Number.isInteger(ctc) && ctc >= leastCtc ? ctc : refuse('The annual CTC must be at least 1,20,000.')
}

export const microService: Answers['microService'] = {
  getPositionCodeSalaryDetails(asking) {
    const { position, holder } = positionInCare(asking, asking.query.PositionCode)
    const current = salaryOf(asking.company, holder)
    const staged = stagedOf(asking.company).byPosition.get(position.code)
    return { lstCurrentSalary: current, lstRevisedSalary: staged?.lines ?? current }
  },

  generateSalaryBreakup(asking) {
    positionInCare(asking, asking.query.PositionCode)
    return { lstCurrentSalary: null, lstRevisedSalary: breakupOf(ctcIn(asking.query.AnnualCTC)) }
  },

  saveRevisedSal(asking) {
    const { company, body } = asking
    const { position } = positionInCare(asking, body.PositionCode)
    const lines: SalaryLine[] = body.lstRevisedSalary
    // Ties the lines to the CTC they were made for: changing the amount without generating a new
    // breakup is refused, and so are fewer than two lines.
    if (lines.at(-2)?.yearlyValue !== ctcIn(body.AnnualCTC))
      refuse('The breakup does not belong to this CTC.')
    const staged = stagedOf(company)
    // Saving again replaces the lines staged for this position and gives a new id. The first id is
    // 501, as the counter is raised before use.
    staged.byPosition.set(position.code, { id: ++staged.lastId, lines })
    return { id: staged.lastId, message: null }
  },

  posCodeClearRevisedSal(asking) {
    const { position } = positionInCare(asking, asking.body.PositionCode)
    // Does nothing if no lines are staged. The details then show the current salary in both
    // columns again.
    stagedOf(asking.company).byPosition.delete(position.code)
  },
}
