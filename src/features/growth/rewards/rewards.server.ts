import { joinNames } from '#base/lines'
import { count, id, list, map, named, optional, type Read, record, rowsWith, text, yes } from '#server/read'
import { day, moment } from '#server/readDates'
import { microService, orNone } from '#server/servers'

/** How many rows a page of a list has; the servers count pages from 1. */
export const rnrPageSize = 10
export const rewardsPaging = { size: rnrPageSize, first: 1 }

/** For what a screen reads and shows itself: code 0 says that there is nothing. */
export const inTimeOrNone = { ...orNone, timeout: 20_000 } as const

export const when = moment('YYYY-MM-DD')

export const rewardedPerson = record({ employeeCode: text, name: text, photo: text })

/** How many people have reacted in one way. A kind may come in several entries. */
const reaction = record({ reactionId: id, count, isYourReaction: yes })
export type RewardReaction = Read<typeof reaction>
export const badgeReactions = list(reaction)

/** A badge or a gem that somebody has given. */
const givenBadge = record({
  id,
  giver: rewardedPerson,
  receiver: rewardedPerson,
  /** Its description is the giver's reason. */
  badge: record({ name: text, description: text, image: text, createdDate: when }),
  reactions: badgeReactions,
  certificateImage: text,
})
export type GivenBadge = Read<typeof givenBadge>
export const givenBadges = list(givenBadge)

const gem = record({
  badgeID: id,
  badgeName: text,
  badgeImage: text,
  /** 0: there is none. */
  badgeLimit: count,
  availableLimit: count,
  expiryDate: day('YYYY-MM-DD'),
  currentCycle: text,
})
export type Gem = Read<typeof gem>

const badgeGiver = record({
  /** What the user may give now. */
  giverBadges: list(gem),
  /** The attributes by which a colleague may be looked for. */
  filterCriteria: list(record({ attributeTypeId: text, isApplicable: yes })),
  reasonMaxCharLimit: map(count, limit => limit || 120),
  /** The badges by which a list may be narrowed. */
  badgeList: rowsWith('badgeId', record({ badgeId: text, badgeName: text })),
  /** The financial years, the latest first. */
  calendarData: map(rowsWith('year', record({ year: text })), years => years.reverse()),
  /** Home shows the latest badges. */
  isHome: yes,
  /** How many gems the user has received. */
  totalAwardRecCount: count,
})
export type BadgeGiver = Read<typeof badgeGiver>

/** An empty record where the server keeps none of the user. */
export const getRNRCustomAwardGiverDetails = () =>
  microService.get('rnrGetGiverBadgeDetailsApi', undefined, badgeGiver, inTimeOrNone)

const colleague = record({
  code: named('employeeCode', text),
  firstName: text,
  lastName: text,
  department: text,
  designation: named(['designation', 'jobTitle'], text),
  photo: named('employeePhoto', text),
})

const colleagues = map(rowsWith('code', colleague), rows =>
  rows.map(({ firstName, lastName, ...row }) => ({ ...row, name: joinNames(firstName, lastName) })),
)
export type RewardColleague = Read<typeof colleagues>[number]

export const searchColleagues = (searchText: string) =>
  microService.get('rnrSearchEmployee', { searchText }, colleagues, inTimeOrNone)

export const getUserWalletBalance = () =>
  microService.get('rnrGetWalletBalance', undefined, optional(record({ walletBalance: text })), inTimeOrNone)

/** Where the user's wallet opens, already signed in. */
export const getWalletAddress = () => microService.get('rnrGetWalletUrl', undefined, text)
