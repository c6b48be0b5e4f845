/*
 * Runs in a real browser and checks how data already on the screen is asked for again: when the
 * user comes back, when the network returns or when the day changes. Most tests open `Desk`, whose
 * loaders read the variables below as if they were the server. A test changes those, calls
 * `comeBack` to move the clock and signal the return, lets `answered` wait for the result, then
 * compares text, scroll position or the number of requests. Two tests call `merged` directly, and
 * the last one goes through the whole app.
 */
import { expect, onTestFinished, test, vi } from 'vitest'
import { page } from 'vitest/browser'
import { lookAgain } from '#base/lookAgain'
import { pause } from '#base/scope'
import { alert } from '#frame/popups'
import { html, View } from '#frame/view'
import { RequestError } from '#server/errors'
import type { Suite } from '#suite/suite'
import { withoutAnchoring } from '#tests/anchoring'
import { untilCalm } from '#tests/calm'
import { openApp } from '#tests/openApp'
import { showView } from '#tests/showView'
import { field as box, button, sees, told } from '#tests/taps'
import { dayName } from './dayName'
import { field } from './field'
import { Form } from './form'
import { amount } from './money'
import { Paged } from './paged'
import { merged } from './renewal'
import { Selection } from './selection'
import { Fetched } from './states'

let suite: Suite
/**
 * The loaders read these variables when they are called, so assigning a new value changes the next
 * answer but not what is already drawn. `open` sets `balance` and `requests` back; `comments`
 * keeps its value from test to test.
 */
let balance = 5
let requests = ['Leave', 'Claim']
let comments = 1
const getFurther = vi.fn(async (): Promise<string[]> => [])
/**
 * A mock, so that tests can count the requests and hold back or fail a single answer.
 */
const getBalance = vi.fn(async () => balance)

class Desk extends View {
  form = new Form(this, { reason: '' }, () => ({}))
  ticked = new Selection<string>(this, request => request)
  balance = new Fetched(this, getBalance)
  /**
   * Index 0 gives the first page from `requests`, a later index goes to `getFurther`. Lists of 90
   * rows stay within one page of 100; the test about a further page needs exactly 100 to fill it.
   */
  requests = new Paged(this, async index => (index ? getFurther() : requests), { size: 100 })
  comments = new Fetched(this, async () => `${comments} comments`, { isAddedTo: true })

  override render() {
    return html`<main class="app-main">
      ${this.balance.show(balance => html`<p>${balance} days, ${dayName('2026-12-26')}</p>`)}
      ${field({ label: 'Reason', ...this.form.bind('reason') })} ${this.comments.value}
      ${this.requests.show(
        request =>
          html`<div>${this.ticked.box(request, request)}${request}<button>Open ${request}</button></div>`,
        {
          keyOf: request => request,
          empty: { title: 'None' },
        },
      )}
    </main>`
  }
}

async function open(now?: string) {
  balance = 5
  requests = ['Leave', 'Claim']
  const app = await showView(Desk, { as: 'E1001', route: 'changePassword', now })
  suite = app.suite
  // Both first answers must be drawn before the counter is cleared, or a late first request would
  // be counted as a renewal.
  await sees('5 days')
  await sees('Claim')
  getBalance.mockClear()
  onTestFinished(() => void vi.useRealTimers())
  // Only `Date` is faked, so real timers still run and the waits and polls work. The clock then
  // stands still until `setSystemTime` moves it.
  vi.useFakeTimers({ toFake: ['Date'], now: Date.now() })
  return app
}

/**
 * Moves the clock on and signals that the page's visibility has changed. With the default, that is
 * 3 × 60,000 = 180,000 ms. A hidden page is not waited for, since no word would come and the test
 * would hang.
 */
async function comeBack(minutes = 3) {
  // Listens before the event is sent, so that word which comes at once is not missed.
  const isTold = new Promise(resolve => lookAgain.listen(resolve))
  vi.setSystemTime(Date.now() + minutes * 60_000)
  document.dispatchEvent(new Event('visibilitychange'))
  // The server is asked first whether the session is still open.
  if (!document.hidden) await isTold
}

/** Whatever was asked for has come by now, and is drawn. */
async function answered() {
  // Gives requests time to start; a suite that has not been asked yet could already look calm.
  await pause(200)
  await untilCalm(suite)
}

