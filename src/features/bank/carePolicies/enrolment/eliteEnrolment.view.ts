import { textMessages } from '#base/texts'
import { html, nothing, state, t, View } from '#frame/view'
import { sendAll } from '#ui/sending'
import { allowing } from '#ui/typing'
import type { ChosenPolicy } from '../policyPage'
import { dependantRows, policyNomineeFields, termFields } from './coverFields'
import { nomineeConsent } from './declarations'
import { Enrolment, goBack, tellSuccess } from './enrolment'
import type { PolicyMember } from './enrolment.server'
import { memberDetails } from './personalDetails'
import { fieldGroup, policyHeading } from './pieces'

const letters = allowing(/[a-z\s]/i)

/** Characters of the declaration that show before "Show more". */
const previewLength = 300

/** The elite policy's enrolment: one page and one request, without a plan or a password. */
export default class EliteEnrolment extends View<ChosenPolicy> {
  @state() private isDeclarationWhole = false

  /** Its first save adds a draft to what the view is given. */
  override recordName() {
    return `policy ${this.options.policyId}`
  }

  private enrolment = new Enrolment(this, () => ({ hasVendor: true, hasCategory: false }))

  private enrol = async () => {
    const { cover, address } = this.enrolment
    // Both show their faults; the one that is checked last leads to its first.
    if (![cover.check(), address.check()].every(Boolean)) return
    await tellSuccess(await sendAll(this, () => this.enrolment.send()))
    goBack(this)
  }

  private showMoreDeclaration = () => {
    this.isDeclarationWhole = !this.isDeclarationWhole
  }

  private consent({ empDetail }: PolicyMember) {
    const { nomineeName, nomineeRelationship } = this.enrolment.cover.values
    if (!nomineeName.trim() || !nomineeRelationship.trim()) return nothing
    return html`<p class="mb-0">${nomineeConsent(empDetail.nameWithoutSalutation, nomineeName, nomineeRelationship)}</p>`
  }

  private declaration() {
    const whole = t(textMessages.messageSubject.policyDeclaration)
    const isWhole = this.isDeclarationWhole
    return html`<div>
      <p class="mb-0">${isWhole ? whole : whole.slice(0, previewLength)}</p>
      <button class="btn btn-link px-0" aria-expanded=${isWhole} @click=${this.showMoreDeclaration}>
        ${t(isWhole ? '... Show less' : '... Show more')}
      </button>
    </div>`
  }

  override render() {
    const { enrolment } = this
    return html`
      <main class="app-main">
        ${policyHeading(this.options.policycode)}
        ${enrolment.whenReady(
          member => html`${memberDetails(enrolment, member)}
          ${enrolment.whenListed(
            () => html`${termFields(enrolment)} ${dependantRows(enrolment)}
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
