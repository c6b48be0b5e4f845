import { addDays, dayOf, eachDay } from '#base/days'
import type {
  Applicability,
  Application,
  AttendanceRecord,
  LeaveType,
  RawSwipe,
  RequestKind,
} from '#features/time/attendance/attendance.server'
import { holidayOn, isUsualOff, todayOf, workdayFrom } from '#suite/calendar'
import { type Company, type Person, personOf } from '#suite/company'
import { type NewRequest, type Request, requestsOf } from '#suite/requests'
import type { Sent } from '#suite/sent'
import { type Answers, kept, refuse } from '#suite/suite'
import { plannedOn, workerInCare } from './plant'
import { punchesOf } from './punch'

const pad = (n: number) => String(n).padStart(2, '0')

/** The same number from 0 to 1 for the same text, so that a day looks the same at each visit. */
function chance(text: string) {
  let hash = 2166136261
  for (const char of text) hash = Math.imul(hash ^ char.charCodeAt(0), 16777619)
  hash = Math.imul(hash ^ (hash >>> 15), 2246822507)
  return ((hash ^ (hash >>> 13)) >>> 0) / 2 ** 32
}

export interface Shift {
  id: string
  name: string
  /** hh:mm */
  from: string
  to: string
}

export const shiftsOf = (): Shift[] => [
  { id: '1', name: 'General shift', from: '09:00', to: '18:00' },
  { id: '2', name: 'First shift', from: '06:00', to: '14:00' },
  { id: '3', name: 'Second shift', from: '14:00', to: '22:00' },
  { id: '4', name: 'Night shift', from: '22:00', to: '06:00' },
]

/** What the attendance reads from the details of its requests. */
export interface AttendanceDetails {
  /** The request's name, as the day details show it. */
  name: string
  /** The single days, where it isn't every one from `from` to `to`. */
  dates?: string[]
  dayPart?: string
  /** hh:mm, of a regularization. */
  inTime?: string
  outTime?: string
  /** The id of the shift asked for. */
  shift?: string
  /** The new weekly off in a swap. */
  newOff?: string
  /** Of extra time. */
  minutes?: number
}

const detailsOf = (request: Request) => request.details as Partial<AttendanceDetails>

const covers = (request: Request, date: string) =>
  detailsOf(request).dates?.includes(date) ?? (request.from <= date && date <= request.to)

/** The person's requests about their time that cover a day and still count. */
const requestsOn = (company: Company, { code }: Person, date: string) =>
  requestsOf(company).filter(
    request =>
      request.employee === code &&
      ['LMS', 'TNA'].includes(request.module) &&
      request.status !== 'Cancelled' &&
      covers(request, date),
  )

export function isOff(company: Company, person: Person, date: string) {
  const swaps = requestsOf(company).filter(
    ({ employee, subModule, status }) =>
      employee === person.code && subModule === 'WOFFSwap' && status === 'Approved',
  )
  if (swaps.some(swap => detailsOf(swap).newOff === date)) return true
  const isPlannedOff = plannedOn(company, person, date)?.isOff ?? isUsualOff(date)
  return isPlannedOff && !swaps.some(({ from }) => from === date)
}

export const isWorkday = (company: Company, person: Person, date: string) =>
  !isOff(company, person, date) && !holidayOn(date)

/** Where the roster plans nothing else, operators change between the first and the second shift every week; all others have the general one. */
export function shiftOn(company: Company, person: Person, date: string) {
  const change = requestsOn(company, person, date).findLast(
    ({ subModule, status }) => subModule === 'ShiftChange' && status === 'Approved',
  )
  const week = Math.floor(Date.parse(date) / (7 * 86_400_000))
  const usual = person.designation === 'Line Operator' ? String(2 + (week % 2)) : '1'
  const id = (change && detailsOf(change).shift) ?? plannedOn(company, person, date)?.shift ?? usual
  return shiftsOf().find(shift => shift.id === id)!
}

const minutesOf = (clock: string) => Number(clock.slice(0, 2)) * 60 + Number(clock.slice(3, 5))
const clockOf = (minutes: number) => `${pad(Math.floor(minutes / 60) % 24)}:${pad(minutes % 60)}`

interface Stay {
  date: string
  minute: number
  type: RawSwipe['type']
  place?: string
}

