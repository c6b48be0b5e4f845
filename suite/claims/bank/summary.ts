/*
 * Answers the overviews of claims: a page of recent ones, and a year's totals by status. Both
 * start from the same selection, which takes one person's claims by the day they were made, both
 * ends included, and puts the latest first. The days are compared as text, which works because
 * year, month and day stand in that order.
 */
import { dayOf, startOfMonth, writeDay } from '#base/days'
import type { Company, Person } from '#suite/company'
import type { Answers, Asking } from '#suite/suite'
import { sum } from '#ui/money'
import { typeOf } from '../catalogue'
import {
  type Claim,
  claimantOf,
  claimsOf,
  monthOf,
  requestOfClaim,
  type Status,
  statusOf,
  totalOf,
} from '../store'

/** A person's claims that were made on these days, the latest first. */
const claimsBetween = ({ company }: Asking, { code }: Person, from: string, to: string) =>
  claimsOf(company)
    .filter(({ employee, created }) => employee === code && dayOf(created) >= from && dayOf(created) <= to)
    .sort((one, other) => other.created - one.created || Number(other.id) - Number(one.id))

function recentRow(company: Company, claim: Claim) {
  const { id, name, code, subModule } = typeOf(company, claim.typeId)
  const status = statusOf(company, claim)
  // The names cross over here: `id` carries the id of the approval request, null if there is none,
  // and `requestId` the claim's own. A returned medical claim reads "RETURNED", any other
  // "Returned To Employee". The month is the claim's own, or else that of its first voucher, or
  // else null.
  return {
    id: claim.requestId ?? null,
    requestId: Number(claim.id),
    moduleCode: 'claim',
    subModuleCode: subModule ?? null,
    claimTypeId: id,
    claimTypeName: name,
    claimCode: code,
    approvalStatus:
      status === 'Returned' && !code.startsWith('Medical') ? 'Returned To Employee' : status.toUpperCase(),
    whenEntered: writeDay(dayOf(claim.created), 'YYYY-MM-DDT00:00:00'),
    month:
      writeDay(
        startOfMonth(monthOf(company, claim) ?? claim.vouchers[0]?.ClaimDate ?? ''),
        'YYYY-MM-DDT00:00:00',
      ) || null,
    appliedAmount: totalOf(claim).toNumber(),
    remarks: requestOfClaim(company, claim)?.decisionRemark || null,
  }
}

export const microService: Answers['microService'] = {
  getBaseCountry: () => [{ countryName: 'India', currencyCode: 'INR', currencySymbol: '₹', roundDecimal: 2 }],

  getRecentClaims(asking) {
    const { FromDate, ToDate, PageIndex, PageSize, claimTypeID } = asking.body
    const claimant = claimantOf(asking.company, asking.person, asking.body.EmployeeCode ?? asking.person.code)
    // The type is filtered before the page is cut, so pages are counted within that type. Pages
    // start at 1: page 2 of 10 takes the positions 10 to 19.
    return claimsBetween(asking, claimant, FromDate, ToDate)
      .filter(({ typeId }) => !claimTypeID || typeId === Number(claimTypeID))
      .slice((PageIndex - 1) * PageSize, PageIndex * PageSize)
      .map(claim => recentRow(asking.company, claim))
  },

  getClaimSummaryDetails(asking) {
    const { company, query } = asking
    const all = claimsBetween(asking, asking.person, `${query.year}-01-01`, `${query.year}-12-31`)
    const having = (...statuses: Status[]) => all.filter(claim => statuses.includes(statusOf(company, claim)))
    const total = (claims: Claim[]) => sum(claims.map(totalOf)).toNumber()
    // Returned claims are left out, so `totalClaims` can be lower than the number of claims made
    // in the year.
    const submitted = having('Pending', 'Approved', 'Rejected')
    return [
      {
        totalClaims: submitted.length,
        claimedAmount: total(submitted),
        approvedAmount: total(having('Approved')),
        pendingAmount: total(having('Pending')),
        rejectedAmount: total(having('Rejected')),
      },
    ]
  },
}
