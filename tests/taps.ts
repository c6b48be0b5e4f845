import { expect } from 'vitest'
import { type Locator, page } from 'vitest/browser'

// A text is the whole name, in all tests (`exact` in vite.config.ts): so it can't hit another thing too. A pattern finds a part.

type Name = string | RegExp

export const button = (name: Name, within: Pick<Locator, 'getByRole'> = page) =>
  within.getByRole('button', { name })

export const tab = (name: Name) => page.getByRole('tab', { name })

export const card = (name: Name) => page.getByRole('article', { name })

/** A request in the inbox, "Anita Joseph, Regularization, 13 March": the code stands between the person and the rest. */
export function requestCard(request: string) {
  const [name, what = ''] = request.replace(/[()]/g, '\\$&').split(/, (.*)/)
  return button(new RegExp(`^${name} (\\S+ )?${what}`))
}

export const field = (label: Name, within: Pick<Locator, 'getByLabelText'> = page) =>
  within.getByLabelText(label)

/** Waits until the page shows this, be it within a longer text. */
export const sees = (text: string | RegExp) =>
  expect.element(page.getByText(text, { exact: false }).first()).toBeVisible()

/** Waits until a field is marked with this fault. */
export const marks = (fault: string | RegExp) =>
  expect.element(page.getByRole('alert').filter({ hasText: fault }).first()).toBeVisible()

/** Waits until the alert on top says this, and answers it: with its main button, or the one named. */
export async function told(text: string | RegExp, answer?: string) {
  const alert = page.getByRole('alertdialog').last()
  await expect.element(alert).toHaveTextContent(text)
  await alert.getByRole('button', { name: answer }).last().click()
}
