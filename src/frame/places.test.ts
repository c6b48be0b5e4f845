/*
 * Compares the texts that placeOfView gives for bare views: equal texts stand for one record or
 * day, different texts for different ones.
 */
import { expect, test } from 'vitest'
import { placeOfView } from './places'

/**
 * The element has no parent, so the text is just the address and what its own options name.
 * Without `isBroken` it would be skipped.
 */
const placeOf = (options: object) =>
  placeOfView(Object.assign(document.createElement('hr-goal'), { isBroken: false, options }))

test('what was entered for a record is found there again, whatever comes late or changes beside it', () => {
  const first = placeOf({ goal: { id: 5 } })
  const later = (id: number) =>
    placeOf({
      goal: {
        id,
        tasks: [{ id: 7 }],
        statusId: 2,
        lastCheckInDate: '2026-12-31',
        goalDocument: { documentId: 7 },
      },
      invites: [{ id: 7 }],
      approval: { approverTypeID: 7 },
      basics: { values: { emailId: 'a@example.com' } },
    })
  expect(later(5)).toBe(first)
  expect(later(6)).not.toBe(first)
  // A list at the top level counts, so ids 1 to 99 come before the stored one: a text cut short
  // would lose the difference.
  const kinds = Array.from({ length: 100 }, (_, id) => ({ id }))
  expect(placeOf({ kinds, stored: { id: 1 } })).not.toBe(placeOf({ kinds, stored: { id: 2 } }))
  expect(placeOf({ beneficiary: 'Sudha Bhatt' })).not.toBe(placeOf({ beneficiary: 'Anand Bhatt' }))
})

test.each([
  ['day', { dates: ['2026-12-03'] }, { dates: ['2026-12-15'] }],
  [
    'stretch of days',
    { days: { from: '2027-01-05', to: '2027-01-05' } },
    { days: { from: '2027-01-19', to: '2027-01-19' } },
  ],
])('what was entered for one %s stands on no other', (_, one, other) => {
  expect(placeOf(one)).not.toBe(placeOf(other))
  expect(placeOf(one)).toBe(placeOf(structuredClone(one)))
})
