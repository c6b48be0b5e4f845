/*
 * Walks through the feed, the leader board and the rewards page in a real browser against a suite
 * of faked servers. Each test opens the app as some employee, acts by the names that a screen
 * reader would hear, and then checks the screen or what the suite was asked. The suite can hold an
 * answer until the test releases it, refuse a call or let it fail, which makes the order of events
 * certain. Passing one suite to a second openApp lets another user see what the first one did.
 */
import { expect, onTestFinished, test } from 'vitest'
import { page } from 'vitest/browser'
import { fakeDevice } from '#device/fake'
import { launch } from '#features/home/menu/launch'
import { navigate } from '#frame/pages'
import { untilCalm } from '#tests/calm'
import { comeBack } from '#tests/comeBack'
import { longScreen } from '#tests/longScreen'
import { openApp } from '#tests/openApp'
import { cards, confirmWith, expectAlert, tile } from '#tests/rewardWalks'
import { scrollTo } from '#tests/scrollTo'
import { button, sees } from '#tests/taps'

const reactions = page.getByRole('dialog', { name: 'Reactions' })
/**
 * Each ranked person is a button whose name ends in the number of badges, such as "12 badges" or
 * "1 badge".
 */
const ranked = button(/\d+ badges?$/)

/**
 * The card's button is called "React: …" or "You reacted: …", so this works for a first reaction
 * and for a changed one.
 */
async function react(card: ReturnType<typeof cards>, kind: string) {
  await card.getByRole('button', { name: /^(React|You reacted):/ }).click()
  await card.getByRole('button', { name: kind }).click()
}

/**
 * Plays a finger that moves 300 pixels down, from 100 to 400. The page is scrolled to its top
 * first, since a pull to refresh starts there.
 */
function pullDown() {
  window.scrollTo(0, 0)
  const target = document.querySelector('main')!
  for (const [type, clientY] of [
    ['touchstart', 100],
    ['touchmove', 400],
    ['touchend', 400],
  ] as const)
    target.dispatchEvent(new TouchEvent(type, { touches: [new Touch({ identifier: 1, target, clientY })] }))
}

