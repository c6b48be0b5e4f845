/*
 * Shows the form that creates a task or changes a stored one, and sends it. The values from
 * startValues go into a Form, which has them checked by taskFaults and gives them to save; a
 * stored task is sent along with its start values, so that only differences go out. The chosen
 * assignee decides which goals are loaded, and a new assignee clears the goal. Attachments are
 * kept beside the form and compared on saving with the files given at the start.
 */
import { today } from '#base/days'
import { getEmployeeCode, getEmployeeName, isOwnCode } from '#base/identity'
import { sessionVars } from '#base/vars'
import { onBack } from '#frame/back'
import { mayDiscard } from '#frame/popups'
import { toastAlert } from '#frame/toast'
import { html, nothing, t, View } from '#frame/view'
import { isSameId } from '#server/read'
import { type Attachment, Attachments } from '#ui/attachments'
import { select } from '#ui/choices'
import { field, tick } from '#ui/field'
import { Following } from '#ui/following'
import { Form, submitting } from '#ui/form'
import { type Entry, searchField } from '#ui/searchList'
import { Fetched, failedLine } from '#ui/states'
import { getMyUniverseEmployees } from '../shared/colleagues.server'
import { uploadTo } from '../shared/files'
import { mayChange } from '../shared/guard'
import { authenticateUserForPMS } from '../shared/request'
import type { TaskOfGoal } from './openTask'
import { frequencies, frequencyOf, weekdays } from './reminderRules'
import { getTaskListReminders } from './reminders'
import { addTask, getEmployeeGoalList, type Task, updateExistingTask } from './tasks.server'
import { startValues, taskFaults, taskPhoto } from './taskValues'

interface Options {
  /** The task to change; without one the form makes a new one. */
  task?: Task
  files?: Attachment<string>[]
  goal?: TaskOfGoal
  onEnd: (isSaved: boolean) => void
}

export default class TaskForm extends View<Options> {
  /** What the form started with. */
  private start = startValues()
  private storedFiles: Attachment<string>[] = []
  /**
   * Both callbacks read the options and the start when they are called, so they see what
   * connectedCallback puts in later. Only a changed task hands its start to taskFaults; a new one
   * is checked in full.
   */
  private form = new Form(this, this.start, values => taskFaults(values, this.options.task && this.start), {
    loss: () =>
      this.options.task
        ? 'You have some unsaved changes, do you want to discard them and cancel update task?'
        : 'You have some unsaved changes, do you want to discard them and cancel create task?',
  })
  private files = new Attachments(this, uploadTo('TASK'), {
    limit: 20,
    hasAlbum: true,
    photo: taskPhoto,
  })
  private colleagues = new Fetched(this, getMyUniverseEmployees)
  /**
   * Loads the goals of the chosen assignee. A picked colleague carries a code in value; the stored
   * assignee comes from startValues with an empty one and has to be looked up first. Without a
   * code the list is empty and no goals are requested.
   */
  private goals = new Following(
    this,
    () => this.form.values.assignee,
    async ({ value }) => {
      const code = value ? String(value) : await this.storedAssignee()
      return code ? getEmployeeGoalList(code) : []
    },
  )

  /**
   * The field initialisers begin with an empty form, so the options are put in here, before the
   * base class connects. The start is renewed along with the form, as both the checks and the
   * update compare with it.
   */
  override connectedCallback() {
    const { task, goal, files = [] } = this.options
    this.start = startValues(task, goal)
    this.form.reset(this.start)
    this.storedFiles = files
    this.files.set(files)
    super.connectedCallback()
  }

  override init() {
    // A task that is being changed is shown again.
    onBack(() => {
      // cancel is not awaited: the handler answers true at once, while the question about unsaved
      // changes may still be open.
      if (this.options.task) this.cancel()
      return !!this.options.task
    }, this.signal)
  }

  /**
   * Files are compared as objects, not by name. With A and B stored and B and C in the list, A is
   * removed and C is added; a file added and taken out again before saving is in neither.
   */
  private get removedFiles() {
    return this.storedFiles.filter(file => !this.files.list.includes(file))
  }

  private get addedFiles() {
    return this.files.list.filter(file => !this.storedFiles.includes(file))
  }

  /** A stored task may name its assignee by the number alone. */
  private async storedAssignee() {
    // The user's own number is tried first, which spares the search through the colleagues. A
    // number that matches nobody gives undefined.
    const id = this.options.task?.AssignedToEmpId
    if (isSameId(id, (await authenticateUserForPMS()).EmployeeId)) return getEmployeeCode()
    return (await getMyUniverseEmployees()).find(({ employeeId }) => isSameId(employeeId, id))?.value
  }

  private cancel = async () => {
    if (await mayDiscard(this)) this.options.onEnd(false)
  }

  /**
   * The toast, the reminders and onEnd come only after send has resolved, so a refused request
   * leaves the form open with what was entered.
   */
  private save = async () => {
    if (!mayChange('task')) return
    const { task } = this.options
    const names = (files: Attachment<string>[]) => files.map(({ data }) => data)
    await this.form.send(values => {
      const draft = { ...values, added: names(this.addedFiles), removed: names(this.removedFiles) }
      return task ? updateExistingTask(task.TaskId, draft, this.start) : addTask(draft)
    })
    toastAlert(task ? t('Task updated successfully.') : t('Task created successfully.'))
    getTaskListReminders()
    // The view may have gone while the request ran. The task is saved all the same, so only this
    // last step is left out.
    if (!this.signal.aborted) this.options.onEnd(true)
  }

