/*
 * Follows the ways to take a resignation back: the employee asks and a manager decides, or HR
 * revokes at once. An opening that gets the earlier suite goes on with the same company data,
 * often as another person, so the steps of a test build on each other. Some tests file their own
 * resignation first, others start from requests that the demo company already has. They look at
 * the page and also at the bodies that were sent.
 */
import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { type Address, navigate } from '#frame/pages'
import { barriers } from '#tests/barriers'
import { startAgain } from '#tests/comeBack'
import { openApp } from '#tests/openApp'
import { pressInCard, scrollTo } from '#tests/scrollTo'
import {
  at,
  attach,
  button,
  control,
  decide,
  fillResignation,
  fromMenu,
  holds,
  read,
  region,
  separationTab,
  told,
  view,
} from '#tests/separationWalks'
import { marks, requestCard, sees } from '#tests/taps'

const reason = 'Reason for the revoke'

test('an employee asks to revoke, the manager accepts, and the resignation is gone', async () => {
  const { suite } = await openApp({ as: 'E1001', route: 'eResignDashboard' })
  await separationTab('Resignation').click()
  await fillResignation()
  // The resignation dates from 28 December, so 15 February gives 4 + 31 + 15 = 50 of 60 days and
  // 10 to recover. On the revoke form the same figure must be 0.
  await control('Last working day').fill('2027-02-15')
  await holds('Notice days to be recovered from pay', '10')
  await button('Submit').click()
  await told('Your resignation has been submitted.')
  await separationTab('Self revoke').click()
  await holds('Notice days to be recovered from pay', '0')
  await control(reason).fill('   ')
  await button('Submit').click()
  await marks('Please enter Reason for the revoke.')
  await control(reason).fill('I would like to stay')
  await attach('Signed request', 'stay.pdf')
  await button('Submit').click()
  await told('Your request to revoke has been submitted.')
  // The dates are checked for a revoke too, with the revoke date still empty, and the last working
  // day is also checked by itself.
  expect(suite.last('validateAllDate').inputToBeValidated).toContainEqual({
    fieldName: 'RevokeDate',
    dateValue: '',
  })
  expect(suite.last('validateLastWorkingDay')).toEqual({
    employeeCode: 'e1001',
    lastWorkingDay: '2027-02-15',
  })
  // The flag marks a manager's upload. The employee's own must go without it, and the manager's
  // below carries it as the text "true".
  expect(suite.last('uploadImageResignation')).not.toHaveProperty('IsManagerRevokeApproval')
  await separationTab('Self revoke').click()
  await holds(reason, 'I would like to stay')
  expect(await read('Revoke letter')).toBe('stay.pdf')
  expect(button('Submit').elements()).toEqual([])

  await view('Priya Nair, Resignation', { as: 'M1001', suite })
  // The resignation itself still waits for the manager, so both the page and the question before
  // accepting have to mention the open revoke. The question is left unanswered here.
  await sees(/^The employee has asked to take this resignation back/)
  await button('Accept').click()
  await expect
    .element(page.getByRole('dialog'))
    .toHaveTextContent(/asked to take this resignation back.*Are you sure/)

  await view('Priya Nair, Revoke', { as: 'M1001', suite })
  await holds(reason, 'I would like to stay')
  await sees('3 Jun 2019')
  await page.getByRole('tab', { name: 'Attribute details' }).click()
  await expect.element(page.getByRole('main')).toHaveTextContent(/Cost centre\s*--/)
  await expect.element(button('Accept')).toBeVisible()
  // The field drops #, < and > from what is entered, while the comma and the exclamation mark
  // stay.
  await control('Next assignment').fill('Li#ne <2>, days!')
  await holds('Next assignment', 'Line 2, days!')
  // The refusals are met one after another: no file, then no remark, then a remark with #, which
  // is not among the allowed characters.
  await decide('Accept')
  await marks('File attachment is mandatory')
  await attach('Attachment', 'agreed.pdf')
  expect(suite.last('uploadImageResignation')).toMatchObject({
    Empcode: 'E1001',
    IsManagerRevokeApproval: 'true',
  })
  await decide('Accept')
  await marks('Remark is mandatory')
  await control('Remark').fill('No. #1')
  await decide('Accept')
  await marks('In remark special characters')
  await control('Remark').fill('Welcome back')
  expect(await barriers()).toEqual([])
  await decide('Accept')
  await told('The revoke has been accepted.')
  await scrollTo(requestCard('Imran Sheikh, Resignation'))
  // The shortened name fits both Resignation and Revoke, so neither card may be left.
  expect(requestCard('Priya Nair, Re').elements()).toEqual([])

  await openApp({ as: 'E1001', route: 'eResignDashboard', suite })
  await sees('No separation is under way.')
  await expect.element(region('Remarks so far')).toHaveTextContent(/Welcome back\s*Letter.*agreed\.pdf/)
  expect(region('Approval path').elements()).toEqual([])
  navigate('eResignSelfRevoke')
  await sees('There is no resignation to revoke')
  expect(region('Approval path').elements()).toEqual([])
})

