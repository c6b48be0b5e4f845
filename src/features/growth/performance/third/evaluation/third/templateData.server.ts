import type { Query } from '#server/addresses'
import type { Reader } from '#server/read'
import type { Container } from '../../../shared/container'
import { type PmsUser, pms } from '../../../shared/request'

type Row = [key: string, noReply: string, query: (sheet: Container, me: PmsUser) => Query]

const template = (sheet: Container) => sheet.APTemplateId || ''
const respondent = (me: PmsUser) => me.EmployeeId || ''

const levelQuery = (sheet: Container, me: PmsUser) => ({
  GoalForWhom: sheet.GoalForWhom,
  RespondentId: respondent(me),
  LevelId: sheet.LevelId,
  GoalFrequencyCodeId: sheet.FrequencyCodeId,
})

/** What the performance server tells of a sheet under evaluation. Each request spells its parameters its own way. */
const requests = {
  callServiceGetTabDesc: [
    'pmsV3GetTabDesc',
    'Error in getting tab description',
    sheet => ({ AptemplateId: sheet.APTemplateId }),
  ],
  callServiceGetUnitOfMeasurement: [
    'pmsV3GetUnitOfMeasureConfig',
    'Error in getting unit of measurement data',
    sheet => ({ Aptemplatid: sheet.APTemplateId }),
  ],
  callServiceGetOverallRatingLegend: [
    'pmsV3OverallRatingLegend',
    'Error in getting overall rating',
    sheet => ({ AptemplateId: sheet.APTemplateId }),
  ],
  callServiceGetFieldConfig: [
    'pmsV3GoalSettingFieldConfig',
    'Error in getting goal field configuration',
    (sheet, me) => ({ APTemplateId: sheet.APTemplateId, SubscriptionId: me.SignUpId }),
  ],
  callServiceGetEvalConfigTab: [
    'pmsV3GetEvalConfigTab',
    'Error in getting data',
    sheet => ({ APTemplateId: sheet.APTemplateId }),
  ],
  callServiceChkHygieneValidation: [
    'pmsV3GetHygieneFactorValidation',
    'Error in getting hygiene factor data',
    (sheet, me) => ({ ApTemplateId: template(sheet), ...levelQuery(sheet, me) }),
  ],
  callServiceGetRewardCount: [
    'pmsV3GetRewardCount',
    'Error in getting reward count',
    (_, me) => ({ EmpId: respondent(me), SubscriptionName: me.Subscription }),
  ],
  callServiceGetCompetencyAss: [
    'pmsV3GetCompetencyAssessment',
    'Error in getting competency assessment data',
    (sheet, me) => ({
      APTemplateId: sheet.APTemplateId,
      Evaluator: sheet.GoalForWhom,
      EmployeeId: respondent(me),
      LevelId: sheet.LevelId,
      FrequencyCodeId: sheet.FrequencyCodeId,
    }),
  ],
  callServiceGetOverallSCore: [
    'pmsV3GetGoalEvalCompOverScore',
    'Error in getting data',
    (sheet, me) => ({ APTemplateId: sheet.APTemplateId, ...levelQuery(sheet, me) }),
  ],
  callServiceGetTeamMemByRespondId: [
    'pmsV3GEGetTeamMemBySelRespondId',
    'Error in getting team members data by respondentId',
    (sheet, me) => ({ RespondentId: respondent(me), GoalContainerId: sheet.Id || '' }),
  ],
  callServiceGetTrainingData: [
    'pmsV3GETrainingData',
    'Error in getting training data',
    sheet => ({ APTemplateId: template(sheet) }),
  ],
  callServiceGetDevelopmentNeedsByTempId: [
    'pmsV3GEDevelopNeedByTemplID',
    'Error in getting development needs data',
    (sheet, me) => ({
      APTemplateId: template(sheet),
      EmployeeId: sheet.GoalForWhom,
      RespondentId: respondent(me),
      LevelId: sheet.LevelId,
    }),
  ],
  callServiceGetDevelopmentMode: [
    'pmsV3GetDevelopmentMode',
    'Error in getting development mode data',
    () => ({}),
  ],
  callServiceGetPotEvalListPerPerspId: [
    'pmsV3GetPotEvalListPerPerspId',
    'Error in getting data',
    sheet => ({
      EmployeeId: sheet.GoalForWhom,
      APTemplateId: template(sheet),
      GoalContainerId: sheet.Id,
      LevelId: sheet.LevelId,
      GoalFrequencyCodeId: sheet.FrequencyCodeId,
    }),
  ],
  callServiceGetRecommendData: [
    'pmsV3GetRecommendationData',
    'Error in getting recommended data',
    sheet => ({ APTemplateId: template(sheet), EmployeeId: sheet.GoalForWhom, LevelId: sheet.LevelId }),
  ],
  callServiceGetRecommendRatingConfig: [
    'pmsV3GetRecommendRatingConfig',
    'Error in getting recommend rating config',
    (sheet, me) => ({ APTemplateId: template(sheet), ...levelQuery(sheet, me) }),
  ],
  callServiceGetRatingLegend: [
    'pmsV3GetRatingLegend',
    'Error in getting rating legend',
    sheet => ({ APTemplateId: template(sheet) }),
  ],
} satisfies Record<string, Row>

/** The request of this name, for any sheet. It tells the user nothing; an empty reply fails with the row's message. */
export const dataRequest =
  <T>(name: keyof typeof requests, reader: Reader<T>) =>
  (sheet: Container) => {
    const [key, fallback, query]: Row = requests[name]
    return pms.get(key, me => query(sheet, me), reader, { quiet: true, fallback })
  }
