/*
 * Reads an employee's competencies by cluster, stores a rating for one of them, and submits the
 * whole assessment. The ids that the first call returns on each competency are sent back unchanged
 * when it is rated, so a rating needs no container. Submitting does need one, because it ends that
 * container's step.
 */
import { count, id, inside, list, number, type Read, record, text, unread } from '#server/read'
import { harmless } from '#server/servers'
import { type Container, endsStep } from './container'
import { hasStatus, pms } from './request'

/**
 * One record carries the legend, the user's own level and the entries of all evaluators. The
 * user's entry is the one whose `LevelId` equals that of the competency.
 */
const competency = record({
  CompAssessmentContainerId: id,
  ClusterId: id,
  CompetencyId: id,
  CompetencyName: text,
  CompetencyDescription: text,
  APTemplateId: id,
  EmployeeId: id,
  FrequencyCodeId: id,
  Weightage: count,
  /** The level at which the user rates. */
  LevelId: count,
  /** The legend, lowest first. */
  RatingDetails: list(record({ RatingName: text, RatingDescription: text })),
  /** `Rating` is a position in the legend, from 1. */
  CompetencyEvaluatorList: list(
    record({ LevelId: count, EvaluatorName: text, Rating: number, Comment: text }),
  ),
})
export type PmsCompetency = Read<typeof competency>

const cluster = record({ ClusterName: text, CompetenciesList: list(competency) })
export type Cluster = Read<typeof cluster>

/**
 * Exported apart from the call, so that other replies with the same `Details` can be read alike.
 */
export const clusters = inside('Details', list(cluster))

export const pmsGetEvaluationCompetencyData = ({ GoalForWhom, APTemplateId, FrequencyCodeId }: Container) =>
  pms.get(
    'pmsGetEvaluationCompetencyData',
    { employeeId: GoalForWhom, apTemplateId: APTemplateId, frequencyCodeId: FrequencyCodeId },
    clusters,
    { quiet: true, isDone: hasStatus, fallback: 'Unable to get competency data. Please try again.' },
  )

/**
 * `rating` is the position in the legend, from 1, and goes out as text. The level sent is the
 * competency's own, so the rating counts for the user's level.
 */
export const pmsRateCompetency = (rated: PmsCompetency, rating: number, comment: string) =>
  pms.post(
    'pmsRateCompetency',
    {
      CompAssessmentContainerId: rated.CompAssessmentContainerId,
      ClusterId: rated.ClusterId,
      CompetencyId: rated.CompetencyId,
      Rating: String(rating),
      EmployeeId: rated.EmployeeId,
      APTemplateId: rated.APTemplateId,
      Comment: comment,
      LevelId: rated.LevelId,
      Weightage: rated.Weightage,
      FrequencyCodeId: rated.FrequencyCodeId,
    },
    unread,
    { ...harmless, failure: 'Error in add comment' },
  )

/**
 * `endsStep` looks in the lists that the container was opened from, to learn whether the step
 * still waits there.
 */
export const pmsSubmitAssessment = (container: Container, OverallWeightage: number) =>
  pms.post(
    'pmsSubmitAssessment',
    {
      APTemplateId: container.APTemplateId,
      FrequencyCodeId: container.FrequencyCodeId,
      EmployeeId: container.GoalForWhom,
      OverallWeightage,
    },
    unread,
    {
      isDone: hasStatus,
      fallback: 'Error in submission of competencies assessment. ',
      failure: 'Error in competency evaluation',
      ...endsStep(container),
    },
  )
