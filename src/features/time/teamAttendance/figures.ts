/*
 * Works out the numbers behind the team's day: how many people have a status, and what share of
 * the pie each slice takes. `countWithStatus` adds up one shift or all of them, and `sharesOf`
 * builds on it and adds the stages of leave from the day itself. Nothing is fetched or kept here.
 */
import type { Tone } from '#ui/badge'
import { type AttendingMember, allShifts, type TeamDay } from './teamAttendance.server'

export type TeamStatus = NonNullable<AttendingMember['attStatus']>

/**
 * Typed as a full record, so a status added to the server's type won't compile until it has a
 * label and a tone. The page shows its filters in the order of these keys.
 */
export const teamStatuses: Record<TeamStatus, { label: string; tone: Tone }> = {
  present: { label: 'Present', tone: 'success' },
  absent: { label: 'Absent', tone: 'danger' },
  leave: { label: 'Leave', tone: 'info' },
  wo: { label: 'Weekly off', tone: 'secondary' },
  ho: { label: 'Holiday', tone: 'warning' },
}

/** How many of a shift, or of all shifts, have a status. */
export const countWithStatus = ({ shifts }: TeamDay, shiftId: string, status: TeamStatus) =>
  shifts
    .filter(({ shiftID }) => shiftId === allShifts || shiftID === shiftId)
    .reduce((sum, shift) => sum + shift[status], 0)

/** The pie's slices in per cent, without the empty ones. The stages of leave are always the whole day's. */
export function sharesOf(day: TeamDay, shiftId: string) {
  const counted = (status: TeamStatus) => countWithStatus(day, shiftId, status)
  const slices = [
    { label: 'Present', count: counted('present'), colour: 'success' },
    { label: 'Absent', count: counted('absent'), colour: 'danger' },
    { label: 'Leave', count: counted('leave'), colour: 'info' },
    { label: 'Planned', count: day.plannedLeave, colour: '#ef7c23' },
    { label: 'Applied', count: day.appliedLeave, colour: '#efcd23' },
    { label: 'Approved', count: day.approvedLeave, colour: '#99cc33' },
    { label: 'Final Acceptance', count: day.finalAcceptance, colour: '#009865' },
    { label: 'WeeklyOff', count: counted('wo'), colour: '#828993' },
    { label: 'Holiday', count: counted('ho'), colour: '#ffdee3' },
  ] as const
  // The total covers the slices of every kind, so 6 present and 2 absent with nothing else give 75
  // and 25. If all counts are 0, the filter below leaves no slice, and the division by 0 is never
  // made.
  const total = slices.reduce((sum, { count }) => sum + count, 0)
  return slices
    .filter(({ count }) => count > 0)
    .map(({ label, count, colour }) => ({ label, colour, count, value: (100 * count) / total }))
}
