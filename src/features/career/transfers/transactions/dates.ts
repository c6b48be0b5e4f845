/*
 * Works out which days the transfer popups offer for relieving and for directed reporting, and
 * which directed date is shown. The directed limits depend on the relieving date on show, so they
 * have to be worked out again when it changes. Days are texts such as 2024-08-31, whose plain
 * comparison follows the calendar.
 */
import { addDays, addMonths, type Day } from '#base/days'
import type { DayBounds } from '#ui/dayFault'
import type { TransferOrderEmployee } from './transactions.server'

export interface TransferOrderDates {
  relievingDate: Day
  directedReportingDate: Day
}

export type TransferOrderBounds = Record<keyof TransferOrderDates, DayBounds>

type Stored = Pick<
  TransferOrderEmployee,
  | 'effectiveDate'
  | 'relievingDate'
  | 'directedReportingDate'
  | 'officeOrderDate'
  | 'noOfDaysForMaxDirReportingDate'
  | 'minEffectiveDate'
>

/** The days that a popup offers, given the relieving date that it shows. */
export type BoundsOf = (stored: Stored, relievingDate: Day, today: Day) => TransferOrderBounds

export const storedRelievingDate = (stored: Stored) => stored.relievingDate ?? stored.effectiveDate ?? ''

/** An untouched directed date goes with the relieving date; one that was set apart holds until it is overtaken. */
export function followingDate(stored: Stored, relievingDate: Day) {
  const { directedReportingDate: own } = stored
  const before = storedRelievingDate(stored)
  // With 31 August stored for relieving and 10 September for reporting, relieving on 5 September
  // keeps the 10th, while relieving on the 15th moves reporting to the 15th.
  const holds = own && (relievingDate === before || (own !== before && own >= relievingDate))
  return holds ? own : relievingDate
}

/**
 * No number of days means no upper limit, whereas 0 makes today the last day.
 */
const daysAfter = (today: Day, days?: number) => (days === undefined ? '' : addDays(today, days))

const halfYearFrom = ({ effectiveDate = '' }: Stored) => ({
  min: effectiveDate,
  max: addMonths(effectiveDate, 6),
})

/**
 * An unchanged relieving date counts the allowed days from today; a changed one allows five months
 * from itself.
 */
export const relievingBounds: BoundsOf = (stored, relievingDate, today) => ({
  relievingDate: {},
  directedReportingDate: {
    min: addDays(relievingDate, 1),
    max:
      relievingDate === storedRelievingDate(stored)
        ? daysAfter(today, stored.noOfDaysForMaxDirReportingDate)
        : addMonths(relievingDate, 5),
  },
})

export const letterBounds: BoundsOf = (stored, relievingDate, today) => ({
  relievingDate: { min: stored.officeOrderDate, max: daysAfter(today, stored.minEffectiveDate) },
  directedReportingDate: { min: relievingDate },
})

export const ownOrderBounds: BoundsOf = (stored, relievingDate) => ({
  relievingDate: halfYearFrom(stored),
  directedReportingDate: { min: relievingDate, max: halfYearFrom(stored).max },
})

export const intraOrgBounds: BoundsOf = (stored, relievingDate) => ({
  relievingDate: halfYearFrom(stored),
  directedReportingDate: { min: relievingDate, max: addMonths(relievingDate, 5) },
})
