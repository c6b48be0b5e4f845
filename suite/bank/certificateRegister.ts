/*
 * Keeps the register of life certificates, one for each beneficiary and year, and the rules for
 * handing one in. The list is built once for a company from its pensioners and a set of sample
 * requests, and is then changed in place, so `handIn` and its callers count on getting the same
 * objects again. A certificate goes from not started to pending here; the decision is written to
 * the same object elsewhere. `written` flattens a certificate into the row that clients get.
 */
import { todayOf } from '#suite/calendar'
import { type Company, nameOf, type Person } from '#suite/company'
import { addressOf } from '#suite/files'
import { kept, refuse } from '#suite/suite'
import { branchesOf, pensionOf } from './pensioners'

/**
 * `handIn` accepts a certificate that is not started or rejected; pending and approved ones are
 * closed to it.
 */
export const status = { notStarted: 0, pending: 1, rejected: 2, approved: 3 }

export type Mode = 'Video' | 'Face capture' | 'Branch visit'

/** Whose pension it is. */
interface Holder {
  employeeCode: string
  employeeName: string
  employeePicture: string | null
  dateOfBirth: string | null
  mobileNumber: string | null
  email: string | null
  branchName: string | null
}

interface Submission {
  mode: Mode
  blobFileName?: string
  capturedPicture?: string
  remark?: string
}

/** One for each beneficiary and year. */
interface Certificate {
  holder: Holder
  /**
   * `handIn` looks a certificate up by this exact text, capitals included. It is null in the
   * nearly empty sample record.
   */
  beneficiary: string | null
  year: number
  status: number
  /**
   * Missing until something is handed in. Code that reads pending certificates relies on its being
   * there.
   */
  submission?: Submission & { registrationId: number; registrationDate: string | null }
  /** Who has seen the pensioner at the branch. */
  seenBy?: Person
  decision?: { approverName: string; comment: string }
}

export const clipName = 'Life certificate.webm'
export const portraitName = 'Portrait.png'

const thisYear = (company: Company) => Number(todayOf(company).slice(0, 4))

/**
 * A snapshot of the person's details, not a link to them: later changes reach a certificate when
 * `handIn` takes a new one.
 */
export const holderOf = (company: Company, person: Person): Holder => ({
  employeeCode: person.code,
  employeeName: nameOf(person),
  employeePicture: person.photo || addressOf(portraitName),
  dateOfBirth: `${person.born}T00:00:00`,
  mobileNumber: person.mobile,
  email: person.email,
  branchName: pensionOf(company, person)?.branch.name ?? null,
})

const firstNames = 'Vasant Leela Madhav Shanta Prakash Indira Suresh Malati Keshav'.split(' ')
const lastNames = ['Apte', 'Naik', 'Varma']

/** Pensioners who have no login here: 23 videos and 3 branch visits. One record is nearly empty. */
function waiting(company: Company): Certificate[] {
  // Each sample takes the branch at its own index, the nearly empty one too, so the company needs
  // at least 26 branches.
  return Array.from({ length: 26 }, (_, index) => {
    const isBare = index === 4
    const known = <T>(value: T) => (isBare ? null : value)
    // Shifts the last name by one after every nine first names. Index 0 is Vasant Apte, 9 is
    // Vasant Naik and 18 is Vasant Varma; without the shift all three would be Apte, as 9 is a
    // multiple of 3.
    const lastName = lastNames[(index + Math.floor(index / 9)) % 3]
    const employeeName = `${firstNames[index % 9]} ${lastName}`
    const given: Submission =
      index < 23
        ? { mode: 'Video', blobFileName: decodeURI(addressOf(clipName)) }
        : { mode: 'Branch visit', remark: 'Came with the pension card.' }
    // Numbers and dates rise together, twelve hours apart: index 0 has number 70101 and lies 13
    // days back, index 25 has 70126 and lies 12 hours back.
    return {
      holder: {
        employeeCode: `P${2001 + index}`,
        employeeName,
        employeePicture: known(addressOf(portraitName)),
        dateOfBirth: known(`${1940 + index}-03-${10 + (index % 18)}T00:00:00`),
        mobileNumber: known(`98000020${10 + index}`),
        email: known(`${employeeName.replace(' ', '.')}@ambra.example`.toLowerCase()),
        branchName: known(branchesOf(company)[index]!.name),
      },
      beneficiary: known(index % 6 === 2 ? `Sarala ${lastName}` : 'Self'),
      year: thisYear(company),
      status: status.pending,
      submission: {
        ...given,
        registrationId: 70_101 + index,
        registrationDate: known(new Date(company.now() - (26 - index) * 12 * 3_600_000).toISOString()),
      },
    }
  })
}

