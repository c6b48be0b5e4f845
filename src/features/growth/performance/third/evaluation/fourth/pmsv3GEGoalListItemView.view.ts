/*
 * Lets an evaluator enter an actual and a rating for one goal, suggests the rating that follows
 * from the actual, and saves both for the level of the sheet. `init` fills the form from the saved
 * marks; leaving the actual's field or pressing Enter there leads through `actualEntered` to
 * `deriveRating`, which writes its answer into the form. Saving waits for such an answer, sends
 * the mark and then updates the shared goal record. `asked` and `ratedActual` keep the same actual
 * from being rated twice when the field is left again.
 */
import { loading } from '#frame/loader'
import { showPopup, tell } from '#frame/popups'
import { toastAlert } from '#frame/toast'
import { html, nothing, t, View } from '#frame/view'
import { isAborted } from '#server/errors'
import { failureText } from '#server/servers'
import { facts } from '#ui/facts'
import { Form } from '#ui/form'
import { isReadOnly } from '../../../shared/container'
import { evaluatedBadge, weightText } from '../../../shared/goalFacts'
import { markName } from '../../../shared/goalMark'
import { measureText } from '../../../shared/measures'
import { evaluatorName } from '../../../shared/people'
import { authenticateUserForPMS } from '../../../shared/request'
import { unitOf } from '../../../shared/units'
import { commentsButton } from '../../comments/commentList'
import type { OpenSheet } from '../../openSheet'
import type { EvaluationConfig } from '../evaluation.server'
import { goalAttachment, goalDocument } from '../goalDocument'
import { actualInput, marksTable, ratingInput } from '../markInputs'
import { asksOf, markFaults } from '../ratingScale'
import {
  addGoalDocument,
  callServiceDeleteDocument,
  type FourthGoal,
  getAutoRatingValue,
  saveEvaluationRating,
} from './fourth.server'
import { actualAsSent, commentCounter, levelMark, startingMark } from './levels'

interface Options {
  sheet: OpenSheet
  config: EvaluationConfig
  /** The page's own record: what is saved here is written into it. */
  goal: FourthGoal
  /**
   * Called after the goal record holds the new mark, so the listener may read it.
   */
  onSaved: () => void
}

/** One goal of an evaluation, rated in its list. */
export default class GoalCard extends View<Options> {
  /**
   * `ratedActual` and `derived` are form values rather than plain fields, so they are kept and
   * restored with the input. After a return, an actual that differs from `ratedActual` shows that
   * its rating is still due.
   */
  private form = new Form(
    this,
    {
      actual: '',
      rating: '',
      /** The last actual that a rating was derived from here, and that rating. */
      ratedActual: '',
      derived: '',
    },
    mark => markFaults(mark, this.options.config.ratingMaster, this.options.config.settings),
    { keepAs: () => markName(this.options.sheet, this.options.goal.id) },
  )
  private document = goalDocument(this, {
    add: async fileName => {
      const { goal } = this.options
      // The record changes only after the server has given an id; if the request fails, the goal
      // keeps what it had.
      goal.goalDocument = { documentId: await addGoalDocument(goal.id, fileName), fileName }
      return goal.goalDocument.documentId
    },
    remove: async documentId => {
      await callServiceDeleteDocument(documentId)
      this.options.goal.goalDocument = undefined
    },
  })

  /**
   * The save waits for this. It isn't cleared afterwards, since waiting for a finished promise
   * costs nothing.
   */
  private deriving?: Promise<void>
  /** The actual whose rating is on its way. */
  private asked?: string
  /** The rating that the form started with. */
  private recorded = ''

  override init() {
    const { sheet, config, goal } = this.options
    const { goalDocument: stored } = goal
    const mark = startingMark(goal, sheet.LevelId, config)
    // Kept apart from the form so that `deriveRating` can tell a rating the user has chosen from
    // the one that stood there at the start.
    this.recorded = mark.rating
    // The starting actual counts as rated already, so passing through an untouched field asks for
    // nothing.
    this.form.reset({ ...mark, ratedActual: mark.actual, derived: '' })
    this.document.set(stored?.fileName ? [goalAttachment(stored.documentId, stored.fileName)] : [])
    // What waited for the user's return stands there now; its rating may not have come before they left.
    if (this.form.isChanged) this.onActualOutOfFocus()
  }

