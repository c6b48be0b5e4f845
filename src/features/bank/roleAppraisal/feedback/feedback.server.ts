/*
 * Reads the feedback records, questions and download address of a cycle, and submits the answers.
 * The ids of a record that getFeedbackList returned go back to the server in the later calls, so
 * those need a record from the list together with the id of its cycle. The record descriptions
 * also give the types that the views use.
 */
import { asIs, count, type Id, id, list, type Read, record, rowsWith, text, yes } from '#server/read'
import { serverDay, timeOfDay } from '#server/readDates'
import { microService, own } from '#server/servers'
import { holder, inYear, ofYear, pageOf, readOfYear, submitAppraisal } from '../appraisalService'
import { type AppraisalNarrowing, roleQuery, searchQuery } from '../filter/selectedFilter'

/**
 * The two ids at the end are read with asIs, since they are only sent back and never shown.
 */
const feedbackRecord = record({
  ...holder,
  isSubmitted: yes,
  pendingDays: count,
  cdsRole: text,
  startDate: serverDay,
  endDate: serverDay,
  roleType: text,
  cohort: text,
  level: text,
  location: text,
  isMyFeedback: yes,
  submittedFeedbackId: asIs,
  cdsRequestId: asIs,
})
export type FeedbackRecord = Read<typeof feedbackRecord>

/** The server takes "1" for the pending ones. */
const isSubmittedValues = { all: undefined, pending: '1', submitted: 'true' }

/**
 * The chips of the list offer these keys; what the server gets for them is looked up in
 * getFeedbackList.
 */
export type Progress = keyof typeof isSubmittedValues

interface FeedbackQuestion extends AppraisalNarrowing {
  isTeam: boolean
  feedbackId: Id
  progress: Progress
}

export function getFeedbackList(
  { isTeam, feedbackId, searchText, progress, filter }: FeedbackQuestion,
  page: number,
) {
  const query = { ...pageOf(page), FeedBackId: feedbackId, ...searchQuery(searchText) }
  // Status and role filter go along only for the team. One's own list is asked with page, cycle
  // and search text, whatever progress says. For "all" the status is undefined.
  const ofTeam = { ...query, IsSubmitted: isSubmittedValues[progress], ...roleQuery(filter) }
  const key = isTeam ? 'getMyTeamFeedbackList' : 'getMyAllFeedback'
  return readOfYear(key, isTeam ? ofTeam : query, list(feedbackRecord), { zeroIsNone: true })
}

/** A role's feedback in one cycle. */
export interface OfCycle {
  details: FeedbackRecord
  feedbackId: Id
}

/**
 * The same form serves for reading and giving: the answers in it are what the fields start from.
 */
const feedbackForm = record({
  questions: rowsWith('id', record({ id, question: text, answer: text })),
  discussionDate: serverDay,
  discussionTime: timeOfDay,
})
export type AppraisalFeedback = Read<typeof feedbackForm>

export const getFeedbackQuestions = ({ details, feedbackId }: OfCycle) =>
  readOfYear(
    'getRoleFeedbackQuestions',
    { FeedBackId: feedbackId, CDSRequestId: details.cdsRequestId },
    feedbackForm,
  )

interface Given {
  answers: { id: Id; answer: string }[]
  discussionDate: string
  discussionTime: string
}

/**
 * The answers, day and time are spread in under their own names, so renaming a field of Given
 * changes what is sent.
 */
export const submitFeedback = ({ details, feedbackId }: OfCycle, given: Given) =>
  submitAppraisal(
    'submitRoleFeedback',
    { ...ofYear(), feedBackId: feedbackId, cdsRequestId: details.cdsRequestId, ...given },
    own,
  )

/**
 * Used as the fallback of the request and by the popup, which tells it when the address is empty
 * or the file cannot be saved.
 */
export const downloadFailed = 'Error while downloading feedback'

/** The address of the feedback as a PDF. */
export const getFeedbackDownloadURL = ({ details, feedbackId }: OfCycle) =>
  microService.get(
    'downloadFeedback',
    {
      ...inYear(),
      FeedBackId: feedbackId,
      SubmittedFeedbackId: details.submittedFeedbackId,
      CDSRequestId: details.cdsRequestId,
    },
    text,
    { fallback: downloadFailed },
  )
