/*
 * Turns submitted attendance forms into stored requests and works out two lookups, extra time and
 * the return to duty. Most forms go through ask, which turns away duplicates and files the request
 * under the module TNA. A return to duty is stored directly instead and is tied to its leave by
 * details.leave, which returnOf follows back later. A call to refuse ends the handler, so nothing
 * after it is stored.
 */
import type {
  AwayApplication,
  DutyResumption,
  ExtraTimeApplication,
  ExtraTimeRow,
  RegularizationApplication,
  ShiftChange,
  ShortLeave,
  WeeklyOffSwap,
} from '../src/features/attendance/requests/requests.server'
import { type AttendanceDetails, addDays, dayOf, dayText, isOff, shiftsOf } from './attendance'
import type { Company, Person } from './company'
import { addRequest, approversFor, type Request, requestsOf } from './requests'
import { type Answers, type Asking, refuse } from './suite'

/** Puts a request about somebody's attendance before the approvers; one a day and kind is enough. */
function ask(
  { company, person, body }: Asking,
  subModule: string,
  dates: string[],
  remark: string,
  details: AttendanceDetails & Record<string, unknown>,
) {
  // Only pending requests block a new one, so a day can be asked for again once it has been
  // decided. Each date is tested against the whole span from first to last: a pending request for
  // 3 and 7 May also blocks 5 May.
  const isAsked = ({ employee, status, subModule: kind, from, to }: Request) =>
    employee === person.code &&
    kind === subModule &&
    status === 'Pending' &&
    dates.some(date => from <= date && date <= to)
  if (requestsOf(company).some(isAsked)) return refuse('You have already asked for this day.')
  // The dates must be in rising order and at least one, since the span is read from the first and
  // the last. The number of days counts the dates listed, not the length of the span.
  addRequest(company, {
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

/**
 * Work from home is not among the outdoor types, so it is let through on its own. The form needs
 * at least one day, because the first day's remark stands for the whole request; the remarks of
 * all days stay in the details.
 */
function askAway(asking: Asking) {
  const { type, inTime, outTime, days } = asking.body as AwayApplication
  const isHome = type === 'WFH'
  const outdoor = outdoorTypes.find(({ id }) => id === type)
  if (!isHome && !outdoor) return refuse('Unknown outdoor type.')
  // The kind decides what counts as a duplicate. Home days and outdoor days don't block each
  // other, but a short leave is filed as Outdoor too and so clashes with outdoor duty on the same
  // day.
  ask(
    asking,
    isHome ? 'WFH' : 'Outdoor',
    days.map(({ date }) => date),
    days[0]!.remark,
    {
      name: isHome ? 'Work from home' : 'Outdoor duty',
      outdoorType: outdoor?.value,
      inTime,
      outTime,
      remarks: days,
    },
  )
}

/**
 * Writes minutes as a clock time: 95 becomes 01:35.
 */
const clock = (minutes: number) =>
  `${String(Math.floor(minutes / 60)).padStart(2, '0')}:${String(minutes % 60).padStart(2, '0')}`

/** The days of the last month on which somebody stayed at least half an hour longer than the shift. */
function extraTimeOf(company: Company, person: Person): ExtraTimeRow[] {
  // The rows start with yesterday and go back 30 days, the newest first; today is left out.
  const today = dayText(company.now())
  return Array.from({ length: 30 }, (_, index) => dayOf(company, person, addDays(today, -index - 1)).record)
    .filter(({ result, inTime, outTime }) => result === 'P' && inTime && outTime)
    .flatMap(record => {
      // Reads the hours and minutes by position, so 18:45 gives 1125 and the text must be padded
      // to two digits.
      const minutes = (text: string) => Number(text.slice(0, 2)) * 60 + Number(text.slice(3, 5))
      const out = record.outTime!.slice(11, 16)
      const extra = minutes(out) - minutes(record.shiftOut!)
      if (extra < 30) return []
      // Rounds down to a full quarter of an hour: 50 minutes over give a PostTime of 00:50 but a
      // TotalRoundTime and MaxTime of 00:45.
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

  applyShortLeave(asking) {
    const { date, remark, ...details } = asking.body as ShortLeave
    ask(asking, 'Outdoor', [date], remark, { name: 'Short leave', ...details })
  },

  applyRegularization(asking) {
    const { date, remark, ...details } = asking.body as RegularizationApplication
    ask(asking, 'Regularization', [date], remark, { name: 'Regularization', ...details })
    return { regularizationResponse: [] }
  },

  applyShiftChange(asking) {
    const { date, shiftID, remarks } = asking.body as ShiftChange
    // The name that is stored comes from the shift list and not from the form, and an id that
    // isn't listed stops the request.
    const shift = shiftsOf().find(({ id }) => id === shiftID) ?? refuse('Unknown shift.')
    ask(asking, 'ShiftChange', [date], remarks, {
      name: 'Shift change',
      shift: shift.id,
      shiftName: shift.name,
    })
  },

  getExtraTimeData: ({ company, person }) => extraTimeOf(company, person),

  applyExtraTime(asking) {
    const { Date: date, EditETRoundTime, EmpRemarks } = asking.body as ExtraTimeApplication
    // The form sends hours and minutes as text, so 01:30 is stored as 90 minutes.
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
    // Here the month comes first, unlike in dayFirst: 05/09/2024 becomes 2024-05-09. Text of
    // another shape is left as it is.
    const iso = (text: string) => text.replace(/^(\d+)\/(\d+)\/(\d+)$/, '$3-$1-$2')
    const { company, person } = asking
    if (isOff(company, person, iso(swapDate))) return refuse('This day is a weekly off already.')
    // The request is dated by the weekly off that is given up; the new one is kept only in the
    // details. The check for duplicates therefore looks at the old day alone.
    ask(asking, 'WOFFSwap', [iso(weeklyOffDate)], '', {
      name: 'Weekly-off swap',
      newOff: iso(swapDate),
      shift: shiftId,
    })
  },
}

const dayFirst = (date: string) => date.split('-').reverse().join('/')

/** A return to duty is reported after the latest leave of several days, once. */
function returnOf({ company, person, body }: Asking): DutyResumption[] {
  const requests = requestsOf(company)
  // The id in the body may be that of a report already sent. In that case the leave is the one
  // which the report names, even if a later leave has ended since.
  const sent = requests.find(({ id, subModule }) => id === body.RequestID && subModule === 'DutyResumption')
  // Without such a report, the last approved leave in stored order counts, provided that it ended
  // before today; one that ends today is not over yet.
  const leave = requests.findLast(({ id, employee, module, status, to }) =>
    sent
      ? id === sent.details.leave
      : employee === person.code && module === 'LMS' && status === 'Approved' && to < dayText(company.now()),
  )
  if (!leave) return []
  // A report that points at this leave closes the form: IsOpen becomes 0, and its remark and file
  // are shown.
  const earlier = sent ?? requests.find(({ details }) => details.leave === leave.id)
  return [
    {
      RequestID: leave.id,
      leaveSubTypeID: Number(leave.subModule),
      LeaveType: String(leave.details.name),
      FromDate: dayFirst(leave.from),
      ToDate: dayFirst(leave.to),
      Reason: earlier?.remark,
      FileName: earlier?.details.file as string | undefined,
      IsOpen: earlier ? 0 : 1,
    },
  ]
}

export const core: Answers['core'] = {
  getDutyResumptionByUserRequest: asking => ({ Table1: returnOf(asking) }),

  // The return is dated the day after the leave ends, so a leave up to 10 May gives 11 May. The
  // leave's id in the details is what returnOf uses to recognise it as reported.
  submitDutyResumptionForm({ company, person, body }) {
    const leave = requestsOf(company).find(({ id }) => id === body.RequestID) ?? refuse('Unknown leave.')
    addRequest(company, {
      employee: person.code,
      module: 'TNA',
      subModule: 'DutyResumption',
      applied: company.now(),
      from: addDays(leave.to, 1),
      to: addDays(leave.to, 1),
      remark: body.Remarks,
      details: { name: 'Duty resumption', leave: leave.id, file: body.Attachments[0]?.fileName },
    })
  },

  rejectDutyResumption({ company, person, body }) {
    const leave = requestsOf(company).find(({ id }) => id === body.RequestID) ?? refuse('Unknown leave.')
    if (leave.employee !== person.code) return refuse('This is not your leave.')
  },
}