  private get unit() {
    return unitOf({ id: this.options.goal.goalUOM })
  }

  private get target() {
    return measureText(this.unit, this.options.goal.goalTarget)
  }

  /**
   * A missing setting counts as true; only an explicit false switches the derived ratings off, and
   * with them the check in `actualEntered`.
   */
  private get ratesActuals() {
    return this.options.config.evalConfigTab?.isAutoRatingApplicable !== false
  }

  /**
   * Asks only for a numeric unit and a new actual: if “80” is already rated or its rating is on
   * its way, leaving the field again does nothing.
   */
  private onActualOutOfFocus = () => {
    const { actual, ratedActual } = this.form.values
    this.actualEntered(this.unit.field === 'number' && actual !== ratedActual && actual !== this.asked)
  }

  /**
   * Runs at each key, so a whole part below zero is noticed while typing. Enter asks for a rating
   * whatever the unit is, and even if this actual was rated before.
   */
  private onActualChanged = ({ key }: KeyboardEvent) => this.actualEntered(key === 'Enter')

  private actualEntered(wantsRating: boolean) {
    if (!this.ratesActuals) return
    // “12.7” gives 12 and “-5” gives -5, which empties the field. An empty field or a lone “-”
    // gives NaN, which fails both comparisons, so nothing happens.
    const wholePart = Number.parseInt(this.form.values.actual, 10)
    if (wholePart < 0) {
      this.form.set({ actual: '' })
      tell('Goal Target should be greater than 0.')
    } else if (wholePart >= 0 && wantsRating && asksOf(this.options.config.settings).rating)
      this.deriving = this.deriveRating()
  }

  /**
   * The rating follows the actual until the user types another. An answer that comes after they have typed on is dropped;
   * without one, the former actual's rating goes.
   */
  private async deriveRating() {
    const asked = this.form.values
    const ratedActual = asked.actual
    // The rating may be replaced if it is empty or still the one that was derived last, or, with
    // none derived yet, the recorded one. Start with “3” and it follows; once the user picks “4”,
    // it stays “4”.
    const follows = !asked.rating || asked.rating === (asked.derived || this.recorded)
    this.asked = ratedActual
    try {
      const derived = await getAutoRatingValue(ratedActual, this.options.goal.id, this.unit.id, this.signal)
      const { form } = this
      if (form.values.actual !== ratedActual) return
      // The actual still matches here, so the derived rating is noted in any case. The visible
      // rating changes only if no form value was touched during the request, which the comparison
      // of the `values` objects tells; a choice made meanwhile wins.
      form.set({ ratedActual, derived, ...(form.values === asked && follows && { rating: derived }) })
    } catch (error) {
      if (isAborted(error)) return
      toastAlert(failureText(error), 3000)
      // Emptying `ratedActual` as well makes the actual count as unrated, so leaving the field
      // asks again.
      if (this.form.values === asked && follows && this.unit.field === 'number')
        this.form.set({ rating: '', ratedActual: '' })
    } finally {
      // A later request for another actual may have put its own value here, which must stay.
      if (this.asked === ratedActual) this.asked = undefined
    }
  }

