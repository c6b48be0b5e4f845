type Id = string | number

interface Fields {
  /** The entry in the list: unique, and what a selection goes by. */
  id: Id
  /** The request itself; those of two modules may have the same. */
  requestId: Id
  /** Who asked. */
  employeeCode: string
  name: string
  employeePhoto?: string | null
  /** "TNA", "LMS", "GeoConfig", "CLAIM"… */
  moduleCode: string
  subModuleCode: string
  claimCode?: string | null
  approvalStatusString: 'Pending' | 'Approved' | 'Rejected' | 'Canceled'
  requestDescription: string
  leaveSubTypeId?: Id
  /** 1 for a claim that breaks a rule. */
  isViolation?: Id | null
  /** YYYY-MM-DD; where the request is about days. */
  fromDate?: string
  toDate?: string
  /** What the employee wrote. */
  remarks?: string
}

const capitals = {
  id: 'ID',
  requestId: 'RequestID',
  employeeCode: 'EmployeeCode',
  name: 'Name',
  employeePhoto: 'EmployeePhoto',
  moduleCode: 'ModuleCode',
  subModuleCode: 'SubModuleCode',
  claimCode: 'ClaimCode',
  approvalStatusString: 'ApprovalStatus',
  requestDescription: 'RequestDescription',
  leaveSubTypeId: 'LeaveSubTypeId',
  isViolation: 'IsViolation',
  fromDate: 'FromDate',
  toDate: 'ToDate',
  remarks: 'Remarks',
} as const

type Capitals = typeof capitals

/** An entry of the lists of requests. Each field stands under the names that both generations of servers give it. */
export type ApprovalRecord = Fields & { [Name in keyof Fields as Capitals[Name]]: Fields[Name] }

/** An entry as a server sends it: with small or with capital names. */
export type RawRecord = Partial<ApprovalRecord> &
  Partial<Record<'firstName' | 'middleName' | 'lastName', string | null>>

export function readRecord(row: RawRecord): ApprovalRecord {
  const fullName = [row.firstName, row.middleName, row.lastName].filter(Boolean).join(' ')
  const given: Record<string, unknown> = { ...row, name: row.name || fullName || undefined }
  const both = Object.entries(capitals).flatMap(([small, capital]) => {
    const value = given[small] ?? given[capital]
    return [
      [small, value],
      [capital, value],
    ]
  })
  return { ...row, ...Object.fromEntries(both) }
}

/** Whether a code is one of those given, which are in small letters. */
export const isOneOf = (code: string | null | undefined, ...codes: string[]) =>
  codes.includes((code ?? '').toLowerCase())
