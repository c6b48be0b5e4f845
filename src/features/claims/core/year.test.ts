/*
 * Browser tests of what survives when the app is started again with a claim half entered: the
 * entered values, the year they belong to, and whether a voucher was new or being changed. Each
 * test opens the app, enters something, calls `startAgain`, and then reads the restored fields or
 * the requests recorded by the `suite` that it returns. Across the tests, May 2025 and February
 * 2026 both count as last year and November 2026 as the current one, so a claim year spans two
 * calendar years.
 */
import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { launch } from '#features/home/menu/launch'
import { backButtonHandler } from '#frame/back'
import type { Address } from '#frame/pages'
import { addVoucher, submitClaim } from '#tests/bankClaimWalks'
import { add, fill, sentRows } from '#tests/claimWalks'
import { startAgain } from '#tests/comeBack'
import { openApp } from '#tests/openApp'
import { button, card, field, tab } from '#tests/taps'

const heading = (name: string) => page.getByRole('heading', { name })
/**
 * Reads the hash at the moment of the call, so call it only once the page to return to is showing.
 */
const here = () => location.hash.slice(1) as Address

test('a voucher of last year comes back to its year', async () => {
  await openApp({ as: 'E1001', route: 'claims' })
  await button('Last Year').click()
  await button('Apply Now: Mobile').click()
  await fill({ 'Bill month': 'February', 'Bill number': 'M1' })
  const { suite } = await startAgain({ as: 'E1001', route: 'claims' })
  await expect.element(field('Bill number')).toHaveValue('M1')
  // The date was never typed: it follows from February and the chosen year, so it would differ if
  // the year were lost.
  await expect.element(field('Bill date')).toHaveValue('2026-02-01')
  expect(suite.last('CDGetClaimEligibilityDetails').year).toBe('LY')

  await button('Start again').click()
  await button('Discard').click()
  await button('Apply Now: Mobile').click()
  await expect.element(heading('Mobile: new voucher')).toBeVisible()
  await expect.element(field('Bill number')).toHaveValue('')
})

// The type is a pattern where the button's name goes on with a balance, and the last column is the
// request whose `Year` is checked.
test.each([
  ['DEMO', 'Apply Now: LTA', 'To place', 'CDGetLTAEligibilityData'],
  ['AMBRA', /^Utility Bills Balance/, 'Bill number', 'claim_get_sub_type'],
])(
  '%s: what was begun for the last year comes back to it, and stands under no other',
  async (company, type, name, key) => {
    const opened = { as: 'E1001', company }
    await openApp({ ...opened, route: 'claims' })
    await button('Last Year').click()
    await button(type).click()
    await expect.element(field(name)).toBeVisible()
    // Goes back before anything is typed, to show that the list keeps its year after a visit to
    // the form.
    backButtonHandler()
    await expect.element(button('Last Year')).toHaveAttribute('aria-pressed', 'true')
    await button(type).click()
    await field(name).fill('Kochi')
    const { suite } = await startAgain({ ...opened, route: here() })
    await expect.element(field(name)).toHaveValue('Kochi')
    expect(suite.last(key).Year).toBe('LY')

    // Now it starts from the list without pressing Last Year, so the same type must open empty and
    // ask for CY.
    await startAgain({ ...opened, route: 'claims', suite })
    await button(type).click()
    await expect.element(field(name)).toHaveValue('')
    expect(suite.last(key).Year).toBe('CY')
  },
)

test('AMBRA: a bill of last year is sent for the month that it was entered for', async () => {
  await openApp({ as: 'E1001', company: 'AMBRA', route: 'claims' })
  await button('Last Year').click()
  await button(/^Mobile Bill Balance/).click()
  await fill({ 'Bill month': 'May 2025 (26 May – 25 Jun 2025)' })
  const { suite } = await startAgain({ as: 'E1001', company: 'AMBRA', route: here() })
  // The value is the month alone, so the 2025 in the dates sent below has to come from the
  // restored year.
  await expect.element(field('Bill month')).toHaveValue('05')
  await addVoucher({ 'Mobile number': '9800001001', 'Bill number': 'M1', 'Bill amount (before GST)': '100' })
  await submitClaim()
  expect(sentRows(suite)).toMatchObject([
    { ClaimMonth: '05', ClaimDate: '05/01/2025', FromDate: '05/26/2025', ToDate: '06/25/2025' },
  ])
})

test('NEXT: finished vouchers come back as their list, and a voucher that was being changed in its form', async () => {
  const opened = { as: 'E1001', company: 'NEXT' }
  await openApp(opened)
  await launch('showNewCLaims')
  await tab('CTC Claims').click()
  await button('Apply Now').click()
  await fill({ Category: 'Books' })
  await add({ 'Bill date': '2026-12-20', 'Bill amount': '640' })
  await startAgain({ ...opened, route: here() })
  await expect.element(card('Voucher 1')).toHaveTextContent('₹640')
  await button('Edit Voucher 1').click()
  await fill({ 'Bill amount': '650' })
  await startAgain({ ...opened, route: here() })
  // The heading shows that the restored form still changes voucher 1 rather than starting a second
  // one.
  await expect.element(heading('Books: change a voucher')).toBeVisible()
  await expect.element(field('Bill amount')).toHaveValue('650')
})

test('AMBRA: a further voucher comes back as it was entered, not as it began', async () => {
  const opened = { as: 'E1001', company: 'AMBRA' }
  await openApp({ ...opened, route: 'claims' })
  await button(/^Mobile Bill Balance/).click()
  const bill = {
    'Bill month': 'Nov 2026 (26 Nov – 25 Dec 2026)',
    'Mobile number': '9800001001',
    'Bill number': 'M1',
  }
  await addVoucher({ ...bill, 'Bill amount (before GST)': '100' })
  await button('Add another voucher').click()
  // A further voucher begins with the previous one's number, so only a changed number can tell
  // restored input from a fresh start.
  await expect.element(field('Mobile number')).toHaveValue('9800001001')
  await fill({ 'Mobile number': '9800001002' })
  await startAgain({ ...opened, route: here() })
  await expect.element(field('Bill number')).toHaveValue('')
  await expect.element(field('Mobile number')).toHaveValue('9800001002')
})
