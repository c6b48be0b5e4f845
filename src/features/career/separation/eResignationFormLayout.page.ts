import { getEmployeeCode } from '#base/identity'
import { textMessages } from '#base/texts'
import { html, nothing } from '#frame/view'
import type { SeparationForm } from './form/form'
import { FormPage, type SeparationDecision } from './form/formPage'
import { validateSubmitDetails } from './form/serverChecks'
import { remarksPanel } from './parts'
import type { SeparationDetails } from './separation.server'

const { eSepResignAccept, eSepResignReject } = textMessages.messages

/** The resignation: to file for oneself or another, to read once it is filed, and to decide on in a review. */
export default class ResignationFormLayout extends FormPage {
  protected readonly viewLabel = 'e-Sep-resign'
  protected override readonly tab = 'eResignationForm'

  protected override statusQuestion(id: string | number) {
    return { NotificationId: id, ResignedEmployeeCode: this.employeeCode, ManagerCode: getEmployeeCode() }
  }

  protected override async decide(form: SeparationForm, decision: SeparationDecision) {
    const isRejection = decision === 2
    form.isRejection = isRejection
    if (isRejection && !form.entries.check()) return
    if (!(await this.agrees(isRejection ? eSepResignReject : eSepResignAccept))) return
    if (await validateSubmitDetails(form)) await this.sendDecision(form, decision)
  }

  protected override content(details: SeparationDetails) {
    return html`${super.content(details)} ${this.isReview ? remarksPanel(details) : nothing}`
  }
}
