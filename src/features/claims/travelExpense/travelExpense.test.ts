/*
 * Walks through a stored travel-expense draft in the running app, against a simulated server. The
 * tests start at the claims page, open the draft from the history and change its vouchers as a
 * user would. They then compare the cards and totals on the page, and in the first test also what
 * the server was asked and what it stored.
 */
import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { backButtonHandler } from '#frame/back'
import { claimsOf, statusOf } from '#suite/claims/store'
import type { Suite } from '#suite/suite'
import { told } from '#tests/claimWalks'
import { openApp } from '#tests/openApp'
import { button, field, marks } from '#tests/taps'

const voucher = (number: number) => page.getByRole('article', { name: `Voucher ${number}` })

/**
 * Opens the draft of ₹2,260 and returns the app, whose `suite` lets a test read requests or make
 * later replies fail.
 */
async function openDraft() {
  // Each stored row gets the name's key with null where it had none, so the draft is opened with
  // an explicit null in its reply.
  const prepare = (suite: Suite) =>
    suite.alter('claim_standard_edit', ({ Table1 }) => {
      for (const row of Table1) row.BillIssuePersonName ??= null
    })
  const app = await openApp({ as: 'E1001', route: 'claims', prepare })
  await button('View Transaction History').click()
  await button(/^Travel Expenses, ₹2,260/).click()
  return app
}

test('a stored draft is changed, added to, thinned out and submitted', async () => {
  const { suite } = await openDraft()
  await button('Approvers').click()
  await expect.element(page.getByRole('dialog', { name: 'Approvers' })).toHaveTextContent('Level 1')
  await button('Close').click()

  await button('Edit Voucher 1').click()
  await expect.element(field('From place')).toHaveDisplayValue(/Pune/)
  // The bill amount is tested first because the claim amount follows it: filling in 1800 sets
  // both, and only then is the claim raised to 1900 to break the rule that it stays within the
  // bill.
  await field('Bill amount').fill('')
  await button('Update').click()
  await marks('Bill amount cannot be zero!')
  await field('Bill amount').fill('1800')
  await expect.element(field('Claim amount')).toHaveValue('1800')
  await field('Claim amount').fill('1900')
  await button('Update').click()
  await marks('Claim amount can not be greater than Bill amount!')
  await field('Claim amount').fill('1800')
  await button('Update').click()
  // The stored voucher's own sub-type, 801, must be the one whose fields were asked for.
  expect(suite.asked('claim_other_fieldConfig').map(({ body }) => body)).toContainEqual(
    expect.objectContaining({ ClaimSubTypeID: '801', GetAllFieldConfig: '1', Year: '' }),
  )

  await button('Add Voucher').click()
  await field('Sub Category').selectOptions('Hotel, meals and other expenses')
  // The two spaces are intended: the name has to arrive in the field exactly as it is stored.
  await expect.element(page.getByRole('textbox', { name: 'Bill issued to' })).toHaveValue('Priya  Nair')
  // Polled, as the request for the new sub-type's lists may go out after its fields are already on
  // the page.
  await expect
    .poll(() => suite.asked('fillAllDropDowns').find(({ body }) => body.ClaimSubTypeID === '802')?.body)
    .toMatchObject({ FillExpenceTypeMaster: '1', FillPaymentIdMaster: '1', FillCityMaster: '0' })
  await field('Bill date').fill('2026-12-13')
  await field('Bill amount').fill('99.50')
  await button('Add').click()
  // The first tap is on the voucher's button, the second on the confirmation.
  await button('Delete Voucher 2').click()
  await button('Delete').click()
  // The changed voucher counts 1800 and the added one 99.50. The deleted voucher no longer counts.
  await expect.element(page.getByText('Total Claim Amt ₹1,899.50')).toBeVisible()

  // The first try must stop at the unticked disclaimer; only the second one sends the claim.
  await button('Apply now').click()
  await marks('Please select disclaimer before applying the claim')
  await page.getByRole('checkbox').click()
  await button('Apply now').click()
  await told(/claim 411 has been sent/)
  await expect.element(button(/^Travel Expenses, ₹1,899.50/)).toHaveTextContent('Pending')
  expect(suite.last('check_vocher_root_id')).toMatchObject({ RootId: 2, ClaimID: '8' })
  const company = suite.company('DEMO')
  // Read from the server's store, so the test proves what was saved and not just what the page
  // shows.
  const claim = claimsOf(company).find(({ id }) => id === '411')!
  expect(statusOf(company, claim)).toBe('Pending')
  // The order counts too: the changed voucher stays first and the new one follows. Amounts are
  // stored with two decimals, so 1800 becomes '1800.00'.
  expect(claim.vouchers).toMatchObject([
    {
      BillNo: 'TK-4471',
      ClaimDate: '2026-12-11',
      FromPlace: '1',
      ToPlace: '3',
      PaymentId: '2',
      ClaimAmount: '1800.00',
    },
    { ClaimSubTypeID: '802', ClaimDate: '2026-12-13' },
  ])
})

