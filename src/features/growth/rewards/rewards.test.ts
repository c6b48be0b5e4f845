import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { openApp } from '#tests/openApp'
import { button } from '#tests/rewardWalks'

const duties = page.getByRole('region', { name: 'Award dashboard' })

test.each([
  ['E1001', []],
  ['E1002', ['Nomination']],
  ['H1001', ['Nomination', 'Approval', 'HR']],
])('the recognition home offers %s the award work of their roles', async (as, offered) => {
  const { suite } = await openApp({ as, route: 'rnrV2Dashboard' })
  await expect.element(button('Live feed')).toBeVisible()
  expect(suite.asked('rnrGetUserRoles')).not.toEqual([])
  await expect
    .poll(() => duties.elements().flatMap(all => [...all.querySelectorAll('b')].map(one => one.textContent)))
    .toEqual(offered)
  await expect.element(button(/^Wall of fame/)).toBeVisible()
})

test('home counts the gems that the user has received', async () => {
  await openApp({ as: 'E1001', company: 'AMBRA' })
  await expect.element(page.getByText('13 gems received')).toBeVisible()
})
