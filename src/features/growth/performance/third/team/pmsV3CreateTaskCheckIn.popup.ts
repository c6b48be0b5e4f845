/*
 * Adds a task, changes one or checks in on one, all in the same sheet; `from` in the options
 * decides which. Two forms exist side by side, one for the task's values and one for the check-in,
 * and `send` submits the one that fits. On connecting, both are filled from the stored task, and
 * this is repeated when an update is given up. Closing with true tells the opener that something
 * was stored, so that it can load its tasks again.
 */
import { isDay, today } from '#base/days'
import { mayDiscard } from '#frame/popups'
import { toastAlert } from '#frame/toast'
import { html, nothing, state, t, View } from '#frame/view'
import { Attachments } from '#ui/attachments'
import { dayName } from '#ui/dayName'
import { facts } from '#ui/facts'
import { field } from '#ui/field'
import { Form } from '#ui/form'
import { sheet } from '#ui/sheet'
import { pmsFile, uploadTo } from '../../shared/files'
import { targetInputs } from '../../shared/goalInputs'
import { isKept } from '../../shared/onRecord'
import { taskProgress } from './taskProgress'
import {
  addCheckIn,
  addGoalTask,
  type GoalTask,
  type TaskPlace,
  type TeamTaskValues,
  updateTaskCheckIn,
} from './team.server'

/**
 * `from` tells the two shapes apart: without it the options say where the new task belongs, with
 * it they carry the task itself.
 */
type Options = ({ from?: undefined } & TaskPlace) | { from: 'updateTask' | 'checkIn'; taskModel: GoalTask }

/**
 * Today is proposed as the start of a new task only. A stored task without a start date keeps it
 * empty, so that opening it does not slip in a date nobody chose.
 */
const taskValues = (task?: GoalTask): TeamTaskValues => ({
  name: task?.taskName ?? '',
  description: task?.description ?? '',
  target: String(task?.target ?? ''),
  start: task ? (task.startDate ?? '') : today(),
  due: task?.dueDate ?? '',
})

/** Adds a task to a goal, changes one, or checks in on it. Gives true once that is stored. */
export default class PmsV3CreateTaskCheckIn extends View<Options, true> {
  /** An update was given up: the task is only shown. */
  @state() private isCancelled = false
  private files = new Attachments(this, uploadTo('TASK'), { limit: 5 })

  private form = new Form(
    this,
    taskValues(),
    values => {
      const { name, target, start, due } = values
      // A rule applies to a field unless `isKept` finds it unchanged from the stored task. An old
      // task that breaks a rule can thus still be updated in its other fields. A new task has
      // nothing stored to compare with.
      const isNew = (...names: (keyof TeamTaskValues)[]) =>
        !isKept(values, this.task && taskValues(this.task), ...names)
      // The target is tested as "not above 0", which also catches text that is no number, as NaN
      // fails each comparison. The order of the dates is checked once the due date is a real day,
      // and changing either date is enough to trigger it: a start moved to 2026-04-10 clashes with
      // a due date of 2026-04-01.
      return {
        name: isNew('name') && !name.trim() && 'Please enter the task name.',
        target: isNew('target') && !(Number(target) > 0) && 'Please enter a target above 0.',
        start: isNew('start') && !isDay(start) && 'Please select the start date.',
        due: isDay(due)
          ? isNew('start', 'due') && due < start && 'The due date cannot be before the start date.'
          : isNew('due') && 'Please select the due date.',
      }
    },
    {
      // Gives no text while a task is being added, as the wording speaks of an update.
      loss: () =>
        this.options.from &&
        'You have some unsaved changes, do you want to discard them and cancel update task?',
    },
  )

  /**
   * A progress of 0 is accepted, while an empty field gives NaN and is refused, as is a negative
   * number.
   */
  private checkIn = new Form(this, { progress: '', date: today() }, ({ progress, date }) => ({
    progress: !(Number.parseFloat(progress) >= 0) && 'Please enter the progress.',
    date: !isDay(date) && 'Please select the date.',
  }))

  private get task() {
    return this.options.from && this.options.taskModel
  }

  override connectedCallback() {
    super.connectedCallback()
    this.showStored()
  }

