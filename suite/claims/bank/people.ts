import { addDays } from '#base/days'
import { firstDayOf } from '#suite/calendar'
import { type Asking, refuse } from '#suite/suite'

/** Why a person can claim nothing for a day. E1008 is back from her sabbatical. */
export function barOf({ company, person }: Asking, day?: string) {
  const first = firstDayOf(company)
  const wasAway = !!day && day >= addDays(first, -120) && day <= addDays(first, -60)
  if (person.code === 'E1009' || (person.code === 'E1008' && wasAway))
    return { outcome: 'Sabbatical', message: 'You cannot claim for the time of your sabbatical leave.' }
  if (person.code === 'E1003') return { outcome: 'SCP', message: 'You cannot claim while you are under SCP.' }
}

export function refuseIfBarred(asking: Asking, day?: string) {
  const bar = barOf(asking, day)
  if (bar) refuse(bar.message)
}
