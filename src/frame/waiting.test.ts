/*
 * Enters something in the app, ends it with `startAgain` before that is settled, and looks at what
 * comes back. Where the new start opens the same page, a field may hold its text again at once.
 * Otherwise the list “Not sent yet” has a link for it, and a tap on that opens the form, leads to
 * its page, or tells the user what to look for. The `suite` that stands for the server is handed
 * on where a test needs its state or its clock after the new start.
 */
import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { navigate } from '#frame/pages'
import { wallOf } from '#suite/company/wall/samples'
import { startAgain } from '#tests/comeBack'
import { openApp } from '#tests/openApp'
import { pressInCard } from '#tests/scrollTo'
import { button, field, requestCard, sees, told } from '#tests/taps'
import { fromMenu, openWall, postCard } from '#tests/wallWalks'

/**
 * Locators look for their element anew at each use, so these three go on working after a new start
 * or a change of page.
 */
const dialog = page.getByRole('dialog')
const remark = dialog.getByLabelText(/^Remark/)
const waiting = page.getByRole('list', { name: 'Not sent yet' })

test('who sees an entry come back to a page reads since when it is there, and is asked before they start anew', async () => {
  await openApp({ as: 'E1001', route: 'appFeedback' })
  await field('Describe your experience').fill('Too slow')
  await startAgain({ as: 'E1001', route: 'appFeedback' })
  await expect.element(field('Describe your experience')).toHaveValue('Too slow')
  // `\s` also matches the narrow no-break space that some time formats put before am or pm.
  await sees(/As you left it at \d+:\d\d\s[ap]m/)
  // The text now differs from what came back, so “Keep” is seen to leave the newest words and not
  // those from before the new start.
  await field('Describe your experience').fill('Too slow in the mornings')
  await button('Start again').click()
  await button('Keep', dialog).click()
  await expect.element(field('Describe your experience')).toHaveValue('Too slow in the mornings')
  await button('Start again').click()
  await button('Discard', dialog).click()
  await expect.element(field('Describe your experience')).toHaveValue('')
})

test.each([
  ['Outdoor', /^Apply outdoor duty/, 'NEXT'],
  ['Leave', /^Apply for leave/, 'DEMO'],
])(
  'a tap on what waits for a closed %s form opens it, with the day that was chosen for it',
  async (opener, title, company) => {
    await openApp({ as: 'E1001', company, route: 'my_swipes' })
    await button('Previous month').click()
    await button(/^27 November/).click()
    await button(opener).click()
    await remark.fill('Visit to the plant')
    await startAgain({ as: 'E1001', company, route: 'my_swipes' })
    await sees('1 day chosen')
    // The day is in the month that was turned to, and nobody has turned back to it since the new
    // start: the month has come back with the day.
    await expect.element(button(/^27 November/)).toBeVisible()
    navigate('home')
    // Wait until the page is gone. Otherwise the remark below could come from the page that was
    // still open and not from the tap on the link.
    await expect.element(page.getByText('1 day chosen')).not.toBeInTheDocument()
    await waiting.getByRole('link', { name: title }).click()
    await expect.element(remark).toHaveValue('Visit to the plant')
    await expect.element(waiting).not.toBeInTheDocument()
    await button('Start again', dialog).click()
    await button('Discard').click()
    await expect.element(remark).toHaveValue('')
  },
)

test('two requests that were begun for different days wait apart, each named with its own', async () => {
  const opened = { as: 'E1001', company: 'NEXT', route: 'my_swipes' } as const
  const begin = async (day: RegExp, reason: string) => {
    await button(day).click()
    await button('Outdoor').click()
    await remark.fill(reason)
    await startAgain(opened)
  }
  await openApp(opened)
  await button('Previous month').click()
  await begin(/^26 November/, 'Visit to the plant')
  // The new start has brought the 26th back as chosen. It is cleared so that the second request is
  // for the 27th alone.
  await button('Clear').click()
  await begin(/^27 November/, 'Training')
  const other = waiting.getByRole('listitem').filter({ hasText: '26 November, Outdoor' })
  await other.getByRole('link').click()
  // The 27th is chosen now, so the form for the 26th can't simply be opened from here: the user is
  // told its name instead, and it goes on waiting.
  await told('Please look for “26 November, Outdoor” on this page.')
  await button('Discard', other).click()
  await button('Discard', dialog).click()
  await expect.element(other).not.toBeInTheDocument()
  // One entry is left, so the link needs no name. With two of them this locator would match both,
  // and the click would fail.
  await waiting.getByRole('link').click()
  await expect.element(remark).toHaveValue('Training')
})

