/*
 * Drives popups, messages and the loading cover in a running app, as a user would with taps and
 * keys. Opening a popup gives a promise that settles only when it closes, so the tests keep that
 * promise, act on the screen, and await it last. Undefined means that the popup went without an
 * answer, or never opened. Which layer is inert tells what can be used at that moment. Covers and
 * buttons that a test adds itself are taken away again by hand.
 */
import { expect, test } from 'vitest'
import { cdp, page, userEvent } from 'vitest/browser'
import { pause } from '#base/scope'
import { reply, unread } from '#server/read'
import { microService } from '#server/servers'
import { untilCalm } from '#tests/calm'
import { openApp } from '#tests/openApp'
import { sees } from '#tests/taps'
import { layer } from './layers'
import { loading } from './loader'
import { isSettled, navigate } from './pages'
import {
  alert,
  confirm,
  popupsClose,
  questionsClose,
  showPopup,
  showSecondPopup,
  showThirdPopup,
  thirdPopupsClose,
} from './popups'
import { toastAlert } from './toast'

/**
 * A view keeps a role of its own and is a plain dialog otherwise, so both roles are looked for.
 */
const dialog = (name: string) =>
  page.getByRole('dialog', { name }).or(page.getByRole('alertdialog', { name }))

test('only the topmost level can be used, and the focus comes back level by level', async () => {
  const { suite } = await openApp({ as: 'E1001' })
  const menu = page.getByRole('button', { name: 'Menu' }).first()
  await expect.element(menu).toBeVisible()
  // The page moves the focus from what it still draws anew.
  await untilCalm(suite)
  // The focus has to be here before the first popup opens: this is where it must return at the
  // end.
  menu.element().focus()

  const first = showPopup('confirm', { title: 'First', remark: true })
  await page.getByLabelText('Remark').click()
  // A message gets a layer of its own, at least above the second level, so the first level goes
  // inert though nothing was opened at the second.
  const second = alert({ title: 'Second' })
  await expect.element(dialog('Second')).toBeVisible()
  expect(layer('popupRegion').inert).toBe(true)
  expect(layer('bodyHeightRegion').inert).toBe(true)

  // A message's layer is inserted after those beneath it, so the last Ok in the document is the
  // one on top.
  await page.getByRole('button', { name: 'Ok' }).last().click()
  expect(await second).toBe('main')
  expect(document.activeElement).toBe(page.getByLabelText('Remark').element())

  // A first-level popup that opens later stays under the second level.
  const third = alert({ title: 'Third' })
  // Nothing was typed into First, so it is ended without a question to make room, and its promise
  // gives undefined.
  const replaced = showPopup('confirm', { title: 'Replaced' })
  expect(await first).toBeUndefined()
  expect(layer('popupRegion').inert).toBe(true)
  await page.getByRole('button', { name: 'Ok' }).last().click()
  await third
  popupsClose()
  expect(await replaced).toBeUndefined()
  expect(document.activeElement).toBe(menu.element())
})

test.for([
  ['second', showSecondPopup],
  ['third', showThirdPopup],
] as const)('a Retry opens above a popup of the %s level, which stays', async ([, show]) => {
  const { suite } = await openApp({ as: 'E1001' })
  const asked = show('confirm', { title: 'Cause', btnText: 'Hand over', remark: true })
  await page.getByLabelText('Remark').fill('kept')
  // The failing answer is what brings up the Retry message, over the popup that is already open.
  suite.trouble('get_leave_years', { status: 500 })
  // The catch is attached at once: the request rejects when Retry is declined, before anything
  // awaits it, and only the error's name is compared.
  const request = microService.get('get_leave_years', undefined, reply(unread)).catch(error => error.name)
  await expect.element(page.getByRole('button', { name: 'Retry' })).toBeVisible()
  await page.getByRole('alertdialog').getByRole('button', { name: 'Cancel' }).click()
  expect(await request).toBe('AbortError')
  await page.getByRole('button', { name: 'Hand over' }).click()
  // The remark typed before the failure is still there, so the popup was neither closed nor drawn
  // anew.
  expect(await asked).toMatchObject({ remark: 'kept' })
})

