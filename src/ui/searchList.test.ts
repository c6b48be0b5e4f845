/*
 * Drives the search fields in a browser page as a user does, by typing, pressing keys, clicking
 * and leaving a field, and checks both what is seen and what the form then holds. One shared view
 * puts a fetched, a multiple and a single choice in a sheet; tests that need another setting
 * declare a small view in place. Fields, rows and messages are found by role, so the checks rest
 * on the ARIA attributes too. Drawing and answers come later than the key that causes them, so the
 * steps wait for a visible result before they go on.
 */
import { expect, onTestFinished, test, vi } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { html, View } from '#frame/view'
import { showView } from '#tests/showView'
import { select } from './choices'
import { Form } from './form'
import { type FoundPerson, PersonSearch } from './personSearch'
import { type Entry, searchField, searchSelect, searchSeveral } from './searchList'
import { sheet } from './sheet'

/**
 * The value is the index: New Delhi is 0, Mumbai 2, Pune 4. A single choice gives the form that
 * number as text, '4', while the field for several keeps the whole entry with its number.
 */
const cities = ['New Delhi', 'Delhi', 'Mumbai', 'Navi Mumbai', 'Pune'].map((label, value) => ({
  label,
  value,
}))

class Trip extends View {
  /**
   * The bare mock gives no promise, so a test that types three or more characters into Airport has
   * to set its answers first.
   */
  findAirports = vi.fn<(text: string) => Promise<Entry[]>>()
  sent = vi.fn()
  /**
   * Hears an Escape from the City field only if the list lets it bubble, which stands for whatever
   * popup lies around the field.
   */
  escaped = vi.fn()
  form = new Form(this, { city: '', airport: undefined as Entry | undefined, stops: [] as Entry[] })

  override render() {
    const { form } = this
    return sheet(this, {
      title: 'Trip',
      body: html`
        ${searchField({ label: 'Airport', choices: this.findAirports, leastLength: 3, delay: 0, ...form.bind('airport') })}
        ${searchSeveral({ label: 'Stops', choices: cities, ...form.bind('stops') })}
        <div @keydown=${(event: KeyboardEvent) => event.key === 'Escape' && this.escaped()}>
          ${searchSelect({ label: 'City', choices: cities, ...form.bind('city') })}
        </div>`,
      foot: html`<button>Send</button>`,
      onSubmit: this.sent,
    })
  }
}

const box = (name: string) => page.getByRole('combobox', { name })
const option = (name: string) => page.getByRole('option', { name })
const listed = () =>
  page
    .getByRole('option')
    .elements()
    .map(row => row.textContent.trim())
/**
 * Each search field has a status element of its own, even while it is empty, so the text picks out
 * the one that is meant.
 */
const notice = (text: string | RegExp) => page.getByRole('status').filter({ hasText: text })

test('given entries narrow as one types; the keyboard chooses without sending or closing the sheet', async () => {
  const { view } = await showView(Trip)
  await box('City').fill('del')
  // Delhi comes first although New Delhi is given first, because entries that begin with the text
  // go before those that only hold it.
  await expect.poll(listed).toEqual(['Delhi', 'New Delhi'])
  // No row is reached yet, so going up wraps round to the last one, here New Delhi.
  await userEvent.keyboard('{ArrowUp}')
  await expect.element(box('City')).toHaveAttribute('aria-activedescendant', option('New Delhi').element().id)
  await userEvent.keyboard('{Enter}')
  await expect.element(box('City')).toHaveValue('New Delhi')
  expect(view.form.values.city).toBe('0')
  expect(view.sent).not.toHaveBeenCalled()

  await userEvent.keyboard('{ArrowDown}')
  // The choice cleared what was typed, so the list opens for an empty text, which all five cities
  // fit.
  await expect.poll(listed).toHaveLength(5)
  await userEvent.keyboard('{Escape}')
  // The list must be gone from the page before the next Escape: while it is drawn, the field keeps
  // that key to itself.
  await expect.poll(listed).toEqual([])
  expect(view.escaped).not.toHaveBeenCalled()
  await userEvent.keyboard('{Escape}')
  expect(view.escaped).toHaveBeenCalledOnce()
})

