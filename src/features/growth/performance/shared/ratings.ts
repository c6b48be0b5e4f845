import { joinNames } from '#base/lines'
import { t } from '#base/translate'
import { count, id, list, number, type Read, type Reader, type RecordOf, record, text } from '#server/read'
import { day } from '#server/readDates'
import type { PmsUnit } from './units'

/** How a sheet is rated. With both lists, by numbers. */
export const ratingFields = {
  NumericRatingsModel: list(record({ RatingNumber: text, RatingDescription: text })),
  PercentageRatingsModel: list(record({ StartRating: count, EndRating: count, RatingDescription: text })),
}

const ratings = record(ratingFields)
export type Ratings = Read<typeof ratings>

/** What one level has entered for a goal. `amount` reads its figures: not every server has another sign than 0 for none. */
export const levelEntryFields = (amount: Reader<number | undefined>) => ({
  LevelNumber: count,
  RespondentId: id,
  ActualGoalTargetDate: day('YYYY-MM-DD'),
  ActualGoalTargetNumber: amount,
  ActualGoalTargetPercentage: amount,
  ActualGoalTargetText: text,
  /** The numeric rating. */
  GoalTargetNumber: amount,
  /** The percentage within the band. */
  GoalTargetPercentage: amount,
  /** The band's position. */
  ManagerweightageAchievement: number,
})

export type LevelEntry = RecordOf<ReturnType<typeof levelEntryFields>>

export const isNumeric = ({ NumericRatingsModel }: Ratings) => NumericRatingsModel.length > 0

export function actualOf(entry: LevelEntry | undefined, unit: PmsUnit) {
  const actual = entry?.[unit.actual]
  return actual === '' ? undefined : actual
}

export function ratingOf(entry: LevelEntry | undefined, ratings: Ratings) {
  if (isNumeric(ratings)) return entry?.GoalTargetNumber || undefined
  return ratings.PercentageRatingsModel.length ? entry?.GoalTargetPercentage : undefined
}

/** A rating as the user enters it: the number or the percentage, and a percentage's band by its position. */
export interface RatingValues {
  rating: string
  band: string
}

export const ratingValuesOf = (entry: LevelEntry | undefined, ratings: Ratings): RatingValues => ({
  rating: String(ratingOf(entry, ratings) ?? ''),
  band: String(entry?.ManagerweightageAchievement ?? ''),
})

export const bandOf = (ratings: Ratings, { band }: RatingValues) =>
  band && !isNumeric(ratings) ? ratings.PercentageRatingsModel[Number(band)] : undefined

/** It is told as it is typed, and never scored. */
export const isAboveBand = (ratings: Ratings, values: RatingValues) =>
  Number(values.rating) > (bandOf(ratings, values)?.EndRating ?? Infinity)

/** Names the band in which the percentage would be. */
export function beyondBand({ PercentageRatingsModel }: Ratings, { rating }: RatingValues) {
  const fitting = PercentageRatingsModel.find(
    one => Number(rating) >= one.StartRating && Number(rating) <= one.EndRating,
  )
  return joinNames(
    t('The percentage must be within its band.'),
    fitting && t('{rating}% is “{name}”.', { rating, name: fitting.RatingDescription }),
  )
}

export function ratingFaults(ratings: Ratings, values: RatingValues, isZeroNone = false) {
  const rating = Number(values.rating)
  if (isNumeric(ratings)) return { rating: !rating && 'Select a rating.' }
  const band = bandOf(ratings, values)
  if (!band) return { band: 'Select a rating.' }
  if (!values.rating.trim() || (isZeroNone && !rating)) return { rating: 'Enter the percentage.' }
  return { rating: (rating < band.StartRating || rating > band.EndRating) && beyondBand(ratings, values) }
}
