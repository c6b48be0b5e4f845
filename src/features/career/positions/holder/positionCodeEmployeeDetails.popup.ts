/*
 * Shows everything about a position in a sheet with six tabs. Choosing a tab changes the state,
 * and before the next render the tab is opened if it was not yet. Its drawing function is kept, so
 * going back to a tab shows what was read before without asking again.
 */
import { html, state, type TemplateResult, t, View } from '#frame/view'
import { sheet } from '#ui/sheet'
import { tabs } from '#ui/tabs'
import { positionLine } from '../pieces'
import type { Position } from '../positions.server'
import { attributesTab } from './attributesTab'
import { growthTab } from './growthTab'
import { approvalPathTab, historyTab, type PositionTab, personalTab, rolesTab } from './holderTabs'

/**
 * The keys are the labels before translation, and their order is the order of the tabs. `TabName`
 * follows from them.
 */
const allTabs = {
  Personal: personalTab,
  Roles: rolesTab,
  'Approval path': approvalPathTab,
  Attributes: attributesTab,
  History: historyTab,
  Growth: growthTab,
} satisfies Record<string, PositionTab>

type TabName = keyof typeof allTabs

/** All that is known of a position and its holder. A tab reads what it shows when it is first opened. */
export default class PositionCodeEmployeeDetails extends View<{ position: Position }> {
  override className = 'h-100'
  @state() private tab: TabName = 'Personal'
  private opened: Partial<Record<TabName, () => TemplateResult>> = {}

  protected override willUpdate() {
    // Has to happen before `render`, which calls the entry of the current tab without checking
    // that it exists.
    this.opened[this.tab] ??= allTabs[this.tab](this, this.options.position)
  }

  override render() {
    return sheet(this, {
      title: t('Position details'),
      body: html`
        <div class="item px-0 pt-0">${positionLine(this.options.position)}</div>
        ${tabs({
          label: t('Position details'),
          value: this.tab,
          choices: (Object.keys(allTabs) as TabName[]).map(value => ({ value, label: t(value) })),
          onChange: tab => {
            this.tab = tab
          },
        })}
        <div class="pt-2" role="tabpanel" aria-label=${t(this.tab)}>${this.opened[this.tab]!()}</div>`,
    })
  }
}