test('the list of a field at the foot of a sheet is whole in sight', async () => {
  await showView(Trip)
  await box('City').click()
  // Nearly the whole area of each row must be visible, so a list that the sheet or the screen cuts
  // off fails here.
  for (const { label } of cities) await expect.element(option(label)).toBeInViewport({ ratio: 0.99 })
})

test('a long list of choices is a search, in which one can choose nothing only where the list could', async () => {
  const choices = [
    { value: '', label: '' },
    ...Array.from({ length: 9999 }, (_, value) => ({ value, label: `Unit ${value}` })),
  ]
  const { view } = await showView(
    class extends View {
      form = new Form(this, { next: '', own: '7' })
      override render = () => html`
        ${select({ label: 'Next', empty: 'No change', choices, ...this.form.bind('next') })}
        ${select({ label: 'Own', choices: choices.slice(1), ...this.form.bind('own') })}`
    },
  )
  await expect.element(box('Next')).toHaveAttribute('placeholder', 'No change')
  await expect.element(box('Own')).toHaveValue('Unit 7')
  for (const name of ['Next', 'Own']) {
    // The click selects the former text, so for Own the keys replace “Unit 7”. Otherwise the field
    // would hold both texts and find nothing. The words “it” and “4711” need only occur somewhere
    // in “Unit 4711”.
    await box(name).click()
    // It takes the place of what was chosen.
    await userEvent.keyboard('it 4711')
    await option('Unit 4711').click()
  }
  expect(view.form.values).toEqual({ next: '4711', own: '4711' })
  for (const name of ['Next', 'Own']) {
    await box(name).fill('')
    // An emptied field is settled when it is left. Next takes the empty value, while Own, whose
    // choices have no empty entry, shows its former one again.
    await userEvent.tab()
  }
  await expect.element(box('Own')).toHaveValue('Unit 4711')
  expect(view.form.values).toEqual({ next: '', own: '4711' })
})

test('a text that names no entry stays, and holds up the form; one typed in full is chosen', async () => {
  const { view } = await showView(Trip)
  view.form.set({ city: '4' })
  await expect.element(box('City')).toHaveValue('Pune')
  // A click into the field selects its text, so End comes first to add the x behind “Pune” and not
  // in place of it.
  await userEvent.type(box('City'), '{End}x')
  await expect.element(notice('Nothing found')).toBeInTheDocument()
  await userEvent.tab()
  await expect.element(box('City')).toHaveValue('Punex')
  await expect.element(box('City')).toHaveAccessibleDescription('“Punex” is not in the list.')
  expect(view.form.check()).toBe(false)
  expect(view.form.values.city).toBe('4')
  // The value is '4' before and after, so the field can't tell from its text that anything
  // changed. Only its listener for `reset` drops “Punex” and the fault.
  view.form.reset({ city: '4' })
  await expect.element(box('City')).toHaveValue('Pune')
  expect(view.form.check()).toBe(true)

  await box('City').fill('mumbai')
  // Enter comes while the list is closed. As a typed text is still unsettled, it opens the list
  // again and doesn't send the form; the second Escape then closes it.
  await userEvent.keyboard('{Escape}{Enter}{Escape}')
  expect(view.sent).not.toHaveBeenCalled()
  // Leaving the field opens the closed list once more to look for the name. “Navi Mumbai” fits the
  // text too, but only “Mumbai” equals it in full, so it is chosen.
  await userEvent.tab()
  await expect.element(box('City')).toHaveValue('Mumbai')
  expect(view.form.values.city).toBe('2')
  expect(view.form.check()).toBe(true)
  await box('City').fill('')
  await userEvent.tab()
  await expect.poll(() => view.form.values.city).toBe('')
})

