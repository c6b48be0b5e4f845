/*
 * Walks through observations in the browser as an observer, E1005, and a trainee, E1001, against a
 * suite that plays the server. The walks cover filling and submitting a checklist, reading it
 * afterwards, coming back to the same tab, and checklists that are empty, fail or arrive too late.
 * Handing one walk's suite to the next sign-in lets the second user see what the first one sent.
 */
import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { backButtonHandler } from '#frame/back'
import type { Suite } from '#suite/suite'
import { untilCalm } from '#tests/calm'
import { tap } from '#tests/learningWalks'
import { openApp } from '#tests/openApp'
import { button, card, sees, tab } from '#tests/taps'
import { answer } from '#tests/trainingWalks'

/**
 * Without a suite, the app opens on one of its own; the one in use is returned for counting
 * requests or causing trouble.
 */
async function openList(as: 'E1005' | 'E1001', suite?: Suite) {
  const app = await openApp({ as, suite, route: 'LMSDashBoard' })
  await tap(as === 'E1005' ? /^Observations to do/ : /^My observations/)
  return app.suite
}

/**
 * Relies on a card having a single button, whose text differs with role and result.
 */
const open = (name: string) => card(name).getByRole('button').click()

/**
 * `item` is matched as part of the group's label, so a telling word is enough.
 */
const mark = (item: string, name: string) =>
  page
    .getByRole('radiogroup', { name: new RegExp(item) })
    .getByRole('radio', { name })
    .click()

/**
 * Read only means three things together: comments disabled, no radios and no submit button.
 */
async function isOnlyRead() {
  await expect.element(page.getByLabelText('Comments')).toBeDisabled()
  await expect.element(page.getByRole('radio')).not.toBeInTheDocument()
  await expect.element(button('Submit')).not.toBeInTheDocument()
}

test('the observer has to answer every item; the trainee then reads it and can change nothing', async () => {
  const suite = await openList('E1005')
  await open('Safe work at the loom')
  await sees('Process Engineer')
  await expect.element(page.getByText('Announced')).toBeVisible()
  // Answered twice on purpose: the later 'Yes' has to replace the 'No'.
  await mark('protective gear', 'No')
  await mark('protective gear', 'Yes')
  await mark('guards', 'Yes')
  await mark('aisle', 'No')
  // 'cleaning' is still open here, so this submit has to be refused.
  await button('Submit').click()
  await sees('Please complete the checklist before you submit it.')
  await mark('cleaning', 'Yes')
  await page.getByLabelText('Comments').fill('Mind the aisle.')
  await button('Submit').click()
  await answer('Submit')
  await expect.element(card('Safe work at the loom')).toHaveTextContent('Pass')
  // One request in all: the refused submit sent nothing.
  expect(suite.asked('submit_soc_checklist')).toHaveLength(1)
  await open('Safe work at the loom')
  await isOnlyRead()

  await openList('E1001', suite)
  await open('Safe work at the loom')
  // Three of the four items were answered 'Yes' and one 'No', hence 75%.
  await sees('75%')
  await expect.element(page.getByRole('listitem').filter({ hasText: 'aisle' })).toHaveTextContent(/No$/)
  await expect.element(page.getByLabelText('Comments')).toHaveValue('Mind the aisle.')
  await isOnlyRead()
})

test('a trainee cannot fill one that is still to do, and comes back to her tab', async () => {
  await openList('E1001')
  await tab('Future').click()
  await open('Safe work on the night shift')
  await sees('Wears the protective gear')
  await isOnlyRead()
  backButtonHandler()
  // The card is under 'Future', so seeing it proves that the tab was kept and not set back to
  // 'Present'.
  await expect.element(card('Safe work on the night shift')).toBeVisible()
})

test('a checklist that is empty or does not come leaves the list on show', async () => {
  const suite = await openList('E1005')
  await open('Handling dyes')
  await sees('There is no checklist for this observation.')
  suite.trouble('get_soc_checklist', { status: 500 })
  await open('Safe work at the loom')
  await sees('Unable to load the checklist.')
  await button('Retry').click()
  // One request came from opening the list, the second from the retry.
  await expect.poll(() => suite.asked('get_soc_list')).toHaveLength(2)

  // Holds the reply back until `answer()` is called, so that the list can be left in between.
  const answer = suite.hold('get_soc_checklist')
  await open('Safe work at the loom')
  backButtonHandler()
  await sees('Activities completed')
  answer()
  // Gives the late reply time to do its work; only then does the second look prove that it opened
  // nothing.
  await untilCalm(suite)
  await sees('Activities completed')
})
