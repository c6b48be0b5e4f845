/*
 * Shows the vouchers of one claim as cards under their total, and offers to change, save, apply or
 * cancel it as far as its state allows. The claim object belongs to the caller and is edited in
 * place: deleting a voucher replaces claim.vouchers, and a newer stored copy is handed to
 * claim.follow. Both save buttons go through save, which checks for vouchers and, when applying,
 * for the ticked declaration, then notes the choice in isSubmit and runs send. Before a first try,
 * send compares with the stored claim, so that changes made elsewhere come up before they are
 * overwritten.
 */
import { inOneLine } from '#base/lines'
import { oneAtATime } from '#base/oneAtATime'
import { leadTo } from '#frame/focus'
import { tell } from '#frame/popups'
import { view } from '#frame/slot'
import { html, nothing, state, type TemplateResult, t, View } from '#frame/view'
import { asRead } from '#ui/asRead'
import { decisionBadge } from '#ui/badge'
import { tick } from '#ui/field'
import { fold } from '#ui/fold'
import { emptyState, Fetched } from '#ui/states'
import { staying } from '#ui/staying'
import { downloadBill } from '../core/bills'
import { cancelOwnClaim, mayCancel } from '../core/cancelOwnClaim'
import type { ClaimInHand } from '../core/claimInHand'
import { declarationText } from '../core/declaration'
import { claimMoney } from '../core/money'
import {
  approvedTotal,
  claimedLine,
  mayDeleteVoucher,
  outcomeOf,
  voucherCard,
  voucherSummary,
} from '../core/voucherCard'
import { type Voucher, vouchersTotal } from '../core/vouchers'
import { approverCard, approversOf } from './approvers'
import { subTypesOf, withExcesses } from './dailyLimit'
import { fieldsOf } from './fieldChoices'
import { submitVouchers } from './sendClaim'
import { type FormVariant, formVariant } from './variants'

interface Options {
  claim: ClaimInHand
  variant?: FormVariant
  /** Stands above the vouchers, and takes the place of the approvers' card. */
  extra?: TemplateResult
  /** The user wants to change the voucher at this place, or to add one. */
  onEntry: (index?: number) => void
  /**
   * Runs after a draft was saved as well as after the claim was applied.
   */
  onSaved: () => void
  /**
   * Runs for the Back button, and also once the claim has been cancelled.
   */
  onBack: () => void
}

const changedElsewhere =
  'This claim has changed since you opened it, for example on another device. If you continue, only the vouchers that you see here are kept.'

/** A claim's vouchers with their total, to save, to apply or to read: a page's whole content. */
export default class VoucherList extends View<Options> {
  @staying @state() private isDeclared = false
  /**
   * Set by a try to apply without the tick and not cleared afterwards. The error goes away because
   * declaration also looks at isDeclared, so taking the tick out again brings it back at once.
   */
  @state() private isDeclarationMissed = false
  /**
   * Carries the choice from save to send, which takes no argument: '0' keeps a draft, '1' applies
   * the claim.
   */
  private isSubmit: '0' | '1' = '0'
  private isTried = false

  private approvers = new Fetched(this, async () => {
    const { claim, extra } = this.options
    return extra || !claim.vouchers.length ? [] : approversOf(claim, this.variant)
  })

  /** A stored claim as it is by now: it may be open on another device, too. */
  private stored = new Fetched(
    this,
    () => {
      // Until the first render hasUpdated is false and the claim in hand is its own answer. Later
      // loads ask latest, where the claim has one. Getting the same object back means that there
      // is nothing to follow.
      const { claim } = this.options
      return (this.hasUpdated && claim.latest?.()) || claim
    },
    { onAnswer: now => now !== this.options.claim && this.options.claim.follow(now) },
  )

