/*
 * Walks through the approval of new-employee requests in a browser, against a simulated company
 * whose stored requests show what was decided. Tests that decide go through review(), which opens
 * the approvals list as M1001 and lets view() tap down to one request's details. The prepare
 * callback makes a server call fail or changes its answer for that test. A decision is checked
 * from two sides: the app returns to #approvals, and statusOf() reads the new status from the
 * company. Two tests at the top check the formatting of values without the app.
 */
import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { navigate } from '#frame/pages'
import { requestsOf } from '#suite/requests'
import type { Suite } from '#suite/suite'
import { barriers } from '#tests/barriers'
import { startAgain } from '#tests/comeBack'
import { openApp } from '#tests/openApp'
import { dialog } from '#tests/positionWalks'
import { button, sees } from '#tests/taps'
import { shownValue, tabValues } from './values'

const panel = page.getByRole('tabpanel')
const turnTo = (name: string) => page.getByRole('tab', { name }).click()
/**
 * The assertion after find makes an unknown id throw here, so a mistyped id can't pass as an
 * undefined status.
 */
const statusOf = (suite: Suite, id: string) =>
  requestsOf(suite.company('DEMO')).find(({ details }) => details.requestId === id)!.status

/**
 * Has to start on the approvals list: it opens the group of requests, then the row of that name,
 * then its details.
 */
async function view(name: string) {
  await button(/^Employee Creation/).click()
  await button(new RegExp(`^Deepa Menon H1001 New employee: ${name}`)).click()
  await button('Details').click()
}

async function review(name: string, prepare?: (suite: Suite) => void) {
  const app = await openApp({ as: 'M1001', route: 'approvals', prepare })
  await view(name)
  return app
}

// Without a kind, 0 and false count as missing, but a Radio's false is an answer. Dates are read
// month first, so 03/04/1998 is 4 March. An empty password shows no stars instead of '--'.
test.each([
  [undefined, 'Pune', 'Pune'],
  [undefined, 0, '--'],
  [undefined, false, '--'],
  [undefined, null, '--'],
  ['Date', '03/04/1998 12:00:00 AM', '4\u00a0Mar\u00a01998'],
  ['Date', '1900-01-01T00:00:00', '--'],
  ['Date', '', '--'],
  ['Password', 'Welcome1', '********'],
  ['Password', null, ''],
  ['CheckBox', 'True', true],
  ['CheckBox', 'False', false],
  ['Radio', false, false],
  ['Radio', null, '--'],
] as const)('a %s value %o shows as %o', (kind, value, shown) => expect(shownValue(kind, value)).toBe(shown))

// 'Cost Centre' is found as CostCentre, and the null unit of Grade becomes an empty text. The
// match is partial because the result also carries the first row's own columns.
test('attributes are found by their names without blanks, also behind an empty one', () => {
  const rows = [
    { AttributeTypeDescription: 'Grade', AttributeTypeUnitDescription: null },
    { AttributeTypeDescription: 'Cost Centre', AttributeTypeUnitDescription: 'Weaving' },
  ]
  expect(tabValues(rows)).toMatchObject({ Grade: '', CostCentre: 'Weaving' })
})

test('the manager reads the tabs, the approver and the salary, and approves', async () => {
  const { suite } = await review('Tanvi Kapoor')
  await expect.element(panel).toHaveTextContent(/Tanvi.*--.*Kapoor.*4 Mar 1998.*--/)
  await expect
    .element(page.getByRole('region', { name: 'Approver' }))
    .toHaveTextContent(/Sanjay Kulkarni\s*M1001/)
  expect(suite.last('employeeCreation/FieldDetailsMobile')).toMatchObject({
    Role: 'Setup Role',
    ECStagingId: '5101',
  })

  // The yearly amounts are twelve monthly ones: 46,000 gives 5,52,000 and 3,360 gives 40,320. The
  // $ lets nothing follow the last row, so an added total would fail the match.
  await button('Show Salary Breakup').click()
  // A sum of all rows would count the pay twice.
  await expect
    .element(dialog('Salary Break Up'))
    .toHaveTextContent(/Gross salary₹46,000₹5,52,000\s*Provident fund₹3,360₹40,320$/)
  expect(await barriers()).toEqual([])
  await dialog('Salary Break Up').getByRole('button', { name: 'Close' }).click()

  await turnTo('Employment')
  await expect.element(page.getByRole('checkbox', { name: 'On probation' })).toBeChecked()
  await expect.element(page.getByRole('checkbox', { name: 'Hired again' })).not.toBeChecked()
  await expect.element(page.getByText('********')).toBeVisible()
  expect(await barriers()).toEqual([])
  await turnTo('Attributes')
  await expect.element(panel).toHaveTextContent(/Cost Centre\s*Weaving\s*Sub Unit\s*--/)

  await button('Approve').click()
  // The return to the list comes after the decision is stored, so once the poll succeeds the
  // status can be read without waiting.
  await expect.poll(() => location.hash).toBe('#approvals')
  expect(statusOf(suite, '5101')).toBe('Approved')
  await sees('Omkar Sawant')
  await sees('New employee: Tanvi Kapoor The request has been approved')
  await expect.element(button(/Tanvi Kapoor/)).not.toBeInTheDocument()
})

