/*
 * Lists a sheet's competencies as cards and, through popups, takes a rating, a comment or both for
 * the one that is tapped. `showCompetencyRating` gathers the entry; `rateCompetency` then saves
 * it, loads the cards again, has the overall score updated and tells the parent through
 * `onScored`. A rating that was chosen but not sent is held in `unsent` and comes before the
 * stored one at the next tap. On a read-only sheet the rating popup opens just to be read.
 */
import { loading } from '#frame/loader'
import { showPopup } from '#frame/popups'
import { t, View } from '#frame/view'
import { quiet } from '#server/servers'
import { Fetched } from '#ui/states'
import type { PmsCompetency } from '../../../shared/competencies.server'
import { competencyCards } from '../../../shared/competencyCards'
import { competencyEntry } from '../../../shared/competencyScore'
import { isReadOnly } from '../../../shared/container'
import { UnsentRatings } from '../../../shared/unsentRatings'
import type { OpenSheet } from '../../openSheet'
import type { LevelSettings } from '../evaluation.server'
import {
  asClusters,
  getCompetencyDetails,
  saveCompetencyRating,
  updateCompetencyOverAllScore,
} from './competencies.server'

interface Options {
  sheet: OpenSheet
  settings?: LevelSettings
  onScored: () => void
}

/** The tab of an evaluation on which the competencies are rated. */
export default class CompetencyTab extends View<Options> {
  private clusters = new Fetched(this, async () => {
    const { sheet } = this.options
    return asClusters(await getCompetencyDetails(sheet, quiet), sheet)
  })

  private unsent = new UnsentRatings(this, () => this.options.sheet)

  /**
   * Without settings this is false, so the tab asks for a rating.
   */
  private get onlyComments() {
    return !!this.options.settings?.isRatingDisabledForCompetency
  }

  private showCompetencyRating = async (competency: PmsCompetency) => {
    const { sheet, settings } = this.options
    if (isReadOnly(sheet)) return showPopup('pmsEvaluateRating', { competency, isReadOnly: true })
    const earlier = this.unsent.of(competency.CompetencyId) ?? competencyEntry(competency)
    const rating = this.onlyComments
      ? undefined
      : await showPopup('pmsEvaluateRating', { competency, rating: earlier?.Rating })
    // No rating from the popup means that the user left it, and nothing changes. Where only
    // comments are taken, a missing rating is normal and the way goes on.
    if (!rating && !this.onlyComments) return
    const written = earlier?.Comment ?? ''
    // Held before the comment is asked for, so that leaving the comment popup doesn't lose the
    // chosen rating.
    if (rating) this.unsent.choose(competency, rating)
    const asked = {
      source: 'competencyRating',
      competencyId: competency.CompetencyId,
      comment: written,
    } as const
    // Where no comment is asked for, the earlier one goes along, so that a changed rating doesn't
    // replace it with nothing. Undefined means that the popup was left, and nothing is sent, while
    // an empty text is sent like any other comment.
    const comment =
      this.onlyComments || settings?.isComment ? (await showPopup('pmsV3Comment', asked))?.text : written
    if (comment !== undefined) await this.rateCompetency(competency, rating, comment)
  }

  private async rateCompetency(competency: PmsCompetency, rating: number | undefined, comment: string) {
    const { sheet, onScored } = this.options
    await this.unsent.send(competency.CompetencyId, { Rating: rating, Comment: comment }, () =>
      saveCompetencyRating(sheet, competency, rating, comment),
    )
    // `loading()` is called at once, and what it returns runs when the load has settled, whether
    // or not it succeeded.
    await this.clusters.load().finally(loading())
    await updateCompetencyOverAllScore(sheet, competency.CompAssessmentContainerId)
    onScored()
  }

  private label = (competency: PmsCompetency) => {
    if (isReadOnly(this.options.sheet)) return t('Rating levels')
    if (this.onlyComments) return t('Comment')
    return t(competencyEntry(competency)?.Rating ? 'Change rating' : 'Rate')
  }

  override render() {
    return this.clusters.show(
      clusters => competencyCards(clusters, { label: this.label, run: this.showCompetencyRating }),
      {
        empty: { title: t('No competencies'), text: t('None have been set for this appraisal.') },
      },
    )
  }
}