// An unsent revoke has no id, so SelfRevoke clears the statuses of the resignation's path. The
// manager's name is awaited first, so that the missing word is not that of an empty page.
test('the path of a revoke that is not sent yet says of nobody that they have agreed', async () => {
  await openApp({ as: 'E1007', route: 'eResignSelfRevoke' })
  await expect.element(region('Approval path')).toHaveTextContent('Sanjay Kulkarni')
  await expect.element(region('Approval path')).not.toHaveTextContent('Approved')
})

test('after a rejected revoke the resignation runs on', async () => {
  const { suite } = await view('Arjun Rao, Revoke', {
    as: 'M1001',
    // The panel reads the length of the attributes, so null has to become an empty list before it
    // arrives there.
    prepare: suite => suite.alter('getESeparationAllDetails', details => ({ ...details, attributes: null })),
  })
  await page.getByRole('tab', { name: 'Attribute details' }).click()
  await sees('No Data availabe to display')
  await attach('Attachment', 'no.pdf')
  await control('Remark').fill('The post is filled')
  await decide('Reject')
  await told('The revoke has been rejected.')
  // After a decision on a revoke this question carries the request's id alone, whereas for a
  // resignation it also names the employee and the manager.
  expect(Object.keys(suite.last('isResignationApproved'))).toEqual(['notificationId'])

  await openApp({ as: 'E1009', route: 'eResignDashboard', suite })
  await sees('Accepted')
  await separationTab('Self revoke').click()
  await expect.element(button('Submit')).toBeVisible()
})

test('the resignation’s past date does not stop a revoke whose form lets one change it', async () => {
  const { suite } = await openApp({ as: 'E1007', route: 'eResignDashboard' })
  // Making the date fields editable would put the filed date, by now past, under the form's own
  // checks, and these must not stop the revoke.
  suite.alter('getESeparationFieldConfiguration', ({ fieldConfiguration }) => {
    for (const field of fieldConfiguration) if (field.fieldType === 'date') field.isReadOnly = false
  })
  await separationTab('Self revoke').click()
  await expect.element(control('Date of resignation')).toBeEnabled()
  await control(reason).fill('I would like to stay')
  await attach('Signed request', 'stay.pdf')
  await button('Submit').click()
  await told('Your request to revoke has been submitted.')
})

test('the card’s own Approve leads to the form, which wants a file', async () => {
  const { suite } = await openApp({ as: 'M1001', route: 'approvals' })
  // Approve on the card opens the form instead of deciding, because this decision needs a file and
  // a remark.
  await pressInCard('Arjun Rao, Revoke', 'Approve')
  await decide('Accept')
  await marks('File attachment is mandatory')
  await attach('Attachment', 'agreed.pdf')
  await control('Remark').fill('Welcome back')
  await decide('Accept')
  await told('The revoke has been accepted.')
  await openApp({ as: 'E1009', route: 'eResignDashboard', suite })
  await sees('No separation is under way.')
  await openApp({ as: 'H1001', route: 'notificationsHistoryList', suite })
  await sees('Taken back: Resignation, Arjun Rao')
})

