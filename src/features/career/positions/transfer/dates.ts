import { addDays, type Day } from '#base/days'
import type { TransferDetails } from './transfer.server'

const later = (one: Day, other: Day = '') => (one > other ? one : other)

interface Limits {
  today: Day
  noOfDaysForMinEffDate: number
  isFitment: boolean
  hasFixedDate: boolean
}

/** The days between which the effective date lies, and the one that it starts on. A fitment may have no first. */
export function effectiveDateBounds(holder: TransferDetails, limits: Limits) {
  const { today, noOfDaysForMinEffDate, isFitment, hasFixedDate } = limits
  const minDate = later(addDays(today, -noOfDaysForMinEffDate), holder.doj)
  const max = addDays(today, holder.noOfDaystoPriorEOD)
  if (isFitment) return { min: holder.promotionLastEffDate, max, start: today, isFixed: false }
  if (hasFixedDate) return { min: minDate, max: minDate, start: minDate, isFixed: true }
  return { min: minDate, max, start: later(today, minDate), isFixed: false }
}

export type PositionTransferBounds = ReturnType<typeof effectiveDateBounds>
