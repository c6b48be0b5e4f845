/*
 * Builds each person's notification history and sends word of decisions. sentTo joins three
 * sources: company notices worked out anew from the calendar, decisions made before the start, and
 * what notify has added since. tell runs for each decision and passes its texts to notify, while
 * readIn keeps what has been read. The ids must stay the same from call to call, because the read
 * marks hang on them.
 */
import { addDays, daysBetween, eachDay } from '#base/days'
import type { PastNotification } from '#features/home/notifications/history.server'
import { todayOf } from '#suite/calendar'
import { type Company, findPerson, nameOf, type Person, personOf } from '#suite/company'
import { askerOf, type Decision, type Request, requestsOf, waitsFor } from '#suite/requests'
import { type Answers, type Asking, kept } from '#suite/suite'
import { decisionText } from './decisionText'
import { describe } from './home'

/** Which notifications each employee has read, as "code/id". */
const readIn = kept(() => new Set<string>())

/**
 * Ids come from day numbers, request numbers and a count from 1,000,000 on. They share one set of
 * read marks per company, so within one person's history these ranges mustn't meet.
 */
interface Notice {
  id: number
  title: string
  message: string
  time: number
}

const noticesOf = kept<Notice[], Person>(() => [])

/** Puts a notice into a person's history, where it stands from its time on. */
export function notify(person: Person, title: string, message: string, time: number) {
  const notices = noticesOf(person)
  // The length gives the next id: 1,000,000, then 1,000,001. This holds while the list only grows;
  // taking a notice out would give an id away twice.
  notices.push({ id: 1_000_000 + notices.length, title, message, time })
}

/**
 * The first pair must be the payslip, since companyNotices takes it off for the first of each
 * month. The others take turns by position, so a new one changes which day shows which.
 */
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

/**
 * Built like the list for staff, with the slip first.
 */
const forPensioners = [
  ['Your pension slip is ready', 'Open Services on your home page to save it.'],
  ['Give your life certificate', 'Please give it once a year, by video, by face or at a branch.'],
  [
    'Health camp on Saturday',
    'Doctors check eyes and blood pressure at the Shivajinagar branch, from 10:00 am to 2:00 pm.',
  ],
] as const

/** The company's notices of the last weeks: each keeps its day, and the slip's comes with the slip. */
function companyNotices({ company, person }: Asking): Notice[] {
  const [slip, ...others] = person.roles.includes('pensioner') ? forPensioners : forStaff
  const today = todayOf(company)
  return eachDay(addDays(today, -70), today).flatMap(date => {
    // The days since 2000 began: the same date gets the same id at each call, though no notice is
    // stored.
    const id = daysBetween('2000-01-01', date)
    // The first of a month brings the slip, and otherwise every third day has a notice. Day 9501
    // gives 9501 / 3 = 3167, and 3167 % 4 = 3 picks the last of the four others for staff.
    const notice = date.endsWith('-01') ? slip : id % 3 ? undefined : others[(id / 3) % others.length]
    // The hour runs from 10 to 14, so it has the two digits that the time format needs. Day 9501
    // comes at 11:00.
    const time = Date.parse(`${date}T${10 + (id % 5)}:00`)
    // Today's notice stays away until its hour has come; the empty list makes flatMap drop the
    // day.
    return notice && time <= company.now() ? { id, title: notice[0], message: notice[1], time } : []
  })
}

/** What had been decided before anybody came. */
const earlierDecisions = kept(company =>
  requestsOf(company)
    .filter(({ decidedBy, decidedAt }) => decidedBy && !decidedAt)
    .map(request => ({
      id: Number(request.id),
      employee: request.employee,
      title: `${request.status}: ${describe(request)}`,
      message: decisionText(company, request, request.status, request.decisionRemark, request.employee),
      time: Math.min(request.applied + 18_000_000, company.now()),
    })),
)

/** Whoever asked hears of each decision, and whoever had agreed hears that it was cancelled. */
function tell(company: Company, request: Request, { status, by, remark }: Decision) {
  // They stand as they were until now.
  earlierDecisions(company)
  const decider = findPerson(company, by)
  const isCancelled = status === 'Cancelled'
  // The decider is named for a cancellation, or while the request still waits for somebody after
  // this decision.
  const isNamed = decider && (isCancelled || request.status === 'Pending')
  const next = status === 'Approved' && findPerson(company, waitsFor(request))
  const waits = next ? `, waits for ${nameOf(next)}` : ''
  const title = `${status}${isNamed ? ` by ${nameOf(decider)}` : ''}${waits}: ${describe(request)}`
  // The approvers agree in the order of their list, so the number of approvals cuts off those who
  // had a say. With one approval of three, only the first hears of it.
  const agreed = isCancelled ? request.approvers.slice(0, request.approvals) : []
  // The employee and the asker are often the same person; the set lets them hear once.
  for (const code of new Set([request.employee, askerOf(request), ...agreed])) {
    const person = findPerson(company, code)
    // Everybody but the employee is told whose request it is.
    const whose = code === request.employee ? '' : `, ${nameOf(personOf(company, request.employee))}`
    const words = decisionText(company, request, status, remark, code)
    // Whoever decided isn't told of their own decision.
    if (person && person !== decider) notify(person, title + whose, words, company.now())
  }
}

export const decided: Answers['decided'] = { '*': tell }

/** What was sent to a person, the newest first. */
function sentTo(asking: Asking): PastNotification[] {
  // What is older than four days counts as read without a mark, and what is dated ahead is held
  // back until its time.
  const { company, person } = asking
  const decisions = earlierDecisions(company).filter(({ employee }) => employee === person.code)
  return [...companyNotices(asking), ...decisions, ...noticesOf(person)]
    .filter(({ time }) => time <= company.now())
    .sort((one, other) => other.time - one.time)
    .map(({ id, title, message, time }) => ({
      id,
      title,
      message,
      createdDate: time,
      isRead: company.now() - time > 4 * 86_400_000 || readIn(company).has(`${person.code}/${id}`),
    }))
}

export const microService: Answers['microService'] = {
  getNotificationHistory(asking) {
    const { pageIndex, pageSize, searchText = '' } = asking.query
    // Pages count from 1: page 2 of 10 starts at position 10. The search comes before the cut, so
    // the pages hold matches only.
    const start = (Number(pageIndex) - 1) * Number(pageSize)
    return sentTo(asking)
      .filter(({ title, message }) => `${title} ${message}`.toLowerCase().includes(searchText.toLowerCase()))
      .slice(start, start + Number(pageSize))
  },
  markNotificationsRead(asking) {
    const { company, person, body } = asking
    // Without an id, everything sent up to now is marked. A notice whose time is still to come
    // stays unread.
    const ids = body.id === undefined ? sentTo(asking).map(({ id }) => id) : [body.id]
    for (const id of ids) readIn(company).add(`${person.code}/${id}`)
    return null
  },
}
