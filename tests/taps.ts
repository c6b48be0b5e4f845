import { expect } from 'vitest'
import { type Locator, page } from 'vitest/browser'

export const button = (name: string | RegExp, within: Pick<Locator, 'getByRole'> = page) =>
  within.getByRole('button', { name, exact: true })

/** Waits for an alert that says this, and answers it: with its main button, or the one named. */
export async function told(text: string | RegExp, answer?: string) {
  const alert = page.getByRole('alertdialog')
  await expect.element(alert).toHaveTextContent(text)
  await alert.getByRole('button', { name: answer }).last().click()
}
