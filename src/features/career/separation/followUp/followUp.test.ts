/*
 * Runs the separation pages in a browser, for a given employee code and starting route, and checks
 * what an employee or a manager then sees. The suite that openApp and view return lets a test
 * alter an answer, make a request fail or look at the last one sent. Steps within a test build on
 * each other, since many of them start from the page that the one before has left open.
 */
import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { fakeDevice } from '#device/fake'
import { navigate } from '#frame/pages'
import { barriers } from '#tests/barriers'
import { openApp } from '#tests/openApp'
import { at, button, read, region, separationTab, told, view } from '#tests/separationWalks'
import { sees } from '#tests/taps'

test('an employee follows his accepted resignation', async () => {
  const { suite } = await openApp({ as: 'E1007', route: 'eResignDashboard' })
  // The second loan gets a start date that the page is expected to show unchanged, as 01/10/2026,
  // next to the first loan's 1 Mar 2026.
  suite.alter('getESeparationAllDetails', ({ loanDetails }) => {
    loanDetails[1]['Loan StartDate'] = '01/10/2026'
  })
  await separationTab('Checklist').click()
  await expect
    .element(region('Department'))
    .toHaveTextContent(/Sanjay Kulkarni.*Hand over.*Cleared.*Return tools.*Pending/)
  expect(await barriers()).toEqual([])
  history.back()
  await separationTab('Loan details').click()
  await expect
    .element(page.getByRole('main'))
    .toHaveTextContent(/Vehicle loan.*₹1,20,000.*1 Mar 2026.*Festival advance.*₹15,000.50.*01\/10\/2026/)
  expect(await barriers()).toEqual([])
  history.back()
  await separationTab('Leave details').click()
  await expect.element(page.getByRole('row', { name: /Earned Leave/ })).toBeVisible()
  await button(/^Attendance/).click()
  await button('25 December, Holiday, Christmas').click()
  await expect.element(page.getByRole('status').getByText('Holiday, Christmas')).toBeVisible()
})

test('letters of the same name each open their own file', async () => {
  await openApp({ as: 'E1007', route: 'eResignTransactionDetails' })
  expect(await read('Waiver')).toContain('Waiver request')
  // The number picks one of two letters with the same name. Reading the first again after the
  // second shows that the content belongs to the letter and not to the order of the clicks.
  const conditional = await read('Letter Acceptance letter', 0)
  expect(await read('Letter Acceptance letter', 1)).not.toBe(conditional)
  expect(await read('Letter Acceptance letter', 0)).toBe(conditional)
  // Four reads leave three saved files, so not every read may save a new one.
  expect(fakeDevice.saved).toHaveLength(3)
  expect(await barriers()).toEqual([])
})

test('in a review the loans and the attendance are the employee’s, and "back" leads on from them', async () => {
  const { suite } = await view('Imran Sheikh, Resignation', { as: 'M1001' })
  await separationTab('Loan details').click()
  await sees('No open loans')
  history.back()
  await separationTab('Leave details').click()
  await button(/^Attendance/).click()
  // The code has to be that of the employee under review, E1006, and not that of the signed-in
  // manager, M1001. It is polled because the request may go out some time after the click.
  await expect.poll(() => suite.last('GetEmployeeAttendance')).toMatchObject({ EmployeeCode: 'E1006' })
  // Two steps back must end on the approvals, which fails if the visited tabs leave extra entries
  // in the history.
  history.go(-2)
  await at('approvals')
})

test('the company’s message closes every way on, also by address', async () => {
  await openApp({ as: 'E1010', route: 'eResignDashboard' })
  for (const way of [separationTab('Resignation'), separationTab('Loan details'), button('Open form')]) {
    await way.click()
    await told('during probation')
  }
  await at('eResignDashboard')
  // Goes past the buttons, so the form's page has to refuse by itself and offer no Submit.
  navigate('eResignationForm')
  await sees('This page is closed')
  expect(button('Submit').elements()).toEqual([])
})

test('each read fails alone, and can be repeated', async () => {
  const { suite } = await openApp({
    as: 'E1007',
    route: 'eResignationChecklist',
    // Set in prepare, since the checklist is already read while the app opens.
    prepare: suite => suite.trouble('getESeparationChecklist', { status: 500 }),
  })
  await expect.element(region('Approval path')).toBeVisible()
  await button('Retry').click()
  await expect.element(region('Finance')).toBeVisible()

  suite.trouble('isResignationApproved', { status: 500 })
  await view('Imran Sheikh, Resignation', { as: 'M1001', suite })
  await expect.element(button('Retry')).toBeVisible()
  // While it is unknown whether the resignation is approved, nobody may be offered to accept it.
  expect(button('Accept').elements()).toEqual([])
  await button('Retry').click()
  await expect.element(button('Accept')).toBeVisible()
})
