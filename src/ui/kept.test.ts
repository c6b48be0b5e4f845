/*
 * Shows small views whose parts fetch their values, and reads from the drawn text what a user sees
 * while answers come, fail or return. The answers of getGroups stay known from one test to the
 * next until the session ends, so the order of the tests matters to their numbers.
 */
import { expect, onTestFinished, test, vi } from 'vitest'
import { endSessionScope, pause } from '#base/scope'
import { html, View } from '#frame/view'
import { RequestError } from '#server/errors'
import { Following } from './following'
import { Kept } from './kept'
import { Fetched } from './states'

async function show<V extends View>(view: V) {
  document.body.append(view)
  onTestFinished(() => view.remove())
  await view.updateComplete
  return view
}

const getGroups = vi.fn(async () => {
  await pause(20)
  // Counted after the pause: the number tells a new answer from a former one.
  return `Groups ${getGroups.mock.calls.length}`
})

class Visited extends View {
  /**
   * The function itself is handed over, as Kept finds former answers by its identity; a new arrow
   * for each view would find none.
   */
  groups = new Kept(this, getGroups)

  override render() {
    return html`${this.groups.value ?? 'Loading'}`
  }
}

customElements.define('test-visited', Visited)

test('a second visit shows what the first one got, then what is new; the next login sees neither', async () => {
  const first = await show(new Visited())
  expect(first.textContent).toBe('Loading')
  await expect.poll(() => first.textContent).toBe('Groups 1')
  first.remove()

  const second = await show(new Visited())
  // The former answer is set on connecting, while the new request is put off.
  expect(second.textContent).toBe('Groups 1')
  await expect.poll(() => second.textContent).toBe('Groups 2')
  second.remove()

  // Aborts the session's signal, on which Kept forgets the answer.
  endSessionScope()
  expect((await show(new Visited())).textContent).toBe('Loading')
})

test('what is known stays where it is asked for anew without a network', async () => {
  const first = await show(new Visited())
  await expect.poll(() => first.textContent).toMatch(/Groups/)
  const { textContent } = first
  first.remove()
  // Without a status it counts as unreached, so Kept falls back on the known answer.
  getGroups.mockRejectedValueOnce(new RequestError(''))
  const second = await show(new Visited())
  const asked = getGroups.mock.calls.length
  // Before the request has gone out, isLoading would be false for the wrong reason.
  await expect.poll(() => getGroups.mock.calls.length).toBe(asked + 1)
  await expect.poll(() => second.groups.isLoading).toBe(false)
  expect(second.groups.error).toBeUndefined()
  expect(second.textContent).toBe(textContent)
})

let failure: number | undefined

async function get(part: string) {
  // Compared with undefined, because 0 is a failure too.
  if (failure !== undefined) throw new RequestError('', failure)
  return part
}

class Split extends View {
  parts = [new Fetched(this, () => get('Leave')), new Following(this, () => 'Pay', get)]

  override render() {
    return html`${this.parts.map(part => part.show(value => html`<p>${value}</p>`))}`
  }
}

customElements.define('test-split', Split)

/**
 * Clicks the first button only; the other part has to recover by itself.
 */
const retry = (view: View) => view.querySelector('button')!.click()

test.each([
  ['one Retry', 'the network', 0, retry],
  ['one Retry', 'its server', 503, retry],
  ['the network itself', 'it', 0, () => dispatchEvent(new Event('online'))],
])('%s brings back all that lacked %s', async (_, __, status, comeBack) => {
  failure = status
  const view = await show(new Split())
  await expect.poll(() => view.querySelectorAll('button')).toHaveLength(2)
  failure = undefined
  comeBack(view)
  await expect.poll(() => [...view.querySelectorAll('p')].map(p => p.textContent)).toEqual(['Leave', 'Pay'])
})

class Busy extends View {
  drawn = 0
  parts = [5, 6, 7, 8].map(ms => new Fetched(this, () => pause(ms).then(() => ms)))

  override render() {
    this.drawn++
    return html`${this.parts.map(({ value }) => value)}`
  }
}

customElements.define('test-busy', Busy)

test('answers that come between two frames are drawn together', async () => {
  const view = await show(new Busy())
  // All four come while the page is held up, as by other work.
  const held = performance.now() + 40
  // Blocks the thread past all four timers, the longest of 8 ms.
  while (performance.now() < held);
  await expect.poll(() => view.textContent).toBe('5678')
  // Drawn one by one, it would be 1 + 4 = 5.
  expect(view.drawn).toBeLessThan(1 + view.parts.length)
})
