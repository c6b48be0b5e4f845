/*
 * Builds the table of an evaluation's scores, one row for each score record, with the goal score,
 * the total and, where the configuration has them, the competencies between the two.
 */
import { html, nothing, t } from '#frame/view'
import { type Column, table } from '#ui/table'
import type { EvaluationConfig, EvaluationScore } from './evaluation.server'
import { scaleOf } from './ratingScale'

/**
 * Only undefined gives the dash, so a score of 0 still shows. Without a scale, or with a scale of
 * 0, the bare score stands: 3 with a scale of 5 reads "3 / 5", without one just 3.
 */
export const outOf = (score: number | undefined, scale: number | undefined) =>
  score === undefined ? '–' : scale ? `${score} / ${scale}` : score

/** The scores by level, lowest first. */
export function scoreTable(
  scores: EvaluationScore[],
  config: EvaluationConfig,
  competencyScale: number | undefined,
) {
  const { evalConfigTab, ratingMaster, scaleMaster } = config
  const competencies: Column<EvaluationScore> = {
    label: `+ CS [${scaleMaster?.competencyWeightage ?? ''}%]`,
    cell: row => outOf(row.competencyScore, competencyScale),
    isNumber: true,
  }
  // A missing evalConfigTab leaves the competencies out, but one that doesn't say isCompetency
  // keeps them.
  const hasCompetencies = evalConfigTab && evalConfigTab.isCompetency !== false
  return html`<section class="card card-body py-1">
    ${table({
      label: t('Scores'),
      rows: scores.toSorted((one, other) => one.levelId - other.levelId),
      columns: [
        {
          label: t('Actors'),
          cell: row => html`${row.evaluatorName}<small class="d-block">${t('Level')} ${row.levelId}</small>`,
        },
        { label: t('Goals'), cell: row => outOf(row.goalScore, scaleOf(ratingMaster)), isNumber: true },
        ...(hasCompetencies ? [competencies] : []),
        { label: t('Total'), cell: row => row.totalScore ?? '–', isNumber: true },
      ],
    })}
    ${hasCompetencies ? html`<p class="small">${t('CS: the competencies, with their share of the total.')}</p>` : nothing}
  </section>`
}
