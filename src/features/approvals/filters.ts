import { now } from '#base/clock'

/** A module's tab by its filter key. Those that aren't `fixed` appear while there is something in them. */
export const moduleTabs: { key: string; label: string; isFixed?: boolean }[] = [
  { key: 'allnote', label: 'All Actions', isFixed: true },
  { key: 'badge', label: 'Badge' },
  { key: 'tna', label: 'Attendance', isFixed: true },
  { key: 'ec', label: 'Employee Creation' },
  { key: 'claim', label: 'Claim Reimbursement', isFixed: true },
  { key: 'lms', label: 'Leaves', isFixed: true },
  { key: 'ed', label: 'Employee Dossier', isFixed: true },
  { key: 'travel', label: 'Travel' },
  { key: 'GeoConfig', label: 'Location Mapping' },
  { key: 'compensationandbenefits', label: 'Salary' },
  { key: 'recruitment', label: 'Requisition' },
  { key: 'transfer', label: 'Transfer' },
  { key: 'esep', label: 'Separation' },
  { key: 'shiftroster', label: 'Shift Roster' },
  { key: 'pensionerprofile', label: 'Pensioner Profile' },
]

/** The tab's key for modules that have no tab of their own. */
export const keptUnder: Record<string, string> = { er: 'esep', recruitmentcommon: 'recruitment' }

export const requestStatuses = [
  { value: '10', label: 'All' },
  { value: '1', label: 'Approved' },
  { value: '0', label: 'Pending' },
  { value: '2', label: 'Rejected' },
]

export const thisYear = () => new Date(now()).getFullYear()
