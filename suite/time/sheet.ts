/*
 * Builds the attendance sheet on which HR or a manager marks their people, covering the former and
 * the present cycle. A status is a code, a hyphen and what is known beside it; statusOn makes it
 * from a mark or else from the attendance record, and codeOf takes the code back out for filters,
 * counts and refusals. oasMarkAttendance writes marks into marksOf, which statusOn looks at first,
 * so a new mark shows at once. Operators, the sorted list of everybody and the past statuses are
 * kept per company.
 */
import { addDays, dayOf, eachDay } from '#base/days'
import type {
  AttendanceRow,
  AttendanceSheetMark,
  AttendanceSheetQuestion,
  EmployeeMonth,
} from '#features/time/sheet/sheet.server'
import { todayOf } from '#suite/calendar'
import { type Company, nameOf, type Person, personOf, postOn } from '#suite/company'
import { type Answers, kept, refuse } from '#suite/suite'
import { attendanceOn, marksOf } from './attendance'

/**
 * The description carries the code: 'Casual leave' with 'CL' becomes 'Casual leave=CL'.
 * isLeaveApplicable is text, so it must be compared with '1'.
 */
const entry = (code: string, desc1: string, colorCode: string, isLeaveApplicable = 0) => ({
  code,
  desc1: `${desc1}=${code}`,
  colorCode,
  isLeaveApplicable: String(isLeaveApplicable),
  applicable: 1,
})

const legend = [
  entry('P', 'Present', 'Present'),
  entry('A', 'Absent', 'Absent'),
  entry('LM', 'Late mark', 'Present'),
  entry('HD', 'Half day', 'HalfDay'),
  entry('WFH', 'Work from home', 'Present'),
  entry('OD', 'Outdoor duty', 'Outdoor'),
  entry('WO', 'Weekly off', 'WeeklyOff'),
  entry('H', 'Holiday', 'Holiday'),
  entry('CL', 'Casual leave', 'Leave', 1),
  entry('EL', 'Earned leave', 'Leave', 1),
  entry('SL', 'Sick leave', 'Leave', 1),
  entry('CO', 'Compensatory off', 'Leave', 1),
  entry('OL', 'Other leave', 'Leave', 1),
]

const allowedMarking = ['P', 'A', 'LM', 'HD', 'WFH', 'OD']

const firstNames =
  `Aarti Abhijit Ajay Amol Ankita Archana Ashok Bhushan Chetan Dilip Ganesh Geeta Harish Jyoti Kiran
Madhuri Mahesh Manisha Nilesh Nitin Pallavi Pooja Prakash Rajesh Ramdas Rohini Sachin Sangeeta Santosh Shital Sunita
Swapnil Tushar Ujwala Vaishali Vijay Vinod Vishal Yogesh Zubair`.split(/\s+/)
const lastNames =
  `Bhosale Chavan Deshmukh Gadekar Gaikwad Jadhav Jagtap Kadam Kale Kamble Khan Kulkarni Londhe Mane
More Naik Pawar Raut Salunkhe Sawant Shinde Thorat Waghmare Yadav Zende`.split(/\s+/)

const secondPlant = 'Plant 3, Nashik'

/** A thousand operators whom HR marks. */
const operators = kept((company): Person[] => {
  // The operators copy whatever isn't replaced below, such as the designation and the joining
  // date, from this one person, who must exist.
  const model = personOf(company, 'E1011')
  // 40 first names times 25 last names give 1000 people. The second last name with the first first
  // name gets 2001 + 1 × 40 + 0, so E2041, and the last is E3000; no code comes twice.
  return firstNames.flatMap((firstName, index) =>
    lastNames.map((lastName, other) => ({
      ...model,
      code: `E${2001 + other * firstNames.length + index}`,
      firstName,
      lastName,
      manager: 'H1001',
      location: secondPlant,
      formerPosts: [],
      photo: '',
    })),
  )
})

/**
 * Sorted once here, so the sheet and its pages come out by name without sorting again.
 */
const everybody = kept(company =>
  [...company.people, ...operators(company)].sort((one, other) => nameOf(one).localeCompare(nameOf(other))),
)

/** Those whose attendance a person marks. */
const teamOf = (company: Company, person: Person) =>
  everybody(company).filter(({ manager }) => manager === person.code)

/** Somebody on a person's attendance sheet. */
export const memberOf = (company: Company, person: Person, code: string) =>
  teamOf(company, person).find(member => member.code === code.toUpperCase()) ??
  refuse('This employee is not on your attendance sheet.')

