/*
 * Walks through the list of transactions as a pensioner would, in a browser and against a suite
 * that stands in for the servers. Each test opens the list from the Health Care policy, then
 * checks both what is shown and what was asked of the servers. Replies are altered or made to fail
 * where a rare case is needed.
 */
import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { expectLarge, savedText } from '#tests/pensioner'
import { openPolicy } from '#tests/policyWalks'
import { region } from '#tests/profile'
import { scrollTo } from '#tests/scrollTo'
import { button } from '#tests/taps'

const dialog = page.getByRole('dialog')
/**
 * Rows are found by their accessible name, which is the title of the card: policy name, then year.
 */
const row = (name: string) => page.getByRole('article', { name: `Ambra ${name}` })
const openList = () => openPolicy('P1001', 'Health Care', 'Enrolments and receipts')

test('pages through the rows, shows one with its branch, and saves its form and receipt', async () => {
  const { suite } = await openList()
  await expect
    .element(row('Health Care 2025-2026'))
    .toHaveTextContent(/Premium ₹.*Approved.*1 Apr 2025.*31 Mar 2026/)
  // Missing dates must show as '-' rather than drop out with their labels.
  await expect
    .element(row('Health Care 2024-2025'))
    .toHaveTextContent(/Rejected\s*Date of joining-\s*Date of leaving-/)
  await expectLarge()
  await scrollTo(row('Health Care 2014-2015'))
  // Compares the classes of two rejected rows, so the test holds whatever class the tone gives.
  const colourOf = (year: string) => row(`Health Care ${year}`).getByText('Rejected').element().className
  expect(colourOf('2014-2015')).toBe(colourOf('2024-2025'))

  await row('Health Care 2014-2015').getByRole('button', { name: 'View' }).click()
  // Rejected, so the form can be saved but there is no receipt.
  await expect.element(dialog.getByRole('button', { name: 'Save form' })).toBeVisible()
  await expect.element(dialog.getByRole('button', { name: 'Save receipt' })).not.toBeInTheDocument()
  await button('Close').click()

  await row('Health Care 2015-2016').getByRole('button', { name: 'View' }).click()
  await expect.element(dialog).toHaveTextContent(/₹12,775.50.*Sudha Bhatt.*12 Gulmohar Society/)
  await expect
    .element(region('Branch'))
    .toHaveTextContent(/CircleMaharashtra\s*ZonePune Zone\s*Region-\s*IFSCAMBR0000412/)
  await expectLarge()
  await dialog.getByRole('button', { name: 'Save form' }).click()
  expect(await savedText()).toMatch(/^%PDF.*Ambra Health Care form.*Ramesh Bhatt.*Rs 12,775.50.*Sudha Bhatt/s)
  await dialog.getByRole('button', { name: 'Save receipt' }).click()
  expect(await savedText()).toMatch(/^%PDF.*receipt.*2015-2016.*Ramesh Bhatt.*Rs 12,775.50/s)

  await button('Close').click()
  // Three rounds of pages 1 and 2: the first load, then one refresh after each of the two sheets
  // is closed.
  await expect
    .poll(() => suite.asked('getPolicyWiseTransaction').map(({ query }) => query))
    .toEqual(['1', '2', '1', '2', '1', '2'].map(PageIndex => ({ PolicyId: '12', PageIndex, PageSize: '10' })))
  // The refresh must not lose the user's place in the list.
  await expect.element(row('Health Care 2015-2016')).toBeInViewport()
})

test("a search finds other policies' rows, each with its own form", async () => {
  const { suite } = await openList()
  await page.getByRole('textbox', { name: 'Search all policies' }).fill('elite')
  await row('Elite 2025-2026').getByRole('button', { name: 'Save form' }).click()
  expect(await savedText()).toContain('Ambra Elite form')
  // The search text replaces the policy id in the query; sending both would fail here.
  expect(suite.last('getPolicyWiseTransaction')).toEqual({
    SearchText: 'elite',
    PageIndex: '1',
    PageSize: '10',
  })

  // Without a code of its own, a row falls back on the chosen policy, so its button must save the
  // Health Care form.
  suite.alter('getPolicyWiseTransaction', ({ policyDetailList }) => {
    for (const one of policyDetailList) one.policyCode = null
  })
  await page.getByRole('textbox', { name: 'Search all policies' }).fill('2020-')
  await row('Health Care 2020-2021').getByRole('button', { name: 'Save form' }).click()
  expect(await savedText()).toContain('Ambra Health Care form')
})

test('a full page is followed by the next one, also where the server counts only its own rows', async () => {
  // Ten rows fill a page exactly, and `totalCount` is 10 as well. A pager that trusted the count
  // would stop here and never reach the 2014-2015 row.
  const policyDetailList = Array.from({ length: 10 }, (_, index) => ({ transactionId: index + 1 }))
  await openPolicy('P1001', 'Health Care', 'Enrolments and receipts', {
    prepare: suite =>
      suite.trouble('getPolicyWiseTransaction', {
        reply: { code: 1, data: { policyDetailList }, totalCount: 10 },
      }),
  })
  await scrollTo(row('Health Care 2014-2015'))
})

test('a draft has no receipt, and the details stand without the branch', async () => {
  const { suite } = await openList()
  // Only the branch fails, so the rest of the sheet must stay usable.
  suite.trouble('getAccountDetail', { reply: { code: 2, message: 'The branch is being moved.' } })
  await row('Health Care 2022-2023').getByRole('button', { name: 'View' }).click()
  await expect.element(region('Branch')).toHaveTextContent('The branch is being moved.')
  await expect.element(dialog.getByRole('button', { name: 'Save form' })).toBeVisible()
  await expect.element(dialog.getByRole('button', { name: 'Save receipt' })).not.toBeInTheDocument()
  // The failure was for one request; asking again brings the branch without reopening the sheet.
  await button('Retry').click()
  await expect.element(region('Branch')).toHaveTextContent('Maharashtra')
})
