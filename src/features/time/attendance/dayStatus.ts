import { t } from '#frame/translate'
import type { DayStatus } from '#ui/monthCalendar'
import type { Application, AttendanceRecord } from './attendance.server'

const results: Record<string, { status: DayStatus; text: string }> = {
  P: { status: 'present', text: 'Present' },
  HD: { status: 'present', text: 'Half day' },
  A: { status: 'absent', text: 'Absent' },
  WO: { status: 'off', text: 'Weekly off' },
  H: { status: 'holiday', text: 'Holiday' },
}

const applied = 2
const approved = [4, 6]

/** What a day is: a request on it comes before what the clock says, and its words tell both. */
export function statusOf(record?: AttendanceRecord, applications: Application[] = []) {
  const result = results[record?.result?.toUpperCase() ?? '']
  const waiting = applications.find(({ status }) => Number(status) === applied)
  const granted = applications.find(({ status }) => approved.includes(Number(status)))
  const request = waiting ?? granted
  const name = request && t(request.applicationType)
  const said = [
    request && (waiting ? `${name}, ${t('pending')}` : name),
    result && t(result.text),
    record?.holidayName,
  ].filter(Boolean)

  let status: DayStatus | '' = result?.status ?? ''
  if (waiting) status = 'pending'
  else if (granted?.module === 'LMS') status = 'leave'
  return { status, text: said.join(', ') }
}
