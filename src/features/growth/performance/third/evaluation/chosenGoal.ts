import { sessionVars } from '#base/vars'
import { type Address, navigate } from '#frame/pages'
import type { Id } from '#server/read'
import { addressOf, openedSheet } from '../openSheet'

export function openGoal(goalId: Id, address: Address) {
  sessionVars.selectedPerspectiveOptions = { goalId }
  navigate(address)
}

/** The goal that was tapped on this evaluation page. Without one, as after a reload, it leads to the dashboard. */
export function chosenGoal(from: Address) {
  const goalId = sessionVars.selectedPerspectiveOptions?.goalId
  const sheet = openedSheet(open => goalId && addressOf(open) === from)
  return sheet && goalId ? { sheet, goalId } : undefined
}
