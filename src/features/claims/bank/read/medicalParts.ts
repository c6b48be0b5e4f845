/*
 * Turns a medical claim into the sections of a sheet: its outcome, treatment, vouchers and
 * sanction. The functions work from a claim that has already been fetched and ask for nothing
 * themselves. An approver's screen can hand in `entries`, which take the place of some figures, so
 * that reading and deciding share one layout.
 */
import { html, nothing, t } from '#frame/view'
import { radios } from '#ui/choices'
import { dayName } from '#ui/dayName'
import { facts } from '#ui/facts'
import type { Amount } from '#ui/money'
import { section } from '#ui/section'
import { claimMoney } from '../../core/money'
import type { MedicalClaim, Sanction, SentVoucher } from '../medical/medicalClaim.server'
import { daysInHospital, spouseLabel } from '../medical/treatment'
import type { BankSubType } from '../setUp.server'
import { knownTotal, labelledAmount, storedBill, voucherBlocks } from './claimParts'

const advanceNote =
  'Where the bank has granted an advance, the total sanctioned amount (A) is debited to the charges account of ' +
  'the branch or cost centre, and credited to the suspense account 3199309. The branch must clear that against ' +
  "the account from which the advance was paid; the remainder goes to or comes from the employee's salary account."

/** Who was treated, for what and where. The circle and the hospital show only for a claim that has them. */
export function treatmentDetails({ treatment, ...claim }: MedicalClaim, subTypes: BankSubType[] = []) {
  // The claim carries only the sub-type's id. Its name is looked up in the set-up's list, and is a
  // dash while that list is empty or has no match.
  const subType = subTypes.find(({ claimSubTypeId }) => claimSubTypeId === claim.claimSubTypeId)
  // Keeps a row in place with a dash. Values passed without it, such as the circle's name, let
  // their row drop out when they are empty.
  const always = (value?: string) => value || '–'
  const values = {
    'Sub Category': always(subType?.claimSubDesc),
    'Treatment Taken By': always(claim.treatmentTakenBy),
    Age: always(claim.age),
    'Relation Ship': always(claim.relationship),
    'Nature of lllness': always(claim.natureOfIllnessName),
    'Treatment From': dayName(treatment.TreatmentFromDate),
    'Treatment To': dayName(treatment.TreatmentToDate),
    'Name Of Doctor': always(treatment.NameOfDoctor),
    'Qualification Of Doctor': always(treatment.QualificationOfDoctor),
    'Circle Name': claim.circleName,
    'Name Of Hospital': treatment.NameOfHospital,
    'Address of hospital': treatment.AddressOfHospital,
    'Whether Hospital is Empanelled': t(treatment.WhetherHospitalIsEmpanelled),
    'Hospitalization From': dayName(treatment.FromDate),
    'Hospitalization To': dayName(treatment.ToDate),
    Days: daysInHospital(treatment.FromDate, treatment.ToDate),
  }
  return section(
    { title: t('Treatment') },
    html`<div class="stack">
      ${facts(values, { isInPairs: true })} ${labelledAmount(t(spouseLabel), treatment.SpouseAmount)}
    </div>`,
  )
}

/**
 * With an `entry` the approved amount gives way, as the approver is still to fill it in, and the
 * entry stands at the end. `FilePath` is a list of files here, not the single path that a draft's
 * voucher holds.
 */
const voucherDetails = (voucher: SentVoucher, entry?: unknown) => html`<div class="stack">
  ${facts(
    {
      'Bill Date': dayName(voucher.billDate),
      'Bill Number': voucher.billMemoNo,
      Expenses: voucher.expenses,
      'Doctor, chemist or hospital': voucher.nameOfSubDoctor,
      'Bill Amount': claimMoney(voucher.ActionAmountValue),
      'Claim Amount': claimMoney(voucher.claimAmount),
      'Approved Amount': !entry && claimMoney(voucher.approvedAmount),
      'Approver Remark': voucher.approverRemark,
    },
    { isInPairs: true },
  )}
  ${storedBill(voucher.FilePath)} ${entry}
</div>`

/** `entries` are an approver's fields, one for each voucher. */
export function medicalVouchers(
  { Voucher: vouchers, claimedAmount, approverRemarks }: MedicalClaim,
  entries: unknown[] = [],
) {
  // Entries are matched to vouchers by index, so both must be in the same order; a voucher without
  // an entry is shown to read. The claimed total comes with the claim, while the other two are
  // summed from the vouchers and show a dash where none has the amount.
  return section(
    { title: t('Vouchers') },
    html`<div class="stack">
      ${voucherBlocks(vouchers.map((voucher, index) => voucherDetails(voucher, entries[index])))}
      ${labelledAmount(t('Total Bill Amount'), knownTotal(vouchers.map(voucher => voucher.ActionAmountValue)))}
      ${labelledAmount(t('Total Amount Claimed'), claimedAmount)}
      ${labelledAmount(t('Total Approved Amount'), knownTotal(vouchers.map(voucher => voucher.approvedAmount)))}
      ${approverRemarks ? facts({ Remarks: approverRemarks }) : nothing}
    </div>`,
  )
}

