/*
 * Holds the questionnaires that the owner and the line manager answer beside the goal sheet, for
 * the mid-year and the evaluation period. Answers live in a map per sheet, under a key of period
 * and level. A request first finds its sheet through questionedSheet, then respondentOf checks
 * that the named person answers at that level. Saving replaces the entry until it is finalized;
 * after that it can only be read.
 */
import { addMonths } from '#base/days'
import { nameOf, type Person } from '#suite/company'
import { type Answers, type Asking, good, kept, refuse } from '#suite/suite'
import { idOf } from '../people'
import { cycleOf } from './cycles'
import { actorCodeOf, levelOf, mustBeOpen, type Sheet, sheetOf } from './store'

/**
 * These ids are the periods that clients send back as the frequency id, and they form the first
 * half of each key in filledOf.
 */
const [midYear, evaluation] = [71, 72]

/** By level. */
const questions = [
  [
    { questionId: 1, question: 'What are you proudest of?', isMandatory: true, options: null },
    {
      questionId: 2,
      question: 'How was your workload?',
      isMandatory: true,
      options: ['Light', 'Right', 'Heavy'],
    },
    { questionId: 3, question: 'What help do you need?', isMandatory: null, options: null },
  ],
  [
    { questionId: 4, question: 'Where has the employee grown?', isMandatory: true, options: null },
    {
      questionId: 5,
      question: 'Did you talk it through together?',
      isMandatory: false,
      options: ['Yes', 'Not yet'],
    },
  ],
]

interface Filled {
  /**
   * Keyed by questionId. The ids run on across both levels, so the same number never means two
   * questions.
   */
  answers: Record<number, string>
  isFinalized: boolean
}

/**
 * Holds answers for both levels at once; each reader picks those of its own questions. Question 3
 * is left out, which is fine as it isn't mandatory. All prefilled entries share this object, so
 * replace an entry and don't change its answers in place.
 */
const sampleAnswers = { 1: 'The year without a stoppage.', 2: 'Right', 4: 'In planning ahead.', 5: 'Yes' }

/** By period and level. Who had submitted their evaluation from the start has answered. */
const filledOf = kept(
  (sheet: Sheet) =>
    new Map<string, Filled>(
      sheet.evaluatedBy.map(one => [
        `${evaluation} ${levelOf(sheet, one)}`,
        { answers: sampleAnswers, isFinalized: true },
      ]),
    ),
)

/**
 * The key is text, so a period of 72 and one of '72' both lead to '72 1' for the owner. The
 * fallback is a new object that isn't stored: writing to it would be lost, so changes go through
 * filledOf.
 */
const filled = (sheet: Sheet, period: unknown, level: number): Filled =>
  filledOf(sheet).get(`${period} ${level}`) ?? { answers: {}, isFinalized: false }

/** A questionnaire is one for all of a template's frequencies, and hangs on the first sheet. */
function questionedSheet(asking: Asking, employee: unknown, template: unknown, period: unknown) {
  // No frequency is passed to sheetOf, so it takes the first sheet of the owner and template.
  // Everybody must look there, or answers would split over several sheets.
  const sheet = sheetOf(asking, employee, template)
  const isAsked = sheet.cycle.hasQuestionnaire && [midYear, evaluation].includes(Number(period))
  return isAsked ? sheet : refuse('There is no such questionnaire.')
}

export function hasFinalized(asking: Asking, { owner, cycle }: Sheet) {
  // The given sheet may be one of a later frequency, so the one that holds the answers is looked
  // up anew. Everybody but the owner has level 2 and thus gets the state of the line manager's
  // answers.
  const sheet = sheetOf(asking, idOf(owner), cycle.templateId)
  return filled(sheet, evaluation, levelOf(sheet, asking.person)).isFinalized
}

function respondentOf({ owner, managers }: Sheet, level: unknown, id: unknown): Person {
  // Level 1 picks the owner and level 2 the first manager. Level 3, or something that isn't a
  // number, picks nothing and is refused, so a matrix manager at managers[1] has no answers of
  // their own.
  const respondent = [owner, managers[0]][Number(level) - 1]
  return respondent && idOf(respondent) === Number(id)
    ? respondent
    : refuse('This respondent does not answer at this level.')
}

