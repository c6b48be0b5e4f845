/*
 * Fills in a medical claim in two steps: the treatment first, then vouchers, advance and terms,
 * ending in a draft or a submission. One form holds the values of both steps, and the lists for
 * the sub-type are worked out from those values. Vouchers depend on the circle and days entered,
 * so the first step compares these with the remembered scope before it lets the user go on.
 * Exceptions and a used-up eligibility can replace both steps with a message. Vouchers are written
 * straight into the claim that the page shares, so changes to them ask for an update themselves.
 */
import { today } from '#base/days'
import { askBeforeLoss } from '#frame/entered'
import { returnTo } from '#frame/pages'
import { showPopup, tell } from '#frame/popups'
import { html, nothing, type TemplateResult, t, View } from '#frame/view'
import type { Id } from '#server/read'
import { facts } from '#ui/facts'
import { field } from '#ui/field'
import { Form, submitting } from '#ui/form'
import { section } from '#ui/section'
import { Fetched } from '#ui/states'
import { staying } from '#ui/staying'
import { Steps } from '#ui/steps'
import type { ClaimInHand } from '../../core/claimInHand'
import { isShown } from '../../core/fields'
import { claimMoney, decimals } from '../../core/money'
import type { ClaimSave } from '../../core/save.server'
import { mayDeleteVoucher } from '../../core/voucherCard'
import type { Voucher } from '../../core/vouchers'
import { sendClaim } from '../../form/sendClaim'
import { takeBack } from '../../form/takeBack'
import { approvalHierarchy } from '../approvalHierarchy'
import { getClaimsApproverList } from '../approvers.server'
import { Disclaimers } from '../disclaimers'
import { type Limit, limitOf } from '../limit'
import type { BankSubType, ClaimSetUp } from '../setUp.server'
import { Exceptions } from './exceptions'
import type { Expense } from './masters.server'
import { SubTypeLists } from './subTypeLists'
import {
  daysOfStay,
  isOtherScope,
  noTreatment,
  scopeOf,
  type Treatment,
  treatmentBody,
  treatmentFaults,
} from './treatment'
import { treatmentFields } from './treatmentFields'
import { medicalAmount } from './typing'
import { voucherList } from './voucherList'
import { expenseOf, leftToClaim, mayDiscardVouchers, medicalDataSet, voucherFields } from './vouchers'

interface Options {
  claim: ClaimInHand
  setUp: ClaimSetUp
  subType: BankSubType
  /** That of a stored claim. */
  treatment?: Treatment
  /** What was entered for another sub-type. */
  entered?: Treatment
  /** Given what reads the treatment as it stands, for the sub-type that the user may change to. */
  onOpen: (read: () => Treatment) => void
  /** Stands above the first step, and stays while the claim is blocked. */
  head: TemplateResult
  /** The servers keep the claim as a draft, under this id. */
  onDraft: (id: Id) => void
}

const usedUp = 'You have already claimed full Amount.'

/** From the fourth on they are for an apron. */
const medicalDisclaimers = (notes: string[]) => ({
  general: notes.slice(0, 3),
  question: notes.length > 3 ? 'Is an apron part of this claim?' : undefined,
  further: notes.slice(3),
})

/** A medical claim of one sub-type, in two steps: a page's whole content. Another sub-type gets another view. */
export default class MedicalClaimView extends View<Options> {
  private steps = new Steps(this, ['Personal and medical details', 'Claim details'])
  private exceptions = new Exceptions(this, () => this.options.claim)
  private disclaimers = new Disclaimers(this, () => this.options.setUp.disclaimers, medicalDisclaimers)

  /**
   * The form and the lists refer to each other. Both do so inside callbacks, since `lists` is not
   * yet assigned when this field is set up.
   */
  private form: Form<Treatment> = new Form(this, noTreatment, values => {
    const { rules, hasHospital, bounds, unlisted } = this.lists
    return treatmentFaults(values, { hasCircles: rules.hasCircles, hasHospital, bounds, unlisted })
  })

  /**
   * The callback reads the options and the form's values at each call, so it sees a claim that was
   * replaced after a draft as well as the latest entries.
   */
  private lists: SubTypeLists = new SubTypeLists(this, () => {
    const { claim, subType } = this.options
    const question = { ClaimTypeID: claim.typeId, ClaimSubTypeID: subType.claimSubTypeId }
    return { claim, question, treatment: this.form.values }
  })

