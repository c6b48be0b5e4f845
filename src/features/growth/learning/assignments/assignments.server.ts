import {
  inside,
  list,
  number,
  type Read,
  type Reader,
  record,
  rowsWith,
  shownText,
  text,
  unread,
  yes,
} from '#server/read'
import { harmless, own, quiet } from '#server/servers'
import { learningServerRequest, markIfMissing } from '../learning.server'
import { learningChange } from '../learningChange'
import { unixTime, word } from '../readers'

declare global {
  interface LearningState {
    selectedAssignmentModel?: Assignment
    currentAssignment?: AssignmentDetails
  }
}

const assignment = record({
  id: text,
  name: shownText,
  CourseTitle: shownText,
  duedate: unixTime,
  /** Of the learner's latest attempt: "new", "draft", "submitted" or "reopened". */
  status: word,
  alwaysshowdescription: yes,
  unformatted_intro: text,
  requiresubmissionstatement: yes,
  /** Saving doesn't submit. */
  submissiondrafts: yes,
})
export type Assignment = Read<typeof assignment>

/** Those of one course, or of all that the learner takes. */
export const getAssignments = (courseid = '') =>
  learningServerRequest(
    'get_assignments',
    { courseid },
    inside('assignments', rowsWith('id', assignment)),
    quiet,
  )

const fileRecord = record({ itemid: text, filename: text, url: text })
export type SubmittedFile = Read<typeof fileRecord>

/** Some come as their address alone. */
const storedFile: Reader<SubmittedFile> = value =>
  fileRecord(typeof value === 'string' ? { url: value } : value)

const comment = record({ id: text, content: text, timecreated: unixTime })
export type LearnerComment = Read<typeof comment>

const submission = {
  status: word,
  attempt_time: unixTime,
  onlinetext: text,
  file_url: rowsWith('url', storedFile),
  student_comments: list(comment),
}

const earlierAttempt = record({
  ...submission,
  /** Counted from 0. */
  attemptnumber: number,
  formated_onlinetext: text,
  grader: text,
  grade: number,
  outoff: number,
  grade_time: unixTime,
  teacher_comment: text,
  stud_comment: text,
  stud_file: storedFile,
})
export type EarlierAttempt = Read<typeof earlierAttempt>

/** The digits that a text begins with; none for 0. */
const limit: Reader<number | undefined> = value => Math.max(0, Number.parseInt(text(value), 10)) || undefined

const details = record({
  cmid: text,
  /** In characters. */
  wordlimit: limit,
  onlinetext_enabled: Boolean,
  ongoingAssignment: record(submission),
  prevSubmittedAssignment: list(earlierAttempt),
})
export type AssignmentDetails = Read<typeof details>

export const askForDetails = (assignmentid: string) =>
  learningServerRequest('get_assignment_details', { assignmentid }, details, quiet)

/** Work that was handed in counts from here on, whatever became of the request that handed it in. */
export async function getAssignmentDetails(assignmentid: string) {
  const found = await askForDetails(assignmentid)
  if (found.ongoingAssignment.status === 'submitted' && Number(found.cmid)) markIfMissing(found.cmid)
  return found
}

/** The file belongs to the submission only once that is saved. */
export const uploadAssignmentFile = (assignmentid: string, file: File) =>
  learningChange('upload_assignment_file', { assignmentid, file }, inside('file', storedFile))

export const deleteFile = ({ itemid }: SubmittedFile) =>
  learningServerRequest('delete_assignment_file', { itemid }, unread, quiet)

export const saveAssignment = (fields: { assignmentid: string; onlinetext: string; itemids: string }) =>
  learningChange('save_assignment', fields, unread, harmless)

export const submitSubmission = (assignmentid: string) =>
  learningChange('submit_assignment', { assignmentid }, unread, own)

export const addComment = (assignmentid: string, content: string) =>
  learningChange('add_stud_comment', { assignmentid, content }, unread)

export const deleteComment = (comment_id: string) =>
  learningChange('delete_stud_comment', { comment_id }, unread)
