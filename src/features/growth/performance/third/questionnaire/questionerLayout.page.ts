/*
 * Shows a questionnaire for one period and lets the user answer it, about themselves or about the
 * employee it was opened for. Two choices steer the page, the period and whose feedback is on
 * view: `shown` fetches the feedback for both, `actors` the workflow for the period alone.
 * Feedback that arrives refills the form, which holds the answers by question name. Saving and
 * finalizing both go through send, which copies the answers back into the loaded feedback;
 * finalizing also checks the form, asks for consent and marks the feedback as final.
 */
import { oneAtATime } from '#base/oneAtATime'
import { sessionVars } from '#base/vars'
import { backButtonHandler } from '#frame/back'
import { confirm } from '#frame/popups'
import { toastAlert } from '#frame/toast'
import { html, nothing, state, t } from '#frame/view'
import { refused } from '#server/errors'
import { asGiven, type Id, isSameId } from '#server/read'
import { badge } from '#ui/badge'
import { radios, select } from '#ui/choices'
import { field } from '#ui/field'
import { Following } from '#ui/following'
import { Form } from '#ui/form'
import { HandedPage } from '#ui/handedPage'
import { avatar } from '#ui/person'
import { sendAll } from '#ui/sending'
import { emptyState } from '#ui/states'
import { tabs } from '#ui/tabs'
import { containerTypes } from '../../shared/container'
import { faceOfNumber } from '../../shared/people'
import { authenticateUserForPMS } from '../../shared/request'
import { getBreadCrumbAppraisal } from '../sheet.server'
import { workflow } from '../workflow'
import { answeringOf, mayAnswer, periodName } from './answering'
import {
  getQuestionerFeedBack,
  type QuestionnaireAnswering,
  type QuestionnaireFeedback,
  type QuestionnaireQuestion,
  submitSaveQuestioner,
} from './questionnaire.server'
import type { OpenQuestionnaire } from './showQuestioner'

export default class Questionnaire extends HandedPage<OpenQuestionnaire> {
  /**
   * Must stand above the title, the view and the period, which are read from it while the fields
   * are being initialised.
   */
  protected readonly given = sessionVars.selectedQuestionerConfig
  protected readonly list = 'pmsV3dashboard'
  readonly headerTitle = this.given && t(this.given.config.tabName)
  /**
   * An employee is handed over only when the questionnaire is about somebody else. The page then
   * opens on the manager's feedback, and only that can be answered.
   */
  private readonly isTeamGoalView = !!this.given?.employeeId

  /**
   * The awaited period comes first, then the first one listed; 0 means that there is neither.
   */
  @state() private periodId: Id = this.given?.awaitedPeriod ?? this.given?.frequency[0]?.id ?? 0
  @state() private isManagerView = this.isTeamGoalView

  /** Each period has a workflow of its own. */
  private actors = new Following(
    this,
    () => ({ FrequencyCodeId: this.periodId }),
    async ({ FrequencyCodeId }) => {
      const { apTemplateId: APTemplateId, employeeId } = this.handed
      // Without an employee the questionnaire is the user's own, so their id has to be asked for.
      const GoalForWhom = employeeId ?? (await authenticateUserForPMS()).EmployeeId
      const Type = containerTypes.evaluation
      return getBreadCrumbAppraisal({ APTemplateId, GoalForWhom, FrequencyCodeId, Type }, true)
    },
  )

  /**
   * The answering used for the request stays beside the feedback it brought, so a later save goes
   * to the same person, period and respondent.
   */
  private shown = new Following(
    this,
    () => ({ periodId: this.periodId, isManagerView: this.isManagerView }),
    async given => {
      const { EmployeeId: userId } = await authenticateUserForPMS()
      // Someone who looks at their manager's feedback about themselves isn't the respondent, so
      // the workflow has to name the manager. Elsewhere the user's id will do: a manager responds
      // in person, and answeringOf doesn't use managerId for the employee's own feedback.
      const managerId = given.isManagerView && !this.isTeamGoalView ? await this.ownManager() : userId
      const answering = answeringOf(this.handed, { ...given, userId, managerId })
      return { answering, ...(await getQuestionerFeedBack(answering)) }
    },
    {
      // Replaces the form's values with the loaded answers, and leaves them alone while nothing is
      // loaded.
      onAnswer: shown =>
        shown &&
        this.form.reset(Object.fromEntries(shown.feedback.map(({ name, answer }) => [name, answer]))),
    },
  )

  /** The answers by the question's `name`. */
  private form: Form<Record<string, string | undefined>> = new Form(
    this,
    {},
    () =>
      Object.fromEntries(
        (this.shown.value?.feedback ?? []).map(one => [
          one.name,
          one.isMandatory && !this.answerTo(one).trim() && 'Please answer this question.',
        ]),
      ),
    { keepAs: () => this.name },
  )

  /**
   * The key under which the form keeps its entries. It includes everything that tells two sets of
   * answers apart, so a draft for one period or view doesn't turn up in another. Template 7
   * without an employee, period 3 and the own view give `questionnaire 7,,3,false`.
   */
  private get name(): string {
    const { given, periodId, isManagerView } = this
    return `questionnaire ${[given?.apTemplateId, given?.employeeId, periodId, isManagerView]}`
  }

  /** Whom the workflow names as the user's manager. */
  private async ownManager() {
    const actors = await this.actors.answer({ isUnseen: true })
    const manager = actors?.find(({ actorCode }) => actorCode === 'm')
    // If the workflow failed to load, its own error is thrown, so the user learns the real cause
    // and not that a manager is missing.
    if (!manager) throw this.actors.error ?? refused('The workflow names no manager.')
    return manager.employeeId
  }

