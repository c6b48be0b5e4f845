import { firstTexts } from '#base/firstTexts'
import { t } from '#base/translate'
import { isShownAlready } from '#frame/broken'
import { alert, offerNewVersion } from '#frame/popups'
import { ajaxErrorCall, isAborted, RequestError, somethingWrong } from './errors'

/** The failures to fetch a part of the app's code. */
const missingCode = new WeakSet<Error>()

/** Whether a part of the app's code could not be fetched. */
export const isMissingCode = (error: unknown) => missingCode.has(error as Error)

async function tell(error: unknown) {
  if (error instanceof RequestError) ajaxErrorCall(error)
  else if (isMissingCode(error)) (await offerNewVersion()) || ajaxErrorCall()
  else
    alert({
      title: t(firstTexts.messageTitle.sorry),
      message: t(somethingWrong),
    })
}

/** Tells the user of every error that nobody catches. It still reaches the console. */
export function tellOfUncaught() {
  window.addEventListener('vite:preloadError', ({ payload }) => missingCode.add(payload))
  // Handlers, not listeners: the test runner overlooks the errors of a page that listens for them.
  window.onerror = (_message, _file, _line, _column, error) => {
    // The browser's own notices and other sites' scripts come without an error.
    if (error && !isAborted(error) && !isShownAlready()) tell(error)
  }
  window.onunhandledrejection = event => {
    if (isAborted(event.reason)) event.preventDefault()
    else tell(event.reason)
  }
}