  /** The fields of each sub-type in it: the cards of a claim that may be changed have the company's labels. */
  private configured = new Fetched(this, async () => {
    const { claim } = this.options
    // Without cardKeys, or for a claim that is fixed, the card shows the voucherValues view, which
    // loads the fields itself.
    if (!claim.isChangeable || !this.variant.cardKeys) return []
    // One request for each sub-type is enough, as card picks the fields by sub-type. The Map keeps
    // the last voucher of each: sub-types 7, 7 and 9 lead to two calls of fieldsOf, with the
    // second and the third voucher.
    const bySubType = new Map(claim.vouchers.map(voucher => [voucher.ClaimSubTypeID, voucher]))
    return (
      await Promise.all([...bySubType.values()].map(voucher => fieldsOf(claim, this.variant, voucher)))
    ).flat()
  })

  /** What each voucher was for. */
  private subTypes = new Fetched(this, () => subTypesOf(this.options.claim))

  private get variant() {
    return this.options.variant ?? formVariant(this.options.claim)
  }

  override init() {
    scrollTo(0, 0)
    leadTo(this, 'h2')
  }

  /**
   * Finds the voucher by identity, so it must be the very object in the claim, and a second
   * voucher with equal values stays. The excesses are worked out again for the rest before the
   * claim changes, with the deleted voucher passed along.
   */
  private async deleteVoucher(voucher: Voucher) {
    const { claim } = this.options
    if (!(await mayDeleteVoucher())) return
    const rest = claim.vouchers.filter(other => other !== voucher)
    claim.vouchers = await withExcesses(claim, this.variant, rest, [voucher])
    // The change was made on the claim and not in a state field of this view, so the new render is
    // asked for here.
    this.requestUpdate()
  }

  private send = oneAtATime(async () => {
    const { claim } = this.options
    // After a try without a clear answer it may be the own change.
    if (!this.isTried) await asRead(this.stored, ({ asStored }) => asStored, changedElsewhere)
    // Set before the request and cleared once it answers, with or without success. If
    // submitVouchers throws, it stays true, and the next press sends without comparing with the
    // stored claim first.
    this.isTried = true
    const isSaved = await submitVouchers(this, claim, this.variant, this.isSubmit)
    this.isTried = false
    // The answer may come after the signal was aborted. onSaved is then left out, since it may
    // move the user to another page, as ClaimVouchers does.
    if (isSaved && !this.signal.aborted) this.options.onSaved()
  })

  private cancel = async () => {
    const { claim, onBack } = this.options
    const { id, typeId, status, type, total } = claim
    const name = inOneLine(type?.claimDesc || t('Claim'), claimMoney(total))
    if (await cancelOwnClaim({ id, typeId, status, name }, { closesLast: true })) onBack()
  }

  /**
   * Both ways need at least one voucher, but a draft may be saved without the declaration.
   */
  private async save(isSubmit: '0' | '1') {
    if (!this.options.claim.vouchers.length) return tell('Please add at least one voucher.')
    if (isSubmit === '1' && !this.isDeclared) {
      this.isDeclarationMissed = true
      const box = this.querySelector<HTMLElement>('#disclaimerCheck')
      // The terms may have been folded away.
      box?.closest('details')?.setAttribute('open', '')
      // Comes after the details element was opened, because nothing inside a closed one can be
      // scrolled to or take the focus. With preventScroll the focus does not move the box out of
      // the centre again.
      box?.scrollIntoView({ block: 'center' })
      return box?.focus({ preventScroll: true })
    }
    this.isSubmit = isSubmit
    return this.send()
  }

