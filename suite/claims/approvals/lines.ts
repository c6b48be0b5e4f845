/*
 * Serves the inbox's view of a claim line by line and takes the decision made there. The view
 * gives each line with its type, currency and, for a house loan, the months repayment can start
 * in; the decision sends rows back, which are matched to the lines, capped and passed to
 * decideClaim. Whether a claim waits for the asker is settled by requestInTurn, both for the check
 * beforehand and within the decision.
 */
import type { CommonApprovalRequest } from '#features/approvals/approvals.server'
import { type Answers, type Asking, refuse } from '#suite/suite'
import { dayFirst, monthsAgo, readDay } from '../allowances/common'
import type { BankType } from '../bank/bankType'
import { namesOf } from '../bank/lists'
import { typeOf } from '../catalogue'
import { readDataSet } from '../dataSet'
import { storedRow } from '../saving'
import { booked, type Claim, claimFor, type Line, lineIdOf } from '../store'
import { approverRows } from '../types'
import { decideClaim, requestInTurn, rowsOfLines, statusWanted, withinCeiling } from './deciding'
import { houseLoanId } from './houseLoan'

/**
 * Looked up by a line's CurrencyID. An id that isn't listed gives undefined, and spreading that
 * changes nothing in the row.
 */
const currencies: Record<string, object | undefined> = {
  2: { ForeignCurrencyCode: 'USD', ForeignRoundDecimal: 2 },
  3: { ForeignCurrencyCode: 'JPY', ForeignRoundDecimal: null },
}

/**
 * Told to the approver as MaxEMI and enforced on what comes back, so the two can't drift apart;
 * 120 itself is still accepted.
 */
const mostInstalments = 120

/**
 * What a house loan's approval adds to a line. For other types it is an empty object, so the
 * caller can spread it without asking.
 */
function instalmentsOf({ body }: Asking, claim: Claim, index: number): Line {
  if (claim.typeId !== houseLoanId) return {}
  const { Instalments = [] }: CommonApprovalRequest = body
  const sent = Instalments.find(({ ClaimDetailID }) => Number(ClaimDetailID) === lineIdOf(claim, index))
  if (!sent || sent.NoOfEMI > mostInstalments)
    return refuse('A loan needs its first month and its instalments.')
  const { DeductionStartDate, NoOfEMI, DeductionEndMonth } = sent
  // The count is kept as text, like the other values of a line, and is turned back into a number
  // where the last month is reckoned.
  return { DeductionStartDate: readDay(DeductionStartDate), NoOfEMI: String(NoOfEMI), DeductionEndMonth }
}

/** The inbox's decision on a claim. From a card it comes without lines, which then stand as they are. */
export function decideOnLines(asking: Asking, claim: Claim) {
  const { RequestID, XMLVariable1, Remark }: CommonApprovalRequest = asking.body
  // RequestID has to be the claim's own id. The card's id is another value, body.ID, and is
  // checked in decideClaim.
  if (String(RequestID) !== claim.id) refuse('This card belongs to another claim.')
  const isApproval = statusWanted(asking) === 'Approved'
  // The id in a row starts with a space, so the comparison puts one in front too; without it no
  // row would match and the whole decision would be refused.
  const rows = XMLVariable1
    ? rowsOfLines(
        claim,
        readDataSet(XMLVariable1),
        (row, _, at) => row.ClaimDetailID === ` ${lineIdOf(claim, at)}`,
      )
    : []
  // Amounts are checked for a rejection as well, though decideClaim then keeps just the remarks.
  // Instalments are asked for on approval alone.
  const lines = rows.map((row, index) => ({
    ApprovedAmount: withinCeiling(row.ActionAmount, booked(claim.vouchers[index]!)),
    ActionBillAmount: row.ActionBillAmount,
    ActionRemarks: row.VerifierRemarks,
    ...(isApproval && instalmentsOf(asking, claim, index)),
  }))
  return { Message: decideClaim(asking, claim, { remark: Remark, lines }) }
}

/**
 * Spread first into each row, so these keys are present, as null, even where a line has nothing to
 * put over them.
 */
const untold = {
  BillAmount: null,
  ExchangeRate: null,
  ForeignCurrencyCode: null,
  ForeignRoundDecimal: null,
  DeductionMonths: null,
  MaxEMI: null,
  DeductionStartDate: null,
  NoOfEMI: null,
}

export const microService: Answers['microService'] = {
  getClaimsTransactionDataForApprover(asking) {
    const { company, query } = asking
    const claim = claimFor(asking, query.claimID)
    const type: BankType = typeOf(company, claim.typeId)
    // Negative counts look ahead: the six months after the present one.
    const deduction = {
      DeductionMonths: [1, 2, 3, 4, 5, 6].map(count => dayFirst(monthsAgo(company, -count))),
      MaxEMI: mostInstalments,
    }
    // Later spreads win, so the order matters: nulls, then the stored line, its names, its
    // currency and the loan's months. The sub-type is compared as a number because the line holds
    // it as text.
    const table1 = claim.vouchers.map((line, index) => ({
      ...untold,
      ClaimSubTypeID: line.ClaimSubTypeID,
      ...storedRow(claim, line, index),
      ...namesOf(line),
      ...currencies[line.CurrencyID ?? ''],
      ...(type.id === houseLoanId && deduction),
      ClaimTypeID: type.id,
      ClaimDesc: type.subTypes.find(({ id }) => id === Number(line.ClaimSubTypeID))?.name ?? null,
      ClaimedAmount: booked(line).toNumber(),
      ActionBillAmount: line.ActionBillAmount ?? 0,
    }))
    // The number 1 for a type such as the house loan, the text '0' for the others.
    const isApprovalListPositionWise = type.approverList === 'position' ? 1 : '0'
    return { table1, table2: [{ BaseCurrencyCode: 'INR', isApprovalListPositionWise }] }
  },

  checkClaimPending(asking) {
    const { claimID, ID } = asking.query
    // A claim that doesn't wait for the asker is refused by requestInTurn, so a status comes back
    // just to the one whose turn it is.
    return { status: requestInTurn(asking, claimFor(asking, claimID), ID).status }
  },
}

export const core: Answers['core'] = {
  get_approval_list(asking) {
    const { ModuleCode, Parameter1, Parameter2 } = asking.body
    if (ModuleCode !== 'CLAIMS') refuse('This module has no list of approvers.')
    return { Table1: approverRows(asking, typeOf(asking.company, Parameter1), Parameter2) }
  },
}
