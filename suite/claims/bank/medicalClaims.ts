/*
 * Turns the medical form's save into the store's vouchers and details, and answers the detail
 * question for a stored claim. On the way in each row is checked by itself, then the sum, what is
 * left for each expense, the patient and last the circle; one failed check refuses the whole save.
 * On the way out the stored treatment and sanction are joined with the masters and written under
 * the client's names. Both ways find the patient through the same lookup.
 */
import { writeDay } from '#base/days'
import { day } from '#server/readDates'
import { addressOf } from '#suite/files'
import { inPart } from '#suite/sent'
import { type Answers, type Asking, refuse } from '#suite/suite'
import { amount, type Money, money, sum, zero } from '#ui/money'
import { subTypeOf, typeOf } from '../catalogue'
import { readDataSet } from '../dataSet'
import { headerOf, withDates } from '../saving'
import { type Claim, claimFor, type Line, totalOf } from '../store'
import {
  circles,
  expensesOf,
  illnesses,
  leftOfCircle,
  leftOfExpense,
  patientsOf,
  treatmentOf,
} from './medicalMasters'
import { refuseIfBarred } from './people'

/**
 * Order counts as well as names: a row's keys, joined by blanks, must equal this text, so an
 * added, missing or moved attribute refuses the save.
 */
const attributes =
  'billDate FilePath Id billMemoNo expenses expensesId nameOfSubDoctor billAmount claimAmount medCode'

const treatmentNames = (
  'FamilyID SpouseAmount NatureOfIllness AwardStaffId TreatmentFromDate TreatmentToDate NameOfDoctor ' +
  'QualificationOfDoctor NameOfHospital AddressOfHospital WhetherHospitalIsEmpanelled FromDate ToDate'
).split(' ')

const readDate = (date = '') => day('MM/DD/YYYY')(date) ?? refuse(`${date} is no date.`)

const patientOf = ({ company }: Asking, employee: string, { FamilyID }: Line) =>
  patientsOf(company, employee).find(({ FamilyId }) => FamilyId === Number(FamilyID))

/**
 * A row's own Id survives when it is a number other than 0; otherwise the voucher takes `newId`.
 */
function readVoucher(asking: Asking, row: Line, newId: number): Line {
  const { company, body } = asking
  const { billDate, billAmount, claimAmount, Id, ...others } = row
  const subType = subTypeOf(typeOf(company, body.ClaimTypeID), body.ClaimSubTypeID)
  if (Object.keys(row).join(' ') !== attributes) refuse('The vouchers could not be read.')
  if (!expensesOf(subType).some(({ id }) => id === Number(row.expensesId)))
    refuse('This expense does not exist.')
  // An unreadable amount is refused too, because the negated test of undefined is true. A bill of
  // 1200 with a claim of 1000 passes; a claim of 0 or of 1300 doesn't.
  if (!amount(claimAmount)?.gt(0) || !amount(billAmount)?.gte(claimAmount!))
    refuse('Every voucher needs an amount within its bill.')
  refuseIfBarred(asking, readDate(billDate))
  // The memo number is kept twice: as `BillNo` for the claim print and, through `others`, as
  // `billMemoNo` for the detail reply.
  return {
    ...others,
    Id: String(Number(Id) || newId),
    ClaimSubTypeID: String(subType.id),
    ClaimDate: readDate(billDate),
    BillNo: row.billMemoNo,
    BillAmount: billAmount,
    ClaimAmount: claimAmount,
  }
}

/** The medical form's save: it has no ids, its own data set, and the treatment beside it. */
export function readSave(asking: Asking) {
  const { company, person, body } = asking
  const rows = readDataSet(body.XMLVariable1)
  const lastId = Math.max(0, ...rows.map(({ Id }) => Number(Id)))
  // New ids start above the highest posted one, so they can't meet a kept id. With the ids 3 and
  // 0, the second row gets 3 + 1 + 1 = 5.
  const vouchers = rows.map((row, index) => readVoucher(asking, row, lastId + index + 1))
  const total = totalOf({ vouchers })
  if (!amount(body.TotalAppliedAmount)?.eq(total)) refuse('The total is not the sum of the vouchers.')
  const type = typeOf(company, body.ClaimTypeID)
  const subType = subTypeOf(type, body.ClaimSubTypeID)
  // The limit is held against all vouchers of an expense together, so splitting a bill doesn't get
  // round it: with 5000 left, two vouchers of 3000 are refused.
  for (const { id, name } of expensesOf(subType)) {
    const claimed = totalOf({ vouchers: vouchers.filter(({ expensesId }) => Number(expensesId) === id) })
    const left = leftOfExpense(asking, type, subType, id)
    if (claimed.gt(left)) refuse(`For ${name} no more than ${money(left)} is left.`)
  }
  const treatment = withDates(Object.fromEntries(treatmentNames.map(name => [name, body[name]])), readDate)
  if (!patientOf(asking, person.code, treatment)) refuse('This person is not among your dependants.')
  // Only the health check-up is paid by a circle, and its limit comes on top of those of the
  // expenses.
  if (subType.id === 100) {
    const left = leftOfCircle(asking, type, treatment.AwardStaffId)
    if (total.gt(left)) refuse(`This circle pays no more than ${money(left)}.`)
  }
  const sanction = { advance: body.TotalAdvanceAmount }
  return { vouchers, details: { treatment, sanction } }
}

