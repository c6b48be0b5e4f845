import type { QuizTopic } from '../courses/course'
import { fetchResult, type QuizQuestion, submitAllQuiz, submitAnswer } from './quiz.server'

/** All that an attempt goes on with, also after the phone has ended the app. */
export interface Started {
  id: string
  topic: QuizTopic
  questions: QuizQuestion[]
  /** By the clock, so that the time runs on while the app is in the background. */
  deadline: number
  index: number
  answers: string[]
  accepted: string[]
}

/** A started attempt: its questions, the learner's answers, and the time that is left. */
export class Attempt {
  readonly started: Started
  readonly #life = new AbortController()

  constructor(started: Started) {
    this.started = started
  }

  /** Its timer and its requests hang on this. */
  get signal() {
    return this.#life.signal
  }

  end() {
    this.#life.abort()
  }

  get secondsLeft() {
    return Math.max(0, Math.round((this.started.deadline - Date.now()) / 1000))
  }

  get question() {
    return this.started.questions[this.started.index]!
  }

  get answer() {
    return this.started.answers[this.started.index] ?? ''
  }

  set answer(answer: string) {
    this.started.answers[this.started.index] = answer
  }

  get hasAnswers() {
    return this.started.answers.some(Boolean)
  }

  /** Sends the answer on show, unless the server has it already. */
  async send() {
    const { question, answer } = this
    const { index, accepted } = this.started
    if (accepted[index] !== answer) await submitAnswer(question, answer, this.signal)
    accepted[index] = answer
  }

  async finish() {
    await submitAllQuiz(this.started.id, this.signal)
    return fetchResult(this.started.id, this.signal)
  }
}
