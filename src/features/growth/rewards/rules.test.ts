/*
 * Checks the rewards rules that need neither screen nor server: sums of reactions, filters and
 * their queries, date ranges, groups of badges and the choice of tiles. The order of the results
 * matters in them as much as the content.
 */
import { expect, test } from 'vitest'
import {
  counter,
  dateRange,
  gemQuery,
  noChoices,
  withBadgeSelected,
  withChoices,
} from './dashboard/gemFilters'
import { groupBadgeList } from './dashboard/receivedBadges'
import { reactionSummary } from './feed/reactionSummary'
import { unitQuery } from './feed/units'
import { offeredTiles } from './tiles'

// Kind 2 comes as 3 and 2, so it makes 5 and stays ahead of kind 1. The user's mark on its second
// entry passes to the sum, and own names that kind.
test('reactions of one kind add up, and stay where the first of them stood', () => {
  const entry = (reactionId: number, count: number, isYourReaction = false) => ({
    reactionId,
    count,
    isYourReaction,
  })
  expect(reactionSummary([entry(2, 3), entry(1, 1), entry(2, 2, true)])).toEqual({
    kinds: [entry(2, 5, true), entry(1, 1)],
    totalCount: 6,
    own: 2,
  })
})

// Badges go into a list of their own. The other kinds keep the order in which they first came,
// with their units gathered to match, so 42 moves ahead of 11.
test('a filter goes out as three lists, the units kind after kind', () => {
  const units = ['4:41', 'badges:7', '1:11', '4:42'].map(one => {
    const [kind = '', id = ''] = one.split(':')
    return { kind, id, name: '' }
  })
  expect(unitQuery(units)).toEqual({
    badgeIds: '7',
    attributeTypeIds: '4,1',
    attributeTypeUnitIds: '41,42,11',
  })
})

// Two badges, a role and a time stamp count 4. Tapping gem 3 replaces both badges, which leaves 3,
// and taking the tap back leaves 2.
test('a tapped gem and the popup’s gems take each other’s place', () => {
  const chosen = withChoices(noChoices, { badgeIds: ['1', '2'], roleIds: ['9'], timeStampIds: ['6'] })
  const tapped = withBadgeSelected(chosen, '3')
  expect([counter(chosen), counter(tapped), counter(withBadgeSelected(tapped))]).toEqual([4, 3, 2])
  expect(gemQuery(tapped).badgeIds).toBe('3')
  // Empty choices from the popup clear the role and the time stamp, but not the tapped gem.
  expect(counter(withChoices(tapped, noChoices))).toBe(1)
  expect(gemQuery(withChoices(tapped, { ...noChoices, badgeIds: ['2'] })).badgeIds).toBe('2')
})

// A start without an end runs to the third argument, while an end without a start leaves the start
// empty. A start in the year 0020 is dropped. A reversed range keeps its dates and is only
// flagged.
test.each([
  ['', '', '', '', false],
  ['2026-05-01', '', '2026-05-01', '2026-12-26', false],
  ['', '2026-06-01', '', '2026-06-01', false],
  ['0020-05-01', '', '', '', false],
  ['2026-06-02', '2026-06-01', '2026-06-02', '2026-06-01', true],
])('the range from "%s" to "%s"', (from, to, fromDate, toDate, isReversed) => {
  expect(dateRange(from, to, '2026-12-26')).toEqual({ fromDate, toDate, isReversed })
})

test('received badges are grouped by name, each as it first came', () => {
  const received = ['1 Ruby', '2 Pearl', '3 Ruby'].map(one => ({
    badgeID: one[0]!,
    badgeName: one.slice(2),
    badgeImage: '',
  }))
  expect(groupBadgeList(received)).toMatchObject([
    { badgeID: '1', count: 2 },
    { badgeID: '2', count: 1 },
  ])
})

// Nominate takes both panel membership and a branch.
test.each([
  [true, 1, ['Live feed', 'Nominate']],
  [true, 0, ['Live feed']],
  [false, 1, ['Live feed']],
])('the tiles of a panel member (%s) with %i branches', (isPanelMember, branches, labels) => {
  // The rewards tile is inactive and 'unknown' has no tile, so neither is expected. Nominate comes
  // first here but last in the labels, whose order is the tile table's.
  const dsHeader = ['show_nominate_som_h', 'show_live_feeds_h', 'show_rewards_h', 'unknown'].map(
    tilesCode => ({
      tilesCode,
      isActive: tilesCode !== 'show_rewards_h',
      tileIcon: '',
      tileName: '',
    }),
  )
  const branch = { branchId: '1', branchCode: '', branchName: '', calenderMonth: '', calenderYear: '' }
  const tiles = offeredTiles({ dsHeader, isPanelMember, dsBranchConfig: branches ? [branch] : [] })
  expect(tiles.map(({ label }) => label)).toEqual(labels)
})