  /**
   * Serves both the opening and a cancelled update. The files are set back along with the fields,
   * because the read-only view lists them too and would otherwise show ones that were never saved.
   */
  private showStored() {
    const { task } = this
    this.form.reset(taskValues(task))
    this.checkIn.reset({ progress: String(task?.progress ?? '') })
    this.files.set(task?.attachments.map(name => pmsFile('TASK', name)) ?? [])
  }

  /**
   * A check-in carries just the task's id with the progress and date; the attachments go along
   * when a task is added or updated.
   */
  private send() {
    const { options, form, checkIn, files } = this
    if (options.from === 'checkIn')
      return checkIn.send(values => addCheckIn(options.taskModel.taskId, values))
    return form.send(values =>
      options.from
        ? updateTaskCheckIn(options.taskModel, values, files.data)
        : addGoalTask(options, values, files.data),
    )
  }

  /**
   * The reply's own message is preferred, and the standard text steps in when there is none.
   */
  private createTask = async () => {
    const message = await this.send()
    toastAlert(t(message || 'Task saved.'))
    this.close(true)
  }

  /**
   * If the user keeps their changes, nothing happens. Otherwise the stored values go back in
   * before the view turns read-only, so a later Edit starts from them.
   */
  private cancelUpdateTask = async () => {
    if (!(await mayDiscard(this))) return
    this.showStored()
    this.isCancelled = true
  }

  private inputs() {
    const { form } = this
    return html`
      ${field({ label: t('Task name'), ...form.bind('name') })}
      ${field({ label: t('Description'), type: 'textarea', ...form.bind('description') })}
      ${field({ label: t('Target'), ...targetInputs.number, ...form.bind('target') })}
      ${field({ label: t('Start date'), type: 'date', ...form.bind('start') })}
      ${field({ label: t('Due date'), type: 'date', ...form.bind('due') })}
      ${this.files.show()}`
  }

  private shown({ taskName, description, target, startDate, dueDate, lastCheckInDate }: GoalTask) {
    return html`<h2>${taskName}</h2>
      ${description ? html`<p class="m-0">${description}</p>` : nothing}
      ${facts(
        {
          Target: target,
          'Last check-in': dayName(lastCheckInDate),
          'Start date': dayName(startDate),
          'Due date': dayName(dueDate),
        },
        { isInPairs: true },
      )}
      ${this.files.list.length ? this.files.show({ isReadOnly: true }) : nothing}`
  }

  /**
   * The progress bar gets the value as typed, so it moves before the check-in is sent. A cancelled
   * update shows the task without inputs, and adding a task always shows them.
   */
  private body() {
    const { task, checkIn } = this
    if (task && this.options.from === 'checkIn')
      return html`${this.shown(task)}
      ${field({ label: t('Progress so far'), ...targetInputs.number, ...checkIn.bind('progress') })}
      ${taskProgress(task, checkIn.values.progress)}
      ${field({ label: t('Check-in date'), type: 'date', ...checkIn.bind('date') })}`
    return task && this.isCancelled ? this.shown(task) : this.inputs()
  }

  private foot() {
    const { from } = this.options
    // A button without a type submits the form around it, which leads to `createTask`. The other
    // buttons need `type="button"` so that Cancel and Edit don't send anything.
    const main = (label: string) => html`<button class="btn btn-primary flex-fill">${t(label)}</button>`
    const other = (label: string, run: () => unknown) =>
      html`<button class="btn btn-light flex-fill" type="button" @click=${run}>${t(label)}</button>`
    if (from !== 'updateTask') return main(from ? 'Check in' : 'Add')
    // Edit just brings the inputs back; `cancelUpdateTask` has already refilled them.
    if (this.isCancelled) return other('Edit', () => (this.isCancelled = false))
    return html`${other('Cancel', this.cancelUpdateTask)}${main('Update')}`
  }

  override render() {
    return sheet(this, {
      title: t(this.options.from ? 'Task Check-In' : 'Add Task'),
      body: this.body(),
      foot: html`<div class="d-flex gap-2 w-100">${this.foot()}</div>`,
      onSubmit: this.createTask,
    })
  }
}
