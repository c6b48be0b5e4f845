/*
 * Pins down the rules of the evaluations that need no page: rating texts and scales, the bodies
 * sent for final and draft, the mark a level starts from, and the checks for open goals, comments
 * and competencies. Small builders make just enough of a sheet, goal or part for each rule, and
 * many are cast to the full type, so code that reads further fields would find them undefined. The
 * tables state the input and then what is expected.
 */
import { expect, test } from 'vitest'
import type { MatrixGoal } from '../matrix/matrix.server'
import type { CompetencyGroup } from './competencies/competencies.server'
import type { Band, EvaluationConfig, LevelSettings } from './evaluation.server'
import { details } from './fourth/fourth.server'
import {
  actualAsSent,
  calculateCommentWords,
  commentCounter,
  levelMark,
  openGoals,
  startingMark,
} from './fourth/levels'
import { commentGap, competencyGap, isEvaluated } from './matrix/finalChecks'
import { ownPartsFirst } from './matrix/parts'
import { ratingText, scaleOf } from './ratingScale'
import { createRequestForFinalService, methodToCreateSaveReq } from './third/bodies'
import { evaluatedSheet } from './third/third.server'

const band = (ratingNumber: number, endRating: number, ratingDescription: string): Band => ({
  ratingType: 'Percentage',
  ratingNumber,
  endRating,
  ratingDescription,
})
/**
 * The last two overlap from 95 to 100 on purpose, and there are gaps between whole numbers, such
 * as 59 to 60.
 */
const bands = [band(0, 59, 'Low'), band(60, 100, 'Good'), band(95, 110, 'Top')]
const settings = (given: Partial<LevelSettings> = {}) => given as LevelSettings

// 59.5 is still Low, since that band reaches up to 60. 97 fits both Good and Top, and the later
// one wins. 150 fits none and stands alone, and a blank rating gives no text.
test.each([
  ['0', '0 - Low'],
  ['59.5', '59.5 - Low'],
  ['60', '60 - Good'],
  ['97', '97 - Top'],
  ['150', '150'],
  [' ', ''],
])('the rating %j reads %j', (rating, text) => expect(ratingText(bands, rating)).toBe(text))

// As percentages the scale ends at 110, the end of the last band. With another type the three
// bands are counted.
test('a scale ends with its last percentage, or counts its steps', () => {
  expect(scaleOf(bands)).toBe(110)
  expect(scaleOf(bands.map(one => ({ ...one, ratingType: 'Numeric' })))).toBe(3)
})

const row = { GoalForWhom: 1, APTemplateId: 2, Id: 3, LevelId: 1 }
const goal = (Id: number, entry: object = {}) => ({ Id, EvaluateGoalTargets: [{ LevelNumber: 1, ...entry }] })
const sent = (entry: object) => ({ Goals: [{ EvaluateGoalTargets: [{ LevelNumber: 1, ...entry }] }] })

// Perspectives that weigh 0 send no goals. In the first place the body then holds 3, as the first
// case shows; further on it holds null, as in the second.
test.each([
  [
    [0, 40, 60],
    [3, sent({ Mark: 1 }), sent({ Mark: 2 })],
  ],
  [
    [50, 0, 50],
    [sent({ Mark: 0 }), null, sent({ Mark: 2 })],
  ],
])('the final body of perspectives that weigh %j holds the sheet’s own goals', (weights, expected) => {
  // Only the sheet's own goals carry a Mark, so a Mark in the body proves that it was taken from
  // them and not from the perspective's goals.
  const data = evaluatedSheet({
    Goals: weights.map((_, id) => goal(id, { Mark: id })),
    Perspectives: weights.map((Weightage, id) => ({ Weightage, Goals: [goal(id)] })),
  })
  // The trip through JSON compares what would really be sent: fields without a value drop out, and
  // gaps in a list become null.
  const body = JSON.parse(JSON.stringify(createRequestForFinalService(row, data, 7, '')))
  expect(body).toEqual({
    EmployeeId: 1,
    RespondentId: 7,
    APTemplateId: 2,
    GoalContainerId: 3,
    LevelId: 1,
    EvaluatePerspectiveDomainModel: expected,
  })
})

