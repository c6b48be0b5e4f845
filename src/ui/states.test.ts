/*
 * Browser tests of lists that load page by page, are refreshed in place and are returned to
 * through the history, and of what stands in place of a list when the reply carries a message.
 * Small views defined here feed the lists from data that the tests change between steps. The tests
 * of the way back share `leaveColleagues`, which scrolls far down, leaves and clears the recorded
 * questions, so that later counts start from there.
 */
import { expect, onTestFinished, test, vi } from 'vitest'
import { page } from 'vitest/browser'
import { pause } from '#base/scope'
import { navigate } from '#frame/pages'
import { html, View } from '#frame/view'
import { RequestError } from '#server/errors'
import { untilCalm } from '#tests/calm'
import { comeBack } from '#tests/comeBack'
import { openApp } from '#tests/openApp'
import { scrollTo } from '#tests/scrollTo'
import { showView } from '#tests/showView'
import { button } from '#tests/taps'
import { Below } from './below'
import { FollowingList } from './followingList'
import { Paged } from './paged'
import { Fetched } from './states'

class Requests extends View {
  /**
   * The 100 ms leave time for a refresh while the first answer is still on its way.
   */
  requests = new Paged(this, () => pause(100).then(() => ['Casual leave']))

  override render() {
    return html`<main>${this.requests.show(name => html`<p>${name}</p>`, { empty: { title: 'None' } })}</main>`
  }
}

class Long extends View {
  /**
   * The filter reads this at each call, so setting it changes what the next refresh brings. At 0
   * it hides Request 0, which leaves requests 1 to 29.
   */
  gone = 0
  requests = new Paged(
    this,
    async () => Array.from({ length: 30 }, (_, id) => ({ id })).filter(({ id }) => id !== this.gone),
    { size: 100 },
  )

  override render() {
    const row = ({ id }: { id: number }) => html`<button class="list-group-item">Request ${id}</button>`
    return html`<main>${this.requests.show(row, { empty: { title: 'None' } })}</main>`
  }
}

test('a long list that is refreshed before its first page has come still shows it', async () => {
  const { view } = await showView(Requests)
  // Not awaited, so that it overlaps with the first load.
  view.requests.refresh()
  await expect.element(page.getByText('Casual leave')).toBeVisible()
})

test('a refreshed list keeps the user’s place, the focus and the rows that stay', async () => {
  const { view } = await showView(Long, { as: 'E1001', route: 'holiday_list' })
  await expect.element(button('Request 23')).toBeInTheDocument()
  // The element itself rather than its locator: the later `toBe` then proves that the same node
  // was kept, not a new one with the same text.
  const focused = button('Request 23').element() as HTMLElement
  focused.scrollIntoView({ block: 'center' })
  focused.focus()
  const place = scrollY
  // Near the top a lost place would hardly differ from a kept one, and the check on the distance
  // would prove nothing.
  expect(place).toBeGreaterThan(300)
  // A screen reader may ask where things stand as soon as the focus leaves them.
  const measure = () => void document.documentElement.scrollHeight
  // Reading `scrollHeight` forces a layout in the middle of the redraw. `blur` doesn't bubble,
  // hence the capture.
  addEventListener('blur', measure, { capture: true })
  onTestFinished(() => removeEventListener('blur', measure, { capture: true }))
  // First the row above the focused one goes, then the focused one itself. The focus can only be
  // compared after the first, the place after both.
  for (const gone of [22, 23]) {
    view.gone = gone
    await view.requests.refresh()
    await view.updateComplete
    await expect.element(button(`Request ${gone}`)).not.toBeInTheDocument()
    if (gone === 22) expect(document.activeElement).toBe(focused)
    expect(Math.abs(scrollY - place)).toBeLessThan(100)
  }
})

const pageStands = (name: string) => expect.poll(() => document.body.id).toBe(`${name}_Body`)

