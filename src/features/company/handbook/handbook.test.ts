/*
 * Runs the handbook page in a browser against a simulated server. The tests follow a reader
 * through searching, opening entries and changing tabs, and count the requests to prove that lists
 * and details are not asked for again. The last one covers entries that have no details.
 */
import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { openApp } from '#tests/openApp'

const popup = page.getByRole('dialog')

test('finds policies by any of their words and reads one with its document', async () => {
  const { suite } = await openApp({ as: 'E1001', route: 'hrHandbook' })
  await expect.element(page.getByRole('button', { name: /^Safety at the machines/ })).toBeVisible()
  // Capitals on purpose: a later test finds the same policy with small letters.
  await page.getByLabelText('Search').fill('ALLOWANCE')
  await expect.element(page.getByRole('button', { name: /Safety at the machines/ })).not.toBeInTheDocument()
  // The policy is opened twice to show that its details are kept. The second time the popup stays
  // open for the document check below.
  for (const turn of [1, 2]) {
    await page.getByRole('button', { name: /^Travel/ }).click()
    await expect.element(popup.getByText('Book through the travel desk', { exact: false })).toBeVisible()
    if (turn === 1) await popup.getByRole('button', { name: 'Close' }).click()
  }
  // Two openings, one request.
  expect(suite.asked('getHrPolicyDetail')).toHaveLength(1)
  await popup.getByRole('button', { name: 'Travel policy.pdf View' }).click()
  await expect.element(page.getByRole('dialog', { name: 'Travel policy.pdf' })).toBeVisible()
})

test('answers questions and shows the news; a search looks under every tab', async () => {
  const { suite, online } = await openApp({ as: 'E1001', route: 'hrHandbook' })
  // These words don't stand side by side in the question, and the Policies tab is open: the match
  // works word by word and reaches another tab.
  await page.getByLabelText('Search').fill('add child to health insurance')
  await expect.element(page.getByRole('button', { name: /^How do I add my child/ })).toBeVisible()
  await page.getByRole('button', { name: 'Questions' }).click()
  // Changing the tab has emptied the box, so this search starts afresh.
  await page.getByLabelText('Search').fill('salary')
  await expect.element(page.getByRole('button', { name: /insurance/ })).not.toBeInTheDocument()
  await page.getByRole('button', { name: 'When is the salary paid?' }).click()
  await expect.element(popup.getByText('On the last working day')).toBeVisible()
  // This answer has no document, so there must be no button for one.
  await expect.element(popup.getByRole('button', { name: /^View/ })).not.toBeInTheDocument()
  await popup.getByRole('button', { name: 'Close' }).click()

  await page.getByRole('button', { name: 'News' }).click()
  await page.getByRole('button', { name: /^Solar roof/ }).click()
  await expect.element(popup.getByText('a third of our looms', { exact: false })).toBeVisible()
  await popup.getByRole('button', { name: 'Close' }).click()

  // From here on nothing can be fetched; the search has to work with the lists already loaded.
  online(false)
  await page.getByLabelText('Search').fill('allowance')
  await expect.element(page.getByRole('button', { name: /^Travel/ })).toBeVisible()
  await page.getByLabelText('Search').fill('nothing like this')
  await expect.element(page.getByText('Nothing found')).toBeVisible()
  // A search shows hits from other tabs but doesn't change the chosen one.
  await expect.element(page.getByRole('button', { name: 'News' })).toHaveAttribute('aria-pressed', 'true')
  expect(suite.asked('getHrPolicyList')).toHaveLength(1)
})

test('a policy and a question without details say so', async () => {
  await openApp({
    as: 'E1001',
    route: 'hrHandbook',
    // A refusal with this text must end in the popup's own sentence, not in an error.
    prepare(suite) {
      for (const key of ['getHrPolicyDetail', 'getFAQDetailById'])
        suite.trouble(key, { refuse: 'No data found' })
    },
  })
  await page.getByRole('button', { name: /^Travel/ }).click()
  await expect.element(popup.getByText('Nothing has been written here yet.')).toBeVisible()
  await popup.getByRole('button', { name: 'Close' }).click()
  await page.getByRole('button', { name: 'Questions' }).click()
  await page.getByRole('button', { name: 'When is the salary paid?' }).click()
  await expect.element(popup.getByText('Nothing has been written here yet.')).toBeVisible()
})
