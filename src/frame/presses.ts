import { isOwnText } from '#base/translate'
import { user } from '#base/user'

/** A button, a link or a row that the user has pressed: pressed once more, it leads to the same. */
export interface Press {
  /** The address of its page. */
  at: string
  name: string
  row: string
  /** It may send something by itself, so only the user presses it. */
  isDeed: boolean
}

/** How a page or a popup was opened. */
export interface Opening {
  /** The record that the user has chosen for it. */
  record: string
  way: Press[]
}

const controls = 'a[href], button, summary, label, [role="button"], [tabindex="0"]'
const rows = 'article, li, tr, .item, .list-group-item, .card'
const deeds = 'form button:not([type="button"]), .offcanvas-foot button, [role="alertdialog"] button'

/** Its first text: what follows there may count, or tell a state. */
function nameOf(control: Element) {
  const texts = document.createTreeWalker(control, NodeFilter.SHOW_TEXT)
  while (!control.ariaLabel && texts.nextNode()) {
    const text = texts.currentNode.textContent!.trim()
    if (text) return text
  }
  return control.ariaLabel ?? ''
}

function namesOfRow(control: Element) {
  const row = control.closest(rows)
  const heading = row?.querySelector('b, h2, h3, h4')?.textContent?.trim()
  const card = row?.parentElement?.closest(rows)
  return [row?.ariaLabel, heading, card?.ariaLabel].filter(name => !!name) as string[]
}

/** What bears this name there, or stands in the row of what only the user presses. Nothing where several things are called so. */
export function findPress(place: Element, { name, row, isDeed }: Press) {
  const inRow = [...place.querySelectorAll<HTMLElement>(`${controls}, ${rows}`)].filter(
    control => !control.matches('.waiting *, :disabled') && (namesOfRow(control)[0] ?? '') === row,
  )
  if (isDeed && row)
    return inRow.find(one => one.matches(rows))?.querySelector<HTMLElement>('a[href], button')
  const found = inRow.filter(control => nameOf(control) === name)
  const inner = found.filter(control => !found.some(other => other !== control && control.contains(other)))
  return inner.length === 1 ? inner[0] : undefined
}

/** "Edit: Permanent address" names the address. A menu's or a section's name, which the app has by itself, names no record. */
const recordOf = (control: Element) =>
  control.ariaLabel?.split(/: (.*)/)[1] || namesOfRow(control).find(name => !isOwnText(name))

const here = () => location.hash.slice(1)

const nowhere: Opening = { record: '', way: [] }

const pages = new Map<string, Opening>()
const popups = new WeakMap<Element, Opening>()

/** What the last press opens, if anything. */
let latest = nowhere

/** How the page or popup of this view was opened. */
export function openingOf(view: Element) {
  const popup = view.closest('[role*="dialog"]')
  return (popup ? popups.get(popup) : pages.get(here())) ?? nowhere
}

/** Gives what the user has pressed for what opens now: it opens nothing else. */
export function takePress() {
  const opening = latest
  latest = nowhere
  return opening
}

export const notePopup = (popup: Element, opening: Opening) => popups.set(popup, opening)

export const notePage = (address: string) => pages.set(address, takePress())

/** The login is over. */
export const forgetPages = () => pages.clear()

/** What was pressed has sent something, or asks whether to do so. */
export function leavePressToUser() {
  const last = latest.way.at(-1)
  if (last) last.isDeed = true
}

function notePress({ target }: Event) {
  const control = (target as Element).closest(controls) ?? (target as Element).closest(rows)
  latest = nowhere
  if (!user || !control || control.closest('.waiting')) return
  const isInside = control.closest('[role*="dialog"], #bodyRegion')
  const { record, way } = isInside ? openingOf(control) : nowhere
  const isDeed = control.matches(deeds)
  const press = { at: here(), name: nameOf(control), row: namesOfRow(control)[0] ?? '', isDeed }
  const about = recordOf(control)
  const names = about && !record.includes(about) ? [about, record] : [record]
  latest = { record: names.filter(Boolean).join(', '), way: [...way, press].slice(-8) }
  const link = control.getAttribute('href')
  if (link?.startsWith('#')) notePage(link.slice(1))
}

export const followPresses = () => addEventListener('click', notePress, { capture: true })
