/*
 * Walks medical claims through the approver's popup in a browser and compares what the approver,
 * the claimant and the suite hold afterwards. Two long walks follow an approval and a return
 * through to the claimant's side, where the suite must be handed on for the decision to be found.
 * The others cover barred claims, missing vouchers, and earlier claims or remarks that are
 * refused. Troubles and holds are set before the call they affect.
 */
import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { download, onClaim, part } from '#tests/allowanceWalks'
import { untilCalm, waitWithoutLimit } from '#tests/calm'
import {
  booked,
  confirmed,
  enter,
  openCard,
  openClaim,
  popup,
  tap,
  textBox,
  voucher,
} from '#tests/claimApprovalWalks'
import { fill, told } from '#tests/claimWalks'
import { openApp } from '#tests/openApp'
import { button, marks, sees } from '#tests/taps'

const amountOf = (number: number) => textBox('Approved Amount', voucher(number))
/**
 * Reads the amounts in the order they stand on the page. What is inside an input is no text
 * content, so fields that are being edited do not count.
 */
const figures = () =>
  part('Sanction Details')
    .element()
    .textContent.match(/₹[\d,.]+/g)
    ?.join(' ')
const hint = 'Amount B Should be Equal to C and D, B = C + D'

test('one of two vouchers is lowered and the total sanctioned; the claimant reads the same figures', async () => {
  const { suite, settled } = await openClaim('Arjun Rao, Clerical Medical')
  await expect.element(part('Treatment')).toHaveTextContent('Riverside Hospital')
  await expect
    .element(part('Treatment'))
    .toHaveTextContent(/Sub Category\s*Hospitalisation.*Treatment From\s*\d/s)
  // The two vouchers come to ₹40,250.50, and no advance is taken off yet.
  expect(figures()).toBe('₹40,250.50 ₹40,250.50 ₹40,250.50 ₹40,250.50 ₹0')
  // One hundredth above the bill of 36,000 is enough to be refused, and the field is emptied.
  await enter(amountOf(1), '36000.01')
  await told('Approved amount can not be greater than bill amount!')
  await expect.element(amountOf(1)).toHaveValue('')
  await enter(amountOf(1), '30000')
  await sees('A remark is required.')
  await tap('Approve')
  // A tap on Approve with a fault left moves the focus to the field at fault.
  await expect.element(textBox('Approver Remark', voucher(1))).toHaveFocus()
  await textBox('Approver Remark', voucher(1)).fill('Room rent; above the limit')
  await expect.element(voucher(1)).not.toHaveTextContent('A remark is required.')

  await fill({ 'Total Amount of Advance Taken': '50000' })
  // The total is now 40,250.50 − 6,000 = 34,250.50. An advance of 50,000 exceeds it, and the
  // second figure stops at ₹0 instead of going negative.
  await expect.poll(figures).toBe('₹34,250.50 ₹0 ₹34,250.50 ₹0 ₹34,250.50')
  await fill({
    'Total Amount of Advance Taken': '10000',
    'D) Exempted Amount': '40000',
  })
  await tap('Approve')
  await marks(hint)
  await marks('Please select Remarks/ Comments.')
  await expect.element(textBox('C) Taxable Amount')).toHaveFocus()
  await fill({ 'D) Exempted Amount': '30000' })
  // Nobody typed this amount: it is 34,250.50 − 30,000.
  await expect.element(textBox('C) Taxable Amount')).toHaveValue('4250.50')
  await fill({ 'Remarks/ Comments': 'Sanctioned in part' })
  // The first approval is refused by the server. The second tap on Approve succeeds without
  // refilling a field, so the entries have outlived both the refusal and the attempt to close.
  suite.trouble('medicalApproval', { reply: { code: 1, data: null, message: 'The ledger is closed.' } })
  await tap('Approve')
  await told('The ledger is closed.')
  await tap('Close')
  await button('Keep').click()
  await tap('Approve')
  await told('The claim has been approved.')
  await settled()

  await openApp({ as: 'E1009', company: 'AMBRA', route: 'claims', suite })
  await onClaim(/914$/, 'View')
  // The semicolon typed in the remark is gone, as the field does not take it.
  await expect.element(voucher(1)).toHaveTextContent(/₹30,000.*Room rent above the limit/s)
  // Eight figures instead of five: the advance, the taxable and the exempted amount are plain text
  // for the claimant.
  expect(figures()).toBe('₹34,250.50 ₹10,000 ₹24,250.50 ₹34,250.50 ₹4,250.50 ₹30,000 ₹0 ₹34,250.50')
})

