/*
 * Pins how date texts are read, written and compared, mostly with local dates as the expected
 * values. Two things are shared between the tests: the browser's time zone and the server clock,
 * which stands in for today. The zone set last stays in force for the tests that follow, and tests
 * that depend on today set the clock first. Both are put back at the end.
 */
import { afterAll, describe, expect, test } from 'vitest'
import { cdp } from 'vitest/browser'
import { setServerTime } from './clock'
import {
  type DateTimeOptions,
  date,
  dateToISOLikeButLocal,
  formatOASLocaleDt,
  getAge,
  getCurrentFinancialYear,
  getDateDiff,
  getDateTime,
  getMilisecondsToFormatedTime,
  getMonthIndex,
  getMonthName,
  getProperDate,
  getTimeDifference,
  getTimeDurationFromSeconds,
  readDate,
  reFormateDateTimeObj,
} from './dates'

/**
 * Goes through the browser's DevTools protocol, so it must be awaited before any date is made. An
 * empty id lifts the override.
 */
const setZone = (timezoneId: string) => cdp().send('Emulation.setTimezoneOverride', { timezoneId })

/**
 * `toUTCString` ends in GMT, so the clock counts the text as having a zone and lets it replace the
 * previous time. Milliseconds are lost on the way.
 */
const setNow = (date: Date) => setServerTime(date.toUTCString())

// The returned promise makes Vitest wait until the zone is reset.
afterAll(() => {
  setNow(new Date())
  return setZone('')
})

// The offset is UTC minus local time in minutes, so it is positive in the west. Both sides matter:
// '2024-03-05' read as midnight UTC would still be 5 March in Kolkata but 4 March in New York.
describe.each([
  ['America/New_York', 300],
  ['Asia/Kolkata', -330],
])('in %s', (zone, offset) => {
  test('texts are read as local time and written back', async () => {
    await setZone(zone)
    // Proves that the override works before anything relies on it. January avoids New York's
    // summer time, when the offset is 240.
    expect(new Date(2024, 0, 1).getTimezoneOffset()).toBe(offset)

    const day = new Date(2024, 2, 5)
    // With slashes and the year last, `readDate` takes the month first: '03/05/2024' is 5 March.
    const texts = ['2024-03-05', '2024/03/05', '03/05/2024', '3/5/2024', '05 March 2024', '05-Mar-2024']
    for (const text of texts) expect(readDate(text), text).toEqual(day)
    expect(readDate('March 2024')).toEqual(new Date(2024, 2, 1))

    const minute = new Date(2024, 2, 5, 14, 7)
    const times = ['2024-03-05T14:07:00', '2024/03/05 14:07', '03/05/2024 2:07 PM', '05 March 2024 14:07']
    for (const text of times) expect(readDate(text), text).toEqual(minute)
    expect(readDate('2024-03-05T14:07:00.250')).toEqual(new Date(2024, 2, 5, 14, 7, 0, 250))
    // A text with a zone names a fixed moment and must not be shifted to local time.
    expect(readDate('2024-03-05T14:07:00Z').getTime()).toBe(Date.UTC(2024, 2, 5, 14, 7))

    expect(getDateTime(day, { dateFormat: 'yy-mm-dd' }).date).toBe('2024-03-05')
    expect(dateToISOLikeButLocal(minute)).toBe('2024-03-05T14:07:00')
    expect(date.getDayForDateNewFormat('2024-03-05')).toBe('Tuesday')
  })
})

// 30 February must not roll over into March, and '27/09/2016' fails because 27 would be the month.
test.each(['', 'soon', '2024-02-30', '27/09/2016', '2024-03-05T25:00', null])('%s is no date', text => {
  expect(readDate(text).getTime()).toBeNaN()
  expect(getDateTime(text, { date: true, time: true })).toEqual({
    date: '',
    time: '',
    diff: '',
    sqlDate: '',
    sqlTime: '',
  })
})

// Day, month, hour, minute and second all have one digit, so missing zeros would show.
// `toMatchObject` compares only the fields that a row names.
test.each<[DateTimeOptions, object]>([
  [{ date: true }, { date: '05/03/2024', time: '' }],
  [{ date: true, dateFormat: 'mm/dd/yy' }, { date: '03/05/2024' }],
  [{ date: true, dateFormat: 'dd/mm' }, { date: '05/03' }],
  [
    { date: true, month: true, time: true },
    { date: '05 March 2024', time: '09:04' },
  ],
  [{ date: true, shotDate: true }, { date: '05 March' }],
  [{ date: true, monthYear: true }, { date: 'March 2024' }],
  [{ fulltime: true }, { date: '', time: '09:04' }],
  [{ fulltimeWithSecond: true }, { time: '09:04:08' }],
  [
    { sqlDate: true, sqlTime: true },
    { sqlDate: '2024-03-05', sqlTime: '2024-03-05 09:04:08' },
  ],
])('getDateTime with %o', (options, texts) => {
  expect(getDateTime(new Date(2024, 2, 5, 9, 4, 8), options)).toMatchObject(texts)
})

