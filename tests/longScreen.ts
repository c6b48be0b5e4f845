import { onTestFinished } from 'vitest'
import { page } from 'vitest/browser'

/** The home page fetches what stands below the first screen once somebody scrolls there. On this one nobody has to. */
export async function longScreen() {
  await page.viewport(390, 3000)
  onTestFinished(() => page.viewport(390, 844))
}
