/*
 * Shows one goal of a perspective, or a form to edit it or to write a new one. Two pieces of state
 * decide which: `goalId`, undefined for a new goal, and `isEditing`. Out of them and the loaded
 * goals `place` works out where the goal stands, and the rendering, the buttons and the submit go
 * by that. A subclass brings the fields, the details and the saving, and tells through `fits`
 * which sheets it takes. What is typed is kept under `draftName`, so the user can look at other
 * goals in between.
 */
import { sessionVars } from '#base/vars'
import { trackView } from '#device/analytics'
import { backButtonHandler } from '#frame/back'
import { mayDiscard, showPopup, tell } from '#frame/popups'
import { html, nothing, state, type TemplateResult, t } from '#frame/view'
import { type Id, isSameId } from '#server/read'
import { submitting } from '#ui/form'
import { HandedPage } from '#ui/handedPage'
import { emptyState, Fetched, failedLine } from '#ui/states'
import { isReadOnly } from '../../shared/container'
import { addingNotice, goalBadge, outOf, returnedRemark, weightText } from '../../shared/goalFacts'
import { goalStrip } from '../../shared/goalInputs'
import { draftName } from '../../shared/goalMark'
import { hasStatusOf } from '../../shared/sheet'
import { fullFault, weightageBound } from '../../shared/weightage'
import { tasksOfGoal } from '../../tasks/tasksOfGoal'
import { commentsButton } from '../comments/commentList'
import { type OpenSheet, openedSheet } from '../openSheet'
import { type GoalSheet, isGoalFieldShown, type SheetGoal, type SheetPerspective } from './goalSheet'
import { addingFault } from './rules'
import { sheetVariant } from './variants'

/** Where a goal stands, or is to stand. */
export interface GoalPlace {
  goals: GoalSheet
  perspective: SheetPerspective
  /** Nothing for a new one. */
  goal?: SheetGoal
  /** The most that it may weigh. */
  bound: number
}

/** The goals of one perspective of the open sheet, one at a time: shown, edited or new. */
export abstract class EditorPage extends HandedPage<OpenSheet> {
  /**
   * Has to stand before `goalId`, which takes its first value from it, as fields are set in the
   * order in which they are written.
   */
  private readonly selected = sessionVars.selectedPerspectiveOptions
  protected readonly given: OpenSheet | undefined
  protected readonly list = 'pmsV3dashboard'
  protected goals = new Fetched(this, () => sheetVariant(this.sheet).load())
  /**
   * Units are needed by the form alone, so nobody who may not change the sheet asks for them: an
   * empty list takes their place.
   */
  protected units = new Fetched(this, async () => (this.canChange ? sheetVariant(this.sheet).units() : []))

  @state() private goalId = this.selected?.goalId
  @state() private isEditing = false

  constructor(fits: (sheet: OpenSheet) => boolean) {
    super()
    // Without a selected perspective the sheet is turned down before `fits` is asked.
    this.given = openedSheet(this, sheet => this.selected && fits(sheet))
  }

  /** Under which the form keeps what was entered, while another goal of the strip is looked at. */
  protected get draftName() {
    const { given, goalId, selected } = this
    // A goal has its id as the name. A new one is named by its perspective, such as "new in 3
    // Learning", so new goals begun under two perspectives do not mix.
    const goal = goalId ?? `new in ${selected?.model?.Id} ${selected?.model?.PerspectiveName}`
    // Where the sheet cannot be changed there is no name.
    return given && this.canChange ? draftName(given, goal) : undefined
  }

  /** Fills the form with a goal. That of a new one is empty by itself, as it goes by another name. */
  protected abstract fill(goal: SheetGoal): unknown
  protected abstract inputs(place: GoalPlace): TemplateResult
  protected abstract details(place: GoalPlace, goal: SheetGoal): TemplateResult
  /** Checks the form and sends it. */
  protected abstract save(place: GoalPlace): Promise<unknown>

  override init() {
    trackView('PMS')
  }

  protected get sheet() {
    return this.handed
  }

  protected get canChange() {
    // Opened as complete or read-only by itself: either is enough to take the form and the "Edit"
    // button away.
    return !!this.given && !this.selected?.isComplete && !isReadOnly(this.given)
  }

  /**
   * Worked out anew on each access, so after a reload it follows the fresh goals. It is undefined
   * while nothing is loaded, when the perspective or goal is gone, and for a new goal on a sheet
   * that cannot be changed.
   */
  protected get place(): GoalPlace | undefined {
    const goals = this.goals.value
    const model = this.selected?.model
    const isOpen = ({ Id }: SheetGoal) => isSameId(Id, this.goalId)
    // A new goal has no id to look for, so its perspective is found by id and name together. The
    // ids are compared as strings, by which 3 and "3" agree. A stored goal is looked for in all
    // perspectives instead.
    const perspective = goals?.Perspectives.find(({ Id, PerspectiveName, Goals }) =>
      this.goalId === undefined
        ? String(Id) === String(model?.Id) && PerspectiveName === model?.PerspectiveName
        : Goals.some(isOpen),
    )
    const goal = perspective?.Goals.find(isOpen)
    const isThere = goal || (this.goalId === undefined && this.canChange)
    if (!goals || !perspective || !isThere) return undefined
    return { goals, perspective, goal, bound: weightageBound(goals, perspective, goal) }
  }

