import { html } from 'lit'
import { entryLabel, isOffered, type MenuEntry, menuEntries } from './entries'
import { launch } from './launch'

/** A way to an entry of the menu, for whom something waits there: a notice may tell of it. */
export const entryButton = (entry: MenuEntry, notice = '') =>
  html`<button class="btn btn-light btn-sm mw-100" @click=${() => launch(entry.trigger, { notice })}>
    ${entry.icon}<span class="text-break">${entryLabel(entry)}</span>
  </button>`

const escaped = (text: string) => text.replace(/[\\^$.*+?()[\]{}|]/g, '\\$&')

const namesOf = ({ label, ownLabel }: MenuEntry) => [label, ownLabel?.() || label]

/**
 * The entries that a server's text sends the user to: "Open Payslips to read it". A sentence may begin with "Leave" or
 * "Travel" and mean no place, and "Travel History" doesn't mean "Travel".
 */
export function entriesNamedIn(text: string) {
  const places = menuEntries.filter(({ group }) => group)
  const names = places.flatMap(namesOf).sort((one, other) => other.length - one.length)
  const inSentence = `(?<=[\\p{L}›>] )(${names.map(escaped).join('|')})(?![\\p{L}\\p{M}\\d])`
  const named: string[] = text.match(new RegExp(inSentence, 'gu')) ?? []
  return places.filter(entry => isOffered(entry) && namesOf(entry).some(name => named.includes(name)))
}
