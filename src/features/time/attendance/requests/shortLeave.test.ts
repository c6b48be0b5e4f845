/*
 * Checks the wording of the longest allowed leave and which fault shortLeaveFault picks, for a day
 * shift and one that crosses midnight, with a limit of 120 minutes.
 */
import { expect, test } from 'vitest'
import { longestText, shortLeaveFault } from './shortLeave'

test.each([
  [150, '2 hrs and 30 mins'],
  [90, '1 hr and 30 mins'],
  [45, '0 hr and 45 mins'],
])('%i minutes are %s', (minutes, text) => {
  expect(longestText(minutes)).toBe(`Short leave can be applied for maximum of ${text}`)
})

const day = ['09:00', '18:00'] as const
const night = ['22:00', '06:00'] as const
const outside = 'Time should not exceed actual shift hours.'
const long = 'Time should not exceed from actual shift hours.'

// The last row is not too long: 05:00 to 07:00 is exactly two hours. It ends after the night
// shift's 06:00, and for a night shift that fault has the same text as a leave over the limit.
test.each([
  [day, '09:00', '11:00', undefined],
  [day, '08:30', '10:00', outside],
  [day, '17:00', '18:15', outside],
  [day, '12:00', '14:30', long],
  [night, '23:00', '01:00', undefined],
  [night, '05:00', '07:00', long],
] as const)('in the shift %j from %s to %s', ([shiftIn, shiftOut], inTime, outTime, fault) => {
  const usual = { inTime: shiftIn, outTime: shiftOut, slTimeConfig: { value: 120 } }
  expect(shortLeaveFault({ inTime, outTime }, 'inBetween', usual)).toBe(fault)
})

test.each([
  ['16:30', '18:00', undefined],
  ['15:00', '17:00', 'Early going ends with the shift. For other hours choose “In between”.'],
])('going early from %s to %s', (inTime, outTime, fault) => {
  const usual = { inTime: day[0], outTime: day[1], slTimeConfig: { value: 120 } }
  expect(shortLeaveFault({ inTime, outTime }, 'early', usual)).toBe(fault)
})
