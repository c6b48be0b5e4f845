import { list, type Read, record, shownText, unread } from '#server/read'
import { quiet } from '#server/servers'
import { courseFile, courseVideo, feedbackActivity, quizTopic } from '../courses/course'
import { learningServerRequest } from '../learning.server'

/** The induction of new joiners. Of its videos and documents the first counts. */
const mandatoryCourse = record({
  fullname: shownText,
  url: list(courseVideo),
  files: list(courseFile),
  quiz: list(quizTopic),
  feedback: list(feedbackActivity),
})
export type MandatoryCourse = Read<typeof mandatoryCourse>

export const getMandatoryCourse = () => learningServerRequest('mandatory_course', {}, mandatoryCourse, quiet)

export const markMandatoryAsCompleted = () =>
  learningServerRequest('update_mandatory_course_status', {}, unread)

/** Whether a video can be had from its address. */
export const urlExists = (address: string) =>
  fetch(address, { method: 'HEAD' }).then(
    ({ ok }) => ok,
    () => false,
  )
