/*
 * Lets a person tell chosen colleagues a short reason, such as running late, and shows what was
 * sent and received. applyHeadsUp appends to the company's list in sentIn, and the count and both
 * listings are read from that same list. Each receiver also gets the reason as a notification
 * through notify.
 */
import { dayOf } from '#base/days'
import type { HeadsUpReason, NewHeadsUp, TeamMember } from '#features/home/headsUp/headsUp.server'
import { type Company, nameOf, type Person, personOf } from '#suite/company'
import { notify } from '#suite/home/notifications'
import { type Answers, kept, refuse } from '#suite/suite'

/**
 * One entry stands for one message, however many receive it. It is split by receiver only when the
 * sender lists it.
 */
interface Told extends Omit<NewHeadsUp, 'reasonCode'> {
  from: string
  time: number
}

/** Every heads-up, the earliest first. */
const sentIn = kept((company): Told[] => [
  {
    from: 'E1002',
    employeeCodes: ['E1001', 'E1003'],
    reason: 'Running late',
    time: company.now() - 28 * 3_600_000,
  },
  {
    from: 'E1003',
    employeeCodes: ['E1001', 'M1001'],
    reason: 'Working at another plant',
    time: company.now() - 600_000,
  },
])

/**
 * Entries keep the description and not the code, so a new wording here leaves those already sent
 * as they are.
 */
const reasons: HeadsUpReason[] = [
  { code: 'OTHER', description: 'Working at another plant' },
  { code: 'EARLY', description: 'Leaving early' },
  { code: 'MEETING', description: 'In a meeting, will call back' },
  { code: 'LATE', description: 'Running late' },
]

/** Everybody who has the same manager, the manager, and those who report to the person. */
const teamOf = ({ people }: Company, { code, manager }: Person) =>
  people.filter(
    other =>
      other.code !== code && (other.manager === manager || other.code === manager || other.manager === code),
  )

export const microService: Answers['microService'] = {
  getMyHeadsUpCount({ company, person, query }) {
    // Compared as text, so the query must write the day just as dayOf does.
    const isToday = ({ time }: Told) => dayOf(time) === query.HeadsupDate
    return {
      headsupCount: sentIn(company).filter(
        sent => isToday(sent) && [sent.from, ...sent.employeeCodes].includes(person.code),
      ).length,
    }
  },
  // The list runs from the earliest, so it is reversed; the filter has made a copy by then, and
  // the kept list stays in order. A message to three people gives its sender three rows, while
  // each receiver sees one row with the sender. Whatever type isn't 'sent' is taken as received.
  getMySentReceivedHeadsup: ({ company, person, query }) =>
    sentIn(company)
      .filter(({ from, employeeCodes }) =>
        query.type === 'sent' ? from === person.code : employeeCodes.includes(person.code),
      )
      .reverse()
      .flatMap(({ from, employeeCodes, reason, time }) =>
        (query.type === 'sent' ? employeeCodes : [from]).map(code => {
          const other = personOf(company, code)
          return {
            employeeName: nameOf(other),
            employeePhoto: other.photo || 'NA.jpg',
            reason,
            createdDate: new Date(time).toISOString(),
          }
        }),
      ),
  getHeadsUpReason: () => reasons,
  getMyTeam: ({ company, person }): { team: TeamMember[] } => ({
    team: teamOf(company, person).map(other => ({ employeeName: nameOf(other), employeeCode: other.code })),
  }),
  applyHeadsUp({ suite, company, person, body }) {
    const { reason, employeeCodes } = body as NewHeadsUp
    // This comes before the push, so a refused message leaves neither an entry nor a notification.
    if (!employeeCodes.length) return refuse('Nobody was chosen.')
    // Read once, so that the entry and the notifications carry the same moment.
    const time = suite.now()
    sentIn(company).push({ from: person.code, employeeCodes, reason, time })
    for (const code of employeeCodes) notify(personOf(company, code), nameOf(person), reason, time)
    return null
  },
}
