/*
 * Checks the rules for goals, weightages, policies, revising and competency scores with small
 * made-up replies, without a server or a view. Most replies pass through the same readers that the
 * features use, so a test covers the reading as well as the rule. Small builders fill in what a
 * case doesn't care about, and each case overrides only what it is about. Tables list the edge
 * cases with the exact result or message, so a reworded fault has to be changed here too.
 */
import { expect, test } from 'vitest'
import { clusters } from './competencies.server'
import { allRated, totalScore, weightageScore } from './competencyScore'
import { container, reviseGoalAllowed } from './container'
import { goalFaults, goalRecord, goalValues } from './goalValues'
import { arrangePolicies, policy } from './policies'
import { goal, perspective, perspectivesIn, withStretchGoals } from './sheet'
import { freeWeightage, sendingFaults, stretchWeight, weightageBound } from './weightage'

/**
 * `own` and `ofGoals` are spread after the defaults, so a case can override the name or the
 * status.
 */
const weighing = (weights: number[], own: object = {}, ofGoals: object = {}) =>
  perspective({
    PerspectiveName: 'Own',
    ...own,
    Goals: weights.map(GoalWeightage => ({
      GoalName: 'G',
      GoalWeightage,
      ApprovalGoalStatus: 'created',
      ...ofGoals,
    })),
  })

/**
 * Adds a rejected stretch goal of 100 to each sheet. If stretch goals were counted, the totals and
 * faults expected below would change.
 */
const sheetOf = (IsBasicPerspective: boolean, ...perspectives: ReturnType<typeof weighing>[]) => ({
  Perspectives: withStretchGoals(
    perspectives.map(one => ({ ...one, IsBasicPerspective })),
    [goal({ GoalWeightage: 100, ApprovalGoalStatus: 'Rejected' })],
  ),
})

// A fixed share looks at its own goals alone: 50 - (20 + 15) = 15. Any other perspective takes the
// smaller of two rests: with 10 here and 70 elsewhere, the sheet leaves 20 and the maximum 40 - 10
// = 30, so 20 is free.
test.each([
  ['a fixed share', true, weighing([20, 15], { Weightage: 50 }), 0, 15],
  ['no float dust', true, weighing([64.9], { Weightage: 100 }), 0, 35.1],
  ["the perspective's maximum", false, weighing([10], { MaxWeightage: 30 }), 50, 20],
  ["the sheet's rest", false, weighing([10], { MaxWeightage: 40 }), 70, 20],
  ['too much given', false, weighing([30], { MaxWeightage: 40 }), 75, -5],
])('free weightage: %s', (_, isBasic, own, elsewhere, free) => {
  const sheet = sheetOf(isBasic, own, weighing([elsewhere]))
  const [perspective] = sheet.Perspectives
  expect(freeWeightage(sheet, perspective!)).toBe(free)
  // A goal that is being edited may keep its own weight on top of what is free: 15 + 20 = 35 in
  // the first case.
  expect(weightageBound(sheet, perspective!, own.Goals[0])).toBeCloseTo(free + own.Goals[0]!.GoalWeightage)
})

test('stretch goals share 100, and their perspective is added once', () => {
  // The new goal counts among the sharers and the part is rounded down: two goals present give 100
  // / 3, so 33.
  expect([0, 1, 2, 3].map(n => stretchWeight(weighing(Array(n).fill(1))))).toEqual([100, 50, 33, 25])
  expect(withStretchGoals(sheetOf(true).Perspectives, [])).toHaveLength(1)
})

const range = { MinWeightage: 10, MaxWeightage: 30 }
/**
 * Fills the sheet up to 100, so that only the perspective under test can be at fault.
 */
const rest = (weight: number) =>
  weighing([weight], { PerspectiveName: 'Rest', Weightage: weight, MaxWeightage: 100 })
/**
 * One goal carries the full 100, which leaves only the goal's own rules to fail.
 */
const whole = (ofGoals: object, rules?: object) =>
  sheetOf(true, weighing([100], { Weightage: 100, ...rules }, ofGoals))