test('what is on show is asked for anew where it stands, once the user is back after minutes', async () => {
  const { view } = await open()
  const opener = button('Open Claim').element() as HTMLElement
  opener.focus()
  const loading = vi.fn()
  // Watches every change to the tree, because a loading placeholder that came and went would
  // escape a check at the end.
  new MutationObserver(() => view.querySelector('.coming, .placeholder-glow') && loading()).observe(view, {
    childList: true,
    subtree: true,
  })
  balance = 4
  requests = ['Travel', 'Leave', 'Claim']
  // 0.1 minutes are 6 seconds, too short an absence for a new request.
  await comeBack(0.1)
  await answered()
  expect(getBalance).not.toHaveBeenCalled()
  await comeBack()
  await sees('4 days')
  await sees('Travel')
  // Focus stays only if the row's button is still the same element; a row drawn anew would have
  // lost it.
  expect(document.activeElement).toBe(opener)
  expect(loading).not.toHaveBeenCalled()
  expect(getBalance).toHaveBeenCalledTimes(1)
})

test.each([30, 80])('what comes above request %i in a list does not move it', async number => {
  const { view } = await open()
  withoutAnchoring()
  requests = Array.from({ length: 90 }, (_, index) => `Request ${index}`)
  await comeBack()
  const name = `Open Request ${number}`
  await expect.element(button(name)).toBeInTheDocument()
  await expect.poll(() => view.matches('.is-settling')).toBe(false)
  const read = button(name).element()
  read.scrollIntoView({ block: 'center' })
  await answered()
  const { top } = read.getBoundingClientRect()
  // Adds one row at the very top and one close above the row that is read. For 30, 'Newer' goes in
  // at index 27, before Request 27, and the row that is read moves from index 30 to 32.
  requests = ['Newest', ...requests.toSpliced(number - 3, 0, 'Newer')]
  await comeBack()
  await expect.element(button('Open Newest')).toBeInTheDocument()
  await answered()
  expect(button(name).element()).toBe(read)
  // With 0 digits the tolerance is half a pixel.
  expect(read.getBoundingClientRect().top).toBeCloseTo(top, 0)
})

test.each(['auto', 'none'])(
  'a row that goes moves none below it, with the browser’s anchoring on %s',
  async anchoring => {
    const { view } = await open()
    if (anchoring === 'none') withoutAnchoring()
    requests = Array.from({ length: 90 }, (_, index) => `Request ${index}`)
    await comeBack()
    for (const number of [35, 36, 37]) {
      const read = button(`Open Request ${number}`)
      await expect.element(read).toBeInTheDocument()
      // Until then no row is found under a finger, and only the browser can hold them.
      if (anchoring === 'none') await expect.poll(() => view.matches('.is-settling')).toBe(false)
      read.element().scrollIntoView({ block: 'center' })
      await answered()
      const { top } = read.element().getBoundingClientRect()
      // Takes the sixth row each time: Request 5, then 6, then 7, all above the rows that are
      // read.
      const [gone] = requests.splice(5, 1)
      // The loader hands out this very array, so a copy makes the next answer a different object
      // from the last.
      requests = [...requests]
      await comeBack()
      await expect.element(button(`Open ${gone}`)).not.toBeInTheDocument()
      await answered()
      // With -1 digits the tolerance is 5 pixels, wider than in the other tests.
      expect(read.element().getBoundingClientRect().top).toBeCloseTo(top, -1)
    }
  },
)

test('what grows above the cards that are read does not move them, with the space between two at the middle', async () => {
  let height = 100
  class Cards extends View {
    cards = new Fetched(this, async () => [height, ...Array(19).fill(100)])
    override render() {
      return html`<main class="app-main stack">
        ${this.cards.value?.map(height => html`<div class="card" style="height: ${height}px"></div>`)}
      </main>`
    }
  }
  const { view } = await showView(Cards, { as: 'E1001', route: 'changePassword' })
  await expect.poll(() => view.querySelectorAll('.card').length).toBe(20)
  const read = view.querySelectorAll('.card')[10]!
  // Puts the middle of the screen 2 pixels below the card, in the gap. With a bottom edge at 1200
  // and a height of 800 it scrolls by 802, and the edge comes to 398, just above the middle at
  // 400.
  scrollBy(0, read.getBoundingClientRect().bottom + 2 - innerHeight / 2)
  await answered()
  const { top } = read.getBoundingClientRect()
  height = 200
  await view.cards.renew()
  await answered()
  // Makes sure that the first card has really grown; otherwise an unmoved card would prove
  // nothing.
  expect(view.querySelector<HTMLElement>('.card')!.offsetHeight).toBe(200)
  expect(read.getBoundingClientRect().top).toBeCloseTo(top, 0)
})

