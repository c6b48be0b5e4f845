/*
 * Draws competencies as cards grouped by cluster, and a table of what each adds to each
 * evaluator's score. The cards show ratings by their names in the legend, while the table takes
 * its numbers from the score helpers. A competency with weightage 20 that is rated 3 in a legend
 * of five adds 20 × 3 / 5 = 12. One that is not rated shows a dash, and adds nothing to the total
 * in the foot.
 */
import { html, nothing, type TemplateResult } from 'lit'
import { t } from '#base/translate'
import { badge } from '#ui/badge'
import { table } from '#ui/table'
import type { Cluster, PmsCompetency } from './competencies.server'
import { competencyEntry, scoreOf, weightageScore } from './competencyScore'
import { weightText } from './goalFacts'
import { evaluatorName } from './people'
import { twoDecimals } from './twoDecimals'

/** The button under each competency. */
interface Action {
  /**
   * Asked anew for each competency, so the wording can depend on whether it is rated already.
   */
  label: (competency: PmsCompetency) => string
  run: (competency: PmsCompetency) => void
}

/**
 * Ratings count from 1 and the legend from 0, so a 3 takes its name from index 2. A rating without
 * a name in the legend shows as its number. Zero or no rating reads as pending, which is why the
 * test comes before the lookup.
 */
const ratings = ({ CompetencyEvaluatorList, RatingDetails }: PmsCompetency) =>
  CompetencyEvaluatorList.map(
    ({ EvaluatorName, LevelId, Rating, Comment }) => html`<div class="box py-2">
      <span class="flex-fill"><b>${evaluatorName(EvaluatorName, LevelId)}</b><small>${Comment}</small></span>
      ${Rating ? badge('primary', RatingDetails[Rating - 1]?.RatingName || String(Rating)) : badge('warning', 'Pending')}
    </div>`,
  )

/**
 * Without an action the card is only for reading. The button's spoken label adds the competency's
 * name, as the visible label may be the same on many cards.
 */
const competencyCard = (competency: PmsCompetency, action?: Action) => html`
  <article class="card" aria-label=${competency.CompetencyName}>
    <div class="card-body stack">
      <div>
        <div class="d-flex justify-content-between gap-2">
          <b>${competency.CompetencyName}</b><small>${weightText(competency.Weightage)}</small>
        </div>
        <small>${competency.CompetencyDescription}</small>
      </div>
      ${ratings(competency)}
      ${
        action
          ? html`<button
              class="btn btn-light btn-sm"
              aria-label="${action.label(competency)}: ${competency.CompetencyName}"
              @click=${() => action.run(competency)}
            >
              ${action.label(competency)}
            </button>`
          : nothing
      }
    </div>
  </article>`

/** The competencies by cluster, each with the ratings given so far. */
export const competencyCards = (clusters: Cluster[], action?: Action): TemplateResult =>
  html`${clusters.map(
    ({ ClusterName, CompetenciesList }) => html`
      ${ClusterName ? html`<div class="head"><h2>${ClusterName}</h2></div>` : nothing}
      <div class="stack">${CompetenciesList.map(one => competencyCard(one, action))}</div>`,
  )}`

/** What each competency adds to each evaluator's score. */
export const competencyWeightageScore = (clusters: Cluster[]): TemplateResult => html`
  <div class="head"><h2>${t('Weightage score')}</h2></div>
  <section class="card card-body">
    ${table({
      label: t('Weightage score'),
      rows: clusters.flatMap(({ CompetenciesList }) => CompetenciesList),
      columns: [
        { label: t('Competency'), cell: one => one.CompetencyName, foot: t('Total') },
        ...weightageScore(clusters).map(({ level, name, totalScore }) => ({
          label: name,
          isNumber: true,
          cell: (one: PmsCompetency) =>
            competencyEntry(one, level)?.Rating ? twoDecimals(scoreOf(one, level)) : '–',
          foot: totalScore,
        })),
      ],
    })}
  </section>`
