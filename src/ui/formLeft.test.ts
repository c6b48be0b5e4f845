/*
 * Checks in a real browser what becomes of entered but unsent values when the user goes to another
 * page, closes a popup, unloads the window or logs out. Most tests call openForm, type into its
 * one field, take a way out and answer the question with stay or leave; then they read the address
 * and the field. The suite that comes with the form steers the server's next answer, so that a
 * test can tell sent from refused. Tests about return put a new view into bodyRegion, since what
 * is kept outlives the view that it was typed in.
 */
import { expect, test } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { backButtonHandler } from '#frame/back'
import { isSettled, navigate } from '#frame/pages'
import { confirm, popupsClose, showPopup, tell } from '#frame/popups'
import { unsentAt } from '#frame/unsent'
import { html, View } from '#frame/view'
import { asIs, number, type Reader, record, unread } from '#server/read'
import { type Asked, microService, quiet } from '#server/servers'
import { logoutApp } from '#session/logout'
import { untilCalm } from '#tests/calm'
import { showView } from '#tests/showView'
import { told } from '#tests/taps'
import { field } from './field'
import { Form, submitting } from './form'
import { sendAll } from './sending'

/**
 * A locator looks its element up at each use, so it can be made before a form is shown and holds
 * after every redraw.
 */
const question = page.getByRole('dialog', { name: 'Discard what you have entered?' })
const note = page.getByLabelText('Note')
const stay = () => page.getByRole('button', { name: 'Keep' }).click()
const leave = () => page.getByRole('button', { name: 'Discard' }).click()

/**
 * Curried, so that the inner function takes a form's values and can go straight into form.send.
 * The reader decides whether a reply counts as good.
 */
const saveAs =
  <T>(reader: Reader<T>, asked?: Asked) =>
  ({ note: text }: { note: string }) =>
    microService.post('saveAppFeedback', { text }, reader, asked)
const save = saveAs(unread)

/**
 * Taken from the fourth parameter of the constructor, so that it follows when Form changes.
 */
type FormOptions = ConstructorParameters<typeof Form>[3]
type Sending = (form: Form<{ note: string }>) => unknown
const sendNote: Sending = form => form.send(save)

/** A form on the page of the holidays, which the user has reached from the home page and the greetings. */
async function openForm(options?: FormOptions, send: Sending = sendNote) {
  // Declared within the function, so each call has a class of its own bound to its options and
  // send. Tests that need a second view with the same ones make it from view.constructor.
  class Noting extends View {
    form = new Form(this, { note: '' }, undefined, options)

    override render() {
      // Three ways to the same server call: submitting runs send, the draft goes through sendAll
      // with the form's values, and Attach posts past the form altogether. Without type="button"
      // the latter two would submit as well.
      return html`<form novalidate @submit=${submitting(() => send(this.form))}>
        ${field({ label: 'Note', ...this.form.bind('note') })} <a href="#settings">Away</a> <button>Send</button>
        <button type="button" @click=${() => sendAll(this, () => save(this.form.values))}>Save a draft</button>
        <button type="button" @click=${() => save({ note: 'Photo' })}>Attach</button>
      </form>`
    }
  }
  // The history must be home, wishes, holiday_list in this order: one step back is expected at
  // #wishes, two at #home.
  const app = await showView(Noting, { as: 'E1001', route: 'wishes' })
  navigate('holiday_list')
  // The page has to be there before its content is swapped; coming later, it could take the form's
  // place.
  await expect.element(page.getByText('Republic Day')).toBeVisible()
  document.getElementById('bodyRegion')!.replaceChildren(app.view)
  return app
}

