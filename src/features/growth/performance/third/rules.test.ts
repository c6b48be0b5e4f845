/*
 * Checks the rules around goal sheets as tables of cases: the page a row opens, when a sheet may
 * be sent or take another goal, what a manager may decide and on which goals, the weightages of a
 * matrix goal, and the progress of a task. No page is opened and nothing is requested. Small
 * builders pass sparse objects through the readers and `sheetConfig`, so that a case names just
 * the fields it is about.
 */
import { expect, test } from 'vitest'
import { container } from '../shared/container'
import { weightageBound } from '../shared/weightage'
import { goalSheet, type SheetGoal, sheetGoal } from './goals/goalSheet'
import { addingFault, allowedWeightage, decisionsFor, goalSheetFaults, waitingFor } from './goals/rules'
import type { ManagerGoal } from './matrix/matrix.server'
import { matrixFaults, matrixValues } from './matrix/matrixValues'
import { sheetAddress, sheetConfig } from './openSheet'
import { calculateCurrentProgress } from './team/taskProgress'

/**
 * The flag is 0 for `plain` and 1 for `matrix`, following the order of the array.
 */
const [plain, matrix] = [0, 1].map(isMultiManagerRequired => sheetConfig({ isMultiManagerRequired }))
/**
 * Six different numbers, so that two swapped parts of an address would show: it must end in
 * 1/2/3/4/5/6, in this order.
 */
const ids = {
  APTemplateId: 1,
  FrequencyCodeId: 2,
  GoalForWhom: 3,
  GoalContainerId: 4,
  RespondentId: 5,
  LevelId: 6,
}

// The columns are type, status, configuration and whether the manager wrote the goals. Goals
// written by the manager turn a row of type 1 to the page that type 2 has. A missing configuration
// acts like the plain one for type 1, but for type 3 it leads to a page of its own. An unknown
// type gives no address.
test.each([
  [1, 2, plain, false, 'pmsV3AddEditGoals/1/2/3/4/5/6'],
  [1, 3, undefined, false, 'pmsV3AddEditGoals/1/2/3/4/5/6'],
  [1, 2, matrix, false, 'pmsV4MatrixAddEditGoals/1/2/3/4/5/6'],
  [1, 2, plain, true, 'pmsV3AprRejGoalList'],
  [1, 2, matrix, true, 'pmsV4MatrixAprRejGoalLayout'],
  [2, 3, plain, false, 'pmsV3AprRejGoalList'],
  [2, 2, matrix, false, 'pmsV4MatrixAprRejGoalLayout'],
  [3, 2, undefined, false, 'pmsV3GoalEvaluationLayout'],
  [3, 2, plain, false, 'pmsV4GoalEvaluationLayout'],
  [3, 3, matrix, false, 'pmsV4MatrixGoalEvaluationLayout'],
  [4, 2, matrix, false, 'pmsV3CompetencyEvaluation'],
  [4, 3, undefined, false, 'pmsV3CompEvalViewMode'],
  [9, 2, plain, false, undefined],
])('the page for a row, case %#', (Type, Status, config, IsWrittenByManager, address) => {
  expect(sheetAddress({ ...container({ ...ids, Type, Status }), config, IsWrittenByManager })).toBe(address)
})

/**
 * One empty target and one empty task are enough to count as having them.
 */
const whole = { GoalName: 'Whole', GoalTargets: [{}], TaskList: [{}] }
/**
 * Builds a sheet with the one perspective "Sales"; `own` goes into that perspective and `rules`
 * onto the sheet itself.
 */
const sheetWith = (Goals: object[] | null, own = {}, rules = {}) =>
  goalSheet({ ...rules, Perspectives: [{ PerspectiveName: 'Sales', Goals, ...own }] })
const twoToThree = (isTotalGoalSheetRestrictionRequired: unknown) =>
  sheetConfig({ isTotalGoalSheetRestrictionRequired, goalSheetMinGoal: 2, goalSheetMaxGoal: 3 })

// The limits are 2 and 3 for the whole sheet. One goal is too few to send but leaves room, three
// may be sent but are full, and four fail both. With the restriction at 0 the same four pass both,
// and '1' as text works like the number 1.
test.each([
  [1, '1', false, true],
  [2, '1', true, true],
  [3, 1, true, false],
  [4, 1, false, false],
  [4, 0, true, true],
])('%i goals under the restriction %j: sent %s, one more %s', (length, restriction, maySend, mayAdd) => {
  const given = [sheetWith(Array(length).fill(whole)), twoToThree(restriction)] as const
  expect([!goalSheetFaults(...given).length, !addingFault(...given)]).toEqual([maySend, mayAdd])
})

const strict = { Isgoalrestriction: true, IsTargetMandatory: true, IsTaskMandatory: true }
const bare = { GoalName: 'Bare' }

