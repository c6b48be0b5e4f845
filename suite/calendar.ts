import { addDays, type Day, dayOf, startOfMonth, weekdayOf } from '#base/days'
import type { Holiday } from '#features/time/holidays/holidays.server'
import type { Company } from './company'
import { kept } from './suite'

/** The day at the company. Whatever goes by the date asks here. */
export const todayOf = ({ now }: Company): Day => dayOf(now())

/** When the company was first looked at, in ms. What lies before it keeps its days from there. */
export const openedAt = kept(({ now }) => now())

export const firstDayOf = (company: Company): Day => dayOf(openedAt(company))

const holidays = `
01-01 New Year
01-26 Republic Day
03-04 Holi
03-19 Gudi Padwa|optional
05-01 Maharashtra Day
08-15 Independence Day
09-14 Ganesh Chaturthi
10-02 Gandhi Jayanti
11-08 Diwali
11-09 Diwali, second day|optional
12-25 Christmas`

export const holidaysOf = (year: number | string): Holiday[] =>
  holidays
    .trim()
    .split('\n')
    .map(line => {
      const [name, optional] = line.slice(6).split('|')
      return { holidayDate: `${year}-${line.slice(0, 5)}`, holidayName: name!, isOptional: !!optional }
    })

export const holidayOn = (date: Day) =>
  holidaysOf(date.slice(0, 4)).find(({ holidayDate, isOptional }) => holidayDate === date && !isOptional)

/** Sundays, and the second and fourth Saturday. */
export const isUsualOff = (date: Day) => {
  const weekday = weekdayOf(date)
  return weekday === 0 || (weekday === 6 && [2, 4].includes(Math.ceil(Number(date.slice(8)) / 7)))
}

/** The next working day on or after a date; before it with a step of -1. */
export function workdayFrom(date: Day, step = 1) {
  let day = date
  while (isUsualOff(day) || holidayOn(day)) day = addDays(day, step)
  return day
}

/** 26-12-2026 */
export const dashed = (date: string) => date.split('-').reverse().join('-')

/** The days for which requests are open: from the first of last month for sixty days to come. */
export function windowOf(company: Company) {
  const today = todayOf(company)
  return { today, from: startOfMonth(today, -1), to: addDays(today, 60) }
}

/** "24 March", or the day alone. */
export const dayInWords = (date: string, withMonth = true) =>
  new Date(date).toLocaleDateString('en-GB', {
    day: 'numeric',
    month: withMonth ? 'long' : undefined,
    timeZone: 'UTC',
  })
