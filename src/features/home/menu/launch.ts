import { navigate, reloadPage } from '#frame/pages'
import { popupsClose } from '#frame/popups'
import { latestFeature } from '#session/latestFeature'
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

/** What was opened in this run. */
const opened = new Set<Trigger>()

/** A later launch outdates the ones before it, whose answers may still be on their way. */
let latest = 0

/** Does what a menu entry stands for, from wherever the user asks for it. */
export async function launch(trigger: Trigger) {
  const entry = entryOf(trigger)
  const mine = ++latest
  const from = location.hash
  await entry.before?.()
  if (mine !== latest || location.hash !== from) return
  // Not earlier: after a refusal the user is still in the menu.
  popupsClose()
  if (typeof entry.lead === 'function') return entry.lead()

  // The first scan in a run has never counted.
  const counts = trigger !== 'showQRCodeBaseAttendancePage' || opened.has(trigger)
  if (counts && !uncounted.includes(trigger)) latestFeature(trigger)
  opened.add(trigger)

  const route = routeOf(entry)!
  if (from !== `#${route}`) navigate(route)
  else if (entry.before) await reloadPage()
}
