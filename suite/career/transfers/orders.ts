import { addDays, type Day } from '#base/days'
import { dayInWords, todayOf } from '#suite/calendar'
import { holderUnitsOf, positionHeldBy, positionOf } from '#suite/career/positions/store'
import { requestFor } from '#suite/career/positions/submit'
import type { StoredTransfer } from '#suite/career/positions/waiting'
import type { Company } from '#suite/company'
import { type NewRequest, sampleId } from '#suite/requests'
import { kept } from '#suite/suite'

/** Who relieves, records the reporting and writes the letters. */
export const administrator = 'H1001'

/** What every step of a transaction may change. */
export interface Terms {
  relievingDate?: Day
  directedReportingDate?: Day
  isJoiningTime?: boolean
}

export type Stage = 'Issued' | 'Accepted' | 'Relieved' | 'Reported' | 'Declined' | 'Rejected'

export interface Order extends Terms {
  id: string
  employee: string
  transfer: StoredTransfer
  stage: Stage
  issuedOn: Day
  approvers: [level: number, code: string][]
  /** Those who move with the employee; from the relieving on each has an order of their own. */
  companions?: Order[]
  isRecommended?: boolean
  /** Why the relieving is locked. */
  alertMsg?: string
  /** Another authority has to act before the employee can be relieved. */
  mustWait?: boolean
}

/** The stages that wait for somebody: the kind of their request, and what the inbox calls it. */
export const waitingStages: Partial<Record<Stage, [kind: string, description: string]>> = {
  Issued: ['MyTransferOrder', 'Transfer order to accept'],
  Accepted: ['Recommendation', 'Relieving'],
  Relieved: ['Reporting', 'Reporting at the new place'],
}

/** Until the employee has left. */
export const mayBeChanged = (company: Company, { stage, relievingDate = '' }: Order) =>
  stage === 'Issued' || stage === 'Accepted' || (stage === 'Relieved' && relievingDate > todayOf(company))

/** The days that hold by now: each step may move them. */
function daysIn({ transfer, relievingDate, directedReportingDate }: Order) {
  if (!relievingDate) return `from ${dayInWords(transfer.effectiveDate)}`
  const reporting = directedReportingDate && `, reporting on ${dayInWords(directedReportingDate)}`
  return `relieved on ${dayInWords(relievingDate)}${reporting ?? ''}`
}

function cardFor(
  company: Company,
  order: Order,
  [kind, description]: [string, string],
  approver: string,
  applied: number,
) {
  const request = requestFor(order.employee, { ...order.transfer, kind }, applied)
  const listed = {
    transid: order.id,
    isallowedtochnage: Number(mayBeChanged(company, order)),
    statusid: kind === 'Recommendation' && order.isRecommended ? 1 : null,
  }
  const details = { ...request.details, requestId: order.id, listed }
  const { to, after } = order.transfer
  return {
    ...request,
    // A step of an order: nobody takes it back.
    askedBy: '',
    approvers: [approver],
    details: {
      ...details,
      get description() {
        return `${description} (${to}), ${after.Branch}, ${daysIn(order)}`
      },
    },
  }
}

/** The request in the inbox of whoever has to act next; none once the order has ended. */
export function waitingRequest(company: Company, order: Order, applied: number): NewRequest | undefined {
  const waiting = waitingStages[order.stage]
  const approver = order.stage === 'Issued' ? order.employee : administrator
  return waiting && cardFor(company, order, waiting, approver, applied)
}

export const letterRequest = (company: Company, order: Order, applied: number): NewRequest =>
  cardFor(company, order, ['TransferOrderAdmin', 'Transfer order to change'], administrator, applied)

export const orderPaper = { fileName: 'Transfer order.pdf', blobPath: 'Transfer order.pdf' }

/** A sample's transfer, which takes effect so many days from now. */
export function sampleTransfer(
  company: Company,
  employee: string,
  actionType: number,
  to: string,
  days: number,
) {
  const position = positionHeldBy(company, employee)!
  const transfer: StoredTransfer = {
    kind: 'PositionTransfer',
    actionType,
    from: position.code,
    to,
    effectiveDate: addDays(todayOf(company), days),
    initiatedBy: administrator,
    before: holderUnitsOf(position),
    after: positionOf(company, to).units,
    files: [orderPaper],
  }
  return transfer
}

function samplesOf(company: Company): Order[] {
  const sample = (
    employee: string,
    stage: Stage,
    type: number,
    to: string,
    days: number,
    own?: Partial<Order>,
  ) => {
    const transfer = sampleTransfer(company, employee, type, to, days)
    const isRelieved = stage === 'Relieved' || stage === 'Reported'
    const order: Order = {
      id: sampleId(`transfers/${employee} ${to}`),
      employee,
      transfer,
      stage,
      issuedOn: addDays(todayOf(company), Math.min(days, 0) - 7),
      approvers: [
        [1, 'M1001'],
        [2, administrator],
      ],
      ...(isRelieved && {
        relievingDate: transfer.effectiveDate,
        directedReportingDate: addDays(transfer.effectiveDate, 7),
      }),
    }
    return { ...order, ...own }
  }
  /** It brought the employee to where they are now. */
  const finished = (employee: string, index: number) => {
    const order = sample(employee, 'Reported', 1011 + (index % 2), `POS${301 + index}`, -200 - 60 * index)
    const { from, to, before, after } = order.transfer
    return { ...order, transfer: { ...order.transfer, from: to!, to: from, before: after, after: before } }
  }
  const approvers: Order['approvers'] = [
    [2, administrator],
    [1, 'M1001'],
    [2, 'E1012'],
    [1, 'E1002'],
  ]
  return [
    sample('E1001', 'Issued', 1012, 'POS316', 20, { approvers, isJoiningTime: true }),
    sample('E1001', 'Issued', 1015, 'POS317', 45, { approvers }),
    sample('E1002', 'Accepted', 1011, 'POS318', 10, {
      isRecommended: true,
      mustWait: true,
      isJoiningTime: true,
    }),
    sample('E1005', 'Accepted', 1011, 'POS319', 12, {
      alertMsg: 'An inquiry is pending. The employee cannot be relieved until it is closed.',
    }),
    sample('E1007', 'Accepted', 1012, 'POS320', 14, { mustWait: true }),
    sample('E1006', 'Accepted', 3, 'POS321', 16, {
      companions: [sample('E1011', 'Accepted', 3, 'POS322', 16, { mustWait: true })],
    }),
    sample('E1012', 'Relieved', 1012, 'POS323', -3, { isJoiningTime: true }),
    sample('E1009', 'Rejected', 1011, 'POS201', -90),
    sample('E1004', 'Declined', 3, 'POS202', -120),
    ...['E1004', 'E1008', 'E1009', 'E1011', 'E1002', 'E1006', 'E1007'].map(finished),
  ]
}

/** The newest first. Only the bank has any. */
export const ordersOf = kept(company => (company.code === 'AMBRA' ? samplesOf(company) : []))
