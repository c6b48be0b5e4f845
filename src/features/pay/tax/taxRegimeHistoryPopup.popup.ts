/*
 * Shows one of two sheets, chosen by `mode`: a table of the submitted regimes, or the points of
 * the self-declaration with a button to accept them. `Simulator` waits for the second and unlocks
 * submitting only if it gives true.
 */
import { html, t, View } from '#frame/view'
import { dayName } from '#ui/dayName'
import { sheet } from '#ui/sheet'
import { table } from '#ui/table'
import type { Simulation } from './simulator.server'

/**
 * Told apart by `mode`, so the compiler lets each branch read only its own data.
 */
type Options =
  { mode: 'history'; historyData: Simulation['historyData'] } | { mode: 'selfDeclaration'; points: string[] }

/** The regimes submitted so far, or the self-declaration; gives true where that was accepted. */
export default class TaxRegimeHistoryPopup extends View<Options, true> {
  override render() {
    const { options } = this
    if (options.mode === 'history')
      return sheet(this, {
        title: t('History'),
        body: table({
          label: t('History'),
          rows: options.historyData,
          columns: [
            { label: t('Regime'), cell: ({ regime }) => t(`${regime} regime`) },
            { label: t('Submitted'), cell: ({ submittedOn }) => dayName(submittedOn) },
          ],
        }),
      })
    // The Accept button is the one place that closes with true; the history has no such button.
    return sheet(this, {
      title: t('Self-declaration'),
      body: html`<ul class="mb-0 ps-3">${options.points.map(point => html`<li class="mb-2">${point}</li>`)}</ul>`,
      foot: html`<button class="btn btn-primary w-100" @click=${() => this.close(true)}>${t('Accept')}</button>`,
    })
  }
}
