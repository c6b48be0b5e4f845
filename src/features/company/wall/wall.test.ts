/*
 * Walks through the wall in a real browser page against a simulated server whose posts, groups and
 * answers each test can change. Most tests open the wall as one employee, act through labels and
 * roles as a user would, and then check what is shown or what the server was asked. Answers can be
 * held back, altered or made to fail, which lets the tests fix the order in which things arrive.
 * Assertions that something is absent tend to follow a wait for something present, as an empty
 * page would satisfy them at once.
 */
import { expect, test, vi } from 'vitest'
import { page } from 'vitest/browser'
import { fakeDevice } from '#device/fake'
import { navigate } from '#frame/pages'
import { wallOf } from '#suite/company/wall/samples'
import { untilCalm } from '#tests/calm'
import { comeBack } from '#tests/comeBack'
import { scrollTo } from '#tests/scrollTo'
import { button, field, tab, told } from '#tests/taps'
import { dialog, fromMenu, narrowTo, openWall, postCard, startPost } from '#tests/wallWalks'

/**
 * The same request serves posts and events, so trouble or changes set on it can reach both; tests
 * that mean just one look at its IsEvent field.
 */
const list = 'socialWall/getSocialWallList'
/**
 * A function and not a list, so that each poll counts the posts that are on the page at that
 * moment.
 */
const articles = () => page.getByRole('article').elements()

test('pages on to the last post, which comes alone, and shows none twice', async () => {
  const { suite } = await openWall('E1001')
  await expect.element(postCard('canteen garden')).toHaveTextContent('Organisation.')
  // What is passed before it was drawn is drawn on the way back.
  await expect.poll(articles).toHaveLength(10)
  await scrollTo(postCard('its very first post'))
  // Waits for the main area without a status element inside, that is, until the list no longer
  // shows that it is loading.
  await scrollTo(page.getByRole('main').filter({ hasNot: page.getByRole('status') }))
  // All 31 posts are there once: a post repeated by overlapping pages would push the count above
  // that.
  await expect.poll(articles).toHaveLength(31)
  // The request names the post it continues from. The query carries its flag as text, hence
  // 'false' in quotes.
  expect(suite.last(list)).toMatchObject({ PostID: '70', IsEvent: 'false', PostType: 'all' })
})

test('the way back to the wall leaves out no post where others have come meanwhile', async () => {
  const { suite } = await openWall('E1001')
  await scrollTo(postCard('its very first post'))
  navigate('changePassword')
  // The wall must be gone before the posts change, otherwise the new ones could reach it by an
  // ordinary reload.
  await expect.poll(articles).toEqual([])
  const { posts } = wallOf(suite.company('DEMO'))
  const garden = posts.find(({ content }) => content?.includes('canteen garden'))!
  // Three copies with new ids and texts are added while the wall is away.
  for (const id of [301, 302, 303]) posts.push({ ...garden, id, content: `News ${id}` })
  history.back()
  await expect.element(postCard('its very first post')).toBeInTheDocument()
  await untilCalm(suite)
  await scrollTo(postCard('News 303'))
  // 31 posts from before and 3 new ones make 34. A smaller number would mean that joining the
  // fresh page to the rows held had left a gap.
  await expect.poll(articles).toHaveLength(34)
})

