/*
 * The common ground of the pages that show, edit or add one goal. The chosen goal arrives through
 * sessionVars, the sheet is fetched, and goal, perspective and rules are worked out from it
 * whenever they are read, so a reload is enough to bring them up to date. Without a goalId the
 * page is a form for a new goal. Saving runs from the submitted form through its check to the
 * server, and then to added or updatedGoal, where subclasses decide what follows.
 */
import { sessionVars } from '#base/vars'
import { backButtonHandler } from '#frame/back'
import { loading } from '#frame/loader'
import { mayDiscard } from '#frame/popups'
import { toastAlert } from '#frame/toast'
import { html, nothing, state, type TemplateResult, t } from '#frame/view'
import { type Id, isSameId } from '#server/read'
import { Form, submitting } from '#ui/form'
import { HandedPage } from '#ui/handedPage'
import { emptyState, Fetched, failedLine } from '#ui/states'
import { staying } from '#ui/staying'
import { type Container, isReadOnly, openedContainer } from '../shared/container'
import { addingNotice, goalFacts, returnedRemark } from '../shared/goalFacts'
import { draftName } from '../shared/goalMark'
import { type GoalRules, type GoalValues, goalFaults, goalRecord, goalValues } from '../shared/goalValues'
import { mayChange } from '../shared/guard'
import { getUnitOfMeasurmentConfig, pmsGetGoalsDetails } from '../shared/pms.server'
import { type Goal, goalsOf, isStretch, type Perspective } from '../shared/sheet'
import { fullFault, stretchWeight, weightageBound } from '../shared/weightage'
import { completionsSent } from '../tasks/completion'
import { pmsAddGoal, pmsUpdateGoal } from './goals.server'

export const giveUpQuestion = 'Do you want to cancel the goal creation process ?'

/** One goal of the open sheet: shown, edited or new. It goes by the sheet as last saved. */
export abstract class GoalPage extends HandedPage<Container> {
  /**
   * Read once, before the fields below that take their starting values from it. Without a
   * selection nothing is given, and canChange is false.
   */
  private readonly selected = sessionVars.selectedPerspectiveOptions
  protected readonly given = this.selected && openedContainer(this)
  /**
   * Completions of tasks still under way are waited for, or the sheet could come back without
   * them. If a goal is being edited, the form is set to the values just loaded.
   */
  protected sheet = new Fetched(this, async () => {
    await completionsSent()
    const sheet = await pmsGetGoalsDetails(this.container)
    const goal = goalsOf(sheet).find(({ Id }) => isSameId(Id, this.goalId))
    // A new goal may have been begun meanwhile.
    if (this.isEditing && goal) this.form.reset(goalValues(goal))
    return sheet
  })
  /**
   * A goal that can't be changed needs no units, so none are asked for.
   */
  private units = new Fetched(this, async () =>
    this.canChange ? getUnitOfMeasurmentConfig(this.container.APTemplateId) : [],
  )
  /**
   * The perspective and the rules are read at the time of the check, so it goes by the latest
   * sheet.
   */
  protected form: Form<GoalValues> = new Form(
    this,
    goalValues(),
    values => ({
      perspective: !this.perspective && 'Please select a perspective.',
      ...goalFaults(values, this.rules),
    }),
    {
      keepAs: () => this.draftName,
      loss: () => (this.goalId === undefined ? giveUpQuestion : undefined),
    },
  )

  /** Nothing while a goal is being added. */
  @state() protected goalId = this.selected?.goalId
  /** The perspective to which it is added. */
  @staying @state() protected perspectiveId = this.selected?.model?.Id
  @state() protected isEditing = false

  /**
   * The wish to start in editing is used up here: the flag is cleared on the shared selection, so
   * opening the page again from it shows the goal first.
   */
  constructor() {
    super()
    if (!this.selected?.isToEdit || !this.canChange) return
    this.selected.isToEdit = false
    this.isEditing = mayChange('setting')
  }

  /** Under which the form keeps what was entered. A goal that is being added is given up with its page. */
  protected get draftName() {
    return this.given && this.goalId !== undefined ? draftName(this.given, this.goalId) : undefined
  }

  /** What stands around the goal's facts or its form. */
  protected abstract content(goal: Goal | undefined): TemplateResult
  protected abstract added(goalId: Id): unknown

  protected get container() {
    return this.handed
  }

  /**
   * Changing takes a given container that isn't read-only and a selection not marked as complete.
   */
  protected get canChange() {
    return !!this.given && !this.selected?.isComplete && !isReadOnly(this.given)
  }

  private get goal() {
    return this.sheet.value && goalsOf(this.sheet.value).find(({ Id }) => isSameId(Id, this.goalId))
  }

  /**
   * A saved goal is found in its perspective by identity, which works because both are read from
   * the same loaded sheet. For a new goal the chosen perspective counts.
   */
  protected get perspective(): Perspective | undefined {
    const { goal } = this
    return this.sheet.value?.Perspectives.find(({ Id, Goals }) =>
      goal ? Goals.includes(goal) : isSameId(Id, this.perspectiveId),
    )
  }

