import { sessionVars } from '#base/vars'
import { navigate } from '#frame/pages'
import { keepBeside, unsentAt } from '#frame/unsent'
import type { Id } from '#server/read'
import type { CheckInValues } from './checkIn/checkInForm'
import type { Editing } from './editor/rules'
import type { Activity, ListKind, Okr } from './okr.server'
import { currentQuarter, type Quarter } from './rules'

/** What the pages of objectives hand each other. */
interface OkrState {
  /** The user's choice. Without one the quarter that runs is shown. */
  selectedQuater?: Quarter
  /** The ids from a list's card down to the objective on show. */
  drillDownData: Id[]
  /** The kind that the full list shows. */
  listed?: ListKind
  /** The path began on the full list. */
  isFromFullList?: boolean
  /** The list that a new objective has just come to. */
  created?: ListKind
  activities?: Activity[]
  editing?: Editing
  checkIn?: { okr: Okr; entered?: CheckInValues }
  commented?: Okr
}

declare global {
  interface SessionVars {
    OkrDashboard: OkrState
  }
}

const chosenQuarter = 'quarter of objectives'

export function okrState() {
  if (!sessionVars.OkrDashboard) {
    // What was entered before the phone ended the app belongs to the quarter of then.
    sessionVars.OkrDashboard = { drillDownData: [], selectedQuater: unsentAt(chosenQuarter) as Quarter }
    keepBeside(chosenQuarter, () => sessionVars.OkrDashboard?.selectedQuater)
  }
  return sessionVars.OkrDashboard
}

export const shownQuarter = () => okrState().selectedQuater ?? currentQuarter()

export function showObjectiveDetails({ id }: Okr) {
  okrState().drillDownData = [id]
  okrState().isFromFullList = sessionVars.currentPage === 'okrCardLayout'
  navigate('okrObjectiveDetails')
}

export function openEditor(editing: Editing) {
  okrState().editing = editing
  navigate('createKraLayout')
}

export function openCheckIn(okr: Okr, entered?: CheckInValues) {
  okrState().checkIn = { okr, entered }
  navigate('okrCheckInLayout')
}
