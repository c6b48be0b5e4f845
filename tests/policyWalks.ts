import { expect } from 'vitest'
import { page } from 'vitest/browser'
import { openBank } from './pensioner'
import { region } from './profile'
import { button, told } from './taps'

// Steps that the tests of the health policies share.

export const policyCard = (policy: string) => region(`Ambra ${policy}`)

export const onCard = (policy: string, action: string) => button(action, policyCard(policy))

/** Opens the user's cards, and taps a button of one. */
export async function openPolicy(
  as: string,
  policy: string,
  action: string,
  more: Parameters<typeof openBank>[1] = {},
) {
  const route = as.startsWith('P') ? 'ambraCareLayout' : 'healthCareServicesLayout'
  const app = await openBank(as, { route, ...more })
  await onCard(policy, action).click()
  return app
}

export const tickBox = (name: string | RegExp) => page.getByRole('checkbox', { name })

export const expectStep = (step: number) =>
  expect.element(page.getByRole('heading', { name: new RegExp(`^Step ${step} of 4`) })).toBeVisible()

/** Sends a step, and reads that it was saved. */
export async function saveStep() {
  await button('Next').click()
  await told('saved')
}

/** From the review to the field for the password. */
export async function submitReview() {
  await button('Submit').click()
  await page.getByRole('dialog').getByRole('button', { name: 'Submit' }).click()
  await told('A one-time password is on its way')
}
