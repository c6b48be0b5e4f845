/*
 * Lets a RepA give feedback on a role for one cycle, or shows what was given and downloads it. The
 * form holds only what was entered; the questions and earlier answers are fetched for the cycle in
 * ofCycle, and fetched again when another is chosen. The discussion date decides whether the cycle
 * has to be chosen at all. After submitting, the popup closes with the cycle's id, by which the
 * list knows what to show.
 */
import { financialYear, isDay, today } from '#base/days'
import { askForStoragePermissions, saveAndOpen } from '#device/files'
import { tell } from '#frame/popups'
import { html, nothing, t, View } from '#frame/view'
import { asGiven, type Id } from '#server/read'
import { radios } from '#ui/choices'
import { countedText, type TextRule, textFault } from '#ui/countedText'
import { toldTime } from '#ui/dayName'
import { facts } from '#ui/facts'
import { field } from '#ui/field'
import { Following } from '#ui/following'
import { Form } from '#ui/form'
import { sheet } from '#ui/sheet'
import { emptyState } from '#ui/states'
import { button, buttonRow, submitButton } from '../../staffButtons'
import { answerBox, questionBox, roleSummary } from '../parts'
import type { FeedbackCycle } from '../roleAppraisal.server'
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
  // Whether it is a day at all comes first, since the range is checked by comparing strings, which
  // is only right for days written as year, month and day. The first and last day of the year are
  // both allowed.
  if (!isDay(day)) return 'Please select the discussion date.'
  return (day < first || day > last) && 'The discussion date must be in the current financial year.'
}

const givenFeedback = ({ questions, discussionDate, discussionTime }: AppraisalFeedback) => html`
  ${questions.map(({ question, answer }) => answerBox(t(question), answer))}
  ${facts({ 'Discussion date': twoDigitDay(discussionDate), 'Discussion time': discussionTime && toldTime(discussionTime) }, { missing: '-' })}`

interface Options extends OfCycle {
  cycles: FeedbackCycle[]
  isToGive: boolean
}

/** A role's feedback in one cycle, to give or to read. Gives the cycle for which it was given. */
export default class FeedbackAddViewPopup extends View<Options, Id> {
  /**
   * The fields of the answers are missing from the starting values, because their names are known
   * only once the questions are there. Their faults are worked out from this.answers, which also
   * holds the answers that nobody has touched.
   */
  private form: Form<Record<string, string>> = new Form(
    this,
    { cycle: '', discussionDate: '', discussionTime: '' } as Record<string, string>,
    ({ discussionDate = '', discussionTime }) => ({
      ...Object.fromEntries(this.answers.map(({ name, answer }) => [name, textFault(answer, feedbackRule)])),
      discussionDate: dateFault(discussionDate),
      discussionTime: !discussionTime && 'Please select the discussion time.',
      cycle: this.isCycleOpen && 'Please choose the feedback cycle.',
    }),
  )
  private feedback = new Following(this, () => this.ofCycle, getFeedbackQuestions, { hasFields: true })

  /**
   * A cycle chosen in the form goes before the one for which the popup was opened. The empty
   * string means no choice, hence || and not ??.
   */
  private get ofCycle(): OfCycle {
    const { details, feedbackId, cycles } = this.options
    return {
      details,
      feedbackId: asGiven(
        this.form.values.cycle || feedbackId,
        cycles.map(({ id }) => id),
      ),
    }
  }

  private get answers() {
    return (this.feedback.value?.questions ?? []).map(({ id, question, answer }) => {
      // The name depends on the question's id and not on the cycle, so text already typed stays
      // when the next cycle has a question with the same id. An emptied field counts as entered,
      // and the earlier answer does not come back.
      const name = `answer${id}`
      return { id, name, question, answer: this.form.values[name] ?? answer }
    })
  }

  private submitFeedbackHandler = async () => {
    if (!this.options.isToGive) return
    await this.form.send(({ discussionDate = '', discussionTime = '' }) => {
      // Sends every question's answer, changed or not, without the field names that only the form
      // needs.
      const answers = this.answers.map(({ id, answer }) => ({ id, answer }))
      return submitFeedback(this.ofCycle, { answers, discussionDate, discussionTime })
    })
    // The cycle may differ from the one in the options, so it is read again here; the list
    // compares it with the one it had opened.
    this.close(this.ofCycle.feedbackId)
  }

