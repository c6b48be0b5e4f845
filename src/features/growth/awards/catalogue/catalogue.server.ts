/*
 * Reads awards, winners, nomination cycles and nominees from the server page by page, and the
 * award frequencies once for the session. The paged calls go through one helper, which drops empty
 * filters, adds the page number and size, and applies the reader that each call passes for its
 * rows. The frequencies skip that helper and stay in the session variables, where later callers
 * find them.
 */
import type { Day } from '#base/days'
import { sessionVars } from '#base/vars'
import { rnrPageSize } from '#features/growth/rewards/rewards.server'
import type { Query } from '#server/addresses'
import { type Id, id, inside, list, type Read, type Reader, record, rowsWith, text } from '#server/read'
import { day, moment } from '#server/readDates'
import { awardFields, nomineeRow, nominees, readList } from '../awards.server'

interface Narrowed {
  FilterText?: string
  FromDate?: Day
  ToDate?: Day
}

/** What is empty narrows nothing, and isn't sent. */
function getPage<Key extends string, T, Wanted>(
  key: Key,
  PageIndex: number,
  query: Query,
  reader: Reader<T, Wanted>,
) {
  // Only the empty string is dropped here. An undefined value, such as FrequencyId when no chip is
  // chosen, passes this test.
  const given = Object.fromEntries(Object.entries(query).filter(([, value]) => value !== ''))
  // The paging keys come after the spread, so a filter of the same name can't override them.
  return readList(key, { ...given, PageIndex, PageSize: rnrPageSize }, reader)
}

const frequencies = rowsWith('frequencyId', record({ frequencyId: id, frequencyDescription: text }))

declare global {
  interface SessionVars {
    awardFrequency: Read<typeof frequencies>
  }
}

/** Asked once, and again while there are none. */
export async function getFrequencyMaster() {
  // An empty answer is stored too, but its length of 0 fails this test and the next call asks
  // again. If the read rejects, nothing is assigned.
  if (!sessionVars.awardFrequency?.length)
    sessionVars.awardFrequency = await readList('rnrGetFrequencyMasterApi', undefined, frequencies)
  return sessionVars.awardFrequency
}

const cards = rowsWith(
  'badgeId',
  record({ ...awardFields, winners: list(record({ name: text, photo: text })) }),
)
export type AwardCard = Read<typeof cards>[number]

export const getAllAwards = (page: number, query: Narrowed & { FrequencyId?: Id }) =>
  getPage('rnrGetAllAwardsApi', page, { ...query }, cards)

/** The awards that have winners, each with its latest ones. */
export const getAllWinners = (page: number, query: Narrowed & { FrequencyId?: Id }) =>
  getPage('rnrGetAllWinnersApi', page, { ...query }, cards)

/**
 * The start is read as a moment and the end as a day: cycleName feeds the start to new Date, while
 * the end is shown through dayName.
 */
const cycles = rowsWith(
  'nominationCycleId',
  record({
    nominationCycleId: id,
    nominationStartDate: moment('YYYY-MM-DD'),
    nominationEndDate: day('YYYY-MM-DD'),
  }),
)
export type AwardCycle = Read<typeof cycles>[number]

/**
 * Here the rows lie under a key of the answer, so the row reader is wrapped to look in there.
 */
const listedCycles = inside('nominationCycleList', cycles)

export const getAwardDetialsById = (page: number, BadgeId: Id, FilterText: string) =>
  getPage('rnrGetAwardDetialsByBadgeIdApi', page, { BadgeId, FilterText }, listedCycles)

/**
 * Standing after the spread, id and awardedOn win over fields of the same name in nomineeRow.
 */
const winners = rowsWith('id', record({ ...nomineeRow, id, awardedOn: day('YYYY-MM-DD') }))

export const getAwardWinners = (page: number, BadgeId: Id, query: Narrowed) =>
  getPage('rnrGetAwardWinnersApi', page, { BadgeId, ...query }, winners)

export const getFinalizeData = (page: number, BadgeId: Id, NominationCycleId: Id, FilterText: string) =>
  getPage('rnrGetFinalizeNomineeListApi', page, { BadgeId, NominationCycleId, FilterText }, nominees)