test('a row that is taller than the screen stays where it is read when one above it goes', async () => {
  let posts = Array.from({ length: 30 }, (_, id) => ({ id }))
  class Wall extends View {
    posts = new Paged(this, async () => posts, { size: 100 })
    override render() {
      const post = ({ id }: { id: number }) =>
        html`<article class="card" style="height: 1200px"><h2>Post ${id}</h2></article>`
      return html`<main class="app-main">
        ${this.posts.show(post, { keyOf: ({ id }) => id, className: 'stack', empty: { title: 'None' } })}
      </main>`
    }
  }
  const { view } = await showView(Wall, { as: 'E1001', route: 'changePassword' })
  withoutAnchoring()
  const read = page.getByText('Post 15', { exact: true })
  await expect.element(read).toBeInTheDocument()
  // The first time it stands where its place was estimated.
  for (let times = 0; times < 2; times++) {
    read.element().scrollIntoView()
    // Scrolls 200 pixels into the post, so that its top edge lies above the screen while it is
    // read.
    scrollBy(0, 200)
    await answered()
  }
  const { top } = read.element().getBoundingClientRect()
  posts = posts.toSpliced(3, 1)
  await view.posts.renew()
  await answered()
  expect(read.element().getBoundingClientRect().top).toBeCloseTo(top, 0)
})

test('what has changed while a further page was on its way shows once that has come', async () => {
  await open()
  requests = Array.from({ length: 100 }, (_, index) => `Request ${index}`)
  // Filled in by the promise below, so that the test decides when the answer comes.
  let answer = (_: string[]) => {}
  getFurther.mockReturnValueOnce(new Promise(resolve => (answer = resolve)))
  await comeBack()
  await sees('Request 0')
  await expect.element(button('Open Request 99')).toBeInTheDocument()
  button('Open Request 99').element().scrollIntoView()
  await expect.poll(() => getFurther.mock.calls.length).toBe(1)
  // Still 100 rows: the new one pushes Request 99 off the first page while the second is on its
  // way.
  requests = ['Newest', ...requests.slice(0, 99)]
  await comeBack()
  await answered()
  answer(['Request 100'])
  await expect.element(button('Open Newest')).toBeInTheDocument()
})

test('an answer that was on its way while the user was gone is asked for once more', async () => {
  const { view } = await open()
  let answer = (_: number) => {}
  getBalance.mockReturnValueOnce(new Promise(resolve => (answer = resolve)))
  view.balance.load()
  balance = 4
  await comeBack()
  await answered()
  // No second request goes out while the first is still open.
  expect(getBalance).toHaveBeenCalledTimes(1)
  // This answer dates from before the change, so it must be followed by another request, which
  // gives 4.
  answer(5)
  await sees('4 days')
  expect(getBalance).toHaveBeenCalledTimes(2)
})

test('without an answer all stays as it was, and is asked for again', async () => {
  await open()
  getBalance.mockRejectedValueOnce(new RequestError('', 500))
  await comeBack()
  await answered()
  await sees('5 days')
  balance = 3
  // No time passes here, yet it is asked again, because the last attempt failed.
  await comeBack(0)
  await sees('3 days')
})

test('nothing is asked while the app is hidden, and nothing changes under what the user is at work on', async () => {
  const { view } = await open()
  // Runs one round: `begin` puts something in the way, a return must then ask for nothing, and
  // after `end` the new balance must show. Each round lowers the balance by one, from 5 down to 1,
  // so text left from an earlier round cannot pass.
  const staysAfter = async (begin: () => unknown, end: () => unknown) => {
    await begin()
    balance--
    await comeBack()
    await answered()
    expect(getBalance).not.toHaveBeenCalled()
    await end()
    lookAgain.tell(false)
    await sees(`${balance} days`)
    getBalance.mockClear()
  }
  // An own property covers the browser's getter; it has to be configurable so that the second call
  // can define it again.
  const hide = (hidden: boolean) =>
    Object.defineProperty(document, 'hidden', { configurable: true, value: hidden })
  await staysAfter(
    () => hide(true),
    () => hide(false),
  )
  await staysAfter(
    () => box('Reason').fill('Wedding'),
    () => view.form.reset(),
  )
  await staysAfter(
    () => page.getByRole('checkbox', { name: 'Leave' }).click(),
    () => view.ticked.choose([]),
  )
  // The alert is not awaited, since it is answered only in the second step.
  await staysAfter(
    () => void alert({ title: 'Read this' }),
    () => told('Read this'),
  )
})

