/*
 * Serves the outlook part of an appraisal: training needs, promotion questions and ratings of
 * potential. The choices are fixed lists in code; what evaluators enter is stored per sheet in
 * outlookOf. Needs and promotion answers hang on the first sheet of a template, potential ratings
 * on the sheet that sheetInTurn gives, so reading has to arrive at the same sheet as writing.
 * Evaluators read and change only their own entries, matched by author or by keyOf.
 */
import { todayOf } from '#suite/calendar'
import type { Person } from '#suite/company'
import { type Answers, type Asking, good, kept, refuse } from '#suite/suite'
import { clusters, competencies } from '../competencyCatalogue'
import { mustBeEvaluator, queriedSheet, sheetInTurn } from './marks'
import { findSheet, levelOf, nextId, type Sheet, sheetOf } from './store'

/**
 * Ids follow the position from 1, so a new name belongs at the end; put earlier, it would shift
 * the ids after it.
 */
const named = (...names: string[]) => names.map((name, index) => ({ id: index + 1, name }))

const categories = named('Technical', 'Behavioural', 'Competency')
const modes = named('Classroom', 'Online', 'On the job')

const trainingTypes = [
  { id: 1, name: 'Process control', trainingId: 1, programmes: ['Control charts', 'Root cause analysis'] },
  { id: 2, name: 'Food safety', trainingId: '1', programmes: ['Hazard analysis'] },
  { id: 3, name: 'Leading people', trainingId: 2, programmes: ['Giving feedback', 'Coaching'] },
]

/**
 * Builds ids from the type's: type 1 has 10 and 11, type 3 has 30 and 31. An eleventh programme
 * would run into the ids of the next type.
 */
const programmesOf = (type: unknown) =>
  trainingTypes
    .filter(({ id }) => id === Number(type))
    .flatMap(({ id, programmes }) => programmes.map((name, index) => ({ id: id * 10 + index, name })))

/**
 * The two flags say whether a yes or a no needs a remark; null counts as not needed.
 */
const promotionQuestions = [
  {
    promotionMasterId: 1,
    question: 'Is the employee ready for a promotion?',
    isMandOnYes: true,
    isMandOnNo: false,
  },
  {
    promotionMasterId: 2,
    question: 'Should the employee stay in this role?',
    isMandOnYes: null,
    isMandOnNo: true,
  },
]

const potentials = [
  { potentialId: 1, potentialName: 'Learning agility', description: 'Takes up new work quickly.' },
  { potentialId: 2, potentialName: 'Leadership', description: null },
]

const potentialRatings = ['Low', 'Medium', 'High'].map((ratingName, index) => ({
  ratingId: index + 1,
  ratingName,
}))

interface Need {
  author: Person
  sent: ReturnType<typeof readNeed>
}

/** Answers and ratings go by evaluator and question. */
const outlookOf = kept((_: Sheet) => ({
  needs: [] as Need[],
  answers: new Map<string, { promotionFlag: boolean; remark: string | null }>(),
  ratings: new Map<string, number>(),
}))

/**
 * The person's code and the id make a key such as 'E1001 2'. Answers and ratings lie in separate
 * maps, so equal ids don't clash.
 */
const keyOf = ({ person }: Asking, id: number) => `${person.code} ${id}`

const isManager = ({ person }: Asking, sheet: Sheet) => levelOf(sheet, person) === 2

/** The lists of needs and answers are asked for without a frequency: they hang on the template's first sheet. */
function firstOfTemplate(asking: Asking) {
  // Called for its checks alone: the sheet it returns is left aside, as the first of the template
  // is wanted.
  sheetInTurn(asking)
  return sheetOf(asking, asking.body.goalForWhom, asking.body.apTemplateId)
}

const nameIn = (entries: { id: number; name: string }[], id: unknown) =>
  entries.find(one => one.id === Number(id))?.name ?? refuse('This need is not complete.')

