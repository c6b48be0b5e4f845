import { dotted } from '#base/lines'
import { t } from '#base/translate'
import { count, id, isSameId, list, type Read, record, text } from '#server/read'
import { table } from '#ui/table'
import { measureText } from './measures'
import { actualOf, type LevelEntry, type Ratings, ratingOf } from './ratings'
import type { PmsUnit } from './units'

export const evaluatorFields = {
  EvaluatorId: id,
  EvaluatorName: text,
  LevelId: count,
  ActorModel: record({ Description: text }),
}

export const evaluators = list(record(evaluatorFields))

interface Evaluated {
  EvaluatorRatingList: Read<typeof evaluators>
}

/** Who made the entry that stands at this place among a goal's. */
export function evaluatorOf({ EvaluatorRatingList }: Evaluated, entry: LevelEntry, index: number) {
  const own = EvaluatorRatingList.filter(({ EvaluatorId }) => isSameId(EvaluatorId, entry.RespondentId))
  const at = (level: number) => own.find(({ LevelId }) => LevelId === level)
  // One person may act at two levels; an entry that doesn't name its level has it by its place.
  return at(entry.LevelNumber) ?? at(index + 1) ?? own.at(0)
}

/** What was reached, as those before this level have it: to be read beside the field for it. */
export const actualsBefore = (sheet: Evaluated, entries: LevelEntry[], unit: PmsUnit, level: number) =>
  dotted(
    ...entries.map((entry, index) => {
      const evaluator = evaluatorOf(sheet, entry, index)
      const actual = measureText(unit, actualOf(entry, unit))
      if (!actual || !evaluator || evaluator.LevelId >= level) return ''
      return `${evaluator.EvaluatorName || evaluator.ActorModel.Description}: ${actual}`
    }),
  )

/** What each evaluator has entered for a goal. */
export function evaluatorsFeedback(sheet: Ratings & Evaluated, entries: LevelEntry[], unit: PmsUnit) {
  const rows = entries.flatMap((entry, index) => {
    const evaluator = evaluatorOf(sheet, entry, index)
    return evaluator ? { entry, actor: evaluator.ActorModel.Description } : []
  })
  return table({
    label: t('Feedback'),
    rows,
    columns: [
      { label: t('Actors'), cell: ({ actor }) => actor },
      { label: t('Actuals'), cell: ({ entry }) => measureText(unit, actualOf(entry, unit)) || t('Pending') },
      { label: t('Ratings'), cell: ({ entry }) => ratingOf(entry, sheet) ?? t('Pending') },
    ],
  })
}
