/*
 * Lists a person's competencies for one cycle and frequency, with stars and the name of the
 * rating. The view's options serve as the request's argument, so they carry everything that the
 * server function needs.
 */
import { html, nothing, t, View } from '#frame/view'
import { Following } from '#ui/following'
import { icon } from '#ui/icon'
import { stars } from '#ui/stars'
import { type CompetenciesOf, getCompetencyList, type TalentCompetency } from './talent.server'

/**
 * A missing rating is told by undefined, not by falsiness: a rating of 0 still shows its rating
 * name, while undefined shows "Not rated". The stars get ratingCount as well as the rating.
 */
const row = ({ competencyName, competencyDescription, rating, ratingName, ratingCount }: TalentCompetency) =>
  html`<li class="list-group-item">
    <span>
      <b>${competencyName || t('Competency')}</b>
      ${competencyDescription ? html`<small>${competencyDescription}</small>` : nothing}
      <span class="d-flex flex-wrap align-items-center gap-2 mt-1">
        ${stars(rating, ratingCount)}<small>${rating === undefined ? t('Not rated') : ratingName}</small>
      </span>
    </span>
  </li>`

/** A person's competencies in one cycle and frequency. */
export default class TpCompetencies extends View<CompetenciesOf> {
  private competencies = new Following(this, () => this.options, getCompetencyList)

  override render() {
    return this.competencies.show(
      competencies =>
        html`<ul class="list-group" aria-label=${t('Competencies')}>${competencies.map(row)}</ul>`,
      { empty: { icon: icon('stars'), title: t('Sorry, no data found for the selected user.') } },
    )
  }
}
