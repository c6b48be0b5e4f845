/*
 * Shows one of the user's own requests in a popup, with what its card in the list leaves out.
 * `read` picks the source by module and returns entries, a move or disclaimers, and `body` then
 * draws whichever of them is there. Leaves and attendance are joined with the names of their
 * reasons and shifts, transfers become pairs of label and value, and claims show the declarations.
 * A request with none of these is shown by its summary alone.
 */
import { inOneLine } from '#base/lines'
import { noteSection } from '#features/approvals/approvalSheet'
import { dayFacts, requestSummary, shortDay, shortDays } from '#features/approvals/card'
import { isTransfer } from '#features/approvals/cardControls'
import { type ApprovalRecord, isOneOf, otherConcerned } from '#features/approvals/record'
import { RequestPopup } from '#features/approvals/requestPopup'
import { changedAttributes } from '#features/career/positions/decision/changes'
import { getTransferNotificationDetails } from '#features/career/positions/decision/decision.server'
import { getTransferRequest } from '#features/career/transferRequests/approval/approval.server'
import { claimSubTypes } from '#features/claims/core/types.server'
import { getWeeklyOffDetails } from '#features/time/attendance/attendance.server'
import { flexiTimeDiff } from '#features/time/attendance/times'
import { getLeaveEncashmentHistory } from '#features/time/leave/encashment/encashment.server'
import { html, nothing, t } from '#frame/view'
import { isSameId } from '#server/read'
import { quiet } from '#server/servers'
import { toldTime } from '#ui/dayName'
import { facts } from '#ui/facts'
import { tick } from '#ui/field'
import { fold } from '#ui/fold'
import { type Money, money } from '#ui/money'
import { soon } from '#ui/states'
import { attachmentLink } from '#ui/storedAttachment'
import { getClaimDetails, getTransaction, ownLeave, type TransactionEntry } from './history.server'

/**
 * An entry as the server sends it, joined with what has to be looked up elsewhere. A name that
 * isn't found stays undefined.
 */
interface Entry extends TransactionEntry {
  shift?: string
  reason?: string
  /** What the days of an encashment are worth. */
  amount?: Money
}

/** Where a transfer leads. */
interface Move {
  /**
   * Pairs of a label and its value; the value may be an empty string.
   */
  facts: (readonly string[])[]
  /** For whoever asked alone: whom it concerns has the same request in their history. */
  reason?: string
  approverRemark?: string
}

/**
 * `read` fills at most one of these, and an empty object is a valid result.
 */
interface Transaction {
  entries?: Entry[]
  move?: Move
  /** What a claimant was to agree to. */
  disclaimers?: { text: string; isAgreed: boolean }[]
}

async function encashedAmount({ subModuleCode, requestId }: ApprovalRecord) {
  // Other requests skip the question for the encashment history. The amount is undefined for them,
  // and also where no encashment has this request's number.
  if (!isOneOf(subModuleCode, 'leaveencashment')) return
  const encashments = await soon(getLeaveEncashmentHistory())
  return encashments?.find(({ transactionID }) => isSameId(transactionID, requestId))?.amount
}

/** The entries, with the names of their reasons and shifts. */
async function readEntries(record: ApprovalRecord): Promise<Entry[]> {
  // Neither answer depends on the other, so both are asked for at once.
  const [{ Table1, Table2: reasons }, amount] = await Promise.all([
    getTransaction(record),
    encashedAmount(record),
  ])
  // A ShiftId of 0 counts as no shift, just like a missing one. The shifts are fetched only if
  // some entry needs a name.
  const needsShifts = Table1.some(({ ShiftId }) => ShiftId)
  // If the shifts can't be read, the entries are still shown, only without the shift's name.
  const shifts = needsShifts
    ? await getWeeklyOffDetails(quiet).then(
        ({ Table2 }) => Table2,
        () => [],
      )
    : []
  // The amount is that of the whole request and is repeated on each entry. The shifts' own ids are
  // turned into numbers first, because the strict comparison would never match text with a number.
  return Table1.map(entry => ({
    ...entry,
    amount,
    reason: reasons.find(({ ReasonID }) => ReasonID === entry.ReasonID)?.ReasonDescription,
    shift: entry.ShiftId
      ? shifts.find(({ ShiftId }) => Number(ShiftId) === entry.ShiftId)?.ShiftName
      : undefined,
  }))
}

/** The claim type's disclaimers that the claim has an answer to. */
async function readDisclaimers(record: ApprovalRecord) {
  const claim = await getClaimDetails(record)
  // Without a claim, or without its type, there is nothing to look the texts up in.
  if (claim?.ClaimTypeID === undefined) return []
  const [subType] = await claimSubTypes(claim.ClaimTypeID, 'CY')
  const known = subType?.disclaimerList ?? []
  // The claim's answers set the order. With answers to a and b where the type knows only a, the
  // filter finds nothing for b and one line remains.
  return claim.ObjDisclaimerList.flatMap(({ id, isCheck }) =>
    known
      .filter(disclaimer => disclaimer.id === id)
      .map(({ disclaimernote }) => ({ text: disclaimernote, isAgreed: isCheck })),
  )
}

