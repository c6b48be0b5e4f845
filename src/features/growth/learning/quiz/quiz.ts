/*
 * Carries a page through a quiz. `start` fetches the attempt and its questions, `#show` puts it on
 * the page, and `question` draws it on each update. `#submitQuiz` sends one answer at a time;
 * after the last, `#finish` gets the result and the page's `Ways` lead on. `#show` alone sets
 * `#attempt`, and it ends the old attempt first, because the timer, the Back handler and the
 * requests all hang on that attempt's signal.
 */
import type { ReactiveController } from 'lit'
import { oneAtATime } from '#base/oneAtATime'
import { every } from '#base/scope'
import { onBack } from '#frame/back'
import { askBeforeLoss } from '#frame/entered'
import { confirm, mayDiscard, secondPopupsClose } from '#frame/popups'
import { stays } from '#frame/unsent'
import { type AnyView, t } from '#frame/view'
import { RequestError } from '#server/errors'
import { failureText } from '#server/servers'
import { checkReadable } from '#ui/sending'
import { lmsAlert, lmsToast } from '../alerts'
import type { QuizTopic } from '../courses/course'
import { Attempt, type Started } from './attempt'
import { fetchAllQuestions, fetchAllQuizAttemptId, type QuizResult, submitModule } from './quiz.server'
import { type QuizKind, resultAlert } from './rules'
import { attemptScreen, topicRow } from './screens'

/** Where a page goes on; without a way, it shows its topics again. */
interface Ways {
  passed?: () => unknown
  failed?: () => unknown
  skipped: () => unknown
}

export const notConfigured = { message: 'Quiz is not configured for this topic' }

/** Runs a page's quizzes: from the start of an attempt through its questions to its result. */
export class Quiz implements ReactiveController {
  #attempt?: Attempt
  /** The last answer came in time: the count-down no longer counts. */
  #isFinishing = false
  /** Takes the notice of a missing answer away; none where nothing is missed. */
  #dropNotice?: () => void
  readonly #host: AnyView
  readonly #kind: QuizKind
  readonly #ways: Ways

