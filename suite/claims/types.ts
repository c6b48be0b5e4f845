/*
 * Answers what the claim forms ask about types, fields, limits, permitted dates and approvers. The
 * handlers read the catalogue for what a company offers and the store for what has been claimed,
 * turn both into the field names the forms expect, and change neither. A type is first looked up
 * by the id sent, then its sub-types, balance or approvers are worked out from it. Where a claim's
 * id is sent, claimFor decides whether the asker may see it.
 */
import { addDays, writeDay } from '#base/days'
import { todayOf } from '#suite/calendar'
import { type Company, nameOf, personOf } from '#suite/company'
import { type InPart, inPart } from '#suite/sent'
import type { Answers, Asking } from '#suite/suite'
import {
  approversOf,
  catalogueOf,
  categoriesOf,
  dailyLimitOf,
  type SubType as OfferedSubType,
  type ClaimType as OfferedType,
  subTypeOf,
  typeOf,
} from './catalogue'
import { balanceOf, claimFor, countingClaims, requestOfClaim, statusOf, yearOf } from './store'

/** What a claimant agrees to. */
const disclaimerList = [
  { id: 1, required: true, disclaimernote: 'I hold the original bills.' },
  { id: 2, required: false, disclaimernote: 'I paid in cash.' },
  { id: 3, required: false, disclaimernote: 'The bills are in my name.' },
]

export const microService: Answers['microService'] = {
  CDConsolidateClaimHomePage: ({ person }) => ({
    category: categoriesOf(person).map(categoryId => ({
      categoryId,
      categoryDesc: categoryId === 1 ? 'CTC Claims' : 'Non CTC Claims',
      previousYearApplicable: '1',
    })),
  }),

  // A categoryId of 0 lists every category open to the person, while a missing one becomes NaN,
  // matches nothing and gives an empty list. For the year LY, types with nothing to claim last
  // year are dropped, such as Advance.
  CDGetClaimEligibilityDetails: ({ company, person, query }) =>
    catalogueOf(company)
      .filter(({ category, isUnlisted }) => !isUnlisted && categoriesOf(person).includes(category))
      .filter(({ category }) => [0, category].includes(Number(query.categoryId)))
      .filter(({ lastYear }) => query.year !== 'LY' || lastYear > 0)
      .map(type => {
        // The year asked for decides both the amount granted and the claims counted. With 24,000
        // granted, 5,000 approved and 2,000 pending, 17,000 is left.
        const balance = balanceOf(company, person.code, type, yearOf(company, query.year))
        return {
          claimTypeID: type.id,
          claimCode: type.code,
          claimDesc: type.name,
          categoryId: type.category,
          subModuleCode: type.subModule ?? null,
          userform: type.userform ?? 'StandardClaim.aspx',
          eligibleAmt: balance.eligible.toNumber(),
          claimActAmt: balance.approved.toNumber(),
          inProcessAmt: balance.pending.toNumber(),
          finalAmt: balance.left.toNumber(),
          claimVoilation: String(!!type.allowsViolation),
          isFuelConversion: type.hasFuelConversion ?? null,
          validationMessage: type.blocked ?? null,
          alert: null,
        }
      }),

  claim_get_sub_type_ms(asking): InPart {
    const type = typeOf(asking.company, asking.body.claimTypeId)
    // A type with its own description answers entirely by itself, and nothing below applies to it.
    if (type.describe) return type.describe(asking)
    return inPart({
      claimSubType: type.subTypes.map(({ id, name, dailyLimit }) => ({
        claimSubTypeId: id,
        claimSubDesc: name,
        claimFrequencyType: dailyLimit ? 'days' : null,
        claimVoilationApplicable: String(!!type.allowsViolation),
        eligibilityDeduct: type.isLimitShared ? 1 : 0,
        disclaimerList,
      })),
    })
  },

  // Opens to the claim's owner and its approvers alike; for anyone else claimFor refuses as if the
  // claim did not exist.
  GetStandPageTransactionDataForApprover_V2(asking) {
    const { company, query } = asking
    const claim = claimFor(asking, query.claimID)
    const { id, name } = typeOf(company, claim.typeId)
    const header = {
      ClaimID: Number(claim.id),
      ClaimTypeID: id,
      ClaimType: name,
      Status: statusOf(company, claim),
      EmployeeCode: claim.employee,
      EmployeeName: nameOf(personOf(company, claim.employee)),
      PrintFileName: `Claim ${claim.id}_`,
      ObjDisclaimerList: (claim.details.disclaimers ?? null) as { id: number; isCheck: boolean }[] | null,
    }
    return { table1: [header] }
  },
}

