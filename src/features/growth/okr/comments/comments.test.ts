/*
 * Plays through the comments of an objective in a browser, from writing and attaching to deleting
 * and paging back. Each test enters by openComments, which walks from the dashboard to the thread
 * and returns the suite that answers the requests. Handing that suite to the next call keeps the
 * comments already written while the pages open as another user.
 */
import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { fakeDevice } from '#device/fake'
import type { Suite } from '#suite/suite'
import { answer } from '#tests/awardWalks'
import { isTold, openOkrs, walkDown } from '#tests/okrWalks'
import { button, field, sees, tab } from '#tests/taps'

const file = (name: string) => new File([`Of ${name}`], name)
/**
 * The anchor and the colon keep note(1) from matching stop 10 or stop 16.
 */
const note = (number: number) => page.getByText(new RegExp(`^Stop ${number}:`))

/**
 * The refusal is set after the dashboard has opened and before the thread does, so it meets the
 * first request for comments.
 */
async function openComments(as: string, path: string[], suite?: Suite, refusal?: string) {
  const app = await openOkrs(as, { suite })
  if (refusal) app.suite.trouble('getOkrComments', { refuse: refusal })
  await tab('Team').click()
  await walkDown('Run the looms without surprises', ...path)
  await button('Comments').click()
  return app.suite
}

test('a comment travels with its files, and only its author deletes them', async () => {
  const suite = await openComments('E1001', [])
  await sees('No comments yet')
  await button('Send').click()
  await sees('Please write a comment or choose a file.')
  // The second choice of files replaces the first, which is why old.txt is missing from the card
  // below.
  for (const names of [['old.txt'], ['a.txt', 'b.zip', 'c.csv']]) {
    fakeDevice.file = names.map(file)
    await button('Attach files').click()
    await sees(names[0]!)
  }
  await button('Remove b.zip').click()
  await field('Comment').fill('<b>Figures</b> attached')
  await button('Send').click()
  // The typed tags must show as text, and neither old.txt nor the removed b.zip may stand among
  // the files.
  await expect
    .element(page.getByRole('article'))
    .toHaveTextContent(/<b>Figures<\/b> attached\s*a.txt\s*c.csv$/)
  await expect.element(field('Comment')).toHaveValue('')

  await openComments('M1001', [], suite)
  await button('c.csv, Download').click()
  await answer('Close')
  expect(await fakeDevice.saved[0]!.file.text()).toBe('Of c.csv')
  // M1001 did not write this comment, so neither it nor its files offer a bin.
  expect(button(/^Delete/).elements()).toEqual([])

  await openComments('E1001', [], suite)
  // A refusal leaves a.txt in place and is told to the user. When the reply gets lost instead, the
  // card must still end up without the file.
  suite.trouble('deleteOkrAttachment', { refuse: 'No.' })
  await button('Delete a.txt').click()
  await isTold('Error in attachment delete, please try again')
  suite.trouble('deleteOkrAttachment', { isLost: true })
  await button('Delete a.txt').click()
  await expect.element(page.getByRole('article')).toHaveTextContent(/attached\s*c.csv$/)
  await button('Delete comment').click()
  await sees('No comments yet')
})

test('the next comment is sent while the thread with the last one is on its way', async () => {
  const suite = await openComments('E1001', [])
  await sees('No comments yet')
  // With the thread held back, the field can empty only if sending does not wait for the comments
  // to load again.
  suite.hold('getOkrComments')
  for (const text of ['First', 'Second']) {
    await field('Comment').fill(text)
    await button('Send').click()
    await expect.element(field('Comment')).toHaveValue('')
  }
  expect(suite.asked('addOkrComment')).toHaveLength(2)
})

test('a long thread opens at its newest, and older ones come without moving it', async () => {
  const suite = await openComments(
    'E1001',
    ['Cut unplanned downtime'],
    undefined,
    'The year is being closed.',
  )
  await sees('The year is being closed.')
  await button('Retry').click()
  // The thread has 35 comments in pages of 10, so the first page holds 35 to 26 and stop 25 is
  // still to come.
  await expect.element(note(35)).toBeInViewport()
  expect(note(25).query()).toBeNull()

  const topOf = (number: number) => note(number).element().getBoundingClientRect().top
  scrollTo(0, 0)
  // Stop 26 is the topmost card until the next page, 25 to 16, comes in above it.
  const before = topOf(26)
  await expect.element(note(16)).toBeInTheDocument()
  // A precision of -0.5 lets the two differ by less than 10^0.5 / 2, about 1.6 pixels, which
  // leaves room for rounded scroll positions.
  expect(topOf(26)).toBeCloseTo(before, -0.5)
  expect(note(15).query()).toBeNull()

  // The third page, 15 to 6, fails once and comes after Retry; the last one brings 5 to 1.
  suite.trouble('getOkrComments', { status: 500 })
  scrollTo(0, 0)
  await button('Retry').click()
  await expect.element(note(6)).toBeInTheDocument()
  scrollTo(0, 0)
  await expect.element(note(1)).toBeInTheDocument()
  // All 35 and no more: no comment is lost or doubled where pages meet.
  expect(page.getByRole('article').elements()).toHaveLength(35)
})