/** With an advance all goes to the charges account, without one to the salary account. Before, only the advance is known. */
function sanctionOf({ details }: Claim, sanctioned: Money | undefined) {
  const { advance, taxable, remarks } = (details.sanction ?? {}) as Line
  if (!sanctioned) return inPart({ advanceTaken: advance || null })
  const advanceTaken = sum([advance])
  // With 40000 sanctioned, an advance of 10000 and 5000 taxable, 30000 is payable, 35000 exempted
  // and all 40000 credited to charges. An advance above the sanctioned sum leaves 0 payable, not a
  // negative figure.
  const [creditedToSalary, creditedToCharges] = advanceTaken.gt(0) ? [zero, sanctioned] : [sanctioned, zero]
  const figures = {
    sanctionedAmount: sanctioned,
    advanceTaken,
    payableAmount: sanctioned.gt(advanceTaken) ? sanctioned.minus(advanceTaken) : zero,
    debitedToCharges: sanctioned,
    taxableAmount: sum([taxable]),
    exemptedAmount: sanctioned.minus(sum([taxable])),
    creditedToSalary,
    creditedToCharges,
  }
  const written = Object.entries(figures).map(([name, figure]) => [name, figure.toFixed(2)])
  return { ...Object.fromEntries(written), remarks: remarks ?? null }
}

/**
 * An amount set by the approver is sent whatever the status; without one, the claimed amount
 * counts as approved once the claim is.
 */
const sentVoucher = (line: Line, isApproved: boolean) => ({
  Id: Number(line.Id),
  billDate: writeDay(line.ClaimDate, 'DD/MM/YYYY'),
  billMemoNo: line.billMemoNo,
  expenses: line.expenses,
  nameOfSubDoctor: line.nameOfSubDoctor,
  ActionAmountValue: Number(line.BillAmount),
  claimAmount: Number(line.ClaimAmount),
  approvedAmount: line.ApprovedAmount ?? (isApproved ? line.ClaimAmount : null),
  approverRemark: line.ActionRemarks ?? null,
  FilePath: line.FilePath ? [{ blobPath: `${addressOf(line.FilePath)}?sig=demo` }] : null,
})

export const microService: Answers['microService'] = {
  getMedicalClaimDetail(asking) {
    const claim = claimFor(asking, asking.query.claimID)
    const { Status, ApproverRemarks } = headerOf(asking.company, claim)
    const treatment = treatmentOf(claim)
    // The employee's dependants are searched, not those of the person asking, who may be somebody
    // else.
    const patient = patientOf(asking, claim.employee, treatment)
    return {
      claimSubTypeId: Number(claim.vouchers[0]?.ClaimSubTypeID),
      approvalStatus: Status,
      approverRemarks: ApproverRemarks,
      treatment: inPart(withDates(treatment, date => writeDay(date, 'DD/MM/YYYY'))),
      treatmentTakenBy: patient?.Name,
      age: patient?.Age,
      relationship: patient?.Relationship,
      natureOfIllnessName: illnesses.find(({ Id }) => Id === Number(treatment.NatureOfIllness))?.Name,
      circleName: circles.find(({ id }) => id === Number(treatment.AwardStaffId))?.name ?? null,
      Voucher: claim.vouchers.map(line => sentVoucher(line, Status === 'Approved')),
      claimedAmount: sum(claim.vouchers.map(({ ClaimAmount }) => ClaimAmount)).toNumber(),
      IsValidationReq: claim.details.validation ? 1 : 0,
      Validationmsg: claim.details.validation ?? null,
      sanction: sanctionOf(claim, Status === 'Approved' ? totalOf(claim) : undefined),
    }
  },
}
