/*
 * Walks through CIF tagging in a browser as the employee and as the manager, and checks both what
 * is on the screen and what was last requested. The first test is one long story in which later
 * steps rest on rows made earlier, so its order matters. The others each open the app anew and use
 * sample rows, for a lost answer, the locks between ticks, paging with filters, and a role whose
 * window has closed.
 */
import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { backButtonHandler } from '#frame/back'
import { answer, buttonIn, onCard, openAppraisal, sheet, tap } from '#tests/appraisalWalks'
import { barriers } from '#tests/barriers'
import { openApp } from '#tests/openApp'
import { fill } from '#tests/profile'
import { button, sees, told } from '#tests/taps'

const role = 'Relationship Manager'
const row = (number: string) => page.getByRole('group', { name: `CIF ${number}` })
/** The samples are created, waiting, approved and rejected in turn. */
const sample = (index: number) => row(`85002602${100 + index}`)
const tick = (found: ReturnType<typeof row>) => found.getByRole('checkbox').click()

/**
 * Leaves the end date alone, so the row keeps the one that the form takes from the role. The last
 * tap is looked for within the sheet, because its submit button has the same name as the button
 * that opened it.
 */
async function add(number: string, percentage: string) {
  await button('Add CIF').click()
  await fill('CIF number', number)
  await fill('Percentage', percentage)
  await fill('Start date', '2026-05-01')
  await tap(sheet('Add CIF'), 'Add CIF')
}

test('customers are tagged, edited, deleted and submitted, and the manager decides and delimits', async () => {
  const suite = await openAppraisal('E1001', 'cdsCommonLayout/myroles', 'CIF tagging')
  await onCard(role, 'View Details')
  for (const number of ['111', '222', '333']) await add(number, '40')
  await expect.element(row('333')).toBeVisible()
  // The same number over the same days as the first row is refused, and the form stays open with
  // its entry; hence Cancel and Discard below.
  await add('111', '10')
  await expect.element(page.getByText('This CIF is already tagged for some of these days.')).toBeVisible()
  await button('Cancel').click()
  await button('Discard').click()
  await tap(row('111'), 'Edit')
  await fill('Percentage', '62.5')
  // The submit button is named Add CIF when a row is edited, too; only the title of the sheet
  // differs.
  await tap(sheet('Edit CIF'), 'Add CIF')
  // The end of 31-03-2027 was never typed: it was filled in from the role.
  await expect.element(row('111')).toHaveTextContent('Not submitted yet 62.5% · 01-05-2026 to 31-03-2027')
  await tap(row('333'), 'Delete')
  await answer('Confirmation', 'Delete')
  await tick(row('111'))
  expect(row('333').elements()).toEqual([])
  // Row 111 is still only created, and with such a row ticked the common delete button stays
  // disabled.
  await expect.element(button('Delete Row')).toBeDisabled()
  await tick(row('222'))
  expect(await barriers()).toEqual([])
  await button('Submit').click()
  await answer('Confirmation', 'Submit')
  await expect.element(row('222')).toHaveTextContent('To be approved')

  // The same suite is handed on, so that the manager finds what the employee has just submitted.
  await openApp({ as: 'M1001', company: 'AMBRA', route: 'notificationsHistoryList', suite })
  await sees(`Priya Nair, ${role}: customers wait for you`)
  await openAppraisal('M1001', 'cdsCommonLayout/myteam', 'CIF approval', suite)
  await onCard(`Priya Nair, ${role}`, 'View CIF')
  // Nothing is ticked yet, so this must bring the request to select a row and no question.
  await button('Approve').click()
  await told('Please select at least one CIF from the list')
  // No status was chosen, so the request carries the two defaults, waiting and approved.
  expect(suite.last('getMyTeamCIFDetails')).toMatchObject({ StatusId: '3,4', EmployeeCode: 'E1001' })
  await tick(row('111'))
  await button('Approve').click()
  await answer('Confirmation', 'Approve')
  await tap(row('111'), 'Set end date')
  // Going back must close the date form but not the popup, as the next line taps the same row
  // again.
  backButtonHandler()
  await tap(row('111'), 'Set end date')
  // One day after the row's present end of 31-03-2027, so it must be refused.
  await fill('End date', '2027-04-01')
  await button('Save').click()
  await sees('between the start date and the present end date')
  await fill('End date', '2026-09-30')
  await button('Save').click()
  await tick(row('222'))
  expect(await barriers()).toEqual([])
  await button('Reject').click()
  await answer('Confirmation', 'Reject')
  // Choosing this card replaces the default statuses, which is why the approved row 111 is gone
  // below.
  await button('6 Rejected').click()
  await expect.element(row('222')).toHaveTextContent('Rejected')
  expect(row('111').elements()).toEqual([])

  await openApp({ as: 'E1001', company: 'AMBRA', route: 'notificationsHistoryList', suite })
  await sees(`Customers rejected: ${role}`)
  await openAppraisal('E1001', 'cdsCIFTagLayout', undefined, suite)
  await onCard(role, 'View Details')
  await expect.element(row('111')).toHaveTextContent('Approved 62.5% · 01-05-2026 to 30-09-2026')
  await expect.element(row('222')).toHaveTextContent('Rejected')
})

