import { lastUsed } from './focus'

/** Either may hold the other: "Apply Now: Meals" in the row "Meals". */
const join = (before = '', name = '') =>
  before.includes(name) ? before : name.includes(before) ? name : `${before}, ${name}`

const rows = 'article, li, tr, .item, .list-group-item, .card'

/** What names the row in which something stands, after the card around it. */
function rowOf(element: Element) {
  const row = element.closest(rows)
  const name = row?.ariaLabel || row?.querySelector('b, h2, h3, h4')?.textContent?.trim()
  return join(row?.parentElement?.closest(rows)?.ariaLabel ?? '', name)
}

const textOf = (control: Element) => control.ariaLabel || control.textContent!.trim().replace(/\s+/g, ' ')

/** All that a button or a link says, after its row: two tickets may have the same subject. */
const inFull = (control: Element) => join(rowOf(control), textOf(control))

/** A menu's entry names no record, and a notice only leads to what it names. */
const openers = ':is(button, a):not(nav *, .waiting *)'

/** The one button of the page that says all of this. */
export function findButton(opener: string) {
  const buttons = document.querySelectorAll<HTMLElement>(`.app ${openers}`)
  const found = [...buttons].filter(button => inFull(button) === opener)
  return found.length === 1 ? found[0] : undefined
}

/** What was pressed for what opens now. */
export function openerUsed() {
  const control = lastUsed()?.closest(openers)
  if (!control) return { row: '', under: '', opener: '' }
  const screen = control.closest<HTMLElement>('[data-under]')
  const before = join(screen?.dataset.under, screen?.ariaLabel ?? '')
  // Whatever a button does after an answer may be another thing the next time.
  const isAtOnce = event?.type === 'click' && control.closest('.app')
  const row = rowOf(control)
  const name = inFull(control)
  return {
    row: join(before, row),
    under: join(before, control.querySelector('b') ? row : name),
    opener: isAtOnce ? name : '',
  }
}
