/*
 * Shows the questions of one role's self-appraisal with their answers and one file, and saves or
 * submits them. The fetched reply fills the form and the attachment; from then on the questions
 * getter lays the form's values over the fetched ones, and that merged list feeds the drawing, the
 * checks and both ways of sending. Saving leaves the popup open, while submitting closes it with
 * true. A submitted appraisal is drawn as plain text, and an unsubmitted one of a year that is not
 * active as disabled boxes.
 */
import { openOutside } from '#device/browser'
import { confirm } from '#frame/popups'
import { html, t, View } from '#frame/view'
import { Attachments, askToRemove } from '#ui/attachments'
import { countedText, type TextRule, textFault } from '#ui/countedText'
import { fileNameIn } from '#ui/documents'
import { Form } from '#ui/form'
import { sheet } from '#ui/sheet'
import { Fetched } from '#ui/states'
import { button, buttonRow } from '../../staffButtons'
import { answerBox, questionBox, roleSummary } from '../parts'
import { periodText } from '../roleList'
import { showEmpCDSActionsItems } from '../years'
import { askedInOrder, formatLongFileName } from './rules'
import {
  type AppraisalQuestion,
  type AppraisedRole,
  deleteSelfAppraisalFile,
  getSelfAppraisalQuesList,
  saveSelfAppraisal,
  uploadSelfAppraisalFile,
} from './selfAppraisal.server'

const answerRule: TextRule = { name: 'answer', maxLength: 500, needsNoLetter: true, isOptional: true }

/** The user's own appraisal of one role. True once it is submitted. */
export default class AppraisalAddViewPopup extends View<{ details: AppraisedRole }, boolean> {
  /** Only a submission needs the mandatory answers. */
  private isSubmitting = false
  /**
   * The upload returns the name to show, and formatLongFileName shortens it for display only.
   */
  private attachment = new Attachments<string>(
    this,
    file => uploadSelfAppraisalFile(this.options.details, file),
    {
      nameOf: formatLongFileName,
      // True is returned only after the server has deleted the file. If the request throws, the
      // removal does not go through and the file stays listed.
      mayRemove: async () => {
        if (!(await askToRemove())) return false
        await deleteSelfAppraisalFile(this.options.details)
        return true
      },
    },
  )
  private stored = new Fetched(this, () => getSelfAppraisalQuesList(this.options.details), {
    onAnswer: ({ questions, filePath, fileName }) => {
      // The form starts from the stored answers, keyed by question id, so a resumed draft shows
      // what was saved.
      this.form.reset(Object.fromEntries(questions.map(({ questionId, response }) => [questionId, response])))
      const name = formatLongFileName(fileName || fileNameIn(filePath))
      // The path decides whether there is a file: without one the attachment is emptied, even if
      // the reply has a name. With a path but no name, the name is taken from the path.
      this.attachment.set(filePath ? [{ name, data: fileName, open: () => openOutside(filePath) }] : [])
    },
  })
  /** The answers by their questions' ids. */
  private form: Form<Record<string, string>> = new Form(this, {}, () =>
    Object.fromEntries(this.questions.map(question => [question.questionId, this.faultOf(question)])),
  )

  /**
   * Questions that do not apply drop out here, so they are neither checked nor sent. The `??`
   * matters: an answer of 'abc' that the user has cleared stays '' instead of falling back to the
   * stored text.
   */
  private get questions() {
    return askedInOrder(this.stored.value?.questions ?? []).map(one => ({
      ...one,
      response: this.form.values[one.questionId] ?? one.response,
    }))
  }

  private get mayChange() {
    return !this.options.details.isFinalize && showEmpCDSActionsItems()
  }

  /** Characters that are not allowed are marked, but hold nothing up. */
  private faultOf({ response, isMandatory }: AppraisalQuestion) {
    // 500 characters pass and 501 are a fault, in a draft as in a submission. textFault is asked
    // only beyond that length, so its other complaints do not reach the form.
    if (response.length > answerRule.maxLength) return textFault(response, answerRule)
    // An answer of blanks alone counts as missing. Where nothing is wrong the result is false,
    // which stands for no fault.
    return this.isSubmitting && isMandatory && !response.trim() && 'Please answer this question.'
  }

  private save = async () => {
    // After a submission that failed its checks the flag is still set, and would keep unanswered
    // mandatory questions at fault in a draft. It is a plain field, so the redraw has to be
    // requested.
    this.isSubmitting = false
    this.requestUpdate()
    await this.form.send(() => saveSelfAppraisal(this.options.details, this.questions, false))
  }

  private submit = async () => {
    this.isSubmitting = true
    // Checked before the confirmation, so the user is not asked to confirm an incomplete
    // appraisal.
    if (!this.form.check()) return
    const message = t('It cannot be changed afterwards.')
    if (!(await confirm({ title: t('Submit your self-appraisal?'), message, btnText: t('Submit') }))) return
    await this.form.send(() => saveSelfAppraisal(this.options.details, this.questions, true))
    // The true tells the list that opened the popup to get its rows anew.
    this.close(true)
  }

  private renderQuestion = ({ questionId, question, response, isMandatory }: AppraisalQuestion) => {
    if (this.options.details.isFinalize) return answerBox(t(question), response, isMandatory)
    const box = {
      ...this.form.bind(String(questionId)),
      label: t('Answer'),
      isRequired: isMandatory,
    }
    return questionBox(
      t(question),
      countedText(answerRule, { ...box, isDisabled: !this.mayChange }),
      isMandatory,
    )
  }

  /**
   * The buttons appear only once the questions have arrived, so an empty list cannot be sent in
   * place of answers that are still loading.
   */
  override render() {
    const { roleDescription, startDate, endDate } = this.options.details
    const { mayChange } = this
    return sheet(this, {
      title: t('Self-appraisal'),
      isForReading: !mayChange,
      body: html`<div class="form">
        ${roleSummary({ Role: roleDescription, Duration: periodText(startDate, endDate, 'to') })}
        ${this.stored.show(
          () =>
            html`${this.questions.map(this.renderQuestion)}${this.attachment.show({ isReadOnly: !mayChange })}`,
        )}
      </div>`,
      foot:
        mayChange && this.stored.value
          ? buttonRow(button('Save', this.save), button('Submit', this.submit, 'main'))
          : undefined,
    })
  }
}