test('a dental claim shows the earlier ones, its bills and its PDF, and is returned', async () => {
  waitWithoutLimit()
  let release = () => {}
  const { suite, settled } = await openClaim('Vikram Shetty, Medical Reimbursement claim', {
    prepare(suite) {
      // The hold has to be set in `prepare`, before the claim opens and asks for the earlier ones.
      release = suite.hold('getPreviousDentalClaims', { times: 9 })
      suite.alter('getPreviousDentalClaims', claims => {
        for (const claim of claims) claim.approvedAmount = null
      })
    },
  })
  // However late the earlier claims are, they move no voucher that is on show.
  await untilCalm(suite)
  // The claim waits for both answers, so no voucher may be visible while one is held.
  expect(voucher(1).query()).toBeNull()
  release()
  await expect.element(voucher(1)).toBeVisible()
  // With the approved amounts set to null, their total is a dash and not ₹0.
  expect(part('Previous Dental Treatment Expense').element().textContent).toMatch(
    /912.*913.*Total\s*₹2,300\s*–/s,
  )
  expect((await download(/^View Dental-bill/)).name).toBe('Dental-bill.pdf')
  expect((await download(/^View Filling/)).name).toBe('Filling-bill.pdf')
  expect((await download(/^Download PDF/)).name).toBe('Claim-911_.pdf')
  await fill({ 'Remarks/ Comments': 'Sanctioned as per the rules' })
  await textBox('Approver Remark', voucher(1)).fill('The bill cannot be read')
  await confirmed('Return to Employee')
  await settled()
  // A return sends the voucher's remark as its reason; the remark chosen for the sanction stays
  // behind.
  expect(suite.last('approvals')).toMatchObject({ ApprovalStatus: '-1', Remark: 'The bill cannot be read' })
  expect(booked(suite, '911').status).toBe('Returned')

  // The claimant can take up the returned claim and submit it again, which makes it pending once
  // more.
  await openApp({ as: 'E1004', company: 'AMBRA', route: 'claims', suite })
  await onClaim(/911$/, 'Continue')
  await fill({ 'Treatment From': '2026-12-01', 'Treatment To': '2026-12-02' })
  await button('Next').click()
  await sees('Added Vouchers (1)')
  for (const box of page.getByRole('checkbox').all()) await box.click()
  await button('Submit').click()
  await told(/has been submitted/)
  expect(booked(suite, '911').status).toBe('Pending')
})

test('a claim that the bank bars cannot be approved, but rejected', async () => {
  const { suite, settled } = await openClaim('Farhan Qureshi, Medical Reimbursement claim')
  await sees('The salary account of this employee is not active.')
  await expect.element(popup().getByRole('button', { name: 'Approve' })).toBeDisabled()
  // A barred claim offers no field, so the reason sent with the rejection is the bar's own
  // message.
  expect(popup().getByRole('textbox').elements()).toEqual([])
  await confirmed('Reject')
  await settled()
  expect(suite.last('approvals').Remark).toBe('The salary account of this employee is not active.')
})

test('a claim that comes without its vouchers cannot be decided on', async () => {
  const { suite } = await openApp({ as: 'M1001', company: 'AMBRA', route: 'approvals' })
  // An empty list of vouchers counts as a failed read, which is why Retry appears.
  suite.alter('getMedicalClaimDetail', () => ({ approvalStatus: 'Pending', Voucher: [] }))
  await openCard('Arjun Rao, Clerical Medical')
  await expect.element(popup().getByRole('button', { name: 'Retry' })).toBeVisible()
  await expect.element(popup().getByRole('button', { name: 'Approve' })).toBeDisabled()
})

test('earlier claims that were refused say why, and are asked for again before an approval', async () => {
  await openClaim('Vikram Shetty, Medical Reimbursement claim', {
    prepare: suite => suite.trouble('getPreviousDentalClaims', { refuse: 'The claims are being moved.' }),
  })
  const approve = popup().getByRole('button', { name: 'Approve' })
  await sees('The claims are being moved.')
  // The refused lookup blocks the approval alone; rejecting stays possible.
  await expect.element(approve).toBeDisabled()
  await expect.element(popup().getByRole('button', { name: 'Reject' })).toBeEnabled()
  await tap('Retry')
  await expect.element(part('Previous Dental Treatment Expense')).toHaveTextContent('₹2,000')
  await expect.element(approve).toBeEnabled()
})

test('earlier claims that are refused for good hold no approval up', async () => {
  await openClaim('Vikram Shetty, Medical Reimbursement claim', {
    prepare: suite =>
      suite.trouble('getPreviousDentalClaims', { refuse: 'This treatment is another one.', times: 9 }),
  })
  // The trouble outlasts this retry. After a second refusal the approval is open, while the
  // message stays on show.
  await tap('Retry')
  await expect.element(popup().getByRole('button', { name: 'Approve' })).toBeEnabled()
  await sees('This treatment is another one.')
})

test('remarks that were refused are asked for again', async () => {
  await openClaim('Arjun Rao, Clerical Medical', {
    prepare: suite => suite.trouble('getRemarkList', { refuse: 'The remarks are being revised.' }),
  })
  await sees('The remarks are being revised.')
  await tap('Retry')
  // The choice of remarks replaces the failure line only after the retry, so filling it proves
  // that they arrived.
  await fill({ 'Remarks/ Comments': 'Not admissible' })
})
