import type { CompanyConfiguration } from '#session/company'

export interface Person {
  code: string
  password: string
  pin: string
  salutation: string
  firstName: string
  lastName: string
  designation: string
  department: string
  location: string
  email: string
  mobile: string
  /** Empty where there is no picture. */
  photo: string
  /** The code of the person who decides on this one's requests. */
  manager: string
  roles: string[]
  /** Month and day, and the date of joining. */
  birthday: string
  joined: string
}

export interface Company {
  code: string
  name: string
  people: Person[]
  /** They check identity cards at the gate; each one's code is the mobile number. */
  guards: Person[]
  configuration: CompanyConfiguration
  /** The company's clock, in ms. */
  now: () => number
}

const list = `
E1001 Ms Priya Nair|Process Engineer|Production|M1001|03-17|2019-06-03
M1001 Mr Sanjay Kulkarni|Plant Manager|Production|H1001|11-02|2011-04-18
H1001 Ms Deepa Menon|HR Manager|Human Resources||07-21|2009-01-12
E1002 Mr Rahul Desai|Shift Supervisor|Production|M1001|12-26|2016-08-22
E1003 Ms Anita Joseph|Quality Analyst|Quality|M1001|05-09|2020-02-17
E1004 Mr Vikram Shetty|Maintenance Engineer|Maintenance|M1001|09-30|2018-11-05
E1005 Ms Lakshmi Iyer|Safety Officer|Production|M1001|12-27|2015-03-09
E1006 Mr Imran Sheikh|Line Operator|Production|M1001|01-14|2021-07-12
E1007 Mr Joseph Dsouza|Storekeeper|Stores|M1001|06-25|2014-10-20
E1008 Ms Meera Pillai|Planner|Planning|M1001|12-25|2022-12-26
E1009 Mr Arjun Rao|Electrician|Maintenance|M1001|08-08|2017-12-26
E1010 Ms Kavya Reddy|Trainee Engineer|Production|M1001|02-19|2026-12-21
E1011 Mr Farhan Qureshi|Line Operator|Production|M1001|10-11|2019-09-16
E1012 Ms Neha Joshi|Accountant|Finance|H1001|04-04|2018-05-28`

const guards = `
9000000001 Mr Suresh Patil|Gate guard|Security||01-01|2024-01-01
9000000002 Ms Rekha Jadhav|Gate guard|Security||01-01|2024-01-01
9000000003 Mr Anil Gaikwad|Gate guard|Security||01-01|2024-01-01`

const roles: Record<string, string[]> = {
  M1001: ['employee', 'manager'],
  H1001: ['employee', 'manager', 'admin', 'setup role', 'deviceadmin', 'okradmin'],
  P1001: ['pensioner'],
  // The bank gave this one an M-PIN; the others set their own.
  'AMBRA E1004': ['bank user'],
}

const readPerson = (line: string, company: string): Person => {
  const [, code, salutation, firstName, lastName, designation, department, manager, birthday, joined] =
    line.match(/^(\S+) (\S+) (\S+) ([^|]+)\|([^|]*)\|([^|]*)\|([^|]*)\|([^|]*)\|(.*)$/)!
  return {
    code: code!,
    salutation: salutation!,
    firstName: firstName!,
    lastName: lastName!,
    designation: designation!,
    department: department!,
    manager: manager!,
    birthday: birthday!,
    joined: joined!,
    password: 'demo',
    pin: '1234',
    location: 'Plant 2, Pune',
    email: `${firstName}.${lastName}@${company}.example`.toLowerCase(),
    mobile: `98${code!.slice(1).padStart(8, '0')}`,
    photo: '',
    roles: roles[`${company} ${code}`] ?? roles[code!] ?? ['employee'],
  }
}

export function createCompany(code: string, now: () => number): Company {
  const lines = list.trim().split('\n')
  if (code === 'AMBRA')
    lines.push('P1001 Mr Ramesh Bhatt|Retired Branch Manager|Pensioners|H1001|01-05|1984-06-01')
  return {
    code,
    now,
    name: { DEMO: 'Kelvo Textiles', NEXT: 'Nextra Foods', AMBRA: 'Ambra Bank' }[code] ?? code,
    people: lines.map(line => readPerson(line, code)),
    guards: guards
      .trim()
      .split('\n')
      .map(line => readPerson(line, code)),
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
    },
  }
}
