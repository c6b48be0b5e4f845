/*
 * Lets an approver judge a medical claim voucher by voucher and sanction the total, or refuse the
 * claim. Reading it creates one small form for each voucher, while a further form holds the
 * sanction's figures and carries the faults of the vouchers too. Rendering recalculates the total
 * from what is typed, and an approval sends vouchers and sanction together. A claim that the bank
 * bars is shown without fields and can only be refused.
 */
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
  enteredAdvance,
  getMedicalClaimDetail,
  type MedicalClaim,
  type Sanction,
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
import { claimMoney, decimals } from '../../core/money'
import { ClaimPopup, type WithHeader } from '../claimPopup'
import { decideAt, processRequest } from '../decisions'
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
  voucherFaults,
} from './sanctioning'

/**
 * `forms[i]` belongs to `Voucher[i]`. The code pairs them by position, so neither list may be
 * sorted or filtered on its own.
 */
interface Claim extends MedicalClaim, WithHeader {
  /** One for each voucher. */
  forms: Form<VoucherEntry>[]
}

/**
 * The default for `approvedAmount` applies when it is undefined, not when it is null: null leaves
 * the field empty. With a claimed amount of 36000, no approved one and two decimals, the field
 * starts at '36000.00'.
 */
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

/**
 * Falsy when the claim is free to be approved. A bar that comes without a message gets a general
 * one, so callers can test the result and show it as well.
 */
const barOf = ({ IsValidationReq, Validationmsg }: Claim) =>
  IsValidationReq && (Validationmsg || 'This claim cannot be approved.')

/** A medical claim: each voucher is approved up to its bill, and the total is sanctioned to the bank's accounts. */
export default class ClaimsMedicalReimbursementClerical extends ClaimPopup<Claim> {
  protected readonly layout = { title: 'View Claim', returnLabel: 'Return to Employee', hasEligibility: true }

  /**
   * The faults of the vouchers are merged in here, so one `send` checks the entire page. The
   * validator reads the claim, so it must not run before the claim has been read. An exempted
   * amount of 40000 against a total of 34,250.50 cannot be split and puts the hint on the taxable
   * field.
   */
  private form = new Form<SanctionEntry>(
    this,
    { advance: '', taxable: '', exempted: '', remarks: '' },
    entry => ({
      ...voucherFaults(entriesOf(this.claim.value!)),
      taxable: !isSplit(entriesOf(this.claim.value!), entry) && sanctionHint,
      remarks: !entry.remarks && 'Please select Remarks/ Comments.',
    }),
  )
  /**
   * Read mode has no choice of remarks, so none are asked for.
   */
  private remarkList = new Fetched(this, async () => (this.readMode ? [] : getRemarkList()))
  private earlier = new Fetched(this, () => getPreviousDentalClaims(this.claimId))
  /**
   * Approval waits for the earlier claims; a refusal of the claim does not.
   */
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
    // The advance is known only now, long after the form was built with empty fields.
    this.form.preset({ advance: enteredAdvance(claim.sanction) })
    // New forms come with each read, so what was typed for an earlier copy of the claim is not
    // carried over.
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

  /**
   * '1' approves; other choices skip the form's checks, so an unfinished sanction cannot block a
   * refusal.
   */
  protected async decide(choice: ApprovalChoice, claim: Claim) {
    const vouchers = entriesOf(claim)
    // The remarks of the sanction are no reason for a refusal.
    if (choice !== '1') {
      // The bar comes first, then the remarks of the vouchers in their order. On a barred claim
      // without remarks, the bar itself becomes the reason.
      const reasons = [barOf(claim) || '', ...vouchers.map(({ remark }) => remark)]
      return processRequest(this.record, choice, {}, reasons)
    }
    return this.form.send(entry =>
      decideAt('medicalApproval', this.record, choice, decisionOf(vouchers, entry)),
    )
  }

