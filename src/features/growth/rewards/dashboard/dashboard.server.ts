import { type Id, list, type Read, record, text, unread, yes } from '#server/read'
import { microService } from '#server/servers'
import { givenBadges, inTimeOrNone, rnrPageSize } from '../rewards.server'
import type { Direction } from './choices'

/** A financial year's label and days as YYYY-MM-DD; what is left out or empty sets no bound. */
export interface RewardPeriod {
  year?: string
  fromDate?: string
  toDate?: string
}

const summary = record({
  /** One entry for each time that a badge was received. */
  badgesReceived: list(record({ badgeID: text, badgeName: text, badgeImage: text })),
  advantageClubEnabled: yes,
  walletBalance: text,
})
export type Summary = Read<typeof summary>

/** Without a code: the user's own. */
export const getMyDashboardDetails = (query: RewardPeriod & { employeeCode?: string } = {}) =>
  microService.get('rnrGetMyDashboard', query, summary, inTimeOrNone)

interface ActivityQuery extends RewardPeriod {
  givenOrReceived: Direction
  searchText?: string
  /** Lists with commas. */
  badgeIds?: string
  roleIds?: string
  timeStampIds?: string
}

export const getMyActivities = (query: ActivityQuery, pageIndex: number) =>
  microService.get(
    'rnrGetMyBadgesWithReaction',
    { pageIndex, pageSize: rnrPageSize, ...query },
    givenBadges,
    {
      ...inTimeOrNone,
      timeout: 30_000,
    },
  )

/** Has the server draw the certificate that the lists show. */
export const makeCertificateImage = (Id: Id) =>
  microService.get('downloadCertificate', { Id, IsImage: true }, unread, { quiet: true, timeout: 30_000 })

/** Where the certificate lies as a PDF. */
export const getCertificateAddress = (Id: Id) =>
  microService.get('downloadCertificate', { Id, IsImage: false }, text, { timeout: 30_000 })
