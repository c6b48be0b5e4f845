/*
 * Shows a role's submitted KRAs with their weightages, and on a second side of the same sheet the
 * feedback about them. Whether a holder was passed decides who is looking: without one it is the
 * employee, who may ask for a change, and with one it is the RepA, who may reply. Sending either
 * text reloads the feedback and returns to the KRAs, and the buttons are worked out anew from what
 * was loaded. `showEmpFeedback` alone decides which side is drawn.
 */
import { loading } from '#frame/loader'
import { html, nothing, state, t, View } from '#frame/view'
import { askRemark } from '#ui/askRemark'
import { sheet } from '#ui/sheet'
import { beside, Fetched } from '#ui/states'
import { button, buttonRow, isConfirmed } from '../../staffButtons'
import type { RoleHolder } from '../roleList'
import { showEmpCDSActionsItems } from '../years'
import {
  getEmployeeFeedbackDetails,
  getRoleDetails,
  getSubmittedKraList,
  type OfRequest,
  saveAssignedKraFeedback,
} from './kra.server'
import { askReply, feedbackBoxes } from './kraFeedback'
import { assignedRow, kraRoleSummary, krasWeight, renderKraList } from './kraList'

interface Options {
  details: OfRequest
  /** Whose role it is, where the RepA looks at it. */
  holder?: RoleHolder
}

/** The KRAs of a role to read. The employee may ask for a change, and the RepA replies. */
export default class KraViewPopup extends View<Options> {
  /**
   * False shows the KRAs, true the feedback.
   */
  @state() private showEmpFeedback = false
  private roleDetails = new Fetched(this, () => getRoleDetails(this.options.details))
  private kras = new Fetched(this, () => getSubmittedKraList(this.options.details))
  private feedback = new Fetched(this, () => getEmployeeFeedbackDetails(this.options.details))

  private backToKras = () => {
    this.showEmpFeedback = false
  }

  private async showSent() {
    // Its buttons follow from the feedback: they would move under the finger.
    await this.feedback.load().finally(loading())
    // After a reply this leaves the feedback side. After a request the KRAs are showing already,
    // and it changes nothing.
    this.backToKras()
  }

  private requestChange = async () => {
    // The employee confirms first and writes afterwards, so declining costs no typed text.
    if (!(await isConfirmed('Are you sure you want to request to change KRA?'))) return
    const question = {
      title: t('Request to change KRA'),
      btnText: t('Submit'),
      remarkLabel: t('What should change?'),
      remarkLimit: 2000,
    }
    const save = (remark: string) => saveAssignedKraFeedback(this.options.details, remark)
    // The feedback is loaded again only if the remark was really sent; leaving the question keeps
    // everything as it was.
    if (await askRemark(this, question, save)) await this.showSent()
  }

  private reply = async () => {
    if (await askReply(this, this.options.details)) await this.showSent()
  }

  /**
   * Feedback that exists can be viewed by both sides. While it is loading or after it failed there
   * is no button at all, since it is unknown whether a request was made already.
   */
  private feedbackButton() {
    // What was there before a failure may lack what has just been sent.
    const feedback = this.feedback.error ? undefined : this.feedback.value
    const show = () => {
      this.showEmpFeedback = true
    }
    if (feedback?.employeeFeedback) return button('View feedback', show, 'main')
    // Asking needs all of this: feedback that loaded and is empty, no holder, at least one KRA,
    // and a year that allows actions. An employee who has asked once gets “View feedback” instead.
    const mayAsk = !!feedback && !this.options.holder && !!this.kras.value?.length && showEmpCDSActionsItems()
    return mayAsk && button('Request change', this.requestChange, 'main')
  }

  private feedbackSide() {
    const feedback = this.feedback.value ?? { employeeFeedback: '', repaFeedBack: '' }
    // The RepA can answer once: as soon as a reply is there, the button goes.
    const mayReply = this.options.holder && !feedback.repaFeedBack && showEmpCDSActionsItems()
    return sheet(this, {
      title: t('Feedback'),
      isForReading: true,
      body: html`<div class="form">${feedbackBoxes(feedback)}</div>`,
      foot: buttonRow(mayReply && button('Reply', this.reply, 'main')),
      onBack: this.backToKras,
    })
  }

  override render() {
    if (this.showEmpFeedback) return this.feedbackSide()
    // The role and the KRAs load independently. The list may stand before the role does, and then
    // lacks the ease KRA; the total waits for both, because it would be too low without the ease
    // KRA's share.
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
