/*
 * Turns a filled-in transfer form into a request for approval. The submit handler finds the
 * position and its holder, checks the form, other waiting transfers and the date, and then has
 * transferOf gather the names, units and salary that the request stores. No one is moved here: the
 * position keeps its holder, and waitingTransfers later reads the stored transfer to block a
 * second one. The staged salary is shared state that a submission uses up.
 */
import { addDays, isDay } from '#base/days'
import type { PositionTransferRequest } from '#features/career/positions/transfer/transfer.server'
import type { Id } from '#server/read'
import { dayInWords, todayOf } from '#suite/calendar'
import { type Company, isSameCode, type Person } from '#suite/company'
import { addRequest, type NewRequest } from '#suite/requests'
import { type Answers, type Asking, good, refuse } from '#suite/suite'
import {
  actionTypeOf,
  assignedTypes,
  assignPosOf,
  checklistItems,
  daysAhead,
  daysBack,
  higherScale,
  lettersOf,
} from './actionTypes'
import { approverOf } from './form'
import { salaryOf, stagedOf } from './salaries'
import { holderUnitsOf, positionInCare, positionOf, type StoredPosition } from './store'
import { changedUnits, unitName } from './units'
import { intraOrgKind, type StoredTransfer, waitingTransfers } from './waiting'

/**
 * These moves need at least one file in place of a reason, and in the AMBRA company they go to
 * other approvers.
 */
const isIntraOrg = (sent: PositionTransferRequest) =>
  sent.ActionTypeID === 1013 || assignPosOf(sent.EmployeeCode, sent.ScreenType) === 1

/** In the bank these have popups of their own, and HR decides after the holder's manager. */
const isBankIntraOrg = (company: Company, sent: PositionTransferRequest) =>
  company.code === 'AMBRA' && isIntraOrg(sent)

/**
 * Each entry of the list is met when it is truthy, so an empty file list (length 0), an empty code
 * or a missing id leaves the form incomplete. An entry such as "action.name !== 'Fitment' ||
 * value" asks for the value with that action only. A deputation may end on the day it starts, as
 * the days are compared with >=.
 */
function isComplete(sent: PositionTransferRequest) {
  const action = actionTypeOf(sent.ActionTypeID)
  const marker = assignPosOf(sent.EmployeeCode, sent.ScreenType)
  const needed = [
    isDay(sent.EffectiveDate),
    isIntraOrg(sent) ? sent.Files.length : action.reasons.some(([id]) => id === sent.ReasonId),
    action.hasNoTarget || marker === 10 || (sent.ToPositionCode && sent.AssignPositionId),
    action.name !== 'Deputation' || sent.EndDate >= sent.EffectiveDate,
    action.name !== 'Fitment' || sent.StagingInitiationID,
    sent.AssignPositionId !== 3 || sent.TempPosCode,
    sent.ReasonId !== higherScale || (sent.DeputationDesignationId && sent.CurrentOrgVal),
  ]
  return needed.every(Boolean)
}

/**
 * Refuses an unknown code, a held position and one to which a waiting transfer already goes. The
 * mover's own position is refused too, as it has a holder.
 */
export function freeTarget(company: Company, code: string) {
  const target = positionOf(company, code)
  const isTaken = target.holder || waitingTransfers(company).some(({ to }) => to === target.code)
  return isTaken ? refuse(`The position ${target.code} is taken.`) : target
}

function stagedSalary(company: Company, position: StoredPosition, holder: Person, id: Id) {
  const staged = stagedOf(company).byPosition.get(position.code)
  // The id must be that of the salary now staged for the position. Where nothing is staged,
  // undefined differs from the id as well, so a salary that an earlier submission used up can't be
  // sent twice.
  if (staged?.id !== id) return refuse('The revised salary is not saved any more.')
  return { current: salaryOf(company, holder), revised: staged.lines }
}