test('category, group and author filter together, on every page; one’s own posts need no author', async () => {
  const { suite } = await openWall('E1001', {
    prepare(suite) {
      const { posts } = wallOf(suite.company('DEMO'))
      const own = posts.find(({ content }) => content?.includes('score book'))!
      // Eleven copies with the ids 299 down to 289 give more posts than fit on the first page of
      // ten, so the filters must hold on the next page as well.
      for (let n = 1; n <= 11; n++) posts.push({ ...own, id: 300 - n, content: `Match report ${n}.` })
    },
  })
  await narrowTo({ Category: 'Sports', Group: 'Cricket club' })
  // Looks inside the strip alone, since the same name also stands on posts and on the button that
  // removes the author.
  const activeUser = (name: string) =>
    button(name, page.getByRole('region', { name: 'Most active users' })).click()
  await activeUser('Priya Nair')
  await scrollTo(postCard('score book'))
  // The original and its eleven copies make 12, so posts of other groups, categories or authors
  // have not slipped in.
  expect(articles()).toHaveLength(12)
  // PostMaxDate is filled when a page continues from an earlier post, which shows that the filter
  // went along with a later page and not just the first.
  expect(suite.last(list)).toMatchObject({
    CategoryId: '4',
    GroupID: '2',
    UserEmpCode: 'E1001',
    PostType: 'all',
    PostMaxDate: expect.stringMatching(/^2026/),
  })

  await activeUser('Rahul Desai')
  await expect.element(button('Rahul Desai Remove')).toBeVisible()
  // Changing to one's own posts takes the author off; the report that appears was written by the
  // user, not by the author chosen before.
  await tab(/^My posts/).click()
  await expect.element(postCard('Match report 1.')).toBeVisible()
  await activeUser('Rahul Desai')
  // Choosing an author leaves one's own list, which could hold nothing by somebody else, and goes
  // back to all posts.
  await expect.element(tab('All')).toHaveAttribute('aria-selected', 'true')
  await tab(/^My posts/).click()

  await fromMenu(postCard('Match report 1.'), 'Delete')
  await button('Delete', dialog('Delete this post?')).click()
  await expect.element(postCard('six wickets')).toBeVisible()
  await expect.element(tab(/^My posts/)).toHaveTextContent('14')
  // Two filters were set at the start. After the deletion the category is gone and the group
  // remains, so the button counts one.
  await expect.element(button('Filters: 1')).toBeVisible()
})

test('a tap plays a video, and gives it its controls', async () => {
  await openWall('E1002')
  const post = postCard('A short greeting')
  await expect.element(post).toBeInTheDocument()
  const video = post.element().querySelector('video')!
  // The spy goes on this very element before the tap, and still lets the real method run.
  const play = vi.spyOn(video, 'play')
  await button('Play video', post).click()
  // Focus moves to the video, so that the keyboard reaches its controls at once.
  await expect.poll(() => document.activeElement).toBe(video)
  expect(video.controls).toBe(true)
  expect(play).toHaveBeenCalledOnce()
})

test('each comment that one writes shows at once, also below many others', async () => {
  await openWall('E1002', {
    prepare(suite) {
      const { posts } = wallOf(suite.company('DEMO'))
      const [comment] = posts.flatMap(({ comments }) => comments)
      // One comment repeated 60 times gives each post a list longer than the dialog, so a new
      // comment would land out of sight unless it is scrolled to.
      for (const post of posts) post.comments = Array(60).fill(comment)
    },
  })
  await button('60 comments', postCard('canteen garden')).click()
  const detail = dialog('Post')
  // Looks the last row up anew on each call, because sending a comment changes which one is last.
  const last = () => [...detail.element().querySelectorAll<HTMLElement>('.long-list .item')].at(-1)!
  for (const text of ['The first of mine', 'The second of mine']) {
    await detail.getByLabelText('Write a comment').fill(text)
    await button('Send', detail).click()
    await expect.poll(() => last().textContent).toContain(text)
    // A ratio of 1 asks for the whole comment to be in view, not just its edge. The second round
    // shows that this also works after the first.
    await expect.element(last()).toBeInViewport({ ratio: 1 })
  }
})

