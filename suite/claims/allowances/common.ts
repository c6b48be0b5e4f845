import { getMonthName } from '#base/dates'
import { type Day, financialYear, startOfMonth, writeDay } from '#base/days'
import { day } from '#server/readDates'
import { todayOf } from '#suite/calendar'
import type { Company } from '#suite/company'
import { addressOf } from '#suite/files'
import { type Asking, refuse } from '#suite/suite'
import { type Claim, claimsOf, statusOf, yearOf } from '../store'

export const todayIn = (company: Company) => todayOf(company)

/** The first day of the month so many before this one. */
export const monthsAgo = (company: Company, count: number) => startOfMonth(todayIn(company), -count)

/** The months before this one, the oldest first; for "LY" those of them that lie in last year. */
export const lastMonths = (company: Company, count: number, year?: string) =>
  Array.from({ length: count }, (_, at) => monthsAgo(company, count - at)).filter(
    month => year !== 'LY' || financialYear(month).year === yearOf(company, year),
  )

export const monthName = (month: Day) => `${getMonthName(Number(month.slice(5, 7)))} ${month.slice(0, 4)}`

/** Counts on from one year into the next. */
export const monthId = (month: Day) => Number(month.slice(0, 4)) * 12 + Number(month.slice(5, 7))

export const dayFirst = (date: unknown) => writeDay(date as Day, 'DD/MM/YYYY') || null

export const readDay = (date: unknown) => day('MM/DD/YYYY')(date) ?? refuse(`${date} is no date.`)

export const storedFiles = (fileName: unknown) =>
  typeof fileName === 'string' && fileName && fileName !== 'NA'
    ? [{ blobPath: `${addressOf(fileName)}?sig=demo` }]
    : null

/** A person's claims of a type, but for those that were rejected or cancelled. */
export const standingClaims = (company: Company, employee: string, typeId: number) =>
  claimsOf(company).filter(
    claim =>
      claim.employee === employee &&
      claim.typeId === typeId &&
      !['Rejected', 'Cancelled'].includes(statusOf(company, claim)),
  )

/** An encrypted save, with its plain claim as the body. */
export const decrypted = (asking: Asking): Asking => ({
  ...asking,
  body: JSON.parse(asking.decrypt(asking.body.input, asking.body.syncVal)),
})

export const submitted = ({ id }: Claim) => `Your claim has been submitted. Claim Id: ${id}`
