/*
 * Fills in and sends a claim for a month's allowances or, in read mode, shows one that was sent.
 * The selection made from the address decides which: when there is a claim to read, `render`
 * returns the stored page before it touches the form. Otherwise `otherScale` lends its form and
 * inputs to `claim`, and `applyLTAClaim` checks both, asks for the confirmations and then sends.
 */
import { confirm, showPopup, showSecondPopup } from '#frame/popups'
import { html, nothing, t, View } from '#frame/view'
import { Following } from '#ui/following'
import { icon } from '#ui/icon'
import { approvalHierarchy } from '../../bank/approvalHierarchy'
import { getClaimsApproverList } from '../../bank/approvers.server'
import { notesCard, typeHeading, viewReimbursement } from '../formParts'
import { AddressedClaim } from '../selection'
import { readStep } from '../steps'
import { submitAllowance } from '../submit'
import { applyBar } from './applyBar'
import { monthFacts } from './monthFacts'
import { MonthlyClaim, type OpenMonth } from './monthlyClaim'
import { OtherScale } from './otherScale'
import { storedMonth } from './storedMonth'

/**
 * The key under which the claim is posted, and the names by which a failed request for the id and
 * a failed save are told to the user.
 */
const submission = { key: 'save_apply_3in1_claim', idStep: 'getClaimRequest', saveStep: 'applyClaim' }

const mayGoToController = () =>
  confirm({
    title: t('Claiming at higher scale'),
    message: t('A claim at a higher scale will go for approval to your immediate controller.'),
  })

/** A month's newspaper, entertainment, conveyance and mobile allowances. */
export default class ThreeInOneClaim extends View<{ options: string }> {
  /**
   * Has to stay the first field: initialisers run in order, and `storedMonth` and `MonthlyClaim`
   * are handed this very object.
   */
  private selection = new AddressedClaim(this, 'claim_3in1')
  private stored = storedMonth(this, this.selection)
  private otherScale = new OtherScale(this, () => this.selection.typeToFile)

  /**
   * The scale's inputs, form and values are given as functions, so each call reads them as they
   * stand then and not as they were when the page was made.
   */
  private claim = new MonthlyClaim(this, this.selection, {
    eligibilityKey: isOld => (isOld ? 'get3in1Eligibility' : 'get3in1Eligibility_v2'),
    inputs: () => this.otherScale.inputs,
    parts: () => [this.otherScale.form],
    isAtHigherScale: () => this.otherScale.form.values.isHigher,
    countsWholeLitres: true,
    tellsFuelRate: 'withMonth',
  })

  /**
   * Keyed by `typeToFile`, which is empty while a claim is read; the stored claim brings its own
   * approvers.
   */
  private approvers = new Following(
    this,
    () => this.selection.typeToFile,
    (claimTypeId, signal) =>
      readStep('getApproverList', signal, () => getClaimsApproverList({ list: 'relationship', claimTypeId })),
  )

  private applyLTAClaim = async () => {
    if (!this.otherScale.form.check() || !this.claim.check()) return
    // Read straight after the checks and before the dialogs wait, so the request belongs to the
    // state that was checked.
    const { request } = this.claim
    if (this.otherScale.form.values.isHigher && !(await mayGoToController())) return
    // Anything but a true answer, such as a popup that is closed without Ok, ends here with
    // nothing sent.
    if (await showSecondPopup('threeinoneConfirmationPopup', {}, this.signal))
      await submitAllowance(this, submission, request)
  }

  private showReimbursements = async () => {
    await showPopup('reimbursementViewPopup', {}, this.signal)
    // The page may have gone while the popup was open; its signal is then aborted and the sub
    // types are not loaded again.
    if (!this.signal.aborted) await this.claim.subTypes.load()
  }

  private month(open: OpenMonth) {
    return html`
      ${monthFacts(open.figures, false)} ${this.otherScale.show(open)} ${this.claim.amounts()}
      ${notesCard(open.figures.note)} ${this.claim.disclaimers.show()} ${approvalHierarchy(this.approvers.value)}`
  }

  override render() {
    if (this.selection.claimToRead) return this.stored.asPage()
    return html`
      <main class="app-main form">
        ${typeHeading(icon('newspaper'), t('3-in-1 Allowance'))} ${this.claim.show(open => this.month(open))}
        ${this.claim.isOpening ? nothing : viewReimbursement(this.showReimbursements)}
      </main>
      ${applyBar(this.claim, this.applyLTAClaim)}`
  }
}
