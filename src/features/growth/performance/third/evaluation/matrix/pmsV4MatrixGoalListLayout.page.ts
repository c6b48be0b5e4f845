/*
 * Lets the evaluator fill in one matrix goal, part by part, and saves its marks and comments
 * together. loadGoal finds the goal on the sheet and works out which parts are open to the
 * evaluator; the rest are shown to read. A field shows what the user typed, or else what
 * startingMark finds among the saved marks. Both the checks and the save read the fields through
 * markFor and commentOn, so what is checked is what is sent. A save sends new comments first, then
 * the marks, and then goes back.
 */
import { today } from '#base/days'
import { backButtonHandler } from '#frame/back'
import { html, nothing, t } from '#frame/view'
import { isSameId } from '#server/read'
import { facts } from '#ui/facts'
import { field } from '#ui/field'
import { Form } from '#ui/form'
import { HandedPage } from '#ui/handedPage'
import { avatar } from '#ui/person'
import { Fetched } from '#ui/states'
import { commentFault } from '../../../shared/comments'
import { isReadOnly } from '../../../shared/container'
import { weightText } from '../../../shared/goalFacts'
import { markName } from '../../../shared/goalMark'
import { measureText } from '../../../shared/measures'
import { faceOfNumber } from '../../../shared/people'
import { addMatrixGoalComment, sheetComment } from '../../comments/comments.server'
import { getMatrixGoals, type ManagerGoal } from '../../matrix/matrix.server'
import { type ChosenGoal, chosenGoal } from '../chosenGoal'
import { loadConfigured } from '../configuredFrame'
import { actualInput, marksTable, ratingInput } from '../markInputs'
import { asksOf, type EvaluationMark, markFaults, startingFrom } from '../ratingScale'
import { isCommented } from './finalChecks'
import { saveMatrixGoalEvaluation } from './matrixEvaluation.server'
import { partComments } from './partComments'
import { marksOf, ownPartsFirst, partMark, partsOf, unitOfPart } from './parts'

/**
 * The goal is read afresh from the sheet by its id, as the page is handed only the sheet and that
 * id. A goal that is gone gives undefined, for which render has a title.
 */
async function loadGoal({ sheet, goalId }: ChosenGoal) {
  const [perspectives, config] = await Promise.all([getMatrixGoals(sheet), loadConfigured(sheet)])
  const goal = perspectives
    .flatMap(({ matrixGoals }) => matrixGoals)
    .find(one => isSameId(one.goalId, goalId))
  if (!goal) return undefined
  const evaluator = { userId: config.userId, level: sheet.LevelId }
  // On a read-only sheet no part is open, which takes away the inputs, the comment fields and the
  // save button at once.
  return { sheet, config, goal, evaluator, open: isReadOnly(sheet) ? [] : partsOf(goal, evaluator) }
}

type Loaded = NonNullable<Awaited<ReturnType<typeof loadGoal>>>

/**
 * The parts share one form, so the part's id keeps their fields apart: part 12 has actual12,
 * rating12 and comment12.
 */
const nameOf = (part: ManagerGoal, field: keyof EvaluationMark | 'comment') => `${field}${part.matrixGoalId}`

/**
 * The end of the tenth year from now: on any day of 2026 it is 2036-12-31.
 */
const lastDay = () => `${Number(today().slice(0, 4)) + 10}-12-31`

/**
 * Dates written as YYYY-MM-DD sort as text in the order of time, so a plain comparison will do:
 * 2037-01-01 comes after 2036-12-31.
 */
const dateFault = (part: ManagerGoal, actual: string) =>
  unitOfPart(part).field === 'date' && actual > lastDay() && 'The date is too far ahead.'

/**
 * Only the level directly before counts, and only where the settings say to copy. Each field is
 * filled on its own: with 42 and 80 from the level before and an own mark of "" and "0", the start
 * is 42 and "0".
 */
function startingMark(part: ManagerGoal, { config, evaluator }: Loaded) {
  const previous = marksOf(part).find(({ levelId }) => levelId === evaluator.level - 1)
  return startingFrom(
    config.evalConfigTab?.isPreviousCopyRating ? previous : undefined,
    partMark(part, evaluator),
  )
}

/** One matrix goal, part by part. */
export default class MatrixGoalEvaluation extends HandedPage<ChosenGoal> {
  protected readonly given = chosenGoal(this, 'pmsV4MatrixGoalEvaluationLayout')
  protected readonly list = 'pmsV3dashboard'
  private loaded = new Fetched(this, () => loadGoal(this.handed))

  /** What the user has changed. */
  private form: Form<Record<string, string | undefined>> = new Form(
    this,
    {},
    () => {
      // Relies on the goal being loaded. That holds for a save, as the button shows only once
      // there are open parts.
      const { open, config, evaluator } = this.loaded.value!
      // Only open parts are checked, so a manager is never held up by another's. A missing actual
      // is told before a date too far ahead, and a comment is asked for only while the part has
      // none from this evaluator.
      const faults = open.flatMap(part => {
        const mark = this.markFor(part)
        const { actual, rating } = markFaults(mark, config.ratingMaster, config.settings)
        return [
          [nameOf(part, 'actual'), actual || dateFault(part, mark.actual)],
          [nameOf(part, 'rating'), rating],
          [nameOf(part, 'comment'), !isCommented(part, evaluator) && commentFault(this.commentOn(part))],
        ]
      })
      return Object.fromEntries(faults)
    },
    { keepAs: () => markName(this.given?.sheet, this.given?.goalId) },
  )

