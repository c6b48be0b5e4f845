/*
 * Puts together what a client learns at sign-in and answers the questions about running sessions.
 * loginReply opens a login in the suite, notes the time and returns the tables with the person's
 * details, first page and module flags. The logins live in suite.logins under their tokens: the
 * log-outs delete them there, and getMServiceTokenKelvoToken exchanges one for a service token
 * while it exists. hiddenModules is shared with the settings, so a module put away there is off at
 * the next login.
 */
import { openedAt } from '#suite/calendar'
import type { Company, Person } from '#suite/company'
import { declarationsOf } from '#suite/company/codeOfConduct'
import { newJoiners } from '#suite/growth/learning/store'
import { type Answers, kept, refuse, type Suite } from '#suite/suite'
import { comesTwice } from '#suite/time/workDays'

/** The modules that each employee has put away. */
export const hiddenModules = kept(() => new Map<string, Set<string>>())

/**
 * The pensioner role is looked at first, so it wins over an entry among the new joiners.
 */
export function statusOf(company: Company, person: Person) {
  if (person.roles.includes('pensioner')) return 'pensioner'
  return newJoiners(company).has(person.code) ? 'nj' : 'exist'
}

/** When everybody last signed in before the company was first looked at, in ms. */
export const signedInBefore = (company: Company) => openedAt(company) - 20 * 3_600_000

/** When each employee last signed in since, in ms. */
const lastLogins = kept(() => new Map<string, number>())

/** The reply to an accepted login of any kind. */
export function loginReply(suite: Suite, company: Company, person: Person, keptBy?: string) {
  const authToken = suite.login(company, person, false, keptBy)
  // The previous login has to be read before the next line overwrites it, or the reply would show
  // the present moment. At a first login signedInBefore stands in.
  const lastLogin = lastLogins(company).get(person.code) ?? signedInBefore(company)
  lastLogins(company).set(person.code, suite.now())
  // LastLogin is Indian time whatever the server's zone: 1 February 2027 at ten in the morning
  // becomes 01/02/2027 10:00 AM once the comma is gone. TeamCount covers direct reports only. In
  // Table4 a hidden module reads N, whatever the person's own flag says.
  return {
    cookie: authToken,
    pageCookies: { aus: '' },
    Table1: [
      {
        authToken,
        signUpID: `${company.code}-1`,
        TokenValue: company.code,
        company_name: company.name,
        EmployeeCode: person.code,
        Salutation: person.salutation,
        FirstName: person.firstName,
        middleName: null,
        LastName: person.lastName,
        Email: person.email,
        WorkEmail: person.email,
        MobileNo: person.mobile,
        EmployeePhoto: person.photo || 'NA.jpg',
        Designation: person.designation,
        RoleDescription: person.roles.includes('setup role') ? 'Setup Role' : 'Employee',
        Location: person.location,
        LastLogin: new Date(lastLogin)
          .toLocaleString('en-GB', {
            dateStyle: 'short',
            timeStyle: 'short',
            hour12: true,
            timeZone: 'Asia/Kolkata',
          })
          .replace(',', '')
          .toUpperCase(),
        DateofJoining: person.joined,
        StatusCode: statusOf(company, person),
        multiShiftKey: comesTwice(company, person) ? '1' : '0',
        TeamCount: company.people.filter(({ manager }) => manager === person.code).length,
      },
    ],
    Table2: [{ URL: declarationsOf(company).has(person.code) ? 'Home.aspx' : 'CodeOfConduct.aspx' }],
    Table4: [
      Object.fromEntries(
        Object.entries(person.flags).map(([flag, value]) => [
          flag,
          hiddenModules(company).get(person.code)?.has(flag) ? 'N' : value,
        ]),
      ),
    ],
  }
}

export const open: Answers['open'] = [
  'CheckSessionIsAlive',
  'getAppConfiguration',
  'getMServiceTokenKelvoToken',
  'kelvoAuthLogout',
]

export const core: Answers['core'] = {
  CheckSessionIsAlive: ({ person }) => (person ? {} : refuse('The session has ended.')),
  normalLogout({ suite, body }) {
    suite.logins.delete(body.Token)
    return { cookie: 'none' }
  },
  kmsLogout({ suite, body }) {
    suite.logins.delete(body.Token)
    return { cookie: 'none' }
  },
}

export const microService: Answers['microService'] = {
  // The company comes from the query and not from a login, so this works before anybody has signed
  // in.
  getAppConfiguration: ({ suite, query }) => suite.company(query.SubscriptionName).configuration,
  getMServiceTokenKelvoToken({ suite, body }) {
    const login = suite.logins.get(body.authToken)
    return login ? suite.token(login) : refuse('The login has ended.')
  },
  kelvoAuthLogout: () => null,
}
