/*
 * Shows employees page by page and opens the talent card of the one clicked. One paged list asks
 * with an empty search text, the other with the text stored by the search method, and render shows
 * the second as long as that text isn't empty. A click loads the card first and then goes to the
 * profile page.
 */
import { dotted, joinNames } from '#base/lines'
import { returnTo } from '#frame/pages'
import { html, t, View } from '#frame/view'
import { icon } from '#ui/icon'
import { Paged } from '#ui/paged'
import { avatar, faceOf } from '#ui/person'
import { loadTalentCard } from './loadTalentCard'
import { contactPageSize, getTalentContacts, type TalentContact } from './talent.server'

/** The employees whose cards the user may open. */
export default class TalentContactList extends View {
  private searchText = ''
  private everybody = new Paged(this, page => getTalentContacts('', page), {
    size: contactPageSize,
    first: 1,
  })
  /**
   * Reads searchText when a page is requested, not when the field is created. Without a text it
   * answers an empty list and sends no request.
   */
  private found = new Paged<TalentContact>(
    this,
    async page => (this.searchText ? getTalentContacts(this.searchText, page) : []),
    {
      size: contactPageSize,
      first: 1,
    },
  )

  search(text: string) {
    // Must be set before the load below, which reads it. Trimming makes a text of blanks count as
    // no search, so render goes back to the full list.
    this.searchText = text.trim()
    this.found.load()
  }

  cancelSearch() {
    this.search('')
  }

  private async showTalentProfile(employeeCode: string) {
    // Awaited, so the profile page opens after the card has loaded. If the load rejects, the user
    // stays on the list.
    await loadTalentCard(employeeCode, { signal: this.signal })
    // The list leaves no step in the history.
    returnTo('talentProfile')
  }

  private row = ({ employeeCode, firstName, lastName, designation, employeePhoto }: TalentContact) => {
    // Falls back from the name to the code and then to a general word. A person without a code
    // keeps a row, but it is disabled, because the card is loaded by code.
    const name = joinNames(firstName, lastName) || employeeCode || t('Employee')
    return html`<button
      class="list-group-item list-group-item-action"
      ?disabled=${!employeeCode}
      @click=${() => this.showTalentProfile(employeeCode)}
    >
      ${avatar(name, faceOf(employeeCode, employeePhoto))}
      <span><b>${name}</b><small>${dotted(employeeCode, designation)}</small></span>
      <i class="bi bi-chevron-right"></i>
    </button>`
  }

  override render() {
    const contacts = this.searchText ? this.found : this.everybody
    return html`<main class="app-main">
      ${contacts.show(this.row, { empty: { icon: icon('people'), title: t('Nobody found') } })}
    </main>`
  }
}