/** The punches of a day: those that were made in the app, else plausible ones for a day in the past. */
function swipesOn(company: Company, person: Person, date: string): Stay[] {
  const made = punchesOf(company)
    .filter(punch => punch.employee === person.code && dayOf(punch.time) === date)
    .map(({ time, type, address }): Stay => {
      const at = new Date(time)
      return {
        date,
        minute: at.getHours() * 60 + at.getMinutes(),
        type: type === 'PUNCHIN' ? 'In' : 'Out',
        place: address || undefined,
      }
    })
  if (made.length || date >= todayOf(company) || !isWorkday(company, person, date)) return made
  const draw = (what: string) => chance(`${person.code} ${date} ${what}`)
  if (draw('absent') < 0.04) return []
  const { from, to } = shiftOn(company, person, date)
  const late = draw('late') < 0.08 ? 25 : 0
  const place = 'Main gate'
  const stays: Stay[] = [
    { date, minute: minutesOf(from) - 14 + Math.floor(draw('in') * 18) + late, type: 'In', place },
    { date, minute: minutesOf(to) + Math.floor(draw('out') * 45), type: 'Out', place },
  ]
  return draw('forgot') < 0.03 ? stays.slice(0, 1) : stays
}

const statusCodes = { Pending: 2, Approved: 4, Rejected: 5, Returned: 5, Cancelled: 3 }

const hoursOf = ({ inTime, outTime }: Partial<AttendanceDetails>) =>
  inTime && outTime ? `${inTime} to ${outTime}` : undefined

/** Only the first and the last day of a leave may be halves: "Second Half to Full Day". */
function partOn(request: Request, date: string) {
  const [first, last = first] = detailsOf(request).dayPart?.split(' to ') ?? []
  if (!first || date === request.from) return first
  return date === request.to ? last : 'Full Day'
}

const awayWith = ['Outdoor', 'WFH']

/** The statuses that managers gave, by the employee's code and the date. */
export const marksOf = kept(() => new Map<string, string>())

/** One day of a person, as the requests, the punches and the manager's mark make it. */
export function attendanceOn(company: Company, person: Person, date: string) {
  const requests = requestsOn(company, person, date)
  const granted = (names: string[]) =>
    requests.find(({ subModule, status }) => status === 'Approved' && names.includes(subModule))
  const shift = shiftOn(company, person, date)
  const leave = requests.find(({ module, status }) => module === 'LMS' && status === 'Approved')
  const isWholeLeave = leave && !/half/i.test(partOn(leave, date) ?? '')
  const swipes = isWholeLeave ? [] : swipesOn(company, person, date)
  const corrected = granted(['Regularization'])
  const [inMinute, outMinute] = corrected
    ? [
        minutesOf(detailsOf(corrected).inTime ?? shift.from),
        minutesOf(detailsOf(corrected).outTime ?? shift.to),
      ]
    : [
        swipes.find(({ type }) => type === 'In')?.minute,
        swipes.findLast(({ type }) => type === 'Out')?.minute,
      ]
  const worked = inMinute === undefined || outMinute === undefined ? 0 : (outMinute - inMinute + 1440) % 1440
  const holiday = holidayOn(date)
  const isOver = date < todayOf(company)

  const marked = marksOf(company).get(`${person.code} ${date}`)

  let result = ''
  if (marked) result = ['A', 'HD'].includes(marked) ? marked : 'P'
  else if (isOff(company, person, date)) result = 'WO'
  else if (holiday) result = 'H'
  else if (isWholeLeave) result = ''
  else if (granted(awayWith) || worked >= 360 || (!isOver && inMinute !== undefined)) result = 'P'
  else if (isOver) result = worked >= 180 ? 'HD' : 'A'

  const at = (minute?: number) => (minute === undefined ? null : `${date}T${clockOf(minute)}:00`)
  const record = {
    calDate: `${date}T00:00:00`,
    result,
    shiftName: shift.name,
    shiftIn: shift.from,
    shiftOut: shift.to,
    inTime: at(inMinute),
    outTime: at(outMinute),
    workedMinutes: worked,
    extraMinutes: worked > 600 ? worked - 540 : 0,
    holidayName: holiday?.holidayName ?? null,
  } satisfies Sent<AttendanceRecord>
  return {
    record,
    swipes: swipes.map(
      ({ minute, type, place }): Sent<RawSwipe> => ({
        date: `${date}T${clockOf(minute)}:00`,
        type,
        place: place ?? null,
      }),
    ),
    applications: requests.map(
      request =>
        ({
          date: `${date}T00:00:00`,
          applicationType: detailsOf(request).name ?? request.subModule,
          module: request.module,
          status: statusCodes[request.status],
          dayPart: partOn(request, date) ?? hoursOf(detailsOf(request)),
          remark: request.remark,
        }) satisfies Sent<Application>,
    ),
  }
}

