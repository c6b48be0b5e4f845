import { today } from '#base/days'
import { t } from '#base/translate'
import { type Id, isSameId } from '#server/read'
import { dayText } from '#ui/dayName'
import type {
  QuestionnaireAnswering,
  QuestionnaireFeedback,
  QuestionnairePeriod,
} from './questionnaire.server'
import type { OpenQuestionnaire } from './showQuestioner'

const isDated = ({ startDate, endDate }: QuestionnairePeriod) => !!startDate && !!endDate

export const periodName = (period: QuestionnairePeriod) =>
  isDated(period)
    ? [period.startDate, period.endDate].map(dayText).join('-')
    : `${period.evaluationFrequencyCode} ${t('Evaluation Phase')}`

/** The period that an evaluation waits for: its own phase, named after the frequency, or else the last that has begun. */
export function evaluationPeriod(periods: QuestionnairePeriod[], frequencyCode: Id) {
  const phases = periods.filter(one => !isDated(one))
  const begun = periods
    .filter(one => isDated(one) && one.startDate! <= today())
    .toSorted((one, other) => one.startDate!.localeCompare(other.startDate!))
  return (
    phases.find(one => isSameId(one.evaluationFrequencyCode, frequencyCode)) ??
    phases.at(0) ??
    begun.at(-1) ??
    periods.at(0)
  )
}

/** A manager answers only about a reportee, and anybody else only about themselves. */
export const mayAnswer = (
  status: QuestionnaireFeedback['status'],
  isManagerView: boolean,
  isTeamGoalView: boolean,
) => status.submitFeedbackEnabled && !status.isFinalized && isManagerView === isTeamGoalView

/** `managerId` is that of the person appraised. */
export function answeringOf(
  { apTemplateId, employeeId }: Pick<OpenQuestionnaire, 'apTemplateId' | 'employeeId'>,
  given: { userId: Id; managerId: Id; periodId: Id; isManagerView: boolean },
): QuestionnaireAnswering {
  const { userId, managerId, periodId, isManagerView } = given
  const appraised = employeeId ?? userId
  return {
    ApTemplateId: apTemplateId,
    FrequencyId: periodId,
    EmployeeId: appraised,
    LevelId: isManagerView ? 2 : 1,
    RespondentId: isManagerView ? managerId : appraised,
  }
}
