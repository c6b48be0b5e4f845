import {
  asIs,
  count,
  list,
  named,
  optional,
  type Read,
  type Reader,
  record,
  shownText,
  text,
  yes,
} from '#server/read'
import { restricted } from '../readers'

declare global {
  interface LearningState {
    /** The course whose activities are shown. */
    currentCourseActivity?: LearningCourse
    /** The session of an instructor-led course that is being rated. */
    iltSessionsIddentity?: { id: string; name: string }
  }
}

const activity = { name: shownText, cmid: text, isRestricted: named('is_restricted', restricted) }

/** A document, a video or a package, by what the server calls its address. */
const content = (address: string, cmid = ['cmid']) =>
  record({ ...activity, cmid: named(cmid, text), address: named(address, text) })
export type Content = Read<ReturnType<typeof content>>

export const courseFile = content('file')
export const courseVideo = content('externalurl', ['cmid', 'id'])

/** `timelimit` is in seconds. */
export const quizTopic = record({
  ...activity,
  id: text,
  cmid: named(['cmid', 'id'], text),
  timelimit: count,
})
export type QuizTopic = Read<typeof quizTopic>

/** `presentation` holds the options of a choice, with "|" between them. */
const feedBackQues = record({ id: text, name: shownText, que_type: text, presentation: text })
export type FeedbackQuestion = Read<typeof feedBackQues>

/** Those whose keys are whole numbers come first, rising, as in any record. */
const questionsInOrder: Reader<FeedbackQuestion[]> = value =>
  list(feedBackQues)(typeof value === 'object' ? Object.values(value ?? {}) : [])

export const feedbackActivity = record({
  ...activity,
  id: named(['id', 'cmid'], text),
  questions: named('feedback_question', questionsInOrder),
})
export type FeedbackActivity = Read<typeof feedbackActivity>

/** A list that the server leaves out is not the same as an empty one. */
const given = <T, Wanted>(entry: Reader<T, Wanted>) => optional(list(entry))

export const course = record({
  id: text,
  fullname: shownText,
  summary: text,
  isEnrolled: named('is_enrolled', optional(yes)),
  isILT: yes,
  trainer_playerid: list(text),
  totalmodule: count,
  completedmodule: count,
  files: given(courseFile),
  videos: given(courseVideo),
  scorm: given(content('url', ['module_id'])),
  hvp: given(content('url', ['cmid', 'id'])),
  quizes: given(quizTopic),
  feedback: given(feedbackActivity),
  assign: given(record({ ...activity, id: text })),
  /** How many face-to-face activities there are; the text "0" and the number 0 differ. */
  f2f: asIs,
})
export type LearningCourse = Read<typeof course>
