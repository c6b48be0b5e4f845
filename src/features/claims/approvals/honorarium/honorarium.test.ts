/*
 * Walks honorarium requests and claims through their approval popups in a browser, against a suite
 * that answers the server's calls and keeps what was booked. The first walk hands one suite along:
 * the request approved by two people there is followed by the claim for the same course, so its
 * steps must stay in order. Shorter walks cover a PF index that comes back after a restart, the
 * labels of four course claims, an approval tapped during a pending lookup, and a rejection.
 */
import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { backButtonHandler } from '#frame/back'
import { isCovered } from '#frame/loader'
import { acceptDisclaimers, download, part, savedAs, startAllowance, upload } from '#tests/allowanceWalks'
import { booked, enter, openCard, openClaim, popup, tap, textBox } from '#tests/claimApprovalWalks'
import { fill } from '#tests/claimWalks'
import { startAgain } from '#tests/comeBack'
import { button, field, marks, sees } from '#tests/taps'

const pfIndex = () => textBox('Approver PF Index')

test('a course goes from its request over two approvers to its approved claim', async () => {
  const { suite } = await startAllowance('Honorarium Request')
  await page.getByRole('radio', { name: 'Membership Fee Renewal' }).click()
  await field('Course Name').fill('Guild')
  await page.getByRole('option', { name: 'Guild of Risk Managers' }).click()
  await acceptDisclaimers()
  await button('Submit').click()
  await savedAs(/Your request has been submitted/)

  const request = 'Priya Nair, Honorarium Request'
  const first = await openClaim(request, { suite })
  await expect.element(part('Claim Details')).toHaveTextContent('Guild of Risk Managers')
  await tap('Approve')
  await sees('Please enter the PF index of the next approver.')
  // What is typed passes the field's filter before it is judged: '12 34567890' loses its space and
  // is looked up as 1234567890, 'E1002' becomes 1002, and eleven digits break the limit of ten.
  for (const [typed, fault] of [
    ['12 34567890', 'No approver has this PF index.'],
    ['12345678901', 'Please enter at most 10 characters.'],
    ['E1002', 'No approver has this PF index.'],
    ['5001', 'You cannot name yourself.'],
  ] as const) {
    await enter(pfIndex(), typed)
    await sees(fault)
    await expect.element(button('Approve')).toBeDisabled()
  }
  // The first lookup shows that the space was gone before the query was sent, not merely hidden in
  // the field.
  expect(suite.asked('getEmployeeByPfIndex')[0]!.query).toEqual({ pfIndex: '1234567890' })
  await expect.element(part('Approval Hierarchy')).toHaveTextContent('Sanjay Kulkarni')
  await textBox('Find who decides after you').fill('Deepa')
  await page.getByRole('option', { name: /Deepa Menon/ }).click()
  // The picked colleague's code is reduced to its digits, which leaves 1001 in the field.
  await expect.element(pfIndex()).toHaveValue('1001')
  await tap('Approve')
  await marks('Please enter remarks!')
  await textBox('Approver-1 Remark').fill('Of use for the branch')
  // Spaces count too: 'Of use for the branch' has 21 characters.
  await sees('(21 / 300)')
  await tap('Approve')
  await sees('Deepa Menon decides next.')
  // The confirmation brings a second Approve button, which comes after the popup's own in the
  // page, hence `last()`.
  await page.getByRole('button', { name: 'Approve' }).last().click()
  await first.settled()

  const second = await openClaim(request, { as: 'H1001', suite })
  await expect.element(popup()).toHaveTextContent(/Approver-1 Remark\s*Of use for the branch/)
  // Once the first approval is on record, the popup shows that approver's remark and no longer
  // asks who decides next.
  await expect.element(pfIndex()).not.toBeInTheDocument()
  await textBox('Approver-2 Remark').fill('Agreed')
  await tap('Approve')
  await second.settled()

  // The claim is made in the same suite, where the request for this course has just been approved.
  await startAllowance('Honorarium', { suite })
  await fill({
    'Course Name': 'Guild of Risk Managers',
    'Receipt No./Invoice No': 'G-1',
    'Date of Renewal': '2026-12-01',
    'Passing Date': '2026-12-02',
    'Date of Fees Paid': '2026-12-01',
    'Course Fee / Renewal Fees': '4000',
  })
  await upload('Upload', 'receipt.pdf')
  await acceptDisclaimers()
  await button('Submit').click()
  await savedAs('Honorarium submitted successfully.')

  const claim = await openClaim('Priya Nair, Honorarium claim', { suite })
  // The uploaded receipt has its own name as its content, so reading that name back proves the
  // approver gets the claimant's file.
  expect(await (await download(/^View 1_/)).file.text()).toBe('receipt.pdf')
  await expect.element(button(/^Remove/)).not.toBeInTheDocument()
  await textBox('Approver Remark').fill('Paid in full')
  // One tick among several is not enough: `mayApprove` holds the button until the whole list is
  // accepted.
  await part('Disclaimer').getByRole('checkbox').last().click()
  await expect.element(button('Approve')).toBeDisabled()
  await sees('Tick every disclaimer to approve.')
  await expect.element(part('Disclaimer')).toHaveTextContent(/The claimant has declared this.*“/s)
  await acceptDisclaimers()
  await upload('Attach a file', 'note.pdf')
  await tap('Approve')
  await claim.settled()
  // The path in `approverFile` shows that the approver's own attachment travelled with the
  // decision.
  expect(booked(suite, '5002')).toMatchObject({
    status: 'Approved',
    details: { approverFile: expect.any(String) },
  })
})

