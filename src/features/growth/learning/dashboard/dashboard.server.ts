/*
 * Asks the learning server for notifications and team progress, and defines how each reply is
 * read. Every request hands its reader to `learningServerRequest`, and the exported types derive
 * from the same readers, so a changed field reaches the pages through the types.
 */
import {
  count,
  inside,
  list,
  map,
  named,
  number,
  type Read,
  record,
  shownText,
  text,
  unread,
} from '#server/read'
import { quiet } from '#server/servers'
import { learningServerRequest } from '../learning.server'
import { unixTime } from '../readers'

/**
 * The plain message is looked for under three field names.
 */
const notification = record({
  id: text,
  subject: shownText,
  message: named(['fullmessage', 'smallmessage', 'text'], text),
  fullmessagehtml: text,
  userfromfullname: text,
  timecreated: unixTime,
})
export type LmsNotification = Read<typeof notification>

/** "1" asks for those that were read, "0" for the others. */
export const fetchNotifications = (read: '0' | '1') =>
  learningServerRequest('get_notifications', { read }, inside('messages', list(notification)), quiet)

export const markLearningNotificationRead = (notificationid: string) =>
  learningServerRequest('mark_notification_read', { notificationid }, unread, quiet)

/**
 * Shared by the team and its members. A missing `finalCompletionpercent` becomes 1, while a
 * reported 0 stays 0.
 */
const totalFields = {
  TotalModule: count,
  TotalCompleteModule: count,
  finalCompletionpercent: map(number, percent => percent ?? 1),
  TotalCourses: count,
  TotalCompletedCourses: count,
  CoursesCompletionpercent: count,
}
const totals = record(totalFields)
export type Totals = Read<typeof totals>

/**
 * A missing or empty name becomes "-".
 */
const myTeammate = record({ employee_code: text, name: map(text, name => name || '-'), ...totalFields })

export const fetchTeamData = () =>
  learningServerRequest('get_team_progress', {}, inside('members', list(myTeammate)), quiet)

export const fetchOverAllTeamData = () => learningServerRequest('get_team_totals', {}, totals, quiet)
