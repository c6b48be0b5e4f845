/*
 * Walks through a furniture claim in a real browser against a simulated server, the suite. A test
 * starts the claim, ticks its disclaimers, submits and then checks what the page shows or what the
 * suite was asked. The suite can also be told to refuse, fail or lose an answer, or to change it.
 */
import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { claimsOf } from '#suite/claims/store'
import { decide } from '#suite/requests'
import {
  acceptDisclaimers,
  box,
  onClaim,
  openType,
  part,
  savedAs,
  startAllowance,
} from '#tests/allowanceWalks'
import { told } from '#tests/claimWalks'
import { openApp } from '#tests/openApp'
import { button, sees } from '#tests/taps'

const type = 'Furniture Maintenance'
/**
 * The sum is written here without a separator, while the claim's details show it as ₹9,000.
 */
const sentence = () => page.getByText(/I therefore request that an amount of Rs.\s+9000\s+may be reimbursed/)

test('the last disclaimer brings the request, which can be sent once, and again when returned', async () => {
  const { suite } = await startAllowance(type)
  // The dots in the pattern stand for the brackets around the total. The list has to be opened by
  // this click before its rows can be seen.
  await page
    .getByText(/^List of Furnitures .Total Cost of Furniture held: ₹66,300.50.: .*Dining chair/)
    .click()
  await expect.element(page.getByRole('rowheader', { name: /Dining chair/ })).toBeVisible()
  // The s flag lets `.*` run across line breaks between the cells.
  await expect.element(part('Reimbursement History')).toHaveTextContent(/FM-77120.*₹8,500/s)
  await expect.element(part('Personal Details')).toHaveTextContent(/1001.*Priya Nair/s)
  await box(/^I hold/).click()
  // One of two disclaimers is ticked, so neither the sentence nor the button may be ready yet.
  await expect.element(sentence()).not.toBeInTheDocument()
  await expect.element(button('Submit')).toBeDisabled()
  await box(/^I have kept/).click()
  await expect.element(sentence()).toBeVisible()
  await button('Submit').click()
  await savedAs(/Claim Id: 5001/)
  // The first claim has used up the entitlement, so opening the type again must bar a second one.
  await openType(type)
  await sees('You have no entitlement left to claim in this year.')
  await page.getByText('Back').click()
  await onClaim(`${type} 5001`, 'Details')
  await sees(/Total Amount Claimed\s*₹9,000/)
  await expect.element(button('Submit')).not.toBeInTheDocument()

  const bank = suite.company('AMBRA')
  // The claim just sent is the last of the list, which is why both `!` hold.
  decide(bank, claimsOf(bank).at(-1)!.requestId!, { status: 'Returned', by: 'M1001' })
  // The app is opened anew on the same suite, so it finds the returned claim. Sending that again
  // keeps the number 5001.
  await openApp({ as: 'E1001', company: 'AMBRA', route: 'claims', suite })
  await onClaim(`${type} 5001`, 'Continue')
  await acceptDisclaimers()
  await button('Submit').click()
  await savedAs(/Claim Id: 5001/)
})

test('a claim whose answer got lost counts as sent', async () => {
  const { suite } = await startAllowance(type)
  await acceptDisclaimers()
  // Set after the disclaimers and before Submit, so the loss hits the save.
  suite.trouble('save_apply_furniture_claim', { isLost: true })
  await button('Submit').click()
  await told('Your claim has been saved.')
  // A single request shows that the form did not send the claim a second time to make up for the
  // lost answer.
  expect(suite.asked('save_apply_furniture_claim')).toHaveLength(1)
})

test('without a rent recovery nothing can be submitted', async () => {
  await startAllowance(type, { as: 'E1005' })
  await told(/absence of Furniture Rent Recovery/)
  await expect.element(button('Submit')).not.toBeInTheDocument()
  // This reads the page at once without waiting, so it must come after the message has appeared.
  expect(page.getByRole('checkbox').elements()).toEqual([])
})

// isFurnitureFFRValid bars on an answer of 0; a refusal with these words must not be taken for
// one.
test('an answer that says nothing of the rent recovery bars nobody', async () => {
  await startAllowance(type, {
    prepare: suite => suite.trouble('is_furniture_FFR_valid', { refuse: 'No records found.' }),
  })
  await acceptDisclaimers()
  await expect.element(button('Submit')).toBeEnabled()
})

test.each(['is_furniture_FFR_valid', 'get_EnableDateBy_ClaimType'])(
  'Submit waits for %s, and for no disclaimer where there is none',
  async key => {
    await startAllowance(type, {
      prepare(suite) {
        suite.trouble(key, { status: 500 })
        // With no disclaimers to tick, the failed request is the one thing left that can hold
        // Submit back.
        suite.alter('claim_get_sub_type_ms', () => ({ disclaimerList: [] }))
      },
    })
    // Retry shows that the request has failed, so the disabled button is checked after the failure
    // and not during the load.
    await expect.element(button('Retry')).toBeVisible()
    await expect.element(button('Submit')).toBeDisabled()
    await button('Retry').click()
    await expect.element(button('Submit')).toBeEnabled()
  },
)
