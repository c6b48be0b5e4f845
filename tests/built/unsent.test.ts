/*
 * Checks that what was entered but not sent outlives the end of the app, and comes back to the
 * same person, form and item and to no other. The usual path is to fill in a form, end the page
 * with `reopen` or, during a request, with `endDuring`, and look for the values on a new page of
 * the same context, whose localStorage carries them over. Both helpers return the new page, so
 * tests assign it to `page`, and their inner functions read that variable afresh at each call.
 * `hasLeft` turning false shows that an entry was sent, emptied or discarded for good.
 */
import type { Page } from 'playwright'
import { expect, test } from 'vitest'
import { goTo, serveBuilt, type } from './built'

const built = serveBuilt()

/**
 * `exact` counts for plain strings only; a regular expression is matched as it is written.
 */
const button = (page: Page, name: string | RegExp) => page.getByRole('button', { name, exact: true })

/**
 * Gives the day in UTC as a date field takes it. On 2026-03-30 `dayIn(2)` is 2026-04-01, and a
 * negative number gives a day in the past.
 */
const dayIn = (days: number) => new Date(Date.now() + days * 86_400_000).toISOString().slice(0, 10)

/**
 * The storage is shared by all windows of the context, so this is true whichever window or person
 * has left something.
 */
const hasLeft = (page: Page) =>
  page.evaluate(() => Object.keys(localStorage).some(key => key.startsWith('unsent ')))

/** What was entered is written every two seconds. The page's own clock tells when, however busy the machine is. */
const untilWritten = (page: Page) => page.evaluate(() => new Promise(done => setTimeout(done, 2500)))

/** The phone ends the app in the background, and the user opens it again. */
async function reopen(page: Page, employee = 'E1001', company = 'DEMO') {
  // The first wait shows that something is stored, but perhaps not the last keystrokes. The 2.5
  // seconds after it span at least one more of the writes that come every two seconds.
  await expect.poll(() => hasLeft(page)).toBe(true)
  await untilWritten(page)
  // It must come from the same context, since a new context would start with an empty
  // localStorage.
  const next = await page.context().newPage()
  // The page's `beforeunload` handlers do not run, so it gets no last chance to store anything or
  // to ask.
  await page.close({ runBeforeUnload: false })
  await next.goto(built.address)
  // Opens the bare address, so where the user lands after the sign-in is the app's own choice.
  return built.signIn(next, employee, company)
}

/** The phone ends the app before it hears what has become of a request. */
async function endDuring(page: Page, key: RegExp, press: string, hasArrived = true) {
  let sent = 0
  // The route is never fulfilled or continued, so the page waits for an answer that does not come.
  // With `hasArrived`, `route.fetch()` does carry the request to the server and its reply is
  // dropped; without it the server hears nothing.
  await page.route(key, async route => {
    if (hasArrived) await route.fetch()
    // Counted after the fetch, so once the poll below sees 1 the server has already dealt with the
    // request.
    sent++
  })
  await button(page, press).last().click()
  await expect.poll(() => sent).toBe(1)
  // Leaves time for the page to store that it has sent something, before it is ended.
  await untilWritten(page)
  const next = await page.context().newPage()
  // A page that is closed would let the request go on.
  await Promise.all([page.waitForEvent('crash'), page.goto('chrome://crash').catch(() => {})])
  await next.goto(built.address)
  // Unlike the page from `reopen`, this one is not signed in yet; the callers do that.
  return next
}

/** The requests of this key, from now on. */
function sentBy(page: Page, key: string) {
  // The array goes on filling after it is returned, so callers have to read it at their end. It
  // sees the requests of this page alone, not those of a page that is opened later.
  const sent: string[] = []
  page.on('request', request => void (request.url().includes(key) && sent.push(request.url())))
  return sent
}

async function choose(page: Page, name: string | RegExp, file: string) {
  // The wait has to begin before the click, or the event could pass unheard.
  const [chooser] = await Promise.all([page.waitForEvent('filechooser'), button(page, name).click()])
  await chooser.setFiles({ name: file, mimeType: 'application/pdf', buffer: Buffer.from('%PDF-1.4 a bill') })
  // The button appears when the form has taken the file. The pattern needs `pdf` in small letters
  // in the file's name.
  await button(page, /^Remove .*pdf/).waitFor()
}

test('a leave with its certificate stands there again however often the phone ends the app, until it is sent', async () => {
  let page = await built.logIn('E1001')
  await page.goto(`${built.address}#leaveNavigation`)
  await page.getByLabel('Leave type').selectOption('12')
  await page.getByLabel('From', { exact: true }).fill(dayIn(2))
  await type(page.getByLabel('Remark'), 'Fever')
  await choose(page, /^Attach a file/, 'note.pdf')

  // Ended twice with no keystroke between, so what came back must still be in the storage, or be
  // there again, for the second return.
  page = await reopen(await reopen(page))
  // The test opens no page here: the app itself has to lead back to the leave form. The poll
  // allows for the time this takes, and after it the other fields can be read at once.
  await expect.poll(() => page.getByLabel('Remark').inputValue()).toBe('Fever')
  expect(await page.getByLabel('Leave type').inputValue()).toBe('12')
  expect(await page.getByLabel('From', { exact: true }).inputValue()).toBe(dayIn(2))
  await button(page, /^Remove .*pdf/).waitFor()
  await button(page, 'Submit request').click()
  await page.getByText('Your leave request has been sent.').waitFor()
  await expect.poll(() => hasLeft(page)).toBe(false)
})

