import { textMessages } from '#base/texts'
import { trackView } from '#device/analytics'
import type { ApprovalChoice } from '#features/approvals/approvals.server'
import { cancelled } from '#features/approvals/cancel'
import { recount } from '#features/approvals/decide'
import { required } from '#features/approvals/requestPopup'
import { showSecondPopup } from '#frame/popups'
import { html, nothing, t } from '#frame/view'
import { isRefusal } from '#server/errors'
import { badge } from '#ui/badge'
import { facts } from '#ui/facts'
import { field } from '#ui/field'
import { Following } from '#ui/following'
import { Form } from '#ui/form'
import { sum } from '#ui/money'
import { section } from '#ui/section'
import { coming } from '#ui/states'
import { agreedTo } from '../../bank/answer'
import { approvalHierarchy } from '../../bank/approvalHierarchy'
import { verifyGst } from '../../bank/checks.server'
import { allAccepted, Disclaimers, reminderLine } from '../../bank/disclaimers'
import { remarkUpTo } from '../../bank/filters'
import { cancelV3Claim } from '../../bank/read/cancelV3Claim'
import { type ClaimLine, lineDetails, viewClaim } from '../../bank/read/claimLines'
import { claimHeading, labelledAmount, pdfButton, voucherBlocks } from '../../bank/read/claimParts'
import { getDetails } from '../../bank/read/header.server'
import { isShown } from '../../core/fields'
import { claimMoney } from '../../core/money'
import { approverFile } from '../approverFile'
import { ClaimPopup, type WithHeader } from '../claimPopup'
import { processRequest, refuse } from '../decisions'
import {
  actionAmountOf,
  approveModeDataSet,
  areGstinsVerified,
  type CheckedLine,
  counterOf,
  gstinOf,
  lineRemarkLimit,
} from './rules'

type Line = ClaimLine & CheckedLine

interface Claim extends WithHeader {
  lines: Line[]
  approverRemarks?: string
}

const remarkMissing =
  'Please enter remarks against the claim item that needs to be reviewed by the requester.'
const gstinNote = "Note : Approve button will be enabled after all voucher's Vendor GSTIN are verified."

/** A claim of the form that claim codes shape: its amounts stand, its lines take remarks. */
export default class ClaimApproveMode extends ClaimPopup<Claim> {
  protected readonly layout = { title: 'View Claim', returnLabel: 'Return to Employee' }

  /** By the lines' places. */
  private remarks = new Form<Record<string, string>>(this, {})
  private file = approverFile(this)
  protected override readonly setUp = this.followType(this.claimSubMaster)
  private disclaimers = new Disclaimers(this, () => this.notes)
  private approvers = new Following(
    this,
    () => this.setUp.value?.approverList ?? (isRefusal(this.setUp.error) && 'claimType'),
    list =>
      this.getClaimsApproverList(
        this.claim.value!.ClaimTypeID,
        list === 'secondService' ? list : 'claimType',
      ),
  )

  override init() {
    trackView('claimViewMode', 'claimViewMode')
  }

  protected async read(): Promise<Claim> {
    const header = required(await getDetails(this.claimId))
    const { ClaimTypeID, EmployeeCode } = header
    const { lines, approverRemarks } = await viewClaim(this.claimId, ClaimTypeID, this.record.subModuleCode)
    required(lines.length && lines.every(({ voucher }) => voucher.TransactionID && actionAmountOf(voucher)))
    return { ClaimTypeID, EmployeeCode, header, lines, approverRemarks }
  }

  private get notes() {
    const all = this.setUp.value?.disclaimers
    const { claimCode } = this.record
    const vouchers = this.claim.value?.lines.map(({ voucher }) => voucher) ?? []
    return all && agreedTo(all, { claimCode, vouchers })
  }

  protected override mayApprove({ lines }: Claim) {
    return areGstinsVerified(lines) && this.disclaimers.isAccepted
  }

  protected override reminder() {
    const isVerified = areGstinsVerified(this.claim.value?.lines ?? [])
    if (!isVerified) return reminderLine(t('Verify the GSTIN of each voucher to approve.'))
    return this.disclaimers.reminder(t('Tick every disclaimer to approve.'))
  }

  protected async decide(choice: ApprovalChoice, { lines }: Claim) {
    if (!this.remarks.check()) return false
    const remarks = this.remarks.values
    const given = Object.values(remarks)
    if (choice !== '1' && !given.some(remark => remark.trim()))
      return refuse(remarkMissing, textMessages.messageTitle.alert)
    const edits = { XMLVariable1: approveModeDataSet(lines, remarks), FilePath: this.file.data[0] }
    return processRequest(this.record, choice, edits, given)
  }

