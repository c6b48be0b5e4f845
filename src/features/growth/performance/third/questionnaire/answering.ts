import { t } from '#frame/translate'
import { dayText } from '#ui/dayName'
import type { Answering, Feedback, Period } from './questionnaire.server'
import type { OpenQuestionnaire } from './showQuestioner'

const isDated = ({ startDate, endDate }: Period) => !!startDate && !!endDate

export const periodName = (period: Period) =>
  isDated(period)
    ? [period.startDate, period.endDate].map(dayText).join('-')
    : `${period.evaluationFrequencyCode} ${t('Evaluation Phase')}`

/** The period that belongs to the evaluation has no dates of its own. */
export const evaluationPeriod = (periods: Period[]) => periods.find(one => !isDated(one)) ?? periods.at(0)

/** A manager answers only about a reportee, and anybody else only about themselves. */
export const mayAnswer = (status: Feedback['status'], isManagerView: boolean, isTeamGoalView: boolean) =>
  status.submitFeedbackEnabled && !status.isFinalized && isManagerView === isTeamGoalView

export function answeringOf(
  {
    apTemplateId,
    employeeId,
    managerId,
  }: Pick<OpenQuestionnaire, 'apTemplateId' | 'employeeId' | 'managerId'>,
  { userId, periodId, isManagerView }: { userId: number; periodId: number; isManagerView: boolean },
): Answering {
  const appraised = employeeId ?? userId
  const manager = employeeId ? userId : managerId
  return {
    ApTemplateId: apTemplateId,
    FrequencyId: periodId,
    EmployeeId: appraised,
    LevelId: isManagerView ? 2 : 1,
    RespondentId: isManagerView ? manager : appraised,
  }
}
