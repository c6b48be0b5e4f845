/*
 * Walks through the monthly scores and the annual grade in a real page, each reached through
 * openAppraisal. The month count comes from the rendered "Deposit growth" row: scoredMonths drops
 * the first two cells and counts those whose text is a number other than 0, so blank and zero
 * months fall out. It is polled, because the row is drawn anew after a reply or a change of role.
 */
import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { fakeDevice } from '#device/fake'
import { answer, lastYear, openAppraisal, sheet, tap } from '#tests/appraisalWalks'
import { barriers } from '#tests/barriers'
import { choose, region } from '#tests/profile'
import { button, sees } from '#tests/taps'

/** April is the third cell, after the unit and the weightage. */
const scoredMonths = () =>
  page
    .getByRole('row', { name: /^Deposit growth/ })
    .getByRole('cell')
    .elements()
    .slice(2)
    .filter(cell => Number(cell.textContent)).length

test('shows the monthly scores by role with the details of a KRA, and saves them', async () => {
  const suite = await openAppraisal('E1001', 'cdsCommonLayout/myroles', 'Monthly scores')
  await expect.poll(scoredMonths).toBe(8)
  // Before a role is chosen the request goes out with RoleUnitId '0', and the employee code is
  // sent in lower case although the test opens with E1001.
  expect(suite.last('getMonthlyEvaluationData')).toEqual({
    AssessmentYearId: '2026',
    RoleUnitId: '0',
    EmployeeCode: 'e1001',
  })
  expect(await barriers()).toEqual([])
  await choose('Role', 'Branch Manager')
  await expect.poll(scoredMonths).toBe(3)

  await button('Deposit growth').click()
  await expect.element(sheet('Deposit growth')).toHaveTextContent(/Target\s*75/)
  await tap(sheet('Deposit growth'), 'Close')

  for (const download of ['Download the scores', 'Download the formula']) {
    await button(download).click()
    await answer('File downloaded successfully', 'Close')
  }
  expect(fakeDevice.saved.map(({ name }) => name)).toEqual([
    'KRA Score 2026-2027.pdf',
    'Score Calculation Formula 2026-2027.pdf',
  ])
  // A PDF begins with these four bytes, so this tells a real document from one that merely has the
  // right name. The equality above proves that there is a first entry.
  expect(await fakeDevice.saved[0]!.file.slice(0, 4).text()).toBe('%PDF')

  await choose('Role', 'Compliance Officer')
  await sees('Your grade is under “Annual grade”.')
})

test('there is an annual grade only for a year that was reviewed', async () => {
  await openAppraisal('E1001', 'cdsCommonLayout/myroles', 'Annual grade')
  await expect.element(page.getByText('Data not found')).toBeVisible()
  // The same tab is kept while the year changes, so the grade has to replace the empty state
  // without a new opening.
  await lastYear()
  await expect.element(region('My Annual Grade')).toHaveTextContent('AA')
  expect(await barriers()).toEqual([])
})
