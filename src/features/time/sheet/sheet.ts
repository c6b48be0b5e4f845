import { daysBetween, endOfMonth, startOfMonth, today, writeDay } from '#base/days'
import { getCompanyCode } from '#base/identity'
import { t } from '#base/translate'
import { user } from '#base/user'
import type { AnyView } from '#frame/view'
import { apisController } from '#server/addresses'
import type { DayStatus } from '#ui/monthCalendar'
import { Fetched } from '#ui/states'
import { usually } from '#ui/usually'
import {
  type AttendanceRow,
  type Employees,
  filterEmployees,
  getOasConfig,
  getOasLegend,
  type LegendEntry,
  searchEmployees,
} from './sheet.server'

/** The code with which a day's status begins. */
export const codeOf = (status = '') => status.split(/[|-]/, 1)[0]!

const looks: Record<string, DayStatus> = {
  present: 'present',
  halfday: 'present',
  latemark: 'present',
  wfh: 'present',
  outdoor: 'present',
  absent: 'absent',
  leave: 'leave',
  weeklyoff: 'off',
  holiday: 'holiday',
}

/** The photos of a trial company lie in a folder of their own. */
export function sheetPhoto({ EmployeePhoto: photo }: AttendanceRow) {
  if (!photo || !user?.loginHost?.includes('demo')) return photo
  const folder = `${apisController.base('_image_path')}${getCompanyCode()}/Image/SiteManagement/TempImages/`
  return folder + photo.split('TempImages/').at(-1)
}

/** What a status code means, in words and as a mark in the calendar. */
export function meaningOf(
  legend: LegendEntry[],
  code: string,
): { label: string; status: DayStatus | ''; mark?: string } {
  const entry = legend.find(known => known.code === code)
  if (!entry) return { label: code, status: '' }
  const style = { LM: 'latemark', WFH: 'wfh' }[code] ?? entry.colorCode.toLowerCase()
  const label = code === 'WFH' ? code : entry.desc1.split('=', 1)[0] || code
  const status = entry.isLeaveApplicable ? 'leave' : (looks[style] ?? '')
  // The kinds of presence share a colour: their codes tell them apart.
  return { label: t(label), status, mark: status === 'present' && style !== 'present' ? code : undefined }
}

/** The statuses that are no leave types, in the server's order. */
export const dayStatuses = (legend: LegendEntry[]) =>
  legend.filter(({ isLeaveApplicable, applicable }) => !isLeaveApplicable && applicable)

/** The days that can be shown, and the first one of the present cycle. */
interface Cycle {
  first: string
  start: string
  last: string
}

export interface Replaces {
  weekoff: boolean
  leave: boolean
}

/** The attendance sheet as one screen shows it: always one day, of everybody. */
export class AttendanceSheet {
  /** The day on show, YYYY-MM-DD. */
  @usually(today) date!: string
  /** How many employees the whole sheet has. */
  empcount = 0
  /** The codes that may be given. */
  allowedMarking: string[] = []
  cycle?: Cycle
  readonly legend: Fetched<LegendEntry[]>
  readonly lock: Fetched<{ first: string; last: string } | undefined>

  constructor(host: AnyView) {
    this.legend = new Fetched(host, getOasLegend)
    this.lock = new Fetched(host, async () => {
      const {
        prevProcessingFrom,
        processingFrom,
        processingTo: last,
      } = (await getOasConfig()).processLock ?? {}
      const [first] = [prevProcessingFrom, processingFrom].filter(Boolean).sort()
      return first && last ? { first, last } : undefined
    })
  }

  private read({ employees, empcount, marking }: Employees) {
    this.empcount = empcount
    const { currentCycleStartDate: start, currentCycleEndDate: last } = marking ?? {}
    if (marking && start && last) {
      this.cycle = { first: marking.prevCycleStartDate ?? start, start, last }
      this.allowedMarking = marking.allowedMarking
    }
    return employees
  }

  /** Everybody whose name or code has the text; pages count from 1. */
  async search(searchText: string, pageIndex = 1, pageSize = this.empcount) {
    return this.read(await searchEmployees(searchText, { pageIndex, pageSize }))
  }

  /** Those who have a status on the day on show; everybody where none is given. */
  async filter(statusFilter: string, pageIndex = 1, pageSize = this.empcount) {
    const asked = {
      frmdt: writeDay(startOfMonth(this.date), 'YYYY/MM/DD'),
      todt: writeDay(endOfMonth(this.date), 'YYYY/MM/DD'),
      statusFilterDate: statusFilter && writeDay(this.date, 'DD-MMM-YYYY'),
      statusFilter,
    }
    return this.read(await filterEmployees(asked, { pageIndex, pageSize }))
  }

  /** The server numbers the days of the former cycle from 0, and those of the present one after them. */
  private numberOf(date: string, { first, start }: Cycle) {
    const day = Number(date.slice(8))
    return (date < start ? 0 : daysBetween(first, start)) + day - 1
  }

  /** How an employee's day stands, as the server writes it: its code and more. */
  statusOf({ AttendenceStatus }: AttendanceRow, date = this.date) {
    return (this.cycle && AttendenceStatus[this.numberOf(date, this.cycle)]) || ''
  }

  /** Whether attendance can be marked on a day. */
  isOpen(date = this.date) {
    const lock = this.lock.value
    return !!lock && lock.first <= date && date <= lock.last
  }

  /** Their days can't be marked until somebody has corrected their data. */
  hasErrors = ({ errorCount }: AttendanceRow) => !(errorCount! <= 0)

  /** Whether an employee's day may get another status. */
  canMark(row: AttendanceRow, { weekoff, leave }: Replaces, date = this.date) {
    const status = this.statusOf(row, date)
    const code = codeOf(status)
    if (!status || this.hasErrors(row) || ['R', 'NJ', 'H', 'SOFF'].includes(code)) return false
    if (code === 'WO') return weekoff
    return leave || meaningOf(this.legend.value ?? [], code).status !== 'leave'
  }
}
