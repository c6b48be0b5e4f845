/*
 * Runs the pensioner's dashboard in a browser against a suite of prepared replies, and checks its
 * text size, its tabs, its due certificate and its branch. A test logs in through openBank or
 * openTab, some of them after holding back or spoiling a reply, and then waits with expect.element
 * for what the page shows. Reads that do not wait, such as elements() and textSize(), therefore
 * stand after an awaited line.
 */
import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { launch } from '#features/home/menu/launch'
import { navigate } from '#frame/pages'
import { untilCalm } from '#tests/calm'
import { expectLarge, menuEntry, openBank, openTab } from '#tests/pensioner'
import { button } from '#tests/taps'

const textSize = () => getComputedStyle(document.body).fontSize

/**
 * A locator is looked up anew at each use, so this one follows the choice from tab to tab and page
 * to page.
 */
const chosenTab = page.getByRole('tab', { selected: true })

test('a pensioner is greeted in large text, which ends with the login', async () => {
  await openBank('P1001')
  const card = page.getByRole('region', { name: 'Ramesh Bhatt' })
  await expect.element(card).toHaveTextContent(/Good Morning.*Organ donor.*Shivajinagar, Pune \(00412\)/)
  await expect.element(button('Change photo')).toBeVisible()
  await expect.element(page.getByRole('region', { name: 'Addresses' })).toBeVisible()
  await expectLarge()

  await button('Log out').click()
  // The question before the logout is still in large text; the size falls to 16px once the login
  // page stands.
  await expectLarge()
  await page.getByRole('dialog').getByRole('button', { name: 'Log out' }).click()
  await expect.element(page.getByLabelText('Company code')).toBeVisible()
  expect(textSize()).toBe('16px')
})

test('what is due this year stands on top until it is handed in', async () => {
  await openBank('P1001')
  await button(/^Life certificate Due this year: Not started/).click()
  await expect.element(chosenTab).toHaveTextContent('Life certificate')
  await button(/^Face capture/).click()
  await button('Capture').click()
  await button('Submit').click()
  await expect.element(button(/Due this year/)).not.toBeInTheDocument()
})

test('late replies leave the tabs and the buttons in their place', async () => {
  let held: (() => void)[] = []
  const { suite } = await openBank('P1001', {
    prepare: suite => {
      // The replies for the branch and the donor mark wait for their release, so the page first
      // settles without them.
      held = ['getPensionPayingBranchDetail', 'isEmployeeDonor'].map(key => suite.hold(key, { times: 9 }))
    },
  })
  const places = () =>
    ['Log out', 'Slips & services', 'Payment advice'].map(name => {
      const { left, top } = page.getByRole('main').getByText(name).element().getBoundingClientRect()
      // Whole pixels, so that a fraction from the layout does not count as a move.
      return [left, top].map(Math.round)
    })
  await page.getByRole('tab', { name: 'Slips & services' }).click()
  await expect.element(page.getByText('Payment advice')).toBeVisible()
  expect(page.getByText('Organ donor').elements()).toEqual([])
  await expect.element(button('Save this slip')).toBeDisabled()
  // Measured while both replies are still held; after the release it would hold the final places
  // and prove nothing.
  const before = places()
  for (const release of held) release()
  await expect.element(page.getByText('Organ donor')).toBeVisible()
  await expect.element(button('Save this slip')).toBeEnabled()
  await expect.element(page.getByText('Shivajinagar, Pune (00412)')).toBeVisible()
  await untilCalm(suite)
  expect(places()).toEqual(before)
})

test('the tab lasts for the login, and the menu leads to the first', async () => {
  await openTab('Slips & services', { as: 'H1001', route: 'pensionerDashboard' })
  await expect.element(page.getByText('No pension')).toBeVisible()
  expect(textSize()).toBe('16px')
  navigate('holiday_list')
  // Without this wait the tab of the page being left could satisfy the check after the way back.
  await expect.element(chosenTab).not.toBeInTheDocument()
  navigate('pensionerDashboard')
  await expect.element(chosenTab).toHaveTextContent('Slips & services')

  await launch('showPensionerDetails')
  await expect.element(chosenTab).toHaveTextContent('My details')
  await expect.element(page.getByText('No details')).toBeVisible()
  await expect.element(button('Change photo')).not.toBeInTheDocument()
})

test('"Home" in the menu leads a pensioner to the first tab, also from another page', async () => {
  await openTab('Slips & services')
  await (await menuEntry('Home')).click()
  await expect.element(chosenTab).toHaveTextContent('My details')
  await page.getByRole('tab', { name: 'Slips & services' }).click()
  navigate('holiday_list')
  await expect.element(chosenTab).not.toBeInTheDocument()
  await (await menuEntry('Home')).click()
  await expect.element(chosenTab).toHaveTextContent('My details')
})

// The first reply has code 1 but data that gives no branch, and the general text appears; the
// second has code 0, and its own Message is shown.
test.each([
  [{ code: 1, data: { encryptedText: 'AAAA', syncVal: 'short' } }, 'Some error in fetching data.'],
  [{ code: 0, Message: 'The branches are being merged.' }, 'The branches are being merged.'],
])('a branch that comes as %o fails alone, and says why', async (reply, reason) => {
  await openBank('P1002', { prepare: suite => suite.trouble('getPensionPayingBranchDetail', { reply }) })
  await expect.element(page.getByRole('region', { name: 'Identity' })).toBeVisible()
  await expect.element(page.getByText(reason)).toBeVisible()
  expect(button('Change photo').elements()).toEqual([])
  // The trouble was for one reply, so the second request brings the branch.
  await button('Retry').click()
  await expect.element(page.getByText('Shivajinagar, Pune (00412)')).toBeVisible()
  await expect.element(button('Change photo')).not.toBeInTheDocument()
})
