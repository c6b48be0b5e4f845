/*
 * Leads through the questions of a feedback, one screen at a time, inside a host page. `launch`
 * starts a series, `#previous` and `#next` move its counter, and `question` draws the current
 * screen. The answers lie in the form under the activity's id and not in the series, so they
 * survive going back to the list. On the last question `#next` submits before it moves on, and a
 * failed submission leaves series and answers as they were.
 */
import { oneAtATime } from '#base/oneAtATime'
import { onBack } from '#frame/back'
import { type AnyView, html, nothing, t } from '#frame/view'
import { shownText } from '#server/read'
import { radios } from '#ui/choices'
import { field } from '#ui/field'
import { Form } from '#ui/form'
import { starRating } from '#ui/stars'
import { lmsToast } from '../alerts'
import type { FeedbackActivity, FeedbackQuestion } from '../courses/course'
import { questionScreen } from '../questionScreen'
import { hasCommentBox, optionsOf, questionKind, type Response, responseTo } from './rules'

type Answer = Omit<Response, 'id'>

/**
 * One run through an activity. `counter` is the index of the question on show, and aborting `life`
 * ends the run's hold on the back button.
 */
interface Series {
  activity: FeedbackActivity
  counter: number
  life: AbortController
}

export const tellOfNoQuestions = () => lmsToast('No feedback questions exists.', 'Feedback', 'warning')

/**
 * Draws the inputs by the question's kind: radios, stars or a text area. Each change passes on
 * only the part that changed, so a new rating does not wipe the comment.
 */
function answerFields(
  question: FeedbackQuestion,
  { value, comment }: Answer,
  { id, error }: ReturnType<Form<object>['mark']>,
  change: (answer: Partial<Answer>) => void,
) {
  const label = question.name || t('Question')
  // Values are kept as text: five stars become "5", and the rating turns that back into a number.
  const set = (given: string | number) => change({ value: String(given) })
  const kind = questionKind(question)
  if (kind === 'choice') {
    const choices = optionsOf(question).map(option => ({ value: option, label: shownText(option) }))
    return radios({ id, label, value, choices, error, onChange: set })
  }
  // The comment box depends on the value as well and can come and go with the rating. What was
  // typed stays in the answer meanwhile.
  return html`
    <h2>${label}</h2>
    ${
      kind === 'rating'
        ? starRating({ id, label: t('Your rating'), value: Number(value), error, onChange: set })
        : field({ id, label: t('Your answer'), type: 'textarea', value, error, onInput: set })
    }
    ${
      hasCommentBox(question, value)
        ? field({
            id: 'comment',
            label: t('Comment'),
            type: 'textarea',
            value: comment,
            onInput: text => change({ comment: text }),
          })
        : nothing
    }`
}

/**
 * Asks a feedback's questions one by one. Its answers stay until `submit` has gone well; `onGiven` follows, and may lead
 * away.
 */
export class FeedbackForm {
  #series?: Series
  /** The answers by the activities' ids. */
  readonly #form: Form<Record<string, Answer[] | undefined>>
  readonly #submit: (activity: FeedbackActivity, responses: Response[]) => Promise<unknown>
  readonly #onGiven: (activity: FeedbackActivity) => unknown

  constructor(
    host: AnyView,
    submit: (activity: FeedbackActivity, responses: Response[]) => Promise<unknown>,
    onGiven: (activity: FeedbackActivity) => unknown,
  ) {
    this.#submit = submit
    this.#onGiven = onGiven
    // Checks only the question on show, and nothing while no series runs. An answer of mere spaces
    // counts as missing.
    this.#form = new Form(host, {}, () => ({
      answer:
        this.#series &&
        !this.#answersTo(this.#series.activity)[this.#series.counter]!.value.trim() &&
        'Please answer this question.',
    }))
    // Ends the run when the page goes, or its back handler would outlive it.
    host.addController({ hostDisconnected: () => this.#series?.life.abort() })
  }

  #answersTo({ id, questions }: FeedbackActivity): Answer[] {
    // Starts with one blank answer for each question, so an index valid for the questions is valid
    // here too.
    return this.#form.values[id] ?? questions.map(() => ({ value: '' }))
  }

  launch(activity: FeedbackActivity) {
    if (!activity.questions.length) return tellOfNoQuestions()
    const life = new AbortController()
    this.#series = { activity, counter: 0, life }
    onBack(this.#previous, life.signal)
    // Who comes back goes on where they were.
    const latest = this.#answersTo(activity).findLastIndex(({ value }) => value.trim())
    // With the first two of three questions answered, this resumes at index 1. Without any answer
    // the search gives -1, which becomes the first question.
    this.#go(Math.max(0, latest))
  }

  /** Before the first question and after the last stands the page's list. */
  #go(counter: number) {
    const series = this.#series!
    series.counter = counter
    // Of three questions, the indexes -1 and 3 find none, and the run ends in both directions
    // alike.
    if (!series.activity.questions[counter]) {
      series.life.abort()
      this.#series = undefined
    }
    // A complaint belongs to the question just left and must not greet the next one.
    this.#form.hideFaults()
  }

  #previous = () => {
    this.#go(this.#series!.counter - 1)
    // True reports the press as dealt with, so that back steps through the questions.
    return true
  }

  #next = oneAtATime(async () => {
    // Kept for the comparison below: the run may end or give way to another while the submission
    // is awaited, and then the counter must be left alone.
    const series = this.#series!
    if (!this.#form.check()) return
    // Of three questions, index 2 submits and then moves to 3, which ends the run.
    if (series.counter === series.activity.questions.length - 1) await this.#send(series.activity)
    if (series === this.#series) this.#go(series.counter + 1)
  })

  async #send(activity: FeedbackActivity) {
    const answers = this.#answersTo(activity)
    // A rejection here skips the lines below, so the answers stay for another try.
    await this.#submit(
      activity,
      activity.questions.map((question, index) => responseTo(question, answers[index]!)),
    )
    // Once the answers are accepted they are dropped, and a later launch starts blank.
    this.#form.set({ [activity.id]: undefined })
    await this.#onGiven(activity)
  }

  /** The whole page while a feedback is being given, else undefined. */
  question(about?: string | null) {
    if (!this.#series) return
    const { activity, counter } = this.#series
    const answers = this.#answersTo(activity)
    // A change puts a new answer into a copy of the list, so the other questions keep theirs.
    const answer = answers[counter]!
    return questionScreen({
      title: about || activity.name,
      index: counter,
      count: answers.length,
      body: answerFields(activity.questions[counter]!, answer, this.#form.mark('answer'), changed =>
        this.#form.set({ [activity.id]: answers.with(counter, { ...answer, ...changed }) }),
      ),
      onPrevious: this.#previous,
      onNext: this.#next,
    })
  }
}
