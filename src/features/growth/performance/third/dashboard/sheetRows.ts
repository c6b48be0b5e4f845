import { now } from '#base/clock'
import { sessionVars } from '#base/vars'
import { navigate } from '#frame/pages'
import { tell } from '#frame/popups'
import { openContainer, reviseGoalAllowed } from '../../shared/container'
import type { PmsPolicy } from '../../shared/policies'
import { type OpenSheet, type SheetRow, sheetAddress } from '../openSheet'
import { getConfigData, getListOfGoalsByAssmId } from '../sheet.server'

/** A cycle's goal sheets, by the tab that lists them. */
export const rowsOf = {
  pendingGoalsView: (cycle: string) => getListOfGoalsByAssmId(cycle, 2),
  async completedGoalsView(cycle: string): Promise<SheetRow[]> {
    const completed = await getListOfGoalsByAssmId(cycle, 3)
    return completed.map(row => ({
      ...row,
      reviseGoalAllowed: !row.IsWrittenByManager && reviseGoalAllowed(row, completed),
    }))
  },
}

const year = 365 * 86_400_000

/** What has ended so long ago isn't asked about: the list of cycles grows with the years. */
const isLongOver = ({ lstPolicyDateConfig }: PmsPolicy) =>
  lstPolicyDateConfig.length > 0 &&
  lstPolicyDateConfig.every(({ EvaluationEndDate }) => Date.parse(EvaluationEndDate) < now() - year)

export interface WaitingCycle {
  policy: PmsPolicy
  /** Its goal sheets that wait for the user. */
  count: number
}

/** The other cycles in which something waits for the user. */
export async function waitingElsewhere(): Promise<WaitingCycle[]> {
  const policies = sessionVars.newPmsDashboard?.policyDetails ?? []
  const others = policies.filter(
    one => one.AssessmentYearId !== sessionVars.pmsSelectedPolicy && !isLongOver(one),
  )
  const waiting = async (policy: PmsPolicy) => {
    const rows = await rowsOf.pendingGoalsView(policy.AssessmentYearId).catch(() => [])
    return rows.length ? [{ policy, count: rows.length }] : []
  }
  return (await Promise.all(others.map(waiting))).flat()
}

/** Opens a sheet of the chosen cycle, unless `signal` has ended meanwhile. */
export async function openRow(row: SheetRow, signal: AbortSignal) {
  const cycle = sessionVars.pmsSelectedPolicy!
  const sheet: OpenSheet = { ...row, config: await getConfigData(row) }
  const address = sheetAddress(sheet)
  if (signal.aborted) return
  if (!address) return tell('Please use web portal to view goal details.', 'Upcoming feature')
  openContainer(sheet, async () =>
    (await Promise.all([rowsOf.pendingGoalsView(cycle), rowsOf.completedGoalsView(cycle)])).flat(),
  )
  navigate(address)
}
