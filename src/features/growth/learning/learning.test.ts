/*
 * Drives the launch of learning through a whole app and a fake server, checking where the user
 * ends up and what that server was asked. Most tests hold back or spoil one reply, act while the
 * launch is under way, and then look at the address hash. The token renewal in `asLearner` is
 * covered by two calls that overlap, and the last test by a sign-in that keeps failing.
 */
import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { user } from '#base/user'
import { sessionVars } from '#base/vars'
import { fakeDevice } from '#device/fake'
import { launch } from '#features/home/menu/launch'
import { backButtonHandler } from '#frame/back'
import { unread } from '#server/read'
import { openApp } from '#tests/openApp'
import { sees } from '#tests/taps'
import { getMandatoryCourse } from './induction/induction.server'
import { isModuleCompleted, learningServerRequest } from './learning.server'

test('leads an employee to the dashboard and registers the phone', async () => {
  localStorage.setItem('Player_ID', 'push-7')
  const { suite } = await openApp({ as: 'E1001', route: 'holiday_list' })
  localStorage.setItem('Player_ID', 'push-7')
  await launch('launchKelvoLearnApp')
  expect(location.hash).toBe('#LMSDashBoard')
  await expect
    .poll(() => suite.last('add_notification_details'))
    .toEqual({
      wsToken: user!.lmsUserToken,
      wsfunction: 'add_notification_details',
      user_id: '1001',
      player_id: 'push-7',
    })

  // The server forgets the token while the app still holds it, so the next calls get a stale reply
  // and must renew.
  suite.logins.delete(user!.lmsUserToken!)
  // This call goes out with the old token and its reply waits, while the next call renews the
  // token.
  const release = suite.hold('check_module_completed')
  const late = isModuleCompleted('11')
  expect(await getMandatoryCourse()).toMatchObject({ fullname: 'Welcome to Kelvo Textiles' })
  expect(user!.lmsUserToken).toBe(sessionVars.lms!.userToken)
  release()
  await late
  // One sign-in came from the launch and one from the renewal. The held call finds a newer token
  // than its own and takes that, so there is no third.
  expect(suite.asked('login/token')).toHaveLength(2)
})

test('who goes back while learning is on its way is left there', async () => {
  const { suite } = await openApp({ as: 'E1001', route: 'holiday_list' })
  // The launch needs these addresses first, so holding them leaves time to press back.
  const release = suite.hold('getLmsServerUrls')
  const launched = launch('launchKelvoLearnApp')
  backButtonHandler()
  await expect.poll(() => location.hash).toBe('#home')
  release()
  // Only when the launch has ended does the next check prove that it didn't navigate late.
  await launched
  expect(location.hash).toBe('#home')
})

test('leads a new joiner to the first part of the induction that is still to be done', async () => {
  const { suite } = await openApp({ as: 'E1010', route: 'holiday_list', now: '2026-12-26T06:00Z' })
  await learningServerRequest('set_module_completed', { coursemoduleid: 11 }, unread)
  suite.trouble('mandatory_course', { status: 500 })
  // Not awaited here, as Retry has to be pressed while the launch is still running.
  const launched = launch('launchKelvoLearnApp')
  await expect.element(page.getByText('Unable to fetch mandatory course, please try again.')).toBeVisible()
  await page.getByRole('button', { name: 'Retry' }).click()
  await launched
  expect(location.hash).toBe('#showDocument')
})

test("opens the client's own learning portal, signed in", async () => {
  const { suite } = await openApp({ as: 'E1001', company: 'NEXT', route: 'holiday_list' })
  await launch('openLmsForTamrin')
  expect(suite.last('lmsSsoTamrin')).toEqual({ Token: user!.authToken, TokenValue: 'NEXT' })
  expect(fakeDevice.opened).toEqual([new URL('/suite/portal/learning', location.href).href])
})

test('a page whose sign-in a gateway gave up asks nobody whether it has arrived', async () => {
  await openApp({
    as: 'E1001',
    route: 'LMSDashBoard',
    prepare: suite => suite.trouble('login/token', { status: 504, times: 9 }),
  })
  await sees('Something went wrong. Please try again.')
  // Checked after the error is on show, since absence would prove nothing on a page not yet drawn.
  await expect.element(page.getByText(/whether it has arrived/)).not.toBeInTheDocument()
})
