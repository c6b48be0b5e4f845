/*
 * Shows a single transfer in full: an order to admins or to the employee concerned, an intra-org
 * transfer to those who take part in it. Both kinds go through transferRow, so their rows have the
 * same columns, and orderRow then fills in those that only an order has. orderInCare and ownOrder
 * decide who may read an order and are exported for use elsewhere.
 */
import { writeDay } from '#base/days'
import { findPosition, mustBeAdmin } from '#suite/career/positions/store'
import { unitId, unitsOfType } from '#suite/career/positions/units'
import { type StoredTransfer, transferIn } from '#suite/career/positions/waiting'
import { type Company, nameOf, personOf } from '#suite/company'
import { type Answers, type Asking, refuse } from '#suite/suite'
import { intraOrgTransferOf, termsIn } from './intraOrg'
import { employeeRow, transferTypeOf } from './lists'
import type { Order, Stage, Terms } from './orders'
import { findOrder } from './stages'

export const letters = [
  { letterId: 1, letterName: 'Directed relieving date change' },
  { letterId: 2, letterName: 'Office memo' },
  { letterId: 3, letterName: 'Revised transfer order' },
]

/**
 * Midnight without a time zone, so the day isn't shifted by an offset; no day gives null.
 */
const withTime = (day?: string) => (day ? `${day}T00:00:00` : null)

/**
 * The terms come separately because an order carries them itself, while an intra-org request keeps
 * them in its details. If the target position isn't found, its columns are null.
 */
function transferRow(company: Company, employee: string, transfer: StoredTransfer, terms: Terms) {
  const target = findPosition(company, transfer.to)
  return {
    ...employeeRow(company, employee, transfer.from),
    department: unitId(company, 'Department', transfer.before.Department),
    departmentDesc: transfer.before.Department ?? null,
    toPositionCode: target?.code ?? null,
    toPositionDescription: target?.description ?? null,
    toBranch: target?.units.Branch ?? null,
    actionTypeID: transfer.actionType,
    transType: transferTypeOf(transfer),
    effectiveDate: withTime(transfer.effectiveDate),
    relievingDate: withTime(terms.relievingDate),
    directedReportingDate: withTime(terms.directedReportingDate),
    isJoiningTime: terms.isJoiningTime ?? null,
    // What only an order has.
    officeOrderDate: null,
    noOfDaysForMaxDirReportingDate: null,
    minEffectiveDate: null,
    alertMsg: null,
    isEmpRelieve: null,
    approverStatus: null,
  }
}

/**
 * Stages that are not listed raise no alert of their own, and the order's own message is shown.
 */
const tooLate: Partial<Record<Stage, string>> = {
  Relieved: 'The employee has been relieved already.',
  Reported: 'The employee has been relieved already.',
  Rejected: 'This transfer has been rejected.',
}

/**
 * The spread has to come first: it sets these columns to null, and the lines after it replace
 * them.
 */
const orderRow = (company: Company, order: Order) => ({
  ...transferRow(company, order.employee, order.transfer, order),
  officeOrderDate: `${writeDay(order.issuedOn, 'M/D/YYYY')} 12:00:00 AM`,
  noOfDaysForMaxDirReportingDate: 150,
  minEffectiveDate: 120,
  alertMsg: tooLate[order.stage] ?? order.alertMsg ?? null,
  isEmpRelieve: Number(!order.mustWait),
  approverStatus: order.stage === 'Issued' ? null : 1,
})

/**
 * The order's own row comes first, then those of its companions. The employee's view passes none
 * and so shows just their own row.
 */
const detailsOf = (company: Company, order: Order, companions: Order[] = []) => ({
  transferPosEmpDetails: [order, ...companions].map(one => orderRow(company, one)),
  approverDetails: order.approvers.map(([approverLevel, code]) => {
    const approver = personOf(company, code)
    const { email, designation: positionDescription } = approver
    return { approverLevel, approverName: nameOf(approver), email, positionDescription, employeephoto: null }
  }),
  attachments: order.transfer.files,
  letters: null,
})

const missing = () => refuse('This order does not exist any more.')

/**
 * The check for an admin comes before the search, so others get the same refusal whether or not
 * the order exists.
 */
export function orderInCare(asking: Asking, id: unknown) {
  mustBeAdmin(asking)
  return findOrder(asking.company, id) ?? missing()
}

/**
 * Someone else's order is answered like one that doesn't exist.
 */
export function ownOrder({ company, person }: Asking, id: unknown) {
  const order = findOrder(company, id)
  return order?.employee === person.code ? order : missing()
}

/**
 * The letters replace the null from detailsOf, so they are offered to admins but not in the
 * employee's own view.
 */
const forAdmins = (asking: Asking) => {
  const order = orderInCare(asking, asking.query.RequestID)
  return { ...detailsOf(asking.company, order, order.companions), letters }
}

export const microService: Answers['microService'] = {
  getMyTransferOrderDetails: asking => detailsOf(asking.company, ownOrder(asking, asking.query.RequestID)),
  getTransferOrderAdminViewDetails: forAdmins,
  getRecommendedAndRelieveingEmpDetails: forAdmins,
  getEmpReportingAndPosAssignmentDetails: forAdmins,

  /** Finance is missing from it. */
  getReportingDepartments(asking) {
    // Called for its refusals alone; the list itself doesn't depend on the order.
    orderInCare(asking, asking.query.RequestID)
    return unitsOfType(asking.company, 'Department')
      .filter(({ name }) => name !== 'Finance')
      .map(({ id, name }) => ({ attributeTypeUnitID: id, attributeTypeUnitDescription: name }))
  },

  getIntraOrgEmpDetails({ company, person, query }) {
    const request = intraOrgTransferOf(company, person, query.RequestID)
    const transfer = transferIn(request)
    return {
      transferPosEmpDetails: [transferRow(company, request.employee, transfer, termsIn(request))],
      approverDetails: null,
      attachments: transfer.files,
      letters: null,
    }
  },
}