export function questionnaireActors(asking: Asking) {
  const { employeeId, apTemplateId, frequencyId } = asking.query
  const sheet = questionedSheet(asking, employeeId, apTemplateId, frequencyId)
  // The order gives the levels: index 0 is the owner at level 1, index 1 the line manager at level
  // 2.
  return [sheet.owner, sheet.managers[0]!].map((person, index) => ({
    levelId: index + 1,
    actorCode: actorCodeOf(sheet, person),
    employeeId: idOf(person),
    employeeName: nameOf(person),
    status: filled(sheet, frequencyId, index + 1).isFinalized ? 'Submitted' : 'Pending',
  }))
}

export const microService: Answers['microService'] = {
  // The mid-year period begins with the cycle and ends nine months on: a first day of 2024-04-01
  // gives 2025-01-01. The evaluation period carries no dates, only its code.
  getQuestionerConfiguration({ company, query }) {
    const { hasQuestionnaire, first } = cycleOf(company, query.ApTemplateId)
    if (!hasQuestionnaire) refuse('This template has no questionnaire.')
    return {
      config: { tabName: 'Growth talk', canViewHigherLevelFeedBack: true },
      frequency: [
        {
          id: midYear,
          startDate: `${first}T00:00:00`,
          endDate: `${addMonths(first, 9)}T00:00:00`,
          evaluationFrequencyCode: null,
        },
        { id: evaluation, startDate: null, endDate: null, evaluationFrequencyCode: 'Annual' },
      ],
    }
  },

  /** Another person's answers show once they are final. */
  getQuestionerFeedBack(asking) {
    const { EmployeeId, ApTemplateId, FrequencyId, LevelId, RespondentId } = asking.query
    const sheet = questionedSheet(asking, EmployeeId, ApTemplateId, FrequencyId)
    const isOwn = respondentOf(sheet, LevelId, RespondentId) === asking.person
    // An answer that the asker may not see goes out as null, just like one not given, while
    // isFinalized tells the two apart.
    const { answers, isFinalized } = filled(sheet, FrequencyId, Number(LevelId))
    return {
      status: { submitFeedbackEnabled: !sheet.cycle.isClosed, isFinalized },
      feedback: questions[Number(LevelId) - 1]!.map(one => ({
        ...one,
        answer: ((isOwn || isFinalized) && answers[one.questionId]) || null,
      })),
    }
  },

  submitSaveQuestioner(asking) {
    const { employeeId, apTemplateId, frequencyId, levelId, respondentId, isFinalized, feedback } =
      asking.body
    const sheet = questionedSheet(asking, employeeId, apTemplateId, frequencyId)
    mustBeOpen(sheet)
    if (respondentOf(sheet, levelId, respondentId) !== asking.person)
      refuse('These questions are not yours to answer.')
    // Finalizing can't be undone here, so this check has to come before the entry is replaced.
    if (filled(sheet, frequencyId, levelId).isFinalized) refuse('These answers have been finalized.')
    const answers = Object.fromEntries(
      feedback.map((one: { questionId: number; answer: string }) => [one.questionId, one.answer]),
    )
    // A draft may lack mandatory answers; only finalizing asks for them. At level 1 questions 1
    // and 2 suffice, since a null isMandatory on question 3 doesn't count. The level is known to
    // be 1 or 2, as respondentOf has refused others.
    if (isFinalized && questions[levelId - 1]!.some(one => one.isMandatory && !answers[one.questionId]))
      refuse('A mandatory question has no answer.')
    // The whole entry is replaced, so a question missing from the feedback loses its earlier
    // answer.
    filledOf(sheet).set(`${frequencyId} ${levelId}`, { answers, isFinalized })
    return good(null, { message: isFinalized ? 'Answers finalized.' : 'Answers saved.' })
  },
}
