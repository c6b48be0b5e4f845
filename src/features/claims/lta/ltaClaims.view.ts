/*
 * Shows and sends the form of one leave travel claim, in three ways that `stored`, the status and
 * the generation decide: a new claim, a returned one changed under its own id, or a stored one
 * that is only read. `init` fills the form, and the getters derive the limit, the payment and the
 * right to edit from its values and the options. `claimAnew` can turn a returned claim that is
 * only read into a new one on the spot. `apply` checks, asks, sends, and leaves for the claims
 * page only once the claim is saved.
 */
import type { Day } from '#base/days'
import { inOneLine, joinNames } from '#base/lines'
import { settings } from '#base/settings'
import { textMessages } from '#base/texts'
import { user } from '#base/user'
import { track, trackView } from '#device/analytics'
import { leadTo } from '#frame/focus'
import { loading } from '#frame/loader'
import { returnTo } from '#frame/pages'
import { alert, confirm, tell } from '#frame/popups'
import { view } from '#frame/slot'
import { html, nothing, state, type TemplateResult, t, View } from '#frame/view'
import { somethingWrong } from '#server/errors'
import { Attachments } from '#ui/attachments'
import { radios, select } from '#ui/choices'
import { daySpan } from '#ui/dayName'
import { type Field, faultText, field } from '#ui/field'
import { Following } from '#ui/following'
import { Form } from '#ui/form'
import { zero } from '#ui/money'
import { numeric } from '#ui/numeric'
import { failedLine, soon } from '#ui/states'
import { staying } from '#ui/staying'
import { toggled } from '#ui/toggled'
import { downloadBill, uploadBill } from '../core/bills'
import { cancelOwnClaim, mayCancel } from '../core/cancelOwnClaim'
import { claimMoney, decimals } from '../core/money'
import { FillPaymentMode, paymentIdOf } from '../core/paymentModes'
import { hasLaterLta } from '../home/home.server'
import { applyLTAClaim, type LtaBlock, type StoredLta, type Traveller } from './lta.server'
import { emptyLta, exemptAmountOf, type LtaValues, limitOf, ltaFaults } from './rules'

interface Options {
  claimTypeId: string
  /** "0" for a new claim. */
  claimId: string
  blocks: LtaBlock[]
  relations: Omit<Traveller, 'NAME'>[]
  stored?: StoredLta
}

const forAmounts = { inputMode: 'decimal', typing: numeric({ decimals }) } as const

const noPaymentModes = 'The payment modes did not load'

const heading = (title: string) => html`<h2 class="mt-3">${title}</h2>`

/** The form of a leave travel allowance. */
export default class LtaClaims extends View<Options> {
  /** A person has been begun, but isn't in the list. */
  @state() private isPersonPending = false
  /** A new claim that begins with the values of a returned one. */
  @staying @state() private isNew = false
  /**
   * Later spreads win over earlier ones. `false` lifts the rule that somebody must travel, and a
   * begun person comes last, so its message holds even where that rule is lifted.
   */
  private form: Form<LtaValues> = new Form(this, emptyLta, values => ({
    ...ltaFaults(values, this.limit),
    // Where the relations are only others', who travelled alone can name nobody.
    ...(!this.self && { persons: false }),
    ...(this.isPersonPending && { persons: 'Please add the person whom you have begun to enter.' }),
  }))
  private proof = new Attachments(this, file => uploadBill(file, { hasToken: true }), {
    label: t('Attach a proof'),
    nameOf: name => name,
  })
  /**
   * The key is the claim type for the second generation and `false` for the first, where no modes
   * are asked for.
   */
  private payments = new Following(
    this,
    () => !!settings.isSelvaneCustomer && this.options.claimTypeId,
    ClaimTypeID => FillPaymentMode({ ClaimSubTypeID: '0', ClaimTypeID }),
  )

  /**
   * Matches the whole word, in capitals or not: "SELF" is found, "Himself" is not. With no such
   * relation there is no default traveller, and the form no longer insists on one.
   */
  private get self(): Traveller | undefined {
    const relation = this.options.relations.find(({ RELATIONTYPE }) => /^self$/i.test(RELATIONTYPE))
    return relation && { ...relation, NAME: joinNames(user?.FirstName, user?.LastName) }
  }

