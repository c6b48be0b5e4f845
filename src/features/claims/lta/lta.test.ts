/*
 * Walks through the leave travel form in a browser against a simulated service: applying, being
 * turned down, losing a reply, going back, and taking up a returned claim. DEMO and NEXT stand for
 * the two generations, which differ in payment modes and in whether a returned claim is changed or
 * made anew. Besides the screen, several tests check what the suite has stored or been asked.
 */
import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { fakeDevice } from '#device/fake'
import { backButtonHandler } from '#frame/back'
import type { Address } from '#frame/pages'
import { claimsOf, statusOf } from '#suite/claims/store'
import { told } from '#tests/claimWalks'
import { startAgain } from '#tests/comeBack'
import { openApp } from '#tests/openApp'
import { button, field, marks, sees } from '#tests/taps'

/**
 * The form asks this only for a non-taxable claim with no file, so a test that attaches one or
 * chooses "Taxable" must not call it.
 */
const sendWithoutProof = () =>
  button('Apply', page.getByRole('dialog', { name: 'Send it without a proof?' })).click()

async function addPerson(relation: string, name: string) {
  await field('Relation').selectOptions(relation)
  await field('Name').fill(name)
  await button('Add person').click()
}

// The last column is the stored payment id. The first generation offers no mode, so its empty
// choice goes out as "0". Taxable money has no exempt part, while a non-taxable 45,000 is exempt
// as a whole.
test.each([
  ['DEMO', 'Taxable', { IsTaxable: true, ExemptAmount: '0.00' }, '0'],
  ['NEXT', 'Non-taxable', { IsTaxable: false, ExemptAmount: '45000.00' }, '2'],
])('%s: a %s claim is made from the card', async (company, choice, exemption, PaymentId) => {
  const { suite } = await openApp({ as: 'E1001', company, route: 'claims' })
  await button('Apply Now: LTA').click()
  await page.getByRole('checkbox', { name: /1 Apr – 30 Sep 2026/ }).click()
  await field('From date').fill('2026-05-02')
  await field('To date').fill('2026-05-09')
  await field('Claim amount').fill('45000')
  // The employee stands in the list from the start, so it has to be emptied to bring up the second
  // message. The first comes from 45,000 against the 40,000 of the one ticked block.
  await button('Remove Priya Nair').click()
  await button('Apply').click()
  await expect.element(page.getByText('The selected blocks allow at most ₹40,000.')).toBeVisible()
  await expect.element(page.getByText('Please add at least one person.')).toBeVisible()

  await page.getByRole('checkbox', { name: /1 Oct 2026/ }).click()
  await addPerson('Self', 'Priya Nair')
  await field('Relation').selectOptions('Spouse')
  await field('Name').fill("Ken D'Souza")
  await expect.element(page.getByText('Please add the person whom you have begun to enter.')).toBeVisible()
  await button('Add person').click()
  await button('Remove Priya Nair').click()
  await field(choice).click()
  if (company === 'NEXT') await field('Payment mode').selectOptions('2')
  else expect(suite.asked('getCurrencyAndPaymentMode')).toHaveLength(0)
  fakeDevice.file = new File(['%PDF-'], 'tickets.pdf', { type: 'application/pdf' })
  await button(/Attach a proof/).click()
  await expect.element(button(/^View .*\.pdf$/)).toBeVisible()

  // The reply reports success as a whole but carries an error in its row. The error has to win,
  // and the form must keep its values for the next try.
  suite.trouble('save_apply_lta_claim', {
    reply: { Code: 1, Message: 'Success', Table1: '[{"Error":"Not yet.","Success":"Sent."}]' },
  })
  await button('Apply').click()
  await told('Not yet.')
  // Who chooses "Self" and enters no name would be left out.
  await field('Relation').selectOptions('Self')
  await button('Apply').click()
  await marks('Please add the person whom you have begun to enter.')
  // Setting the relation back to its empty choice ends the begun entry, and the claim can go.
  await field('Relation').selectOptions('Select')
  await button('Apply').click()
  await told(/has been sent for approval/)
  await expect.element(page.getByRole('article', { name: 'LTA' })).toHaveTextContent('Balance ₹35,000')
  await button('Apply Now: LTA').click()
  await sees('₹35,000')
  expect(claimsOf(suite.company(company)).at(-1)).toMatchObject({
    vouchers: [{ FromDate: '2026-05-02', PaymentId, FilePath: expect.stringMatching(/\.pdf$/) }],
    details: { exemption, persons: [{ RELATIONTYPE: 'Spouse', NAME: "Ken D'Souza" }] },
  })
})