test('HR revokes at once, unless the last working day is over, and keeps their own separation apart', async () => {
  const { suite } = await openApp({ as: 'H1001', route: 'holiday_list' })
  await fromMenu('HR Revoke')
  await button(/Joseph Dsouza/).click()
  await control(reason).fill('Agreed with the plant')
  await attach('Attachment', 'first.pdf')
  // The second upload takes the place of the first, as the body sent below shows.
  await attach('Attachment', 'second.pdf')
  expect(await barriers()).toEqual([])
  // The reply succeeds as a whole with code 1, while its inner status 0 refuses the day. That must
  // keep the revoke from being sent; the second press gets through because the trouble is used up.
  suite.trouble('validateLastWorkingDay', { reply: { code: 1, data: { status: 0, msg: 'It is too late.' } } })
  await button('Submit').click()
  await told('It is too late.')
  expect(suite.asked('submitHrRevoke')).toEqual([])
  await button('Submit').click()
  await told('The resignation has been revoked.')
  expect(suite.last('submitHrRevoke')).toMatchObject({
    employeeCode: 'E1007',
    RevokeAttachment: expect.stringContaining('second'),
  })
  await expect.element(button(/Imran Sheikh/)).toBeVisible()
  expect(button(/Joseph Dsouza/).elements()).toEqual([])

  await button(/Imran Sheikh/).click()
  await expect.element(control(reason)).toBeVisible()
  // Having picked somebody must not carry over to HR's own dashboard, which shows their own name
  // and no separation.
  navigate('eResignDashboard')
  await expect.element(region('Separation details')).toHaveTextContent('No separation is under way.')
  await sees('Deepa Menon')

  // With the employee in the address, the dashboard and its tabs concern that person, and it stays
  // with them after the revoke.
  navigate('eResignDashboard/initiate/E1006' as Address)
  await separationTab('HR Revoke').click()
  await control(reason).fill('He stays')
  await attach('Attachment', 'stay.pdf')
  await button('Submit').click()
  await told('The resignation has been revoked.')
  expect(suite.last('submitHrRevoke')).toMatchObject({ employeeCode: 'E1006' })
  await expect.element(region('Separation details')).toHaveTextContent('No separation is under way.')
  await sees('Imran Sheikh')
  expect(separationTab('HR Revoke').elements()).toEqual([])
})

test('a revoke by HR that has arrived without an answer says so where another try is refused', async () => {
  const { suite } = await openApp({ as: 'H1001', route: 'eResignHrRevoke' })
  await button(/Joseph Dsouza/).click()
  await control(reason).fill('Agreed with the plant')
  await attach('Attachment', 'first.pdf')
  // The first revoke takes effect though its answer is lost. Another try then finds nothing to
  // revoke, and the message has to say why that may be.
  suite.trouble('submitHrRevoke', { isLost: true })
  await button('Submit').click()
  await told(/no resignation to revoke. Your first try may have arrived/)
})

test('what a manager has entered about somebody else comes back to that person, never to the manager’s own resignation', async () => {
  const { suite } = await openApp({ as: 'M1001', route: 'eResignManagerInitiate' })
  await button(/Rahul Desai/).click()
  await separationTab('Initiate separation').click()
  await control('Comments').fill('He asked for it')
  // Cutting off the # leaves the address that names the person, so the app can start again in the
  // same place.
  const address = location.hash.slice(1) as Address
  await startAgain({ as: 'M1001', suite, route: address })
  await holds('Comments', 'He asked for it')
  await sees('Rahul Desai')

  await view('Arjun Rao, Revoke', { as: 'M1001', suite })
  await control('Remark').fill('We need him')
  const request = location.hash.slice(1) as Address
  await startAgain({ as: 'M1001', suite, route: request })
  await sees(/^Revoke approval/)
  // The card's own button would leave it out.
  await button('Approve', page.getByRole('main')).click()
  await holds('Remark', 'We need him')
})

test.each([
  ['eSeparationHrRevokeForm', 'eResignHrRevoke'],
  ['eSepRevokeApproval', 'approvals'],
] as const)('%s without a person leads to %s', async (route, other) => {
  const { suite } = await openApp({ as: 'H1001', route })
  // Without a picked person there is no record to ask for, so the page has to leave before it
  // loads one.
  await at(other)
  expect(suite.asked('getESeparationAllDetails')).toEqual([])
})
