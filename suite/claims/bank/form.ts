/*
 * Answers the bank form's requests for its fields, open dates, stored vouchers, new request id and
 * approvers, and the core service's request for sub-types. Handlers find the type by the id in the
 * request, take the figures or rows from the shared claim store, and give them the key names that
 * this form reads. Stored vouchers pass through `storedRow`, which turns their texts into numbers,
 * dates with times, names and file lists.
 */
import { addDays, writeDay } from '#base/days'
import { personInCare } from '#suite/company'
import { addressOf } from '#suite/files'
import type { Answers } from '#suite/suite'
import { subTypeOf, typeOf } from '../catalogue'
import { headerOf, newRequestId, withDates } from '../saving'
import { balanceOf, type Claim, claimFor, type Line, lineIdOf, totalOf } from '../store'
import { approverRows, fieldRowsOf, periodOf } from '../types'
import { namesOf } from './lists'

/** A stored voucher has its bill as a list of files, and says with 1 or 0 whether its GSTIN is known. */
function storedRow(claim: Claim, line: Line, index: number) {
  // A missing path counts as 'NA', and both 'NA' and an empty path give null for the files. The
  // changed values come after the copied line in the result, because a later key replaces an
  // earlier one. `ActionAmount` is the total of a claim made of this one line.
  const { FilePath: fileName = 'NA', IsVendorGstVerified, BillAmount, ClaimAmount } = line
  return {
    TransactionID: lineIdOf(claim, index),
    ...withDates(line, date => `${date}T00:00:00`),
    ...namesOf(line),
    ...(IsVendorGstVerified && { IsVendorGstVerified: IsVendorGstVerified === 'true' ? '1' : '0' }),
    BillAmount: BillAmount ? Number(BillAmount) : null,
    ClaimAmount: Number(ClaimAmount),
    FilePath: fileName && fileName !== 'NA' ? [{ fileName, blobPath: addressOf(fileName) }] : null,
    ActionAmount: totalOf({ vouchers: [line] }).toNumber(),
    ActionRemarks: line.ActionRemarks ?? null,
  }
}

export const microService: Answers['microService'] = {
  claim_other_fieldConfigAmbra({ company, query }) {
    const type = typeOf(company, query.claimTypeID)
    // With the flag set, the rows of all sub-types come back in one flat list, and
    // `claimSubTypeId` tells them apart.
    const subTypes = query.getAllFieldConfig ? type.subTypes : [subTypeOf(type, query.claimSubTypeID)]
    return subTypes.flatMap(fieldRowsOf).map(row => ({
      fieldIDName: row.FieldIDName,
      claimSubTypeId: row.ClaimSubTypeId,
      editFlag: row.EditFlag,
      mandatoryFlag: row.MandatoryFlag,
      addVoucherMandatoryFlag: row.AddVoucherMandatoryFlag,
      displayName: row.DisplayName,
    }))
  },

  get_EnableDateBy_ClaimType({ company, person, query }) {
    const { first, last } = periodOf(company, query.year)
    const type = typeOf(company, query.claimTypeID)
    const isWinter = type.code === 'WinterAllowance'
    const written = (day: string) => writeDay(day, 'DD/MM/YYYY')
    // Winter windows are counted from the last day of the period, and are null for other types. If
    // that day is 2025-03-31, claims run from 31/12/2024 to 29/06/2025 and the prompt from
    // 01/03/2025 to 30/04/2025.
    const winterDay = (days: number) => (isWinter ? written(addDays(last, days)) : null)
    return {
      arr: [
        {
          startdate: written(first),
          enddate: written(last),
          winterStartDate: winterDay(-90),
          winterEndDate: winterDay(90),
          winterPromptStartDate: winterDay(-30),
          winterPromptEndDate: winterDay(30),
          scaleWiseDinotionFigure: type.eligibility,
          finalAmount: balanceOf(company, person.code, type).left.toNumber(),
          claimSubTypeID: type.subTypes[0]?.id ?? null,
        },
      ],
    }
  },

  GetTransactionDataForVouchers(asking) {
    const claim = claimFor(asking, asking.query.claimID)
    const { subTypes } = typeOf(asking.company, claim.typeId)
    // A voucher holds its sub-type id as text, so it is made a number before the search; one that
    // matches no sub-type gets null as its name.
    return {
      table1: claim.vouchers.map((line, index) => ({
        ...storedRow(claim, line, index),
        ClaimSubDesc: subTypes.find(({ id }) => id === Number(line.ClaimSubTypeID))?.name ?? null,
      })),
      table2: [headerOf(asking.company, claim)],
    }
  },

  get_claim_request_id: asking => [{ claimRequestID: newRequestId(asking) }],

  ambraClaimApproverList: asking =>
    approverRows(asking, typeOf(asking.company, asking.query.claimTypeID), asking.query.claimID),

  ambraClaimApproverList_Api2(asking) {
    const { company, person, query } = asking
    // The approvers depend on the person in `asking`, so the employee named in the query takes
    // that place in a copy, and the request itself stays as it was.
    const claimant = personInCare(company, person, query.employeeCode)
    return approverRows({ ...asking, person: claimant }, typeOf(company, query.subModuleCode))
  },

  getApproverListrelationShipWise: asking =>
    approverRows(asking, typeOf(asking.company, asking.query.claimTypeID)),

  // The key here is `ClaimTypeId`, while the handlers above read `claimTypeID`; the case matters.
  getA012andA002ApproverList: asking =>
    approverRows(asking, typeOf(asking.company, asking.query.ClaimTypeId), asking.query.claimID),
}

export const core: Answers['core'] = {
  // `describe` gives null for the sub-types of an older form, and these rows fill that gap. They
  // carry no daily limit, so the frequency and eligibility flags are fixed.
  claim_get_sub_type: ({ company, body }) => ({
    Table1: typeOf(company, body.ClaimTypeID).subTypes.map(({ id, name }) => ({
      ClaimSubTypeId: id,
      ClaimSubDesc: name,
      ClaimFrequencyType: null,
      isGetDailyEligibility: false,
      AdvanceAmount: 0,
    })),
  }),
}
