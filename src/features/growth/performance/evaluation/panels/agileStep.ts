import { html, t } from '#frame/view'
import { icon } from '#ui/icon'
import { starRating, stars } from '#ui/stars'
import { emptyState } from '#ui/states'
import { type Container, isReadOnly } from '../../shared/container'
import { postsCard } from '../../shared/postCard'
import type { AgileRecord, PanelEvaluation } from './evaluation.server'
import { levels, seesManagersPart } from './scores'

type Rate = (record: AgileRecord, rating: number) => void

function ratings(record: AgileRecord, container: Container, rate: Rate) {
  const raters = [
    [levels.employee, t('Self rating')],
    [levels.manager, t('Manager rating')],
  ] as const
  const seen = raters.filter(([level]) => level === levels.employee || seesManagersPart(container))
  return html`${seen.map(([level, label]) => {
    const value = record.lstAgileRatings.find(({ LevelId }) => LevelId === level)?.Rating ?? 0
    if (level === container.LevelId && !isReadOnly(container)) {
      const id = `agile_${record.tblCompetencyMasterID}`
      return starRating({ id, label: t('Your rating'), value, onChange: rating => rate(record, rating) })
    }
    return value ? html`<p class="box justify-content-between">${label} ${stars(value)}</p>` : ''
  })}`
}

/** What the employee has posted, competency by competency, each to be rated. */
export const agileStep = ({ lstAgile }: PanelEvaluation, container: Container, rate: Rate) =>
  lstAgile.length
    ? html`<div class="stack">
        ${lstAgile.map(record => postsCard(record, { isOpen: true, below: ratings(record, container, rate) }))}
      </div>`
    : emptyState({ icon: icon('lightning-charge'), title: t('No agile posts') })
