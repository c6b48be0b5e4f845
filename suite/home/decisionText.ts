/*
 * Puts into words what stands below the title when somebody hears of a decision. decisionText
 * chooses between the remark, the name of whoever decides next and the terms that termsOf draws
 * from the request's module. Days, clock times and minutes become words in the helpers above it,
 * and nothing is stored between calls.
 */
import { weekdayOf } from '#base/days'
import { dayInWords } from '#suite/calendar'
import { type Company, findPerson, nameOf } from '#suite/company'
import { askerOf, type Request, waitsFor } from '#suite/requests'
import { type AttendanceDetails, shiftsOf } from '#suite/time/workDays'

const weekdays = ['Sunday', 'Monday', 'Tuesday', 'Wednesday', 'Thursday', 'Friday', 'Saturday']

/** "Sunday 17 January" */
export const dayNamed = (date: string) => `${weekdays[weekdayOf(date)]} ${dayInWords(date)}`

/**
 * The date only carries the time. It names no zone, so it is read and printed in the same local
 * time, and 18:30 stays half past six.
 */
const timeInWords = (time: string) =>
  new Date(`2000-01-01T${time}`).toLocaleTimeString('en-IN', { hour: 'numeric', minute: '2-digit' })

function hoursInWords({ shift, inTime, outTime, minutes }: Partial<AttendanceDetails>) {
  // Without a matching shift there is no name, and the punched times stand in for the shift's own.
  const { name, from, to } = shiftsOf().find(({ id }) => id === shift) ?? { from: inTime, to: outTime }
  // 485 minutes become "8:05 hours". Zero or missing minutes fall through to the times.
  if (minutes) return `${Math.floor(minutes / 60)}:${String(minutes % 60).padStart(2, '0')} hours`
  return [name, from && `from ${timeInWords(from)}`, to && `to ${timeInWords(to)}`].filter(Boolean).join(' ')
}

/** What holds from now on and the request's title doesn't tell. The approver may have changed it. */
function termsOf({ module, from, to, details }: Request) {
  if (module === 'travel') return from === to ? dayNamed(from) : `${dayNamed(from)} to ${dayNamed(to)}`
  if (module === 'ESEP') return 'The letters are under Separation'
  if (module === 'CLAIM')
    return [details.terms, 'Read what was granted in the Transaction History'].filter(Boolean).join('. ')
  if (module === 'ER') return 'Read more under Separation'
  if (module !== 'TNA' && module !== 'LMS') return
  const { newOff, dayPart, ...hours } = details as Partial<AttendanceDetails>
  if (newOff) return `${dayNamed(newOff)} is off, and ${dayNamed(from)} is a working day`
  return [dayPart !== 'Full Day' && dayPart, hoursInWords(hours)].filter(Boolean).join(', ')
}

/**
 * Missing text stays an empty string, which decisionText filters out; that check also makes
 * text[0] exist.
 */
const sentence = (text = '') => text && `${text[0]!.toUpperCase()}${text.slice(1)}.`

/** What somebody reads below the title who hears of a decision. */
export function decisionText(
  company: Company,
  request: Request,
  status: Request['status'],
  remark: string | undefined,
  reader: string,
) {
  if (status !== 'Approved') return remark || 'No reason was given.'
  const next = findPerson(company, waitsFor(request))
  const asker = findPerson(company, askerOf(request))
  const isOwn = reader === askerOf(request)
  // A remark takes the place of who asked. An asker who gets neither terms nor a remark leaves
  // this list empty, and then the thanks below are used.
  const words = [
    next ? `${nameOf(next)} decides next.` : sentence(termsOf(request)),
    remark || (!isOwn && `${asker ? nameOf(asker) : company.name} asked for this.`),
  ]
  return words.filter(Boolean).join(' ') || 'Thank you for your request.'
}
