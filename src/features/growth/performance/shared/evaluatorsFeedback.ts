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

type Evaluated = Ratings & { EvaluatorRatingList: Read<typeof evaluators> }

/** What each evaluator has entered for a goal. */
export function evaluatorsFeedback(sheet: Evaluated, entries: LevelEntry[], unit: PmsUnit) {
  const rows = entries.flatMap((entry, index) => {
    const own = sheet.EvaluatorRatingList.filter(({ EvaluatorId }) =>
      isSameId(EvaluatorId, entry.RespondentId),
    )
    const at = (level: number) => own.find(({ LevelId }) => LevelId === level)
    // One person may act at two levels; an entry that doesn't name its level has it by its place.
    const evaluator = at(entry.LevelNumber) ?? at(index + 1) ?? own.at(0)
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
