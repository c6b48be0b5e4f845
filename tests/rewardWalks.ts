/*
 * Finds the tiles and cards of the rewards, and does the small steps around them: picking a
 * colleague, answering an alert and confirming in a dialog.
 */
import { expect } from 'vitest'
import { page } from 'vitest/browser'

export const tile = (name: string) =>
  page.getByRole('navigation', { name: 'Rewards' }).getByRole('button', { name })

/** The cards of given badges on show; with a text, those that hold it. */
export const cards = (hasText: string | RegExp = /./) => page.getByRole('article').filter({ hasText })

export async function pickColleague(name: string) {
  await page.getByRole('combobox', { name: 'Name or code' }).fill(name)
  await page.getByRole('option', { name: new RegExp(`^${name}`) }).click()
}

export async function expectAlert(message: string) {
  const alert = page.getByRole('alertdialog')
  // Read before the click that may close the alert; a part of its text is enough.
  await expect.element(alert).toHaveTextContent(message)
  await alert.getByRole('button').first().click()
}

export const confirmWith = (name: string | RegExp) =>
  page.getByRole('dialog').getByRole('button', { name }).click()
