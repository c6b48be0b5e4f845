/*
 * Lets the user walk the tree of positions, one position and its direct reports at a time.
 * `shownCode` says where the user is, and `asked` holds the arguments of the latest request.
 * Moving goes through `show`, which stays within the data at hand where that reaches far enough
 * and fetches otherwise. The search takes the place of the tree while it is open, and back closes
 * it before going up a level.
 */
import { onBack } from '#frame/back'
import { showPopup } from '#frame/popups'
import { view } from '#frame/slot'
import { html, nothing, state, t, View } from '#frame/view'
import { section } from '#ui/section'
import { emptyState, Fetched } from '#ui/states'
import { positionActions } from './actions'
import { positionCard, shownCard } from './positionCard'
import { getPositionCodeData, type Position, type PositionData } from './positions.server'
import { levelsFor, mostLevels, positionsUnder } from './tree'

/** The tree of positions: one of them, and those directly under it. */
export default class PmDashboardLayout extends View {
  /** None at the top. */
  @state() private shownCode?: string
  @state() private isSearchVisible = false
  /**
   * Read by `tree` at the moment it loads, so a plain `load()` repeats the latest request, as
   * after an action in `showList`.
   */
  private asked: Parameters<typeof getPositionCodeData> = [levelsFor(1)]
  private tree = new Fetched(this, () => getPositionCodeData(...this.asked))

  override init() {
    // The order matters: back first closes an open search, and only without one goes up a level.
    // At the top both give false.
    onBack(() => this.cancelEmployee() || this.onClickBackOnEmployee(), this.signal)
  }

  /** A company with several heads starts with their cards alone. */
  private shownIn(data: PositionData) {
    // A code that is not in the data gives undefined, not the heads, so `positions` can tell it
    // from the top.
    if (this.shownCode) return data.positionCodeData.find(one => one.positionCode === this.shownCode)
    const heads = positionsUnder(data)
    return heads.length === 1 ? heads[0] : undefined
  }

  private show(positionCode?: string, asked?: typeof this.asked) {
    this.shownCode = positionCode
    this.isSearchVisible = false
    window.scrollTo(0, 0)
    // Without `asked` the data already loaded are enough, and only the place in the tree changes.
    if (!asked) return
    // Must be set before loading, as `tree` takes its arguments from here.
    this.asked = asked
    // With a `lastLevel` of 3, a known position at level 2 has its reports loaded, so they can
    // stay on show during `load()`. One at level 3, or one that is not in the data, needs
    // `loadAnew()`.
    const { positionCodeData = [], lastLevel = 0 } = this.tree.value ?? {}
    const position = positionCodeData.find(one => one.positionCode === positionCode)
    // Those under the last level on show have yet to be fetched.
    if (position && position.level < lastLevel) this.tree.load()
    else this.tree.loadAnew()
  }

  private getEmployeeFromPositionCode = (positionCode: string) =>
    this.show(positionCode, [mostLevels, positionCode])

  private goDown({ positionCode, level }: Position, lastLevel: number) {
    // Positions on the last loaded level may have reports that were not fetched. With a
    // `lastLevel` of 3, going down to level 2 needs no request, while level 3 asks for the tree
    // from that position on.
    if (level < lastLevel) this.show(positionCode)
    else this.getEmployeeFromPositionCode(positionCode)
  }

  private get isAtTop() {
    const heads = this.tree.value ? positionsUnder(this.tree.value) : []
    // A single head is shown without being chosen, so having chosen it is the top as well.
    // Otherwise "One level up" would lead to the same card.
    return !this.shownCode || (heads.length === 1 && heads[0]!.positionCode === this.shownCode)
  }

  private onClickBackOnEmployee() {
    if (this.isAtTop) return false
    const { value, isLoading } = this.tree
    // What lies above isn't known yet.
    if (!value && isLoading) return true
    const { reportingPositionCode: above, level = 1 } = (value && this.shownIn(value)) ?? {}
    // From level 3 this is 2. If the level above is at least `mostLevels`, the position above is
    // fetched as a starting point; otherwise the tree is fetched from the top, deep enough for
    // that level. An empty code above becomes undefined, which means the top.
    const backLevel = level - 1
    if (above && backLevel >= mostLevels) this.getEmployeeFromPositionCode(above)
    else this.show(above || undefined, [levelsFor(backLevel)])
    return true
  }

  private cancelEmployee() {
    // Tells whether there was a search to close, which the back handling needs in order to go no
    // further.
    const wasVisible = this.isSearchVisible
    this.isSearchVisible = false
    return wasVisible
  }

  private showEmployeeSearch() {
    this.isSearchVisible = true
  }

  private async showList(position: Position) {
    const title = position.holderName || position.description || position.positionCode
    const action = await showPopup('quickActions', { title, actions: positionActions(position) })
    // Dismissing the popup gives no action, and an action that changed nothing gives nothing true;
    // in both cases the tree is left as it is.
    if (await action?.run()) this.tree.load()
  }

  override render() {
    return html`<main class="app-main">
      ${
        this.isSearchVisible
          ? view('positionCodeEmployeeSearch', {
              onChoose: this.getEmployeeFromPositionCode,
              onCancel: () => this.cancelEmployee(),
            })
          : html`${this.bar()} ${this.tree.show(data => this.positions(data, data.lastLevel))}`
      }
    </main>`
  }

  private bar() {
    const shown = this.tree.value && this.shownIn(this.tree.value)
    return html`<div class="d-flex align-items-center gap-2 mb-2">
      <h2 class="flex-fill">${shown?.level ? `${t('Level')} ${shown.level}` : t('Positions')}</h2>
      ${
        this.isAtTop
          ? nothing
          : html`<button class="btn btn-light btn-sm" @click=${this.onClickBackOnEmployee}>
              <i class="bi bi-arrow-up"></i>${t('One level up')}
            </button>`
      }
      <button class="btn btn-light btn-icon" aria-label=${t('Search employees')} @click=${this.showEmployeeSearch}>
        <i class="bi bi-search"></i>
      </button>
    </div>`
  }

  private positions(data: PositionData, lastLevel: number) {
    const shown = this.shownIn(data)
    // At the top without a single head, these are the heads. If a chosen code is not in the data
    // the list stays empty, so "No positions found" appears instead of the heads.
    const under = shown || !this.shownCode ? positionsUnder(data, shown) : []
    const cards = html`<div class="stack">
      ${under.map(position => positionCard(data, position, () => this.goDown(position, lastLevel)))}
    </div>`
    if (!shown) return under.length ? cards : emptyState({ title: t('No positions found') })
    return html`
      ${shownCard(data, shown, () => this.showList(shown))}
      ${section(
        { title: t('Positions under it') },
        under.length ? cards : emptyState({ title: t('No position reports to this one') }),
      )}`
  }
}
