import { expect, test } from 'vitest'
import { container } from '../../shared/container'
import { unitNamed } from '../../shared/units'
import { boardSheet } from './board.server'
import { boardGaps, getRequest } from './entries'

const units = [
  { id: 0, name: 'DATE' },
  { id: 5, name: 'Share' },
]
const numeric = { NumericRatingsModel: [{ RatingNumber: 1 }] }
const bands = { PercentageRatingsModel: [{ StartRating: 1, EndRating: 60, RatingDescription: 'Low' }] }
const whole = { ActualGoalTargetPercentage: 5, GoalTargetNumber: 3, GoalComment: [{ Comments: 'Fine' }] }

const sheetWith = (GoalUOM: number, entry: object, more: object) =>
  boardSheet({
    Goals: [{ GoalName: 'Sales', GoalUOM, EvaluateGoalTargets: [{ LevelNumber: 2, ...entry }] }],
    ...more,
  })

test.each([
  [5, whole, numeric, undefined],
  [5, whole, { ...numeric, ...bands }, undefined],
  [9, { ...whole, ActualGoalTargetPercentage: null }, numeric, undefined],
  [0, whole, numeric, 'actual is mandatory'],
  [5, { ActualGoalTargetPercentage: 0 }, numeric, 'actual is mandatory'],
  [5, { ...whole, LevelNumber: 1 }, numeric, 'actual is mandatory'],
  [5, whole, bands, 'rating is mandatory'],
  [5, { ...whole, GoalComment: [] }, numeric, 'at least one comment is mandatory'],
  // A sheet that has all comments together.
  [5, { ...whole, GoalComment: undefined }, { ...numeric, GoalComment: [{ Comment: 'Fine' }] }, undefined],
  [5, { ...whole, GoalComment: null }, { ...numeric, GoalComment: [{ Comment: 'Fine' }] }, undefined],
  [5, { ...whole, GoalComment: undefined }, numeric, 'at least one comment is mandatory'],
])('unit %i with %j on %j lacks: %s', (unit, entry, ratings, gap) => {
  const gaps = gap ? [`For Goal name:Sales ${gap}`] : []
  expect(boardGaps(sheetWith(unit, entry, ratings), units, 2)).toEqual(gaps)
})

test('the sheet goes back whole, with the band and an emptied actual', () => {
  const sheet = sheetWith(
    5,
    { ...whole, Own: 1 },
    {
      ...bands,
      Other: 'kept',
      EvaluatorRatingList: [{ LevelId: 2, EvaluatorId: 77 }],
      DetailScoreViewModel: { DetailScoreList: [{ GoalScore_Wtg: 40 }] },
    },
  )
  const entered = { goal: sheet.Goals[0]!, unit: unitNamed('Share'), actual: '', band: '0', rating: '55' }
  expect(
    getRequest(sheet, container({ APTemplateId: 4, LevelId: 2, FrequencyCodeId: 3 }), entered),
  ).toMatchObject({
    Other: 'kept',
    APTemplateId: '4',
    RespondentId: 77,
    DetailScoreViewModel: { DetailScoreList: [{ addedScore: '40 + 0 = ' }] },
    Goals: [
      {
        EvaluateGoalTargets: [
          {
            Own: 1,
            ActualGoalTargetPercentage: null,
            GoalTargetPercentage: '55',
            ManagerweightageAchievement: 'Low',
            MaxValue: 60,
            GoalFrequencyCode: 3,
          },
        ],
      },
    ],
  })
})
