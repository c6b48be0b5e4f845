/*
 * Draws the closing part of an evaluation and holds what a manager or reviewer enters there until
 * it is sent. One form keeps the final score, the promotion choice and its reason; they start
 * undefined, and while untouched the readers fall back to what the evaluation already holds. A
 * caller hands the evaluation and container to show for drawing, asks check before submitting, and
 * passes the request to send. The final score has a second path: a change starts a timer, and when
 * it runs out the field is rewritten with the capped number.
 */
import { after } from '#base/scope'
import { lossUnder } from '#frame/unsent'
import { type AnyView, html, nothing, t } from '#frame/view'
import { number } from '#server/read'
import { radios } from '#ui/choices'
import { facts } from '#ui/facts'
import { field } from '#ui/field'
import { Form } from '#ui/form'
import { numeric } from '#ui/numeric'
import { section } from '#ui/section'
import { type Container, isReadOnly, stepName } from '../../shared/container'
import { gradeWeights } from '../../shared/grades'
import type { PanelEvaluation, submitGoalsEvaluation } from './evaluation.server'
import { PeersInvited } from './peersInvited'
import {
  capped,
  goalScores,
  levels,
  mostScore,
  scoreRating,
  scorerName,
  scorerOf,
  scoresOf,
  seesManagersPart,
} from './scores'

/** The final score's field is put right once the reviewer has stopped typing for this long, in ms. */
const typingPause = 2000

/** The end of an evaluation: the level's scores, the choice on a promotion, and the reviewer's final score. */
export class PanelVerdict {
  readonly #host: AnyView
  readonly #form
  readonly peers: PeersInvited
  /**
   * Cancels the pending correction of the final score. Unset until the field is first changed.
   */
  #stopWaiting?: () => void

