import type { QuizTopic } from '../courses/course'
import { fetchResult, type Question, submitAllQuiz, submitAnswer } from './quiz.server'

/** A started attempt: its questions, the learner's answers, and the time that is left. */
export class Attempt {
  index = 0
  readonly topic: QuizTopic
  readonly questions: Question[]
  readonly #id: string
  /** By the clock, so that the time runs on while the app is in the background. */
  readonly #deadline: number
  readonly #answers: string[] = []
  readonly #accepted: string[] = []
  readonly #life = new AbortController()

  constructor(id: string, topic: QuizTopic, questions: Question[], seconds: number) {
    this.#id = id
    this.topic = topic
    this.questions = questions
    this.#deadline = Date.now() + seconds * 1000
  }

  /** Its timer and its requests hang on this. */
  get signal() {
    return this.#life.signal
  }

  end() {
    this.#life.abort()
  }

  get secondsLeft() {
    return Math.max(0, Math.round((this.#deadline - Date.now()) / 1000))
  }

  get question() {
    return this.questions[this.index]!
  }

  get isLast() {
    return this.index === this.questions.length - 1
  }

  get answer() {
    return this.#answers[this.index] ?? ''
  }

  set answer(answer: string) {
    this.#answers[this.index] = answer
  }

  get hasAnswers() {
    return this.#answers.some(Boolean)
  }

  /** Sends the answer on show, unless the server has it already. */
  async send() {
    const { index, question, answer } = this
    if (this.#accepted[index] !== answer) await submitAnswer(question, answer, this.signal)
    this.#accepted[index] = answer
  }

  async finish() {
    await submitAllQuiz(this.#id, this.signal)
    return fetchResult(this.#id, this.signal)
  }
}
