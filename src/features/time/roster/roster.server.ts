import { count, first, list, type Read, record, text } from '#server/read'
import { coreService } from '#server/servers'
import { getCompanyCode } from '#session/identity'
import { user } from '#session/user'

const rosterEmployee = record({
  EmployeeCode: text,
  EmployeeName: text,
  /** A file name; empty where there is no photo. */
  EmployeePhoto: text,
  ShiftsList: list(record({ Date: text, ShiftID: text })),
})
export type RosterEmployee = Read<typeof rosterEmployee>

const rosterCycle = record({ FromDate: text, Todate: text })
export type RosterCycle = Read<typeof rosterCycle>

const rosterDetails = record({
  Table1: first(rosterCycle),
  Table2: record({ EmployeeList: list(rosterEmployee) }),
  Table3: first(record({ CountMessage: text })),
})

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
  coreService.post(
    'fetchRosterDetails',
    {
      SearchText: '',
      AttributeTypeIDs: '',
      AttributeTypeUnitIDs: '',
      EmployeeCodes: '',
      ...request,
      ...sender(),
    },
    rosterDetails,
    { quiet: true },
  )

const rosterShift = record({
  /** "-0.01" stands for no shift. */
  ShiftId: text,
  ShiftName: text,
  shiftColorCodeId: text,
  OrderNo: count,
})
export type RosterShift = Read<typeof rosterShift>

const shiftsAndRights = record({
  Table1: list(rosterShift),
  Table2: record({ Shifts: list(rosterShift) }),
  Table3: first(record({ ApplyWOPatternAccess: text })),
  Table4: first(record({ RosterTransfer: text })),
})

/** The shifts that can be given, and what else the user may do with a roster. */
export const fetchShiftWiseResourceCount = (FromDate: string, ToDate: string) =>
  coreService.post('fetchShiftWiseResourceCount', { FromDate, ToDate, ...sender() }, shiftsAndRights, {
    quiet: true,
  })
