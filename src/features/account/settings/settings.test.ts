/*
 * Tests the settings page and the pages it leads to: language, feedback mail, modules,
 * notifications and the company's configuration. Much of it is about bad timing and refusals,
 * which suite brings about: trouble() makes a call fail or be refused, and hold() keeps answers
 * back until the function it returns is called. The tests then check that the screen and the
 * server agree again, that refused changes go back and that typed text isn't lost. Moving between
 * pages is done through location.hash.
 */
import { expect, onTestFinished, test, vi } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { language } from '#base/translate'
import { untilCalm } from '#tests/calm'
import { comeBack } from '#tests/comeBack'
import { openApp } from '#tests/openApp'
import { button, field, told } from '#tests/taps'
import { feedbackMail } from './feedbackMail'

const heading = (name: string) => page.getByRole('heading', { name })

test('offers each page to those who may open it', async () => {
  await openApp({ as: 'E1001', route: 'settings' })
  await expect.element(heading('Display')).toBeVisible()
  // query() doesn't wait, so the heading above has to be there first; on a page not yet drawn this
  // would pass for nothing.
  expect(heading('Administration').query()).toBeNull()

  await openApp({ as: 'H1001', route: 'settings' })
  await page.getByRole('link', { name: 'App configuration' }).click()
  await expect.element(heading('App configuration')).toBeVisible()
})

test('switches the language and keeps it', async () => {
  const { suite } = await openApp({ as: 'E1001', route: 'my_swipes' })
  // The swipes are seen in English first, so that the same page can later be shown to follow the
  // new language.
  await expect.element(button(/, Present$/).first()).toBeVisible()
  location.hash = '#settings'
  await button(/^Language/).click()
  await button('हिन्दी').click()
  await expect.element(heading('सेटिंग्स')).toBeVisible()
  await expect.element(page.getByRole('switch', { name: 'डार्क मोड' })).toBeVisible()
  // The server knows the language by its ID, sent as text.
  await expect.poll(() => suite.last('updateMyLanguagePreference')).toMatchObject({ appLanguageId: '2' })
  location.hash = '#my_swipes'
  await expect.element(button(/, उपस्थित$/).first()).toBeVisible()
  location.hash = '#settings'
  await expect.element(heading('सेटिंग्स')).toBeVisible()

  // With this check failing, the way back to English still works, but Hindi is refused with a
  // message and the language in use stays.
  suite.trouble('checkLanguageUpdateAvailableOrNot', { status: 500 })
  await button(/^भाषा/).click()
  await button('English').click()
  await expect.element(heading('Settings')).toBeVisible()
  await button(/^Language/).click()
  await button('हिन्दी').click()
  await expect
    .element(page.getByText('This language is not available right now. Please try again later.'))
    .toBeVisible()
  expect(language.value.code).toBe('english')
})

test('a store of languages that never answers locks nobody out', async () => {
  await openApp({ as: 'E1001', route: 'settings' })
  const { fetch } = window
  // Requests for language files hang until their signal aborts them; all others go through to the
  // real fetch kept above.
  window.fetch = (input, init) =>
    String(input).includes('/files/language/')
      ? new Promise((_, reject) => init?.signal?.addEventListener('abort', reject))
      : fetch(input, init)
  const { timeout } = AbortSignal
  // Makes time limits a hundred times shorter, so 30000 ms pass in 300. The original was taken out
  // beforehand, because calling AbortSignal.timeout in here would call the mock again without end.
  const quick = vi.spyOn(AbortSignal, 'timeout').mockImplementation(ms => timeout.call(AbortSignal, ms / 100))
  // Other tests need the real time limits back, even if this one fails.
  onTestFinished(() => quick.mockRestore())
  await button(/^Language/).click()
  await button('हिन्दी').click()
  await told('This language is not available right now.')
  await expect.element(heading('Settings')).toBeVisible()
})

test('writes a mail that says who writes, with everything encoded', async () => {
  await openApp({ as: 'E1001', company: 'NEXT' })
  // Reading the address back as a URL decodes it, so the checks compare plain text and would
  // notice a character that was not encoded.
  const mail = new URL(await feedbackMail())
  expect(mail.searchParams.get('subject')).toBe('Feedback from NEXT-e1001')
  expect(mail.searchParams.get('body')).toContain('Company Code : NEXT\r\nEmployee Code : e1001\r\n')
  // A missing entry in localStorage is null, which the template writes out as a word.
  expect(mail.searchParams.get('body')).toContain('Player ID : null')
  expect(mail.href).not.toContain('undefined')
})

test('puts a module away and remembers what the user wants to be told of', async () => {
  const { suite } = await openApp({ as: 'E1001', route: 'setupModule' })
  await page.getByRole('searchbox').fill('regu')
  // The typed text isn't in the module's own name but in the line of what else leaves the menu
  // with it; the accessible name holds both.
  await expect.element(page.getByRole('switch')).toHaveAccessibleName('Attendance Also Regularize')
  await page.getByRole('searchbox').fill('tr')
  const travel = page.getByRole('switch', { name: 'Travel' })
  await expect.element(travel).toBeChecked()
  expect(page.getByRole('switch').all()).toHaveLength(1)
  await travel.click()
  await expect.poll(() => suite.last('updateMenuItem')).toEqual({ code: 'Travel', isActive: false })
  // A single character doesn't count as a search, so the list is long again.
  await page.getByRole('searchbox').fill('t')
  await expect.poll(() => page.getByRole('switch').all().length).toBeGreaterThan(5)

  location.hash = 'notificationSettings'
  const birthdays = page.getByRole('switch', { name: /Birthdays/ })
  await expect.element(birthdays).not.toBeChecked()
  // The first change is refused and the switch goes back; the second goes through, as the trouble
  // is used up by then.
  suite.trouble('updateNotificationSetting', { refuse: 'Please try again tomorrow.' })
  await birthdays.click()
  await button('Ok').click()
  await expect.element(birthdays).not.toBeChecked()
  await birthdays.click()
  await expect.element(birthdays).toBeChecked()
})

