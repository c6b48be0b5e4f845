/*
 * Exchanges self-appraisals with the server: the user's roles page by page, the questions of one
 * role, the answers, and the file that goes with them. The cdsRequestId of a role's row links
 * these calls, so callers pass the row itself and not an id. The year is not a parameter either;
 * it is taken from the chosen year when a request is made, so a request follows a change of year.
 */
import { t } from '#base/translate'
import { toastAlert } from '#frame/toast'
import { formWith } from '#server/formWith'
import {
  asIs,
  count,
  id,
  list,
  map,
  optional,
  type Read,
  record,
  reply,
  rowsWith,
  text,
  unread,
  yes,
} from '#server/read'
import { serverDay } from '#server/readDates'
import { harmless, microService, own } from '#server/servers'
import { inYear, ofYear, pageOf, readOfYear, submitAppraisal, submitFailed } from '../appraisalService'
import { chosenYear } from '../years'

/**
 * The request id is kept as it came, since it is only handed back to the server.
 */
const appraisedRole = record({
  roleDescription: text,
  startDate: serverDay,
  endDate: serverDay,
  isFinalize: yes,
  cdsRequestId: asIs,
})
export type AppraisedRole = Read<typeof appraisedRole>

export const getSelfAppraisalRoles = (page: number) =>
  readOfYear('getSelfAppraisalRoles', pageOf(page), list(appraisedRole), { zeroIsNone: true })

/**
 * A question whose reply has no isApplicable counts as applicable: absent becomes true, while an
 * explicit false stays false and askedInOrder then leaves the question out.
 */
const question = record({
  questionId: id,
  question: text,
  seqNo: count,
  isApplicable: map(optional(yes), is => is ?? true),
  isMandatory: yes,
  response: text,
})
export type AppraisalQuestion = Read<typeof question>

/**
 * Both the questions' reply and the upload's reply carry these two fields.
 */
const fileFields = { filePath: text, fileName: text }

export const getSelfAppraisalQuesList = ({ cdsRequestId }: AppraisedRole) =>
  readOfYear(
    'getSelfAppraisalQuesList',
    { CDSRequestId: cdsRequestId },
    record({ questions: rowsWith('questionId', question), ...fileFields }),
  )

/**
 * Only the id and the answer of each question are sent. A draft adds its own success message; for
 * a submission the spread of false adds nothing.
 */
export const saveSelfAppraisal = (
  { cdsRequestId }: AppraisedRole,
  questions: AppraisalQuestion[],
  isFinalize: boolean,
) =>
  submitAppraisal(
    'saveSelfAppraisal',
    {
      ...ofYear(),
      cdsRequestId,
      isFinalize,
      responses: questions.map(({ questionId, response }) => ({ questionId, response })),
    },
    { ...own, ...(!isFinalize && { done: 'Data saved successfully' }) },
  )

/** Gives the name under which the file is shown. */
export async function uploadSelfAppraisalFile({ cdsRequestId }: AppraisedRole, file: File) {
  // The id may be of any type as it was read, so it is turned into text for the form field.
  const form = formWith({ assessmentYearId: chosenYear(), cdsRequestId: text(cdsRequestId), file })
  const stored = await microService.post('uploadSelfAppraisalFile', form, record(fileFields), {
    fallback: submitFailed,
    ...harmless,
  })
  // The user's own file name stands in when the server returns none.
  return stored.fileName || file.name
}

export async function deleteSelfAppraisalFile({ cdsRequestId }: AppraisedRole) {
  const query = { ...inYear(), CDSRequestId: cdsRequestId }
  const fallback = 'Error while deleting file'
  // Only the message of the reply is read, and a standard text is shown when it is empty.
  const { message } = await microService.get('deleteSelfAppraisalFile', query, reply(unread), { fallback })
  toastAlert(t(message || 'File deleted successfully'), 3000)
}
