/*
 * Checks, for several allowance forms, that a refused set-up request is told in the service's
 * words, keeps the form from being sent, and can be retried through to a form that may be
 * submitted.
 */
import { expect, test } from 'vitest'
import { acceptDisclaimers, startAllowance } from '#tests/allowanceWalks'
import { button, sees } from '#tests/taps'

const revised = { refuse: 'The terms are being revised.' }

test.each([
  ['Furniture Maintenance', 'claim_get_sub_type_ms'],
  ['Furniture Maintenance', 'get_EnableDateBy_ClaimType'],
  ['Honorarium Request', 'claim_get_sub_type_ms'],
  ['Honorarium', 'claim_get_sub_type_ms'],
  ['Entertainment Allowance', 'claim_get_sub_type_ms'],
])('%s tells why %s was refused, and nothing goes out before it has come', async (type, key) => {
  await startAllowance(type, { prepare: suite => suite.trouble(key, revised) })
  await sees(revised.refuse)
  const sending = button(/^(Submit|Apply)$/)
  // Collects enabled buttons only, so it holds whether the sending button is disabled or not drawn
  // at all.
  expect(sending.elements().filter(one => one.matches(':enabled'))).toEqual([])
  await button('Retry').click()
  await sees('Tick every disclaimer to submit.')
  await acceptDisclaimers()
  await expect.element(sending).toBeEnabled()
})
