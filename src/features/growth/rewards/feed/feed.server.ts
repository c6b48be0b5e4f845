/*
 * Asks the servers for the feed, the reactions and the filters, and passes with each call the
 * reader that turns the reply into typed values. A new reaction takes two calls: postReaction
 * leaves its reply unread, so the new counts have to be asked for with getReaction. The reaction
 * kinds and the attribute types are wrapped in onceALogin, as many views on one screen want the
 * same list.
 */
import { getCompanyCode } from '#base/identity'
import { onceALogin } from '#base/once'
import { attributeTypes } from '#server/attributes'
import { coreReply, type Id, id, list, map, named, type Read, record, text, unread } from '#server/read'
import { coreService, harmless, microService, quiet } from '#server/servers'
import { badgeReactions, givenBadges, inTimeOrNone, rnrPageSize, when } from '../rewards.server'
import type { UnitQuery } from './units'

/**
 * The query is spread last, so a key in it would win over the page's own index and size.
 */
export const getMedallionsFeed = (query: Partial<UnitQuery> & { searchText?: string } = {}, pageIndex = 1) =>
  microService.get(
    'rnrGetBadgesWithReaction',
    { pageIndex, pageSize: rnrPageSize, ...query },
    givenBadges,
    inTimeOrNone,
  )

const reactionKind = record({ reactionId: id, reactionName: text, svgIcon: text })
export type RewardReactionKind = Read<typeof reactionKind>

export const getAllReactions = onceALogin(() =>
  microService.get('rnrGetReactionMaster', undefined, list(reactionKind), inTimeOrNone),
)

/** Takes the place of the user's earlier reaction to this badge. */
export const postReaction = (reactionId: Id, allocatedBadgeId: Id) =>
  microService.post('rnrPostReaction', { reactionId, allocatedBadgeId }, unread, { ...quiet, ...harmless })

export const getReaction = (allocatedBadgeId: Id) =>
  microService.get('rnrGetReaction', { allocatedBadgeId }, badgeReactions, {
    loader: false,
    zeroIsNone: true,
  })

/**
 * The person's name and code can come under either of two keys, so one reader serves both lists of
 * getReactionRows.
 */
const reactionRow = record({
  name: named(['employeeName', 'reactionEmployeeName'], text),
  code: named(['employeeCode', 'reactionEmployeeCode'], text),
  employeePhoto: text,
  reactionId: id,
  svgIcon: text,
  reactionDate: when,
  /** Among a person's reactions: the badge that was reacted to. */
  badgeImage: text,
  badgeName: text,
})
export type ReactionRow = Read<typeof reactionRow>

/** One badge, or all that a person has received. */
export type ReactedTo = { allocatedBadgeId: Id } | { employeecode: string }

export const reactionsPageSize = 20

export function getReactionRows(
  { to, filterText }: { to: ReactedTo; filterText: string },
  pageIndex: number,
) {
  // The key that is present tells the two kinds of target apart, and decides which call is made.
  const isOfPerson = 'employeecode' in to
  // An empty filterText spreads to nothing and leaves the page size at 20. A search is spread last
  // and raises it to 30: "Anita" among the reactions to E1001 asks for pageIndex 1, pageSize 30,
  // employeecode E1001, filterText Anita and reactionId 0.
  const search = filterText && { pageSize: 30, filterText, reactionId: isOfPerson ? 0 : undefined }
  return microService.get(
    isOfPerson ? 'rnrGetTotalBadgeWiseReaction' : 'rnrGetUserDetailsReaction',
    { pageIndex, pageSize: reactionsPageSize, ...to, ...search },
    list(reactionRow),
    inTimeOrNone,
  )
}

export const getAttributesList = onceALogin(() =>
  microService.get('GetAttributeDetailsForBadges', { actionType: 'GetAttribute' }, attributeTypes, {
    quiet: true,
    timeout: 30_000,
  }),
)

/**
 * Unwraps the reply to a plain array of ids, which the filters popup can test with includes.
 */
const allowedFilters = map(
  coreReply({ AttributeFilterConfiguration: list(record({ AttributeTypeID: text })) }),
  ({ AttributeFilterConfiguration }) =>
    AttributeFilterConfiguration.map(({ AttributeTypeID }) => AttributeTypeID),
)

/** The ids of the attribute types by which the company lets its people filter. */
export const getAllowedFilters = () =>
  coreService.get('rnrAllowedFilters', { SubscriptionName: getCompanyCode() }, allowedFilters, inTimeOrNone)
