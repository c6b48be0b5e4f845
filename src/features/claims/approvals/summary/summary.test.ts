/*
 * Walks through the approval of claims in a running app against a suite that stands in for the
 * server. A test opens a claim as its approver, often after filing it or altering the replies,
 * works the boxes and buttons, and then looks at what was sent and booked. Several go on in the
 * same suite as the claimant or the next approver, to see that the decision has reached them. The
 * order of the steps matters, since trouble and changes are set up just before the call they are
 * meant for.
 */
import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { navigate } from '#frame/pages'
import { typeIds } from '#suite/claims/catalogue'
import { readDataSet } from '#suite/claims/dataSet'
import { claimsOf, fileClaim } from '#suite/claims/store'
import { personOf } from '#suite/company'
import { decide } from '#suite/requests'
import type { Suite } from '#suite/suite'
import { download, part } from '#tests/allowanceWalks'
import { untilCalm } from '#tests/calm'
import {
  booked,
  confirmed,
  enter,
  openCard,
  openClaim,
  popup,
  showRejected,
  tap,
  textBox,
  voucher,
} from '#tests/claimApprovalWalks'
import { add, apply, fill, openFromHistory, told } from '#tests/claimWalks'
import { openApp } from '#tests/openApp'
import { button, sees } from '#tests/taps'

/**
 * The label is matched by its beginning, since a foreign line adds its currency to it.
 */
const amountOf = (number: number) => textBox(/^Approved Amount/, voucher(number))
const remarkOf = (number: number) => textBox('Remark', voucher(number))
const total = (text: string) => expect.element(popup()).toHaveTextContent(`Approved Amount: ${text}`)
const tooHigh = 'Approved Amount can not be greater than Claim Amount.'

/** E1001 files one voucher for each sub-type and amount. */
const filing =
  (code: string, typeId: number, ...bills: [subType: number, amount: string][]) =>
  (suite: Suite) => {
    // Each voucher gets its own day and bill number from its place in the list. The day has room
    // for one digit, so a filing can have at most nine vouchers.
    const company = suite.company(code)
    const vouchers = bills.map(([subType, ClaimAmount], at) => ({
      ClaimSubTypeID: String(subType),
      ClaimDate: `2026-12-0${at + 1}`,
      BillNo: `B${at + 1}`,
      BillAmount: ClaimAmount,
      ClaimAmount,
    }))
    fileClaim(company, personOf(company, 'E1001'), { typeId, vouchers, isSubmit: true })
  }

