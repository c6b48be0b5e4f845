/*
 * Tests checking in on key results, from the proposed status to the figures of the objectives
 * above. The walks use both ways in, the panel in a row and the page of its own, and pass between
 * them with input still unsent. They also cover input that cannot be read, requests that fail, and
 * objectives on which the user may not check in. Several steps build on figures set earlier in the
 * same walk, so their order matters.
 */
import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { unsentEntries } from '#frame/unsent'
import { answer } from '#tests/awardWalks'
import { choose, isOn, isTold, openOkrs, quickAction, shownObjective, walkDown } from '#tests/okrWalks'
import { button, card, field, sees, tab } from '#tests/taps'
import { okrStatuses, statusAfter } from '../rules'

const sliderOf = (title: string) => card(title).getByRole('slider')
const tap = (title: string, name: string) => card(title).getByRole('button', { name }).click()
/**
 * The app's own wording, so it has to match to the letter.
 */
const refusal = 'only last child okr can change the progress'

// Each row holds what is stored, the new progress and the status then proposed. Reaching 100 from
// 40 proposes 'Done', and falling from 100 to 80 proposes 'On track'. In the last row the progress
// stays at 100, and so does the stored status, 'Behind'.
test.each([
  [{ reviewedScore: 0, okrStatus: 0 }, 40, 'On track'],
  [{ reviewedScore: 40, okrStatus: 2 }, 60, 'Behind'],
  [{ reviewedScore: 40, okrStatus: 2 }, 100, 'Done'],
  [{ reviewedScore: 100, okrStatus: 4 }, 80, 'On track'],
  [{ reviewedScore: 100, okrStatus: 2 }, 100, 'Behind'],
])('%o at %i%% is proposed as %s', (stored, progress, name) =>
  expect(okrStatuses[statusAfter(stored, progress)]!.name).toBe(name),
)

test('each open panel checks in on its own row, and everything above follows', async () => {
  const { suite } = await openOkrs('E1001')
  await walkDown('Cut unplanned downtime', 'Service the older looms')
  await sliderOf('Replace worn bearings').fill('100')
  await sliderOf('Align the shafts').fill('90')
  const update = button('Update', card('Align the shafts'))
  // True if nothing covers the button's lower edge: the topmost element 20 pixels from its left
  // and 5 above its bottom has to be the button itself.
  const isClear = () => {
    const { left, bottom } = update.element().getBoundingClientRect()
    return document.elementFromPoint(left + 20, bottom - 5) === update.element()
  }
  // Polled, as the page may still be moving when the panel has just opened.
  await expect.poll(isClear).toBe(true)
  // Should the phone end the app, each finds its own again.
  expect(unsentEntries()).toHaveLength(2)
  // Nobody chose this status; it follows from the slider standing at 100.
  await expect.element(card('Replace worn bearings').getByLabelText('Status')).toHaveDisplayValue(/Done/)
  await tap('Replace worn bearings', 'Update')
  // The mean of the two key results: 100 just sent and 40 still on record, as the 90 on the other
  // slider is unsent.
  await expect.element(shownObjective).toHaveTextContent('70%')
  await expect.element(card('Replace worn bearings')).toHaveTextContent(/Done.*100%/)
  await tap('Align the shafts', 'Cancel')
  await answer('Discard')
  // Discarding brings back the progress on record.
  await expect.element(sliderOf('Align the shafts')).toHaveValue('40')

  await sliderOf('Align the shafts').fill('60')
  // Chosen by hand, as 60 would not propose 'Done'. The page opened next has to take over both the
  // progress and this choice.
  await card('Align the shafts').getByLabelText('Status').selectOptions('Done')
  await tap('Align the shafts', 'Check in')
  await expect.element(page.getByRole('heading', { name: 'Check in' })).toBeVisible()
  await expect.element(field('Percent')).toHaveValue('60')
  await expect.element(field('Status')).toHaveDisplayValue(/Done/)
  await button('Cancel').click()
  // 'Keep' stays on the page with the input, so the walk goes on from there.
  await answer('Keep')
  await field('Percent').fill('6..5')
  await button('Update').click()
  await sees('Please enter a number from 0 to 100.')
  // '6..5' is no number, so the slider falls back to the 40 on record.
  await expect.element(page.getByRole('slider')).toHaveValue('40')
  // What is typed, and where the slider then stands: held between 0 and 100, with a comma read as
  // the decimal sign and 62.5 rounded up to 63.
  for (const [typed, kept] of [
    ['120', '100'],
    ['-5', '0'],
    ['62,5', '63'],
    ['80', '80'],
  ] as const) {
    await field('Percent').fill(typed)
    await expect.element(page.getByRole('slider')).toHaveValue(kept)
  }
  await choose('Status', 'Behind')
  // The request is marked as lost, yet the walk has to go on as after a saved check-in.
  suite.trouble('okrCheckIn', { isLost: true })
  await button('Update').click()
  await isOn('Service the older looms')
  // The mean again, now of 100 and 80.
  await expect.element(shownObjective).toHaveTextContent('90%')

  await walkDown('Align the shafts')
  await button('Check-in history').click()
  // Newest first: the check-in just sent stands before the earlier 40%.
  await expect.element(page.getByRole('dialog')).toHaveTextContent(/80%.*Behind.*40%.*On track/)
  await answer('Close')
  await expect.element(button('Check in')).toBeVisible()
  for (const above of ['Service the older looms', 'Cut unplanned downtime']) {
    await button('Back').click()
    await isOn(above)
  }
  await button('Back').click()
  await expect.element(page.getByRole('region', { name: 'Average score' })).toHaveTextContent('41%')
  await tab('Activities').click()
  await expect.element(page.getByRole('listitem').first()).toHaveTextContent(/80%\s*Align the shafts/)

  // The same suite goes on under another user, who has to find the check-ins made above.
  await openOkrs('M1001', { suite })
  await tab('Team').click()
  await walkDown('Run the looms without surprises')
  await expect.element(sliderOf('Cut unplanned downtime')).toHaveValue('60')
  await quickAction('Activities')
  await expect.element(page.getByRole('dialog')).toHaveTextContent('Checked in at 100%')
  await answer('Close')
  await quickAction('Team members')
  await expect.element(page.getByRole('dialog')).toHaveTextContent(/Priya Nair\s*E1001/)
})

