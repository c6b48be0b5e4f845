import { getMonthName } from '#base/dates'
import { startOfMonth, thisMonth, today, writeDay } from '#base/days'
import { t } from '#base/translate'
import { user } from '#base/user'
import { day } from '#server/readDates'
import { select } from '#ui/choices'
import type { Year } from '../financialYears.server'

// A month is its number as a text, "1" to "12".

export const calendarMonths = Array.from({ length: 12 }, (_, index) => String(index + 1))

const monthJoined = () => day('DD/MM/YYYY')(user?.DateofJoining)?.slice(0, 7) ?? ''

/**
 * The months of a year that are over, newest first, from the one in which the employee joined. It begins in April where
 * it is named "2026-2027", and in January as "2026"; no other name tells for certain when, so all its months stand.
 */
export function monthsOver({ label }: Year) {
  const begin = Number(/\b(\d{4})\s*[-–/]\s*\d{2}/.exec(label)?.[1])
  const monthsOf = (year: number, months: string[]) =>
    months.filter(month => {
      const named = `${year}-${month.padStart(2, '0')}`
      return !year || (named >= monthJoined() && named < thisMonth())
    })
  if (/^\s*\d{4}\s*$/.test(label)) return monthsOf(Number(label), calendarMonths).toReversed()
  return [
    ...monthsOf(begin, calendarMonths.slice(3)),
    ...monthsOf(begin + 1, calendarMonths.slice(0, 3)),
  ].toReversed()
}

export const lastMonth = () => writeDay(startOfMonth(today(), -1), 'M')

export const monthName = (month: string) => t(getMonthName(Number(month)))

export const monthSelect = (months: string[], value: string, onChange: (month: string) => void) =>
  select({
    id: 'payslipMonth',
    label: t('Month'),
    value,
    choices: months.map(month => ({ value: month, label: monthName(month) })),
    onChange,
  })
