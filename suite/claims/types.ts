import type { FieldRow } from '#features/claims/core/fields.server'
import type { ClaimCategory, ClaimType, SubType } from '#features/claims/core/types.server'
import { addDays, writeDay } from '#frame/days'
import { nameOf, personOf } from '#suite/company'
import type { Sent } from '#suite/sent'
import type { Answers } from '#suite/suite'
import { dayText } from '#suite/time/attendance'
import { approversOf, catalogueOf, categoriesOf, dailyLimitOf, subTypeOf, typeOf } from './catalogue'
import { balanceOf, claimFor, countingClaims, requestOfClaim, yearOf } from './store'

/** What a claimant agrees to. */
const disclaimerList = [
  { id: 1, required: true, disclaimernote: 'I hold the original bills.' },
  { id: 2, required: false, disclaimernote: 'I paid in cash.' },
  { id: 3, required: false, disclaimernote: 'The bills are in my name.' },
]

export const microService: Answers['microService'] = {
  CDConsolidateClaimHomePage: ({ person }): { category: Sent<ClaimCategory>[] } => ({
    category: categoriesOf(person).map(categoryId => ({
      categoryId,
      categoryDesc: categoryId === 1 ? 'CTC Claims' : 'Non CTC Claims',
      previousYearApplicable: '1',
    })),
  }),

  CDGetClaimEligibilityDetails: ({ company, person, query }): Sent<ClaimType>[] =>
    catalogueOf(company)
      .filter(({ category }) => categoriesOf(person).includes(category))
      .filter(({ category }) => [0, category].includes(Number(query.categoryId)))
      .filter(({ lastYear }) => query.year !== 'LY' || lastYear > 0)
      .map(type => {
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
        }
      }),

  claim_get_sub_type_ms({ company, body }): { claimSubType: Sent<SubType>[] } {
    const type = typeOf(company, body.claimTypeId)
    return {
      claimSubType: type.subTypes.map(({ id, name, dailyLimit }) => ({
        claimSubTypeId: id,
        claimSubDesc: name,
        claimFrequencyType: dailyLimit ? 'days' : null,
        claimVoilationApplicable: String(!!type.allowsViolation),
        eligibilityDeduct: type.isLimitShared ? 1 : 0,
        disclaimerList,
      })),
    }
  },

  GetStandPageTransactionDataForApprover_V2(asking) {
    const { typeId, details } = claimFor(asking, asking.query.claimID)
    return { table1: [{ ClaimTypeID: typeId, ObjDisclaimerList: details.disclaimers ?? null }] }
  },
}

export const core: Answers['core'] = {
  claim_other_fieldConfig({ company, body }): { Table1: Sent<FieldRow>[] } {
    const type = typeOf(company, body.ClaimTypeID)
    const subTypes = body.GetAllFieldConfig === '1' ? type.subTypes : [subTypeOf(type, body.ClaimSubTypeID)]
    return {
      Table1: subTypes.flatMap(({ id, fields, labels }) =>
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
        }),
      ),
    }
  },

  claim_get_enable_dateBy_claimtype({ company, body }) {
    const year = yearOf(company, body.Year)
    const last = [addDays(`${year + 1}-04-01`, -1), dayText(company.now())].sort()[0]
    return { Table1: [{ startdate: `01/04/${year}`, enddate: writeDay(last, 'DD/MM/YYYY') }] }
  },

  claim_get_daily_eligibility({ company, person, body }) {
    const type = typeOf(company, body.ClaimTypeID)
    const limit = dailyLimitOf(subTypeOf(type, body.ClaimSubTypeID), body.CityID)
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

  claimApproverList(asking) {
    const { company, person, body } = asking
    const request = Number(body.ClaimID) ? requestOfClaim(company, claimFor(asking, body.ClaimID)) : undefined
    const statusAt = (level: number) => {
      if (!request || request.status === 'Cancelled' || level > request.approvals) return null
      return level < request.approvals ? 'Approved' : request.status
    }
    const approvers = request?.approvers ?? approversOf(typeOf(company, body.ClaimTypeID), person)
    return {
      Table1: approvers.map((code, level) => ({
        ApproverName: nameOf(personOf(company, code)),
        ApproverLevel: level + 1,
        Status: statusAt(level),
      })),
    }
  },
}