test.each(['DEMO', 'NEXT'])(
  '%s: one of three vouchers is lowered, and the claimant’s history and balance follow',
  async company => {
    const { suite } = await openApp({ as: 'E1001', company, route: 'claims' })
    await button('Apply Now: Meals').click()
    // The files are named from 0, the vouchers on the screen from 1, which is why the second
    // voucher's download further down holds 1.pdf.
    for (const [at, amount] of ['400', '300', '250'].entries()) {
      if (at) await button('Add Voucher').click()
      const bill = { 'Bill date': `2026-12-1${at}`, 'Bill amount': amount, 'Claim amount': amount }
      await add(bill, `${at}.pdf`)
    }
    await apply()
    await told(/has been sent for approval/)

    const { settled } = await openClaim('Priya Nair, Meals claim, ₹950', { company, suite })
    await expect.element(part('Approver Details')).toHaveTextContent(/Sanjay Kulkarni.*Pending/s)
    await expect.element(button('View Eligibility')).not.toBeInTheDocument()
    expect(await (await download(/^2_.*Download$/)).file.text()).toBe('1.pdf')
    // One paisa above the claim is already too high. Until it is corrected the line counts with
    // the 400 it came with, so the total reads 400 + 120.50 + 250 = 770.50.
    await enter(amountOf(1), '400.01')
    await enter(amountOf(2), '120.5')
    await expect.element(amountOf(2)).toHaveValue('120.50')
    await total('₹770.50')
    await expect.element(popup()).toHaveTextContent('Total Claim Amount INR: ₹950')
    await tap('Approve')
    await told(tooHigh)
    // The box keeps these as typed, and it is the check on approval that turns them down. An
    // amount that can't be read must not go out as the line's former figure.
    for (const slip of ['4..00', '400.00350', '1.500']) {
      await enter(amountOf(1), slip)
      await tap('Approve')
      await told(/^Please enter a number with at most 9 digits/)
    }
    await enter(amountOf(1), '400')
    // The apostrophe and the angle brackets have a meaning in the data set. The claimant has to
    // read them later just as they were typed.
    await remarkOf(2).fill(`Only the guest's <lunch>`)
    await confirmed('Approve')
    await sees('Successfully approved')
    await settled()
    const { ID, RequestID } = suite.last('approvals')
    // The request and the approval have ids of their own, and the decision must carry both without
    // mixing them up.
    expect([RequestID, ID === RequestID]).toEqual(['5001', false])

    await openApp({ as: 'E1001', company, route: 'claims', suite })
    // The balance follows what was approved: 12,000 less 770.50 is 11,229.50, where the claimed
    // 950 would have left 11,050.
    await expect.element(page.getByRole('article', { name: 'Meals' })).toHaveTextContent('Balance ₹11,229.50')
    await openFromHistory(/^Meals, ₹950.*Approved Amount ₹770\.50/s)
    await sees('Approved Amount ₹770.50')
    await expect
      .element(voucher(2))
      .toHaveTextContent(/₹300.*Approved Amount\s*₹120.50.*Only the guest's <lunch>/s)
  },
)

test('who decides on an advance reads for which claims it is', async () => {
  await openClaim('Priya Nair, Advance claim, ₹8,000', { company: 'DEMO' })
  await expect.element(voucher(1)).toHaveTextContent(/Claim types\s*Meals, Hotel/)
})

test('a returned claim is corrected, and comes back without what was said of it', async () => {
  const prepare = filing('DEMO', typeIds.conveyance, [102, '280.00'])
  const { suite, settled } = await openClaim('Priya Nair, Conveyance claim, ₹280', {
    company: 'DEMO',
    prepare,
  })
  // With no remark on any line, the return asks for a reason. Once that is cancelled, a remark on
  // a line serves as the reason, and the second return goes through.
  await confirmed('Return')
  await button('Add reason').click()
  await button('Cancel').click()
  await remarkOf(1).fill('The toll was 180')
  await confirmed('Return')
  await settled()

  await openApp({ as: 'E1001', route: 'claims', suite })
  await openFromHistory(/^Conveyance, ₹280.*The toll was 180/s)
  await expect.element(voucher(1)).toHaveTextContent('The toll was 180')
  await button('Edit Voucher 1').click()
  await fill({ 'Bill amount': '180', 'Claim amount': '180' })
  await button('Update').click()
  await apply()
  await told(/has been sent for approval/)

  // The corrected claim starts afresh: its box holds the new 180.00, and the remark that sent it
  // back is no longer shown to the approver.
  await openClaim('Priya Nair, Conveyance claim, ₹180', { company: 'DEMO', suite })
  await expect.element(amountOf(1)).toHaveValue('180.00')
  await expect.element(popup()).not.toHaveTextContent('The toll was 180')
})

test('a claim that has changed while its approver reads it is shown before it is approved', async () => {
  const prepare = filing('DEMO', typeIds.hotel, [301, '300.00'])
  const { suite } = await openClaim('Priya Nair, Hotel claim, ₹300', { company: 'DEMO', prepare })
  await total('₹300')
  const claim = claimsOf(suite.company('DEMO')).find(({ id }) => id === '5001')!
  // The voucher is changed in the store behind the open popup, which goes on showing 300 until the
  // approval compares its lines with the latest ones.
  Object.assign(claim.vouchers[0]!, { BillAmount: '3000.00', ClaimAmount: '3000.00' })
  await tap('Approve')
  await told(/changed since you opened it/)
  await total('₹3,000')
  // The text of the card that was tapped still names ₹300, so this holds only because the reload
  // empties that description. The new ₹3,000 does not contain ₹300, thanks to its comma.
  await expect.element(popup()).not.toHaveTextContent('₹300')
  // The first tap has sent nothing. The approver has to approve once more, now with the new amount
  // in view.
  expect(suite.asked('approvals')).toHaveLength(0)
  await confirmed('Approve')
  await sees('Successfully approved')
})

test('a hotel claim goes on to HR, who starts from the lowered amounts', async () => {
  const prepare = filing('DEMO', typeIds.hotel, [301, '5000.00'], [301, '4000.00'])
  const { suite, settled } = await openClaim('Priya Nair, Hotel claim, ₹9,000', { company: 'DEMO', prepare })
  await expect.element(voucher(1)).not.toHaveTextContent('Please say why it is less')
  await enter(amountOf(1), '4200')
  await expect.element(voucher(1)).toHaveTextContent('Please say why it is less')
  // An empty box counts as 0, which is less than 4000, so this line needs a remark as well.
  await enter(amountOf(2), '')
  await tap('Approve')
  for (const place of [1, 2]) await expect.element(voucher(place)).toHaveTextContent('Please enter remarks!')
  // Both lines show their message, and the focus lands on the first, because the cards are checked
  // from the last to the first.
  await expect.element(remarkOf(1)).toHaveFocus()
  await remarkOf(1).fill('Without the laundry')
  await remarkOf(2).fill('Paid by the host')
  await confirmed('Approve')
  await settled()

  // HR starts from the 4200 that the first approver left, not from the 5000 claimed. Approving it
  // unchanged lowers nothing, so neither a hint nor a remark is called for.
  await openClaim('Priya Nair, Hotel claim, ₹4,200', { as: 'H1001', company: 'DEMO', suite })
  await expect.element(amountOf(1)).toHaveValue('4200.00')
  await expect.element(voucher(1)).toHaveTextContent('Without the laundry')
  await expect.element(voucher(1)).not.toHaveTextContent('Please say why it is less')
  await total('₹4,200')
  await confirmed('Approve')
  await expect
    .poll(() => booked(suite, '5001', 'DEMO'))
    .toMatchObject({ status: 'Approved', total: '4200.00' })
})

test('a lowered amount outlasts a decision that has not arrived', async () => {
  const { suite, settled } = await openClaim('Priya Nair, Hotel claim, ₹5,000', {
    company: 'DEMO',
    prepare: filing('DEMO', typeIds.hotel, [301, '5000.00']),
  })
  await enter(amountOf(1), '4200')
  await remarkOf(1).fill('Without the laundry')
  // The first try fails with a 504. The popup must keep the typed amount and remark, through the
  // message and through an attempt to close it, so that the second try sends the same decision.
  suite.trouble('approvals', { status: 504 })
  await confirmed('Approve')
  await sees('It has not arrived. Please try again.')
  await button('Cancel').last().click()
  await total('₹4,200')
  await tap('Close')
  await button('Keep').click()
  suite.trouble('approvals', { isLost: true })
  await confirmed('Approve')
  await settled()
  expect(booked(suite, '5001', 'DEMO').total).toBe('4200.00')
})

test('a claim that waits is not called approved by itself where its approvers are not known', async () => {
  await openClaim('Anita Joseph, Mobile claim', {
    company: 'DEMO',
    prepare: suite => suite.trouble('get_approval_list', { refuse: 'No records found.' }),
  })
  // The claim itself has to be visible first. Otherwise the absence of the approvers would also be
  // found while nothing has loaded yet.
  await expect.element(voucher(1)).toBeVisible()
  await expect.element(part('Approver Details')).not.toBeInTheDocument()
})

test('a violation offers the claimant’s eligibility, and a claim that no longer waits says so', async () => {
  const { suite } = await openClaim('Anita Joseph, Mobile claim', { company: 'DEMO' })
  await sees('What was claimed breaks an eligibility rule.')
  await tap('View Eligibility')
  const eligibility = page.getByRole('dialog', { name: 'Eligibility' })
  await expect.element(eligibility).toHaveTextContent(/In process\s*₹1,180/)
  expect(suite.last('claim_eligibility_detail')).toMatchObject({ EmpCode: 'E1003', IsApproverPage: 'Y' })
  await eligibility.getByRole('button', { name: 'Close' }).click()

  // The claimant cancels while the popup is open. The approver's screen knows nothing of it, so
  // only the question asked at approval can find out, and it has to stop the decision before
  // anything is sent.
  decide(suite.company('DEMO'), booked(suite, '302', 'DEMO').requestId!, { status: 'Cancelled', by: 'E1003' })
  await tap('Approve')
  await told('This claim does not wait for you.')
  expect(suite.asked('approvals')).toEqual([])
})

test('each line has its own fields in the claim’s order, and nothing is decided until all show', async () => {
  const { suite } = await openClaim('Priya Nair, Travel Expenses claim, ₹600', {
    company: 'DEMO',
    prepare(suite) {
      filing('DEMO', typeIds.travelExpenses, [801, '100.00'], [802, '200.00'], [801, '300.00'])(suite)
      // Every line is given a place and a person, so what a voucher shows depends on the fields of
      // its sub-type and not on which values happen to be there.
      suite.alter('getClaimsTransactionDataForApprover', ({ table1 }) => {
        for (const line of table1)
          Object.assign(line, { FromPlace: 1, FromPlaceDesc: 'Pune', BillIssuePersonName: 'Priya' })
      })
      suite.trouble('claim_other_fieldConfig', {
        reply: { Code: 2, Message: 'The fields are being set up.' },
      })
      suite.trouble('get_approval_list', { status: 500 })
    },
  })
  await sees('The fields are being set up.')
  for (const name of ['Approve', 'Return']) await expect.element(button(name)).toBeDisabled()
  await expect.element(button('Reject')).not.toBeInTheDocument()

  // Holding the fields back after the retry shows that approval stays disabled while they load,
  // not just after they have failed.
  const release = suite.hold('claim_other_fieldConfig')
  await tap('Retry')
  await untilCalm(suite)
  await expect.element(button('Approve')).toBeDisabled()
  release()
  await expect.element(voucher(1)).toHaveTextContent(/Tickets.*₹100.*From place/s)
  await expect.element(voucher(2)).toHaveTextContent(/other expenses.*₹200.*Bill issued to/s)
  await expect.element(voucher(2)).not.toHaveTextContent('From place')
  // Three lines have two sub-types between them, so a read asks twice. The failed read and the
  // retry make four.
  expect(suite.asked('claim_other_fieldConfig')).toHaveLength(4)
  expect(suite.last('claim_other_fieldConfig')).toMatchObject({ IsApprover: '1', ClaimID: '5001' })
  // Approvers that fail to load are reported, but do not keep the claim from being decided, unlike
  // the fields of its lines.
  await sees('The approvers did not load')
  await expect.element(button('Approve')).toBeEnabled()
})

test('a device is named, also where its line has no more than an id', async () => {
  await openClaim('Priya Nair, Equipment claim, ₹11,500', {
    company: 'DEMO',
    prepare(suite) {
      filing('DEMO', 14, [1401, '11500.00'])(suite)
      // The asset type comes as an id alone and has to be looked up to read Printer, while the
      // state brings its own name along.
      suite.alter('getClaimsTransactionDataForApprover', ({ table1: [line] }) => {
        Object.assign(line, { AssetType: 3, StateOfVendor: 27, StateOfVendorDesc: 'Maharashtra' })
      })
    },
  })
  await expect.element(voucher(1)).toHaveTextContent(/Asset type\s*Printer.*Maharashtra/s)
})

test('the bank: a line in dollars brings its rupees, and becomes 0 where it is too high', async () => {
  const { suite, settled } = await openClaim('Vikram Shetty, Tour Expenses claim')
  await expect.element(voucher(2)).toHaveTextContent('USD 120.00')
  await expect.element(part('Approver Details')).toHaveTextContent('Level 1')
  expect(suite.asked('ambraClaimApproverList').map(({ query }) => query)).toEqual([
    { claimTypeID: '125', claimID: '902' },
  ])
  await expect.element(button('Reject')).not.toBeInTheDocument()
  // One cent above the 120 dollars is too high, and the line falls to 0 as the box is left. What
  // remains of the total is the 2,310 of the other line.
  await enter(amountOf(2), '120.01')
  await told(tooHigh)
  await expect.element(amountOf(2)).toHaveValue('0.00')
  await total('₹2,310')
  // The 120 dollars stand for 9,990 of the 12,300 claimed, which is a rate of 83.25. So 99.9
  // dollars make 8,316.675, rounded to 8,316.68, and with 2,310 the total is 10,626.68.
  await enter(amountOf(2), '99.9')
  await total('₹10,626.68')
  await remarkOf(2).fill('The ticket alone')
  await confirmed('Approve')
  await settled()
  const [, dollars] = readDataSet(suite.last('approvals').XMLVariable1)
  // Both amounts travel: the dollars as typed, and the rupees worked out from them.
  expect(dollars).toMatchObject({ ActionBillAmount: '99.90', ActionAmount: '8316.68' })
  expect(booked(suite, '902').total).toBe('10626.68')
  await openApp({ as: 'E1004', company: 'AMBRA', route: 'notificationsHistoryList', suite })
  await button(/^Approved.*Tour Expenses claim, ₹10,626.68 of ₹12,300/).click()
  await sees(/^The ticket alone\./)
})

test('the bank: a house loan’s end month follows its start and its instalments', async () => {
  const { suite, settled } = await openClaim('Imran Sheikh, House Loan claim')
  const endsIn = (month: string) =>
    expect.element(voucher(1)).toHaveTextContent(`Deduction end month ${month}`)
  await endsIn('December-2031')
  await expect.element(part('Approver Details')).toHaveTextContent('Sanjay Kulkarni')
  // The list is asked for with the claimant's code, not that of the approver who is logged in.
  expect(suite.asked('ambraClaimApproverList_Api2')[0]!.query).toMatchObject({ employeeCode: 'E1006' })
  // Sixty instalments that end in December 2031 begin in January 2027, so twelve end in December
  // 2027. Moving the start to April 2027 shifts the end to March 2028.
  await fill({ 'Number of instalments': '12' })
  await expect.element(voucher(1)).toHaveTextContent('Asked for: 60')
  await endsIn('December-2027')
  await fill({ 'Deduction start month': 'April-2027' })
  await endsIn('March-2028')
  await confirmed('Approve')
  await settled()
  expect(booked(suite, '903').vouchers).toMatchObject([
    { DeductionStartDate: '2027-04-01', NoOfEMI: '12', DeductionEndMonth: 'March-2028' },
  ])

  await openApp({ as: 'E1006', company: 'AMBRA', route: 'claims', suite })
  await page.getByRole('tab', { name: 'My Claims' }).click()
  await page.getByRole('article', { name: 'House Loan 903' }).getByRole('button', { name: 'View' }).click()
  await expect.element(voucher(1)).toHaveTextContent(/instalments\s*12.*April-2027.*March-2028/s)
  navigate('notificationsHistoryList')
  await button(/^Approved.*House Loan claim, ₹12,00,000, 12 instalments/).click()
  await sees('12 instalments from Apr 2027 to Mar 2028.')
})

test('a claim is rejected without a remark, and then only read from the rejected list', async () => {
  const card = 'Vikram Shetty, Car Fuel claim'
  const { settled } = await openClaim(card, { company: 'DEMO' })
  // What is no amount hinders only an approval.
  await enter(amountOf(1), '4..00')
  // A rejection does not go through the checks of amount and remark, so it succeeds with a slip in
  // the box and nothing said.
  await confirmed('Reject')
  await settled()
  await showRejected()
  await openCard(card)
  await expect.element(voucher(1)).toHaveTextContent('₹2,450')
  // A rejected claim shows what was claimed, but no approved total, since the line's own figure
  // would read as if it had been granted.
  await expect.element(popup()).not.toHaveTextContent('Approved Amount')
  expect(popup().getByRole('textbox').elements()).toEqual([])
  await expect.element(button('Approve')).not.toBeInTheDocument()
})

test('a line without its total, and approvers without names, leave the claim to its approver', async () => {
  const { settled } = await openClaim('Priya Nair, Mobile claim, ₹699', {
    company: 'DEMO',
    prepare(suite) {
      // The claimed amount is then taken from the voucher. Without that the line would not count
      // as whole, and the claim could not be opened for a decision at all.
      suite.alter('getClaimsTransactionDataForApprover', ({ table1: [line] }) => {
        line.ClaimedAmount = null
      })
      suite.alter('get_approval_list', ({ Table1: [approver] }) => {
        approver.ApproverName = null
      })
    },
  })
  await total('₹699')
  await expect.element(part('Approver Details')).toHaveTextContent(/Approver.*Level 1/s)
  await confirmed('Approve')
  await settled()
})

test('a claim whose fields were refused says why, and is decided on once all of its lines are there', async () => {
  await openClaim('Anita Joseph, Mobile', {
    company: 'DEMO',
    prepare: suite =>
      suite.trouble('claim_other_fieldConfig', { refuse: 'The form of this claim is being changed.' }),
  })
  await sees('The form of this claim is being changed.')
  // The buttons are looked up within the popup, and both have to wait for the fields, a rejection
  // no less than an approval.
  for (const name of ['Approve', 'Reject'])
    await expect.element(popup().getByRole('button', { name })).toBeDisabled()
  await tap('Retry')
  await expect.element(popup()).toHaveTextContent('Service provider')
  await expect.element(popup().getByRole('button', { name: 'Approve' })).toBeEnabled()
})