// 30,300,000 ms are 8 hours and 25 minutes. Hours run past a day instead of wrapping.
// `getTimeDifference` pads nothing and ignores the order of its two times, so 8 hours and 5
// minutes are '8:5'.
test('a duration is shown in hours and minutes', () => {
  expect(getDateTime(30_300_000, { diff: true }).diff).toBe('8:25')
  expect(getDateTime(86_400_000, { diff: true }).diff).toBe('24:00')
  expect(getMilisecondsToFormatedTime(3_723_000)).toBe('01:02:03')
  expect(getMilisecondsToFormatedTime(360_000_000)).toBe('100:00:00')
  expect(getMilisecondsToFormatedTime(0)).toBeNull()
  expect(getTimeDifference('2024/03/05 17:05', '2024/03/05 09:00')).toBe('8:5')
  expect(getTimeDifference('2024/03/05 09:00', '2024/03/05 17:05')).toBe('8:5')
  expect(getTimeDifference('2024/03/05 09:00', '')).toBeNull()
})

// 93,784 is 86,400 + 7,200 + 180 + 4, and the fraction is dropped. Zero counts as an error
// although its fields are filled.
test.each([
  ['93784.9', { days: 1, hours: 2, minutes: 3, seconds: 4, message: 'success' }],
  [0, { days: 0, hours: 0, minutes: 0, seconds: 0, message: 'error' }],
  ['long', { seconds: 0, message: 'Please provide the value type as a number.' }],
])('%s seconds', (amount, record) => {
  expect(getTimeDurationFromSeconds(amount)).toMatchObject(record)
})

// Only the largest unit is told, in completed years or months: the tenth birthday on 20 March is
// still five days off, so the answer is 9 years. Less than a month, a future date and an empty
// text all give an empty string.
test.each([
  ['3/20/2014', '9 years'],
  ['3/15/2014', '10 years'],
  ['2022-04-15', '1 year'],
  ['2023-04-15', '11 months'],
  ['2024-02-10', '1 month'],
  ['2024-02-24', ''],
  ['2024-03-16', ''],
  ['2025-06-01', ''],
  ['', ''],
])('born %s, on 15 March 2024: "%s"', (birth, age) => {
  setNow(new Date(2024, 2, 15))
  expect(getAge(birth)).toBe(age)
  expect(getDateDiff(birth, '2024-03-15')).toBe(age)
})

// Checks both sides of the change, the last minute of 31 March and the first moment of 1 April.
test('the financial year starts in April', () => {
  setNow(new Date(2024, 2, 31, 23, 59))
  expect(getCurrentFinancialYear()).toBe('2023-2024')
  setNow(new Date(2024, 3, 1))
  expect(getCurrentFinancialYear()).toBe('2024-2025')
})

// Here '05/03/2020' is 5 March, whereas `readDate` would make it 3 May; `getProperDate` puts the
// year first, which removes the doubt. Texts with dashes stay as they are, and give null when the
// second argument is true.
test.each([
  ['27/09/2016 10:41:07', '2016/09/27 10:41:07', '2016-09-27T10:41:07'],
  ['27/09/2016 10:41 AM', '2016/09/27 10:41', '2016-09-27T10:41:00'],
  ['27/09/2016 10:41 PM', '2016/09/27 22:41', '2016-09-27T22:41:00'],
  ['05/03/2020', '2020/03/05', '2020-03-05T00:00:00'],
  ['2016-09-27', '2016-09-27', '2016-09-27T00:00:00'],
  ['2016-09-27T10:41:07', '2016-09-27T10:41:07', '2016-09-27T10:41:07'],
])("the server's %s is day first", (text, proper, read) => {
  expect(getProperDate(text)).toBe(proper)
  expect(dateToISOLikeButLocal(reFormateDateTimeObj(text))).toBe(read)
  expect(reFormateDateTimeObj(text, true)).toEqual(text.includes('/') ? readDate(read) : null)
})

test('day-first dates get their weekday and ISO form', () => {
  expect(date.getDayForDate('05/03/2024')).toBe('Tuesday')
  expect(date.getDayForDate('soon')).toBe('')
  // The time is dropped and no zeros are added, unlike in the range below, where index 1 picks the
  // end date.
  expect(date.changeDateFormat('5/3/2024 10:00 AM')).toBe('2024-3-5')
  expect(date.changeDateFormatWithSplitter('01/03/2024 - 05/03/2024', '-', 1)).toBe('2024-03-05')
})

test('months have names', () => {
  // Months count from 1. An unknown name gives -1, an empty one null.
  expect(['SEPTEMBER', 'Sep', ''].map(getMonthIndex)).toEqual([9, -1, null])
  expect(getMonthIndex(getMonthName(12))).toBe(12)
})

// Only the four-letter 'Sept' is shortened; other texts pass unchanged.
test.each([
  ['6-Sept-2024', '6-Sep-2024'],
  ['6-May-2024', '6-May-2024'],
  ['06/09/2024', '06/09/2024'],
])('the swipes know %s as %s', (text, expected) => {
  expect(formatOASLocaleDt(text)).toBe(expected)
})
