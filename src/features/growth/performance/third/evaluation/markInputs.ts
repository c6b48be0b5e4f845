/*
 * Builds the inputs for an actual and a rating, and the table of marks saved so far. The unit of
 * the goal decides how an actual is typed, and the bands decide whether a rating is a typed
 * percentage or a choice from a list. Nothing is stored here: values come in through the bound
 * fields that the caller passes.
 */
import { html, nothing, t } from '#frame/view'
import { select } from '#ui/choices'
import { type Field, field } from '#ui/field'
import { numeric } from '#ui/numeric'
import { table } from '#ui/table'
import { actualLabel, measureText } from '../../shared/measures'
import type { BoundRating } from '../../shared/ratingChoice'
import type { PmsUnit } from '../../shared/units'
import type { Band } from './evaluation.server'
import { bandOf, type EvaluationMark, isPercentage, ratingScale, ratingText } from './ratingScale'

/**
 * Typing for each kind of unit. The open minimum lets a minus sign through, so limits on negative
 * numbers are up to the caller. `actualInput` spreads the caller's properties after these, so they
 * win.
 */
const kinds: Record<PmsUnit['field'], Partial<Field>> = {
  date: { type: 'date' },
  number: { inputMode: 'decimal', typing: numeric({ decimals: 15, min: -Infinity }) },
  text: { maxLength: 1000 },
}

/** `target` is the goal's, to be read. */
export const actualInput = (
  unit: PmsUnit,
  target: string,
  actual: BoundRating & Pick<Field, 'max' | 'note'>,
) => field({ label: actualLabel(unit, target), ...kinds[unit.field], ...actual })

/**
 * The note names the band as the user types and is left out while the value falls into none. Three
 * whole digits leave room for 100 but also for 999, so the typing rule alone doesn't keep the
 * value in range.
 */
function percentageInput(bands: Band[], rating: BoundRating) {
  const { label, steps } = ratingScale(bands)
  return html`<div>
    ${field({
      label,
      inputMode: 'decimal',
      typing: numeric({ whole: 3 }),
      note: bandOf(bands, rating.value) && ratingText(bands, rating.value),
      ...rating,
    })}
    <small>${steps}</small>
  </div>`
}

/** A percentage with the name of its band, or a step of the scale. */
export const ratingInput = (bands: Band[], rating: BoundRating) =>
  isPercentage(bands)
    ? percentageInput(bands, rating)
    : select({
        label: t('Rating'),
        empty: t('Select'),
        choices: bands.map(({ ratingNumber }) => ({
          value: ratingNumber,
          label: ratingText(bands, String(ratingNumber)),
        })),
        ...rating,
      })

/** What each evaluator has saved. */
export const marksTable = (rows: (EvaluationMark & { name: string })[], unit: PmsUnit, bands: Band[]) =>
  rows.length
    ? table({
        label: t('Feedback'),
        rows,
        columns: [
          { label: t('Actors'), cell: ({ name }) => name },
          { label: t('Actuals'), cell: ({ actual }) => measureText(unit, actual) || '–' },
          { label: t('Ratings'), cell: ({ rating }) => ratingText(bands, rating) || '–' },
        ],
      })
    : nothing
