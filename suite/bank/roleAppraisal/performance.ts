/*
 * Works out the monthly scores of measured roles and turns percentages into grades. `scoresOf`
 * computes a figure for each KRA and month; `evaluationOf` lays these out as a table and
 * `monthlyResult` adds them up by month and averages them. The role's `weightages` decide which
 * KRAs take part and how much each can score.
 */
import { startOfMonth } from '#base/days'
import { type Company, isSameCode } from '#suite/company'
import { type Answers, refuse } from '#suite/suite'
import { allKras } from './catalogue'
import { notYours, type Role, rolesAs, todayAt } from './roles'

/**
 * The order gives the offset from April of `role.year`, so index 9 is January of the following
 * calendar year.
 */
const months = ['apr', 'may', 'jun', 'jul', 'aug', 'sep', 'oct', 'nov', 'dec', 'jan', 'feb', 'mar']

export const isMeasured = ({ kind }: Role) => kind.type !== 'Non Measurable'

export const sumOf = (figures: (number | undefined)[]) =>
  figures.reduce<number>((sum, figure = 0) => sum + figure, 0)

const tenths = (figure: number) => Math.round(figure * 10) / 10

/**
 * The lower bounds belong to the better grade: 75 is an A, 74.9 a B. AAA does not come from here;
 * it has to be given by hand.
 */
export const gradeFor = (percent: number) =>
  percent >= 90 ? 'AA' : percent >= 75 ? 'A' : percent >= 60 ? 'B' : 'C'

/** A month is scored once it is over. */
function scoresOf(company: Company, role: Role, kraId: number) {
  return months.map((_, index) => {
    const first = startOfMonth(`${role.year}-04-01`, index)
    // The role must cover the first of the month, so one that starts mid-month is scored from the
    // next month on.
    const isScored = role.from <= first && first <= role.to && first < startOfMonth(todayAt(company))
    // Gives 68 to 98, and the same figure on each call. Role 1, KRA 2 in April: 7 + 22 + 0 = 29,
    // so 97 percent; a weightage of 20 then scores 19.4.
    const percent = 68 + ((role.id * 7 + kraId * 11 + index * 13) % 31)
    return isScored ? tenths((role.weightages[kraId]! * percent) / 100) : undefined
  })
}

const assigned = (role: Role) => allKras.filter(({ id }) => role.weightages[id])

export const evaluationOf = (company: Company, role: Role) =>
  assigned(role).map(({ id, kraDescription, uom }) => ({
    kraId: id,
    kraDescription,
    measureDesc: uom,
    defaultWeightage: role.weightages[id],
    ...Object.fromEntries(
      scoresOf(company, role, id).map((score, index) => [`${months[index]}Score`, score ?? null]),
    ),
  }))

/** The latest month's score and the average of all months. */
export function monthlyResult(company: Company, role: Role) {
  const byKra = assigned(role).map(({ id }) => scoresOf(company, role, id))
  // Drops the months without a score, so that two months of 80 and 90 average 85 and are not
  // spread over twelve. With no month at all, `|| 1` avoids a division by zero.
  const totals = months.map((_, index) => sumOf(byKra.map(scores => scores[index]))).filter(Boolean)
  return { latest: tenths(totals.at(-1) ?? 0), average: tenths(sumOf(totals) / (totals.length || 1)) }
}

export const microService: Answers['microService'] = {
  getMonthlyEvaluationData(asking) {
    const { company, person, query } = asking
    if (!isSameCode(query.EmployeeCode, person.code)) notYours()
    // A missing id becomes NaN, which is falsy, and the first assigned measured role is taken.
    const wanted = Number(query.RoleUnitId)
    const role = rolesAs(asking, 'holder').find(
      one => one.assignedOn && isMeasured(one) && (!wanted || one.kind.id === wanted),
    )
    if (!role) return refuse('No Record found')
    const { latest, average } = monthlyResult(company, role)
    // Sets the average against the weightages, which may add up to less than 100: 81 out of 90 is
    // 90 percent, an AA.
    const percent = tenths((100 * average) / sumOf(Object.values(role.weightages)))
    return {
      evaluationAverageData: average
        ? [
            {
              averageScore: average,
              grade: gradeFor(percent),
              monthlyScore: latest,
              normalizedKraScore: percent,
            },
          ]
        : [],
      evaluationData: evaluationOf(company, role),
    }
  },

  getKRADetails({ query }) {
    const { id, kraDescription, groupDesc, uom } =
      allKras.find(kra => kra.id === Number(query.KRAId)) ?? refuse('No Record found')
    // A KRA without a unit has no hurdle or target. For id 3 they are 40 + 15 = 55 and 70 + 15 =
    // 85.
    return {
      kraDescription,
      groupDesc,
      measureDesc: uom,
      hurdle: uom && 40 + id * 5,
      target: uom && 70 + id * 5,
      definition: `${kraDescription} of the branch at the end of the month, against the target set for the year.`,
    }
  },
}
