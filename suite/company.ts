import type { CompanyConfiguration } from '#session/company'
import { accessOf } from './access'
import type { Features } from './features'
import { photoOf } from './photos'
import { refuse } from './replies'

/** Where somebody works, and as what. */
interface Post {
  designation: string
  department: string
  location: string
}

export interface Person extends Post {
  code: string
  password: string
  pin: string
  salutation: string
  firstName: string
  lastName: string
  email: string
  mobile: string
  /** Empty where there is no picture. */
  photo: string
  /** The code of the person who decides on this one's requests. */
  manager: string
  roles: string[]
  flags: Record<string, 'Y' | 'N'>
  gender: 'Female' | 'Male'
  /** MM-DD */
  birthday: string
  /** YYYY-MM-DD */
  born: string
  joined: string
  /** The first one first; `until` is the day on which the next began, by a promotion or otherwise. */
  formerPosts: (Post & { until: string; isPromoted?: boolean })[]
}

export interface Company {
  code: string
  name: string
  people: Person[]
  /** They check identity cards at the gate; each one's code is the mobile number. */
  guards: Person[]
  configuration: Omit<CompanyConfiguration, 'forceGeoLocation'> & { forceGeoLocation?: number | string }
  /** The company's clock, in ms. */
  now: () => number
  features: Features
}

const list = `
E1001 Ms Priya Nair|Process Engineer|Production|M1001|1991-03-17|2019-06-03
M1001 Mr Sanjay Kulkarni|Plant Manager|Production|H1001|1976-11-02|2011-04-18
H1001 Ms Deepa Menon|HR Manager|Human Resources||1974-07-21|2009-01-12
E1002 Mr Rahul Desai|Shift Supervisor|Production|M1001|1986-12-26|2016-08-22
E1003 Ms Anita Joseph|Quality Analyst|Quality|M1001|1994-05-09|2020-02-17
E1004 Mr Vikram Shetty|Maintenance Engineer|Maintenance|M1001|1989-09-30|2018-11-05
E1005 Ms Lakshmi Iyer|Safety Officer|Production|M1001|1985-12-27|2015-03-09
E1006 Mr Imran Sheikh|Line Operator|Production|M1001|1996-01-14|2021-07-12
E1007 Mr Joseph Dsouza|Storekeeper|Stores|M1001|1980-06-25|2014-10-20
E1008 Ms Meera Pillai|Planner|Planning|M1001|1997-12-25|2022-12-26
E1009 Mr Arjun Rao|Electrician|Maintenance|M1001|1990-08-08|2017-12-26
E1010 Ms Kavya Reddy|Trainee Engineer|Production|M1001|2003-02-19|2026-12-21
E1011 Mr Farhan Qureshi|Line Operator|Production|M1001|1993-10-11|2019-09-16
E1012 Ms Neha Joshi|Accountant|Finance|H1001|1988-04-04|2018-05-28
KT/0042 Ms Ponnammal|Weaver|Production|0012345|1984-10-05|2013-08-19
a17-B Mr Venkatanarasimharajuvaripeta Subramanian|Deputy Manager, Electrical & Instrumentation Maintenance|Administration|0012345|1979-03-28|2012-07-02
KT-0044 Mr Joseph Dsouza|Security Supervisor|Administration|0012345|1983-05-13|2016-02-08
0012345 Ms MARY-ANN D'COSTA|Planning Manager|Planning|H1001|1981-09-21|2014-04-14`

const pensioners = `
P1001 Mr Ramesh Bhatt|Retired Branch Manager|Pensioners|H1001|1964-01-05|1984-06-01
P1002 Ms Sushila Gokhale|Family Pensioner|Pensioners|H1001|1958-04-23|1981-02-02
P1003 Mr Gopal Krishnan|Retired Head Cashier|Pensioners|H1001|1961-02-11|1986-09-15
P1004 Ms Usha Kamath|Retired Chief Manager|Pensioners|H1001|1960-07-08|1983-11-07`

const guards = `
9000000001 Mr Suresh Patil|Gate guard|Security||1982-01-01|2024-01-01
9000000002 Ms Rekha Jadhav|Gate guard|Security||1987-01-01|2024-01-01
9000000003 Mr Anil Gaikwad|Gate guard|Security||1979-01-01|2024-01-01`

/** Some have no address for work, or gave no number. */
const missing: Record<string, Partial<Person>> = { 'KT/0042': { email: '' }, 'a17-B': { mobile: '' } }

