/*
 * Shows the employee's own annual grade, the role and cohort it belongs to, and the reporting
 * authority to discuss it with. A single read supplies everything, and its state decides between
 * the cards and the text for an empty result.
 */
import { html, t, View } from '#frame/view'
import { facts } from '#ui/facts'
import { avatar } from '#ui/person'
import { Fetched } from '#ui/states'
import { noResult } from '../roleList'
import { getAnnualGrading } from './performance.server'

export default class AnnualGradingReport extends View {
  private grading = new Fetched(this, getAnnualGrading)

  override render() {
    // An answer without a grade still draws the cards, with a dash in its place; the empty text is
    // for when there is no answer to draw.
    return this.grading.show(
      ({ grade, roleDescription, cohortDescription, reporterName, reporterPhoto }) => html`<div class="stack">
        <section class="card text-bg-primary align-items-center gap-2 p-4" aria-label=${t('My Annual Grade')}>
          <span class="big"><i class="bi bi-trophy"></i></span>
          <h2>${t('My Annual Grade')}</h2>
          <p class="big">${grade || '-'}</p>
        </section>
        <section class="card gap-3 p-3">
          ${facts({ 'My Role': roleDescription, 'Cohort Description': cohortDescription }, { missing: '-' })}
          <div>
            <small>${t('You can discuss this with your Reporting Authority')}</small>
            <div class="item p-0">${avatar(reporterName, reporterPhoto)}<span><b>${reporterName || '-'}</b></span></div>
          </div>
        </section>
      </div>`,
      { empty: noResult() },
    )
  }
}
