import { lastServerTime } from '#base/clock'
import { sessionVars } from '#base/vars'
import { hasModerationRating } from './container'
import type { PolicyDates } from './policies'

type Bound = Exclude<keyof PolicyDates, 'LevelId'>

interface Gate {
  result: boolean
  /** Says why not. */
  message: string | null
}

/** A text that is no date closes nothing. */
function boundOf(field?: Bound) {
  const text = field && sessionVars.newPmsDashboard?.datesForPolicy?.[0]?.[field]
  return text && /[T-]/.test(text) ? Date.parse(text) : Number.NaN
}

/** Whether a step of the appraisal is open, by the last time that a server told. */
function gate(step: string, end: Bound, start?: Bound): Gate {
  const time = lastServerTime() ?? Number.NaN
  if (time > boundOf(end)) return { result: false, message: `${step} date closed.` }
  if (time < boundOf(start)) return { result: false, message: `${step} not started yet.` }
  return { result: true, message: null }
}

export const pmsController = {
  checkGoalEvaluationAllowedOrNot: () => gate('Evaluation', 'EvaluationEndDate', 'EvaluationStartDate'),
  checkGoalSettingAllowedOrNot: () => gate('Goals setting', 'GoalSettinEndDate', 'GoalSettinStartDate'),
  checkGoalApprovalProcessAllowedOrNot: () =>
    gate('Goals approval process', 'GoalApprovalEnddate', 'GoalApprovalStartdate'),
  checkAGILEProcessAllowedOrNot: () => gate('AGILE process', 'AgileEndDate', 'AgileStartDate'),
  checkFeedbackProcessAllowedOrNot: () =>
    gate("Peer's Feedback process", 'OthersFeedbackEndDate', 'OthersFeedbackStartDate'),
  /** Tasks may be written before the evaluation starts, too. */
  checkTaskCreateUpdateAllowedOrNot: () => gate('Evaluation', 'EvaluationEndDate'),
  /** Whether a moderation rating has been given: the goals don't change any more. */
  checkMRGCU: () => hasModerationRating(sessionVars.pmsCurrentGoalAttributes ?? {}),
}
