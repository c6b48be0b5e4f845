import { trackView } from '#device/analytics'
import { html, View } from '#frame/view'
import { icon } from '#ui/icon'
import { closeContainer } from '../shared/container'
import { addGoals, dashboardLinks } from './entryList'

/** No goal and no sheet is chosen here, so each way leads to the list in which to choose one. */
export default class PmsGoalsList extends View {
  override init() {
    closeContainer()
    trackView('PMS')
  }

  override render() {
    return html`<main class="app-main">
      ${dashboardLinks([
        {
          label: 'Goal details',
          detail: 'Read your goals and their comments',
          icon: icon('bullseye'),
          lead: 'pmsGoalDetails',
        },
        {
          label: 'All goals',
          detail: 'Sheets that are waiting for you',
          icon: icon('flag'),
          lead: 'allGoals',
        },
        addGoals,
      ])}
    </main>`
  }
}