  /** The goal is that of whoever has the task. */
  private changeAssignee = (assignee?: Entry) => this.form.set({ assignee, goal: undefined })

  /**
   * A picked assignee is known by code, the stored one, whose value is empty, by number. A getter
   * cannot wait for authenticateUserForPMS, so the user's number is taken from sessionVars.
   */
  private get isMine() {
    const { assignee } = this.form.values
    if (!assignee || assignee.value) return isOwnCode(String(assignee?.value))
    return isSameId(this.options.task?.AssignedToEmpId, sessionVars.pmsAuthenticationDetails?.EmployeeId)
  }

  /**
   * Choosing oneself again would go through changeAssignee and clear the goal, so nothing happens
   * where the task is already the user's.
   */
  private assignTaskToMe = () => {
    if (!this.isMine) this.changeAssignee({ value: getEmployeeCode(), label: getEmployeeName() })
  }

  /**
   * The buttons stand outside the form element, and the second submits it through the id
   * task_form. As novalidate turns the browser's checks off, min on the end date does not replace
   * the check in taskFaults.
   */
  override render() {
    const { form } = this
    return html`
      <main class="app-main">
        <form class="form" id="task_form" novalidate @submit=${submitting(this.save)}>
          ${field({ label: t('Task name'), maxLength: 200, ...form.bind('name') })}
          ${field({ label: t('Description'), type: 'textarea', maxLength: 1000, ...form.bind('description') })}
          ${this.assignee()} ${this.goal()}
          <div class="row">
            <div class="col-6">${field({ label: t('Start date'), type: 'date', ...form.bind('start') })}</div>
            <div class="col-6">
              ${field({ label: t('End date'), type: 'date', min: form.values.start, ...form.bind('due') })}
            </div>
          </div>
          ${tick({ label: t('Set reminder'), isSwitch: true, ...form.bind('hasReminder') })}
          ${form.values.hasReminder ? this.reminder() : nothing}
          <h2>${t('Attachments')} (${this.files.list.length})</h2>
          ${this.files.show()}
        </form>
      </main>
      <section class="app-actions d-flex gap-2">
        <button class="btn btn-light flex-fill" @click=${this.cancel}>${t('Cancel')}</button>
        <button class="btn btn-primary flex-fill" form="task_form">${this.options.task ? t('Update') : t('Create')}</button>
      </section>`
  }

  private assignee() {
    const bound = this.form.bind('assignee', this.changeAssignee)
    // A goal's task belongs to the goal's owner.
    if (this.options.goal) return nothing
    const choices = this.colleagues.value
    return html`
      <div>
        ${searchField({ label: t('Assignee'), choices, noMatch: t('Nobody found'), ...bound })}
        <button class="btn btn-link btn-sm px-0" type="button" @click=${this.assignTaskToMe}>${t('Assign to me')}</button>
        ${failedLine(this.colleagues, t('Your colleagues did not load'))}
      </div>`
  }

  private goal() {
    const bound = this.form.bind('goal')
    const { value: choices = [], isLoading, error } = this.goals
    // The label held so far may be empty or come from the address; the loaded goal with the same
    // id brings the proper name.
    const chosen = choices.find(({ value }) => isSameId(value, bound.value?.value))
    // The address may call it anything.
    if (this.options.goal)
      return html`<p class="box"><i class="bi bi-bullseye"></i><span><small>${t('Goal')}</small><b>${chosen?.name ?? bound.value?.label}</b></span></p>`
    const hasAssignee = !!this.form.values.assignee
    // True only when loading has ended without an error and without goals, so that a slow or
    // failed load is not shown as a lack of goals.
    const hasNone = !choices.length && !isLoading && !error && !bound.value
    const empty = !hasAssignee
      ? 'Select assignee employee first'
      : hasNone
        ? 'No goal created'
        : 'Type Goal Name'
    return html`
      ${searchField({ label: t('Goal'), empty: t(empty), choices, isDisabled: !choices.length, ...bound, value: chosen ?? bound.value })}
      ${failedLine(this.goals, t('The goals did not load'))}`
  }

  private reminder() {
    const { form } = this
    const chosen = frequencyOf(form.values.frequency)
    // date and day are functions, so that only the field named by chosen.needs is built.
    const date = () =>
      field({
        label: t('Reminder date'),
        type: 'date',
        min: today(),
        max: form.values.due,
        ...form.bind('date'),
      })
    const day = () =>
      select({
        label: t('Reminder day'),
        empty: t('Day'),
        choices: weekdays.map(value => ({ value, label: t(value) })),
        ...form.bind('day'),
      })
    return html`
      ${select({
        label: t('Frequency'),
        empty: t('Reporting Frequency'),
        choices: Object.entries(frequencies).map(([value, { name }]) => ({ value, label: t(name) })),
        ...form.bind('frequency'),
      })}
      ${
        chosen
          ? html`<div class="row">
              ${chosen.needs ? html`<div class="col">${{ date, day }[chosen.needs]()}</div>` : nothing}
              <div class="col">${field({ label: t('Reminder time'), type: 'time', ...form.bind('time') })}</div>
            </div>`
          : nothing
      }`
  }
}