  private markFor(part: ManagerGoal): EvaluationMark {
    const loaded = this.loaded.value!
    const start = startingMark(part, loaded)
    // A field the user has emptied holds "", which isn't nullish, so it stays empty and doesn't
    // jump back to the saved value. A rating that isn't asked for is left empty and is later sent
    // as null, while the actual keeps its saved value.
    const valueOf = (field: keyof EvaluationMark) => this.form.values[nameOf(part, field)] ?? start[field]
    return {
      actual: valueOf('actual'),
      rating: asksOf(loaded.config.settings).rating ? valueOf('rating') : '',
    }
  }

  private commentOn(part: ManagerGoal) {
    return this.form.values[nameOf(part, 'comment')] ?? ''
  }

  /** Each stands in the part at once: another try doesn't add it again. */
  private async addComments({ sheet, goal, open, evaluator }: Loaded) {
    // One after the other, so if the second comment fails, the first is already noted in its part
    // and only the second is left to send.
    for (const part of open.filter(one => !isCommented(one, evaluator))) {
      const Comments = this.commentOn(part)
      await addMatrixGoalComment(sheet, { goalId: goal.goalId, matrixGoalId: part.matrixGoalId }, Comments)
      // These are the three things isCommented compares; without them the new comment wouldn't be
      // found on the next try.
      const by = { CreatedById: evaluator.userId, LevelId: evaluator.level, Type: sheet.Type }
      // The part itself is changed, not a copy: the open parts and the goal's list hold the same
      // object, so both see the comment.
      part.comments = [...part.comments, sheetComment({ Comments, ...by })]
    }
  }

  private save = async () => {
    const loaded = this.loaded.value!
    const { sheet, goal, open } = loaded
    // Comments go before the marks. If the marks are then refused, the comments stay noted and
    // another save sends the marks alone.
    await this.form.send(async () => {
      await this.addComments(loaded)
      return saveMatrixGoalEvaluation(
        sheet,
        goal.goalId,
        open.map(part => ({ part, ...this.markFor(part) })),
      )
    })
    // The user may have left while the save was under way, and a step back now would take them off
    // the page they went to.
    if (!this.signal.aborted) backButtonHandler()
  }

  private inputs(part: ManagerGoal, { config }: Loaded) {
    const asks = asksOf(config.settings)
    const unit = unitOfPart(part)
    // Gives the form the value that is shown, so a field filled from a saved mark appears filled
    // before anything is typed.
    const bound = (field: keyof EvaluationMark) => {
      const value = this.markFor(part)[field]
      return { ...this.form.bind(nameOf(part, field), { shown: value }), value }
    }
    // For a unit other than a date this is false, and spreading false adds nothing.
    const limits = unit.field === 'date' && { max: lastDay() }
    return html`${asks.rating ? ratingInput(config.ratingMaster, bound('rating')) : nothing}
    ${asks.actual ? actualInput(unit, measureText(unit, part.target), { ...bound('actual'), ...limits }) : nothing}`
  }

  private partCard(part: ManagerGoal, loaded: Loaded) {
    const { employeeId, employeeName } = part.manager
    const unit = unitOfPart(part)
    const isOpen = loaded.open.includes(part)
    // The comment field goes once the evaluator has a comment here. The form's check uses the same
    // condition, so it doesn't ask for a field that isn't there.
    const lacksComment = isOpen && !isCommented(part, loaded.evaluator)
    const comment = this.form.bind(nameOf(part, 'comment'))
    return html`<article class="card card-body form" aria-label=${employeeName}>
      <div class="item p-0">
        ${avatar(employeeName, faceOfNumber(employeeId))}<span><b>${employeeName}</b></span>
        ${partComments({ ...loaded, onChanged: this.loaded.load }, loaded.goal, part)}
      </div>
      ${facts({ Weightage: weightText(part.weightage), Target: measureText(unit, part.target) })}
      ${marksTable(marksOf(part), unit, loaded.config.ratingMaster)}
      ${isOpen ? this.inputs(part, loaded) : nothing}
      ${lacksComment ? field({ label: t('Your comment'), type: 'textarea', ...comment, value: comment.value ?? '' }) : nothing}
    </article>`
  }

  private content(loaded: Loaded) {
    const { goal, evaluator } = loaded
    return html`
      <section class="card card-body gap-2">
        <h2 class="h1">${goal.goalName || t('Goal')}</h2>
        ${goal.goalDescription ? html`<p class="m-0">${goal.goalDescription}</p>` : nothing}
        <small>${t('Weightage')} ${weightText(goal.weightage)}</small>
      </section>
      ${ownPartsFirst(goal, evaluator).map(part => this.partCard(part, loaded))}`
  }

  /**
   * The save button needs a loaded goal with at least one open part, so it stays away while
   * loading, for a goal that is gone and on a read-only sheet.
   */
  override render() {
    return html`
      <main class="app-main stack">
        ${this.loaded.show(loaded => this.content(loaded), { empty: { title: t('This goal is no longer on the sheet') } })}
      </main>
      ${this.loaded.value?.open.length ? html`<section class="app-actions"><button class="btn btn-primary w-100" @click=${this.save}>${t('Save')}</button></section>` : nothing}`
  }
}
