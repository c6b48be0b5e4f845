import { type Day, today } from '#base/days'
import { sessionVars } from '#base/vars'
import type { AssessmentYear } from './menu.server'

declare global {
  interface SessionVars {
    finYearList: AssessmentYear[]
    /** The day on which they were asked for: over night there may be another one. */
    finYearListOn: Day
  }
}

export const hasAssessmentYears = () =>
  !!sessionVars.finYearList?.length && sessionVars.finYearListOn === today()

export function holdAssessmentYears(years: AssessmentYear[]) {
  sessionVars.finYearList = years
  sessionVars.finYearListOn = today()
}
