/*
 * Runs the attendance page in a browser against a suite of prepared replies, with the clock at 17
 * March 2026. The tests tap days and a kind of request through ask, then look at the message or
 * form that follows, and in places at what was sent to the server. They cover refusals, skipped
 * working days, incomplete replies and the differences between companies.
 */
import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { sessionVars } from '#base/vars'
import { openApp } from '#tests/openApp'
import { told } from '#tests/taps'

const march = { as: 'E1001', route: 'my_swipes', now: '2026-03-17T06:00Z' } as const

/** Asks for a kind of request for some days of March. */
async function ask(kind: string, ...days: string[]) {
  // Waits until the month has its records, so that the taps below meet a filled calendar.
  await expect.element(page.getByRole('button', { name: '16 March, Present' })).toBeVisible()
  // The start anchor matters: without it “3 March” would also match 13 and 23 March.
  for (const day of days) await page.getByRole('button', { name: new RegExp(`^${day} March`) }).click()
  await page.getByRole('button', { name: kind }).click()
}

// The same future day, 23 March, is refused at different steps: DEMO gives the range of allowed
// dates, while NEXT lets the day through that check and refuses it for having no swipe details.
test.for([
  ['DEMO', 'Regularize', [], 'Please choose a date to regularize.'],
  [
    'DEMO',
    'Regularize',
    ['13', '16'],
    'You can regularize only one date at a time. Tap Clear, then choose the day again.',
  ],
  ['DEMO', 'Regularize', ['23'], 'Regularize can only be applied between 1 Feb 2026 and 17 Mar 2026'],
  ['NEXT', 'Regularize', ['23'], 'This date cannot be regularized.'],
  ['DEMO', 'Shift change', ['13', '16'], /^You can change the shift for only one date at a time\./],
  ['DEMO', 'Swap weekly off', ['16'], 'Please select any cell with WO status.'],
] as const)('%s: %s for %j is refused', async ([company, kind, days, reason]) => {
  await openApp({ ...march, company })
  await ask(kind, ...days)
  const message = page.getByRole('alertdialog')
  await expect.element(message.getByText(reason)).toBeVisible()
  await message.getByRole('button', { name: 'Ok' }).click()
})

test('a request that takes a stretch of days asks whoever has left out a working day', async () => {
  await openApp({ ...march, company: 'AMBRA' })
  await ask('Outdoor', '18', '20')
  // The 19th is a working day that was not tapped, so the question comes up before the form.
  const question = page.getByRole('dialog', { name: /^All days, 18 Mar.*20 Mar/ })
  await question.getByRole('button', { name: 'Continue' }).click()
  await expect.element(page.getByLabelText('To')).toHaveValue('2026-03-20')
  await page.getByRole('dialog').getByRole('button', { name: 'Close' }).click()
  await page.getByRole('button', { name: 'Clear' }).click()

  // Only a weekly off lies between these.
  await ask('Outdoor', '21', '23')
  await expect.element(page.getByLabelText('To')).toHaveValue('2026-03-23')
})

test('replies that lack a part end in a message or in a form that can be used', async () => {
  const { suite } = await openApp(march)
  for (const reply of [
    { code: 0, data: null },
    { code: 1, data: [] },
  ]) {
    suite.trouble('check_date_applicability', { reply })
    await ask('Regularize', '16')
    await told('Something went wrong')
    await page.getByRole('button', { name: 'Clear' }).click()
  }
  // Here the date check lets the day through and the next reply has no data, which must end like a
  // day without swipe details.
  suite.trouble('getParallelRegularizationExecution', { reply: { code: 1, data: null } })
  await ask('Regularize', '16')
  await expect.element(page.getByText('This date cannot be regularized.')).toBeVisible()
  await page.getByRole('button', { name: 'Ok' }).click()
  await page.getByRole('button', { name: 'Clear' }).click()

  suite.trouble('get_weeklyoff_details_old', { reply: { Code: 1 } })
  await ask('Swap weekly off', '22')
  // Filling in the date makes the popup fetch the shifts. As the opening reply held no tables,
  // this has to come before a shift is selected.
  await page.getByLabelText('Swap with').fill('2026-03-24')
  await page.getByLabelText('Shift').selectOptions('First shift')
  await page.getByRole('button', { name: 'Submit request' }).click()
  await expect.element(page.getByRole('alertdialog', { name: 'Success' })).toBeVisible()
})

test('the second generation asks for all kinds at once, but for the weekly off alone', async () => {
  const { suite } = await openApp({ ...march, company: 'NEXT' })
  await ask('Regularize', '16')
  await page.getByRole('dialog').getByRole('button', { name: 'Close' }).click()
  expect(suite.last('check_date_applicability')).toEqual({ FromDate: '2026-03-16', RequestFor: 'Multiple' })
  await page.getByRole('button', { name: 'Clear' }).click()
  await ask('Swap weekly off', '22')
  await expect.element(page.getByRole('dialog')).toBeVisible()
  expect(suite.last('check_date_applicability')).toEqual({ FromDate: '2026-03-22', RequestFor: 'WO' })
})

test('some companies hear of the leave type before its form opens', async () => {
  const { suite } = await openApp({ ...march, company: 'NEXT' })
  sessionVars.aus = true
  // The failed call must not keep the leave form from opening; the last line shows that it was
  // made all the same.
  suite.trouble('aur_leave_type_change_hrs', { status: 500 })
  await ask('Apply Earned Leave (21)')
  await expect.element(page.getByRole('dialog').getByLabelText('Leave type')).toHaveValue('12')
  expect(suite.last('aur_leave_type_change_hrs')).toMatchObject({ LeaveSubTypeID: '12', Mode: 'Apply' })
})
