/*
 * Works out the quarters, averages and statuses of objectives, without fetching or drawing.
 * Quarters are counted from the start of the financial year that holds the given day. A status is
 * a position in `okrStatuses`, so the order of that list is part of the data's meaning, and both
 * the look-up and the rule for new progress lean on it.
 */
import { formatDate, readDate } from '#base/dates'
import { type Day, endOfMonth, financialYear, startOfMonth, today } from '#base/days'
import type { Tone } from '#ui/badge'
import type { Okr } from './okr.server'

export interface Quarter {
  label: string
  fromDate: Day
  toDate: Day
}

/** Those of the last, this and the next financial year. */
export function quarters(day = today()): Quarter[] {
  // The offsets run from -12 to 21 months. If `first` were 1 April 2026, index 6 would give 3 * 6
  // - 12 = 6 months: October to December 2026, labelled Q3 since 6 % 4 + 1 is 3.
  const { first } = financialYear(day)
  return Array.from({ length: 12 }, (_, index) => {
    const fromDate = startOfMonth(first, 3 * index - 12)
    const toDate = endOfMonth(fromDate, 2)
    const from = formatDate(readDate(fromDate), { month: 'short' })
    const to = formatDate(readDate(toDate), { month: 'short', year: 'numeric' })
    const label = `Q${(index % 4) + 1} · ${from} – ${to}`
    return { label, fromDate, toDate }
  })
}

/**
 * The quarters run from oldest to newest, so the first that hasn't ended before `day` is the one
 * that holds it. The `!` holds as the list goes on past that financial year.
 */
export const currentQuarter = (day = today()) => quarters(day).find(({ toDate }) => day <= toDate)!

/**
 * Undefined for an empty list, so that "nothing to average" differs from an average of 0. Scores
 * of 33, 50 and 50 give 44.
 */
export const averageOf = (okrs: Pick<Okr, 'reviewedScore'>[]) =>
  okrs.length ? Math.round(okrs.reduce((sum, okr) => sum + okr.reviewedScore, 0) / okrs.length) : undefined

/** By their numbers. */
export const okrStatuses: { name: string; tone: Tone }[] = [
  { name: 'Not started', tone: 'secondary' },
  { name: 'On track', tone: 'success' },
  { name: 'Behind', tone: 'warning' },
  { name: 'At risk', tone: 'danger' },
  { name: 'Done', tone: 'primary' },
  { name: 'Dropped', tone: 'dark' },
]

export const okrStatusOf = (okrStatus: number) => okrStatuses[okrStatus] ?? okrStatuses[0]!

/**
 * Positions in `okrStatuses`; they must move along if that list is reordered.
 */
const [notStarted, onTrack, done] = [0, 1, 4]

/** The status on record gives way where new progress contradicts it. */
export function statusAfter(
  { reviewedScore, okrStatus }: Pick<Okr, 'reviewedScore' | 'okrStatus'>,
  progress: number,
) {
  // Going through the list turns an unknown number into 0, so the result is a valid position in
  // any case.
  const status = okrStatuses.indexOf(okrStatusOf(okrStatus))
  if (progress === reviewedScore) return status
  if (progress === 100) return done
  // Done lowered from 100 to 60 becomes On track, and so does Not started raised from 0 to 20.
  // Behind raised from 20 to 40 stays Behind.
  return status === done || (status === notStarted && progress) ? onTrack : status
}

/** The objective on show tells by its count that it is a leaf. */
export const isLeaf = ({ childCount }: Okr) => childCount === 0

/**
 * Goes by the children that came along in `okRs`, not by `childCount` as `isLeaf` does.
 */
export const mayCheckInOnChild = ({ canEdit, okRs }: Okr) => canEdit && !okRs.length
