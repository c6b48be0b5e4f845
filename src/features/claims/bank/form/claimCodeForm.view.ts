/*
 * Lays out the whole claim: its type and sub-type, the vouchers added so far, the one being
 * entered, the disclaimers, the approvers and the buttons. `CodeClaim` is made anew for each
 * set-up and shared with the entry view; its refusals decide which parts are shown. A voucher
 * comes back from the entry through `applyDraftClaims` and goes into the claim. Saving first
 * finishes an open entry, then sends the claim and returns to the list.
 */
import { keyed } from 'lit/directives/keyed.js'
import { oneAtATime } from '#base/oneAtATime'
import { textMessages } from '#base/texts'
import { returnTo } from '#frame/pages'
import { tell } from '#frame/popups'
import { view } from '#frame/slot'
import { html, nothing, state, type TemplateResult, t, View } from '#frame/view'
import { select } from '#ui/choices'
import { Following } from '#ui/following'
import { Fetched } from '#ui/states'
import { staying } from '#ui/staying'
import { downloadBill } from '../../core/bills'
import type { ClaimInHand } from '../../core/claimInHand'
import { isShown } from '../../core/fields'
import { claimMoney } from '../../core/money'
import type { ClaimSave } from '../../core/save.server'
import { mayDeleteVoucher, outcomeOf, voucherCard } from '../../core/voucherCard'
import { filledOf, type Voucher, vouchersTotal } from '../../core/vouchers'
import { approvalHierarchy } from '../approvalHierarchy'
import { getClaimsApproverList } from '../approvers.server'
import { Disclaimers } from '../disclaimers'
import type { ClaimSetUp } from '../setUp.server'
import { CodeClaim } from './codeClaim'
import { isClaimDateBefore } from './dates'
import { submitVouchers } from './submitVouchers'
import { cardValues, startAfter, totalWithCharges } from './vouchers'

interface Options {
  claim: ClaimInHand
  /** It has a sub-type. */
  setUp: ClaimSetUp
  /** Another type has been chosen, and its set-up has yet to come: what is typed meanwhile is for that. */
  isOfOtherType: boolean
  /** The list of claim types, which stands first. */
  types: () => TemplateResult
}

const { errorTitle } = textMessages.messageTitle

/** The bank's claim form, as the claim's code shapes it: a page's whole content. */
export default class ClaimCodeForm extends View<Options> {
  /**
   * May be an ID that the present set-up doesn't have, so it is read through `subType`.
   */
  @staying @state() private subTypeId?: string
  /** Set while a voucher is entered: one of the claim's, by its place there, or a new one and what it starts with. */
  @staying @state() private entry?: { index?: number; start?: Voucher }
  /**
   * Set in `willUpdate`, which has to run before `init` and before anything is drawn.
   */
  private codeClaim!: CodeClaim

  private approvers = new Fetched(this, () =>
    getClaimsApproverList({ list: this.options.setUp.approverList, claimTypeId: this.options.claim.typeId }),
  )

  /** The fields of each voucher, in their order. */
  private fields = new Following(
    this,
    () => this.options.claim.vouchers.map(({ ClaimSubTypeID = '' }) => ClaimSubTypeID),
    ids => Promise.all(ids.map(id => this.codeClaim.fieldsOf(id))),
  )

  private disclaimers = new Disclaimers(
    this,
    () => this.options.setUp.disclaimers,
    () => this.codeClaim.disclaimers,
  )

  /**
   * Compares the set-up by identity, so other updates keep the `CodeClaim` and its state.
   */
  override willUpdate() {
    const { claim, setUp } = this.options
    const before: CodeClaim | undefined = this.codeClaim
    if (before?.setUp === setUp) return
    this.codeClaim = new CodeClaim(this, claim, setUp)
    // A sub-type that is already chosen, or has stayed from before, wins over that of the first
    // voucher.
    this.subTypeId ??= claim.vouchers[0]?.ClaimSubTypeID
    // On the first run a claim without vouchers starts with an empty entry, and opening is left to
    // `init`. On later runs the old `CodeClaim` is ended before the new one opens, and what was
    // ticked and the approvers of the type before are dropped.
    if (!before) {
      if (!claim.vouchers.length) this.entry = {}
      return
    }
    before.end()
    this.disclaimers.clear()
    this.approvers.loadAnew()
    this.codeClaim.open()
  }

  override init() {
    return this.codeClaim.open()
  }

  private get subType() {
    const { subTypes } = this.options.setUp
    // After a change of type the old ID is not found, and the first sub-type takes its place. The
    // `!` holds because a set-up gets here only with at least one.
    return subTypes.find(({ claimSubTypeId }) => claimSubTypeId === this.subTypeId) ?? subTypes[0]!
  }

