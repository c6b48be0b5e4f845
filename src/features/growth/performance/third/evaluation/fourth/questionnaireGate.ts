/*
 * Holds back a submission until the questionnaire of the sheet's template is finalized for the
 * current period. It answers true where no questionnaire or period applies.
 */
import { textMessages } from '#base/texts'
import { t } from '#base/translate'
import { alert } from '#frame/popups'
import type { Id } from '#server/read'
import type { OpenSheet } from '../../openSheet'
import { answeringOf, evaluationPeriod } from '../../questionnaire/answering'
import {
  getQuestionerConfiguration,
  isQuestionnaireFinalized,
} from '../../questionnaire/questionnaire.server'
import { openQuestionnaire } from '../../questionnaire/showQuestioner'

/** Whether the user has finalized the template's questionnaire, if it has one. Where not, the alert leads there. */
export async function checkQuestionerFeedBackFilledOrNot(sheet: OpenSheet, userId: Id, signal: AbortSignal) {
  const { data: configuration } = await getQuestionerConfiguration(sheet.APTemplateId, signal)
  const period = configuration && evaluationPeriod(configuration.frequency, sheet.FrequencyCodeId)
  if (!period) return true
  // Level 1 answers for itself; from level 2 on, the employee's id and name are added.
  const isManagerView = sheet.LevelId > 1
  // Serves both the check and the opening, so the alert leads to the very questionnaire that was
  // found unfinished.
  const opening = {
    apTemplateId: sheet.APTemplateId,
    awaitedPeriod: period.id,
    ...(isManagerView && { employeeId: sheet.GoalForWhom, employeeName: sheet.GoalForWhomName }),
  }
  const answering = answeringOf(opening, { userId, managerId: userId, periodId: period.id, isManagerView })
  if (await isQuestionnaireFinalized({ ...answering, LevelId: sheet.LevelId }, signal)) return true
  const answer = await alert({
    title: t(textMessages.messageTitle.alert),
    message: t('Please finalize the questionnaire before you submit.'),
    btnText: t('Open'),
    secondBtnTxt: t('Cancel'),
  })
  if (answer === 'main') openQuestionnaire(configuration, opening)
  // False even after “Open”: the user has to submit again once the questionnaire is finalized.
  return false
}
