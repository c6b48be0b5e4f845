/*
 * Fills the common dashboard with five cards, from starting an order to assigning the new
 * position, and marks the first from the start. Which of them appear depends on the types that the
 * server returns for the user.
 */
import { icon } from '#ui/icon'
import { Dashboard, type DashboardCard } from './dashboard'
import { getTransferRoleMenuMappingInPosition } from './dashboards.server'

/**
 * The last card opens the same list as "Transfer Approvals" on the other dashboard, though its
 * type differs, because each dashboard asks the server for its types separately.
 */
const lifeCycleDashboardOptions: DashboardCard[] = [
  {
    type: 'orderinitiation',
    title: 'Order Initiation',
    detail: 'Start a transfer order',
    icon: icon('plus-lg'),
    list: 'orderInitiationView',
  },
  {
    type: 'transferorder',
    title: 'Transfer Order Admin View',
    detail: 'Change an order by letter',
    icon: icon('envelope-paper'),
    list: 'transferOrderAdminView',
  },
  {
    type: 'recommendation',
    title: 'Recommendation/Relieving Employee',
    detail: 'Relieve employees who leave',
    icon: icon('box-arrow-right'),
    list: 'recommendationView',
  },
  {
    type: 'employee',
    title: 'Employee Reporting/PositionAssignment',
    detail: 'Assign a position to employees who arrive',
    icon: icon('box-arrow-in-right'),
    list: 'reportingEmpView',
  },
  {
    type: 'intraorg',
    title: 'Intra Org Transfer',
    detail: 'Approve moves within the organisation',
    icon: icon('building-up'),
    list: 'intraOrgTransferView',
  },
]

/** The steps of a transfer, from its order to the new position, each with its list. */
export default class PmLifeCycleDashboardLayout extends Dashboard {
  protected readonly cards = lifeCycleDashboardOptions
  protected readCardTypes = getTransferRoleMenuMappingInPosition

  constructor() {
    super()
    // Marks a card before any is pressed. Where the role does not include this card, nothing is
    // marked.
    this.selected = 'orderinitiation'
  }
}
