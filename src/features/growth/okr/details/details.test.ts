import { expect, test, vi } from 'vitest'
import { page } from 'vitest/browser'
import { backButtonHandler } from '#frame/pages'
import { answer, card } from '#tests/awardWalks'
import { isOn, openOkrs, walkDown } from '#tests/okrWalks'
import { button } from '#tests/taps'

test('going up while an answer is on its way leads one level up, and the answer stays away', async () => {
  const { suite } = await openOkrs('E1001')
  await walkDown('Cut unplanned downtime', 'Service the older looms', 'Align the shafts')
  suite.trouble('okrParentAlignment', { delay: 500 })
  await button('Alignment').click()
  await expect.poll(() => suite.asked('okrParentAlignment')).toHaveLength(1)
  backButtonHandler()
  await isOn('Service the older looms')
  await vi.waitFor(() => expect(document.getElementById('loaderRegion')!.hidden).toBe(true))
  expect(page.getByRole('dialog').query()).toBeNull()

  await walkDown('Align the shafts')
  suite.trouble('deleteOkr', { delay: 500 })
  await button('Delete').click()
  await answer('Delete')
  await expect.poll(() => suite.asked('deleteOkr')).toHaveLength(1)
  backButtonHandler()
  await expect.element(card('Align the shafts')).toBeVisible()
  await expect.element(card('Align the shafts')).not.toBeInTheDocument()
  await isOn('Service the older looms')
})
