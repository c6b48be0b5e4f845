/*
 * Works out what became of each working day and hands it to the app in two forms. `attendanceOn`
 * weighs a day's requests, punches and manager's mark, and `monthOf` gathers such days for both
 * the micro-service and the core, which only renames and reformats them. Nothing is stored but the
 * marks, so a newly approved request shows the next time a month is read. Days and moments are
 * texts that sort by time, which the comparisons rely on. `requests` supplies what people have
 * already asked for, dated from the company's today.
 */
import { addDays, dayOf, eachDay } from '#base/days'
import type { RequestKind } from '#features/time/attendance/attendance.server'
import { dashed, holidayOn, todayOf, windowOf, workdayFrom } from '#suite/calendar'
import { isEmployedOn } from '#suite/career/employed'
import { type Company, type Person, personOf } from '#suite/company'
import type { NewRequest, Request } from '#suite/requests'
import { inPart } from '#suite/sent'
import { type Answers, kept } from '#suite/suite'
import { leaveKinds, leaveTypesOf } from './balances'
import { workerInCare } from './plant'
import { clockOf, endOfDay, minutesOf, momentAt, momentOn, type Swipe, swipesOn } from './swipes'
import {
  type AttendanceDetails,
  detailsOf,
  isOff,
  requestsOn,
  type Shift,
  shiftOn,
  shiftsOn,
} from './workDays'

const pad = (n: number) => String(n).padStart(2, '0')

/**
 * Rejected and Returned share a code, so the reader of an application can't tell them apart by it.
 */
const statusCodes = { Pending: 2, Approved: 4, Rejected: 5, Returned: 5, Cancelled: 3 }

/**
 * Both times are needed: 08:55 and 18:10 give "08:55 to 18:10", one alone gives undefined.
 */
const hoursOf = ({ inTime, outTime }: Partial<AttendanceDetails>) =>
  inTime && outTime ? `${inTime} to ${outTime}` : undefined

/** Only the first and the last day of a leave may be halves: "Second Half to Full Day". */
export function partOn(request: Request, date: string) {
  // "Second Half to First Half" from the 4th to the 6th gives Second Half, Full Day and First
  // Half. With a single part, `last` takes the same value as `first`. Without a `dayPart` the
  // result is undefined on every day.
  const [first, last = first] = detailsOf(request).dayPart?.split(' to ') ?? []
  if (!first || date === request.from) return first
  return date === request.to ? last : 'Full Day'
}

/**
 * Approved requests of these kinds count as presence without any punch. A short leave can come
 * under the same kinds, so it is told apart by its name.
 */
const awayWith = ['Outdoor', 'WFH']
export const shortLeave = 'Short leave'

/** The statuses that managers gave, by the employee's code and the date. */
export const marksOf = kept(() => new Map<string, string>())

function correctedTimes(
  date: string,
  { from, to }: Shift,
  { inTime = from, outTime = to }: Partial<AttendanceDetails>,
) {
  // A missing time is taken from the shift. An end before the start lies on the next day: 22:00 to
  // 06:00 is 1320 to 360, and 360 + 1440 = 1800 keeps the span at 480 minutes instead of a
  // negative one.
  const [start, end] = [minutesOf(inTime), minutesOf(outTime)]
  return [momentOn(date, start), momentOn(date, end < start ? end + 1440 : end)]
}

const minutesFrom = (start: string, end: string) => (Date.parse(end) - Date.parse(start)) / 60_000

/** Whoever punches out and in again wasn't at work between. */
const breaksOf = (swipes: Swipe[]) =>
  swipes.reduce((sum, { type, at }, index) => {
    // Needs the punches in order of time. In 09:00, Out 13:00, In 13:45, Out 18:00 gives 45
    // minutes; the last Out adds nothing, as no In follows it.
    const last = swipes[index - 1]
    return type === 'In' && last?.type === 'Out' ? sum + minutesFrom(last.at, at) : sum
  }, 0)

/**
 * Halfway between the end of one shift and the start of the next: 13:00 and 17:00 meet at 15:00.
 */
const between = (date: string, { to }: Shift, { from }: Shift) =>
  momentOn(date, (minutesOf(to) + minutesOf(from)) / 2)

