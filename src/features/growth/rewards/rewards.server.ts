import { count, list, map, number, optional, type Read, record, text, yes } from '#server/read'
import { microService } from '#server/servers'
import { onceALogin } from '#session/once'
import { sessionVars } from '#session/vars'

const badge = map(record({ id: number, name: text }), read => ({ ...read, isChecked: false }))

/** What the employee gives and has got of badges. */
const badgeGiver = record({
  badgeList: list(badge),
  /** The years with awards, the latest first. */
  calendarData: map(list(record({ year: number })), years => years.reverse()),
  /** Home shows the latest awards. */
  isHome: yes,
  /** How many gems the employee has received. */
  totalAwardRecCount: count,
})
export type BadgeGiver = Read<typeof badgeGiver>

const reaction = record({ id: number, name: text })
export type Reaction = Read<typeof reaction>

declare global {
  interface SessionVars {
    rnrCustomAwardGiver: BadgeGiver
    rnrSelectedFyear: number
    /** The kinds of reactions to an award. */
    allReactions: Reaction[]
  }
}

const orNone = { quiet: true, zeroIsNone: true, timeout: 20_000 } as const

/** Nothing where the server keeps no record of the employee. */
export async function getRNRCustomAwardGiverDetails() {
  delete sessionVars.rnrCustomAwardGiver
  const giver = await microService.get('rnrGetGiverBadgeDetailsApi', undefined, optional(badgeGiver), orNone)
  sessionVars.rnrCustomAwardGiver = giver
  if (giver?.calendarData.length) sessionVars.rnrSelectedFyear = giver.calendarData[0]!.year
  return giver
}

export const getAllReactions = onceALogin(async () => {
  sessionVars.allReactions = await microService.get('rnrGetReactionMaster', undefined, list(reaction), orNone)
})