test('what is switched on while the settings are asked anew stays on', async () => {
  const { suite } = await openApp({ as: 'E1001', route: 'notificationSettings' })
  const birthdays = page.getByRole('switch', { name: /Birthdays/ })
  await expect.element(birthdays).not.toBeChecked()
  // The list asked for on coming back is kept waiting, so its answer arrives after the switch was
  // turned and must not turn it back.
  const release = suite.hold('getNotificationSettings')
  await comeBack(suite)
  await birthdays.click()
  await expect.element(birthdays).toBeChecked()
  release()
  await untilCalm(suite)
  await expect.element(birthdays).toBeChecked()
})

test.each([
  ['H1001', 'configuration', 'updateAppConfiguration'],
  ['E1001', 'notificationSettings', 'updateNotificationSetting'],
  ['E1001', 'setupModule', 'updateMenuItem'],
] as const)(
  '%s turns the switches of %s one after the other while answers are late, and only the refused one goes back',
  async (as, route, key) => {
    const { suite } = await openApp({ as, route })
    const switches = page.getByRole('switch')
    await expect.element(switches.first()).toBeVisible()
    const shown = () => switches.elements().map(one => (one as HTMLInputElement).checked)
    // The starting positions, whatever they are, serve as the measure for all that follows.
    const [first, second, third, ...others] = shown()
    const refuse = suite.hold(key, { refuse: 'Please try again tomorrow.' })
    ;(switches.first().element() as HTMLElement).focus()
    // Space turns the first switch, Tab moves on, and Space turns the second. This works only if
    // drawing anew leaves the focus where it is.
    await userEvent.keyboard(' {Tab} ')
    await expect.poll(() => suite.asked(key)).toHaveLength(2)
    const release = suite.hold(key)
    await userEvent.keyboard('{Tab} ')
    // All three switches show the wish at once, although two answers are still out.
    expect(shown()).toEqual([!first, !second, !third, ...others])
    // Back again before the answer: the last word holds.
    await userEvent.keyboard(' ')
    release()
    // One call each for the first and the second switch, and two for the third, which was turned
    // and turned back.
    await expect.poll(() => suite.asked(key)).toHaveLength(4)
    refuse()
    await told('Please try again tomorrow.')
    await untilCalm(suite)
    // Starting from off, off, on, the page showed on, on, off and ends at off, on, on: the first
    // was refused, the second saved, the third turned twice.
    expect(shown()).toEqual([first, !second, third, ...others])
    location.hash = 'settings'
    await expect.element(heading('Display')).toBeVisible()
    // Leaving and coming back must show the same positions, so they were more than a passing state
    // of the screen.
    location.hash = route
    await expect.poll(shown).toEqual([first, !second, third, ...others])
  },
)

test.each([
  ['configuration', 'Azure AD address', 'Update', 'updateAppConfiguration'],
  ['deviceDetailsModule', 'At most', 'Save', 'saveDeviceConfiguration'],
] as const)(
  '%s asks before it loses what was refused, and nobody once it is saved',
  async (route, label, save, key) => {
    const { suite } = await openApp({ as: 'H1001', route })
    await field(label).fill('7')
    // A refused entry still counts as unsaved, so leaving brings up the question, and "Keep" stays
    // on the page with the text in place.
    suite.trouble(key, { refuse: 'Please try again tomorrow.' })
    await button(save).click()
    await told('Please try again tomorrow.')
    location.hash = 'settings'
    await button('Keep').click()
    await button(save).click()
    await expect.element(page.getByText('Updated successfully')).toBeVisible()
    // Now that the entry is saved, the same step has to lead away without a question.
    location.hash = 'settings'
    await expect.element(heading('Display')).toBeVisible()
  },
)

test("changes the company's switches, which all screens then follow", async () => {
  const { suite } = await openApp({ as: 'H1001', route: 'configuration' })
  const address = page.getByLabelText('Azure AD address')
  // Left unsaved on purpose: saving the switch below must not wipe what stands half-typed in
  // another field.
  await address.fill('/half-typed')
  await page.getByRole('switch', { name: 'Selfie with each punch' }).click()
  await expect.element(page.getByText('Updated successfully')).toBeVisible()
  await expect.element(address).toHaveValue('/half-typed')
  const rule = page.getByRole('combobox', { name: 'Location' })
  // Remembered before the change, as the refused choice has to fall back to exactly this.
  const former = (rule.element() as HTMLSelectElement).value
  suite.trouble('updateAppConfiguration', { refuse: 'Please try again tomorrow.' })
  await rule.selectOptions('Not taken')
  await button('Ok').click()
  await expect.element(rule).toHaveValue(former)
  await rule.selectOptions('Not taken')
  // Both changes must have lasted: the later one may not overwrite the switch saved before it.
  await expect
    .poll(() => suite.company('DEMO').configuration)
    .toMatchObject({ selfieWithPunchIn: true, forceGeoLocation: 0 })

  const { online } = await openApp({ as: 'H1001', route: 'settings' })
  await expect.element(heading('Settings')).toBeVisible()
  // Cut off only after the settings page is drawn, so it is the configuration page that fails to
  // load.
  online(false)
  location.hash = 'configuration'
  await expect.element(page.getByText('Check your network connection and try again.')).toBeVisible()
})