/** One day of a person, as the requests, the punches and the manager's mark make it. */
export function attendanceOn(company: Company, person: Person, date: string) {
  const requests = requestsOn(company, person, date)
  const approved = requests.filter(({ status }) => status === 'Approved')
  // A short leave is no day at work.
  const isAway = approved.some(
    request => awayWith.includes(request.subModule) && detailsOf(request).name !== shortLeave,
  )
  const leave = approved.find(({ module }) => module === 'LMS')
  // A leave without a `dayPart` counts as a whole one. With a half, the rest of the day is judged
  // by the punches.
  const isWholeLeave = leave && !/half/i.test(partOn(leave, date) ?? '')
  const swipes = swipesOn(company, person, date, !isWholeLeave)
  const corrections = approved.filter(({ subModule }) => subModule === 'Regularization')
  const shifts = shiftsOn(company, person, date)
  const parts = shifts.map((shift, index) => {
    // Each punch is of the shift that is nearer.
    const begin = index ? between(date, shifts[index - 1]!, shift) : ''
    // The empty text sorts before every moment and "9999" after it, so the first and last shifts
    // are open at their outer ends. A punch exactly on a border belongs to the later shift.
    const end = shifts[index + 1] ? between(date, shift, shifts[index + 1]!) : '9999'
    const own = swipes.filter(({ at }) => begin <= at && at < end)
    // A correction that names no shift is for the first one of the day.
    const correction = corrections.find(request => (detailsOf(request).shiftID ?? shifts[0]!.id) === shift.id)
    // A correction replaces the punches of its shift altogether. Otherwise the first In and the
    // last Out count, and what lies between is left to `breaksOf`.
    const [inTime, outTime] = correction
      ? correctedTimes(date, shift, detailsOf(correction))
      : [own.find(({ type }) => type === 'In')?.at, own.findLast(({ type }) => type === 'Out')?.at]
    // Punches before the first In are dropped, since an Out left there would make the time up to
    // that In look like a break. Corrected times have no breaks.
    const away = correction ? 0 : breaksOf(own.filter(({ at }) => !!inTime && at >= inTime))
    // With one of the two missing nothing counts as worked. The floor of 0 covers a last Out that
    // comes before the first In.
    const worked = inTime && outTime ? Math.max(0, minutesFrom(inTime, outTime) - away) : 0
    return { shift, inTime, outTime, worked }
  })
  // The day runs from the first In to the last Out over all its shifts, but `worked` adds up the
  // parts, so the gap between two shifts isn't counted.
  const whole = {
    shift: shiftOn(company, person, date),
    inTime: parts.find(({ inTime }) => inTime)?.inTime,
    outTime: parts.findLast(({ outTime }) => outTime)?.outTime,
    worked: parts.reduce((sum, { worked }) => sum + worked, 0),
  }
  const holiday = holidayOn(date)
  const yesterday = addDays(todayOf(company), -1)
  // Yesterday may still be running, for example on a night shift, until its `endOfDay` has passed.
  // Today is never over.
  const isOver =
    date < yesterday ||
    (date === yesterday && momentAt(company.now()) >= momentOn(date, endOfDay(company, person, date)))

  const marked = marksOf(company).get(`${person.code} ${date}`)

  /** What came of the day's work, or of one of so many parts. */
  const clocked = ({ inTime, worked }: { inTime?: string; worked: number }, count = 1) => {
    // The limits are for a whole day, so a part's minutes are scaled by the number of shifts. With
    // two shifts, 180 minutes make 360 and give P, 90 make 180 and give HD, and 89 give A. A day
    // that isn't over is P from the first In and blank before it, so nobody is absent too early.
    if (isAway || worked * count >= 360 || (!isOver && inTime)) return 'P'
    if (!isOver) return ''
    return worked * count >= 180 ? 'HD' : 'A'
  }
  let result = ''
  // The order decides: a mark beats everything, then a day off, then a holiday, then the punches.
  // A mark other than A or HD is shown as P. A whole leave keeps the result blank, and is seen in
  // `applications` instead.
  if (marked) result = ['A', 'HD'].includes(marked) ? marked : 'P'
  else if (isOff(company, person, date)) result = 'WO'
  else if (holiday) result = 'H'
  else if (!isWholeLeave) result = clocked(whole)

  // Extra time starts only above 600 minutes but is then counted from 540: 600 gives 0, 610 gives
  // 70.
  const recordOf = ({ shift, inTime, outTime, worked }: typeof whole, result: string) => ({
    calDate: `${date}T00:00:00`,
    result,
    shiftName: shift.name,
    shiftIn: shift.from,
    shiftOut: shift.to,
    inTime: inTime ?? null,
    outTime: outTime ?? null,
    workedMinutes: worked,
    extraMinutes: worked > 600 ? worked - 540 : 0,
    holidayName: holiday?.holidayName ?? null,
  })
  // `parts` stays empty for a single shift, a marked day, a day off, a holiday, a whole leave or a
  // blank result; the day's `record` then stands for it.
  return {
    record: recordOf(whole, result),
    /** Those of a day with several shifts, by their ids. */
    parts: new Map(
      parts.length > 1 && !marked && ['P', 'HD', 'A'].includes(result)
        ? parts.map(part => [part.shift.id, recordOf(part, clocked(part, parts.length))])
        : [],
    ),
    swipes: swipes.map(({ at, type, place }) => ({ date: at, type, place: place ?? null })),
    applications: requests.map(request => ({
      date: `${date}T00:00:00`,
      applicationType: detailsOf(request).name ?? request.subModule,
      module: request.module,
      status: statusCodes[request.status],
      dayPart: partOn(request, date) ?? hoursOf(detailsOf(request)),
      remark: request.remark,
    })),
  }
}

