import { addMonths, type Day, financialYear, today } from '#base/days'
import { sessionVars } from '#base/vars'

declare global {
  interface SessionVars {
    /** The year whose claims are on show. */
    claims: {
      year: ClaimYear
      /** The user can turn to the last one. */
      lastYearVisible: boolean
    }
  }
}

/** The current year or the last one, from April to March. */
export type ClaimYear = 'CY' | 'LY'

/** A claim's own page has it in its address: so it comes back with what was entered there. */
export const claimYear = () =>
  (location.hash.match(/claimYear.*?(CY|LY)/)?.[1] as ClaimYear | undefined) ??
  sessionVars.claims?.year ??
  'CY'

export function setClaimYear(year: ClaimYear, lastYearVisible = false) {
  sessionVars.claims = { year, lastYearVisible }
}

/** The claim that a page of its own works on, for the address of that page. */
export const inAddress = (claim: object) =>
  encodeURIComponent(JSON.stringify({ claimYear: claimYear(), ...claim }))

/** The year of a claim that was entered on this day: lists go by calendar years, and may hold claims of both. */
export function yearOfClaim(entered?: Day): ClaimYear {
  if (!entered) return claimYear()
  return entered < financialYear().first ? 'LY' : 'CY'
}

/** The first day of a month, 1 to 12, within a claim year. */
export function firstOfClaimMonth(month: number, year: ClaimYear, on: Day = today()): Day {
  const monthsFromApril = (month + 8) % 12
  return addMonths(financialYear(on).first, monthsFromApril - (year === 'LY' ? 12 : 0))
}