test('a name typed before its list has come is chosen once it comes', async () => {
  const { view } = await showView(Trip)
  let answerLate = (_: Entry[]) => {}
  // The promise stays open until the test calls `answerLate`, so the field can be left while its
  // request is under way.
  view.findAirports.mockReturnValue(new Promise(resolve => (answerLate = resolve)))
  await box('Airport').fill('pune')
  await expect.poll(() => view.findAirports).toHaveBeenCalledOnce()
  await userEvent.tab()
  await expect.poll(() => view.form.faults).toEqual({ airport: 'The list has not loaded yet.' })
  // The field was left, so the answer settles it: the only entry of that name is chosen and the
  // fault goes.
  answerLate([{ value: 'PNQ', label: 'Pune' }])
  await expect.element(box('Airport')).toHaveValue('Pune')
  expect(view.form.check()).toBe(true)
  expect(view.form.values.airport).toEqual({ value: 'PNQ', label: 'Pune' })
})

test('fetches from the least length on, drops a late answer, and can try again', async () => {
  const { view } = await showView(Trip)
  let answerLate = (_: Entry[]) => {}
  view.findAirports
    .mockReturnValueOnce(new Promise(resolve => (answerLate = resolve)))
    .mockRejectedValueOnce(new Error('down'))
    .mockResolvedValueOnce([{ value: 'PNQ', label: 'Pune' }])
  await box('Airport').fill('pu')
  await expect.element(notice('Type at least 3 characters')).toBeInTheDocument()
  await box('Airport').fill('pur')
  await expect.poll(() => view.findAirports).toHaveBeenCalledOnce()
  // The new text aborts the request for “pur”, whose answer is still out. The space at the end is
  // trimmed before the request.
  await box('Airport').fill('pun ')
  await page.getByRole('button', { name: 'Retry' }).click()
  await expect.poll(listed).toEqual(['Pune'])
  // This answers the aborted request for “pur”. If it were taken, Purnia would replace the row
  // that is clicked next.
  answerLate([{ value: 'PUR', label: 'Purnia' }])
  await option('Pune').click()
  expect(view.form.values.airport).toEqual({ value: 'PNQ', label: 'Pune' })
  // Nothing was asked for “pu”, which is too short; “pun” stands twice because of Retry.
  expect(view.findAirports.mock.calls.flat()).toEqual(['pur', 'pun', 'pun'])
})

test('what was typed before a given list has come is chosen once it has', async () => {
  const { view } = await showView(
    class extends View {
      cities?: typeof cities
      form = new Form(this, { city: '' })
      override render = () => searchSelect({ label: 'City', choices: this.cities, ...this.form.bind('city') })
    },
  )
  await box('City').fill('pune')
  await expect.element(notice('Searching…')).toBeInTheDocument()
  await userEvent.tab()
  await expect.element(page.getByText('The list has not loaded yet.')).toBeInTheDocument()
  view.cities = cities
  // `cities` is a plain field, so setting it draws nothing by itself.
  view.requestUpdate()
  await expect.element(box('City')).toHaveValue('Pune')
  // Gives false where a fault is left, so one check covers both the fault and the value.
  expect(view.form.isValid && view.form.values.city).toBe('4')
})