/** A month of a person from their first day on; `date` is any day of it. */
export function monthOf(company: Company, person: Person, date: string) {
  const [year, month] = date.split('-').map(Number)
  const start = `${year}-${pad(month!)}-01`
  // `month` counts from 1 while `Date` counts from 0, so day 0 of that index is the last day of
  // the month wanted: 2026-02 ends on the 28th.
  const days = eachDay(start, dayOf(new Date(year!, month!, 0)))
    .filter(day => isEmployedOn(company, person, day))
    .map(day => attendanceOn(company, person, day))
  // A day with several shifts gives one row for each shift in place of the day's own, so `calDate`
  // can repeat.
  return {
    attendance: days.flatMap(({ record, parts }) => (parts.size ? [...parts.values()] : record)),
    employeeSwipeString: days.flatMap(({ swipes }) => swipes),
    application: days.flatMap(({ applications }) => applications),
    canApplyFor: kindsOf(company),
    allTypeLeavs: leaveTypesOf(company, person, date),
  }
}

const kindsOf = ({ code }: Company) =>
  code === 'NEXT'
    ? ['Regularize', 'Outdoor', 'WOff Swap', 'ShiftChange']
    : [
        'Regularize',
        'Outdoor',
        'Work from home',
        'WOff Swap',
        'ShiftChange',
        'Extra time',
        ...(code === 'DEMO' ? ['MultipleDaysInSingleOdApp'] : []),
      ]

/** Regularization and extra time are only for days that are over. */
const forPast: (RequestKind | string)[] = ['REG', 'ET']

export const microService: Answers['microService'] = {
  // Another person's month goes through `workerInCare`; without a code the asker gets their own.
  GetEmployeeAttendance: ({ company, person, body }) =>
    monthOf(
      company,
      body.EmployeeCode ? workerInCare(company, person, body.EmployeeCode) : person,
      body.AttendanceDate,
    ),
  attendanceFieldConfig: ({ company }) => [
    { fieldDescription: 'SwipeStatus', isView: 1 },
    { fieldDescription: 'BalanceBifurcate', isView: 1 },
    { fieldDescription: 'Shift', isView: company.code === 'AMBRA' ? 0 : 1 },
  ],
  check_date_applicability({ company, query }) {
    const { from, to, today } = windowOf(company)
    const last = forPast.includes(query.RequestFor!) ? today : to
    // The date comes either as a plain day or as a moment; a moment has to become a day before it
    // can be compared.
    const date = query.FromDate!.includes('T') ? dayOf(new Date(query.FromDate!)) : query.FromDate!
    // Both ends of the window are included, and they are sent along even when the flag is 0.
    return [{ flag: date >= from && date <= last ? 1 : 0, fromDate: dashed(from), toDate: dashed(last) }]
  },
  get_outdoor_in_out_time({ company, person, query }) {
    // An empty `StartDate` falls back to today as well, which `??` wouldn't do.
    const date = query.StartDate?.slice(0, 10) || todayOf(company)
    const { from, to } = shiftOn(company, person, date)
    return {
      inTime: from,
      outTime: to,
      maxODApplication: 10,
      // The forms for one day and for several dates spell it apart.
      slTimeConfig: company.code === 'DEMO' ? { value: 120 } : { Value: 120 },
      slInOutTimeDate: { editSLInTimeOutTime: 0, inTime: from, outTime: clockOf(minutesOf(from) + 120) },
    }
  },
}

/**
 * 2026-05-04T00:00:00 becomes 4/5/2026; turning the pieces into numbers drops the zeros. `oldRow`
 * puts the time back behind it and leaves texts such as "09:00" as they are.
 */
const oldDate = (text: string) => text.slice(0, 10).split('-').reverse().map(Number).join('/')

