import { expect, vi } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { isSettled, navigate } from '#frame/pages'
import { unsentEntries } from '#frame/unsent'

const question = page.getByRole('dialog', { name: 'Discard what you have entered?' })

type Box = HTMLInputElement | HTMLTextAreaElement | HTMLSelectElement

/** The answers of one question share their name. */
const nameOf = ({ id, name }: Box) => (id || name).replace(/^form\d+-/, '')

/** The fields that belong to a form, or to one of its rows. A search is no loss. */
const fieldsIn = (within: ParentNode) =>
  [...within.querySelectorAll<Box>('input, textarea, select')].filter(box =>
    /^form\d+-|_\d+$|-[\da-f]{12}$/.test(box.id || box.name),
  )

const isChoice = ({ type }: Box) => /radio|checkbox/.test(type)

/** What a field shows, in all its parts. */
const shownIn = (within: ParentNode, name: string) =>
  fieldsIn(within)
    .filter(box => nameOf(box) === name)
    .map(box => (isChoice(box) ? (box as HTMLInputElement).checked : box.value))
    .join()

const set = (box: Box, value: string) => {
  box.value = value
  // The app minds whether somebody is at the field.
  for (const type of ['pointerdown', 'input', 'change']) box.dispatchEvent(new Event(type, { bubbles: true }))
}

async function type(box: Box) {
  box.focus()
  await userEvent.keyboard('{End}1a2b')
  // What the screen says to that comes now, and not over the question.
  box.blur()
}

/** Takes an entry of a list that one searches. */
async function choose(box: Box) {
  box.focus()
  box.click()
  const options = () => [...document.querySelectorAll<HTMLElement>('[role=option]:not([aria-selected=true])')]
  await vi.waitUntil(() => options().length, { timeout: 1000 }).catch(() => {})
  options().at(-1)?.click()
  box.blur()
  // The list shows its choice with the next frame.
  await new Promise(requestAnimationFrame)
}

const text = 'textarea, input:is(:not([type]), [type=text], [type=tel], [type=email]):not([role=combobox])'

/** The screen may round an amount, or refuse it: other texts come first. */
const kinds: [of: string, enter: (box: Box) => unknown][] = [
  [`:is(${text}):not([inputmode])`, type],
  [text, type],
  [
    'select:has(option:enabled:not(:checked))',
    box => set(box, box.querySelector<HTMLOptionElement>('option:enabled:not(:checked)')!.value),
  ],
  ['input:is([type=radio], [type=checkbox]):not(:checked)', box => box.click()],
  ['input[type=date]', box => set(box, '2026-12-31')],
]

/** Popups are tried with these, too. */
const popupKinds: typeof kinds = [
  ...kinds,
  ['[type=checkbox]', box => box.click()],
  ['input[type=number]', type],
  ['input[type=time]', box => set(box, '01:15')],
  ['[role=combobox]', choose],
]

/** The first field that a person can fill in; a text before all others. */
function findField(within: ParentNode, of: typeof kinds) {
  const boxes = fieldsIn(within).filter(box => !box.matches(':disabled, [readonly]') && box.checkVisibility())
  for (const [selector, enter] of of) {
    const box = boxes.find(one => one.matches(selector))
    if (box) return { name: nameOf(box), enter: () => enter(box) }
  }
}

/** Fills in a field. Gives its name, unless it took nothing. */
async function fillIn(within: ParentNode, of = kinds) {
  const field = findField(within, of)
  if (!field) return
  const before = shownIn(within, field.name)
  await field.enter()
  return shownIn(within, field.name) === before ? undefined : field.name
}

/** Where what is entered on the popup on show waits if the phone ends the app. Nothing where there is nothing to fill in. */
export async function placesOfEntry(popup: HTMLElement) {
  if (!(await fillIn(popup, popupKinds))) return []
  return unsentEntries().flatMap(({ place, screen }) => (screen === popup.localName ? [place] : []))
}

const isAsked = () => question.elements().length > 0
const stay = () => question.getByRole('button', { name: 'Keep' }).click()

/**
 * Fills in a field of the page's form and goes away: the app asks, or the value stands there on the return. The page then
 * stays.
 */
export async function expectPageKeepsEntry() {
  const region = document.getElementById('bodyRegion')!
  const [left] = region.children
  const name = await fillIn(region)
  if (!name) return
  const entered = shownIn(region, name)
  const home = location.hash
  navigate(home === '#settings' ? 'home' : 'settings')
  await vi.waitUntil(() => isAsked() || (isSettled() && !left!.isConnected), { timeout: 60_000 })
  if (isAsked()) return stay()
  history.back()
  await expect.poll(() => shownIn(region, name)).toBe(entered)
}

/**
 * Fills in a field of the popup's form and closes it: the app asks, or the value stands there once it opens again. Gives
 * whether there was a field to fill in; the popup then stays.
 */
export async function expectPopupKeepsEntry(popup: HTMLElement, title: string, open: () => unknown) {
  const name = await fillIn(popup, popupKinds)
  if (!name) return false
  const entered = shownIn(popup, name)
  const [left] = popup.children
  popup.querySelector<HTMLElement>('[aria-label=Close]')!.click()
  await vi.waitUntil(() => isAsked() || !left!.isConnected, { timeout: 60_000 })
  if (isAsked()) await stay()
  else {
    open()
    await expect.poll(() => shownIn(popup, name), { message: `${title} loses ${name}` }).toBe(entered)
  }
  return true
}
