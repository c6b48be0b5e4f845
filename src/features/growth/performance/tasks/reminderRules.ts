import { addDays, addMonths, type Day, dayOf, isDay, weekdayOf } from '#base/days'

/** By the servers' codes: what each frequency asks for beside its time. */
export const frequencies = {
  1: { name: 'Non Recurring', needs: 'date' },
  2: { name: 'Daily', needs: undefined },
  3: { name: 'Weekly', needs: 'day' },
  4: { name: 'Monthly', needs: 'date' },
  5: { name: 'Quarterly', needs: 'date' },
} as const

export const weekdays = ['Sunday', 'Monday', 'Tuesday', 'Wednesday', 'Thursday', 'Friday', 'Saturday']

export interface TaskReminder {
  /** A code of `frequencies`; empty where none is chosen. */
  frequency: string
  date: Day
  /** HH:MM */
  time: string
  /** One of `weekdays`. */
  day: string
}

const plain = (name: string) => name.replace(/\s/g, '').toLowerCase()

/** The code of a frequency that is given by code or by name. */
export const frequencyCode = (given: string) =>
  Object.entries(frequencies).find(([code, { name }]) => [code, plain(name)].includes(plain(given)))?.[0] ??
  ''

export const frequencyOf = (code: string) => Object.entries(frequencies).find(([own]) => own === code)?.[1]

/** What a reminder lacks, in the order in which it is told. */
export function reminderValidations({ frequency, date, time, day }: TaskReminder) {
  const chosen = frequencyOf(frequency)
  return {
    frequency: !chosen && 'Set reminder frequency',
    date: chosen?.needs === 'date' && !isDay(date) && 'Select reminder date.',
    day: chosen?.needs === 'day' && !weekdays.includes(day) && 'Select reminder day.',
    time: !!chosen && !time && 'Select reminder time.',
  }
}

/** The day of a reminder's turn, counted from 0; empty where it has no such turn. */
function dayOfTurn({ frequency, date, day }: TaskReminder, from: Day, turn: number): Day {
  switch (frequency) {
    case '2':
      return addDays(from, turn)
    case '3':
      return addDays(from, ((weekdays.indexOf(day) - weekdayOf(from) + 7) % 7) + 7 * turn)
    // Counted from the first date, so that the 31st comes back after February.
    case '4':
      return addMonths(date, turn)
    case '5':
      return addMonths(date, 3 * turn)
    default:
      return turn ? '' : date
  }
}

interface Span {
  /** Only later times count, in ms. */
  now: number
  start?: Day
  due?: Day
  most: number
}

/** The next times at which a reminder appears, up to the task's due date. */
export function occurrences(reminder: TaskReminder, { now, start = '', due, most }: Span): number[] {
  if (Object.values(reminderValidations(reminder)).some(Boolean)) return []
  const today = dayOf(now)
  const times: number[] = []
  for (let turn = 0; times.length < most; turn++) {
    const day = dayOfTurn(reminder, start > today ? start : today, turn)
    if (!day || (due && day > due)) break
    const time = Date.parse(`${day}T${reminder.time}`)
    if (Number.isNaN(time)) break
    if (time > now) times.push(time)
  }
  return times
}
