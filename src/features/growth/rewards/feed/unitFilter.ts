import { showPopup } from '#frame/popups'
import { type AnyView, type TemplateResult, t } from '#frame/view'
import { filterButton } from '#ui/filterButton'
import type { TypedSearch } from '#ui/typedSearch'
import { type RewardUnit, unitQuery } from './units'

/** The units and badges that a page's list is narrowed to. */
export class UnitFilter {
  /** What the user has picked in the popup; it is kept when that closes without Apply. */
  selectedAttributes: RewardUnit[] = []
  #applied: RewardUnit[] = []
  readonly #host: AnyView
  readonly #title: string
  readonly #search?: TypedSearch

  /** A `search` counts as one more filter, and is cleared with the others. */
  constructor(host: AnyView, title: string, search?: TypedSearch) {
    this.#host = host
    this.#title = title
    this.#search = search
  }

  get query() {
    return unitQuery(this.#applied)
  }

  get searchText() {
    return this.#search?.text ?? ''
  }

  get count() {
    return this.countWith(this.#applied)
  }

  countWith(units: RewardUnit[]) {
    return units.length + (this.searchText ? 1 : 0)
  }

  applyFilters() {
    this.#applied = this.selectedAttributes
    this.#host.requestUpdate()
  }

  clearAllFilters() {
    this.selectedAttributes = []
    this.#search?.set('')
    this.applyFilters()
  }

  button(): TemplateResult {
    return filterButton(this.count, () =>
      showPopup('rnrFiltersPopup', { title: t(this.#title), filter: this }),
    )
  }
}
