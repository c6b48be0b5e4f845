/*
 * Checks how dates are read, written and compared. The reading runs in one zone behind UTC and one
 * ahead of it, since a text wrongly taken as UTC would shift in both.
 */
import { afterAll, describe, expect, test } from 'vitest'
import { cdp } from 'vitest/browser'
import { formatDate, getTimeDifference, localTime, readDate } from './dates'

const setZone = (timezoneId: string) => cdp().send('Emulation.setTimezoneOverride', { timezoneId })

afterAll(() => setZone(''))

describe.each([
  ['America/New_York', 300],
  ['Asia/Kolkata', -330],
])('in %s', (zone, offset) => {
  test('texts are read as local time and written back', async () => {
    await setZone(zone)
    // Makes sure that the override took hold. The offset is UTC minus local time in minutes: 300
    // is five hours behind.
    expect(new Date(2024, 0, 1).getTimezoneOffset()).toBe(offset)

    const day = new Date(2024, 2, 5)
    const texts = ['2024-03-05', '2024/03/05', '03/05/2024', '3/5/2024', '05 March 2024', '05-Mar-2024']
    for (const text of texts) expect(readDate(text), text).toEqual(day)
    expect(readDate('March 2024')).toEqual(new Date(2024, 2, 1))

    const minute = new Date(2024, 2, 5, 14, 7)
    const times = ['2024-03-05T14:07:00', '2024/03/05 14:07', '03/05/2024 2:07 PM', '05 March 2024 14:07']
    for (const text of times) expect(readDate(text), text).toEqual(minute)
    expect(readDate('2024-03-05T14:07:00.250')).toEqual(new Date(2024, 2, 5, 14, 7, 0, 250))
    // With a Z the text names a fixed instant, so the phone's zone plays no part.
    expect(readDate('2024-03-05T14:07:00Z').getTime()).toBe(Date.UTC(2024, 2, 5, 14, 7))

    expect(localTime(minute)).toBe('2024-03-05T14:07:00')
    expect(formatDate('2024-03-05', { weekday: 'long' })).toBe('Tuesday')
  })
})

// 2024-02-30 has a valid shape but rolls over to 1 March, which readDate notices by the changed
// month. 27/09/2016 is read month first, and there is no month 27.
test.each(['', 'soon', '2024-02-30', '27/09/2016', '2024-03-05T25:00', null])('%s is no date', text => {
  expect(readDate(text).getTime()).toBeNaN()
  expect(formatDate(text, { month: 'long' })).toBe('')
})

test('a time difference is the same in both directions', () => {
  // 485 minutes apart: 8 full hours and 5 left, without a leading zero.
  expect(getTimeDifference('2024/03/05 17:05', '2024/03/05 09:00')).toBe('8:5')
  expect(getTimeDifference('2024/03/05 09:00', '2024/03/05 17:05')).toBe('8:5')
  expect(getTimeDifference('2024/03/05 09:00', '')).toBeNull()
})
