import { trackInitialized } from '#device/analytics'
import type { ApprovalChoice } from '#features/approvals/approvals.server'
import { required } from '#features/approvals/requestPopup'
import { tellError } from '#frame/popups'
import { html, nothing, t } from '#frame/view'
import { select } from '#ui/choices'
import { field } from '#ui/field'
import { Form } from '#ui/form'
import { Fetched, failedLine } from '#ui/states'
import { barNotice } from '../../allowances/formParts'
import { approvalHierarchy } from '../../bank/approvalHierarchy'
import { advanceTakenFieldValidation, validateRemark } from '../../bank/filters'
import {
  getMedicalClaimDetail,
  type MedicalClaim,
  type SentVoucher,
} from '../../bank/medical/medicalClaim.server'
import { medicalAmount } from '../../bank/medical/typing'
import { claimHeading, pdfButton } from '../../bank/read/claimParts'
import {
  exemptedLabel,
  medicalVouchers,
  sanctionDetails,
  sanctionHint,
  treatmentDetails,
} from '../../bank/read/medicalParts'
import { decimals } from '../../core/money'
import { ClaimPopup, type WithHeader } from '../claimPopup'
import { decideAt, processRequest, refuse } from '../decisions'
import { earlierClaims } from './earlierClaims'
import { getPreviousDentalClaims, getRemarkList } from './medical.server'
import {
  aboveBill,
  decisionOf,
  isSplit,
  judged,
  type SanctionEntry,
  sanctionOf,
  type VoucherEntry,
  voucherFault,
} from './sanctioning'

interface Claim extends MedicalClaim, WithHeader {
  /** One for each voucher. */
  forms: Form<VoucherEntry>[]
}

function startOf({
  Id,
  ActionAmountValue,
  claimAmount,
  approvedAmount = claimAmount,
}: SentVoucher): VoucherEntry {
  const bill = required(ActionAmountValue ?? claimAmount)
  return { Id, bill, amount: approvedAmount?.toFixed(decimals()) ?? '', remark: '' }
}

const entriesOf = ({ forms }: Claim) => forms.map(({ values }) => values)

const barOf = ({ IsValidationReq, Validationmsg }: Claim) =>
  IsValidationReq && (Validationmsg || 'This claim cannot be approved.')

function voucherFields(form: Form<VoucherEntry>) {
  const { needsRemark } = judged(form.values)
  const amountLeft = () => {
    if (!judged(form.values).isAboveBill) return
    tellError(aboveBill)
    form.set({ amount: '' })
  }
  return html`<div class="form mt-2">
    ${field({ label: t('Approved Amount'), inputMode: 'decimal', typing: medicalAmount, ...form.bind('amount'), onChange: amountLeft })}
    ${field({
      label: t('Approver Remark'),
      typing: validateRemark,
      ...form.bind('remark'),
      error: needsRemark ? t('A remark is required.') : undefined,
    })}
  </div>`
}

/** A medical claim: each voucher is approved up to its bill, and the total is sanctioned to the bank's accounts. */
export default class ClaimsMedicalReimbursementClerical extends ClaimPopup<Claim> {
  protected readonly layout = { title: 'View Claim', returnLabel: 'Return to Employee', hasEligibility: true }

  private form = new Form<SanctionEntry>(
    this,
    { advance: '', taxable: '', exempted: '', remarks: '' },
    entry => ({
      taxable: !isSplit(entriesOf(this.claim.value!), entry) && sanctionHint,
      remarks: !entry.remarks && 'Please select Remarks/ Comments.',
    }),
  )
  private remarkList = new Fetched(this, async () => (this.readMode ? [] : getRemarkList()))
  private earlier = new Fetched(this, () => getPreviousDentalClaims(this.claimId))
  protected override readonly grounds = [this.earlier]
  protected override readonly setUp = this.followType(this.claimSubMaster)
  private approvers = this.followType(id => this.getClaimsApproverList(id))

  override init() {
    trackInitialized('Partial_claims')
  }

  protected async read() {
    // The earlier claims stand above the vouchers: coming late, they would move them under the finger.
    const [claim] = await Promise.all([
      this.withHeader(getMedicalClaimDetail, ({ Voucher }) => Voucher.length),
      this.earlier.load(),
    ])
    return { ...claim, forms: claim.Voucher.map(voucher => new Form(this, startOf(voucher))) }
  }

  /** Its type adds only a name. */
  protected override mayApprove(claim: Claim) {
    return !barOf(claim)
  }

  protected override reminder() {
    const bar = barOf(this.claim.value!)
    return bar ? html`<div class="mb-2">${barNotice(bar)}</div>` : nothing
  }

  protected async decide(choice: ApprovalChoice, claim: Claim) {
    const vouchers = entriesOf(claim)
    // The remarks of the sanction are no reason for a refusal.
    if (choice !== '1') {
      const reasons = [barOf(claim) || '', ...vouchers.map(({ remark }) => remark)]
      return processRequest(this.record, choice, {}, reasons)
    }
    const fault = voucherFault(vouchers)
    if (fault) return refuse(fault)
    return this.form.send(entry =>
      decideAt('medicalApproval', this.record, choice, decisionOf(vouchers, entry)),
    )
  }

  private sanctionFields() {
    const { form, remarkList } = this
    const figure = (name: keyof SanctionEntry, label: string) =>
      field({ label, inputMode: 'decimal', typing: advanceTakenFieldValidation, ...form.bind(name) })
    return {
      advanceTaken: figure('advance', t('Total Amount of Advance Taken')),
      taxableAmount: figure('taxable', `C) ${t('Taxable Amount')}`),
      exemptedAmount: html`${figure('exempted', `D) ${t('Exempted Amount')}`)}<small>${t(exemptedLabel)}</small>`,
      remarks: remarkList.error
        ? failedLine(remarkList, t('The remarks did not load'))
        : select({
            label: t('Remarks/ Comments'),
            empty: t('Select Remarks/Comments'),
            choices: (remarkList.value ?? []).map(value => ({ value, label: t(value) })),
            ...form.bind('remarks'),
          }),
    }
  }

  private toSanction(claim: Claim) {
    const entries = entriesOf(claim)
    const Voucher = claim.Voucher.map((voucher, at) => ({
      ...voucher,
      approvedAmount: judged(entries[at]!).approved,
    }))
    return html`${medicalVouchers({ ...claim, Voucher }, claim.forms.map(voucherFields))}
    ${sanctionDetails(sanctionOf(entries, this.form.values), this.sanctionFields())}`
  }

  private decidedPart(claim: Claim) {
    if (this.readMode) return html`${medicalVouchers(claim)} ${sanctionDetails(claim.sanction)}`
    return barOf(claim) ? medicalVouchers(claim) : this.toSanction(claim)
  }

  protected body(claim: Claim) {
    const { header } = claim
    const pdfName = () => (header.PrintFileName || this.claimId).replaceAll(' ', '-')
    return html`
      ${claimHeading(header, 'Employee Code')}
      ${treatmentDetails(claim, this.setUp.value?.subTypes)} ${earlierClaims(this.earlier)}
      ${this.decidedPart(claim)}
      <div class="mt-3">${pdfButton(this.claimId, header, pdfName)}</div>
      ${approvalHierarchy(this.approvers.value)}`
  }
}
