/*
 * Makes the requests that are peculiar to a matrix evaluation: it reads the scores by manager,
 * saves the marks of one goal and submits the sheet. The two that write go through postAndTell
 * with the sheet's own body.
 */
import { writeDay } from '#base/days'
import { count, type Id, list, number, record, text } from '#server/read'
import { harmless, microService } from '#server/servers'
import { type Container, endsStep } from '../../../shared/container'
import type { ManagerGoal } from '../../matrix/matrix.server'
import { postAndTell, sheetBody, sheetQuery } from '../evaluation.server'
import type { EvaluationMark } from '../ratingScale'
import { unitOfPart } from './parts'

/** What each manager's parts weigh, and what they have earned with that manager. */
export const getMatrixScoreDetials = (sheet: Container) =>
  microService.get(
    'getScore',
    { ...sheetQuery(sheet), LevelId: sheet.LevelId },
    list(record({ managerName: text, weightage: count, score: number })),
    { quiet: true, anyCode: true },
  )

/**
 * Turns what the form holds as text into what is sent. A date such as 2026-12-25 goes as
 * 25/12/2026, and an empty actual or rating goes as null. The rating "0" is a string with content,
 * so it goes as the number 0.
 */
export const saveMatrixGoalEvaluation = (
  sheet: Container,
  goalId: Id,
  marks: (EvaluationMark & { part: ManagerGoal })[],
) =>
  postAndTell(
    'evaluateMatrixGoal',
    {
      ...sheetBody(sheet),
      type: sheet.Type,
      goalId,
      managerGoals: marks.map(({ part, actual, rating }) => ({
        matrixGoalId: part.matrixGoalId,
        actual: (unitOfPart(part).field === 'date' ? writeDay(actual, 'DD/MM/YYYY') : actual) || null,
        rating: rating ? Number(rating) : null,
      })),
    },
    harmless,
  )

/**
 * Unlike the save of a goal, this ends the sheet's step, so endsStep adds to what postAndTell
 * gets.
 */
export const submitFinalEvaluation = (sheet: Container) =>
  postAndTell(
    'finalSubmit',
    { ...sheetBody(sheet), type: sheet.Type, source: 'mobile' },
    { done: 'Success', ...endsStep(sheet) },
  )
