/*
 * Lets the user choose badges and units, one tab for each kind, and hands the choice to the filter
 * in its options. The tab in kind decides which units are loaded; a tap moves a unit between those
 * to choose and those chosen. The selection lives in the filter, not in this view, so each change
 * to it must ask for a redraw. Apply calls the filter's applyFilters and closes the popup, while
 * clearing leaves it open.
 */
import '../rewards.css'
import { html, nothing, state, t, View } from '#frame/view'
import { getAttributeUnits } from '#server/attributes'
import { Following } from '#ui/following'
import { sheet } from '#ui/sheet'
import { Fetched, failedLine, loadingRows } from '#ui/states'
import { tabs } from '#ui/tabs'
import { getRNRCustomAwardGiverDetails } from '../rewards.server'
import { getAllowedFilters, getAttributesList } from './feed.server'
import type { UnitFilter } from './unitFilter'
import { isSameUnit, type RewardUnit } from './units'

/**
 * Both answers are needed, so if either call fails there are no types at all. The badges do not
 * depend on them and can still be chosen.
 */
async function allowedTypes() {
  const [types, allowed] = await Promise.all([getAttributesList(), getAllowedFilters()])
  // A type without a description is left out, as its tab would have no name.
  return types.filter(type => type.attributeTypeDescription && allowed.includes(type.attributeTypeId))
}

/**
 * Brings badges and attribute units into one shape, so the rest of the popup need not tell them
 * apart. The kind is either the word badges or the id of an attribute type.
 */
async function unitsOf(kind: string): Promise<RewardUnit[]> {
  if (kind === 'badges') {
    const { badgeList } = await getRNRCustomAwardGiverDetails()
    return badgeList.map(({ badgeId, badgeName }) => ({ kind, id: badgeId, name: badgeName }))
  }
  const units = await getAttributeUnits(kind)
  return units.map(unit => ({ kind, id: unit.attributeTypeUnitID, name: unit.attributeTypeUnitDescription }))
}

/** Narrows the feed or the leader board to badges, and to people of some units. */
export default class RnrFiltersPopup extends View<{ title: string; filter: UnitFilter }> {
  @state() private kind = 'badges'
  private types = new Fetched(this, allowedTypes)
  private units = new Following(this, () => this.kind, unitsOf)

  private get selected() {
    return this.options.filter.selectedAttributes
  }

  /**
   * Takes the whole new selection, not a change to it; callers pass a fresh array.
   */
  private select(units: RewardUnit[]) {
    this.options.filter.selectedAttributes = units
    this.requestUpdate()
  }

  private clearAll() {
    this.options.filter.clearAllFilters()
    this.requestUpdate()
  }

  private apply() {
    this.options.filter.applyFilters()
    this.close()
  }

  override render() {
    return sheet(this, {
      title: this.options.title,
      body: html`<div class="rnr-unit-filter">
        ${this.kinds()} ${failedLine(this.types, t('The other filters did not load'))}
        ${this.units.show(units => this.choosable(units), {
          loading: () => loadingRows(1),
          empty: { title: t('Nothing to choose here') },
        })}
        ${this.chosen()}
      </div>`,
      foot: html`<div class="d-flex gap-2">
        <button class="btn btn-light flex-fill" @click=${this.clearAll}>${t('Clear all')}</button>
        <button class="btn btn-primary flex-fill" @click=${this.apply}>${t('Apply')}</button>
      </div>`,
    })
  }

  private kinds() {
    // Counts the chosen units of one kind, so tabs out of view show theirs too: with two badges
    // chosen they read "Badges (2)" and "Department (0)".
    const choice = (value: string, name: string) => ({
      value,
      label: `${name} (${this.selected.filter(({ kind }) => kind === value).length})`,
    })
    // While the types load, or after they fail, this is empty and the badges are the only tab.
    const types = (this.types.value ?? []).map(type =>
      choice(type.attributeTypeId, type.attributeTypeDescription),
    )
    return tabs({
      label: t('Filter by'),
      value: this.kind,
      choices: [choice('badges', t('Badges')), ...types],
      onChange: kind => {
        this.kind = kind
      },
    })
  }

  /**
   * Leaves out units without a name and those already chosen. They are compared with isSameUnit
   * because unitsOf builds new objects each time, so the same unit need not be the same object.
   */
  private choosable(units: RewardUnit[]) {
    return html`<div class="rnr-chips">
      ${units
        .filter(unit => unit.name && !this.selected.some(isSameUnit(unit)))
        .map(
          unit => html`<button class="chip" type="button" @click=${() => this.select([...this.selected, unit])}>
            <i class="bi bi-plus-lg"></i>${unit.name}
          </button>`,
        )}
    </div>`
  }

  /**
   * Shows the chosen units of all kinds together, whichever tab is open. The search text has a
   * chip without a button, so it goes with Clear all and not by itself. A unit is removed by
   * identity, as it comes from the very array that is filtered.
   */
  private chosen() {
    const { filter } = this.options
    return html`
      <div class="head"><h2 aria-live="polite">${t('Filters')} (${filter.countWith(this.selected)})</h2></div>
      <div class="rnr-chips">
        ${filter.searchText ? html`<span class="chip"><i class="bi bi-search"></i>${filter.searchText}</span>` : nothing}
        ${this.selected.map(
          unit => html`<button
            class="chip active"
            type="button"
            aria-label="${t('Remove')} ${unit.name}"
            @click=${() => this.select(this.selected.filter(other => other !== unit))}
          >
            ${unit.name}<i class="bi bi-x-lg"></i>
          </button>`,
        )}
      </div>`
  }
}
