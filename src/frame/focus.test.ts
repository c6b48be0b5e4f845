/*
 * Checks in a browser where the keyboard focus goes when its control has vanished, is disabled or
 * lies under a message. Small views made for the tests, or pages of the app, take the control
 * away, and what has the focus then is read from the document. Drawing and messages take their
 * time, so each step waits for the focus it needs before the next key.
 */
import { keyed } from 'lit/directives/keyed.js'
import { expect, test } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { openApp } from '#tests/openApp'
import { showView } from '#tests/showView'
import { button, field } from '#tests/taps'
import { select } from '#ui/choices'
import { emptyState } from '#ui/states'
import { tabs } from '#ui/tabs'
import { reloadPage } from './pages'
import { alert, confirm } from './popups'
import { html, state, View } from './view'

/**
 * With the focus nowhere this is the text of the whole body, which equals no single label.
 */
const focused = () => document.activeElement?.textContent?.trim()

class Rows extends View {
  @state() rows = ['First', 'Second', 'Third']

  private async drop(row: string) {
    if (await confirm({ title: 'Sure?' })) this.rows = this.rows.filter(other => other !== row)
  }

  override render() {
    return html`<main>
      <ul>${this.rows.map(row => html`<li><button @click=${() => this.drop(row)}>${row}</button></li>`)}</ul>
    </main>`
  }
}

/** Presses Enter, as somebody who has read what is there. */
async function enter() {
  await new Promise(resolve => setTimeout(resolve, 400))
  await userEvent.keyboard('{Enter}')
}

async function enterAndAgree() {
  await enter()
  // Without this wait the second Enter could press the row's button again instead of the answer.
  await expect.poll(focused).toBe('Ok')
  await enter()
}

test('who works with the keyboard goes on where the action ended', async () => {
  await showView(Rows, { as: 'E1001', route: 'holiday_list' })
  button('Second').element().focus()
  // Lit reuses list items by position: without Second, the second button stays and reads Third.
  // Without Third, the last item goes and First, before it, is nearest. Without First the page has
  // no control left, so its title gets the focus.
  for (const next of ['Third', 'First', 'Holiday List']) {
    await enterAndAgree()
    await expect.poll(focused).toBe(next)
  }
})

class OwnRows extends Rows {
  override rows = ['Only']

  override render() {
    const choices = ['Team', 'Own'].map(value => ({ value, label: value }))
    return html`${tabs({ label: 'Whose', value: 'Own', choices, onChange() {} })} ${super.render()}`
  }
}

test('where nothing is left under tabs, the chosen one has the focus', async () => {
  await showView(OwnRows, { as: 'E1001', route: 'holiday_list' })
  button('Only').element().focus()
  await enterAndAgree()
  // The search climbs from the emptied list to the view. Nothing usable follows there, so it takes
  // what stands before the list, where unchosen tabs don't count as controls.
  await expect.poll(focused).toBe('Own')
})

class LastRow extends Rows {
  override rows = ['Only']

  override render() {
    return html`<button>Begin something else</button>
      ${this.rows.length ? super.render() : emptyState({ title: 'Nothing is left' })}`
  }
}

test('after the last row the next Enter begins nothing else', async () => {
  await showView(LastRow, { as: 'E1001', route: 'holiday_list' })
  button('Only').element().focus()
  await enterAndAgree()
  // The whole list has gone, so the search starts behind the button above it and meets the empty
  // state. That wins over the button, which the next Enter would otherwise press.
  await expect.poll(focused).toBe('Nothing is left')
})

test('a field that was changed lets the focus go on', async () => {
  await openApp({ as: 'E1001', route: 'pmsCreateTask' })
  await field('Task name').click()
  await userEvent.keyboard('Check looms')
  await field('Description').click()
  await userEvent.keyboard('All of them')
  // Leaving the field fires its change before its blur. If a drawing at the change called the
  // focus back, Today would end up in the description.
  await userEvent.tab({ shift: true })
  await userEvent.keyboard('Today')
  await expect.element(field('Description')).toHaveValue('All of them')
  await expect.element(field('Task name')).toHaveFocus()
})

test('a field that the user has left does not get the focus back from a message', async () => {
  await openApp({ as: 'E1001', route: 'appFeedback' })
  const box = field('Describe your experience')
  const read = () => alert({ title: 'Told' }).then(() => document.activeElement)
  await box.click()
  let focus = read()
  // The click into the box counts as filling in, so the message's button doesn't get the focus and
  // has to be clicked. The click on plain text below ends that, and Enter is enough.
  await button('Ok').click()
  expect(await focus).toBe(box.element())
  await page.getByText('This form is regarding', { exact: false }).click()
  focus = read()
  await enter()
  expect(await focus).toBe(document.body)
})

test('a button that rests while it works has the focus again', async () => {
  await openApp({ as: 'E1001' })
  // A disabled button can't take the focus, so the test waits until it is ready.
  await expect.element(button('Punch in')).toBeEnabled()
  button('Punch in').element().focus()
  await enterAndAgree()
  await expect.element(button('Punch out')).toHaveFocus()
})