/** Attendance is closed on the 20th of each month. */
function cycleOf(company: Company) {
  const today = todayOf(company)
  const [year, month, day] = today.split('-').map(Number) as [number, number, number]
  // Months count from 1 in the text but from 0 in Date, so subtracting 1 gives the present month
  // and 2 the one before. On 10 March the present cycle runs from 21 February to 20 March and the
  // former one starts on 21 January; on 25 March the present one starts on 21 March. Date carries
  // a negative month over into the year before.
  const start = (later: number) => dayOf(new Date(year, month - (day > 20 ? 1 : 2) + later, 21))
  return { today, former: start(-1), start: start(0), end: addDays(start(1), -1) }
}

/** The days that can be marked: the last ten of the former cycle are still open. */
function openDays(company: Company) {
  const { start, today } = cycleOf(company)
  // With a cycle that starts on 21 February, marking is open from 11 February until today, and
  // never for later days.
  return { from: addDays(start, -10), start, to: today }
}

/**
 * '09:07' gives 547; seconds after it are ignored.
 */
const minutesOf = (clock: string) => Number(clock.slice(0, 2)) * 60 + Number(clock.slice(3, 5))

const codes: Record<string, string> = {
  'Work from home': 'WFH',
  'Outdoor duty': 'OD',
  'Casual Leave': 'CL',
  'Earned Leave': 'EL',
  'Sick Leave': 'SL',
}

/** A day as the sheet writes it: its code, then what is known beside it. */
function statusOn(company: Company, person: Person, date: string) {
  // A mark overrules everything else known of the day, leave included.
  const marked = marksOf(company).get(`${person.code} ${date}`)
  if (marked) return `${marked}-${postOn(person, date).location}`
  // Nothing else changes the second plant's past, and there is much of it.
  if (person.location !== secondPlant || date >= todayOf(company)) return readStatus(company, person, date)
  // Kept only for days before today, since today's status can still change. Marks are looked up
  // before this map, so a later mark on a past day still shows.
  const known = pastOf(company)
  const key = `${person.code} ${date}`
  if (!known.has(key)) known.set(key, readStatus(company, person, date))
  return known.get(key)!
}

const pastOf = kept(() => new Map<string, string>())

function readStatus(company: Company, person: Person, date: string) {
  const today = todayOf(company)
  // The order of these checks decides which code wins: not yet joined, weekly off, holiday,
  // granted application, then presence.
  if (date < person.joined) return 'NJ'
  const { record, applications } = attendanceOn(company, person, date)
  const { result, inTime, shiftIn, holidayName } = record
  if (result === 'WO') return 'WO-'
  if (result === 'H') return `H-${holidayName}`
  // An application of module TNA counts even on a day with a result; any other counts only where
  // there is none.
  const granted = applications.find(({ module, status }) => status === 4 && (module === 'TNA' || !result))
  // A leave type missing from codes becomes 'OL'. Another application without a code, such as
  // extra time, gives an empty text, and the day is then read from its record.
  const away = granted && (codes[granted.applicationType] ?? (granted.module === 'LMS' ? 'OL' : ''))
  if (away) return `${away}-`
  // Stands after the applications so that coming leave is shown while other future days stay
  // blank.
  if (date > today) return ''
  const came = inTime && minutesOf(inTime.slice(11))
  // Ten minutes are allowed: for a shift from 09:00, 09:10 is still 'P' and 09:11 becomes 'LM'.
  const isLate = result === 'P' && came && came > minutesOf(shiftIn!) + 10
  return `${isLate ? 'LM' : result || 'A'}-${postOn(person, date).location}`
}

/** What is wrong in a storekeeper's data: their attendance can't be marked. */
const errorsOf = ({ designation }: Person) => (designation === 'Storekeeper' ? 1 : 0)

/** The days of both cycles stand in one row of numbers: the former one's from 0, then those of the present one. */
function numberedDays(company: Company) {
  const { former, start, end } = cycleOf(company)
  // The former cycle is as long as the month it starts in, 31 days from 21 January to 20 February,
  // so its keys fill 0 to 30 without a clash.
  const length = eachDay(former, addDays(start, -1)).length
  return eachDay(former, end).map(date => {
    const day = Number(date.slice(8))
    // Keys follow the day of the month and not the order within the cycle. With that length of 31,
    // 21 January is 20 and 1 February is 0, while 21 February is 30 + 21 = 51 and 1 March is 31.
    return { date, key: date < start ? day - 1 : length - 1 + day }
  })
}

