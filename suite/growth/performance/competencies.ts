import type { Cluster } from '#features/growth/performance/shared/competencies.server'
import { nameOf, type Person } from '#suite/company'
import type { Sent } from '#suite/sent'
import { type Answers, type Asking, kept, refuse } from '#suite/suite'
import { currentSheet } from './goals'
import { idOf } from './people'
import { hasReached, mustBeChangeable, type StoredSheet, sheetOf, stageOfLevel } from './store'
import { maySeeManagerScore } from './views'

const clusters = ['Working with others', 'Getting results']

const competencies = [
  {
    id: 1,
    cluster: 0,
    name: 'Teamwork',
    weightage: 30,
    about: 'Shares what they know and helps the shift succeed.',
  },
  { id: 2, cluster: 0, name: 'Communication', weightage: 20, about: null },
  {
    id: 3,
    cluster: 1,
    name: 'Ownership',
    weightage: 50,
    about: 'Sees a job through, and learns from what went wrong.',
  },
]

const legend = [
  ['Beginner', 'Needs guidance most of the time.'],
  ['Developing', 'Shows it in familiar situations.'],
  ['Capable', 'Shows it reliably.'],
  ['Advanced', 'Shows it under pressure too.'],
  ['Role model', 'Others learn it from them.'],
].map(([RatingName, RatingDescription]) => ({ RatingName, RatingDescription }))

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

const levelOf = ({ owner }: StoredSheet, person: Person) => (person === owner ? 1 : 2)

function evaluators(sheet: StoredSheet, reader: Person, id: number) {
  return [sheet.owner, sheet.manager]
    .map((person, index) => ({
      LevelId: index + 1,
      EvaluatorName: nameOf(person),
      Rating: null,
      Comment: null,
    }))
    .filter(({ LevelId }) => hasReached(sheet, stageOfLevel[LevelId]))
    .filter(({ LevelId }) => LevelId === 1 || maySeeManagerScore(sheet, reader))
    .map(entry => ({ ...entry, ...ratingsOf(sheet).get(`${entry.LevelId} ${id}`) }))
}

const details = (sheet: StoredSheet, reader: Person, hasRatings: boolean): Sent<Cluster>[] =>
  clusters.map((ClusterName, index) => ({
    ClusterName,
    CompetenciesList: competencies
      .filter(({ cluster }) => cluster === index)
      .map(({ id, name, weightage, about }) => ({
        CompAssessmentContainerId: sheet.id,
        ClusterId: index + 1,
        CompetencyId: id,
        CompetencyName: name,
        CompetencyDescription: about,
        APTemplateId: sheet.template.id,
        EmployeeId: idOf(sheet.owner),
        FrequencyCodeId: sheet.frequency,
        Weightage: weightage,
        LevelId: levelOf(sheet, reader),
        RatingDetails: legend,
        CompetencyEvaluatorList: hasRatings ? evaluators(sheet, reader, id) : null,
      })),
  }))

/** The sheet that a write names, and the level at which the asker may still rate it. */
function underAssessment(asking: Asking) {
  const { body, person } = asking
  const sheet = sheetOf(asking, body.EmployeeId, body.APTemplateId, body.FrequencyCodeId)
  const level = levelOf(sheet, person)
  mustBeChangeable(asking, sheet, 'Evaluation')
  const isRater = [sheet.owner, sheet.manager].includes(person)
  if (!isRater || !hasReached(sheet, stageOfLevel[level]) || sheet.assessedLevels.includes(level))
    refuse('This assessment is not waiting for you.')
  return { sheet, level }
}

export const pms: Answers['pms'] = {
  pmsGetEvaluationCompetencyData(asking) {
    const { employeeId, apTemplateId, frequencyCodeId } = asking.query
    const sheet = sheetOf(asking, employeeId, apTemplateId, frequencyCodeId)
    return { Status: true, Details: details(sheet, asking.person, true) }
  },

  pmsGetMyCompetencies(asking) {
    const sheet = currentSheet(asking)
    return { Status: true, Details: sheet ? details(sheet, asking.person, false) : null }
  },

  pmsRateCompetency(asking) {
    const { sheet, level } = underAssessment(asking)
    const { CompetencyId, Rating, Comment, LevelId } = asking.body
    if (LevelId !== level || !legend[Rating - 1]) refuse('There is no such rating.')
    ratingsOf(sheet).set(`${level} ${CompetencyId}`, { Rating: Number(Rating), Comment })
    return { Status: true }
  },

  pmsSubmitAssessment(asking) {
    const { sheet, level } = underAssessment(asking)
    if (competencies.some(({ id }) => !ratingsOf(sheet).has(`${level} ${id}`)))
      refuse('Not every competency is rated.')
    sheet.assessedLevels.push(level)
    return { Status: true }
  },
}
