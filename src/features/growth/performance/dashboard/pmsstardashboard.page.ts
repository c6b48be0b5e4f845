/*
 * Explains in a fixed text how the final rating comes about, and links to the completed goal
 * sheets. It asks the server for nothing and computes no rating. The link sets the completed tab
 * in the session before it opens the goal panel, so the user lands on that tab.
 */
import { trackView } from '#device/analytics'
import { html, t, View } from '#frame/view'
import { icon } from '#ui/icon'
import { emptyState } from '#ui/states'
import { dashboardLinks } from './entryList'
import { showGoalsPanel } from './openers'

/** Tells what the final rating follows from, and leads to the sheets that bear it. */
export default class PmsStarDashboard extends View {
  override init() {
    trackView('PMS_Page')
  }

  override render() {
    return html`<main class="app-main stack">
      ${emptyState({
        icon: icon('star'),
        title: t('How your final rating is made'),
        text: t(
          'It follows from your goals, agile posts and feedback, once your manager and the reviewer have evaluated them.',
        ),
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
