import type { Day } from '#base/days'
import { todayOf } from '#suite/calendar'
import type { Company, Person } from '#suite/company'

/** The days on which somebody was promoted, the last one first. */
export function promotionsOf(company: Company, { joined, formerPosts }: Person): Day[] {
  const first = `${Number(joined.slice(0, 4)) + 3}-04-01`
  const later = formerPosts.flatMap(({ until, isPromoted }) => (isPromoted ? until : []))
  return [first, ...later]
    .filter(day => day <= todayOf(company))
    .sort()
    .reverse()
}
