import { page } from 'vitest/browser'
import type { Suite } from '#suite/suite'
import { card, tap } from './goalWalks'
import { openApp } from './openApp'

// The steps that the tests of the third and fourth generation's appraisals share.

type Cycle = 'Annual appraisal' | 'Growth review' | 'Project matrix' | 'Last year'

export const chooseCycle = (cycle: Cycle) => page.getByLabelText('Performance cycle').selectOptions(cycle)

/** Logs in at the dashboard, and chooses a cycle and a tile. */
export async function openDashboard(as: string, cycle: Cycle, tile: 'Actions' | 'Goals', suite?: Suite) {
  const app = await openApp({ as, company: 'NEXT', suite, route: 'pmsV3dashboard' })
  await chooseCycle(cycle)
  await tap(tile)
  return app
}

/** Opens a row of the lists on show. `step` is its title, such as "Goal setting". */
export async function openRow(cycle: Cycle, step: string, owner: string, tab?: 'Completed') {
  if (tab) await page.getByRole('tab', { name: tab }).click()
  await card(step, owner, cycle).getByRole('button').click()
}

export async function openSheet(
  as: string,
  cycle: Cycle,
  step: string,
  owner: string,
  suite?: Suite,
  tab?: 'Completed',
) {
  const app = await openDashboard(as, cycle, 'Actions', suite)
  await openRow(cycle, step, owner, tab)
  return app
}