  /**
   * Until sheet and perspective are known, a bound of 100 stands in and no target is demanded. In
   * a stretch perspective the weightage isn't entered but fixed: the goal's own if it has one,
   * else the perspective's.
   */
  protected get rules(): GoalRules {
    const { goal, perspective } = this
    const sheet = this.sheet.value
    const units = this.units.value ?? []
    if (!sheet || !perspective) return { units, bound: 100, isTargetMandatory: false }
    if (isStretch(perspective)) {
      const fixedWeightage = goal?.GoalWeightage ?? stretchWeight(perspective)
      return { units, bound: 100, fixedWeightage, isTargetMandatory: false, stored: goal }
    }
    return {
      units,
      bound: weightageBound(sheet, perspective, goal),
      isTargetMandatory: perspective.IsGoalTargetsRequired,
      stored: goal,
    }
  }

  /**
   * The loader is taken down whether the load succeeds or fails.
   */
  protected reload = () => this.sheet.load().finally(loading())

  /** Shows a goal, or the form of a new one; so it stays when the user comes back from another page. */
  protected show(goalId?: Id) {
    // The selection is written as a copy with the new id, so a page built later starts with this
    // goal, while the one read at the start stays unchanged.
    this.goalId = goalId
    this.isEditing = false
    sessionVars.selectedPerspectiveOptions = { ...this.selected, goalId }
  }

  private edit(goal: Goal) {
    if (!mayChange('setting')) return
    // Filled from the saved goal before the form appears, so it doesn't open with another goal's
    // values.
    this.form.reset(goalValues(goal))
    this.isEditing = true
  }

  protected store = ({ Id }: Goal, values: GoalValues) => pmsUpdateGoal(Id, goalRecord(values, this.rules))

  protected tellUpdated = ({ Id }: Goal) =>
    toastAlert(`${t('Goal updated successfully. Goal id is -')} ${Id}`)

  /** After "Update". */
  protected async updatedGoal() {
    // The reload comes first: ending the edit earlier would show the old facts until the new sheet
    // arrived.
    await this.reload()
    this.isEditing = false
  }

  private saveGoal = async () => {
    if (!mayChange('setting')) return
    // The goal is taken before anything is awaited, so the notice names the goal that was saved
    // even if another is shown by then. If sending throws, neither the notice nor the next step
    // follows.
    const { goal } = this
    if (goal) {
      await this.form.send(values => this.store(goal, values))
      this.tellUpdated(goal)
      return this.updatedGoal()
    }
    // The form's check demands a perspective, so there is one by the time this runs. The notice
    // appears even if the user has left meanwhile, but the step after it is skipped.
    const id = await this.form.send(values =>
      pmsAddGoal(this.container, this.perspective!.Id, goalRecord(values, this.rules)),
    )
    toastAlert(`${t('Goal created successfully. Goal id is -')} ${id}`)
    if (!this.signal.aborted) await this.added(id)
  }

  /**
   * With a fixed weightage there is no bound to tell, so none is passed.
   */
  protected facts(goal: Goal) {
    const { bound, fixedWeightage } = this.rules
    return goalFacts(goal, fixedWeightage === undefined ? bound : undefined)
  }

  /**
   * A saved goal may carry the remark it was returned with; a new one is told if its perspective
   * is already full.
   */
  private notice() {
    const { goal, perspective } = this
    if (goal) return returnedRemark(goal)
    return addingNotice(perspective && fullFault(this.sheet.value!, perspective))
  }

  protected goalForm(inputs: TemplateResult) {
    // The id ties the form to its save button, which stands outside it in the bar at the bottom
    // and submits through its form attribute.
    return html`<form class="card" id="goalForm" novalidate @submit=${submitting(this.saveGoal)}>
      <div class="card-body form">
        ${this.notice()} ${inputs}
        ${failedLine(this.units, t('The units did not load'))}
      </div>
    </form>`
  }

  /** The buttons of a goal that is shown or being edited, or of a new one. */
  private buttons(goal?: Goal) {
    const leave = (label: string, run: () => unknown) =>
      html`<button class="btn btn-light flex-fill" @click=${run}>${t(label)}</button>`
    const save = (label: string) =>
      html`<button class="btn btn-primary flex-fill" form="goalForm">${t(label)}</button>`
    if (!goal) return html`${leave('Cancel', this.cancelGoal)}${save('Add')}`
    if (this.isEditing) return html`${leave('Cancel', () => this.cancelEditing(goal))}${save('Update')}`
    return html`${leave('Back', backButtonHandler)}
    ${
      this.canChange
        ? html`<button class="btn btn-primary flex-fill" @click=${() => this.edit(goal)}>${t('Edit')}</button>`
        : nothing
    }`
  }

  protected mayCancel() {
    return mayDiscard(this)
  }

  private cancelGoal = async () => {
    if (!(await this.mayCancel())) return
    // Emptied before going back, so that nothing entered is left when the page is closed.
    this.form.reset()
    backButtonHandler()
  }

  private async cancelEditing({ Id }: Goal) {
    if (await mayDiscard(this)) this.show(Id)
  }

  override render() {
    const { goal } = this
    // An id that the sheet doesn't hold, for instance of a goal deleted meanwhile, leads to the
    // empty state, and so does adding where nothing may be changed. The buttons wait for a sheet
    // loaded without error.
    const isThere = goal || (this.goalId === undefined && this.canChange)
    const gone = () => emptyState({ title: t('This goal is no longer on the sheet') })
    return html`
      <main class="app-main">${this.sheet.show(() => (isThere ? this.content(goal) : gone()))}</main>
      ${
        isThere && this.sheet.value && !this.sheet.error
          ? html`<section class="app-actions d-flex gap-2">${this.buttons(goal)}</section>`
          : nothing
      }`
  }
}
