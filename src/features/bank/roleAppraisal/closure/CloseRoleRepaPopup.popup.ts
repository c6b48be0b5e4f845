/*
 * Shows the sheet on which a role is scored, graded and remarked in order to close it, or on which
 * a closure is read or approved. Three fetches bring what there is to score; the closure getter
 * combines them with the form's entries, and its result feeds the fields, the totals, the form's
 * check and the save. A respondentType turns the figures into fields and allows submitting.
 * Submitting checks the form, asks about missing points and saves, in that order.
 */
import { textMessages } from '#base/texts'
import { confirm } from '#frame/popups'
import { html, nothing, t, View } from '#frame/view'
import { isRefusal } from '#server/errors'
import { reasonIn } from '#server/reason'
import { select } from '#ui/choices'
import { countedText } from '#ui/countedText'
import { Form } from '#ui/form'
import { judge } from '#ui/judge'
import { sheet } from '#ui/sheet'
import { Fetched } from '#ui/states'
import { button, buttonRow, submitButton } from '../../staffButtons'
import { figureField, figureRow, roleSummary, totalBox } from '../parts'
import { monthlyTable } from '../performance/monthlyScores'
import {
  approveClosure,
  type Closable,
  getAssignedEaseKRAList,
  getDiscretionaryList,
  getMeasurableAndNonMeasurableKraList,
  gradingValidation,
  type RespondentType,
  saveClosure,
} from './closure.server'
import {
  type AppraisalScore,
  type Closure,
  closureFaults,
  closureOf,
  closureRemark,
  isAboveWeightage,
  isMeasurable,
  limitOf,
  sumOfScores,
  totalOf,
  withoutPoints,
} from './rules'

interface Options {
  details: Closable
  /** When the role is held, ready to read. */
  duration: string
  /** Who closes the role; without one the closure is only read. */
  respondentType?: RespondentType
  /** The RevA reads the closure to approve it. */
  isToApprove?: boolean
}

const { ohSnapTitle } = textMessages.messageTitle

const choicesOf = (values: string[]) => values.map(value => ({ value, label: value }))
const grades = choicesOf(['AAA', 'AA', 'A', 'B', 'C'])
const mostDiscretionary = 5
/**
 * Eleven choices from "0" to "5" in steps of a half: count 5 gives "2.5". The values are texts, as
 * the form holds texts.
 */
const halves = choicesOf(Array.from({ length: 2 * mostDiscretionary + 1 }, (_, count) => String(count / 2)))

/** The scores, grade and remark with which a role is closed. True once it is, or once the closure is approved. */
export default class CloseRolePopup extends View<Options, boolean> {
  private kras = new Fetched(this, () => getMeasurableAndNonMeasurableKraList(this.options.details))
  private easeKra = new Fetched(this, () => getAssignedEaseKRAList(this.options.details))
  private discretionary = new Fetched(this, () => getDiscretionaryList(this.options.details))
  /** Holds only what was entered. */
  private form: Form<Record<string, string>> = new Form(
    this,
    {},
    () => closureFaults(this.closure, this.hasGrade),
    { title: ohSnapTitle },
  )

  /**
   * A measurable role gets no grade. The same answer decides whether its KRAs must have loaded and
   * whether a KRA total is shown.
   */
  private get hasGrade() {
    return !isMeasurable(this.options.details)
  }

  /** Whatever takes a score has come. The monthly table takes none, and a role may have no ease KRA to give. */
  private get isLoaded() {
    // A refused ease KRA counts as an answer, while another failure, such as a status 500, keeps
    // Submit disabled until a retry succeeds. For a role with a grade the KRAs are required, since
    // it would otherwise be closed without their scores.
    const { kras, easeKra, discretionary } = this
    return (
      (kras.value || !this.hasGrade) && (easeKra.value || isRefusal(easeKra.error)) && discretionary.value
    )
  }

  /**
   * Worked out anew at each reading, so it follows both the fetches and the entries without a copy
   * to keep in step.
   */
  private get closure() {
    const stored = {
      kras: this.kras.value?.kras,
      ease: this.easeKra.value?.mainEaseKra[0],
      discretionary: this.discretionary.value,
    }
    const closure = closureOf(stored, this.form.values)
    // The grade is blanked for a measurable role, so the check, the display and the save all see
    // none.
    return this.hasGrade ? closure : { ...closure, grade: '' }
  }

  /**
   * Clearing the grade sends no request, as the empty text ends the expression.
   */
  private onChangeGrade = (grade: string) =>
    grade &&
    judge(this.form, ['grade'], async () => {
      // The server's code 0 refuses the grade and gives a message, with a fixed text where the
      // server sends none. Other codes give no fault.
      const { code, message } = await gradingValidation(this.options.details, grade)
      return code === 0 ? [message || 'Error while fetching kra data'] : undefined
    })

  /** What the employee would get no points for, also where the server has refused to say what there is to score. */
  private get unscored() {
    // An ease KRA refused with a reason is named here, while a refusal in which reasonIn finds
    // none adds nothing. That way a role that simply has no ease KRA raises no question.
    const { easeKra, discretionary } = this
    return [
      ...withoutPoints(this.closure),
      ...(isRefusal(easeKra.error) && reasonIn(easeKra.error.told) ? [t('Ease KRA')] : []),
      ...(discretionary.reason ? [t('Discretionary scores')] : []),
    ]
  }

