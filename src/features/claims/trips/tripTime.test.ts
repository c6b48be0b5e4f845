import { afterEach, expect, test, vi } from 'vitest'
import { setServerTime } from '#server/clock'
import { TripTime } from './tripTime'

afterEach(() => vi.useRealTimers())

test('counts by the clock, also over a sleep of the phone', () => {
  vi.useFakeTimers()
  setServerTime(new Date(2026, 2, 17, 10, 30).toISOString())
  const host = {
    addController: vi.fn(),
    removeController() {},
    requestUpdate: vi.fn(),
    updateComplete: Promise.resolve(true),
  }
  let start: number | undefined = new Date(2026, 2, 17, 9).getTime()
  const trip = new TripTime(host, () => start)
  trip.hostConnected()
  vi.advanceTimersByTime(1000)
  expect(host.requestUpdate).toHaveBeenCalledOnce()
  expect(trip.text).toBe('01:30:01')
  vi.setSystemTime(Date.now() + 3_600_000)
  expect(trip.text).toBe('02:30:01')
  trip.hostDisconnected()
  vi.advanceTimersByTime(5000)
  expect(host.requestUpdate).toHaveBeenCalledOnce()
  start = undefined
  expect(trip.text).toBe('')
})
