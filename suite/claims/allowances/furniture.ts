/*
 * Lists an employee's furniture, files claims for its upkeep and shows what was reimbursed before.
 * One test of the employee decides the list, the validity flag and whether a claim is accepted, so
 * the three agree. A new claim is decrypted first, then checked, and filed as submitted at once,
 * with no draft. The history joins the filed claims with one fixed older entry.
 */
import { dayOf, financialYear } from '#base/days'
import { firstDayOf } from '#suite/calendar'
import { type Answers, good, refuse } from '#suite/suite'
import { vouchersOf } from '../saving'
import { fileClaim, requestOfClaim, statusOf, totalOf } from '../store'
import { dayFirst, decrypted, standingClaims, submitted } from './common'
import { allowanceIds } from './types'

const typeId = allowanceIds.FurnitureMaintenance

/**
 * Change eligibility here and not in the callers: without it the list is empty, the flag is 0 and
 * saving refuses.
 */
const hasRentRecovery = (code: string) => code !== 'E1005'

const furniture = [
  {
    DateOfPurchase: '05/03/2024',
    TypeCode: 'SOF',
    Name: 'Sofa set',
    FACode: 'FA-20431',
    Quantity: 1,
    Price: 41_100,
    Total: 41_100,
    Tax: 7400.5,
    BookValue: 32_880,
    WriteOffValue: 8220,
  },
  {
    DateOfPurchase: '18/11/2022',
    TypeCode: 'CHR',
    Name: 'Dining chair',
    FACode: 'FA-18207',
    Quantity: 4,
    Price: 2500,
    Total: 10_000,
    Tax: 1800,
    BookValue: 6000,
    WriteOffValue: 4000,
  },
  {
    DateOfPurchase: null,
    TypeCode: null,
    Name: 'Writing desk',
    FACode: 'FA-09114',
    Quantity: 1,
    Price: 6000,
    Total: 6000,
    Tax: null,
    BookValue: 1,
    WriteOffValue: null,
  },
]

export const microService: Answers['microService'] = {
  get_list_of_furniture: ({ person }) => (hasRentRecovery(person.code) ? furniture : []),

  is_furniture_FFR_valid: ({ person }) => Number(hasRentRecovery(person.code)),

  get_reimbursement_history({ company, person }) {
    const common = { ESG: 'Officers', ZFURVALUE: 66_300.5 }
    const own = standingClaims(company, person.code, typeId).map(claim => {
      // The day the claim was made stands in when there is no request or its decidedAt is
      // undefined. It shows as the payment date only for an approved claim.
      const { decidedAt = claim.created } = requestOfClaim(company, claim) ?? {}
      return {
        ...common,
        FINYEAR: `${claim.year}-${claim.year + 1}`,
        ClaimId: Number(claim.id),
        OldRequestId: null,
        TotalActionAmount: totalOf(claim).toNumber(),
        AppliedDate: dayFirst(dayOf(claim.created)),
        PaymentDate: statusOf(company, claim) === 'Approved' ? dayFirst(dayOf(decidedAt)) : null,
        Source: 'HRMS',
      }
    })
    // The older entry moves with the calendar: if the present financial year starts in 2024, it
    // reads 2023-2024, applied for on 09/06/2023 and paid on 02/07/2023.
    const year = financialYear(firstDayOf(company)).year - 1
    const earlier = {
      ...common,
      FINYEAR: `${year}-${year + 1}`,
      ClaimId: 311,
      OldRequestId: 'FM-77120',
      TotalActionAmount: 8500,
      AppliedDate: `09/06/${year}`,
      PaymentDate: `02/07/${year}`,
      Source: 'Legacy',
    }
    return { table1: [...own, earlier] }
  },

  save_apply_furniture_claim(sent) {
    const asking = decrypted(sent)
    const { company, person, body } = asking
    const vouchers = vouchersOf(asking)
    if (!hasRentRecovery(person.code)) refuse('You are not eligible for this claim type.')
    // The test is on the total of the vouchers, which must be above zero.
    if (totalOf({ vouchers }).lte(0)) refuse('Every voucher needs an amount.')
    const claim = fileClaim(company, person, { typeId, vouchers, isSubmit: true, claimId: body.ClaimID })
    return good({ claimID: Number(claim.id) }, { message: submitted(claim) })
  },
}