  /** An approver is told of no bound. */
  protected weightageText({ GoalWeightage }: SheetGoal, bound?: number) {
    // Compared with undefined and not tested for truth, so that a bound of 0 is shown too.
    const isBound = bound !== undefined && !this.selected?.isComplete
    return html`${weightText(GoalWeightage)}
    ${isBound ? html`<small class="d-block fw-normal">${outOf(bound)}</small>` : nothing}`
  }

  /** Shows a goal, or the form of a new one. */
  protected showGoalDetails = (goalId?: Id) => {
    this.goalId = goalId
    // A goal chosen in the strip is shown first, even if the one before was being edited. Its form
    // comes back with "Edit".
    this.isEditing = false
  }

  private async makeGoalEditable(goal: SheetGoal) {
    await this.fill(goal)
    // `fill` may take a while, and another goal can be chosen meanwhile. Without this comparison,
    // tapping "Edit" on one goal and moving on would open the form on the other.
    this.isEditing = isSameId(this.goalId, goal.Id)
  }

  private submit = async () => {
    // The form is rendered only where there is a place, hence the assertion.
    const place = this.place!
    // The fault is worked out again at the submit and for new goals alone: a sheet at its highest
    // count can still have its goals updated.
    const fault = !place.goal && addingFault(place.goals, this.sheet.config)
    return fault ? tell(fault) : this.save(place)
  }

  private async openCommentBox({ Id, GoalName }: SheetGoal) {
    // A truthy answer of the popup loads the goals again, which brings the comment count up to
    // date.
    if (await showPopup('pmsV3Comment', { sheet: this.sheet, goalId: Id, goalName: GoalName }))
      await this.goals.load()
  }

  private shown(place: GoalPlace, goal: SheetGoal) {
    return html`<section class="card" aria-label=${goal.GoalName}>
      <div class="card-body form">
        <div class="d-flex align-items-start justify-content-between gap-2">
          ${isGoalFieldShown(place.goals, 'GoalName') ? html`<h2>${goal.GoalName}</h2>` : nothing} ${goalBadge(goal)}
        </div>
        ${returnedRemark(goal)} ${this.details(place, goal)}
        <div>${commentsButton(goal.GoalName, goal.CommentCount, () => this.openCommentBox(goal))}</div>
      </div>
    </section>`
  }

  private goalForm(place: GoalPlace) {
    const { goals, perspective, goal } = place
    // An existing goal shows why it was returned. For a new one, a fault that forbids adding goes
    // before the one about a perspective that is full.
    const notice = goal
      ? returnedRemark(goal)
      : addingNotice(addingFault(goals, this.sheet.config) ?? fullFault(goals, perspective))
    return html`<form class="card" id="goalForm" novalidate @submit=${submitting(this.submit)}>
      <div class="card-body form">
        ${notice} ${this.inputs(place)}
        ${failedLine(this.units, t('The units did not load'))}
      </div>
    </form>`
  }

  private content(place?: GoalPlace) {
    // The goals are there but this one is not, for example since it was deleted meanwhile.
    if (!place) return emptyState({ title: t('This goal is no longer on the sheet') })
    const { perspective, goal } = place
    return html`<h2 class="mb-2 px-1">${perspective.PerspectiveName}</h2>
      ${goalStrip({
        goals: perspective.Goals,
        goalId: this.goalId,
        canAdd: this.canChange,
        onChange: this.showGoalDetails,
      })}
      ${goal && !this.isEditing ? html`${this.shown(place, goal)}${tasksOfGoal(goal)}` : this.goalForm(place)}`
  }

  private buttons({ goal }: GoalPlace) {
    const isForm = !goal || this.isEditing
    const leave = async () => {
      // Only a form can hold something unsaved. If the user would rather keep it, nothing happens.
      if (isForm && !(await mayDiscard(this))) return
      // Cancelling an edit leads back to the same goal, shown. From a new goal, or from one that
      // is only shown, the way is off the page.
      return goal && isForm ? this.showGoalDetails(goal.Id) : backButtonHandler()
    }
    // The button stands outside the form and is tied to it by the id `goalForm`; both must change
    // together or it submits nothing.
    const main = isForm
      ? html`<button class="btn btn-primary flex-fill" form="goalForm">${t(goal ? 'Update' : 'Add')}</button>`
      : this.canChange && !hasStatusOf(goal, 'approved')
        ? html`<button class="btn btn-primary flex-fill" @click=${() => this.makeGoalEditable(goal)}>${t('Edit')}</button>`
        : nothing
    return html`<section class="app-actions d-flex gap-2">
      <button class="btn btn-light flex-fill" @click=${leave}>${t(isForm ? 'Cancel' : 'Back')}</button>${main}
    </section>`
  }

  override render() {
    // Read once, so that the content and the buttons below it speak of the same goal.
    const { place } = this
    return html`<main class="app-main">${this.goals.show(() => this.content(place))}</main>
      ${place && !this.goals.error ? this.buttons(place) : nothing}`
  }
}