// A perspective without goals is passed over, even with a fixed share of 5. With 39.5 and 60.5 the
// total is right, yet the share of 40 is missed. Both ends of a range are allowed.
test.each([
  [sheetOf(true, weighing([40], { Weightage: 40 }), rest(60), weighing([], { Weightage: 5 })), undefined],
  [sheetOf(true, weighing([33.3, 33.3, 33.4], { Weightage: 100 })), undefined],
  [sheetOf(true, rest(90)), 'The total weightage must be 100%. It is now 90%.'],
  [
    sheetOf(true, weighing([39.5], { Weightage: 40 }), rest(60.5)),
    'Own: the goals must add up to 40%, not 39.5%.',
  ],
  [sheetOf(false, weighing([10], range), rest(90)), undefined],
  [sheetOf(false, weighing([30], range), rest(70)), undefined],
  [sheetOf(false, weighing([31], range), rest(69)), 'Own: the goals must add up to 10% – 30%, not 31%.'],
  [whole({}, { IsGoalTargetsRequired: true, IsTaskMandatory: true }), 'G: this goal needs a target.'],
  [whole({ ApprovalGoalStatus: 'Rejected' }), 'G: this goal was returned. Please update it first.'],
  [whole({ ApprovalGoalStatus: null }), 'G: this goal is not ready. Please update it first.'],
  [whole({ ApprovalGoalStatus: 'Approved' }), undefined],
])('before sending, case %#', (sheet, fault) => {
  expect(sendingFaults(sheet)).toEqual(fault ? [fault] : [])
})

/**
 * The unit has id 0 but isn't called "Date", so its target is a number. The weightage in `filled`
 * lies exactly on the bound and must pass.
 */
const rules = { units: [{ id: 0, name: 'Days' }], bound: 35.1, isTargetMandatory: false }
const filled = { ...goalValues(), name: 'Goal', weightage: '35.1', unit: '1' }

// A target of 0 counts as given, but a lone point doesn't. A stretch target and its weightage need
// each other, and a fixed weightage makes the field needless.
test.each([
  [{}, {}, []],
  [{ name: ' ', weightage: '0', unit: '' }, {}, ['name', 'weightage', 'unit']],
  [{ weightage: '35.11' }, {}, ['weightage']],
  [{ weightage: '' }, { fixedWeightage: 50 }, []],
  [{}, { isTargetMandatory: true }, ['target']],
  [{ target: '0' }, { isTargetMandatory: true }, []],
  [{ target: '.', stretchTarget: '5' }, {}, ['target', 'stretchWeightage']],
  [{ stretchWeightage: '5' }, {}, ['stretchTarget']],
])('a goal with %j under %j lacks %j', (values, own, names) => {
  // The names come in the order of the faults' keys, so the expected lists must keep that order.
  const faults = Object.entries(goalFaults({ ...filled, ...values }, { ...rules, ...own }))
  expect(faults.flatMap(([name, fault]) => (fault ? [name] : []))).toEqual(names)
})

test('a unit 0 that is no date keeps a number, there and back', () => {
  // The record holds no unit name. On the way back, a unit 0 with a number and no date is taken
  // for a number.
  const sent = goalRecord({ ...filled, unit: '0', target: '12' }, rules)
  expect(sent.GoalTargets).toEqual([{ GoalTargetNumber: 12 }])
  expect(goalValues(goal(sent)).target).toBe('12')
})

test('what is left as it stands on record goes back as it came, and is not judged anew', () => {
  const targets = [
    { Id: 1, GoalTargetNumber: '5', GoalTargetText: null },
    { Id: 2, GoalTargetNumber: 7 },
  ]
  // Typed in anew, this would be refused: 50 is over the bound of 35.1, and the stretch target has
  // no weightage. The strings and nulls must also come back unconverted.
  const sent = {
    GoalWeightage: 50,
    GoalUOM: '1',
    GoalTargets: targets,
    StretchTarget: 9,
    GoalDescription: null,
  }
  const edit = { ...rules, stored: goal(sent) }
  const renamed = { ...goalValues(edit.stored), name: 'New name' }
  expect(Object.values(goalFaults(renamed, edit)).filter(Boolean)).toEqual([])
  expect(goalRecord(renamed, edit)).toMatchObject({ ...sent, GoalName: 'New name' })
  // Another unit clears the old field of the first target and fills the new one under the same
  // `Id`; the second target stays untouched.
  expect(goalRecord({ ...renamed, unit: '3', target: 'Six' }, edit).GoalTargets).toEqual([
    { Id: 1, GoalTargetNumber: null, GoalTargetText: 'Six' },
    targets[1],
  ])
  // Once changed, a value is judged again, even though the stored one was let through.
  expect(goalFaults({ ...renamed, weightage: '51', stretchTarget: '8' }, edit)).toMatchObject({
    weightage: expect.any(String),
    stretchWeightage: expect.any(String),
  })
})

