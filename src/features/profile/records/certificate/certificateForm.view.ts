/*
 * Shows the request form for one type of certificate and sends it. Three parts hold the answers:
 * the profile form, the visits and the family members, of which the last two exist only for
 * certain types. On Save they are checked in turn, their values are gathered into one request, and
 * onSaved runs after the message. The basic details may come late and are handed on at the next
 * update.
 */
import { Strings, textMessages } from '#base/texts'
import { tell } from '#frame/popups'
import { richText } from '#frame/richText'
import { html, nothing, state, t, View } from '#frame/view'
import { tick } from '#ui/field'
import { submitting } from '#ui/form'
import { sendAll } from '#ui/sending'
import { staying } from '#ui/staying'
import type { ProfileRule } from '../../form/answers'
import { wholeOf } from '../../form/keyValue'
import type { MasterItem } from '../../form/masters'
import { ProfileForm } from '../../form/profileForm'
import { readValidation } from '../../form/validation'
import type { SectionOptions } from '../../sectionPage'
import { identityRule } from '../identity/numbers'
import { wording } from '../wording'
import { type Basics, type CertificateForm, savePassportCertificate } from './certificate.server'
import { Members } from './members'
import { Visits } from './visits'

interface Options extends SectionOptions {
  type: MasterItem
  configuration: CertificateForm
  /** None where they didn't come. */
  basics?: Basics
}

const privateVisit = 'PrivateVisitAbroad'

/** The certificates that may name family members. */
const membersFor = ['IdentityCertificate', privateVisit]

const addressWithPinCodeFields = ['employeeofficeaddress', 'approverofficeaddress']

/** A PIN code alone is no address. One that is too short is told as that. */
const addressRule: ProfileRule = answers =>
  Object.fromEntries(
    addressWithPinCodeFields.map(code => {
      const value = answers.value(code).trim()
      const { minLength = 0 } = readValidation(answers.field(code)?.fieldValidation ?? '')
      // With a minimum length of 5, 411045 A has 8 characters but one letter, so it is refused.
      // 41A is shorter than 5 and is left to the length check; an empty address gets no fault
      // here.
      const lacksLetters = !!value && value.length >= minLength && value.replace(/[^a-z]/gi, '').length < 3
      return [code, { fault: lacksLetters && 'Address must contain at least 3 alphabets.' }]
    }),
  )

/** The request for one type of certificate. */
export default class CertificateFormView extends View<Options> {
  /** Undefined until the box is touched. */
  @staying @state() private isDeclared?: boolean
  private visits?: Visits
  private members?: Members

  /**
   * The options are read inside the function, so basic details that arrive later can still reach
   * the form.
   */
  private form = new ProfileForm(
    this,
    () => ({
      fields: this.options.configuration.fields,
      record: this.options.basics?.basicDetails,
      rules: [identityRule, addressRule],
      wording,
      namesEmployee: true,
      documentTypes: ['JPG', 'JPEG', 'PNG', 'DOC', 'PDF'],
    }),
    { isEager: true },
  )

  /**
   * Runs before each render. The parts are made once and kept, since they hold what was entered,
   * while setEarlier passes on visits that came late, or undefined as long as there are none.
   */
  protected override willUpdate() {
    const { basics, type } = this.options
    if (type.code === privateVisit) {
      this.visits ??= new Visits(this)
      this.visits.setEarlier(basics?.lastAbroadVisits)
    }
    if (membersFor.includes(type.code ?? '')) this.members ??= new Members(this, type.code!)
  }

  private get declaration() {
    return this.options.configuration.disclaimer?.declaration
  }

  /**
   * Without an approval nothing can be sent. A tick is needed only where the configuration has a
   * declaration.
   */
  private get maySave() {
    return !!this.options.approval && (!this.declaration || !!this.isDeclared)
  }

  private save = async () => {
    const { form, visits, members, options } = this
    // The checks stop at the first part that fails, so later parts are not checked in that round.
    // A part this type doesn't have counts as passed.
    if (!this.maySave || ![form, visits, members].every(part => part?.check() ?? true)) return
    const message = await sendAll(this, () =>
      savePassportCertificate(options, {
        type: options.type,
        values: wholeOf(form.answers),
        visits: visits?.filled ?? [],
        memberIds: members?.ids ?? [],
      }),
    )
    await tell(message || 'Saved Successfully', textMessages.messageTitle.success)
    options.onSaved?.()
  }

  override render() {
    const { type, configuration } = this.options
    return html`<form class="stack" aria-label=${t(type.description)} novalidate @submit=${submitting(this.save)}>
      ${configuration.fields.length ? html`<div class="card card-body form">${this.form.show()}</div>` : nothing}
      ${this.visits?.show()} ${this.members?.show()} ${this.declarationCard()}
      <button class="btn btn-primary" ?disabled=${!this.maySave}>${t('Save')}</button>
    </form>`
  }

  /**
   * Only an explicit false shows the fault: an untouched box is undefined and stays quiet.
   */
  private declarationCard() {
    if (!this.declaration) return nothing
    return html`<div class="card card-body form">
      <h2>${t('Declaration:')}</h2>
      ${tick({
        id: 'certificateDeclaration',
        label: html`<span>${richText(this.declaration)}</span>`,
        isOn: !!this.isDeclared,
        error: this.isDeclared === false ? t(Strings.concentBoxAlertMsg) : undefined,
        onChange: isOn => {
          this.isDeclared = isOn
        },
      })}
    </div>`
  }
}
