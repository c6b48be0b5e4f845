/*
 * Reads a sheet's competencies with their ratings, reshapes them for the cards, and sends back a
 * rating and the request for an overall score. The answer is nested: groups hold clusters, and
 * clusters hold competencies. `competenciesOf` flattens that nesting, while `asClusters` copies
 * the ids of the container and the cluster onto each competency. `saveCompetencyRating` needs
 * those copied ids, so it takes a competency in the cards' form and not as it was read.
 */
import { count, type Id, id, list, named, number, type Read, record, text, unread } from '#server/read'
import { needed } from '#server/reason'
import { type Asked, harmless, microService } from '#server/servers'
import type { Cluster, PmsCompetency } from '../../../shared/competencies.server'
import type { Container } from '../../../shared/container'
import { sheetBody, sheetQuery } from '../evaluation.server'

/**
 * The legend's keys are renamed on reading, from `ratingName` to `RatingName`, so that
 * `asClusters` can pass the list on as it is.
 */
const competencyModel = record({
  id,
  competencyName: text,
  competencyDescription: text,
  weightage: count,
  ratingCount: number,
  /** The legend, lowest first. */
  ratingDetails: list(
    record({
      RatingName: named('ratingName', text),
      RatingDescription: named('ratingDescription', text),
    }),
  ),
  competencyRating: list(record({ levelId: count, evaluatorName: text, rating: number, comment: text })),
})

const group = record({
  /** The competencies' container. */
  id,
  cluster: list(record({ id, clusterName: text, competencyModel: list(competencyModel) })),
})
export type CompetencyGroup = Read<typeof group>

export const competenciesOf = (groups: CompetencyGroup[]) =>
  groups.flatMap(({ cluster }) => cluster).flatMap(({ competencyModel }) => competencyModel)

/**
 * Ratings of other levels don't count: a competency rated at levels 1 and 2 is left out for level
 * 2 but returned for level 3. An entry at the level is enough, whatever its rating or comment
 * holds.
 */
export const unratedAt = (level: number, groups: CompetencyGroup[]) =>
  competenciesOf(groups).filter(one => !one.competencyRating.some(({ levelId }) => levelId === level))

/** Before a submission a reason for giving none is a refusal. */
export const getCompetencyDetails = (sheet: Container, asked: Asked = { zeroIsNone: needed.zeroIsNone }) =>
  microService.get(
    'getCompetencyDetails',
    { ...sheetQuery(sheet), LevelId: sheet.LevelId },
    list(group),
    asked,
  )

/** The groups in the form that the competencies' cards and their legend take. */
export const asClusters = (groups: CompetencyGroup[], sheet: Container): Cluster[] =>
  groups.flatMap(({ id: CompAssessmentContainerId, cluster }) =>
    cluster.map(({ id: ClusterId, clusterName, competencyModel }) => ({
      ClusterName: clusterName,
      CompetenciesList: competencyModel.map(one => ({
        CompAssessmentContainerId,
        ClusterId,
        CompetencyId: one.id,
        CompetencyName: one.competencyName,
        CompetencyDescription: one.competencyDescription,
        APTemplateId: sheet.APTemplateId,
        EmployeeId: sheet.GoalForWhom,
        FrequencyCodeId: sheet.FrequencyCodeId,
        Weightage: one.weightage,
        LevelId: sheet.LevelId,
        RatingDetails: one.ratingDetails,
        CompetencyEvaluatorList: one.competencyRating.map(({ levelId, evaluatorName, rating, comment }) => ({
          LevelId: levelId,
          EvaluatorName: evaluatorName,
          Rating: rating,
          Comment: comment,
        })),
      })),
    })),
  )

/**
 * A missing rating is sent as null, because JSON would drop an undefined one along with its key.
 * This is the case where only a comment is given.
 */
export const saveCompetencyRating = (
  sheet: Container,
  rated: PmsCompetency,
  rating: number | undefined,
  comment: string,
) =>
  microService.post(
    'saveCompetencyRating',
    {
      ...sheetBody(sheet),
      compAssessmentContainerId: rated.CompAssessmentContainerId,
      clusterId: rated.ClusterId,
      competencyId: rated.CompetencyId,
      weightage: rated.Weightage,
      rating: rating ?? null,
      comment,
    },
    unread,
    harmless,
  )

/**
 * The body carries no rating, so the call belongs after `saveCompetencyRating`, which is the order
 * that the competency tab keeps. That tab passes the competency's `CompAssessmentContainerId` as
 * `goalContainerId`.
 */
export const updateCompetencyOverAllScore = (sheet: Container, goalContainerId: Id) =>
  microService.post(
    'addCompetencyOverAllScore',
    {
      apTemplateId: sheet.APTemplateId,
      levelId: sheet.LevelId,
      employeeId: sheet.GoalForWhom,
      goalContainerId,
      overallWeightage: 0,
      frequencyCodeId: sheet.FrequencyCodeId,
      type: 4,
    },
    unread,
    harmless,
  )
