/*
 * Lists the undertakings that a person is asked to agree to and records the day on which they do.
 * The list is built for each company, and agreements are kept apart from it, keyed by person and
 * undertaking id. `agreedOn` joins the two and is what the listing, the check against agreeing
 * twice and `hasDeclaredDependants` all rely on. Both ways of agreeing go through `agree`, which
 * tells them apart by whether the undertaking has end points.
 */
import { writeDay } from '#base/days'
import { todayOf } from '#suite/calendar'
import type { Company, Person } from '#suite/company'
import { type Answers, type Asking, kept, refuse } from '#suite/suite'
import { isNewcomer, isOnlyViewer } from './configuration'
import { membersOf } from './records/family'

/**
 * The id is part of the key under which agreements are kept, so it must be unique within a company
 * and must not change once somebody has agreed.
 */
interface Undertaking {
  undertakingMasterId: number
  tabId: number
  title: string
  description: string
  endPoints?: { read: string; save: string }
  /**
   * True where the person counts as having agreed on the day they joined, with nothing stored.
   */
  isAgreedAtJoining(person: Person): boolean
}

const [furnitureTab, undertakingTab] = [11, 12]

/**
 * Built by a function of its own so that `hasDeclaredDependants` can ask about it without
 * searching the list. Its tab depends on the company, its id does not.
 */
const dependants = ({ code }: Company): Undertaking => ({
  undertakingMasterId: 3,
  tabId: code === 'AMBRA' ? furnitureTab : undertakingTab,
  title: 'Dependent family members',
  description: 'The dependants on my record are all that I have, and I will tell HR when that changes.',
  endPoints: { read: 'getDependentFamilyMembers', save: 'saveDependentFamilyDeclaration' },
  // E1011 alone starts without this declaration, and so can still make it.
  isAgreedAtJoining: person => person.code !== 'E1011',
})

const undertakingsOf = (company: Company): Undertaking[] => [
  {
    undertakingMasterId: 1,
    tabId: undertakingTab,
    title: 'Confidentiality',
    description: 'I will keep to myself what I learn at work about our customers, prices and processes.',
    isAgreedAtJoining: () => true,
  },
  {
    undertakingMasterId: 2,
    tabId: undertakingTab,
    title: 'Conflict of interest',
    description: 'I have no share in a supplier or competitor, and will tell HR at once if that changes.',
    isAgreedAtJoining: () => false,
  },
  dependants(company),
  {
    undertakingMasterId: 4,
    tabId: furnitureTab,
    title: 'Care of the furniture',
    description: 'I will keep the furniture at my home, and return it or buy it when I leave the bank.',
    isAgreedAtJoining: () => false,
  },
]

/** The day of each agreement, by person and undertaking. */
const agreements = kept(() => new Map<string, string>())

/**
 * A stored day comes first and the joining day is only the fallback; undefined means not agreed.
 * For undertaking 3 and person E1011 the key is "E1011 3", and without an entry there the result
 * is undefined.
 */
function agreedOn(company: Company, person: Person, one: Undertaking) {
  const atJoining = one.isAgreedAtJoining(person) ? person.joined : undefined
  return agreements(company).get(`${person.code} ${one.undertakingMasterId}`) ?? atJoining
}

export const hasDeclaredDependants = (company: Company, person: Person) =>
  !!agreedOn(company, person, dependants(company))

/** An undertaking with requests of its own is agreed to through them alone. */
function agree({ company, person, body }: Asking, hasEndPoints: boolean) {
  const one = undertakingsOf(company).find(
    ({ undertakingMasterId }) => undertakingMasterId === Number(body.undertakingMasterId),
  )
  // The comparison works both ways: `agreeUndertaking` cannot agree to undertaking 3, and
  // `saveDependentFamilyDeclaration` can agree to nothing else. An unknown id and a person who may
  // only view get the same refusal.
  if (!one || !!one.endPoints !== hasEndPoints || isOnlyViewer(person))
    return refuse('You can not agree to this undertaking.')
  // This also covers what was agreed at joining, so a first day of agreement is never overwritten
  // here.
  if (agreedOn(company, person, one)) return refuse('You have agreed to this already.')
  agreements(company).set(`${person.code} ${one.undertakingMasterId}`, todayOf(company))
}

export const microService: Answers['microService'] = {
  // A newcomer gets an empty list, whatever the tab.
  getUndertakingDetails: ({ company, person, query }) =>
    undertakingsOf(company)
      .filter(({ tabId }) => tabId === Number(query.tabId) && !isNewcomer(person))
      .map(one => {
        const { undertakingMasterId, title, description, endPoints = null } = one
        // Without a day, `agreedOn` goes out as the text "0" and `isAgreed` as null, not false.
        const day = writeDay(agreedOn(company, person, one), 'DD/MM/YYYY')
        return {
          undertakingMasterId,
          title,
          description,
          endPoints,
          agreedOn: day || '0',
          isAgreed: day ? true : null,
        }
      }),
  agreeUndertaking: asking => agree(asking, false),
  // Shows only the relatives marked as dependants, the ones that the declaration speaks of.
  getDependentFamilyMembers: ({ company, person }) =>
    membersOf(company, person)
      .filter(({ isDependant }) => isDependant)
      .map(({ name, relation, born }) => ({
        name,
        relationship: relation,
        dateOfBirth: writeDay(born, 'DD/MM/YYYY'),
      })),
  saveDependentFamilyDeclaration: asking => agree(asking, true),
}
