import { expect } from 'vitest'
import { page } from 'vitest/browser'
import { openApp } from './openApp'
import { pressInCard } from './scrollTo'

/**
 * Opens the details of a request, "Anita Joseph, Regularization, 13 March", as the manager who decides on it. The samples
 * wait on their day; with the demo company of a walk it is one that this has just sent.
 */
export async function openRequest(
  request: string,
  title: string,
  opened: Parameters<typeof openApp>[0] = {},
) {
  const now = opened.suite ? undefined : '2026-03-17T06:00Z'
  const app = await openApp({ as: 'M1001', route: 'approvals', now, ...opened })
  await pressInCard(request, 'Details')
  const dialog = page.getByRole('dialog', { name: title })
  await expect.element(dialog.getByRole('button', { name: 'Approve' })).toBeEnabled()
  return { ...app, dialog }
}
