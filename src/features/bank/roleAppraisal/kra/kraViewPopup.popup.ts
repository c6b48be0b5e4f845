import { loading } from '#frame/loader'
import { html, nothing, state, t, View } from '#frame/view'
import { askRemark } from '#ui/askRemark'
import { sheet } from '#ui/sheet'
import { beside, Fetched } from '#ui/states'
import { button, buttonRow, isConfirmed } from '../../staffButtons'
import { answerBox } from '../parts'
import type { RoleHolder } from '../roleList'
import { showEmpCDSActionsItems } from '../years'
import {
  getEmployeeFeedbackDetails,
  getRoleDetails,
  getSubmittedKraList,
  type OfRequest,
  saveAssignedKraFeedback,
  saveRepaFeedbackReply,
} from './kra.server'
import { assignedRow, kraRoleSummary, krasWeight, renderKraList } from './kraList'

interface Options {
  details: OfRequest
  /** Whose role it is, where the RepA looks at it. */
  holder?: RoleHolder
}

/** The KRAs of a role to read. The employee may ask for a change, and the RepA replies. */
export default class KraViewPopup extends View<Options> {
  @state() private showEmpFeedback = false
  private roleDetails = new Fetched(this, () => getRoleDetails(this.options.details))
  private kras = new Fetched(this, () => getSubmittedKraList(this.options.details))
  private feedback = new Fetched(this, () => getEmployeeFeedbackDetails(this.options.details))

  private backToKras = () => {
    this.showEmpFeedback = false
  }

  private async submitFeedbackHandler(
    title: string,
    remarkLabel: string,
    save: typeof saveAssignedKraFeedback,
  ) {
    const question = { title, btnText: t('Submit'), remarkLabel, remarkLimit: 2000 }
    if (!(await askRemark(this, question, remark => save(this.options.details, remark)))) return
    // Its buttons follow from the feedback: they would move under the finger.
    await this.feedback.load().finally(loading())
    this.backToKras()
  }

  private requestChange = async () => {
    if (await isConfirmed('Are you sure you want to request to change KRA?'))
      await this.submitFeedbackHandler(
        t('Request to change KRA'),
        t('What should change?'),
        saveAssignedKraFeedback,
      )
  }

  private reply = () =>
    this.submitFeedbackHandler(t('Reply on feedback'), t('Your answer'), saveRepaFeedbackReply)

  private feedbackButton() {
    // What was there before a failure may lack what has just been sent.
    const feedback = this.feedback.error ? undefined : this.feedback.value
    const show = () => {
      this.showEmpFeedback = true
    }
    if (feedback?.employeeFeedback) return button('View feedback', show, 'main')
    const mayAsk = !!feedback && !this.options.holder && !!this.kras.value?.length && showEmpCDSActionsItems()
    return mayAsk && button('Request change', this.requestChange, 'main')
  }

  private feedbackSide() {
    const { employeeFeedback = '', repaFeedBack } = this.feedback.value ?? {}
    const mayReply = this.options.holder && !repaFeedBack && showEmpCDSActionsItems()
    return sheet(this, {
      title: t('Feedback'),
      isForReading: true,
      body: html`<div class="form">
        ${answerBox(t("Employee's feedback"), employeeFeedback)}
        ${repaFeedBack ? answerBox(t("Reporting authority's reply"), repaFeedBack) : nothing}
      </div>`,
      foot: buttonRow(mayReply && button('Reply', this.reply, 'main')),
      onBack: this.backToKras,
    })
  }

  override render() {
    if (this.showEmpFeedback) return this.feedbackSide()
    const [role, kras] = [this.roleDetails.value, this.kras.value]
    return sheet(this, {
      title: t('KRA Details'),
      isForReading: true,
      body: html`<div class="form">
        ${this.roleDetails.show(details => kraRoleSummary(details, this.options.holder))}
        ${this.kras.show(list => renderKraList(list, role?.mainEaseKra, assignedRow), {
          empty: { title: t('No KRAs are assigned yet') },
        })}
        ${beside(this.feedback, () => html``, t('The feedback did not load'))}
      </div>`,
      foot: html`
        ${role && kras?.length ? krasWeight(kras, role.mainEaseKra) : nothing}
        ${buttonRow(
          button('Close', () => this.close()),
          this.feedbackButton(),
        )}`,
    })
  }
}
