import { getMonthName } from '#base/dates'
import { startOfMonth, today, writeDay } from '#base/days'
import { t } from '#base/translate'
import { select } from '#ui/choices'

// A month is its number as a text, "1" to "12".

export const calendarMonths = Array.from({ length: 12 }, (_, index) => String(index + 1))

export const aprilToMarch = [...calendarMonths.slice(3), ...calendarMonths.slice(0, 3)]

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
