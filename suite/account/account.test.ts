/*
 * Checks that a token for staying signed in is worth nothing once its session is ended or the
 * password is changed. Each case starts with a phone that has already come back by its token once,
 * ends that token in its own way, and expects the very same return to be refused.
 */
import { expect, test } from 'vitest'
import { askSuite } from '#tests/askSuite'

/** A phone that stayed signed in, and has been opened again since. */
async function lostPhone() {
  const { ask } = askSuite('DEMO')
  const login = { Empcode: 'E1001', TokenValue: 'DEMO', Password: 'demo', KeepSignedIn: 'Y' }
  const [{ SAuthToken }] = (await ask('E1001', 'core', 'Auth/Login', login)).Table3
  const comeBack = () =>
    ask('E1001', 'core', 'kmsLogin', { EmployeeCode: 'E1001', SubscriptionName: 'DEMO', SAuthToken })
  await comeBack()
  return { ask, comeBack }
}

test.each([
  [
    'its session is ended',
    async ({ ask }) => {
      const sessions = await ask('E1001', 'microService', 'getActiveSessions')
      // The first sign-in and the return must share one Browser session: with a second one, ending
      // the first would prove little.
      const [browser, ...others] = sessions.filter(({ model }: { model: string }) => model === 'Browser')
      expect(others).toEqual([])
      await ask('E1001', 'microService', 'logoutSession', { id: browser.id })
    },
  ],
  [
    'the password is changed',
    ({ ask }) => ask('E1001', 'core', 'changePassword', { OldPassword: 'demo', NewPassword: 'Monsoon#27' }),
  ],
] satisfies [string, (phone: Awaited<ReturnType<typeof lostPhone>>) => Promise<unknown>][])(
  'a lost phone that stayed signed in asks for the password once %s',
  async (_, end) => {
    const phone = await lostPhone()
    await end(phone)
    await expect(phone.comeBack()).rejects.toThrow('Please sign in with your password.')
  },
)