/** The second generation's form: capitalised names, dates with the day first and without leading zeros. */
const oldRow = (row: object) =>
  inPart(
    Object.fromEntries(
      Object.entries(row).map(([name, value]) => [
        name[0]!.toUpperCase() + name.slice(1),
        typeof value === 'string' && /^\d{4}-\d\d-\d\dT/.test(value)
          ? `${oldDate(value)} ${value.slice(11)}`
          : value,
      ]),
    ),
  )

export const core: Answers['core'] = {
  // Builds on the same `monthOf` as the micro-service, so the two forms can't disagree about a
  // day.
  getMonthAttendance({ company, person, body }) {
    const month = monthOf(company, person, body.FromDate)
    return {
      Table1: month.attendance.map(oldRow),
      Table2: month.employeeSwipeString.map(oldRow),
      Table3: month.application.map(oldRow),
      Table4: month.canApplyFor.map(ApplyFor => ({ ApplyFor })),
      Table5: month.allTypeLeavs.map(({ applyFor, leaveType, applyable, baLance }) =>
        inPart({
          ApplyFor: Number(applyFor),
          Option1: String(Number(baLance)),
          Option2: leaveType,
          Applyable: applyable,
        }),
      ),
    }
  },
}

/** What the company's people have asked for already. */
export function requests(company: Company): NewRequest[] {
  const today = todayOf(company)
  const day = 86_400_000
  // Applied for three days before it starts, or three days before now if it is still ahead: a
  // leave of 8 days ago was asked for 11 days ago, one in 7 days 3 days ago. `more` comes last and
  // so replaces any field, `details` as a whole. `type` must be one of `leaveKinds`, or reading
  // its name throws.
  const leave = (
    employee: string,
    type: string,
    from: string,
    remark: string,
    more: Partial<NewRequest> = {},
  ): NewRequest => ({
    employee,
    module: 'LMS',
    subModule: type,
    applied: Math.min(Date.parse(from), company.now()) - 3 * day,
    from,
    to: from,
    days: 1,
    remark,
    details: {
      name: leaveKinds.find(({ id }) => id === type)!.name,
      dayPart: 'Full Day',
      // Whoever was ill didn't come, approved or not.
      gate: from < today ? 'unread' : undefined,
    } satisfies AttendanceDetails,
    ...more,
  })
  const approved = (employee: string) => {
    const { manager } = personOf(company, employee)
    return { status: 'Approved', approvals: 1, decidedBy: manager } as const
  }
  // A date that isn't a workday moves on for `ahead` and back for `ago`, so neither crosses today.
  const ahead = (days: number) => workdayFrom(addDays(today, days))
  const ago = (days: number) => workdayFrom(addDays(today, -days), -1)

  // Only people with a manager are taken, as `approved` names that manager as the one who decided.
  // The index spreads the dates: the fourth person gets 11, 44 and 81 days ago, before the move to
  // a workday.
  const taken = company.people
    .filter(
      ({ manager, joined, roles }) =>
        manager && joined < addDays(today, -120) && !roles.includes('pensioner'),
    )
    .flatMap(({ code }, index) => [
      leave(code, '11', ago(8 + (index % 5)), 'Family function', approved(code)),
      leave(code, '13', ago(41 + index), 'Fever', approved(code)),
      leave(code, '12', ago(75 + 2 * index), 'Visit to my home town', approved(code)),
    ])
  const year = Number(today.slice(0, 4))
  const [from, to] = [`${year}-12-28`, `${year + 1}-01-06`]
  // The leave runs over the turn of the year; only dates that `workdayFrom` leaves where they are
  // count as days of it.
  const days = eachDay(from, to).filter(date => workdayFrom(date) === date).length
  const asked = [
    leave('a17-B', '12', from, 'Pilgrimage with my parents', { to, days, approvers: ['M1001'] }),
    leave('E1001', '11', ahead(3), 'House warming at my sister’s'),
    leave('E1002', '11', ahead(7), 'Wedding in the family'),
    leave('E1005', '12', ahead(12), 'Trip to Kerala with my parents'),
    leave('E1007', '13', ago(2), 'Down with a viral fever; prescription to follow'),
    leave('M1001', '12', ahead(9), 'Family holiday'),
  ]
  // Once approved, it makes 08:55 to 18:10 the times of that day's first shift, 555 minutes,
  // whatever the punches say.
  const missed: NewRequest = {
    employee: 'E1003',
    module: 'TNA',
    subModule: 'Regularization',
    applied: company.now() - day,
    from: ago(3),
    to: ago(3),
    days: 1,
    remark: 'The reader at the lab door was out of order',
    details: {
      name: 'Regularization',
      inTime: '08:55',
      outTime: '18:10',
      gate: 'unread',
    } satisfies AttendanceDetails,
  }
  return [...taken, ...asked, missed]
}