// An average of 0 or an empty one goes as "1" with the final body, but as "0.00" with a draft.
test.each([
  [3.5, 3.5, '3.50'],
  [0, '1', '0.00'],
  ['', '1', '0.00'],
])('an average of %j goes as %j with the final body and %j with a draft', (AverageRating, final, draft) => {
  const own = { LevelId: 1, EvaluatorId: 7 }
  // Of the two entries by this evaluator at level 1 the later one counts, not the 9. The entry at
  // level 2 must be left alone, though the evaluator is the same.
  const data = evaluatedSheet({
    EvaluatorRatingList: [
      { ...own, AverageRating: 9 },
      { ...own, AverageRating },
      { ...own, LevelId: 2, AverageRating: 8 },
    ],
  })
  expect(createRequestForFinalService(row, data, 7, 'Done')).toMatchObject({
    OverallWeightage: final,
    Comment: 'Done',
  })
  expect(
    methodToCreateSaveReq(row, data, 7, { goalId: 1, actual: '', rating: '', band: '' }).OverallWeightage,
  ).toBe(draft)
})

// The first goal has its band saved by name, and Good stands at position 1. The second is the one
// being saved, with its band given as position 0 and its rating turned from "40" into the number
// 40.
test('a draft carries copies with each band’s position', () => {
  const data = evaluatedSheet({
    PercentageRatingsModel: [{ RatingDescription: 'Low' }, { RatingDescription: 'Good' }],
    Perspectives: [{}, {}, {}],
    Goals: [goal(1, { ManagerweightageAchievement: 'Good' }), goal(2)],
  })
  const body = methodToCreateSaveReq(row, data, 7, { goalId: 2, actual: '', rating: '40', band: '0' })
  expect(body.EvaluatePerspectiveDomainModel).toEqual([3])
  expect(body.Goals).toEqual([
    ...sent({ ManagerweightageAchievement: 1 }).Goals,
    ...sent({ ManagerweightageAchievement: 0, GoalTargetPercentage: 40 }).Goals,
  ])
  // The sheet must keep the name: had the position been written into it, the next draft would look
  // up a number as a name.
  expect(data.Goals[0]!.EvaluateGoalTargets[0]!.asCame.ManagerweightageAchievement).toBe('Good')
})

type Entry = [levelNumber: number, actual: unknown, rating: unknown]

/**
 * Makes one goal with an entry for each given level. Its comments are fixed at levels 1 and 2,
 * which the test of the comment count relies on.
 */
const sheetWith = (entries: Entry[]) =>
  details({
    perspectives: [
      {
        goals: [
          {
            evaluateGoalTarget: entries.map(([levelNumber, actualGoalTargetValue, goalRating]) => ({
              levelNumber,
              actualGoalTargetValue,
              goalRating,
            })),
            evaluateGoalComments: [{ levelId: 1 }, { levelId: 2 }],
          },
        ],
      },
    ],
  })

// In the second case the own actual is empty and takes the 5 from the level before, while the own
// rating of 0 is a value and stays. In the third, level 3 takes 6 and 90 from level 2, not 5 and
// 80 from level 1.
test.each<[string, number, boolean, Entry[], string[]]>([
  ['copies the level before', 2, true, [[1, 5, 80]], ['5', '80']],
  [
    'keeps its own rating',
    2,
    true,
    [
      [1, 5, 80],
      [2, '', 0],
    ],
    ['5', '0'],
  ],
  [
    'takes the nearest level',
    3,
    true,
    [
      [1, 5, 80],
      [2, 6, 90],
    ],
    ['6', '90'],
  ],
  ['copies only where told to', 2, false, [[1, 5, 80]], ['', '']],
  ['has nothing before the first', 1, true, [[2, 5, 80]], ['', '']],
])('a level %s', (_, level, isPreviousCopyRating, entries, [actual, rating]) => {
  const config = { evalConfigTab: { isPreviousCopyRating }, settings: settings() } as EvaluationConfig
  expect(startingMark(sheetWith(entries).perspectives[0]!.goals[0]!, level, config)).toEqual({
    actual,
    rating,
  })
})

// An unchanged day goes back with the time it came with, 08:15. Another day has no time to keep
// and goes as it was entered.
test('a saved date fills its field, and goes back as it came', () => {
  const [dated] = sheetWith([[1, '2026-12-01T08:15:00', 80]]).perspectives[0]!.goals
  const own = { ...dated!, goalUOM: 0 }
  expect(levelMark(own, 1)).toEqual({ actual: '2026-12-01', rating: '80' })
  expect(actualAsSent(own, '2026-12-01')).toBe('2026-12-01T08:15:00')
  expect(actualAsSent(own, '2026-12-02')).toBe('2026-12-02')
})

