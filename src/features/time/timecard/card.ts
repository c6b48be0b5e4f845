import { addDays, type Day } from '#base/days'

/** The 31 days that end yesterday. */
export const defaultRange = (today: Day) => ({ from: addDays(today, -31), to: addDays(today, -1) })

/** The days under their months (YYYY-MM), or only the newest of them; the newest comes first. */
export function byMonth<T extends { date: Day }>(days: T[], most = days.length) {
  const months = new Map<string, T[]>()
  for (const day of days.toSorted((a, b) => b.date.localeCompare(a.date)).slice(0, most)) {
    const month = day.date.slice(0, 7)
    months.set(month, [...(months.get(month) ?? []), day])
  }
  return [...months].map(([month, list]) => ({ month, list }))
}
