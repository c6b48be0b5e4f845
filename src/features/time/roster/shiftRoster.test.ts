/*
 * Takes a shift roster request through its dialog in the browser, once to approval and once to
 * rejection. Both tests open the same sample, wait for the dialog to go and then check the last
 * approval that the suite recorded. The first also checks that the employee's working days follow
 * the approved roster.
 */
import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { eachDay } from '#base/days'
import { personOf } from '#suite/company'
import { isOff, shiftOn } from '#suite/time/workDays'
import { openRequest } from '#tests/openRequest'
import { button } from '#tests/taps'

/**
 * Fixed as a pair, so that it can be spread into two separate arguments.
 */
const sample = ['Imran Sheikh, Shift roster, 31 March to 6 April', 'Shift Roster Application'] as const

test('a roster is approved with the remark, and then worked', async () => {
  const { suite, dialog } = await openRequest(...sample)
  await dialog.getByLabelText('Remark').fill('Fine with me')
  await dialog.getByRole('button', { name: 'Approve' }).click()
  await expect.element(dialog).not.toBeInTheDocument()
  expect(suite.last('approvals')).toMatchObject({ ApprovalStatus: '1', Remark: 'Fine with me' })
  const company = suite.company('DEMO')
  const imran = personOf(company, 'E1006')
  const days = eachDay('2026-03-31', '2026-04-06').map(day =>
    isOff(company, imran, day) ? 'off' : shiftOn(company, imran, day).name,
  )
  const [early, late] = ['First shift', 'Second shift']
  // Three days of the first shift from 31 March, two of the second, 5 April off, and the first
  // shift again on the 6th.
  expect(days).toEqual([early, early, early, late, late, 'off', early])
})

test('a roster is refused only with a remark', async () => {
  const { suite, dialog } = await openRequest(...sample)
  await dialog.getByRole('button', { name: 'Reject' }).click()
  await expect.element(page.getByText('Remark is Madatory')).toBeVisible()
  await button('Ok').click()
  await dialog.getByLabelText('Remark').fill('Too many night shifts')
  await dialog.getByRole('button', { name: 'Reject' }).click()
  // A remark alone doesn't reject yet: a second dialog asks, and its button is also named Reject,
  // so it is looked up inside that dialog.
  await page
    .getByRole('dialog', { name: 'Are you sure you want to reject the request?' })
    .getByRole('button', { name: 'Reject' })
    .click()
  await expect.element(dialog).not.toBeInTheDocument()
  expect(suite.last('approvals')).toMatchObject({ ApprovalStatus: '2', Remark: 'Too many night shifts' })
})
