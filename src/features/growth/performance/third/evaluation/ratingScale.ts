import { dotted } from '#base/lines'
import { t } from '#base/translate'
import type { Band, LevelSettings } from './evaluation.server'

export const isPercentage = (bands: Band[]) => bands[0]?.ratingType === 'Percentage'

/** The best rating. */
export const scaleOf = (bands: Band[]) => (isPercentage(bands) ? bands.at(-1)!.endRating : bands.length)

/** From the lowest percentage to the highest. */
const rangeOf = (bands: Band[]) => ({ min: bands[0]!.ratingNumber, max: scaleOf(bands) })

/** What a percentage lies between, for its field's label, and the bands. */
export const ratingScale = (bands: Band[]) => ({
  label: t('Your rating, {min} to {max}%', rangeOf(bands)),
  steps: dotted(...bands.map(one => `${one.ratingNumber}–${one.endRating} ${one.ratingDescription}`)),
})

/** A band reaches up to the next whole number; of two that overlap, the later one counts. */
export const bandOf = (bands: Band[], rating: string) =>
  bands.findLast(
    ({ ratingNumber, endRating }) => ratingNumber <= Number(rating) && Number(rating) < endRating + 1,
  )

/** "85 - Meets" */
export function ratingText(bands: Band[], rating: string) {
  if (!rating.trim()) return ''
  const band = isPercentage(bands)
    ? bandOf(bands, rating)
    : bands.find(one => one.ratingNumber === Number(rating))
  return band?.ratingDescription ? `${rating} - ${band.ratingDescription}` : rating
}

/** What one level enters for a goal. "0" is a value. */
export interface EvaluationMark {
  actual: string
  rating: string
}

/** Which of the two a level is asked for. */
export const asksOf = (settings: LevelSettings | undefined) => ({
  actual: !settings?.isActualDisabled || settings.isRatingDisabled,
  rating: !settings?.isRatingDisabled,
})

export function markFaults(
  { actual, rating }: EvaluationMark,
  bands: Band[],
  settings: LevelSettings | undefined,
) {
  const asks = asksOf(settings)
  const isOffScale = isPercentage(bands) && !bandOf(bands, rating)
  return {
    actual: asks.actual && !actual.trim() && 'Enter the actual.',
    rating:
      asks.rating &&
      (rating.trim()
        ? isOffScale && t('Please enter a number from {min} to {max}.', rangeOf(bands))
        : 'Enter the rating.'),
  }
}

/** A level starts from what the one before it entered, where it has entered nothing itself. */
export const startingFrom = (
  previous: EvaluationMark | undefined,
  own: EvaluationMark | undefined,
): EvaluationMark => ({
  actual: own?.actual || previous?.actual || '',
  rating: own?.rating || previous?.rating || '',
})
