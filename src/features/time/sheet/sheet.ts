import { getDateTime, getShortMonthName } from '#frame/dates'
import { t } from '#frame/translate'
import type { AnyView } from '#frame/view'
import { apisController } from '#server/addresses'
import { now } from '#server/clock'
import { getCompanyCode } from '#session/identity'
import { user } from '#session/user'
import { type DayStatus, datesOf, dayText } from '#ui/monthCalendar'
import { Fetched } from '#ui/states'
import {
  type Employees,
  filterEmployees,
  getOasConfig,
  getOasLegend,
  type LegendEntry,
  type SheetRow,
  searchEmployees,
} from './sheet.server'

const dayOf = (text?: string) => getDateTime(text, { sqlDate: true }).sqlDate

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
export function photoOf({ EmployeePhoto: photo }: SheetRow) {
  if (!photo || !user?.loginHost?.includes('demo')) return photo
  const folder = `${apisController.base('_image_path')}${getCompanyCode()}/Image/SiteManagement/TempImages/`
  return folder + photo.split('TempImages/').at(-1)
}

const isOn = (flag: number | string) => Number(flag) === 1

/** What a status code means, in words and as a mark in the calendar. */
export function meaningOf(legend: LegendEntry[], code: string): { label: string; status: DayStatus | '' } {
  const entry = legend.find(known => known.code === code)
  if (!entry) return { label: code, status: '' }
  const style = { LM: 'latemark', WFH: 'wfh' }[code] ?? entry.colorCode?.toLowerCase() ?? ''
  const label = code === 'WFH' ? code : entry.desc1?.split('=', 1)[0] || code
  return { label: t(label), status: isOn(entry.isLeaveApplicable) ? 'leave' : (looks[style] ?? '') }
}

/** The statuses that are no leave types, in the server's order. */
export const dayStatuses = (legend: LegendEntry[]) =>
  legend.filter(({ isLeaveApplicable, applicable }) => !isOn(isLeaveApplicable) && isOn(applicable))

export interface Replaces {
  weekoff: boolean
  leave: boolean
}

/** The attendance sheet as one screen shows it: always one day, of everybody. */
export class Sheet {
  /** The day on show, YYYY-MM-DD. */
  date = dayText(now())
  /** How many employees the whole sheet has. */
  empcount = 0
  /** The codes that may be given. */
  allowedMarking: string[] = []
  /** The days that can be shown, and the first one of the present cycle. */
  cycle?: { first: string; start: string; last: string }
  readonly legend: Fetched<LegendEntry[]>
  readonly lock: Fetched<{ first: string; last: string } | undefined>

  constructor(host: AnyView) {
    this.legend = new Fetched(host, async () => (await getOasLegend()).data)
    this.lock = new Fetched(host, async () => {
      const [lock] = (await getOasConfig()).data.processLock ?? []
      return (
        lock && {
          first: [lock.prevProcessingFrom, lock.processingFrom].map(dayOf).filter(Boolean).sort()[0] ?? '',
          last: dayOf(lock.processingTo),
        }
      )
    })
  }

  private read({ employees, empcount, marking: [marking] }: Employees) {
    this.empcount = empcount
    if (marking) {
      const start = dayOf(marking.currentCycleStartDate)
      const first = dayOf(marking.prevCycleStartDate) || start
      this.cycle = { first, start, last: dayOf(marking.currentCycleEndDate) }
      this.allowedMarking = marking.allowedMarking
    }
    return employees
  }

  /** Everybody whose name or code has the text; pages count from 1. */
  async search(searchText: string, pageIndex = 1, pageSize = this.empcount) {
    return this.read((await searchEmployees(searchText, { pageIndex, pageSize })).data)
  }

  /** Those who have a status on the day on show; everybody where none is given. */
  async filter(statusFilter: string, pageIndex = 1, pageSize = this.empcount) {
    const dates = datesOf(this.date.slice(0, 7))
    const [year, month, day] = this.date.split('-')
    const asked = {
      frmdt: dates[0]!.replaceAll('-', '/'),
      todt: dates.at(-1)!.replaceAll('-', '/'),
      statusFilterDate: statusFilter && `${day}-${getShortMonthName(Number(month))}-${year}`,
      statusFilter,
    }
    return this.read((await filterEmployees(asked, { pageIndex, pageSize })).data)
  }

  /** The server numbers the days of the former cycle from 0, and those of the present one after them. */
  private numberOf(date: string) {
    const { first, start } = this.cycle!
    const day = Number(date.slice(8))
    if (date < start) return day - 1
    return Math.round((Date.parse(start) - Date.parse(first)) / 86_400_000) - 1 + day
  }

  /** How an employee's day stands, as the server writes it: its code and more. */
  statusOf({ AttendenceStatus }: SheetRow, date = this.date) {
    return AttendenceStatus?.[this.numberOf(date)] ?? ''
  }

  /** Whether attendance can be marked on a day. */
  isOpen(date = this.date) {
    const lock = this.lock.value
    return !!lock && lock.first <= date && date <= lock.last
  }

  /** Whether an employee's day may get another status. */
  canMark(row: SheetRow, { weekoff, leave }: Replaces, date = this.date) {
    const status = this.statusOf(row, date)
    const code = codeOf(status)
    if (!status || !(row.errorCount! <= 0) || ['R', 'NJ', 'H', 'SOFF'].includes(code)) return false
    if (code === 'WO') return weekoff
    return leave || meaningOf(this.legend.value ?? [], code).status !== 'leave'
  }
}
