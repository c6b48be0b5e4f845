/*
 * Takes in what employees ask about their attendance and answers the forms for it. The apply
 * handlers check their own input, then pass it to ask, which turns down a repeat and files the
 * request with its approvers. Extra time is worked out anew from the attendance records both for
 * the list and when it is applied for. The return from a leave works differently: its form is a
 * request of its own, tied to the leave by details.leave, which first waits for the employee and
 * goes to the approvers once it is sent.
 */
import { addDays } from '#base/days'
import type {
  AwayApplication,
  ExtraTimeApplication,
  ExtraTimeRow,
  RegularizationApplication,
  ShiftChange,
  WeeklyOffSwap,
} from '#features/time/attendance/requests/requests.server'
import { todayOf } from '#suite/calendar'
import { type Company, type Person, personOf } from '#suite/company'
import {
  addRequest,
  approversFor,
  decide,
  type NewRequest,
  type Request,
  requestsOf,
  waitsFor,
} from '#suite/requests'
import { slashed } from '#suite/sent'
import { type Answers, type Asking, refuse } from '#suite/suite'
import { attendanceOn, shortLeave } from './attendance'
import { reasonNamed } from './attendanceForms'
import { type AttendanceDetails, isOff, shiftsOf } from './workDays'

/** Puts a request about somebody's attendance before the approvers; one a day and kind is enough. */
function ask(
  { company, person, body }: Asking,
  subModule: string,
  dates: string[],
  remark: string,
  details: AttendanceDetails & Record<string, unknown>,
) {
  // Just pending requests of the same kind block a new one, and one shared date is enough: a
  // pending request for 3 and 4 March stops another for 4 March, while a rejected one leaves the
  // day free to ask again.
  const isAsked = ({ employee, status, subModule: kind, details }: Request) =>
    employee === person.code &&
    kind === subModule &&
    status === 'Pending' &&
    (details as Partial<AttendanceDetails>).dates?.some(date => dates.includes(date))
  // Callers use the result of ask straight away, so this relies on refuse ending the call and not
  // handing back a value.
  if (requestsOf(company).some(isAsked)) return refuse('You have already asked for this day.')
  // The dates have to be in order and at least one, as the first and last become the range. The
  // days are counted, not spanned: 2, 3 and 5 March give 2 to 5 March with 3 days. Putting dates
  // after the spread makes it win over a field of that name in the details.
  return addRequest(company, {
    employee: person.code,
    module: 'TNA',
    subModule,
    applied: company.now(),
    from: dates[0]!,
    to: dates.at(-1)!,
    days: dates.length,
    remark,
    approvers: approversFor(company, person, body),
    details: { ...details, dates },
  })
}

const outdoorTypes = [
  { id: 'ODT', value: 'Visit to a customer' },
  { id: 'OST', value: 'Training outside' },
  { id: 'ODO', value: 'Other outdoor duty' },
  { id: 'SL', value: 'Short Leave' },
]

/** The texts of a short leave's reasons, which the form sends by their short names. */
const shortLeaveReasons = { late: 'Late coming', inBetween: 'In between', early: 'Early going' }

/**
 * Work from home is a kind of its own, while the outdoor types share "Outdoor". So a pending short
 * leave blocks a customer visit on the same day, but not a request to work from home.
 */
function askAway(asking: Asking) {
  const { type, inTime, outTime, days, reason } = asking.body as AwayApplication
  const isHome = type === 'WFH'
  const outdoor = outdoorTypes.find(({ id }) => id === type)
  if (!isHome && !outdoor) return refuse('Unknown outdoor type.')
  // It is the reason, not the type, that makes the request a short leave.
  const name = reason ? shortLeave : 'Outdoor duty'
  // The remark of the first day stands for the whole request, so the list of days must not be
  // empty; the remarks of the single days are kept in the details.
  const { approvers } = ask(
    asking,
    isHome ? 'WFH' : 'Outdoor',
    days.map(({ date }) => date),
    days[0]!.remark,
    {
      name: isHome ? 'Work from home' : name,
      outdoorType: outdoor?.value,
      inTime,
      outTime,
      reason: reason && shortLeaveReasons[reason],
      remarks: days,
    },
  )
  // The form is shown who will decide, in the order of approval, with levels counted from 1.
  return approvers.map((code, index) => {
    const { firstName, lastName, email, mobile, photo } = personOf(asking.company, code)
    return {
      name: `${firstName} ${lastName}`,
      levelId: index + 1,
      email,
      mobileNumber: mobile,
      employeePhoto: photo,
    }
  })
}