// Zeros pass as values, and an entry at level 1 does nothing for level 2. A missing rating passes
// only where ratings are disabled, and a missing actual only where the actual is.
test.each<[Entry, Partial<LevelSettings>, boolean]>([
  [[2, 0, 0], {}, true],
  [[1, 5, 80], {}, false],
  [[2, 5, null], {}, false],
  [[2, 5, null], { isRatingDisabled: true }, true],
  [[2, '', 80], { isRatingDisabled: true }, false],
  [[2, '', 80], { isActualDisabled: true }, true],
])('at level 2 the entry %j under %j passes: %s', (entry, given, passes) =>
  expect(!openGoals(sheetWith([entry]), 2, settings(given)).length).toBe(passes),
)

// The goal has one comment at level 1 and one at level 2, so level 1 counts 1, or 2 once later
// ones are visible.
test('comments of later levels count only where they are visible, and spaces are free', () => {
  const [commented] = sheetWith([]).perspectives[0]!.goals
  expect(commentCounter(commented!, 1, settings())).toBe(1)
  expect(commentCounter(commented!, 1, settings({ isCommentVisible: true }))).toBe(2)
  expect(calculateCommentWords(`${'a '.repeat(3000)}\n`)).toBe(-1)
})

/**
 * The part's id equals its manager's, so the order of parts can be read from the ids.
 */
const part = (employeeId: number, more: object = {}) => ({
  matrixGoalId: employeeId,
  manager: { employeeId },
  evaluationData: [],
  comments: [],
  ...more,
})
/**
 * The goal isn't evaluated by the server's word, so a true from isEvaluated can only come from the
 * manager's own part.
 */
const matrixGoal = (...managerGoals: object[]) =>
  ({ goalName: 'Yield', isGoalEvaluated: false, managerGoals }) as MatrixGoal
const manager = { userId: 7, level: 2 }
/**
 * Type 3 is the one that counts as an evaluation comment; the approval case below passes 2
 * instead.
 */
const by = (CreatedById: number, LevelId: number, Type = 3) => ({
  comments: [{ CreatedById, LevelId, Type }],
})

// Level 2 moves part 7 to the front, while at level 1 each part is the evaluator's and the order
// stays. A manager without a part passes; another actor with the same goal doesn't, as the
// server's word decides there.
test('a manager’s own part comes first, and is the only one that is checked', () => {
  const shared = matrixGoal(part(5), part(7), part(9))
  expect(ownPartsFirst(shared, manager).map(one => one.matrixGoalId)).toEqual([7, 5, 9])
  expect(ownPartsFirst(shared, { ...manager, level: 1 }).map(one => one.matrixGoalId)).toEqual([5, 7, 9])
  expect(isEvaluated(shared, manager, 'm')).toBe(false)
  expect(isEvaluated(matrixGoal(part(5)), manager, 'm')).toBe(true)
  expect(isEvaluated(matrixGoal(part(5)), manager, 's')).toBe(false)
  const evaluated = part(7, { evaluationData: [{ evaluatorId: 7, levelId: 2 }] })
  expect(isEvaluated(matrixGoal(part(5), evaluated), manager, 'm')).toBe(true)
})

// With no part of one's own there is nothing to comment. At level 1 both parts are asked for, so a
// comment on just one of them fails.
test.each([
  ['own part', 2, [part(5), part(7, by(7, 2))], true],
  ['no part', 2, [part(5)], true],
  ['at approval', 2, [part(7, by(7, 2, 2))], false],
  ['by somebody else', 2, [part(7, by(5, 2))], false],
  ['one part of two', 1, [part(5, by(7, 1)), part(9)], false],
])('comments, %s', (_, level, parts, passes) =>
  expect(!commentGap([matrixGoal(...parts)], { userId: 7, level })).toBe(passes),
)

// An undefined comment stands for no entry at all, unlike an empty one, which is an entry without
// text. The empty one passes here because its settings don't ask for comments. Without settings
// nothing can be lacking.
test.each<[string | undefined, Partial<LevelSettings> | undefined, string | undefined]>([
  [undefined, {}, 'rate'],
  [undefined, { isRatingDisabledForCompetency: true }, 'comment'],
  [undefined, undefined, undefined],
  [' ', { isComment: true }, 'comment'],
  ['', {}, undefined],
  ['Good', { isComment: true }, undefined],
])('a competency with the comment %j under %j lacks: %s', (comment, given, lack) => {
  const competencyRating = comment === undefined ? [] : [{ levelId: 2, comment }]
  const groups = [{ cluster: [{ competencyModel: [{ competencyName: 'Teamwork', competencyRating }] }] }]
  // The message starts with "Please rate" or "Please comment", so its second word tells which of
  // the two is lacking.
  expect(competencyGap(groups as CompetencyGroup[], 2, given && settings(given))?.split(/\W/)[1]).toBe(lack)
})
