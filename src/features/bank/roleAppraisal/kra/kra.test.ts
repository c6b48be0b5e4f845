/*
 * Walks through the appraisal screens in a browser, as an employee and as a manager, against a
 * test server whose requests can be inspected, altered or made to fail. The walks cover narrowing
 * the team's list, assigning, resetting and revising KRAs, the feedback between the two sides, and
 * what is left when a request fails or the year is over. The longest test passes its `suite` on to
 * each new login, so that one user sees what the other has saved.
 */
import { expect, test } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { launch } from '#features/home/menu/launch'
import { answer, buttonIn, inOrder, lastYear, onCard, openAppraisal, sheet, tap } from '#tests/appraisalWalks'
import { barriers } from '#tests/barriers'
import { choose, region } from '#tests/profile'
import { scrollTo } from '#tests/scrollTo'
import { button, card, told } from '#tests/taps'

const team = 'cdsCommonLayout/myteam'
const credit = 'Priya Nair, Credit Officer'
const weightage = (kra: string) => page.getByRole('textbox', { name: kra })
const total = () => page.getByRole('status', { name: 'Total weightage' })
const link = (name: string) => page.getByRole('link', { name })

/**
 * Both a first assignment and a reset have to pass this step before the weightages can be typed.
 */
async function confirmRole() {
  await button('Choose KRAs').click()
  await answer('Role Confirmation', 'Ok')
}

async function write(title: string, text: string) {
  await sheet(title).getByRole('textbox').fill(text)
  await tap(sheet(title), 'Submit')
}

test('the dashboard offers what concerns a team only to those who have one', async () => {
  await openAppraisal('E1001', 'holiday_list')
  await launch('cdsDashboardRoute')
  await expect.element(page.getByText('PF Index - E1001')).toBeVisible()
  // `elements()` does not wait, so the line above first makes sure that the page has been drawn;
  // otherwise the link would be missing for the wrong reason.
  expect(link('My team').elements()).toEqual([])
  await link('Feedback').click()
  await expect.element(card('Priya Nair, Relationship Manager')).toBeVisible()
  expect(page.getByRole('tab', { name: /Team feedback/ }).elements()).toEqual([])
})

test('a RepA pages through the team, and narrows it by search, status cards and filter', async () => {
  const suite = await openAppraisal('M1001', 'cdsDashboardRoute')
  await link('My team').click()
  await scrollTo(card('Farhan Qureshi, Service Associate'))

  await button(/Assign Pending/).click()
  // The counter sets a status in the same filter that the popup edits, which is why the button now
  // counts 1.
  await expect.element(button('Filters: 1')).toBeVisible()
  await expect.element(card('Meera Pillai, Service Associate')).toBeVisible()
  expect(card('Rahul Desai, Branch Manager').elements()).toEqual([])

  await button('Filters: 1').click()
  await choose('Employee group', 'Clerks')
  await choose('Employee sub-group', 'Associates')
  await choose('Role category', 'Operations')
  // Changing the group after the choices below it were made must drop them: neither the earlier
  // sub-group nor the role category is in the request checked below.
  await choose('Employee group', 'Officers')
  await choose('Employee sub-group', 'Scale II')
  await page.getByRole('checkbox', { name: 'Roles Assigned by REPA' }).click()
  expect(await barriers()).toEqual([])
  await button('Apply').click()
  await expect.element(card('Rahul Desai, Branch Manager')).toBeVisible()
  const ofPage = { AssessmentYearId: '2026', PageSize: '10', PageIndex: '1' }
  const units = { EmployeeGroupUnitId: '1', EmployeeSubGroupUnitId: '12' }
  // Status 1 comes from the counter and 2 from the checkbox. Together with the group and the
  // sub-group that makes the 4 on the button.
  expect(suite.last('getMyTeamListApi')).toEqual({ ...ofPage, ...units, StatusId: '1,2' })

  // What was chosen and not applied leaves no trace; a reset acts behind the popup.
  await button('Filters: 4').click()
  await choose('Employee group', 'Clerks')
  await button('Close').click()
  await button('Filters: 4').click()
  await expect
    .element(page.getByRole('combobox', { name: 'Employee sub-group' }))
    .toHaveDisplayValue(/Scale II/)
  // The title carries the number of applied filters, and loses it after the reset while the popup
  // stays open.
  await tap(sheet('Filters (4)'), 'Reset')
  // Polled, because the request follows the tap with a delay. Only the year and the page may be
  // left in it.
  await expect.poll(() => suite.last('getMyTeamListApi')).toEqual(ofPage)
  await tap(sheet('Filters'), 'Close')

  await button(/Review Pending/).click()
  await page.getByRole('textbox', { name: 'Type to search...' }).fill('imran')
  await expect.element(card('Imran Sheikh, Cash Officer')).toBeVisible()
  // The status chosen just before is not expected here: the request carries the search text
  // without the filter.
  expect(suite.last('getMyTeamListApi')).toEqual({ ...ofPage, SearchText: 'imran' })
})

