/*
 * Drives the claims page in a browser against the suite, which answers for the servers and keeps
 * what it was asked. A test opens the app as one employee, changes replies through the prepare
 * hook for the first load or through the suite for what follows, and then checks the screen, the
 * requests or both. Checks that something is absent from the page come after a wait for something
 * that is present, since they would otherwise pass before the page has loaded.
 */
import { expect, onTestFinished, test, vi } from 'vitest'
import { page } from 'vitest/browser'
import { user } from '#base/user'
import { fakeDevice } from '#device/fake'
import { launch } from '#features/home/menu/launch'
import { decryptText } from '#server/crypto'
import { claimsOf, requestOfClaim } from '#suite/claims/store'
import { surveysOf } from '#suite/company/outside'
import { waitsFor } from '#suite/requests'
import type { Suite } from '#suite/suite'
import { told } from '#tests/claimWalks'
import { openApp } from '#tests/openApp'
import { button, card, field, marks, sees } from '#tests/taps'

const open = (prepare?: (suite: Suite) => void) =>
  openApp({ as: 'E1001', company: 'AMBRA', route: 'claims', prepare })
const showClaims = () => page.getByRole('tab', { name: 'My Claims' }).click()
const actionOf = (claim: string, name: string) => card(claim).getByRole('button', { name })
const category = (name: string) => page.getByRole('region', { name })

/**
 * Curried so that the result fits the prepare hook. It adds to the company's own list, which a
 * later test empties to stand for an answered survey.
 */
const addSurvey = (isMandatory: boolean) => (suite: Suite) =>
  surveysOf(suite.company('AMBRA')).push({
    surveyName: 'How are claims?',
    surveyPath: 'claims-1',
    actionSource: 'claimsLanding',
    isMandatory,
  })

test('"Last Year" changes the entitlements, the summary, the claims and what a form asks', async () => {
  const { suite } = await open()
  await expect.element(page.getByRole('heading', { name: 'Expense Summary' })).toBeVisible()
  await expect.element(category('CTC Claims').getByText('Laptop')).toBeVisible()
  // The pattern matches just the start of the name, as the figures after it change with the year.
  // The locator is looked up anew at each use, so it serves before and after the switch.
  const medical = category('Non CTC Claims').getByRole('button', { name: /^Medical Reimbursement/ })
  await expect.element(medical).toHaveTextContent('Balance ₹1,60,000 · Eligibility ₹2,00,000')
  await expect.element(page.getByRole('region', { name: 'Claimed in 2026' })).toBeVisible()

  await button('Last Year').click()
  await expect.element(medical).toHaveTextContent('Balance ₹1,49,050 · Eligibility ₹1,50,000')
  await expect
    .element(category('CTC Claims').getByRole('button', { name: /^Laptop Balance ₹64,000/ }))
    .toBeVisible()
  await expect.element(page.getByRole('region', { name: 'Claimed in 2025' })).toBeVisible()
  await showClaims()
  await expect.element(card('Medical Reimbursement 703')).toBeVisible()
  await expect.element(card('Medical Reimbursement 701')).not.toBeInTheDocument()
  expect(suite.last('getRecentClaims')).toMatchObject({ FromDate: '2025-01-01', ToDate: '2025-12-31' })

  await page.getByRole('tab', { name: 'Entitlements' }).click()
  await medical.click()
  await expect.element(field('Sub Category')).toBeVisible()
  // The form gets the year as a code: LY for the page's other year, where the running one is CY.
  expect(suite.last('claim_get_sub_type_ms')).toMatchObject({ claimTypeId: 141, year: 'LY' })
})

test('amounts are in the base country’s currency, in the forms as well', async () => {
  await open(suite =>
    suite.alter('getBaseCountry', () => [{ currencyCode: 'AED', currencySymbol: 'AED', roundDecimal: null }]),
  )
  const medical = category('Non CTC Claims').getByRole('button', { name: /^Medical Reimbursement/ })
  // The same 160000 as in the rupee test, where it reads 1,60,000: the currency changes the
  // grouping of the digits as well as the symbol.
  await expect.element(medical).toHaveTextContent('Balance AED 160,000 · Eligibility AED 200,000')
  await category('CTC Claims')
    .getByRole('button', { name: /^Laptop Balance/ })
    .click()
  await sees('AED 80,000')
  // textContent covers the page and the open form together, so a rupee sign left in either fails
  // here.
  expect(document.body.textContent).not.toContain('₹')
})

