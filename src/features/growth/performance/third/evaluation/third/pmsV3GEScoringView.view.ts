/*
 * Shows what an evaluation has scored so far and what the marks mean. The scores, the rewards and
 * the two legends are fetched here, each on its own, while the evaluated sheet comes in through
 * the options and may still be undefined. Where the details stand, and whether the evaluators'
 * averages join them, depends on the sheet being read-only.
 */
import { html, nothing, t, View } from '#frame/view'
import { facts } from '#ui/facts'
import { section } from '#ui/section'
import { Fetched } from '#ui/states'
import { detailScores, showsScores } from '../../../evaluation/board/goalDetails'
import { isReadOnly } from '../../../shared/container'
import { twoDecimals } from '../../../shared/twoDecimals'
import type { OpenSheet } from '../../openSheet'
import {
  callServiceGetCompetencyAss,
  callServiceGetOverallRatingLegend,
  callServiceGetOverallSCore,
  callServiceGetRatingLegend,
  callServiceGetRewardCount,
  type Legend,
} from './templateData.server'
import type { EvaluatedSheet } from './third.server'

/**
 * A legend that arrived with no rows drops its title too. Before there is a value, length is
 * undefined rather than 0, so the section stands and `show` fills it.
 */
const legendSection = (title: string, legend: Fetched<Legend>) =>
  legend.value?.length === 0
    ? nothing
    : section(
        { title },
        legend.show(
          rows => html`<ul class="list-group">
            ${rows.map(({ Rating, Description }) => html`<li class="list-group-item"><span><b>${Description}</b></span><small class="text-nowrap">${Rating}</small></li>`)}
          </ul>`,
        ),
      )

/** Each evaluator's own, before it counts with its share. */
function goalScores(data: EvaluatedSheet) {
  // Number() makes 0 or NaN of an empty, zero or unreadable average, and both are falsy: of '3.5',
  // '0' and '' only the first stays.
  const given = data.EvaluatorRatingList.filter(({ AverageRating }) => Number(AverageRating))
  if (!given.length || !showsScores(data)) return nothing
  return section(
    { title: t('Goal score') },
    html`<div class="card card-body">
      ${facts(
        given.map(one => [
          one.ActorModel.Description || one.EvaluatorName,
          twoDecimals(Number(one.AverageRating)),
        ]),
        { isInPairs: true },
      )}
    </div>`,
  )
}

/** The tab of an evaluation with its scores, and what they mean. */
export default class Scoring extends View<{
  sheet: OpenSheet
  data?: EvaluatedSheet
  hasCompetencies: boolean
}> {
  /**
   * The two requests run side by side and merge into one record for one card, so if either fails,
   * the whole card fails.
   */
  private scores = new Fetched(this, async () => {
    const { sheet } = this.options
    const [assessment, score] = await Promise.all([
      callServiceGetCompetencyAss(sheet),
      callServiceGetOverallSCore(sheet),
    ])
    return { ...assessment, ...score }
  })
  private rewards = new Fetched(this, () => callServiceGetRewardCount(this.options.sheet))
  private ratingLegend = new Fetched(this, () => callServiceGetRatingLegend(this.options.sheet))
  private overallLegend = new Fetched(this, () => callServiceGetOverallRatingLegend(this.options.sheet))

  override render() {
    const { data, hasCompetencies } = this.options
    const card = (values: Record<string, unknown>) =>
      html`<section class="card card-body">${facts(values, { missing: '–', isInPairs: true })}</section>`
    // Who comes back to a sheet that was submitted looks for what the others gave.
    const isResult = isReadOnly(this.options.sheet)
    // Built once and placed in one of two spots below: first on a read-only sheet, after the
    // rewards on an open one.
    const given = data
      ? html`${isResult ? goalScores(data) : nothing} ${detailScores(data, hasCompetencies)}`
      : nothing
    // The count of rated competencies needs a total above zero, so "0 / 0" can't appear, while
    // none rated of eight still reads "0 / 8".
    return html`
      ${isResult ? given : nothing}
      ${section(
        { title: t('By your ratings') },
        this.scores.show(({ CompetencyScore, OverallScore, RatedCount, TotalCount }) =>
          card({
            'Overall score': OverallScore,
            'Competency score': CompetencyScore,
            'Competencies rated': !!TotalCount && RatedCount !== undefined && `${RatedCount} / ${TotalCount}`,
          }),
        ),
      )}
      <div class="mt-2">${this.rewards.show(({ RewardCount }) => card({ 'Your rewards': RewardCount }))}</div>
      ${isResult ? nothing : given} ${legendSection(t('Rating legend'), this.ratingLegend)}
      ${legendSection(t('Overall rating legend'), this.overallLegend)}`
  }
}
