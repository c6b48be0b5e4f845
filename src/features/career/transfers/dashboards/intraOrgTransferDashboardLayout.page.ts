/*
 * Fills the common dashboard with the three cards for moves within the organisation. The base
 * class fetches the permitted types through readCardTypes, compares them with these cards and
 * opens the list that the pressed one names.
 */
import { icon } from '#ui/icon'
import { Dashboard, type DashboardCard } from './dashboard'
import { getIntraOrgTransferDashboardTabs } from './dashboards.server'

/**
 * A type must match the server's name apart from case, or its card stays hidden.
 */
const intraOrgTransferDashboard: DashboardCard[] = [
  {
    type: 'transferInitiation',
    title: 'Transfer Initiation',
    detail: 'Start a move within the organisation',
    icon: icon('plus-lg'),
    list: 'transferInitiationView',
  },
  {
    type: 'initiatedTransactions',
    title: 'Initiated Transactions',
    detail: 'Follow and change what you started',
    icon: icon('send'),
    list: 'intraOrginitView',
  },
  {
    type: 'transferApprovals',
    title: 'Transfer Approvals',
    detail: 'Approve or reject',
    icon: icon('check2-square'),
    list: 'intraOrgTransferView',
  },
]

export default class IntraOrgTransferDashboardLayout extends Dashboard {
  protected readonly cards = intraOrgTransferDashboard
  protected readCardTypes = getIntraOrgTransferDashboardTabs
}
