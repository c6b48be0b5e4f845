/*
 * Checks the rules for KRAs by tables of cases: which buttons a role offers at a given time, how
 * KRAs are grouped and sorted, and which weightages are refused. The cases sit on the edges of
 * each rule, so a changed comparison shows up here.
 */
import { expect, test } from 'vitest'
import type { Kra, RoleDetails, TeamRole } from './kra.server'
import { assignmentFault, buttonsOf, kraGroups } from './rules'

/**
 * Without a zone the text is read as local time, so the cases mean the same wherever they run.
 */
const at = (time: string) => Date.parse(`2026-06-${time}`)
/**
 * The end is the start of 20 June, yet that whole day still counts, because the window is compared
 * by days.
 */
const configuration = {
  kraAssignmentStartDate: at('10T00:00'),
  kraAssignmentEndDate: at('20T00:00'),
  minimumCoolingPeriod: 5,
}
const fresh = { status: 'Roles to be Assigned', kraAvailable: true }
/**
 * Assigned on 10 June at noon with 5 days of cooling: a reset is offered up to 15 June 12:00
 * inclusive, and no longer at 12:01.
 */
const assigned = {
  status: 'Roles Assigned by REPA',
  isResetVisible: true,
  roleAssignDate: at('10T12:00'),
}

test.each<[Partial<TeamRole>, string, string]>([
  [fresh, '09T23:59', ''],
  [fresh, '10T00:00', 'confirm'],
  [fresh, '20T23:59', 'confirm'],
  [fresh, '21T00:00', ''],
  [{ ...fresh, kraAvailable: false }, '15T10:00', ''],
  [assigned, '15T12:00', 'revise reset view'],
  [assigned, '15T12:01', 'revise view'],
  [{ ...assigned, isResetVisible: false, isKRARevised: true }, '11T10:00', 'view'],
  [{ ...assigned, status: 'Roles Assignment completed' }, '11T10:00', 'revise view'],
  [{ ...assigned, status: 'Roles to be Reviewed' }, '11T10:00', ''],
])('a role %o on %s offers "%s"', (role, time, buttons) => {
  // The buttons come in the order in which the rule lists them, so a new order there breaks these
  // texts.
  expect(buttonsOf(role as TeamRole, configuration, at(time)).join(' ')).toBe(buttons)
})

test('groups are one in any case, with added KRAs first and removed ones last', () => {
  const kras = [
    { id: 'removed', groupDesc: 'Sales', isKRARemovedAfterRevision: true },
    { id: 'other', groupDesc: 'Audit' },
    { id: 'kept', groupDesc: 'SALES' },
    { id: 'added', groupDesc: 'sales', isKRAAddedAfterRevision: true },
  ] as Partial<Kra>[] as Kra[]
  // “Sales”, “SALES” and “sales” share one group, which leads because its first KRA came first.
  // Within it the ranks are -2 for added, 0 for kept and 1 for removed.
  expect(kraGroups(kras).map(({ members }) => members.map(({ id }) => id))).toEqual([
    ['added', 'kept', 'removed'],
    ['other'],
  ])
})

// The first two cases add up to 100 with the ease KRA, so only the number of KRAs can refuse them.
// In the third, 30 and 50 make 80; an ease KRA of 20 or a third weightage of 20 completes it.
test.each([
  [[80], 20, 'at least 2'],
  [[20, 20, 20, 20], 20, 'at most 3'],
  [[30, 50], undefined, 'must be 100'],
  [[30, 50], 20, ''],
  [[30, 50, 20], undefined, ''],
])('the weightages %o with an ease KRA of %s', (weightages, ease, fault) => {
  const role = {
    overallMinKRALimit: 2,
    overallMaxKRALimit: 3,
    mainEaseKra: ease && { defaultWeightage: ease },
  }
  const found = assignmentFault(
    weightages.map(userWeightage => ({ id: '', userWeightage })),
    role as RoleDetails,
  )
  // An empty fault must match exactly, while any other needs only to contain the words given.
  expect(found).toEqual(fault && expect.stringContaining(fault))
})
