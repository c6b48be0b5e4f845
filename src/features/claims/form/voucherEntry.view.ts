/*
 * Shows the page on which one voucher is added to a claim or a voucher already in it is changed.
 * Choosing a claim type loads its sub-types, `ofSubType` settles on one of them, and the inner
 * view `voucherFields` draws the form for it. The submit button stands outside that form and
 * reaches it through the id `voucherEntry`. It stays disabled until the inner view has reported
 * through `onOpen` that there are fields to fill in.
 */
import { backButtonHandler } from '#frame/back'
import { leadTo } from '#frame/focus'
import { prefetch } from '#frame/screens'
import { view } from '#frame/slot'
import { html, nothing, state, t, View } from '#frame/view'
import { select } from '#ui/choices'
import { Fetched } from '#ui/states'
import { staying } from '#ui/staying'
import type { ClaimInHand } from '../core/claimInHand'
import { typeChoice } from '../core/typeChoice'
import type { SubType } from '../core/types.server'
import { filledOf } from '../core/vouchers'
import { subTypesOf } from './dailyLimit'
import { type FormVariant, formVariant } from './variants'

interface Options {
  claim: ClaimInHand
  /** The place of the voucher to change; a new one is entered without it. */
  index?: number
  /**
   * Worked out from the claim by `formVariant` when left out.
   */
  variant?: FormVariant
  /** The voucher is in the claim. */
  onDone: () => void
}

/** The entry of one voucher: a page's whole content. */
export default class VoucherEntry extends View<Options> {
  /** Set once the user has chosen a sub-type. */
  @staying @state() private chosenSubType?: string
  /** The fields of the sub-type are on show. */
  @state() private isOpen = false
  private subTypes = new Fetched(this, () => subTypesOf(this.options.claim))
  /** The letters that were pressed for a sub-type: its list may have yet to come. */
  private pressed = ''

  override init() {
    prefetch('view', 'voucherFields')
    prefetch('view', 'voucherList')
    scrollTo(0, 0)
    // What was typed for an earlier voucher would otherwise be merged into this one when the
    // sub-type changes.
    this.options.claim.typed = undefined
    leadTo(this, 'h2')
  }

  private get variant() {
    return this.options.variant ?? formVariant(this.options.claim)
  }

  private get stored() {
    const { claim, index } = this.options
    // Index 0 is a real voucher, so the test is for undefined and not for a falsy value.
    return index === undefined ? undefined : claim.vouchers[index]
  }

  /** What is on show stays until the other type's is there, with what the user goes on typing. */
  private startType = async () => {
    // Emptied before the wait and read after it, so only letters pressed during the load count.
    // After "tr" the first sub-type whose description starts with "tr" is chosen; with no letters
    // the choice is cleared and `ofSubType` falls back.
    this.pressed = ''
    await this.subTypes.load()
    const { pressed, subTypes } = this
    const isMeant = (one: SubType) => !!pressed && one.claimSubDesc.toLowerCase().startsWith(pressed)
    this.chosenSubType = subTypes.value?.find(isMeant)?.claimSubTypeId
  }

  private keepPressed = ({ key }: KeyboardEvent) => {
    // Named keys such as "Tab" or "Shift" are longer than one character and are left out.
    if (key.length === 1) this.pressed += key.toLowerCase()
  }

  private ofSubType(subTypes: SubType[]) {
    const { claim, onDone } = this.options
    const { stored, variant } = this
    const onOpen = (isOpen: boolean) => {
      this.isOpen = isOpen
    }
    // The user's choice comes first, then the sub-type of the voucher being changed, then that of
    // the claim's first voucher. If the list has none of these its first entry is taken, so the
    // list must not be empty here.
    const wanted = this.chosenSubType ?? (stored ?? claim.vouchers[0])?.ClaimSubTypeID
    const subType = subTypes.find(({ claimSubTypeId }) => claimSubTypeId === wanted) ?? subTypes[0]!
    // The voucher being changed doesn't count: a claim's sole voucher may still get another
    // sub-type, but a second voucher locks it where the variant says so.
    const isLocked = claim.vouchers.some(one => one !== stored) && variant.locksSubType(claim.type)
    const isOtherSubType = !!this.chosenSubType && this.chosenSubType !== stored?.ClaimSubTypeID
    // On a change of sub-type the typed values are laid over the stored ones, so a key found in
    // both keeps what was typed.
    return html`
      <div @keydown=${this.keepPressed}>${select({
        id: 'claimSubType',
        label: t('Sub Category'),
        value: subType.claimSubTypeId,
        // Those of another category are no choice.
        choices: this.subTypes.isLoading
          ? []
          : subTypes.map(({ claimSubTypeId, claimSubDesc }) => ({
              value: claimSubTypeId,
              label: claimSubDesc,
            })),
        isDisabled: isLocked,
        note: isLocked ? t('A claim has one sub category. Claim the rest separately.') : undefined,
        onChange: id => {
          claim.typed = { ...filledOf(stored), ...claim.typed }
          this.chosenSubType = id
        },
      })}</div>
      ${view('voucherFields', { claim, variant, subType, stored, isOtherSubType, onOpen, onDone })}`
  }

  override render() {
    const { claim } = this.options
    // The type choice is drawn outside `subTypes.show`, so the user can pick another type when
    // this one has no sub-types.
    return html`
      <main class="app-main form">
        <h2>${t(this.stored ? '{type}: change a voucher' : '{type}: new voucher', { type: claim.type?.claimDesc || t('Claim') })}</h2>
        ${this.variant.hidesType && claim.vouchers.length ? nothing : typeChoice(this, claim, this.startType)}
        ${this.subTypes.show(subTypes => this.ofSubType(subTypes), {
          empty: { title: t('Nothing can be claimed under this category') },
        })}
      </main>
      <section class="app-actions d-flex gap-2">
        <button class="btn btn-light" type="button" @click=${backButtonHandler}>${t('Back')}</button>
        <button class="btn btn-primary flex-fill" form="voucherEntry" ?disabled=${this.subTypes.isLoading || !this.subTypes.value?.length || !this.isOpen}>
          ${t(this.stored ? 'Update' : 'Add')}
        </button>
      </section>`
  }
}
