/*
 * Decides what may be done with a role's CIF rows: the status of a row, whether changes are open,
 * which ticked rows an action takes, and what is wrong in an entry or a new end date. The fault
 * checks give false where nothing is wrong and a message otherwise. Days are compared as
 * year-first text, whose order is that of the calendar.
 */
import { isDay } from '#base/days'
import { isInWindow, showEmpCDSActionsItems } from '../years'
import type { CifEntry, CifRole, CifRow } from './cif.server'

export const cifStatus = { waiting: 3, approved: 4, rejected: 5, created: 9 }

export type CifStatus = keyof typeof cifStatus

/** Any status that is not known counts as created. */
export const cifStatusOf = ({ statusId }: CifRow) =>
  (Object.keys(cifStatus) as CifStatus[]).find(name => cifStatus[name] === statusId) ?? 'created'

export const isCifWaiting = (row: CifRow) => cifStatusOf(row) === 'waiting'
export const isCreated = (row: CifRow) => cifStatusOf(row) === 'created'

type Window = Pick<CifRole, 'cifAssignmentStartDate' | 'cifAssignmentEndDate'>

/** A role's own window decides where it has one, else the year. */
export const mayChangeCif = ({ cifAssignmentStartDate: from, cifAssignmentEndDate: to }: Window) =>
  from === undefined || to === undefined ? showEmpCDSActionsItems() : isInWindow(from, to)

/** What the employee's ticks come to: a waiting row among them puts the created ones out of play. */
export function selectionOf(ticked: CifRow[]) {
  // With a waiting and a created row ticked, only the waiting one stays in rows and maySubmit is
  // false. Approved and rejected rows drop out either way.
  const areCreatedLocked = ticked.some(isCifWaiting)
  const rows = ticked.filter(areCreatedLocked ? isCifWaiting : isCreated)
  return {
    rows,
    areCreatedLocked,
    maySubmit: rows.length > 0 && !areCreatedLocked,
    mayDelete: rows.length > 1,
  }
}

/**
 * A missing bound falls back to the day itself, so that side is open. Both bounds belong to the
 * period.
 */
const isWithin = (day: string, from = day, to = day) => from <= day && day <= to

type Period = Pick<CifRole, 'roleStartDate' | 'roleEndDate'>

/** `others` are the role's other rows; a rejected one stands in nobody's way. */
export function entryFaults(entry: CifEntry, { roleStartDate, roleEndDate }: Period, others: CifRow[]) {
  const { cifNumber, cifStartDate: start, cifEndDate: end } = entry
  // Text such as "." becomes NaN, which fails both comparisons below and is refused; an empty text
  // becomes 0 and is refused as well.
  const percentage = Number(entry.percentage)
  const dayFault = (day: string, name: string) =>
    isDay(day)
      ? !isWithin(day, roleStartDate, roleEndDate) && `The ${name} must lie within the role's duration.`
      : `Please select the ${name}.`
  // Shared end days count: an entry up to 2026-06-30 collides with a row from 2026-06-30, one up
  // to 2026-06-29 does not. A row without a start or end is open on that side.
  const overlaps = (row: CifRow) =>
    row.cifNumber === cifNumber &&
    cifStatusOf(row) !== 'rejected' &&
    (row.cifStartDate ?? end) <= end &&
    start <= (row.cifEndDate ?? start)
  return {
    cifNumber: /^\d+$/.test(cifNumber)
      ? isDay(start) &&
        isDay(end) &&
        others.some(overlaps) &&
        'This CIF is already tagged for some of these days.'
      : 'Please enter the CIF number.',
    percentage: !(percentage > 0 && percentage <= 100) && 'Please enter a percentage above 0 and up to 100.',
    cifStartDate: dayFault(start, 'start date'),
    cifEndDate: dayFault(end, 'end date') || (end < start && 'The end date cannot be before the start date.'),
  }
}

/**
 * The present end date itself passes, as both bounds are included.
 */
export const delimitFault = (end: string, { cifStartDate, cifEndDate }: CifRow) =>
  !(isDay(end) && isWithin(end, cifStartDate, cifEndDate)) &&
  'Please select a day between the start date and the present end date.'