// Love raises the count from 8 to 9, and Wow on home replaces it, so the count stays 9. The second
// user then opens the list and finds the first one with Wow.
test('a person has one reaction to a badge, given in the feed or on home, and the others see it', async () => {
  await longScreen()
  const { suite } = await openApp({ as: 'E1008', route: 'changePassword' })
  await launch('showRNRModule')
  const latest = cards().first()
  await expect.element(latest).toHaveTextContent('8 reactions')
  await react(latest, 'Love')
  await expect.element(latest).toHaveTextContent(/9 reactions.*You reacted/)

  navigate('home')
  const onHome = page.getByRole('region', { name: 'Recognition' }).getByRole('article').first()
  await react(onHome, 'Wow')
  // The text reads "9 reactions" both before and after the change, so it cannot tell that the
  // change has arrived. The reactions are read back after each post, and the second such request
  // does tell.
  await expect.poll(() => suite.asked('rnrGetReaction')).toHaveLength(2)
  await expect.element(onHome).toHaveTextContent('9 reactions')

  await openApp({ as: 'E1001', route: 'rnrLiveFeed', suite })
  await latest.getByRole('button', { name: /^9 reactions/ }).click()
  await expect.element(reactions).toHaveTextContent(/Meera Pillai \(E1008\)Today, [^(]*Wow/)
})

test('a reaction that is given while the feed is asked anew stays', async () => {
  const { suite } = await openApp({ as: 'E1008', route: 'rnrLiveFeed' })
  await expect.element(cards().first()).toHaveTextContent('8 reactions')
  // The feed's next answer waits here until the reaction has been given, so the two overlap for
  // certain.
  const release = suite.hold('rnrGetBadgesWithReaction')
  await comeBack(suite)
  await react(cards().first(), 'Love')
  await expect.element(cards().first()).toHaveTextContent('9 reactions')
  release()
  // Only when the late answer has been dealt with does the count prove that it did not undo the
  // reaction.
  await untilCalm(suite)
  await expect.element(cards().first()).toHaveTextContent('9 reactions')
})

test('in an older web view the picker opens within the card', async () => {
  const { showPopover } = HTMLElement.prototype
  // The reaction bar looks for showPopover on this prototype each time it draws or is tapped, so
  // taking it away is enough to get the older way. It is put back when the test ends, for the
  // tests that follow.
  Reflect.deleteProperty(HTMLElement.prototype, 'showPopover')
  onTestFinished(() => void Object.assign(HTMLElement.prototype, { showPopover }))
  await openApp({ as: 'E1008', route: 'rnrLiveFeed' })
  await expect.element(cards().first()).toBeVisible()
  // The choices are not drawn before the first tap; after the pick they are drawn but hidden, so
  // both checks find no such button.
  expect(button('Love').elements()).toEqual([])
  await react(cards().first(), 'Love')
  await expect.element(cards().first()).toHaveTextContent('You reacted')
  expect(button('Love').elements()).toEqual([])
})

test('a reaction that fails is told, and does not show as given', async () => {
  const { suite } = await openApp({ as: 'E1008', route: 'rnrLiveFeed' })
  // The refusal is held back too, which leaves time to see the button disabled while the reaction
  // is being sent.
  const answer = suite.hold('rnrPostReaction', { refuse: 'Reactions are closed.' })
  await react(cards().first(), 'Like')
  await expect
    .element(
      cards()
        .first()
        .getByRole('button', { name: /^React/ }),
    )
    .toBeDisabled()
  answer()
  // Both messages are expected: the toast in the app's own words, and the alert with the server's
  // reason.
  await expect.element(page.getByText('Error while adding reaction')).toBeVisible()
  await expectAlert('Reactions are closed.')
  await expect.element(cards().first()).not.toHaveTextContent('You reacted')
})

test('search and filters go together on every page of the feed, and after a pull', async () => {
  const { suite } = await openApp({ as: 'E1001', route: 'rnrLiveFeed' })
  // What the feed must be asked on every page: the typed search, the three badges as one list of
  // ids, and the chosen department with its type.
  const question = {
    searchText: 'Priya',
    badgeIds: '1,2,3',
    attributeTypeIds: '1',
    attributeTypeUnitIds: '100',
  }
  // The attribute types fail at first, and the badges must still be there to choose. When the
  // popup opens again, Department has its tab, so the failure was not kept for the rest of the
  // login.
  suite.trouble('GetAttributeDetailsForBadges', { status: 500 })
  await page.getByLabelText('Search the feed').fill('Priya')
  await button('Filters').click()
  for (const badge of ['Team Player', 'Problem Solver', 'Safety First']) await confirmWith(badge)
  await sees('The other filters did not load')
  await confirmWith('Close')

  await button('Filters').click()
  await page.getByRole('tab', { name: 'Department (0)' }).click()
  // Location gets no tab, because the popup keeps only the attribute types that the company
  // allows.
  expect(page.getByRole('tab', { name: /Location/ }).elements()).toEqual([])
  await confirmWith('Production')
  await confirmWith('Apply')
  // Three badges and one department make 4; on the feed the typed search is not counted.
  await expect.element(button('Filters: 4')).toBeVisible()
  await expect.poll(() => suite.last('rnrGetBadgesWithReaction')).toMatchObject(question)
  // Scrolling to the eleventh card makes the list ask for its second page.
  await scrollTo(cards().nth(10))
  expect(suite.last('rnrGetBadgesWithReaction')).toMatchObject({ ...question, pageIndex: '2' })
  // Equal lists mean that each card shown has Priya on it, not merely that some do.
  expect(cards('Priya').elements()).toEqual(cards().elements())
  expect(cards('Customer Hero').elements()).toEqual([])

  // The number of requests so far is also the index of the next one: after three, the pull's
  // request is at index 3. Until it exists the query is undefined and the poll goes on.
  const asked = suite.asked('rnrGetBadgesWithReaction').length
  pullDown()
  await expect
    .poll(() => suite.asked('rnrGetBadgesWithReaction')[asked]?.query)
    .toMatchObject({ ...question, pageIndex: '1' })
})

test('the leader board counts its search as a filter, keeps it on the other tab, and clears it with the rest', async () => {
  const { suite } = await openApp({ as: 'E1001', route: 'rnrLiveFeed' })
  await tile('Leaderboard').click()
  await scrollTo(ranked.nth(10))
  await page.getByLabelText('Name or code').fill('Priya')
  await expect.poll(() => ranked.elements()).toHaveLength(1)
  await page.getByRole('tab', { name: 'Givers' }).click()
  await expect
    .poll(() => suite.last('rnrGetLeaderBoard'))
    .toMatchObject({ source: 'Giver', searchText: 'Priya', pageIndex: '1' })
  // No unit was chosen, so the 1 is the search alone.
  await button('Filters: 1').click()
  await confirmWith('Clear all')
  await expect.element(page.getByRole('heading', { name: 'Filters (0)' })).toBeVisible()
  await confirmWith('Close')
  await expect.element(page.getByLabelText('Name or code')).toHaveValue('')
  // A sixth person in the ranking shows that clearing also brought back the whole list, not just
  // an empty field.
  await expect.element(ranked.nth(5)).toBeInTheDocument()
})

test('a ranked person leads to all reactions, the profile, the tapped badge with its own reactions, and the wallet', async () => {
  const { suite } = await openApp({
    as: 'E1002',
    route: 'rnrLeaderBoard',
    // The company's switch is for the balance at home alone.
    prepare: suite =>
      suite.alter('getAppConfiguration', configuration => {
        configuration.advantageClubEnabled = false
      }),
  })
  await button(/^\d+ reactions: Priya Nair/).click()
  // A row is known by the employee code in brackets, such as "(E1008)"; the pattern wants at least
  // one digit, so other words in brackets do not count.
  const rows = reactions.getByText(/\([\w/-]+\d[\w-]*\)/)
  await expect.element(rows.nth(19)).toBeInTheDocument()
  // Index 19 is the last row of a first page of 20. Bringing it into view must load more, which
  // the row at index 30 proves.
  rows.nth(19).element().scrollIntoView()
  await expect.element(rows.nth(30)).toBeInTheDocument()
  await reactions.getByLabelText('Name or code').fill('Anita')
  // The whole query is compared, so an extra key would fail as well. A search among a person's
  // reactions asks for 30 rows and sends a reactionId of 0.
  await expect
    .poll(() => suite.last('rnrGetTotalBadgeWiseReaction'))
    .toEqual({ pageIndex: '1', pageSize: '30', employeecode: 'E1001', filterText: 'Anita', reactionId: '0' })
  await confirmWith('Close')

  await button(/^1 Priya Nair/).click()
  await button(/From Sanjay Kulkarni, Today/).click()
  await expect.element(cards()).toHaveTextContent('staying late to close the month on time')
  await button(/^8 reactions/).click()
  await expect.poll(() => rows.elements()).toHaveLength(8)
  // The reactions lie over the popup of the badge, so closing them must leave the badge's card
  // standing.
  await reactions.getByRole('button', { name: 'Close' }).click()
  await expect.element(cards()).toBeVisible()
  await confirmWith('Close')

  await button('My reward wallet').click()
  await expect.poll(() => fakeDevice.opened[0]).toMatch(/\/rewardWallet$/)
})

test('my rewards list only my own badges, narrowed by a tap on a received one; the tiles’ refresh fails unsaid', async () => {
  const { suite } = await openApp({ as: 'E1001', route: 'rnrLiveFeed' })
  await expect.element(tile('My rewards')).toBeVisible()
  // Set only once the tiles stand, so it is their refresh that fails and not their first load.
  suite.trouble('GetDashboardConfiguration', { status: 500 })
  await tile('My rewards').click()
  await expect.element(button(/My reward wallet Balance: \d+/)).toBeVisible()
  await expect.element(cards().first()).toBeVisible()
  // Each card shown must name Priya Nair, who is the user here.
  expect(cards('Priya Nair').elements()).toEqual(cards().elements())

  await button(/^Safety First ×/).click()
  await expect.poll(() => cards('Team Player').elements()).toEqual([])
  await expect.element(cards('Safety First').first()).toBeVisible()
  await expect.element(tile('My rewards')).toHaveAttribute('aria-current', 'page')
  expect([...page.getByRole('alert').elements(), ...page.getByRole('alertdialog').elements()]).toEqual([])
})

test('the feed stays where it is when the tiles above it come late', async () => {
  let answer = () => {}
  await openApp({
    as: 'E1001',
    route: 'rnrLiveFeed',
    prepare(suite) {
      // Keeps the tiles away until the test calls answer, after the first card's place has been
      // measured.
      answer = suite.hold('GetDashboardConfiguration')
    },
  })
  const top = () => cards().first().element().getBoundingClientRect().top
  await expect.element(cards().first()).toBeVisible()
  expect(tile('My rewards').elements()).toEqual([])
  const before = top()
  answer()
  await expect.element(tile('My rewards')).toBeVisible()
  // A shift of 10 pixels up or down passes, one of 16 fails.
  expect(Math.abs(top() - before)).toBeLessThan(16)
})
