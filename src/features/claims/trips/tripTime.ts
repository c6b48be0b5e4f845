import type { Trip } from './trip.server'

/** How long a trip took, as 01:05:09; empty where that isn't known. */
export function durationOf({ StartTime, EndTime }: Pick<Trip, 'StartTime' | 'EndTime'>) {
  if (!StartTime || !EndTime || EndTime <= StartTime) return ''
  const seconds = Math.floor((EndTime - StartTime) / 1000)
  return [Math.floor(seconds / 3600), Math.floor(seconds / 60) % 60, seconds % 60]
    .map(part => String(part).padStart(2, '0'))
    .join(':')
}
