/*
 * Checks the gates' answers against a server time fixed at noon on 10 March 2026. The gates read
 * `sessionVars` when they are called, so each case stores its dates or its rating there before it
 * asks.
 */
import { beforeEach, expect, test } from 'vitest'
import { setServerTime } from '#base/clock'
import { sessionVars } from '#base/vars'
import { container } from './container'
import { pmsController } from './gates'
import type { PolicyDates } from './policies'

const open = { result: true, message: null }
const shut = (message: string) => ({ result: false, message })

/**
 * A date-time without a zone is read as local time, here and in the gates, so the cases around
 * noon hold in whichever zone the tests run.
 */
const local = (time: string) => new Date(time).toISOString()

beforeEach(() => {
  setServerTime(local('2026-03-10T12:00:00'))
  sessionVars.newPmsDashboard = undefined
})

// Both bounds belong to the open time: noon itself passes, a millisecond after the end doesn't.
// The end is asked first, so a start in April with an end in March reads as closed.
test.each<[PolicyDates, object]>([
  [{}, open],
  [{ GoalSettinEndDate: '2026-03-10T11:59:59.999' }, shut('Goals setting date closed.')],
  [{ GoalSettinStartDate: '2026-03-10T12:00:00', GoalSettinEndDate: '2026-03-10T12:00:00' }, open],
  [{ GoalSettinStartDate: '2026-03-10T12:00:01' }, shut('Goals setting not started yet.')],
  [
    { GoalSettinStartDate: '2026-04-01', GoalSettinEndDate: '2026-03-01' },
    shut('Goals setting date closed.'),
  ],
  [{ GoalSettinEndDate: '01/03/2020' }, open],
  [{ GoalSettinEndDate: 'not-a-date' }, open],
])('goals may be set with %j: %j', (dates, answer) => {
  // The second policy ended in 2020; the open cases would fail if it were read too.
  sessionVars.newPmsDashboard = { datesForPolicy: [dates, { GoalSettinEndDate: '2020-01-01' }] }
  expect(pmsController.checkGoalSettingAllowedOrNot()).toEqual(answer)
})

test('without a policy everything is open; tasks may be written before the evaluation', () => {
  expect(pmsController.checkFeedbackProcessAllowedOrNot()).toEqual(open)
  sessionVars.newPmsDashboard = {
    datesForPolicy: [{ EvaluationStartDate: '2026-04-01', OthersFeedbackStartDate: '2026-04-01' }],
  }
  expect(pmsController.checkGoalEvaluationAllowedOrNot()).toEqual(shut('Evaluation not started yet.'))
  expect(pmsController.checkTaskCreateUpdateAllowedOrNot()).toEqual(open)
  expect(pmsController.checkFeedbackProcessAllowedOrNot()).toEqual(
    shut("Peer's Feedback process not started yet."),
  )
})

// A null counts as a given rating, unlike undefined, an empty text or 0.
test.each([
  [undefined, false],
  ['', false],
  [0, false],
  [null, true],
  ['B+', true],
])('a moderation rating of %j ends the changes: %s', (ModerationRating, isGiven) => {
  sessionVars.pmsCurrentGoalAttributes = container({ ModerationRating })
  expect(pmsController.checkMRGCU()).toBe(isGiven)
})
