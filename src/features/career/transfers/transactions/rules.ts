import { dayFault } from '#ui/dayFault'
import type { TransferOrderBounds, TransferOrderDates } from './dates'
import {
  approved,
  rejected,
  type TransferOrderApprover,
  type TransferOrderEmployee,
  type TransferOrderStatus,
} from './transactions.server'

/** Equal dates pass, and so does a pair with an empty one. */
export const orderFault = ({ relievingDate, directedReportingDate }: TransferOrderDates) =>
  !!directedReportingDate &&
  relievingDate > directedReportingDate &&
  'Directed Reporting Date should always be greater then Relieving Date.'

/** Only what the user has entered is held to the bounds: a letter may have set a date outside them. */
export const boundsFaults = (
  entered: Partial<TransferOrderDates>,
  bounds: Partial<TransferOrderBounds> = {},
) => ({
  relievingDate: dayFault(entered.relievingDate, bounds.relievingDate),
  directedReportingDate: dayFault(entered.directedReportingDate, bounds.directedReportingDate),
})

export const needsRemark = ({ transType }: Pick<TransferOrderEmployee, 'transType'>) =>
  !['Inter Circle Transfer', 'Intra Circle Transfer'].includes(transType)

/** Those for whom an action on a recommendation is sent. Once it is recommended, nobody has to wait. */
export const actedOn = <T extends Pick<TransferOrderEmployee, 'isEmpRelieve'>>(
  employees: T[],
  statusID: number,
  action: TransferOrderStatus,
) => (statusID === approved || action === rejected ? employees : employees.filter(one => one.isEmpRelieve))

/** Whole levels in their order, then the others as they first appear. */
export function byLevel<T extends Pick<TransferOrderApprover, 'approverLevel'>>(approvers: T[]) {
  const levels = [...new Set(approvers.map(({ approverLevel }) => approverLevel))]
  const isWhole = (level: string) => /^\d+$/.test(level)
  return [
    ...levels.filter(isWhole).sort((one, other) => Number(one) - Number(other)),
    ...levels.filter(level => !isWhole(level)),
  ].map(level => ({ level, approvers: approvers.filter(({ approverLevel }) => approverLevel === level) }))
}
