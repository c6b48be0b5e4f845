import { expect } from 'vitest'
import { page } from 'vitest/browser'
import type { Suite } from '#suite/suite'
import { openApp } from './openApp'
import { scrollTo } from './scrollTo'
import { button } from './taps'

/** Opens the details of a sample request, "Anita Joseph, Regularization, 13 March", as the manager who decides on it. */
export async function openRequest(request: string, title: string, prepare?: (suite: Suite) => void) {
  const app = await openApp({ as: 'M1001', route: 'approvals', now: '2026-03-17T06:00Z', prepare })
  const card = await scrollTo(button(new RegExp(`^Open: ${request}`)))
  await card.click()
  await button('Details').click()
  const dialog = page.getByRole('dialog', { name: title })
  await expect.element(dialog.getByRole('button', { name: 'Approve' })).toBeEnabled()
  return { ...app, dialog }
}