test('what holds up a search field is told as it is: a list on its way, one that failed, two of the same name', async () => {
  const { view } = await showView(Trip)
  view.sent.mockImplementation(() => view.form.check())
  let answerLate = (_: Entry[]) => {}
  view.findAirports
    .mockReturnValueOnce(new Promise(resolve => (answerLate = resolve)))
    .mockRejectedValueOnce(new Error('down'))
    .mockResolvedValueOnce(['HYD', 'BPM'].map(value => ({ value, label: 'Hyderabad', detail: value })))
  await box('Airport').fill('pun')
  await page.getByRole('button', { name: 'Send' }).click()
  await expect.element(box('Airport')).toHaveFocus()
  await expect.element(box('Airport')).toHaveAccessibleDescription('The list has not loaded yet.')
  answerLate([{ value: 'PNQ', label: 'Pune' }])
  // Unlike a field that was left, one that has the focus again chooses nothing by itself: the
  // fault goes and the list shows.
  await expect.poll(listed).toEqual(['Pune'])
  await expect.element(box('Airport')).not.toHaveAccessibleDescription()

  await box('Airport').fill('pune')
  await userEvent.tab()
  await expect.element(box('Airport')).toHaveAccessibleDescription(/try again/i)

  // Both entries have this name and differ only in their second line, so neither is chosen for the
  // user.
  await box('Airport').fill('hyderabad')
  await expect.element(box('Airport')).not.toHaveAccessibleDescription()
  await userEvent.tab()
  await expect.element(box('Airport')).toHaveAccessibleDescription(/^Please pick/)
})

test('several are chosen one after the other, and taken out again', async () => {
  const { view } = await showView(Trip)
  // Choosing Delhi a second time takes it out again, which leaves Pune and Mumbai.
  for (const name of ['Pune', 'Delhi', 'Mumbai', 'Delhi']) {
    await box('Stops').fill(name.slice(0, 3))
    await option(name).click()
    await expect.element(box('Stops')).toHaveValue('')
  }
  await page.getByRole('button', { name: 'Remove Pune' }).click()
  expect(view.form.values.stops).toEqual([{ label: 'Mumbai', value: 2 }])
  // Pune is added, but Mumbai is chosen already: typing its name only clears the field, where a
  // click on its row would take it out.
  for (const typed of ['pune', 'mumbai']) {
    await box('Stops').fill(typed)
    await userEvent.tab()
  }
  expect(view.form.values.stops.map(({ label }) => label)).toEqual(['Mumbai', 'Pune'])
  await box('Stops').fill('Punex')
  await userEvent.keyboard('{Escape}')
  // The fault moves it away, but not before the click.
  await page.getByRole('button', { name: 'Remove Mumbai' }).click()
  expect(view.form.values.stops.map(({ label }) => label)).toEqual(['Pune'])
  await expect.element(box('Stops')).toHaveValue('Punex')
  expect(view.form.check()).toBe(false)
})

test('within a form, a person who was typed and not picked holds it up', async () => {
  const { view } = await showView(
    class extends View {
      form = new Form(this, {}, () => ({}))
      search = new PersonSearch(this, async () => [{ code: 'E1', name: 'Anita Rao' }], vi.fn())
      override render = () => html`<form>${this.search.show('Colleague')}</form>`
    },
  )
  await box('Colleague').fill('anita')
  await userEvent.tab()
  expect(view.form.isValid).toBe(false)
  // The row can still be clicked although the field was left: its results stay to pick from. Its
  // name is the label followed by the code.
  await option('Anita Rao E1').click()
  expect(view.form.isValid).toBe(true)
})

test('the search for people waits for the last key, and is empty after a pick', async () => {
  const anita = { code: 'E1', name: 'Anita Rao' }
  const find = vi.fn(async (_: string) => [anita])
  const picked: FoundPerson[] = []
  await showView(
    class extends View {
      search = new PersonSearch(this, find, person => picked.push(person))
      override render = () => this.search.show('Colleague', { delay: 800 })
    },
  )
  // A busy machine types slowly.
  vi.useFakeTimers()
  // Brings the real clock back even if a step before the switch below fails.
  onTestFinished(() => void vi.useRealTimers())
  await userEvent.type(box('Colleague'), 'anit')
  // No time passes on the fake clock between the keys, so the wait of 800 ms runs out once, after
  // the last of them.
  await vi.advanceTimersByTimeAsync(800)
  // Waiting for the row and the emptied field needs real timers again.
  vi.useRealTimers()
  await option('Anita Rao E1').click()
  await expect.element(box('Colleague')).toHaveValue('')
  expect(listed()).toEqual([])
  expect(picked).toEqual([anita])
  expect(find.mock.calls).toEqual([['anit']])
})
