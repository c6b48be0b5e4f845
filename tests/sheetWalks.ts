import type { Suite } from '#suite/suite'
import { container } from './goalWalks'
import { openApp } from './openApp'
import { button, field, tab } from './taps'

// The steps that the tests of the third and fourth generation's appraisals share.

type Tile = 'Actions' | 'Goals'
type Cycle = 'Annual appraisal' | 'Growth review' | 'Project matrix' | 'Last year'

/** With the number of what waits, once that is known. */
export const tile = (name: Tile) => button(new RegExp(`^${name}( \\d+)?$`))

export const chooseCycle = (cycle: Cycle) => field('Performance cycle').selectOptions(cycle)

/** Logs in at the dashboard, and chooses a cycle and a tile. */
export async function openDashboard(as: string, cycle: Cycle, chosen: Tile, suite?: Suite) {
  const app = await openApp({ as, company: 'NEXT', suite, route: 'pmsV3dashboard' })
  await chooseCycle(cycle)
  await tile(chosen).click()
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