test('a double tap answers only the question that it met', async () => {
  await openApp()
  // The first answer opens the second question at once, so the second tap can land where its Ok
  // button has just appeared.
  const second = confirm({ title: 'First' }).then(() => confirm({ title: 'Second' }))
  await page.getByRole('button', { name: 'Ok' }).dblClick({ delay: 50 })
  await expect.element(dialog('Second')).toBeVisible()
  await page.getByRole('button', { name: 'Ok' }).click()
  // A declined question would give undefined, so this shows that the separate click was the one
  // that answered.
  expect(await second).toBeDefined()
})

test('a double tap gives no field behind the question that it answers the focus', async () => {
  await openApp()
  // It fills the whole window, so a second tap that went through after the question closed would
  // hit it and give it the focus.
  const behind = document.createElement('textarea')
  behind.style.cssText = 'position: fixed; inset: 0'
  document.querySelector('#bodyRegion > *')!.append(behind)
  const answer = confirm({ title: 'First' })
  await page.getByRole('button', { name: 'Ok' }).dblClick({ delay: 50 })
  await answer
  expect(document.activeElement).not.toBe(behind)
  behind.remove()
})

test('a double tap sends once, also where the answer comes between its taps', async () => {
  await openApp()
  let count = 0
  const send = Object.assign(document.createElement('button'), {
    textContent: 'Send',
    // The cover is put up and lifted within the same click, so it no longer stands there to stop
    // the second tap.
    onclick() {
      count++
      loading()()
    },
  })
  document.querySelector('#bodyRegion > *')!.prepend(send)
  await page.getByRole('button', { name: 'Send' }).dblClick()
  expect(count).toBe(1)
  // Who goes on clicking means it.
  await page.getByRole('button', { name: 'Send' }).tripleClick()
  // Two of these three clicks count, which makes 1 + 2 = 3: a second tap is dropped, but not the
  // whole series.
  expect(count).toBe(3)
  send.remove()
})

test('a second Enter that comes before the next frame finds the button covered', async () => {
  await openApp()
  // Each press that gets through adds the function that lifts its cover, so the length counts the
  // presses.
  const covers: (() => void)[] = []
  const send = Object.assign(document.createElement('button'), { onclick: () => covers.push(loading()) })
  document.querySelector('#bodyRegion > *')!.prepend(send)
  send.focus()
  const press = (type: 'keyDown' | 'keyUp') =>
    cdp().send('Input.dispatchKeyEvent', { type, key: 'Enter', windowsVirtualKeyCode: 13, text: '\r' })
  // All four key events are sent without waiting for one another. Awaiting each would give the
  // page time to draw a frame between the presses.
  await Promise.all([press('keyDown'), press('keyUp'), press('keyDown'), press('keyUp')])
  expect(covers).toHaveLength(1)
  covers[0]!()
  send.remove()
})

test('an alert stays beneath the next one until it is read, as a question does, and nothing is told twice', async () => {
  await openApp()
  const question = confirm({ title: 'Sure?', btnText: 'Yes' })
  const first = alert({ title: 'First' })
  const second = alert({ title: 'Second' })
  // The newer copy stays: showMessage first ends the alert on show with the same title and
  // message, so the earlier promise settles with undefined.
  alert({ title: 'Second' })
  expect(await second).toBeUndefined()
  await expect.element(dialog('Second').getByRole('button', { name: 'Ok' })).toHaveFocus()
  // As when the button that was tapped is gone.
  ;(document.activeElement as HTMLElement).blur()
  // Escape must work from the body as well, where the focus falls once the focused button has lost
  // it.
  await userEvent.keyboard('{Escape}')
  await dialog('First').getByRole('button', { name: 'Ok' }).click()
  expect(await first).toBe('main')
  await page.getByRole('button', { name: 'Yes' }).click()
  expect(await question).toBeDefined()
})

