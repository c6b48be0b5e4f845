import { html, nothing, t } from '#frame/view'
import { facts } from '#ui/facts'
import { section } from '#ui/section'
import { table } from '#ui/table'
import { weightText } from '../../shared/goalFacts'
import { targetText } from '../../shared/measures'
import { sumOfWeights } from '../../shared/twoDecimals'
import type { PmsUnit } from '../../shared/units'
import type { BoardGoal, BoardSheet, scoreFields } from './board.server'

export const goalDetails = (goal: BoardGoal, unit: PmsUnit | undefined, unitName: string | undefined) => html`
  ${goal.GoalDescription ? html`<p class="m-0">${goal.GoalDescription}</p>` : nothing}
  ${facts({ Weightage: goal.GoalWeightage ? weightText(goal.GoalWeightage) : undefined, Target: unit && targetText(goal, unit) })}
  ${facts({ Unit: unitName && t(unitName), Measure: goal.GoalMOP })}`

type Scored = Pick<BoardSheet, keyof typeof scoreFields>

/** Whether the policy lets the reader see what each evaluator gave. */
export const showsScores = ({ IsGoalScoreVisible, IsDetailsScoringTableVisible }: Scored) =>
  IsGoalScoreVisible || IsDetailsScoringTableVisible

/** What each evaluator's ratings come to. Where competencies count, too, both have only their share of the total. */
export function detailScores(sheet: Scored, withCompetencies = false) {
  const rows = sheet.DetailScoreViewModel.DetailScoreList
  if (!rows.length || !showsScores(sheet)) return nothing
  type Row = (typeof rows)[number]
  const competencies = ({ CompetencyScore_Wtg }: Row) => CompetencyScore_Wtg ?? '–'
  const total = ({ GoalScore_Wtg, CompetencyScore_Wtg }: Row) => {
    const weighted = [GoalScore_Wtg, CompetencyScore_Wtg].filter(score => score !== undefined)
    return weighted.length ? sumOfWeights(weighted) : '–'
  }
  const hasCompetencies = withCompetencies || rows.some(row => row.CompetencyScore_Wtg !== undefined)
  const title = hasCompetencies ? t('Overall score') : t('Scores')
  const scores = table({
    label: title,
    rows,
    columns: [
      { label: t('Actors'), cell: row => row.ActorName },
      {
        label: hasCompetencies ? t('From goals') : t('All goals'),
        cell: row => row.GoalScore_Wtg ?? '–',
        isNumber: true,
      },
      ...(hasCompetencies
        ? [
            { label: t('From competencies'), cell: competencies, isNumber: true },
            { label: t('Total'), cell: total, isNumber: true },
          ]
        : []),
    ],
  })
  return section(
    { title },
    html`<div class="card card-body py-1">
      ${scores}
      <p class="small">${hasCompetencies ? t('Each part counts with its share of the total. “–” is not rated yet.') : t('“–” is not rated yet.')}</p>
    </div>`,
  )
}
