/*
 * Draws the agile step: a card for each posted competency with its ratings below, or an empty
 * state where nothing was posted. A picked star goes to rate, which stores it through
 * giveAgileRating, then changes the record and redraws. The record belongs to the evaluation that
 * the page holds, so the new value shows without fetching the sheet again.
 */
import { html, t } from '#frame/view'
import { icon } from '#ui/icon'
import { starRating, stars } from '#ui/stars'
import { emptyState } from '#ui/states'
import { type Container, isReadOnly } from '../../shared/container'
import { mayChange } from '../../shared/guard'
import { postsCard } from '../../shared/postCard'
import { type AgileRecord, giveAgileRating, type PanelEvaluation } from './evaluation.server'
import { levels, seesManagersPart } from './scores'

async function rate(container: Container, record: AgileRecord, Rating: number, redraw: () => void) {
  const { LevelId } = container
  try {
    // The return still passes through finally, so a refused change redraws too, with the value the
    // record had before.
    if (!mayChange('evaluation')) return
    await giveAgileRating(container, record, Rating)
    // Runs after the server call, so a failed one leaves the old rating. This level's entry is
    // replaced, not added to: a second one would stay hidden behind the first that find meets.
    record.lstAgileRatings = [
      ...record.lstAgileRatings.filter(one => one.LevelId !== LevelId),
      { LevelId, Rating },
    ]
  } finally {
    redraw()
  }
}

function ratings(record: AgileRecord, container: Container, redraw: () => void) {
  const raters = [
    [levels.employee, t('Self rating')],
    [levels.manager, t('Manager rating')],
  ] as const
  // The self rating shows at each level; the manager's needs seesManagersPart.
  const seen = raters.filter(([level]) => level === levels.employee || seesManagersPart(container))
  return html`${seen.map(([level, label]) => {
    const value = record.lstAgileRatings.find(({ LevelId }) => LevelId === level)?.Rating ?? 0
    if (level === container.LevelId && !isReadOnly(container)) {
      const id = `agile_${record.tblCompetencyMasterID}`
      return starRating({
        id,
        label: t('Your rating'),
        value,
        onChange: rating => rate(container, record, rating, redraw),
      })
    }
    return value ? html`<p class="box justify-content-between">${label} ${stars(value)}</p>` : ''
  })}`
}

/** What the employee has posted, competency by competency, each to be rated. */
export const agileStep = ({ lstAgile }: PanelEvaluation, container: Container, redraw: () => void) =>
  lstAgile.length
    ? html`<div class="stack">
        ${lstAgile.map(record => postsCard(record, { isOpen: true, below: ratings(record, container, redraw) }))}
      </div>`
    : emptyState({ icon: icon('lightning-charge'), title: t('No agile posts') })
