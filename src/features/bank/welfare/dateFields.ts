import { type Day, daysBetween, isDay } from '#base/days'
import { html, t } from '#frame/view'
import { dayFault } from '#ui/dayFault'
import { daySpan, dayText } from '#ui/dayName'
import { type Field, field } from '#ui/field'
import type { DateLimits, StayDates } from './houseTypes'

/** 3 Jan – 5 Jan 2027 · 2 nights */
export function stayText({ checkinDate, checkoutDate }: Partial<StayDates>) {
  if (!checkinDate || !checkoutDate) return dayText(checkinDate)
  const nights = daysBetween(checkinDate, checkoutDate)
  return `${daySpan(checkinDate, checkoutDate)} · ${nights} ${t(nights === 1 ? 'night' : 'nights')}`
}

const dateFault = (day: Day, limits: DateLimits[keyof StayDates], whenMissing: string) =>
  isDay(day) ? dayFault(day, limits) : whenMissing

export const dateFaults = (dates: StayDates, limits: DateLimits) => ({
  checkinDate: dateFault(dates.checkinDate, limits.checkinDate, 'Please select a check-in date'),
  checkoutDate: dateFault(dates.checkoutDate, limits.checkoutDate, 'Please select a check-out date'),
})

export const dateFields = (bind: (name: keyof StayDates) => Omit<Field, 'label'>, limits: DateLimits) => html`
  ${field({ label: t('Check-in'), type: 'date', ...limits.checkinDate, ...bind('checkinDate') })}
  ${field({ label: t('Check-out'), type: 'date', ...limits.checkoutDate, ...bind('checkoutDate') })}`