test("an empty or failed reply leaves nothing of the other year's figures", async () => {
  const { suite } = await open()
  await expect.element(page.getByText('Spectacles')).toBeVisible()
  suite.alter('CDGetClaimEligibilityDetails', () => [])
  // Two failures in a row, so that one repeated request would still end in an error.
  suite.trouble('getRecentClaims', { status: 500, times: 2 })
  await button('Last Year').click()
  await expect.element(category('Non CTC Claims').getByText('Nothing to claim here')).toBeVisible()
  await showClaims()
  await expect.element(button('Retry')).toBeVisible()
  expect(page.getByRole('article').elements()).toEqual([])
})

test('offers no other year where the company allows none', async () => {
  await open(suite => suite.alter('CDConsolidateClaimHomePage', () => ({ category: [{ categoryId: 1 }] })))
  await expect.element(page.getByText('Spectacles')).toBeVisible()
  await expect.element(button('Last Year')).not.toBeInTheDocument()
})

test('in January the running claim year stays whole, and a claim is of the year in which it was entered', async () => {
  // Date alone is faked, so that timers and waits keep running. It must be set before the app
  // opens and works out its years.
  vi.useFakeTimers({ toFake: ['Date'], now: Date.parse('2027-01-04T11:00:00+05:30') })
  onTestFinished(() => void vi.useRealTimers())
  const { suite } = await open()
  await showClaims()
  await expect.element(actionOf('Pest Control 603', 'Continue')).toBeVisible()
  // The list starts on 1 Apr 2026 rather than 1 Jan 2027: claim 603 stays in it, and 703, which
  // belongs to 2025, is out.
  await expect.element(card('Medical Reimbursement 703')).not.toBeInTheDocument()
  await expect.element(category('Claimed in 2027')).not.toBeInTheDocument()
  await expect.element(page.getByRole('heading', { name: 'Since 1 Apr 2026' })).toBeVisible()

  // Takes the year out of the reply and keeps its first row alone, so the CY sent below can't have
  // come from there, nor from the page, which is switched to last year first.
  suite.alter('GetTransactionDataForVouchers', ({ table1, table2: [{ Year, ...claim }] }) => ({
    table1,
    table2: [claim],
  }))
  await button('Last Year').click()
  await actionOf('Pest Control 603', 'Continue').click()
  await sees('Total eligibility')
  expect(suite.last('claim_get_sub_type_ms')).toMatchObject({ claimTypeId: 120, year: 'CY' })
})

test('in January a form lists the claims of the running claim year, too', async () => {
  vi.useFakeTimers({ toFake: ['Date'], now: Date.parse('2027-01-04T11:00:00+05:30') })
  onTestFinished(() => void vi.useRealTimers())
  await open()
  await button(/^3-in-1 Allowance Balance/).click()
  await button('View Reimbursement').click()
  await expect.element(page.getByRole('dialog').getByText(/Claim Id 801/)).toBeVisible()
})

test('each status has its actions, and a returned glucometer claim can only be read', async () => {
  await open()
  await showClaims()
  await expect.element(card('Pest Control 603')).toHaveTextContent('The bill cannot be read.')
  await expect.element(card('Entertainment Allowance 812')).toHaveTextContent('Allowance, Jul 2026')
  // Reads the labels in their order on the card, at once and without waiting; the cards awaited
  // above make sure that the list is there.
  const actions = (claim: string) =>
    card(claim)
      .getByRole('button')
      .elements()
      .map(({ textContent }) => textContent)
  expect(actions('Utility Bills 601')).toEqual(['Continue', 'Cancel'])
  expect(actions('Glucometer Strips 602')).toEqual(['View', 'Cancel'])
  expect(actions('Pest Control 603')).toEqual(['Continue', 'View', 'Cancel'])
  expect(actions('Medical Reimbursement 702')).toEqual(['Continue', 'View', 'Cancel'])
  expect(actions('Water Scarcity 606')).toEqual(['View'])
  expect(actions('Glucometer 604')).toEqual(['View', 'Cancel'])
  await expect.element(card('Glucometer 604')).toHaveTextContent('Please cancel it, and make a new one.')

  await actionOf('Glucometer 604', 'View').click()
  await expect.element(page.getByRole('dialog', { name: 'View claim' })).toBeVisible()
  expect(location.hash).toBe('#claims')
})