test('what is entered is kept also where the token got lost, and is for nobody else before that begins', async () => {
  const feedback = (page: Page) => page.getByLabel('Describe your experience')
  const enter = async (page: Page) => {
    await built.signIn(page, 'E1001')
    await goTo(page, 'appFeedback')
    await type(feedback(page), 'Too slow')
  }
  const lost = await built.open()
  // With `times: 1` just the first request for the token fails, and later ones go through.
  await lost.route(/getMServiceToken/, route => route.abort(), { times: 1 })
  await enter(lost)
  await expect.poll(() => hasLeft(lost)).toBe(true)

  const page = await built.open()
  // A handler that does nothing leaves the request open for good, so this chunk never arrives on
  // this page.
  await page.route(/keptUnsent-/, () => {})
  await enter(page)
  await goTo(page, 'holiday_list')
  // Even now, with nothing in the storage, leaving the form has to ask first, since the text would
  // be lost.
  await button(page, 'Discard').click()
  await page.getByText('Republic Day').waitFor()
  expect(await hasLeft(page)).toBe(false)
  await button(page, 'Menu').click()
  await button(page, /^Log out/).click()
  await button(page, 'Log out').last().click()
  await page.waitForURL(/#user_login/)
  await built.signIn(page, 'E1002')
  await goTo(page, 'appFeedback')
  // The address of the second user shows that the form has been filled for that user. Before that,
  // an empty field would prove nothing.
  await expect.poll(() => page.getByLabel('Email Id').inputValue()).toContain('rahul')
  expect(await feedback(page).inputValue()).toBe('')
})

test('a form that was open when the login timed out waits for its own user, whoever signs in and out meanwhile', async () => {
  const remark = (page: Page) => page.getByLabel('Remark')
  const logOut = async () => {
    await button(page, 'Menu').click()
    await button(page, /^Log out/).click()
    const question = page.getByRole('dialog', { name: /want to log out/ })
    await question.waitFor()
    // What another person has left is not lost by it.
    expect(await question.textContent()).not.toContain('not sent yet')
    await button(page, 'Log out').last().click()
    await page.waitForURL(/#user_login/)
  }
  const page = await built.logIn('E1001')
  await goTo(page, 'leaveNavigation')
  await type(remark(page), 'Fever')
  // Brings about the timeout: with this value stored, the event makes the app look again and go to
  // the login page.
  await page.evaluate(() => {
    localStorage.setItem('lastPost', '1')
    document.dispatchEvent(new Event('visibilitychange'))
  })
  await page.waitForURL(/#user_login/)

  await built.signIn(page, 'E1003')
  await goTo(page, 'leaveNavigation')
  // The form must be there before the remark is read, as an empty value counts only then.
  await page.getByLabel('Leave type').waitFor()
  expect(await remark(page).inputValue()).toBe('')
  // The log-out of E1003 must leave alone what E1001 has entered. The owner's own log-out does
  // clear it, as a later test shows.
  await logOut()
  await built.signIn(page, 'E1001')
  await expect.poll(() => remark(page).inputValue()).toBe('Fever')

  // A form that is emptied by hand has nothing left to keep, so its entry has to go without any
  // sending.
  await remark(page).fill('')
  await expect.poll(() => hasLeft(page)).toBe(false)
})

test('who was at an address that leads nowhere when the phone ended the app comes home', async () => {
  let page = await built.logIn('E1001')
  await goTo(page, 'appFeedback')
  await type(page.getByLabel('Describe your experience'), 'Too slow')
  // This is the last address before the end, so a return to it would find no page. The button on
  // the home page shows where the user lands instead.
  await goTo(page, 'gone')
  page = await reopen(page)
  await button(page, 'Punch in').waitFor()
})

test('a request of a popup waits until that is opened by hand, and for nobody else', async () => {
  let page = await built.logIn('E1001')
  await page.goto(`${built.address}#help_desk`)
  await button(page, 'Add').click()
  await page.getByLabel('Category', { exact: true }).selectOption({ label: 'IT' })
  await type(page.getByLabel('Subject'), 'Keyboard sticks')
  page = await reopen(page)
  const notice = page.getByText(/not sent yet/)
  await notice.waitFor()
  // `dispatchEvent` leaves out the checks of `click()`, such as that nothing lies over the button,
  // while the notice is on the page.
  await button(page, 'Add').dispatchEvent('click')
  await expect.poll(() => page.getByLabel('Subject').inputValue()).toBe('Keyboard sticks')
  // There is nothing left to discard.
  expect(await notice.count()).toBe(0)

  // `reopen` waits for `hasLeft`, so the entry of E1001 is still stored when E1002 signs in and
  // finds the field empty.
  page = await reopen(page, 'E1002')
  await page.goto(`${built.address}#help_desk`)
  await button(page, 'Add').click()
  expect(await page.getByLabel('Subject').inputValue()).toBe('')
})

/**
 * Cancel is the answer that sends nothing again; the tests then check that no request went out.
 */
const sendNoOther = (page: Page) =>
  page
    .getByRole('alertdialog')
    .filter({ hasText: /What you sent at .* has arrived/ })
    .getByRole('button', { name: 'Cancel' })
    .click()

// The first value only completes the title. In the row with true the second try must end without a
// request, in the one with false with exactly one.
test.each([
  ['had arrived is not sent twice', true],
  ['got lost is sent', false],
])(
  'an advance whose answer the phone did not wait for, and that %s, by another try',
  async (_, hasArrived) => {
    let page = await built.logIn('E1002')
    // A function, because `page` is replaced below. It returns a promise of the locator, hence the
    // two awaits where it is used in one go.
    const open = async () => {
      await goTo(page, 'claims')
      await button(page, 'Apply Now: Advance').click()
      return page.getByLabel('Advance amount')
    }
    await (await open()).fill('3000')
    await page.getByRole('checkbox', { name: 'Books' }).click()
    page = await built.signIn(await endDuring(page, /apply_adv_claim/, 'Raise request', hasArrived), 'E1002')
    await page
      .getByText(/^Sent at /)
      .first()
      .waitFor()
    // Listening starts on the new page before the second try. The route that held the first
    // request belonged to the old page, so nothing stops a request here.
    const sent = sentBy(page, 'apply_adv_claim')
    const amount = await open()
    await expect.poll(() => amount.inputValue()).toBe('3000')
    await button(page, 'Raise request').click()
    if (hasArrived) await sendNoOther(page)
    else await page.getByText('Your advance has been sent for approval.').waitFor()
    expect(sent).toHaveLength(hasArrived ? 0 : 1)
    await expect.poll(() => hasLeft(page)).toBe(false)
  },
)

test('a task that had arrived is not created twice, though its server has a sign-in of its own', async () => {
  let page = await built.logIn('E1001')
  await goTo(page, 'pmsCreateTask')
  await page.getByLabel('Task name').fill('Count the stops')
  await button(page, 'Assign to me').click()
  await page.getByLabel('End date').fill(dayIn(9))
  page = await built.signIn(await endDuring(page, /addTask/, 'Create'), 'E1001')
  await page
    .getByText(/^Sent at /)
    .first()
    .waitFor()
  await expect.poll(() => page.getByLabel('Task name').inputValue()).toBe('Count the stops')
  const sent = sentBy(page, 'addTask')
  await button(page, 'Create').click()
  await sendNoOther(page)
  await expect.poll(() => hasLeft(page)).toBe(false)
  // Checked last, when the stored entry is gone, so that a request sent along with the dialog's
  // closing would be in the list.
  expect(sent).toHaveLength(0)
})

test('the finished vouchers of a claim, and the one that is begun, stand there again', async () => {
  let page = await built.logIn('E1001')
  // Expects an open voucher form and ends when the claim can be applied for. It serves the Hotel
  // claim first and the Meals claim at the end.
  const addVoucher = async () => {
    await page.getByLabel('Bill date').fill(dayIn(-1))
    await page.getByLabel('Bill amount', { exact: true }).fill('460')
    await page.getByLabel('Claim amount').fill('460')
    await choose(page, /^Attach the bill/, 'Dinner.pdf')
    await button(page, 'Add').click()
    await button(page, 'Apply now').waitFor()
  }
  await page.goto(`${built.address}#claims`)
  await button(page, 'Apply Now: Hotel').click()
  await page.getByLabel('Category', { exact: true }).selectOption({ label: 'Meals' })
  await addVoucher()
  page = await reopen(page)
  await button(page, 'Apply now').waitFor()
  await page.getByText('₹460').first().waitFor()
  await button(page, 'Add Voucher').click()
  // Begun but not added, so the next return has to bring both: the finished voucher of 460 and
  // this one of 90 in its form.
  await page.getByLabel('Bill amount', { exact: true }).fill('90')
  page = await reopen(page)
  await expect.poll(() => page.getByLabel('Bill amount', { exact: true }).inputValue()).toBe('90')
  await button(page, 'Back').last().click()
  await button(page, 'Discard').click()
  // Discarding the begun voucher must not take the finished one with it.
  await page.getByText('₹460').first().waitFor()

  // What was declared for this claim is not declared for the next one.
  await page.getByRole('checkbox').check()
  page = await reopen(page)
  await button(page, 'Start again').click()
  await button(page, 'Discard').click()
  await button(page, 'Apply Now: Meals').click()
  // The new claim needs a voucher of its own before its box can be read.
  await addVoucher()
  expect(await page.getByRole('checkbox').isChecked()).toBe(false)
})

test('a quiz goes on where it was', async () => {
  let page = await built.logIn('E1001')
  const openQuizzes = async () => {
    await goTo(page, 'LMSCategories')
    await button(page, /^Safety/).click()
    await button(page, /^Plant safety essentials/).click()
    await page.getByRole('link', { name: /^Quizzes/ }).click()
  }
  await openQuizzes()
  await page.getByRole('group', { name: 'Safety basics' }).getByRole('button', { name: 'Start' }).click()
  await page.getByRole('radio', { name: 'Leave by the nearest exit' }).click()
  await button(page, 'Next').click()
  // Chosen but not confirmed with Next, so the return has to keep an answer to the open question
  // as well as the one before it.
  await page.getByRole('radio', { name: 'False' }).click()
  page = await reopen(page)
  // The quiz is opened by hand again, and must then start at question 2 and not at the first.
  await openQuizzes()
  await page.getByText('Question 2 of').waitFor()
  expect(await page.getByRole('radio', { name: 'False' }).isChecked()).toBe(true)
  await button(page, 'Previous').click()
  expect(await page.getByRole('radio', { name: 'Leave by the nearest exit' }).isChecked()).toBe(true)
})

test('a correction waits with its day also for another window, until a log-out in any of them', async () => {
  let page = await built.logIn('E1001')
  await page.goto(`${built.address}#reguralizationNav`)
  await page.getByLabel('Day to correct').fill(dayIn(-2))
  await page.getByLabel('In time').fill('10:15')
  page = await reopen(page)
  await expect.poll(() => page.getByLabel('In time').inputValue()).toBe('10:15')
  expect(await page.getByLabel('Day to correct').inputValue()).toBe(dayIn(-2))

  await expect.poll(() => hasLeft(page)).toBe(true)
  // A second window of the same context, so both see one localStorage.
  const other = await page.context().newPage()
  await other.goto(built.address)
  await built.signIn(other, 'E1001')
  await button(other, 'Menu').click()
  await button(other, /^Log out/).click()
  await button(other, 'Log out').last().click()
  await other.waitForURL(/#user_login/)
  // Read in the window that did not log out. Its form was still filled, and it must not write the
  // entry back.
  await expect.poll(() => hasLeft(page)).toBe(false)
})

test('of two windows with the same form each comes back whole, one after the other', async () => {
  const remark = (page: Page) => page.getByLabel('Remark')
  const first = await built.open()
  const second = await first.context().newPage()
  await second.goto(built.address)
  for (const page of [first, second]) {
    await built.signIn(page, 'E1001')
    await goTo(page, 'leaveNavigation')
  }
  await remark(first).fill('Fever')
  await choose(first, /^Attach a file/, 'note.pdf')
  // The first form is stored before the second is begun, which makes the second the later of the
  // two.
  await untilWritten(first)
  await remark(second).fill('Wedding')
  await untilWritten(second)
  await first.close({ runBeforeUnload: false })

  // The one written last comes back first, and without the file, which belongs to the other
  // window's form.
  let page = await reopen(second)
  await expect.poll(() => remark(page).inputValue()).toBe('Wedding')
  expect(await button(page, /^Remove .*pdf/).count()).toBe(0)
  // Emptying this form removes its entry and makes room for the other. `reopen` still finds
  // something stored, namely the remark and file of the first window.
  await remark(page).fill('')
  page = await reopen(page)
  await expect.poll(() => remark(page).inputValue()).toBe('Fever')
  await button(page, /^Remove .*pdf/).waitFor()
})

test("an approver's remark waits with its request, and with no other", async () => {
  let page = await built.logIn('M1001')
  // Goes all the way from the list to the reason field of one request, so each call shows what is
  // kept for that request alone.
  const reject = async (request: RegExp) => {
    await page.goto(`${built.address}#approvals`)
    await page.getByRole('button', { name: request }).click()
    await button(page, 'Details').click()
    await page.getByRole('dialog').getByRole('button', { name: 'Reject' }).click()
    return page.getByRole('dialog', { name: /reject the request/ }).getByLabel(/^Reason, for/)
  }
  await type(await reject(/^Rahul Desai E1002 Outdoor duty/), 'Not this week')
  page = await reopen(page, 'M1001')
  const other = await reject(/^Arjun Rao E1009 Outdoor duty/)
  expect(await other.inputValue()).toBe('')
  // First the question about the reason is closed, then the details behind it, so that the list
  // can be used for the next request.
  await button(page, 'Cancel').click()
  await page.getByRole('dialog').getByRole('button', { name: 'Close' }).click()
  const own = await reject(/^Rahul Desai E1002 Outdoor duty/)
  expect(await own.inputValue()).toBe('Not this week')

  // The request may be gone by then.
  page = await reopen(page, 'M1001')
  // The notice has its own way to drop the remark, without opening the request; the dialog then
  // asks once more.
  await button(page, 'Discard').click()
  await page.getByRole('dialog').getByRole('button', { name: 'Discard' }).click()
  await expect.poll(() => hasLeft(page)).toBe(false)
})

test('a medical claim stands there again at its step, also with nothing but a bill, and is gone once it is sent', async () => {
  // Both go to each `reopen`, which would otherwise sign in to the company DEMO.
  const [who, company] = ['E1001', 'AMBRA']
  let page = await built.logIn(who, company)
  await goTo(page, 'claims')
  await button(page, /^Medical Reimbursement Balance/).click()
  await page.getByLabel('Sub Category').selectOption({ label: 'Dental treatment' })
  await page.getByLabel('Treatment Taken By').selectOption({ label: 'Priya Nair' })
  await page.getByLabel('Treatment From').fill('2026-12-10')
  await page.getByLabel('Treatment To').fill('2026-12-20')
  await type(page.getByLabel('Name Of Doctor'), 'Dr. Rao')
  page = await reopen(page, who, company)
  // The form must take further entries after a return, and the next step is reached with old and
  // new ones together.
  await type(page.getByLabel('Qualification Of Doctor'), 'MBBS')
  expect(await page.getByLabel('Name Of Doctor').inputValue()).toBe('Dr. Rao')
  await button(page, 'Next').click()
  await button(page, 'Add Voucher').click()
  await choose(page, /^Attach the bill/, 'bill.pdf')
  // The voucher has nothing but its file at this point; no field was filled that could have caused
  // it to be kept.
  page = await reopen(page, who, company)
  await button(page, 'Add Voucher').click()
  await button(page, /^Remove .*pdf/).waitFor()
  await page.getByLabel('Bill Date').fill('2026-12-18')
  await page.getByLabel('Bill Number').fill('B1')
  await page.getByLabel('Doctor, chemist or hospital').fill('City Clinic')
  await page.getByLabel('Expenses').selectOption({ label: 'Medicines' })
  for (const amount of ['Bill Amount', 'Claim Amount']) await page.getByLabel(amount).fill('450')
  await button(page, 'Add').click()
  await page.getByRole('article', { name: 'Voucher 1' }).waitFor()
  // `all()` takes the boxes that are there at this moment and does not wait, so the voucher is
  // awaited first.
  for (const box of await page.getByRole('checkbox').all()) await box.check()
  await button(page, 'Submit').click()
  await page.getByText(/has been submitted/).waitFor()
  await expect.poll(() => hasLeft(page)).toBe(false)
})

test('the choice on which a form depends stands there again with it', async () => {
  let page = await built.logIn('E1001', 'AMBRA')
  await goTo(page, 'claims')
  await button(page, /^3-in-1/).click()
  await page.getByLabel('Claim for the month of').selectOption({ label: 'November 2026' })
  await page.getByRole('checkbox', { name: 'Newspaper and magazine' }).click()
  await page.getByLabel('Newspaper and magazine amount').fill('250.50')
  await page.getByRole('checkbox').last().check()
  page = await reopen(page, 'E1001', 'AMBRA')
  // Nothing was clicked after the return, so the month and the ticked kind must have come back, or
  // this amount would have no place to stand.
  await page.getByText('₹250.50').waitFor()
  expect(await page.getByRole('checkbox').last().isChecked()).toBe(true)

  page = await built.logIn('E1001', 'AMBRA')
  await goTo(page, 'claims')
  await button(page, /^Spectacles/).click()
  const kind = page.getByLabel('Sub Category')
  // Taken by its position and compared by its value, so the test does not depend on the wording of
  // the list.
  const second = await kind.locator('option').nth(1).getAttribute('value')
  await kind.selectOption(second)
  await type(page.getByLabel('Bill number'), 'B12')
  page = await reopen(page, 'E1001', 'AMBRA')
  await expect.poll(() => page.getByLabel('Bill number').inputValue()).toBe('B12')
  expect(await page.getByLabel('Sub Category').inputValue()).toBe(second)

  page = await built.logIn('E1001')
  await goTo(page, 'aboutMe')
  await page.getByRole('tab', { name: 'Contact details' }).click()
  await button(page, /^Edit/).click()
  await type(page.getByLabel('Extension'), '1234')
  page = await reopen(page)
  // Neither the tab nor Edit is clicked again: the app has to open both on its own.
  await expect.poll(() => page.getByLabel('Extension').inputValue()).toBe('1234')
})

test('a chosen beneficiary, perspective or kind of document stands there again with its form', async () => {
  let page = await built.logIn('P1002', 'AMBRA')
  const beneficiary = async () => {
    await page.getByRole('tab', { name: 'Life certificate' }).click()
    await button(page, /^Face capture/).click()
    return page.getByRole('radio', { name: /^Sushila Gokhale/ })
  }
  await (await beneficiary()).click()
  page = await reopen(page, 'P1002', 'AMBRA')
  // This form is reached by hand after the return, and the choice must already be made when it
  // opens.
  const again = await beneficiary()
  await expect.poll(() => again.isChecked()).toBe(true)

  page = await built.logIn('E1001')
  const addGoal = async () => {
    await goTo(page, 'newGoalPanel')
    await page
      .getByRole('article', { name: /^Goal setting, Priya Nair/ })
      .getByRole('button')
      .click()
    await button(page, 'Add goal').click()
  }
  await addGoal()
  const perspective = page.getByLabel('Perspective')
  // `nth` counts from zero, so this is the third option element.
  const second = await perspective.locator('option').nth(2).getAttribute('value')
  await perspective.selectOption(second)
  await type(page.getByLabel('Goal name'), 'Fewer stops')
  page = await reopen(page)
  await addGoal()
  await expect.poll(() => page.getByLabel('Goal name').inputValue()).toBe('Fewer stops')
  expect(await page.getByLabel('Perspective').inputValue()).toBe(second)

  page = await built.logIn('P1001', 'AMBRA')
  await button(page, 'Identity Show').click()
  await button(page, 'Edit: Identity').click()
  await page.getByRole('radio', { name: 'PAN' }).click()
  await page.getByLabel('PAN number').fill('ABCPB1234L')
  page = await reopen(page, 'P1001', 'AMBRA')
  await button(page, 'Edit: Identity').click()
  // The radio button is not touched again. The field for this number being there shows that the
  // kind of document came back too.
  await expect.poll(() => page.getByLabel('PAN number').inputValue()).toBe('ABCPB1234L')
})

test('a visit that was added to a certificate comes back with those on record', async () => {
  let page = await built.logIn('E1001')
  const start = (visit: number) =>
    page.getByRole('region', { name: `Past visit ${visit}` }).getByLabel('Start date')
  await goTo(page, 'id_proofs')
  await page.getByRole('tab', { name: 'Passport certificate' }).click()
  await page.getByLabel('Type of certificate').selectOption({ label: 'Private visit abroad' })
  // The visits on record come from the server after the choice. Counting before the first has its
  // date could give too few.
  await expect.poll(() => start(1).inputValue()).not.toBe('')
  const onRecord = await page.getByRole('region', { name: /^Past visit/ }).count()
  await button(page, 'Add a past visit').click()
  // With two visits on record, for example, the added one is Past visit 3.
  await start(onRecord + 1).fill('2025-03-04')
  page = await reopen(page)
  await expect.poll(() => start(onRecord + 1).inputValue()).toBe('2025-03-04')
  await expect.poll(() => start(1).inputValue()).not.toBe('')
  // The total must be neither less nor more: the visits on record may not be lost to the stored
  // form, nor stand there twice.
  expect(await page.getByRole('region', { name: /^Past visit/ }).count()).toBe(onRecord + 1)
})

test('a remark on a pensioner who was searched for comes back with that person', async () => {
  let page = await built.logIn('M1001', 'AMBRA')
  const open = async () => {
    await goTo(page, 'lifeCertificateDashboard')
    await button(page, 'Submit for a pensioner').click()
  }
  await open()
  await page.getByLabel('PF index').fill('1001')
  await button(page, 'Search').click()
  await type(page.getByLabel('Remark'), 'Came by')
  page = await reopen(page, 'M1001', 'AMBRA')
  await open()
  // The test does not search again, so the index and the person found must both have been restored
  // with the remark.
  await expect.poll(() => page.getByLabel('Remark').inputValue()).toBe('Came by')
  expect(await page.getByLabel('PF index').inputValue()).toBe('1001')
})

test('a row that is added to those that came back is one of its own', async () => {
  let page = await built.logIn('M1001', 'AMBRA')
  // All rows have the same label, so they are told apart by their order alone.
  const boxes = () => page.getByLabel('Type here...')
  const open = async () => {
    await goTo(page, 'sundriesDashboardRoute')
    await button(page, /^Call for explanation/).click()
    await page.getByRole('article', { name: 'Priya Nair' }).first().getByRole('button').click()
  }
  await open()
  await type(boxes(), 'Short by 500')
  await button(page, 'Add irregularity').click()
  await type(boxes().last(), 'Not entered')
  page = await reopen(page, 'M1001', 'AMBRA')
  await open()
  await button(page, 'Add irregularity').click()
  // The third box, counted from zero. If the new row shared its identity with one that came back,
  // typing here could change the wrong text, so all three are compared in order below.
  await type(boxes().nth(2), 'Not reported')
  const texts = await boxes().evaluateAll(all => all.map(box => (box as HTMLTextAreaElement).value))
  expect(texts).toEqual(['Short by 500', 'Not entered', 'Not reported'])
})

test('a comment on one person waits for that sheet, and stands in no other', async () => {
  let page = await built.logIn('M1001', 'NEXT')
  const comment = async (person: string) => {
    await goTo(page, 'pmsV3dashboard')
    await page.getByLabel('Performance cycle').selectOption({ label: 'Annual appraisal' })
    await page.getByRole('button', { name: /^Actions( \d+)?$/ }).click()
    await page
      .getByRole('article', { name: `Goal evaluation, ${person}, Annual appraisal` })
      .getByRole('button')
      .click()
    await button(page, 'Overall comment').click()
    return page.getByLabel('Your comment')
  }
  await type(await comment('Vikram Shetty'), 'Steady all year')
  page = await reopen(page, 'M1001', 'NEXT')
  expect(await (await comment('Sanjay Kulkarni')).inputValue()).toBe('')
  // A second round, because opening the sheet of another person must not have used up or
  // overwritten the comment.
  page = await reopen(page, 'M1001', 'NEXT')
  expect(await (await comment('Vikram Shetty')).inputValue()).toBe('Steady all year')
})

test('an application for a scholarship comes back with its child', async () => {
  let page = await built.logIn('P1001', 'AMBRA')
  const apply = async () => {
    await goTo(page, 'scholarshipLayout')
    await button(page, 'Apply').click()
  }
  await apply()
  await page.getByRole('radio', { name: /^Nikhil Bhatt/ }).click()
  await button(page, 'Next').click()
  await type(page.getByLabel('School or college'), 'Deccan Polytechnic')
  page = await reopen(page, 'P1001', 'AMBRA')
  await apply()
  await expect.poll(() => page.getByLabel('School or college').inputValue()).toBe('Deccan Polytechnic')
  expect(await page.getByLabel('Name of the child').inputValue()).toBe('Nikhil Bhatt')
  // The restored form has to work on as well: the fees field must follow from the level of study
  // that is chosen now.
  await page.getByLabel('Presently studying in').selectOption({ label: 'Diploma' })
  await page.getByLabel('Tuition fees').waitFor()
})

test('what is changed in a scholarship after its first save stands there where its draft is opened', async () => {
  let page = await built.logIn('P1001', 'AMBRA')
  const school = () => page.getByLabel('School or college')
  // The choices are made one after another in the order written, as a later list can depend on an
  // earlier one.
  const choose = async (choices: Record<string, string>) => {
    for (const [name, label] of Object.entries(choices)) await page.getByLabel(name).selectOption({ label })
  }
  await goTo(page, 'scholarshipLayout')
  await button(page, 'Apply').click()
  await page.getByRole('radio', { name: /^Nikhil Bhatt/ }).click()
  await button(page, 'Next').click()
  await choose({ 'Request type': 'New', 'Presently studying in': 'Diploma', 'Course duration': '2 years' })
  await choose({ 'Previous qualification': 'Class 10', Grade: 'B' })
  await page.getByLabel("Child's account number").fill('30011122233')
  await school().fill('Deccan Polytechnic')
  await page.getByLabel('Tuition fees').fill('15000')
  await button(page, 'Next').click()
  // Reaching the documents shows that the first save is done. What is changed after Back differs
  // from the draft on the server.
  await page.getByRole('heading', { name: /Documents/ }).waitFor()
  await button(page, 'Back').last().click()
  await school().fill('Pune Polytechnic')
  page = await reopen(page, 'P1001', 'AMBRA')
  await page
    .getByRole('list', { name: 'Not sent yet' })
    .getByText(/^Apply for scholarship/)
    .waitFor()
  await button(page, 'Edit').click()
  // The draft on the server has the first name of the school, so the later one can only come from
  // what the browser kept.
  await expect.poll(() => school().inputValue()).toBe('Pune Polytechnic')
  await button(page, 'Next').click()
  await page.getByRole('heading', { name: /Documents/ }).waitFor()
  await expect.poll(() => hasLeft(page)).toBe(false)
})

test('those who were ticked in the roster are ticked again, on the same day', async () => {
  let page = await built.logIn('M1001')
  const box = (name: string) => page.getByRole('checkbox', { name })
  await goTo(page, 'mark_attendance')
  // Moves off the day that is shown at first, or a return to that day would pass unnoticed.
  await button(page, 'Next day').click()
  const day = await page.getByRole('heading', { name: /20\d\d$/ }).textContent()
  await button(page, 'Multi Select').click()
  for (const name of ['Priya Nair', 'Rahul Desai']) await box(name).click()
  page = await reopen(page, 'M1001')
  await page.getByRole('heading', { name: day! }).waitFor()
  await page.getByText('(2)').waitFor()
  expect(await box('Rahul Desai').isChecked()).toBe(true)
  // Giving up the selection has to clear the stored ticks as well.
  await button(page, 'Cancel').click()
  await expect.poll(() => hasLeft(page)).toBe(false)
})

test('a claim comes back with the category that was chosen on its form, and with the voucher that was open', async () => {
  let page = await built.logIn('E1001', 'NEXT')
  const subType = () => page.getByLabel('Sub Category')
  await goTo(page, 'claimForm/ctc')
  await page.getByLabel('Category', { exact: true }).selectOption({ label: 'Equipment' })
  await subType().selectOption({ index: 1 })
  const chosen = await subType().inputValue()
  await type(page.getByLabel('Bill number'), 'B1')
  page = await reopen(page, 'E1001', 'NEXT')
  // The heading appears without a click, so the voucher is open again and under the category that
  // was chosen.
  await page.getByRole('heading', { name: 'Equipment: new voucher' }).waitFor()
  await expect.poll(() => page.getByLabel('Bill number').inputValue()).toBe('B1')
  expect(await subType().inputValue()).toBe(chosen)
})

test('an investment declaration that is not submitted waits on', async () => {
  let page = await built.logIn('E1001')
  await goTo(page, 'investmentDashboard')
  const amount = async () => {
    await button(page, 'Declare investments').click()
    return page.getByLabel('Amount', { exact: true }).first()
  }
  await (await amount()).fill('12345')
  await button(page, 'Back').click()
  page = await reopen(page)
  await page.getByText('Your changes are not submitted yet.').waitFor()
  expect(await (await amount()).inputValue()).toBe('12345')
  // From the home page, unlike before, the return does not end in the declaration, and the list
  // there has to name it.
  await goTo(page, 'home')
  page = await reopen(page)
  await page
    .getByRole('list', { name: 'Not sent yet' })
    .getByText(/^Investment/)
    .waitFor()

  const openLenders = async () => {
    const lenders = button(page, /^Housing loan lenders/)
    // Each try either finds the button, which gives 1 and ends the poll, or clicks one section
    // further. The click gives undefined, so the poll goes round again.
    await expect.poll(async () => (await lenders.count()) || button(page, 'Save and next').click()).toBe(1)
    await lenders.click()
  }
  await goTo(page, 'investmentDashboard')
  await amount()
  await openLenders()
  await type(page.getByLabel("Lender's name"), 'Alpha Bank')
  // The lender's name is not typed again below. The group that bears it after Add lender shows
  // that it came back.
  page = await reopen(page)
  await amount()
  await openLenders()
  await page.getByLabel("Lender's address").fill('MG Road')
  await page.getByLabel("Lender's PAN").fill('AAACA1234B')
  await page.getByLabel('Lender type').selectOption({ index: 1 })
  // Fills whatever number fields the dialog has open, so the test need not know them by name.
  for (const figure of await page.getByRole('dialog').locator('[inputmode]:enabled').all())
    await figure.fill('10')
  await button(page, 'Add lender').click()
  await page.getByRole('group', { name: 'Alpha Bank' }).waitFor()
  // Once added, the lender is no longer an unsent entry, and the form for the next one must start
  // empty.
  expect(await page.getByLabel("Lender's name").inputValue()).toBe('')
})

test('what is changed in a policy after its first save stands there again', async () => {
  let page = await built.logIn('P1001', 'AMBRA')
  const next = () => button(page, 'Next').click()
  await goTo(page, 'ambraCareLayout')
  const card = () => page.getByRole('region', { name: 'Ambra Health Care' })
  await card().getByRole('button', { name: 'Enrol', exact: true }).click()
  await button(page, 'Copy my registered address').click()
  await next()
  await type(page.getByLabel('Nominee name'), 'Sudha')
  await type(page.getByLabel('Relation'), 'Wife')
  await next()
  await page.getByRole('alertdialog').getByRole('button', { name: 'Continue' }).click()
  // Back to a step that is already saved, so the name entered now and the one on the server
  // differ.
  await button(page, 'Previous').click()
  await page.getByLabel('Nominee name').fill('Sudha Rani')
  page = await reopen(page, 'P1001', 'AMBRA')
  // The policy has been begun on the server, so its button reads Continue where it was Enrol.
  await card().getByRole('button', { name: 'Continue' }).click()
  await next()
  // The kept name must win over the saved one when the step is filled.
  await expect.poll(() => page.getByLabel('Nominee name').inputValue()).toBe('Sudha Rani')
})

test('what is changed about one guest of a stay comes back to that one', async () => {
  let page = await built.logIn('P1001', 'AMBRA')
  const name = () => page.getByLabel('Name', { exact: true })
  const fill = async (values: Record<string, string>) => {
    for (const [label, value] of Object.entries(values))
      await page.getByLabel(label, { exact: true }).fill(value)
  }
  const choose = async (choices: Record<string, string>) => {
    for (const [name, label] of Object.entries(choices))
      await page.getByLabel(name, { exact: true }).selectOption({ label })
  }
  const openHome = async () => {
    await goTo(page, 'welfareDashboardLayout')
    await page.getByRole('tab', { name: 'Holiday Home' }).click()
    await choose({ State: 'Maharashtra', City: 'Lonavala', Location: 'Tungarli' })
    await fill({ 'Check-in': '2027-01-10', 'Check-out': '2027-01-12' })
    await button(page, 'Search').click()
    await button(page, 'Select').click()
  }
  await openHome()
  await button(page, 'Next').click()
  await page.getByRole('checkbox', { name: /^Room 101/ }).click()
  await button(page, 'Next').click()
  // Two guests who differ in nothing but their name, so only the right link to the edited one can
  // tell them apart.
  for (const guest of ['Madhav Sane', 'Gopal Rane']) {
    await button(page, 'Add guest').click()
    await choose({ Relation: 'Others', Gender: 'Male', Room: '101', 'Food preference': 'Jain' })
    await fill({
      Name: guest,
      'Date of Birth': '1960-02-02',
      'Mobile No': '9822011002',
      Email: 'a@mail.example',
    })
    await button(page, 'Save guest').click()
  }
  await page.getByRole('article', { name: 'Madhav Sane' }).getByRole('button', { name: 'Edit' }).click()
  await name().fill('Madhav Rao')
  page = await reopen(page, 'P1001', 'AMBRA')
  await openHome()
  // No Edit is clicked after the return: the guest who was being changed has to be open again.
  await expect.poll(() => name().inputValue()).toBe('Madhav Rao')
  await button(page, 'Save guest').click()
  await page.getByRole('article', { name: 'Madhav Rao' }).waitFor()
  // The other guest must still be there under the old name, which shows that the change replaced
  // the first guest and no other.
  await page.getByRole('article', { name: 'Gopal Rane' }).waitFor()
})

test('a video comes back whole, and one that is too long to wait is named', async () => {
  let page = await built.logIn('E1001')
  const write = () => button(page, /^Write a post/).click()
  await goTo(page, 'socialWallLayout')
  await write()
  const add = async (name: string, bytes: Uint8Array) => {
    const [chooser] = await Promise.all([
      page.waitForEvent('filechooser'),
      button(page, 'Add a video').click(),
    ])
    await chooser.setFiles({ name, mimeType: 'video/mp4', buffer: Buffer.from(bytes) })
    await button(page, `Delete ${name}`).waitFor()
  }
  // The pattern repeats every 251 bytes, which fits no power of two. A block of 65,536 bytes that
  // is lost or moved shifts it by 25, so a video put together wrongly shows at once.
  const bytes = Uint8Array.from({ length: 5_000_000 }, (_, at) => at % 251)
  await add('clip.mp4', bytes)

  page = await reopen(page)
  await write()
  const differing = await page
    .getByRole('dialog')
    .locator('video')
    .evaluate(async video => {
      // The source is fetched inside the page, where it can be resolved, and only the length and
      // the first wrong position come back instead of five million bytes. A position of -1 means
      // that no byte differs.
      const blob = await (await fetch((video as HTMLVideoElement).src)).arrayBuffer()
      return [blob.byteLength, new Uint8Array(blob).findIndex((byte, at) => byte !== at % 251)]
    })
  expect(differing).toEqual([bytes.length, -1])

  await button(page, 'Delete clip.mp4').click()
  // With 21,000,000 bytes this one is over what the app keeps, while the 5,000,000 above were kept
  // whole. Only its name comes back, with the request to choose it again.
  await add('long.mp4', new Uint8Array(21_000_000))
  page = await reopen(page)
  await page.getByText('Please choose this file again: long.mp4').waitFor()
})