  /**
   * The place counts from 0 for onEntry and from 1 on the card: the third voucher is titled 3 and
   * opens with onEntry(2).
   */
  private card(voucher: Voucher, index: number): TemplateResult {
    const { claim, onEntry } = this.options
    const { variant } = this
    const subType = this.subTypes.value?.find(one => one.claimSubTypeId === voucher.ClaimSubTypeID)
    const about = subType && t(subType.claimSubDesc)
    const actions = claim.isChangeable
      ? { onEdit: () => onEntry(index), onDelete: () => this.deleteVoucher(voucher) }
      : undefined
    const cardOf = (values: TemplateResult) =>
      voucherCard(
        index + 1,
        html`${values} ${claimedLine(variant.claimedTotal?.(voucher))} ${outcomeOf(voucher, claim.status)}`,
        actions,
        about,
      )
    if (!claim.isChangeable || !variant.cardKeys)
      return cardOf(view('voucherValues', { claim, variant, voucher }))
    const onDownload = (name: string) => downloadBill(name, claim.named(voucher.ClaimSubTypeID))
    // Undefined until the fields have loaded, so the summary is first drawn without them.
    const configured = this.configured.value?.filter(field => field.subTypeId === voucher.ClaimSubTypeID)
    return cardOf(voucherSummary(voucher, { keys: variant.cardKeys, configured, onDownload }))
  }

  private heading() {
    const { type, status, approverRemark, vouchers } = this.options.claim
    // Added up from the vouchers at each render, so it follows a deletion at once. The approved
    // amount joins it only if it differs: 500 claimed with 450 approved gives two lines, 500 with
    // 500 gives one.
    const total = vouchersTotal(vouchers, this.variant.claimedTotal)
    const approved = approvedTotal(vouchers, status)
    return html`<section class="card">
      <div class="item">
        <span class="icon"><i class="bi bi-receipt"></i></span>
        <span>
          <b>${type?.claimDesc || t('Claim')}</b>
          <small>${t('Total Claim Amt')} ${claimMoney(total)}</small>
          ${approved && !approved.eq(total) ? html`<small>${t('Approved Amount')} ${claimMoney(approved)}</small>` : nothing}
        </span>
        ${decisionBadge(status)}
      </div>
      ${
        approverRemark
          ? html`<p class="box mx-3 mb-3 py-2"><span><small>${t('Remarks')}</small>${approverRemark}</span></p>`
          : nothing
      }
    </section>`
  }

  private declaration() {
    const box = tick({
      id: 'disclaimerCheck',
      label: t(declarationText),
      isOn: this.isDeclared,
      error:
        this.isDeclarationMissed && !this.isDeclared
          ? t('Please select disclaimer before applying the claim')
          : undefined,
      onChange: isOn => {
        this.isDeclared = isOn
      },
    })
    return fold(t('Terms and Conditions'), html`<div class="card card-body small">${box}</div>`)
  }

  override render() {
    // The handlers are wrapped in arrow functions below, as onEntry would otherwise take the click
    // event for the place of a voucher. A claim that is fixed gets the cancel button in place of
    // the two save buttons, if its status allows that.
    const { claim, extra, onEntry, onBack } = this.options
    const { vouchers, isChangeable } = claim
    return html`
      <main class="app-main stack">
        ${this.heading()} ${extra}
        <div class="head">
          <h2>${t(isChangeable ? 'Added Vouchers' : 'Vouchers')} (${vouchers.length})</h2>
          ${
            isChangeable
              ? html`<button class="btn btn-link btn-sm px-0" @click=${() => onEntry()}>
                  <i class="bi bi-plus-lg"></i>${t('Add Voucher')}
                </button>`
              : nothing
          }
        </div>
        ${vouchers.length ? vouchers.map((voucher, index) => this.card(voucher, index)) : emptyState({ title: t('No vouchers') })}
        ${isChangeable ? this.declaration() : nothing} ${approverCard(this.approvers, this.variant)}
      </main>
      <section class="app-actions d-flex flex-wrap gap-2">
        <button class="btn btn-light px-3 flex-fill" @click=${() => onBack()}>${t('Back')}</button>
        ${
          isChangeable
            ? html`<button class="btn btn-light px-3 flex-fill" @click=${() => this.save('0')}>${t('Save as draft')}</button>
                <button class="btn btn-primary px-3 flex-fill" @click=${() => this.save('1')}>${t('Apply now')}</button>`
            : mayCancel(claim.status)
              ? html`<button class="btn btn-light px-3 flex-fill" @click=${this.cancel}>${t('Cancel claim')}</button>`
              : nothing
        }
      </section>`
  }
}
