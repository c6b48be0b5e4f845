/*
 * Shows a transfer request to its approver, takes the decision and carries an approved transfer
 * out. `approveRejectTransfer` validates what was sent and hands the edited transfer to `decide`;
 * the `decided` handler then covers the effects of an approval, with `moveHolder` changing
 * positions, person and salary through `changeFrom`. All of this works on the `StoredTransfer`
 * kept in the request, so the edits must be in it before the handler reads it. A sample request
 * gives the approver something to decide from the start.
 */
import { addDays, type Day, isDay } from '#base/days'
import type { TransferDecision } from '#features/career/positions/decision/decision.server'
import { requestOf } from '#suite/approvals/approvals'
import { dashed, todayOf } from '#suite/calendar'
import { type Company, nameOf, personOf } from '#suite/company'
import { addressOf, samples } from '#suite/files'
import { sendLetter } from '#suite/profile/documents'
import { decide, type Request } from '#suite/requests'
import { type Answers, good, refuse } from '#suite/suite'
import { actionTypeOf, checklistItems } from './actionTypes'
import { breakupOf, revisedSalariesOf, salaryOf } from './salaries'
import {
  changeFrom,
  findPosition,
  holderUnitsOf,
  managerAt,
  positionHeldBy,
  positionOf,
  updateHolder,
} from './store'
import { descriptionOf, requestFor } from './submit'
import { typeNames } from './units'
import { becomesOrder, isPositionTransfer, type StoredTransfer, transferIn } from './waiting'

/** Carries a transfer out: the tree, the history, the person's record and the salary follow. */
export function moveHolder(
  company: Company,
  { from, to, effectiveDate, after, salary, actionType }: StoredTransfer,
  day?: Day,
) {
  // The person is read from the position that is left, so this must come before its holder is
  // cleared further down.
  const left = positionOf(company, from)
  const person = personOf(company, left.holder)
  // Without `to` the person stays: the target is the same position, the move below is skipped, and
  // just the units and the salary change.
  const target = to ? positionOf(company, to) : left
  if (target !== left) {
    // The newest holder goes first. The entry needs `since`, so it is written before that field is
    // cleared; a position without it counts from the day of joining.
    left.earlier.unshift({
      code: person.code,
      name: nameOf(person),
      from: left.since ?? person.joined,
      to: effectiveDate,
      remarks: `${actionTypeOf(actionType).name} to ${target.code}`,
    })
    // The own units belonged to this holder and must not pass to the next one.
    Object.assign(left, { holder: undefined, since: undefined, own: {} })
    // Where no manager is found at the target, the person keeps the present one.
    person.manager = managerAt(company, target)?.code ?? person.manager
    Object.assign(target, { holder: person.code, since: effectiveDate })
  }
  // Only units that differ from the target's are kept as the holder's own. If the target has grade
  // G5 and the transfer says G6, `own` holds just the grade; units that agree stay out of it and
  // keep following the position.
  const differing = typeNames.filter(type => after[type] && after[type] !== target.units[type])
  target.own = Object.fromEntries(differing.map(type => [type, after[type]]))
  updateHolder(company, target, day, actionTypeOf(actionType).name === 'Promotion')
  // From here on `salaryOf` prefers these lines to the ones worked out from the pay slip.
  if (salary) revisedSalariesOf(company).set(person.code, salary.revised)
}

export const decided: Answers['decided'] = {
  'transfer/transferpositioncode'(company, request) {
    const transfer = transferIn(request)
    const { letter, effectiveDate } = transfer
    // A rejected request changes nothing, and neither does an approved one that becomes an order,
    // which also gets no letter here.
    if (request.status !== 'Approved' || becomesOrder(company, transfer)) return
    changeFrom(company, effectiveDate, day => moveHolder(company, transfer, day))
    // Sent outside the `changeFrom` callback, and only if a letter was chosen. Units without a
    // value are left out of its text.
    if (letter)
      sendLetter(company, request.employee, letter, [
        `${nameOf(personOf(company, request.employee))}, employee ${request.employee}, from ${dashed(effectiveDate)}:`,
        descriptionOf(transfer),
        ...typeNames.flatMap(type => (transfer.after[type] ? `${type}: ${transfer.after[type]}` : [])),
      ])
  },
}

/**
 * Builds the sample: a promotion of E1008 to POS205, taking effect in six days. It relies on E1008
 * holding a position and on POS205 existing when the company is set up.
 */
export const requests: Answers['requests'] = company => {
  const position = positionHeldBy(company, 'E1008')!
  const target = positionOf(company, 'POS205')
  const transfer: StoredTransfer = {
    kind: 'PositionTransfer',
    actionType: 4,
    from: position.code,
    to: target.code,
    effectiveDate: addDays(todayOf(company), 6),
    initiatedBy: 'H1001',
    reason: 'Merit',
    assignedType: 'Regular',
    before: holderUnitsOf(position),
    after: target.units,
    salary: { current: salaryOf(company, personOf(company, 'E1008')), revised: breakupOf(1_150_000) },
    files: [{ fileName: ' Promotion note.pdf ', blobPath: addressOf('Promotion note.pdf') }],
  }
  // Dated thirty hours before the company's present time.
  return [requestFor('E1008', transfer, company.now() - 30 * 3_600_000)]
}