/** Goes far down a list of a thousand, and on to another page. `goBack` returns to the list as it is by then. */
async function leaveColleagues() {
  const names = Array.from({ length: 1000 }, (_, index) => `Colleague ${index}`)
  // Pages count from 0 with ten rows each: page 40 holds rows 400 to 409. `names` is read at each
  // call, so a test that changes it changes later answers.
  const answer = (page: number) => ({
    data: names.slice(10 * page, 10 * page + 10).map(name => ({ name })),
    totalCount: names.length,
  })
  const ask = vi.fn(async (page: number) => answer(page))
  const getYear = vi.fn(async () => 2026)
  class Colleagues extends View {
    below = new Below(this)
    year = new Fetched(this, getYear)
    /**
     * The year is the question that the list goes by. `ask` ignores it and answers alike for any
     * year, so a test tells a new question by the calls, not by the rows.
     */
    colleagues = new FollowingList(
      this,
      () => this.year.value,
      (_, page) => ask(page),
    )
    override render() {
      const row = this.below.rows(
        2,
        '3.75rem',
        ({ name }: { name: string }) => html`<button class="list-group-item">${name}</button>`,
      )
      return html`<main>${this.colleagues.show(row, { empty: { title: 'None' } })}</main>`
    }
  }
  const { suite } = await showView(Colleagues, { as: 'E1001', route: 'holiday_list' })
  await expect.element(button('Colleague 9')).toBeInTheDocument()
  const reached = await scrollTo(button('Colleague 400'))
  // What is drawn above it meanwhile moves it.
  for (const _ of Array(2)) {
    reached.element().scrollIntoView({ block: 'center' })
    await untilCalm(suite)
  }
  const place = scrollY
  navigate('changePassword')
  await pageStands('changePassword')
  // Forgets the recorded calls but keeps the implementation, so `ask` still answers.
  ask.mockClear()
  const goBack = async () => {
    history.back()
    await pageStands('holidayList')
    // The way back waits for what the page that they take the place of still loads.
    await untilCalm(suite)
    // A new instance: nothing held in the fields of the former one can bring the place back.
    document.getElementById('bodyRegion')!.replaceChildren(new Colleagues())
  }
  return { suite, names, answer, ask, getYear, place, goBack }
}

test('the way back to a list with another question leads to no rows of the former one', async () => {
  const { ask, getYear, goBack } = await leaveColleagues()
  getYear.mockResolvedValue(2027)
  await goBack()
  // Pages from 0 on show that it starts from the top, not around page 40 where the user had been.
  await expect.poll(() => ask.mock.calls.slice(0, 3)).toEqual([[0], [1], [2]])
})

test('the way back to a list that has become much shorter leads to its end', async () => {
  const { names, ask, goBack } = await leaveColleagues()
  // Rows 0 to 24 stay, which fill pages 0 to 2. The place near row 400 no longer exists.
  names.splice(25)
  await goBack()
  await expect.element(button('Colleague 24')).toBeInViewport()
  await expect.element(button('Colleague 25')).not.toBeInTheDocument()
  // Three pages hold all that is left. Stepping back page by page from 40 would take far more
  // calls.
  expect(ask.mock.calls.length).toBeLessThan(6)
})

test('a list whose first page failed on the way back is whole once the user looks again', async () => {
  const { suite, ask, place, goBack } = await leaveColleagues()
  // Fails one call only, so the next try gets an answer.
  ask.mockRejectedValueOnce(new RequestError('', 500))
  await goBack()
  // Retry is waited for but not tapped: what follows has to recover without it.
  await expect.element(button('Retry')).toBeVisible()
  await comeBack(suite)
  await expect.element(button('Colleague 400')).toBeInViewport()
  expect(Math.abs(scrollY - place)).toBeLessThan(100)
  window.scrollTo(0, 0)
  // The top must be there too, not just the rows around the place returned to.
  await expect.element(button(/^Colleague 0$/)).toBeInViewport()
})