// Each row gives the words for the title, the way out, and the address it ends at once the user
// agrees.
test.for<[way: string, go: () => unknown, to: string]>([
  ['a link', () => page.getByText('Away').click(), '#settings'],
  ['the bell', () => page.getByRole('button', { name: 'Pending Actions' }).click(), '#approvals'],
  ['the arrow', () => page.getByRole('button', { name: 'Back' }).click(), '#wishes'],
  ['the phone', () => void backButtonHandler(), '#wishes'],
  ['two steps of the browser', () => history.go(-2), '#home'],
  ['a new address', () => (location.hash = 'settings'), '#settings'],
  ['a page in its place', () => navigate('settings', { replace: true }), '#settings'],
])('asks before %s leads away from what was entered', async ([, go, to]) => {
  await openForm()
  const steps = history.length
  await userEvent.type(note, 'Rent')
  await go()
  await expect.element(question).toBeVisible()
  await stay()
  // Polled, because a step of the browser or a new hash changes the address before anybody can be
  // asked, and it has to be put back.
  await expect.poll(() => location.hash).toBe('#holiday_list')
  await expect.element(note).toHaveValue('Rent')
  // Putting the address back may cost one entry of the history, but repeated ones would pile up
  // behind the Back button.
  expect(history.length - steps).toBeLessThan(2)

  // The same way once more: having stayed must not let the next attempt pass unasked.
  await go()
  await leave()
  await expect.poll(() => location.hash).toBe(to)
  await expect.element(note).not.toBeInTheDocument()
  // The way back is what it was.
  if (to === '#settings') {
    backButtonHandler()
    // With replace, the form's page has given up its entry, so Back finds wishes; the other ways
    // find holiday_list.
    await expect.poll(() => location.hash).toMatch(/#(holiday_list|wishes)/)
  }
})

test('what is kept waits for the way back alone, and is named where another way leads past it', async () => {
  await openForm({ keepAs: () => 'note' })
  await userEvent.type(note, 'Rent')
  await page.getByText('Away').click()
  // Only when the move is over does a missing question mean something; before, it might just not
  // have come yet.
  await expect.poll(isSettled).toBe(true)
  expect([location.hash, question.elements().length]).toEqual(['#settings', 0])

  for (const go of [
    () => page.getByRole('button', { name: 'Pending Actions' }).click(),
    () => history.go(-2),
  ]) {
    // The form is no longer on the page here, so the question has to say where the values wait.
    await go()
    await expect.element(question).toHaveTextContent('What you have entered under “')
    await stay()
    await expect.poll(() => location.hash).toBe('#settings')
  }
  backButtonHandler()
  await expect.poll(() => location.hash).toBe('#holiday_list')
  // Coming back to the form's page asks nothing and drops nothing. The next Back leads past it, so
  // it asks, and Discard empties the place under this key.
  expect(unsentAt('note')).toEqual({ note: 'Rent' })
  backButtonHandler()
  await leave()
  await expect.poll(() => location.hash).toBe('#wishes')
  expect(unsentAt('note')).toBeUndefined()
})

test('whoever types is asked, though what is kept would wait, where something else leads them on', async () => {
  await openForm({ keepAs: () => 'note' })
  await userEvent.type(note, 'Rent')
  // Changed by code instead of a tap on the link: the same target as in the test before, but this
  // time the question comes.
  location.hash = 'settings'
  await expect.element(question).toBeVisible()
  await stay()
  await expect.element(note).toHaveValue('Rent')
})

// The keys are month, day, year. Without the year the input reports an empty value, the same as at
// the start, so comparing values alone would miss that something was typed.
test.each([
  ['a date', '01152027', '2027-01-15'],
  ['half a date', '0115', ''],
])('%s that was typed counts as entered', async (_, keys, value) => {
  class Dating extends View {
    form = new Form(this, { day: '' })

    override render() {
      return html`${field({ label: 'Day', type: 'date', ...this.form.bind('day') })}`
    }
  }
  await showView(Dating, { as: 'E1001', route: 'holiday_list' })
  const day = page.getByLabelText('Day')
  // Near the left edge, so that the typing begins with the first part of the date.
  await day.click({ position: { x: 20, y: 30 } })
  await userEvent.keyboard(keys)
  await page.getByRole('button', { name: 'Back' }).click()
  await stay()
  await expect.element(day).toHaveValue(value)
  backButtonHandler()
  await leave()
  await expect.element(day).not.toBeInTheDocument()
})

test('lets a browser ask before it closes or reloads a window with what was entered', async () => {
  // dispatchEvent returns false when a listener has prevented the default, which is how a page
  // makes the browser ask. An event that isn't cancelable would always give true.
  const isAsked = () => !dispatchEvent(new Event('beforeunload', { cancelable: true }))
  await openForm({ keepAs: () => 'note' })
  expect(isAsked()).toBe(false)
  await userEvent.type(note, 'Rent')
  expect(isAsked()).toBe(true)

  // Who writes a mail comes back to what was entered.
  const mail = Object.assign(document.createElement('a'), { href: 'mailto:hr@demo.example' })
  // Keeps the browser from opening a mail program; listeners still get the click.
  mail.onclick = () => false
  document.body.append(mail)
  // A click by script doesn't move the focus as one by hand does, so it is set first.
  mail.focus()
  mail.click()
  expect(isAsked()).toBe(false)
  // The exemption for the mail link is brief: the entered text is protected again by itself,
  // without another key.
  await expect.poll(isAsked).toBe(true)
  mail.remove()

  await page.getByRole('button', { name: 'Send' }).click()
  await expect.poll(isAsked).toBe(false)
})

test('asks before a popup closes by its cross, by Escape or for another one', async () => {
  await openForm()
  const subject = page.getByLabelText('Subject')
  // Not awaited here: the promise settles when the popup closes, and is read at the end.
  const closed = showPopup('supportRequest')
  await userEvent.type(subject, 'Salary')
  for (const go of [
    () => page.getByRole('button', { name: 'Close' }).click(),
    () => userEvent.keyboard('{Escape}'),
    () => void showPopup('supportRequest'),
    () => navigate('settings'),
  ]) {
    await go()
    await expect.element(question).toBeVisible()
    // Escape answers the question with staying, and must close only that, not the popup below it.
    await userEvent.keyboard('{Escape}')
    await expect.element(question).not.toBeInTheDocument()
    await expect.element(subject).toHaveValue('Salary')
  }
  await page.getByRole('button', { name: 'Close' }).click()
  await leave()
  expect(await closed).toBeUndefined()
  // The refused navigate of the last round must not be made up for once the popup has gone.
  await expect.poll(() => location.hash).toBe('#holiday_list')
})

test("asks nobody about a search, the app's own values, what is as it was, or at the end of the login", async () => {
  const { view } = await openForm({ isSearch: true })
  await userEvent.type(note, 'Rent')
  navigate('settings')
  await expect.element(note).not.toBeInTheDocument()

  const second = await openForm()
  // Typing one letter and deleting it leads back to Given. The comparison is with the preset
  // value, not with the empty one that the form began with.
  second.view.form.preset({ note: 'Given' })
  await userEvent.type(note, 's')
  await userEvent.keyboard('{Backspace}')
  navigate('settings')
  await expect.element(note).not.toBeInTheDocument()
  // This is the first form, the search: it held Rent when it was left, and still doesn't count as
  // unsent.
  expect(view.form.isUnsent).toBe(false)

  await openForm()
  await userEvent.type(note, 'Rent')
  logoutApp()
  await expect.element(page.getByLabelText('Company code')).toBeVisible()
})

test('what a server has taken is sent; what it has refused is not', async () => {
  const { suite } = await openForm()
  await userEvent.type(note, 'Rent')
  // Holds for the next request alone, so the second Send below is accepted.
  suite.trouble('saveAppFeedback', { refuse: 'Not today' })
  await page.getByRole('button', { name: 'Send' }).click()
  await page.getByRole('button', { name: 'Ok' }).click()
  // Something else that a server takes doesn't count.
  await page.getByRole('button', { name: 'Attach' }).click()
  // Attach used the same server call and succeeded, yet the form's own sending was refused, so
  // Back still asks.
  await page.getByRole('button', { name: 'Back' }).click()
  await stay()
  await page.getByRole('button', { name: 'Send' }).click()
  await page.getByRole('button', { name: 'Back' }).click()
  await expect.element(note).not.toBeInTheDocument()
})

test('what a good reply refuses, and what is saved while a question stands, is not sent', async () => {
  const refusal = record({ isSaved: asIs })
  const { suite } = await openForm(undefined, async form => {
    // While this question stands, form.send hasn't begun, so the post made meanwhile must not be
    // taken for the form's.
    if (await confirm({ message: 'Sure?' })) await form.send(saveAs(refusal))
  })
  await userEvent.type(note, 'Rent')
  await page.getByRole('button', { name: 'Send' }).click()
  await save({ note: 'Photo' })
  // Ends the handler before form.send: nothing of the form has gone out.
  await page.getByRole('button', { name: 'Cancel' }).click()
  await page.getByRole('button', { name: 'Back' }).click()
  await stay()
  suite.trouble('saveAppFeedback', { reply: { code: 1, data: { isSaved: false } } })
  await page.getByRole('button', { name: 'Send' }).click()
  // Ok answers the question this time, so the form is really sent and meets the reply with isSaved
  // false.
  await page.getByRole('button', { name: 'Ok' }).click()
  // One request is the Photo, the other the form's; the cancelled attempt made none.
  await expect.poll(() => suite.asked('saveAppFeedback')).toHaveLength(2)
  await page.getByRole('button', { name: 'Back' }).click()
  await stay()
})

test("the phone's Back leaves no form whose answer is on its way", async () => {
  const { suite } = await openForm()
  await userEvent.type(note, 'Rent')
  // The answer is held back until the returned function is called, which leaves room for Back in
  // between.
  const answer = suite.hold('saveAppFeedback', { refuse: 'Not today' })
  await page.getByRole('button', { name: 'Send' }).click()
  backButtonHandler()
  answer()
  await page.getByRole('button', { name: 'Ok' }).click()
  // Had Back left the form, the refusal would have found no field to return to, and Rent would be
  // lost.
  await expect.element(note).toHaveValue('Rent')
  backButtonHandler()
  await leave()
  await expect.poll(() => location.hash).toBe('#wishes')
})

test('a draft that was taken is saved, and what is typed from then on is not', async () => {
  const { suite } = await openForm()
  await userEvent.type(note, 'Rent')
  await page.getByRole('button', { name: 'Save a draft' }).click()
  await untilCalm(suite)
  // The draft made Rent the saved state; this makes it Rents, which is not.
  await userEvent.type(note, 's')
  await page.getByRole('button', { name: 'Back' }).click()
  await stay()
  // The start is a change by now, too.
  await userEvent.clear(note)
  await page.getByRole('button', { name: 'Back' }).click()
  await stay()
  // Equal to the saved draft again, so Back leads away without a question.
  await userEvent.type(note, 'Rent')
  await page.getByRole('button', { name: 'Back' }).click()
  await expect.element(note).not.toBeInTheDocument()
})

test('a form goes with the files of its view, and without another one that has faults of its own', async () => {
  class Goal extends View {
    /**
     * The third argument finds a form's faults. A form that has one answers for itself; files has
     * none and goes along with whichever form of the view is sent.
     */
    comment = new Form(this, { text: '' }, () => ({}))
    files = new Form(this, { list: [] as string[] })
    score = new Form(this, { percent: '' }, () => ({}))
  }
  const { view } = await showView(Goal, { as: 'E1001', route: 'wishes' })
  view.comment.set({ text: 'Well done' })
  view.files.set({ list: ['proof.pdf'] })
  view.score.set({ percent: '75' })
  await view.comment.send(() => save({ note: 'Well done' }))
  // Only comment was sent: files counts as sent with it, while score keeps its 75 as unsent.
  expect([view.comment, view.files, view.score].map(form => form.isUnsent)).toEqual([false, false, true])
})

test('what follows a save may lead on by itself', async () => {
  await openForm(undefined, async form => {
    await form.send(save)
    // The form has to count as sent as soon as send resolves, not when this whole handler ends, or
    // the user would be asked here.
    navigate('settings')
  })
  await userEvent.type(note, 'Rent')
  await page.getByRole('button', { name: 'Send' }).click()
  await expect.poll(() => location.hash).toBe('#settings')
  await expect.element(note).not.toBeInTheDocument()
})

test('a form that is kept waits for the return to its record, until it is sent', async () => {
  let record = 1
  // Read anew at each use: changing record moves the form to another key.
  const options = { keepAs: () => `note ${record}` }
  const { view } = await openForm(options, async form => {
    await form.send(save)
    form.reset()
  })
  await userEvent.type(note, 'Rent')
  const region = document.getElementById('bodyRegion')!
  /** Another view of the same kind, in the same login. */
  const reopen = () => {
    // Calling openForm again would show the app anew with another class; this one shares the
    // options and the login.
    const next = new (view.constructor as new () => typeof view)()
    region.replaceChildren(next)
    return next
  }
  const second = reopen()
  await expect.element(note).toHaveValue('Rent')
  // The record comes late.
  second.form.reset({ note: 'Stored' })
  // What the user entered outranks a stored value that arrives after it.
  await expect.element(note).toHaveValue('Rent')

  record = 2
  // The view can't notice a change of a plain variable, so it has to be told to draw. Nothing
  // waits under note 2, hence the empty field.
  second.requestUpdate()
  await expect.element(note).toHaveValue('')
  record = 1
  second.requestUpdate()
  await expect.element(note).toHaveValue('Rent')
  await page.getByRole('button', { name: 'Send' }).click()
  await expect.element(note).not.toHaveValue('Rent')
  // Sending has cleared the place for note 1, so a new view finds nothing there.
  reopen()
  await expect.element(note).toHaveValue('')
  popupsClose()
})

test('what a choice has emptied comes back empty', async () => {
  class Blank extends View {}
  const { view } = await showView(Blank, { as: 'E1001' })
  const open = () => new Form(view, {} as Record<string, string>, undefined, { keepAs: () => 'address' })
  open().set({ city: 'Goa', village: '' })
  // The second form starts without any fields. The village has to return as an empty string, not
  // be missing, or the emptying would be forgotten.
  expect(open().values).toEqual({ city: 'Goa', village: '' })
})

test('what the app had filled in and the user has emptied comes back empty', async () => {
  class Blank extends View {}
  const { view } = await showView(Blank, { as: 'E1001' })
  const open = (payee: string) => new Form(view, { payee, city: '' }, undefined, { keepAs: () => 'transfer' })
  const form = open('')
  form.preset({ payee: 'Priya Nair' })
  // The payee is empty as at the very start, but differs from the preset name, so it counts as the
  // user's change and wins over Rahul Desai below.
  form.set({ payee: '', city: 'Goa' })
  expect(open('Rahul Desai').values).toEqual({ payee: '', city: 'Goa' })
})

test.each([
  ['taken', ''],
  ['refused', 'Rent'],
])('a kept form that was %s and left hears no answer to anything else', async (outcome, left) => {
  const post = saveAs(unread, quiet)
  // The catch stands outside form.send, so the form hears of a refusal before it is swallowed.
  const { suite, view } = await openForm({ keepAs: () => 'note' }, form => form.send(post).catch(() => {}))
  const region = document.getElementById('bodyRegion')!
  const refuseNext = () => suite.trouble('saveAppFeedback', { refuse: 'Not today' })
  await userEvent.type(note, 'Rent')
  if (outcome === 'refused') refuseNext()
  await page.getByRole('button', { name: 'Send' }).click()
  await expect.poll(() => suite.asked('saveAppFeedback')).toHaveLength(1)
  await untilCalm(suite)
  region.replaceChildren()
  // The later post gets the opposite outcome of the form's own, so a form that still listened
  // would end with the wrong value.
  if (outcome === 'taken') refuseNext()
  await post({ note: 'Rent' }).catch(() => {})
  // A new view shows what is still kept: nothing after a taken form, Rent after a refused one.
  region.replaceChildren(new (view.constructor as new () => typeof view)())
  await expect.element(note).toHaveValue(left)
})

test('what had no clear answer and leaves no trace waits for its page while the user goes to look', async () => {
  const { suite, view } = await openForm()
  await userEvent.type(note, 'Rent')
  suite.trouble('saveAppFeedback', { isLost: true })
  await page.getByRole('button', { name: 'Send' }).click()
  await told(/know yet whether it has arrived/, 'Ok')
  await userEvent.type(note, 's')
  // It was first drawn there.
  navigate('wishes')
  await expect.element(note).not.toBeInTheDocument()
  // A move still under way could replace the view that is put in next.
  await expect.poll(isSettled).toBe(true)
  document.getElementById('bodyRegion')!.replaceChildren(new (view.constructor as new () => typeof view)())
  // No keepAs was given: it is the lost answer that makes the form wait, with the letter typed
  // after it.
  await expect.element(note).toHaveValue('Rents')
  // From now on it is like any other.
  navigate('settings')
  await leave()
  await expect.element(note).not.toBeInTheDocument()
})

/** The compiler and the linter let none of these pass: each would count as sent whatever came of it. */
export const refusedSends = (form: Form<{ note: string }>) => [
  // @ts-expect-error A code alone is no verdict.
  form.send(saveAs(record({ code: number }))),
  // @ts-expect-error Who has read a message has sent nothing.
  form.send(() => tell('Not today')),
  // biome-ignore lint/plugin: A failure must reach the form.
  form.send(values => save(values).catch(() => {})),
]
