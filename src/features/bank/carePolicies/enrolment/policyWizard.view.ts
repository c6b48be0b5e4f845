/*
 * Leads the user through four steps and then a one-time password, all inside one form whose submit
 * runs `next`. That method picks the action by the current step: the first is checked, the second
 * saves a draft, the third records the plan on it, and the last confirms and asks for the
 * password. The later calls need the draft's transaction id, so the steps have to run in this
 * order. The plans, the full transaction and the contact are each loaded once their key function
 * gives a value.
 */
import { textMessages } from '#base/texts'
import { onBack } from '#frame/back'
import { confirm } from '#frame/popups'
import { html, nothing, state, t, View } from '#frame/view'
import { Declarations } from '#ui/declarations'
import { faultText } from '#ui/field'
import { Following } from '#ui/following'
import { Form, submitting } from '#ui/form'
import { getAmountInrFraction, money } from '#ui/money'
import { OneTimePassword } from '#ui/oneTimePassword'
import { sendAll } from '#ui/sending'
import { Steps } from '#ui/steps'
import { tickRow } from '#ui/tickRow'
import { enrolled } from '../enrolled'
import type { ChosenPolicy } from '../policyPage'
import { transactionFacts } from '../transactions/transactionFacts'
import { getFullTransactionDetails, type PolicyPlan } from '../transactions/transactions.server'
import { dependantRows, employmentFields, policyNomineeFields, termFields } from './coverFields'
import { debitDeclaration } from './declarations'
import { type Asks, Enrolment, goBack, tellStep, tellSuccess } from './enrolment'
import {
  finalizeTransaction,
  getContactDetail,
  getPlansForPolicy,
  preFinalize,
  updateTransactionPlan,
} from './enrolment.server'
import { memberDetails } from './personalDetails'
import { fieldGroup, policyHeading } from './pieces'

/** What differs between the policies that are enrolled in step by step. */
interface Kind extends Asks {
  /** What is declared beside the debit. */
  declarations: string[]
  /** The plan's update names the year also where several are open. */
  alwaysNamesYear: boolean
}

/**
 * 'care' adds no declaration of its own, so its review asks for the debit's alone; 'assist' asks
 * for two.
 */
const kinds: Record<'assist' | 'care', Kind> = {
  assist: {
    hasVendor: true,
    hasCategory: true,
    declarations: [textMessages.messageSubject.policyDeclaration],
    alwaysNamesYear: true,
  },
  care: { hasVendor: false, hasCategory: false, declarations: [], alwaysNamesYear: false },
}

/**
 * These names are also the cases in `next` and `step`; `as const` keeps them as literal types, so
 * a renamed step has to be renamed there too.
 */
const careSteps = ['Your details', 'Family and nominee', 'Plan', 'Review'] as const

/** Enrols in four steps, and confirms with a one-time password. */
export default class PolicyWizard extends View<ChosenPolicy & { kind: keyof typeof kinds }> {
  @state() private isPasswordAsked = false

  private steps = new Steps(this, careSteps)
  private enrolment: Enrolment = new Enrolment(this, () => this.kind)
  /**
   * Keyed by the year of the saved draft, not by the one chosen in the form, so there is nothing
   * to load before the first save.
   */
  private plans = new Following(
    this,
    () => this.enrolment.saved?.calenderId,
    year => getPlansForPolicy(this.options.policyId, year),
  )
  /**
   * It has no values of its own: the fault is worked out from `plan`, and is false once a plan is
   * chosen.
   */
  private planCheck = new Form(this, {}, () => ({ plan: !this.plan && 'Please select a plan to proceed' }))
  /**
   * The key is false outside the review, so the details are read after `recordPlan` has finished
   * and include the plan it recorded.
   */
  private review = new Following(
    this,
    () => this.steps.current === 'Review' && this.enrolment.saved?.transactionId,
    getFullTransactionDetails,
  )
  /**
   * Asked for on the review already, ahead of the password panel that shows the number.
   */
  private contact = new Following(
    this,
    () => this.steps.current === 'Review' && this.options.policyId,
    getContactDetail,
  )
  /**
   * Worked out by a function, because the debit's text depends on the member and on the plan
   * chosen at that moment.
   */
  private declarations = new Declarations(this, () => [
    debitDeclaration(this.enrolment.member.value?.accountNumber, this.plan?.payablePremium),
    ...this.kind.declarations.map(text => t(text)),
  ])
  /**
   * Wrapped in a function, since `askForPassword` is a field set further down and is still
   * undefined when this line runs.
   */
  private otp = new OneTimePassword(this, () => this.askForPassword())

  override init() {
    onBack(this.backFromOTP, this.signal)
  }

  /** Its first save adds a draft to what the view is given. */
  override recordName() {
    return `policy ${this.options.policyId}`
  }

  private get kind() {
    return kinds[this.options.kind]
  }

  /** From the third step on there is one. */
  private get transactionId() {
    return this.enrolment.saved!.transactionId
  }

  /**
   * Looked up in the loaded list, so an id left from another year's plans counts as no choice
   * unless this list has it too.
   */
  private get plan() {
    return this.plans.value?.find(({ planId }) => planId === this.enrolment.planId)
  }

  /**
   * The debit declaration names the plan's premium, so ticks given for one plan must not stand for
   * another.
   */
  private choosePlan(planId: string | undefined) {
    this.enrolment.planId = planId
    this.declarations.clear()
  }

  private async enrol() {
    if (!this.enrolment.cover.check()) return
    // The step changes after the save and its message are done. A save that throws leaves the user
    // where he is, with his entries.
    await tellStep(await sendAll(this, () => this.enrolment.send()), 'Next, choose a plan.')
    this.steps.go('Plan')
  }

