import { loginFields } from '#base/identity'
import { count, first, list, map, named, number, type Read, record, rowsWith, text, yes } from '#server/read'
import { day } from '#server/readDates'
import { needed } from '#server/reason'
import { coreService, microService } from '#server/servers'
import { amount } from '#ui/money'
import type { ClaimYear } from '../core/year'
import type { ApproverList } from './approvers.server'

export const disclaimerList = map(rowsWith('disclaimernote', record({ disclaimernote: text })), rows =>
  rows.map(({ disclaimernote }) => disclaimernote),
)

/** Reads the rows of both reply forms; those of the older one have only the first three fields and the advance. */
const subType = record({
  claimSubTypeId: text,
  claimSubDesc: text,
  isGetDailyEligibility: yes,
  advanceAmount: amount,
  /** The eligibility, and what is left of it. */
  amount,
  finalAmount: amount,
  amountLimit: amount,
  /** What the limit is counted by, in words. */
  amountLimitBasedOn: text,
  financialYear: text,
  /** The type's other sub-types use up this one's eligibility too. */
  eligibilityDeduct: yes,
  isFuelConversion: yes,
  /** 0 asks for the approvers by claim type, any other number by position. */
  isApprovalListPositionWise: number,
  isA012andA002ApproverList: yes,
  disclaimerList,
  /** The same with the ids by which a claim keeps its ticks. */
  staticDisclaimer: named(
    'disclaimerList',
    rowsWith('disclaimernote', record({ id: text, disclaimernote: text })),
  ),
})
export type BankSubType = Read<typeof subType>

const subModuleData = record({
  notes: text,
  /** With "1", a medical claim needs no voucher. */
  allowedVoucher: text,
  /** The code of a mobile and that of any other device, parted by "/". */
  hsnsacCode: text,
  /** A device's tax rates, in per cent. */
  cgst: amount,
  sgst: amount,
  igst: amount,
  /** Days of the month. */
  billCycleStartdate: number,
  billCycleEnddate: number,
  /** So many claims are allowed within so many years, months or days. */
  recurrenceCount: count,
  frequencySpan: count,
  frequencyType: text,
  yearDifference: count,
  savedTransctnCnt: count,
  /** With both, a further voucher starts at today. */
  isBillDateApplicable: yes,
  isCurrentMonthApplicable: yes,
  /** The employee may claim no entertainment, and is told why. */
  isEmployeeBlock: yes,
  employeeBlockMsg: text,
})
export type SubModuleData = Read<typeof subModuleData>

const earlierClaim = record({
  claimDate: day('DD/MM/YYYY'),
  whenEntered: day('MM/DD/YYYY'),
  claimTypeName: text,
})
export type EarlierClaim = Read<typeof earlierClaim>

const choices = (id: string, name: string) =>
  rowsWith('value', record({ value: named(id, text), label: named(name, text) }))

const setUpReply = record({
  claimSubType: rowsWith('claimSubTypeId', subType),
  /** Stands here where the sub-types come in the older form. */
  disclaimerList,
  subModuleData: map(first(subModuleData), row => row ?? subModuleData({})),
  services: choices('serviceId', 'serviceName'),
  products: rowsWith(
    'AccessoriesId',
    record({ AccessoriesId: text, NameOfItem: text, ItemCategory: text, Priority: count }),
  ),
  companyGstins: choices('gstin', 'description'),
  countries: choices('countryId', 'countryName'),
  /** The employee's pending and approved claims of the type, the latest first. */
  earlierClaims: list(earlierClaim),
})

/** Advances are in use only where the first sub-type has one. */
const olderSubTypes = map(record({ Table1: rowsWith('claimSubTypeId', subType) }), ({ Table1: rows }) =>
  rows[0]?.advanceAmount?.gte(1) ? rows : rows.map(row => ({ ...row, advanceAmount: undefined })),
)

const getOlderSubTypes = (ClaimTypeID: string, Year: ClaimYear) =>
  coreService.post('claim_get_sub_type', { ClaimTypeID, Year, ...loginFields() }, olderSubTypes, needed)

function approverListOf(subType?: BankSubType): ApproverList {
  if (subType?.isA012andA002ApproverList) return 'secondService'
  return subType?.isApprovalListPositionWise === 0 ? 'claimType' : 'position'
}

/** A claim type's sub-types, and all that its form needs beside them. An approver names the claimant. */
export async function claimSubTypeFill(claimTypeId: string, year: ClaimYear, employeeCode?: string) {
  const { claimSubType, disclaimerList, ...rest } = await microService.post(
    'claim_get_sub_type_ms',
    { claimTypeId: Number(claimTypeId), year, isApprover: employeeCode !== undefined, employeeCode },
    setUpReply,
    needed,
  )
  const [firstSubType] = claimSubType
  return {
    ...rest,
    subTypes: firstSubType ? claimSubType : await getOlderSubTypes(claimTypeId, year),
    disclaimers: firstSubType?.disclaimerList ?? disclaimerList,
    approverList: firstSubType ? approverListOf(firstSubType) : 'claimType',
  }
}
export type ClaimSetUp = Awaited<ReturnType<typeof claimSubTypeFill>>