  /**
   * An arrow function, because it is handed to `map` and still needs `this`. The position `at`
   * must match the keys that `voucherFaults` gives its faults.
   */
  private voucherFields = (voucher: Form<VoucherEntry>, at: number) => {
    const { needsRemark } = judged(voucher.values)
    // Judges anew when the field is left, since the value may have changed after rendering.
    // 36000.01 on a bill of 36000 is reported and emptied, so it cannot be sent.
    const amountLeft = () => {
      if (!judged(voucher.values).isAboveBill) return
      tellError(aboveBill)
      voucher.set({ amount: '' })
    }
    return html`<div class="form mt-2">
      ${field({
        label: t('Approved Amount'),
        inputMode: 'decimal',
        typing: medicalAmount,
        ...voucher.bind('amount'),
        ...this.form.mark(`amount ${at}`),
        onChange: amountLeft,
      })}
      ${field({
        label: t('Approver Remark'),
        typing: validateRemark,
        ...voucher.bind('remark'),
        ...this.form.mark(`remark ${at}`),
        error: needsRemark ? t('A remark is required.') : undefined,
      })}
    </div>`
  }

  private sanctionFields({ sanction }: Claim, { taxableAmount }: Sanction) {
    const { form, remarkList } = this
    const figure = (name: keyof SanctionEntry, label: string, more: { shown?: string; note?: string } = {}) =>
      field({
        label,
        inputMode: 'decimal',
        typing: advanceTakenFieldValidation,
        note: more.note,
        ...form.bind(name, more),
      })
    // An approver before this one may have changed it.
    const isAsEntered = !sanction.sanctionedAmount?.gt(0) && sanction.advanceTaken?.gt(0)
    // The taxable field shows the calculated amount until something is typed in it. With 34,250.50
    // to sanction and 30,000 exempted it shows 4250.50, although the form's own value is still
    // empty.
    return {
      advanceTaken: figure('advance', t('Total Amount of Advance Taken'), {
        note: isAsEntered
          ? t('Entered by the employee: {amount}', { amount: claimMoney(sanction.advanceTaken) })
          : undefined,
      }),
      taxableAmount: figure('taxable', `C) ${t('Taxable Amount')}`, {
        shown: form.values.taxable || taxableAmount?.toFixed(decimals()),
      }),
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

  /**
   * Works on copies of the vouchers with the amounts as judged now, so the totals follow the
   * typing and the claim that was read stays as it came. Lowering a voucher from 36,000 to 30,000
   * takes the total from 40,250.50 to 34,250.50.
   */
  private toSanction(claim: Claim) {
    const entries = entriesOf(claim)
    const Voucher = claim.Voucher.map((voucher, at) => ({
      ...voucher,
      approvedAmount: judged(entries[at]!).approved,
    }))
    const sanction = sanctionOf(entries, this.form.values)
    return html`${medicalVouchers({ ...claim, Voucher }, claim.forms.map(this.voucherFields))}
    ${sanctionDetails(sanction, this.sanctionFields(claim, sanction))}`
  }

  private decidedPart(claim: Claim) {
    if (this.readMode) return html`${medicalVouchers(claim)} ${sanctionDetails(claim.sanction)}`
    // Without these fields a barred claim has nothing to fill in.
    return barOf(claim) ? medicalVouchers(claim) : this.toSanction(claim)
  }

  protected body(claim: Claim) {
    const { header } = claim
    // An empty file name falls back to the claim's id, and spaces become hyphens: 'Claim 911'
    // gives 'Claim-911'.
    const pdfName = () => (header.PrintFileName || this.claimId).replaceAll(' ', '-')
    return html`
      ${claimHeading(header, 'Employee Code')}
      ${treatmentDetails(claim, this.setUp.value?.subTypes)} ${earlierClaims(this.earlier)}
      ${this.decidedPart(claim)}
      <div class="mt-3">${pdfButton(this.claimId, header, pdfName)}</div>
      ${approvalHierarchy(this.approvers.value)}`
  }
}
