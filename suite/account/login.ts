import type { LoginTables } from '#session/login'
import type { Company, Person } from '#suite/company'
import { declarationsOf } from '#suite/company/codeOfConduct'
import { type Answers, refuse, type Suite } from '#suite/suite'
import { hiddenModules } from './settings'

/** What each company offers its people, by the flag's name. */
const flags = [
  'TnA',
  'LMS',
  'Attendance',
  'AttendanceTooltip',
  'TimeCard',
  'HolidayList',
  'qrcodemobile',
  'Payroll',
  'Tax',
  'Form16',
  'Investment',
  'Claim',
  'Travel',
  'MyCompensation',
  'EmployeeDirectory',
  'EmployeeConnect',
  'Recruitment',
  'Helpdesk',
  'RNR',
  'PMS',
  'KelvoLearn',
  'socialwall',
  'OKR',
  'Talent Card',
  'LifeCertificate',
  'DigitalScan',
  'DigitalIdMobile',
]

/** What only the company's administrators get. */
const adminFlags = ['EResignHRCall', 'TransferOrder']

function statusOf(suite: Suite, { roles, joined }: Person) {
  if (roles.includes('pensioner')) return 'pensioner'
  return suite.now() - Date.parse(joined) < 30 * 86_400_000 ? 'nj' : 'exist'
}

/** The reply to an accepted login of any kind. */
export function loginReply(suite: Suite, company: Company, person: Person): LoginTables & { cookie: string } {
  const authToken = suite.login(company, person)
  return {
    cookie: authToken,
    Table1: [
      {
        authToken,
        signUpID: `${company.code}-1`,
        TokenValue: company.code,
        company_name: company.name,
        EmployeeCode: person.code,
        Salutation: person.salutation,
        FirstName: person.firstName,
        LastName: person.lastName,
        Email: person.email,
        WorkEmail: person.email,
        MobileNo: person.mobile,
        EmployeePhoto: person.photo || 'NA.jpg',
        Designation: person.designation,
        Location: person.location,
        LastLogin: new Date(suite.now() - 20 * 3_600_000).toISOString().slice(0, 16).replace('T', ' '),
        DateofJoining: person.joined,
        StatusCode: statusOf(suite, person),
        // The storekeeper comes in the morning and in the evening.
        multiShiftKey: person.designation === 'Storekeeper' ? '1' : '0',
        TeamCount: company.people.filter(({ manager }) => manager === person.code).length,
      },
    ],
    Table2: [{ URL: declarationsOf(company).has(person.code) ? 'Home.aspx' : 'CodeOfConduct.aspx' }],
    Table4: [
      Object.fromEntries(
        [...flags, ...(person.roles.includes('admin') ? adminFlags : [])].map(flag => [
          flag,
          hiddenModules(company).get(person.code)?.has(flag) ? 'N' : 'Y',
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
  getAppConfiguration: ({ suite, query }) => suite.company(query.SubscriptionName).configuration,
  getMServiceTokenKelvoToken({ suite, body }) {
    const login = suite.logins.get(body.authToken)
    return login ? suite.token(login) : refuse('The login has ended.')
  },
  kelvoAuthLogout: () => null,
}
