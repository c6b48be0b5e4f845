import { twoDecimals } from '#features/growth/performance/shared/twoDecimals'
import type { Person } from '#suite/company'
import { type Asking, kept, refuse } from '#suite/suite'
import { bands, numericRatings } from '../boardEvaluation'
import { competencies, legend } from '../competencyCatalogue'
import {
  countedGoals,
  type Goal,
  hasReached,
  levelOf,
  mustBeTurn,
  type Part,
  type Sheet,
  sheetOf,
} from './store'

/** What one evaluator has given a goal, or a part of one. */
interface Mark {
  /** A date is YYYY-MM-DD. */
  actual: string | number | null
  /** A step of five, or a percentage. */
  rating: number | null
}

interface CompetencyRating {
  rating: number | null
  comment: string | null
}

export const isNumeric = ({ cycle }: Sheet) => cycle.ratings === 'numeric'

/** What the person rates of these goals: each as a whole, or in a matrix the parts that are theirs. */
export const ratedBy = (sheet: Sheet, person: Person, goals = sheet.goals): (Goal | Part)[] =>
  sheet.cycle.variant === 'matrix'
    ? goals.flatMap(({ parts }) => parts).filter(({ manager }) => [sheet.owner, manager].includes(person))
    : goals

/** By evaluator, and there by the id of what was rated. Who had submitted from the start has rated everything. */
const ratingsOf = kept((sheet: Sheet) => {
  const ratings = (person: Person) => {
    const isDone = sheet.evaluatedBy.includes(person)
    const marks = (isDone ? ratedBy(sheet, person) : []).map(({ id, target }, index): [number, Mark] => {
      const isAhead = (index + levelOf(sheet, person)) % 2
      return [id, { actual: target, rating: isNumeric(sheet) ? 3 + isAhead : 85 + 20 * isAhead }]
    })
    const rated = (isDone ? competencies : []).map(({ id }): [number, CompetencyRating] => [
      id,
      { rating: 3 + (id % 2), comment: 'Steady all year.' },
    ])
    return { marks: new Map(marks), competencies: new Map(rated) }
  }
  return new Map([sheet.owner, ...sheet.managers].map(person => [person, ratings(person)]))
})

export const marksOf = (sheet: Sheet, person: Person) => ratingsOf(sheet).get(person)!.marks

export const competencyRatingsOf = (sheet: Sheet, person: Person) =>
  ratingsOf(sheet).get(person)!.competencies

/** Whose ratings the reader may see: the employee sees the managers' only at the end. */
export function evaluatorsSeen(sheet: Sheet, reader: Person) {
  const seesManagers = hasReached(sheet, reader === sheet.owner ? 'done' : 'manager')
  return [...new Set([sheet.owner, ...(seesManagers ? sheet.managers : [])])]
}

/** Refuses unless it is the asker's turn to evaluate, at the level that they name. */
export function mustBeEvaluator(
  asking: Asking,
  sheet: Sheet,
  level: unknown = levelOf(sheet, asking.person),
) {
  mustBeTurn(asking, sheet, 'self', 'manager')
  if (Number(level) !== levelOf(sheet, asking.person)) refuse('This is not your level.')
}

export function queriedSheet(asking: Asking) {
  const { GoalForWhom, AptemplateId, FrequencyCodeId } = asking.query
  return sheetOf(asking, GoalForWhom, AptemplateId, FrequencyCodeId)
}

/** The sheet that a micro-service's write names, where it is the asker's turn. */
export function sheetInTurn(asking: Asking) {
  const { goalForWhom, apTemplateId, frequencyCodeId, levelId } = asking.body
  const sheet = sheetOf(asking, goalForWhom, apTemplateId, frequencyCodeId)
  mustBeEvaluator(asking, sheet, levelId)
  return sheet
}

export const bestRating = (sheet: Sheet) =>
  isNumeric(sheet) ? numericRatings.length : bands.at(-1)!.EndRating

export function saveMark(sheet: Sheet, person: Person, id: number, mark: Mark) {
  const { actual, rating } = mark
  if (!ratedBy(sheet, person).some(one => one.id === id)) refuse('This goal is not yours to rate.')
  if (actual === null) refuse('An actual is needed.')
  if (typeof rating !== 'number' || rating < 0 || rating > bestRating(sheet))
    refuse('The rating is not on the scale.')
  marksOf(sheet, person).set(id, mark)
}

export function mustBeEvaluated(sheet: Sheet, person: Person) {
  if (ratedBy(sheet, person).some(({ id }) => !marksOf(sheet, person).has(id)))
    refuse('Not every goal has been evaluated.')
}

/** The weighted mean; nothing until there is a rating. */
function mean(items: { id: number; weightage: number }[], ratings: Map<number, { rating: number | null }>) {
  if (!items.some(({ id }) => ratings.has(id))) return null
  const total = (of: (item: (typeof items)[number]) => number) =>
    items.reduce((sum, item) => sum + of(item), 0)
  return twoDecimals(
    total(({ id, weightage }) => weightage * (ratings.get(id)?.rating ?? 0)) / total(one => one.weightage),
  )
}

/** The competencies' share of the total, in percent. */
export const competencyWeightage = 20

export function scoresOf(sheet: Sheet, person: Person) {
  const goals = mean(ratedBy(sheet, person, countedGoals(sheet)), marksOf(sheet, person))
  const competency = mean(competencies, competencyRatingsOf(sheet, person))
  const onGoalScale = ((competency ?? 0) / legend.length) * (isNumeric(sheet) ? numericRatings.length : 100)
  const goalShare = twoDecimals(((goals ?? 0) * (100 - competencyWeightage)) / 100)
  const competencyShare = twoDecimals((onGoalScale * competencyWeightage) / 100)
  const total = goals === null && competency === null ? null : twoDecimals(goalShare + competencyShare)
  return { goals, competency, goalShare, competencyShare, total }
}
