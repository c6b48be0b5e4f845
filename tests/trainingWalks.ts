import { expect } from 'vitest'
import { page } from 'vitest/browser'
import { openApp } from './openApp'
import { button, card } from './taps'

/** Answers the question that is open. */
export const answer = (name: string) => page.getByRole('dialog').getByRole('button', { name }).click()

export const openTrainer = (options: Parameters<typeof openApp>[0] = {}) =>
  openApp({ as: 'E1005', route: 'LMSTrainerDashboardLayout', ...options })

/** From the trainer's dashboard to the menu of today's fire drill. */
export async function openFireDrill() {
  await button('Open', card('Fire drill: day shift')).click()
}

export async function startFireDrill() {
  await openFireDrill()
  await button('Start').click()
  await expect.element(button('Write journal')).toBeVisible()
}

/** A photo of one colour. */
export async function photoOf(colour: string) {
  const canvas = new OffscreenCanvas(200, 150)
  Object.assign(canvas.getContext('2d')!, { fillStyle: colour }).fillRect(0, 0, 200, 150)
  return new File([await canvas.convertToBlob({ type: 'image/jpeg' })], 'photo.jpg', { type: 'image/jpeg' })
}
