import { Happening } from '#base/happening'
import { getCompanyCode } from '#base/identity'
import { t } from '#base/translate'
import { user } from '#base/user'
import { sessionVars } from '#base/vars'
import { loading } from '#frame/loader'
import { alert } from '#frame/popups'
import { apisController } from '#server/addresses'
import { aborted, isAborted, needNetwork } from '#server/errors'
import { getPendingSurveys, getTriggerBaseSurvey, type Survey } from './outside.server'
import { openSignedIn } from './signedIn'

declare global {
  interface SessionVars {
    /** The surveys that wait for the user. */
    surveyObj: Survey[]
    /** The path of the survey that the user put off last. */
    surveyPutOff: string
  }
}

/** The user has left a survey's window, and it is known again which surveys wait. */
export const surveyLeft = new Happening()

/** Opens one survey by its path, or the page of all of them with the user signed in. */
export const showSurveyInAppBrowser = (path = '') =>
  openSignedIn(
    path
      ? `${apisController.base('_mService')}survey/${path}`
      : apisController.address('_mService', 'surveyInAppLaunch'),
    {
      signIn: path
        ? undefined
        : () => {
            const login = { AuthToken: user?.authToken ?? '', SubscriptionName: getCompanyCode() }
            return `App.Controller.InitApp(${JSON.stringify(login)})`
          },
      onExit: () => user && getPendingSurveyList().then(() => surveyLeft.tell()),
    },
  )

/** Finds out which surveys wait for the user. A failure leaves what was known. */
export async function getPendingSurveyList() {
  try {
    sessionVars.surveyObj = await getPendingSurveys()
  } catch (error) {
    if (isAborted(error)) throw error
  }
}

/** Lets an action go on unless one of the surveys comes first; the user may put off what isn't mandatory. */
async function checkTriggerBaseSurveyLogic(surveys: Survey[], actionSource: string) {
  const due = surveys.find(survey => survey.actionSource === actionSource)
  if (!due) return
  const answer = await alert({
    title: due.surveyName || t('Survey'),
    message: t('Please answer this short survey first.'),
    btnText: t('Open the survey'),
    secondBtnTxt: due.isMandatory ? t('Cancel') : t('Later'),
  })
  if (answer === 'second' && !due.isMandatory) {
    sessionVars.surveyPutOff = due.surveyPath
    return
  }
  if (answer === 'main') await showSurveyInAppBrowser(due.surveyPath)
  throw aborted()
}

/**
 * Asks at once for the survey that an action triggers. What this gives lets the action go on after it. `secret` goes out
 * encrypted with a punch by password.
 */
export function triggerBaseSurvey(actionSource: string, secret?: string) {
  const asked = getTriggerBaseSurvey(secret ?? '').catch(() => [])
  return async () => {
    await needNetwork()
    await checkTriggerBaseSurveyLogic(await asked.finally(loading()), actionSource)
  }
}

/** A survey may come before the claims. */
export async function beforeClaims() {
  await getPendingSurveyList().finally(loading())
  await checkTriggerBaseSurveyLogic(sessionVars.surveyObj ?? [], 'claimsLanding')
}

/** The same on the claims' own page, which doesn't offer again what was put off on the way there. */
export function offerClaimsSurvey() {
  const { surveyObj = [], surveyPutOff } = sessionVars
  const due = surveyObj.filter(({ surveyPath, isMandatory }) => isMandatory || surveyPath !== surveyPutOff)
  return checkTriggerBaseSurveyLogic(due, 'claimsLanding')
}
