import { textMessages } from '#base/texts'
import { t } from '#base/translate'
import { user } from '#base/user'
import { openOutside } from '#device/browser'
import { loading } from '#frame/loader'
import { navigate } from '#frame/pages'
import { alert } from '#frame/popups'
import { aborted, isAborted } from '#server/errors'
import { quiet } from '#server/servers'
import {
  generateLMSToken,
  getLmsServerUrls,
  lmsSsoTamrin,
  registerUserDevicePlayedID,
} from './learning.server'

const { messageTitle, messageButton, messages } = textMessages

/** Whether to try again; who gives up is led home. */
export async function retryOrHome(message: string) {
  const from = location.hash
  const answer = await alert({
    title: t(messageTitle.errorTitle),
    message: t(message),
    btnText: t(messageButton.retry),
    secondBtnTxt: t(messageButton.cancel),
  })
  if (answer !== 'main' && location.hash === from) navigate('home')
  return answer === 'main'
}

/** Runs a step until it succeeds or the user gives up. */
async function insist<T>(step: () => Promise<T>, message: string): Promise<T> {
  for (;;)
    try {
      return await step().finally(loading())
    } catch (error) {
      if (isAborted(error) || !(await retryOrHome(message))) throw aborted()
    }
}

/** Opens learning, unless the user has gone elsewhere meanwhile. New joiners begin with their induction. */
export async function launchKelvoLearnApp() {
  const from = location.hash
  await insist(async () => {
    await getLmsServerUrls()
    if (!user?.lmsUserToken) await generateLMSToken(quiet)
  }, messages.techFetchError)
  registerUserDevicePlayedID().catch(() => {})
  const firstOpenStep = async () => (await import('./induction/sequence')).firstOpenStep()
  const start =
    user?.StatusCode?.toLowerCase() === 'exist'
      ? 'LMSDashBoard'
      : await insist(firstOpenStep, 'Unable to fetch mandatory course, please try again.')
  if (location.hash === from) navigate(start)
}

/** Opens the client's own learning portal with the user signed in. */
export async function openLmsForTamrin() {
  const { Message } = await lmsSsoTamrin()
  const { protocol, href } = new URL(Message, location.href)
  if (Message && /^https?:$/.test(protocol)) openOutside(href)
  else await alert({ title: t(messages.techFetchError) })
}
