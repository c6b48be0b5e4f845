/*
 * Builds the parts that show handed-in work: the status badge, the yes-or-no question, file rows,
 * remarks and the card of an earlier attempt. For a card, the attempt's files are gathered first,
 * then turned into attachment rows, and each row checks the file's type when it is opened. The
 * same badge and work parts serve the current submission, so both look alike.
 */
import { lines } from '#base/lines'
import { textMessages } from '#base/texts'
import { confirm } from '#frame/popups'
import { richText } from '#frame/richText'
import { html, nothing, t } from '#frame/view'
import { type Attachment, attachmentRow } from '#ui/attachments'
import { badge, type Tone } from '#ui/badge'
import { momentName } from '#ui/dayName'
import { fileNameIn } from '#ui/documents'
import { facts } from '#ui/facts'
import { lmsAlert } from '../alerts'
import { openInViewer } from '../viewer'
import type { EarlierAttempt, SubmittedFile } from './assignments.server'
import { viewingFault } from './rules'

const { messageButton } = textMessages

const statuses: Record<string, [Tone, string]> = {
  draft: ['warning', 'Draft'],
  submitted: ['success', 'Submitted'],
  reopened: ['warning', 'Reopened'],
}

/**
 * A status outside the table, the empty one included, reads "Not submitted".
 */
export const submissionBadge = (status: string) =>
  badge(...(statuses[status] ?? ['secondary', 'Not submitted']))

/**
 * Translates the question itself, so callers pass the untranslated text.
 */
export const askYesOrNo = (question: string) =>
  confirm({ title: t(question), btnText: t(messageButton.yes), cancelText: t(messageButton.no) })

function openFile(address: string) {
  // The type is checked on opening and not when the row is built, so a file that can't be shown is
  // still listed and explains itself in an alert.
  const message = viewingFault(address)
  return message ? lmsAlert({ message }) : openInViewer(address, ' ')
}

/**
 * The name falls back from the given file name to the one in the address, and then to a general
 * word.
 */
export const submittedFile = (file: SubmittedFile): Attachment<SubmittedFile> => ({
  name: file.filename || fileNameIn(file.url) || t('File'),
  data: file,
  open: () => openFile(file.url),
})

/** What the learner handed in. */
export const work = (text: unknown, files: SubmittedFile[]) => html`
  ${text ? html`<div class="rich-text">${text}</div>` : nothing}
  ${files.map(file => attachmentRow(submittedFile(file)))}`

const remark = (label: string, text: unknown) =>
  html`<div class="box py-2"><div><small>${t(label)}</small><div class="rich-text">${text}</div></div></div>`

function gradeOf({ grade, outoff }: EarlierAttempt) {
  // Only a missing grade means not graded; zero is a real one, so 0 out of 10 reads "0 / 10".
  // Without a maximum the grade stands alone.
  if (grade === undefined) return t('Not graded')
  return outoff ? `${grade} / ${outoff}` : grade
}

/** What the teacher wrote last, which the next attempt is to answer. */
export function lastTeacherComment(attempts: EarlierAttempt[]) {
  // toSorted leaves the caller's array as it is. A missing number counts as 0, and equal numbers
  // keep their order.
  const inOrder = attempts.toSorted((one, other) => (one.attemptnumber ?? 0) - (other.attemptnumber ?? 0))
  // The newest attempt may have no comment yet, so the search goes back: with comments on attempts
  // 0 and 1 but none on 2, that of 1 is shown.
  const text = inOrder.findLast(one => one.teacher_comment)?.teacher_comment
  return text ? remark("Teacher's comment", richText(text)) : nothing
}

/** The one file of an attempt may stand apart, among the others, or in both places. */
const filesOf = ({ file_url, stud_file }: EarlierAttempt) =>
  !stud_file.url || file_url.some(({ url }) => url === stud_file.url) ? file_url : [stud_file, ...file_url]

export function lmsAssignmentItem(attempt: EarlierAttempt, index: number) {
  // Attempt numbers start at 0 and are shown one higher. The position in the list stands in only
  // where the number is undefined, which is why the function can be given straight to map.
  const { attemptnumber = index, formated_onlinetext, onlinetext, teacher_comment } = attempt
  // Formatted text wins over plain text, which goes through `lines`. With neither, the value is
  // falsy and `work` leaves the text block out.
  const written = formated_onlinetext ? richText(formated_onlinetext) : onlinetext && lines(onlinetext)
  return html`<article class="card card-body gap-3">
    <div class="d-flex align-items-center justify-content-between gap-2">
      <h3 class="h2">${`${t('Attempt')} ${attemptnumber + 1}`}</h3>
      ${submissionBadge(attempt.status)}
    </div>
    ${facts(
      {
        Grade: gradeOf(attempt),
        'Graded by': attempt.grader,
        'Submitted on': momentName(attempt.attempt_time),
        'Graded on': momentName(attempt.grade_time),
      },
      { isInPairs: true },
    )}
    ${work(written, filesOf(attempt))}
    ${teacher_comment ? remark("Teacher's comment", richText(teacher_comment)) : nothing}
    ${[attempt.stud_comment, ...attempt.student_comments.map(({ content }) => content)]
      .filter(Boolean)
      .map(comment => remark('Your comment', lines(comment)))}
  </article>`
}