test('the status cards choose by the ids that the server gives its statuses', async () => {
  const suite = await openAppraisal('M1001', 'cdsDashboardRoute')
  // Raises each id by 10, so the status that was 1 becomes 11. Ids written into the client would
  // fail here.
  suite.alter('getAllFilterList', ({ roleStatusList }) => {
    for (const status of roleStatusList) status.roleStatusID += 10
  })
  await link('My team').click()
  await button(/Assign Pending/).click()
  await expect.poll(() => suite.last('getMyTeamListApi').StatusId).toBe('11')
  await expect.element(button(/Assign Pending/)).toHaveAttribute('aria-pressed', 'true')
})

test('KRAs are assigned, reset, discussed and revised once', async () => {
  const suite = await openAppraisal('M1001', team)
  await onCard(credit, 'Confirm Role')
  await confirmRole()
  await expect.element(total()).toHaveTextContent(/Including the ease KRA 100$/)
  await userEvent.clear(weightage('New accounts'))
  // The letter does not count, so the entry is taken as 10: the total rises from 100 to 110, and
  // Business shows 65.
  await userEvent.type(weightage('New accounts'), '1a0')
  await expect.element(region('Business')).toHaveTextContent(/^Business\s*65/)
  await expect.element(total()).toHaveTextContent('110')
  expect(await barriers()).toEqual([])
  await button('Submit').click()
  await told('The total weightage must be 100.')
  // Takes off the 10 that were too many, which brings the total back to 100.
  await weightage('Deposit growth').fill('20')
  await button('Submit').click()

  await onCard(credit, 'Reset')
  await answer('Confirmation', 'Ok')
  await confirmRole()
  await weightage('Retail advances').fill('30')
  // The reset starts from the weightages submitted before, not from the defaults.
  await expect.element(weightage('Deposit growth')).toHaveValue('20')
  await weightage('Audit compliance').fill('15')
  await button('Submit').click()
  // Waits until the sheet has gone, or the last request could still be that of the first
  // assignment.
  await expect.element(sheet('Reset KRAs')).not.toBeInTheDocument()
  const sent: { userWeightage: number }[] = suite.last('saveAssignedKra').kraList
  // These add up to 90. The ease KRA is not sent, and its 10 complete the 100.
  expect(sent.map(kra => kra.userWeightage)).toEqual([20, 30, 10, 15, 15])

  await openAppraisal('E1001', 'cdsCommonLayout/myroles', undefined, suite)
  await onCard('Credit Officer', 'View KRA')
  // Business is the sum of its three KRAs: 20 + 30 + 10 = 60.
  await expect
    .element(region('Business'))
    .toHaveTextContent(inOrder('60', 'Deposit growth 20', 'Retail advances 30'))
  await button('Request change').click()
  await answer('Confirmation', 'Ok')
  await write('Request to change KRA', 'Recovery > deposits')
  await told('may not contain')
  // A refused text has to stay in the box, so that the employee can correct it.
  await expect.element(sheet('Request to change KRA').getByRole('textbox')).toHaveValue('Recovery > deposits')
  // The feedback is saved, but reading it back fails. Until a retry succeeds, the button for a new
  // request must stay away, as it is not known on screen what has been written.
  suite.trouble('getEmployeeFeedbackDetails', { status: 500 })
  await write('Request to change KRA', 'Recovery matters more than audits')
  await expect.element(page.getByText('The feedback did not load')).toBeVisible()
  await expect.element(button('Request change')).not.toBeInTheDocument()
  await button('Retry').click()
  await expect.element(button('View feedback')).toBeVisible()

  await openAppraisal('M1001', 'holiday_list', undefined, suite)
  await launch('cdsDashboardRoute', { notice: 'Please answer in Role appraisal › My team.' })
  await expect.element(card(credit)).toHaveTextContent('Wrote about the KRAs')
  await onCard(credit, 'View Details')
  await button('View feedback').click()
  await expect.element(sheet('Feedback')).toHaveTextContent('Recovery matters more than audits')
  await button('Reply').click()
  await write('Reply on feedback', 'Agreed')
  await sheet('KRA Details').getByText('Close').click()
  // Closing the details gives no result, yet the card is up to date, because the list refreshes
  // after a role whose feedback was unanswered.
  await expect.element(card(credit)).toHaveTextContent('Feedback answered')

  await onCard(credit, 'KRA Revise')
  await expect.element(sheet('Revise KRAs')).toHaveTextContent('Recovery matters more than audits')
  await expect.element(weightage('Overdue recovery')).toBeVisible()
  await button('Submit').click()
  // Submitting a revision with the weightages as they are is refused.
  await told('Nothing has been changed yet.', 'Ok')
  await weightage('Overdue recovery').fill('15')
  await button('Submit').click()
  // Five KRAs already have a weightage, so the added one makes six.
  await told('at most 5 KRAs')
  await weightage('Audit compliance').fill('12')
  await button('Correct a mistake instead').click()
  await answer('Confirmation', 'Cancel')
  // Declining the reset returns to the revision with the typed 12 still in place.
  await expect.element(weightage('Audit compliance')).toHaveValue('12')
  await button('Correct a mistake instead').click()
  await answer('Confirmation', 'Ok')
  await confirmRole()
  // After agreeing, the 12 has moved along into the reset form.
  await expect.element(weightage('Audit compliance')).toHaveValue('12')
  await button('Cancel').click()
  await button('Discard').click()

  await onCard(credit, 'KRA Revise')
  await weightage('Overdue recovery').fill('15')
  // An emptied field removes the KRA. Its 15 go to the added one, so both the total of 100 and the
  // number of five are kept.
  await weightage('Audit compliance').fill('')
  await button('Submit').click()
  await button('Submit', page.getByRole('dialog', { name: 'Use the only revision?' })).click()
  await expect.element(card(credit)).toHaveTextContent('KRA Revised')
  // A role can be revised once, so the button has to be gone.
  expect(buttonIn(card(credit), 'KRA Revise').elements()).toEqual([])
  const revised = inOrder('Overdue recovery Added', 'Complaints resolved', 'Audit compliance Removed')
  await onCard(credit, 'View Details')
  await expect.element(region('Control')).toHaveTextContent(revised)

  await openAppraisal('E1001', 'cdsCommonLayout/myroles', undefined, suite)
  await onCard('Credit Officer', 'View KRA')
  // The employee sees the same marks for added and removed KRAs as the manager.
  await expect.element(region('Control')).toHaveTextContent(revised)
  expect(await barriers()).toEqual([])
  await button('View feedback').click()
  await expect.element(sheet('Feedback')).toHaveTextContent('Agreed')
  await tap(sheet('Feedback'), 'Close')
  await expect.element(sheet('KRA Details')).toBeVisible()
})

