/*
 * Starts a quiz attempt, fetches its questions, sends the answers, closes it and reads its result.
 * These requests go through `ask`, which ties them to the caller's signal and has `resend` repeat
 * what failed on its way. The reply to the start carries two ids: `usageid` fetches the questions,
 * `quizattemptid` finishes the attempt and reads the result. Each question brings the id under
 * which its answer goes back.
 */
import { loading } from '#frame/loader'
import { isRefusal, needNetwork, RequestError } from '#server/errors'
import {
  count,
  inside,
  list,
  map,
  named,
  number,
  type Read,
  type Reader,
  record,
  shownText,
  text,
  unread,
} from '#server/read'
import { type Answering, type Asked, harmless, own, quiet } from '#server/servers'
import { learningServerRequest, setModuleCompleted } from '../learning.server'
import { word } from '../readers'

/**
 * Counts the first send too, so at most three repeats follow it.
 */
const mostSends = 4

/** Sends again by itself what failed on its way; a refusal stands. */
async function resend<T>(send: () => Promise<T>) {
  // Has no end condition of its own: the return or the throw below leaves it.
  for (let sends = 1; ; sends++) {
    // Stands outside the try: an error from here goes straight to the caller and is not repeated.
    await needNetwork()
    try {
      // The await is needed, or a rejected send would pass the catch by. `loading()` is called
      // anew for each send, and what it returns runs when that send settles.
      return await send().finally(loading())
    } catch (error) {
      if (sends === mostSends || !(error instanceof RequestError) || isRefusal(error)) throw error
    }
  }
}

const ask = <Name extends string, T, Wanted>(
  name: Name,
  fields: Record<string, string>,
  reader: Reader<T, Wanted>,
  signal: AbortSignal,
  asked?: Asked,
): Answering<T, { [Key in Name]: Wanted }> =>
  resend(() => learningServerRequest(name, fields, reader, { quiet: true, signal, ...asked }))

const startedAttempt = record({
  quizattemptid: text,
  /** Its questions may go by a number of their own. */
  usageid: named(['usageid', 'quizattemptid'], text),
})

/** Starts an attempt. */
export const fetchAllQuizAttemptId = (quizid: string, signal: AbortSignal) =>
  ask('start_attempt', { quizid }, startedAttempt, signal)

const question = record({
  questionatmpid: text,
  qtype: text,
  questiontext: shownText,
  maxlength: number,
  options: list(record({ sequence: text, answer: shownText })),
})
export type QuizQuestion = Read<typeof question>

const questions = inside('questions', list(question))

export const fetchAllQuestions = (usageid: string, signal: AbortSignal) =>
  ask('get_attempt_questions', { usageid }, questions, signal)

/** The answer is the sequence number of an option, or a text. */
export const submitAnswer = ({ questionatmpid }: QuizQuestion, answer_data: string, signal: AbortSignal) =>
  ask('attempt_question', { answer_data, questionatmpid }, unread, signal, harmless)

export const submitAllQuiz = (quizattemptid: string, signal: AbortSignal) =>
  ask('finish_attempt', { quizattemptid }, unread, signal, own)

const result = record({ status: word, percent: count, message: text })
export type QuizResult = Read<typeof result>

export const fetchResult = (quizattemptid: string, signal: AbortSignal) =>
  ask('get_attempt_result', { quizattemptid }, result, signal)

/** The learner hears nothing of a failure. */
export const submitModule = (cmid: string) => resend(() => setModuleCompleted(cmid)).catch(() => {})

/**
 * One filled field keeps a record; it goes only when all three are empty.
 */
const grades = map(
  record({ attempts: list(record({ attempted_date: text, result: text, marks_obtained: text })) }),
  ({ attempts }) => attempts.filter(attempt => Object.values(attempt).some(Boolean)),
)

/** The learner's earlier attempts, without the records that hold nothing. */
export const fetchGrades = (quizid: string) =>
  learningServerRequest('get_quiz_grades', { quizid }, grades, quiet)
