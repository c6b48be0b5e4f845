import { addMonths, type Day, financialYear, today } from '#base/days'
import { sessionVars } from '#base/vars'

declare global {
  interface SessionVars {
    /** Missing while the claims of this year are on show. */
    claims: { yearStart?: Day }
  }
}

/** The current year or the last one, from April to March, as requests name it. */
export type ClaimYear = 'CY' | 'LY'

export const startOfClaimYear = (year: ClaimYear) => firstOfClaimMonth(4, year)

/** What was begun on 31 March belongs to the last year on 1 April. */
export const claimYearFrom = (start: Day): ClaimYear => (start < financialYear().first ? 'LY' : 'CY')

/** A claim's own page has it in its address: so it comes back with what was entered there. */
const chosenStart = () =>
  location.hash.match(/claimYear.*?(\d{4}-\d\d-\d\d)/)?.[1] ??
  sessionVars.claims?.yearStart ??
  startOfClaimYear('CY')

export const claimYear = () => claimYearFrom(chosenStart())

export function setClaimYear(year: ClaimYear) {
  sessionVars.claims = { yearStart: year === 'LY' ? startOfClaimYear(year) : undefined }
}

/** The claim that a page of its own works on, for the address of that page. */
export const inAddress = (claim: object) =>
  encodeURIComponent(JSON.stringify({ ...claim, claimYear: chosenStart() }))

/** The first day of a month, 1 to 12, within a claim year. */
export function firstOfClaimMonth(month: number, year: ClaimYear, on: Day = today()): Day {
  const monthsFromApril = (month + 8) % 12
  return addMonths(financialYear(on).first, monthsFromApril - (year === 'LY' ? 12 : 0))
}
