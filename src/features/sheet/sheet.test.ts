/*
 * Runs the attendance sheet in a browser as a manager would use it and compares the marks that
 * reach the demo company. The test is one long path: the search and the day set in one step decide
 * whom the next marks concern, so the order of the steps matters.
 */
import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { marksOf } from '../../../suite/attendance'
import type { Suite } from '../../../suite/suite'
import { openApp } from '../../../tests/openApp'

const button = (name: string | RegExp) => page.getByRole('button', { name, exact: true })
const text = (content: string | RegExp) => page.getByText(content, { exact: true })
const dialog = page.getByRole('dialog')
/**
 * Finds a person's button by the start of its name, up to the colon, whatever status follows.
 */
const statusOf = (name: string) => page.getByRole('button', { name: new RegExp(`^${name}: `) })

const open = (prepare?: (suite: Suite) => void, as = 'M1001') =>
  openApp({ as, route: 'oas', now: '2026-03-17T06:00Z', prepare })

/** What the demo company has been told, as "E1002 2026-03-16 P". */
const marksIn = (suite: Suite) => [...marksOf(suite.company('DEMO'))].map(mark => mark.join(' ')).sort()

/**
 * Filling leaves the field focused, so the active element leads to its form, which is then
 * submitted like a real search.
 */
async function search(name: string) {
  await page.getByLabelText('Name or code').fill(name)
  ;(document.activeElement as HTMLInputElement).form!.requestSubmit()
}

test('marks exactly the people and the day on screen, after a search and a change of day', async () => {
  const { suite } = await open()
  await expect.element(text('11 people')).toBeVisible()
  await button('Previous day').click()
  await search('e100')
  await expect.element(text('9 people')).toBeVisible()

  await button('Mark all').click()
  await button('Half day').last().click()
  // The storekeeper's data has errors.
  await expect.element(text('Mark 8 people as Half day?')).toBeVisible()
  await dialog.getByText('Mon 16 March 2026').query()
  await button('Mark').click()
  await expect.element(statusOf('Rahul Desai')).toHaveTextContent('Half day')
  // Nine people are found but eight are marked: number 7 is the one left out.
  const codes = [1, 2, 3, 4, 5, 6, 8, 9].map(number => `E100${number}`)
  expect(marksIn(suite)).toEqual(codes.map(code => `${code} 2026-03-16 HD`))

  await button('Clear').click()
  await expect.element(text('11 people')).toBeVisible()
  // The sheet still stands on 16 March, so three steps back lead to the 13th.
  await button('Previous day').click()
  await button('Previous day').click()
  await button('Previous day').click()
  await statusOf('Rahul Desai').click()
  await button('Absent').last().click()
  await expect.element(statusOf('Rahul Desai')).toHaveTextContent('Absent')
  expect(marksIn(suite)).toContain('E1002 2026-03-13 A')
  // The eight marks of the 16th are still there, and the single one of the 13th makes nine.
  expect(marksIn(suite)).toHaveLength(9)
})
