import type { PastNotification } from '#features/home/notifications/history.server'
import type { Person } from '#suite/company'
import { requestsOf } from '#suite/requests'
import { type Answers, type Asking, kept } from '#suite/suite'
import { describe } from './home'

/** Which notifications each employee has read, as "code/id". */
const readIn = kept(() => new Set<string>())

const noticesOf = kept<{ title: string; message: string; time: number }[], Person>(() => [])

/** Puts a notice into a person's history. */
export const notify = (person: Person, title: string, message: string, time: number) =>
  noticesOf(person).push({ title, message, time })

const forStaff = [
  ['Your payslip is ready', 'Open Payslips to read or save it.'],
  [
    'Bus 4 leaves at 6:20 pm today',
    'The road to Shirur is closed. Bus 4 goes round by Ranjangaon and leaves ten minutes earlier.',
  ],
  ['Safety training on Thursday', 'Please be in training room 1 at 10:00 am. Bring your safety shoes.'],
  [
    'Time to regularize',
    'A day of this month has no punch out. Regularize it before the salary is calculated.',
  ],
  ['Canteen closed for cleaning', 'Packed lunches are at gate 1 from 12:30 pm.'],
] as const

const forPensioners = [
  ['Your pension slip is ready', 'Open Services on your home page to save it.'],
  ['Give your life certificate', 'Please give it once a year, by video, by face or at a branch.'],
  [
    'Health camp on Saturday',
    'Doctors check eyes and blood pressure at the Shivajinagar branch, from 10:00 am to 2:00 pm.',
  ],
] as const

/** The start of an hour, some days ago. */
function hourOf(now: number, daysAgo: number, hour: number) {
  const day = new Date(now)
  day.setDate(day.getDate() - daysAgo)
  return Math.min(day.setHours(hour, 0, 0, 0), now)
}

/** What was sent to a person: a notice every few days, and every decision on the own requests. */
function sentTo({ suite, company, person }: Asking): PastNotification[] {
  const general = person.roles.includes('pensioner') ? forPensioners : forStaff
  const notices = Array.from({ length: 24 }, (_, index) => {
    const [title, message] = general[index % general.length]!
    return { title, message, time: hourOf(suite.now(), index * 3, 9 + (index % 5)) }
  })
  const decisions = requestsOf(company)
    .filter(({ employee, decidedBy }) => employee === person.code && decidedBy)
    .map(request => ({
      title: `${request.status}: ${describe(request)}`,
      message: request.decisionRemark || 'Thank you for your request.',
      time: request.applied + 7_200_000,
    }))
  return [...notices, ...decisions, ...noticesOf(person)]
    .sort((one, other) => one.time - other.time)
    .map(({ title, message, time }, id) => ({
      id,
      title,
      message,
      createdDate: time,
      isRead: suite.now() - time > 4 * 86_400_000 || readIn(company).has(`${person.code}/${id}`),
    }))
    .reverse()
}

export const microService: Answers['microService'] = {
  getNotificationHistory(asking) {
    const { pageIndex, pageSize, searchText = '' } = asking.query
    const start = (Number(pageIndex) - 1) * Number(pageSize)
    return sentTo(asking)
      .filter(({ title, message }) => `${title} ${message}`.toLowerCase().includes(searchText.toLowerCase()))
      .slice(start, start + Number(pageSize))
  },
  markNotificationsRead(asking) {
    const { company, person, body } = asking
    const ids = body.id === undefined ? sentTo(asking).map(({ id }) => id) : [body.id]
    for (const id of ids) readIn(company).add(`${person.code}/${id}`)
    return null
  },
}