test('a reader zooms, likes, bookmarks, comments, downloads and reports', async () => {
  const { suite } = await openWall('E1002', {
    prepare(suite) {
      // With a limit of one, the single report made further down is enough to take the post off
      // the wall.
      wallOf(suite.company('DEMO')).config.spamLength = '1'
    },
  })
  const garden = postCard('canteen garden')
  await button('Zoom in', garden).first().click()
  await expect.element(button('Zoom out', garden)).toBeVisible()
  const picture = garden.getByAltText('Picture 1').element()
  const slide = picture.closest('.wall-slide')!
  // Polled because the width may still be growing; the zoomed picture has to be more than twice as
  // wide as its frame.
  await expect.poll(() => picture.clientWidth).toBeGreaterThan(2 * slide.clientWidth)

  const rules = postCard('revised safety rules')
  const like = button(/^Like/, rules)
  await expect.element(like).toBeVisible()
  const heart = like.element() as HTMLElement
  // Holding the answer keeps the first like under way while the second tap comes.
  const release = suite.hold('socialWall/likePost')
  // The element is clicked directly, twice in a row, without the waiting that the test's own
  // clicks do in between.
  heart.click()
  heart.click()
  release()
  await button('5 likes', rules).click()
  await expect.element(dialog('Liked by')).toHaveTextContent('Rahul Desai')
  // Two taps, one request: the second neither sent another like nor took the first one back.
  expect(suite.asked('socialWall/likePost')).toHaveLength(1)
  await button('Close', dialog('Liked by')).click()
  await button(/^Bookmark/, rules).click()
  // On the card the address is plain text; it becomes a link in the opened post, where the next
  // step taps it.
  expect(rules.getByRole('link').elements()).toEqual([])

  await button('Comment', rules).click()
  const detail = dialog('Post')
  await detail.getByRole('link', { name: 'https://example.com/safety?part=2' }).click()
  expect(fakeDevice.opened).toEqual(['https://example.com/safety?part=2'])
  // Spaces alone count as no comment, and the message appears instead of a sent comment.
  await detail.getByLabelText('Write a comment').fill('   ')
  await button('Send', detail).click()
  await expect.element(detail.getByText('Please write a comment.')).toBeVisible()
  // The angle brackets must come back as typed and not be taken for markup.
  await detail.getByLabelText('Write a comment').fill('Read <and> understood')
  await button('Send', detail).click()
  await expect
    .element(detail.getByRole('region', { name: 'Comments' }))
    .toHaveTextContent('Read <and> understood')
  await button('Safety rules.v2.pdf, Download', detail).click()
  await button('Close', dialog('File downloaded successfully')).click()
  expect(fakeDevice.saved).toMatchObject([{ name: 'Safety rules.v2.pdf', file: { type: 'application/pdf' } }])
  await button('Close', detail).click()
  await expect.element(button('1 comment', rules)).toBeVisible()

  await fromMenu(garden, 'Report as spam')
  await button('Report').click()
  await expect.element(garden).toHaveTextContent('Reported')
  await tab('Bookmarks').click()
  // The rules post was bookmarked above, and it is the one post in the list.
  await expect.poll(articles).toHaveLength(1)
  await expect.element(rules).toBeVisible()
  await tab('All').click()
  // Waits for another post first: right after the change of tab the reported one would be missing
  // simply because nothing is drawn yet.
  await expect.element(postCard('tool racks')).toBeInTheDocument()
  expect(garden.elements()).toEqual([])

  // The same simulated server is passed on, so the report made by the first user is still there
  // when its author looks at the post.
  await openWall('H1001', { suite })
  await tab(/^My posts/).click()
  await expect.element(garden).toHaveTextContent('Rejected')
})

test('a post is shown as it was typed, with its addresses as links', async () => {
  // Puts brackets, a line break, a tab, a mail address, a web address and markup with a script
  // into one text, each of which could be lost or changed on the way to the page.
  const content =
    'Lift <out of order> until 5 pm.\nWrite to Priya <priya.nair@demo.example> or see\twww.a.example, <img src=x onerror="window.hacked=1">'
  await openWall('E1001', {
    prepare: suite => Object.assign(wallOf(suite.company('DEMO')).posts[0]!, { content, media: [] }),
  })
  // White space is removed on both sides, as the layout may add or fold some; all other characters
  // have to match in order.
  const typed = content.replace(/\s/g, '')
  const shown = (post: Element) => post.querySelector('.wall-text')!.textContent.replace(/\s/g, '')
  const post = postCard('Lift <out of order>')
  await expect.element(post).toBeVisible()
  expect(shown(post.element())).toBe(typed)
  await button('1 comment', post).click()
  await expect.element(dialog('Post').getByRole('link', { name: 'priya.nair@demo.example' })).toBeVisible()
  await expect.element(dialog('Post').getByRole('link', { name: 'www.a.example' })).toBeVisible()
  expect(shown(dialog('Post').element())).toBe(typed)
  // The markup was shown as text: no picture element came of it, and the script inside it did not
  // run.
  expect(document.querySelector('.wall-text img')).toBeNull()
  expect('hacked' in window).toBe(false)
})

