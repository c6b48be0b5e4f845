/*
 * Defines the allowance claim types of the bank, with their sub-types, yearly eligibility,
 * disclaimers and per-person blocks. A small builder fills in what they have in common and then
 * lays each type's own settings over it, so these win. The ids are shared with the approvals, the
 * samples and the out-of-pocket answers, which tell by them what kind of claim they have.
 */
import type { Answers } from '#suite/suite'
import { type BankType, bankTypes } from '../bank/bankType'

/**
 * Where a type has sub-types of its own, their ids are this id times 100 plus a running number:
 * 15_702 is the second one of 157. A changed id therefore has to be followed there, and in the
 * sub-type ids written out elsewhere.
 */
export const allowanceIds = {
  ThreeInOne: 151,
  FiveInOne: 152,
  Entertainment: 153,
  FurnitureMaintenance: 154,
  HonorariumRequest: 155,
  Honorarium: 156,
  OutOfPocket: 157,
}

/** Their months may lie in the year before, so that year has the same eligibility. */
const allowance = (
  code: keyof typeof allowanceIds,
  name: string,
  eligibility: number,
  more: Partial<BankType> & Pick<BankType, 'subTypes'>,
): BankType => ({
  id: allowanceIds[code],
  code,
  name,
  category: 1,
  eligibility,
  lastYear: eligibility,
  ...more,
})

/**
 * Used by both the 3-in-1 and the 5-in-1 allowance, so a change here reaches both. The sub-type
 * ids are the ones entitlementsOf gives its amounts for; an id changed on one side alone would
 * leave a line without its entitlement.
 */
const monthly = {
  isMonthly: true,
  subTypes: [
    { id: 31, name: 'Newspaper and magazine' },
    { id: 32, name: 'Entertainment' },
    { id: 33, name: 'Conveyance' },
    { id: 101, name: 'Mobile expense' },
  ],
  disclaimers: [
    'I have used the vehicle named here, or other means of travel, for my official duties.',
    'I have spent these amounts in this month.',
    'I will repay whatever is found to have been paid in excess.',
  ],
}

/**
 * The same statements stand under the request for a course and under the later claim for its
 * costs.
 */
export const courseDisclaimers = [
  'The course is of use for my work at the bank.',
  'Nobody else pays me for this course.',
]

export const claimTypes: Answers['claimTypes'] = company =>
  bankTypes(company, [
    allowance('ThreeInOne', '3-in-1 Allowance', 120_000, monthly),
    allowance('FiveInOne', '5-in-1 Allowance', 120_000, {
      ...monthly,
      // Decided for each code: E1005 is the one person refused here, and the message is null for
      // everybody else. The 3-in-1 allowance, built from the same settings, has no such check.
      ofPerson: code => ({
        IsAuthorized: code !== 'E1005',
        AuthorizedMsg: code === 'E1005' ? 'The 5-in-1 allowance is not paid in your cadre.' : null,
        IsAssetLiability: false,
        IsForeignPosting: null,
      }),
    }),
    allowance('Entertainment', 'Entertainment Allowance', 48_000, {
      isMonthly: true,
      subTypes: [
        { id: 15_301, name: 'Monthly entertainment' },
        {
          id: 15_302,
          name: 'Entertainment on tour',
          fields:
            'ClaimDate FromPlace AccommodationType* PaymentId* PaymentSource FromLocation ToLocation StartTime ' +
            'BillAmount* ClaimAmount* Remarks FilePath*',
          labels: { FromPlace: 'Town of the hotel' },
          dailyLimit: 2500,
          cityLimits: { 2: 4000 },
        },
      ],
      // The block is told as 1 or 0 here, not as true or false as in the 5-in-1 allowance.
      ofPerson: code => ({
        isEmployeeBlock: code === 'E1005' ? 1 : 0,
        employeeBlockMsg: code === 'E1005' ? 'Entertainment is not paid in your present role.' : null,
      }),
    }),
    allowance('FurnitureMaintenance', 'Furniture Maintenance', 9000, {
      subTypes: [{ id: 15_401, name: 'Furniture maintenance', fields: 'ClaimDate! ClaimAmount!' }],
      isOlderForm: true,
      disclaimers: [
        'I hold the furniture listed here, at my residence.',
        'I have kept it in good repair at my own cost.',
      ],
    }),
    allowance('HonorariumRequest', 'Honorarium Request', 200_000, {
      subTypes: [{ id: 15_501, name: 'Request for a course' }],
      approverList: 'secondService',
      disclaimers: courseDisclaimers,
      notes: 'Please enrol only once your request is approved.',
    }),
    allowance('Honorarium', 'Honorarium', 200_000, {
      subTypes: [{ id: 15_601, name: 'Honorarium and fees' }],
      disclaimers: courseDisclaimers,
    }),
    allowance('OutOfPocket', 'Out of Pocket Expenses', 36_000, {
      subTypes: [
        { id: 15_701, name: 'Sunday / Holiday Payment' },
        { id: 15_702, name: 'Extended Business Hrs' },
      ],
    }),
  ])