test('a page that opens below a message has the focus once that is read', async () => {
  await openApp({ as: 'E1001', route: 'leaveNavigation' })
  button('Submit request').element().focus()
  reloadPage()
  // Opened without waiting for the reloaded page, so that the page arrives under the message.
  const isRead = alert({ title: 'Told' })
  await enter()
  await isRead
  await expect.element(page.getByRole('heading', { level: 1 }).first()).toHaveFocus()
})

test('a question has the focus on its answer, which a held key does not give', async () => {
  await openApp({ as: 'E1001', route: 'holiday_list' })
  const answers: unknown[] = []
  // Collects the answers in order; a question closed with Escape gives undefined.
  const ask = (options: object) =>
    confirm({ title: 'Sure?', btnText: 'Go', ...options }).then(given => answers.push(given))
  ask({ remark: true })
  await expect.element(page.getByLabelText('Remark')).toHaveFocus()
  await userEvent.keyboard('{Escape}')
  ask({ isDanger: true })
  await expect.element(button('Cancel')).toHaveFocus()
  await userEvent.keyboard('{Escape}')

  const back = button('Back').element() as HTMLElement
  // Opens the question from the key press itself and keeps the click from the button's own
  // listeners, so that the page stays.
  const raise = (event: Event) => {
    event.stopImmediatePropagation()
    ask({})
  }
  back.addEventListener('click', raise, { once: true, capture: true })
  back.focus()
  // Enter is held down and repeats: the first press opens the question, and the repeats that reach
  // Go must not add a third answer.
  await userEvent.keyboard('{Enter>9/}')
  await expect.element(button('Go')).toHaveFocus()
  expect(answers).toEqual([undefined, undefined])
})

class Form extends View<{ kind: string; onChange: (kind: string) => void }> {
  override render() {
    const { kind, onChange } = this.options
    const choices = ['Tea', 'Coffee', 'Milk'].map(value => ({ value, label: value }))
    return html`${select({ id: 'kind', label: 'Kind', value: kind, choices, onChange })} <button>Send</button>`
  }
}
// Kinds names this element by its tag, which stays an unknown element until it is defined.
customElements.define('test-form', Form)

class Kinds extends View {
  @state() kind = 'Tea'

  override render() {
    const options = { kind: this.kind, onChange: (kind: string) => (this.kind = kind) }
    // A new key discards the old form with its focused list. The new list is found again by its
    // id, kind.
    return keyed(this.kind, html`<test-form .options=${options}></test-form>`)
  }
}

test('a list whose form is drawn anew for each of its entries keeps the focus', async () => {
  await showView(Kinds, { as: 'E1001', route: 'holiday_list' })
  const list = field('Kind')
  list.element().focus()
  // A first letter picks the entry: C for Coffee, M for Milk. The second round starts from a list
  // that has itself been replaced.
  for (const kind of ['Coffee', 'Milk']) {
    await userEvent.keyboard(kind[0]!)
    await expect.element(list).toHaveValue(kind)
    await expect.element(list).toHaveFocus()
  }
})

test('what is typed for a field answers no message that opens by itself, and loses no letter', async () => {
  await openApp({ as: 'E1001', route: 'appFeedback' })
  const box = field('Describe your experience')
  const answers: unknown[] = []
  const ask = (title: string, cause?: object) =>
    confirm({ title, btnText: 'Continue' }, cause).then(given => answers.push(given))
  await box.click()
  await userEvent.keyboard('I')
  ask('Handed over?')
  const outdated = new AbortController()
  ask('For other dates?', outdated)
  for (const key of ' go to a wedding') await userEvent.keyboard(key)
  // Given up while the other question is still open: it accounts for the single undefined below.
  // Neither Enter nor the letters after it answer the first question, which takes the click on
  // Continue.
  outdated.abort()
  await expect.element(box).toHaveValue('I go to a wedding')
  await expect.element(page.getByRole('dialog', { name: 'Handed over?' })).toBeVisible()
  await enter()
  await userEvent.keyboard(' in Manila')
  expect(answers).toEqual([undefined])
  await button('Continue').click()
  await expect.element(box).toHaveFocus()
  expect(answers).toEqual([undefined, expect.anything()])
})

class Vanishing extends View {
  @state() isHere = true

  override render() {
    return html`<main>
      <p>${this.isHere ? html`<label>Car <input /></label>` : ''}</p>
      <p><label>Amount <input /></label></p>
      <button>Send</button>
    </main>`
  }
}

test('Tab after a field that has gone leads to the next one, which takes none of its keys', async () => {
  const { view } = await showView(Vanishing, { as: 'E1001', route: 'holiday_list' })
  field('Car').element().focus()
  view.isHere = false
  await view.updateComplete
  // The label around Amount has the focus here, not its input. So 12 goes nowhere, and Tab moves
  // on into the input, which is still empty.
  await userEvent.keyboard('12{Tab}')
  await expect.element(field('Amount')).toHaveFocus()
  await expect.element(field('Amount')).toHaveValue('')
})