  private get limit() {
    return limitOf(this.form.values.blocks, this.options.blocks)
  }

  /**
   * The chosen mode as an id, looked up in the modes loaded so far. A stored claim may hold a name
   * instead, so sending and the select both use this and not the raw form value.
   */
  private get payment() {
    return paymentIdOf(this.form.values.payment, this.payments.value)
  }

  /** Only the second generation takes a returned claim again. */
  private get claimEdit() {
    return !!settings.isSelvaneCustomer && this.isReturned
  }

  /**
   * With nothing stored the form can be edited. A stored claim can be edited only if it is
   * returned in the second generation, or once `claimAnew` has run.
   */
  private get isReadOnly() {
    return !!this.options.stored && !this.claimEdit && !this.isNew
  }

  private get status() {
    return this.options.stored?.Table1?.ApprovalStatus ?? ''
  }

  private get isReturned() {
    return this.status === 'Returned'
  }

  /** Whoever has made it anew already may come here once more. */
  private async mayClaimAgain() {
    // `loading()` runs at once, and the function it returns is called when the answer is there or
    // has failed. With no later claim nothing is asked.
    if (!(await soon(hasLaterLta(this.options.claimId)).finally(loading()))) return true
    return !!(await confirm({
      title: t('Claim this journey once more?'),
      message: t('You have sent a later claim for leave travel.'),
      btnText: t('New claim'),
    }))
  }

  /** Its proof may be the reason why it came back, and belongs to the old claim. */
  private claimAnew = async () => {
    if (!(await this.mayClaimAgain())) return
    // Makes the form editable and lets `apply` send "0" in place of the old id. The values stay as
    // they are.
    this.isNew = true
    this.proof.set([])
    scrollTo(0, 0)
    leadTo(this, 'h2')
  }

  /** What a returned claim's owner has to know. */
  private returned() {
    if (!this.isReturned && !this.returnRemarks) return nothing
    return html`<p class="box bg-warning-subtle text-warning-emphasis py-2">
      <span>
        <b>${t(textMessages.messages.return_to_employee)}</b>${this.returnRemarks}
        ${this.isReturned && this.isReadOnly ? html`<small>${t('Please make a new claim: this one can no longer be changed.')}</small>` : nothing}
        ${this.isNew ? html`<small>${t('This is a new claim with the same details. Please attach the proof again.')}</small>` : nothing}
      </span>
    </p>`
  }

  private get storedExempt() {
    return this.options.stored?.Table1?.ExemptAmount?.toString() ?? ''
  }

  private get returnRemarks() {
    return this.options.stored?.Table1?.return_remarks.trim()
  }

  override init() {
    if (settings.isSelvaneCustomer) trackView('claim_lta_view')
    // The values go in before the remark is raised. Only a claim that can be changed gets it as a
    // message too; one that is read has it just in the box above the form.
    this.fill()
    if (this.claimEdit && this.returnRemarks)
      alert({ title: t(textMessages.messages.return_to_employee), message: this.returnRemarks })
  }

  private fill() {
    const { stored, claimTypeId } = this.options
    const claim = stored?.Table1
    // `preset` gives a new claim its start without counting as an entry of the user, so going back
    // asks nothing. Without a name the list begins empty.
    if (!claim) return this.form.preset({ persons: this.self?.NAME ? [this.self] : [] })
    // A stored 28,400 that is wholly exempt leaves `exempt` undefined, while 21,000 of 28,400 goes
    // in as "21000". A payment of "0" means none and becomes empty, which `applyLTAClaim` turns
    // back into "0". A claim to be sent again under its own id is set to non-taxable, whatever was
    // stored.
    this.form.reset({
      blocks: claim.EligibilityIDs,
      fromDate: claim.FromDate ?? '',
      toDate: claim.ToDate ?? '',
      fromPlace: claim.FromPlace,
      toPlace: claim.ToPlace,
      claimed: claim.ClaimAmount?.toString() ?? '',
      isTaxable: claim.IsTaxable && !this.claimEdit,
      // Where all of it is exempt, that goes with the amount.
      exempt:
        this.claimEdit && !claim.ExemptAmount?.eq(claim.ClaimAmount ?? zero) ? this.storedExempt : undefined,
      payment: settings.isSelvaneCustomer && claim.PaymentId !== '0' ? claim.PaymentId : '',
      remarks: claim.Remarks,
      persons: stored.Table2,
    })
    const name = claim.FilePath
    const open = () =>
      downloadBill(name, { ClaimTypeID: claimTypeId, ClaimSubTypeID: 0, ClaimID: claimTypeId })
    if (name && !this.isNew) this.proof.set([{ name, data: name, open }])
  }

