/*
 * Renders the stored content of a call: its standing and dates, its texts with their replies, its
 * files, and its requests for extension or reopening. `callerActions` tells whether the call is
 * overdue and whether an extension waits for a decision. A waiting one moves up beneath the facts,
 * and the others are listed near the end.
 */
import { now } from '#base/clock'
import { html, nothing, t } from '#frame/view'
import type { Id } from '#server/read'
import { badge } from '#ui/badge'
import { storedFileRow } from '../caseFile'
import { caseBadge, caseFacts, dateText, heading, inset, passage } from '../caseParts'
import { extensionCard, periodFacts } from '../extensionCard'
import { callerActions, waitingExtension } from './callRules'
import type { StaffCall } from './calls.server'

/**
 * Counts from 1 for the reader: index 0 becomes "Irregularity 1".
 */
const irregularityName = (index: number) => `${t('Irregularity')} ${index + 1}`

const irregularity = ({ text, reply }: StaffCall['irregularities'][number], index: number) =>
  inset(irregularityName(index), [
    passage(irregularityName(index), text),
    reply ? passage(t('Reply'), reply) : nothing,
  ])

const reopenCard = ({
  finalDecision,
  initTimeline,
  reopenRequestDate,
}: StaffCall['reopenRequests'][number]) =>
  inset(t('Reopen request'), periodFacts('Reason for Reopen', finalDecision, initTimeline, reopenRequestDate))

/** A call as both sides read it; they differ in what they name an extension's reason. */
export function callBody(requestNo: Id, call: StaffCall, reasonLabel: string) {
  // Judged at the moment of drawing, so a call drawn before its expiry gets the badge "Overdue"
  // only when it is drawn again.
  const { isOverdue, mayDecide } = callerActions(call, now())
  // What is to be decided stands above the call's texts, however long they are.
  const waiting = mayDecide ? waitingExtension(call) : undefined
  // Compares by identity, which works because `waitingExtension` returns the very object from this
  // list; a copy would show the request twice. Where nothing is to be decided, `waiting` is
  // undefined and all requests stay in the list.
  const earlier = call.extensionRequests.filter(request => request !== waiting)
  return html`
  <div class="d-flex flex-wrap gap-2">
    ${caseBadge(call.status)} ${isOverdue ? badge('danger', 'Overdue') : nothing}
  </div>
  ${caseFacts({
    'Request No.': requestNo,
    'Raised by': call.initiatorName,
    'Raised on': dateText(call.createdDate),
    'Expiry Date': dateText(call.expiryDate),
  })}
  ${waiting ? extensionCard(waiting, reasonLabel) : nothing}
  ${call.actionStatus ? passage(t('Action taken'), t(call.actionStatus)) : nothing}
  ${storedFileRow(call.actionAttachment)}
  ${call.subjects.map(({ text }) => passage(t('Subject Matter'), text))}
  ${call.irregularities.map(irregularity)} ${storedFileRow(call.attachment)}
  ${call.replyAttachment ? [heading('Attached to the reply'), storedFileRow(call.replyAttachment)] : nothing}
  ${earlier.length ? heading('Extension requests') : nothing}
  ${earlier.map(request => extensionCard(request, reasonLabel))}
  ${call.reopenRequests.length ? heading('Reopen requests') : nothing} ${call.reopenRequests.map(reopenCard)}`
}
