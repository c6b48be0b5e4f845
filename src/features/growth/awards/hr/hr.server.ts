/*
 * Holds the requests of HR's award pages: reading an award's history, an approver's nominations
 * and the moderation switch, and sending reminders, finalizations and publishing. The History type
 * is derived from the same record that reads the reply, so a change to the record reaches both.
 */
import { textMessages } from '#base/texts'
import { type Id, inside, optional, type Read, record, reply, yes } from '#server/read'
import { harmless, microService, own } from '#server/servers'
import {
  type AwardApprover,
  awardApprovers,
  nominees,
  postToAwards,
  quietly,
  readList,
} from '../awards.server'

const history = record({ approver: awardApprovers, nominee: nominees, isPublished: yes })
export type History = Read<typeof history>

/** With the loader, on the way to the history's page. */
export const askForAwardHistory = (BadgeId: Id, signal: AbortSignal) =>
  microService.get('rnrGetAwardHistoryByBadgeIdApi', { BadgeId }, reply(optional(history)), {
    timeout: quietly.timeout,
    zeroIsNone: true,
    signal,
  })

export const getAwardHistoryByBageId = (BadgeId: Id) =>
  readList('rnrGetAwardHistoryByBadgeIdApi', { BadgeId }, history)

/**
 * 'Pending' is left out, as HR chooses between these two alone on the history page; the request
 * below takes it as well.
 */
export type ApprovalStatus = 'Approved' | 'Rejected'

/** What an approver has approved or rejected, or what waits for the approver. */
export const getNomineesByNominatorId = (
  BadgeId: Id,
  approver: AwardApprover,
  Status: ApprovalStatus | 'Pending',
) =>
  readList(
    'rnrGetNomineesByNominatorIdApi',
    { BadgeId, NominatorId: approver.approverId, LevelNo: approver.levelNo, Status },
    nominees,
  )

/**
 * The switch lies one level down in the reply; callers get the inner record and read isEnabled
 * from it directly.
 */
const configuration = inside('checkModerationEnabled', record({ isEnabled: yes }))

export const getHRConfig = (badgeId: Id) =>
  microService.get('rnrGetHRConfig', { badgeId }, configuration, {
    ...quietly,
    fallback: textMessages.messageSubject.sorryErrorAtOurEnd,
  })

export const setHRConfig = (badgeId: Id, isEnabled: boolean) =>
  postToAwards('rnrSetHRConfig', { badgeId, isEnabled }, harmless)

interface Reminder {
  badgeId: Id
  /**
   * One code for each person; sendToMail leaves out those without an address, so the two can
   * differ in length.
   */
  sendToEmpCode: string[]
  sendToMail: string[]
  subject: string
  description: string
}

export const sendReminder = (reminder: Reminder) => postToAwards('rnrSendReminderApi', reminder)

export const finalizeNominee = (badgeId: Id, nomineeId: Id) =>
  postToAwards('rnrFinalizeNomineeApi', { badgeId, nomineeId })

export const publishAward = (badgeId: Id) => postToAwards('rnrPublishAwardApi', { badgeId }, own)
