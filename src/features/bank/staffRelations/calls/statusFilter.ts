/*
 * Holds the statuses by which calls can be filtered, and gives the chosen ones in list order,
 * whatever the order of picking; none where nothing is set.
 */
import { sessionVars } from '#base/vars'

declare global {
  interface SessionVars {
    /** The statuses to which the lists of calls are narrowed. */
    sundriesStatuses: string[]
  }
}

export const callForExpFilterOptions = [
  'Drafted Request',
  'Initiated',
  'Acknowledged',
  'Extension Requested',
  'Extension Request Approved',
  'Extension Request Rejected',
  'Reply Submitted',
  'Withdrawn',
  'Closed',
]

export const getSelectedSundriesFilters = () =>
  callForExpFilterOptions.filter(status => sessionVars.sundriesStatuses?.includes(status))