test('a late answer changes nothing under what the user has begun meanwhile', async () => {
  const { view } = await open()
  const begin = {
    typing: () => box('Reason').fill('Wedding'),
    ticking: () => page.getByRole('checkbox', { name: 'Leave' }).click(),
  }
  for (const start of Object.values(begin)) {
    let answer = (_: number) => {}
    getBalance.mockReturnValueOnce(new Promise(resolve => (answer = resolve)))
    await comeBack()
    // The request must be under way before the user begins, or it would not be a late answer.
    await expect.poll(() => getBalance.mock.calls.length).toBe(1)
    await start()
    // Zero differs from every other balance here, so '5 days' shows that this answer was left out.
    answer(0)
    await answered()
    await sees('5 days')
    // It is asked for again once they have done.
    view.form.reset()
    view.ticked.choose([])
    balance = 4
    await comeBack(0)
    await sees('4 days')
    // Brings the balance back to 5, where the next round of the loop starts.
    balance = 5
    await comeBack()
    await sees('5 days')
    getBalance.mockClear()
  }
})

test('what the form adds to is asked for anew whatever that holds', async () => {
  const { view } = await open()
  await box('Reason').fill('Wedding')
  comments++
  await comeBack()
  await sees('2 comments')
  expect(view.form.values.reason).toBe('Wedding')
})

test('what was sent as the network broke off shows once that is back', async () => {
  const { online } = await open()
  online(false)
  lookAgain.tell(true)
  await answered()
  balance = 4
  // The return of the network is enough here: no visibility event is sent and the clock does not
  // move.
  online(true)
  await sees('4 days')
})

test('a new day is told by every text, and asked about once', async () => {
  await open('2026-12-26T23:59:00+05:30')
  await sees('5 days, Today')
  // 61 seconds after 23:59:00 it is 00:00:01 on the next day, so the 26th turns from Today into
  // Yesterday without the user doing anything.
  vi.setSystemTime(Date.now() + 61_000)
  await expect.element(page.getByText('5 days, Yesterday')).toBeVisible()
  await answered()
  expect(getBalance).toHaveBeenCalledTimes(1)
})

test('a row whose amount and moment are the same stays, and with it what is unfolded there', () => {
  const row = (paid: string) => ({ paid: amount(paid), at: new Date(0) })
  const before = [row('1100.50'), row('20')]
  // Each call to `row` makes new objects, so only their content can match: 1100.50 and 1100.5 are
  // the same amount. With nothing changed, the very same array comes back.
  expect(merged(before, [row('1100.5'), row('20')])).toBe(before)
  // One changed row must not cost the other its identity.
  expect(merged(before, [row('1100.51'), row('20')])[1]).toBe(before[1])
})

test('thousands of rows that have all changed are not each compared with all others', () => {
  let read = 0
  const rows = (day: string) =>
    Array.from({ length: 1000 }, (_, number) => ({
      get id() {
        read++
        return number
      },
      day,
    }))
  merged(rows('Monday'), rows('Tuesday'))
  // Comparing each row with all others would read about 1000 × 1000 ids; the limit allows 2.5
  // reads for each of the 2000 rows.
  expect(read).toBeLessThan(5000)
})

test('what the user is told to look at stands beside their form as it is by now', async () => {
  const { suite } = await openApp({ as: 'E1001', route: 'vpf' })
  const proposed = page.getByLabelText('Proposed contribution (%)')
  await proposed.fill('14')
  // Refuses the details for as long as the test needs, so that they cannot be renewed until the
  // refusal is lifted below.
  suite.trouble('get_vpf_details', { refuse: 'Closed today.', times: 99 })
  suite.trouble('update_vpf', { isLost: true })
  await button('Update').click()
  await sees(/know yet whether it has arrived/)
  // Lifted before the message is answered, so that the request can be fetched once the user has
  // tapped Ok.
  suite.trouble('get_vpf_details', { times: 0 })
  await told(/check before/, 'Ok')
  await expect.element(page.getByRole('region', { name: 'Your request' })).toHaveTextContent('Proposed: 14 %')
  await expect.element(proposed).toHaveValue('14')
})