  private downloadFeedbackFile = async () => {
    await askForStoragePermissions()
    // The options' own cycle is right here: downloading is offered only for reading, where no
    // other cycle can be chosen.
    const address = await getFeedbackDownloadURL(this.options)
    if (!address) return tell(downloadFailed)
    const { employeeCode, cdsRole } = this.options.details
    // Parts that are empty are dropped, so a role without a known period still gets a name without
    // gaps, such as "Feedback Credit Officer.pdf" if the code is missing too.
    const name = `${['Feedback', employeeCode, cdsRole, this.period].filter(Boolean).join(' ')}.pdf`
    await saveAndOpen({ address, name, failureText: t(downloadFailed) })
  }

  private get cycle() {
    const { feedbackId } = this.ofCycle
    // Found only if the id has the same type as those of the cycles, which is why ofCycle passes
    // it through asGiven.
    return this.options.cycles.find(({ id }) => id === feedbackId)
  }

  private get period() {
    return this.cycle && periodText(this.cycle.startDate, this.cycle.endDate)
  }

  private get isOutside() {
    const { startDate, endDate } = this.cycle ?? {}
    const day = this.form.values.discussionDate ?? ''
    // A bound that is missing is replaced by the day itself and so excludes nothing. The bounds
    // belong to the cycle: for 2026-10-01 to 2027-03-31, the day 2026-10-01 is inside and
    // 2026-09-30 is outside.
    return isDay(day) && (day < (startDate ?? day) || (endDate ?? day) < day)
  }

  /** The cycles for which feedback can be given by now. */
  private get begun() {
    const { cycles, feedbackId } = this.options
    // The cycle that was opened stays in the choice even if it has not begun. One without a start
    // date counts as begun, as an empty string sorts before any day.
    return cycles.filter(({ id, startDate }) => id === feedbackId || (startDate ?? '') <= today())
  }

  /** The talk may follow the cycle, or belong to the next one's feedback: only who gives it knows. */
  private get isCycleOpen() {
    // Any choice settles the question, even if the day is outside the chosen cycle too. With a
    // single cycle there is nothing to choose, and the day is accepted if it is in the financial
    // year.
    return this.isOutside && !this.form.values.cycle && this.begun.length > 1
  }

  private cycleChoice() {
    if (this.begun.length < 2) return nothing
    const choices = this.begun.map(({ id, startDate, endDate }) => ({
      value: String(id),
      label: periodText(startDate, endDate),
    }))
    // While the question is open no radio is checked, so that the cycle has to be picked on
    // purpose. Otherwise the one that will be used is shown.
    return radios({
      label: t('Feedback cycle'),
      choices,
      ...this.form.bind('cycle', { shown: this.isCycleOpen ? '' : String(this.ofCycle.feedbackId) }),
    })
  }

  private fields() {
    const { form } = this
    const note = this.isCycleOpen
      ? t('This day is outside the feedback cycle. Please choose below which one the feedback is for.')
      : undefined
    const { first, last } = financialYear()
    return html`
      ${this.answers.map(({ name, question, answer }) =>
        questionBox(
          t(question),
          countedText(feedbackRule, { ...form.bind(name, { shown: answer }), label: t('Feedback') }),
        ),
      )}
      ${field({ label: t('Discussion date'), type: 'date', min: first, max: last, note, ...form.bind('discussionDate') })}
      ${field({ label: t('Discussion time'), type: 'time', ...form.bind('discussionTime') })}
      ${this.cycleChoice()}`
  }

  private content() {
    // Giving goes before reading. Feedback that is neither to be given nor submitted shows an
    // empty state, and its questions are not shown.
    if (this.options.isToGive) return this.feedback.show(() => this.fields())
    if (this.options.details.isSubmitted) return this.feedback.show(givenFeedback)
    return emptyState({ title: t('No feedback has been given') })
  }

  private foot() {
    const { isToGive, details } = this.options
    // Disabled until the questions are there: without them the list of answers is empty and would
    // bring up no fault.
    if (isToGive) return buttonRow(submitButton('Submit', { isDisabled: !this.feedback.value }))
    return buttonRow(details.isSubmitted && button('Download', this.downloadFeedbackFile, 'main'))
  }

  override render() {
    const { details } = this.options
    // Written with a capital because the name itself becomes the label in the summary.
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
