/*
 * Shows a search box above the team's roles for the year picked, and hands the typed text down as
 * the narrowing. The filter stays empty and no `onStatuses` is passed, so the counters get no
 * toggle handler here.
 */
import { view } from '#frame/slot'
import { html, t, View } from '#frame/view'
import { TypedSearch } from '#ui/typedSearch'
import { noRoleFilter } from '../filter/selectedFilter'
import { searching } from '../roleList'
import { Years } from '../years'

/** The roles of a RepA's team, to assign their KRAs. */
export default class CdsAssignGoals extends View {
  private years = new Years(this)
  private searchBox = new TypedSearch(this, () => this.requestUpdate(), searching)

  override render() {
    const narrowing = { searchText: this.searchBox.text, filter: noRoleFilter }
    return this.years.show(
      () =>
        html`${this.searchBox.show(t('Search...'))}${view('cdsAssignRolesView', { narrowing, hasNote: true })}`,
    )
  }
}
