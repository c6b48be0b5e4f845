/*
 * Draws the list of the sub-tab that is open, inside what Years shows and below a search row if
 * the sub-tab has search. The typed text lives in the search box and the other choices in
 * selectedFilter; render joins the two into one narrowing and hands it to the list. The list also
 * gets chooseStatuses, by which it can change the filter from its side. Years, the sub-tabs and
 * the search box share clearFilter as their way back to no filter.
 */
import { trackView } from '#device/analytics'
import { showPopup } from '#frame/popups'
import { html, nothing, state, t, View } from '#frame/view'
import { filterButton, searchRow } from '#ui/filterButton'
import { TypedSearch } from '#ui/typedSearch'
import { SubTabs } from '../subTabs'
import { type FilterSource, filterCount, noRoleFilter } from './filter/selectedFilter'
import { searching } from './roleList'
import { subItemsOf } from './subItems'
import { Years } from './years'

/** The lists of one item of the dashboard, under its sub-tabs. */
export default class CdsCommonLayout extends View<{ tabCode: string; subTab?: string }> {
  @state() private selectedFilter = noRoleFilter

  private clearFilter = () => {
    this.selectedFilter = noRoleFilter
  }

  private years = new Years(this, this.clearFilter)
  private searchBox = new TypedSearch(
    this,
    () => {
      this.clearFilter()
      this.requestUpdate()
    },
    searching,
  )
  private subTabs = new SubTabs(this, () => subItemsOf(this.options.tabCode), {
    onChange: this.clearFilter,
    start: () => this.options.subTab,
    keepsTitle: true,
  })

  override init() {
    trackView('CDS Common Layout')
  }

  private async showCommonFilters(from: FilterSource) {
    const { selectedFilter, clearFilter: onReset } = this
    const applied = await showPopup('cdsFilterPopupView', { from, selectedFilter, onReset })
    // A falsy answer from the popup leaves the present filter as it was.
    if (applied) this.selectedFilter = applied
  }

  private chooseStatuses = (statusSelectedList: string[]) => {
    // The spread keeps the other choices of the filter; only the statuses are replaced.
    this.selectedFilter = { ...this.selectedFilter, statusSelectedList }
  }

  private searchAndFilter(from?: FilterSource) {
    const box = this.searchBox.show(t('Type to search...'))
    // A sub-tab that names no filter source gets the box without a filter button.
    if (!from) return box
    return searchRow(
      box,
      filterButton(filterCount(this.selectedFilter), () => this.showCommonFilters(from)),
    )
  }

  override render() {
    const narrowing = { searchText: this.searchBox.text, filter: this.selectedFilter }
    return this.years.show(() =>
      this.subTabs.show(
        ({ hasSearch, from, list }) =>
          html`${hasSearch ? this.searchAndFilter(from) : nothing}${list(narrowing, this.chooseStatuses)}`,
      ),
    )
  }
}
