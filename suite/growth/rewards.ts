/*
 * Answers two reward lookups, the badge details for a giver and the list of reactions, from fixed
 * lists of names.
 */
import type { BadgeGiver, Reaction } from '#features/growth/rewards/rewards.server'
import type { Sent } from '#suite/sent'
import type { Answers } from '#suite/suite'

const badges = ['Team player', 'Problem solver', 'Safety first', 'Customer hero']
const reactions = ['Clap', 'Heart', 'Thumbs up', 'Party']

/**
 * Ids follow the position from 1, so inserting a name in the middle renumbers those after it.
 */
const named = (names: string[]) => names.map((name, index) => ({ id: index + 1, name }))

export const microService: Answers['microService'] = {
  rnrGetGiverBadgeDetailsApi({ suite, person }): Sent<BadgeGiver> {
    const year = new Date(suite.now()).getUTCFullYear()
    // The count comes from the digits of the employee code and lies between 3 and 9: E1001 gives
    // 1001 % 7 + 3 = 3.
    return {
      badgeList: named(badges),
      calendarData: [year - 2, year - 1, year].map(year => ({ year })),
      isHome: true,
      totalAwardRecCount: (Number(person.code.slice(1)) % 7) + 3,
    }
  },
  rnrGetReactionMaster: (): Reaction[] => named(reactions),
}
