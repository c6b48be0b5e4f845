import { hardware } from './hardware'

export interface Reminder {
  id: number
  title: string
  text: string
  /** When it appears, in ms; at once unless given. */
  at?: number
  /** Notices of one group stand together, and are dismissed together. */
  group?: string
  /** Handed back when the user taps it. */
  data?: Record<string, unknown>
}

/** What a tapped notification carries. */
export interface Tapped {
  /** Of a chat message: the receiver's room, and the message, also as a JSON text. */
  room?: string
  msg?: unknown
  /** Of the app's own reminders, also as a JSON text. */
  data?: unknown
}

/** Lets the phone show a notice. */
export const schedule = (reminder: Reminder) => hardware.schedule(reminder)

/** Removes the reminders that were scheduled, those with these ids or all. */
export const unschedule = (ids?: number[]) => hardware.unschedule(ids)

/** Takes away the notices of a group that the phone shows; without one all but the app's reminders. */
export const dismiss = (group?: string) => hardware.dismiss(group)