test('the next approver whose index has come back is looked up, and can be changed', async () => {
  const { suite } = await startAllowance('Honorarium Request')
  await page.getByRole('radio', { name: 'Membership Fee Renewal' }).click()
  await field('Course Name').fill('Guild')
  await page.getByRole('option', { name: 'Guild of Risk Managers' }).click()
  await acceptDisclaimers()
  await button('Submit').click()
  await savedAs(/Your request has been submitted/)
  const request = 'Priya Nair, Honorarium Request'
  await openClaim(request, { suite })
  await enter(pfIndex(), '5001')
  await sees('You cannot name yourself.')

  // Nothing is typed between the restart and the message, so the message proves that the index was
  // restored and looked up without the field being left.
  await startAgain({ as: 'M1001', company: 'AMBRA', route: 'approvals', suite })
  await button(/^Claim Reimbursement \d+$/).click()
  await openCard(request)
  await sees('You cannot name yourself.')
  await enter(pfIndex(), '9001')
  await sees('Deepa Menon')
})

const dates = ['Passing Date', 'Date of Fees Paid', 'Approval Obtained From']
const withHonorarium = ['Honorarium Amount', 'Course Fee']

test.each([
  [
    'Vikram Shetty, Honorarium claim, ₹54,450',
    ['Date of Exam', ...dates, ...withHonorarium, 'Expenses on Books'],
  ],
  [
    'Arjun Rao, Honorarium claim, ₹9,400',
    ['Date of Renewal', ...dates, ...withHonorarium, 'Expenses on Books'],
  ],
  [
    'Arjun Rao, Honorarium claim, ₹2,800',
    ['Date of Exam / Date of Renewal', ...dates, 'Course Fee / Renewal Fees'],
  ],
  [
    'Vikram Shetty, Honorarium claim, ₹7,500',
    ['Maintenance Fee for year', 'Approval Obtained From', ...withHonorarium],
  ],
])('%s has the layout of its course type', async (card, labels) => {
  await openClaim(card)
  await expect.element(part('Claim Details')).toBeVisible()
  const onShow = [...part('Claim Details').element().querySelectorAll('dt')].map(label => label.textContent)
  // The first four labels and the last one are cut off; the rest must match in order as well as in
  // wording.
  expect(onShow.slice(4, -1)).toEqual(labels)
  // Of these four claims, the one over ₹54,450 alone has a bond.
  expect(part('Bond').elements()).toHaveLength(card.endsWith('54,450') ? 1 : 0)
  // The one without disclaimers can be approved at once.
  const approve = expect.element(button('Approve'))
  await (card.endsWith('2,800') ? approve.toBeEnabled() : approve.toBeDisabled())
})

test('the claimant’s reimbursements open above the claim, and an approval covers the page while the next approver is still looked up', async () => {
  const { suite, settled } = await openClaim('Vikram Shetty, Honorarium Request')
  await textBox('Approver-1 Remark').fill('Of use for the branch')
  await tap('View Reimbursement')
  await sees(/Claim Id 926/)
  // Closes the reimbursements as the back button would, which leaves the claim open beneath them.
  backButtonHandler()
  // The hold must be in place before the index is typed. `check()` then waits for the answer, and
  // the page has to stay covered meanwhile, or a second tap could start another decision.
  const release = suite.hold('getEmployeeByPfIndex')
  await pfIndex().fill('9001')
  await tap('Approve')
  expect(isCovered()).toBe(true)
  release()
  await sees('Deepa Menon decides next.')
  await page.getByRole('button', { name: 'Approve' }).last().click()
  await settled()
})

test('a request is rejected without a PF index or its course’s name, but not without a remark', async () => {
  const { suite, settled } = await openClaim('Vikram Shetty, Honorarium Request', {
    // A request without a course name still opens as long as it has a type.
    prepare: suite =>
      suite.alter('getHonorariumClaimRequestDetail', ([request]) => {
        request.CourseName = null
      }),
  })
  // A lone dash does not pass as a remark.
  await textBox('Approver-1 Remark').fill('-')
  await tap('Reject Claim')
  await marks('Please enter remarks!')
  await textBox('Approver-1 Remark').fill('Not this year')
  await tap('Reject Claim')
  await settled()
  expect(booked(suite, '926').status).toBe('Rejected')
})
