/*
 * Checks that a token is fetched and stored, that a failed load can be repeated, and that nothing
 * is loaded when the captcha is off. The first test replaces document.head.append, so no real
 * script is requested.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { settings } from '#base/settings'
import { sessionVars } from '#base/vars'
import { checkReCaptcha } from './captcha'

const before = { ...settings }

beforeEach(() => {
  delete sessionVars.reCaptchaValue
})

afterEach(() => {
  vi.restoreAllMocks()
  vi.unstubAllGlobals()
  // Assigning the copy alone would leave behind keys that it lacks, so these three are cleared
  // first and then overwritten by their old values.
  Object.assign(
    settings,
    { reCaptchaFake: undefined, reCaptchaEnable: undefined, gReCaptcha: undefined },
    before,
  )
})

test('a token comes from the service, after a failure too', async () => {
  Object.assign(settings, { reCaptchaFake: '', reCaptchaEnable: true, gReCaptcha: btoa('site key') })
  const execute = vi.fn(async () => 'token')
  vi.stubGlobal('grecaptcha', { ready: (run: () => void) => run(), execute })
  const answers = ['error', 'load']
  const append = vi.spyOn(document.head, 'append').mockImplementation(script => {
    // Fired later, as in a browser: within append, the error handler would clear the kept promise
    // before load has assigned it.
    setTimeout(() => (script as HTMLElement).dispatchEvent(new Event(answers.shift()!)))
  })

  expect(await checkReCaptcha()).toBeUndefined()
  expect(sessionVars.reCaptchaValue).toBeUndefined()

  expect(await checkReCaptcha()).toBe('token')
  expect(sessionVars.reCaptchaValue).toBe('token')
  expect(execute).toHaveBeenCalledExactlyOnceWith('site key', { action: 'submit' })
  expect((append.mock.lastCall![0] as HTMLScriptElement).src).toMatch(/\?render=site%20key$/)
})

test('switched off, nothing is loaded', async () => {
  Object.assign(settings, { reCaptchaFake: '', reCaptchaEnable: false })
  const append = vi.spyOn(document.head, 'append')
  expect(await checkReCaptcha()).toBeUndefined()
  expect(append).not.toHaveBeenCalled()
})