/** Of a family pension's two beneficiaries, one has given this year's certificate. */
function ownOf(company: Company, person: Person): Certificate[] {
  const holder = holderOf(company, person)
  const year = thisYear(company)
  const due = (beneficiary: string) => ({ holder, beneficiary, year, status: status.notStarted })
  // The year comes from the day of registration, so a certificate from last November counts for
  // last year and leaves this year's still due.
  const approved = (beneficiary: string, registrationId: number, day: string): Certificate => ({
    holder,
    beneficiary,
    year: Number(day.slice(0, 4)),
    status: status.approved,
    submission: {
      mode: 'Branch visit',
      remark: 'Seen at the branch.',
      registrationId,
      registrationDate: `${day}T11:20:00`,
    },
    decision: { approverName: 'Deepa Menon', comment: 'In order.' },
  })
  if (pensionOf(company, person)?.isFamily)
    return [due(nameOf(person)), approved(`Anand ${person.lastName}`, 70_002, `${year}-01-01`)]
  return person.code === 'P1001'
    ? [due('self'), approved('self', 70_001, `${year - 1}-11-12`)]
    : [due('self')]
}

/**
 * A company without pensioners gets an empty register, without the samples.
 */
export const certificatesOf = kept(company => {
  const pensioners = company.people.filter(person => pensionOf(company, person))
  return pensioners.length
    ? [...pensioners.flatMap(person => ownOf(company, person)), ...waiting(company)]
    : []
})

export const heldBy = (company: Company, { code }: Person) =>
  certificatesOf(company).filter(({ holder }) => holder.employeeCode === code)

export const currentOf = (company: Company, person: Person) =>
  heldBy(company, person).filter(({ year }) => year === thisYear(company))

/** Gives the new request's number. */
export function handIn(
  company: Company,
  person: Person,
  beneficiary: unknown,
  given: Submission,
  seenBy?: Person,
) {
  // The beneficiary must match one of this year's certificates exactly: "self" for an ordinary
  // pension, the full name for a family's.
  const certificate =
    currentOf(company, person).find(one => one.beneficiary === beneficiary) ??
    refuse('No life certificate is due.')
  if (![status.notStarted, status.rejected].includes(certificate.status))
    refuse("This year's life certificate has been submitted already.")
  // One above the highest number in the whole company, where certificates without a submission
  // count as 0. With just the samples, the next is 70127.
  const registrationId =
    Math.max(...certificatesOf(company).map(one => one.submission?.registrationId ?? 0)) + 1
  // Taken afresh, so that staff see the pensioner's present phone, photo and branch.
  certificate.holder = holderOf(company, person)
  certificate.status = status.pending
  certificate.submission = {
    ...given,
    registrationId,
    registrationDate: new Date(company.now()).toISOString(),
  }
  // A rejected certificate is used again, so what the last round left behind must go: an old
  // `seenBy` would bar the wrong colleague, and an old decision would show up in `written`.
  certificate.seenBy = seenBy
  certificate.decision = undefined
  return registrationId
}

/**
 * Gives every row the same keys, with null for whatever hasn't happened yet.
 */
const unset = {
  registrationId: null,
  registrationDate: null,
  mode: null,
  blobFileName: null,
  capturedPicture: null,
  remark: null,
  approverName: null,
  comment: null,
}

/**
 * Later spreads win, so `unset` must come first. `seenBy` is taken out because it holds a whole
 * person, which doesn't belong in an answer.
 */
export const written = ({ holder, submission, seenBy: _, decision, ...own }: Certificate) => ({
  ...unset,
  ...holder,
  ...own,
  ...submission,
  ...decision,
})