const rowOf = (company: Company, person: Person, days: ReturnType<typeof numberedDays>): AttendanceRow => ({
  Emp_Code: person.code,
  EmpName: nameOf(person),
  Designation: person.designation,
  EmployeePhoto: person.photo,
  errorCount: errorsOf(person),
  AttendenceStatus: Object.fromEntries(days.map(({ date, key }) => [key, statusOn(company, person, date)])),
})

/**
 * 'P-Plant 3, Nashik' gives 'P', and an empty status stays empty.
 */
const codeOf = (status: string) => status.split('-')[0]!

/** Why a mark can't be given, if so. */
function refusalOf(company: Company, person: Person, { date, weekoff, leave }: AttendanceSheetMark) {
  // Undefined means that the mark may be given. A weekly off or a leave stops it only if the mark
  // does not say that it means to overrule it.
  const code = codeOf(statusOn(company, person, date))
  if (errorsOf(person)) return 'cannot be marked: the employee’s data has errors'
  if (code === 'NJ') return 'had not joined yet'
  if (code === 'H') return 'has a holiday'
  if (code === 'WO' && !weekoff) return 'has a weekly off'
  if (legend.some(entry => entry.code === code && entry.isLeaveApplicable === '1') && !leave)
    return 'is on leave'
}

export const microService: Answers['microService'] = {
  oasLegend: () => legend,

  oasConfig({ company }) {
    const { from, start, to } = openDays(company)
    return {
      config: {},
      processLock: [{ prevProcessingFrom: from, processingFrom: start, processingTo: to }],
    }
  },

  oasEmpdetails({ company, person, body }) {
    const { pageIndex, pageSize, searchText, statusFilter, statusFilterDate } =
      body as AttendanceSheetQuestion
    const { former, start, end } = cycleOf(company)
    const text = searchText.trim().toLowerCase()
    const team = teamOf(company, person)
    const date = statusFilterDate && dayOf(new Date(statusFilterDate))
    const found = team.filter(
      member =>
        `${member.code} ${nameOf(member)}`.toLowerCase().includes(text) &&
        (!statusFilter || codeOf(statusOn(company, member, date)) === statusFilter),
    )
    const days = numberedDays(company)
    // Rows are built only for the page, because each needs a status for every day of two cycles.
    // Page 2 of 50 takes places 50 to 99.
    return {
      employees: found
        .slice((pageIndex - 1) * pageSize, pageIndex * pageSize)
        .map(member => rowOf(company, member, days)),
      empcount: team.length,
      marking: [
        {
          currentCycleStartDate: start,
          currentCycleEndDate: end,
          prevCycleStartDate: former,
          allowedMarking,
        },
      ],
    }
  },

  oasMarkAttendance({ company, person, body }) {
    const mark = body as AttendanceSheetMark
    const { from, to } = openDays(company)
    // Everyone is looked up and checked before the first mark is written, so one refusal leaves
    // all of them unmarked.
    const people = mark.employeeCodes.map(code => memberOf(company, person, code))
    if (mark.date < from || mark.date > to) return refuse('Attendance is closed for this day.')
    if (!allowedMarking.includes(mark.status)) return refuse('This status can’t be given.')
    for (const member of people) {
      const reason = refusalOf(company, member, mark)
      if (reason) return refuse(`${nameOf(member)} ${reason}.`)
    }
    // The key must have the form that statusOn reads, code, space and date. The code is the
    // member's own, as memberOf also accepts lower case.
    for (const { code } of people) marksOf(company).set(`${code} ${mark.date}`, mark.status)
  },

  oasEmployeeWidget({ company, person, body }): EmployeeMonth {
    const employee = memberOf(company, person, body.empCode)
    const month: string = body.attendanceDate.slice(0, 7)
    const [year, number] = month.split('-').map(Number) as [number, number]
    // Day 0 of the following month is the last day of this one: 2024-02 gives new Date(2024, 2,
    // 0), which is 29 February.
    const days = eachDay(`${month}-01`, dayOf(new Date(year, number, 0)))
    // Days without worked minutes are dropped, so the length of this list is the number of days
    // worked.
    const worked = days
      .map(date => attendanceOn(company, employee, date).record.workedMinutes ?? 0)
      .filter(Boolean)
    const attendance = days.map(date => ({ date, status: statusOn(company, employee, date) }))
    // The minutes are sent as a sum beside the number of days: 480 and 450 give 930 and 2.
    return {
      attendance,
      onLeave: attendance.filter(({ status }) =>
        legend.some(({ code, isLeaveApplicable }) => code === codeOf(status) && isLeaveApplicable === '1'),
      ).length,
      totalWorkedMinutesAverage: worked.reduce((sum, minutes) => sum + minutes, 0),
      TotalWorkingDayCount: worked.length,
    }
  },
}