test('a refused delete keeps the post, and a deleted event leaves the strip', async () => {
  const refusal = 'User details not found.'
  // The timer's id is a number above zero, so the condition is true and the first deletion gets
  // the 504. The timer then sets the refusal, which a following request meets. The suite is read
  // when this runs, after it has been assigned below.
  const refuse = () => !!setTimeout(() => suite.trouble('socialWall/deletePost', { refuse: refusal }))
  const { suite } = await openWall('H1001')
  suite.trouble('socialWall/deletePost', { status: 504, when: refuse })
  await fromMenu(postCard('tool racks'), 'Delete')
  await button('Delete', dialog('Delete this post?')).click()
  // The reason the server gave reaches the user, and the post is still on the wall behind it.
  await told(refusal)
  await expect.element(postCard('tool racks')).toBeVisible()

  await button(/^Blood donation camp/).click()
  await fromMenu(dialog('Event'), 'Delete')
  suite.trouble('socialWall/deletePost', { isLost: true })
  await button('Delete', dialog('Delete this event?')).click()
  await expect.element(page.getByText('Blood donation camp')).not.toBeInTheDocument()
  // The other event is still in the strip, so the deleted one did not vanish along with the whole
  // strip.
  await expect.element(button(/^Family day/)).toBeVisible()
})

test('an event that was moved or deleted since the wall was read opens with its new day, or not at all', async () => {
  const { suite } = await openWall('E1001')
  const familyDay = button(/^Family day/)
  await expect.element(familyDay).toBeVisible()
  const { posts } = wallOf(suite.company('DEMO'))
  const post = posts.find(({ event }) => event?.name === 'Family day')!
  // The day changes on the server after the strip was drawn, so the dialog can show it only if the
  // tap reads the events again.
  post.event!.day = '2027-03-28'
  await familyDay.click()
  await expect.element(dialog('Event')).toHaveTextContent(/28 Mar/)
  await button('Close', dialog('Event')).click()

  // With the reading failing, the event still opens from what was read before, including the day
  // from the previous tap.
  suite.trouble('socialWall/getSocialWallList', { status: 500 })
  await familyDay.click()
  await expect.element(dialog('Event')).toHaveTextContent(/28 Mar/)
  await button('Close', dialog('Event')).click()

  // Now the event is really gone: the tap tells so, and the same reading takes its button out of
  // the strip.
  posts.splice(posts.indexOf(post), 1)
  await familyDay.click()
  await told('This event is no longer on the wall.')
  await expect.element(familyDay).not.toBeInTheDocument()
})