const readPerson = (line: string, company: string): Person => {
  const [, code, salutation, firstName, lastName, designation, department, manager, born, joined] =
    line.match(/^(\S+) (\S+) (\S+) ?([^|]*)\|([^|]*)\|([^|]*)\|([^|]*)\|([^|]*)\|(.*)$/)!
  return {
    code: code!,
    salutation: salutation!,
    firstName: firstName!,
    lastName: lastName!,
    designation: designation!,
    department: department!,
    manager: manager!,
    gender: salutation === 'Mr' ? 'Male' : 'Female',
    birthday: born!.slice(5),
    born: born!,
    joined: joined!,
    formerPosts: [],
    password: 'demo',
    pin: '1234',
    location: 'Plant 2, Pune',
    email: `${[firstName, lastName].filter(Boolean).join('.')}@${company}.example`
      .toLowerCase()
      .replace(/[^\w@.-]/g, ''),
    mobile: `98${kindOf(code!)}${digitsOf({ code: code! }).padStart(7, '0')}`,
    photo: photoOf(code!),
    ...accessOf(company, code!),
    ...missing[code!],
  }
}

export function createCompany(code: string, now: () => number, features: Features): Company {
  const read = (lines: string) =>
    lines
      .trim()
      .split('\n')
      .map(line => readPerson(line, code))
  const company: Company = {
    features,
    code,
    now,
    name: { DEMO: 'Kelvo Textiles', NEXT: 'Nextra Foods', AMBRA: 'Ambra Bank' }[code] ?? code,
    people: read(code === 'AMBRA' ? list + pensioners : list),
    guards: read(guards),
    configuration: {
      forceGeoLocation: 3,
      selfieWithPunchIn: false,
      facePunchinOutAllowed: true,
      isPunchIn: true,
      isFingerPrintConfiguration: true,
      isAdAzureSSOEnabled: true,
      adAzureSSOURI: `/suite/travel/AzureSignin/SignInMobile?SubscriptionName=${code}`,
      maxDeviceLimit: 3,
      autoApproveDevice: 1,
      enableRNRNomination: true,
      enableCowin: code === 'NEXT',
    },
  }
  for (const [, { setUp }] of features.files) setUp?.(company)
  return company
}

/** Whether two codes mean the same person: the servers take them in any case. */
export const isSameCode = (one: unknown, other: unknown) =>
  String(one).toUpperCase() === String(other).toUpperCase()

export const findPerson = ({ people }: Company, code: unknown) =>
  people.find(person => isSameCode(person.code, code))

/** Refuses a code that nobody has. */
export const personOf = (company: Company, code: unknown) =>
  findPerson(company, code) ?? refuse(`Nobody has the code ${code}.`)

export const nameOf = ({ firstName, lastName }: Person) => `${firstName} ${lastName}`.trim()

/** What held on a day stays so, whatever has become of the person since. */
export const postOn = (person: Person, date: string): Post =>
  person.formerPosts.find(({ until }) => date < until) ?? person

/** For numbers that follow from a code: 1001 for E1001, 0042 for KT/0042. */
export const digitsOf = ({ code }: Pick<Person, 'code'>) => code.replace(/\D/g, '').slice(-4).padStart(4, '0')

const kindOf = (code: string) => Math.max(0, 'EMHP'.indexOf(code[0]!))

/** Other servers number the people by themselves: E1001 is 1001, M1001 is 2001, H1001 is 3001. */
export const numberOf = (person: Person) => kindOf(person.code) * 1000 + Number(digitsOf(person))

export const bloodGroupOf = (person: Person) => ['A+', 'B+', 'O+', 'AB+'][Number(digitsOf(person)) % 4]!

/** Those at work whose manager the person is. */
export const reportsOf = ({ people }: Company, { code }: Person) =>
  people.filter(({ manager, roles }) => manager === code && !roles.includes('pensioner'))

/** The person whom a request names, for themselves, their manager or an administrator; refused to anybody else. */
export function personInCare(company: Company, asker: Person, code: unknown) {
  const person = personOf(company, code)
  const mayAsk = [person.code, person.manager].includes(asker.code) || asker.roles.includes('admin')
  return mayAsk ? person : refuse('This employee is not in your team.')
}

export const isAdmin = ({ roles }: Person) => roles.includes('admin')
