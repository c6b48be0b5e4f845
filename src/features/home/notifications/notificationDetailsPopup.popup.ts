/*
 * Shows one notification in a sheet, with its date, its text and a button for each menu entry that
 * the text names.
 */
import { lines } from '#base/lines'
import { html, nothing, View } from '#frame/view'
import { sheet } from '#ui/sheet'
import { entriesNamedIn, entryButton } from '../menu/entryButton'

export default class NotificationDetails extends View<{ title: string; message: string; date: string }> {
  override render() {
    const { title, message, date } = this.options
    // The title is not searched for entries, though entryButton is given it too.
    const places = entriesNamedIn(message)
    return sheet(this, {
      title,
      body: html`
        <small>${date}</small>
        <p class="mt-2">${lines(message)}</p>
        ${places.length ? html`<div class="d-flex flex-wrap gap-2">${places.map(place => entryButton(place, `${title} ${message}`))}</div>` : nothing}`,
    })
  }
}
