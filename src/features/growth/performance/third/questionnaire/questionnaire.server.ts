/*
 * Fetches and sends questionnaires, and derives the types that the pages use from the records that
 * read the replies. One QuestionnaireAnswering identifies a set of answers in all three calls
 * about feedback, so what was read and what is saved belong together. Questions get a `name` while
 * they are read, and the form keeps their answers under it.
 */
import { refused } from '#server/errors'
import {
  type Id,
  id,
  list,
  map,
  messageOf,
  optional,
  type Read,
  record,
  reply,
  text,
  whole,
  yes,
} from '#server/read'
import { day } from '#server/readDates'
import { microService, own } from '#server/servers'

/**
 * Used both as the fallback of the request and as the error for a reply without feedback.
 */
export const noAnswer = 'Oops something went wrong, please try again'

export const period = record({
  id,
  startDate: day('YYYY-MM-DD'),
  endDate: day('YYYY-MM-DD'),
  evaluationFrequencyCode: text,
})
export type QuestionnairePeriod = Read<typeof period>

const configuration = record({
  config: record({ tabName: text, canViewHigherLevelFeedBack: yes }),
  frequency: list(period),
})
export type QuestionnaireConfiguration = Read<typeof configuration>

/** It has no `data` for a template without a questionnaire. */
export const getQuestionerConfiguration = (ApTemplateId: Id, signal?: AbortSignal) =>
  microService.get('getQuestionerConfiguration', { ApTemplateId }, reply(optional(configuration)), {
    anyCode: true,
    signal,
  })

/** Whose answers, about whom and for when. */
export interface QuestionnaireAnswering {
  ApTemplateId: Id
  FrequencyId: Id
  /** The person appraised. */
  EmployeeId: Id
  /**
   * answeringOf sets 2 for a manager's answers and 1 for those of the person appraised.
   */
  LevelId: number
  /**
   * Who gives the answers: the manager at level 2, otherwise the same person as EmployeeId.
   */
  RespondentId: Id
}

const question = record({
  questionId: id,
  question: text,
  isMandatory: yes,
  /** Without any, the answer is a free text. */
  options: list(text),
  answer: text,
})

/** `name` tells them apart also where they come without ids. */
const questions = map(list(question), all =>
  all.map((one, index) => ({ ...one, name: String(one.questionId || `question ${index}`) })),
)
/**
 * Includes the added name. The third question, if its id is 0 or blank, is called `question 2`, as
 * the position counts from 0.
 */
export type QuestionnaireQuestion = Read<typeof questions>[number]

const feedback = record({
  status: record({ submitFeedbackEnabled: yes, isFinalized: yes }),
  feedback: questions,
})
export type QuestionnaireFeedback = Read<typeof feedback>

/**
 * A reply without feedback passes the reading as optional and is refused here, so callers get
 * feedback or an error and needn't test for undefined.
 */
export async function getQuestionerFeedBack(answering: QuestionnaireAnswering) {
  const asked = { quiet: true, fallback: noAnswer }
  const found = await microService.get('getQuestionerFeedBack', answering, optional(feedback), asked)
  if (!found) throw refused(noAnswer)
  return found
}

/**
 * Makes the same request as getQuestionerFeedBack but keeps only the final mark, and the caller
 * can cancel it.
 */
export const isQuestionnaireFinalized = (answering: QuestionnaireAnswering, signal: AbortSignal) =>
  microService.get(
    'getQuestionerFeedBack',
    answering,
    map(feedback, ({ status }) => status.isFinalized),
    { anyCode: true, signal },
  )

/**
 * The fields are renamed one by one because the body spells them with a small first letter, unlike
 * the queries above. The flag alone tells finalizing from saving; the answers are sent alike in
 * both cases.
 */
export const submitSaveQuestioner = (
  { ApTemplateId, FrequencyId, EmployeeId, LevelId, RespondentId }: QuestionnaireAnswering,
  answers: Pick<QuestionnaireQuestion, 'questionId' | 'answer'>[],
  isFinalized: boolean,
) =>
  microService.post(
    'submitSaveQuestioner',
    {
      apTemplateId: ApTemplateId,
      frequencyId: FrequencyId,
      employeeId: EmployeeId,
      levelId: LevelId,
      respondentId: RespondentId,
      isFinalized,
      feedback: answers,
    },
    whole(messageOf),
    own,
  )
