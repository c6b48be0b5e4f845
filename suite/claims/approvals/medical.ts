/*
 * Handles the approver's side of medical claims: the list of remarks, a patient's earlier dental
 * claims and the decision itself. An approval goes through only if the figures of the sanction
 * agree with the vouchers' approved amounts; a rejection or return skips that check. Either way
 * the rows have to match the claim's vouchers, and decideClaim writes the result.
 */
import type { MedicalDecision } from '#features/claims/approvals/medical/medical.server'
import { type Answers, refuse } from '#suite/suite'
import { sum } from '#ui/money'
import { dayFirst, storedFiles } from '../allowances/common'
import { medicalIds } from '../bank/medicalTypes'
import { type Claim, claimFor, claimsOf, statusOf, totalOf } from '../store'
import { decideClaim, rowsOfLines, statusWanted, withinCeiling } from './deciding'

/**
 * A decision has to send one of these texts word for word, and the position in the list gives the
 * ID, so new ones belong at the end.
 */
const remarks = [
  'Sanctioned as per the rules',
  'Sanctioned in part',
  'Documents are missing',
  'Not admissible',
]

const isMedical = ({ typeId }: Claim) => Object.values(medicalIds).includes(typeId)

/**
 * Told by the first voucher alone; the sub-type is compared as text.
 */
const isDental = (claim: Claim) => isMedical(claim) && claim.vouchers[0]?.ClaimSubTypeID === '99'

/** The vouchers' approved amounts, where the sanction's figures agree with them. */
function sanctioned(claim: Claim, sent: MedicalDecision, rows: MedicalDecision['Voucher']) {
  // A problem noted on the claim stops its approval, with the note itself as the message. It can
  // still be rejected or returned, as this runs for approvals alone.
  if (claim.details.validation) refuse(String(claim.details.validation))
  const amounts = rows.map((row, at) =>
    withinCeiling(row.approvedAmount, sum([claim.vouchers[at]!.BillAmount])),
  )
  const total = sum(amounts)
  // Where an advance was taken the credit to charges has to equal the total, otherwise the credit
  // to salary. For 3200 approved without an advance, a taxable 1200 and an exempted 2000 agree,
  // provided that 3200 is also sanctioned, debited and credited to salary.
  const credited = sum([sent.advanceTaken]).gt(0) ? sent.creditedToCharges : sent.creditedToSalary
  const split = sum([sent.taxableAmount, sent.exemptedAmount])
  const isSound = [sent.sanctionedAmount, sent.debitedToCharges, split, credited].every(one =>
    total.eq(sum([one])),
  )
  return isSound ? amounts : refuse('The figures of the sanction do not agree.')
}

export const microService: Answers['microService'] = {
  // The null at the end becomes a fifth entry without text. It isn't part of remarks, so a
  // decision can't use it.
  getRemarkList: () => [...remarks, null].map((Remark, at) => ({ ID: at + 1, Remark })),

  getPreviousDentalClaims(asking) {
    const { company, query } = asking
    const claim = claimFor(asking, query.claimID)
    if (!isDental(claim)) return refuse('No record found.')
    // Asked about claim 911 of the samples, this finds 912 and 913: dental, approved and of the
    // same employee. The claim itself is left out, and 915 belongs to someone else.
    return claimsOf(company)
      .filter(other => other !== claim && other.employee === claim.employee && isDental(other))
      .filter(other => statusOf(company, other) === 'Approved')
      .map(other => ({
        ClaimID: Number(other.id),
        billDate: dayFirst(other.vouchers[0]?.ClaimDate),
        billAmount: sum(other.vouchers.map(({ BillAmount }) => BillAmount)).toNumber(),
        approvedAmount: totalOf(other).toNumber(),
        FilePath: storedFiles(other.vouchers[0]?.FilePath),
      }))
  },

  medicalApproval(asking) {
    const sent: MedicalDecision = asking.body
    const claim = claimFor(asking, asking.body.ClaimID)
    if (!isMedical(claim)) refuse('This is no medical claim.')
    if (!remarks.includes(sent.remarks)) refuse('The remark is not one of the list.')
    const rows = rowsOfLines(claim, sent.Voucher, (row, line) => row.Id === Number(line.Id))
    // When not approved there are no amounts, so each line gets undefined; decideClaim then
    // ignores the amounts and the sanction and keeps the remarks.
    const amounts = statusWanted(asking) === 'Approved' ? sanctioned(claim, sent, rows) : []
    const Message = decideClaim(asking, claim, {
      remark: sent.remarks,
      lines: rows.map((row, at) => ({ ApprovedAmount: amounts[at], ActionRemarks: row.approverRemark })),
      details: {
        sanction: { advance: sent.advanceTaken, taxable: sent.taxableAmount, remarks: sent.remarks },
      },
    })
    return { table1: [{ Message }] }
  },
}
