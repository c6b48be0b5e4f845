import { sessionSignal } from '#base/scope'
import { openInApp } from '#device/browser'
import { loading } from '#frame/loader'
import { needNetwork } from '#server/errors'
import { lmsToast } from '../alerts'
import type { Content } from '../courses/course'
import { markModuleAsComplete } from '../learning.server'
import { getCookie } from './media.server'
import { holdScreenUpright, letScreenTurn } from './rotation'

const isWebAddress = (address: string) => /^(https?:\/)?\//i.test(address)

/** Runs a SCORM or an interactive package over the page that asks for it. It counts when its window closes. */
export async function playPackage({ address, cmid }: Content, title: string, page: AbortSignal) {
  if (!isWebAddress(address)) return lmsToast('No content exists.', title, 'warning')
  await needNetwork()
  const login = sessionSignal()
  // Without the cookie, the package's page asks for a login itself.
  await getCookie()
    .catch(() => {})
    .finally(loading())
  login.throwIfAborted()
  page.throwIfAborted()
  let hasFailed = false
  letScreenTurn()
  await openInApp(address, {
    onError() {
      hasFailed = true
      lmsToast('The content could not be loaded.', title, 'error')
    },
    onExit() {
      holdScreenUpright()
      if (!hasFailed && !login.aborted) markModuleAsComplete(cmid)
    },
  })
}
