/*
 * Collects what the entertainment form starts from, in three requests that run side by side. A
 * failure of the set-up or of the stored claim fails the whole, while the eligibility types may be
 * missing. MonthAndScale reads the stored month and checksMonths from the result.
 */
import type { Id } from '#server/read'
import { claimSubTypeFill } from '../../bank/setUp.server'
import { GetTransactionDataForVouchers } from '../../bank/stored.server'
import { CDGetClaimEligibilityDetails } from '../../core/types.server'
import { claimYear } from '../../core/year'
import { getEntertainmentClaimDetail } from './entertainment.server'

async function getStored(claimId: Id) {
  // A claim without vouchers gives an undefined voucher, and one without claim data gives empty
  // texts for status and reason.
  const [detail, { vouchers, claim }] = await Promise.all([
    getEntertainmentClaimDetail(claimId),
    GetTransactionDataForVouchers(claimId),
  ])
  return { detail, voucher: vouchers[0], status: claim?.Status ?? '', reason: claim?.ApproverRemarks ?? '' }
}

/** All that the form starts from: its type, its sub-types, and a draft or a returned claim where one is named. */
export async function openClaim({
  claimTypeId,
  claimRequestId,
}: {
  claimTypeId: string
  claimRequestId: Id
}) {
  const [setUp, types, stored] = await Promise.all([
    claimSubTypeFill(claimTypeId, claimYear()),
    // The form can do without.
    CDGetClaimEligibilityDetails(0).catch(() => []),
    claimRequestId ? getStored(claimRequestId) : undefined,
  ])
  const { isEmployeeBlock, employeeBlockMsg } = setUp.subModuleData
  // An empty block means that the form is open. checksMonths is false only where the type's alert
  // reads STOP, in upper or lower case; a type that is not found, as after a failed request,
  // leaves the checks on.
  return {
    setUp,
    stored,
    block: isEmployeeBlock ? employeeBlockMsg || 'You are not eligible for this claim type.' : '',
    checksMonths:
      types.find(({ claimTypeID }) => claimTypeID === claimTypeId)?.alert.toUpperCase() !== 'STOP',
  }
}
export type OpenedEntertainment = Awaited<ReturnType<typeof openClaim>>