  private submit = async () => {
    const { details, respondentType } = this.options
    // The form is checked last, so its faults are not raised while a part that takes a score is
    // still to come.
    if (!respondentType || !this.isLoaded || !this.form.check()) return
    const names = this.unscored.join(', ')
    const question = {
      title: t('Close the role?'),
      message: t('No points for {names}.', { names }),
      btnText: t('Close Role'),
    }
    // Asked before the first part is sent, so a cancelled question leaves nothing saved. With no
    // names there is no question.
    if (names && !(await confirm(question))) return
    await this.form.send(() => saveClosure(details, respondentType, this.closure))
    this.close(true)
  }

  private approve = async () => {
    // If the approval fails, the exception leaves this method before the close, and the sheet
    // stays open without a result.
    await approveClosure(this.options.details)
    this.close(true)
  }

  private scoreRow = (one: AppraisalScore) => {
    const { name, kra, score } = one
    // A default weightage of 0 is kept; the user's is shown just where the default is missing.
    const weightage = kra.defaultWeightage ?? kra.userWeightage ?? ''
    const detail = `${t('UOM')}: ${kra.uomTypeDesc || 'NA'} · ${t('Weightage')}: ${weightage}`
    // Without a weightage the limit is not finite, and the label then names no range. A score
    // above the limit marks its field at once, before Submit is pressed.
    const most = limitOf(one)
    const wanted = Number.isFinite(most) ? t('Points, 0 to {most}', { most }) : t('Points')
    return this.options.respondentType
      ? figureField(kra.kraDescription, html`${wanted}<br />${detail}`, {
          ...this.form.bind(name, { shown: score }),
          ...(isAboveWeightage(one) && { isWrong: true }),
        })
      : figureRow(kra.kraDescription, detail, score || '-')
  }

  private kraScores({ scores, ease }: Closure) {
    // The ease KRA counts towards both the points and the limit, even while it has no score: 24,
    // 18, 12 and 8 with an empty ease score show as 62 of 100.
    const all = [...scores, ...(ease ? [ease] : [])]
    const total = totalOf(sumOfScores(all.map(({ score }) => score)), sumOfScores(all.map(limitOf)))
    return html`
      <h2 class="mt-2">${t('KRA scores')}</h2>
      ${this.kras.show(
        ({ evaluationData }) =>
          html`${evaluationData.length ? monthlyTable(evaluationData) : nothing}${scores.map(this.scoreRow)}`,
      )}
      ${this.easeKra.show(() => (ease ? this.scoreRow(ease) : html``))}
      ${this.hasGrade ? totalBox(t('KRA total score'), total) : nothing}`
  }

  private discretionaryScores({ parameters }: Closure) {
    const row = ({ name, label, value }: Closure['parameters'][number]) =>
      this.options.respondentType
        ? select({
            ...this.form.bind(name, { shown: value }),
            label: t(label),
            empty: t('Select'),
            choices: halves,
          })
        : figureRow(t(label), '', value || '-')
    // With four parameters the limit is 4 times 5, so 2.5 and 3 with two left open show as 5.5 of
    // 20.
    const points = sumOfScores(parameters.map(({ value }) => value))
    const total = totalOf(points, parameters.length * mostDiscretionary)
    return html`
      <h2 class="mt-2">${t('Discretionary scores')}</h2>
      ${this.discretionary.show(() => html`${parameters.map(row)}${totalBox(t('Discretionary total'), total)}`)}`
  }

  private gradeAndRemark({ grade, remark }: Closure) {
    // For a reader the grade is plain text, with a dash for none, and the remark is left out.
    if (!this.options.respondentType) return this.hasGrade ? totalBox(t('Grade'), grade || '-') : nothing
    // Each change of the grade goes through onChangeGrade, so the server judges it before the
    // closure is submitted.
    const gradeField = this.form.bind('grade', { changed: this.onChangeGrade, shown: grade })
    return html`
      ${this.hasGrade ? select({ ...gradeField, label: t('Grade'), empty: t('Select'), choices: grades }) : nothing}
      ${countedText(closureRemark, { ...this.form.bind('remark', { shown: remark }), label: t('Remark') })}`
  }

  override render() {
    const { details, duration, respondentType, isToApprove } = this.options
    // One reading serves all three sections, so they are drawn from the same state.
    const { closure } = this
    const { cdsRole, roleType, location } = details
    // An approver has no respondentType and so gets the reading form of the sheet, with Approve
    // added to the foot.
    return sheet(this, {
      title: t(respondentType ? 'Close Role' : 'Role closure'),
      body: html`
        ${roleSummary({ Role: cdsRole, Duration: duration, Type: roleType, Location: location, Cohort: '' }, details)}
        ${this.kraScores(closure)} ${this.discretionaryScores(closure)} ${this.gradeAndRemark(closure)}`,
      foot: buttonRow(
        button(respondentType || isToApprove ? 'Cancel' : 'Close', () => this.close()),
        isToApprove && button('Approve', this.approve, 'main'),
        respondentType && submitButton('Submit', { isDisabled: !this.isLoaded }),
      ),
      onSubmit: this.submit,
      isForReading: !respondentType,
    })
  }
}
