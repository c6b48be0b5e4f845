/*
 * Lets an assessor rate the competencies of the handed container and submit the whole, or shows
 * the scores that follow. A rating goes through two popups, level and comment, then to the server,
 * after which the clusters are loaded again. What was chosen but not sent lives in UnsentRatings,
 * which later popups start from and which submission warns about. Cards, scores and the submitted
 * total are all computed from the loaded clusters.
 */
import { loading } from '#frame/loader'
import { confirm, showPopup, tell } from '#frame/popups'
import { toastAlert } from '#frame/toast'
import { lossUnder } from '#frame/unsent'
import { html, nothing, state, t } from '#frame/view'
import type { Id } from '#server/read'
import { HandedPage } from '#ui/handedPage'
import { endStep } from '#ui/sending'
import { Fetched } from '#ui/states'
import {
  type Cluster,
  type PmsCompetency,
  pmsGetEvaluationCompetencyData,
  pmsRateCompetency,
  pmsSubmitAssessment,
} from '../shared/competencies.server'
import { competencyCards, competencyWeightageScore } from '../shared/competencyCards'
import { allRated, competencyEntry, totalScore } from '../shared/competencyScore'
import {
  type Container,
  type ContainerList,
  isReadOnly,
  leaveFor,
  openedContainer,
} from '../shared/container'
import { mayChange } from '../shared/guard'
import { sheetHeading } from '../shared/sheetHeading'
import { toWork } from '../shared/toWork'
import { UnsentRatings } from '../shared/unsentRatings'

/** The open container's competencies, or the scores that follow from them. */
export class Assessment extends HandedPage<Container> {
  /**
   * Runs while the object is being constructed. A subclass that overrides opened() must not rely
   * on its own fields there, as they are not set yet.
   */
  protected readonly given = this.opened()
  /**
   * The list to which a finished submission returns; a subclass can name another.
   */
  protected readonly list: ContainerList = 'pmsMainGoalsList'
  private clusters = new Fetched(this, () => pmsGetEvaluationCompetencyData(this.handed))
  @state() private showsScore = false
  /**
   * Given as a function, so the container is looked up when it is needed.
   */
  private unsent = new UnsentRatings(this, () => this.given)

  protected opened(): Container | undefined {
    return openedContainer(this)
  }

  /**
   * Separate from rate so that a subclass can ask in another way. A result that is empty or
   * undefined ends the rating without sending.
   */
  protected askForComment(competencyId: Id, comment: string | undefined) {
    return showPopup('pmsComment', { source: 'competencyRating', competencyId, comment })
  }

  /**
   * An arrow function, because render hands it over as the action's run and it would lose its this
   * as a plain method.
   */
  private rate = async (competency: PmsCompetency) => {
    if (!mayChange('evaluation')) return
    const { CompetencyId } = competency
    // An unsent choice comes before the stored one, so a rating that was broken off reopens where
    // it was left.
    const earlier = this.unsent.of(CompetencyId) ?? competencyEntry(competency)
    const rating = await showPopup('pmsEvaluateRating', { competency, rating: earlier?.Rating })
    if (!rating) return
    // Kept before the comment is asked for. Closing the comment popup then leaves the new level as
    // unsent instead of losing it.
    this.unsent.choose(competency, rating)
    const comment = await this.askForComment(CompetencyId, earlier?.Comment)
    if (!comment) return
    await this.unsent.send(CompetencyId, { Rating: rating, Comment: comment }, () =>
      pmsRateCompetency(competency, rating, comment),
    )
    // Reloads because the cards and the total read the stored entries, not the ones just sent.
    await this.clusters.load().finally(loading())
  }

  /**
   * Checks that all are rated, asks for confirmation, ends the step and then leaves. The total is
   * computed from the loaded clusters, so a level that was chosen but not sent does not count in
   * it.
   */
  private async submitAssessment(container: Container, clusters: Cluster[]) {
    if (!mayChange('evaluation')) return
    if (!allRated(clusters))
      return tell('Please rate all competencies before proceed to submission.', 'Alert!')
    // Finds the first competency with an unsent rating, whose name goes into the warning about
    // what would be lost. Without one the name is undefined.
    const open = clusters
      .flatMap(({ CompetenciesList }) => CompetenciesList)
      .find(({ CompetencyId }) => this.unsent.of(CompetencyId))
    const message = t('Are you sure you want to submit assessment')
    if (!(await confirm({ title: t('Confirmation'), message, btnText: t('Submit') }))) return
    await endStep(this, () => pmsSubmitAssessment(container, totalScore(clusters)), {
      loss: lossUnder(open?.CompetencyName),
    })
    toastAlert(t('Competency assessment submission successfully done.'), 3000)
    // The page may have been left while the request ran; going to the list then would pull the
    // user away from wherever they are.
    if (!this.signal.aborted) leaveFor(this.list)
  }

  override render() {
    const { handed: container, showsScore } = this
    const mayRate = !isReadOnly(container)
    const action = {
      label: (one: PmsCompetency) => t(competencyEntry(one)?.Rating ? 'Change rating' : 'Rate'),
      run: this.rate,
    }
    // The buttons below need loaded, non-empty clusters and no error, so nothing can be submitted
    // from a list that failed to load.
    const { value, error } = this.clusters
    return html`
      <main class="app-main">
        ${sheetHeading(container)}
        ${this.clusters.show(
          clusters =>
            showsScore
              ? competencyWeightageScore(clusters)
              : competencyCards(clusters, mayRate ? action : undefined),
          { empty: { title: t('No competencies'), text: t('None have been set for this appraisal.') } },
        )}
      </main>
      ${
        value?.length && !error
          ? html`<section class="app-actions d-flex gap-2">
              <button class="btn btn-light flex-fill text-nowrap" @click=${() => (this.showsScore = !showsScore)}>
                ${t(showsScore ? 'Show Evaluation' : 'Show Weightage Score')}
              </button>
              ${
                mayRate
                  ? html`<button class="btn btn-primary flex-fill" @click=${() => this.submitAssessment(container, value)}>
                      ${t('Submit')}
                    </button>`
                  : toWork(this, container)
              }
            </section>`
          : nothing
      }`
  }
}