/** What its card doesn't tell: that may name no more than a position's code. */
async function readMove(record: ApprovalRecord): Promise<Move> {
  // Two kinds of request share the transfer module, and each has its own source. Both are brought
  // into the same shape here.
  if (isTransfer(record)) {
    const notification = await getTransferNotificationDetails(record, quiet)
    // An empty list of details leaves these three undefined instead of throwing.
    const { toPositionCode, toPositionDescription, reason } = notification.transferPosEmpDetails[0] ?? {}
    // The yearly pay is given to whoever asked for somebody else, and to the employee concerned
    // only after approval. Otherwise its value is an empty string.
    return {
      facts: [
        ['Target position', inOneLine(toPositionDescription, toPositionCode)],
        ...changedAttributes(notification),
        [
          'Yearly CTC',
          otherConcerned(record) || record.approvalStatusString === 'Approved'
            ? money(notification.salary.annualCTCAmount)
            : '',
        ],
      ],
      reason,
      approverRemark: notification.decisionRemark,
    }
  }
  // A missing answer becomes a move without facts, reason or remark.
  const { attributes = [], reason, decisionRemark } = (await getTransferRequest(record)) ?? {}
  return {
    facts: attributes.map(({ Attribute, RecommendedAttribute }) => [Attribute, RecommendedAttribute]),
    reason,
    approverRemark: decisionRemark,
  }
}

/** One of the user's own requests, with each of its days. */
export default class ViewTransaction extends RequestPopup<Transaction> {
  protected readonly heading = 'Transaction Details'
  protected override readonly screen = ['viewTransaction', 'transaction_details'] as const

  protected async read(record: ApprovalRecord): Promise<Transaction> {
    if (isOneOf(record.moduleCode, 'lms', 'tna')) return { entries: await readEntries(record) }
    // A transfer that can't be read falls back to its summary, as `move` is then undefined. Errors
    // in reading entries or disclaimers are passed on to the caller.
    if (isOneOf(record.moduleCode, 'transfer')) return { move: await readMove(record).catch(() => undefined) }
    return isOneOf(record.moduleCode, 'claim', 'ec') ? { disclaimers: await readDisclaimers(record) } : {}
  }

  protected body({ entries, move, disclaimers }: Transaction) {
    if (move)
      return html`${requestSummary(this.record)}
      <div class="mt-3">${facts(move.facts, { isInPairs: true })}</div>
      ${noteSection(t('Reason'), otherConcerned(this.record) && move.reason)} ${noteSection(t('Approver Comment'), move.approverRemark)}`
    // An empty list of entries is treated like none at all.
    if (!entries?.length)
      return html`${requestSummary(this.record)} ${disclaimers?.length ? this.agreed(disclaimers) : nothing}`
    // The document and the approver's remark are taken from the first entry and stand for the
    // whole request.
    const { FileName, Remarks, ApproverRemarks } = entries[0]!
    const isSingle = entries.length === 1
    // Among several days only the first starts unfolded. A day without a readable date is named by
    // its position, so the second becomes "Day 2". A single entry's remark goes below as a note,
    // while several entries carry theirs inside their own sections.
    return html`
      ${
        isSingle
          ? this.entry(entries[0]!, true)
          : entries.map((entry, index) =>
              fold(shortDay(entry.Date) ?? `${t('Day')} ${index + 1}`, this.entry(entry, false), !index),
            )
      }
      ${FileName ? this.attachment(FileName) : nothing} ${isSingle ? noteSection(t('Remark'), Remarks) : nothing}
      ${noteSection(t('Approver Comment'), ApproverRemarks)}`
  }

  private agreed(disclaimers: NonNullable<Transaction['disclaimers']>) {
    // The ticks are disabled, so the handler they are given has nothing to do.
    return fold(
      t('Declaration'),
      disclaimers.map(({ text, isAgreed }) =>
        tick({ label: text, isOn: isAgreed, isDisabled: true, onChange: () => {} }),
      ),
    )
  }

  /** A day, or a leave. The heading of a day among several names its date. */
  private entry(entry: Entry, isSingle: boolean) {
    // `Date` is the entry's day here and hides the global constructor within this method.
    const { Date, ToDate, InTime, OutTime, SwapDate, Remarks } = entry
    // Leaves show no times, even where the server sends some.
    const hasTimes = (InTime || OutTime) && !isOneOf(this.record.moduleCode, 'lms')
    // A missing time is shown as 00:00. An end before the start counts as the next day: 22:00 to
    // 06:30 gives 8:30. The total is worked out from the raw times instead, so with one of them
    // missing it stays 00:00.
    const [start, end] = [InTime ?? '00:00', OutTime ?? '00:00']
    return html`
      ${facts({
        'Leave Type': entry.LeaveType,
        'Applied for': entry.OutdoorType,
        ...(isSingle ? dayFacts(Date, ToDate ?? Date) : { To: shortDay(ToDate) }),
        'Day(s) Applied': entry.NoOfDays,
        Amount: money(entry.amount),
        'Leave Day': entry.DayPart && t(entry.DayPart),
        'Due date': shortDay(entry.DueDate),
        'Taken against': shortDays(entry.CompOffDates),
        'New weekly off': shortDay(SwapDate),
        Shift: entry.shift,
        'Start time': hasTimes && toldTime(start),
        'End time': hasTimes && toldTime(end),
        'Total hours': hasTimes && flexiTimeDiff(InTime, OutTime, start <= end),
        'Extra Time': entry.RoundTime,
        Reason: entry.reason,
      })}
      ${Remarks && !isSingle ? html`<p class="mt-2 mb-0">${Remarks}</p>` : nothing}`
  }

  private attachment(name: string) {
    // The file is found by its folder and name together with the same identifying fields that the
    // leave itself is asked for with.
    return attachmentLink(name, {
      DocumentOf: 'LeaveManagementSystem\\LeaveTransactionFiles',
      ...ownLeave(this.record),
    })
  }
}
