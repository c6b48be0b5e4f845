/*
 * Passes a chosen award or cycle to the next page through the session variables, and names a cycle
 * by its month. The variable is set before navigate is called, because the receiving page reads it
 * while it is being constructed.
 */
import { getMonthName } from '#base/dates'
import { textMessages } from '#base/texts'
import { t } from '#base/translate'
import { sessionVars } from '#base/vars'
import { navigate } from '#frame/pages'
import type { Id } from '#server/read'
import type { Award } from '../awards.server'
import type { AwardCycle } from './catalogue.server'

declare global {
  interface SessionVars {
    awardDetails: Award
    awardFreqDetails: AwardCycle & { badgeId: Id }
  }
}

export function navigateToAwardDetails(award: Award) {
  sessionVars.awardDetails = award
  navigate('rnrAwardDetails')
}

export function navigateToNomineeList({ badgeId }: Award, cycle: AwardCycle) {
  // The badge id is added because the nominees are asked for by award and cycle together.
  sessionVars.awardFreqDetails = { ...cycle, badgeId }
  navigate('rnrAwardNominees')
}

/** March 2026 */
export function cycleName({ nominationStartDate }: AwardCycle) {
  if (nominationStartDate === undefined) return t(textMessages.messages.awardNominees)
  const start = new Date(nominationStartDate)
  // getMonth counts from 0, so March gives 2 and is passed on as 3.
  return `${t(getMonthName(start.getMonth() + 1))} ${start.getFullYear()}`
}
