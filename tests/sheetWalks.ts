import type { Suite } from '#suite/suite'
import { container, tap } from './goalWalks'
import { openApp } from './openApp'
import { field, tab } from './taps'

// The steps that the tests of the third and fourth generation's appraisals share.

type Cycle = 'Annual appraisal' | 'Growth review' | 'Project matrix' | 'Last year'

export const chooseCycle = (cycle: Cycle) => field('Performance cycle').selectOptions(cycle)

/** Logs in at the dashboard, and chooses a cycle and a tile. */
export async function openDashboard(as: string, cycle: Cycle, tile: 'Actions' | 'Goals', suite?: Suite) {
  const app = await openApp({ as, company: 'NEXT', suite, route: 'pmsV3dashboard' })
  await chooseCycle(cycle)
  await tap(tile)
  return app
}

/** Opens a row of the lists on show. `step` is its title, such as "Goal setting". */
export async function openRow(cycle: Cycle, step: string, owner: string, list?: 'Completed') {
  if (list) await tab(list).click()
  await container(step, owner, cycle).getByRole('button').click()
}

export async function openSheet(
  as: string,
  cycle: Cycle,
  step: string,
  owner: string,
  suite?: Suite,
  list?: 'Completed',
) {
  const app = await openDashboard(as, cycle, 'Actions', suite)
  await openRow(cycle, step, owner, list)
  return app
}