  /** What is free of tax comes back without its tickets, and their field is the last one of a long form. */
  private async mayLackProof() {
    if (this.proof.data.length || this.form.values.isTaxable) return true
    return confirm({ title: t('Send it without a proof?'), btnText: t('Apply') })
  }

  private apply = async () => {
    if (!this.form.check() || !(await this.mayLackProof())) return
    const { claimTypeId, claimId } = this.options
    // A stored mode has only its name until they are there.
    if (this.form.values.payment) await this.payments.answer()
    // Without the modes a stored name could not be turned into its id, so nothing is sent and the
    // form stays open.
    if (this.form.values.payment && this.payments.error) return tell(noPaymentModes)
    // Without a file `proof.data[0]` is undefined, and the default "NA" of `applyLTAClaim` steps
    // in. The looked-up payment replaces the form's own.
    const { isSaved, message } = await this.form.send(values =>
      applyLTAClaim(
        claimTypeId,
        this.isNew ? '0' : claimId,
        { ...values, payment: this.payment },
        this.proof.data[0],
      ),
    )
    if (isSaved) track('claims', 'applied', 'type_LTA_Claims')
    await alert({
      title: t(isSaved ? 'Success' : textMessages.messageTitle.errorTitle),
      message: message || t(isSaved ? 'Claim applied successfully' : somethingWrong),
    })
    // The user may have left while the message stood; then they must not be pulled away from where
    // they are now.
    if (isSaved && !this.signal.aborted) returnTo('claims')
  }

  private cancel = async () => {
    const { claimId: id, claimTypeId: typeId, stored } = this.options
    const name = inOneLine('LTA', claimMoney(stored?.Table1?.ClaimAmount))
    const claim = { id, typeId, status: this.status, name }
    if (await cancelOwnClaim(claim, { closesLast: true })) returnTo('claims')
  }

  override render(): TemplateResult {
    const { form, isReadOnly } = this
    return html`
      <main class="app-main form">
        ${this.returned()} ${this.blocks()} ${heading(t('Journey'))}
        <div class="row">
          <div class="col-6">${this.entry('fromDate', t('From date'), { type: 'date', isRequired: true }, this.tickBlock)}</div>
          <div class="col-6">${this.entry('toDate', t('To date'), { type: 'date', isRequired: true, min: form.values.fromDate })}</div>
          <div class="col-6">${this.entry('fromPlace', t('From place'))}</div>
          <div class="col-6">${this.entry('toPlace', t('To place'))}</div>
        </div>
        ${this.persons()} ${this.amounts()}
        ${this.entry('remarks', t('Remarks'), { type: 'textarea' })} ${this.proof.show({ isReadOnly })}
      </main>
      ${this.actions()}`
  }

  /**
   * An editable form gets "Apply" alone. Otherwise the status decides: none, or one that can't be
   * cancelled, leaves the bar out. Of the claims that may be cancelled, a returned one is also
   * offered as the start of a new claim.
   */
  private actions() {
    const main = (label: string, act: () => unknown) =>
      html`<button class="btn btn-primary px-3 flex-fill" @click=${act}>${t(label)}</button>`
    if (!this.isReadOnly)
      return html`<section class="app-actions d-flex">${main('Apply', this.apply)}</section>`
    // Without its status only the history knows whether it is still open.
    if (!this.status || !mayCancel(this.status)) return nothing
    return html`<section class="app-actions d-flex flex-wrap gap-2">
      <button class="btn btn-light px-3 flex-fill" @click=${this.cancel}>${t('Cancel claim')}</button>
      ${this.isReturned ? main('New claim with these details', this.claimAnew) : nothing}
    </section>`
  }

