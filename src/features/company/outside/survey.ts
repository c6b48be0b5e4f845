import { loading } from '#frame/loader'
import { alert } from '#frame/popups'
import { t } from '#frame/translate'
import { apisController } from '#server/addresses'
import { communication } from '#server/communication'
import { encryptPassword } from '#server/crypto'
import { aborted, isAborted, networkError } from '#server/errors'
import { getCompanyCode } from '#session/identity'
import { user } from '#session/user'
import { sessionVars } from '#session/vars'
import { getPendingSurveys, type Survey } from './outside.server'
import { openSignedIn } from './signedIn'

declare global {
  interface SessionVars {
    /** The surveys that wait for the user. */
    surveyObj: Survey[]
  }
}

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
      onExit: getPendingSurveyList,
    },
  )

/** Finds out which surveys wait for the user. A failure leaves what was known. */
export async function getPendingSurveyList() {
  try {
    sessionVars.surveyObj = (await getPendingSurveys()).data ?? []
  } catch (error) {
    if (isAborted(error)) throw error
  }
}

/** Lets an action go on unless one of the surveys comes first; the user may put off what isn't mandatory. */
export async function checkTriggerBaseSurveyLogic(surveys: Survey[], actionSource: string) {
  const due = surveys.find(survey => survey.actionSource === actionSource)
  if (!due) return
  const answer = await alert({
    title: due.surveyName,
    message: t('Please answer this short survey first.'),
    btnText: t('Open the survey'),
    secondBtnTxt: due.isMandatory ? t('Cancel') : t('Later'),
  })
  if (answer === 'second' && !due.isMandatory) return
  if (answer === 'main') await showSurveyInAppBrowser(due.surveyPath)
  throw aborted()
}

/** Lets an action go on, after the survey that it triggers; `secret` goes out encrypted with a punch by password. */
export async function triggerBaseSurvey(actionSource: string, secret?: string) {
  if (!navigator.onLine) {
    await networkError()
    throw aborted()
  }
  const { password: input, syncValue: syncVal } = encryptPassword(secret ?? '')
  const reply = await communication<{ code: number; data?: Survey[] }>({
    base: '_mService',
    key: 'getTriggerBaseSurvey',
    body: { input, syncVal },
    timeout: 10_000,
  })
    .catch(() => undefined)
    .finally(loading())
  if (reply?.code === 1) await checkTriggerBaseSurveyLogic(reply.data ?? [], actionSource)
}

/** A survey may come before the claims. */
export async function beforeClaims() {
  await getPendingSurveyList()
  await checkTriggerBaseSurveyLogic(sessionVars.surveyObj ?? [], 'claimsLanding')
}