/** What the claimant looks for first: how much is paid, and why it is less. */
export function medicalOutcome({ approvalStatus, sanction, Voucher: vouchers }: MedicalClaim) {
  // Before the decision some servers give zeros.
  if (approvalStatus !== 'Approved' || !sanction.payableAmount) return nothing
  // Keeps the vouchers that were approved for less than was claimed: 40,000 of 42,000 is kept,
  // 42,000 of 42,000 is not. Where either amount is missing there is nothing to compare, and the
  // voucher is left out.
  const cut = vouchers.filter(
    ({ approvedAmount, claimAmount }) => claimAmount && approvedAmount?.lt(claimAmount),
  )
  return html`<div class="stack mt-3">
    ${labelledAmount(t('Payable Amount'), sanction.payableAmount)}
    ${cut.map(({ approvedAmount, claimAmount, approverRemark }) => {
      const amounts = { approved: claimMoney(approvedAmount), claimed: claimMoney(claimAmount) }
      return html`<p class="box d-block py-2">
        <b>${t('{approved} of {claimed} approved.', amounts)}</b> ${approverRemark}
      </p>`
    })}
  </div>`
}

/**
 * An advance above zero means Yes. An advance of zero, or none beside a known sanctioned amount,
 * means No: 40,000 sanctioned without an advance gives No. Where neither is known, no choice is
 * marked. A sanctioned amount of zero counts as known.
 */
const advanceQuestion = ({ sanctionedAmount, advanceTaken }: Sanction) =>
  radios({
    id: 'advanceTaken',
    label: t('Is Advance Against Bill Taken from Bank?'),
    value: advanceTaken || sanctionedAmount ? !!advanceTaken?.gt(0) : undefined,
    choices: [
      { value: true, label: t('Yes') },
      { value: false, label: t('No') },
    ],
    isInline: true,
    isDisabled: true,
    // The choices are disabled and only show the answer, so there is nothing to do on a change.
    onChange: () => {},
  })

/**
 * For example, B of 40,000 goes with C of 5,000 and D of 35,000. `sanctionDetails` only prints
 * this sentence and doesn't compare the figures.
 */
export const sanctionHint = 'Amount B Should be Equal to C and D, B = C + D'

export const exemptedLabel =
  'Amount Exempted from Income Tax for Treatment of/ at Specified Diseases/ Hospitals u/s 17 of IT Act'

/** `entries` are an approver's fields, each in the place of its figure. */
export function sanctionDetails(sanction: Sanction, entries: Partial<Record<keyof Sanction, unknown>> = {}) {
  // The letters must stay with their figures, because the hint and the note on advances refer to
  // A, B, C and D by letter.
  const marked = (mark: string, label: string, value: Amount) => labelledAmount(`${mark}) ${t(label)}`, value)
  // An entry replaces the whole line, label included, so it must bring its own label. Only the
  // advance, the taxable and exempted amounts and the remarks can be replaced; entries under other
  // keys are ignored.
  return section(
    { title: t('Sanction Details') },
    html`<div class="stack">
      ${marked('A', 'Total Sanctioned Amount', sanction.sanctionedAmount)}
      ${entries.advanceTaken ?? labelledAmount(t('Total Amount of Advance Taken'), sanction.advanceTaken)}
      ${labelledAmount(t('Payable Amount'), sanction.payableAmount)} ${advanceQuestion(sanction)}
      ${marked('B', 'Amount to be Debited to BGL Charges A/C by HRMS', sanction.debitedToCharges)}
      <small>${t(sanctionHint)}</small>
      ${entries.taxableAmount ?? marked('C', 'Taxable Amount', sanction.taxableAmount)}
      ${entries.exemptedAmount ?? marked('D', exemptedLabel, sanction.exemptedAmount)}
      ${marked('E', "Amount to be Credited to Employee's Salary Account", sanction.creditedToSalary)}
      ${marked('F', 'Amount to be Credited to BGL Charges A/C by HRMS', sanction.creditedToCharges)}
      ${entries.remarks ?? facts({ 'Remarks/ Comments': sanction.remarks }, { missing: '–' })}
      <small>${t(advanceNote)}</small>
    </div>`,
  )
}
