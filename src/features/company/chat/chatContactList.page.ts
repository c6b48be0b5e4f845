import { type DirectoryEntry, getEmployeeDirectory } from '#features/company/directory/directory.server'
import { html, t, View } from '#frame/view'
import { FollowingList } from '#ui/followingList'
import { icon } from '#ui/icon'
import { avatar, faceOf } from '#ui/person'
import { Paged } from '#ui/states'
import { TypedSearch } from '#ui/typedSearch'
import { chatAddress } from './rooms'

declare global {
  interface Pages {
    chatContactList: ChatContactList
  }
}

const paging = { size: 10, first: 1 }

const getContacts = (searchTerm: string, pageIndex: number) =>
  getEmployeeDirectory({ pageSize: paging.size, pageIndex, searchTerm })

function card({ code, salutation, name, photo, department }: DirectoryEntry) {
  const fullName = `${salutation} ${name}`.trim()
  return html`<a class="list-group-item" href="#${chatAddress({ code, name: fullName })}">
    ${avatar(name, faceOf(code, photo))}
    <span><b>${fullName} (${code})</b><small>${department}</small></span>
  </a>`
}

export default class ChatContactList extends View {
  private search = new TypedSearch(this, () => this.requestUpdate())
  /** Stays as far as it was loaded while a search is on show. */
  private everybody = new Paged(this, index => getContacts('', index), paging)
  private found = new FollowingList(this, () => this.search.text, getContacts, paging)

  override render() {
    const contacts = this.search.text ? this.found : this.everybody
    return html`<main class="app-main">
      ${this.search.show(t('Enter Employee Name'))}
      ${contacts.show(card, { empty: { icon: icon('people'), title: t('Sorry! No matching record found') } })}
    </main>`
  }
}
