import { textMessages } from '#base/texts'
import { t } from '#base/translate'
import { sessionVars } from '#base/vars'
import { currentPage, navigate } from '#frame/pages'
import { alert } from '#frame/popups'
import type { Id } from '#server/read'
import { getQuestionerConfiguration, noAnswer, type QuestionnaireConfiguration } from './questionnaire.server'

interface Opening {
  apTemplateId: Id
  /** The reportee through whom a manager comes. */
  employeeId?: Id
  employeeName?: string
  /** The period that an evaluation waits for; once it is finalized, the page leads back there. */
  awaitedPeriod?: Id
}

export type OpenQuestionnaire = QuestionnaireConfiguration & Opening

declare global {
  interface SessionVars {
    selectedQuestionerConfig: OpenQuestionnaire
  }
}

export function openQuestionnaire(configuration: QuestionnaireConfiguration, opening: Opening) {
  sessionVars.selectedQuestionerConfig = { ...configuration, ...opening }
  navigate('questionerPMS')
}

/** Opens a template's questionnaire, or says why not. */
export async function showQuestioner(opening: Opening): Promise<void> {
  const { code, data, message } = await getQuestionerConfiguration(
    opening.apTemplateId,
    currentPage()?.signal,
  )
  if (code === 1 && data) return openQuestionnaire(data, opening)
  const answer = await alert({
    title: t(textMessages.messageTitle.ohSnapTitle),
    message: t(message || noAnswer),
    btnText: t('Retry'),
    secondBtnTxt: t('Cancel'),
  })
  if (answer === 'main') return showQuestioner(opening)
}
