/*
 * Carries a tapped goal from an evaluation page to the next one through
 * `sessionVars.selectedPerspectiveOptions`: `openGoal` stores the id before it navigates, and
 * `chosenGoal` reads it back and pairs it with the open sheet.
 */
import { sessionVars } from '#base/vars'
import { type Address, navigate } from '#frame/pages'
import type { AnyView } from '#frame/view'
import type { Id } from '#server/read'
import { type OpenSheet, openedSheet, sheetAddress } from '../openSheet'

export interface ChosenGoal {
  sheet: OpenSheet
  goalId: Id
}

export function openGoal(goalId: Id, address: Address) {
  sessionVars.selectedPerspectiveOptions = { goalId }
  navigate(address)
}

/** The goal that was tapped on this evaluation page. */
export function chosenGoal(host: AnyView, from: Address): ChosenGoal | undefined {
  const goalId = sessionVars.selectedPerspectiveOptions?.goalId
  // The sheet's own address must equal `from`, so an id that was stored on another kind of
  // evaluation page yields nothing here.
  const sheet = openedSheet(host, open => goalId && sheetAddress(open) === from)
  return sheet && goalId ? { sheet, goalId } : undefined
}