  constructor(host: AnyView, kind: QuizKind, ways: Ways) {
    this.#host = host
    this.#kind = kind
    this.#ways = ways
    host.addController(this)
    askBeforeLoss(host, this)
    stays<Started>(host, 'quiz', {
      isEntered: true,
      // Without an answer there is nothing to keep. What is handed over is plain data, without the
      // attempt's AbortController.
      get: () => (this.isUnsent ? this.#attempt?.started : undefined),
      // Wraps the kept data in a new attempt with a fresh signal. The deadline is the old one, so
      // time spent away counts, and an attempt that is long over ends at the first check.
      set: started => this.#show(new Attempt(started)),
    })
  }

  /** An attempt ends with its page, and another one begins anew. */
  get isUnsent() {
    return !!this.#attempt?.hasAnswers
  }

  readonly loss = 'Your quiz attempt will end.'

  letGo() {
    this.#show(undefined)
  }

  hostDisconnected() {
    this.#attempt?.end()
  }

  async start(topic: QuizTopic) {
    if (!topic.id) return lmsAlert(notConfigured)
    const { signal } = this.#host
    try {
      // Uses the page's signal, since there is no attempt yet that could lend its own.
      const { quizattemptid, usageid } = await fetchAllQuizAttemptId(topic.id, signal)
      const questions = await fetchAllQuestions(usageid, signal)
      // Must come before the attempt is made: its `question` relies on there being one at the
      // index.
      if (!questions.length) return lmsAlert({ message: 'Questions are not configured' })
      // Taken after the questions have come, so a slow connection costs the learner no time. A
      // limit of 300 s gives a deadline 300,000 ms from now.
      const deadline = Date.now() + this.#kind.seconds(topic) * 1000
      const none = { index: 0, answers: [], accepted: [] }
      this.#show(new Attempt({ id: quizattemptid, topic, questions, deadline, ...none }))
    } catch (error) {
      if (!(error instanceof RequestError)) throw error
      lmsAlert({ message: failureText(error) })
    }
  }

  #show(attempt?: Attempt) {
    this.#forgetMissing()
    // If the old timer ran on, the end of its time would clear the attempt that has taken its
    // place.
    this.#attempt?.end()
    this.#attempt = attempt
    this.#host.requestUpdate()
    if (!attempt) return
    every(1000, () => this.#isInTime(attempt), attempt.signal)
    onBack(() => this.#showPrevQues(attempt), attempt.signal)
  }

  /** Ends an attempt whose time is over. That sends nothing. */
  #isInTime(attempt: Attempt) {
    // Runs with each tick of the timer, so that the time left is drawn anew.
    this.#host.requestUpdate()
    // While the result is being fetched, zero seconds no longer end the attempt: a last answer
    // sent in time still gets its result.
    if (attempt.secondsLeft || this.#isFinishing) return true
    this.#show(undefined)
    secondPopupsClose()
    lmsAlert({ message: 'Quiz time out!!', thumb: 'down' })
    return false
  }

  #showPrevQues(attempt: Attempt) {
    // Answers are kept by index, so the earlier question shows its answer again. On the first
    // question, going back means leaving.
    if (attempt.started.index) attempt.started.index--
    else this.#leave(attempt)
    this.#host.requestUpdate()
    return true
  }

  async #leave(attempt: Attempt) {
    // While the learner is being asked, the time may run out or the result may come. The
    // comparison keeps a late yes from clearing an attempt that it was not meant for.
    if ((await mayDiscard(this.#host)) && attempt === this.#attempt) this.#show(undefined)
  }

  #submitQuiz = oneAtATime(async () => {
    const attempt = this.#attempt
    // The timer looks only once a second, so the time is checked here again before anything is
    // sent.
    if (!attempt || !this.#isInTime(attempt)) return
    if (!attempt.answer) return this.#tellOfMissing()
    if (!checkReadable(this.#host)) return
    try {
      // Reckoned before the await, because Previous can change the index while the answer is on
      // its way.
      const next = attempt.started.index + 1
      await attempt.send()
      // With the await, a failure in `#finish` lands in the catch below, and the learner may skip
      // there too.
      if (next === attempt.started.questions.length) return await this.#finish(attempt)
      attempt.started.index = next
      this.#host.requestUpdate()
    } catch (error) {
      if (!(error instanceof RequestError)) throw error
      await this.#offerToSkip()
    }
  })

  #tellOfMissing() {
    // Takes an earlier notice away first, so that repeated taps don't pile them up.
    this.#forgetMissing()
    this.#dropNotice = lmsToast('Please select an option', 'Quiz', 'warning')
    this.#host.requestUpdate()
  }

  #forgetMissing() {
    this.#dropNotice?.()
    this.#dropNotice = undefined
  }

  async #finish(attempt: Attempt) {
    this.#isFinishing = true
    // Resets the flag after a failure too; otherwise the time of an attempt that goes on would
    // never run out.
    const result = await attempt.finish().finally(() => {
      this.#isFinishing = false
    })
    // Ends the timer before the result is told, so that no time-out can cut in. The result is
    // already at hand and `submitModule` takes no signal.
    this.#show(undefined)
    if (result.status === 'passed') await submitModule(attempt.started.topic.cmid)
    // The learner may have left the page meanwhile; then neither the alert nor the way on belongs
    // on the screen.
    if (this.#host.isConnected) await this.#tell(result)
  }

  async #tell(result: QuizResult) {
    await lmsAlert(resultAlert(this.#kind, result))
    // Any other status takes no way: the attempt is gone, so the topics show again.
    if (result.status === 'passed' || result.status === 'failed') await this.#ways[result.status]?.()
  }

  async #offerToSkip() {
    const message = t('Something went technically wrong, do you want to skip this activity ?')
    if (!(await confirm({ title: t('Error'), message, btnText: t('Yes'), cancelText: t('No') }))) return
    this.#show(undefined)
    this.#ways.skipped()
  }

  topics(topics: QuizTopic[], isDone?: (topic: QuizTopic) => boolean) {
    return topics.map(topic =>
      topicRow(topic, this.#kind.seconds(topic), () => this.start(topic), isDone?.(topic)),
    )
  }

  /** The whole page while an attempt runs, else undefined. */
  question() {
    // The callbacks below keep to this attempt, even if another takes its place before they are
    // called.
    const attempt = this.#attempt
    return (
      attempt &&
      attemptScreen(attempt, {
        isMissing: !!this.#dropNotice && !attempt.answer,
        onAnswer: answer => {
          attempt.answer = answer
          this.#forgetMissing()
          this.#host.requestUpdate()
        },
        onPrevious: () => this.#showPrevQues(attempt),
        onNext: this.#submitQuiz,
      })
    )
  }
}
