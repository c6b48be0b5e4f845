/*
 * Changes one valid claim in one respect at a time and expects exactly the named fields to be
 * faulted, in the order in which `ltaFaults` returns them.
 */
import { expect, test } from 'vitest'
import { amount } from '#ui/money'
import { emptyLta, type LtaValues, limitOf, ltaFaults } from './rules'

const blocks = [
  { ID: '1', EligibilityAmt: amount('100.10') },
  { ID: '2', EligibilityAmt: amount('200.20') },
  { ID: '3' },
]

/**
 * The claim sits right on the limit: 100.10 + 200.20 is 300.30, and block 3 adds nothing as it has
 * no amount. Without block 1 the limit falls to 200.20 and the same claim is too high.
 */
const good: LtaValues = {
  ...emptyLta,
  blocks: ['1', '2', '3'],
  fromDate: '2026-05-01',
  toDate: '2026-05-01',
  claimed: '300.30',
  persons: [{ RELATIONSHIP: '1', RELATIONTYPE: 'Self', NAME: 'Asha' }],
}

test.each<[Partial<LtaValues>, string[]]>([
  [{}, []],
  [{ blocks: ['2', '3'] }, ['claimed']],
  [{ claimed: '0' }, ['claimed']],
  [{ toDate: '2026-04-30' }, ['toDate']],
  [{ exempt: '300.31' }, ['exempt']],
  [{ exempt: '' }, ['exempt']],
  [emptyLta, ['blocks', 'fromDate', 'toDate', 'claimed', 'persons']],
])('a claim with %o is wrong in %o', (change, wrong) => {
  const values = { ...good, ...change }
  const faults = Object.entries(ltaFaults(values, limitOf(values.blocks, blocks)))
  expect(faults.filter(([, fault]) => fault).map(([name]) => name)).toEqual(wrong)
})