test('ticked customers whose submission had no clear answer show that they wait', async () => {
  const suite = await openAppraisal('E1001', 'cdsCIFTagLayout')
  await onCard(role, 'View Details')
  await tick(sample(1))
  // The submission takes effect but its answer is lost. The row can show its new status only
  // because the popup loads the rows after a failure as well.
  suite.trouble('submitCIF', { isLost: true })
  await button('Submit').click()
  await answer('Confirmation', 'Submit')
  await told(/may have arrived/)
  await expect.element(sample(1)).toHaveTextContent('To be approved')
})

test('locks and buttons follow all ticked rows', async () => {
  await openAppraisal('E1001', 'cdsCIFTagLayout')
  await onCard(role, 'View Details')
  await tick(sample(1))
  await expect.element(button('Submit')).toBeEnabled()
  // A tick on a waiting row takes the tick off the created sample 1 and locks its box.
  await tick(sample(2))
  await tick(sample(6))
  // Ticking sample 6 and unticking it must not lift the lock, since sample 2 is still ticked.
  await tick(sample(6))
  await expect.element(sample(1).getByRole('checkbox')).toBeDisabled()
  await expect.element(sample(1).getByRole('checkbox')).not.toBeChecked()
  await expect.element(button('Submit')).toBeDisabled()
  // With samples 2 and 6 ticked, both must be gone after one deletion.
  await tick(sample(6))
  await button('Delete Row').click()
  await answer('Confirmation', 'Delete')
  // The edit button was hidden while rows were ticked; seeing it shows that the ticks were
  // cleared.
  await expect.element(buttonIn(sample(1), 'Edit')).toBeVisible()
  expect([...sample(2).elements(), ...sample(6).elements()]).toEqual([])
})

test('the rows come page by page, and are narrowed by search and by statuses of their own', async () => {
  const suite = await openAppraisal('E1001', 'cdsCIFTagLayout')
  await onCard(role, 'View Details')
  // Scrolls on every call, and the poll calls it again and again: a page holds 10 rows, so one
  // scroll does not reach sample 23.
  const atTheEnd = () => {
    document.querySelector('.offcanvas-body')?.scrollTo(0, 9999)
    return sample(23).elements()
  }
  await expect.poll(atTheEnd).toHaveLength(1)

  // The status lists fail once. The popup shows the message, can still be applied, and offers the
  // statuses when it is opened again.
  suite.trouble('getAllFilterList', { reply: { code: 0, message: 'The lists are being prepared.' } })
  await button('Filters').click()
  await sees('The lists are being prepared.')
  await answer('Filters', 'Apply')
  await button('Filters').click()
  // Rejected is ticked before Approved, yet the request below expects 4,5, so the order of the
  // ticks must not show in it.
  await page.getByRole('checkbox', { name: 'CIF Rejected' }).click()
  await page.getByRole('checkbox', { name: 'CIF Approved' }).click()
  await answer('Filters', 'Apply')
  await page.getByRole('textbox', { name: 'Search' }).fill('60210')
  await expect
    .poll(() => suite.last('getCIFEmployeeDetailsApi'))
    .toEqual({
      AssessmentYearId: '2026',
      PageSize: '10',
      PageIndex: '1',
      SearchTerm: '60210',
      BranchCode: '04512',
      RoleCode: 'R502',
      StatusId: '4,5',
    })
  await tap(sheet(role), 'Close')
  await onCard(role, 'View Details')
  // The popup was closed and opened again; the count of 2 shows that the statuses outlast it.
  await button('Filters: 2').click()
  await answer('Filters', 'Reset')
  await expect.element(sample(1)).toBeVisible()
})

test('a role whose window has ended is read only, and decides nothing for a self-appraisal', async () => {
  await openAppraisal('E1001', 'cdsCommonLayout/myroles', 'CIF tagging')
  await onCard('Branch Manager', 'View Details')
  const popup = sheet('Branch Manager')
  // This waits until the row is there; the checks below read the elements at once, and without
  // rows they would prove nothing.
  await expect.element(popup).toHaveTextContent(/Tagging is closed.*Not submitted yet/)
  // The full list of names shows that adding, editing, deleting and submitting are all absent.
  expect(
    popup
      .getByRole('button')
      .elements()
      .map(one => one.ariaLabel),
  ).toEqual(['Close', 'Filters'])
  expect(popup.getByRole('checkbox').elements()).toEqual([])
  await tap(popup, 'Close')
  // The closed window concerns the tagging alone: the self-appraisal of the same role can still be
  // written.
  await page.getByRole('tab', { name: 'Self-appraisal' }).click()
  await onCard('Branch Manager', 'Write appraisal')
  await expect.element(page.getByRole('textbox').first()).toBeEnabled()
})
