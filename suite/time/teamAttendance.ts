/*
 * Answers how the asking person's workers stand on one day, as counts per shift or as a page of
 * people. Both answers start from teamOn, which takes the workers employed on that day and turns
 * each one's attendance into a single status, or null while nothing can be said yet. Nothing is
 * kept between calls, so each request works the team out anew.
 */
import { isDay } from '#base/days'
import { todayOf } from '#suite/calendar'
import { isEmployedOn } from '#suite/career/employed'
import { nameOf } from '#suite/company'
import { type Answers, type Asking, refuse } from '#suite/suite'
import { attendanceOn } from './attendance'
import { workersOf } from './plant'
import { momentAt } from './swipes'
import { shiftsOf } from './workDays'

const [applied, approved] = [2, 4]

const statuses: Record<string, string> = { P: 'present', HD: 'present', WO: 'wo', H: 'ho' }

function teamOn({ company, person, query }: Asking) {
  const date = query.Date!
  // The handlers chain on the result at once, so a refusal must not return to them. Days compare
  // as YYYY-MM-DD text, which sorts by date.
  if (!isDay(date) || date > todayOf(company)) return refuse('There is no attendance for this day.')
  return workersOf(company, person)
    .filter(worker => isEmployedOn(company, worker, date))
    .map(worker => {
      const { record, swipes, applications } = attendanceOn(company, worker, date)
      const leave = applications.find(
        ({ module, status }) => module === 'LMS' && [applied, approved].includes(status),
      )
      // Whoever punched on a day off is in.
      const isIn = record.inTime && ['WO', 'H'].includes(record.result)
      // Nobody is missed before the shift has begun.
      const isDue = momentAt(company.now()) >= `${date}T${record.shiftIn}`
      // The first match wins: a punch on a day off, the table, then approved leave. A result
      // without an entry, such as A, turns into 'absent' only once the shift has begun.
      const status = isIn
        ? 'present'
        : (statuses[record.result] ?? (leave?.status === approved ? 'leave' : isDue ? 'absent' : null))
      // Who is in again after a break has not left.
      const isBack = date === todayOf(company) && swipes.at(-1)?.type === 'In'
      // With In, Out, In today, outTime is cleared on a copy; on earlier days it stays.
      return {
        worker,
        record: isBack ? { ...record, outTime: null } : record,
        status,
        leaveStage: leave?.status,
      }
    })
}

export const microService: Answers['microService'] = {
  getMyTeamShiftDetail(asking) {
    const team = teamOn(asking)
    // The page adds them to the others: each person counts once.
    const atStage = (stage: number) =>
      team.filter(({ status, leaveStage }) => !status && leaveStage === stage).length
    const shifts = shiftsOf().flatMap(({ id, name, from, to }) => {
      const members = team.filter(({ record }) => record.shiftName === name)
      if (!members.length) return []
      const count = (kind: string) => members.filter(({ status }) => status === kind).length
      const [inTime, outTime] = [from, to].map(clock => `1900-01-01T${clock}:00`)
      return {
        shiftID: Number(id),
        shiftName: name,
        inTime,
        outTime,
        present: count('present'),
        absent: count('absent'),
        leave: count('leave'),
        wo: count('wo'),
        ho: count('ho'),
      }
    })
    // Approved leave already has the status 'leave', so approvedLeave comes out as 0. An applied
    // one counts only until the shift begins, when the person becomes absent.
    return {
      shifts,
      plannedLeave: 0,
      appliedLeave: atStage(applied),
      approvedLeave: atStage(approved),
      finalAcceptance: null,
    }
  },
  getMyTeamData(asking) {
    const size = Number(asking.query.PageSize)
    // Pages count from 1: page 2 of size 10 starts at 10 and stops before 20.
    const start = (Number(asking.query.PageIndex) - 1) * size
    return teamOn(asking)
      .slice(start, start + size)
      .map(({ worker, record, status }) => ({
        employeeCode: worker.code,
        employeeName: nameOf(worker),
        employeePhoto: worker.photo || null,
        shiftName: record.shiftName,
        attStatus: status,
        inTime: record.inTime,
        outTime: record.outTime,
      }))
  },
}