  /** The claim's voucher that is changed. */
  private get stored() {
    // A new voucher has no index, and place -1 gives `undefined`. Place 0 is a real voucher, hence
    // `??`.
    return this.options.claim.vouchers[this.entry?.index ?? -1]
  }

  private chooseSubType = (id: string) => {
    const { claim } = this.options
    // What is typed goes over what is stored: with 100 stored and 120 typed, the next sub-type
    // gets 120. The stored voucher's other values come along.
    claim.typed = { ...filledOf(this.stored), ...claim.typed }
    this.subTypeId = id
    this.codeClaim.refusals.lift()
    return this.codeClaim.refusals.check()
  }

  /**
   * The entry is drawn only after `entry` is set, so there is nothing to scroll to before the
   * update is complete.
   */
  private async scrollToEntry() {
    await this.updateComplete
    this.querySelector('#claimEntry')?.scrollIntoView({ block: 'start', behavior: 'smooth' })
  }

  /**
   * With an index, that voucher is changed; without one, a new voucher starts from the last, or
   * from nothing if there is none. What was typed for another voucher is dropped first.
   */
  private enterVoucher(index?: number) {
    const { claim, setUp } = this.options
    claim.typed = undefined
    const last = claim.vouchers.at(-1)
    this.entry = index === undefined ? { start: last && startAfter(last, setUp.subModuleData) } : { index }
    // `stored` goes by `entry`, so this has to follow the line that sets it. A new voucher keeps
    // the sub-type that is chosen.
    this.subTypeId = this.stored?.ClaimSubTypeID ?? this.subTypeId
    this.scrollToEntry()
  }

  /** What was held against the voucher's date goes with the voucher. */
  private closeEntry = () => {
    // Other refusals concern more than this voucher and stay when it is closed.
    const { refusals } = this.codeClaim
    if (refusals.current?.isOfDate || refusals.unchecked) refusals.lift()
    this.entry = undefined
    scrollTo(0, 0)
  }

  private applyDraftClaims = async (voucher: Voucher) => {
    // Taken before `entry` is cleared, since it would be `undefined` afterwards and the changed
    // voucher would be added a second time.
    const { stored } = this
    const { claim } = this.options
    claim.vouchers = stored
      ? claim.vouchers.map(one => (one === stored ? voucher : one))
      : [...claim.vouchers, voucher]
    this.entry = undefined
    scrollTo(0, 0)
    // Said only when the first voucher was the one added or changed, not again for each later one.
    if (voucher === claim.vouchers[0] && isClaimDateBefore(claim.vouchers, this.codeClaim.rules))
      await tell(
        'Your Mobile Handset bill purchase date is before 1st April 2024, so you are not eligible for accessory reimbursement.',
        errorTitle,
      )
  }

  private async deleteVoucher(voucher: Voucher) {
    const { claim } = this.options
    if (!(await mayDeleteVoucher())) return
    // Goes by identity, so another voucher with the same values stays.
    claim.vouchers = claim.vouchers.filter(other => other !== voucher)
    // The last voucher is gone, so an empty entry opens, as for a new claim.
    if (!claim.vouchers.length) {
      claim.typed = undefined
      this.entry = {}
    }
    // Takes the card away before the wait for `passOn`; the second redraw shows how things stand
    // after it.
    this.requestUpdate()
    await this.codeClaim.passOn(voucher)
    this.requestUpdate()
  }

  /** The handset may have been deleted, and nobody has asked for the IMEI number of what stands first now. */
  private async lacksImeiNumber() {
    // Concerns only the first voucher, and only where its sub-type shows the field.
    const [voucher] = this.options.claim.vouchers
    if (!this.codeClaim.rules.isHandset || !voucher || voucher.ImeiNumber) return false
    const [fields = []] = (await this.fields.answer()) ?? []
    return isShown(fields, 'ImeiNumber')
  }

  private async save(isSubmit: ClaimSave['IsSubmit']) {
    // The voucher that stands filled in is meant, too.
    const isEntering = this.entry && !this.codeClaim.refusals.hides('entry')
    // Anything but true stops the save, also when no entry view has set `finishEntry` yet. Where a
    // refusal hides the entry, it is passed over and the claim is saved without it.
    if (isEntering && !(await this.codeClaim.finishEntry?.())) return
    // A draft may be saved without the number. On submit the first voucher is opened, so that it
    // can be filled in.
    if (isSubmit === '1' && (await this.lacksImeiNumber())) {
      await tell('IMEI Number is mandatory.', errorTitle)
      return this.enterVoucher(0)
    }
    const save = { IsSubmit: isSubmit, isYes: this.disclaimers.isYes }
    // A failed save keeps the user here, and one who has already left isn't taken back to the
    // list.
    if ((await submitVouchers(this, this.codeClaim, save)) && !this.signal.aborted) returnTo('claims')
  }

  private saveDraft = oneAtATime(() => this.save('0'))
  private submit = oneAtATime(() => this.save('1'))

