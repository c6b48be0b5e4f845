import { html } from 'lit'
import { entryLabel, isOffered, type MenuEntry, menuEntries } from './entries'
import { launch } from './launch'

/** A way to an entry of the menu from elsewhere. */
export const entryButton = (entry: MenuEntry) =>
  html`<button class="btn btn-light btn-sm mw-100" @click=${() => launch(entry.trigger)}>
    ${entry.icon}<span class="text-break">${entryLabel(entry)}</span>
  </button>`

const escaped = (text: string) => text.replace(/[\\^$.*+?()[\]{}|]/g, '\\$&')

/** Whether a text names a place as the menu does: "Open Payslips to read it". */
const names = (text: string, place: string) =>
  new RegExp(`(?<![\\p{L}\\d])${escaped(place)}(?![\\p{L}\\d])`, 'u').test(text)

/** The entries that a text sends the user to; "Travel" is not meant by "Travel History". */
export function entriesNamedIn(text: string) {
  const named = menuEntries.filter(
    entry =>
      entry.group && isOffered(entry) && [entryLabel(entry), entry.label].some(label => names(text, label)),
  )
  const places = named.map(entryLabel)
  return named.filter(
    (entry, index) =>
      places.indexOf(places[index]!) === index &&
      !places.some(place => place !== places[index] && names(place, entryLabel(entry))),
  )
}
