/*
 * Answers what an approver's screen asks about one attendance or leave request, mostly as the
 * tables that the screen reads. Nearly every method finds the request through requestOf, takes the
 * employee from it and not from the caller, and joins it with that employee's attendance, shifts,
 * balances or locations. Nothing is changed here. The details of a request are loosely typed, so
 * each method casts them to the shape that its kind of request was made with, and a new kind needs
 * the same fields.
 */
import type { Day } from '#base/days'
import type { ExtraTimeRow } from '#features/time/attendance/requests/requests.server'
import type { UploadedLeaveDocument } from '#features/time/leave/leave.server'
import type { WorkLocation } from '#features/time/punch/location.server'
import { datesOf, requestOf } from '#suite/approvals/approvals'
import { type Company, nameOf, personOf } from '#suite/company'
import { type Request, requestsOf } from '#suite/requests'
import { slashed } from '#suite/sent'
import type { Answers } from '#suite/suite'
import { attendanceOn } from './attendance'
import { balancesOf } from './balances'
import { type AttendanceDetails, shiftOn, shiftsOf, shiftWithTimes } from './workDays'
import { locationsOf } from './workLocations'

// What an approver reads of a request about attendance before deciding.

const shiftRows = () => shiftsOf().map(({ id, name }) => ({ ShiftId: Number(id), ShiftName: name }))

/**
 * Turns minutes into hours and minutes of two digits: 90 gives 1 and 30, so '01:30'.
 */
const clock = (minutes: number) =>
  [Math.floor(minutes / 60), minutes % 60].map(part => String(part).padStart(2, '0')).join(':')

const otherLeave = (company: Company, { employee, from, to, status, details }: Request) => {
  const person = personOf(company, employee)
  return {
    EmployeeName: nameOf(person),
    EmployeePhoto: person.photo,
    LeaveType: String(details.name),
    FromDate: slashed(from),
    ToDate: slashed(to),
    Status: status,
  }
}

/** What only some leave types ask for. */
export const leaveTerms = ({ details }: Request) => ({
  DueDate: (details.dueDate as string) || null,
  CompOffDates: ((details.compOffTrackIDs ?? []) as Day[]).map(slashed).join(', ') || null,
})

