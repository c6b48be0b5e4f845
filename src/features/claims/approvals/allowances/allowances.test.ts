/*
 * Walks an approver through monthly, entertainment and out-of-pocket claims in a browser. A test
 * opens a claim with openClaim, whose prepare step may alter replies before the popup asks for
 * them, then works the popup and compares the screen with the requests sent and the claim as
 * booked. Failures are set through suite.trouble before the tap that is to meet them. The monthly
 * figures follow from the rounding and caps in monthAmounts.ts, so a change there shows up here.
 */
import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { decide, findRequest } from '#suite/requests'
import { box, download, part } from '#tests/allowanceWalks'
import { booked, enter, openClaim, popup, tap, textBox } from '#tests/claimApprovalWalks'
import { told } from '#tests/claimWalks'
import { button, marks, sees } from '#tests/taps'

const fuel = () => textBox('Total Amount')
/**
 * Matches part of the popup's text, so the reminder or the total under the rows is enough to
 * satisfy it.
 */
const payable = (text: string) => expect.element(popup()).toHaveTextContent(`Total Amount Payable ${text}`)

test('a 5-in-1 claim loses its higher scale and some fuel; what is payable on screen is booked', async () => {
  const { suite, settled } = await openClaim('Vikram Shetty, 5-in-1', {
    prepare: suite =>
      suite.alter('getMonthlyClaimDetails', ({ table1 }) => {
        // One saved disclaimer, left unticked: the popup has to show exactly this one, as the
        // claimant left it, and not the whole defined list.
        table1[0].ObjDisclaimerList = [{ id: '2', isCheck: false }]
        table1[0].LeaveTravel = { ClaimAmount: 35_000, Persons: null }
      }),
  })
  // The leave travel of 35,000 is told apart from this total and is not added to it.
  await payable('₹6,337')
  // It stands beside the button that approves it, too.
  expect(popup().getByText('and ₹35,000 leave travel').elements()).toHaveLength(2)
  await expect.element(box(/^I will repay/)).not.toBeChecked()
  expect(part('Disclaimer').getByRole('checkbox').elements()).toHaveLength(1)
  await box('Claiming at higher scale').click()
  // Fuel falls from 5,343 to 4,293 and the other rows from 994 to 800, which makes 5,093.
  await payable('₹5,093')
  await expect.element(popup()).not.toHaveTextContent('Scale II')
  await box('Claiming at higher scale').click()
  await expect.element(part('Claim Details')).toHaveTextContent(/Scale II.*15/s)
  // Off, on and off again: the steps below run without the higher scale.
  await box('Claiming at higher scale').click()

  await enter(fuel(), '6000')
  // The ceiling is the claimed fuel amount even with the higher scale off, so the box goes back to
  // 5343 and not to 4293.
  await told('Total Amount value should be less than or equal to 5343.')
  await expect.element(fuel()).toHaveValue('5343')
  await enter(fuel(), '')
  await marks('Total Amount can not be empty.')
  // With the fuel box empty, Approve only moves the focus there and sends nothing.
  await tap('Approve')
  await expect.element(fuel()).toHaveFocus()
  await enter(fuel(), '4000')
  // 4,000 of fuel and the 800 that the other rows come to at the lower scale.
  await payable('₹4,800')
  await tap('Approve')
  await marks('Please enter remarks!')
  await textBox("Approver's Remarks").fill('Not at the higher scale')

  // The root ids are fetched before the decision is sent, so a refusal here must leave
  // ClaimApproval_V2 unasked. The next tap goes through with the same entries.
  suite.trouble('CheckVocherRootID', { refuse: 'No id is free.' })
  await tap('Approve')
  await told('No id is free.')
  expect(suite.asked('ClaimApproval_V2')).toEqual([])
  await tap('Approve')
  await told('The claim has been approved.')
  await settled()
  expect(suite.last('CheckVocherRootID')).toEqual({ claimID: 152, rootId: 1 })
  expect(booked(suite, '931')).toMatchObject({ status: 'Approved', total: '4800.00' })
})

test('a 3-in-1 claim without a vehicle has no higher scale, and is lowered', async () => {
  const { suite, settled } = await openClaim('Arjun Rao, 3-in-1', {
    prepare: suite => {
      // Without sub types there are no names from the set-up, and the rows have to stand under
      // their own.
      for (const key of ['claim_get_sub_type_ms', 'claim_get_sub_type'])
        suite.trouble(key, { reply: { code: 0, message: 'No data found' } })
    },
  })
  await sees('No Vehicle')
  await expect.element(box('Claiming at higher scale')).not.toBeInTheDocument()
  await tap('Reject')
  await marks('Please enter remarks!')
  // Rejecting needs a remark too, but the note about a lesser amount belongs only to a month that
  // has been lowered.
  await expect.element(popup()).not.toHaveTextContent('Please say why it is less')
  await enter(fuel(), '1000')
  await payable('₹1,800')
  await sees('Please say why it is less')
  await textBox("Approver's Remarks").fill('Less fuel')
  await tap('Approve')
  await told('The claim has been approved.')
  await settled()
  expect(booked(suite, '932').total).toBe('1800.00')
})

