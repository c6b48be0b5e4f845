import { type Day, daysBetween } from '#base/days'
import type { SeparationDetails, SeparationStoredRecord } from '../separation.server'

export const waive = '1'
export const recover = '2'

export interface Terms {
  resigned: Day
  relieved: Day
  period: number
  isWaived: boolean
  isRetirement: boolean
  /** The approver's choice for a conditional approval: `waive` or `recover`. */
  condition: string
}

/** What an approver's terms are held against. */
interface Reviewed {
  stored: Pick<SeparationStoredRecord, 'id' | 'noticePeriod' | 'noticeDaysToBeServed'>
  asked: SeparationDetails['validateSelfData']
}

export interface Notice {
  /** Both are missing until the dates are known. */
  served?: number
  recovered?: number
  /** The approver relieves the employee earlier than they asked, and says what becomes of the shortfall. */
  isConditional: boolean
}

function isEarlierThanAsked(relieved: Day, served: number, { stored, asked }: Reviewed) {
  const { lastWorkingDay: fullNotice, actualLastWorkingDay: wanted } = asked
  if (!stored.id || !fullNotice || !wanted || served === stored.noticeDaysToBeServed) return false
  return wanted <= fullNotice && relieved < wanted
}

export function noticeOf(terms: Terms, reviewed?: Reviewed): Notice {
  const { resigned, relieved, period, isWaived, isRetirement, condition } = terms
  const served = Math.max(daysBetween(resigned, relieved) + 1, 0)
  if (Number.isNaN(served))
    return { isConditional: false, recovered: isWaived || isRetirement ? 0 : undefined }
  const shortOf = (days = 0) => Math.max(days - served, 0)
  if (reviewed && isEarlierThanAsked(relieved, served, reviewed))
    return {
      served,
      isConditional: true,
      recovered: condition === waive ? 0 : shortOf(reviewed.stored.noticePeriod),
    }
  return { served, isConditional: false, recovered: isWaived || isRetirement ? 0 : shortOf(period) }
}