  private approvers = new Fetched(this, () =>
    getClaimsApproverList({ list: this.options.setUp.approverList, claimTypeId: this.options.claim.typeId }),
  )

  /** The circle and the days for which the vouchers were entered. */
  @staying private scope = scopeOf(noTreatment)
  /**
   * The state at the last update, which lets the alert come once when the eligibility becomes used
   * up and not again on each later update.
   */
  private wasUsedUp = false

  /**
   * The order matters: the stored treatment goes in first, what was entered for another sub-type
   * over it, and an illness fixed by the sub-type wins over both. The base class connects last,
   * when the form is already filled.
   */
  override connectedCallback() {
    const { illness } = this.lists.rules
    const { treatment, entered, onOpen } = this.options
    const fixed = illness && { NatureOfIllness: illness }
    this.form.reset({ ...treatment, ...fixed })
    if (entered) this.form.set({ ...entered, ...fixed })
    // An illness that the sub-type names, and its circle, are its own.
    onOpen(() => ({ ...this.form.values, ...(fixed && { NatureOfIllness: '', AwardStaffId: '' }) }))
    // Vouchers that the claim already has are taken to belong to the values just filled in, so
    // this is what the first Next compares with.
    this.scope = scopeOf(this.form.values)
    super.connectedCallback()
  }

  override init() {
    takeBack(this.back, this.signal)
    askBeforeLoss(this, this)
    return this.exceptions.check()
  }

  get isUnsent() {
    return this.options.claim.isUnsent
  }

  letGo() {
    this.options.claim.letGo()
  }

  /**
   * Runs after each update. If the eligibility stops being used up and later is again, the user is
   * told a second time.
   */
  override updated() {
    const { isUsedUp } = this.lists
    if (isUsedUp && !this.wasUsedUp) {
      this.form.letGo()
      tell(usedUp, 'Alert')
    }
    this.wasUsedUp = isUsedUp
  }

  /** Why the claim can't be filled in: that stands in place of its steps. */
  private get bar() {
    // An exception that hides the form goes before the used-up message. Whoever sets `hidesForm`
    // must have set `latest` too, as its message is read without a check.
    const { hidesForm, latest } = this.exceptions
    if (hidesForm) return latest!.message
    return this.lists.isUsedUp ? usedUp : undefined
  }

  /**
   * While a message stands in place of the steps there is no step to go back to, so the page is
   * left at once; otherwise only when the steps can't go back.
   */
  private back = () => {
    if (this.bar || !this.steps.back()) history.back()
  }

  private onNext = async () => {
    if (!this.form.check()) return
    const { claim } = this.options
    const scope = scopeOf(this.form.values)
    // Say the vouchers were entered for circle A and the user now picks B. On refusal the form
    // gets A back and stays on this step; on consent the vouchers go, B becomes the scope and the
    // second step opens. Without vouchers nothing is asked.
    if (claim.vouchers.length && isOtherScope(scope, this.scope)) {
      // Only values that the old scope really had are put back; its empty ones leave the form's
      // fields as they are.
      const known = Object.entries(this.scope).filter(([, value]) => value)
      if (!(await mayDiscardVouchers())) return this.form.set(Object.fromEntries(known))
      claim.vouchers = []
    }
    this.scope = scope
    this.steps.next()
  }

  /** What a further voucher takes over from the one before. */
  private preset(): Voucher | undefined {
    // A first voucher gets no preset, not even today's date. Where both rules apply, today's date
    // is spread last and so replaces the repeated one, while the expense is still repeated.
    const last = this.options.claim.vouchers.at(-1)
    const { isBillDateApplicable, isCurrentMonthApplicable } = this.options.setUp.subModuleData
    if (!last) return
    return {
      ...(this.lists.rules.repeatsBill && { ClaimDate: last.ClaimDate, expensesId: last.expensesId }),
      ...(isBillDateApplicable && isCurrentMonthApplicable && { ClaimDate: today() }),
    }
  }

