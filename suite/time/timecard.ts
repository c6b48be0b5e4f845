/*
 * Builds the time card, one row of display texts for each day in a range, and the search for the
 * worker whose card is wanted. Each row comes from cardDay, which weighs the worked minutes of the
 * attendance record against what the day's shift or its parts require.
 */
import { eachDay, writeDay } from '#base/days'
import { day } from '#server/readDates'
import { type Company, nameOf, type Person } from '#suite/company'
import { inPart } from '#suite/sent'
import { type Answers, refuse } from '#suite/suite'
import { attendanceOn } from './attendance'
import { workerInCare, workersOf } from './plant'

const words: Record<string, string> = {
  P: 'Present',
  A: 'Absent',
  HD: 'Half day',
  WO: 'Weekly off',
  H: 'Holiday',
}

const approved = 4

const pad = (n: number) => String(n).padStart(2, '0')
/**
 * Zero or less gives null. DEFICIT and EXTRA HOURS subtract the same two numbers in opposite
 * order, so at most one of them is filled. 95 minutes give 01:35.
 */
const duration = (minutes: number) =>
  minutes > 0 ? `${pad(Math.floor(minutes / 60))}:${pad(minutes % 60)}` : null
/** 8:55 am */
const timeText = (dateAndTime: unknown) =>
  new Date(String(dateAndTime)).toLocaleTimeString('en-IN', { hour: 'numeric', minute: '2-digit' })
/**
 * Cuts hh:mm out of YYYY-MM-DDThh:mm:00 as text, so no time zone can shift it.
 */
const clock = (dateAndTime: unknown) => (dateAndTime ? String(dateAndTime).slice(11, 16) : null)

/**
 * Counts whole hours, as parseInt stops at the colon. Adding 24 carries a shift over midnight:
 * 22:00 to 06:00 is (6 - 22 + 24) % 24 = 8 hours, or 480 minutes.
 */
const lengthOf = ({ shiftIn, shiftOut }: Record<'shiftIn' | 'shiftOut', string>) =>
  ((Number.parseInt(shiftOut, 10) - Number.parseInt(shiftIn, 10) + 24) % 24) * 60

function cardDay(company: Company, person: Person, date: string) {
  const { record, parts, swipes, applications } = attendanceOn(company, person, date)
  const granted = applications.find(({ status }) => status === approved)
  // Parts from 09:00 to 13:00 and 14:00 to 18:00 owe 240 + 240 minutes; the hour between them
  // isn't owed.
  const shifts = parts.size ? [...parts.values()] : [record]
  // Nobody owes hours on a day off.
  const shiftMinutes = ['WO', 'H'].includes(record.result)
    ? 0
    : shifts.reduce((sum, part) => sum + lengthOf(part), 0)
  // A bare date parses as midnight UTC, so DAY is written in UTC as well; in a zone west of it the
  // weekday would be one too early.
  return {
    DATE: writeDay(date, 'DD/MM/YYYY'),
    DAY: new Date(date).toLocaleDateString('en-GB', { weekday: 'long', timeZone: 'UTC' }),
    'SHIFT NAME': record.result === 'WO' ? null : shifts.map(({ shiftName }) => shiftName).join(', '),
    'FIRST IN': clock(record.inTime),
    'LAST OUT': clock(record.outTime),
    'ATTENDANCE STATUS': words[record.result] ?? granted?.applicationType ?? null,
    DEFICIT: record.outTime && duration(shiftMinutes - record.workedMinutes),
    'EXTRA HOURS': duration(record.workedMinutes - shiftMinutes),
    OverTimeDuration: duration(record.extraMinutes),
    OverTimeStatus: record.extraMinutes ? 'Not applied' : null,
    REASON: granted?.remark ?? record.holidayName,
    'SWIPE DETAILS': swipes.map(swipe => `${swipe.type} ${timeText(swipe.date)}`).join(', ') || null,
    EMPLOYEENAME: nameOf(person),
    EmpCode: person.code,
  }
}

export const microService: Answers['microService'] = {
  getTimeCard({ company, person, query }) {
    const holder = workerInCare(company, person, query.EmployeeCode)
    const [from, to] = [query.startDate, query.endDate].map(day('YYYY-MM-DD'))
    if (!from || !to || from > to) return refuse('The dates are not valid.')
    // Days before the holder joined get no row.
    return eachDay(from < holder.joined ? holder.joined : from, to).map(date =>
      cardDay(company, holder, date),
    )
  },
  dropDownStatus({ company, person, body }) {
    const workers = workersOf(company, person)
    if (body.TransType === 'load') return inPart([{ dropdownStatus: workers.length ? 1 : 0 }])
    // The search runs over the whole label, so a name or a code finds the worker in any letter
    // case.
    return workers
      .map(worker => ({ value: `${nameOf(worker)} (${worker.code})`, employeeCode: worker.code }))
      .filter(({ value }) => value.toLowerCase().includes(body.SearchText.toLowerCase()))
  },
}