const clock = (minutes: number) =>
  `${String(Math.floor(minutes / 60)).padStart(2, '0')}:${String(minutes % 60).padStart(2, '0')}`

/** The days of the last month on which somebody stayed at least half an hour longer than the shift. */
function extraTimeOf(company: Company, person: Person): ExtraTimeRow[] {
  const today = todayOf(company)
  // Runs from yesterday back over 30 days, so the latest day comes first and today, which may not
  // be over, is left out.
  return Array.from(
    { length: 30 },
    (_, index) => attendanceOn(company, person, addDays(today, -index - 1)).record,
  )
    .filter(({ result, inTime, outTime }) => result === 'P' && inTime && outTime)
    .flatMap(record => {
      const minutes = (text: string) => Number(text.slice(0, 2)) * 60 + Number(text.slice(3, 5))
      const out = record.outTime!.slice(11, 16)
      // Both are minutes since midnight. Leaving at 18:52 after a shift that ends at 18:00 gives
      // 52; less than 30 yields no row.
      const extra = minutes(out) - minutes(record.shiftOut!)
      if (extra < 30) return []
      // Rounds down to full quarters of an hour: 52 loses its remainder of 7 and becomes 00:45,
      // which is also the most that may be claimed, while PostTime still shows 00:52.
      const rounded = clock(extra - (extra % 15))
      const date = record.calDate.slice(0, 10)
      return {
        Date: date,
        Shift: record.shiftName!,
        ShiftInTime: record.shiftIn!,
        ShiftOutTime: record.shiftOut!,
        ActualIn: record.inTime!.slice(11, 16),
        ActualOut: out,
        PreTime: '00:00',
        PostTime: clock(extra),
        TotalRoundTime: rounded,
        MinTime: '00:15',
        MaxTime: rounded,
        TrackId: `ET-${date}`,
      }
    })
}

export const microService: Answers['microService'] = {
  getOutDoorData: () => outdoorTypes,
  applyOutDoor: askAway,
  multiapply: askAway,

  applyShortLeave: askAway,

  // The reason comes after the spread so that its full text replaces the short name that the form
  // sent.
  applyRegularization(asking) {
    const { date, remark, ...details } = asking.body as RegularizationApplication
    const reason = reasonNamed(details.reason)
    ask(asking, 'Regularization', [date], remark, { name: 'Regularization', ...details, reason })
    return { regularizationResponse: [] }
  },

  applyShiftChange(asking) {
    const { date, shiftID, remarks } = asking.body as ShiftChange
    // Shift ids are text in the store and numbers in the forms, hence the conversion before
    // comparing; the request keeps the text.
    const shift = shiftsOf().find(({ id }) => Number(id) === shiftID) ?? refuse('Unknown shift.')
    ask(asking, 'ShiftChange', [date], remarks, {
      name: 'Shift change',
      shift: shift.id,
      shiftName: shift.name,
    })
  },

  getExtraTimeData: ({ company, person }) => extraTimeOf(company, person),

  // The claimed time is split into hours and minutes, so "01:30" is stored as 90. The day's row is
  // added to the details as it stands now, and its capitalised keys do not touch name or minutes.
  applyExtraTime(asking) {
    const { Date: date, EditETRoundTime, EmpRemarks } = asking.body as ExtraTimeApplication
    const [hours, minutes] = EditETRoundTime.split(':').map(Number)
    const row = extraTimeOf(asking.company, asking.person).find(({ Date }) => Date === date)
    ask(asking, 'ExtraTime', [date], EmpRemarks, {
      name: 'Extra time',
      minutes: hours! * 60 + minutes!,
      ...row,
    })
  },

  applyWeeklyOff(asking) {
    const { weeklyOffDate, swapDate, shiftId } = asking.body as WeeklyOffSwap
    // The form sends month/day/year: 03/09/2026 becomes 2026-03-09. Text of another shape passes
    // through unchanged.
    const iso = (text: string) => text.replace(/^(\d+)\/(\d+)\/(\d+)$/, '$3-$1-$2')
    const { company, person } = asking
    if (!shiftsOf().some(({ id }) => Number(id) === shiftId)) return refuse('Unknown shift.')
    if (isOff(company, person, iso(swapDate))) return refuse('This day is a weekly off already.')
    // The request is filed under the weekly off that is given up, so that is the day the check for
    // repeats looks at; the new day off is kept in the details alone.
    ask(asking, 'WOFFSwap', [iso(weeklyOffDate)], '', {
      name: 'Weekly-off swap',
      newOff: iso(swapDate),
      shift: String(shiftId),
    })
  },
}

