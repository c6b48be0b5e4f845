/*
 * Checks how days, times and spans read to the user. Non-breaking spaces in the results are made
 * plain where they occur, so that the expected texts can be typed normally.
 */
import { expect, onTestFinished, test } from 'vitest'
import { momentOrDay } from '#server/readDates'
import { dayName, daySpan, dayText, momentName, shiftName, toldTime } from './dayName'

// The start loses its year only where the end has the same one.
test.each([
  [['2026-03-04', '2026-04-02'], '4 Mar – 2 Apr 2026'],
  [['2025-12-28', '2026-01-02'], '28 Dec 2025 – 2 Jan 2026'],
  [['2026-03-04', '2026-03-04'], '4 Mar 2026'],
  [['2026-09-04', ''], '4 Sep 2026'],
  [[undefined, '2026-03-04'], '4 Mar 2026'],
  [['', undefined], ''],
])('the span %j reads %j', ([from, to], text) => {
  expect(daySpan(from, to).replaceAll('\u00a0', ' ')).toBe(text)
})

test.each([
  ['hi', '4 सित॰ 2026', '2:30 pm'],
  // No browser knows it.
  ['xx', '4 Sep 2026', '2:30 pm'],
])('in the language "%s" a date reads %s', (lang, day, time) => {
  // The language belongs to the whole document, so it is set back even when the expectation fails.
  onTestFinished(() => {
    document.documentElement.lang = 'en'
  })
  document.documentElement.lang = lang
  const texts = [dayText('2026-09-04'), toldTime('14:30')]
  expect(texts.map(text => text.replaceAll('\u00a0', ' '))).toEqual([day, time])
})

// `dayText` gives '' for it, while `dayName` hands the text back as it came.
test('a date that could be two days is never guessed', () => {
  expect([dayText('05/03/2024'), dayName('05/03/2024')]).toEqual(['', '05/03/2024'])
})

// The offset in "+05:30" must not be taken for a second time, while "10:00-12:15" holds two.
test.each([
  ['14:30', '2:30 pm'],
  ['1/1/1900 9:05:00 AM', '9:05 am'],
  ['2026-12-26T09:00:00+05:30', '9:00 am'],
  ['10:00-12:15', '10:00 am – 12:15 pm'],
  ['Forenoon', 'Forenoon'],
  ['', ''],
])('the time in "%s" reads %s', (told, text) => {
  expect(toldTime(told).replaceAll('\u00a0', ' ')).toBe(text)
})

// Only the times are replaced: the words and the "to" or "-" between them stay.
test('a shift that is named by its times has them as all others', () => {
  const names = ['Morning, 06:00 to 14:00', 'General (9:00 AM - 6:00 PM)', 'Night shift']
  expect(names.map(name => shiftName(name).replaceAll('\u00a0', ' '))).toEqual([
    'Morning, 6:00 am to 2:00 pm',
    'General (9:00 am - 6:00 pm)',
    'Night shift',
  ])
})

// Midnight counts as a day without a time.
test.each([
  ['2026-12-20', '20 Dec'],
  ['2026-12-20T00:00:00', '20 Dec'],
  ['2026-12-20T14:05:07.3', '20 Dec, 2:05 pm'],
  [Date.parse('2026-12-20T14:05'), '20 Dec, 2:05 pm'],
  ['', ''],
])('what was written at "%s" has the time that it came with', (told, text) => {
  expect(momentName(momentOrDay('YYYY-MM-DD')(told)).replaceAll('\u00a0', ' ')).toBe(text)
})
