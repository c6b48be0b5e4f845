/*
 * Checks the plain rules behind the award pages: how teams are grouped, whom the approval chain
 * shows, when results can be published, who may vote or comment, which votes are drawn, how
 * attachments are named and where the dashboard opens. Nothing is drawn and no server is asked;
 * small made-up rows go in and the result is compared. Most tables vary one viewer, so a case
 * names only what differs from it.
 */
import { expect, test } from 'vitest'
import { viewPlace } from './dashboard/views'
import { attachmentName } from './nominate/rules'
import { hasVoted, partsFor, type Viewer, votesToDraw } from './nomination/rules'
import { breadcrumbsOf, checkPublishPossible, groupTeamAndTeamMemberById } from './nominations'

/**
 * A juror at level 2 whose award is neither for a team nor panel-wise. An empty {} in the tables
 * below means exactly this viewer.
 */
const juror: Viewer = { view: 'approve', isMyTeam: false, isPanelWise: false, levelNo: 2, statusId: 1 }

test('teams come by their ids, with their first member’s fields; people alone are left out', () => {
  // A and B share team 7, D is alone in team 3, and C has id 0, which means no team. Team 3
  // therefore comes before team 7, and C is missing.
  const rows = [7, 0, 3, 7].map((nominationTeamId, at) => ({ nominationTeamId, name: 'ACDB'[at] }))
  const teams = groupTeamAndTeamMemberById(rows)
  expect(teams.map(({ name, teamMembers }) => [name, teamMembers.map(one => one.name).join('')])).toEqual([
    ['D', 'D'],
    ['A', 'AB'],
  ])
})

test.each([
  ['nominate', true, 'AC'],
  ['nominate', false, 'ABCD'],
  ['approve', true, 'ABCD'],
  ['hr', true, 'ABCD'],
])('the approval chain in the view %s, panel-wise %s, is %s', (view, isPanelWise, names) => {
  // A, B and D sit on panel 1 and C on panel 2. A panel-wise nominator sees the first of each
  // panel, hence "AC"; the others see all four.
  const approvers = [...'1121'].map((juryPanelId, at) => ({ juryPanelId, name: 'ABCD'[at] }))
  expect(
    breadcrumbsOf(approvers, view, isPanelWise)
      .map(({ name }) => name)
      .join(''),
  ).toBe(names)
})

// One finalized nomination is needed, in capitals or not, and the rest must be settled: an
// approved one beside it still blocks publishing.
test.each([
  [[], false],
  [['Rejected'], false],
  [['Finalized', 'Approved'], false],
  [['FINALIZED', 'Rejected'], true],
])('publishing of %j is possible: %s', (states, isPossible) => {
  expect(checkPublishPossible(states.map(statusCode => ({ statusCode })))).toBe(isPossible)
})

test.each([
  [{ statusId: 2, levelNo: 2 }, true],
  [{ statusId: 0, levelNo: 2 }, false],
  [{ statusId: 1, levelNo: 1 }, false],
  [{ statusId: 1, levelNo: 2, approverEmpCode: 'E2' }, false],
])('the entry %j is the user’s vote at level 2: %s', (entry, isVote) => {
  // The entry has E1 and the user is e1, so the codes must match whatever their case.
  expect(hasVoted([{ approverEmpCode: 'E1', ...entry }], 'e1', 2)).toBe(isVote)
})

test.each<[Partial<Viewer>, boolean, string]>([
  [{ view: 'nominate' }, false, ''],
  [{ view: 'hr', isPanelWise: true }, false, 'votes commentBox'],
  [{}, false, 'votes commentBox'],
  [{}, true, 'votes commentBox'],
  [{ isMyTeam: true }, true, 'votes'],
  [{ isPanelWise: true }, false, 'commentBox'],
  [{ isPanelWise: true }, true, 'votes'],
  [{ isPanelWise: true, statusId: 2 }, true, 'votes commentBox'],
  [{ isPanelWise: true, isMyTeam: true }, true, 'votes commentBox'],
  [{ isPanelWise: true, isMyTeam: true, statusId: 3 }, true, 'votes'],
  [{ statusId: 3 }, false, 'votes commentBox'],
])('%j, having voted %s, gets: %s', (viewer, isVoted, offered) => {
  const parts = Object.entries(partsFor({ ...juror, ...viewer }, isVoted))
  expect(parts.flatMap(([name, isShown]) => (isShown ? name : [])).join(' ')).toBe(offered)
})

test.each<[Partial<Viewer>, number[][], number[] | undefined]>([
  [
    {},
    [
      [2, 1, 0],
      [1, 0, 2],
    ],
    [3, 1, 2],
  ],
  [
    { view: 'hr', isPanelWise: true },
    [
      [2, 1, 0],
      [1, 0, 2],
    ],
    [3, 1, 2],
  ],
  [
    { isPanelWise: true },
    [
      [2, 1, 0],
      [0, 0, 0],
    ],
    [0, 0, 0],
  ],
  [{ isPanelWise: true }, [[2, 1, 0]], undefined],
  [{}, [[0, 0, 0]], undefined],
  [{}, [], undefined],
])('%j sees the levels %j as %j', (viewer, levels, drawn) => {
  // Each triple is yes, no and not voted, for levels counted from 1. Summed, [2,1,0] and [1,0,2]
  // give [3,1,2]. The panel-wise juror gets level 2 alone, so zeros are drawn there, and undefined
  // comes back when only level 1 exists.
  const votes = levels.map(([yesVoteCount = 0, noVoteCount = 0, notVotedCount = 0], at) => ({
    levelNo: at + 1,
    yesVoteCount,
    noVoteCount,
    notVotedCount,
  }))
  expect(votesToDraw(votes, { ...juror, ...viewer })).toEqual(drawn)
})

// The number starts from the file's lastModified, here 500. One file beside it makes that 501,
// whatever its name, and with 502 and 503 taken it becomes 504.
test.each([
  ['a.b.pdf', [], 'DEMO_500.pdf'],
  ['notes', ['x'], 'DEMO_501.notes'],
  ['a.pdf', ['DEMO_502.pdf', 'DEMO_503.pdf'], 'DEMO_504.pdf'],
])('the file %s beside %j is named %s', (name, taken, given) => {
  expect(attachmentName('DEMO', new File([], name, { lastModified: 500 }), taken)).toBe(given)
})

test('the dashboard opens only on what the user has', () => {
  expect(viewPlace(['nominate', 'hr'], 'hr', 'previous')).toEqual({ view: 'hr', tab: 'hr' })
  expect(viewPlace(['approve'], 'hr', 'final')).toEqual({ view: 'approve', tab: 'final' })
  expect(viewPlace([], 'hr')).toBeUndefined()
})
