import { after, every } from '#base/scope'
import { placeTaken } from '#frame/secondTap'
import type { CertificateQuestion } from '../lifeCertificate.server'

const countdownStep = 900

/** How long a question stands, in ms. The last one ends with its countdown. */
const timeFor = ({ timeInSecond }: CertificateQuestion, isLast: boolean) =>
  isLast ? (timeInSecond + 1) * countdownStep : timeInSecond * 1000 + 1

/** No recording is longer than this, in ms. */
const timeLimit = (questions: CertificateQuestion[]) =>
  questions.reduce((sum, one) => sum + one.timeInSecond * 1000, 2000)

/** Asks the questions one after the other, from the moment that it is made. */
export class RecordedInterview {
  #index = 0
  /** What the countdown shows; nothing before its first step and after its last. */
  count?: number
  /** Settles after the last question, or where `signal` ends first. */
  readonly ended: Promise<unknown>
  readonly #questions: CertificateQuestion[]
  readonly #onChange: () => void
  readonly #running = new AbortController()
  #questionTimers: (() => void)[] = []

  constructor(questions: CertificateQuestion[], onChange: () => void, signal: AbortSignal) {
    this.#questions = questions
    this.#onChange = onChange
    this.ended = new Promise(resolve => this.#running.signal.addEventListener('abort', resolve))
    signal.addEventListener('abort', this.#finish)
    after(timeLimit(questions), this.#finish, this.#running.signal)
    this.#ask()
  }

  /** Counted from 1. */
  get number() {
    return this.#index + 1
  }

  get question() {
    return this.#questions[this.#index]!.question
  }

  get isLast() {
    return this.number === this.#questions.length
  }

  get isOver() {
    return this.#running.signal.aborted
  }

  /** Goes on to the next question; after the last one, it ends. */
  next = () => {
    if (this.isLast) return this.#finish()
    // A double tap on "Skip" leaves the next question to be answered.
    placeTaken()
    this.#index++
    this.#ask()
  }

  #finish = () => this.#running.abort()

  #ask() {
    const question = this.#questions[this.#index]!
    const { signal } = this.#running
    let left = question.timeInSecond
    const step = () => this.#show(left > 0 ? left-- : undefined)
    for (const stop of this.#questionTimers) stop()
    this.#questionTimers = [
      every(countdownStep, step, signal),
      after(timeFor(question, this.isLast), this.next, signal),
    ]
    this.#show(undefined)
  }

  #show(count?: number) {
    this.count = count
    this.#onChange()
  }
}