test('a sheet or its perspectives say by which rules their goals go', () => {
  const own = { IsBasicPerspective: true, IsGoalTargetsRequired: true, IsTaskMandatory: true }
  const read = perspectivesIn(perspective)
  expect(read({ Perspectives: [own] })).toMatchObject([own])
  // The sheet calls the rule `IsTargetMandatory`; each perspective gets it as
  // `IsGoalTargetsRequired`.
  const ofAll = { IsBasicPerspective: true, IsTargetMandatory: true, IsTaskMandatory: true }
  expect(read({ ...ofAll, Perspectives: [{}] })).toMatchObject([own])
})

/**
 * Leaving out the date gives no date list at all, while null gives an entry without a date. The
 * two are arranged differently.
 */
const dated = (AssessmentYearId: string, CreateDate?: string | null, Selected = false) =>
  policy({
    AssessmentYearId,
    Selected,
    lstPolicyDateConfig: CreateDate === undefined ? null : [{ CreateDate }],
  })

// Of two marked policies the later in the list is chosen, not the newer one. Without dates on the
// first, the order stays as sent and the first is chosen.
test.each([
  [
    'the newest, where none is marked',
    [dated('a', '2024'), dated('b', '2026'), dated('c', '2025')],
    'bca',
    'b',
  ],
  ['undated ones in reverse', [dated('a', null), dated('b', null), dated('c')], 'cba', 'c'],
  ['the later of two marked', [dated('a', '2026', true), dated('b', '2024', true)], 'ab', 'b'],
  ['as sent, where the first has no dates', [dated('a'), dated('b', '2026')], 'ab', 'a'],
])('policies: %s', (_, sent, order, id) => {
  const { policies, chosen } = arrangePolicies(sent)
  expect([policies.map(one => one.AssessmentYearId).join(''), chosen?.AssessmentYearId]).toEqual([order, id])
})

test('a sheet can be revised until its own evaluation is complete', () => {
  const own = container({ Id: 1, Type: 1, CycleDescription: 'A' })
  // The two evaluations differ only in their cycle: that of cycle B doesn't hold back a sheet of
  // cycle A.
  expect(reviseGoalAllowed(own, [own, { ...own, Type: 3, CycleDescription: 'B' }])).toBe(true)
  expect(reviseGoalAllowed(own, [own, { ...own, Type: 3 }])).toBe(false)
})

test('competency scores are kept by level, also where two levels bear one name', () => {
  // The scale has three ratings, and one evaluator name stands at each level, so only `LevelId`
  // tells the levels apart.
  const rated = (Weightage: number, ...ratings: (number | null)[]) => ({
    Weightage,
    LevelId: 2,
    RatingDetails: [{}, {}, {}],
    CompetencyEvaluatorList: ratings.map((Rating, at) => ({
      LevelId: at + 1,
      EvaluatorName: 'A. Rao',
      Rating,
    })),
  })
  const all = clusters({ Details: [{ CompetenciesList: [rated(40, 3, 1), rated(60, 2, null)] }] })
  // Level 1 gets 40 × 3/3 + 60 × 2/3 = 80. Level 2 gets 40 × 1/3 = 13.33, as its missing rating
  // adds nothing.
  expect(weightageScore(all).map(({ totalScore }) => totalScore)).toEqual([80, 13.33])
  expect([totalScore(all), allRated(all)]).toEqual([13.33, false])

  // Without an evaluator's name, the level's number serves as the name.
  const unnamed = { ...rated(40), CompetencyEvaluatorList: [{ LevelId: 2, Rating: 1 }] }
  expect(weightageScore(clusters({ Details: [{ CompetenciesList: [unnamed] }] }))).toMatchObject([
    { name: 'Level 2' },
  ])
})
