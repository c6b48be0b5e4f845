import { change } from '#server/change'
import {
  count,
  first,
  idOrZero,
  list,
  map,
  number,
  optional,
  type Read,
  record,
  text,
  yes,
} from '#server/read'
import { microService, quiet } from '#server/servers'
import type { Container } from '../../shared/container'
import { matrixSheetIds } from '../comments/comments.server'

/** How most of the evaluation's services want a sheet named in an address. */
export const sheetQuery = ({ APTemplateId, FrequencyCodeId, GoalForWhom }: Container) => ({
  AptemplateId: APTemplateId,
  FrequencyCodeId,
  GoalForWhom,
})

/** The same in a body, with the evaluator's level. */
export const sheetBody = (sheet: Container) => ({ ...matrixSheetIds(sheet), levelId: sheet.LevelId })

/** A write whose outcome is told either way: done in a notice, refused in an alert that ends the operation. */
export const postAndTell = (key: string, body: object, asked: Parameters<typeof change>[2] = {}) =>
  change(key, body, { done: 'success', title: 'Alert', ...asked })

const band = record({ ratingType: text, ratingNumber: count, endRating: count, ratingDescription: text })
export type Band = Read<typeof band>

const levelSettings = record({
  alLevelNumber: count,
  isGoalScoreVisible: yes,
  isRatingDisabled: yes,
  /** The level only rates. */
  isActualDisabled: yes,
  isRatingDisabledForCompetency: yes,
  /** A competency needs a comment. */
  isComment: yes,
  /** The level sees the comments of those after it. */
  isCommentVisible: yes,
})
export type LevelSettings = Read<typeof levelSettings>

const evaluationConfig = record({
  evalConfigTab: first(
    record({
      IsGoalsProcess: yes,
      IsCompetencyEvaluation: yes,
      /** The scores have a part for the competencies. */
      isCompetency: optional(yes),
      isPreviousCopyRating: yes,
      isAutoRatingApplicable: optional(yes),
    }),
  ),
  /** In rising order. */
  ratingMaster: list(band),
  scaleMaster: first(record({ competencyWeightage: number })),
  appraisalLevelList: list(levelSettings),
})

/** A template's way to evaluate, with the settings of the sheet's level. */
export const callServiceEvalConfig = (sheet: Container) =>
  microService.get(
    'getEvaluationConfig',
    sheetQuery(sheet),
    map(evaluationConfig, ({ appraisalLevelList, ...config }) => ({
      ...config,
      settings: appraisalLevelList.find(one => one.alLevelNumber === sheet.LevelId),
    })),
    quiet,
  )
export type EvaluationConfig = Awaited<ReturnType<typeof callServiceEvalConfig>>

const score = record({
  levelId: count,
  evaluatorId: idOrZero,
  evaluatorName: text,
  goalScore: number,
  competencyScore: number,
  totalScore: number,
})
export type EvaluationScore = Read<typeof score>

export const getScoreAfterRating = (sheet: Container) =>
  microService.get('getScoreAfterRating', { ...sheetQuery(sheet), LevelId: sheet.LevelId }, list(score), {
    quiet: true,
    anyCode: true,
  })
