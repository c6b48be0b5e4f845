/*
 * Loads a sheet for its evaluation and sends back what is entered there, all through `pms`. The
 * readers are built from the inside out, entry, goal, then sheet, and the exported types are
 * derived from them, so a changed reader changes the types with it. Loading takes its ids from the
 * container, while the three saving calls pass on a body that the caller has built. Each request
 * brings its own fallback text.
 */
import {
  asIs,
  count,
  first,
  type Id,
  id,
  keeping,
  list,
  map,
  named,
  number,
  type Read,
  record,
  text,
  unread,
} from '#server/read'
import { harmless } from '#server/servers'
import { scoreFields } from '../../../evaluation/board/board.server'
import { comment } from '../../../shared/comments'
import { type Container, endsStep } from '../../../shared/container'
import { evaluatorFields } from '../../../shared/evaluatorsFeedback'
import { levelEntryFields, ratingFields } from '../../../shared/ratings'
import { pms } from '../../../shared/request'
import { goalWith } from '../../../shared/sheet'
import { noGoalData } from '../../sheet.server'
import { notDeleted } from '../goalDocument'

const document = record({ DocumentId: id, FileName: text })

/** `band` is the position of the chosen band, or its description. */
const rawEntry = keeping(
  record({ ...levelEntryFields(number), band: named('ManagerweightageAchievement', text) }),
)

/** A figure of 0 was entered where a rating stands beside it; without one it may say that there is none. */
const entry = map(rawEntry, one => {
  // With a rating of 4, an actual of 0 stays 0. With neither rating nor band that 0 becomes
  // undefined, while an actual of 44 stays 44 either way.
  if (one.GoalTargetNumber || one.band) return one
  return {
    ...one,
    ActualGoalTargetNumber: one.ActualGoalTargetNumber || undefined,
    ActualGoalTargetPercentage: one.ActualGoalTargetPercentage || undefined,
    GoalTargetPercentage: one.GoalTargetPercentage || undefined,
  }
})
export type ThirdEntry = Read<typeof entry>

const goal = goalWith({
  GoalMOP: text,
  GoalDocument: first(document),
  GoalDocumentList: list(document),
  /** By level, from 1. */
  EvaluateGoalTargets: list(entry),
})
export type ThirdEvaluatedGoal = Read<typeof goal>

export const evaluatedSheet = record({
  ...ratingFields,
  ...scoreFields,
  Goals: list(goal),
  Perspectives: list(record({ Weightage: count, Goals: list(goal) })),
  CalenderDetails: asIs,
  EvaluatorRatingList: list(record({ ...evaluatorFields, AverageRating: asIs })),
  GoalComment: list(comment),
})
export type EvaluatedSheet = Read<typeof evaluatedSheet>

export const getEvaluatedSheet = (sheet: Container) =>
  pms.get(
    'pmsV3GetEvaluateGoalList',
    {
      EmployeeId: sheet.GoalForWhom,
      APTemplateId: sheet.APTemplateId,
      GoalContainerId: sheet.Id,
      LevelId: sheet.LevelId,
    },
    evaluatedSheet,
    { quiet: true, fallback: noGoalData },
  )

type Body = Record<string, unknown>

/**
 * `addDocument` uses it as well, so a failed attachment can be told with this text too.
 */
const notSaved = { fallback: 'The evaluation could not be saved. Please try again.' }

export const callServiceSaveGoalDetails = (request: Body) =>
  pms.post('pmsV3SaveAsDraft', request, unread, { ...notSaved, ...harmless })

export const callServiceAddEvalGoalWeightage = (request: Body) =>
  pms.post('pmsV3AddEvalGoalOverallWeightage', request, unread, { ...notSaved, ...harmless })

/**
 * `sheet` is not added to the request: it only feeds `endsStep`, which stands here in the place of
 * `harmless`. The body goes out as the caller built it.
 */
export const submitFinalEvaluation = (sheet: Container, request: Body) =>
  pms.post('pmsV3SubmitFinalEvaluation', request, unread, { ...notSaved, ...endsStep(sheet) })

/**
 * Gives just the id out of the reply, as `callServiceDeleteDocument` needs no more to remove the
 * document again.
 */
export const addDocument = (GoalId: Id, FileName: string) =>
  pms.post(
    'pmsV3AddDoc',
    { GoalId, FileName },
    map(document, ({ DocumentId }) => DocumentId),
    notSaved,
  )

/**
 * The id travels in the query, and the body stays undefined.
 */
export const callServiceDeleteDocument = (DocumentId: Id) =>
  pms.post('pmsV3DeleteDoc', undefined, unread, { query: { DocumentId }, fallback: notDeleted })
