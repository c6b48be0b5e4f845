/*
 * Decides which page a container opens on and goes there. The road, panels or board, picks both
 * the pages and the list that is handed to openContainer, so the two tables must have the same
 * keys. showContainer asks addressOf first; without an address it ends in a dialog, which may call
 * showContainer again with a container that can be worked on.
 */
import { sessionVars } from '#base/vars'
import { track } from '#device/analytics'
import { type Address, navigate } from '#frame/pages'
import { alert } from '#frame/popups'
import { t } from '#frame/view'
import { quiet } from '#server/servers'
import { type Container, containerTypes, isReadOnly, openContainer } from '../shared/container'
import { stepActions } from '../shared/toWork'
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

/**
 * Undefined means that there is no page: for an evaluation that is just viewed, and for a type
 * without a case here.
 */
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

/** An evaluation can't be read here, but done. */
async function tellOfPortal(container: Container, road: keyof typeof pages) {
  // With isView cleared, addressOf finds the evaluation's page. Passing the viewed container on
  // would end in this dialog again. A type that has no page either way gets no label, hence no
  // button to go on.
  const work = { ...container, isView: false }
  const label = addressOf(work, road) && stepActions[container.Type]
  const answer = await alert({
    title: t('Upcoming feature'),
    message: t('Please use web portal to view goal details.'),
    ...(label && { btnText: t(label), secondBtnTxt: t('Ok') }),
  })
  if (answer === 'main' && label) showContainer(work, road)
}

/** Opens a container on the pages that belong to the panels or to the board. */
export function showContainer(container: Container, road: keyof typeof pages, way?: { replace: boolean }) {
  const address = addressOf(container, road)
  if (!address) return void tellOfPortal(container, road)
  if (container.Type === containerTypes.competencies)
    track('PMS', 'evaluateCompetency', 'getEvaluateCompetency')
  openContainer(container, lists[road])
  navigate(address, way)
}

/**
 * Gives back a function, so that the tab is set on the tap and not while the links are drawn.
 */
export const showGoalsPanel = (tab: SessionVars['currentSelectedTab']) => () => {
  sessionVars.currentSelectedTab = tab
  navigate('newGoalPanel')
}
