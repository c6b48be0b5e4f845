import { facts, note } from '#features/approvals/approvalSheet'
import { dayFacts, nameOfModule } from '#features/approvals/card'
import { type ApprovalRecord, isOneOf } from '#features/approvals/record'
import { RequestPopup } from '#features/approvals/requestPopup'
import { getWeeklyOffDetails } from '#features/time/attendance/attendance.server'
import { html, nothing, t } from '#frame/view'
import { tick } from '#ui/field'
import { fold } from '#ui/fold'
import { attachmentLink } from '#ui/storedAttachment'
import {
  claimSubMaster,
  getClaimDetails,
  getTransaction,
  ownLeave,
  type TransactionEntry,
} from './history.server'
import { flexiTimeDiff, getOnlyDate, getOnlyTime } from './times'

declare global {
  interface Popups {
    viewTransaction: ViewTransaction
  }
}

interface Entry extends TransactionEntry {
  shift?: string
  reason?: string
}

interface Transaction {
  entries?: Entry[]
  /** What a claimant was to agree to. */
  disclaimers?: { text: string; isAgreed: boolean }[]
}

/** The entries, with the names of their reasons and shifts. */
async function readEntries(record: ApprovalRecord): Promise<Entry[]> {
  const { Table1 = [], Table2: reasons = [] } = await getTransaction(record)
  const needsShifts = Table1.some(({ ShiftId }) => ShiftId)
  const shifts = needsShifts
    ? await getWeeklyOffDetails({ quiet: true }).then(
        ({ Table2 }) => Table2,
        () => [],
      )
    : []
  return Table1.map(entry => ({
    ...entry,
    reason: reasons.find(({ ReasonID }) => String(ReasonID) === String(entry.ReasonID))?.ReasonDescription,
    shift: entry.ShiftId
      ? shifts.find(({ ShiftId }) => Number(ShiftId) === Number(entry.ShiftId))?.ShiftName
      : undefined,
  }))
}

/** The claim type's disclaimers that the claim has an answer to. */
async function readDisclaimers(record: ApprovalRecord) {
  const [claim] = (await getClaimDetails(record)).data?.table1 ?? []
  if (!claim) return []
  const { data } = await claimSubMaster(Number(claim.ClaimTypeID))
  const known = data?.claimSubType?.[0]?.disclaimerList ?? []
  return (claim.ObjDisclaimerList ?? []).flatMap(({ id, isCheck }) =>
    known
      .filter(disclaimer => String(disclaimer.id) === String(id))
      .map(({ disclaimernote }) => ({ text: disclaimernote, isAgreed: isCheck })),
  )
}

/** One of the user's own requests, with each of its days. */
export default class ViewTransaction extends RequestPopup<Transaction> {
  protected readonly heading = 'Transaction Details'
  protected override readonly screen = ['viewTransaction', 'transaction_details'] as const

  protected async read(record: ApprovalRecord): Promise<Transaction> {
    if (isOneOf(record.moduleCode, 'lms', 'tna')) return { entries: await readEntries(record) }
    return isOneOf(record.moduleCode, 'claim', 'ec') ? { disclaimers: await readDisclaimers(record) } : {}
  }

  protected body({ entries, disclaimers }: Transaction) {
    if (!entries?.length)
      return html`${this.summary()} ${disclaimers?.length ? this.agreed(disclaimers) : nothing}`
    const { FileName, Remarks, ApproverRemarks } = entries[0]!
    const isSingle = entries.length === 1
    return html`
      ${
        isSingle
          ? this.entry(entries[0]!, true)
          : entries.map((entry, index) => fold(getOnlyDate(entry.Date), this.entry(entry, false), !index))
      }
      ${FileName ? this.attachment(FileName) : nothing} ${isSingle ? note(t('Remark'), Remarks) : nothing}
      ${note(t('Approver Comment'), ApproverRemarks)}`
  }

  /** What the list knows of the request. */
  private summary() {
    const { moduleCode, fromDate, toDate, remarks } = this.record
    return html`
      ${facts({ Type: t(nameOfModule(moduleCode)), ...dayFacts(fromDate, toDate) })}
      ${note(t('Remark'), remarks)}`
  }

  private agreed(disclaimers: NonNullable<Transaction['disclaimers']>) {
    return fold(
      t('Declaration'),
      disclaimers.map(({ text, isAgreed }) =>
        tick({ label: text, isOn: isAgreed, isDisabled: true, onChange: () => {} }),
      ),
    )
  }

  /** A day, or a leave. The heading of a day among several names its date. */
  private entry(entry: Entry, isSingle: boolean) {
    const { Date, ToDate, InTime, OutTime, SwapDate, Remarks } = entry
    const hasTimes = (InTime || OutTime) && !isOneOf(this.record.moduleCode, 'lms')
    const [start, end] = [getOnlyTime(InTime), getOnlyTime(OutTime)]
    return html`
      ${facts({
        'Leave Type': entry.LeaveType,
        [ToDate ? 'From' : 'Date']: isSingle && getOnlyDate(Date),
        To: ToDate && getOnlyDate(ToDate),
        'Day(s) Applied': entry.NoOfDays,
        'Leave Day': entry.DayPart,
        'New weekly off': SwapDate && getOnlyDate(SwapDate),
        Shift: entry.shift,
        'Start time': hasTimes && start,
        'End time': hasTimes && end,
        'Total hours': hasTimes && flexiTimeDiff(InTime && start, OutTime && end, start <= end),
        'Extra Time': entry.RoundTime,
        Reason: entry.reason,
      })}
      ${Remarks && !isSingle ? html`<p class="mt-2 mb-0">${Remarks}</p>` : nothing}`
  }

  private attachment(name: string) {
    return attachmentLink(name, {
      DocumentOf: 'LeaveManagementSystem\\LeaveTransactionFiles',
      ...ownLeave(this.record),
    })
  }
}
