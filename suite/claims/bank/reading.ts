/*
 * Answers two questions about a stored claim: its print as a PDF, and its rows with the claimed
 * and approved amounts.
 */
import { writeDay } from '#base/days'
import { nameOf, personOf } from '#suite/company'
import { pdf } from '#suite/pdf'
import type { Answers } from '#suite/suite'
import { instalmentsOf } from '../approvals/houseLoan'
import { typeOf } from '../catalogue'
import { claimFor, type Line, leaveTravelOf, statusOf } from '../store'

export const microService: Answers['microService'] = {
  async getClaimPrint(asking) {
    const { company, query } = asking
    const claim = claimFor(asking, query.claimID)
    // Empty parts are dropped before joining, so a bill without a number or instalments leaves no
    // stray comma.
    const bills = claim.vouchers.map(line =>
      [writeDay(line.ClaimDate, 'D MMM YYYY'), line.BillNo, `Rs ${line.ClaimAmount}`, instalmentsOf(line)]
        .filter(Boolean)
        .join(', '),
    )
    const title = `${typeOf(company, claim.typeId).name}, claim ${claim.id}`
    const file = pdf(title, [company.name, nameOf(personOf(company, claim.employee)), ...bills])
    // `btoa` throws on characters above U+00FF, so the text of the PDF has to stay below that.
    return { base64: btoa(await file.text()) }
  },

  getClaimDetails(asking) {
    const { company, query } = asking
    const claim = claimFor(asking, query.claimID)
    const { subTypes } = typeOf(company, claim.typeId)
    const isApproved = statusOf(company, claim) === 'Approved'
    // Until the claim is approved no amount is shown as such, even if a line has one. Afterwards a
    // line without its own amount counts as approved in full.
    const rowOf = (ClaimSubDesc: string | null, { ClaimAmount, ApprovedAmount }: Line) => ({
      ClaimSubDesc,
      ClaimAmount,
      ApprovedAmount: isApproved ? (ApprovedAmount ?? ClaimAmount) : null,
    })
    const rows = claim.vouchers.map(line =>
      rowOf(subTypes.find(({ id }) => id === Number(line.ClaimSubTypeID))?.name ?? null, line),
    )
    const ClaimAmount = leaveTravelOf(claim)
    // Leave travel isn't a voucher, so it gets a row of its own, and only when there is an amount.
    return ClaimAmount ? [...rows, rowOf('Leave Travel', { ClaimAmount })] : rows
  },
}
