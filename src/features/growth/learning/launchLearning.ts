import { openOutside } from '#device/browser'
import { loading } from '#frame/loader'
import { type Address, navigate } from '#frame/pages'
import { alert } from '#frame/popups'
import { textMessages } from '#frame/texts'
import { t } from '#frame/translate'
import { aborted, isAborted } from '#server/errors'
import { user } from '#session/user'
import { sessionVars } from '#session/vars'
import {
  generateLMSToken,
  getLmsServerUrls,
  getMandatoryCourse,
  isModuleCompleted,
  lmsSsoTamrin,
  type MandatoryCourse,
  registerUserDevicePlayedID,
} from './learning.server'

declare global {
  interface LearningState {
    /** The induction course, its parts in their order, and which of them are still to be done. */
    orientationData?: MandatoryCourse
    orientationContentIds?: number[]
    orientationContentStatus?: { viewName: Address; status: boolean }[]
    quizActivity?: MandatoryCourse['quiz']
  }
}

const { messageTitle, messageButton, messages } = textMessages
const quiet = { quiet: true } as const

/** Runs a step until it succeeds or the user gives up, which leads home. */
async function insist<T>(step: () => Promise<T>, message: string): Promise<T> {
  for (;;)
    try {
      return await step().finally(loading())
    } catch (error) {
      if (isAborted(error)) throw error
      const answer = await alert({
        title: t(messageTitle.errorTitle),
        message: t(message),
        btnText: t(messageButton.retry),
        secondBtnTxt: t(messageButton.cancel),
      })
      if (answer === 'main') continue
      navigate('home')
      throw aborted()
    }
}

/** Gets the induction course and finds out which of its parts are still to be done. */
async function fetchOrientationContent() {
  const course = await getMandatoryCourse()
  const parts: [Address, number | undefined][] = [
    ['lmsWelcomePage', course.url[0]?.id],
    ['showDocument', course.files[0]?.cmid],
    ['lmsQuiz', course.quiz[0]?.id],
    ['lmsFeedback', course.feedback[0]?.cmid],
  ]
  const given = parts.filter((part): part is [Address, number] => part[1] !== undefined)
  Object.assign(sessionVars.lms!, {
    orientationData: course,
    quizActivity: course.quiz,
    orientationContentIds: given.map(([, id]) => id),
    orientationContentStatus: await Promise.all(
      given.map(async ([viewName, id]) => ({ viewName, status: !(await isModuleCompleted(id)) })),
    ),
  } satisfies LearningState)
}

/** Opens the first part of the induction that is still to be done, else the learner's dashboard. */
export function handleData() {
  const next = sessionVars.lms?.orientationContentStatus?.find(({ status }) => status)
  navigate(next?.viewName ?? 'LMSDashBoard')
}

/** Opens learning: new joiners begin with their induction. */
export async function launchKelvoLearnApp() {
  await insist(async () => {
    const { userId } = await getLmsServerUrls()
    sessionVars.lms = { ...sessionVars.lms, userId }
    if (!user?.lmsUserToken) await generateLMSToken(quiet)
  }, messages.techFetchError)
  registerUserDevicePlayedID().catch(() => {})
  if (user?.StatusCode?.toLowerCase() === 'exist') return navigate('LMSDashBoard')
  await insist(fetchOrientationContent, 'Unable to fetch mandatory course, please try again.')
  handleData()
}

/** Opens the client's own learning portal with the user signed in. */
export async function openLmsForTamrin() {
  const { Message } = await lmsSsoTamrin()
  const { protocol, href } = new URL(Message, location.href)
  if (Message && /^https?:$/.test(protocol)) openOutside(href)
  else await alert({ title: t(messages.techFetchError) })
}