// Switching the sub-type there and back must keep what both forms share, such as the bill number,
// and bring back the ticket's places and its file.
test('a voucher takes another sub-type in its place, and changes that are left end with the page', async () => {
  const { suite } = await openDraft()
  await button('Edit Voucher 1').click()
  await field('Sub Category').selectOptions('Hotel, meals and other expenses')
  await expect.element(field('Bill issued to')).toHaveValue('Priya  Nair')
  await expect.element(field('Bill number')).toHaveValue('TK-4471')
  await field('Sub Category').selectOptions('Tickets')
  await expect.element(field('From place')).toHaveDisplayValue(/Pune/)
  await expect.element(page.getByText('Train-ticket.pdf')).toBeVisible()
  await field('Sub Category').selectOptions('Hotel, meals and other expenses')
  await expect.element(page.getByRole('textbox', { name: 'Bill issued to' })).toBeVisible()
  await field('Bill date').fill('2026-12-13')
  await field('Bill amount').fill('50')
  await button('Update').click()
  // Voucher 1 now counts 50 and the untouched voucher 420.
  await expect.element(page.getByText('Total Claim Amt ₹470')).toBeVisible()

  // Going back with unsaved changes asks first. After discarding, the draft must open again with
  // its stored total of ₹2,260.
  backButtonHandler()
  await button('Discard').click()
  await button(/^Travel Expenses, ₹2,260/).click()
  await expect.element(voucher(1)).toHaveTextContent('TK-4471')
  // The refusal is set up only now, so the draft itself still opens normally; the popup must close
  // itself and leave just the message.
  suite.trouble('claimApproverList', { refuse: 'No data found' })
  await button('Approvers').click()
  await told('Approver data does not exist.')
  await expect.element(page.getByRole('dialog')).not.toBeInTheDocument()
})

test('a draft whose reply holds only its vouchers can be changed, and keeps the values that have no field', async () => {
  const { suite } = await openApp({ as: 'E1001', route: 'claims' })
  // The table arrives as JSON text inside the reply, with numbers where other replies may hold
  // text and the day before the month: 25/04/2026 has to show as 25 Apr.
  const Table1 = JSON.stringify([
    {
      ClaimSubTypeID: 801,
      ClaimDate: '25/04/2026 00:00:00',
      ClaimAmount: 90,
      CarType: 1,
      CarNo: 'MH12 AB 1',
    },
  ])
  suite.trouble('claim_standard_edit', { reply: { Code: 1, Message: 'Success', Table1 } })
  await button('View Transaction History').click()
  await button(/^Travel Expenses, ₹2,260/).click()
  await expect.element(voucher(1)).toHaveTextContent('25 Apr')
  await expect.element(voucher(1)).not.toHaveTextContent(/car type/i)
  await button('Edit Voucher 1').click()
  await field('Bill amount').fill('95')
  await button('Update').click()
  // The car number has no field in the form, yet it must survive the update that changes 90 to 95.
  await expect.element(voucher(1)).toHaveTextContent(/MH12 AB 1.*₹95/)
})
