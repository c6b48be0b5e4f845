import { coreService } from '#server/servers'
import { getCompanyCode } from '#session/identity'
import { user } from '#session/user'

export interface RosterEmployee {
  EmployeeCode: string
  EmployeeName: string
  /** A file name; empty where there is no photo. */
  EmployeePhoto: string
  ShiftsList: { Date: string; ShiftID: string }[]
}

export interface RosterCycle {
  FromDate: string
  Todate: string
}

export interface RosterRequest {
  SearchText?: string
  AttributeTypeIDs?: string
  AttributeTypeUnitIDs?: string
  EmployeeCodes?: string
  FromDate: string
  ToDate: string
  PageSize: number
  PageIndex: string
}

const sender = () => ({ Token: user?.authToken ?? '', TokenValue: getCompanyCode() })

/** The shifts of the user's people, and the roster cycle that is open. */
export const fetchRosterDetails = (request: RosterRequest) =>
  coreService.post<{
    Table1?: RosterCycle[]
    Table2?: { EmployeeList?: RosterEmployee[] }
    Table3?: { CountMessage?: string }[]
  }>(
    'fetchRosterDetails',
    {
      SearchText: '',
      AttributeTypeIDs: '',
      AttributeTypeUnitIDs: '',
      EmployeeCodes: '',
      ...request,
      ...sender(),
    },
    { quiet: true },
  )

export interface RosterShift {
  /** "-0.01" stands for no shift. */
  ShiftId: string
  ShiftName: string
  shiftColorCodeId: string
  OrderNo: number
}

/** The shifts that can be given, and what else the user may do with a roster. */
export const fetchShiftWiseResourceCount = (FromDate: string, ToDate: string) =>
  coreService.post<{
    Table1?: RosterShift[]
    Table2?: { Shifts?: RosterShift[] }
    Table3?: { ApplyWOPatternAccess?: string }[]
    Table4?: { RosterTransfer?: string }[]
  }>('fetchShiftWiseResourceCount', { FromDate, ToDate, ...sender() }, { quiet: true })
