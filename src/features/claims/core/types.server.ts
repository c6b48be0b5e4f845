import { inside, json, list, map, type Read, record, rowsWith, shownText, text, yes } from '#server/read'
import { needed } from '#server/reason'
import { type Asked, microService, orNone } from '#server/servers'
import { amount } from '#ui/money'
import { claimYear } from './year'

export const claimCategory = record({
  /** "1" CTC claims, "2" the others. */
  categoryId: text,
  categoryDesc: shownText,
  /** Claims of last year are still open. */
  previousYearApplicable: yes,
})

export const categories = { ctc: '1', nctc: '2' } as const

export const CDConsolidateClaimHomePage = () =>
  microService.get(
    'CDConsolidateClaimHomePage',
    undefined,
    record({ category: json(list(claimCategory)) }),
    needed,
  )

const sentType = record({
  claimTypeID: text,
  claimCode: text,
  claimDesc: shownText,
  categoryId: text,
  /** "TRF" for travel expenses. */
  subModuleCode: text,
  /** Names the form of a type that has one of its own. */
  userform: text,
  eligibleAmt: amount,
  /** Approved so far. */
  claimActAmt: amount,
  inProcessAmt: amount,
  /** The balance. */
  finalAmt: amount,
  /** A voucher may go beyond the day's limit. */
  claimVoilation: yes,
  isFuelConversion: yes,
  /** Why the type can't be claimed now; it may hold markup. */
  validationMessage: text,
  /** With "STOP", a month is claimed without asking what stands against it. */
  alert: text,
})

/** One without a name goes by its code. */
const claimType = map(sentType, type => ({ ...type, claimDesc: type.claimDesc || type.claimCode }))
export type ClaimType = Read<typeof claimType>

/** The types, with a stored claim's own: it may come back to be corrected when nobody can file it any more. */
export const withOwnType = (types: ClaimType[], own: Partial<ClaimType>) =>
  types.some(({ claimTypeID }) => claimTypeID === own.claimTypeID) ? types : [...types, claimType(own)]

/** The claim types of a category, or of all for 0, with the employee's amounts. A claim can be read without them. */
export const CDGetClaimEligibilityDetails = (
  categoryId: string | number,
  year = claimYear(),
  asked: Asked = orNone,
) =>
  microService.get(
    'CDGetClaimEligibilityDetails',
    { categoryId, isMobile: true, year },
    rowsWith('claimTypeID', claimType),
    asked,
  )

const subType = record({
  claimSubTypeId: text,
  claimSubDesc: shownText,
  /** "days" where the limit is one for each day. */
  claimFrequencyType: text,
  claimVoilationApplicable: yes,
  /** The type's other sub-types use up this one's limit too. */
  eligibilityDeduct: yes,
  disclaimerList: list(record({ id: text, disclaimernote: text })),
})
export type SubType = Read<typeof subType>

export const claimSubTypes = (claimTypeId: string | number, year = claimYear(), asked: Asked = orNone) =>
  microService.post(
    'claim_get_sub_type_ms',
    { claimTypeId, year, isApprover: false },
    inside('claimSubType', rowsWith('claimSubTypeId', subType)),
    asked,
  )