function transferOf(
  { company, person, body }: Asking,
  position: StoredPosition,
  holder: Person,
): StoredTransfer {
  const sent: PositionTransferRequest = body
  const action = actionTypeOf(sent.ActionTypeID)
  const target = sent.ToPositionCode ? freeTarget(company, sent.ToPositionCode) : undefined
  const before = holderUnitsOf(position)
  // With a target, the new units start from the target's, without the holder's own values; without
  // one, they start from what the holder has now. The sent attributes are then laid over them.
  const after = changedUnits(company, target?.units ?? before, sent.Attributes)
  // Undefined where no id is sent. Otherwise it replaces the Designation in the units after the
  // move, whatever the target or the sent attributes say.
  const deputationDesignation = unitName(company, 'Designation', sent.DeputationDesignationId)
  return {
    kind: isBankIntraOrg(company, sent) ? intraOrgKind : 'PositionTransfer',
    actionType: Number(sent.ActionTypeID),
    from: position.code,
    to: target?.code,
    effectiveDate: sent.EffectiveDate,
    endDate: sent.EndDate || undefined,
    initiatedBy: person.code,
    screenType: sent.ScreenType || undefined,
    reason: action.reasons.find(([id]) => id === sent.ReasonId)?.[1],
    letter: lettersOf(action).find(({ letterId }) => letterId === sent.LetterId)?.letterName,
    assignedType: assignedTypes.find(({ id }) => id === sent.AssignPositionId)?.typeDesc,
    tempPosCode: sent.TempPosCode || undefined,
    deputationDesignation,
    paidBy: { 1: 'Current organisation', 2: 'Payroll organisation' }[sent.CurrentOrgVal],
    before,
    after: deputationDesignation ? { ...after, Designation: deputationDesignation } : after,
    salary: sent.StagingInitiationID
      ? stagedSalary(company, position, holder, sent.StagingInitiationID)
      : undefined,
    files: sent.Files,
    checklist: action.hasChecklist
      ? checklistItems.filter(({ id }) => sent.Checklist.includes(id)).map(item => item.checklistName)
      : undefined,
  }
}

/** "Transfer to POS202, Line Operator, Dadar, from 4 January" */
export function descriptionOf({ actionType, to, after, effectiveDate, endDate }: StoredTransfer) {
  const { name } = actionTypeOf(actionType)
  // Without a target only the action's name is left. A missing designation or branch drops out in
  // the filter below, so no empty part stands between commas.
  const place = to ? [`${name} to ${to}`, after.Designation, after.Branch] : [name]
  const days = `from ${dayInWords(effectiveDate)}${endDate ? ` to ${dayInWords(endDate)}` : ''}`
  return [...place, days].filter(Boolean).join(', ')
}

/** The transfer as it stands in an inbox. */
export function requestFor(employee: string, transfer: StoredTransfer, applied: number): NewRequest {
  return {
    employee,
    askedBy: transfer.initiatedBy,
    module: 'transfer',
    subModule: 'transferpositioncode',
    applied,
    from: transfer.effectiveDate,
    to: transfer.endDate ?? transfer.effectiveDate,
    details: { description: descriptionOf(transfer), transfer },
  }
}

export const microService: Answers['microService'] = {
  submitPositionCodeTransfer(asking) {
    const { company, person } = asking
    const sent: PositionTransferRequest = asking.body
    const { position, holder } = positionInCare(asking, sent.PositionCode)
    if (!isSameCode(holder.code, sent.EmployeeCode)) refuse('This employee does not hold the position.')
    // This refusal comes with the code of a good answer.
    if (!isComplete(sent)) return good(null, { message: 'Please enter all mandatory fields.' })
    // Looks at transfers that leave this position; freeTarget does the same for those that go to
    // one.
    if (waitingTransfers(company).some(({ from }) => from === position.code))
      refuse('A transfer of this employee waits for its decision.')
    const today = todayOf(company)
    // Both bounds are themselves allowed. Day strings are compared, so this has to come after
    // isComplete, which tests the date with isDay.
    if (sent.EffectiveDate < addDays(today, -2 * daysBack) || sent.EffectiveDate > addDays(today, daysAhead))
      refuse('The effective date is not allowed.')
    // A vacant position gives undefined, which falls out of the approvers below; an unknown code
    // is refused.
    const skipLevel = sent.SkipLevelManager ? positionOf(company, sent.SkipLevelManager).holder : undefined
    const approvers = isBankIntraOrg(company, sent)
      ? [holder.manager, skipLevel, 'H1001']
      : [approverOf(company, holder, person).code, skipLevel]
    // transferOf runs before addRequest is entered, so a taken target or an outdated salary
    // refuses without leaving a request behind. Approvers keep their order, without gaps and
    // repeats: ['H1001', undefined, 'H1001'] becomes just H1001.
    const request = addRequest(company, {
      ...requestFor(holder.code, transferOf(asking, position, holder), company.now()),
      approvers: [...new Set(approvers.flatMap(code => code || []))],
    })
    // Comes after the request is stored, so that a refusal above leaves the staged salary for
    // another try. It goes whether or not this request used it.
    stagedOf(company).byPosition.delete(position.code)
    return good({ requestId: request.id }, { message: 'The transfer request has been sent for approval.' })
  },
}
