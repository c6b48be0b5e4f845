/*
 * Reads and writes what the development part of an evaluation works with: the needs and the lists
 * to choose them from, the questions of the progress path, and the ratings of the potential. The
 * reads share `atAnyCode`, so an unusual code is taken as an empty answer. Needs and progress
 * answers are written through `postAndTell`, a rating of the potential by a plain post. Needs are
 * recorded under a respondent, so the user is authenticated before they are read or added.
 */
import { loading } from '#frame/loader'
import {
  count,
  first,
  type Id,
  id,
  inside,
  isSameId,
  list,
  map,
  named,
  optional,
  type Read,
  record,
  text,
  unread,
  yes,
} from '#server/read'
import { day } from '#server/readDates'
import { addsTo, harmless, microService } from '#server/servers'
import type { Container } from '../../../shared/container'
import { authenticateUserForPMS } from '../../../shared/request'
import { postAndTell, sheetBody, sheetQuery } from '../evaluation.server'

/** Any code but 1 says that there is nothing. */
const atAnyCode = { quiet: true, anyCode: true }

export const noDataForUser = 'Sorry, no data found for the selected user.'

/**
 * Lists are read straight into the `value` and `label` that a select takes. Where the text has
 * another name in the answer, `entry` is spread first and its `label` replaced, as for the
 * training programmes.
 */
const entry = { value: named('id', id), label: named('name', text) }
const entries = list(record(entry))

/**
 * A training type has two ids: `value` is its own, and `trainingId` is the category that it
 * belongs to, by which the needs tab picks the types of the chosen category.
 */
export const getCategoryData = ({ APTemplateId }: Container) =>
  microService.get(
    'getTraingCategoryData',
    { AptemplateId: APTemplateId },
    record({
      trainingCategory: entries,
      trainingType: list(record({ ...entry, trainingId: id })),
    }),
    atAnyCode,
  )

export const getModesData = () => microService.get('getDevelopmentMode', { CultureId: 1 }, entries, atAnyCode)

export const getTrainingProgrammData = (TrainingTypeID: string) =>
  microService.get(
    'getDevelopmentTrainingType',
    { CultureId: 1, TrainingTypeID },
    list(record({ ...entry, label: named('trainingType', text) })),
    atAnyCode,
  )

const need = record({
  id,
  categoryName: text,
  /** The training type, or the competency. */
  subjectName: text,
  /** The programme, or the sub-competency. */
  detailName: text,
  modeName: text,
  date: day('YYYY-MM-DD'),
  remark: text,
})
export type DevelopmentNeed = Read<typeof need>

/**
 * Two people are involved: `GoalForWhom` is the employee whose needs they are, and the
 * authenticated user goes along as `RespondentId`. The key `AptemplateId` is spelled unlike the
 * sheet's `APTemplateId`, so a shorthand property would send another name.
 */
export async function getAllDevelopmentNeeds({ APTemplateId, GoalForWhom, LevelId }: Container) {
  const { EmployeeId: RespondentId } = await authenticateUserForPMS()
  const query = { AptemplateId: APTemplateId, EmployeeId: GoalForWhom, RespondentId, LevelId }
  return microService.get('getDevelopmentNeed', query, list(need), atAnyCode)
}

/**
 * What was entered is spread last and wins over the sheet's own values. `addsTo` gets the date and
 * the remark because a need that is read back has these under the same names, while its category,
 * subject and mode come back as names and not as the ids that were sent.
 */
export async function addDevelopmentNeeds(sheet: Container, entered: Record<string, unknown>) {
  const { EmployeeId: respondentId } = await authenticateUserForPMS().finally(loading())
  const { date, remark } = entered
  return postAndTell(
    'addGetDevelopmentNeedsV3',
    { ...sheetBody(sheet), respondentId, ...entered },
    addsTo(() => getAllDevelopmentNeeds(sheet), { date, remark }),
  )
}

/**
 * The id goes out as a string, in whatever form the list gave it.
 */
export const deleteDevelopmentNeeds = (needId: Id) =>
  postAndTell('deleteDevelopmentNeedsById', { id: String(needId) }, harmless)

/**
 * `promotionFlag` is optional so that a question without an answer can be told from one that was
 * answered with no. The two `isMandOn` flags go with the two answers, so a remark may be called
 * for on either, on both or on neither.
 */
const progressPath = record({
  promotionMasterId: id,
  question: text,
  /** The answer calls for a remark. */
  isMandOnYes: yes,
  isMandOnNo: yes,
  promotionFlag: optional(yes),
  remark: text,
})
export type ProgressPath = Read<typeof progressPath>

const progressPaths = inside('promotionComments', list(progressPath))

export const getProgressPathData = ({ APTemplateId, GoalForWhom, LevelId }: Container) => {
  const query = { AptemplateId: APTemplateId, GoalForWhom, LevelId }
  return microService.get('getProgressPathList', query, progressPaths, atAnyCode)
}

export const saveProgressPath = (
  sheet: Container,
  answer: Pick<ProgressPath, 'promotionMasterId' | 'promotionFlag' | 'remark'>,
) => postAndTell('saveProgressPath', { ...sheetBody(sheet), ...answer }, harmless)

/** The level at which this actor rates the potential; nothing where they don't. */
export const getEmpPotentialLevelId = (
  { APTemplateId, GoalForWhom, FrequencyCodeId }: Container,
  actorId: Id,
) => {
  const query = { AptemplateId: APTemplateId, GoalForWhom, FrequencyCodeId, actorId }
  // Only the first record counts. The optional chaining turns an answer without records into
  // undefined instead of an error.
  const levelId = map(first(record({ levelId: count })), level => level?.levelId)
  return microService.get('getEmpPotentialLevelId', query, levelId, atAnyCode)
}

/**
 * The outer `ratingId` is the choice made among `ratings`, and it is absent until there is one.
 * `potentialRating` looks it up in that list, so its result is the id as the list has it, or
 * undefined if no rating matches.
 */
const potential = record({
  potentialId: id,
  potentialName: text,
  description: text,
  ratings: list(record({ ratingId: id, ratingName: text })),
  ratingId: optional(id),
})
export type Potential = Read<typeof potential>

/** The rating given, if any. */
export const potentialRating = ({ ratings, ratingId }: Potential) =>
  ratings.find(rating => isSameId(rating.ratingId, ratingId))?.ratingId

/**
 * `LevelId` stands after the sheet's query and so takes precedence: the potential is read at the
 * level that is passed in, which may differ from the sheet's own.
 */
export const getPotentialData = (sheet: Container, LevelId: number) =>
  microService.get('getPotentialData', { ...sheetQuery(sheet), LevelId }, list(potential), atAnyCode)

export const savePotentialRating = (sheet: Container, levelId: number, potentialId: Id, ratingId: Id) =>
  microService.post('savePotentialRating', { ...sheetBody(sheet), levelId, potentialId, ratingId }, unread, {
    ...harmless,
  })
