/*
 * Raises salary-side advances as claims and reads them back for editing. An advance is stored as
 * an ordinary claim with a single voucher, while the chosen claim types are kept in its details.
 * get_adv_claims_details reads both parts again, so what raise writes must stay in step with it.
 */
import { addDays } from '#base/days'
import { todayOf } from '#suite/calendar'
import { type Answers, type Asking, refuse } from '#suite/suite'
import { amount } from '#ui/money'
import { typeIds, typeOf } from './catalogue'
import { resultRow } from './saving'
import { balanceOf, claimFor, fileClaim, statusOf, totalOf } from './store'

const voucherOf = (ClaimDate: string, ClaimTypes: string, ClaimAmount: string, Remarks: string) => ({
  ClaimSubTypeID: '701',
  ClaimDate,
  ClaimTypes,
  ClaimAmount,
  Remarks,
})

export const claims: Answers['claims'] = company => [
  {
    id: '451',
    employee: 'E1001',
    typeId: typeIds.advance,
    status: 'Pending',
    daysAgo: 6,
    vouchers: [
      voucherOf(addDays(todayOf(company), -6), 'Meals, Hotel', '8000.00', 'Week at the Surat plant'),
    ],
    details: { selectedTypes: [typeIds.meals, typeIds.hotel] },
  },
]

function raise({ company, person, body }: Asking) {
  // The ids arrive as one comma-separated text; going through typeOf turns each into the id the
  // catalogue holds.
  const selectedTypes = String(body.SelectedClaimTypes)
    .split(',')
    .map(id => typeOf(company, id).id)
  if (Number(body.ClaimTypeID) !== typeIds.advance) refuse('This claim type is no advance.')
  // Last year is open only to an advance that already has a transaction id.
  if (body.Year === 'LY' && !Number(body.TransactionId)) refuse('An advance cannot be raised for last year.')
  if (!amount(body.AppliedAmount)?.gt(0)) refuse('An advance needs an amount.')
  const names = selectedTypes.map(id => typeOf(company, id).name).join(', ')
  const { id } = fileClaim(company, person, {
    typeId: body.ClaimTypeID,
    claimId: body.TransactionId,
    vouchers: [voucherOf(todayOf(company), names, body.AppliedAmount, body.Remarks || 'NA')],
    isSubmit: true,
    details: { selectedTypes },
  })
  // The id of the claim follows the text after a comma, in the same string.
  return `Your advance has been sent for approval.,ClaimID:${id}`
}

export const core: Answers['core'] = {
  apply_adv_claim: asking => resultRow(() => raise(asking)),

  get_adv_claims_details(asking) {
    const { company, body } = asking
    const claim = claimFor(asking, body.ClaimId)
    if (claim.typeId !== typeIds.advance) return { Table1: [] }
    const { left } = balanceOf(company, claim.employee, typeOf(company, claim.typeId), claim.year)
    // A pending advance already weighs on the balance, so its own total is added back: with 12,000
    // left and 8,000 applied for, AdvanceAmount is 20,000.
    const own = statusOf(company, claim) === 'Pending' ? totalOf(claim) : 0
    // raise stores 'NA' for empty remarks; it goes back out as null.
    const remarks = claim.vouchers[0]?.Remarks
    return {
      Table1: [
        {
          ClaimTypeId: claim.typeId,
          TransactionId: Number(claim.id),
          SelectedClaimTypes: String(claim.details.selectedTypes),
          AppliedAmount: totalOf(claim).toNumber(),
          AdvanceAmount: left.plus(own).toNumber(),
          Remarks: remarks === 'NA' ? null : remarks,
        },
      ],
    }
  },
}