  private saveGoalEvaluation = async () => {
    // Comes before the check, because the awaited answer may fill in or replace the rating that is
    // checked and sent.
    await this.deriving?.finally(loading())
    if (!this.form.check()) return
    const { sheet, config, goal, onSaved } = this.options
    const asks = asksOf(config.settings)
    const actual = actualAsSent(goal, this.form.values.actual)
    // A level that isn't asked for a rating sends an empty one, whatever the form took over at the
    // start.
    const rating = asks.rating ? this.form.values.rating : ''
    const { UserFullName } = await authenticateUserForPMS()
    await this.form.send(() => saveEvaluationRating(sheet, goal.id, { actual, rating }))
    // Replaces this level's entry instead of adding a second one: `levelMark` takes the first
    // match and would go on finding the old mark. The new entry moves to the end, and so to the
    // last row of the table.
    goal.evaluateGoalTarget = [
      ...goal.evaluateGoalTarget.filter(({ levelNumber }) => levelNumber !== sheet.LevelId),
      {
        levelNumber: sheet.LevelId,
        evaluatorName: UserFullName,
        actualGoalTargetValue: actual,
        goalRating: rating,
      },
    ]
    onSaved()
  }

  private showCommentDetailsPopup = async () => {
    const { sheet, goal } = this.options
    const changed = await showPopup('pmsV3Comment', {
      from: 'EVAL_GOAL',
      sheet,
      goalId: goal.id,
      goalName: goal.goalName,
    })
    // A popup that gives no result leaves the count as it was. Once set, this count takes
    // precedence over `commentCounter` in `render`.
    goal.commentCount = changed?.commentCount ?? goal.commentCount
    this.requestUpdate()
  }

  private inputs() {
    const { ratingMaster, settings } = this.options.config
    const asks = asksOf(settings)
    const { actual, rating, ratedActual, derived } = this.form.values
    // Points out the derived rating when the field holds a different one, but only while the
    // actual is still the one it was derived from.
    const isOther = !!derived && derived !== rating && actual === ratedActual
    const isToFollow = this.ratesActuals && asks.rating && !this.recorded && this.unit.field === 'number'
    const note = isToFollow ? t('Your rating follows from it.') : undefined
    // The listeners sit on the wrapper, which works because `focusout` and `keyup` bubble, unlike
    // `blur`.
    const actualField = asks.actual
      ? html`<div @focusout=${this.onActualOutOfFocus} @keyup=${this.onActualChanged}>${actualInput(this.unit, this.target, { note, ...this.form.bind('actual') })}</div>`
      : nothing
    const ratingField = asks.rating ? ratingInput(ratingMaster, this.form.bind('rating')) : nothing
    return html`
      ${this.ratesActuals ? [actualField, ratingField] : [ratingField, actualField]}
      ${isOther ? html`<small role="status">${t('This actual gives a rating of {rating}.', { rating: derived })}</small>` : nothing}`
  }

  override render() {
    const { sheet, config, goal } = this.options
    // A read-only sheet loses the inputs and the Save button, and shows the document part only if
    // a document is there.
    const isOpen = !isReadOnly(sheet)
    const marks = goal.evaluateGoalTarget.map(one => ({
      name: evaluatorName(one.evaluatorName, one.levelNumber),
      actual: one.actualGoalTargetValue,
      rating: one.goalRating,
    }))
    const count = goal.commentCount ?? commentCounter(goal, sheet.LevelId, config.settings)
    return html`<article class="card card-body form" aria-label=${goal.goalName}>
      <div>
        <div class="d-flex align-items-start justify-content-between gap-2">
          <h3 class="h2 m-0">${goal.goalName || t('Goal')}</h3>
          ${evaluatedBadge(!!levelMark(goal, sheet.LevelId))}
        </div>
        <small>${goal.goalDescription}</small>
      </div>
      ${facts({ Weightage: weightText(goal.goalWeightage), Target: this.target })}
      ${marksTable(marks, this.unit, config.ratingMaster)} ${isOpen ? this.inputs() : nothing}
      ${isOpen || this.document.list.length ? this.document.show({ isReadOnly: !isOpen }) : nothing}
      <div class="d-flex gap-2">
        ${commentsButton(goal.goalName, count, this.showCommentDetailsPopup)}
        ${isOpen ? html`<button class="btn btn-light btn-sm flex-fill" @click=${this.saveGoalEvaluation}>${t('Save')}</button>` : nothing}
      </div>
    </article>`
  }
}
