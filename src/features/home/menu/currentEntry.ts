import { header } from '#frame/header'
import type { MenuKey } from '#frame/routes'
import { type MenuEntry, routeOf, type Trigger } from './entries'

/** The entry that each menu key of the header's table marks. */
const byMenuKey: Record<MenuKey, Trigger> = {
  home: 'showHome',
  employee_search: 'showEmployeeSearch',
  leaves: 'showLeave',
  approvals: 'showApprovals',
  notification: 'showApprovals',
  attendance: 'showAttendanceManagement',
  teamAttendance: 'showTeamAttendance',
  holiday: 'showHolidayList',
  pay_slips: 'showPaySlips',
  tax: 'showTaxation',
  investmentDashboard: 'showInvestentDashboard',
  tweets: 'showTweets',
  help_desk: 'showHelpDesk',
  claims: 'showClaims',
  claims_new: 'showNewCLaims',
  pms: 'showPMSDashboard',
  travel: 'showTravel',
  LMS: 'launchKelvoLearnApp',
}

/** Whether the page on show is an entry's own, or one of its feature's further pages. */
export const isCurrentEntry = (entry: MenuEntry) =>
  location.hash === `#${routeOf(entry)}` ||
  (!!header.value.selected && byMenuKey[header.value.selected] === entry.trigger)
