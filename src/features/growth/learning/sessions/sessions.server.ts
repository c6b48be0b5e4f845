import { now } from '#base/clock'
import {
  map,
  number,
  optional,
  type Read,
  record,
  rowsWith,
  shownText,
  text,
  unread,
  yes,
} from '#server/read'
import { harmless, quiet } from '#server/servers'
import { getLmsServerUrls, learningServerRequest } from '../learning.server'
import { learningChange } from '../learningChange'
import { unixTime } from '../readers'

const session = record({
  id: text,
  name: shownText,
  timestart: unixTime,
  timefinish: unixTime,
  venue: shownText,
  trainer_name: text,
  seats_left: number,
  is_signedup: optional(yes),
})
export type ClassroomSession = Read<typeof session>

const sessions = map(record({ status: yes, facetoface: rowsWith('id', session) }), reply =>
  reply.status ? reply.facetoface : [],
)

/** A course's classroom trainings go by the course's own id. */
export const fetchCourseSessions = async (facetoface_id: string) =>
  learningServerRequest(
    'get_course_facetoface_session',
    { facetoface_id, userid: (await getLmsServerUrls()).userId },
    sessions,
    quiet,
  )

/** When the learner's next session of a course begins, if she has signed up for one. */
export async function nextSession(courseid: string) {
  const own = (await fetchCourseSessions(courseid)).filter(({ is_signedup }) => is_signedup)
  const starts = own.flatMap(({ timestart, timefinish = timestart }) =>
    timestart && timefinish! > now() ? timestart : [],
  )
  return starts.length ? Math.min(...starts) : undefined
}

export const signUp = (session_id: string) =>
  learningChange('facetoface_signup', { session_id }, unread, harmless)

/** The learner's own sessions of a course that have begun. */
export const getFeedbackSessions = (courseid: string) =>
  learningServerRequest('get_ilt_feedback_sessions', { courseid }, sessions, quiet)
