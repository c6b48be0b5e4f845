/*
 * Draws the jury's votes on a nomination as three bars. `votesToDraw` picks the counts for the
 * viewer; without counts the view shows a placeholder while loading, a failure line after an
 * error, or nothing.
 */
import { html, nothing, t, View } from '#frame/view'
import type { Id } from '#server/read'
import { section } from '#ui/section'
import { coming, Fetched, failedLine } from '#ui/states'
import { getJuryMembersVotes } from './nomination.server'
import { type Viewer, votesToDraw } from './rules'

/**
 * The order must match the counts from `votesToDraw`, which are paired with it by index.
 */
const columns = ['Yes', 'No', 'Not Voted Yet']
const tallest = 100

/**
 * Bars are scaled to the largest count: 4, 1, 0 become 100, 25, 0. The floor of 1 avoids dividing
 * zero by zero when nobody has voted.
 */
function displayJuryVotesInChart(counts: number[]) {
  const inWords = columns.map((name, index) => `${t(name)} ${counts[index]}`).join(', ')
  return html`<div class="card" aria-live="polite">
    <div class="card-body jury-votes d-flex" role="img" aria-label=${inWords}>
      <small>${t('Votes')}</small>
      <div class="bars">
        ${counts.map(
          (votes, index) => html`<div
            class="bar"
            style="--v:${(votes / Math.max(1, ...counts)) * tallest}"
            data-label=${votes.toFixed(1)}
          >
            <i></i>${t(columns[index]!)}
          </div>`,
        )}
      </div>
    </div>
  </div>`
}

export default class JuryVotes extends View<{ nomineeId: Id; viewer: Viewer }> {
  private votes = new Fetched(this, () => getJuryMembersVotes(this.options.nomineeId))

  override render() {
    const counts = votesToDraw(this.votes.value ?? [], this.options.viewer)
    if (!counts && !this.votes.error) return this.votes.isLoading ? coming : nothing
    return section(
      { title: t('Jury’s Votes') },
      counts ? displayJuryVotesInChart(counts) : failedLine(this.votes, t('The votes did not load')),
    )
  }
}
