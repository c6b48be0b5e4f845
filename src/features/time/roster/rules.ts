import { addDays, type Day, eachDay } from '#base/days'
import type { Days, RosterEmployee, RosterNarrowing } from './roster.server'

/** What stands in place of a shift's id for everybody, and for those without a shift. */
export const everyShift = 'all'
export const noShift = '-0.01'

export const shiftIdOn = ({ ShiftsList }: RosterEmployee, day: Day) =>
  ShiftsList.find(shift => shift.Date === day)?.ShiftID || noShift

export const onShift = (employees: RosterEmployee[], shiftId: string, day: Day) =>
  employees.filter(employee => shiftId === everyShift || shiftIdOn(employee, day) === shiftId)

/** The one shift that all of them have on each of these days. */
export function commonShift(employees: RosterEmployee[], { from, to }: Days) {
  const ids = new Set(employees.flatMap(one => eachDay(from, to).map(day => shiftIdOn(one, day))))
  const [id] = ids
  return ids.size === 1 && id !== noShift ? id : undefined
}

export const oneDay = (day: Day): Days => ({ from: day, to: day })

export const covers = (days: Days | undefined, { from, to }: Days) =>
  !!days && days.from <= from && to <= days.to

export const widened = (days: Days, more: Days): Days => ({
  from: more.from < days.from ? more.from : days.from,
  to: more.to > days.to ? more.to : days.to,
})

/** Where nobody has chosen any. */
export const noDays: Days = { from: '', to: '' }

/** The earliest of the days, and those that follow it without a gap. */
export function firstRun(days: Day[]): Days | undefined {
  const [from] = days.toSorted()
  if (!from) return undefined
  let to = from
  while (days.includes(addDays(to, 1))) to = addDays(to, 1)
  return { from, to }
}

/** The chosen units' ids, by the id of their attribute type. */
export type Units = Record<string, string[]>

/** Each unit counts, and a search counts once. */
export const filterTotal = (units: Units, codes: string[]) =>
  Object.values(units).flat().length + (codes.length ? 1 : 0)

export const narrowingOf = (units: Units, codes: string[]): RosterNarrowing => ({
  EmployeeCodes: codes.join(','),
  AttributeTypeIDs: Object.keys(units)
    .filter(type => units[type]!.length)
    .join(','),
  AttributeTypeUnitIDs: Object.values(units).flat().join(','),
})
