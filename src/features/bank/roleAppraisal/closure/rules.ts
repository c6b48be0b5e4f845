import { t } from '#base/translate'
import { type TextRule, textFault } from '#ui/countedText'
import type { DiscretionaryList, ReviewedRole, ScoredKra } from './closure.server'

export const isMeasurable = ({ roleType }: { roleType: string }) =>
  roleType.toLowerCase() !== 'non measurable'

export const closureRemark: TextRule = { name: 'remark', maxLength: 200, needsNoLetter: true }

export interface AppraisalScore {
  /** Of its field. */
  name: string
  kra: ScoredKra
  score: string
}

/** A closure as its fields show it. */
export interface Closure {
  scores: AppraisalScore[]
  ease?: AppraisalScore
  parameters: { name: string; parameterCode: string; label: string; value: string }[]
  grade: string
  remark: string
}

interface Stored {
  kras?: ScoredKra[]
  ease?: ScoredKra
  discretionary?: DiscretionaryList
}

/** What the RepA gave before, overlaid by what was entered into the fields of these names. */
export function closureOf(
  { kras = [], ease, discretionary }: Stored,
  entered: Partial<Record<string, string>>,
): Closure {
  const scoreOf = (name: string, kra: ScoredKra) => ({ name, kra, score: entered[name] ?? kra.repaScore })
  return {
    scores: kras.map(kra => scoreOf(`kra${kra.id}`, kra)),
    ease: ease && scoreOf('ease', ease),
    parameters: (discretionary?.roleCloserDescretionaryKRA ?? []).map(parameter => {
      const { parameterCode, parameterDescription, repaDecretinaryValue } = parameter
      const name = `discretionary${parameterCode}`
      const value = entered[name] ?? String(repaDecretinaryValue ?? '')
      return { name, parameterCode, label: parameterDescription || parameterCode, value }
    }),
    grade: entered.grade ?? discretionary?.gradingRemarkDetails.repaGrading ?? '',
    remark: entered.remark ?? '',
  }
}

/** 0 is none: nobody gives the ease KRA a weightage of its own. */
export const limitOf = ({ kra: { defaultWeightage, userWeightage } }: AppraisalScore) =>
  Math.min(defaultWeightage || Infinity, userWeightage || Infinity)

export const isAboveWeightage = (score: AppraisalScore) => Number(score.score) > limitOf(score)

const tooHigh = (score: AppraisalScore) =>
  isAboveWeightage(score) && `KRA weightage can not be greater than ${limitOf(score)}`

/** What keeps a closure from being saved, by the field's name and in the order of the screen. */
export function closureFaults({ scores, ease, grade, remark }: Closure, needsGrade: boolean) {
  return {
    ...Object.fromEntries(
      scores.map(one => [one.name, one.score ? tooHigh(one) : 'Please enter a score for every KRA.']),
    ),
    ease: ease && tooHigh(ease),
    grade: needsGrade && !grade && 'Please select a grade.',
    remark: textFault(remark, closureRemark),
  }
}

export const sumOfScores = (figures: (string | number)[]): number =>
  figures.reduce<number>((total, figure) => total + (Number(figure) || 0), 0)

/** A sum with the most that it could be, where that is known. */
export const totalOf = (total: number, most: number) =>
  most && Number.isFinite(most) ? t('{count} of {total}', { count: total, total: most }) : total

/** The names of all that would bring the employee nothing. */
export const withoutPoints = ({ scores, ease, parameters }: Closure) => [
  ...[...scores, ...(ease ? [ease] : [])]
    .filter(({ score }) => !Number(score))
    .map(({ kra }) => kra.kraDescription),
  ...parameters.filter(({ value }) => !Number(value)).map(({ label }) => t(label)),
]

/** The RepA's KRA score with the ease score, of which -1 means none. */
export function repaKraScore({ repaNormalKraScore: normal, repaEaseScore: ease }: ReviewedRole) {
  const given = [normal, ease].filter(score => score !== undefined && score >= 0) as number[]
  return given.length ? Number(given.reduce((total, score) => total + score).toFixed(2)) : undefined
}
