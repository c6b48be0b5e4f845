/*
 * Lets the user tick attribute units in a sheet and narrows the roster by them, along with the
 * employee search in force. Ticks go straight into the shared state as a draft, which Apply copies
 * to `finalSelectedUnits` before it refreshes the roster. The search codes are held in the view
 * instead, so removing them reaches the shared state only through Apply or Clear all.
 */
import { html, nothing, state, t, View } from '#frame/view'
import { fold } from '#ui/fold'
import { sheet } from '#ui/sheet'
import { toggled } from '#ui/toggled'
import { choiceChips } from './parts'
import type { RosterAttributeType } from './roster.server'
import { filterTotal } from './rules'
import { refreshRoster, roster } from './store'

/**
 * Empties the codes being collected and the applied ones together, so that neither list outlives
 * the other.
 */
const noSearch = { searchedEmployees: [], appliedCodes: [] }

/** Narrows the roster by its people's attributes. What is chosen stays chosen, and counts once it is applied. */
export default class RosterFilters extends View {
  private roster = roster().watch(this)
  /** The search that Apply keeps. */
  @state() private codes = this.roster.appliedCodes

  /**
   * The codes here are either as they were applied or all gone, so the shared search needs writing
   * only when none are left. The state is set before the refresh, which gets no filters handed to
   * it.
   */
  private applyFilters = () => {
    roster().set({
      finalSelectedUnits: this.roster.rosterSelectedAttributes,
      ...(this.codes.length ? {} : noSearch),
    })
    this.close()
    return refreshRoster()
  }

  /**
   * Takes effect at once, on the draft and the applied units alike, and leaves the sheet open.
   */
  private clearAllFilters = () => {
    this.clearSearchFilter()
    roster().set({ rosterSelectedAttributes: {}, finalSelectedUnits: {}, ...noSearch })
    return refreshRoster()
  }

  private clearSearchFilter = () => {
    this.codes = []
  }

  override render() {
    const { attributeRosterListData: types = [], rosterSelectedAttributes } = this.roster
    return sheet(this, {
      title: t('Roster filters'),
      body: html`
        <p class="small mb-2" role="status">${t('Filters')} (${filterTotal(rosterSelectedAttributes, this.codes)})</p>
        ${this.codes.length ? this.searchRow() : nothing}
        ${types.length ? types.map(type => this.category(type)) : html`<p class="box mt-2">${t('There are no attributes to filter by.')}</p>`}`,
      foot: html`<div class="d-flex gap-2">
        <button class="btn btn-light flex-fill" @click=${this.clearAllFilters}>${t('Clear all')}</button>
        <button class="btn btn-primary flex-fill" @click=${this.applyFilters}>${t('Apply')}</button>
      </div>`,
    })
  }

  private searchRow() {
    return html`<div class="box justify-content-between">
      <span><b>${t('Search')}</b><small>${this.codes.join(', ')}</small></span>
      <button class="btn btn-icon" aria-label=${t('Clear search')} @click=${this.clearSearchFilter}>
        <i class="bi bi-x-lg"></i>
      </button>
    </div>`
  }

  private category({ AttributeTypeID: type, AttributeTypeName: name, Units }: RosterAttributeType) {
    const all = this.roster.rosterSelectedAttributes
    const chosen = all[type] ?? []
    const units = Units.map(({ UnitID, UnitName }) => ({
      label: UnitName || UnitID,
      isChosen: chosen.includes(UnitID),
      // Replaces the list of this one type and carries the others over, so units ticked under
      // another type stay.
      onTap: () => roster().set({ rosterSelectedAttributes: { ...all, [type]: toggled(chosen, UnitID) } }),
    }))
    return fold(`${name} (${chosen.length})`, choiceChips(name, units))
  }
}
