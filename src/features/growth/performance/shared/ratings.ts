import { count, day, list, number, type Read, record, text } from '#server/read'
import type { Unit } from './units'

/** How a sheet is rated. With both lists, by numbers. */
export const ratingFields = {
  NumericRatingsModel: list(record({ RatingNumber: text, RatingDescription: text })),
  PercentageRatingsModel: list(record({ StartRating: count, EndRating: count, RatingDescription: text })),
}

const ratings = record(ratingFields)
export type Ratings = Read<typeof ratings>

/** What one level has entered for a goal. */
export const levelEntryFields = {
  LevelNumber: count,
  RespondentId: count,
  ActualGoalTargetDate: day('YYYY-MM-DD'),
  ActualGoalTargetNumber: number,
  ActualGoalTargetPercentage: number,
  ActualGoalTargetText: text,
  /** The numeric rating. */
  GoalTargetNumber: number,
  /** The percentage within the band. */
  GoalTargetPercentage: number,
  /** The band's position. */
  ManagerweightageAchievement: number,
}

const levelEntry = record(levelEntryFields)
export type LevelEntry = Read<typeof levelEntry>

export const isNumeric = ({ NumericRatingsModel }: Ratings) => NumericRatingsModel.length > 0

/** Here and in a rating, 0 counts as none. */
export const actualOf = (entry: LevelEntry | undefined, unit: Unit) => entry?.[unit.actual] || undefined

export function ratingOf(entry: LevelEntry | undefined, ratings: Ratings) {
  if (isNumeric(ratings)) return entry?.GoalTargetNumber || undefined
  return (ratings.PercentageRatingsModel.length && entry?.GoalTargetPercentage) || undefined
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

export function ratingFaults(ratings: Ratings, values: RatingValues) {
  const rating = Number(values.rating)
  if (isNumeric(ratings)) return { rating: !rating && 'Select a rating.' }
  const band = bandOf(ratings, values)
  if (!band) return { band: 'Select a rating.' }
  if (!rating) return { rating: 'Enter the percentage.' }
  return {
    rating:
      (rating < band.StartRating || rating > band.EndRating) && 'The percentage must lie within its band.',
  }
}