export const files = samples('Promotion note.pdf')

function rowsOf(company: Company, transfer: StoredTransfer) {
  const { name } = actionTypeOf(transfer.actionType)
  const withTime = (day?: string) => (day ? `${day}T00:00:00` : null)
  // A transfer with a salary gets a second row for the fitment. A promotion with a salary gives
  // 'Promotion' and 'Fitment'; a fitment with a salary gives one row, because the set drops the
  // repeated name.
  return [...new Set([name, ...(transfer.salary ? ['Fitment'] : [])])].map(transferAction => ({
    transferAction,
    positionCode: transfer.from,
    toPositionCode: transfer.to ?? null,
    toPositionDescription: findPosition(company, transfer.to)?.description ?? null,
    assignedPositionType: transfer.assignedType ?? null,
    tempPosCode: transfer.tempPosCode ?? null,
    reason: transfer.reason ?? null,
    letterName: transfer.letter ?? null,
    effectiveDate: withTime(transfer.effectiveDate),
    endDate: withTime(transfer.endDate),
    deputationDesignation: transfer.deputationDesignation ?? null,
    paidBy: transfer.paidBy ?? null,
    initiatedBy: nameOf(personOf(company, transfer.initiatedBy)),
  }))
}

const ofPositions = (request: Request) =>
  isPositionTransfer(request) ? request : refuse('This is no transfer.')

/**
 * The text shown to the user travels in the list of errors, while the message itself is always
 * 'ValidationError'.
 */
const refuseWith = (errorMessage: string) => refuse('ValidationError', 0, [{ errorMessage }])

export const microService: Answers['microService'] = {
  getTransferNotificationDetails({ company, person, query }) {
    // `requestOf` takes the id from a body, so the query's id is passed on in that shape.
    const request = ofPositions(requestOf({ company, person, body: { ID: query.RecordID } }))
    const transfer = transferIn(request)
    const { before, after, salary, checklist } = transfer
    // `approvals` counts the approvers, in order, who have already agreed. With approvers A and B
    // and a count of 1, A sees 'Approved' while B still sees 'Pending'.
    const hasApproved = request.approvers.slice(0, request.approvals).includes(person.code)
    return {
      kind: transfer.kind,
      status: request.status === 'Pending' && hasApproved ? 'Approved' : request.status,
      decisionRemark: request.decisionRemark ?? null,
      transferPosEmpDetails: rowsOf(company, transfer),
      attributeChanges: typeNames
        .filter(type => before[type] !== after[type])
        .map(type => ({
          attributeTypeDescription: type,
          oldValue: before[type] ?? null,
          newValue: after[type] ?? null,
        })),
      salary: salary ? { lstCurrentSalary: salary.current, lstRevisedSalary: salary.revised } : null,
      attachments: transfer.files,
      checklist: checklist
        ? checklistItems.map(item => ({ ...item, isChecked: checklist.includes(item.checklistName) }))
        : null,
    }
  },

  approveRejectTransfer({ company, person, body }) {
    const request = ofPositions(requestOf({ company, person, body: { ID: body.RecordID } }))
    const sent: TransferDecision = body
    const stored = transferIn(request)
    const isApproval = sent.type === 'approve'
    // A rejection keeps the stored date and ignores any date sent along.
    const effectiveDate = isApproval ? sent.selectedEffDate : stored.effectiveDate
    if (!sent.remark) refuseWith('A remark is required.')
    // The validity check comes first, because the comparisons work only on proper days. The day of
    // joining itself is accepted, and below so is the end date. Both checks apply to rejections
    // too.
    if (!isDay(effectiveDate) || effectiveDate < personOf(company, request.employee).joined)
      refuseWith('The effective date cannot be before the date of joining.')
    if (stored.endDate && stored.endDate < effectiveDate)
      refuseWith('The effective date cannot be after the end date.')
    const relocations = ['LeaveRelocation', 'ClaimRelocation'] as const
    // A new object, so the stored transfer is not altered before `decide` takes the edits.
    const transfer: StoredTransfer = {
      ...stored,
      effectiveDate,
      files: [...stored.files, ...sent.fileArr],
      checklist: stored.checklist && [
        ...relocations.filter(name => sent[name]),
        ...stored.checklist.filter(name => !name.endsWith('Relocation')),
      ],
    }
    const status = isApproval ? 'Approved' : 'Rejected'
    // The description is built again from the edited transfer, so that it matches the date now
    // chosen.
    decide(company, request.id, {
      status,
      remark: sent.remark,
      by: person.code,
      edits: { transfer, description: descriptionOf(transfer) },
    })
    // The request's own period follows the decision; without an end date it covers a single day.
    Object.assign(request, { from: effectiveDate, to: stored.endDate ?? effectiveDate })
    return good(null, { message: `Transfer request has been ${status.toLowerCase()} successfully` })
  },
}