  /** The year's eligibility, and what is left of it. Someone on sabbatical has another one. */
  private get balance() {
    // A combined eligibility replaces both figures: with an amount of 5000 and 1200 left, a
    // combined 3000 gives 3000 for each. A combined zero counts as well, since only null or
    // undefined falls back.
    const { amount, finalAmount } = this.options.subType
    const { combinedEligibility: combined } = this.exceptions
    return { total: combined ?? amount, left: combined ?? finalAmount }
  }

  private limitFor(expenses: Expense[], stored?: Voucher): Limit {
    // The voucher being edited is left out, or its own old amount would count against its new one.
    // It is found by identity, so it must be the very object in the claim's list.
    const others = this.options.claim.vouchers.filter(voucher => voucher !== stored)
    return voucher => {
      // Read at each call and not once beforehand, as the exceptions may change the eligibility
      // while the entry is open.
      const { total, left } = this.balance
      // A total of zero or none means that the year sets no limit, whatever is left. With a total
      // of 5000, 1200 left and a circle that pays 800, both 1200 and 800 are passed on.
      const ofAll = [total?.gt(0) ? left : undefined, this.lists.circle?.MaxAmount]
      return limitOf(leftToClaim({ ofAll, expense: expenseOf(voucher, expenses), others }), stored)
    }
  }

  private async enterVoucher(expenses: Expense[], stored?: Voucher) {
    const { claim, subType, setUp } = this.options
    const { exceptions, lists } = this
    // Taken before the popup opens, because the popup gets the same `exceptions` object and may
    // change it; a cancelled entry puts these two back.
    const { latest, combinedEligibility } = exceptions
    const entry = {
      claim,
      subTypeId: subType.claimSubTypeId,
      fields: voucherFields(lists.fields.value ?? []),
      expenses,
      companyGstins: setUp.companyGstins,
      bounds: lists.bounds,
      exceptions,
      limit: this.limitFor(expenses, stored),
      stored,
      preset: stored ? undefined : this.preset(),
    }
    // Resolves to nothing when the entry is given up. A voucher takes the place of the stored one,
    // or goes to the end of the list if there was none.
    const voucher = await showPopup('medicalVoucher', entry, this.signal)
    // What stood against a date ends with the entry that had it.
    if (!voucher) Object.assign(exceptions, { latest, combinedEligibility })
    else
      claim.vouchers = stored
        ? claim.vouchers.map(one => (one === stored ? voucher : one))
        : [...claim.vouchers, voucher]
    this.requestUpdate()
  }

  private deleteVoucher = async (voucher: Voucher) => {
    const { claim } = this.options
    // Compared by identity, so another voucher with the same contents stays.
    if (await mayDeleteVoucher()) claim.vouchers = claim.vouchers.filter(other => other !== voucher)
    this.requestUpdate()
  }

  /**
   * Saves with '0' for a draft and '1' for a submission. The need for at least one voucher holds
   * for both, unless the set-up allows none.
   */
  private async submitVouchers(IsSubmit: ClaimSave['IsSubmit']) {
    const { claim, subType, setUp, onDraft } = this.options
    const { values } = this.form
    if (!claim.vouchers.length && setUp.subModuleData.allowedVoucher !== '1')
      return tell('Please Add atleast 1 Voucher.', 'Alert')
    // Later spreads win, so the days of stay replace the form's own values of the same names, and
    // only where the sub-type has a hospital. The total is sent as text with the currency's
    // decimals.
    const save = {
      ...claim.named(subType.claimSubTypeId),
      ...treatmentBody({ ...values, ...(this.lists.hasHospital && daysOfStay(values)) }, this.lists.patient),
      XMLVariable1: medicalDataSet(claim.vouchers, this.lists.expenses.value),
      IsSubmit,
      TotalAppliedAmount: claim.total.toFixed(decimals()),
      PaymentTypeID: claim.paymentTypeId,
    }
    const { isFuelConversion } = subType
    const { isSaved, message } = await sendClaim(this, claim, save, { isFuelConversion })
    // An aborted signal means that the view has ended: it must then neither navigate nor touch the
    // form, even though the save went through.
    if (!isSaved || this.signal.aborted) return
    if (IsSubmit === '1') return returnTo('claims')
    // The saved values become the form's new starting point.
    this.form.reset(this.form.values)
    // A first save tells the id only within its message, after the colon: 'Saved: 4711' gives
    // '4711'. A claim that has an id keeps it. The page answers with a new claim, so the next save
    // is of the same draft.
    onDraft(claim.id || (message.split(':')[1] ?? '').trim())
  }