test('of two records that are called alike the notice opens its own, and says where to look once that is out of sight', async () => {
  const ticket = page.getByRole('listitem').getByRole('button', { name: /Leave balance.*TK-5108/ })
  const notice = waiting.getByRole('link', { name: /Leave balance/ })
  const comment = dialog.getByLabelText('Your comment')
  await openApp({ as: 'M1001', route: 'elvora' })
  await field('User type').selectOptions('Checker')
  await ticket.click()
  await comment.fill('Asked payroll')
  const { suite } = await startAgain({ as: 'M1001', route: 'elvora' })
  // The list's answer is held back so that the tap on the notice comes before the rows are there.
  // The message is expected after `release`, once the list can show that the ticket isn't among
  // them.
  const release = suite.hold('elvora/transactionList')
  await field('User type').selectOptions('Employee')
  await expect.element(ticket).not.toBeInTheDocument()
  await notice.click()
  release()
  await told(/Please look for “.*Leave balance/)
  await field('User type').selectOptions('Checker')
  await expect.element(ticket).toBeVisible()
  await notice.click()
  await expect.element(comment).toHaveValue('Asked payroll')
  // Now the ticket is in no list at all. The same `suite` goes into the new start, so that this
  // empty answer still holds there, and the tap has to end with the message again.
  suite.alter('elvora/transactionList', () => [])
  await startAgain({ as: 'M1001', suite })
  await notice.click()
  await told(/Please look for “.*Leave balance/)
})

test.each([
  ['The new canteen garden is open', /Deepa Menon/],
  // At first only another one of its writer is on show.
  ['Line 3 stops for maintenance', /Sanjay Kulkarni/],
])('a comment on “%s” opens that post on the next day, too', async (post, writer) => {
  const comment = dialog.getByLabelText('Write a comment')
  const { suite } = await openWall('E1001')
  await button(/comment/i, postCard(post)).click()
  await comment.fill('Thanks for telling us')
  // 86,400,000 ms are 24 × 60 × 60 × 1000, so the app starts one day later by the suite's own
  // clock.
  await startAgain({ as: 'E1001', suite, now: new Date(suite.now() + 86_400_000).toISOString() })
  await waiting.getByRole('link', { name: writer }).click()
  await expect.element(comment).toHaveValue('Thanks for telling us')
})

test('what is further away leads to its page, and says under what it was', async () => {
  await openApp({ as: 'M1001', route: 'pmsMainGoalsList' })
  await button(/^Goal approval.*Rahul Desai/).click()
  await button(/^Comments/, page.getByRole('listitem').filter({ hasText: 'Raise plant output' })).click()
  await dialog.getByLabelText(/^Your comment/).fill('Well chosen')
  await startAgain({ as: 'M1001' })
  await waiting.getByRole('link', { name: /^Comments/ }).click()
  await expect.element(button(/^Goal approval.*Rahul Desai/)).toBeVisible()
  // The comment was two taps deep, in a goal within an approval. The tap on the link goes as far
  // as the page, and the entry stays in the list with the names of what to press from there.
  await expect.element(waiting).toHaveTextContent(/Under “.*Rahul Desai.*Raise plant output, Comments/)
  await expect.element(dialog).not.toBeInTheDocument()
})

test('a decision is left to its user', async () => {
  await openApp({ as: 'M1001', route: 'approvals' })
  await pressInCard('Priya Nair, Casual Leave', 'Approve')
  await remark.fill('Enjoy the days')
  await startAgain({ as: 'M1001' })
  await waiting.getByRole('link', { name: /Priya Nair, Casual Leave.*Approve/ }).click()
  await expect.element(requestCard('Priya Nair, Casual Leave')).toBeVisible()
  // This comes after the card is seen: right after the tap there would be no dialog in any case,
  // and the check would pass too early.
  await expect.element(dialog).not.toBeInTheDocument()
})

