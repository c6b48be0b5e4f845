/*
 * Checks the details page where an answer comes late or writes its ids differently. What counts in
 * both cases is the level the user ends up on.
 */
import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { backButtonHandler } from '#frame/back'
import { answer } from '#tests/awardWalks'
import { isOn, openOkrs, walkDown } from '#tests/okrWalks'
import { button, card } from '#tests/taps'

test('going up while an answer is on its way leads one level up, and the answer stays away', async () => {
  const { suite } = await openOkrs('E1001')
  // Goes back while the reply is still being prepared, so the user has already left the objective
  // when the answer arrives.
  for (const key of ['okrParentAlignment', 'deleteOkr']) suite.alter(key, () => void backButtonHandler())
  await walkDown('Cut unplanned downtime', 'Service the older looms', 'Align the shafts')
  await button('Alignment').click()
  await isOn('Service the older looms')
  await expect.element(card('Replace worn bearings')).toBeVisible()
  expect(page.getByRole('dialog').query()).toBeNull()

  await walkDown('Align the shafts')
  await button('Delete').click()
  await answer('Delete')
  // The deletion still counts and is told. The page must not go up a second time for it, only load
  // its list again, from which the card is then missing.
  await expect.element(page.getByText('Deleted.')).toBeVisible()
  await isOn('Service the older looms')
  expect(card('Align the shafts').query()).toBeNull()
})

test('an objective is the same one where only its own reply writes ids as texts', async () => {
  const { suite } = await openOkrs('E1001')
  // Only this reply changes its ids, so one objective is 7 in one place and '7' in another, which
  // a strict comparison would take for two.
  suite.alter('getOkrById', okr => {
    for (const name of ['id', 'parentId']) okr[name] = String(okr[name])
  })
  await walkDown('Cut unplanned downtime')
  await button('Edit').click()
  await button('Change alignment').click()
  await expect.element(page.getByRole('radio', { name: /^Run the looms without surprises/ })).toBeChecked()
  await answer('Close')
  await button('Cancel').click()
  await walkDown('Service the older looms', 'Align the shafts')
  await button('Delete').click()
  await answer('Delete')
  await isOn('Service the older looms')
})