function readNeed({ body, company }: Asking) {
  if (body.date < todayOf(company)) refuse('The date has passed.')
  return {
    id: nextId(company),
    categoryName: nameIn(categories, body.categoryId),
    subjectName: body.isCompetency
      ? nameIn(named(...clusters), body.competencyId)
      : nameIn(trainingTypes, body.trainingTypeId),
    detailName: body.isCompetency
      ? nameIn(competencies, body.subCompetencyId)
      : nameIn(programmesOf(body.trainingTypeId), body.programmeId),
    modeName: nameIn(modes, body.modeId),
    date: `${body.date}T00:00:00`,
    remark: body.remark || null,
  }
}

export const microService: Answers['microService'] = {
  getTraingCategoryData: () => ({
    trainingCategory: categories,
    trainingType: trainingTypes.map(({ programmes: _, ...type }) => type),
  }),

  getDevelopmentMode: () => modes,

  getDevelopmentTrainingType: ({ query }) =>
    programmesOf(query.TrainingTypeID).map(({ id, name }) => ({ id, trainingType: name })),

  getDevelopmentNeed(asking) {
    const { needs } = outlookOf(sheetOf(asking, asking.query.EmployeeId, asking.query.AptemplateId))
    const own = needs.filter(({ author }) => author === asking.person)
    return own.length ? own.map(({ sent }) => sent) : refuse('No record found.')
  },

  addGetDevelopmentNeedsV3(asking) {
    // Read and checked before the sheet is looked up, and pushed last, so a refusal stores no
    // need.
    const sent = readNeed(asking)
    outlookOf(firstOfTemplate(asking)).needs.push({ author: asking.person, sent })
    return good(null, { message: `Development need added: ${sent.detailName}` })
  },

  deleteDevelopmentNeedsById(asking) {
    // Ids are compared as text, so a number and its text form both match. Someone else's need is
    // treated as not found.
    const isIt = ({ author, sent }: Need) =>
      author === asking.person && String(sent.id) === String(asking.body.id)
    const sheet = findSheet(asking, one => outlookOf(one).needs.some(isIt), 'development need')
    mustBeEvaluator(asking, sheet)
    outlookOf(sheet).needs = outlookOf(sheet).needs.filter(one => !isIt(one))
    return good(null, { message: 'Development need deleted.' })
  },

  getProgressPathList(asking) {
    const sheet = sheetOf(asking, asking.query.GoalForWhom, asking.query.AptemplateId)
    // The nulls stand for a question without an answer; a stored answer is spread after them and
    // wins.
    const answered = promotionQuestions.map(one => ({
      ...one,
      promotionFlag: null,
      remark: null,
      ...outlookOf(sheet).answers.get(keyOf(asking, one.promotionMasterId)),
    }))
    return { promotionComments: isManager(asking, sheet) ? answered : null }
  },

  saveProgressPath(asking) {
    const { promotionMasterId: id, promotionFlag, remark } = asking.body
    const question =
      promotionQuestions.find(one => one.promotionMasterId === id) ?? refuse('There is no such question.')
    // A yes to question 1 or a no to question 2 needs a remark; the opposite answers don't.
    if ((promotionFlag ? question.isMandOnYes : question.isMandOnNo) && !remark)
      refuse('This answer needs a remark.')
    outlookOf(firstOfTemplate(asking)).answers.set(keyOf(asking, id), {
      promotionFlag,
      remark: remark || null,
    })
    return good(null, { message: 'Answer saved.' })
  },

  getEmpPotentialLevelId: asking =>
    isManager(asking, queriedSheet(asking)) && asking.query.actorId === '2'
      ? [{ levelId: 2 }]
      : refuse('No record found.'),

  getPotentialData(asking) {
    const sheet = queriedSheet(asking)
    // Others get an empty list here, where getEmpPotentialLevelId refuses them.
    if (!isManager(asking, sheet)) return []
    const { ratings } = outlookOf(sheet)
    return potentials.map(one => ({
      ...one,
      ratings: potentialRatings,
      ratingId: ratings.get(keyOf(asking, one.potentialId)) ?? null,
    }))
  },

  savePotentialRating(asking) {
    const { potentialId, ratingId } = asking.body
    const sheet = sheetInTurn(asking)
    // Rating ids run from 1 to 3, so 0 and 4 find no entry and are refused.
    if (!isManager(asking, sheet) || !potentialRatings[ratingId - 1]) refuse('There is no such rating.')
    outlookOf(sheet).ratings.set(keyOf(asking, potentialId), ratingId)
  },
}
