import { hardware } from './hardware'

export interface Reminder {
  id: number
  title: string
  text: string
  /** When it appears, in ms. */
  at: number
  /** Handed back when the user taps it. */
  data?: Record<string, unknown>
}

/** Lets the phone show a notice at a later time. */
export const schedule = (reminder: Reminder) => hardware.schedule(reminder)

/** Removes the reminders that were scheduled, those with these ids or all. */
export const unschedule = (ids?: number[]) => hardware.unschedule(ids)
