/*
 * Types into a text field and a password field and checks that `unsentEntries` gives back the
 * former alone.
 */
import { expect, test } from 'vitest'
import { openApp } from '#tests/openApp'
import { field } from '#tests/taps'
import { unsentEntries } from './unsent'

test.each([
  ['a text', 'appFeedback', 'Describe your experience', true],
  ['a password', 'changePassword', 'Old password', false],
] as const)('of what is typed %s is written down: %s, %s, %s', async (_, route, label, isKept) => {
  await openApp({ as: 'E1001', route })
  await field(label).fill('Up and')
  await field(label).fill('Up and away')
  // Both fills begin with these words, so a half-typed password would show too.
  expect(JSON.stringify(unsentEntries()).includes('Up and')).toBe(isKept)
})