// Two rows hold unsent input at once, and each step that sends, leaves or reloads has to spare the
// other row's.
test("what stands in a row's check-in is lost neither on the way out nor by another row's", async () => {
  const { suite } = await openOkrs('E1001')
  await walkDown('Cut unplanned downtime', 'Service the older looms')
  await sliderOf('Replace worn bearings').fill('90')
  await sliderOf('Align the shafts').fill('60')
  await card('Align the shafts').getByLabelText('Percent').fill('6..5')
  await tap('Align the shafts', 'Check in')
  // Unreadable input stops the way to the check-in page; with 65 in its place the app asks first,
  // and 'Keep' stays.
  await isTold('Please enter a number from 0 to 100.')
  await card('Align the shafts').getByLabelText('Percent').fill('65')
  await tap('Align the shafts', 'Check in')
  await answer('Keep')
  // Makes the reload after the update fail, not the update itself: the row has to keep showing the
  // 90 that was sent.
  suite.trouble('getOkrById', { status: 500 })
  await tap('Replace worn bearings', 'Update')
  await sees('The latest figures did not load')
  await expect.element(sliderOf('Replace worn bearings')).toHaveValue('90')
  await button('Back').click()
  await answer('Keep')
  // The 65 was never sent; it has outlasted the other row's update, the failed reload and the way
  // back.
  await expect.element(sliderOf('Align the shafts')).toHaveValue('65')
})

test("a parent and somebody else's leaf refuse", async () => {
  await openOkrs('E1001')
  await walkDown('Cut unplanned downtime')
  // The first has key results of its own, the second belongs to somebody else. Both refuse the
  // slider and return to 60.
  for (const title of ['Service the older looms', 'Stock the critical spares']) {
    await sliderOf(title).fill('5')
    await isTold(refusal)
    await expect.element(sliderOf(title)).toHaveValue('60')
  }
  await expect.element(card('Stock the critical spares')).toHaveTextContent(/Read only$/)
  // Compares the matches with an empty list: the button has to be absent, not just disabled.
  expect(card('Stock the critical spares').getByRole('button', { name: 'Check in' }).elements()).toEqual([])
  await walkDown('Stock the critical spares')
  expect(button(/^(Edit|Delete|Check in)$/).elements()).toEqual([])
  await quickAction('Add key result')
  await isTold(/You cannot add a key result to this objective\./)
  await button('Back').click()
  // On a parent, this button leads down to the key results, where checking in is possible.
  await tap('Service the older looms', 'Check in on its key results')
  await expect.element(card('Align the shafts')).toBeVisible()
  await quickAction('Team members')
  await sees('This objective has no team members.')
})
