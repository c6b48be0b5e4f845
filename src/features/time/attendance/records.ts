/*
 * Brings the month replies of two kinds of server into one shape, so that the code after it
 * needn't know which one answered. The newer reply only has its lists renamed and filled in; the
 * older one comes as numbered tables whose rows also need their names and dates rewritten.
 */
import { getProperDate } from '#frame/dates'
import type {
  Application,
  AttendanceRecord,
  LeaveType,
  MonthReply,
  OldMonthTables,
  RawSwipe,
} from './attendance.server'

/**
 * A list that is missing or null in the reply becomes an empty one here, so users of it can loop
 * without asking first.
 */
export interface MonthData {
  attendance: AttendanceRecord[]
  swipes: RawSwipe[]
  applications: Application[]
  canApplyFor: string[]
  allTypeLeavs: LeaveType[]
}

export const readMonth = (reply: MonthReply): MonthData => ({
  attendance: reply.attendance ?? [],
  swipes: reply.employeeSwipeString ?? [],
  applications: reply.application ?? [],
  canApplyFor: reply.canApplyFor ?? [],
  allTypeLeavs: reply.allTypeLeavs ?? [],
})

/** `CalDate: '17/03/2026 08:52:00'` becomes `calDate: '2026-03-17T08:52:00'`. */
const readOldRow = <T>(row: object) =>
  Object.fromEntries(
    Object.entries(row).map(([name, value]) => [
      name[0]!.toLowerCase() + name.slice(1),
      typeof value === 'string' && /^\d\d?\/\d\d?\/\d{4}/.test(value)
        ? getProperDate(value).replaceAll('/', '-').replace(' ', 'T')
        : value,
    ]),
  ) as T

/** The same from the second generation's server. */
export const readOldMonth = ({ Table1, Table2, Table3, Table4, Table5 }: OldMonthTables): MonthData => ({
  attendance: (Table1 ?? []).map(row => readOldRow<AttendanceRecord>(row)),
  swipes: (Table2 ?? []).map(row => readOldRow<RawSwipe>(row)),
  applications: (Table3 ?? []).map(row => readOldRow<Application>(row)),
  canApplyFor: (Table4 ?? []).map(({ ApplyFor }) => ApplyFor),
  allTypeLeavs: (Table5 ?? []).map(({ ApplyFor, Option1, Option2, Applyable }) => ({
    applyFor: ApplyFor,
    leaveType: Option2,
    applyable: Applyable,
    baLance: Option1,
    appliedBalance: '0',
  })),
})
