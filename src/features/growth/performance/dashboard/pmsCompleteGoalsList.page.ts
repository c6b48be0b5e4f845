/*
 * A page that loads nothing itself: it explains what counts as completed and offers one link. The
 * tap sets the completed tab in the session and opens the goal panel, which does the fetching.
 */
import { html, t, View } from '#frame/view'
import { icon } from '#ui/icon'
import { emptyState } from '#ui/states'
import { dashboardLinks } from './entryList'
import { showGoalsPanel } from './openers'

/** Leads to the completed goal sheets. */
export default class PmsCompleteGoalsList extends View {
  override render() {
    return html`<main class="app-main stack">
      ${emptyState({
        icon: icon('check2-circle'),
        title: t('Goals that you are done with'),
        text: t('The sheets that you have sent, approved or evaluated appear here.'),
      })}
      ${dashboardLinks([
        {
          label: 'Completed goal sheets',
          icon: icon('check2-circle'),
          lead: showGoalsPanel('completedGoalsView'),
        },
      ])}
    </main>`
  }
}
