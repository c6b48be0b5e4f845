/*
 * Lets the user pick one pay run and shows the lines of that run. The list of runs is fetched on
 * its own, and loaded again once the integration check has succeeded. The lines are keyed on the
 * selected run's value, so a new choice or a changed list decides what getPayRunLines is asked
 * for.
 */
import { html, state, t, View } from '#frame/view'
import { select } from '#ui/choices'
import { Following } from '#ui/following'
import { Fetched, failedLine } from '#ui/states'
import { checkPayRollIntegration, getPayRunLines, getPayRuns } from './paySlips.server'
import { noSlips, slipLines } from './slips'

/** The pay runs of the company's accounting service. */
export default class PayRuns extends View {
  override className = 'stack'
  @state() private chosen?: string

  private runs = new Fetched(this, getPayRuns)
  // The check may bring new pay runs in; those that are known show meanwhile.
  private check = new Fetched(this, () => checkPayRollIntegration().then(this.runs.load))
  private lines = new Following(this, () => this.run?.value, getPayRunLines)

  /**
   * Falls back to the first run when nothing is chosen or when a reloaded list no longer holds the
   * chosen one. An empty or unloaded list gives undefined, and then the lines have no key.
   */
  private get run() {
    const runs = this.runs.value ?? []
    return runs.find(({ value }) => value === this.chosen) ?? runs.at(0)
  }

  override render() {
    return html`
      ${failedLine(this.check, t('The accounting service did not answer'))}
      ${this.runs.show(
        choices => html`
          ${select({
            id: 'payrunsList',
            label: t('Pay-Runs'),
            value: this.run?.value,
            choices,
            onChange: id => {
              this.chosen = id
            },
          })}
          ${slipLines(this.lines, this.run?.label ?? '')}`,
        { empty: noSlips() },
      )}`
  }
}
