/*
 * Collects employee codes through a person search and narrows the roster to them on request.
 * Suggestions are fetched for the day shown, and a picked person's code joins `searchedEmployees`
 * in the shared state. The Search button copies that list to `appliedCodes` and then refreshes the
 * roster, so a code that is merely collected isn't applied yet.
 */
import { html, nothing, t, View } from '#frame/view'
import { type FoundPerson, PersonSearch } from '#ui/personSearch'
import { rosterName } from './parts'
import { fetchRosterDetails } from './roster.server'
import { oneDay } from './rules'
import { dayShown, refreshRoster, roster, rosterPhoto } from './store'

/**
 * An answer without employees gives no suggestions. A failed fetch isn't caught here and passes to
 * the caller.
 */
async function suggest(SearchText: string): Promise<FoundPerson[]> {
  const { employees = [] } = await fetchRosterDetails(oneDay(dayShown()), { SearchText })
  return employees.map(found => ({
    code: found.EmployeeCode,
    name: rosterName(found),
    photo: rosterPhoto(found),
  }))
}

/** Collects people's codes, and narrows the roster to them. */
export default class RosterSearch extends View {
  private roster = roster().watch(this)
  /**
   * The set keeps a person who is picked twice from being listed twice: E1 and E2 with E1 again
   * stay E1 and E2.
   */
  private search = new PersonSearch(this, suggest, ({ code }) =>
    roster().set({ searchedEmployees: [...new Set([...this.roster.searchedEmployees, code])] }),
  )

  override init() {
    // Waits for a frame, so that the input can be rendered before it is looked up.
    requestAnimationFrame(() => this.querySelector('input')?.focus())
  }

  /**
   * Takes the code out of the applied list too, so a later refresh from elsewhere doesn't bring it
   * back. It starts no refresh itself.
   */
  private removeSelectedEmpFromSearch(code: string) {
    const { searchedEmployees, appliedCodes } = this.roster
    const isOther = (other: string) => other !== code
    roster().set({
      searchedEmployees: searchedEmployees.filter(isOther),
      appliedCodes: appliedCodes.filter(isOther),
    })
  }

  private searchEmployees = () => {
    roster().set({ appliedCodes: this.roster.searchedEmployees })
    return refreshRoster()
  }

  override render() {
    const codes = this.roster.searchedEmployees
    return html`<section class="card mb-2" aria-label=${t('Search')}>
      <div class="card-body form">
        <div>${this.search.show()}</div>
        ${
          codes.length
            ? html`<div class="roster-choices">
                  ${codes.map(
                    code => html`<button
                      class="chip gap-2"
                      aria-label="${t('Remove')} ${code}"
                      @click=${() => this.removeSelectedEmpFromSearch(code)}
                    >
                      ${code}<i class="bi bi-x-lg"></i>
                    </button>`,
                  )}
                </div>
                <button class="btn btn-primary" @click=${this.searchEmployees}>${t('Search')} (${codes.length})</button>`
            : nothing
        }
      </div>
    </section>`
  }
}