  private entry(
    name: 'fromDate' | 'toDate' | 'fromPlace' | 'toPlace' | 'claimed' | 'remarks',
    label: string,
    more?: Partial<Field>,
    changed?: (value: string) => unknown,
  ) {
    // The order counts: `more` may override the read-only state, and the form's binding comes
    // last, so nothing in `more` can replace what it sets.
    return field({ label, isReadonly: this.isReadOnly, ...more, ...this.form.bind(name, { changed }) })
  }

  /** The journey's first day decides on its block. Another one that was ticked alone was a slip. */
  private tickBlock = (start: Day) => {
    const { blocks } = this.form.values
    // Days compare as text, year first, so 2026-05-02 lies between 2026-04-01 and 2026-09-30. A
    // block without an end holds no day.
    const own = this.options.blocks.find(
      ({ FromDate = '', ToDate = '' }) => FromDate <= start && start <= ToDate,
    )
    // With only the October block ticked, a start on 2 May leaves just the April one. With two
    // others ticked, it joins them. If its block is ticked already, or none fits, nothing changes.
    if (own && !blocks.includes(own.ID))
      this.form.set({ blocks: blocks.length > 1 ? [...blocks, own.ID] : [own.ID] })
  }

  private blocks() {
    const ticked = this.form.values.blocks
    const toggle = (id: string) => this.form.set({ blocks: toggled(ticked, id) })
    const row = ({ ID, FromDate, ToDate, EligibilityAmt }: LtaBlock) => html`
      <label class="list-group-item item">
        <input
          class="form-check-input"
          type="checkbox"
          .checked=${ticked.includes(ID)}
          ?disabled=${this.isReadOnly}
          @change=${() => toggle(ID)}
        />
        <span>${daySpan(FromDate, ToDate)}</span>
        <b>${claimMoney(EligibilityAmt ?? zero)}</b>
      </label>`
    return html`
      <h2 class=${this.isReadOnly ? '' : 'is-required'}>${t('Eligibility')}</h2>
      <div class="list-group">${this.options.blocks.map(row)}</div>
      ${faultText(this.form.error('blocks'))}
      <p class="box justify-content-between">${t('Selected blocks')} <b>${claimMoney(this.limit)}</b></p>`
  }

  private persons() {
    const { form, isReadOnly } = this
    const { relations } = this.options
    const { persons } = form.values
    // Without relations the persons of a stored claim still show, but no `onChange` is handed on,
    // as there is nothing to choose from.
    if (!relations.length && !persons.length) return nothing
    return html`${heading(t('Persons'))}
    ${view('ltaPersons', {
      persons,
      relations,
      onChange: isReadOnly || !relations.length ? undefined : persons => form.set({ persons }),
      onTyped: isPending => {
        this.isPersonPending = isPending
      },
    })}
    ${faultText(form.error('persons'))}`
  }

  /**
   * The overriding values come after `bind`, as they must replace the bound ones: a read claim
   * shows the stored exempt amount, an editable one the computed amount, and the payment shows its
   * id. Only a returned claim that is sent again lets the user change the exempt amount, and there
   * the choice of tax is locked.
   */
  private amounts() {
    const { form, payments } = this
    return html`
      ${radios({
        label: t('Amount'),
        isInline: true,
        isDisabled: this.isReadOnly || this.claimEdit,
        choices: [
          { value: false, label: t('Non-taxable') },
          { value: true, label: t('Taxable') },
        ],
        ...form.bind('isTaxable'),
      })}
      <div class="row">
        <div class="col-6">${this.entry('claimed', t('Claim amount'), { ...forAmounts, isRequired: true })}</div>
        <div class="col-6">
          ${field({
            label: t('Exempt amount'),
            ...forAmounts,
            ...form.bind('exempt'),
            value: this.isReadOnly ? this.storedExempt : exemptAmountOf(form.values),
            isDisabled: !this.claimEdit,
          })}
        </div>
      </div>
      ${
        payments.value?.length
          ? select({
              label: t('Payment mode'),
              empty: t('Select'),
              choices: payments.value,
              isDisabled: this.isReadOnly,
              ...form.bind('payment'),
              value: this.payment,
            })
          : failedLine(payments, t(noPaymentModes))
      }`
  }
}
