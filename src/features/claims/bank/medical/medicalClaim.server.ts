import { first, type Id, id, list, map, type Read, record, text, yes } from '#server/read'
import { day } from '#server/readDates'
import { microService } from '#server/servers'
import { amount } from '#ui/money'
import { decimals } from '../../core/money'
import { claimStatus } from '../../core/status'

const date = map(day('DD/MM/YYYY'), found => found ?? '')

/** Its names are those of `Treatment`; the advance stands in the sanction. */
const treatment = record({
  FamilyID: text,
  SpouseAmount: text,
  NatureOfIllness: text,
  AwardStaffId: text,
  TreatmentFromDate: date,
  TreatmentToDate: date,
  NameOfDoctor: text,
  QualificationOfDoctor: text,
  NameOfHospital: text,
  AddressOfHospital: text,
  WhetherHospitalIsEmpanelled: text,
  FromDate: date,
  ToDate: date,
})

const voucher = record({
  Id: id,
  billDate: date,
  billMemoNo: text,
  expenses: text,
  nameOfSubDoctor: text,
  /** The bill's amount. */
  ActionAmountValue: amount,
  claimAmount: amount,
  approvedAmount: amount,
  approverRemark: text,
  FilePath: list(record({ blobPath: text })),
})
export type SentVoucher = Read<typeof voucher>

/** Until an approver has sanctioned the claim, it holds only the advance that the employee has entered. */
const sanction = record({
  sanctionedAmount: amount,
  advanceTaken: amount,
  payableAmount: amount,
  debitedToCharges: amount,
  taxableAmount: amount,
  exemptedAmount: amount,
  creditedToSalary: amount,
  creditedToCharges: amount,
  remarks: text,
})
export type Sanction = Read<typeof sanction>

/** As a field shows it: without any it is empty. */
export const enteredAdvance = ({ advanceTaken }: Sanction) =>
  advanceTaken?.gt(0) ? advanceTaken.toFixed(decimals()) : ''

const medicalClaim = record({
  claimSubTypeId: text,
  approvalStatus: claimStatus,
  approverRemarks: text,
  treatment,
  treatmentTakenBy: text,
  age: text,
  relationship: text,
  natureOfIllnessName: text,
  circleName: text,
  Voucher: list(voucher),
  claimedAmount: amount,
  sanction,
  /** It can't be approved, and the approver is told why. */
  IsValidationReq: yes,
  Validationmsg: text,
})
export type MedicalClaim = Read<typeof medicalClaim>

export const getMedicalClaimDetail = (claimRequestId: Id) =>
  microService.get('getMedicalClaimDetail', { claimID: Number(claimRequestId) }, first(medicalClaim), {
    quiet: true,
  })
