import { financialYear, isDay } from '#base/days'
import { askForStoragePermissions, saveAndOpen } from '#device/files'
import { tell } from '#frame/popups'
import { html, t, View } from '#frame/view'
import { countedText, type TextRule, textFault } from '#ui/countedText'
import { toldTime } from '#ui/dayName'
import { facts } from '#ui/facts'
import { field } from '#ui/field'
import { Form } from '#ui/form'
import { sheet } from '#ui/sheet'
import { emptyState, Fetched } from '#ui/states'
import { button, buttonRow, submitButton } from '../../staffButtons'
import { answerBox, questionBox, roleSummary } from '../parts'
import { periodText, twoDigitDay } from '../roleList'
import {
  type AppraisalFeedback,
  downloadFailed,
  getFeedbackDownloadURL,
  getFeedbackQuestions,
  type OfCycle,
  submitFeedback,
} from './feedback.server'

const feedbackRule: TextRule = { name: 'feedback', maxLength: 500 }

function dateFault(day: string) {
  const { first, last } = financialYear()
  if (!isDay(day)) return 'Please select the discussion date.'
  return (day < first || day > last) && 'The discussion date must be in the current financial year.'
}

const givenFeedback = ({ questions, discussionDate, discussionTime }: AppraisalFeedback) => html`
  ${questions.map(({ question, answer }) => answerBox(t(question), answer))}
  ${facts({ 'Discussion date': twoDigitDay(discussionDate), 'Discussion time': discussionTime && toldTime(discussionTime) }, { missing: '-' })}`

interface Options extends OfCycle {
  cycle?: { startDate?: string; endDate?: string }
  isToGive: boolean
}

/** A role's feedback in one cycle, to give or to read. True once it is given. */
export default class FeedbackAddViewPopup extends View<Options, boolean> {
  private feedback = new Fetched(this, () => getFeedbackQuestions(this.options))
  private form: Form<Record<string, string>> = new Form(
    this,
    { discussionDate: '', discussionTime: '' } as Record<string, string>,
    ({ discussionDate = '', discussionTime }) => ({
      ...Object.fromEntries(this.answers.map(({ name, answer }) => [name, textFault(answer, feedbackRule)])),
      discussionDate: dateFault(discussionDate),
      discussionTime: !discussionTime && 'Please select the discussion time.',
    }),
  )

  private get answers() {
    return (this.feedback.value?.questions ?? []).map(({ id, question, answer }) => {
      const name = `answer${id}`
      return { id, name, question, answer: this.form.values[name] ?? answer }
    })
  }

  private submitFeedbackHandler = async () => {
    if (!this.options.isToGive) return
    await this.form.send(({ discussionDate = '', discussionTime = '' }) => {
      const answers = this.answers.map(({ id, answer }) => ({ id, answer }))
      return submitFeedback(this.options, { answers, discussionDate, discussionTime })
    })
    this.close(true)
  }

  private downloadFeedbackFile = async () => {
    await askForStoragePermissions()
    const address = await getFeedbackDownloadURL(this.options)
    if (!address) return tell(downloadFailed)
    const { details, feedbackId } = this.options
    const name = `Feedback ${details.employeeCode} ${details.cdsRole} ${feedbackId}.pdf`
    await saveAndOpen({ address, name, failureText: t(downloadFailed) })
  }

  private get period() {
    const { cycle } = this.options
    return cycle && periodText(cycle.startDate, cycle.endDate)
  }

  /** The talk may follow the cycle, or belong to the next one's feedback. */
  private get dateNote() {
    const { startDate, endDate } = this.options.cycle ?? {}
    const day = this.form.values.discussionDate ?? ''
    const isWithin = !isDay(day) || ((startDate ?? day) <= day && day <= (endDate ?? day))
    return isWithin ? undefined : t('This feedback is for {period}.', { period: this.period! })
  }

  private fields() {
    const { form, dateNote: note } = this
    const { first, last } = financialYear()
    return html`
      ${this.answers.map(({ name, question, answer }) =>
        questionBox(
          t(question),
          countedText(feedbackRule, { ...form.bind(name, { shown: answer }), label: t('Feedback') }),
        ),
      )}
      ${field({ label: t('Discussion date'), type: 'date', min: first, max: last, note, ...form.bind('discussionDate') })}
      ${field({ label: t('Discussion time'), type: 'time', ...form.bind('discussionTime') })}`
  }

  private content() {
    if (this.options.isToGive) return this.feedback.show(() => this.fields())
    if (this.options.details.isSubmitted) return this.feedback.show(givenFeedback)
    return emptyState({ title: t('No feedback has been given') })
  }

  private foot() {
    const { isToGive, details } = this.options
    if (isToGive) return buttonRow(submitButton('Submit', { isDisabled: !this.feedback.value }))
    return buttonRow(details.isSubmitted && button('Download', this.downloadFeedbackFile, 'main'))
  }

  override render() {
    const { details } = this.options
    const Duration = periodText(details.startDate, details.endDate)
    return sheet(this, {
      title: t('Feedback'),
      body: [
        roleSummary({ Role: details.cdsRole, Duration, 'Feedback cycle': this.period }, details),
        this.content(),
      ],
      foot: this.foot(),
      isForReading: !this.options.isToGive,
      onSubmit: this.submitFeedbackHandler,
    })
  }
}
