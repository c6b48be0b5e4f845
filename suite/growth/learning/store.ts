import type { Company, Person } from '#suite/company'
import { notify as ring } from '#suite/home/notifications'
import { kept } from '#suite/suite'
import { courses, type DemoCourse } from './catalogue'

/** Those whose induction has not been reported yet. */
export const newJoiners = kept(() => new Set(['E1010']))

interface Notice {
  id: number
  from: string | null
  subject: string
  text: string | null
  at: number
  readAt?: number
}

interface Learner {
  enrolled: Set<number>
  completed: Set<number>
  notices: Notice[]
  /** The phone that was registered last. */
  playerId?: string
}

const day = 86_400_000

function sampleLearner(company: Company, { code }: Person): Learner {
  if (code === 'E1012') return { enrolled: new Set(), completed: new Set(), notices: [] }
  const now = company.now()
  const done = { E1002: [2011, 2111, 2141, 1011, 1021], E1003: [2011], E1010: [] }[code] ?? [2011, 2111]
  return {
    enrolled: new Set(courses.filter(course => !course.isByNomination).map(({ id }) => id)),
    completed: new Set(done),
    notices: [
      {
        id: 1,
        from: null,
        subject: 'Welcome to learning',
        text: null,
        at: now - 9 * day,
        readAt: now - 8 * day,
      },
      {
        id: 2,
        from: 'Deepa Menon',
        subject: 'New course in your plan',
        text: 'You have been enrolled in Plant safety essentials.',
        at: now - day,
      },
    ],
  }
}

const learners = kept(() => new Map<string, Learner>())

export function learnerOf(company: Company, person: Person) {
  const all = learners(company)
  if (!all.has(person.code)) all.set(person.code, sampleLearner(company, person))
  return all.get(person.code)!
}

/** The courses that a person is enrolled in. */
export const coursesOf = (company: Company, person: Person) =>
  courses.filter(({ id }) => learnerOf(company, person).enrolled.has(id))

export function complete(company: Company, person: Person, cmid: number | string) {
  learnerOf(company, person).completed.add(Number(cmid))
}

/** How far a person has come in a course. */
export function progressOf(company: Company, person: Person, { modules }: DemoCourse) {
  const counted = modules.filter(({ isRestricted, isUnfinished }) => !isRestricted && !isUnfinished)
  const done = counted.filter(({ cmid }) => learnerOf(company, person).completed.has(cmid)).length
  const status = !done ? 'notstarted' : done < counted.length ? 'inprogress' : 'completed'
  return { status, totalmodule: counted.length, completedmodule: done }
}

/** Everybody has a phone, also one who has only used a browser. */
export const playerIdOf = (company: Company, person: Person) =>
  learnerOf(company, person).playerId ?? `phone-of-${person.code}`

/** It stands among the learner's notifications and, as all news, under the bell. */
export function notify(company: Company, person: Person, notice: Pick<Notice, 'from' | 'subject' | 'text'>) {
  const { notices } = learnerOf(company, person)
  notices.push({ ...notice, id: notices.length + 1, at: company.now() })
  const words = [notice.text, 'Open Learning to go on with it.'].filter(Boolean).join(' ')
  ring(person, notice.subject, words, company.now())
}

export interface GivenFeedback {
  /** The learner's code. */
  learner: string
  cmid: number
  /** Empty unless the course is instructor-led. */
  sessionId: string
  answers: {
    question: string
    kind: 'multichoice' | 'rating' | 'textarea'
    value: string
    comment?: string
  }[]
}

export const givenFeedback = kept((): GivenFeedback[] => [])