export const core: Answers['core'] = {
  get_leave_transaction({ company, person, body }) {
    // This call sends the id as TranID, while requestOf looks for ID, so a body is made for it.
    const request = requestOf({ company, person, body: { ID: body.TranID } })
    const { employee, from, to, days = 0, details, remark } = request
    const asker = personOf(company, employee)
    // A text such as 'Second Half to First Half' gives a part for each end. A single part such as
    // 'Full Day' leaves endPart undefined, and the first part then stands for both ends.
    const [startPart, endPart] = String(details.dayPart ?? 'Full Day').split(' to ')
    const attachments = (details.attachments ?? []) as UploadedLeaveDocument[]
    const leave = {
      NoOfDays: days,
      AppliedBy: nameOf(personOf(company, (details.appliedBy as string) ?? employee)),
      LeaveType: String(details.name),
      StartDate: slashed(from),
      StartDayPart: startPart!,
      EndDate: slashed(to),
      EndDayPart: endPart ?? startPart!,
      PayOption: null,
      ...leaveTerms(request),
      FileName: attachments[0]?.fileName ?? null,
      Reason: remark,
      Email: asker.email,
      Mobile: asker.mobile,
      Address: null,
    }
    // Number drops leave requests whose subModule is not a number, since NaN is falsy; '12' stays.
    const leaves = requestsOf(company).filter(
      ({ module, subModule }) => module === 'LMS' && Number(subModule),
    )
    // Colleagues are those with the same manager. The employee is left out because their own
    // leaves go into Table3.
    const isColleague = (code: string) =>
      code !== employee && personOf(company, code).manager === asker.manager
    // Two periods overlap when each begins no later than the other ends: a leave from the 10th to
    // the 12th meets one from the 12th to the 15th. The dates compare as text because the year
    // comes first. Table3 leaves out the request itself by identity, so requestOf has to return
    // the very object that requestsOf holds.
    return {
      Table1: [leave],
      Table2: leaves
        .filter(other => other.status === 'Approved' && isColleague(other.employee))
        .filter(other => other.from <= to && from <= other.to)
        .map(other => otherLeave(company, other)),
      Table3: leaves
        .filter(other => other.employee === employee && other !== request)
        .map(other => otherLeave(company, other))
        .reverse(),
    }
  },

  getSummaryBalance(asking) {
    const { employee, subModule, from } = requestOf(asking)
    const employeeOf = personOf(asking.company, employee)
    // The balance is that of the year in which the leave begins, even if it ends in the next one.
    const types = balancesOf(asking.company, employeeOf, from.slice(0, 4)).filter(
      ({ id }) => id === subModule,
    )
    // What was used is derived and not stored: 12 entitled and 7 left give 5 applied.
    return {
      Table1: types.map(({ entitled, left }) => ({
        Total: entitled,
        Applied: entitled - left,
        Balance: left,
      })),
    }
  },

  getOutdoordata(asking) {
    const request = requestOf(asking)
    return {
      Table1: datesOf(request).map(({ SubID, date, inTime, outTime, remark }) => ({
        SubID,
        Date: slashed(date),
        OutdoorType: request.details.outdoorType as string | undefined,
        InTime: inTime,
        OutTime: outTime,
        Reason: (request.details.reason as string | undefined) ?? null,
        Remarks: remark ?? null,
      })),
    }
  },

  getRegularizedata(asking) {
    const { company } = asking
    const { employee, from, details } = requestOf(asking)
    const { inTime, outTime, reason, shiftID } = details as Partial<AttendanceDetails & { reason: string }>
    const day = attendanceOn(company, personOf(company, employee), from)
    // A day can have a part for each shift, keyed by the shift's id as text. Without a matching
    // part the record of the whole day is used.
    const record = day.parts.get(String(shiftID)) ?? day.record
    // Characters 11 to 16 of a date and time are its hours and minutes: '2024-05-03T09:07:00'
    // gives '09:07'. A time that was not asked for falls back to the shift's own.
    return {
      DO: {
        Response: [
          [
            {
              Date: slashed(from),
              Shift: record.shiftName,
              ActualIn: record.inTime?.slice(11, 16),
              ActualOut: record.outTime?.slice(11, 16),
              Regin: inTime ?? record.shiftIn!,
              Regout: outTime ?? record.shiftOut!,
              Reason: reason,
            },
          ],
        ],
      },
    }
  },

  getShiftChangeRequest(asking) {
    const { employee, from, remark, details } = requestOf(asking)
    const present = shiftOn(asking.company, personOf(asking.company, employee), from)
    // The shift asked for must be one of shiftsOf; the assertion relies on it, and shiftWithTimes
    // is handed the result unchecked.
    const asked = shiftsOf().find(({ id }) => id === (details as Partial<AttendanceDetails>).shift)!
    const row = {
      DATE: slashed(from),
      ShiftName: present.name,
      ScheduleIn: present.from,
      ScheduleOut: present.to,
      AppShiftDesc: shiftWithTimes(asked),
      Remarks: remark,
    }
    const Table2 = shiftsOf().map(shift => ({ ShiftId: Number(shift.id), ShiftName: shiftWithTimes(shift) }))
    return { Table1: [row], Table2 }
  },

  getRosterDetails(asking) {
    const request = requestOf(asking)
    const shifts = request.details.shifts as string[]
    return {
      Table1: datesOf(request).map(({ date }, index) => {
        // Shifts and dates are matched by position, so both lists must keep the same order. An id
        // that no shift has, such as '0', reads as a weekly off.
        const shift = shiftsOf().find(({ id }) => id === shifts[index])
        return { Date: slashed(date), ShiftName: shift ? shiftWithTimes(shift) : 'Weekly Off' }
      }),
    }
  },

  get_extra_time_details(asking) {
    const { company } = asking
    const { employee, from, remark, details } = requestOf(asking)
    const { record } = attendanceOn(company, personOf(company, employee), from)
    const { minutes = 0, MaxTime } = details as Partial<AttendanceDetails & ExtraTimeRow>
    // Also serves as the upper limit when the request carries no MaxTime.
    const asked = clock(minutes)
    const row = {
      Date: slashed(from),
      Shift: record.shiftName!,
      ActualIn: record.inTime?.slice(11, 16) ?? null,
      ActualOut: record.outTime?.slice(11, 16) ?? null,
      TotalRoundTime: asked,
      EmpRemarks: remark,
      MinTime: '00:15',
      MaxTime: MaxTime ?? asked,
      ETRoundOffLowerHigher: '0',
    }
    return { Table1: [row], Table2: shiftRows() }
  },

  getWeeklyOffRequest(asking) {
    const { from, remark, details } = requestOf(asking)
    // newOff has to be present, while a missing shift is sent as shift 1.
    const { newOff, shift } = details as Partial<AttendanceDetails>
    return {
      Table1: [
        {
          Date: `${slashed(from)} 00:00:00`,
          WoDate: `${slashed(newOff!)} 00:00:00`,
          AppShiftid: Number(shift ?? 1),
          Remarks: remark,
        },
      ],
    }
  },

  getLocationChangeDetails({ company, person, query }) {
    const { employee, status, decisionRemark, details } = requestOf({
      company,
      person,
      body: { ID: query.RequestId },
    })
    // One remark fills one of two fields, depending on whether the request was cancelled. The
    // undefined toDate stands before the spread so that a date in the details replaces it.
    return {
      code: 1,
      data: {
        location: { toDate: undefined, ...(details as unknown as WorkLocation) },
        approverComment: status === 'Cancelled' ? undefined : decisionRemark,
        cancelledComment: status === 'Cancelled' ? decisionRemark : undefined,
        assignedLocations: locationsOf(company, personOf(company, employee)).filter(
          ({ status }) => status === 'Approved',
        ),
      },
    }
  },
}
