import { microService } from '#server/servers'
import { onceALogin } from '#session/once'
import { sessionVars } from '#session/vars'

/** What the employee gives and has got of badges. */
export interface BadgeGiver {
  badgeList: { id: number; name?: string; isChecked?: boolean }[]
  /** The years with awards, the latest first. */
  calendarData?: { year: number }[]
  /** Home shows the latest awards. */
  isHome?: boolean
  /** How many gems the employee has received. */
  totalAwardRecCount?: number
}

export interface Reaction {
  id: number
  name: string
}

declare global {
  interface SessionVars {
    rnrCustomAwardGiver: BadgeGiver
    rnrSelectedFyear: number
    /** The kinds of reactions to an award. */
    allReactions: Reaction[]
  }
}

const quiet = { quiet: true, timeout: 20_000 } as const

export async function getRNRCustomAwardGiverDetails() {
  delete sessionVars.rnrCustomAwardGiver
  const { data } = await microService.get<BadgeGiver>('rnrGetGiverBadgeDetailsApi', undefined, quiet)
  const giver = {
    ...data,
    badgeList: data.badgeList.map(badge => ({ ...badge, isChecked: false })),
    calendarData: data.calendarData && [...data.calendarData].reverse(),
  }
  sessionVars.rnrCustomAwardGiver = giver
  sessionVars.rnrSelectedFyear = giver.calendarData?.[0]?.year
  return giver
}

export const getAllReactions = onceALogin(async () => {
  const { data } = await microService.get<Reaction[]>('rnrGetReactionMaster', undefined, quiet)
  sessionVars.allReactions = data
})
