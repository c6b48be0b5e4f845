/*
 * Keeps the rules for handing in an assignment: which files and texts are accepted, what the
 * learner is asked, and how the time to the due date is worded. One list of file types serves both
 * choosing and viewing, so the two can't drift apart.
 */
import { textMessages } from '#base/texts'
import { t } from '#base/translate'
import type { FileRule } from '#device/chosenFiles'
import { remarkText } from '#ui/remarkText'
import type { Assignment } from './assignments.server'

const { messages } = textMessages

/**
 * Without dots, as `endings` and the viewing message use them; the names are matched against the
 * dotted forms.
 */
const types = ['pdf', 'ppt', 'pptx', 'doc', 'docx', 'txt', 'xlsx', 'xls']
const extensions = types.map(type => `.${type}`)

const isAllowed = (name: string) => extensions.some(extension => name.toLowerCase().endsWith(extension))

/** What may be handed in. */
export const submittable: FileRule = {
  endings: types,
  most: 5 * 1024 * 1024,
  title: textMessages.messageTitle.errorTitle,
  typeText: name =>
    t('Sorry, {name} is invalid, allowed extensions are: {extensions}', {
      name,
      extensions: extensions.join(', '),
    }),
}

/** Why a submitted file can't be shown. */
export function viewingFault(address: string) {
  // Everything from the first "?" or "#" is cut off, so "/a/report.docx?token=1.2" is judged as
  // "/a/report.docx". No result means that the file may be shown.
  if (!isAllowed(address.replace(/[?#].*/, '')))
    return t('Not supported file type, allowed extensions are: ') + types.join(', ')
}

export function onlineTextFault(text: string) {
  // Text of nothing but spaces counts as empty. Other text goes on untrimmed to the check of
  // remarkText.
  if (!text.trim()) return 'Please fill the text form.'
  return remarkText.fault?.(text)
}

type Terms = Pick<Assignment, 'requiresubmissionstatement' | 'submissiondrafts'>

/**
 * Drafts play no part here, since this question is asked at the moment of handing in.
 */
export const submitQuestion = ({ requiresubmissionstatement }: Terms) =>
  requiresubmissionstatement
    ? messages.assignmentWorkAcknowledged
    : 'Are you sure that you want to submit this assignment work ?'

/** Where there are no drafts, saving submits. */
export const saveQuestion = ({ requiresubmissionstatement, submissiondrafts }: Terms) =>
  requiresubmissionstatement && !submissiondrafts
    ? messages.assignmentWorkAcknowledged
    : messages.assignmentWork

function calcTimeDiffBtwTimeStamps(from: number, to: number) {
  // Milliseconds become whole minutes, regardless of direction. 183,659 seconds give 3060 minutes:
  // 2 days, 51 % 24 = 3 hours and 0 minutes.
  const minutes = Math.floor(Math.abs(to - from) / 60_000)
  return { days: Math.floor(minutes / 1440), hours: Math.floor(minutes / 60) % 24, minutes: minutes % 60 }
}

/** 2 days 3 hours, or 3 hours 1 minute. */
export function distanceText(from: number, to: number) {
  const { days, hours, minutes } = calcTimeDiffBtwTimeStamps(from, to)
  // Only 1 takes the singular, so zero reads "0 minutes". The plural is looked up as a text of its
  // own, so translations need both forms.
  const counted = (count: number, unit: string) => `${count} ${t(count === 1 ? unit : `${unit}s`)}`
  // At most two units are shown: from one day on the minutes are dropped.
  if (days) return `${counted(days, 'day')} ${counted(hours, 'hour')}`
  return hours ? `${counted(hours, 'hour')} ${counted(minutes, 'minute')}` : counted(minutes, 'minute')
}