const resumption = 'DutyResumption'

/** The form for the return from a leave. Until it is sent it waits for the employee. */
const formFor = (
  { id, employee, from, to }: Pick<Request, 'id' | 'employee' | 'from' | 'to'>,
  applied: number,
) => ({
  employee,
  module: 'TNA',
  subModule: resumption,
  applied,
  from,
  to,
  approvers: [employee],
  // In the calendar the leave itself stands on its days.
  details: { name: 'Duty resumption', leave: id, dates: [] },
})

export function requests(company: Company): NewRequest[] {
  const today = todayOf(company)
  // He has taken another day since.
  const leave = { id: '902', employee: 'E1004', from: addDays(today, -20), to: addDays(today, -16) }
  // The leave has a fixed id because the form beside it must point to it through details.leave;
  // returnOf finds the one from the other by that link.
  return [
    {
      ...leave,
      module: 'LMS',
      subModule: '12',
      status: 'Approved',
      approvals: 1,
      decidedBy: 'M1001',
      applied: Date.parse(addDays(today, -40)),
      days: 4,
      remark: 'Pilgrimage with my parents',
      details: { name: 'Earned Leave', dayPart: 'Full Day' },
    },
    formFor(leave, Date.parse(addDays(leave.to, 1))),
  ]
}

/**
 * The leave that is asked about, else the one whose form waits for the person, else the one that is running or the
 * latest; and the form for the return from it.
 */
function returnOf({ company, person, body }: Asking) {
  const requests = requestsOf(company)
  // With a RequestID this may find either the form or the leave itself; without one it looks for a
  // form that the person has yet to send.
  const asked = requests.find(request =>
    body.RequestID
      ? request.id === body.RequestID
      : request.subModule === resumption &&
        waitsFor(request) === person.code &&
        request.employee === person.code,
  )
  // A form leads to its leave through details.leave, and a leave, which has no such field, to
  // itself. With nothing asked, the approved leaves that have begun are sorted by their start and
  // the last is taken; the filter makes a new array, so the stored order is not disturbed.
  const leave = asked
    ? requests.find(({ id }) => id === (asked.details.leave ?? asked.id))
    : requests
        .filter(
          ({ employee, module, subModule, status, from }) =>
            employee === person.code &&
            module === 'LMS' &&
            subModule !== 'LeaveEncashment' &&
            status === 'Approved' &&
            from <= todayOf(company),
        )
        .sort((one, other) => one.from.localeCompare(other.from))
        .at(-1)
  const form = requests.find(
    ({ subModule, details }) => subModule === resumption && details.leave === leave?.id,
  )
  // The form can be sent by the owner of the leave alone, and while it either does not exist yet
  // or still waits for that person.
  const isOpen = leave?.employee === person.code && (!form || waitsFor(form) === person.code)
  return { leave, form, isOpen }
}

export const core: Answers['core'] = {
  // Before a form exists the leave's id stands in for it; returnOf understands both when the id
  // comes back.
  getDutyResumptionByUserRequest(asking) {
    const { leave, form, isOpen } = returnOf(asking)
    if (!leave) return { Table1: [] }
    return {
      Table1: [
        {
          RequestID: form?.id ?? leave.id,
          LeaveSubTypeID: Number(leave.subModule),
          LeaveType: String(leave.details.name),
          FromDate: slashed(leave.from),
          ToDate: slashed(leave.to),
          Reason: form?.remark ?? null,
          FileName: (form?.details.file as string | undefined) ?? null,
          IsOpen: isOpen ? 1 : 0,
        },
      ],
    }
  },

  submitDutyResumptionForm(asking) {
    const { company, person, body } = asking
    const { leave, form, isOpen } = returnOf(asking)
    if (!leave || !isOpen) return refuse('This form has been sent already.')
    // A leave without a form gets one at this point, so the steps below work on a request in
    // either case.
    const sent = form ?? addRequest(company, formFor(leave, company.now()))
    // Changes the request in place, with no separate save. Replacing the employee by the real
    // approvers is what sends the form on; after that waitsFor no longer names the employee,
    // unless they are an approver too, and a second sending is refused.
    Object.assign(sent, {
      applied: company.now(),
      remark: body.Remarks,
      approvers: approversFor(company, person, {}),
    })
    // Just the name of the first attachment is kept; with an empty list it is undefined, which the
    // reading side turns into null.
    sent.details.file = body.Attachments[0]?.fileName
  },

  rejectDutyResumption({ company, person, body }) {
    decide(company, body.RequestID, { status: 'Rejected', by: person.code })
  },
}
