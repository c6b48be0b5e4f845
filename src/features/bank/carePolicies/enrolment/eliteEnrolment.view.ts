/*
 * Shows the elite enrolment on a single page and sends it after one question. `Enrolment` holds
 * the member, the draft, the lists and both forms, while the plans are asked for by the year that
 * is chosen in the cover. A tap on Enrol checks both forms, waits for the plans, asks with the
 * price, sends, tells the result and goes back, in that order. The page and the question take
 * their price from the same plans.
 */
import { textMessages } from '#base/texts'
import { confirm, tell } from '#frame/popups'
import { html, nothing, state, t, View } from '#frame/view'
import { failureText } from '#server/servers'
import { facts } from '#ui/facts'
import { Following } from '#ui/following'
import { getAmountInrFraction, money } from '#ui/money'
import { sendAll } from '#ui/sending'
import { beside } from '#ui/states'
import { allowing } from '#ui/typing'
import { policyTitle } from '../policyCodes'
import type { ChosenPolicy } from '../policyPage'
import type { PolicyPlan } from '../transactions/transactions.server'
import { chosenIn } from './cover'
import { dependantRows, policyNomineeFields, termFields } from './coverFields'
import { nomineeConsent } from './declarations'
import { Enrolment, goBack, tellSuccess } from './enrolment'
import { getPlansForPolicy, type PolicyMember } from './enrolment.server'
import { memberDetails } from './personalDetails'
import { fieldGroup, policyHeading } from './pieces'

/**
 * Matches Latin letters in either case and white space; digits, dots and accented letters don't
 * match.
 */
const letters = allowing(/[a-z\s]/i)

/** Characters of the declaration that show before "Show more". In some languages it is longer. */
const previewLength = 300

/**
 * The keys are the English labels: `isSure` passes them through `t` and adds the account number to
 * them.
 */
const planFacts = ({ planName, sumInsured, payablePremium }: PolicyPlan) => ({
  Plan: planName,
  'Sum insured': money(sumInsured),
  Premium: getAmountInrFraction(payablePremium),
})

/** The elite policy's enrolment: one page and one request, without a choice of plans or a password. */
export default class EliteEnrolment extends View<ChosenPolicy> {
  @state() private isDeclarationWhole = false

  /** Its first save adds a draft to what the view is given. */
  override recordName() {
    // Made from the policy alone, so a transaction id that comes with the first save leaves the
    // name as it was.
    return `policy ${this.options.policyId}`
  }

  /**
   * Without `hasCategory` the categories become an empty list and no request goes out for them.
   */
  private enrolment = new Enrolment(this, () => ({ hasVendor: true, hasCategory: false }))

  /**
   * The year's id is the key: as long as no year is chosen there is none, and another year asks
   * for its own plans.
   */
  private plans = new Following(
    this,
    () => chosenIn(this.enrolment.cover.values, this.enrolment.offers).year?.calenderId,
    year => getPlansForPolicy(this.options.policyId, year),
  )

  /** What it costs, who pays, and what is declared below the edge of the screen: nothing can be changed afterwards. */
  private async isSure() {
    // A tap may come before the plans do, so this waits for them. Where they fail, the reason is
    // told and `undefined` comes back, which `enrol` takes as a no.
    const plans = await this.plans.answer()
    if (!plans) return void tell(failureText(this.plans.error))
    const { accountNumber } = this.enrolment.member.value ?? {}
    // One plan gives three pairs, and the account number a fourth. Pairs with an empty value are
    // dropped below, so a missing account leaves no bare label.
    const named = [...plans.map(planFacts), { 'Account number': accountNumber }].flatMap(Object.entries)
    const message = [
      ...named.filter(([, value]) => value).map(([label, value]) => `${t(label)}: ${value}`),
      '',
      t(textMessages.messageSubject.policyDeclaration),
      '',
      t('Once submitted, changes cannot be made.'),
    ]
    const title = t('Enrol in {policy}?', { policy: policyTitle(this.options.policycode) })
    return confirm({ title, message: message.join('\n'), btnText: t('Enrol') })
  }

  private enrol = async () => {
    const { cover, address } = this.enrolment
    // Both show their faults; the one that is checked last leads to its first.
    if (![cover.check(), address.check()].every(Boolean) || !(await this.isSure())) return
    // The success message is awaited before going back, and `goBack` does nothing if the user has
    // left this view meanwhile.
    await tellSuccess(await sendAll(this, () => this.enrolment.send()))
    goBack(this)
  }

  private showMoreDeclaration = () => {
    this.isDeclarationWhole = !this.isDeclarationWhole
  }

  private consent({ empDetail }: PolicyMember) {
    // Blanks count as empty here, but the consent shows both values as they were typed.
    const { nomineeName, nomineeRelationship } = this.enrolment.cover.values
    if (!nomineeName.trim() || !nomineeRelationship.trim()) return nothing
    return html`<p class="mb-0">${nomineeConsent(empDetail.nameWithoutSalutation, nomineeName, nomineeRelationship)}</p>`
  }

  private price() {
    // One group for each plan; an empty list shows no group.
    return beside(
      this.plans,
      plans => html`${plans.map(plan => fieldGroup('Price', facts(planFacts(plan))))}`,
      t('The price did not load'),
    )
  }

  private declaration() {
    // The length is that of the translated text: 300 characters still show whole and without a
    // button, 301 are cut to 300 and get one.
    const whole = t(textMessages.messageSubject.policyDeclaration)
    const isWhole = this.isDeclarationWhole
    if (whole.length <= previewLength) return html`<p class="mb-0">${whole}</p>`
    return html`<div>
      <p class="mb-0">${isWhole ? whole : whole.slice(0, previewLength)}</p>
      <button class="btn btn-link px-0" aria-expanded=${isWhole} @click=${this.showMoreDeclaration}>
        ${t(isWhole ? '... Show less' : '... Show more')}
      </button>
    </div>`
  }

  /**
   * The lists wait inside the member's part, so the personal details show while a list is late.
   * The button needs the member and the draft but not the lists, which is why a tap can come
   * before the plans.
   */
  override render() {
    const { enrolment } = this
    return html`
      <main class="app-main">
        ${policyHeading(this.options.policycode)}
        ${enrolment.whenReady(
          member => html`${memberDetails(enrolment, member)}
          ${enrolment.whenListed(
            () => html`${termFields(enrolment)} ${this.price()} ${dependantRows(enrolment)}
            ${fieldGroup('Nominee', html`${policyNomineeFields(enrolment, letters)}${this.consent(member)}`)}
            ${fieldGroup('Declaration', this.declaration())}`,
          )}`,
        )}
      </main>
      ${
        enrolment.isReady
          ? html`<section class="app-actions">
              <button class="btn btn-primary w-100" @click=${this.enrol}>${t('Enrol')}</button>
            </section>`
          : nothing
      }`
  }
}
