import { addMonths, type Day, financialYear, today } from '#base/days'
import { sessionVars } from '#base/vars'

declare global {
  interface SessionVars {
    claims: { lastYearClaim: boolean }
  }
}

/** The current year or the last one, from April to March. */
export type ClaimYear = 'CY' | 'LY'

export const claimYear = (): ClaimYear => (sessionVars.claims?.lastYearClaim ? 'LY' : 'CY')

export function setClaimYear(year: ClaimYear) {
  sessionVars.claims = { lastYearClaim: year === 'LY' }
}

/** The first day of a month, 1 to 12, within a claim year. */
export function firstOfClaimMonth(month: number, year: ClaimYear, on: Day = today()): Day {
  const monthsFromApril = (month + 8) % 12
  return addMonths(financialYear(on).first, monthsFromApril - (year === 'LY' ? 12 : 0))
}
