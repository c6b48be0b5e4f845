import { expect } from 'vitest'
import { page } from 'vitest/browser'

export const button = (name: string | RegExp) => page.getByRole('button', { name, exact: true })

/** Reads an alert, and closes it. */
export async function told(message: string | RegExp) {
  await expect.element(page.getByRole('alertdialog').getByText(message)).toBeVisible()
  await button('Ok').click()
}
