/*
 * Shows one interview and takes the interviewer's feedback on it. The questions, recordings and
 * earlier summary are fetched first, and their answer fills two forms, one for the stars and one
 * for the remark. Saving sends both forms together with a status; a final decision is confirmed
 * beforehand. The outcome getter then settles what is drawn: an open interview has a call button,
 * input fields and actions, a decided one shows the same values for reading.
 */
import { inOneLine } from '#base/lines'
import { openInApp } from '#device/browser'
import { confirm, showSecondPopup } from '#frame/popups'
import { toastrMessage } from '#frame/toast'
import { html, nothing, state, t, View } from '#frame/view'
import { dayName } from '#ui/dayName'
import { facts } from '#ui/facts'
import { field } from '#ui/field'
import { Form } from '#ui/form'
import { sendAll } from '#ui/sending'
import { sheet } from '#ui/sheet'
import { starRating, stars } from '#ui/stars'
import { Fetched } from '#ui/states'
import { callAddress, pageAddress } from './addresses'
import {
  type CandidateFeedback,
  type GivenFeedback,
  getInterviewFeedback,
  type Interview,
  type InterviewOutcome,
  saveInterviewFeedback,
} from './interviews.server'
import { outcomeBadge, outcomes } from './outcomes'

/**
 * A recording whose link is no web address gets no button: pageAddress() gives undefined for a
 * script link, for example.
 */
function recordingButton({ Title, InterviewLink }: CandidateFeedback['recordings'][number]) {
  const address = pageAddress(InterviewLink)
  return address
    ? html`<button class="btn btn-light justify-content-start text-start" @click=${() => openInApp(address)}>
        <i class="bi bi-play-circle flex-shrink-0"></i>${Title || t('Recording')}
      </button>`
    : nothing
}

/** One interview: its call, its recordings, the interviewer's stars and the decision. */
export default class InterviewFeedback extends View<{ interview: Interview }> {
  /**
   * Set once a decision has been saved here, so the form changes over without fetching the
   * feedback again.
   */
  @state() private decision?: InterviewOutcome

  /** It may be moved to another day. */
  override recordName() {
    return `interview ${this.options.interview.InterviewId}`
  }

  /** By the questions' ids. Only a selection needs them all. */
  private ratings = new Form<Record<string, number>>(this, {}, ratings =>
    Object.fromEntries(Object.entries(ratings).map(([id, given]) => [id, !given && 'Please give a rating.'])),
  )

  private words = new Form(this, { remark: '' })

  private feedback = new Fetched(this, () => getInterviewFeedback(this.options.interview.InterviewId), {
    onAnswer: ({ questions, summary }) => {
      // Unrated questions come in as 0. That gives them an entry too, which the check above needs
      // to find them: ratings of 3 and 0 yield one message, for the second question.
      this.ratings.reset(Object.fromEntries(questions.map(({ QuestionId, Rating }) => [QuestionId, Rating])))
      // An interview without feedback so far may have no summary.
      this.words.reset({ remark: summary?.Remark ?? '' })
    },
  })

  private get outcome() {
    // The newest knowledge goes first: a decision made here, then the fetched summary, then the
    // row from the list. The row still serves when the feedback does not load. Undefined means
    // that the interview is open.
    return this.decision ?? this.feedback.value?.summary?.outcome ?? this.options.interview.outcome
  }

  private async saveFeedback(Status: GivenFeedback['Status']) {
    const message = await sendAll(this, () =>
      saveInterviewFeedback({
        InterviewId: this.options.interview.InterviewId,
        Status,
        Ratings: (this.feedback.value?.questions ?? []).flatMap(({ QuestionId }) => {
          // Unrated questions are left out instead of being sent as 0: with ratings of 3 and 0,
          // one entry goes to the server.
          const Rating = this.ratings.values[QuestionId]
          return Rating ? { QuestionId, Rating } : []
        }),
        Remark: this.words.values.remark.trim(),
      }),
    )
    toastrMessage({ type: 'success', message: message || t('Your feedback has been saved.') })
    // A plain save leaves the interview open, so the fields and buttons stay.
    if (Status !== 'Saved') this.decision = Status
  }

