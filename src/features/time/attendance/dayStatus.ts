import { t } from '#base/translate'
import type { DayStatus } from '#ui/monthCalendar'
import type { AttendanceApplication, AttendanceRecord } from './attendance.server'

type Result = AttendanceRecord['result']

const results = {
  P: { status: 'present', text: 'Present' },
  HD: { status: 'half', text: 'Half day' },
  A: { status: 'absent', text: 'Absent' },
  WO: { status: 'off', text: 'Weekly off' },
  H: { status: 'holiday', text: 'Holiday' },
} as const

const cancelRequest = 8

export const isApplicationWaiting = ({ status }: AttendanceApplication) => [2, cancelRequest].includes(status)

/** Approved in any way, or still standing because its cancellation was rejected. */
export const isGranted = ({ status }: AttendanceApplication) => [4, 6, 10, 12, 13].includes(status)

const isLeave = ({ module }: AttendanceApplication) => module.toUpperCase() === 'LMS'

const isHalf = ({ dayPart }: AttendanceApplication) => /half/i.test(dayPart)

/** Duty elsewhere and corrected times do for missing punches; a few hours away, extra time or another shift don't. */
const makesUp = ({ applicationType }: AttendanceApplication) =>
  /outdoor|on duty|\bod\b|off-?site|home|\bwfh\b|regulari/i.test(applicationType) &&
  !/short/i.test(applicationType)

function statusWith(request: AttendanceApplication, result: Result): DayStatus {
  // A day off within a leave takes none of it.
  if (isLeave(request) && (result === 'WO' || result === 'H')) return results[result].status
  if (isApplicationWaiting(request)) return 'pending'
  if (isLeave(request)) return isHalf(request) || result === 'P' || result === 'HD' ? 'mixed' : 'leave'
  // Whatever else was approved, a day at work counts as one, and a missed day as missed.
  return !result || (makesUp(request) && result !== 'P') ? 'approved' : results[result].status
}

function wordsOf(request: AttendanceApplication) {
  const name = t(request.applicationType || 'Request')
  if (isApplicationWaiting(request))
    return [name, t(request.status === cancelRequest ? 'cancellation pending' : 'pending')]
  return isLeave(request) ? [name, isHalf(request) && t(request.dayPart)] : [name, t('approved')]
}

/** The requests that make the day what it is, such as one that waits beside a leave for half of the day. */
function standing(applications: AttendanceApplication[]) {
  const granted = applications.filter(isGranted)
  const both = [
    applications.find(isApplicationWaiting),
    granted.find(isLeave) ?? granted.find(makesUp) ?? granted[0],
  ]
  return both.filter(request => request !== undefined)
}

/** The one to show in full: a request that was refused hides none that stands. */
export const mainRequest = (applications: AttendanceApplication[]): AttendanceApplication | null =>
  standing(applications)[0] ?? applications[0] ?? null

/** What a day is: a request on it comes before what the clock says, and its words tell both. */
export function statusOf(
  { result, holidayName }: Partial<AttendanceRecord> = {},
  applications: AttendanceApplication[] = [],
): { status: DayStatus | ''; text: string; also?: DayStatus } {
  const requests = standing(applications)
  const [request] = requests
  const clocked = result && results[result]
  const status = request ? statusWith(request, result) : (clocked?.status ?? '')
  const isExcused = result === 'A' && (status === 'leave' || status === 'approved')
  const said = [...requests.flatMap(wordsOf), clocked && !isExcused && t(clocked.text), holidayName]
  // What waits for a decision changes nothing yet.
  const also = status === 'pending' ? clocked?.status : undefined
  return { status, text: said.filter(Boolean).join(', '), also }
}