test('nothing is decided unseen; a record without salary has no break-up, and can be rejected', async () => {
  const { suite } = await review('Omkar Sawant', suite => {
    suite.trouble('employeeCreation/StagingTabsMobile', { status: 500 })
    suite.alter('employeeCreation/FieldDetailsMobile', ({ Table, Table1: [values] }) => {
      // An answer without this field has no type to change, hence the check below.
      const field = Table.find(({ FieldKey }: { FieldKey: string }) => FieldKey === 'IsRehire')
      if (field) field.ControlType = 'Radio'
      values.IsRehire = true
    })
  })
  await expect.element(button('Retry')).toBeVisible()
  // A record that is only partly there can't be approved.
  await expect.element(button('Approve')).toBeDisabled()
  await button('Retry').click()
  await sees('Salary is set: No')
  await expect.element(button('Show Salary Breakup')).not.toBeInTheDocument()
  await turnTo('Salary')
  await expect.element(panel).toHaveTextContent(/Salary is set\s*No$/)
  await button('Reject').click()
  // The rejection asks for a remark first, and its dialog has a Reject button of its own, so both
  // are looked up inside the dialog.
  await page.getByRole('dialog').getByRole('textbox').fill('No salary')
  await page.getByRole('dialog').getByRole('button', { name: 'Reject' }).click()
  await expect.poll(() => location.hash).toBe('#approvals')
  expect(statusOf(suite, '5102')).toBe('Rejected')
})

test.each(['StagingTabsMobile', 'FieldDetailsMobile'])(
  'a record of which %s is refused says why, and is decided on once all of it is there',
  async key => {
    const refuse = 'The record is being corrected.'
    await review('Tanvi Kapoor', suite => suite.trouble(`employeeCreation/${key}`, { refuse }))
    await sees(refuse)
    for (const name of ['Approve', 'Reject']) await expect.element(button(name)).toBeDisabled()
    await button('Retry').click()
    await expect.element(panel).toHaveTextContent(/Tanvi.*Kapoor/)
    for (const name of ['Approve', 'Reject']) await expect.element(button(name)).toBeEnabled()
  },
)

test('a tab that failed is named beside the one that is read', async () => {
  await review('Tanvi Kapoor', suite =>
    suite.trouble('employeeCreation/FieldDetailsMobile', {
      status: 500,
      // Limits the failure to the Salary tab, so the first tab still shows while Approve stays
      // disabled for the whole record.
      when: ({ query }) => query.TabCode === 'Salary',
    }),
  )
  await expect.element(panel).toHaveTextContent(/Tanvi.*Kapoor/)
  await sees('Salary: This did not load')
  await expect.element(button('Approve')).toBeDisabled()
  await button('Retry').click()
  await expect.element(button('Approve')).toBeEnabled()
})

test('the reason for a rejection waits with its request, and stands in no other', async () => {
  const remark = page.getByRole('dialog').getByRole('textbox')
  const { suite } = await review('Tanvi Kapoor')
  await button('Reject').click()
  await remark.fill('Her papers are missing')
  // The same suite is kept, so the remark has to outlive the restart. This route without a request
  // lands on the approvals list, where view() can begin.
  await startAgain({ as: 'M1001', route: 'employeeCreation', suite })
  // Omkar comes first: his empty box shows that the remark belongs to one request, not to the
  // dialog.
  for (const [name, text] of [
    ['Omkar Sawant', ''],
    ['Tanvi Kapoor', 'Her papers are missing'],
  ] as const) {
    await view(name)
    await button('Reject').click()
    await expect.element(remark).toHaveValue(text)
    await button('Cancel', page.getByRole('dialog')).click()
    // Back to the list, where the next view() starts.
    navigate('approvals')
  }
})

test('its address alone leads to the inbox', async () => {
  await openApp({ as: 'M1001', route: 'employeeCreation' })
  await expect.poll(() => location.hash).toBe('#approvals')
})
