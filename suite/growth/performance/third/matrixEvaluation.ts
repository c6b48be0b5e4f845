/*
 * Serves the evaluation of matrix goals, where managers rate the parts of a goal instead of the
 * goal itself. Saving and submitting both begin with sheetInTurn, which settles the sheet, and
 * each mark is stored per person under the part's id. Reading goes through evaluatorsSeen, so
 * marks and scores of other evaluators reach only a reader who may see them.
 */
import { writeDay } from '#base/days'
import { day } from '#server/readDates'
import { nameOf, type Person } from '#suite/company'
import { type Answers, good, refuse } from '#suite/suite'
import { idOf } from '../people'
import { weightOf } from '../views'
import {
  evaluatorsSeen,
  marksOf,
  mustBeEvaluated,
  queriedSheet,
  ratedBy,
  saveMark,
  scoresOf,
  sheetInTurn,
} from './marks'
import { type Goal, levelOf, type Part, partOf, type Sheet, submitEvaluation } from './store'

/**
 * If ratedBy finds nothing in this goal for the person, every holds on the empty list and the goal
 * counts as evaluated.
 */
export const isGoalEvaluated = (sheet: Sheet, goal: Goal, person: Person) =>
  ratedBy(sheet, person, [goal]).every(({ id }) => marksOf(sheet, person).has(id))

export const evaluationData = (sheet: Sheet, part: Part, reader: Person) =>
  evaluatorsSeen(sheet, reader).flatMap(one => {
    // An evaluator without a mark on this part returns an empty list, which flatMap drops, so
    // there is no blank row.
    const mark = marksOf(sheet, one).get(part.id)
    if (!mark) return []
    const actual = part.unit === 0 ? writeDay(String(mark.actual), 'DD/MM/YYYY') : mark.actual
    return {
      evaluatorId: idOf(one),
      evaluatorName: nameOf(one),
      levelId: levelOf(sheet, one),
      actual,
      rating: mark.rating,
    }
  })

export const microService: Answers['microService'] = {
  evaluateMatrixGoal(asking) {
    const sheet = sheetInTurn(asking)
    for (const { matrixGoalId, actual, rating } of asking.body.managerGoals) {
      const { part } = partOf(asking, matrixGoalId)
      saveMark(sheet, asking.person, part.id, {
        actual: part.unit === 0 ? (day('DD/MM/YYYY')(actual) ?? null) : actual,
        rating,
      })
    }
    return good(null, { message: 'Goal evaluation saved.' })
  },

  getScore(asking) {
    const sheet = queriedSheet(asking)
    const seen = evaluatorsSeen(sheet, asking.person)
    // Each manager gets a row with their weightage; a null score means that the asker may not see
    // it or that there is none.
    return sheet.managers.map(manager => ({
      managerName: nameOf(manager),
      weightage: weightOf(ratedBy(sheet, manager)),
      score: seen.includes(manager) ? scoresOf(sheet, manager).goals : null,
    }))
  },

  finalSubmit(asking) {
    const { person } = asking
    const sheet = sheetInTurn(asking)
    mustBeEvaluated(sheet, person)
    // Each rated item needs a comment of type 3 by the asker. This must come before
    // submitEvaluation, which records the asker as done and may move the stage.
    if (
      ratedBy(sheet, person).some(
        ({ comments }) => !comments.some(one => one.type === 3 && one.author === person),
      )
    )
      refuse('Every part needs your comment.')
    submitEvaluation(asking, sheet)
  },
}