test('a remark on a decision waits with its card in the inbox, and with no other', async () => {
  const approve = (request: string) => pressInCard(request, 'Approve')
  await openApp({ as: 'M1001', route: 'approvals' })
  await approve('Priya Nair, Casual Leave')
  await remark.fill('Enjoy the days')
  await startAgain({ as: 'M1001', route: 'approvals' })
  await expect.element(waiting).toHaveTextContent('Priya Nair')
  // Same page, same button and same kind of leave: the request alone tells the two apart. A remark
  // kept by the title of its question would turn up here on the wrong one.
  await approve('Rahul Desai, Casual Leave')
  await expect.element(remark).toHaveValue('')
  await button('Cancel', dialog).click()
  await approve('Priya Nair, Casual Leave')
  await expect.element(remark).toHaveValue('Enjoy the days')
})

test('what waits for a page is named with the row from which it was opened, however often the app ends', async () => {
  await openApp({ as: 'M1001', route: 'eResignManagerInitiate' })
  await button(/Rahul Desai/).click()
  await button('Open form').click()
  await field('Comments').fill('Works on his own')
  navigate('home')
  await startAgain({ as: 'M1001' })
  const link = waiting.getByRole('link', { name: /^Initiate separation.*Rahul Desai/ })
  await link.click()
  await expect.element(field('Comments')).toHaveValue('Works on his own')
  // The page was opened from the link this time, not from the row. Typing keeps the entry anew,
  // and `originOf` then falls back on the earlier `under`, without which the second link would
  // lack the name of the row.
  await field('Comments').fill('Works elsewhere')
  navigate('home')
  await startAgain({ as: 'M1001' })
  await expect.element(link).toBeVisible()
})

test('what went out without an answer stays unclear, also where its user has come back to it', async () => {
  const { suite } = await openApp({ as: 'E1001', route: 'appFeedback' })
  await page.getByRole('radio', { name: '2 out of 5 stars' }).click()
  await field('Describe your experience').fill('Too slow')
  suite.hold('saveAppFeedback')
  await button('Send').click()
  // The request has to be out before the app ends. Ended sooner, the entry would count as not
  // sent, and not as unclear.
  await expect.poll(() => suite.asked('saveAppFeedback')).toHaveLength(1)
  await startAgain({ as: 'E1001', route: 'appFeedback' })
  await sees(/Sent at .* We don't know yet/)
  // Typing replaces the entry, but `keepUnsent` carries `since` and `isUnclear` over from an
  // unclear one: new words don't settle whether the old ones have arrived.
  await field('Describe your experience').fill('Too slow, as I said')
  await startAgain({ as: 'E1001' })
  await expect.element(waiting).toHaveTextContent(/Sent at .* We don't know yet/)
})

test.each([
  ['somebody has changed meanwhile is told', 'Our tool racks have their colours.', true],
  ['holds what they had sent is told nothing', 'Tool racks in red and green', false],
])('who comes back to a record that %s', async (_, content, isTold) => {
  // Used before and after the new start, so both changed contents still speak of tool racks, by
  // which the card is found.
  const edit = () => fromMenu(postCard('tool racks'), 'Edit')
  const text = field('What would you like to share?')
  await openWall('E1001')
  await edit()
  await text.fill('Tool racks in red and green')
  await startAgain({
    as: 'E1001',
    route: 'socialWallLayout',
    prepare(suite) {
      // Changes the post behind the user's back. In the first case it then differs from what was
      // known and from what was typed; in the second it equals the typed text, so there is nothing
      // to tell.
      const post = wallOf(suite.company('DEMO')).posts.find(one => one.content?.includes('tool racks'))!
      post.content = content
    },
  })
  await edit()
  // The text must be back before the notice is looked for, or its absence in the second case would
  // prove nothing.
  await expect.element(text).toHaveValue('Tool racks in red and green')
  const notice = dialog.getByText('Somebody has changed this since then.')
  if (isTold) await expect.element(notice).toBeVisible()
  else await expect.element(notice).not.toBeInTheDocument()
})