  private async recordPlan() {
    // The check fails without a plan already; the second test narrows the type for the lines
    // below.
    if (!this.planCheck.check() || !this.plan) return
    const { saved, offers } = this.enrolment
    // With 'care' and two open years this is false and the update sends null for the year; with
    // one open year, say 26, it sends 26. 'assist' sends the saved year in both cases.
    const namesYear = this.kind.alwaysNamesYear || offers.calendars?.length === 1
    const message = await updateTransactionPlan({
      planIds: this.plan.planId,
      calenderId: (namesYear && saved?.calenderId) || null,
      policyId: this.options.policyId,
      transactionId: this.transactionId,
    })
    await tellStep(message, 'Next, check everything and submit it.')
    this.steps.go('Review')
  }

  private async confirmation() {
    if (!this.declarations.check('Please check the declaration to proceed')) return
    // Whoever declines stays on the review, and nothing has been sent.
    const isSure = await confirm({
      title: t('Confirm'),
      message: t(
        'Are you sure you want to submit the data?  Please note: Once submitted, changes cannot be made.',
      ),
      btnText: t('Submit'),
    })
    if (isSure) await this.askForPassword()
  }

  private askForPassword = async () => {
    // The panel is shown after this call has succeeded, so a failure leaves the review, or the
    // panel when asking again, as it was.
    await tellStep(await preFinalize(this.transactionId), 'Enter it to finish your enrolment.')
    this.isPasswordAsked = true
    await this.otp.sent()
  }

  private async finalize() {
    const message = await finalizeTransaction(this.transactionId, this.otp.encrypted)
    // Told before the message is awaited, so the policy cards can reload without waiting for the
    // user to close it.
    enrolled.tell()
    await tellSuccess(message)
    goBack(this)
  }

  private next = async (): Promise<unknown> => {
    // Tested first, because the current step is still 'Review' while the password panel is up.
    if (this.isPasswordAsked) return this.finalize()
    switch (this.steps.current) {
      case 'Your details':
        return this.enrolment.address.check() && this.steps.next()
      case 'Family and nominee':
        return this.enrol()
      case 'Plan':
        return this.recordPlan()
      case 'Review':
        return this.confirmation()
    }
  }

  /**
   * True means that the step back was used up by closing the panel; false lets the caller go back
   * in its own way, as the Previous button does with `steps.back()`.
   */
  private backFromOTP = () => {
    if (!this.isPasswordAsked) return false
    this.isPasswordAsked = false
    this.steps.go('Review')
    return true
  }

  /**
   * Rows are compared by identity, which works because `plan` is found in the very list that is
   * drawn.
   */
  private planRow = (plan: PolicyPlan) =>
    tickRow({
      title: plan.planName || t('Plan'),
      details: [
        `${t('Sum insured')}: ${money(plan.sumInsured) || '-'}`,
        `${t('Premium')}: ${getAmountInrFraction(plan.payablePremium) || '-'}`,
      ],
      group: 'plan',
      isOn: plan === this.plan,
      onChange: isOn => this.choosePlan(isOn ? plan.planId : undefined),
    })

  private step() {
    const { enrolment } = this
    switch (this.steps.current) {
      case 'Your details':
        return enrolment.whenReady(member => memberDetails(enrolment, member))
      case 'Family and nominee':
        return enrolment.whenListed(
          () => html`${termFields(enrolment)} ${dependantRows(enrolment)}
          ${fieldGroup('Nominee', policyNomineeFields(enrolment))} ${employmentFields(enrolment)}`,
        )
      case 'Plan':
        return html`<div class="mt-3">
          ${this.plans.show(
            plans =>
              html`<div class="list-group" role="radiogroup" aria-label=${t('Plan')}>${plans.map(this.planRow)}</div>`,
            { empty: { title: t('There is no plan for this year') } },
          )}
          ${faultText(this.planCheck.error('plan'))}
        </div>`
      case 'Review':
        // The declaration is held back while the details load, so it cannot be ticked before they
        // have had a chance to show.
        return html`${this.review.show(transaction => transactionFacts(transaction, true))}
        ${this.review.isLoading ? nothing : fieldGroup('Declaration', this.declarations.show())}`
    }
  }

  private passwordPanel() {
    // The general wording stands in while the contact is loading, and where it has no number.
    const number = this.contact.value?.mobileNumber || t('your registered mobile number')
    return fieldGroup(
      'Confirm your enrolment',
      html`<p class="mb-0">${t('Enter the one-time password that was sent to')} <b>${number}</b>.</p>
        ${this.otp.show()}`,
    )
  }

  private actions() {
    const { steps, isPasswordAsked } = this
    const back = () => this.backFromOTP() || steps.back()
    // The main button stands outside the form and submits it through its `form` attribute, which
    // must equal the form's id.
    return html`<section class="app-actions d-flex flex-wrap gap-2">
      ${steps.index ? html`<button class="btn btn-light" @click=${back}>${t('Previous')}</button>` : nothing}
      <button class="btn btn-primary flex-fill" form="policyStep">
        ${t(isPasswordAsked ? 'Confirm' : steps.isLast ? 'Submit' : 'Next')}
      </button>
    </section>`
  }

  override render() {
    return html`
      <main class="app-main">
        ${policyHeading(this.options.policycode)}
        <form id="policyStep" novalidate @submit=${submitting(this.next)}>
          ${this.isPasswordAsked ? this.passwordPanel() : [this.steps.show(), this.step()]}
        </form>
      </main>
      ${this.enrolment.isReady ? this.actions() : nothing}`
  }
}
