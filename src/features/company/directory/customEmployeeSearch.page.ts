/*
 * Searches a company directory by text and by units, and lists nothing before the first search.
 * What the user types or chooses is a draft; searchEmployee copies it into `searched` and loads
 * the list, whose pages read only that copy. This keeps later pages consistent with the first
 * while the draft changes.
 */
import { live } from 'lit/directives/live.js'
import { trackView } from '#device/analytics'
import type { ChosenUnits } from '#features/career/positions/units/chosenUnits'
import { html, nothing, state, t, View } from '#frame/view'
import { getEmployeeDirectory } from '#ui/directory.server'
import { filterButton } from '#ui/filterButton'
import { submitting } from '#ui/form'
import { icon } from '#ui/icon'
import { Paged } from '#ui/paged'
import { emptyState, Fetched } from '#ui/states'
import { colleagueList, searchBar } from './colleagues'
import { directoryQuery, filterFields, readFilters } from './filters'

type Search = { searchTerm: string } & ReturnType<typeof directoryQuery>

/** The bank's directory: no list until the user searches, by a text and by units. */
export default class CustomEmployeeSearch extends View {
  @state() private typed = ''
  @state() private units: ChosenUnits = {}
  @state() private isFilterVisible = true
  @state() private hasCount = false
  /** What the list was made with; its further pages go on with that, whatever was changed since. */
  @state() private searched?: Search

  private filters = new Fetched(this, readFilters)
  /**
   * Pages are counted from 1. Before the first search there is nothing to ask with, so the
   * callback gives undefined and sends no request.
   */
  private found = new Paged(
    this,
    async pageIndex => this.searched && getEmployeeDirectory({ pageIndex, ...this.searched }),
    { first: 1 },
  )

  override init() {
    trackView('custom_employee_search')
  }

  private searchEmployee = () => {
    // Has to be set before load(), as the callback above reads it. A text of blanks alone becomes
    // empty, while any other goes as typed: " sh" keeps its blank.
    this.searched = { searchTerm: this.typed.trim() && this.typed, ...directoryQuery(this.units) }
    this.hasCount = true
    return this.found.load()
  }

  private cancelEmployee = () => {
    // Comes first, because searchEmployee takes its text from here.
    this.typed = ''
    // Without a text in the last search, the list stays as it is.
    if (this.searched?.searchTerm !== '') this.searchEmployee()
  }

  private openFilterPopup = () => {
    this.isFilterVisible = !this.isFilterVisible
  }

  private clearCancelHandler() {
    // With the panel open, the units and the list go too. With it closed they stay, and so does
    // `searched`, so the list can still load its further pages; just the text and the count are
    // cleared.
    if (this.isFilterVisible) {
      this.units = {}
      this.searched = undefined
    }
    this.typed = ''
    this.hasCount = false
  }

  override render() {
    // Units without a value don't count towards the number on the filter button.
    const chosen = Object.values(this.units).filter(Boolean)
    return html`<main class="app-main stack">
      ${searchBar(this.box(), this.searchEmployee, this.typed ? this.cancelEmployee : undefined)}
      <div class="d-flex align-items-center gap-2">
        ${filterButton(chosen.length, this.openFilterPopup)}
        <b class="flex-fill" role="status">${this.count}</b>
        <button class="btn btn-link flex-shrink-0" @click=${this.clearCancelHandler}>${t('Clear all')}</button>
      </div>
      ${this.isFilterVisible ? this.panel() : nothing}
      ${
        this.searched
          ? colleagueList(this.found)
          : emptyState({
              icon: icon('person-lines-fill'),
              title: t('Find a colleague'),
              text: t('Search by a name, by filters, or by both.'),
            })
      }
    </main>`
  }

  private get count() {
    // While pages are missing, the rows are only a part, so nothing but the server's total will
    // do, and without one no count is shown. Once complete, the rows fill in for a total of 0 or
    // none: 3 rows with a total of 0 give 3.
    const { totalCount, rows, hasMore, error } = this.found
    // Also "Employees found: 0": the open filters push the list's empty state out of sight.
    const count = hasMore || error ? totalCount : totalCount || rows.length
    return this.hasCount && count !== undefined ? `${t('Employees found')}: ${count}` : ''
  }

  private box() {
    const type = (event: Event) => {
      this.typed = (event.target as HTMLInputElement).value
    }
    // `live` compares with what the box holds at the moment, not with what was last rendered, so
    // the box follows `typed` even after the user has edited it.
    return html`<form class="search" role="search" @submit=${submitting(this.searchEmployee)}>
      <i class="bi bi-search"></i>
      <input
        class="form-control"
        enterkeyhint="search"
        autocomplete="off"
        placeholder=${t('Name or code')}
        aria-label=${t('Name or code')}
        .value=${live(this.typed)}
        @input=${type}
      />
    </form>`
  }

  private panel() {
    // Only the draft changes here; the list waits for the Search button or for a submitted text.
    const choose = (units: ChosenUnits) => {
      this.units = units
    }
    return this.filters.show(
      filters => html`<section class="card card-body form" aria-label=${t('Filters')}>
        ${filterFields(filters, this.units, choose)}
        <button class="btn btn-primary" @click=${this.searchEmployee}>${t('Search')}</button>
      </section>`,
      { failed: t('The filters did not load'), empty: { title: t('Your company has no filters') } },
    )
  }
}
