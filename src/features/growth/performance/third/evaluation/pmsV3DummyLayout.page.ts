/*
 * Shows the evaluation's tab bar when no sheet is open; a tap moves the chosen tab, but the same
 * empty message stays below.
 */
import { html, state, t, View } from '#frame/view'
import { emptyState } from '#ui/states'
import { type EvaluationTab, tabBar, tabsOf } from './tabs'

/** The evaluation's tabs without a sheet. */
export default class BareTabs extends View {
  @state() private tab: EvaluationTab = 'goals'

  override render() {
    return html`<main class="app-main">
      ${tabBar(tabsOf('third'), this.tab, tab => (this.tab = tab))}
      ${emptyState({ title: t('No goal sheet is open') })}
    </main>`
  }
}
