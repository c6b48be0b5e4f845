/*
 * Holds the competencies, their clusters and the rating scale, and combines them into the nested
 * form that is sent for a sheet. sentClusters walks the clusters in order, picks the competencies
 * of each and asks its caller's function for the evaluators, so it needs to know nothing of how
 * ratings are stored or who may see them.
 */
import type { Person } from '#suite/company'
import { idOf } from './people'

/**
 * A competency refers to its cluster by position here, counted from 0, and that position plus 1 is
 * sent as ClusterId. Reordering the names would move competencies to other clusters.
 */
export const clusters = ['Working with others', 'Getting results']

/**
 * The weights add up to 100: 30, 20 and 50. The ids are part of the keys under which ratings are
 * stored, so changing one would detach its ratings.
 */
export const competencies = [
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

/**
 * A row's position plus 1 is its rating, so 'Capable' is 3. pmsRateCompetency accepts a rating if
 * its row exists, so adding a row extends the scale.
 */
export const legend = [
  ['Beginner', 'Needs guidance most of the time.'],
  ['Developing', 'Shows it in familiar situations.'],
  ['Capable', 'Shows it reliably.'],
  ['Advanced', 'Shows it under pressure too.'],
  [
    'Role model',
    'Others learn it from them: they show it in every situation, speak up where it is missing, and teach it to new colleagues.',
  ],
].map(([RatingName, RatingDescription]) => ({ RatingName, RatingDescription }))

/** A sheet's competencies for a reader of this level; `evaluators` gives what they may see of one's ratings. */
export const sentClusters = <Evaluator>(
  sheet: { id: number; owner: Person; frequency: number },
  APTemplateId: number,
  LevelId: number,
  evaluators: (id: number) => Evaluator[] | null,
) =>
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
        APTemplateId,
        EmployeeId: idOf(sheet.owner),
        FrequencyCodeId: sheet.frequency,
        Weightage: weightage,
        LevelId,
        RatingDetails: legend,
        CompetencyEvaluatorList: evaluators(id),
      })),
  }))
