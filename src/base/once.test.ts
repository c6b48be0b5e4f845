import { expect, onTestFinished, test, vi } from 'vitest'
import { onceALogin } from './once'
import { setUser, user } from './user'

test('what is asked while a login ends is asked again in the next one, and only there', async () => {
  const former = user
  onTestFinished(() => setUser(former))
  const ask = vi.fn(async () => 'token')
  const signIn = onceALogin(ask)
  setUser(undefined)
  await signIn()
  setUser({ authToken: 'next' })
  await Promise.all([signIn(), signIn()])
  // Whoever stays signed in gets another token with each return to the app.
  user!.authToken = 'renewed'
  await signIn()
  expect(ask).toHaveBeenCalledTimes(2)
})