test('where the service has no relations, it decides on a claim that names nobody', async () => {
  const { suite } = await openApp({
    as: 'E1001',
    route: 'claims',
    // Without the relations the form finds no "Self", waives its own rule that somebody must
    // travel and shows no section for persons. The refusal then has to come from the service.
    prepare: suite =>
      suite.alter('CDGetLTAEligibilityData', reply => {
        delete reply.Table2
      }),
  })
  await button('Apply Now: LTA').click()
  await page.getByRole('checkbox', { name: /1 Apr – 30 Sep 2026/ }).click()
  await expect.element(button('Add person')).not.toBeInTheDocument()
  await field('From date').fill('2026-05-02')
  await field('To date').fill('2026-05-09')
  await field('Claim amount').fill('38000')
  await button('Apply').click()
  await sendWithoutProof()
  await told('The journey needs a person.')
  backButtonHandler()
  await button('Keep').click()
  expect(suite.last('save_apply_lta_claim')).toMatchObject({ ClaimAmount: '38000.00' })
})

test('a claim whose answer got lost stands once, and leads back as any other', async () => {
  const { suite } = await openApp({ as: 'E1001', route: 'claims' })
  await button('Apply Now: LTA').click()
  await page.getByRole('checkbox', { name: /1 Oct 2026/ }).click()
  await field('From date').fill('2026-05-02')
  // The block from October was the only one ticked and does not hold 2 May, so the date puts the
  // block from April in its place.
  await expect.element(page.getByRole('checkbox', { name: /1 Oct 2026/ })).not.toBeChecked()
  await field('To date').fill('2026-05-09')
  await field('Claim amount').fill('38000')
  // These two clicks undo that choice: April goes off and October on. The form itself lets this
  // pass, and the refusal comes only after sending.
  await page.getByRole('checkbox', { name: /1 Apr – 30 Sep 2026/ }).click()
  await page.getByRole('checkbox', { name: /1 Oct 2026/ }).click()
  await button('Apply').click()
  await sendWithoutProof()
  await told('Please select the block in which the journey began.')
  await page.getByRole('checkbox', { name: /1 Apr – 30 Sep 2026/ }).click()
  await page.getByRole('checkbox', { name: /1 Oct 2026/ }).click()
  suite.trouble('save_apply_lta_claim', { isLost: true })
  await button('Apply').click()
  await sendWithoutProof()
  await told('Claim applied successfully')
  await expect.element(button('Apply Now: LTA')).toBeVisible()
  // New ids lie above 5000, as the 5001 further down shows, so one hit means that the claim was
  // not stored twice.
  expect(claimsOf(suite.company('DEMO')).filter(({ id }) => Number(id) > 5000)).toHaveLength(1)
})

test('back asks before it loses what was entered, and only then', async () => {
  await openApp({ as: 'E1001', route: 'claims' })
  const open = button('Apply Now: LTA')
  await open.click()
  await expect.element(field('To place')).toBeVisible()
  // Nothing has been entered yet, and the employee who is listed from the start does not count, so
  // the form closes without a question.
  backButtonHandler()
  await open.click()
  await field('Name').fill('Priya Nair')
  backButtonHandler()
  await button('Discard', page.getByRole('dialog', { name: 'Discard what you have entered?' })).click()
  await expect.element(open).toBeVisible()
})

/**
 * Opens the returned claim of 28,400 from the history while the payment modes are held back;
 * `tellModes` lets their answer through. The first generation does not ask for them, so its test
 * leaves that function alone.
 */
async function openReturned(company: string) {
  const app = await openApp({ as: 'E1001', company, route: 'claims' })
  const tellModes = app.suite.hold('getCurrencyAndPaymentMode')
  await button('View Transaction History').click()
  await button(/^LTA, ₹28,400/).click()
  return { ...app, tellModes }
}

