/*
 * Runs quizzes from the first question to the grade. Starting an attempt stores it in the
 * company's list, and the later calls find it there by id: fetch the questions, answer them in
 * whatever order, finish, then read the result. Finishing closes the attempt to further answers
 * and is required before a result or grade is shown. Marks aren't stored but worked out from the
 * answers when asked for.
 */
import { dayFirst } from '#suite/sent'
import { type Asking, kept, refuse } from '#suite/suite'
import { asMarkup, type Module } from './catalogue'
import { forLearners } from './learner'

interface Question {
  qtype: string
  text: string
  options?: string[]
  maxlength?: number
  /** The right option, or what a typed answer must hold. */
  right: string | RegExp
}

/**
 * `right` is the position in `options`, counted from 0 and turned into text because answers are
 * compared strictly as text: for `alarm`, 1 means leaving by the nearest exit. Two options make it
 * a true-or-false question.
 */
const choice = (text: string, options: string[], right: number): Question => ({
  qtype: options.length === 2 ? 'truefalse' : 'multichoice',
  text,
  options,
  right: String(right),
})

const alarm = choice(
  'What do you do when the alarm sounds?',
  ['Finish the job', 'Leave by the nearest exit', 'Take the lift'],
  1,
)
const guard = choice('A guard may be taken off a running machine.', ['True', 'False'], 1)

/** By their modules. */
const quizzes: Record<number, { timelimit: number | null; questions: Question[] }> = {
  13: {
    timelimit: 120,
    questions: [
      choice(
        'A supplier offers you a costly gift. What do you do?',
        ['Accept it', 'Decline and report it', 'Share it'],
        1,
      ),
      choice('Anybody may stop work that is unsafe.', ['True', 'False'], 0),
      { qtype: 'essay', text: 'Whom do you tell of a concern?', right: /manager|hr/i },
    ],
  },
  1051: {
    timelimit: 300,
    questions: [
      alarm,
      guard,
      { qtype: 'shortanswer', text: 'What protects your head?', maxlength: 30, right: /helmet|hard hat/i },
      {
        qtype: 'longanswer',
        text: 'What do you do about oil & water on the floor?',
        maxlength: 200,
        right: /clean|report/i,
      },
      { qtype: 'essay', text: 'Why do near misses matter?', right: /\w+ \w+ \w+/ },
    ],
  },
  1052: { timelimit: null, questions: [guard] },
  1053: { timelimit: 60, questions: [alarm, guard] },
  1054: { timelimit: 0, questions: [] },
}

export const quizRecord = ({ cmid }: Module) => ({
  id: cmid,
  timelimit: quizzes[cmid]?.timelimit,
})

interface Attempt {
  id: number
  learner: string
  quizId: number
  questions: Question[]
  answers: string[]
  finishedAt?: number
}

const attemptsOf = kept((): Attempt[] => [])

/**
 * Matching the learner as well means that somebody else's attempt is refused just like one that
 * doesn't exist.
 */
const attemptOf = ({ company, person }: Asking, id: unknown) =>
  attemptsOf(company).find(attempt => attempt.id === Number(id) && attempt.learner === person.code) ??
  refuse('There is no such attempt.')

function resultOf({ questions, answers }: Attempt) {
  const marks = questions.filter(({ right }, index) => {
    // Questions may be skipped or answered out of order, which leaves gaps in `answers`.
    const answer = answers[index] ?? ''
    return typeof right === 'string' ? answer === right : right.test(answer)
  }).length
  // Three of five right gives 60 and passes; one of two gives 50 and fails. A quiz without
  // questions divides by 1 and gives 0.
  const percent = Math.round((100 * marks) / (questions.length || 1))
  return { marks, percent, status: percent >= 60 ? 'passed' : 'failed' }
}

export const lms = forLearners({
  start_attempt({ company, person, body }) {
    const quizId = Number(body.quizid)
    const { questions } = quizzes[quizId] ?? refuse('There is no such quiz.')
    const attempts = attemptsOf(company)
    // Ids stay unique as long as attempts are never removed from the list.
    const id = attempts.length + 1
    attempts.push({ id, learner: person.code, quizId, questions, answers: [] })
    return { quizattemptid: id }
  },

  get_attempt_questions(asking) {
    // `right` is left out of what is sent. Question ids carry two numbers: the second question of
    // attempt 3 is 3 * 100 + 1 = 301, which leaves room for 100 questions per attempt.
    const { id, questions } = attemptOf(asking, asking.body.usageid)
    return {
      questions: questions.map(({ qtype, text, options, maxlength }, index) => ({
        questionatmpid: id * 100 + index,
        qtype,
        questiontext: asMarkup(text),
        maxlength: maxlength ?? null,
        options: options?.map((answer, sequence) => ({ sequence, answer })) ?? null,
      })),
    }
  },

  attempt_question(asking) {
    const { questionatmpid, answer_data } = asking.body
    // Undoes that id: 301 / 100 rounds down to attempt 3, and the remainder 1 is the question's
    // position.
    const attempt = attemptOf(asking, Math.floor(questionatmpid / 100))
    if (attempt.finishedAt) refuse('This attempt is finished.')
    // Answering again replaces the earlier answer until the attempt is finished.
    attempt.answers[questionatmpid % 100] = answer_data
    return { status: true }
  },

  finish_attempt(asking) {
    const attempt = attemptOf(asking, asking.body.quizattemptid)
    if (attempt.finishedAt) refuse('This attempt is already finished.')
    attempt.finishedAt = asking.company.now()
    return {}
  },

  get_attempt_result(asking) {
    const attempt = attemptOf(asking, asking.body.quizattemptid)
    const { status, percent } = resultOf(attempt)
    return attempt.finishedAt ? { status, percent, message: null } : refuse('This attempt is not finished.')
  },

  get_quiz_grades: ({ company, person, body }) => ({
    attempts: attemptsOf(company)
      .filter(
        ({ learner, quizId, finishedAt }) =>
          learner === person.code && quizId === Number(body.quizid) && finishedAt,
      )
      .map(attempt => {
        const { status, marks } = resultOf(attempt)
        const result = status === 'passed' ? 'Passed' : 'Failed'
        // The filter lets through finished attempts alone, hence the `!`. The mark is the number
        // of right answers, not the percentage.
        return { attempted_date: dayFirst(attempt.finishedAt!), result, marks_obtained: marks }
      }),
  }),
})

export const open = Object.keys(lms)