  private async verifyGst(line: Line) {
    const tell = (isVerified?: boolean) => {
      line.isVerified = isVerified
      this.requestUpdate()
    }
    tell()
    const isVerified = await verifyGst(gstinOf(line.voucher), line.voucher.ReferenceNo, {
      fallback: 'Something went wrong. Please try after some time.',
    })
    tell(isVerified)
  }

  /** An approver would take "Cancel claim" for a way to leave it undecided. */
  private cancelLabel({ header: { EmployeeName: name } }: Claim) {
    return name ? t("Cancel {name}'s claim", { name }) : t('Cancel claim')
  }

  private async cancelClaimPopup(shown: Claim) {
    const { header } = shown
    const { record } = this
    const claim = {
      claimRequestId: this.claimId,
      claimTypeId: header.ClaimTypeID,
      claimTypeName: header.ClaimType,
    }
    if (!(await cancelV3Claim(claim, { title: this.cancelLabel(shown), show: showSecondPopup }))) return
    this.close(true)
    cancelled.tell(record)
    recount()
  }

  private gstinCheck(line: Line) {
    const { voucher, fields, isVerified } = line
    if (!gstinOf(voucher))
      return isShown(fields, 'GSTINOfVendor') ? badge('secondary', 'No GSTIN given') : nothing
    const label = isVerified ? badge('success', 'GSTIN Verified') : badge('danger', 'GSTIN Not Verified')
    return html`<div class="d-flex flex-wrap align-items-center gap-2">
      <button class="btn btn-light btn-sm" @click=${() => this.verifyGst(line)}>${t('Verify GSTIN')}</button>
      <span role="status">${isVerified === undefined ? nothing : label}</span>
    </div>`
  }

  private line(line: Line, index: number) {
    if (this.readMode) return lineDetails(line)
    return html`${lineDetails(line, this.gstinCheck(line))}
    ${field({
      label: t('Remark'),
      type: 'textarea',
      typing: remarkUpTo(lineRemarkLimit),
      note: counterOf(this.remarks.values[index] ?? ''),
      ...this.remarks.bind(`${index}`),
    })}`
  }

  /** What the claimant's form shows. */
  private eligibility([first]: Line[]) {
    const { subTypes = [] } = this.setUp.value ?? {}
    const own = subTypes.find(({ claimSubTypeId }) => claimSubTypeId === first?.voucher.ClaimSubTypeID)
    const { amount, finalAmount } = own ?? {}
    if (!amount?.gt(0)) return nothing
    const figures = { 'Total eligibility': claimMoney(amount), 'Remaining balance': claimMoney(finalAmount) }
    return html`<div class="box d-block py-2">${facts(figures, { isInPairs: true })}</div>`
  }

  private beforeDeciding({ lines }: Claim) {
    return html`<div class="stack mt-3">
        ${lines.some(({ voucher }) => gstinOf(voucher)) ? html`<p class="box py-2 small">${t(gstinNote)}</p>` : nothing}
        ${this.file.show()}
      </div>
      ${this.setUp.isLoading ? coming : html`<div class="mt-3">${this.eligibility(lines)}</div> ${this.disclaimers.show({ isApproval: true })}`}`
  }

  protected body(claim: Claim) {
    const { header, lines, approverRemarks } = claim
    const { readMode } = this
    return html`
      ${claimHeading(header, 'PF Index No')}
      ${section(
        { title: t('Claim Details') },
        html`<div class="stack">
          ${voucherBlocks(lines.map((line, index) => this.line(line, index)))}
          ${labelledAmount(t('Total Amount Claimed'), sum(lines.map(({ voucher }) => actionAmountOf(voucher))))}
          ${approverRemarks ? facts({ Remarks: approverRemarks }) : nothing}
        </div>`,
      )}
      ${readMode ? allAccepted(this.notes ?? []) : this.beforeDeciding(claim)}
      <div class="stack mt-3">
        ${pdfButton(this.claimId, header, () => `download${Date.now()}`)}
        ${
          readMode
            ? nothing
            : html`<button class="btn btn-link" @click=${() => this.cancelClaimPopup(claim)}>${this.cancelLabel(claim)}</button>`
        }
      </div>
      ${approvalHierarchy(this.approvers.value)}`
  }
}
