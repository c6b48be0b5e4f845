import { t } from '#base/translate'
import type { Container } from '../../shared/container'
import { gradeWeights } from '../../shared/grades'
import { badgeOf } from '../../shared/peerBadges'
import { goalsOf } from '../../shared/sheet'
import { sumOfWeights, twoDecimals } from '../../shared/twoDecimals'
import type { LevelScores, PanelEvaluation } from './evaluation.server'

export const levels = { employee: 1, manager: 2, reviewer: 3 } as const

/** The employee reads what the manager gave only where the sheet allows it. */
export const seesManagersPart = ({ LevelId, allowedToSeeManagerScore }: Container) =>
  LevelId > levels.employee || allowedToSeeManagerScore

export const scorerName = (level: number) => t(level === levels.employee ? 'Self' : 'Manager')

export const mostScore = 120

export const capped = (score: number) => Math.min(twoDecimals(score), mostScore)

export const scoreRating = (score: number) =>
  score > 100 ? 'A++' : score > 90 ? 'A+' : score > 80 ? 'A' : score > 60 ? 'B+' : 'B'

/** What is reached, in percent, where it earns this score of a weightage: the roundest figure that does. */
export function achievementOf(score: number, weightage: number) {
  const exact = (100 * score) / weightage
  const earns = (percent: number) => earned(percent, weightage) === twoDecimals(score)
  return [0, 1].map(digits => Number(exact.toFixed(digits))).find(earns) ?? twoDecimals(exact)
}

/** What a goal, or its stretch target, earns. */
export const earned = (achievement: number, weightage: number) => twoDecimals((achievement * weightage) / 100)

export const mean = (values: number[]) => (values.length ? sumOfWeights(values) / values.length : 0)

/** Whose figures a level works with: the reviewer gives none, and goes by the manager's. */
export const scorerOf = (level: number) => Math.min(level, levels.manager)

/** What the employee's or the manager's entries add up to. */
export function goalScores(evaluation: Pick<PanelEvaluation, 'Perspectives'>, scorer: number) {
  const entries = goalsOf(evaluation).flatMap(goal => goal.lstEvaluationDetails[scorer - 1] ?? [])
  return {
    goal: sumOfWeights(entries.map(one => one.Score)),
    stretch: sumOfWeights(entries.map(one => one.StretchScore)),
  }
}

/** Names the values that the employee or the manager has yet to give stars; the reviewer gives none. */
export function unratedValues({ lstAgile }: Pick<PanelEvaluation, 'lstAgile'>, level: number) {
  if (level === levels.reviewer) return []
  const isRated = ({ LevelId, Rating }: { LevelId: number; Rating: number }) => LevelId === level && !!Rating
  const open = lstAgile.filter(one => !one.lstAgileRatings.some(isRated))
  return open.map(({ CompetencyName }) => `${CompetencyName}: ${t('please rate this value first.')}`)
}

/** A level's three scores, and their totals by the weights of the employee's grade. */
export function scoresOf(evaluation: PanelEvaluation, level: number) {
  const scorer = scorerOf(level)
  const weights = gradeWeights(evaluation.grade)
  const { goal, stretch } = goalScores(evaluation, scorer)
  const ratings = evaluation.lstAgile.flatMap(one =>
    one.lstAgileRatings.filter(({ LevelId }) => LevelId === scorer),
  )
  const agile = twoDecimals(20 * mean(ratings.map(({ Rating }) => Rating)))
  // The employee evaluates before any badge is released.
  const badges = weights.peers && scorer === levels.manager ? evaluation.lstOtherFeedback : []
  const peers = twoDecimals(mean(badges.flatMap(({ BadgeID }) => badgeOf(BadgeID)?.score ?? [])))
  const totalWith = (goals: number) =>
    twoDecimals(
      weights.goals ? (goals * weights.goals + agile * weights.agile + peers * weights.peers) / 100 : goals,
    )
  return {
    goal,
    stretch,
    agile,
    peers,
    total: totalWith(goal),
    stretchTotal: capped(totalWith(goal + stretch)),
  }
}

/** What a level uploads for the final reports; the reviewer's needs the final score. */
export function levelScores(
  evaluation: PanelEvaluation,
  level: number,
  finalScore?: number,
): LevelScores | undefined {
  const { goal, stretch, agile, peers, total, stretchTotal } = scoresOf(evaluation, level)
  const own = {
    GoalScore: goal,
    StretchScore: stretch,
    AgileScore: agile,
    Othersfeedbackscore: peers,
    TotalScore: total,
    TotalScore_stretchscore: stretchTotal,
  }
  if (level === levels.employee) return { ...own, ReviewerRating: null }
  if (level === levels.manager) return { ...own, ReviewerRating: scoreRating(total) }
  if (level !== levels.reviewer || finalScore === undefined) return undefined
  const final = { StretchScore: finalScore, TotalScore: finalScore, TotalScore_stretchscore: finalScore }
  return { ...own, ...final, ReviewerRating: scoreRating(finalScore) }
}

export const hasNegative = (scores: LevelScores) =>
  Object.values(scores).some(score => typeof score === 'number' && score < 0)
