/*
 * Lists the colleagues with whom a chat can be started. While the search field is empty the whole
 * directory is shown page by page, otherwise the matches for the typed text. Both lists draw their
 * rows with card, and a tap on one leads to that colleague's chat.
 */
import { isOwnCode } from '#base/identity'
import { html, t, View } from '#frame/view'
import { type DirectoryEntry, getEmployeeDirectory } from '#ui/directory.server'
import { FollowingList } from '#ui/followingList'
import { icon } from '#ui/icon'
import { Paged } from '#ui/paged'
import { avatar, faceOf } from '#ui/person'
import { TypedSearch } from '#ui/typedSearch'
import { fullName } from './names'
import { chatAddress, handOver } from './rooms'

const getContacts = (searchTerm: string, pageIndex: number) => getEmployeeDirectory({ pageIndex, searchTerm })

function card(colleague: DirectoryEntry) {
  const { code, photo, department } = colleague
  const partner = { code, name: fullName(colleague) }
  const picture = avatar(colleague.name, faceOf(code, photo))
  if (isOwnCode(code))
    return html`<div class="list-group-item">
      ${picture}<span><b>${partner.name} (${code})</b><small>${t('You')}</small></span>
    </div>`
  // The address alone is not enough: the chat page ignores the name in it, so the click also hands
  // the partner over, and the title can show the name at once.
  return html`<a class="list-group-item" href="#${chatAddress(partner)}" @click=${() => handOver(partner)}>
    ${picture}
    <span><b>${partner.name} (${code})</b><small>${department}</small></span>
  </a>`
}

export default class ChatContactList extends View {
  private search = new TypedSearch(this, () => this.requestUpdate())
  /** Stays as far as it was loaded while a search is on show. */
  private everybody = new Paged(this, index => getContacts('', index), { first: 1 })
  /**
   * Takes the search text through a function, so it reads the current one each time.
   */
  private found = new FollowingList(this, () => this.search.text, getContacts, { first: 1 })

  override render() {
    const contacts = this.search.text ? this.found : this.everybody
    return html`<main class="app-main">
      ${this.search.show(t('Enter Employee Name'))}
      ${contacts.show(card, { empty: { icon: icon('people'), title: t('Sorry! No matching record found') } })}
    </main>`
  }
}
