/*
 * Lists the goal sheets in two tabs, pending and completed, below which a link to the competency
 * assessments can stand. One load fills both tabs through panelRows, so a change of tab only draws
 * again. The chosen tab lives in sessionVars, where showGoalsPanel sets it before it navigates
 * here.
 */
import { sessionVars } from '#base/vars'
import { html, nothing, t, View } from '#frame/view'
import { icon } from '#ui/icon'
import { emptyState, Fetched } from '#ui/states'
import { tabs } from '#ui/tabs'
import { type Container, closeContainer } from '../shared/container'
import { containerCard } from '../shared/containerCard'
import { getPolicyDetails } from '../shared/pms.server'
import { getGoalContainerForAppraisalDashboard } from './dashboard.server'
import { dashboardLinks } from './entryList'
import { showContainer } from './openers'
import { panelRows } from './panels'

/**
 * The link stands below the rows or the empty state alike, so a panel without rows can still lead
 * on to competencies.
 */
const panel = (rows: Container[], isCompetencyElsewhere: boolean) =>
  html`<div class="stack">
    ${
      rows.length
        ? rows.map(row => containerCard(row, { onOpen: () => showContainer(row, 'panels') }))
        : emptyState({
            title: t('Nothing here'),
            text: t('Your data will be in either pending or completed section.'),
          })
    }
    ${
      isCompetencyElsewhere
        ? dashboardLinks([{ label: 'Competency assessments', icon: icon('stars'), lead: 'pmsMainGoalsList' }])
        : nothing
    }
  </div>`

/** The goal sheets of the chosen policy that wait for the user, and those that they are done with. */
export default class NewGoalPanel extends View {
  private rows = new Fetched(this, async () => {
    // The second answer is dropped, but the rows wait for it, and a failure of either request
    // fails the whole load.
    const [sent] = await Promise.all([getGoalContainerForAppraisalDashboard(), getPolicyDetails()])
    // With no policy chosen this passes undefined, and panelRows falls back to all years.
    return panelRows(sent, sessionVars.pmsSelectedPolicy)
  })

  override init() {
    closeContainer()
  }

  override render() {
    // The tab's value is also the key into what panelRows returns, so the names must stay the same
    // in both places.
    const tab = sessionVars.currentSelectedTab ?? 'pendingGoalsView'
    return html`<main class="app-main">
      ${tabs({
        label: t('Goal sheets'),
        value: tab,
        choices: [
          { value: 'pendingGoalsView', label: t('Pending') },
          { value: 'completedGoalsView', label: t('Completed') },
        ],
        onChange: chosen => {
          sessionVars.currentSelectedTab = chosen
          this.requestUpdate()
        },
      })}
      ${this.rows.show(rows => panel(rows[tab], tab === 'pendingGoalsView' && rows.isCompetencyLeftOut))}
    </main>`
  }
}
