/*
 * Reads and writes the invitations for feedback between colleagues. The readers defined here give
 * both the checks on the replies and the exported types. Lists of reasons are kept in
 * `sessionVars` per request and template, while invitations are asked for on each call. The three
 * writes share one set of options for judging the reply.
 */
import { sessionVars } from '#base/vars'
import { loading } from '#frame/loader'
import {
  asIs,
  type Id,
  id,
  list,
  named,
  number,
  oneOf,
  type Read,
  type Reader,
  record,
  rowsWith,
  text,
  unread,
} from '#server/read'
import { addsTo, quiet } from '#server/servers'
import { chosenTemplate } from '../shared/chosenTemplate'
import { hasNoOtherCode, listed } from '../shared/listed'
import { pms } from '../shared/request'

/**
 * The two lists name their fields differently; this brings both to `value` and `label`, so the
 * same select and checks serve either.
 */
const reason = (idName: string, description: string) =>
  list(record({ value: named(idName, id), label: named(description, text) }))

/** Those that can be chosen: a list may come without ids. */
export const choosable = (reasons: Read<ReturnType<typeof reason>> = []) =>
  reasons.filter(({ value }) => value)

/**
 * Three cases: no rows gives true, for the list may not have come; rows of which at least one has
 * an id give true; two rows that both lack an id give false, since `choosable` leaves nothing to
 * select.
 */
export const needsReason = (reasons: Read<ReturnType<typeof reason>> = []) =>
  !reasons.length || choosable(reasons).length > 0

declare global {
  interface SessionVars {
    /** The replies that held reasons, by request and template. */
    othersFeedback: Record<string, unknown>
  }
}

/** A list of reasons is asked for until it has come with at least one. */
const reasons = (key: string, reader: Reader<{ value: Id; label: string }[]>) => async () => {
  // The template is part of the name, so a reply for one template isn't used for another.
  const APTemplateId = await chosenTemplate()
  const name = `${key} ${APTemplateId}`
  // The reply is stored as it came, and the reader runs on it at each call, whether it is kept or
  // new.
  const reply = sessionVars.othersFeedback?.[name] ?? (await pms.get(key, { APTemplateId }, asIs, quiet))
  const found = reader(reply)
  // An empty list isn't kept, so the next call asks again. The spread is taken after the await, at
  // the moment of writing; two lists that load side by side therefore don't erase each other's
  // entry.
  if (found.length) sessionVars.othersFeedback = { ...sessionVars.othersFeedback, [name]: reply }
  return found
}

export const getInviteReasons = reasons(
  'getInitiateRequestReasonsForOtherFeedback',
  reason('InitiateRequestMasterID', 'InitiateRequestDescription'),
)

export const getRejectReasons = reasons(
  'getRejectRequestReasonsForOtherFeedback',
  reason('RejectRequestMasterID', 'RejectRequestDescription'),
)

const inviteFields = {
  OtherFeedbackID: id,
  FeedbackProviderEmployeeName: text,
  FeedbackProviderEmployeeCode: text,
  Reason: text,
}

/**
 * `isHeldBack` relies on these statuses: "Answered" without a known badge means that the badge is
 * still withheld.
 */
const sentInvite = record({
  ...inviteFields,
  InviteStatus: oneOf('Pending', 'Answered', 'Rejected'),
  /** Withheld until the manager has evaluated. */
  BadgeID: number,
  RejectReason: text,
})
export type SentInvite = Read<typeof sentInvite>

const receivedInvite = record({ ...inviteFields, EmployeeId: id, EmployeeName: text, EmployeeCode: text })
export type ReceivedInvite = Read<typeof receivedInvite>

/**
 * Both lists take the same parameters and differ only in the request's name and the reader of a
 * row.
 */
async function invites<T extends { OtherFeedbackID: Id }>(key: string, invite: Reader<T>) {
  const APTemplateId = await chosenTemplate()
  return pms.get(
    key,
    me => ({ APTemplateId, employeeID: me.EmployeeId }),
    listed('empfeedbacklist', rowsWith('OtherFeedbackID', invite)),
    quiet,
  )
}

export const getMyInvitesStatus = () => invites('getMyInvitesStatus', sentInvite)

export const getInvitesForFeedback = () => invites('getInvitesForFeedback', receivedInvite)

const write = { isDone: hasNoOtherCode, withoutCode: true }

export async function sendInviteForFeedback(
  FeedbackProviderEmployeeCode: string,
  InitiateRequestMasterID: Id,
) {
  // `loading()` is called at once and what it returns runs when the template is there, so this
  // wait is covered too.
  const APTemplateId = await chosenTemplate().finally(loading())
  await pms.post(
    'sendInviteForFeedback',
    ({ EmployeeId }) => ({ EmployeeId, APTemplateId, FeedbackProviderEmployeeCode, InitiateRequestMasterID }),
    unread,
    { ...write, ...addsTo(getMyInvitesStatus, { FeedbackProviderEmployeeCode }) },
  )
}

/**
 * The EmployeeId is that of the invitation, not of the user who answers.
 */
export const giveFeedbackOnInvite = ({ OtherFeedbackID, EmployeeId }: ReceivedInvite, BadgeID: number) =>
  pms.post('giveFeedbackOnInvite', { OtherFeedbackID, EmployeeId, BadgeID }, unread, write)

/**
 * The one who sent the invitation is the one who would get feedback: their id, name and code go
 * out under other names than they were read with. The provider is the user who rejects.
 */
export const rejectFeedbackRequest = (invite: ReceivedInvite, RejectRequestMasterID: Id) =>
  pms.post(
    'rejectFeedbackRequest',
    {
      OtherFeedbackID: invite.OtherFeedbackID,
      employeeIdForRejection: invite.EmployeeId,
      FeedbackProviderEmployeeName: invite.FeedbackProviderEmployeeName,
      FeedbackProviderEmployeeCode: invite.FeedbackProviderEmployeeCode,
      EmployeeNameWhoGettingFeedback: invite.EmployeeName,
      EmployeeCodeWhoGettingFeedback: invite.EmployeeCode,
      RejectRequestMasterID,
    },
    unread,
    write,
  )
