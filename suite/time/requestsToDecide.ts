/*
 * Makes the requests that wait for a decision when the demo company opens, and carries out a shift
 * roster once it is approved. Most dates are counted from company.now(), so the requests stay
 * fresh whenever the demo starts. The inner helper attendance fills in what the TNA requests
 * share, and the shifts and days off of the operators are looked up first so that remarks, times
 * and shifts agree with the plan.
 */
import { addDays, dayOf } from '#base/days'
import { workdayFrom } from '#suite/calendar'
import { type Company, personOf } from '#suite/company'
import { samples } from '#suite/files'
import type { NewRequest } from '#suite/requests'
import type { Answers } from '#suite/suite'
import { plan } from './plant'
import { weeklyOffBy } from './swipes'
import { type AttendanceDetails, operatorsShiftOn } from './workDays'

const hour = 3_600_000

/** What waits for the plant manager beside leave: a day's work of every kind. */
export function requests(company: Company): NewRequest[] {
  const now = company.now()
  const today = dayOf(now)
  // Different offsets can end on the same workday, which is why lists of several days go through a
  // Set before use.
  const ahead = (days: number) => workdayFrom(addDays(today, days))
  const ago = (days: number) => workdayFrom(addDays(today, -days), -1)
  const lastYear = Number(today.slice(0, 4)) - 1

  // The dates must be in order and not empty: the first and last become from and to, and their
  // number becomes days.
  const attendance = (
    employee: string,
    subModule: string,
    dates: string[],
    remark: string,
    hoursAgo: number,
    details: AttendanceDetails & Record<string, unknown>,
  ): NewRequest => ({
    employee,
    module: 'TNA',
    subModule,
    applied: now - hoursAgo * hour,
    from: dates[0]!,
    to: dates.at(-1)!,
    days: dates.length,
    remark,
    details: { ...details, dates },
  })

  const customerDays = [ahead(4), ahead(5), ahead(6)]
  const fair = [...new Set([ahead(10), ahead(11), ahead(12)])]
  const offDay = weeklyOffBy(addDays(today, -20))
  const forgotten = `${lastYear}-12-28`
  // The times asked for follow the shift planned on that day: shift '2' gives 06:00 to 14:00, any
  // other 14:00 to 22:00.
  const [inTime, outTime] = operatorsShiftOn(forgotten) === '2' ? ['06:00', '14:00'] : ['14:00', '22:00']
  // The remark and the new shift hang together: with shift '2' planned, the meeting is in the
  // morning and shift '3' is asked for; otherwise it is the other way round.
  const meeting = operatorsShiftOn(ahead(3)) === '2' ? 'morning' : 'afternoon'
  // Shared by the approved leave '901' and the duty resumption that names it, so both keep the
  // same days.
  const absence = { from: ago(30), to: ago(26) }
  // In the last entry the fields after the spread win, so it is applied on 29 December and not
  // now.
  return [
    attendance('E1002', 'Outdoor', [...new Set(customerDays)], 'Trial run at Arvind Mills, Ahmedabad', 5, {
      name: 'Outdoor duty',
      outdoorType: 'Visit to a customer',
      inTime: '09:00',
      outTime: '18:00',
    }),
    attendance('E1009', 'Outdoor', fair, 'Textile machinery fair in Mumbai', 29, {
      name: 'Outdoor duty',
      outdoorType: 'Training outside',
      inTime: '10:00',
      outTime: '17:30',
    }),
    attendance('E1008', 'WFH', [ahead(2)], 'Month-end plan; the plumber comes in the morning', 7, {
      name: 'Work from home',
      inTime: '09:00',
      outTime: '18:00',
    }),
    attendance('E1006', 'ShiftChange', [ahead(3)], `My son’s school meeting is in the ${meeting}`, 26, {
      name: 'Shift change',
      shift: meeting === 'morning' ? '3' : '2',
    }),
    attendance('E1011', 'ExtraTime', [ago(2)], 'Loom 14 had to be restarted', 31, {
      name: 'Extra time',
      minutes: 90,
      gate: 90,
      MaxTime: '02:00',
    }),
    attendance('E1009', 'WOFFSwap', [offDay], 'The transformer was serviced on my day off', 50, {
      name: 'Weekly-off swap',
      newOff: ahead(8),
      shift: '1',
      gate: 0,
    }),
    {
      employee: 'E1005',
      module: 'LMS',
      subModule: '12',
      id: '901',
      status: 'Approved',
      approvals: 1,
      decidedBy: 'M1001',
      applied: now - 960 * hour,
      ...absence,
      days: 5,
      remark: 'My brother’s wedding in Madurai',
      details: { name: 'Earned Leave', dayPart: 'Full Day' },
    },
    {
      employee: 'E1005',
      module: 'TNA',
      subModule: 'DutyResumption',
      applied: now - 72 * hour,
      ...absence,
      remark: 'The train back was cancelled',
      details: { name: 'Duty resumption', leave: '901', file: 'Cancelled ticket.pdf', dates: [] },
    },
    {
      employee: 'E1006',
      module: 'shift roster',
      subModule: 'ShiftRoster',
      applied: now - 54 * hour,
      from: addDays(today, 14),
      to: addDays(today, 20),
      details: { name: 'Shift roster', shifts: ['2', '2', '2', '3', '3', '0', '2'] },
    },
    {
      ...attendance('E1011', 'Regularization', [forgotten], 'Forgot my card at home', 0, {
        name: 'Regularization',
        inTime,
        outTime,
        gate: 'unread',
      }),
      id: '1001',
      applied: Date.parse(`${lastYear}-12-29`),
    },
  ]
}

/** An approved roster is worked. */
export const decided: Answers['decided'] = {
  'shift roster'(company, { employee, from, status, details }) {
    if (status !== 'Approved') return
    // The shift at each position belongs to the day that many days after from. In the sample above
    // the sixth is '0', so the day five days after the first becomes a day off; the others are
    // planned as worked.
    for (const [index, shift] of (details.shifts as string[]).entries())
      plan(
        company,
        personOf(company, employee),
        addDays(from, index),
        shift === '0' ? { isOff: true } : { shift, isOff: false },
      )
  },
}

/**
 * The duty resumption above gives this name as its file, so both must change together.
 */
export const files = samples('Cancelled ticket.pdf')
