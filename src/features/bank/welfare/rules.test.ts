import { expect, test } from 'vitest'
import { chargeText, possibleWith } from './bookings/rules'
import { getMaxDays } from './houseTypes'
import { type Guest, hasRoom, noGuest, relationsOf, withGuest } from './wizard/guests'

const today = '2026-12-26'
const guest = (values: Partial<Guest>): Guest => ({
  ...noGuest,
  relationshipText: '',
  roomId: '1',
  ...values,
})

test.each([
  ['Holiday Home', 'Official', 120, 124],
  ['Guest House', 'OFFICIAL', 90, 90],
  ['Transit Guest House', 'Personal', 30, 30],
  ['Guest House', 'Medical', 365, 365],
])('%s, %s: the days ahead and the nights', (houseTypeName, purposeName, ahead, nights) => {
  const stay = { houseTypeName, purposeName }
  expect([getMaxDays(stay), getMaxDays(stay, 'nights')]).toEqual([ahead, nights])
})

test.each([
  ['two adults, a child of 12 and a baby', ['1980-01-01', '1980-01-01', '2013-12-27', '2026-05-01'], false],
  ['two adults, one of 13 and a baby', ['1980-01-01', '1980-01-01', '2013-12-26', '2026-05-01'], true],
  ['five adults', Array(5).fill('1980-01-01'), true],
])('a room with %s', (_, births, isOffered) => {
  expect(
    hasRoom(
      1,
      births.map(dateOfBirth => guest({ dateOfBirth })),
      today,
    ),
  ).toBe(isOffered)
})

test('a member of the family is a guest once, other people as often as they are added', () => {
  const added = [
    ['-1', 'a'],
    ['-2', 'b'],
    ['-2', 'c'],
    ['-1', 'd'],
  ].map(([relationShipId, name]) => guest({ relationShipId, name }))
  expect(added.reduce<Guest[]>((all, one) => withGuest(all, one), []).map(({ name }) => name)).toEqual([
    'd',
    'b',
    'c',
  ])
})

test('a stay for the family has no other people', () => {
  const offered = (reason: string) => relationsOf(undefined, [], reason).map(({ label }) => label)
  expect(offered('Personal Family Members')).toEqual(['Self'])
  expect(offered('Personal Visit')).toEqual(['Self', 'Others'])
})

const soon = { daysBeforeOccupancy: 2, penaltyAmount: '₹500' }
const always = { daysBeforeOccupancy: undefined, penaltyAmount: ' NIL ' }

test.each([
  [[soon, always], '2026-12-28', 'Cancellation charges: ₹500. Days before check-in: 2'],
  [[soon, always], '2026-12-25', 'Cancellation charges: ₹500. Days before check-in: 0'],
  [[always, soon], '2026-12-27', 'No cancellation charges. Days before check-in: 1'],
  [[soon], '2026-12-29', ''],
])('the charge by %j for %s', (rules, checkIn, text) => {
  expect(chargeText(rules, checkIn, today)).toBe(text)
})

test.each([
  [1, today, '2026-12-28', [true, true, true]],
  [2, '2026-12-25', today, [false, true, false]],
  [2, '2026-12-23', '2026-12-25', [false, false, false]],
  [3, '2027-01-01', '2027-01-02', [false, false, false]],
  [undefined, today, '2026-12-28', [true, true, true]],
])('status %i from %s to %s: decide, cancel, move', (statusId, checkinDate, checkoutDate, possible) => {
  expect(Object.values(possibleWith({ statusId, checkinDate, checkoutDate }, today))).toEqual(possible)
})
