/*
 * Checks that both date forms of the server are read as local time, and that a running trip's time
 * follows the clock.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { setServerTime } from '#base/clock'
import { readTripStart, runningFor } from './tripTime'

afterEach(() => vi.useRealTimers())

/**
 * Months count from 0, so 2 is March.
 */
const at = (...time: [number, number, number, number, number]) => new Date(...time).getTime()

test.each([
  ['2026-03-17T09:05:00', at(2026, 2, 17, 9, 5)],
  ['17/03/2026 09:05:00', at(2026, 2, 17, 9, 5)],
])('a trip that started at %s', (text, start) => {
  expect(readTripStart(text)).toBe(start)
})

test('counts by the clock, also over a sleep of the phone', () => {
  vi.useFakeTimers()
  setServerTime(new Date(2026, 2, 17, 10, 30).toISOString())
  const start = '2026-03-17T09:00:00'
  vi.advanceTimersByTime(1000)
  expect(runningFor(start)).toBe('01:30:01')
  // Moves the clock by an hour without firing timers, as a sleep does: 01:30:01 becomes 02:30:01.
  vi.setSystemTime(Date.now() + 3_600_000)
  expect(runningFor(start)).toBe('02:30:01')
})
