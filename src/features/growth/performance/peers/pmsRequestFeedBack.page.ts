/*
 * Has two faces, chosen by whether a question was handed over. With one, it loads the task that
 * the question names and shows its comments, under a title that fits the kind of question. Without
 * one, it offers three links to places where the user can ask.
 */
import { header } from '#frame/header'
import { view } from '#frame/slot'
import { html, t, View } from '#frame/view'
import { icon } from '#ui/icon'
import { Fetched } from '#ui/states'
import { dashboardLinks } from '../dashboard/entryList'
import { readQuestion, titleOfQuestion } from '../tasks/openTask'
import { TaskPolicy } from '../tasks/taskPolicy'
import { getTaskDetails } from '../tasks/tasks.server'
import { openPeersFeedback } from './openPeersFeedback'

/** Where the user asks for help or feedback: in the comments of the task that they come from, or wherever they choose. */
export default class RequestFeedback extends View<{ question?: string }> {
  private policy = new TaskPolicy(this)
  /**
   * Without a question the loader gives undefined and sends no request.
   */
  private task = new Fetched(this, async () => this.asked && getTaskDetails(this.asked.taskId))

  /**
   * Read from the options each time, so title, task and drawing agree. A missing or empty question
   * gives undefined.
   */
  private get asked() {
    const { question } = this.options
    return question ? readQuestion(question) : undefined
  }

  override init() {
    if (this.asked) header.set({ title: titleOfQuestion(this.asked.isSupport) })
  }

  override render() {
    // The task is drawn from within the callback given to the policy, so the policy decides what
    // comes before it.
    if (this.asked)
      return html`<main class="app-main stack">
        ${this.policy.before(() =>
          this.task.show(
            task => html`<h2 class="h1">${task.TaskName}</h2>
              ${view('taskComments', { taskId: task.TaskId })}`,
            { empty: { title: t('No task found') } },
          ),
        )}
      </main>`
    // Two links lead straight to a page by its name. The first takes a function instead, because
    // grade and reasons have to be checked before that page may open.
    return html`<main class="app-main">
      ${dashboardLinks([
        {
          label: "Peers' feedback",
          detail: 'Ask a colleague for feedback',
          icon: icon('people'),
          lead: openPeersFeedback,
        },
        {
          label: 'On a task',
          detail: 'Ask in the comments',
          icon: icon('list-check'),
          lead: 'pmsTaskList',
        },
        {
          label: 'On a goal',
          detail: 'Ask in the comments',
          icon: icon('bullseye'),
          lead: 'pmsGoalDetails',
        },
      ])}
    </main>`
  }
}
