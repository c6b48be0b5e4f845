import type { Cluster, PmsCompetency } from './competencies.server'
import { evaluatorName } from './people'
import { twoDecimals } from './twoDecimals'

const competenciesOf = (clusters: Cluster[]) => clusters.flatMap(({ CompetenciesList }) => CompetenciesList)

/** What was given at a level; at the user's own unless another is named. */
export const competencyEntry = (competency: PmsCompetency, level = competency.LevelId) =>
  competency.CompetencyEvaluatorList.find(({ LevelId }) => LevelId === level)

export const allRated = (clusters: Cluster[]) =>
  competenciesOf(clusters).every(one => competencyEntry(one)?.Rating)

/** A competency counts with its weightage, times the rating's part of the legend. */
export function scoreOf(competency: PmsCompetency, level?: number) {
  const { Weightage, RatingDetails } = competency
  return (
    RatingDetails.length &&
    (Weightage * (competencyEntry(competency, level)?.Rating ?? 0)) / RatingDetails.length
  )
}

export const totalScore = (clusters: Cluster[], level?: number) =>
  twoDecimals(competenciesOf(clusters).reduce((sum, one) => sum + scoreOf(one, level), 0))

/** Each level that has an entry, lowest first, with its total. Two levels may bear one name. */
export function weightageScore(clusters: Cluster[]) {
  const entries = competenciesOf(clusters).flatMap(one => one.CompetencyEvaluatorList)
  return [...new Map(entries.map(({ LevelId, EvaluatorName }) => [LevelId, EvaluatorName]))]
    .sort(([one], [other]) => one - other)
    .map(([level, name]) => ({
      level,
      name: evaluatorName(name, level),
      totalScore: totalScore(clusters, level),
    }))
}
