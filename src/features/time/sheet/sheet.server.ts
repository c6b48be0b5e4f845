import { microService } from '#server/servers'

const asked = { quiet: true, timeout: 100_000 } as const

/** A status that a day can have. */
export interface LegendEntry {
  code: string
  /** Its name, "=" and more. */
  desc1?: string
  /** The name of its style. */
  colorCode?: string
  isLeaveApplicable: number | string
  applicable: number | string
}

export const getOasLegend = () =>
  microService.post<LegendEntry[]>('oasLegend', { transType: '', frmdt: '', todt: '' }, asked)

export interface Configuration {
  config?: unknown
  /** The first one counts: the days that are open, and the first open day of the cycle before. */
  processLock?: { processingFrom: string; processingTo: string; prevProcessingFrom?: string }[]
}

export const getOasConfig = () => microService.get<Configuration>('oasConfig', undefined, asked)

/** An employee with their status on every day of the cycles. */
export interface SheetRow {
  Emp_Code: string
  EmpName: string
  Designation?: string
  EmployeePhoto?: string
  /** By the day's number; see `Sheet`. */
  AttendenceStatus?: Record<number, string>
  /** What is wrong with the employee's data. */
  errorCount?: number
}

export interface Employees {
  employees: SheetRow[]
  /** How many there are on the whole sheet, whatever was searched for. */
  empcount: number
  /** The first one counts. */
  marking: {
    currentCycleStartDate: string
    currentCycleEndDate: string
    /** Empty where only the present cycle can be seen. */
    prevCycleStartDate?: string
    /** The codes that a manager may give. */
    allowedMarking: string[]
  }[]
}

interface Pages {
  pageIndex: number
  pageSize: number
}

export interface EmployeeQuestion extends Pages {
  transType: '' | 'Regularize'
  searchText: string
  frmdt: string
  todt: string
  statusFilterDate: string
  statusFilter: string
}

const getOasEmpdetails = (question: EmployeeQuestion) =>
  microService.post<Employees>('oasEmpdetails', question, asked)

/** Everybody whose name or code has the text. */
export const searchEmployees = (searchText: string, pages: Pages) =>
  getOasEmpdetails({
    transType: '',
    ...pages,
    searchText,
    frmdt: '',
    todt: '',
    ...{ exportType: '', empStatus: '', empName: '', blobUrl: '' },
    statusFilterDate: '',
    statusFilter: '',
  })

interface MonthFilter {
  /** The first and last day, YYYY/MM/DD. */
  frmdt: string
  todt: string
  /** DD-Mon-YYYY, with the status of that day; both empty for all of them. */
  statusFilterDate: string
  statusFilter: string
}

/** Everybody in a month, or those with a status on one of its days. */
export const filterEmployees = ({ frmdt, todt, ...status }: MonthFilter, pages: Pages) =>
  getOasEmpdetails({
    transType: 'Regularize',
    ...pages,
    searchText: '',
    frmdt,
    todt,
    ...{ filterList: '', filterSort: '' },
    ...status,
  })

/** A status for some employees on one day. */
export interface Mark {
  /** YYYY-MM-DD */
  date: string
  employeeCodes: string[]
  status: string
  /** Whether it also replaces a weekly off. */
  weekoff: boolean
  /** Whether it also replaces a leave. */
  leave: boolean
}

export const oasMarkAttendance = (mark: Mark) => microService.post('oasMarkAttendance', mark)

export interface EmployeeMonth {
  attendance?: { date?: string; status?: string }[]
  /** Days of leave. */
  onLeave: number
  totalWorkedMinutesAverage?: number
  TotalWorkingDayCount?: number
}

/** One employee's month; `attendanceDate` is its first day. */
export const oasEmployeeWidget = (empCode: string, attendanceDate: string) =>
  microService.post<EmployeeMonth>('oasEmployeeWidget', { empCode, attendanceDate }, asked)