  private heading() {
    // While another type's set-up is on its way, `setUp` still has the sub-types of the type
    // before, so the list is left empty.
    const { claim, setUp, isOfOtherType, types } = this.options
    const { eligibility, refusals } = this.codeClaim
    const { notes } = setUp.subModuleData
    // A refusal that hides nothing isn't repeated here.
    const refusal = refusals.current?.hides.length ? refusals.current.message : ''
    const note = (label: string, text: string) =>
      html`<p class="box py-2"><span><small>${t(label)}</small>${text}</span></p>`
    return html`<div class="form">
      ${types()}
      ${select({
        id: 'claimSubType',
        label: t('Sub Category'),
        value: this.subType.claimSubTypeId,
        choices: isOfOtherType
          ? []
          : setUp.subTypes.map(({ claimSubTypeId, claimSubDesc }) => ({
              value: claimSubTypeId,
              label: claimSubDesc,
            })),
        onChange: this.chooseSubType,
      })}
      <div class="card card-body gap-2 claim-values">${eligibility.show(this.subType)}</div>
      ${claim.approverRemark ? note('Reason for return', claim.approverRemark) : nothing}
      ${notes && !refusals.hides('notes') ? note('Notes', t(notes)) : nothing}
      ${refusal ? html`<p class="box py-2 bg-danger-subtle text-danger-emphasis"><i class="bi bi-exclamation-triangle"></i>${t(refusal)}</p>` : nothing}
    </div>`
  }

  private vouchers() {
    const { claim } = this.options
    const { rules, refusals } = this.codeClaim
    if (!claim.vouchers.length) return nothing
    // While a voucher is entered, the cards can't be edited or deleted. `entry` knows its voucher
    // by place, and deleting an earlier one would shift it: place 2 would become 1.
    const isOpen = !this.entry && !refusals.hides('entry')
    // The fields are matched to the vouchers by place; until they have loaded, a card gets an
    // empty list.
    const card = (voucher: Voucher, index: number) =>
      voucherCard(
        index + 1,
        html`${cardValues(voucher, this.fields.value?.[index] ?? [], name => downloadBill(name, claim.named(voucher.ClaimSubTypeID)))}
        ${outcomeOf(voucher, claim.status)}`,
        isOpen
          ? { onEdit: () => this.enterVoucher(index), onDelete: () => this.deleteVoucher(voucher) }
          : undefined,
      )
    return html`
      <div class="head"><h2>${t('Added Vouchers')} (${claim.vouchers.length})</h2></div>
      ${claim.vouchers.map(card)}
      <p class="box justify-content-between">${t('Total Claim Amt')} <b>${claimMoney(vouchersTotal(claim.vouchers, totalWithCharges))}</b></p>
      ${
        isOpen && !isClaimDateBefore(claim.vouchers, rules)
          ? html`<button class="btn btn-light" @click=${() => this.enterVoucher()}><i class="bi bi-plus-lg"></i>${t('Add another voucher')}</button>`
          : nothing
      }`
  }

  private actions() {
    const { refusals } = this.codeClaim
    // Without saving there is no submitting either: the whole bar goes, even if the refusal
    // doesn't name `submit`.
    if (refusals.hides('save')) return nothing
    const { isOfOtherType } = this.options
    return html`<section class="app-actions d-flex flex-wrap gap-2">
      <button class="btn btn-light flex-fill" ?disabled=${isOfOtherType} @click=${this.saveDraft}>${t('Save as draft')}</button>
      ${
        refusals.hides('submit')
          ? nothing
          : this.disclaimers.button(
              t('Submit'),
              this.submit,
              !isOfOtherType && !refusals.hides('disclaimers'),
            )
      }
    </section>`
  }

  override render(): TemplateResult {
    const { codeClaim, subType, entry, stored } = this
    const { refusals, claim } = codeClaim
    // With no voucher to go back to, the entry can't be cancelled.
    const onCancel = claim.vouchers.length ? this.closeEntry : undefined
    // The entry view is keyed by the `entry` object: a new object gives a fresh view, while
    // another sub-type leaves the object alone, so the view and what was typed in it stay.
    return html`
      <main class="app-main stack">
        ${this.heading()} ${this.vouchers()}
        ${
          entry
            ? html`<div id="claimEntry" class="claim-entry">
                ${keyed(entry, view('claimCodeEntry', { codeClaim, isOfOtherType: this.options.isOfOtherType, subType, stored, start: entry.start, onDone: this.applyDraftClaims, onCancel }))}
              </div>`
            : nothing
        }
        ${refusals.hides('disclaimers') ? nothing : this.disclaimers.show()}
        ${refusals.hides('approvers') ? nothing : approvalHierarchy(this.approvers.value)}
      </main>
      ${this.actions()}`
  }
}