test('the way back to a place far down a list asks for the rows there, and not for all before them', async () => {
  const { names, answer, ask, place, goBack } = await leaveColleagues()
  // Who leaves before a slow server has answered still returns there.
  ask.mockReturnValueOnce(new Promise(() => {}))
  await goBack()
  navigate('changePassword')
  await pageStands('changePassword')
  ask.mockClear()
  // Takes out Colleague 398, so those after it move up by one: Colleague 400 is now row 399, on
  // page 39 instead of 40.
  names.splice(398, 1)
  await goBack()
  await expect.poll(() => Math.abs(scrollY - place)).toBeLessThan(100)
  await expect.element(button('Colleague 400')).toBeInViewport()
  await expect.element(button('Colleague 398')).not.toBeInTheDocument()
  const asked = ask.mock.calls.map(([page]) => page)
  // Page 0 may be asked for, which `page &&` lets through. Pages 1 to 34, rows 10 to 349, may not.
  expect(asked.filter(page => page && page < 35)).toEqual([])
  // What lies above is of now once it comes into sight.
  names[300] = 'Newcomer'
  // Row 303 lies on page 30 together with the changed row 300. It has to be in the document before
  // `element()` can find it.
  await expect.element(button('Colleague 303')).toBeInTheDocument()
  button('Colleague 303').element().scrollIntoView()
  await expect.element(button('Newcomer')).toBeInTheDocument()
  // A slow server is asked once for what the user scrolls about in, and for what they have reached meanwhile.
  await pause(300)
  ask.mockClear()
  // Longer than the three pauses of 200 ms below, so the small scrolls can fall while an answer is
  // still on its way.
  ask.mockImplementation(page => pause(700).then(() => answer(page)))
  names[200] = 'Second newcomer'
  names[120] = 'Third newcomer'
  await expect.element(button('Colleague 203')).toBeInTheDocument()
  button('Colleague 203').element().scrollIntoView()
  for (const _ of Array(3)) {
    await pause(200)
    scrollBy(0, 1)
  }
  // Goes on to page 12 and then back to page 20, where a second question for either would show up
  // in the calls.
  button('Colleague 123').element().scrollIntoView()
  await expect.element(button('Third newcomer')).toBeInTheDocument()
  button('Colleague 203').element().scrollIntoView()
  await expect.element(button('Second newcomer')).toBeInTheDocument()
  const all = ask.mock.calls.map(([page]) => page)
  // The set drops repeated pages, so the two are equal only if no page was asked for twice.
  expect(all).toEqual([...new Set(all)])
})

// `/^$/` stands for no reason on show: a missing paragraph counts as empty text. A case without
// `canRetry` expects no Retry button.
test.each([
  {
    reply: { code: 0, message: 'Holidays are shown from January on.' },
    shown: /^Holidays are shown/,
    canRetry: true,
  },
  { reply: { code: 0, message: 'No Record Found' }, shown: /^$/ },
  { reply: { code: 1, data: [], message: 'Your site has no list.' }, shown: /^Your site/, canRetry: true },
  { reply: { code: 1, data: [], message: 'Data fetched successfully.' }, shown: /^$/ },
  { reply: { code: 2, message: 'Not allowed' }, shown: /^Not allowed/, canRetry: true },
])('in place of a list, $reply shows its reason', async ({ reply, shown, canRetry = false }) => {
  await openApp({
    as: 'E1001',
    route: 'holiday_list',
    prepare: suite => suite.trouble('getHolidayList', { reply, times: 9 }),
  })
  // A function, so that each poll and the check after it look up the element that stands there
  // then.
  const state = () => document.querySelector('main .state')
  await expect.poll(state).toBeTruthy()
  expect(state()!.querySelector('p')?.textContent ?? '').toMatch(shown)
  expect(page.getByRole('button', { name: 'Retry' }).elements().length > 0).toBe(canRetry)
})
