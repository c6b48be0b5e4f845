/*
 * Answers three requests about claims: a page of the asker's own claims, the year's balance of one
 * claim type with its daily limits, and a cancellation. The figures and statuses come from the
 * store on every request, and nothing is kept here between requests.
 */
import { dayOf, writeDay } from '#base/days'
import type { Company } from '#suite/company'
import type { Answers } from '#suite/suite'
import { sum } from '#ui/money'
import { type SubType, typeOf } from './catalogue'
import { masterLists } from './masters'
import {
  balanceOf,
  booked,
  type Claim,
  cancelClaim,
  claimantOf,
  claimFor,
  claimsOf,
  requestOfClaim,
  type Status,
  statusOf,
  totalOf,
  yearOf,
} from './store'

/** By the filter's code. */
const statuses: Status[] = ['Pending', 'Approved', 'Rejected', 'Cancelled', 'Returned', 'Draft']

/**
 * The applied amount sums what each voucher is booked at, whatever the status, while the approved
 * amount stays null until the status is Approved.
 */
function rowOf(company: Company, claim: Claim) {
  const { id, name, code, subModule, userform } = typeOf(company, claim.typeId)
  const status = statusOf(company, claim)
  return {
    ClaimId: Number(claim.id),
    ClaimTypeID: id,
    ClaimDesc: name,
    ClaimCode: code,
    SubModuleCode: subModule ?? 'Claim',
    Userform: userform ?? null,
    ApprovalStatus: status,
    AppliedAmount: sum(claim.vouchers.map(booked)).toNumber(),
    ApprovedAmount: status === 'Approved' ? totalOf(claim).toNumber() : null,
    AppliedDate: writeDay(dayOf(claim.created), 'DD/MM/YYYY 00:00:00'),
    ApproverRemarks: requestOfClaim(company, claim)?.decisionRemark || null,
  }
}

export const core: Answers['core'] = {
  transition_history({ company, person, body }) {
    // A number past the list, such as 6, or a value that is no number gives undefined, which the
    // filter below takes as any status.
    const wanted = statuses[Number(body.ApprovalStatus)]
    const size = Number(body.PageSize)
    // Pages count from 1: with a size of 10, page 3 starts at index 20 and ends before 30.
    const start = (Number(body.PageIndex) - 1) * size
    // Both ends of the date range count. The filters have made a new array by the time sort runs,
    // so the store's own order isn't touched.
    const page = claimsOf(company)
      .filter(claim => claim.employee === person.code && (!wanted || statusOf(company, claim) === wanted))
      .filter(({ created }) => dayOf(created) >= body.FromDate && dayOf(created) <= body.ToDate)
      .sort((one, other) => other.created - one.created)
      .slice(start, start + size)
    // A page without claims answers null, not an empty table.
    return { Table1: page.length ? page.map(claim => rowOf(company, claim)) : null }
  },

  claim_eligibility_detail({ company, person, body }) {
    const type = typeOf(company, body.ClaimTypeID)
    const year = yearOf(company, body.Year)
    // EmpCode counts only on the approver's page; elsewhere the balance is the asker's own.
    const { code } = body.IsApproverPage === 'Y' ? claimantOf(company, person, body.EmpCode) : person
    const { eligible, approved, pending, left } = balanceOf(company, code, type, year)
    // The year is named by its April: 2026 runs from 01/04/2026 to 31/03/2027.
    const whole = {
      Description: type.name,
      FromDate: `01/04/${year}`,
      ToDate: `31/03/${year + 1}`,
      EligibilityAmt: eligible.toNumber(),
      ApprovedAmt: approved.toNumber(),
      InProcessAmt: pending.toNumber(),
      BalanceAmt: left.toNumber(),
      DailyLimit: null,
    }
    // A town without a limit in cityLimits, or with a limit of 0, gets no row.
    const inTowns = ({ name, cityLimits = {} }: SubType) =>
      masterLists.FillCityMaster.filter(({ id }) => cityLimits[id]).map(town => ({
        name: `${name}: ${town.name}`,
        dailyLimit: cityLimits[town.id],
      }))
    // Each sub-type comes before its own towns. These rows exist to carry a daily limit, so those
    // without one drop out and the other amounts stay null.
    const limits = type.subTypes
      .flatMap(subType => [subType, ...inTowns(subType)])
      .filter(({ dailyLimit }) => dailyLimit)
      .map(({ name, dailyLimit }) => ({
        Description: name,
        FromDate: null,
        ToDate: null,
        EligibilityAmt: null,
        ApprovedAmt: null,
        InProcessAmt: null,
        BalanceAmt: null,
        DailyLimit: dailyLimit,
      }))
    return { Table1: [whole, ...limits] }
  },

  claim_cancel(asking) {
    const { company, person, body } = asking
    cancelClaim(company, person, claimFor(asking, body.ClaimID), body.Remark)
    return { Message: 'The claim has been cancelled.' }
  },
}
