/*
 * Shows one task with its completion slider, attachments and comments, or the task form instead
 * when the address names no task or an edit is under way. Slider moves gather in `moved` and go
 * out through one delayed send, which editing and leaving the page bring forward. The task and its
 * stored files are loaded apart, and both are asked for again after a saved edit. A newly chosen
 * photo bypasses the form: it is added to the task at once, and then only the files are loaded.
 */
import { inOneLine, lines } from '#base/lines'
import { after } from '#base/scope'
import { trackView } from '#device/analytics'
import { backButtonHandler } from '#frame/back'
import { header } from '#frame/header'
import { view } from '#frame/slot'
import { toastAlert } from '#frame/toast'
import { html, nothing, state, t, View } from '#frame/view'
import { Attachments } from '#ui/attachments'
import { clockText, dayName } from '#ui/dayName'
import { facts } from '#ui/facts'
import { section } from '#ui/section'
import { Fetched, failedLine } from '#ui/states'
import { staying } from '#ui/staying'
import { pmsFile, uploadTo } from '../shared/files'
import { mayChange } from '../shared/guard'
import { updatedText, updateTaskValue } from './completion'
import { completionSlider } from './completionSlider'
import { readSubject } from './openTask'
import { frequencyOf, type TaskReminder } from './reminderRules'
import { TaskPolicy } from './taskPolicy'
import { getTaskAttachments, getTaskDetails, type Task, updateExistingTask } from './tasks.server'
import { startValues, taskPhoto } from './taskValues'

/** The slider sends at most once in this time, in ms. */
const sliderWindow = 2000

/**
 * Gives the frequency, the date or weekday that it needs, and the time; undefined where no known
 * frequency is chosen. A weekly reminder for Monday at 09:00 yields Weekly, Monday and that time,
 * while a daily one has no `needs` and so no `when`.
 */
function reminderText({ frequency, date, day, time }: TaskReminder) {
  const chosen = frequencyOf(frequency)
  if (!chosen) return undefined
  const when = chosen.needs && { date: dayName(date), day: t(day) }[chosen.needs]
  // The date only carries the time, since HH:MM can't be parsed alone; without a zone it is read
  // as local time.
  return inOneLine(t(chosen.name), when, time && clockText(Date.parse(`2000-01-01T${time}`)))
}

export default class TaskEditor extends View<{ subject?: string }> {
  @staying @state() private isEditing = false
  /** Where the slider stands, until the server has taken that or refused it. */
  @state() private moved?: number
  /** Set while a move waits to be sent. */
  private stopWaiting?: () => void

  /**
   * Replaced in connectedCallback. The loaders below read it when they run, not when they are
   * made.
   */
  private given = readSubject(undefined)
  private policy = new TaskPolicy(this)
  private task = new Fetched(this, async () =>
    this.given.taskId ? getTaskDetails(this.given.taskId) : undefined,
  )
  private files = new Attachments(this, uploadTo('TASK'))
  private storedFiles = new Fetched(
    this,
    async () => (this.given.taskId ? getTaskAttachments(this.given.taskId) : []),
    { onAnswer: names => this.files.set(names.map(name => pmsFile('TASK', name))) },
  )

  /** A photo of the work needs no form: it is sent as soon as it is chosen. */
  private added = new Attachments(this, uploadTo('TASK'), {
    hasAlbum: true,
    photo: taskPhoto,
    mayAdd: async () => mayChange('task'),
    onChange: () => void this.attach(),
  })

  private async attach() {
    const task = this.task.value
    const added = this.added.data
    if (!task || !added.length) return
    // The stored values are sent both as the new and as the former ones, so that only the added
    // files differ.
    const stored = startValues(task)
    try {
      await updateExistingTask(task.TaskId, { ...stored, added, removed: [] }, stored)
    } finally {
      // Emptied after a failure too, so that the same photo doesn't go along with the next one.
      // The error still skips the message and the loading below.
      this.added.clear()
    }
    toastAlert(t('Task updated successfully.'))
    this.storedFiles.load()
  }

