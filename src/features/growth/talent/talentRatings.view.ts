/*
 * Shows a person's ratings and salary by year, as a chart with the latest rating above it. The two
 * histories are loaded separately, merged by growthByYear and drawn together. Either can fail
 * alone: its failure gets a line of its own, and the chart is still drawn from the other.
 */
import { isOwnCode } from '#base/identity'
import { html, nothing, t, View } from '#frame/view'
import { chart } from '#ui/chart'
import { Following } from '#ui/following'
import { icon } from '#ui/icon'
import { money } from '#ui/money'
import { section } from '#ui/section'
import { stars } from '#ui/stars'
import { emptyState, failedLine, loadingRows } from '#ui/states'
import { growthByYear } from './rules'
import { getAnnualSalaryData, getOverallAnalyticsHistory, getTalentCardConfiguration } from './talent.server'

/** A company may keep people's own ratings from them. */
async function visibleRatings(employeeCode: string) {
  // The setting concerns the user's own card; for another person's code it isn't even requested.
  if (isOwnCode(employeeCode)) {
    const { selfRatingVisible } = await getTalentCardConfiguration()
    // An empty setting or '1' shows the ratings, another value such as '0' hides them. The early
    // return also keeps the ratings from being requested, and the empty list looks like a missing
    // history rather than a failure.
    if (selfRatingVisible && selfRatingVisible !== '1') return []
  }
  return getOverallAnalyticsHistory(employeeCode)
}

type Years = ReturnType<typeof growthByYear>

function latestRating(years: Years) {
  // Takes the last rated entry, so the years must run from old to new. With 3 for 2022, 4 for 2023
  // and no rating for 2024, it gives 4 and 2023.
  const latest = years.findLast(({ rating }) => rating !== undefined)
  if (!latest) return nothing
  return html`<p class="box flex-wrap justify-content-between">
    <span><b>${t('Rating')} ${latest.rating}</b><small>${latest.year}</small></span>${stars(latest.rating)}
  </p>`
}

function growthChart(years: Years) {
  // A year without a salary keeps its place as undefined, so that the values stay in line with the
  // year labels.
  const salary = { name: t('Annual salary'), values: years.map(one => one.salary?.toNumber()), format: money }
  const rating = { name: t('Rating'), values: years.map(one => one.rating) }
  // Empty series go before the index is given out. With both present the rating has index 1 and
  // gets the second axis; with ratings alone it has index 0 and uses the main one.
  const series = [salary, rating]
    .filter(({ values }) => values.some(value => value !== undefined))
    .map((one, index) => ({ ...one, kind: 'line' as const, isOnSecondAxis: index > 0 }))
  return chart({ label: t('Growth by year'), labels: years.map(({ year }) => year), series })
}

/** A person's ratings and salary over the years. */
export default class TalentRatings extends View<{ employeeCode: string }> {
  private ratings = new Following(this, () => this.options.employeeCode, visibleRatings)
  private salaries = new Following(this, () => this.options.employeeCode, getAnnualSalaryData)

  private growth() {
    const { ratings, salaries } = this
    // As high as the chart, so that what stands below keeps its place.
    if (ratings.isLoading || salaries.isLoading) return loadingRows(6)
    // A list that has no value counts as empty, which lets the other one be drawn without it.
    const years = growthByYear(ratings.value ?? [], salaries.value ?? [])
    if (years.some(({ rating, salary }) => rating !== undefined || salary))
      return html`<div class="card card-body form">${latestRating(years)} ${growthChart(years)}</div>`
    // Nothing can be drawn, but a request failed, so it would be wrong to say that there is no
    // history. The failure lines in render speak instead.
    if (ratings.error || salaries.error) return nothing
    return emptyState({ icon: icon('graph-up-arrow'), title: t('No history yet') })
  }

  override render() {
    return section(
      { title: t('Over the years') },
      html`<div class="stack">
        ${this.growth()} ${failedLine(this.ratings, t('The ratings did not load'))}
        ${failedLine(this.salaries, t('The salary did not load'))}
      </div>`,
    )
  }
}
