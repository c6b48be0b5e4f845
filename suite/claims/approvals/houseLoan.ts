import type { Answers } from '#suite/suite'
import { bankTypes } from '../bank/bankType'

export const houseLoanId = 161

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
