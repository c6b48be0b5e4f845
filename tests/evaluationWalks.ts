import { expect } from 'vitest'
import { type Locator, page } from 'vitest/browser'
import { answer, tap } from './goalWalks'
import { card, field } from './taps'

// The steps that the tests of the third and fourth generation's evaluations share.

export const inside = (scope: Locator, label: string | RegExp) => scope.getByLabelText(label)

/** A click waits until the field can be used; typing alone does not. */
export async function type(box: Locator, text: string) {
  await box.click()
  await box.fill(text)
}

export async function alerted(text: string | RegExp, button = 'Ok') {
  await expect.element(page.getByRole('alertdialog')).toHaveTextContent(text)
  await answer(button)
}

export async function writeComment(text: string) {
  await type(field('Your comment'), text)
  await answer('Save')
}

export async function rateCompetency(name: string, level: string, comment?: string) {
  await card(name).getByRole('button').click()
  await page.getByRole('radio', { name: new RegExp(`^${level}`) }).click()
  await answer('Continue')
  if (comment) await writeComment(comment)
  await expect.element(card(name).getByRole('button')).toHaveTextContent('Change rating')
}

export const atDashboard = () => expect.element(field('Performance cycle')).toBeVisible()

export async function submit() {
  await tap('Submit')
  await answer('Submit')
}
