/*
 * Lets an employee and their manager rate the employee's competencies, and shows each reader the
 * ratings they may see. Ratings sit in one map per sheet under a key of level and competency id,
 * such as "2 3". A level is rated competency by competency, then submitted, which adds it to the
 * sheet's assessedLevels and closes it to further rating. For companies of the third generation,
 * these steps are handed to the assessment module instead.
 */
import { nameOf, type Person } from '#suite/company'
import { type Answers, type Asking, kept, refuse } from '#suite/suite'
import { competencies, legend, sentClusters } from './competencyCatalogue'
import { currentSheet } from './goals'
import { generationOf } from './policies'
import { hasReached, mustBeChangeable, type StoredSheet, sheetOf, sheetsOf, stageOfLevel } from './store'
import { assessment } from './third/competencyRatings'
import { maySeeManagerScore } from './views'

/** By level and competency. */
const ratingsOf = kept(
  (sheet: StoredSheet) =>
    new Map<string, { Rating: number; Comment: string }>(
      sheet.assessedLevels.flatMap(level =>
        competencies.map(
          ({ id }) => [`${level} ${id}`, { Rating: 3 + (id % 2), Comment: 'Steady all year.' }] as const,
        ),
      ),
    ),
)

/**
 * Everyone but the owner counts as level 2, even someone who is not the manager. underAssessment
 * therefore checks separately that the asker is one of the two.
 */
const levelOf = ({ owner }: StoredSheet, person: Person) => (person === owner ? 1 : 2)

/**
 * Gives at most two entries, the employee's and then the manager's. A level drops out until the
 * sheet has reached its stage, and the manager's also where the reader may not see it. The nulls
 * remain when no rating is stored, since spreading undefined adds nothing.
 */
function evaluators(sheet: StoredSheet, reader: Person, id: number) {
  return [sheet.owner, sheet.manager]
    .map((person, index) => ({
      LevelId: index + 1,
      EvaluatorName: nameOf(person),
      Rating: null,
      Comment: null,
    }))
    .filter(({ LevelId }) => hasReached(sheet, stageOfLevel[LevelId]!))
    .filter(({ LevelId }) => LevelId === 1 || maySeeManagerScore(sheet, reader))
    .map(entry => ({ ...entry, ...ratingsOf(sheet).get(`${entry.LevelId} ${id}`) }))
}

/**
 * What the manager gave each competency for the whole of a year, as far as the reader may know it; nothing where the
 * employee had no goal sheet.
 */
export function managersRatings(asking: Asking, owner: Person, year: unknown) {
  if (generationOf(asking.company) === 'third') return assessment.managersRatings(asking, owner, year)
  const sheet = sheetsOf(asking.company).find(
    one => one.owner === owner && one.template.policy.id === Number(year) && one.frequency === 1,
  )
  // Gives a function from competency id to rating, so the caller can ask for each in turn. It
  // answers null where the manager's entry is hidden or unrated, while a missing sheet makes the
  // whole result undefined.
  return (
    sheet &&
    ((id: number) =>
      evaluators(sheet, asking.person, id).find(({ LevelId }) => LevelId === 2)?.Rating ?? null)
  )
}

const details = (sheet: StoredSheet, reader: Person, hasRatings: boolean) =>
  sentClusters(sheet, sheet.template.id, levelOf(sheet, reader), id =>
    hasRatings ? evaluators(sheet, reader, id) : null,
  )

/** The sheet that a write names, and the level at which the asker may still rate it. */
function underAssessment(asking: Asking) {
  const { body, person } = asking
  const sheet = sheetOf(asking, body.EmployeeId, body.APTemplateId, body.FrequencyCodeId)
  const level = levelOf(sheet, person)
  mustBeChangeable(asking, sheet, 'Evaluation')
  const isRater = [sheet.owner, sheet.manager].includes(person)
  // The last condition makes a submitted level final: once it is in assessedLevels, both rating
  // and submitting are refused.
  if (!isRater || !hasReached(sheet, stageOfLevel[level]!) || sheet.assessedLevels.includes(level))
    refuse('This assessment is not waiting for you.')
  return { sheet, level }
}

export const pms: Answers['pms'] = {
  pmsGetEvaluationCompetencyData(asking) {
    if (generationOf(asking.company) === 'third') return assessment.read(asking)
    const { employeeId, apTemplateId, frequencyCodeId } = asking.query
    const sheet = sheetOf(asking, employeeId, apTemplateId, frequencyCodeId)
    return { Status: true, Details: details(sheet, asking.person, true) }
  },

  pmsGetMyCompetencies(asking) {
    const sheet = currentSheet(asking)
    return { Status: true, Details: sheet ? details(sheet, asking.person, false) : null }
  },

  pmsRateCompetency(asking) {
    if (generationOf(asking.company) === 'third') return assessment.rate(asking)
    const { sheet, level } = underAssessment(asking)
    const { CompetencyId, Rating, Comment, LevelId } = asking.body
    // The legend's length sets the scale: 1 to 5 find a row, while 0, 6 and 2.5 find none. LevelId
    // must equal the asker's own level as a number, so nobody can write under the other's.
    if (LevelId !== level || !legend[Rating - 1]) refuse('There is no such rating.')
    ratingsOf(sheet).set(`${level} ${CompetencyId}`, { Rating: Number(Rating), Comment })
    return { Status: true }
  },

  pmsSubmitAssessment(asking) {
    if (generationOf(asking.company) === 'third') return assessment.submit(asking)
    const { sheet, level } = underAssessment(asking)
    // Each competency of the catalogue needs an entry at this level, so one added there must be
    // rated too before a submission passes.
    if (competencies.some(({ id }) => !ratingsOf(sheet).has(`${level} ${id}`)))
      refuse('Not every competency is rated.')
    sheet.assessedLevels.push(level)
    return { Status: true }
  },
}