test('a claim cancelled with a remark shows so, and no longer waits for the manager', async () => {
  const { suite } = await open()
  await showClaims()
  await actionOf('Glucometer Strips 602', 'Cancel').click()
  await sees('Claim: Glucometer Strips Applied on: 16 Dec 2026')
  await button('Cancel it').click()
  await expect.element(page.getByText('Please enter remarks!')).toBeVisible()
  // One character over the limit: the field takes it and counts it, and the refusal comes with the
  // button.
  await field('Remarks').fill('x'.repeat(301))
  await expect.element(page.getByText('(301 / 300)')).toBeVisible()
  await button('Cancel it').click()
  await marks('Please enter at most 300 characters.')
  // The # is gone from the remark on the card below, while the brackets stay.
  await field('Remarks').fill('Wrong #bill (twice)')
  await button('Cancel it').click()
  await told('The claim has been cancelled.')

  await expect.element(card('Glucometer Strips 602')).toHaveTextContent(/Cancelled.*Wrong bill \(twice\)/s)
  const company = suite.company('AMBRA')
  const request = requestOfClaim(company, claimsOf(company).find(({ id }) => id === '602')!)!
  expect(waitsFor(request)).toBeUndefined()
})

test('what has been begun stands above the entitlements, a monthly claim with its month', async () => {
  await open()
  await expect.element(button(/^Entertainment Allowance, Jul 2026, ₹2,750/)).toBeVisible()
  await button(/^Utility Bills, ₹1,840/).click()
  await sees('Added Vouchers (1)')
})

test('LTC opens the web module signed in, and steers only that site on', async () => {
  await open()
  await page.getByRole('button', { name: /^Leave Travel Concession/ }).click()
  await expect.poll(() => fakeDevice.opened).toHaveLength(1)
  const address = new URL(fakeDevice.opened[0]!)
  const { input, syncVal } = Object.fromEntries(address.searchParams)
  // Both parameters are needed to read the sign-in: input is the encrypted text, and syncVal goes
  // with it into decryptText.
  expect(JSON.parse(decryptText(input!, syncVal!))).toEqual({
    authToken: user!.authToken,
    subscriptionName: 'ambra',
    module: 'claims',
    submodule: 'applyLtcHtc',
    disableSessionCheck: 1,
  })
  expect(await (await fetch(address)).text()).toContain('Signed in as Priya Nair')
  expect(localStorage.inbIsActive).toBe('true')

  // The foreign origin comes first, so that the empty list proves that no script was run there.
  fakeDevice.page!.onLoad('https://elsewhere.example/claims')
  expect(fakeDevice.scripts).toEqual([])
  fakeDevice.page!.onLoad(`${location.origin}/claims`)
  const ledTo = (pathname: string) => {
    let goal: string | undefined
    // Runs the injected script with a made-up location as its parameter, so that replace notes the
    // target and the test page stays where it is.
    new Function('location', fakeDevice.scripts[0]!)({
      origin,
      pathname,
      replace: (to: string) => (goal = to),
    })
    return goal
  }
  // From /claims the script leads on; on the target itself it does nothing, or the page would load
  // over and over.
  expect(['/claims', '/claims/applyLtcHtc'].map(ledTo)).toEqual(['/claims/applyLtcHtc', undefined])
  fakeDevice.page!.onExit!()
  expect(localStorage.inbIsActive).toBe('false')
})

test('a mandatory survey holds the page until it is answered', async () => {
  const { suite } = await open(addSurvey(true))
  await button('Open the survey').click()
  await expect.element(page.getByText('Please answer a short survey first')).toBeVisible()
  await expect.element(page.getByText('Spectacles')).not.toBeInTheDocument()
  // Emptying the array in place changes the very list that the suite holds; the page is let
  // through after the exit below.
  surveysOf(suite.company('AMBRA')).length = 0
  fakeDevice.page!.onExit!()
  await expect.element(page.getByText('Spectacles')).toBeVisible()
})

test('a survey put off in the menu is not offered again', async () => {
  const { suite } = await openApp({
    as: 'E1001',
    company: 'AMBRA',
    route: 'holiday_list',
    prepare: addSurvey(false),
  })
  // Not awaited yet, as Later has to be tapped while the launch still runs.
  const launched = launch('showClaims')
  await expect.element(button('Later')).toBeVisible()
  const asked = suite.asked('getPendingSurveyList').length
  await button('Later').click()
  await launched
  // The page has asked for surveys again by now, so the missing button is down to the answer given
  // before, and not to a missing request.
  await expect.poll(() => suite.asked('getPendingSurveyList').length).toBeGreaterThan(asked)
  await showClaims()
  await expect.element(card('Pest Control 603')).toBeVisible()
  await expect.element(button('Later')).not.toBeInTheDocument()
})