test('a group of mine opens the wall for that group, and what is written there is for its members', async () => {
  const { suite } = await openWall('E1001', {
    prepare(suite) {
      const { posts, groups } = wallOf(suite.company('DEMO'))
      const event = posts.find(({ event }) => event?.name === 'Family day')!
      const group = groups.find(({ name }) => name === 'Cricket club')
      // A copy of the public event, given to the group under another name, so that the strip of
      // the group's wall can be told from that of the whole wall.
      posts.push({ ...event, id: 301, group, event: { ...event.event!, name: 'Friendly match' } })
    },
  })
  await expect.element(button(/^Family day/)).toBeInTheDocument()
  const groups = page.getByRole('link', { name: 'My groups' })
  // The tab is chosen before leaving, so that coming back can show whether the choice was kept.
  await tab('Bookmarks').click()
  await groups.click()
  await expect.element(page.getByRole('link', { name: /^Cricket club/ })).toBeVisible()
  history.back()
  await expect.element(tab('Bookmarks')).toHaveAttribute('aria-selected', 'true')
  await groups.click()
  await page.getByRole('link', { name: /^Cricket club/ }).click()
  await expect.element(postCard('six wickets')).toBeVisible()
  await expect.element(button('Filters: 1')).toBeVisible()
  await expect.element(button(/^Friendly match/)).toBeVisible()
  // Checked after the group's own post and event are visible; public ones that are missing now
  // were left out and are not merely late.
  for (const others of [postCard('canteen garden'), button(/^Family day/)])
    expect(others.elements()).toEqual([])
  // The second round starts from the wall as the first post left it: the heading and the preset
  // reader must still be the group's.
  for (const text of ['A party for Rahul', 'Not a word to him']) {
    await expect.element(page.getByRole('heading', { name: 'Cricket club' })).toBeVisible()
    const editor = await startPost(text)
    await expect.element(field('Who can read it', editor)).toHaveValue('Cricket club')
    await button('Post', editor).click()
    await expect.element(postCard(text)).toHaveTextContent('Cricket club')
    expect(suite.last('socialWall/createPost')).toMatchObject({ GroupID: '2' })
  }
  const editor = await startPost('Tea for all')
  await field('Who can read it', editor).click()
  await page.getByRole('option', { name: 'The whole organisation' }).click()
  await button('Post', editor).click()
  await expect.element(postCard('Tea for all')).toHaveTextContent('Organisation.')
  // A post for everybody goes out with the group '0'. It then shows although the wall stood on a
  // group, as a post added for others clears the group.
  expect(suite.last('socialWall/createPost')).toMatchObject({ GroupID: '0' })
})

test('the bank has no most active users, and a part that fails leaves the posts', async () => {
  const { suite } = await openWall('E1001', {
    company: 'AMBRA',
    // The categories fail at first, so the posts must appear without them and the filter has to
    // offer another try.
    prepare: suite => suite.trouble('socialWall/getCategoryList', { status: 500 }),
  })
  await expect.element(postCard('canteen garden')).toBeVisible()
  await button('Filters').click()
  await button('Retry').click()
  await page.getByLabelText('Category').selectOptions('Sports')
  await button('Show posts').click()
  // Not even asked for: leaving the strip out is decided before any request.
  expect(suite.asked('socialWall/mostActiveUser')).toEqual([])
  for (const absent of [tab('Approvals'), button('Groups'), page.getByText('Most active users')])
    expect(absent.elements()).toEqual([])
})

test('what comes late leaves the posts in their place', async () => {
  let answers: (() => void)[] = []
  const { suite } = await openWall('E1001', {
    prepare(suite) {
      const keys = ['mostActiveUser', 'getGroupList']
      // Holding an answer gives back the function that releases it, so the test decides when the
      // late parts arrive.
      answers = keys.map(key => suite.hold(`socialWall/${key}`))
    },
  })
  const early = [
    button(/^Family day/),
    postCard('canteen garden'),
    page.getByRole('group', { name: 'Home screens' }),
  ]
  // These have to be there while both answers are still held, which proves that they do not wait
  // for them.
  for (const one of early) await expect.element(one).toBeInTheDocument()
  const top = () => postCard('canteen garden').element().getBoundingClientRect().top
  const before = top()
  // Makes sure the tile is not there yet; otherwise the comparison of positions would measure
  // nothing.
  expect(button('Rahul Desai').elements()).toEqual([])
  for (const answer of answers) answer()
  await expect.element(button('Rahul Desai')).toBeInTheDocument()
  // Less than 4 pixels either way is allowed for rounding and small differences in height.
  expect(Math.abs(top() - before)).toBeLessThan(4)

  // The same idea for the opened post: it can be used before its comments are there, and their
  // arrival changes its height by less than 30 pixels.
  const tellComments = suite.hold('socialWall/getComment')
  await button('1 comment', postCard('canteen garden')).click()
  await expect.element(dialog('Post').getByLabelText('Write a comment')).toBeVisible()
  const height = () => dialog('Post').element().clientHeight
  const first = height()
  expect(dialog('Post').getByText('Lovely', { exact: false }).elements()).toEqual([])
  tellComments()
  await expect.element(dialog('Post').getByText('Lovely', { exact: false })).toBeVisible()
  expect(Math.abs(height() - first)).toBeLessThan(30)
})