  private async decide(outcome: InterviewOutcome) {
    // Missing stars stop a selection before the question is asked. A rejection or an absence may
    // go without them.
    if (outcome === 'Selected' && !this.ratings.check()) return
    const { question, action } = outcomes[outcome]
    const isMeant = await confirm({
      title: t(question),
      message: this.options.interview.CandidateName,
      btnText: t(action),
      isDanger: outcome !== 'Selected',
    })
    if (isMeant) await this.saveFeedback(outcome)
  }

  override render() {
    const { CandidateName, Position, Round, InterviewDate, InterviewTime } = this.options.interview
    // The call button stands outside feedback.show, so a call can start while the questions are
    // loading or have failed. The actions wait for the feedback, as a save before that would find
    // no questions and send no ratings.
    const { outcome, feedback } = this
    return sheet(this, {
      title: CandidateName || t('Candidate'),
      body: html`<div class="form">
        ${facts(
          {
            Position,
            Round,
            When: inOneLine(dayName(InterviewDate), InterviewTime),
            Outcome: outcomeBadge(outcome),
          },
          { isInPairs: true },
        )}
        ${outcome ? nothing : this.callButton()}
        ${feedback.show(
          ({ questions, recordings }) =>
            html`${recordings.map(recordingButton)} ${outcome ? this.given(questions) : this.fields(questions)}`,
        )}
      </div>`,
      foot: feedback.value && !outcome ? this.actions() : undefined,
    })
  }

  private callButton() {
    const { interview } = this.options
    const address = callAddress(interview)
    if (!address) return nothing
    // The call opens over this form, which stays open beneath it.
    const initiateVideoCall = () =>
      showSecondPopup('interviewCall', { address, candidate: interview.CandidateName }, this.signal)
    return html`<button class="btn btn-light" @click=${initiateVideoCall}>
      <i class="bi bi-camera-video"></i>${t('Start interview')}
    </button>`
  }

  /**
   * The value stands after the spread of bind() and so wins over it: a question without a rating
   * gets 0 stars, not undefined.
   */
  private fields(questions: CandidateFeedback['questions']) {
    return html`
      ${questions.map(({ QuestionId, Question }) => starRating({ label: Question, ...this.ratings.bind(`${QuestionId}`), value: this.ratings.values[QuestionId] ?? 0 }))}
      ${field({
        label: t('Remark'),
        type: 'textarea',
        ...this.words.bind('remark'),
      })}`
  }

  /**
   * Reads the forms, not the fetched questions, so after a decision it shows what was just given.
   */
  private given(questions: CandidateFeedback['questions']) {
    return html`
      ${questions.map(
        ({ QuestionId, Question }) => html`<p class="box flex-wrap justify-content-between">
          <span>${Question}</span>${stars(this.ratings.values[QuestionId] || undefined)}
        </p>`,
      )}
      ${facts({ Remark: this.words.values.remark })}`
  }

  private actions() {
    const decision = (outcome: InterviewOutcome, kind: string) =>
      html`<button class="btn ${kind} flex-fill px-2" @click=${() => this.decide(outcome)}>${t(outcomes[outcome].action)}</button>`
    // Save goes straight to saveFeedback(): it asks no question and needs no stars, unlike the
    // three decisions, which pass through decide().
    return html`
      <div class="d-flex gap-2 mb-2">${decision('DNTU', 'btn-light')} ${decision('Rejected', 'btn-light')}</div>
      <div class="d-flex gap-2">
        <button class="btn btn-light flex-fill px-2" @click=${() => this.saveFeedback('Saved')}>${t('Save')}</button>
        ${decision('Selected', 'btn-primary')}
      </div>`
  }
}
