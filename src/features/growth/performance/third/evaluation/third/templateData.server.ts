/*
 * Defines the requests that the evaluation pages use to read a sheet's settings, scores and
 * legends. dataRequest joins a key, a query, a reader and an error text into a function that needs
 * only the sheet; `pms.get` hands the user to the query at the time of the call. No results are
 * held here, so the callers keep them.
 */
import type { Query } from '#server/addresses'
import { list, number, type Read, type Reader, record, text, unread, yes } from '#server/read'
import type { Container } from '../../../shared/container'
import { type PmsUser, pms } from '../../../shared/request'
import { offeredUnits } from '../../sheet.server'

/**
 * What the performance server tells of a sheet under evaluation. Each request spells its parameters its own way, and an
 * empty reply fails with a message of its own.
 */
const dataRequest =
  <Key extends string, T, Wanted>(
    key: Key,
    query: (sheet: Container, me: PmsUser) => Query,
    reader: Reader<T, Wanted>,
    fallback: string,
  ) =>
  (sheet: Container) =>
    pms.get(key, me => query(sheet, me), reader, { quiet: true, fallback })

/**
 * A missing template id goes out as an empty string. The requests that take APTemplateId straight
 * from the sheet pass it on as it is, undefined included.
 */
const template = (sheet: Container) => sheet.APTemplateId || ''

/**
 * Says whose sheet it is, who evaluates it and at which level. The hygiene check and the overall
 * score share it and add the template id under different spellings.
 */
const levelQuery = (sheet: Container, me: PmsUser) => ({
  GoalForWhom: sheet.GoalForWhom,
  RespondentId: me.EmployeeId,
  LevelId: sheet.LevelId,
  GoalFrequencyCodeId: sheet.FrequencyCodeId,
})

export const callServiceGetTabDesc = dataRequest(
  'pmsV3GetTabDesc',
  sheet => ({ AptemplateId: sheet.APTemplateId }),
  record({ Goals: text, Competency: text, DevelopmentNeeds: text }),
  'Error in getting tab description',
)

/**
 * `Aptemplatid` is the parameter's name as it is sent, so bringing it in line with the others
 * would change the request.
 */
export const callServiceGetUnitOfMeasurement = dataRequest(
  'pmsV3GetUnitOfMeasureConfig',
  sheet => ({ Aptemplatid: sheet.APTemplateId }),
  offeredUnits,
  'Error in getting unit of measurement data',
)

/** The template's own names of a goal's fields. */
export const callServiceGetFieldConfig = dataRequest(
  'pmsV3GoalSettingFieldConfig',
  (sheet, me) => ({ APTemplateId: sheet.APTemplateId, SubscriptionId: me.SignUpId }),
  record({ GoalWeightage: text, MeasureofPerformance: text, UnitofMeasurement: text }),
  'Error in getting goal field configuration',
)

/**
 * The pages compare these flags with false, so a flag that is left undefined keeps its tab.
 */
export const callServiceGetEvalConfigTab = dataRequest(
  'pmsV3GetEvalConfigTab',
  sheet => ({ APTemplateId: sheet.APTemplateId }),
  record({ IsGoalsProcess: yes, IsCompetencyEvaluation: yes, IsDevelopmentNeeds: yes }),
  'Error in getting data',
)

export const callServiceChkHygieneValidation = dataRequest(
  'pmsV3GetHygieneFactorValidation',
  (sheet, me) => ({ ApTemplateId: template(sheet), ...levelQuery(sheet, me) }),
  unread,
  'Error in getting hygiene factor data',
)

export const callServiceGetTeamMemByRespondId = dataRequest(
  'pmsV3GEGetTeamMemBySelRespondId',
  (sheet, me) => ({ RespondentId: me.EmployeeId, GoalContainerId: sheet.Id || '' }),
  unread,
  'Error in getting team members data by respondentId',
)

/**
 * Only the user goes into the query, so the sheet makes no difference to the count.
 */
export const callServiceGetRewardCount = dataRequest(
  'pmsV3GetRewardCount',
  (_, me) => ({ EmpId: me.EmployeeId, SubscriptionName: me.Subscription }),
  record({ RewardCount: number }),
  'Error in getting reward count',
)

export const callServiceGetCompetencyAss = dataRequest(
  'pmsV3GetCompetencyAssessment',
  (sheet, me) => ({
    APTemplateId: sheet.APTemplateId,
    Evaluator: sheet.GoalForWhom,
    EmployeeId: me.EmployeeId,
    LevelId: sheet.LevelId,
    FrequencyCodeId: sheet.FrequencyCodeId,
  }),
  record({ RatedCount: number, TotalCount: number }),
  'Error in getting competency assessment data',
)

/**
 * The scores are read as text, so anyone who reckons with them has to convert them first.
 */
export const callServiceGetOverallSCore = dataRequest(
  'pmsV3GetGoalEvalCompOverScore',
  (sheet, me) => ({ APTemplateId: sheet.APTemplateId, ...levelQuery(sheet, me) }),
  record({ GoalScore: text, CompetencyScore: text, OverallScore: text }),
  'Error in getting data',
)

/**
 * Asks for the whole overall score and keeps one field of it. A failed request rejects here too,
 * while a reply without a goal score gives undefined.
 */
export const getGoalScore = async (sheet: Container): Promise<string | undefined> =>
  (await callServiceGetOverallSCore(sheet)).GoalScore

/**
 * Both legends go through this one reader, which lets the scoring tab draw them with the same
 * function.
 */
const legend = list(record({ Rating: text, Description: text }))
export type Legend = Read<typeof legend>

export const callServiceGetRatingLegend = dataRequest(
  'pmsV3GetRatingLegend',
  sheet => ({ APTemplateId: template(sheet) }),
  legend,
  'Error in getting rating legend',
)

export const callServiceGetOverallRatingLegend = dataRequest(
  'pmsV3OverallRatingLegend',
  sheet => ({ AptemplateId: sheet.APTemplateId }),
  legend,
  'Error in getting overall rating',
)
