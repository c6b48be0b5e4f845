/*
 * Lets a resignation be filed, read and decided on, most of it through the form page that it
 * extends. What it adds is the review: a notice when the employee wants the resignation back, the
 * remarks below the form, and the steps of a decision. Those run from the form's own check through
 * the user's consent to the server's check, and each can stop the decision before it is sent.
 */
import { getEmployeeCode } from '#base/identity'
import { textMessages } from '#base/texts'
import { html, nothing, t } from '#frame/view'
import { checkIsInitiateFlow } from './flow'
import type { SeparationForm } from './form/form'
import { FormPage, type SeparationDecision } from './form/formPage'
import { validateSubmitDetails } from './form/serverChecks'
import { approvalPanel } from './parts'
import { remarksPanel } from './remarks'
import type { SeparationDetails } from './separation.server'

const { eInitiateMenuIcon, eSepResignAccept, eSepResignReject } = textMessages.messages

const takenBack = 'The employee has asked to take this resignation back. That is not decided yet.'

/**
 * The status is compared as exact text, and both the notice in a review and the question before an
 * acceptance depend on it.
 */
const isBeingTakenBack = ({ fieldData }: SeparationDetails) => fieldData.status === 'Revoke pending'

/** What whoever accepts may have overlooked. */
const consequences = ({
  details,
  notice: { recovered },
  waivedDays,
  endInWords,
  boxesInWords,
}: SeparationForm) => [
  ...(isBeingTakenBack(details) ? [takenBack] : endInWords),
  ...boxesInWords,
  ...(recovered ? [t('Notice days to be recovered from pay: {count}.', { count: recovered })] : []),
  ...(waivedDays ? [t('Notice days that are waived: {count}.', { count: waivedDays })] : []),
]

/** The resignation: to file for oneself or another, to read once it is filed, and to decide on in a review. */
export default class ResignationFormLayout extends FormPage {
  protected readonly viewLabel = 'e-Sep-resign'
  protected override readonly tab = 'eResignationForm'
  /**
   * This is worked out once, when the page is created, and relies on the base class having set the
   * flow by then.
   */
  readonly headerTitle = checkIsInitiateFlow(this.flow) ? t(eInitiateMenuIcon) : undefined

  /** Whoever files one reads who will decide. */
  protected override approvalPath(details: SeparationDetails) {
    return approvalPanel(details)
  }

  protected override statusQuestion(id: string | number) {
    return { NotificationId: id, ResignedEmployeeCode: this.employeeCode, ManagerCode: getEmployeeCode() }
  }

  protected override async decide(form: SeparationForm, decision: SeparationDecision) {
    const isRejection = decision === 2
    // Set on each decision and before the check, so that an acceptance after an abandoned
    // rejection puts it back to false.
    form.isRejection = isRejection
    if (isRejection && !form.entries.check()) return
    // An acceptance names its consequences before the question itself. With 10 days to recover and
    // 0 waived, the line on recovery appears and the one on waived days does not. A rejection asks
    // its question alone.
    const question = isRejection ? [eSepResignReject] : [...consequences(form), eSepResignAccept]
    if (!(await this.agrees(...question))) return
    // The server's check runs only after the user has agreed, and a false answer from it ends the
    // decision unsent.
    if (await validateSubmitDetails(form)) await this.sendDecision(form, decision)
  }

  protected override content(details: SeparationDetails) {
    if (!this.isReview) return super.content(details)
    return html`${isBeingTakenBack(details) ? html`<p class="box">${t(takenBack)}</p>` : nothing}
    ${super.content(details)} ${remarksPanel(this, details)}`
  }
}
