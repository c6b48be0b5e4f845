/*
 * Carries out what somebody submits on a transfer. The step name picks a handler in steps, and the
 * text it returns becomes the message of the good answer. A handler looks up the order or
 * intra-org transfer, checks that the step is still possible, and writes the new terms. Where a
 * request is to be decided, decideOn passes it to decide, which leads on to the order's next
 * stage, so the order must hold its new values by then.
 */
import { isDay, writeDay } from '#base/days'
import type {
  TransferOrderStep,
  TransferOrderSubmission,
} from '#features/career/transfers/transactions/transactions.server'
import { dayInWords } from '#suite/calendar'
import { assignedTypes } from '#suite/career/positions/actionTypes'
import { positionHeldBy, positionOf, positionsOf } from '#suite/career/positions/store'
import { freeTarget } from '#suite/career/positions/submit'
import { unitName } from '#suite/career/positions/units'
import { type Company, nameOf, personOf } from '#suite/company'
import { keepFile } from '#suite/files'
import { notify } from '#suite/home/notifications'
import { pdf } from '#suite/pdf'
import { decide, type Request } from '#suite/requests'
import { type Answers, type Asking, good, refuse } from '#suite/suite'
import { letters, orderInCare, ownOrder } from './details'
import { intraOrgTransferOf, isStartedBy } from './intraOrg'
import { mayBeChanged, type Order, type Terms } from './orders'
import { addOrder, pendingOf } from './stages'

type Sent = TransferOrderSubmission & { RequestID: string }

function termsOf({ RelievingDate, DirectedReportingDate, IsJoiningTime }: Sent): Terms {
  // Days are written year first, so comparing them as text compares the dates. The check is
  // skipped without a reporting date, and the same day for both is allowed.
  if (DirectedReportingDate && DirectedReportingDate < RelievingDate)
    refuse('The directed reporting date cannot be before the relieving date.')
  return {
    relievingDate: RelievingDate || undefined,
    directedReportingDate: DirectedReportingDate || undefined,
    isJoiningTime: IsJoiningTime,
  }
}

/** An order takes effect once its employee leaves. */
function fixDays(order: Order, terms: Terms) {
  // Object.assign also copies undefined, so a date left empty clears the one the order had. The
  // transfer's effective date is kept in that case.
  Object.assign(order, terms)
  if (terms.relievingDate) order.transfer.effectiveDate = terms.relievingDate
}

const waitingFor = (company: Company, order: Order, step: TransferOrderStep) =>
  pendingOf(company, order, step) ??
  refuse(`This order is ${order.stage.toLowerCase()}: that cannot be done now.`)

/**
 * Status 1 approves; any other value rejects.
 */
const decideOn = ({ company, person }: Asking, request: Request, sent: Sent, edits?: Request['details']) =>
  decide(company, request.id, {
    status: sent.Status === 1 ? 'Approved' : 'Rejected',
    remark: sent.Remark,
    by: person.code,
    edits,
  })

function relieve(asking: Asking, order: Order, sent: Sent) {
  const { company } = asking
  // The order and its companions are relieved only if their employee codes were sent, so a
  // companion can leave while the main employee stays.
  const named = [order, ...(order.companions ?? [])].filter(({ employee }) =>
    sent.EmployeeCodes.includes(employee),
  )
  if (order.alertMsg) refuse(order.alertMsg)
  if (!isDay(sent.RelievingDate) || !isDay(sent.DirectedReportingDate))
    refuse('Please enter the relieving date and the directed reporting date.')
  // The recommendation of the main order counts for the companions too: one that must wait may go
  // once `order.isRecommended` is set.
  if (!named.length || named.some(one => one.mustWait && !order.isRecommended))
    refuse('This employee cannot be relieved yet.')
  const terms = termsOf(sent)
  // splice empties the companions list while handing them over, so none becomes an order twice.
  // addOrder files their requests, which waitingFor needs in the loop below. Companions that
  // weren't named stay Accepted with a request of their own. The checks above come first because
  // nothing puts the companions back after a refusal.
  for (const companion of order.companions?.splice(0) ?? []) addOrder(company, companion)
  for (const one of named) {
    // The days go in before the decision, because the next stage uses the relieving date to tell
    // whether the order may still be changed.
    fixDays(one, terms)
    decideOn(asking, waitingFor(company, one, 'Recommendation'), sent)
  }
}

/** A position for the time in transit is made when it is needed. */
function temporaryPosition(company: Company, order: Order, code: string, Department: string) {
  const left = positionHeldBy(company, order.employee)!
  // The code is derived from the position being left: from POS301 only T-POS301 is accepted.
  if (code !== `T-${order.transfer.from}`) refuse('This is not the temporary position of the employee.')
  const all = positionsOf(company)
  // The copy keeps the units of the old position except for the department, and starts without a
  // holder or a past. Its id follows the length of the list: with 30 positions it is 930, and the
  // next one gets 931.
  const units = { ...left.units, Department }
  all.push({
    ...structuredClone(left),
    id: 900 + all.length,
    code,
    holder: undefined,
    units,
    own: {},
    earlier: [],
  })
  return all.at(-1)!
}

