import { count, dictionary, first, list, number, type Read, record, text, unread, yes } from '#server/read'
import { day } from '#server/readDates'
import { harmless, microService } from '#server/servers'

const asked = { quiet: true, timeout: 100_000 } as const

/** A status that a day can have. */
const legendEntry = record({
  code: text,
  /** Its name, "=" and more. */
  desc1: text,
  /** The name of its style. */
  colorCode: text,
  isLeaveApplicable: yes,
  applicable: yes,
})
export type LegendEntry = Read<typeof legendEntry>

export const getOasLegend = () =>
  microService.post('oasLegend', { transType: '', frmdt: '', todt: '' }, list(legendEntry), asked)

const date = day('MM/DD/YYYY')

const configuration = record({
  /** The days that are open, and the first open day of the cycle before. */
  processLock: first(record({ processingFrom: date, processingTo: date, prevProcessingFrom: date })),
})

export const getOasConfig = () => microService.get('oasConfig', undefined, configuration, asked)

/** An employee with their status on every day of the cycles. */
const sheetRow = record({
  Emp_Code: text,
  EmpName: text,
  Designation: text,
  EmployeePhoto: text,
  /** By the day's number; see `AttendanceSheet`. */
  AttendenceStatus: dictionary(text),
  /** What is wrong with the employee's data. */
  errorCount: number,
})
export type AttendanceRow = Read<typeof sheetRow>

const employees = record({
  employees: list(sheetRow),
  /** How many there are on the whole sheet, whatever was searched for. */
  empcount: count,
  marking: first(
    record({
      currentCycleStartDate: date,
      currentCycleEndDate: date,
      /** Missing where only the present cycle can be seen. */
      prevCycleStartDate: date,
      /** The codes that a manager may give. */
      allowedMarking: list(text),
    }),
  ),
})
export type Employees = Read<typeof employees>

interface Pages {
  pageIndex: number
  pageSize: number
}

export interface AttendanceSheetQuestion extends Pages {
  transType: '' | 'Regularize'
  searchText: string
  frmdt: string
  todt: string
  statusFilterDate: string
  statusFilter: string
}

const getOasEmpdetails = (question: AttendanceSheetQuestion) =>
  microService.post('oasEmpdetails', question, employees, asked)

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
export interface AttendanceSheetMark {
  /** YYYY-MM-DD */
  date: string
  employeeCodes: string[]
  status: string
  /** Whether it also replaces a weekly off. */
  weekoff: boolean
  /** Whether it also replaces a leave. */
  leave: boolean
}

export const oasMarkAttendance = (mark: AttendanceSheetMark) =>
  microService.post('oasMarkAttendance', mark, unread, harmless)

const employeeMonth = record({
  attendance: list(record({ date, status: text })),
  /** Days of leave. */
  onLeave: count,
  totalWorkedMinutesAverage: count,
  TotalWorkingDayCount: count,
})
export type EmployeeMonth = Read<typeof employeeMonth>

/** One employee's month; `attendanceDate` is its first day. */
export const oasEmployeeWidget = (empCode: string, attendanceDate: string) =>
  microService.post('oasEmployeeWidget', { empCode, attendanceDate }, employeeMonth, asked)
