/*
 * Opens the app as users with different roles and checks what recognition shows them: the award
 * work on offer, where the entries lead, and the count of gems on home.
 */
import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { longScreen } from '#tests/longScreen'
import { openApp } from '#tests/openApp'
import { button } from '#tests/taps'

const duties = page.getByRole('region', { name: 'Award dashboard' })

test.each([
  ['E1001', []],
  ['E1002', ['Nomination']],
  ['H1001', ['Nomination', 'Approval', 'HR']],
])('the recognition home offers %s the award work of their roles', async (as, offered) => {
  const { suite } = await openApp({ as, route: 'rnrV2Dashboard' })
  await expect.element(button('Live feed')).toBeVisible()
  // Otherwise the empty list of E1001 could pass without the roles ever being asked for.
  expect(suite.asked('rnrGetUserRoles')).not.toEqual([])
  // Polled, as the duties come only with the roles; without the region the list is empty.
  await expect
    .poll(() => duties.elements().flatMap(all => [...all.querySelectorAll('b')].map(one => one.textContent)))
    .toEqual(offered)
  await expect.element(button(/^Wall of fame/)).toBeVisible()
})

test('the recognition home leads to the award work that was tapped, and to the winners', async () => {
  await openApp({ as: 'M1001', route: 'rnrV2Dashboard' })
  const title = page.getByRole('heading', { level: 1 })
  for (const name of ['Approval', 'All awards', 'Wall of fame', 'Medallions']) {
    // The space after the name lets the pattern match a button whose detail follows its title.
    await page
      .getByRole('main')
      .getByRole('button', { name: new RegExp(`^${name} `) })
      .click()
    await expect.element(title).toHaveTextContent(new RegExp(name, 'i'))
    history.back()
  }
})

test('home counts the gems that the user has received', async () => {
  await longScreen()
  await openApp({ as: 'E1001', company: 'AMBRA' })
  await expect.element(page.getByText('13 gems received')).toBeVisible()
})