test('nothing takes the place of a notice that must be answered', async () => {
  await openApp()
  showThirdPopup('upgradeApp', { Title: 'Stopped', Message: '', forceUpgrade: 3 })
  // This waits inside show until Stopped has closed, and is not in the document before that.
  // Awaiting it here would never end.
  const offer = showThirdPopup('upgradeApp', { Title: 'Offer', Message: '', forceUpgrade: false })
  alert({ title: 'News' })
  await page.getByRole('button', { name: 'Ok' }).click()
  await userEvent.keyboard('{Escape}')
  await expect.element(dialog('Stopped')).toBeVisible()
  await expect.element(dialog('Offer')).not.toBeInTheDocument()
  // Closing from code goes straight to `end`, which does not ask whether the popup must be
  // answered. Only then can the offer appear.
  thirdPopupsClose()
  await page.getByRole('button', { name: 'Later' }).click()
  await offer
})

test('a question without a box for the remark gives none', async () => {
  await openApp()
  // The text for the remark is passed without `remark`, so there is no field to show it, and it
  // must not come back as if the user had entered it.
  const asked = confirm({ title: 'Sure?', remarkText: 'From a question that had one' })
  await page.getByRole('button', { name: 'Ok' }).click()
  expect(await asked).toMatchObject({ remark: '' })
})

test('chosen days lead to a date with a month of three letters', async () => {
  await openApp()
  // Months count from 0, so 8 is September, and the 1st plus 4 days is the 5th. September is the
  // telling month: some English locales shorten it to "Sept".
  confirm({ title: 'Extend?', days: { choices: [4], from: new Date(2024, 8, 1).getTime() } })
  await expect.element(page.getByText('05-Sep-2024')).toBeVisible()
  await userEvent.keyboard('{Escape}')
})

test('a request covers the page and its popups, but no open message', async () => {
  await openApp({ as: 'E1001' })
  showPopup('alert', { title: 'Below' })
  const message = alert({ title: 'Read me' })
  const uncover = loading()
  // The message was open before the cover came and stays above it, so it can be read and closed
  // while the request still runs.
  await dialog('Read me').getByRole('button', { name: 'Ok' }).click()
  await message
  // With the message gone the cover is on top and not inert, while the popup beneath it stays out
  // of reach until `uncover`.
  expect([layer('loaderRegion').inert, layer('popupRegion').inert]).toEqual([false, true])
  uncover()
  await dialog('Below').getByRole('button', { name: 'Ok' }).click()
  const uncoverAgain = loading()
  showThirdPopup('alert', { title: 'Late' })
  await expect.element(dialog('Late')).toBeInTheDocument()
  // Unlike a message, a popup of the third level that opens now lies under the cover, and can be
  // used only once that is lifted.
  expect(layer('popupRegionThird').inert).toBe(true)
  uncoverAgain()
  await dialog('Late').getByRole('button', { name: 'Ok' }).click()
})

test('a question that comes while the page waits can be declined, also with a remark in it', async () => {
  await openApp({ as: 'E1001' })
  const uncover = loading()
  // While the page is covered, a message is placed above the cover: the page may be waiting for
  // this very answer.
  const question = confirm({ title: 'Reject?', remark: true })
  await userEvent.type(page.getByLabelText('Remark'), 'Too late')
  // Cancel gives no result, and the typed remark would be lost, so a further question comes before
  // this one closes.
  await dialog('Reject?').getByRole('button', { name: 'Cancel' }).click()
  await dialog('Discard what you have entered?').getByRole('button', { name: 'Discard' }).click()
  expect(await question).toBeUndefined()
  uncover()
})

