/*
 * Draws the inputs for a rating and picks them by the scale: one list of numbers, or a list of
 * bands with a field for the percentage. The values live as texts in the caller's form, which
 * hands them in with their handlers. A band is known by its position in `PercentageRatingsModel`,
 * so that list must keep its order while a form is open.
 */
import { html, t } from '#frame/view'
import { select } from '#ui/choices'
import { field } from '#ui/field'
import { numeric } from '#ui/numeric'
import { bandOf, beyondBand, isAboveBand, isNumeric, type Ratings } from './ratings'

/** What a form's `bind` gives. */
export interface BoundRating {
  id: string
  value: string
  error?: string
  onInput: (value: string) => void
  onChange: (value: string) => void
}

/**
 * On a scale of 1 to 5, a stored "7" gets a choice of its own; an empty value doesn't, as the
 * select has its empty entry for that. `map` has made a new array, so adding to it leaves the
 * scale alone.
 */
function numericChoice({ NumericRatingsModel }: Ratings, rating: BoundRating) {
  const choices = NumericRatingsModel.map(one => ({ value: one.RatingNumber, label: one.RatingDescription }))
  // A stored rating that the scale no longer has stays until the user chooses another.
  const isUnknown = rating.value && !choices.some(({ value }) => value === rating.value)
  if (isUnknown) choices.push({ value: rating.value, label: rating.value })
  return select({ label: t('Rating'), empty: t('Select'), choices, ...rating })
}

/** Says why a goal's evaluation is locked. */
export const noEntry = () =>
  html`<p class="box">${t('The server has no place for your evaluation of this goal.')}</p>`

/** A numeric rating, or a band with a percentage within it. */
export function ratingChoice(ratings: Ratings, rating: BoundRating, band: BoundRating) {
  if (isNumeric(ratings)) return numericChoice(ratings, rating)
  // For a band of 50 to 75, typing 80 shows the fault at once. A figure below 50 isn't told here,
  // since whoever types 60 passes through 6. An error from the form goes before this one.
  const values = { rating: rating.value, band: band.value }
  const chosen = bandOf(ratings, values)
  return html`
    ${select({
      label: t('Rating'),
      empty: t('Select'),
      choices: ratings.PercentageRatingsModel.map(({ StartRating, EndRating, RatingDescription }, value) => ({
        value,
        label: `${StartRating}–${EndRating}% ${RatingDescription}`,
      })),
      ...band,
    })}
    ${field({
      label: chosen
        ? `${t('Percentage')}: ${t('Min -')} ${chosen.StartRating} ${t('Max -')} ${chosen.EndRating}`
        : t('Percentage'),
      inputMode: 'decimal',
      typing: numeric({ max: chosen?.EndRating }),
      isDisabled: !chosen,
      ...rating,
      error: rating.error ?? (isAboveBand(ratings, values) ? beyondBand(ratings, values) : undefined),
    })}`
}
