/*
 * Shows one goal from the perspective that was picked in `MyPMS`, with its facts, tasks and
 * comments. The selection is taken from `sessionVars` once, when the page is built. Choosing
 * another goal in the strip changes `given`, and the facts, tasks and comments follow it.
 */
import { dotted } from '#base/lines'
import { sessionVars } from '#base/vars'
import { trackView } from '#device/analytics'
import { backButtonHandler } from '#frame/back'
import { html, state, t } from '#frame/view'
import { type Id, isSameId } from '#server/read'
import { dayName } from '#ui/dayName'
import { Following } from '#ui/following'
import { HandedPage } from '#ui/handedPage'
import type { GoalComment } from '../shared/comments'
import { pmsGoalsComments } from '../shared/comments.server'
import { goalFacts } from '../shared/goalFacts'
import { goalStrip } from '../shared/goalInputs'
import type { Goal } from '../shared/sheet'
import { tasksOfGoal } from '../tasks/tasksOfGoal'
import { goalComments } from './goalComments'

const authorLine = ({ CreatedByName, CreatedDate, CreatedById }: GoalComment) =>
  dotted(CreatedByName, dayName(CreatedDate), `${t('Emp Code:')} ${CreatedById}`)

/** One of the user's own goals with its comments, to read. */
export default class PmsGoalDetails extends HandedPage<Goal> {
  protected readonly list = 'myPMS'
  /**
   * The order of these fields matters: `goals` is taken from `selected`, and `given` is searched
   * in `goals`. Without a selection the list is empty and `given` is undefined.
   */
  private selected = sessionVars.selectedPerspectiveOptions
  private goals = this.selected?.model?.Goals ?? []
  /** The one on show. */
  @state() protected given = this.goals.find(({ Id }) => isSameId(Id, this.selected?.goalId))
  /**
   * The goal's id decides which comments are loaded, so moving along the strip brings those of the
   * next goal.
   */
  private comments = new Following(
    this,
    () => this.given?.Id,
    goalId => pmsGoalsComments(goalId, this.handed.FrequencyCodeId),
  )

  override init() {
    trackView('PMS')
  }

  /**
   * An arrow function, so `this` holds when the strip calls it.
   */
  private showGoalDetails = (goalId?: Id) => {
    this.given = this.goals.find(({ Id }) => isSameId(Id, goalId))
  }

  override render() {
    const { handed: goal, goals } = this
    // What is free leaves out this goal's own weightage, so that is added back: with 10 free, a
    // goal of 20 could have up to 30. The test is for undefined because 0 is a real value and
    // gives 20.
    const free = this.selected?.maxWeightage
    return html`
      <main class="app-main">
        ${goalStrip({ goals, goalId: goal.Id, onChange: this.showGoalDetails })}
        ${goalFacts(goal, free === undefined ? undefined : free + goal.GoalWeightage)}
        ${tasksOfGoal(goal)} ${goalComments(this.comments, { authorLine })}
      </main>
      <section class="app-actions">
        <button class="btn btn-light w-100" @click=${backButtonHandler}>${t('Back')}</button>
      </section>`
  }
}
