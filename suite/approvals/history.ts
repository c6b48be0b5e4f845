/*
 * Gives people the history of their requests, the details of a single one, and a way to cancel it.
 * getTransactionHistory reuses pageOf with its own rule of who sees what; the other methods first
 * fetch the request through requestOf, which refuses people whom it doesn't concern. Asking for
 * the cancelling rules and cancelling itself both pass through refuseOnceBegun. The function
 * requests supplies sample attendance requests, dated back from today.
 */
import { addDays } from '#base/days'
import type { InboxStatus } from '#features/approvals/record'
import type { UploadedLeaveDocument } from '#features/time/leave/leave.server'
import { todayOf, workdayFrom } from '#suite/calendar'
import type { Company } from '#suite/company'
import { askerOf, decide, type NewRequest, type Request } from '#suite/requests'
import { slashed } from '#suite/sent'
import { type Answers, refuse } from '#suite/suite'
import { leaveTerms } from '#suite/time/requestDetails'
import type { AttendanceDetails } from '#suite/time/workDays'
import { datesOf, pageOf, requestOf } from './approvals'

const statusOf = ({ status }: Request): InboxStatus => (status === 'Cancelled' ? 'Canceled' : status)

interface Details extends Partial<AttendanceDetails> {
  reason?: string
  outdoorType?: string
  attachments?: UploadedLeaveDocument[]
}

export const microService: Answers['microService'] = {
  // Employee and asker see the request's own status, so one that waits for a second approver is
  // 'Pending' here, although the first approver's list says 'Approved'. For anybody else the
  // result is undefined and the row is dropped.
  getTransactionHistory: asking =>
    pageOf(asking, request =>
      [request.employee, askerOf(request)].includes(asking.person.code) ? statusOf(request) : undefined,
    ),
}

/** Code 0 would say that there are no rules. */
const refuseOnceBegun = (company: Company, { module, status, from }: Request) =>
  module === 'LMS' &&
  status === 'Approved' &&
  from <= todayOf(company) &&
  refuse('This leave has begun already. Please ask your HR team.', 2)

export const core: Answers['core'] = {
  leave_transaction_details({ company, person, body }) {
    // The id comes as TranID, while requestOf reads ID, hence the new body.
    const request = requestOf({ company, person, body: { ID: body.TranID } })
    const { name, dayPart, attachments } = request.details as Details
    return {
      Table1: [
        {
          Date: slashed(request.from),
          ToDate: slashed(request.to),
          LeaveType: name,
          DayPart: dayPart,
          NoOfDays: request.days,
          ...leaveTerms(request),
          OutdoorType: null,
          InTime: null,
          OutTime: null,
          ShiftId: null,
          SwapDate: null,
          RoundTime: null,
          ReasonID: null,
          Remarks: request.remark,
          ApproverRemarks: request.decisionRemark ?? null,
          FileName: attachments?.[0]?.fileName,
        },
      ],
      Table2: null,
    }
  },

  getAppliedRegularisationData(asking) {
    const request = requestOf(asking)
    // Each day becomes a row of its own. ReasonID 1 ties the rows to the single entry in Table2;
    // without a reason that table is empty.
    const { shift, newOff, reason, outdoorType } = request.details as Details
    return {
      Table1: datesOf(request).map(({ date, inTime, outTime, remark }) => ({
        Date: slashed(date),
        ToDate: null,
        LeaveType: null,
        DayPart: null,
        NoOfDays: null,
        DueDate: null,
        CompOffDates: null,
        OutdoorType: outdoorType,
        InTime: inTime,
        OutTime: outTime,
        ShiftId: shift,
        SwapDate: newOff && slashed(newOff),
        RoundTime: null,
        ReasonID: reason && 1,
        Remarks: remark ?? request.remark,
        ApproverRemarks: request.decisionRemark ?? null,
        FileName: null,
      })),
      Table2: reason ? [{ ReasonID: 1, ReasonDescription: reason }] : [],
    }
  },

  getLeaveSubTypeRules({ company, person, body }) {
    const request = requestOf({ company, person, body: { ID: body.TranID } })
    // An approved leave that starts today or earlier stops here, while one still pending goes on.
    // cancelTransaction repeats the check, so that it holds even if nobody asked for the rules
    // first.
    refuseOnceBegun(company, request)
    const isApproved = request.status === 'Approved'
    return { Table1: [{ LeaveSubTypeID: body.LeaveSubTypeID, IsCancelRemarkMandatory: isApproved }] }
  },

  cancelTransaction(asking) {
    const { company, person, body } = asking
    const request = requestOf(asking)
    refuseOnceBegun(company, request)
    decide(company, request.id, { status: 'Cancelled', by: person.code, remark: body.Remark })
    return { Message: 'The request has been cancelled.' }
  },
}

/** What the employee asked for in the last months, beside leave. */
export function requests(company: Company): NewRequest[] {
  const today = todayOf(company)
  // A decision that is passed replaces the default as a whole: the rejected request below
  // therefore sets no approvals.
  const asked = (
    subModule: string,
    daysAgo: number[],
    remark: string,
    details: Details,
    decision: Partial<NewRequest> = { status: 'Approved', approvals: 1 },
  ): NewRequest => {
    // Two days can fall on the same workday, and the Set keeps it once, so days may be less than
    // the length of daysAgo. List daysAgo from the longest ago, because the first date becomes
    // from and the last becomes to.
    const dates = [...new Set(daysAgo.map(days => workdayFrom(addDays(today, -days), -1)))]
    // applied is one day (86 400 000 ms) before the first date. The dates go into the details so
    // that datesOf uses these workdays instead of each day between from and to.
    return {
      employee: 'E1001',
      module: 'TNA',
      subModule,
      applied: Date.parse(dates[0]!) - 86_400_000,
      from: dates[0]!,
      to: dates.at(-1)!,
      days: dates.length,
      remark,
      details: { ...details, dates },
      decidedBy: 'M1001',
      ...decision,
    }
  }
  return [
    asked('Outdoor', [34, 33, 32], 'Acceptance of the new dyeing line at Kelvo Surat', {
      name: 'Outdoor duty',
      inTime: '08:30',
      outTime: '17:35',
    }),
    asked('WFH', [21], 'Electricians in the house', {
      name: 'Work from home',
      inTime: '09:00',
      outTime: '18:00',
    }),
    asked(
      'Regularization',
      [48],
      'I was at the dentist until eleven',
      { name: 'Regularization', inTime: '09:00', outTime: '18:10', reason: 'Forgot to punch' },
      { status: 'Rejected', decisionRemark: 'Please ask for half a day of leave instead.' },
    ),
    asked('ShiftChange', [62], 'Start-up of loom 9', { name: 'Shift change', shift: '2' }),
  ]
}
