/*
 * Offers the links of the classic dashboard, most of them plain page names. The goal sheets go
 * another way: their list is fetched first, laid into the session and then picked up by the board,
 * which thus opens without a second request.
 */
import { sessionVars } from '#base/vars'
import { trackView } from '#device/analytics'
import { navigate } from '#frame/pages'
import { html, t, View } from '#frame/view'
import { icon } from '#ui/icon'
import { section } from '#ui/section'
import { type Container, closeContainer } from '../shared/container'
import { pmsDashBoard } from './dashboard.server'
import { dashboardLinks } from './entryList'
import { showGoalsPanel } from './openers'

declare global {
  interface SessionVars {
    /** The containers just fetched for the board; they serve one opening. */
    pmsTempData: Container[]
  }
}

/** The classic dashboard, the way to the board of goal sheets. */
export default class PmsDashboard extends View {
  override init() {
    closeContainer()
    trackView('PMS')
  }

  private getPmsDashBoardData = async () => {
    // The fetch comes before the change of page, so if it fails the user stays here and nothing is
    // stored.
    const containers = await pmsDashBoard({ quiet: false })
    // Whoever has left the page meanwhile must not be pulled to the board, nor should a list stay
    // in the session for some later opening.
    if (this.signal.aborted) return
    // Has to come before navigate, because the board reads and clears this value as it loads.
    sessionVars.pmsTempData = containers
    navigate('pmsMainGoalsList')
  }

  override render() {
    return html`<main class="app-main">
      ${dashboardLinks([
        { label: 'Goal sheets', icon: icon('flag'), lead: this.getPmsDashBoardData },
        { label: 'Feedback', icon: icon('chat-square-text'), lead: 'pmsFeedbackRequest' },
        { label: 'Surveys', icon: icon('ui-checks') },
        { label: 'Badges', icon: icon('award'), lead: 'pmsBadges' },
        { label: 'Tasks', icon: icon('list-check'), lead: 'pmsTaskList' },
        { label: 'Competencies', icon: icon('stars'), lead: 'viewCompetency' },
      ])}
      ${section(
        { title: t('More') },
        dashboardLinks([
          { label: 'My performance', icon: icon('person-check'), lead: 'myPMS' },
          { label: 'Goals overview', icon: icon('bullseye'), lead: 'pmsGoalsList' },
          {
            label: 'Completed goals',
            icon: icon('check2-circle'),
            lead: showGoalsPanel('completedGoalsView'),
          },
          { label: 'Star dashboard', icon: icon('star'), lead: 'pmsstardashboard' },
        ]),
      )}
    </main>`
  }
}