test('NEXT: a returned claim opens with its remark, and is sent again under its own id', async () => {
  const { suite, tellModes } = await openReturned('NEXT')
  await told(/Only the air fare is exempt/)
  await expect.element(field('Non-taxable')).toBeChecked()
  await expect.element(field('Taxable')).toBeDisabled()
  // The pattern leaves out the button of the attached ticket, so the count is that of the
  // travellers.
  expect(button(/^Remove (?!Flight)/).elements()).toHaveLength(1)
  await button('View Flight-tickets.pdf').click()
  await expect
    .poll(() => suite.last('downloadAttachment'))
    .toMatchObject({ ClaimTypeID: '6', ClaimSubTypeID: 0, ClaimID: '6' })
  await expect.element(page.getByText('File downloaded successfully')).toBeVisible()
  backButtonHandler()

  await field('Exempt amount').fill('21000')
  await button('Apply').click()
  // The modes arrive only after "Apply" was pressed. The form waits for them before it sends, so
  // the payment is stored as the id "2".
  tellModes()
  await told('Your LTA claim 450 has been sent for approval.')
  const company = suite.company('NEXT')
  const claim = claimsOf(company).find(({ id }) => id === '450')!
  expect(statusOf(company, claim)).toBe('Pending')
  expect(claim).toMatchObject({
    vouchers: [
      { FromDate: '2026-11-26', ToDate: '2026-12-03', PaymentId: '2', FilePath: 'Flight-tickets.pdf' },
    ],
    details: { exemption: { IsTaxable: false, ExemptAmount: '21000.00' } },
  })

  // The same `suite` is handed on, so the approver sees the claim that was just sent.
  await openApp({ as: 'M1001', company: 'NEXT', route: 'approvals', suite })
  await button(/^Priya Nair E1001 LTA claim, ₹28,400/).click()
  await button('Details').click()
  await expect
    .element(page.getByRole('article', { name: 'Voucher 1' }))
    .toHaveTextContent(/26 Nov.*Kochi.*Priya Nair \(Self\).*Exempt amount\s*₹21,000/)
})

test('DEMO: a returned claim is only read, and a new one begins with its values', async () => {
  const { suite } = await openReturned('DEMO')
  await expect.element(field('To place')).toHaveValue('Kochi')
  await sees(/Only the air fare is exempt.*Please make a new claim/s)
  await expect.element(field('Exempt amount')).toHaveValue('0')
  await expect.element(button('Apply')).not.toBeInTheDocument()
  await expect.element(button('Cancel claim')).toBeVisible()
  backButtonHandler()
  await button(/^LTA, ₹28,400/).click()
  await button('New claim with these details').click()
  // The new claim takes over the values but not the ticket. With "Non-taxable" chosen, the exempt
  // part follows the amount, here 21,000.
  await expect.element(button('View Flight-tickets.pdf')).not.toBeInTheDocument()
  await field('Non-taxable').click()
  await field('Claim amount').fill('21000')
  await button('Apply').click()
  await sendWithoutProof()
  await told(/Your LTA claim 5001 has been sent for approval/)
  expect(claimsOf(suite.company('DEMO')).at(-1)).toMatchObject({
    vouchers: [{ ToPlace: 'Kochi', ClaimAmount: '21000.00' }],
    details: {
      exemption: { IsTaxable: false, ExemptAmount: '21000.00' },
      persons: [{ RELATIONTYPE: 'Self' }],
    },
  })
  backButtonHandler()
  await expect.element(button(/^Meals, ₹350/)).toBeVisible()
  await expect.element(button(/^LTA, ₹28,400/)).not.toBeInTheDocument()
  await button('View Transaction History').click()
  await button(/^LTA, ₹28,400/).click()
  await button('New claim with these details').click()
  // By now a later claim exists, so one more needs a yes. Declined, the old claim stays as it was.
  await button('Cancel', page.getByRole('dialog', { name: 'Claim this journey once more?' })).click()
  backButtonHandler()
  await button(/^LTA, ₹21,000/).click()
  await button('Cancel claim').click()
  await field('Remarks', page.getByRole('dialog')).fill('We stay at home')
  await button('Cancel it').click()
  await told('The claim has been cancelled.')
  await expect.element(button(/^LTA, ₹21,000/)).toHaveTextContent('Cancelled')
  backButtonHandler()
  await expect.element(button(/^LTA, ₹28,400/)).toHaveTextContent('Returned')
})

test('a person whose name has come back can still be put right', async () => {
  await openApp({ as: 'E1001', route: 'claims' })
  await button('Apply Now: LTA').click()
  await field('Relation').selectOptions('Spouse')
  await field('Name').fill('Ken Nair')
  // The app starts again at the same address, with the `#` taken off. The half-entered person must
  // survive that, along with the form's knowledge that it is not in the list yet.
  await startAgain({ as: 'E1001', route: location.hash.slice(1) as Address })
  await expect.element(field('Name')).toHaveValue('Ken Nair')
  await expect.element(field('Relation')).toHaveDisplayValue(/Spouse/)
  await button('Apply').click()
  await marks('Please add the person whom you have begun to enter.')
  await field('Relation').selectOptions('Son')
  await button('Add person').click()
  await expect.element(page.getByRole('listitem').filter({ hasText: 'Ken Nair' })).toHaveTextContent('Son')
})