// Null goals count as none, so a minimum of 2 is missed. Limits of -1 or 0 set no bound: one goal
// passes a maximum of 0. A null task list raises no fault even where tasks are mandatory. In the
// last row the minimum of 2 is not enforced, as the sheet has no restriction switched on.
test.each([
  [null, { MinGoal: 2 }, strict, 'Sales: the number of goals must be at least 2.'],
  [[whole, whole], { MaxGoal: 1 }, strict, 'Sales: the number of goals must be at most 1.'],
  [[whole, whole], { MinGoal: -1, MaxGoal: -1 }, strict, undefined],
  [[whole], { MinGoal: 0, MaxGoal: 0 }, strict, undefined],
  [[{ ...whole, TaskList: null }, bare], {}, strict, 'Bare: this goal needs a target.'],
  [[{ ...bare, ApprovalGoalStatus: 'Rejected' }], { MinGoal: 2 }, {}, undefined],
])('the checks before sending, case %#', (goals, limits, rules, fault) => {
  expect(goalSheetFaults(sheetWith(goals, limits, rules), undefined)).toEqual(fault ? [fault] : [])
})

// A perspective's own limits hold when the restriction is on, the minimum is not negative and a
// maximum is given; the pair 0 and 0 counts as not set.
test.each([
  [true, 10, 50, true],
  [true, -1, 50, false],
  [true, 10, null, false],
  [true, 0, 0, false],
  [false, 10, 50, false],
])("a goal's own limits, case %#", (Isgoalrestriction, MinGoalWeightage, MaxGoalWeightage, hold) => {
  const sheet = sheetWith([], { MinGoalWeightage, MaxGoalWeightage }, { Isgoalrestriction })
  expect(!!allowedWeightage(sheet, sheet.Perspectives[0]!)).toBe(hold)
})

// Approving all needs an undecided goal and none rejected; returning all needs none approved, and
// works even when each is rejected already. An empty state counts as undecided, and upper or lower
// case makes no difference.
test.each([
  [['Pending', ''], true, true],
  [['approved', 'Pending'], true, false],
  [['Rejected', 'Pending'], false, true],
  [['Rejected', 'Rejected'], false, true],
  [['Approved', 'Approved'], false, false],
])('with %j: approve all %s, return all %s', (states, canApproveAll, canReturnAll) => {
  const goals = states.map(ApprovalGoalStatus => sheetGoal({ ApprovalGoalStatus }))
  expect(decisionsFor(goals)).toEqual({ canApproveAll, canReturnAll })
})

test.each([
  ['those with a part of theirs', ['7 Pending', '8 Pending', '7,8 Pending'], [0, 2]],
  ["the others', once these are decided", ['7 Approved', '8 Pending'], [1]],
  ['all, where they have a part in none', ['8 Pending', '8,9 Pending'], [0, 1]],
  ['one that names no manager, too', ['7 Pending', ' Pending', '8 Pending'], [0, 1]],
])('a user decides on %s', (_, given, expected) => {
  const goals = given.map((one): SheetGoal => {
    // '7,8 Pending' gives the managers 7 and 8. ' Pending' splits into '' and 'Pending', and
    // `filter(Boolean)` then drops the one empty id, which leaves a goal without managers.
    const [managers = '', ApprovalGoalStatus] = one.split(' ')
    const managerGoals = managers
      .split(',')
      .filter(Boolean)
      .map(employeeId => ({ manager: { employeeId } }) as ManagerGoal)
    return { ...sheetGoal({ ApprovalGoalStatus }), managerGoals }
  })
  expect(waitingFor(7, goals)).toEqual(expected.map(index => goals[index]))
})

// Of the 100 allowed, 64.9 is taken: 35.1 just fits and 35.2 is too much. The parts must add up to
// the goal's weightage, so 10 + 25 misses 30. In the last row 29.5 + 0.5 does make 30, but the
// part at index 1 is at fault by itself.
test.each([
  ['35.1', ['10.1', '25'], []],
  ['35.2', ['10.2', '25'], ['weightage']],
  ['30', ['10', '25'], ['parts']],
  ['30', ['29.5', '0.5'], ['1 weightage']],
])('beside 64.9 a matrix goal of %s with the parts %j', (weightage, shares, faulty) => {
  const sheet = sheetWith([{ GoalWeightage: 64.9 }], { MaxWeightage: 100 })
  // Manager, unit and target are filled in, so that the weightages alone can be at fault.
  const parts = shares.map(weightage => ({ manager: '1', weightage, unit: '1', target: '5' }))
  const values = { ...matrixValues(), name: 'Shared', weightage, parts }
  const faults = matrixFaults(values, weightageBound(sheet, sheet.Perspectives[0]!))
  // A name may be present with a falsy value, which means no fault; those are left out.
  expect(Object.keys(faults).filter(name => faults[name])).toEqual(faulty)
})

// Completed is the value as a percentage of the target: 30 of 60 is 50. That is on track above an
// expected 40, but not at an expected 50, so the comparison is strict. Text that holds no number
// counts as 0, which still beats -1, and a missing target gives 0 and not a division by nothing.
test.each([
  ['30', 60, 40, 50, true],
  ['30', 60, 50, 50, false],
  ['1', 3, 40, 100 / 3, false],
  ['', 60, 0, 0, false],
  ['x', 60, -1, 0, true],
  ['5', undefined, 0, 0, false],
])('%j of %s where %i is expected', (value, target, expectedProgress, completed, isOnTrack) => {
  expect(calculateCurrentProgress({ target, expectedProgress }, value)).toEqual({ completed, isOnTrack })
})
