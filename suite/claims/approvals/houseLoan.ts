/*
 * Defines the house loan as a claim type and words its repayment for the terms that a decision
 * records.
 */
import { addMonths, writeDay } from '#base/days'
import type { Answers } from '#suite/suite'
import { bankTypes } from '../bank/bankType'
import type { Line } from '../store'

export const houseLoanId = 161

/** How a loan is paid back. */
export function instalmentsOf({ DeductionStartDate: start, NoOfEMI: count }: Line) {
  // Lines of other claims lack these fields and give undefined, which the caller filters out of
  // the terms.
  if (!start || !count) return
  // The first month counts as an instalment, hence one less: 60 from January 2025 end in December
  // 2029.
  const end = addMonths(start, Number(count) - 1)
  return `${count} instalments from ${writeDay(start, 'MMM YYYY')} to ${writeDay(end, 'MMM YYYY')}`
}

export const claimTypes: Answers['claimTypes'] = company =>
  bankTypes(company, [
    {
      id: houseLoanId,
      code: 'HouseLoan',
      name: 'House Loan',
      subModule: 'HouseLoan',
      category: 2,
      eligibility: 2_500_000,
      lastYear: 2_500_000,
      isUnlisted: true,
      approverList: 'position',
      subTypes: [
        {
          id: 16_101,
          name: 'Purchase of a flat',
          fields: 'ClaimDate* Address ClaimAmount* Remarks FilePath',
        },
      ],
    },
  ])
