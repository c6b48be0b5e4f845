/*
 * Lets a user look through the staff directory and narrow it by a search. Typing only updates the
 * box and its suggestions; a search or a cancel goes through narrow, which sets the text that the
 * found list follows, while a chosen suggestion replaces the list by one row. Both paged lists use
 * the same query function, one of them with an empty term.
 */
import { textMessages } from '#base/texts'
import { trackView } from '#device/analytics'
import { showPopup } from '#frame/popups'
import { toastAlert } from '#frame/toast'
import { html, state, t, View } from '#frame/view'
import { type DirectoryEntry, getEmployeeDirectory } from '#ui/directory.server'
import { FollowingList } from '#ui/followingList'
import { Paged } from '#ui/paged'
import { avatar, faceOf } from '#ui/person'
import { searchOrPick } from '#ui/searchList'
import { colleagueList, colleagueRow, searchBar } from './colleagues'
import { isSearchable, leastLengthOf } from './searchable'

/** "AB +" means the blood group "AB+". */
const find = (text: string, pageIndex: number) =>
  getEmployeeDirectory({ pageIndex, searchTerm: text.replace(/\s+(?=[+-](ve)?\s*$)/i, '') })

/**
 * Only the first page is asked. The whole entry travels along as person, so choosing one needs no
 * second request.
 */
const suggest = async (text: string) =>
  (await find(text, 1)).data.map(person => ({
    person,
    value: person.code,
    label: person.name,
    detail: person.code,
  }))

export default class EmployeeSearch extends View {
  @state() private typed = ''
  /** The text that the list is narrowed to. */
  @state() private searchText = ''
  /** A chosen suggestion stands alone. */
  @state() private empData?: DirectoryEntry

  /** Keeps its pages while a search is shown. */
  private everybody = new Paged(this, index => find('', index), { first: 1 })
  /**
   * An empty search text is handed over as undefined, so this list has no search to follow while
   * everybody is shown.
   */
  private found = new FollowingList(this, () => this.searchText || undefined, find, { first: 1 })

  override init() {
    trackView('employee_search')
  }

  /**
   * The text is stored before the check, so a refused one stays in the box and the list stays as
   * it was. "ab" is refused with two characters, "b+" passes as a blood group.
   */
  private narrow(text: string) {
    this.typed = text
    if (!isSearchable(text))
      return toastAlert(t('Type at least {leastLength} characters', { leastLength: leastLengthOf(text) }))
    // Whoever searches once more wants to know of now.
    if (text && text === this.searchText) this.found.load()
    this.searchText = text
    // Otherwise the row of the person chosen earlier would go on hiding the list.
    this.empData = undefined
  }

  private cancelSearch = () => this.narrow('')

  private searchEmployee = () => this.narrow(this.typed)

  override render() {
    const { typed, searchText, empData } = this
    const box = searchOrPick({
      label: t(textMessages.messages.searchByBlood),
      text: typed,
      leastLength: leastLengthOf(typed),
      choices: suggest,
      picture: ({ person }) => avatar(person.name, faceOf(person.code, person.photo), 'sm'),
      noMatch: t('Nobody found'),
      onType: text => {
        this.typed = text
      },
      onSearch: this.searchEmployee,
      onChoose: ({ person }) => {
        this.typed = person.name
        this.empData = person
        showPopup('colleague', { colleague: person })
      },
    })
    return html`<main class="app-main stack">
      ${searchBar(box, this.searchEmployee, typed || searchText || empData ? this.cancelSearch : undefined)}
      ${
        empData
          ? html`<div class="list-group">${colleagueRow(empData)}</div>`
          : colleagueList(searchText ? this.found : this.everybody)
      }
    </main>`
  }
}
