import axe from 'axe-core'
import { expect, test } from 'vitest'
import { decide } from '#suite/requests'
import { acceptDisclaimers } from '#tests/allowanceWalks'
import { booked, openCard, popup, showRejected, tap } from '#tests/claimApprovalWalks'
import { openApp } from '#tests/openApp'
import { button } from '#tests/taps'

/** A claim for each dialog: its id, its card, and something that only its own values say. */
const claims = [
  ['903', 'Imran Sheikh, House Loan', 'December-2031'],
  ['904', 'Vikram Shetty, Laptop', 'Deccan Electronics'],
  ['911', 'Vikram Shetty, Medical', 'Smile Dental Clinic'],
  ['921', 'Vikram Shetty, Honorarium claim, ₹54', 'Diploma in Treasury'],
  ['926', 'Vikram Shetty, Honorarium Request', 'Certified Credit Analyst'],
  ['931', 'Vikram Shetty, 5-in-1', 'Scale II'],
  ['933', 'Vikram Shetty, Entertainment', 'Branch Operations'],
  ['934', 'Arjun Rao, Out of Pocket', 'The punch machine'],
] as const

async function inEach(check: (card: string) => unknown) {
  for (const [, card, text] of claims) {
    await openCard(card)
    await expect.element(popup()).toHaveTextContent(text)
    await check(card)
    await tap('Close')
  }
}

test('a rejected claim of any kind is only read', async () => {
  const { suite } = await openApp({ as: 'M1001', company: 'AMBRA', route: 'approvals' })
  for (const [id] of claims)
    decide(suite.company('AMBRA'), booked(suite, id).requestId!, { status: 'Rejected', by: 'M1001' })
  await showRejected()
  await inEach(card => {
    const dialog = popup().element()
    expect(dialog.querySelectorAll(':is(input, select, textarea):enabled'), card).toHaveLength(0)
    expect(button(/^(Approve|Reject|Return|Cancel|Verify)/).elements(), card).toEqual([])
    expect(dialog.ariaLabel === 'View Expense', card).toBe(card.includes('Honorarium'))
  })
})

test('a pending claim of any kind passes the accessibility check', async () => {
  await openApp({ as: 'M1001', company: 'AMBRA', route: 'approvals' })
  await inEach(async card => {
    const { violations } = await axe.run(popup().element(), {
      rules: { 'color-contrast': { enabled: false } },
    })
    expect(
      violations.map(({ id, nodes }) => `${id}: ${nodes[0]?.html}`),
      card,
    ).toEqual([])
  })
})

test('a claim whose own reply is refused, or says nothing, cannot be decided on', async () => {
  const { suite } = await openApp({ as: 'M1001', company: 'AMBRA', route: 'approvals' })
  const keys = [
    'getClaimsTransactionDataForApprover',
    'GetTransactionDataForVouchers',
    'getMedicalClaimDetail',
    'getHonorariumClaimDetail',
    'getHonorariumClaimRequestDetail',
    'getMonthlyClaimDetails',
    'getEntertainmentClaimDetail',
    'getOutOfPocketClaimDetail',
  ]
  for (const key of keys) {
    suite.alter(key, () => ({ table1: [{}], table2: [{}], Voucher: [{}], Days: [{}] }))
    suite.trouble(key, { refuse: 'The claim is being moved.' })
  }
  for (const [, card] of claims) {
    await openCard(card)
    await expect.element(popup()).toHaveTextContent('The claim is being moved.')
    await tap('Retry')
    await expect.element(popup()).not.toHaveTextContent('The claim is being moved.')
    await expect.element(popup().getByRole('button', { name: 'Retry' })).toBeVisible()
    expect(
      button(/^(Approve|Reject|Return)/)
        .elements()
        .filter(one => one.matches(':enabled')),
      card,
    ).toEqual([])
    await tap('Close')
  }
})

test.each([
  'Vikram Shetty, 5-in-1',
  'Arjun Rao, 3-in-1',
  'Vikram Shetty, Entertainment',
  'Arjun Rao, Out of Pocket',
])('%s is approved only once its declarations have come', async card => {
  const { suite } = await openApp({ as: 'M1001', company: 'AMBRA', route: 'approvals' })
  suite.trouble('claim_get_sub_type_ms', { refuse: 'The declarations are being revised.' })
  await openCard(card)
  const approve = popup().getByRole('button', { name: 'Approve' })
  await expect.element(popup()).toHaveTextContent('The declarations are being revised.')
  await expect.element(approve).toBeDisabled()
  await expect.element(popup().getByRole('button', { name: /^Reject/ })).toBeEnabled()
  const release = suite.hold('claim_get_sub_type_ms')
  await tap('Retry')
  await expect.element(popup()).not.toHaveTextContent('The declarations are being revised.')
  await expect.element(approve).toBeDisabled()
  release()
  await expect.element(approve).toBeEnabled()
})

test.each([
  'Vikram Shetty, Honorarium claim, ₹54',
  'Vikram Shetty, Honorarium Request',
  'Vikram Shetty, Medical',
])('%s can be approved although its type is closed by now', async card => {
  const { suite } = await openApp({ as: 'M1001', company: 'AMBRA', route: 'approvals' })
  suite.trouble('claim_get_sub_type_ms', { refuse: 'Claims of this kind are closed until 5 January.' })
  await openCard(card)
  await expect.element(popup()).toHaveTextContent('closed until 5 January')
  // These come with the claim itself.
  if (card.includes('Honorarium claim')) await acceptDisclaimers()
  await expect.element(popup().getByRole('button', { name: 'Approve' })).toBeEnabled()
})
