import type { AttendanceRecord } from './attendance.server'

/** What the clock says of a day. Who works several shifts on it has a record for each: `shifts`, the first one first. */
export interface DayRecord extends AttendanceRecord {
  shifts?: AttendanceRecord[]
}

const worked = ['P', 'HD', 'A']

/** Present in the morning and absent in the evening is half a day. It is not over before its last shift is. */
function resultOf(results: AttendanceRecord['result'][]) {
  if (results.includes(undefined)) return undefined
  const onDuty = results.filter(result => worked.includes(result!))
  return new Set(onDuty).size > 1 ? 'HD' : (onDuty[0] ?? results[0])
}

/** From the first shift's beginning to the last one's end. */
export function dayRecord(records: AttendanceRecord[]): DayRecord {
  const shifts = records.toSorted((one, other) => (one.shiftIn ?? '').localeCompare(other.shiftIn ?? ''))
  const [first, last] = [shifts[0]!, shifts.at(-1)!]
  if (first === last) return first
  const minutes = (name: 'workedMinutes' | 'extraMinutes') =>
    shifts.reduce((sum, shift) => sum + shift[name], 0)
  return {
    ...first,
    result: resultOf(shifts.map(({ result }) => result)),
    shiftOut: last.shiftOut,
    inTime: shifts.find(({ inTime }) => inTime)?.inTime,
    outTime: shifts.findLast(({ outTime }) => outTime)?.outTime,
    workedMinutes: minutes('workedMinutes'),
    extraMinutes: minutes('extraMinutes'),
    shifts,
  }
}
