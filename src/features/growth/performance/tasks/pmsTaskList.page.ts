/*
 * Lists the tasks of a status and search text page by page, with a completion slider that can be
 * opened in a row. One slider at most is open; its value is held here and is sent when it closes,
 * which toggling, filtering, searching and leaving the page all bring about. Each request for a
 * page waits for the completions queued so far, so that a row doesn't come back with its former
 * value. Opening the list also takes up a tapped reminder and renews the phone's reminders.
 */
import { sessionVars } from '#base/vars'
import { trackView } from '#device/analytics'
import { html, state, t, View } from '#frame/view'
import { FollowingList } from '#ui/followingList'
import { icon } from '#ui/icon'
import { chips } from '#ui/tabs'
import { closeContainer } from '../shared/container'
import { mayChange } from '../shared/guard'
import { completionsSent, tellRowUpdate, updateTaskValue } from './completion'
import { openTappedTask } from './notification'
import { createTask, openTask } from './openTask'
import { getTaskListReminders } from './reminders'
import { TaskPolicy } from './taskPolicy'
import { taskRow } from './taskRow'
import { getTaskList, type Task, type TaskStatus, taskStatuses, tasksPageSize } from './tasks.server'

export default class TaskList extends View {
  @state() private selectedStatus: TaskStatus = 'All'
  @state() private searchUserText = ''
  /** The one slider that is open, and where it stands. */
  @state() private slider?: { task: Task; value: number }

  private policy = new TaskPolicy(this)
  private tasks = new FollowingList(
    this,
    () => ({ status: this.selectedStatus, text: this.searchUserText }),
    async ({ status, text }, page) => {
      // The queue settles after a failed update as well, so a failure delays the list but doesn't
      // stop it.
      await completionsSent()
      return getTaskList(status, text, page)
    },
    { size: tasksPageSize, first: 1 },
  )

  override init() {
    trackView('PMS')
    closeContainer()
    // Comes before the renewal below, which records the present user as the owner of the stored
    // reminders: openTappedTask checks that owner first.
    if (sessionVars.pageTonavigate) openTappedTask()
    getTaskListReminders()
  }

  // Before the next page asks for the task.
  override disconnectedCallback() {
    this.closeSlider()
    super.disconnectedCallback()
  }

  search(text: string) {
    // Closing first queues the open slider's value before the new text can lead to a request,
    // which then waits for it.
    this.closeSlider()
    this.searchUserText = text.trim()
  }

  cancelSearch() {
    this.search('')
  }

  private showTaskBasedOnStatus = (status: TaskStatus) => {
    this.closeSlider()
    this.selectedStatus = status
  }

  private activateUpdateTaskUI(task: Task) {
    // Read before closeSlider clears it: a tap on the row whose slider is open only closes it,
    // while a tap on another row moves the slider there.
    const wasOpen = this.slider?.task === task
    this.closeSlider()
    if (!wasOpen && mayChange('task')) this.slider = { task, value: task.PercentageCompletion }
  }

  private async closeSlider() {
    if (!this.slider) return
    const { task, value } = this.slider
    // Cleared before the await, so that a second call meanwhile finds nothing to send.
    this.slider = undefined
    // A slider that stands at the stored value sends nothing. After a refusal the row keeps its
    // former value, and no update is announced.
    if (value === task.PercentageCompletion || !(await updateTaskValue(task, value))) return
    // updateTaskValue writes into the task object itself, which isn't state of this view, so the
    // redraw has to be asked for.
    this.requestUpdate()
    tellRowUpdate(task)
  }

  private row = (task: Task) =>
    taskRow(task, {
      sliderAt: this.slider?.task === task ? this.slider.value : undefined,
      onToggle: () => this.activateUpdateTaskUI(task),
      onMove: value => {
        this.slider = { task, value }
      },
      onOpen: () => openTask(task.TaskId),
    })

  /** How many there are, once all of them have come. */
  private get count() {
    const { rows, hasMore, isLoading, error } = this.tasks
    return hasMore || isLoading || error ? undefined : rows.length
  }

  private rows() {
    const isNarrowed = this.selectedStatus !== 'All' || this.searchUserText
    return this.tasks.show(this.row, {
      className: 'stack',
      empty: {
        icon: icon('list-check'),
        title: isNarrowed ? t('No task found') : t('No tasks yet'),
        text: isNarrowed ? undefined : t('Tasks that you give or are given appear here.'),
      },
    })
  }

  override render() {
    return html`
      <main class="app-main">
        ${chips({
          label: t('Status'),
          value: this.selectedStatus,
          choices: taskStatuses.map(value => ({
            value,
            label: t(value),
            count: value === this.selectedStatus ? this.count : undefined,
          })),
          onChange: this.showTaskBasedOnStatus,
        })}
        ${this.policy.before(() => this.rows())}
      </main>
      <section class="app-actions">
        <button
          class="btn btn-primary w-100"
          ?disabled=${this.policy.isLoading}
          @click=${() => mayChange('task') && createTask()}
        >
          <i class="bi bi-plus-lg"></i>${t('Create task')}
        </button>
      </section>`
  }
}
