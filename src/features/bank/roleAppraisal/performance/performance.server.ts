/*
 * Asks the server for monthly scores, the details of a KRA and the annual grade, all through
 * `readOfYear`. Each answer is read field by field by a record, from which the views' types
 * follow, and each may be absent, in which case the views show their empty text.
 */
import { getEmployeeCode } from '#base/identity'
import { count, first, list, number, optional, type Read, record, text } from '#server/read'
import { readOfYear } from '../appraisalService'
import { monthlyRow } from './monthlyScores'

/**
 * The rows are read by the module that draws them, so the months' fields and columns stay in step.
 */
const evaluation = record({
  evaluationAverageData: first(
    record({ averageScore: count, grade: text, monthlyScore: number, normalizedKraScore: number }),
  ),
  evaluationData: list(monthlyRow),
})
export type AppraisalEvaluation = Read<typeof evaluation>

/** Without a role the server chooses one. */
export const getUserPerformance = (roleUnitId: string) =>
  readOfYear(
    'getMonthlyEvaluationData',
    { RoleUnitId: roleUnitId || 0, EmployeeCode: getEmployeeCode() },
    optional(evaluation),
    { zeroIsNone: true },
  )

const kraDetails = record({
  kraDescription: text,
  groupDesc: text,
  measureDesc: text,
  hurdle: number,
  target: number,
  definition: text,
})

/**
 * The parameter's name is also the name of the field sent, so its spelling matters.
 */
export const getKRADetails = (KRAId: string) => readOfYear('getKRADetails', { KRAId }, optional(kraDetails))

const annualGrading = record({
  grade: text,
  roleDescription: text,
  cohortDescription: text,
  reporterName: text,
  reporterPhoto: text,
})

export const getAnnualGrading = () =>
  readOfYear('getAnnualGradingReport', {}, optional(annualGrading), { zeroIsNone: true })