/** A month of a person from their first day on; `date` is any day of it. */
export function monthOf(company: Company, person: Person, date: string) {
  const [year, month] = date.split('-').map(Number)
  const start = `${year}-${pad(month!)}-01`
  const days = eachDay(start, dayOf(new Date(year!, month!, 0)))
    .filter(day => day >= person.joined)
    .map(day => attendanceOn(company, person, day))
  return {
    attendance: days.map(({ record }) => record),
    employeeSwipeString: days.flatMap(({ swipes }) => swipes),
    application: days.flatMap(({ applications }) => applications),
    canApplyFor: kindsOf(company),
    allTypeLeavs: leaveTypesOf(company, person),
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

const leaveKinds = [
  { id: '11', name: 'Casual Leave', days: 8 },
  { id: '12', name: 'Earned Leave', days: 21 },
  { id: '13', name: 'Sick Leave', days: 10 },
  { id: '14', name: 'Compensatory Off', days: 2 },
  { id: '15', name: 'Optional Holiday', days: 2 },
  { id: '16', name: 'Maternity Leave', days: 182, only: 'Ms' },
  { id: '17', name: 'Leave Without Pay', days: 30 },
  { id: '18', name: 'Birthday Leave', days: 1 },
]

export const earnedLeave = '12'

/** The leave type whose balance a request draws on: what is paid out is earned leave. */
export const leaveTypeOf = ({ subModule }: Request) =>
  subModule === 'LeaveEncashment' ? earnedLeave : subModule

/** The person's leave types; the balances follow this year's requests. */
export function leaveTypesOf(company: Company, person: Person) {
  const year = todayOf(company).slice(0, 4)
  const sum = (type: string, status: Request['status']) =>
    requestsOf(company)
      .filter(
        request =>
          request.employee === person.code &&
          request.module === 'LMS' &&
          leaveTypeOf(request) === type &&
          request.status === status &&
          request.from.startsWith(year),
      )
      .reduce((total, { days = 0 }) => total + days, 0)
  return leaveKinds
    .filter(({ only }) => !only || only === person.salutation)
    .map(({ id, name, days }) => {
      const pending = sum(id, 'Pending')
      const left = days - sum(id, 'Approved') - pending
      return {
        applyFor: id,
        leaveType: name,
        applyable: left > 0 ? 'Apply' : 'NA',
        baLance: left.toFixed(2),
        appliedBalance: pending.toFixed(2),
        cancellationRaised: null,
      } satisfies Sent<LeaveType>
    })
}

export interface LeaveAsked {
  /** The leave sub-type's id. */
  type: string
  /** YYYY-MM-DD */
  from: string
  to: string
  /** "Full Day", "First Half" or "Second Half". */
  fromPart?: string
  toPart?: string
}

/** The days that a leave takes; `confirm` is what the employee has to agree to first. Refuses what no rule allows. */
export function checkLeave(
  company: Company,
  person: Person,
  { type, from, to, ...parts }: LeaveAsked,
): { noOfDays: number; confirm?: string } {
  const window = windowOf(company)
  const half = (part = '') => (/half/i.test(part) ? 0.5 : 0)
  const taken = eachDay(from, to).filter(date => isWorkday(company, person, date))
  const noOfDays = taken.length - half(parts.fromPart) - (from === to ? 0 : half(parts.toPart))
  const kind = leaveTypesOf(company, person).find(({ applyFor }) => applyFor === type)
  const clash = taken.find(date =>
    requestsOn(company, person, date).some(({ module, status }) => module === 'LMS' && status !== 'Rejected'),
  )
  if (!kind) return refuse('This leave type is not open to you.')
  if (from > to) return refuse('The last day is before the first one.')
  if (from < window.from)
    return refuse(`Attendance before ${dayFirst(window.from)} is closed. Please ask your HR team.`)
  if (noOfDays <= 0) return refuse('These are no working days.')
  if (clash) return refuse(`You have already asked for leave on ${dayFirst(clash)}.`)
  if (noOfDays > Number(kind.baLance))
    return refuse(`Days of ${kind.leaveType} that you have left: ${Number(kind.baLance)}.`)
  const confirm =
    noOfDays > 5 ? 'This leave is longer than five days. Is your work handed over for that time?' : undefined
  return { noOfDays, confirm }
}

export const dayFirst = (date: string) => date.split('-').reverse().join('-')

/** The days for which requests are open: from the first of last month for sixty days to come. */
export function windowOf(company: Company) {
  const today = todayOf(company)
  const [year, month] = today.split('-').map(Number)
  return { today, from: dayOf(new Date(year!, month! - 2, 1)), to: addDays(today, 60) }
}

/** Regularization and extra time are only for days that are over. */
const forPast: (RequestKind | string)[] = ['REG', 'ET']

export const microService: Answers['microService'] = {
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
  check_date_applicability({ company, query }): Sent<Applicability>[] {
    const { from, to, today } = windowOf(company)
    const last = forPast.includes(query.RequestFor!) ? today : to
    const date = query.FromDate!.includes('T') ? dayOf(new Date(query.FromDate!)) : query.FromDate!
    return [{ flag: date >= from && date <= last ? 1 : 0, fromDate: dayFirst(from), toDate: dayFirst(last) }]
  },
  get_outdoor_in_out_time({ company, person, query }) {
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

const oldDate = (text: string) => text.slice(0, 10).split('-').reverse().map(Number).join('/')

/** The second generation's form: capitalised names, dates with the day first and without leading zeros. */
const oldRow = (row: object) =>
  Object.fromEntries(
    Object.entries(row).map(([name, value]) => [
      name[0]!.toUpperCase() + name.slice(1),
      typeof value === 'string' && /^\d{4}-\d\d-\d\dT/.test(value)
        ? `${oldDate(value)} ${value.slice(11)}`
        : value,
    ]),
  )

export const core: Answers['core'] = {
  getMonthAttendance({ company, person, body }) {
    const month = monthOf(company, person, body.FromDate)
    return {
      Table1: month.attendance.map(oldRow),
      Table2: month.employeeSwipeString.map(oldRow),
      Table3: month.application.map(oldRow),
      Table4: month.canApplyFor.map(ApplyFor => ({ ApplyFor })),
      Table5: month.allTypeLeavs.map(({ applyFor, leaveType, applyable, baLance }) => ({
        ApplyFor: Number(applyFor),
        Option1: String(Number(baLance)),
        Option2: leaveType,
        Applyable: applyable,
      })),
    }
  },
}

/** What the company's people have asked for already. */
export function requests(company: Company): NewRequest[] {
  const today = todayOf(company)
  const day = 86_400_000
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
    details: { name: leaveKinds.find(({ id }) => id === type)!.name, dayPart: 'Full Day' },
    ...more,
  })
  const approved = (employee: string) => {
    const { manager } = personOf(company, employee)
    return { status: 'Approved', approvals: 1, decidedBy: manager } as const
  }
  const ahead = (days: number) => workdayFrom(addDays(today, days))
  const ago = (days: number) => workdayFrom(addDays(today, -days), -1)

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
  const asked = [
    leave('E1001', '11', ahead(3), 'House warming at my sister’s'),
    leave('E1002', '11', ahead(7), 'Wedding in the family'),
    leave('E1005', '12', ahead(12), 'Trip to Kerala with my parents'),
    leave('E1007', '13', ago(2), 'Down with a viral fever; prescription to follow'),
    leave('M1001', '12', ahead(9), 'Family holiday'),
  ]
  const missed: NewRequest = {
    employee: 'E1003',
    module: 'TNA',
    subModule: 'Regularization',
    applied: company.now() - day,
    from: ago(3),
    to: ago(3),
    days: 1,
    remark: 'The reader at the lab door was out of order',
    details: { name: 'Regularization', inTime: '08:55', outTime: '18:10' } satisfies AttendanceDetails,
  }
  return [...taken, ...asked, missed]
}