test('who liked a post is told where their number is not', async () => {
  await openWall('E1002', {
    prepare: suite =>
      suite.alter(list, (posts: object[]) => posts.map(post => ({ ...post, likeCount: undefined }))),
  })
  const rules = postCard('revised safety rules')
  // The pattern shuts out names that begin with "Liked", so that it finds the button that likes
  // and not the one that lists who did.
  await button(/^Like(?!d)/, rules).click()
  await button('Liked by', rules).click()
  await expect.element(dialog('Liked by')).toHaveTextContent('Rahul Desai')
})

test('of many who like a post all are named soon, and the last one has a photo, too', async () => {
  await openWall('E1002', {
    prepare: suite =>
      suite.alter('socialWall/getLikeList', ([person]: object[]) =>
        Array.from({ length: 600 }, (_, index) => ({ ...person, employeeName: `Reader ${index + 1}` })),
      ),
  })
  await button('4 likes', postCard('revised safety rules')).click()
  const people = dialog('Liked by')
  const photos = () => [...people.element().querySelectorAll('img')]
  await expect.poll(() => photos().length).toBe(600)
  await expect.element(people).toHaveTextContent('Reader 600')
  // The last photo is scrolled into view first, since it may not load while it is far out of
  // sight.
  photos().at(-1)!.closest('.item')!.scrollIntoView()
  // A natural width above zero means that the picture has really been loaded, and not just that
  // its element exists.
  await expect.poll(() => photos().at(-1)!.naturalWidth).toBeGreaterThan(0)
})

test('a like that is given while the wall is asked anew stays', async () => {
  const { suite } = await openWall('E1002')
  const rules = postCard('revised safety rules')
  await expect.element(button('4 likes', rules)).toBeVisible()
  // Only the reading of posts is held; the one of events, which uses the same address, goes
  // through.
  const release = suite.hold(list, { when: ({ query }) => query.IsEvent === 'false' })
  await comeBack(suite)
  await button(/^Like/, rules).click()
  await expect.element(button('5 likes', rules)).toBeVisible()
  release()
  await untilCalm(suite)
  // The held answer arrives after the like. The count must still be 5 and not fall back to the 4
  // from before.
  await expect.element(button('5 likes', rules)).toBeVisible()
})

test('a wall without posts still says so when the user comes back', async () => {
  // Both posts and events come back empty, as they share this request.
  const { suite } = await openWall('E1001', { prepare: suite => suite.alter(list, () => []) })
  await expect.element(page.getByText('No posts here')).toBeVisible()
  // Coming back reads the first page again; an empty one must leave the message standing and not
  // an endless loading state.
  await comeBack(suite)
  await expect.element(page.getByText('No posts here')).toBeVisible()
})

test('a comment that comes while the others are read leaves the wall behind them in its place', async () => {
  const { suite } = await openWall('E1001')
  const garden = postCard('canteen garden')
  await expect.element(garden).toBeVisible()
  garden.element().scrollIntoView()
  await button('1 comment', garden).click()
  await expect.element(dialog('Post')).toHaveTextContent(/Lovely/)
  const before = scrollY
  // A wall at the very top could not show a jump, and the comparison at the end would pass for no
  // reason.
  expect(before).toBeGreaterThan(0)
  // From here on the server adds one comment to those it had, as if somebody had written it while
  // the dialog was open.
  suite.alter('socialWall/getComment', rows => [...rows, { ...rows[0], comment: 'See you there!' }])
  await comeBack(suite)
  await expect.element(dialog('Post')).toHaveTextContent(/See you there!/)
  // Compared only after the new comment is visible, because a jump would come with its drawing.
  expect(scrollY).toBe(before)
})
