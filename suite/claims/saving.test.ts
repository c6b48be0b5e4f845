/*
 * Sends saves through the claims feature to the suite's service, and checks which ones are refused
 * and what total is stored. Both tests build their requests with booksClaim, which draws new ids
 * on each call, so that a case fails for the one thing it changes.
 */
import { expect, test } from 'vitest'
import { claimIds, saveClaim } from '#features/claims/core/save.server'
import { submissionDataSet, type Voucher } from '#features/claims/core/vouchers'
import { openApp } from '#tests/openApp'
import { claimsOf, totalOf } from './store'

/**
 * The total follows the voucher's ClaimAmount, so a case that overrides the amount still sends a
 * matching sum.
 */
async function booksClaim(voucher: Voucher = {}) {
  const { claimRequestId, rootIdCode } = await claimIds(1, '12')
  const vouchers = [{ ClaimDate: '2026-12-01', ClaimAmount: '100.00', ...voucher }]
  return {
    ClaimRequestID: claimRequestId,
    ClaimTypeID: '12',
    ClaimSubTypeID: '1201',
    ClaimID: 0,
    XMLVariable1: submissionDataSet(vouchers, rootIdCode),
    IsSubmit: '1',
    TotalAppliedAmount: vouchers[0]!.ClaimAmount,
  } as const
}

test('the claim service refuses what a real one would', async () => {
  await openApp({ as: 'E1001' })
  // Saved first so that its request id and the root id in its XML are used up and can be sent
  // again below.
  const first = await booksClaim()
  expect((await saveClaim(first)).isSaved).toBe(true)
  // Each case has voucher fields, changes to the finished request, and the expected refusal. The
  // last amount is 0.01 above the balance.
  const refusals: [Voucher, object, RegExp][] = [
    [{}, { XMLVariable1: "<NewDataset><Root A = 'it's'  /></NewDataset>" }, /could not be read/],
    [{}, { TotalAppliedAmount: '99.00' }, /not the sum/],
    [{}, { ClaimRequestID: first.ClaimRequestID }, /request id/],
    [{}, { XMLVariable1: first.XMLVariable1 }, /root id/],
    [{}, { ClaimID: '1001' }, /does not exist/],
    [{}, { ClaimID: '5001' }, /no longer be changed/],
    [{ ClaimAmount: '9900.01' }, {}, /balance of ₹9,900/],
  ]
  for (const [voucher, changes, refusal] of refusals)
    expect(await saveClaim({ ...(await booksClaim(voucher)), ...changes })).toEqual({
      isSaved: false,
      message: expect.stringMatching(refusal),
    })
})

test('a tour costs what its form has added up', async () => {
  const { suite } = await openApp({ as: 'E1001' })
  const tour = { ClaimTypeID: '17', ClaimSubTypeID: '19' }
  // 100 is the ClaimAmount alone, and 350 adds the FoodAmount of 250. Both totals must be accepted
  // and stored as sent.
  for (const total of ['100.00', '350.00']) {
    const claim = await booksClaim({ FoodAmount: '250.00', BillNo: total })
    expect((await saveClaim({ ...claim, ...tour, TotalAppliedAmount: total })).isSaved).toBe(true)
    expect(totalOf(claimsOf(suite.company('DEMO')).at(-1)!).toFixed(2)).toBe(total)
  }
})
