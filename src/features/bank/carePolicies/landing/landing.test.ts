/*
 * Opens the landing pages in a browser, as pensioners and as an employee, and checks both what
 * they see and what was asked of the server. `suite` plays the server: a test can read the
 * requests it got, make a call fail, alter a reply or hold one back. Such changes are made in
 * `prepare`, so that they are in place for the page's first requests.
 */
import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { launch } from '#features/home/menu/launch'
import { navigate } from '#frame/pages'
import { expectLarge, openBank, openTab } from '#tests/pensioner'
import { onCard, policyCard } from '#tests/policyWalks'
import { region } from '#tests/profile'
import { scrollTo } from '#tests/scrollTo'
import { button, sees } from '#tests/taps'

test('a pensioner finds the cards, and the officers and hospitals of his circle or of all', async () => {
  const { suite } = await openTab('Medical help')
  await page.getByRole('link', { name: 'Health Care Services' }).click()
  // The pattern spans two parts of the card: the year open for enrolment, and the last approved
  // cover with its own, earlier year.
  await expect
    .element(policyCard('Health Care'))
    .toHaveTextContent(/Open for 2026-2027.*Gold · ₹5,00,000 · 2025-2026/)
  for (const policy of ['Health Care', 'Health Assist', 'Elite'])
    await expect.element(onCard(policy, 'Enrol')).toBeVisible()
  await expect.element(button(/^Medical emergency/)).toBeVisible()
  // Both cards are still folded, so neither list may have been asked for.
  expect([...suite.asked('nodalOfficer'), ...suite.asked('hospitalDetails')]).toEqual([])

  const officers = region('List of nodal officers')
  await officers.getByRole('heading').click()
  await expect.element(officers).toHaveTextContent('Vinod Pawar')
  await expect.element(officers).not.toHaveTextContent('Vinod Varma')
  await expectLarge()
  await officers.getByRole('button', { name: 'All circles' }).click()
  await expect.element(officers).toHaveTextContent('Vinod Varma')
  // Folding and opening again keeps the choice of all circles but loads the list anew, which makes
  // the third request counted below.
  await officers.getByRole('heading').click()
  await officers.getByRole('heading').click()
  await expect.element(officers).toHaveTextContent('Vinod Varma')
  expect(suite.asked('nodalOfficer').map(({ query }) => query.IsMyCircle)).toEqual(['true', 'false', 'false'])

  await page.getByText('Cashless hospitals').click()
  await scrollTo(page.getByText('Riverside Clinic, Nashik'))
  // Pages count from 1 and hold five hospitals. The values are texts, as they are read from the
  // query.
  expect(suite.asked('hospitalDetails')[0]!.query).toEqual({
    PageIndex: '1',
    PageSize: '5',
    ShowMyCircleOnly: 'true',
  })
  await region('Cashless hospitals').getByRole('button', { name: 'All circles' }).click()
  await scrollTo(page.getByText('Sanjeevan Hospital, Kochi'))
})

test('an employee has her two cards alone, also where the approved covers fail', async () => {
  await openBank('E1001', {
    prepare: suite => {
      // The covers are an extra: the cards must come without them, with a line that says so.
      suite.trouble('getLatestApprovedTransactions', { status: 500 })
      // No transaction yet, written as a text.
      suite.alter('getApplicablePolicy', cards => {
        // A text '0' is truthy in JavaScript. Let through as an id, it would make a card with a
        // draft offer Continue in place of Enrol.
        for (const one of cards) one.transactionId = '0'
      })
    },
  })
  await launch('showCarePolicies')
  await expect.element(onCard('Health Assist', 'Enrol')).toBeVisible()
  await sees('Your approved covers did not load')
  await expect.element(policyCard('Elite')).not.toBeInTheDocument()
  await expect.element(page.getByText(/nodal officers/)).not.toBeInTheDocument()
})

test('late answers move neither a button of the cards nor what stands below them', async () => {
  let release = () => {}
  await openBank('P1001', {
    route: 'ambraCareLayout',
    // The covers alone are held, so the policies can answer first and would show their cards too
    // early if the view did not wait.
    prepare: suite => {
      release = suite.hold('getLatestApprovedTransactions', { times: 9 })
    },
  })
  await expect.element(button(/^Medical emergency/)).toBeInTheDocument()
  await expect.element(page.getByRole('status', { name: 'Loading' })).toBeVisible()
  // The loading rows fill the screen, so the emergency button starts below its lower edge and the
  // cards' arrival moves nothing in sight.
  expect(
    button(/^Medical emergency/)
      .element()
      .getBoundingClientRect().top,
  ).toBeGreaterThan(innerHeight)
  expect(onCard('Health Care', 'Enrol').elements()).toEqual([])
  release()
  await expect.element(onCard('Health Care', 'Enrol')).toBeVisible()
  await expect.element(policyCard('Health Care')).toHaveTextContent('Gold')
})

test('there is no enrolling without an open year', async () => {
  // An Enrol button needs an open year, and this pensioner's Elite policy has none.
  await openBank('P1003', { route: 'ambraCareLayout' })
  await expect.element(policyCard('Elite')).toHaveTextContent('No year is open')
  await expect.element(onCard('Elite', 'Enrol')).not.toBeInTheDocument()
})

// These pages need a policy chosen on a card. Reached by address alone they have none, and each
// user ends on the landing page of his own kind.
test.each([
  ['P1001', 'assistPolicyLayout', '#ambraCareLayout'],
  ['E1001', 'transactionsListLayout', '#healthCareServicesLayout'],
] as const)('%s gets from %s without a policy to the cards', async (as, address, landing) => {
  await openBank(as)
  navigate(address)
  await expect.element(policyCard('Health Care')).toBeVisible()
  expect(location.hash).toBe(landing)
})