  /**
   * The evaluation comes as a function, so the panel can be built before there is one and the
   * form's check reads the current one.
   */
  constructor(
    host: AnyView,
    container: Container | undefined,
    evaluation: () => PanelEvaluation | undefined,
  ) {
    this.#host = host
    this.peers = new PeersInvited(host, container, () => evaluation()?.grade)
    this.#form = new Form(
      host,
      {
        finalScore: undefined as string | undefined,
        isRecommended: undefined as boolean | undefined,
        description: undefined as string | undefined,
      },
      () => {
        // Without a container the level counts as the employee's, and without an evaluation
        // nothing is open, so in both cases no answer is demanded. Above that level an answer
        // given earlier satisfies the check too, because promotion falls back to it. The
        // comparison is with undefined, since false, a plain "No", is an answer.
        const [sheet, level] = [evaluation(), container?.LevelId ?? levels.employee]
        const isOpen = !!sheet && level > levels.employee
        return {
          isRecommended:
            isOpen &&
            this.promotion(sheet, level).isRecommended === undefined &&
            'Please answer this question.',
        }
      },
      // The goals and their tasks open on pages of their own.
      {
        // With no container or a read-only one the name is undefined, so there is no name to keep
        // entries under. The step is part of the name, which keeps the entries of different steps
        // apart.
        keepAs: () => (container && !isReadOnly(container) && `verdict ${stepName(container)}`) || undefined,
      },
    )
  }

  /** What is told before a step that leaves it out. */
  get loss() {
    return lossUnder(this.#form.isUnsent ? t('Scores') : undefined)
  }

  /** Whether the level has said all that it is asked for. */
  check() {
    return this.#form.check()
  }

  send(submit: () => ReturnType<typeof submitGoalsEvaluation>) {
    return this.#form.send(submit)
  }

  /** What the field holds now, within its bound; the manager's total where that is no number. */
  finalScore(evaluation: PanelEvaluation) {
    // A typed number goes first, then the stored final score, then the manager's total with
    // stretch. The fallbacks use ?? so that a score of 0 counts as a score and isn't replaced by
    // the next in line.
    const totalScoreByManager = scoresOf(evaluation, levels.manager).stretchTotal
    return capped(number(this.#form.values.finalScore) ?? evaluation.FinalScore ?? totalScoreByManager)
  }

  /** The level's choice on a promotion; what it has given before stands until it is changed. */
  promotion(
    { lstPromotion }: PanelEvaluation,
    level: number,
  ): { isRecommended?: boolean; description: string } {
    const given = lstPromotion.find(({ LevelId }) => LevelId === level)
    // Defaults step in for undefined alone. With a stored "Yes", choosing "No" puts false in the
    // form and false is returned; a description that was emptied likewise stays empty instead of
    // turning back into the stored one.
    const { isRecommended = given?.IsRecommended, description = given?.Description ?? '' } = this.#form.values
    return { isRecommended, description }
  }

  /**
   * Writes the capped number back into the field. Any waiting timer is stopped first, so a direct
   * call isn't followed by a second, late correction.
   */
  calculateReviewerRating(evaluation: PanelEvaluation) {
    this.#stopWaiting?.()
    const { finalScore } = this.#form.values
    // A slip stays, for the submission to name it.
    const isSlip = !!finalScore && number(finalScore) === undefined
    // An untouched field stays undefined and goes on showing the stored score or the total. An
    // emptied one is no slip, so it is filled with whatever finalScore gives.
    if (finalScore !== undefined && !isSlip)
      this.#form.set({ finalScore: String(this.finalScore(evaluation)) })
  }

  show(evaluation: PanelEvaluation, container: Container) {
    const { LevelId } = container
    const { peers } = scoresOf(evaluation, LevelId)
    const weights = gradeWeights(evaluation.grade)
    // A weight of 60 gives "Goals (60%)"; a weight of 0 gives the bare name.
    const weighed = (name: string, weight: number) => `${t(name)}${weight ? ` (${weight}%)` : ''}`
    const isOpen = !isReadOnly(container)
    const FinalScore = seesManagersPart(container) ? evaluation.FinalScore : undefined
    const by = (name: string, values: Parameters<typeof facts>[0]) =>
      html`<div><b>${name}</b>${facts(values)}</div>`
    const isEmployee = LevelId <= levels.employee
    // One scorer's block. The weights and the peers' score are shared by the blocks, while goals,
    // agile and totals are the scorer's own. The total with stretch is passed on where it differs
    // from the plain total, so equal numbers aren't told twice.
    const scoresBy = (scorer: number) => {
      const { goal, agile, total, stretchTotal } = scoresOf(evaluation, scorer)
      // Employees aren't told the peers' feedback: with it the manager's total is another one.
      const isWhole = !isEmployee || scorer === levels.employee || !weights.peers
      return by(scorerName(scorer), [
        [weighed('Goals', weights.goals), goal],
        [weighed('Agile', weights.agile), weights.agile ? agile : undefined],
        [weighed('Peers', weights.peers), weights.peers && !isEmployee ? peers : undefined],
        ['Total score', isWhole ? total : undefined],
        ['With stretch', isWhole && stretchTotal !== total ? stretchTotal : undefined],
        ['Rating', !isEmployee && scoreRating(total)],
      ])
    }
    // An employee gets the manager's block next to the own one, once that part may be seen and the
    // manager's goal score is there and not 0.
    const isManagerShown =
      isEmployee && seesManagersPart(container) && goalScores(evaluation, levels.manager).goal
    // While the step is open, this level's own earlier promotion is left out of the given ones,
    // since the choice further down already shows it.
    return section(
      { title: t('Scores') },
      html`<div class="card card-body form">
        ${
          FinalScore === undefined
            ? nothing
            : by(t('Reviewer'), { 'Final score': FinalScore, 'Final rating': scoreRating(FinalScore) })
        }
        ${isManagerShown ? scoresBy(levels.manager) : nothing} ${scoresBy(scorerOf(LevelId))}
        ${weights.peers && !peers ? this.#withoutPeers(LevelId, weights.peers) : nothing}
        ${seesManagersPart(container) ? evaluation.lstPromotion.filter(one => !isOpen || one.LevelId !== LevelId).map(givenPromotion) : nothing}
        ${isOpen && LevelId === levels.reviewer ? this.#finalScoreField(evaluation) : nothing}
        ${isOpen && LevelId > levels.employee ? this.#promotionChoice(evaluation, LevelId) : nothing}
      </div>`,
    )
  }

  /**
   * Reached when peers carry weight but have no score. Higher levels are told that the share
   * counts as 0; an employee gets the invitation while peers are missing, and otherwise a note
   * that the own score leaves them out.
   */
  #withoutPeers(level: number, weight: number) {
    if (level > levels.employee)
      return html`<small>${t("Peers' feedback is {weight}% of the total score, and counts as 0 here.", { weight })}</small>`
    return this.peers.isMissing
      ? this.peers.invitation()
      : html`<small>${t("Your own score is without peers' feedback, which is {weight}% of the final one.", { weight })}</small>`
  }

  #finalScoreField(evaluation: PanelEvaluation) {
    const score = this.finalScore(evaluation)
    // A new change cancels the timer of the one before, so the correction waits for a full pause
    // of 2000 ms. The host's signal goes along to tie the wait to the host.
    const bound = this.#form.bind('finalScore', () => {
      this.#stopWaiting?.()
      this.#stopWaiting = after(
        typingPause,
        () => this.calculateReviewerRating(evaluation),
        this.#host.signal,
      )
    })
    // The value has to follow the spread of bound to take effect. It shows the raw text while
    // there is some, so typing isn't overwritten at once, whereas the rating beside it already
    // goes by the capped score.
    return html`<div class="row">
      <div class="col">${field({ label: t('Final score'), inputMode: 'decimal', typing: numeric({ whole: 3, decimals: 15 }), note: t('From 0 to {most}', { most: mostScore }), ...bound, value: bound.value ?? score })}</div>
      <div class="col">
        <p class="box h-100" role="status"><span><small>${t('Final rating')}</small><b>${scoreRating(score)}</b></span></p>
      </div>
    </div>`
  }

  /**
   * The choice shows the stored answer until a new one is made, and the reason is asked for after
   * a "Yes" alone.
   */
  #promotionChoice(evaluation: PanelEvaluation, level: number) {
    const form = this.#form
    const { isRecommended, description } = this.promotion(evaluation, level)
    return html`
      ${radios({
        label: t('Recommend for promotion?'),
        isInline: true,
        choices: [
          { value: true, label: t('Yes') },
          { value: false, label: t('No') },
        ],
        ...form.bind('isRecommended', { shown: isRecommended }),
        isRequired: true,
      })}
      ${isRecommended ? field({ label: t('Why'), type: 'textarea', maxLength: 1000, ...form.bind('description', { shown: description }) }) : nothing}`
  }
}

/**
 * Any level other than the reviewer's is labelled as the manager.
 */
function givenPromotion({ LevelId, IsRecommended, Description }: PanelEvaluation['lstPromotion'][number]) {
  const who = LevelId === levels.reviewer ? t('Reviewer') : t('Manager')
  const choice = IsRecommended ? t('recommended for promotion') : t('not recommended for promotion')
  return html`<p class="box py-2"><span><b>${who}: ${choice}</b><small>${Description}</small></span></p>`
}
