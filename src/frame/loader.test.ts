/*
 * Tests in a browser what a user can still do while a request is under way. `loading()` begins a
 * wait and returns the function that ends it, so a test decides when the answer comes, and
 * `isCovered()` tells whether a wait is still on. `Checked` is a small form whose first field
 * begins a wait when its value changes and keeps the ending function in `answer`. Its `sent` list
 * shows what was really submitted. Some tests call `loading()` themselves, two of them on the
 * app's page for changing the password.
 */
import { expect, test } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { openApp } from '#tests/openApp'
import { showView } from '#tests/showView'
import { button, field } from '#tests/taps'
import { searchSelect } from '#ui/searchList'
import { isCovered, loading } from './loader'
import { html, state, View } from './view'

class Checked extends View {
  @state() private place = ''
  /**
   * A state, so that a test can rename the button while a press on it is waiting.
   */
  @state() action = 'Send'
  sent: string[] = []
  /**
   * Does nothing until Grade changes; then it holds the function that ends the wait begun by that
   * change.
   */
  answer = () => {}

  override render() {
    return html`<form @submit=${this.send}>
      <label>Grade <input @change=${() => (this.answer = loading())} /></label>
      <label>Remark <input name="remark" /></label>
      ${searchSelect({
        id: 'place',
        label: 'Place',
        value: this.place,
        choices: ['Pune', 'Manila'].map(value => ({ value, label: value })),
        onChange: place => {
          this.place = place
        },
      })}
      <button>${this.action}</button>
    </form>`
  }

  private send = (event: SubmitEvent) => {
    // Otherwise the browser would submit the form itself and leave the page under test.
    event.preventDefault()
    // Remark is the field the tests look at, and `FormData` finds it by its `name`, not by its
    // label.
    this.sent.push(new FormData(event.target as HTMLFormElement).get('remark') as string)
  }
}

test.each([
  ['Enter', () => userEvent.keyboard('{Enter}')],
  ['a tap', () => button('Send').click()],
])('who types on while a field is checked loses no key, and %s waits for the answer', async (_, press) => {
  const { view } = await showView(Checked, { as: 'E1001' })
  await field('Grade').click()
  // The Tab leaves Grade, which fires `change` and so begins the wait. All that follows is typed
  // into Remark while the wait is on.
  await userEvent.keyboard('AA{Tab}Best of the branch')
  await expect.element(field('Remark')).toHaveValue('Best of the branch')
  expect(isCovered()).toBe(true)
  await press()
  // A second press during the same wait must not send twice: the list below ends with one entry,
  // not two.
  await userEvent.keyboard('{Enter}')
  expect(view.sent).toEqual([])
  view.answer()
  // Polled, because the press that was held back may go through a little after the answer.
  await expect.poll(() => view.sent).toEqual(['Best of the branch'])
  expect(isCovered()).toBe(false)
})

test('what has become of a button by the answer was not pressed', async () => {
  const { view } = await showView(Checked, { as: 'E1001' })
  await field('Grade').click()
  await userEvent.keyboard('AA{Tab}Best')
  await button('Send').click()
  view.action = 'Delete'
  // The new label has to be in the document before the answer comes, or the button would still be
  // the one that was pressed.
  await view.updateComplete
  view.answer()
  await field('Remark').fill('Worst')
  await button('Delete').click()
  // Had the first press been carried out after all, 'Best' would stand before 'Worst' here.
  expect(view.sent).toEqual(['Worst'])
})

test('a list and empty space can be tapped while another field is checked', async () => {
  const { view } = await showView(Checked, { as: 'E1001' })
  await field('Grade').click()
  await userEvent.keyboard('AA{Tab}')
  // A click on the view itself, outside its fields, stands for a tap on empty space. It must not
  // keep Remark from being filled next.
  view.click()
  await field('Remark').fill('Best of the branch')
  await field('Place').click()
  await page.getByRole('option', { name: 'Manila' }).click()
  await expect.element(field('Place')).toHaveValue('Manila')
  // Choosing from the list works during the wait but doesn't end it.
  expect(isCovered()).toBe(true)
  view.answer()
})

test('a request that follows finds the cover as it was, and below it all can be used meanwhile', async () => {
  await openApp({ as: 'E1001', route: 'changePassword' })
  const cover = document.getElementById('loaderRegion')!
  // An element that isn't displayed has no boxes, yet its computed opacity may still be 1; without
  // the first check a hidden cover would count as dark.
  const darkness = () => (cover.getClientRects().length ? Number(getComputedStyle(cover).opacity) : 0)
  // The promise hands its `resolve` to `requestAnimationFrame` as the callback, so it is fulfilled
  // with the next frame.
  const frame = () => new Promise(requestAnimationFrame)
  const answer = loading()
  await expect.poll(darkness).toBe(1)
  answer()
  // Nothing is awaited since the answer, so this holds at once: the field is free again although
  // the cover still looks fully dark.
  expect(page.getByLabelText('Old password').element().closest('[inert]')).toBeNull()
  expect(darkness()).toBe(1)
  const last = loading()
  // Two frames give a fade that had begun time to show. The second request must have stopped it,
  // so the cover stays at 1 and doesn't flicker.
  await frame()
  await frame()
  expect(darkness()).toBe(1)
  last()
  await expect.poll(darkness).toBe(0)
})

test('what a button has begun leaves no field free', async () => {
  await openApp({ as: 'E1001', route: 'changePassword' })
  await page.getByLabelText('Old password').fill('demo')
  // Takes the focus out of the field. That is the difference from the tests above, where someone
  // is still typing when the wait begins.
  await page.getByRole('banner').getByRole('heading').click()
  const uncover = loading()
  expect(page.getByLabelText('Old password').element().closest('[inert]')).not.toBeNull()
  uncover()
})

test('who leaves a field while it is checked gets no keyboard back with the answer', async () => {
  await showView(Checked, { as: 'E1001' })
  await field('Remark').click()
  const uncover = loading()
  // Leaves Remark during the wait. The point has to lie where nothing can take the focus, as the
  // last line expects it on the body.
  await userEvent.click(document.body, { position: { x: 200, y: 600 } })
  uncover()
  // `showLayer` remembers where the focus was in a layer and puts it back there; for a field that
  // was left in the meantime this place has to be forgotten.
  expect(document.activeElement).toBe(document.body)
})