test('whoever revises KRAs answers the employee there', async () => {
  const deposits = 'Anita Joseph, Credit Officer'
  await openAppraisal('M1001', team)
  await onCard(deposits, 'KRA Revise')
  await weightage('Deposit growth').fill('20')
  await tap(sheet('Revise KRAs'), 'Reply')
  await write('Reply on feedback', 'Agreed, from now on')
  await expect.element(sheet('Revise KRAs')).toHaveTextContent('Agreed, from now on')
  await expect.element(button('Reply')).not.toBeInTheDocument()
  // The reply reloads only the feedback; a weightage typed before it must survive.
  await expect.element(weightage('Deposit growth')).toHaveValue('20')
  await button('Cancel').click()
  await button('Discard').click()
  // The revision was discarded, but the reply was sent, and the card has to show it.
  await expect.element(card(deposits)).toHaveTextContent('Feedback answered')
})

test('"Assign roles" assigns under its counters, keeps a refused form, and only shows last year', async () => {
  const suite = await openAppraisal('M1001', 'cdsAssignGoalsLayout')
  await expect.element(page.getByText('3 Assign Pending')).toBeVisible()
  await onCard('Meera Pillai, Service Associate', 'Confirm Role')
  await confirmRole()
  // The first submission is refused while the form stays open, so the second tap can send it
  // again. The counter then falls from 3 to 2.
  suite.trouble('saveAssignedKra', { reply: { code: 0 } })
  await button('Submit').click()
  await told('Error while submitting data')
  await button('Submit').click()
  await expect.element(page.getByText('2 Assign Pending')).toBeVisible()

  await lastYear()
  const former = card('Priya Nair, Relationship Manager')
  await expect.element(former).toHaveTextContent('01 Oct 2025')
  // Once the year is over, viewing is the only action left on the cards.
  expect(
    page
      .getByRole('article')
      .getByRole('button')
      .elements()
      .map(one => one.textContent),
  ).toEqual(['View Details'])
  // The configuration is asked for anew with the year that was switched to.
  expect(suite.last('getKRAConfiguration')).toEqual({ AssessmentYearId: '2025' })
})

test('the team shows without the configuration, and can be assigned once that has come', async () => {
  const suite = await openAppraisal('M1001', 'cdsDashboardRoute')
  suite.trouble('getKRAConfiguration', { status: 500 })
  await link('My team').click()
  await expect.element(card(credit)).toBeVisible()
  // The dates for assigning are missing, so nothing may be offered that depends on them.
  expect(button('Confirm Role').elements()).toEqual([])
  await button('Retry').click()
  await expect.element(buttonIn(card(credit), 'Confirm Role')).toBeVisible()
})