/**
 * FuelRate! gives a row that cannot be edited, BillAmount* one that is mandatory. FilePath* is the
 * exception: MandatoryFlag stays false and only AddVoucherMandatoryFlag is set. The place in the
 * string, counted from 1, becomes the display order.
 */
export const fieldRowsOf = ({ id, fields, labels }: OfferedSubType) =>
  (fields?.split(' ') ?? []).map((field, index) => {
    const key = field.replace(/[*!]/g, '')
    return {
      FieldIDName: key,
      ClaimSubTypeId: id,
      EditFlag: !field.includes('!'),
      MandatoryFlag: key !== 'FilePath' && field.includes('*'),
      AddVoucherMandatoryFlag: field.includes('*'),
      DisplayName: labels?.[key] ?? null,
      DisplayOrder: index + 1,
    }
  })

/** The first and the last day that a bill of the claim year may bear. */
export function periodOf(company: Company, claimYear: unknown) {
  // LY means the claim year before the current one; any other value means the current one.
  const year = yearOf(company, claimYear)
  // Days written YYYY-MM-DD sort as text in order of time, so the first after sorting is the
  // earlier. On 2031-08-10 the current year runs from 2031-04-01 to 2031-08-10, and LY from
  // 2030-04-01 to 2031-03-31.
  return {
    first: `${year}-04-01`,
    last: [addDays(`${year + 1}-04-01`, -1), todayOf(company)].sort()[0]!,
  }
}

/** Who decides on a claim, and what each has made of it; without a claim, who would decide on the person's. */
export function approverRows(asking: Asking, type: OfferedType, claimId?: unknown) {
  const { company, person } = asking
  // An id of 0 or none at all leaves the request undefined, and so does a draft, which has not
  // been sent to anyone yet.
  const request = Number(claimId) ? requestOfClaim(company, claimFor(asking, claimId)) : undefined
  // Levels count from 0 and approvals tells how many have agreed. With one approval on a pending
  // request, level 0 is Approved, level 1 is Pending and level 2 is null, as its turn has not
  // come. A cancelled request shows no status at any level.
  const statusAt = (level: number) => {
    if (!request || request.status === 'Cancelled' || level > request.approvals) return null
    return level < request.approvals ? 'Approved' : request.status
  }
  // The approvers stored with the request come first, so the rows match the levels that its
  // approvals count.
  return (request?.approvers ?? approversOf(type, person)).map((code, level) => ({
    ApproverName: nameOf(personOf(company, code)),
    ApproverCode: code,
    ApproverPhoto: personOf(company, code).photo || null,
    ApproverLevel: level + 1,
    Status: statusAt(level),
  }))
}

export const core: Answers['core'] = {
  claim_other_fieldConfig({ company, body }) {
    const type = typeOf(company, body.ClaimTypeID)
    // The flag is compared as text; any value other than '1' gives the fields of the one sub-type
    // named.
    const subTypes = body.GetAllFieldConfig === '1' ? type.subTypes : [subTypeOf(type, body.ClaimSubTypeID)]
    return {
      Table1: subTypes.flatMap(fieldRowsOf),
    }
  },

  claim_get_enable_dateBy_claimtype({ company, body }) {
    const { first, last } = periodOf(company, body.Year)
    return { Table1: [{ startdate: writeDay(first, 'DD/MM/YYYY'), enddate: writeDay(last, 'DD/MM/YYYY') }] }
  },

  // Table1 holds the limit for one day, null where the sub-type has none. Table2 lists the
  // vouchers already counting towards it, so that the form can add up a day itself.
  claim_get_daily_eligibility({ company, person, body }) {
    const type = typeOf(company, body.ClaimTypeID)
    const limit = dailyLimitOf(subTypeOf(type, body.ClaimSubTypeID), body.CityID, body.FromDate, body.ToDate)
    // Takes in pending and approved claims of every year and of all sub-types of this type;
    // drafts, returned and cancelled ones do not count.
    const lines = countingClaims(company, person.code, type).flatMap(({ vouchers }) => vouchers)
    return {
      Table1: [{ EligibleAmount: limit ?? null }],
      Table2: lines.map(({ ClaimDate, ClaimAmount, ClaimSubTypeID }) => ({
        ClaimDate: writeDay(ClaimDate, 'D MMM YYYY'),
        ClaimAmount,
        ClaimSubTypeID: Number(ClaimSubTypeID),
      })),
    }
  },

  // Without a ClaimID the form gets the approvers a new claim of this type would go to, each with
  // a null status.
  claimApproverList: asking => ({
    Table1: approverRows(asking, typeOf(asking.company, asking.body.ClaimTypeID), asking.body.ClaimID),
  }),
}
