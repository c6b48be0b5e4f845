/*
 * Checks the score arithmetic on a small made-up evaluation, without the app. The same data is
 * scored under several grades and levels, so differences come from the weights and from whose
 * entries count.
 */
import { expect, test } from 'vitest'
import type { PanelEvaluation } from './evaluation.server'
import { achievementOf, capped, levelScores, scoreRating, scoresOf } from './scores'

const entry = (Score: number, StretchScore = 0) => ({ Score, StretchScore })

const evaluationOf = (grade: string) =>
  ({
    grade,
    Perspectives: [
      {
        Goals: [
          { lstEvaluationDetails: [entry(60, 10), entry(90.5, 60)] },
          { lstEvaluationDetails: [entry(25)] },
        ],
      },
      { Goals: [{ lstEvaluationDetails: [] }] },
    ],
    lstAgile: [
      {
        lstAgileRatings: [
          { LevelId: 1, Rating: 5 },
          { LevelId: 2, Rating: 4 },
        ],
      },
      { lstAgileRatings: [{ LevelId: 2, Rating: 3 }] },
    ],
    lstOtherFeedback: [{ BadgeID: 3 }, { BadgeID: 2 }, { BadgeID: 7 }],
  }) as PanelEvaluation

// Grade c at level 2 weighs goals 70, agile 20, peers 10: (90.5 * 70 + 70 * 20 + 62.5 * 10) / 100
// = 83.6. With the stretch score of 60 it would be 125.6, so it ends at 120. Without a grade, the
// goals alone are the total.
test.each([
  ['c', 1, { goal: 85, stretch: 10, agile: 100, peers: 0, total: 79.5, stretchTotal: 86.5 }],
  ['c', 2, { goal: 90.5, stretch: 60, agile: 70, peers: 62.5, total: 83.6, stretchTotal: 120 }],
  ['F-1', 3, { peers: 62.5, total: 85.65 }],
  ['g3', 2, { peers: 0, total: 88.45 }],
  ['', 1, { total: 85, stretchTotal: 95 }],
])('grade "%s" at level %i scores %j', (grade, level, scores) => {
  expect(scoresOf(evaluationOf(grade), level)).toMatchObject(scores)
})

test('a rating begins above its bound, and a total ends at 120', () => {
  expect([100.01, 100, 90, 80, 60.01, 60].map(scoreRating)).toEqual(['A++', 'A+', 'A', 'B+', 'B+', 'B'])
  expect([120.5, 85.456, 85].map(capped)).toEqual([120, 85.46, 85])
})

// The roundest percentage that earns the score wins: 9.63 of 12.5 is exactly 77.04, but 77 earns
// it too. For 7.58 of 10, 76 would earn 7.6, so one decimal is kept.
test.each([
  [45, 50, 90],
  [9.63, 12.5, 77],
  [23.1, 30, 77],
  [7.58, 10, 75.8],
  [0, 30, 0],
])('a score of %d out of %d was earned with %d %%', (score, weightage, achievement) => {
  expect(achievementOf(score, weightage)).toBe(achievement)
})

test('a reviewer without a final score, and any other level, upload nothing', () => {
  expect([3, 0].map(level => levelScores(evaluationOf('c'), level))).toEqual([undefined, undefined])
})
