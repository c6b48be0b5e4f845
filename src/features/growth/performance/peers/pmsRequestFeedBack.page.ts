import { header } from '#frame/header'
import { view } from '#frame/slot'
import { html, t, View } from '#frame/view'
import { icon } from '#ui/icon'
import { dashboardLinks } from '../dashboard/entryList'
import { readQuestion } from '../tasks/openTask'
import { TaskPolicy } from '../tasks/taskPolicy'
import { openPeersFeedback } from './openPeersFeedback'

/** Where the user asks for help or feedback: in the comments of the task that they come from, or wherever they choose. */
export default class RequestFeedback extends View<{ question?: string }> {
  private policy = new TaskPolicy(this)

  private get asked() {
    const { question } = this.options
    return question ? readQuestion(question) : undefined
  }

  override init() {
    if (this.asked) header.set({ title: t(this.asked.title) })
  }

  override render() {
    const { asked } = this
    if (asked)
      return html`<main class="app-main stack">
        <h2 class="h1">${asked.taskName}</h2>
        ${this.policy.before(() => view('taskComments', { taskId: asked.taskId }))}
      </main>`
    return html`<main class="app-main">
      ${dashboardLinks([
        {
          label: "Peers' feedback",
          detail: 'Invite a colleague to give it',
          icon: icon('people'),
          lead: openPeersFeedback,
        },
        {
          label: 'On a task',
          detail: 'Ask in its comments',
          icon: icon('list-check'),
          lead: 'pmsTaskList',
        },
        {
          label: 'On a goal',
          detail: 'Ask in its comments',
          icon: icon('bullseye'),
          lead: 'pmsGoalDetails',
        },
      ])}
    </main>`
  }
}
