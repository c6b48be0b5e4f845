/*
 * Walks through filing a separation for somebody else, in a real browser and with several logins.
 * The long test hands one `suite` from login to login, so what the manager files is what the
 * employee and HR find later, and its steps can't be reordered. `suite` also records the requests,
 * which lets the tests check what was asked as well as what is shown. Two short tests cover HR's
 * list and a company without initiation.
 */
import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { entryOf, isOffered } from '#features/home/menu/entries'
import { launch } from '#features/home/menu/launch'
import { prepareMenu } from '#features/home/menu/prepareMenu'
import { navigate } from '#frame/pages'
import { openApp } from '#tests/openApp'
import { scrollTo } from '#tests/scrollTo'
import {
  at,
  button,
  choose,
  control,
  decide,
  fromMenu,
  holds,
  region,
  separationTab,
  told,
  view,
} from '#tests/separationWalks'
import { marks, sees, tab } from '#tests/taps'

test('a manager files one of his team as absconding, and then means himself', async () => {
  const { suite } = await openApp({ as: 'M1001', route: 'holiday_list' })
  await prepareMenu()
  await fromMenu('Separation')
  // A manager without HR rights gets no row for the whole company.
  expect(button(/^All employees/).elements()).toEqual([])
  await button(/^My team/).click()
  await scrollTo(button(/Farhan Qureshi/))
  // Scrolling to him made the list ask for its second page, as a manager and not as HR.
  expect(suite.last('getESeparationEmployees')).toMatchObject({ pageIndex: '2', isHr: 'false' })
  await tab('View').click()
  await expect.element(button(/Joseph Dsouza.*Accepted/)).toBeVisible()
  expect(button(/Priya Nair/).elements()).toEqual([])
  await tab('Initiate').click()
  await expect.element(button(/Priya Nair/)).toBeVisible()
  await page.getByLabelText('Search by name or code').fill('farhan')
  await expect.element(button(/Priya Nair/)).not.toBeInTheDocument()
  await button(/Farhan Qureshi/).click()

  await separationTab('Initiate separation').click()
  await control('Date of notice').fill('2026-12-14')
  // Both ends count: 18 days in December, 31 in January and 11 in February make the notice of 60.
  await holds('Last working day', '2027-02-11')
  await choose('Separation type', 'Absconding')
  await told(
    'The last working day is set to today. If the employee was last at work on an earlier day, please enter that day.',
  )
  // Today is 26 December 2026 in this walk, which is also the limit named in the message further
  // down.
  await holds('Last working day', '2026-12-26')
  await choose('Separation type', 'Termination')
  await control('Last working day').fill('2026-12-20')
  // From the 14th to the 20th are 7 days served, and 60 less 7 leaves 53.
  await holds('Notice days to be recovered from pay', '53')
  await control('Waive the notice period').click()
  await holds('Notice days to be recovered from pay', '0')
  // The second click takes the waiver back, so that the later counts are not 0.
  await control('Waive the notice period').click()
  await choose('Separation type', 'Absconding')
  // The first choice of Absconding put today in place of the computed date; this one leaves the
  // day that was entered by hand.
  await holds('Last working day', '2026-12-20')
  await choose('Reason', 'Absent without notice')
  await control('Last working day').fill('2026-12-29')
  await button('Submit').click()
  await marks('Last working day cannot be after 26 Dec 2026.')
  // Three days before the notice: the count gives -3 + 1 = -2, which is cut to 0 days served, so
  // all 60 are recovered.
  await control('Last working day').fill('2026-12-11')
  await holds('Notice days to be recovered from pay', '60')
  await button('Submit').click()
  await told(/The separation has been filed\.\s*Last working day: 11.Dec.2026\./)
  // The code is the employee's, not that of the manager who is logged in.
  expect(suite.last('submitESeparation')).toMatchObject({ employeeCode: 'E1011', isInitiated: true })
  await expect.element(region('Separation details')).toHaveTextContent('Absconding')
  await expect.element(region('Approval path')).toHaveTextContent(/Deepa Menon.*Pending/)

  await fromMenu('Separation')
  await button(/^My separation/).click()
  await sees('No separation is under way.')
  // Only requests from here on are looked at, to prove that the manager's own pages no longer ask
  // about the employee.
  const before = suite.log.length
  await separationTab('Checklist').click()
  await sees('No checklist yet')
  const codes = suite.log.slice(before).flatMap(({ query }) => query.employeeCode ?? [])
  expect(new Set(codes)).toEqual(new Set(['m1001']))
  // The pages behind are still the other's.
  history.go(-3)
  await expect.element(region('Separation details')).toHaveTextContent('Absconding')

  // A new login on the same suite, so the employee sees what was filed for him.
  await openApp({ as: 'E1011', route: 'eResignDashboard', suite })
  await expect.element(region('Separation details')).toHaveTextContent(/Date of notice\s*14.Dec.2026/)
  await openApp({ as: 'E1011', route: 'transaction', suite })
  await expect.element(button(/^Absconding/)).toBeVisible()
  // He can't cancel what another filed; the manager's login below does get that button.
  expect(button('Cancel request: Absconding').elements()).toEqual([])
  navigate('eResignationForm')
  await holds('Notice days to be recovered from pay', '60')
  expect(page.getByText('of my own free will', { exact: false }).elements()).toEqual([])
  navigate('eResignSelfRevoke')
  // A separation was filed, yet Absconding is no resignation that he could take back.
  await sees('There is no resignation to revoke')

  await openApp({ as: 'M1001', route: 'transaction', suite })
  await expect.element(button('Cancel request: Absconding')).toBeVisible()
  await button(/^Absconding.*Farhan Qureshi/).click()
  await expect.element(region('Separation details')).toHaveTextContent('Absconding')

  await view('Farhan Qureshi, Absconding', { as: 'H1001', suite })
  await button('Accept').click()
  const question = page.getByRole('dialog')
  await expect
    .element(question)
    .toHaveTextContent(/Notice days to be recovered from pay: 60\.\s*Are you sure/)
  // Declining must leave the request undecided, or the rejection that follows would find nothing
  // to decide.
  await question.getByRole('button', { name: 'Cancel' }).click()
  await control('Remarks').fill('He is in hospital')
  await decide('Reject')
  await told('The separation has been rejected.')
  // The one who filed and the one concerned both have to see the outcome with HR's remark.
  for (const as of ['M1001', 'E1011']) {
    await openApp({ as, route: 'transaction', suite })
    await button(/^Absconding.*Rejected/).click()
    await expect
      .element(region('Remarks so far'))
      .toHaveTextContent(/Deepa Menon\s*Separation rejected.*He is in hospital/)
  }
})

test('HR finds everybody, also from the inbox', async () => {
  await openApp({ as: 'H1001', route: 'approvals' })
  await button('Initiate separation').click()
  await expect.element(button(/Priya Nair/)).toBeVisible()
  // She comes into view only by scrolling, so this also covers loading more of the list.
  await scrollTo(button(/Neha Joshi/))
})

test('where the company has no initiation, the menu leads to one’s own separation, also out of a review', async () => {
  await view('Imran Sheikh, Resignation', { as: 'M1001', company: 'NEXT' })
  await separationTab('Dashboard').click()
  await expect.element(region('Remarks so far')).toBeVisible()
  await prepareMenu()
  // Neither entry for initiating may be offered in this company.
  expect(isOffered(entryOf('showELCInitiate')) || isOffered(entryOf('showManagerInitiateForm'))).toBe(false)
  await launch('openResignDashboard')
  await at('eResignDashboard')
  // The review before this was about somebody else; the manager's own dashboard must show nothing
  // of it.
  await sees('No separation is under way.')
})
