/*
 * Gives the handlers of staff relations their refusals, dates, lookups, paging and files, and
 * rules the life of a request that is answered within a period. While its status is in
 * `answerable`, askForTime can append an extension, which takes the request out of that list.
 * decideOnTime then settles the newest extension and moves the expiry if it is approved. Both
 * change the request in place, so the caller has nothing to store.
 */
import { addDays, dayOf } from '#base/days'
import { employeesOf } from '#suite/attributes'
import { todayOf } from '#suite/calendar'
import { type Company, nameOf, type Person } from '#suite/company'
import { addressOf, keepFile } from '#suite/files'
import { type Asking, kept, refuse } from '#suite/suite'

// What the four kinds of staff-relations case share.

/** These services put the words of a refusal into `data`. */
export const decline = (message: string) => refuse('', 0, { message })

export const noRecord = () => refuse('No Record found')

export const daysAgo = (company: Company, days: number) =>
  new Date(company.now() - days * 86_400_000).toISOString()

/**
 * Midnight of a calendar day, without a zone, whereas daysAgo gives an exact moment in UTC.
 */
export const dayAgo = (company: Company, days: number) => `${addDays(todayOf(company), -days)}T00:00:00`

export const isLaterDay = (one: string | number, other: string | number) =>
  dayOf(new Date(one)) > dayOf(new Date(other))

/** The PF index is the code's digits: 1002 is E1002, but 1001 also M1001. */
export const byPFIndex = (company: Company, index: string) =>
  employeesOf(company).filter(({ code }) => code.replace(/\D/g, '') === index)

export const named = (person: Person) => ({
  employeeCode: person.code,
  fullName: nameOf(person),
  photo: person.photo || null,
  designation: person.designation,
  branch: person.location,
})

export function onePage<T>(rows: T[], { PageNumber, PageSize }: Asking['query']) {
  // The negated comparison also refuses a missing page number, since NaN >= 1 is false.
  if (!(Number(PageNumber) >= 1)) refuse('Pages are counted from 1.')
  // Page 2 with a size of 10 is slice(10, 20); a page past the end is empty.
  return rows.slice((Number(PageNumber) - 1) * Number(PageSize), Number(PageNumber) * Number(PageSize))
}

/**
 * Null and undefined become an empty text. An empty search is contained in every text, so isFound
 * then lets the row through.
 */
const plain = (text: unknown) =>
  String(text ?? '')
    .toLowerCase()
    .replace(/[^a-z\d]/g, '')

/** Searches ignore blanks and punctuation. */
export const isFound = (search: string | undefined, ...texts: unknown[]) =>
  texts.some(text => plain(text).includes(plain(search)))

/**
 * The count goes up before it is read, so the first number given out is 5001.
 */
const series = kept(() => ({ last: 5000 }))

/** Calls and awards are acknowledged by one request, so they share their numbers. */
export const nextRequestNo = (company: Company) => ++series(company).last

export interface CaseFile {
  fileName: string
  filePath: string
}

/** The file that came as Base64; a name alone keeps the one that is stored. */
export function fileIn({ suite, body: { filename, filepath } }: Asking, stored?: CaseFile) {
  // Without content, a name keeps the stored file, and no name at all gives undefined.
  if (!filepath) return filename ? stored : undefined
  // atob returns one character for each byte, so the character codes are the bytes themselves.
  const bytes = Uint8Array.from(atob(filepath), char => char.charCodeAt(0))
  return { fileName: filename as string, filePath: addressOf(keepFile(suite, new File([bytes], filename))) }
}

interface Extension {
  extensionId: number
  status: string | null
  extentionReason: string | null
  numberOfDays: number
  expairyDate: string
}

/** What is acknowledged, and then answered within a period. */
export interface Timed {
  requestNo: number
  status: string
  createdDate: string
  expiryDate: string | null
  extensionRequests: Extension[]
}

/**
 * 'Extension Requested' is not among these, so a request takes neither an answer nor a second
 * extension until the first one is decided.
 */
export const answerable = ['Acknowledged', 'Extension Request Approved', 'Extension Request Rejected']

export function mustBeAnswerable({ status }: Timed) {
  if (!answerable.includes(status)) decline(`A request in the status "${status}" takes no answer.`)
}

export function askForTime(request: Timed, asked: Omit<Extension, 'extensionId' | 'status'>) {
  const { extentionReason, numberOfDays, expairyDate } = asked
  mustBeAnswerable(request)
  // A missing expiry counts as 0, which is in 1970, so an ordinary date passes. An end equal to
  // the present expiry is refused.
  if (!extentionReason || !isLaterDay(expairyDate, request.expiryDate ?? 0))
    decline('An extension needs a reason, and must end after the present expiry.')
  // Request 5001 gives its first extension the id 50010 and the next one 50011.
  const extensionId = request.requestNo * 10 + request.extensionRequests.length
  const extension = { extensionId, status: 'Extension Requested', extentionReason, numberOfDays, expairyDate }
  request.extensionRequests.push(extension)
  request.status = extension.status
}

/**
 * Needs a request with at least one extension, as the newest is taken unchecked. A rejection
 * leaves the expiry as it was.
 */
export function decideOnTime(request: Timed, status: string) {
  const extension = request.extensionRequests.at(-1)!
  request.status = extension.status = status
  if (status === 'Extension Request Approved') request.expiryDate = extension.expairyDate
}
