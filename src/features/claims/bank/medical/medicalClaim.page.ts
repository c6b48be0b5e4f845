/*
 * Opens a medical claim once and shows a choice of sub-type, with the view for the current one
 * around it. The claim is a shared object: this page and that view both replace its vouchers in
 * place. The view hands back a reader of its form, so that a change of sub-type can carry what was
 * entered into the next view. A saved draft comes back as an id, and a copy of the claim then
 * takes it.
 */
import { keyed } from 'lit/directives/keyed.js'
import { trackView } from '#device/analytics'
import { prefetch } from '#frame/screens'
import { view } from '#frame/slot'
import { html, state, t, View } from '#frame/view'
import type { Id } from '#server/read'
import { decisionBadge } from '#ui/badge'
import { select } from '#ui/choices'
import { Fetched } from '#ui/states'
import { staying } from '#ui/staying'
import { ClaimInHand } from '../../core/claimInHand'
import { decisionRemark } from '../../core/decisionRemark'
import { keepVouchers } from '../../core/keepVouchers'
import { readSelection } from '../selection'
import { enteredAdvance, type MedicalClaim } from './medicalClaim.server'
import { type OpenedMedicalClaim, openMedicalClaim } from './openMedicalClaim'
import type { Treatment } from './treatment'
import { mayDiscardVouchers } from './vouchers'

/**
 * The form wants the advance as text among its own fields: with two decimals 500 becomes '500.00',
 * while zero or no amount becomes ''.
 */
const storedTreatment = ({ treatment, sanction }: MedicalClaim): Treatment => ({
  ...treatment,
  TotalAdvanceAmount: enteredAdvance(sanction),
})

/** A claim for medical bills: its sub-type, and the form of that. */
export default class MedicalClaimPage extends View<{ options: string }> {
  @state() private claim?: ClaimInHand
  /** Set once the user has chosen a sub-type. */
  @staying @state() private chosenSubType?: string
  private readTreatment?: () => Treatment
  /** What was entered before the sub-type changed. */
  @staying private entered?: Treatment

  private opened = new Fetched(
    this,
    async () => {
      const opened = await openMedicalClaim(readSelection(this.options.options))
      this.claim = opened?.claim
      if (this.claim) keepVouchers(this, this.claim)
      return opened
    },
    { isOnce: true },
  )

  override init() {
    trackView('claim_medical')
    prefetch('view', 'medicalClaimView')
  }

  /**
   * Reads the form through the reader that the old view registered, before the new view replaces
   * it. After a refusal no state has changed, so only the explicit update draws the page again.
   */
  private onSubTypeChange = async (subTypeId: string) => {
    const claim = this.claim!
    if (!claim.vouchers.length || (await mayDiscardVouchers())) {
      claim.vouchers = []
      this.entered = this.readTreatment?.()
      this.chosenSubType = subTypeId
    }
    this.requestUpdate()
  }

  private keepDraft = (id: Id) => {
    const claim = this.claim!
    // A new object, so that the state sees a change. An empty status becomes 'Draft'; any other is
    // kept.
    this.claim = new ClaimInHand({ ...claim, id, status: claim.status || 'Draft' })
    keepVouchers(this, this.claim)
  }

  private heading({ type, status, approverRemark }: ClaimInHand) {
    return html`<section class="card">
      <div class="item">
        <span class="icon"><i class="bi bi-heart-pulse"></i></span>
        <span><b>${type?.claimDesc || t('Claim')}</b> ${decisionBadge(status)}</span>
      </div>
      ${decisionRemark(approverRemark)}
    </section>`
  }

  private keepReader = (read: () => Treatment) => {
    this.readTreatment = read
  }

  private form({ setUp, stored }: OpenedMedicalClaim, claim: ClaimInHand) {
    const subTypeId = this.chosenSubType ?? stored?.claimSubTypeId
    const subType = setUp.subTypes.find(({ claimSubTypeId }) => claimSubTypeId === subTypeId)
    const head = html`${this.heading(claim)}
    ${select({
      id: 'claimSubType',
      label: t('Sub Category'),
      value: subType?.claimSubTypeId,
      empty: subType ? undefined : t('Select'),
      choices: setUp.subTypes.map(({ claimSubTypeId: value, claimSubDesc: label }) => ({ value, label })),
      onChange: this.onSubTypeChange,
    })}`
    if (!subType) return html`<main class="app-main form">${head}</main>`
    // After a choice the stored treatment is left out, even if the stored sub-type is chosen
    // again: the values then come from `entered`.
    const treatment = this.chosenSubType || !stored ? undefined : storedTreatment(stored)
    // The key is the sub-type object, so a draft's new claim keeps the view and its form, while
    // another sub-type builds both anew.
    return keyed(
      subType,
      view('medicalClaimView', {
        claim,
        setUp,
        subType,
        treatment,
        entered: this.entered,
        head,
        onOpen: this.keepReader,
        onDraft: this.keepDraft,
      }),
    )
  }

  override render(): unknown {
    const { claim, opened } = this
    if (opened.value && claim) return this.form(opened.value, claim)
    return html`<main class="app-main">
      ${opened.show(() => html``, { empty: { title: t('This claim cannot be filled in') } })}
    </main>`
  }
}
