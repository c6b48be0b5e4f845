/*
 * Decides on claims for allowances and courses, and finds approvers by number. A decision first
 * passes checks on type and remark, then whatever its kind needs: an approved course request gets
 * its next approver, an approved month has its amounts and root ids settled. After that
 * decideClaim records the outcome. Root ids are handed out by one call and used up by a later
 * approval.
 */
import type { AllowanceDecision } from '#features/claims/approvals/decisions.server'
import { digitsOf, nameOf, reportsOf } from '#suite/company'
import { type Answers, type Asking, refuse } from '#suite/suite'
import { sum } from '#ui/money'
import { pfIndexOf } from '../allowances/people'
import { allowanceIds } from '../allowances/types'
import { newRootId, takeRootId } from '../saving'
import { booked, type Claim, claimFor } from '../store'
import { decideClaim, requestInTurn, rowsOfLines, statusWanted, withinCeiling } from './deciding'

const { ThreeInOne, FiveInOne, HonorariumRequest, Honorarium, Entertainment, OutOfPocket } = allowanceIds

/** Only who approves is found. Of a code such as "H1001" the app sends the number alone. */
function approverWith({ company, person: asker }: Asking, pfIndex: unknown) {
  // An approver is anyone with at least one person reporting to them.
  const approvers = company.people.filter(person => reportsOf(company, person).length)
  // The full number goes first, so 9001 finds H1001. Then the bare digits are tried without the
  // asker: when M1001 sends 1001, the second search passes over M1001 and can reach H1001.
  return (
    approvers.find(person => pfIndexOf(person) === Number(pfIndex)) ??
    approvers.find(person => person !== asker && Number(digitsOf(person)) === Number(pfIndex)) ??
    refuse('No record found.')
  )
}

/** A request for a course goes on to whomever its first approver names. */
function nameNextApprover(asking: Asking, claim: Claim) {
  const { person, body } = asking
  const request = requestInTurn(asking, claim, body.ID)
  // Once someone has approved, the next approver is already settled, so a later approval names
  // nobody.
  if (request.approvals) return
  const { code } = approverWith(asking, body.ApproverPFIndex)
  if ([person.code, claim.employee].includes(code)) refuse('This person cannot approve the request.')
  // The one deciding stays first in the list. This has to be set before decideClaim runs, so that
  // the decision finds somebody to pass the request on to.
  request.approvers = [person.code, code]
}

function settleMonth(asking: Asking, claim: Claim) {
  const { Rows = [], RtId = [], TotalAmountPayable, IsHigherScale }: AllowanceDecision = asking.body
  // One row for each voucher, matched by sub-type and put in the vouchers' order; that order is
  // what lets index find the booked amount that caps the row.
  const lines = rowsOfLines(claim, Rows, (row, line) => row.ClaimSubTypeID === line.ClaimSubTypeID).map(
    (row, index) => ({ ApprovedAmount: withinCeiling(row.ActionAmount, booked(claim.vouchers[index]!)) }),
  )
  // Checked before any root id is taken: lines of 300.00 and 1200.00 need a total of 1500.
  if (!sum(lines.map(line => line.ApprovedAmount)).eq(sum([TotalAmountPayable])))
    refuse('The total is not the sum of the amounts.')
  for (const index of lines.keys()) takeRootId(asking, RtId[index])
  const losesScale = claim.details.claiming && !IsHigherScale
  // The keys are given as undefined, not left out, because decideClaim copies details over the
  // claim's own and a missing key would leave the old scale in place.
  return { lines, details: losesScale ? { claiming: undefined, selectday: undefined } : {} }
}

export const microService: Answers['microService'] = {
  getEmployeeByPfIndex(asking) {
    const person = approverWith(asking, asking.query.pfIndex)
    return [{ EmployeeCode: person.code, EmployeeName: nameOf(person) }]
  },

  CheckVocherRootID: asking => [newRootId(asking)],

  ClaimApproval_V2(asking) {
    const { ClaimID, Remark: remark } = asking.body
    const claim = claimFor(asking, ClaimID)
    const isMonthly = [ThreeInOne, FiveInOne].includes(claim.typeId)
    const isApproval = statusWanted(asking) === 'Approved'
    if (!isMonthly && ![HonorariumRequest, Honorarium, Entertainment, OutOfPocket].includes(claim.typeId))
      refuse('This claim is decided on elsewhere.')
    // Approving a month is the one decision that may come without a remark.
    if (!remark && !(isMonthly && isApproval)) refuse('A remark is missing.')
    if (isApproval && claim.typeId === HonorariumRequest) nameNextApprover(asking, claim)
    // For other decisions the spread value is false and adds nothing, so decideClaim falls back on
    // its own empty lines.
    const Message = decideClaim(asking, claim, {
      remark,
      ...(isMonthly && isApproval && settleMonth(asking, claim)),
    })
    // The service of the courses says nothing.
    return { table1: [HonorariumRequest, Honorarium].includes(claim.typeId) ? null : [{ Message }] }
  },
}