  override connectedCallback() {
    // Must come before the parent's call, so that whatever connecting sets off finds the right
    // task.
    this.given = readSubject(this.options.subject)
    super.connectedCallback()
  }

  override init() {
    trackView('PMS')
    if (this.given.taskId) header.set({ title: t('Task') })
  }

  // Before the next page asks for the task.
  override disconnectedCallback() {
    // sendMove runs without a pause up to its first await, so the update is already queued in
    // `latest` when this call returns, and completionsSent covers it.
    this.sendMove()
    super.disconnectedCallback()
  }

  private move = (value: number) => {
    if (!mayChange('task')) return this.requestUpdate()
    this.moved = value
    // The first move starts the wait and later ones only replace `moved`: moves to 40, 55 and 60
    // within 2000 ms send 60, once.
    this.stopWaiting ??= after(sliderWindow, () => this.sendMove())
  }

  private async sendMove() {
    const { moved, stopWaiting } = this
    const task = this.task.value
    // With no move waiting there is nothing to send, so the timer, the edit button and the leaving
    // of the page can all call this.
    if (!task || !stopWaiting || moved === undefined) return
    stopWaiting()
    // Cleared before the await, so that a move made during the send starts a wait of its own.
    this.stopWaiting = undefined
    if (await updateTaskValue(task, moved)) toastAlert(updatedText(task))
    // Let go after a refusal too: the slider then falls back to the task's own value, which
    // updateTaskValue changes only on success. If 60 was sent and the user has since moved to 70,
    // the 70 stays.
    if (!this.stopWaiting && this.moved === moved) this.moved = undefined
  }

  private edit = () => {
    if (!mayChange('task')) return
    // Sends a waiting move now, so that its timer doesn't run out while the form is open.
    this.sendMove()
    this.isEditing = true
  }

  private endEditing = (isSaved: boolean) => {
    this.isEditing = false
    if (!isSaved) return
    this.task.loadAnew()
    this.storedFiles.loadAnew()
  }

  override render() {
    const task = this.task.value
    if (!this.given.taskId)
      return view('taskForm', { goal: this.given.goal, onEnd: () => backButtonHandler() })
    // The form gets the files as listed at this moment, which is why the edit button is disabled
    // while they load.
    if (task && this.isEditing)
      return view('taskForm', { task, files: this.files.list, onEnd: this.endEditing })
    return html`
      <main class="app-main">
        ${this.policy.before(() => this.task.show(this.details, { empty: { title: t('No task found') } }))}
      </main>
      ${
        task && !this.policy.isLoading
          ? html`<section class="app-actions">
              <button class="btn btn-primary w-100" ?disabled=${this.storedFiles.isLoading} @click=${this.edit}>${t('Edit task')}</button>
            </section>`
          : nothing
      }`
  }

  /**
   * The slider stands at the unsent move where there is one, but takes its scale from the stored
   * value.
   */
  private details = (task: Task) => {
    const reminder = reminderText(task.reminder)
    return html`
      <section class="card card-body gap-3">
        <h2 class="h1">${task.TaskName || t('Task')}</h2>
        ${task.Description ? html`<p class="m-0">${lines(task.Description)}</p>` : nothing}
        ${completionSlider(this.moved ?? task.PercentageCompletion, this.move, task.PercentageCompletion)}
        ${facts({ Assignee: task.AssigneeName, 'Created by': task.CreatedByName })}
        ${facts({ 'Start date': dayName(task.TaskStartDate), 'End date': dayName(task.DueDate) })}
        ${task.GoalName ? facts({ Goal: task.GoalName }) : nothing}
        ${reminder ? facts({ Reminder: reminder }) : nothing}
      </section>
      ${section(
        { title: `${t('Attachments')} (${this.files.list.length})` },
        html`${failedLine(this.storedFiles, t('The attachments did not load'))} ${this.files.show({ isReadOnly: true })}
          <div class="mt-2">${this.added.show()}</div>`,
      )}
      ${view('taskComments', { taskId: task.TaskId })}`
  }
}
