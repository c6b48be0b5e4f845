import '../core/fieldControls.css'
import { approvalSheet } from '#features/approvals/approvalSheet'
import type { ApprovalChoice } from '#features/approvals/approvals.server'
import { underWay } from '#features/approvals/decide'
import { type ApprovalRecord, isOneOf } from '#features/approvals/record'
import { required } from '#features/approvals/requestPopup'
import { showSecondPopup } from '#frame/popups'
import { html, nothing, type TemplateResult, t, View } from '#frame/view'
import { isRefusal, refused } from '#server/errors'
import { withReason } from '#server/reason'
import { Following } from '#ui/following'
import { Fetched, failedLine } from '#ui/states'
import { type ApproverList, getClaimsApproverList } from '../bank/approvers.server'
import { type ClaimHeader, getDetails } from '../bank/read/header.server'
import { type ClaimSetUp, claimSubTypeFill } from '../bank/setUp.server'
import { claimYear } from '../core/year'

export interface WithHeader {
  ClaimTypeID: string
  EmployeeCode: string
  header: ClaimHeader
}

/** The words and the buttons of one kind's dialog. */
interface Layout {
  title: string
  /** The title of a claim that is only read, where that differs. */
  readTitle?: string
  rejectLabel?: string
  /** Given where the claim can be returned. */
  returnLabel?: string
  /** Offers the claimant's eligibility where the claim breaks a rule. */
  hasEligibility?: boolean
}

/** The dialog in which an approver reads a claim, and decides on it once all of it is shown. */
export abstract class ClaimPopup<Claim extends { ClaimTypeID: string; EmployeeCode?: string }> extends View<
  { selectedModel: ApprovalRecord },
  boolean
> {
  protected abstract readonly layout: Layout

  protected abstract read(): Promise<Claim>
  protected abstract body(claim: Claim): TemplateResult
  /** Checks, asks and sends. True once the claim is decided. */
  protected abstract decide(choice: ApprovalChoice, claim: Claim): Promise<boolean>

  /** Some kinds hold in it what the approver has entered. */
  protected claim = new Fetched(this, () => this.#read(), { isOnce: true })

  /** What the claim's type adds to it, such as the disclaimers. */
  protected readonly setUp?: Fetched<ClaimSetUp | undefined>

  /** What one approves by beside the claim, such as the earlier ones. */
  protected readonly grounds: Fetched<unknown>[] = []

  constructor() {
    super()
    underWay.watch(this)
  }

  /** Of a claim that is missing the server may have said why. It waits for a decision, so another try makes sense. */
  #read() {
    const { answer, reason } = withReason(() => this.read())
    return answer.catch(error => {
      throw isRefusal(error) ? refused(reason() || error.told) : error
    })
  }

  protected get record() {
    return this.options.selectedModel
  }

  /** The claim itself says whose it is; its card may not. */
  protected get claimant() {
    return this.claim.value?.EmployeeCode || this.record.employeeCode
  }

  /** The claim's own id, which the servers read as a number; its card has another. */
  protected get claimId() {
    return String(Number(this.record.requestId))
  }

  protected get readMode() {
    return this.record.approvalStatusString !== 'Pending'
  }

  /** What the claimant has accepted is to be read first. */
  protected mayApprove(_claim: Claim) {
    return !this.setUp || !!this.setUp.value
  }

  /** What an approval waits for. */
  protected reminder(): unknown {
    return nothing
  }

  /** The claim with whose it is, and of which type. One that lacks what `isWhole` asks for counts as missing. */
  protected async withHeader<T extends object>(
    fetch: (claimId: string) => Promise<T | undefined>,
    isWhole: (claim: T) => unknown = () => true,
  ) {
    const [found, claim] = await Promise.all([getDetails(this.claimId), fetch(this.claimId)])
    const header = required(found)
    return {
      ...required(claim && isWhole(claim) ? claim : undefined),
      header,
      ClaimTypeID: header.ClaimTypeID,
      EmployeeCode: header.EmployeeCode,
    }
  }

  /** What is asked once the claim's type is known. It fails alone. */
  protected followType<T>(fetch: (claimTypeId: string) => Promise<T>) {
    return new Following(
      this,
      () => this.claim.value?.ClaimTypeID,
      id => fetch(id),
    )
  }

  protected claimSubMaster = (claimTypeId: string) =>
    claimSubTypeFill(claimTypeId, claimYear(), this.claimant)

  /** Those who decide on this very claim, with what they have made of it. */
  protected getClaimsApproverList = (claimTypeId: string, list: ApproverList = 'claimType') =>
    getClaimsApproverList({ list, claimTypeId, claimId: this.claimId })

  /** What a card marked as a violation means. */
  protected violation(_claim: Claim) {
    return t('What was claimed breaks an eligibility rule.')
  }

  #eligibilityButton(claim: Claim) {
    const { claimant } = this
    const { ClaimTypeID: claimTypeId } = claim
    if (!this.layout.hasEligibility || !this.record.isViolation) return
    return html`<p class="mb-0 text-center">${this.violation(claim)}</p>
      <button
      class="btn btn-link w-100"
      @click=${() => showSecondPopup('showEligibilityPopup', { claimTypeId, claimant })}
    >
      <i class="bi bi-exclamation-triangle"></i>${t('View Eligibility')}
    </button>`
  }

  override render() {
    const { title, readTitle = title, rejectLabel = 'Reject', returnLabel } = this.layout
    const { setUp, readMode } = this
    const claim = this.claim.value
    const eligibility = claim && this.#eligibilityButton(claim)
    const missing = setUp?.error
      ? html`<div class="mb-2">${failedLine(setUp, t('Some details did not load'))}</div>`
      : nothing
    return approvalSheet(this, {
      title: t(readMode ? readTitle : title),
      record: this.record,
      body: html`<div class="claim-fields">${this.claim.show(claim => this.body(claim))}</div>
        ${readMode ? missing : nothing}`,
      more: claim && (readMode ? eligibility : html`${eligibility} ${missing} ${this.reminder()}`),
      canDecide: !!claim,
      canApprove: !!claim && this.mayApprove(claim),
      grounds: this.grounds,
      rejectLabel: !isOneOf(this.record.subModuleCode, 'trf') && t(rejectLabel),
      approve: () => this.decide('1', claim!),
      reject: () => this.decide('2', claim!),
      sendBack: returnLabel ? { label: t(returnLabel), run: () => this.decide('-1', claim!) } : undefined,
    })
  }
}
