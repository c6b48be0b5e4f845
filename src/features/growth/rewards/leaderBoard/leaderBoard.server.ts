/*
 * Reads the leader board and a person's badge profile from the micro service, and shapes the
 * answers for the views. The three parts of a ranked person's name become one here, so the rows
 * need not join them.
 */
import { joinNames } from '#base/lines'
import { count, list, map, number, optional, type Read, record, text } from '#server/read'
import { microService } from '#server/servers'
import type { UnitQuery } from '../feed/units'
import { givenBadges, inTimeOrNone, rnrPageSize } from '../rewards.server'

/**
 * Someone without any part of a name goes by the employee code, so a row has something to show.
 */
const ranked = map(
  record({
    /** Equal counts share it. */
    Rank: count,
    employeeCode: text,
    FirstName: text,
    MiddleName: text,
    LastName: text,
    employeePhoto: text,
    badgeCount: number,
    reactionCount: number,
  }),
  ({ FirstName, MiddleName, LastName, ...row }) => ({
    ...row,
    name: joinNames(FirstName, MiddleName, LastName) || row.employeeCode,
  }),
)
export type Ranked = Read<typeof ranked>

export type Source = 'Receiver' | 'Giver'

/**
 * The query is spread last, so a key of the same name in it would replace the paging values.
 */
export const getLeaderBoardFeeds = (
  query: UnitQuery & { source: Source; searchText: string },
  pageIndex: number,
) =>
  microService.get(
    'rnrGetLeaderBoard',
    { pageIndex, pageSize: rnrPageSize, ...query },
    list(ranked),
    inTimeOrNone,
  )

const profile = record({
  name: text,
  photo: text,
  designation: text,
  given: givenBadges,
  received: givenBadges,
})
export type Profile = Read<typeof profile>

/**
 * The profile is optional: a person may have none, and the view then shows its empty state.
 */
export const getUserProfileInformation = (employeeCode: string) =>
  microService.get('rnrGetUserProfile', { employeeCode }, optional(profile), inTimeOrNone)
