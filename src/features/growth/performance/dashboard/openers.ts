import { sessionVars } from '#base/vars'
import { track } from '#device/analytics'
import { type Address, navigate } from '#frame/pages'
import { tell } from '#frame/popups'
import { quiet } from '#server/servers'
import { type Container, containerTypes, isReadOnly, openContainer } from '../shared/container'
import { getGoalContainerForAppraisalDashboard, pmsDashBoard } from './dashboard.server'
import { panelRows } from './panels'

const pages = {
  panels: { sheet: 'newGoalList', evaluation: 'evaluateGoals' },
  board: { sheet: 'addEditGoals', evaluation: 'pmsGoalEvaluationLayout' },
} as const

const lists = {
  async panels() {
    // Of every policy: another one may have been chosen meanwhile.
    const rows = panelRows(await getGoalContainerForAppraisalDashboard())
    return [...rows.pendingGoalsView, ...rows.completedGoalsView]
  },
  board: () => pmsDashBoard(quiet),
}

export function addressOf(container: Container, road: keyof typeof pages): Address | undefined {
  switch (container.Type) {
    case containerTypes.setting:
    case containerTypes.approval:
      return pages[road].sheet
    case containerTypes.evaluation:
      return container.isView ? undefined : pages[road].evaluation
    case containerTypes.competencies:
      return isReadOnly(container) ? 'pmsEvalCompViewmode' : 'pmsEvaluateCompetency'
  }
}

/** Opens a container on the pages that belong to the panels or to the board. */
export function showContainer(container: Container, road: keyof typeof pages) {
  const address = addressOf(container, road)
  if (!address) return void tell('Please use web portal to view goal details.', 'Upcoming feature')
  if (container.Type === containerTypes.competencies)
    track('PMS', 'evaluateCompetency', 'getEvaluateCompetency')
  openContainer(container, lists[road])
  navigate(address)
}

export const showGoalsPanel = (tab: SessionVars['currentSelectedTab']) => () => {
  sessionVars.currentSelectedTab = tab
  navigate('newGoalPanel')
}
