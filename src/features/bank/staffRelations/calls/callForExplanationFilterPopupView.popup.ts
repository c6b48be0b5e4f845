/*
 * Lets the user tick the statuses by which calls are filtered, beginning with those selected now.
 * The ticks stay within the popup until "Apply" stores them for the session, while "Reset" stores
 * an empty list at once.
 */
import { sessionVars } from '#base/vars'
import { html, state, t, View } from '#frame/view'
import { tick } from '#ui/field'
import { sheet } from '#ui/sheet'
import { toggled } from '#ui/toggled'
import { button, buttonRow } from '../../staffButtons'
import { callForExpFilterOptions, getSelectedSundriesFilters } from './statusFilter'

export default class StatusFilter extends View<unknown, boolean> {
  @state() private ticked = getSelectedSundriesFilters()

  /**
   * Stores before it closes, so whoever waits for the popup's answer already finds the new choice.
   */
  private apply(statuses: string[]) {
    sessionVars.sundriesStatuses = statuses
    this.close(true)
  }

  override render() {
    return sheet(this, {
      title: t('Filter by status'),
      body: html`${callForExpFilterOptions.map(status =>
        tick({
          label: t(status),
          isOn: this.ticked.includes(status),
          onChange: () => {
            this.ticked = toggled(this.ticked, status)
          },
        }),
      )}`,
      foot: buttonRow(
        button('Reset', () => this.apply([])),
        button('Apply', () => this.apply(this.ticked), 'main'),
      ),
    })
  }
}