  /**
   * Gives '' where the form has no entry, so the check can trim it and the request carries a
   * string.
   */
  private answerTo({ name }: QuestionnaireQuestion): string {
    return this.form.values[name] ?? ''
  }

  private async send(
    { answering, feedback }: QuestionnaireFeedback & { answering: QuestionnaireAnswering },
    isFinalized: boolean,
  ) {
    const answers = feedback.map(one => ({ questionId: one.questionId, answer: this.answerTo(one) }))
    const message = await sendAll(this, () => submitSaveQuestioner(answering, answers, isFinalized))
    // Done only after the sending has succeeded, so a failure leaves the loaded answers as they
    // were. The read-only view shows `one.answer` and not the form, and would go back to the old
    // text without this.
    for (const one of feedback) one.answer = this.answerTo(one)
    toastAlert(t(message || 'Data Saved Successfully'))
  }

  /**
   * Mandatory questions aren't checked here, so a half-finished questionnaire can be saved. The
   * button is there only when feedback is loaded, which is why the value can be taken for granted.
   */
  private save = () => this.send(this.shown.value!, false)

  private finalize = oneAtATime(async () => {
    // Held across the dialog and the request, so that the feedback marked as final is the one that
    // was on show when the button was pressed.
    const shown = this.shown.value!
    const question = { title: t('Finalize your answers?'), message: t('They cannot be changed afterwards.') }
    // The form is checked before the question is put, so nobody is asked to confirm answers with a
    // mandatory one still blank.
    if (!this.form.check() || !(await confirm({ ...question, btnText: t('Finalize') }))) return
    await this.send(shown, true)
    // Set on the loaded record instead of fetching it again. From the next rendering on, mayAnswer
    // is false, and the inputs and buttons give way to plain text.
    shown.status.isFinalized = true
    this.actors.load()
    // Only the awaited period leads back to where the user came from; after any other they stay
    // here. If they have left already, the aborted signal prevents a second step back.
    if (isSameId(this.periodId, this.handed.awaitedPeriod) && !this.signal.aborted) backButtonHandler()
  })

  override render() {
    const { value } = this.shown
    // There must be a question to answer, and the view must be the user's own side. An employee on
    // the manager's tab has true against false, so they can only read.
    const isEditable =
      !!value?.feedback.length && mayAnswer(value.status, this.isManagerView, this.isTeamGoalView)
    return html`
      <main class="app-main">
        ${this.choices(this.handed)} ${this.shown.show(shown => this.questions(shown, isEditable))} ${workflow(this.actors)}
      </main>
      ${
        isEditable
          ? html`<section class="app-actions d-flex gap-2">
              <button class="btn btn-light flex-fill" @click=${this.save}>${t('Save')}</button>
              <button class="btn btn-primary flex-fill" @click=${this.finalize}>${t('Finalize')}</button>
            </section>`
          : nothing
      }`
  }

  private choices(open: OpenQuestionnaire) {
    const { config, frequency, employeeId, employeeName } = open
    // The tabs' values go straight into isManagerView. The first tab holds the appraised person's
    // own answers, so its label depends on who is looking.
    const own = { value: false, label: t(this.isTeamGoalView ? "Employee's feedback" : 'My feedback') }
    const managers = { value: true, label: t("Manager's feedback") }
    const periods = frequency.map(period => ({ value: period.id, label: periodName(period) }))
    return html`
      ${employeeName ? html`<p class="card mb-2"><span class="item">${avatar(employeeName, faceOfNumber(employeeId ?? ''))}<span><b>${employeeName}</b></span></span></p>` : nothing}
      ${
        frequency.length
          ? html`<div class="form mb-2">
              ${select({
                id: 'selectFrequencyOption',
                label: [t('Select'), config.tabName, t('Frequency')].filter(Boolean).join(' '),
                value: this.periodId,
                choices: periods,
                onChange: id => (this.periodId = asGiven(id, periods)),
              })}
            </div>`
          : nothing
      }
      ${tabs({
        label: t('Feedback'),
        value: this.isManagerView,
        choices: config.canViewHigherLevelFeedBack || this.isTeamGoalView ? [own, managers] : [own],
        onChange: isManagerView => (this.isManagerView = isManagerView),
      })}`
  }

  private questions({ feedback, status }: QuestionnaireFeedback, isEditable: boolean) {
    // With no questions the notice stands alone, without the heading and its badge.
    if (!feedback.length) return emptyState({ title: t('Sorry, no data found for the selected user.') })
    return html`
      <div class="head">
        <h2>${t('Questions')}</h2>
        ${status.isFinalized ? badge('success', 'Finalized') : badge('warning', 'Pending')}
      </div>
      <div class="stack">
        ${feedback.map((one, index) => {
          const title = `${index + 1}. ${one.question}`
          return html`<article class="card card-body form" aria-label=${title}>
            ${isEditable ? this.input(one, title) : html`<h2>${title}</h2><p class="box d-block py-2" style="white-space: pre-line">${one.answer || t('Not answered')}</p>`}
          </article>`
        })}
      </div>`
  }

  private input(question: QuestionnaireQuestion, title: string) {
    // The value follows the spread on purpose: a question without an entry is then bound to '' and
    // not to undefined.
    const bound = { ...this.form.bind(question.name), value: this.answerTo(question) }
    // Radio buttons carry the question as their label. The text area's label only says that an
    // answer goes there, so the question needs a heading above it.
    if (question.options.length)
      return radios<string>({
        label: title,
        choices: question.options.map(value => ({ value, label: value })),
        ...bound,
      })
    return html`<h2>${title}</h2>
      ${field({ label: t('Your answer'), type: 'textarea', ...bound })}`
  }
}