// The last column is the remark as it is sent. The same text is typed in all four cases: the
// entertainment box drops the exclamation mark, the out-of-pocket box keeps it.
test.each([
  ['Vikram Shetty, Entertainment', '933', 'Approve', 'Approved', 'As agreed'],
  ['Vikram Shetty, Entertainment', '933', 'Reject', 'Rejected', 'As agreed'],
  ['Arjun Rao, Out of Pocket', '934', 'Approve', 'Approved', 'As agreed!'],
  ['Arjun Rao, Out of Pocket', '934', 'Reject', 'Rejected', 'As agreed!'],
])('%s (%s): "%s" needs a remark', async (card, id, decision, status, Remark) => {
  const { suite, settled } = await openClaim(card)
  await expect.element(box(/^I have spent this amount/)).toBeChecked()
  // Spaces alone count as no remark.
  await textBox(/^Approver Remark/).fill('  ')
  await tap(decision)
  await marks('Please enter remarks!')
  await textBox(/^Approver Remark/).fill('As agreed!')
  await tap(decision)
  await told(/^The claim has been/)
  await settled()
  // The list must match in length as well, so this also proves that the first tap, with the blank
  // remark, sent nothing.
  expect(suite.asked('ClaimApproval_V2').map(({ body }) => body)).toMatchObject([{ ClaimID: id, Remark }])
  expect(booked(suite, id).status).toBe(status)
})

test('a card that doesn’t name the claimant leads to the claimant’s own figures', async () => {
  const { suite } = await openClaim('Arjun Rao, Out of Pocket', {
    prepare: suite =>
      suite.alter('getApprovalList', ({ Table1 }) => {
        // With no code on the card, the claimant has to come from the claim itself.
        for (const row of Table1) row.employeeCode = null
      }),
  })
  await expect.element(part('Disclaimer')).toBeVisible()
  // Polled, because the eligibility can only be asked for once the claimant is known.
  await expect
    .poll(() => suite.last('claim_eligibility_detail'))
    .toMatchObject({
      EmpCode: 'E1009',
      IsApproverPage: 'Y',
    })
  expect(suite.last('claim_get_sub_type_ms')).toMatchObject({ isApprover: true, employeeCode: 'E1009' })
})

test('both files of an out-of-pocket claim download', async () => {
  await openClaim('Arjun Rao, Out of Pocket')
  expect((await download(/^View Approved-note/)).name).toBe('Approved-note.pdf')
  expect((await download(/^View Attendance-sheet/)).name).toBe('Attendance-sheet.pdf')
})

test('an entertainment claim is decided on without its approvers, and shows the claimant’s history', async () => {
  const { suite } = await openClaim('Vikram Shetty, Entertainment', {
    prepare(suite) {
      findRequest(suite.company('AMBRA'), booked(suite, '933').requestId)!.details!.isViolation = true
      // The list of approvers is not among the grounds of the decision, so its failure must leave
      // Approve enabled.
      suite.trouble('ambraClaimApproverList', { status: 500 })
    },
  })
  await expect.element(part('Claim Details')).toHaveTextContent(/₹2,750.*Scale II.*Sanjay Kulkarni/s)
  expect(suite.asked('bindEntertainmentHistoryDetails')[0]!.query).toEqual({ employeeCode: 'E1004' })
  await expect.element(button('Approve')).toBeEnabled()
  await tap('View Eligibility')
  await expect.element(page.getByRole('dialog', { name: 'Eligibility' })).toHaveTextContent('₹48,000')
})

test('an approval that has arrived without an answer closes the request', async () => {
  const { suite } = await openClaim('Arjun Rao, Out of Pocket')
  await textBox(/^Approver Remark/).fill('As agreed')
  // The decision is booked but its reply never comes. The popup has to find out that it arrived,
  // and close.
  suite.trouble('ClaimApproval_V2', { isLost: true })
  await tap('Approve')
  await expect.element(popup()).not.toBeInTheDocument()
  expect(booked(suite, '934').status).toBe('Approved')
})

test('an approval that got lost is no success where the claim was rejected on another phone', async () => {
  const { suite } = await openClaim('Arjun Rao, Out of Pocket')
  await textBox(/^Approver Remark/).fill('As agreed')
  // The claim is decided elsewhere before the tap. After the 504 it is no longer pending, yet its
  // status is not the one asked for, so the popup must not take that for its own success.
  decide(suite.company('AMBRA'), booked(suite, '934').requestId!, { status: 'Rejected', by: 'M1001' })
  suite.trouble('ClaimApproval_V2', { status: 504 })
  await tap('Approve')
  await expect.element(page.getByRole('alertdialog')).toHaveTextContent(/know yet whether it has arrived/)
})
