import { getCompanyCode, getEmployeeCode } from '#base/identity'
import { readStored, writeStored } from '#base/store'
import { user } from '#base/user'
import { sessionVars } from '#base/vars'
import { yes } from '#server/read'

const key = () => `inducted_${getCompanyCode()}_${getEmployeeCode()}`

/** Whoever has nothing left to do there may count as a new joiner for months. */
export const noteInducted = () => writeStored(key(), true)

/** Whether a new joiner's induction is still to be done, as far as this phone knows. */
export function isInductionAhead() {
  const { KelvoLearnApp, KelvoLearn } = sessionVars.pageNavigationObject ?? {}
  const isNew = user?.StatusCode?.toLowerCase() === 'nj'
  return isNew && [KelvoLearnApp, KelvoLearn].includes('Y') && !readStored(key(), yes)
}