  private eligibility() {
    const { total, left } = this.balance
    const { rules, circle } = this.lists
    // The advance is listed from 1 upwards; 0.5 or none leaves the row out.
    const { advanceAmount } = this.options.subType
    const figures = {
      'Total Eligibility': claimMoney(total),
      'Remaining Balance': claimMoney(left),
      ...(rules.hasCircles && { 'The most that this circle pays': claimMoney(circle?.MaxAmount) }),
      ...(advanceAmount?.gte(1) && { Advance: claimMoney(advanceAmount) }),
    }
    return html`<section class="card card-body">${facts(figures, { missing: '–' })}</section>`
  }

  /**
   * The button stands outside the form element and submits it through the id `treatment`, so the
   * two must stay the same. It waits until the fields are loaded.
   */
  private firstStep() {
    const { claim, head } = this.options
    return html`
      <main class="app-main form">
        ${head} ${this.eligibility()} ${this.steps.show()}
        <form class="form claim-fields" id="treatment" novalidate @submit=${submitting(this.onNext)}>
          ${treatmentFields(this.form, this.lists, claim.type?.claimCode)}
        </form>
      </main>
      <section class="app-actions d-flex gap-2">
        <button class="btn btn-primary flex-fill" form="treatment" ?disabled=${!this.lists.fields.value}>${t('Next')}</button>
      </section>`
  }

  private vouchers(expenses: Expense[]) {
    const { claim, treatment } = this.options
    return voucherList(claim, {
      ceiling: this.lists.circle?.MaxAmount,
      hasGstLabel: !!treatment && isShown(this.lists.fields.value ?? [], 'GSTINOfVendor'),
      // With a voucher the entry edits that one; without, it adds a new one.
      onEntry: voucher => this.enterVoucher(expenses, voucher),
      onDelete: this.deleteVoucher,
    })
  }

  /**
   * Shown on the second step but bound to the first step's form, so it is saved along with the
   * treatment.
   */
  private advance() {
    return field({
      label: t('Total Amount of Advance Taken'),
      inputMode: 'decimal',
      typing: medicalAmount,
      note: t('What the bank has already paid you for this treatment. It is taken off.'),
      ...this.form.bind('TotalAdvanceAmount'),
    })
  }

  private terms() {
    // The exception's message takes the place of both notes and disclaimers. Submitting is then
    // barred as well, but a draft can still be saved.
    const { hidesDisclaimers, latest } = this.exceptions
    if (hidesDisclaimers) return html`<p class="box py-2">${t(latest!.message)}</p>`
    const { notes } = this.options.setUp.subModuleData
    return html`
      ${notes ? section({ title: t('Notes') }, html`<p class="card card-body small mb-0">${notes}</p>`) : nothing}
      ${this.disclaimers.show()}`
  }

  private secondStep() {
    const { fields, expenses } = this.lists
    // A stored voucher may know its expense by name alone.
    const maySave = !!expenses.value
    return html`
      <main class="app-main stack">
        ${this.steps.show()} ${this.eligibility()}
        ${fields.show(() => expenses.show(expenses => this.vouchers(expenses)))}
        ${this.advance()} ${approvalHierarchy(this.approvers.value)} ${this.terms()}
      </main>
      <section class="app-actions d-flex flex-wrap gap-2">
        <button class="btn btn-light px-3 flex-fill" @click=${this.steps.back}>${t('Back')}</button>
        <button class="btn btn-light px-3 flex-fill" ?disabled=${!maySave} @click=${() => this.submitVouchers('0')}>${t('Save as draft')}</button>
        ${this.disclaimers.button(t('Submit'), () => this.submitVouchers('1'), maySave && !this.exceptions.hidesDisclaimers)}
      </section>`
  }

  override render() {
    // Looked at before the steps, so it blocks either of them. The head stays, which leaves the
    // user free to pick another sub-type.
    const { bar } = this
    if (!bar) return this.steps.isLast ? this.secondStep() : this.firstStep()
    return html`<main class="app-main form">
      ${this.options.head}
      <p class="box py-2" role="status">${t(bar)}</p>
    </main>`
  }
}
