import { t } from '#base/translate'
import { sessionVars } from '#base/vars'
import { refused } from '#server/errors'
import { id, list, optional, type Read, record, reply, rowsWith, text, yes } from '#server/read'
import { type Asked, microService } from '#server/servers'

const cycle = { calenderMonth: text, calenderYear: text }

const configuration = record({
  /** The tiles of the strip. */
  dsHeader: list(record({ tilesCode: text, isActive: yes, tileIcon: text, tileName: text })),
  isPanelMember: yes,
  /** The branches whose star the user helps to choose. */
  dsBranchConfig: rowsWith('branchId', record({ branchId: id, branchName: text, ...cycle })),
  /** Badges follow from the impact of the work and its reach. */
  isRovanFlow: yes,
  menuOptionFlag: record({ gemsFlow: yes }),
  badgeCalender: list(record(cycle)),
  /** The company's own words. */
  rnrCustomBadgeDictionary: record({ GiveABadge: text, Available: text, Given: text, Received: text }),
})
export type RewardsConfiguration = Read<typeof configuration>

declare global {
  interface SessionVars {
    rnrDashboardConfiguration: RewardsConfiguration
  }
}

export const GetDashboardConfiguration = (asked: Asked) =>
  microService.get('GetDashboardConfiguration', undefined, reply(optional(configuration)), {
    ...asked,
    timeout: 30_000,
  })

/** After a failure, which is left to the caller to show, the one from before stays. */
export async function refreshConfiguration() {
  const fallback = 'Some error in fetching data for dashboard configuration.'
  const { data } = await GetDashboardConfiguration({ quiet: true, fallback })
  if (!data) throw refused(fallback)
  sessionVars.rnrDashboardConfiguration = data
  return data
}

/** What the company has of rewards, and how it gives them. */
export const dashboardConfiguration = () => sessionVars.rnrDashboardConfiguration ?? refreshConfiguration()

/** The word as the company says it. */
export const companyWord = (word: 'Available' | 'Given' | 'Received') =>
  t(sessionVars.rnrDashboardConfiguration?.rnrCustomBadgeDictionary[word] || word)

export const giveBadgeTitle = ({ isRovanFlow, rnrCustomBadgeDictionary }: RewardsConfiguration) =>
  t((isRovanFlow && rnrCustomBadgeDictionary.GiveABadge) || 'Give a badge')
