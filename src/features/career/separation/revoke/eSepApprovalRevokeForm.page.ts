/*
 * Shows a request to take a resignation back to the person who decides on it, and sends the
 * decision. The base class supplies the loaded details and the form itself; this class puts the
 * employee's facts above that form and, while the request is open, the decision fields below it.
 * The uploaded file and the remark are kept apart, and deciding brings them together once both
 * have been checked.
 */
import { elcRemarkValidations } from '#base/checks'
import { textMessages } from '#base/texts'
import { html, nothing, state, t } from '#frame/view'
import { facts } from '#ui/facts'
import { field } from '#ui/field'
import { Form } from '#ui/form'
import { section } from '#ui/section'
import { tabs } from '#ui/tabs'
import { cardOf } from '../flow'
import { attachmentField, separationFile } from '../form/attachment'
import type { SeparationForm } from '../form/form'
import { FormPage, type SeparationDecision } from '../form/formPage'
import { employeeFacts } from '../parts'
import type { SeparationDetails } from '../separation.server'

const { messages, messageTitle } = textMessages

const asRead = { missing: '--', isInPairs: true }

const attributeFacts = ({ attributes }: SeparationDetails) =>
  attributes.length
    ? facts(
        attributes.map(({ attributeType, attributeTypeUnit }) => [attributeType, attributeTypeUnit]),
        asRead,
      )
    : html`<p class="mb-0">${t('No Data availabe to display')}</p>`

/** An employee's request to take a resignation back, for whoever decides on it. */
export default class ApprovalRevokeForm extends FormPage {
  protected readonly viewLabel = 'e-Sep-ApprovalView'
  protected override readonly hasApprovalPanel = false

  @state() private info: 'myInfo' | 'attributes' = 'myInfo'

  private attachment = separationFile(this, this.employeeCode, { isManagerRevokeApproval: true })
  /**
   * The form holds the remark alone, but its check also covers the file, so one call marks both
   * fields. A remark of blanks counts as missing, and "No. #1" is refused for its #.
   */
  private answer = new Form(
    this,
    { remark: '' },
    ({ remark }) => ({
      attachment: !this.attachment.list.length && 'File attachment is mandatory',
      remark: remark.trim()
        ? elcRemarkValidations(remark) &&
          'In remark special characters other than ,!=%*_+$?;/-. are not allowed.'
        : 'Remark is mandatory',
    }),
    { title: messageTitle.ohSnapTitle },
  )

  /**
   * A flow that comes from no card gives nothing to decide on, and the page then leads to the
   * approvals.
   */
  protected override get given() {
    return cardOf(this.flow) && this.flow
  }

  protected override get formName() {
    return 'RevokeApproval' as const
  }

  /**
   * The question comes before the checks, so a missing file or remark is marked after the person
   * has agreed. A refusal at either point sends nothing.
   */
  protected override async decide(form: SeparationForm, decision: SeparationDecision) {
    const question = decision === 1 ? messages.eSepRevokeAccept : messages.eSepRevokeReject
    if (!(await this.agrees(question)) || !this.answer.check()) return
    // The check has turned down an empty file list, so a first entry is expected here, and that
    // one is sent.
    const { name, address } = this.attachment.data[0]!
    await this.sendDecision(form, decision, {
      approvalRemarks: this.answer.values.remark.trim(),
      approvalAttachment: name,
      approvalAttachmentUrl: address,
    })
  }

  private employee(details: SeparationDetails) {
    return html`<div>
      ${tabs({
        label: t('About the employee'),
        value: this.info,
        choices: [
          { value: 'myInfo', label: t('My info') },
          { value: 'attributes', label: t('Attribute details') },
        ],
        onChange: info => {
          this.info = info
        },
      })}
      <div class="card card-body">
        ${this.info === 'myInfo' ? facts(employeeFacts(details), asRead) : attributeFacts(details)}
      </div>
    </div>`
  }

  private decision() {
    return section(
      { title: t('Your decision') },
      html`<div class="card card-body form">
        ${attachmentField(t('Attachment'), this.attachment, { isRequired: true, ...this.answer.mark('attachment') })}
        ${field({ label: t('Remark'), type: 'textarea', ...this.answer.bind('remark') })}
      </div>`,
    )
  }

  protected override content(details: SeparationDetails) {
    return html`${this.employee(details)} ${super.content(details)} ${this.isOpen ? this.decision() : nothing}`
  }
}