test('what was asked on a page that has been left meanwhile stays shut', async () => {
  const { suite } = await openApp({ as: 'E1001' })
  const title = page.getByRole('banner').getByRole('heading')
  // The answer is held back until `release`, so the page can be left while the chain is still
  // under way.
  const release = suite.hold('get_leave_years')
  const askYears = () => microService.get('get_leave_years', undefined, reply(unread))
  const late = askYears()
    .then(askYears)
    .then(() => showPopup('confirm', { title: 'Late' }))
  navigate('wishes')
  await expect.element(title).toHaveTextContent('Greetings')
  release()
  expect(await late).toBeUndefined()
  await expect.poll(() => layer('loaderRegion').hidden).toBe(true)

  // Its code is still to be fetched.
  const unfetched = showPopup('themePreview')
  navigate('changeTheme')
  expect(await unfetched).toBeUndefined()
  await expect.element(title).toHaveTextContent('Theme')

  // What leads on to another page may ask there.
  const asked = askYears().then(() => {
    // Here the chain itself changes the page, so what follows belongs to the new page and is not
    // taken for a leftover.
    navigate('wishes')
    return askYears()
  })
  const answer = asked.then(() => showPopup('confirm', { title: 'Rightly asked' }))
  await expect.element(dialog('Rightly asked')).toBeVisible()
  await userEvent.keyboard('{Escape}')
  await answer
})

test('a page that comes closes the questions, and leaves what is told', async () => {
  await openApp({ as: 'E1001' })
  const asked = confirm({ title: 'Really?' })
  alert({ title: 'Your rating has been sent' })
  // An alert without a second button counts as told, not asked, so it survives this call, while
  // the question ends with undefined.
  questionsClose()
  expect(await asked).toBeUndefined()
  await expect.element(dialog('Your rating has been sent')).toBeVisible()
})

test('a question gives what was filled in, and insists on what it needs', async () => {
  await openApp({ as: 'E1001' })
  const answer = confirm({ title: 'Reject?', btnText: 'Reject', remark: 'required', remarkLimit: 5 })
  await page.getByRole('button', { name: 'Reject' }).click()
  await expect.element(page.getByText('Please enter a remark')).toBeVisible()
  // These 8 characters exceed the limit of 5, so the dialog stays open; "short" has exactly 5 and
  // passes.
  await page.getByLabelText('Remark').fill('too long')
  await page.getByRole('button', { name: 'Reject' }).click()
  await page.getByLabelText('Remark').fill('short')
  await page.getByRole('button', { name: 'Reject' }).click()
  expect(await answer).toMatchObject({ remark: 'short' })

  const declined = confirm({ title: 'Sure?' })
  await userEvent.keyboard('{Escape}')
  expect(await declined).toBeUndefined()
})

test('server texts are shown as text; only line breaks count', async () => {
  await openApp()
  // The break becomes a new line, but the other tags must appear as typed characters and never as
  // markup.
  const message = alert({ message: 'one<br>two <b>three</b>' })
  await sees('<b>three</b>')
  await page.getByRole('button', { name: 'Ok' }).click()
  await message
})

test('a notice outlives the page that gave it', async () => {
  await openApp({ as: 'E1001' })
  toastAlert('Session Timeout, please login again', 60_000)
  location.hash = 'holiday_list'
  // The new page has to be on show before the notice is looked for; otherwise it might just be
  // seen on the old one.
  await expect.element(page.getByText('Republic Day')).toBeVisible()
  await expect.element(page.getByText('Session Timeout, please login again')).toBeVisible()
})

test('what is told to its operator is not on show at a locked kiosk', async () => {
  await openApp({ as: 'H1001' })
  toastAlert('This can be seen', 60_000)
  localStorage.setItem('QPinLock', 'true')
  toastAlert('Apply Leave: What you sent here has arrived.', 60_000)
  // Waiting for the first notice shows that notices are being drawn, so the absence of the second
  // one means something.
  await sees('This can be seen')
  expect(document.body.textContent).not.toContain('Apply Leave')
})

test('what is told while the next page is on its way stays', async () => {
  await openApp({ as: 'E1001' })
  navigate('referCandidate')
  // This lets the change of page get under way, so that the alert comes in the midst of it.
  await pause(0)
  alert({ title: 'Sent' })
  // Only after the page has settled could its arrival have closed the alert, so looking earlier
  // would prove nothing.
  await expect.poll(isSettled).toBe(true)
  await expect.element(dialog('Sent')).toBeVisible()
})
