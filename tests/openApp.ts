import { onTestFinished, vi } from 'vitest'
import { readLanguage } from '#base/translate'
import { user } from '#base/user'
import { emptySessionVars } from '#base/vars'
import { fakeDevice } from '#device/fake'
import { confirmLoginOTP, login } from '#features/account/login/login.server'
import { type Address, isSettled, navigate, reloadPage } from '#frame/pages'
import { clearToasts } from '#frame/toast'
import { encryptPassword } from '#server/crypto'
import { forgetCompanyConfiguration, readCompanyConfiguration } from '#session/company'
import { completeLogin } from '#session/login'
import { logoutApp, sessionEnded } from '#session/logout'
import { createSuite } from '#suite/start'
import type { Suite } from '#suite/suite'
import { start } from '../src/main'
import { chatInPage } from './chatInPage'

interface Opened {
  /** Who is logged in: an employee's code, as the demo company has it. */
  as?: string
  /** DEMO, NEXT or AMBRA. */
  company?: string
  /** The page to open; after a login, the home page unless given. */
  route?: Address
  /** The company's clock, where the day of `clock.ts` won't do. */
  now?: string
  /** Arranges the demo company before the app asks it anything. */
  prepare?: (suite: Suite) => void
  /** The demo company of an earlier opening, for a walk that the next person goes on with. */
  suite?: Suite
}

const realFetch = window.fetch

let isStarted = false
let former: Suite | undefined

/** Opens the app against a demo company of the test's own, running in the page itself. */
export async function openApp({
  as,
  company = 'DEMO',
  route,
  now,
  prepare,
  suite = createSuite(),
}: Opened = {}) {
  if (now) suite.setTime(Date.parse(now))
  prepare?.(suite)

  // A late answer would be this test's.
  await vi.waitUntil(() => !former?.answering, { interval: 5, timeout: 60_000 })
  former = suite

  // What ends here is still the former test's: it asks that one's company.
  if (user) logoutApp()
  else emptySessionVars()
  // The login page would ask for the company that it remembers.
  forgetCompanyConfiguration()
  localStorage.clear()
  readLanguage()
  await sessionEnded

  let cookie = ''
  const line = { isCut: false }
  const ask: typeof fetch = async (input, init) => {
    const request = new Request(input, init)
    if (!new URL(request.url).pathname.startsWith('/suite/')) return realFetch(input, init)
    const { signal } = request
    signal.throwIfAborted()
    if (line.isCut) throw new TypeError('Failed to fetch')
    const sent = cookie
    const answered = suite.answer(request, sent)
    const aborted = new Promise<never>((_, reject) => {
      signal.addEventListener('abort', () => reject(new DOMException('', 'AbortError')))
    })
    const answer = await Promise.race([answered, aborted])
    // A late answer from before the login leaves the login's cookie alone.
    if (answer.cookie !== sent) cookie = answer.cookie
    Object.assign(fakeDevice.cookies, answer.pageCookies)
    // Nor does one from the test before set this one's clock.
    if (window.fetch !== ask) answer.response.headers.delete('Date')
    return answer.response
  }
  window.fetch = ask

  const chat = chatInPage(suite, line)

  fakeDevice.reset()
  clearToasts()
  // What the former test has pressed opens nothing here.
  document.body.click()
  location.hash = ''
  if (isStarted) await reloadPage()
  else {
    isStarted = true
    document.body.innerHTML = '<div id="app"></div>'
    await start(document.getElementById('app')!)
  }

  if (as) {
    await readCompanyConfiguration(company)
    const { password, syncValue } = encryptPassword('demo')
    const request = { Empcode: as, TokenValue: company, Password: password, SyncValue: syncValue }
    let reply = await login({ ...request, Source: 'mobile' })
    // Some are signed in elsewhere, or need a one-time password.
    if (reply.Code === 2) reply = await login({ ...request, Source: 'mobile', Confirmed: 2 })
    if (reply.Code === 3) reply = await confirmLoginOTP(reply.person!.TokenValue!, '123456')
    // A test that becomes a phone meets no offer of a PIN for it.
    localStorage.setItem(`doNotShow${as.toLowerCase()}`, 'true')
    await completeLogin(reply, 'password')
  }
  if (route) navigate(route)
  await vi.waitUntil(isSettled, { interval: 5, timeout: 60_000 })

  const online = (isOnline: boolean) => {
    line.isCut = !isOnline
    if (!isOnline) chat.drop()
    Object.defineProperty(navigator, 'onLine', { configurable: true, get: () => isOnline })
    window.dispatchEvent(new Event(isOnline ? 'online' : 'offline'))
  }
  onTestFinished(() => {
    if (line.isCut) online(true)
  })

  return { suite, online, chat }
}
