import type { PositionTransferRequest } from '#features/career/positions/transfer/transfer.server'
import { todayOf } from '#suite/calendar'
import type { Company } from '#suite/company'
import { type Request, requestsOf } from '#suite/requests'
import type { SalaryLine } from './salaries'
import type { Units } from './units'

/** What a request of the sub-module "transferpositioncode" holds in `details.transfer`. */
export interface StoredTransfer {
  /** Says which popup the inbox opens. */
  kind: string
  actionType: number
  from: string
  to?: string
  effectiveDate: string
  endDate?: string
  initiatedBy: string
  screenType?: string
  reason?: string
  letter?: string
  assignedType?: string
  tempPosCode?: string
  deputationDesignation?: string
  paidBy?: string
  /** The holder's units, before and after. */
  before: Units
  after: Units
  salary?: { current: SalaryLine[]; revised: SalaryLine[] }
  files: PositionTransferRequest['Files']
  /** The names of the ticked items; none where the action type has no checklist. */
  checklist?: string[]
}

export const transferIn = ({ details }: Request) => details.transfer as StoredTransfer

export const isPositionTransfer = ({ subModule }: Request) => subModule === 'transferpositioncode'

export const intraOrgKind = 'IntraOrgTransfer'

/** In the bank these are carried out only once the employee has been relieved and has reported. */
export const becomesOrder = (company: Company, { kind, actionType, to }: StoredTransfer) =>
  company.code === 'AMBRA' && kind !== intraOrgKind && !!to && [3, 1011, 1012].includes(actionType)

/**
 * The transfers that are not yet decided, or whose day has not come: their holders can't start another, and their targets
 * are taken.
 */
export const waitingTransfers = (company: Company) =>
  requestsOf(company).flatMap(request => {
    if (!isPositionTransfer(request)) return []
    const transfer = transferIn(request)
    const isAhead = transfer.effectiveDate > todayOf(company) && !becomesOrder(company, transfer)
    return request.status === 'Pending' || (request.status === 'Approved' && isAhead) ? transfer : []
  })