function assignedPosition(company: Company, order: Order, sent: Sent) {
  const { ToPositionCode: code = '' } = sent
  const kind = assignedTypes.find(({ id }) => id === sent.AssignPositionId)
  const department = unitName(company, 'Department', sent.DepartmentId)
  if (!kind || !department || !code || !isDay(sent.DirectedReportingDate))
    return refuse('Please enter all mandatory fields.')
  if (kind.typeDesc === 'In Transit') return temporaryPosition(company, order, code, department)
  // The order's own target is taken as it is; another code has to pass freeTarget. Either way the
  // position must lie in the chosen department.
  const target = code === order.transfer.to ? positionOf(company, code) : freeTarget(company, code)
  return target.units.Department === department ? target : refuse(`${code} is not in ${department}.`)
}

/** Each gives the message of its good answer. */
const steps: Record<TransferOrderStep, (asking: Asking, sent: Sent) => string> = {
  MyTransferOrder(asking, sent) {
    const order = ownOrder(asking, sent.RequestID)
    const request = waitingFor(asking.company, order, sent.Step)
    // Terms are stored only on acceptance, so declining leaves the order's dates as they were.
    if (sent.Status === 1) Object.assign(order, termsOf(sent))
    decideOn(asking, request, sent)
    // Read after the decision, when the stage has become Accepted or Declined and so supplies the
    // verb.
    return `You have ${order.stage.toLowerCase()} the transfer order.`
  },

  TransferOrderAdmin(asking, sent) {
    const { suite, company } = asking
    const order = orderInCare(asking, sent.RequestID)
    if (!mayBeChanged(company, order)) refuse('This order can no longer be changed.')
    const { letterName } =
      letters.find(({ letterId }) => letterId === sent.LetterId) ?? refuse('This letter does not exist.')
    if (!isDay(sent.RelievingDate)) refuse('Please enter the relieving date.')
    const terms = termsOf(sent)
    // Companions still attached to the order get the same days as the main employee.
    for (const one of [order, ...(order.companions ?? [])]) fixDays(one, terms)
    const lines = [
      nameOf(personOf(company, order.employee)),
      `Relieving date: ${writeDay(terms.relievingDate, 'D MMM YYYY')}`,
      sent.Remark,
    ]
    const letter = new File([pdf(letterName, lines)], `${letterName}.pdf`, { type: 'application/pdf' })
    order.transfer.files = [
      ...order.transfer.files,
      { fileName: letter.name, blobPath: keepFile(suite, letter) },
    ]
    // The letter is issued with or without a waiting request; if there is one, it is decided along
    // with it.
    const request = pendingOf(company, order, sent.Step)
    if (request) decideOn(asking, request, sent)
    notify(
      personOf(company, order.employee),
      `New letter about your transfer: ${letterName}`,
      `You are relieved on ${dayInWords(sent.RelievingDate)}. The letter is in My Transfer Order.`,
      company.now(),
    )
    return 'The letter has been issued.'
  },

  Recommendation(asking, sent) {
    const order = orderInCare(asking, sent.RequestID)
    // Looked up before relieve as well, so an order at another stage is refused before anything
    // changes.
    const request = waitingFor(asking.company, order, sent.Step)
    if (sent.Status === 1) relieve(asking, order, sent)
    else decideOn(asking, request, sent)
    return sent.Status === 1
      ? `The employee is relieved on ${dayInWords(sent.RelievingDate)}.`
      : 'The transfer has been rejected.'
  },

  Reporting(asking, sent) {
    const order = orderInCare(asking, sent.RequestID)
    const request = waitingFor(asking.company, order, sent.Step)
    const terms = termsOf(sent)
    const { code, units } = assignedPosition(asking.company, order, sent)
    // The assigned position may differ from the planned one. It must be in the transfer before the
    // decision, since an approval moves the holder to `transfer.to`.
    Object.assign(order, terms, { transfer: { ...order.transfer, to: code, after: units } })
    decideOn(asking, request, sent)
    return `The reporting has been recorded. The employee now holds ${code}.`
  },

  IntraOrgTransfer(asking, sent) {
    const request = intraOrgTransferOf(asking.company, asking.person, sent.RequestID)
    // The terms travel as edits of the request, and only with an approval.
    decideOn(asking, request, sent, sent.Status === 1 ? { terms: termsOf(sent) } : undefined)
    return `The transfer has been ${sent.Status === 1 ? 'approved' : 'rejected'}.`
  },

  IntraOrgInitiated({ company, person }, sent) {
    const request = intraOrgTransferOf(company, person, sent.RequestID)
    if (!isStartedBy(request, person)) refuse('Only whoever started the transfer may change it.')
    if (request.status !== 'Pending') refuse('This request has been decided already.')
    // Changes the waiting request in place without deciding it, which is why it has to be pending
    // and started by this person.
    request.details.terms = termsOf(sent)
    return 'The transaction has been changed.'
  },
}

export const microService: Answers['microService'] = {
  submitRecommendedAndRelieveingEmpRequest(asking) {
    const sent: Sent = asking.body
    const step = steps[sent.Step] ?? refuse('This step does not exist.')
    return good(null, { message: step(asking, sent) })
  },
}
