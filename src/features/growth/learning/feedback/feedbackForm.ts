import { oneAtATime } from '#base/oneAtATime'
import { onBack } from '#frame/back'
import { askBeforeLoss } from '#frame/entered'
import { stays } from '#frame/unsent'
import { type AnyView, html, nothing, t } from '#frame/view'
import { shownText } from '#server/read'
import { radios } from '#ui/choices'
import { field } from '#ui/field'
import { starRating } from '#ui/stars'
import { lmsToast } from '../alerts'
import type { FeedbackActivity, FeedbackQuestion } from '../courses/course'
import { questionScreen } from '../questionScreen'
import { hasCommentBox, optionsOf, questionKind, type Response, responseTo } from './rules'

type Answer = Omit<Response, 'id'>

interface Series {
  activity: FeedbackActivity
  counter: number
  answers: Answer[]
  life: AbortController
}

export const tellOfNoQuestions = () => lmsToast('No feedback questions exists.', 'Feedback', 'warning')

function answerFields(
  question: FeedbackQuestion,
  { value, comment }: Answer,
  error: string | undefined,
  change: (answer: Partial<Answer>) => void,
) {
  const label = question.name || t('Question')
  const [id, set] = ['answer', (given: string | number) => change({ value: String(given) })]
  const kind = questionKind(question)
  if (kind === 'choice') {
    const choices = optionsOf(question).map(option => ({ value: option, label: shownText(option) }))
    return radios({ id, label, value, choices, error, onChange: set })
  }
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
  /** By the activities' ids. */
  readonly #unsent = new Map<string, Answer[]>()
  #isMissing = false
  readonly #host: AnyView
  readonly #submit: (activity: FeedbackActivity, responses: Response[]) => Promise<unknown>
  readonly #onGiven: (activity: FeedbackActivity) => unknown

  constructor(
    host: AnyView,
    submit: (activity: FeedbackActivity, responses: Response[]) => Promise<unknown>,
    onGiven: (activity: FeedbackActivity) => unknown,
  ) {
    this.#host = host
    this.#submit = submit
    this.#onGiven = onGiven
    host.addController({ hostDisconnected: () => this.#series?.life.abort() })
    askBeforeLoss(host, this)
    stays<[string, Answer[]][]>(host, 'feedback', {
      isEntered: true,
      get: () => (this.isUnsent ? [...this.#unsent] : undefined),
      set: kept => {
        for (const [id, answers] of kept) this.#unsent.set(id, answers)
      },
    })
  }

  get isUnsent() {
    return [...this.#unsent.values()].flat().some(({ value }) => value.trim())
  }

  letGo() {
    this.#unsent.clear()
  }

  launch(activity: FeedbackActivity) {
    if (!activity.questions.length) return tellOfNoQuestions()
    const life = new AbortController()
    const answers = this.#unsent.get(activity.id) ?? activity.questions.map(() => ({ value: '' }))
    this.#unsent.set(activity.id, answers)
    this.#series = { activity, counter: 0, answers, life }
    onBack(this.#previous, life.signal)
    // Who comes back goes on where they were.
    this.#go(
      Math.max(
        0,
        answers.findLastIndex(({ value }) => value.trim()),
      ),
    )
  }

  /** Before the first question and after the last stands the page's list. */
  #go(counter: number) {
    const series = this.#series!
    series.counter = counter
    if (!series.answers[counter]) {
      series.life.abort()
      this.#series = undefined
    }
    this.#isMissing = false
    this.#host.requestUpdate()
  }

  #previous = () => {
    this.#go(this.#series!.counter - 1)
    return true
  }

  #next = oneAtATime(async () => {
    const series = this.#series!
    const { counter, answers } = series
    this.#isMissing = !answers[counter]!.value.trim()
    if (this.#isMissing) return this.#host.requestUpdate()
    if (counter === answers.length - 1) await this.#send(series)
    if (series === this.#series) this.#go(counter + 1)
  })

  async #send({ activity, answers }: Series) {
    await this.#submit(
      activity,
      activity.questions.map((question, index) => responseTo(question, answers[index]!)),
    )
    this.#unsent.delete(activity.id)
    await this.#onGiven(activity)
  }

  /** The whole page while a feedback is being given, else undefined. */
  question() {
    if (!this.#series) return
    const { activity, counter, answers } = this.#series
    const error = this.#isMissing ? t('Please answer this question.') : undefined
    return questionScreen({
      title: activity.name,
      index: counter,
      count: answers.length,
      body: answerFields(activity.questions[counter]!, answers[counter]!, error, changed => {
        Object.assign(answers[counter]!, changed)
        this.#isMissing = false
        this.#host.requestUpdate()
      }),
      onPrevious: this.#previous,
      onNext: this.#next,
    })
  }
}
