import { writeDay } from '#frame/days'
import type { Company, Person } from '#suite/company'
import { type Answers, kept, refuse } from '#suite/suite'
import { dayText } from '#suite/time/attendance'
import { isNewcomer, isOnlyViewer } from './configuration'

const undertakings = [
  {
    undertakingMasterId: 1,
    tabId: 12,
    title: 'Confidentiality',
    description: 'I will keep to myself what I learn at work about our customers, prices and processes.',
    isAgreedAtJoining: true,
  },
  {
    undertakingMasterId: 2,
    tabId: 12,
    title: 'Conflict of interest',
    description: 'I have no share in a supplier or competitor, and will tell HR at once if that changes.',
    isAgreedAtJoining: false,
  },
]

/** The day of each agreement, by person and undertaking. */
const agreements = kept(() => new Map<string, string>())

function agreedOn(company: Company, person: Person, one: (typeof undertakings)[number]) {
  const atJoining = one.isAgreedAtJoining ? person.joined : undefined
  return agreements(company).get(`${person.code} ${one.undertakingMasterId}`) ?? atJoining
}

export const microService: Answers['microService'] = {
  getUndertakingDetails: ({ company, person, query }) =>
    undertakings
      .filter(({ tabId }) => tabId === Number(query.tabId) && !isNewcomer(person))
      .map(one => {
        const { undertakingMasterId, title, description } = one
        const day = writeDay(agreedOn(company, person, one), 'DD/MM/YYYY')
        return { undertakingMasterId, title, description, agreedOn: day || '0', isAgreed: day ? true : null }
      }),
  agreeUndertaking({ company, person, body }) {
    const one = undertakings.find(
      ({ undertakingMasterId }) => undertakingMasterId === Number(body.undertakingMasterId),
    )
    if (!one || isOnlyViewer(person)) return refuse('You can not agree to this undertaking.')
    if (agreedOn(company, person, one)) return refuse('You have agreed to this already.')
    agreements(company).set(`${person.code} ${one.undertakingMasterId}`, dayText(company.now()))
  },
}
