/*
 * Shows the user's goals or competencies under two tabs, each with a reply of its own. A tap on a
 * goal leaves the perspective, the goal's id and the free weightage in `sessionVars`, and
 * `pmsGoalDetails` picks them up from there.
 */
import { sessionVars } from '#base/vars'
import { navigate } from '#frame/pages'
import { html, state, t, View } from '#frame/view'
import { emptyState, Fetched } from '#ui/states'
import { tabs } from '#ui/tabs'
import { myCompetencies, pmsGetMyCompetencies } from '../competencies/myCompetencies'
import { addGoals, dashboardLinks } from '../dashboard/entryList'
import { perspectiveCard } from '../shared/perspectiveCard'
import type { Goal, Perspective } from '../shared/sheet'
import { freeWeightage } from '../shared/weightage'
import { pmsGetMyGoals } from './goals.server'

/**
 * The selection must be stored before `navigate`, since the details page reads it once, while it
 * is being built. The free weightage is worked out here because it needs all perspectives, and
 * only the chosen one is handed on.
 */
function showGoalDetails(Perspectives: Perspective[], model: Perspective, goal: Goal) {
  const maxWeightage = freeWeightage({ Perspectives }, model)
  sessionVars.selectedPerspectiveOptions = { model, goalId: goal.Id, maxWeightage }
  navigate('pmsGoalDetails')
}

/** The user's own goals and competencies, to read. */
export default class MyPMS extends View {
  @state() private tab: 'goals' | 'competencies' = 'goals'
  /**
   * Both replies belong to the page and not to a tab, so switching tabs keeps the same two
   * objects.
   */
  private goals = new Fetched(this, pmsGetMyGoals)
  private competencies = new Fetched(this, pmsGetMyCompetencies)

  /**
   * An empty list shows the server's `ErrorMessage`, or the general text if that is empty too. The
   * link for adding goals stays below in both cases.
   */
  private myGoals() {
    return this.goals.show(
      ({ PerspectiveList: all, ErrorMessage }) => html`<div class="stack">
        ${
          all.length
            ? all.map(one => perspectiveCard(one, { onOpen: goal => showGoalDetails(all, one, goal) }))
            : emptyState({ title: ErrorMessage || t('Sorry, no data found for the selected user.') })
        }
        ${dashboardLinks([addGoals])}
      </div>`,
    )
  }

  override render() {
    return html`<main class="app-main">
      ${tabs({
        label: t('My performance'),
        value: this.tab,
        choices: [
          { value: 'goals', label: t('My goals') },
          { value: 'competencies', label: t('My competencies') },
        ],
        onChange: tab => (this.tab = tab),
      })}
      ${this.tab === 'goals' ? this.myGoals() : myCompetencies(this.competencies)}
    </main>`
  }
}
