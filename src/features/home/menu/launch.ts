import { sessionVars } from '#base/vars'
import { latestFeature } from '#frame/latestFeature'
import { navigate, reloadPage } from '#frame/pages'
import { popupsClose } from '#frame/popups'
import { entryOf, routeOf, type Trigger } from './entries'

/** Opened without counting among the features used last. */
const uncounted: Trigger[] = [
  'fetchRosterDetails',
  'showFaceAttendance',
  'showTaxSimulator',
  'showPMSV3Dashboard',
  'showPMSDashboard',
  'showRNRModule',
  'getReferredCandidates',
  'openMyProfile',
  'showELCInitiate',
  'showManagerInitiateForm',
  'showPMLifeCycle',
  'showIntraOrgDashboard',
  'showWelfareDashboard',
  'cdsDashboardRoute',
  'sundriesDashboardRoute',
  'showPensionerDetails',
  'showFeedbackModule',
]

declare global {
  interface SessionVars {
    hasOpenedQRAttendance: boolean
  }
}

/** A later launch outdates the ones before it, whose answers may still be on their way. */
let latest = 0

/** On an entry's link. With one of these keys the browser opens it in a tab or a window of its own. */
export const launchFrom = (trigger: Trigger) => (event: MouseEvent) => {
  if (event.ctrlKey || event.metaKey || event.shiftKey) return
  event.preventDefault()
  launch(trigger)
}

/** Does what a menu entry stands for, from wherever the user asks for it. With a `notice` something waits there. */
export async function launch(trigger: Trigger, { notice }: { notice?: string } = {}) {
  const entry = entryOf(trigger)
  const mine = ++latest
  const from = location.hash
  await entry.before?.()
  if (mine !== latest || location.hash !== from) return
  if (notice !== undefined) entry.awaited?.(notice)
  // Not earlier: after a refusal the user is still in the menu.
  popupsClose()
  if (typeof entry.lead === 'function') return entry.lead()

  // The first scan after a login has never counted.
  if (trigger === 'showQRCodeBaseAttendancePage' && !sessionVars.hasOpenedQRAttendance)
    sessionVars.hasOpenedQRAttendance = true
  else if (!uncounted.includes(trigger)) latestFeature(trigger)

  const route = (notice && entry.noticed?.(notice)) || routeOf(entry)!
  // A page reads what was prepared for it when it begins. Home prepares the pensioners' page: the usual one stays.
  if (from === `#${route}` && entry.before && route !== 'home') await reloadPage()
  else navigate(route)
}
