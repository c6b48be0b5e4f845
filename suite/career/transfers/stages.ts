/*
 * Moves an order from stage to stage as its requests are decided. An approved position transfer
 * becomes an order in issue, addOrder stores it, and handOn files the request for whoever acts
 * next. The decision on that request comes back through decided, where advance sets the next stage
 * and hands on again until a stage has no request. The order objects in ordersOf are shared and
 * changed in place.
 */
import { todayOf } from '#suite/calendar'
import { moveHolder } from '#suite/career/positions/decision'
import { requestFor } from '#suite/career/positions/submit'
import { becomesOrder, intraOrgKind, isPositionTransfer, transferIn } from '#suite/career/positions/waiting'
import { type Company, personOf } from '#suite/company'
import { notify } from '#suite/home/notifications'
import { addRequest, type Request, requestsOf } from '#suite/requests'
import type { Answers } from '#suite/suite'
import {
  administrator,
  letterRequest,
  mayBeChanged,
  type Order,
  orderPaper,
  ordersOf,
  type Stage,
  sampleTransfer,
  waitingRequest,
  waitingStages,
} from './orders'

// Each stage of an order is a request of its own; the decision on it brings the next.

export const findOrder = (company: Company, id: unknown) =>
  ordersOf(company).find(order => order.id === String(id))

/** The order's request of this kind, while it waits. */
export const pendingOf = (company: Company, order: Order, kind: string) =>
  requestsOf(company).find(
    request =>
      isPositionTransfer(request) &&
      request.status === 'Pending' &&
      request.details.requestId === order.id &&
      transferIn(request).kind === kind,
  )

function handOn(company: Company, order: Order) {
  // Undefined once the order has ended, and then nothing is filed.
  const request = waitingRequest(company, order, company.now())
  if (request) addRequest(company, request)
  if (order.stage === 'Issued')
    notify(
      personOf(company, order.employee),
      'Your transfer order waits for your answer',
      'Please accept or decline it in My Transfer Order.',
      company.now(),
    )
}

export function addOrder(company: Company, order: Order) {
  // Goes to the front because the list runs from the newest to the oldest.
  ordersOf(company).unshift(order)
  handOn(company, order)
}

/**
 * The order takes over the id of the request it came from. The Set keeps the administrator from
 * being listed twice: approvers M1001 and H1001 become levels 1 and 2, without a third.
 */
function issue(company: Company, request: Request) {
  const transfer = transferIn(request)
  addOrder(company, {
    id: request.id,
    employee: request.employee,
    transfer: { ...transfer, files: [orderPaper, ...transfer.files] },
    stage: 'Issued',
    issuedOn: todayOf(company),
    approvers: [...new Set([...request.approvers, administrator])].map((code, index) => [index + 1, code]),
  })
}

const nextStages: Partial<Record<Stage, [approved: Stage, otherwise: Stage]>> = {
  Issued: ['Accepted', 'Declined'],
  Accepted: ['Relieved', 'Rejected'],
  Relieved: ['Reported', 'Rejected'],
}

/** The employee's other open orders then start from the new position. */
function carryOut(company: Company, { employee, transfer }: Order) {
  // The order being carried out is already Reported, which is no waiting stage, so the loop leaves
  // its own `from` and `before` alone.
  moveHolder(company, transfer)
  for (const other of ordersOf(company))
    if (other.employee === employee && waitingStages[other.stage])
      Object.assign(other.transfer, { from: transfer.to, before: transfer.after })
}

function advance(company: Company, order: Order, isApproved: boolean) {
  // The stage has to change first: handOn, mayBeChanged and carryOut all read it. An order in a
  // stage without a successor must not get here; decided makes sure of that.
  order.stage = nextStages[order.stage]![isApproved ? 0 : 1]
  handOn(company, order)
  const letter = pendingOf(company, order, 'TransferOrderAdmin')
  if (letter && !mayBeChanged(company, order)) letter.status = 'Cancelled'
  if (order.stage === 'Reported') carryOut(company, order)
}

export const decided: Answers['decided'] = {
  'transfer/transferpositioncode'(company, request) {
    const transfer = transferIn(request)
    const order = findOrder(company, request.details.requestId)
    const isApproved = request.status === 'Approved'
    // The kind must match the stage the order is in, so deciding a TransferOrderAdmin letter moves
    // nothing. Without an order, only an approved transfer that becomesOrder accepts starts one.
    if (order && waitingStages[order.stage]?.[0] === transfer.kind) advance(company, order, isApproved)
    else if (!order && isApproved && becomesOrder(company, transfer)) issue(company, request)
  },
}

export const requests: Answers['requests'] = company => {
  const orders = ordersOf(company)
  if (!orders.length) return []
  // Higher indexes get older times: the first order is 110 hours old, the second 111. The letter
  // at 109 and the intra-org transfer at 108 are newer than these.
  const hoursAgo = (hours: number) => company.now() - hours * 3_600_000
  const intraOrg = { ...sampleTransfer(company, 'E1009', 1013, 'POS315', 15), kind: intraOrgKind }
  return [
    ...orders.flatMap((order, index) => waitingRequest(company, order, hoursAgo(110 + index)) ?? []),
    letterRequest(company, orders.find(({ isRecommended }) => isRecommended)!, hoursAgo(109)),
    { ...requestFor('E1009', intraOrg, hoursAgo(108)), approvers: ['M1001', administrator], approvals: 1 },
  ]
}
