/*
 * Lets evaluators rate the competencies of a sheet and shows each of them the ratings that they
 * may see. Ratings come in by two ways, the methods of `assessment` and saveCompetencyRating,
 * which choose and check the sheet differently but both end in `rate`. They are stored by sheet
 * and person, while submitting locks a whole level through `assessedLevels`. Ratings are read for
 * sending through entriesOf, so the rule on who sees what is in one place.
 */
import { nameOf, type Person } from '#suite/company'
import { type Answers, type Asking, refuse } from '#suite/suite'
import { clusters, competencies, legend, sentClusters } from '../competencyCatalogue'
import { competencyRatingsOf, evaluatorsSeen, mustBeEvaluator, queriedSheet, sheetInTurn } from './marks'
import { hasReached, levelOf, mustBeOpen, type Sheet, sheetById, sheetOf, sheetsOf } from './store'

/** Two managers of one level don't see each other's ratings. */
const entriesOf = ({ person }: Asking, sheet: Sheet, id: number) =>
  evaluatorsSeen(sheet, person)
    .filter(one => one === person || levelOf(sheet, one) !== levelOf(sheet, person))
    .flatMap(one => {
      // Whoever hasn't rated this competency yields an empty list, which flatMap drops.
      const given = competencyRatingsOf(sheet, one).get(id)
      return given ? { levelId: levelOf(sheet, one), evaluatorName: nameOf(one), ...given } : []
    })

function rate({ person }: Asking, sheet: Sheet, id: number, rating: number, comment: string) {
  // Ratings count from 1, so 1 takes legend[0]; 0, a fraction or a number past the end finds no
  // entry and is refused.
  if (!competencies.some(one => one.id === id) || !legend[rating - 1]) refuse('There is no such rating.')
  // Goes by level: once one manager has submitted, others of that level can't rate either.
  if (sheet.assessedLevels.includes(levelOf(sheet, person))) refuse('These competencies have been submitted.')
  competencyRatingsOf(sheet, person).set(id, { rating, comment: comment || null })
}

function underAssessment(asking: Asking) {
  const { body, person } = asking
  const sheet = sheetOf(asking, body.EmployeeId, body.APTemplateId, body.FrequencyCodeId)
  const level = levelOf(sheet, person)
  mustBeOpen(sheet)
  // Level 1 waits for the self stage, other levels for the manager stage, and a level that has
  // submitted is out.
  if (!hasReached(sheet, level === 1 ? 'self' : 'manager') || sheet.assessedLevels.includes(level))
    refuse('This assessment is not waiting for you.')
  return sheet
}

/** The competencies as a step of their own. They go by the first generation's keys. */
export const assessment = {
  // Gives undefined if there is no such sheet, else a function from competency id to rating, with
  // null for unrated. An asker of level 2 gets their own rating, since entriesOf hides others of
  // the same level.
  managersRatings(asking: Asking, owner: Person, year: unknown) {
    const sheet = sheetsOf(asking.company).find(
      one => one.owner === owner && one.cycle.id === Number(year) && one.frequency === 1,
    )
    return (
      sheet &&
      ((id: number) => entriesOf(asking, sheet, id).find(({ levelId }) => levelId === 2)?.rating ?? null)
    )
  },

  read(asking: Asking) {
    const { employeeId, apTemplateId, frequencyCodeId } = asking.query
    const sheet = sheetOf(asking, employeeId, apTemplateId, frequencyCodeId)
    const evaluators = (id: number) =>
      entriesOf(asking, sheet, id).map(one => ({
        LevelId: one.levelId,
        EvaluatorName: one.evaluatorName,
        Rating: one.rating,
        Comment: one.comment,
      }))
    return {
      Status: true,
      Details: sentClusters(sheet, sheet.cycle.templateId, levelOf(sheet, asking.person), evaluators),
    }
  },

  rate(asking: Asking) {
    const { CompetencyId, Rating, Comment } = asking.body
    rate(asking, underAssessment(asking), CompetencyId, Number(Rating), Comment)
    return { Status: true }
  },

  submit(asking: Asking) {
    const sheet = underAssessment(asking)
    // Counting is enough, as `rate` lets in known ids alone and the map holds each once.
    if (competencyRatingsOf(sheet, asking.person).size < competencies.length)
      refuse('Not every competency is rated.')
    sheet.assessedLevels.push(levelOf(sheet, asking.person))
    return { Status: true }
  },
}

export const microService: Answers['microService'] = {
  getCompetencyDetails(asking) {
    const sheet = queriedSheet(asking)
    // `cluster` counts from 0 in the catalogue, but the cluster ids sent below count from 1.
    const modelsOf = (index: number) =>
      competencies
        .filter(({ cluster }) => cluster === index)
        .map(({ id, name, about, weightage }) => ({
          id,
          competencyName: name,
          competencyDescription: about,
          weightage,
          ratingCount: legend.length,
          ratingDetails: legend.map(one => ({
            ratingName: one.RatingName,
            ratingDescription: one.RatingDescription,
          })),
          competencyRating: entriesOf(asking, sheet, id),
        }))
    return [
      {
        id: sheet.id,
        cluster: clusters.map((clusterName, index) => ({
          id: index + 1,
          clusterName,
          competencyModel: modelsOf(index),
        })),
      },
    ]
  },

  saveCompetencyRating(asking) {
    const { competencyId, rating, comment } = asking.body
    rate(asking, sheetInTurn(asking), competencyId, rating, comment)
  },

  addCompetencyOverAllScore: asking =>
    mustBeEvaluator(asking, sheetById(asking, asking.body.goalContainerId), asking.body.levelId),
}
