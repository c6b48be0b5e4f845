import { microService } from '#server/servers'
import { getEmployeeCode } from '#session/identity'

const list = { quiet: true }
const employeeCode = getEmployeeCode

export const employeeDetails = () =>
  microService.get<{ age: string; serviceLength: string }>(
    'employeeDetails',
    { employeeCode: employeeCode() },
    list,
  )

/** A request to be paid for leave that was not taken. */
export interface Encashment {
  transactionID: string
  /** MM/DD/YYYY */
  appliedDate: string
  encashType: string
  noOfDays: number
  amount: number
  status: string
}

export const getLeaveEncashmentHistory = () =>
  microService.get<Encashment[]>('getLeaveEncashmentHistory', { employeeCode: employeeCode() }, list)

export interface EncashmentKind {
  encashTypeID: string
  typeEncash: string
  /** "Yearly", "Superannuation", "VRS", "Resignation". */
  encashType: string
  /** The sanction that the payment rests on has a number. */
  hasSanctionNo: boolean
  /** What the employee has to know before choosing it. */
  message?: string
}

export const getEncashmentTypes = () =>
  microService.get<EncashmentKind[]>('getEncashmentTypes', undefined, list)

export const getApproverDetails = (encashTypeID: string) =>
  microService.get<{ approverName: string }[]>('getApproverDetails', { encashTypeID }, list)

export const getLeaveBalanceDetails = (encashTypeID: string) =>
  microService.get<{ leaveType: string; balance: number }[]>('getLeaveBalanceDetails', { encashTypeID }, list)

export const getMaxPLToEncash = (encashTypeID: string) =>
  microService.get<{ maxPLBalance: number }>('getMaxPLToEncash', { encashTypeID }, list)

export interface SalaryDetails {
  encashmentAmount: number
  salaries: {
    salaryDetails: string
    /** What the component is in the cost to company. */
    ctcAmount: number
    /** Its share in the encashment. */
    amount: number
  }[]
}

export const getSalaryDetails = (asked: { encashTypeID: string; noOfDays: number }) =>
  microService.post<SalaryDetails | null>('getSalaryDetails', asked)

export interface EncashmentApplication {
  employeeCode: string
  encashTypeID: string
  typeEncash: string
  noOfDays: number
  amount: number
  sanctionNo: string
  comment: string
}

export const getSubmit = (application: EncashmentApplication) =>
  microService.post('getSubmit', application, { anyCode: true })

/** A colleague's request that waits for the user. */
export interface EncashmentToDecide extends Encashment {
  employeeCode: string
  employeeName: string
  employeePhoto: string
  isRemarkMandatory: boolean
}

export const getEncashmentEmpList = () =>
  microService.get<EncashmentToDecide[]>('getEncashmentEmpList', undefined, list)

export const getApproveReject = (decision: {
  transactionID: string
  /** Empty to reject. */
  approveReject: 'approve' | ''
  remark: string
}) => microService.post('getApproveReject', decision)
