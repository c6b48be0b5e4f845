/*
 * Pins the answers of the text check, both the messages and the empty string for a valid text.
 */
import { expect, test } from 'vitest'
import { checkValidTextEnteredByUser } from './checkText'

// '1#2' has no letter either, but the check for signs comes first, so its message wins.
test.each([
  [' \n', 'Please enter Remark.'],
  ['12 34', 'Please enter at least one alphabet in the Remark.'],
  [
    '1#2',
    `Please enter valid Remark and allowed special characters are: @ , " $ ? . ; / : ! = & % ' _ * + -`,
  ],
  ['50% of "A & B", paid', ''],
  ['दुसऱ्या दिवशी येतो', ''],
  ['दुसर\u200dया दिवशी, क्\u200cष', ''],
])('%j: %s', (text, message) => {
  expect(checkValidTextEnteredByUser(text, 'Remark')).toBe(message)
})

test('a reference may hold fewer signs', () => {
  expect(checkValidTextEnteredByUser('A&B', 'Reference', 'reff')).toMatch(/, " \? \. ; \/ : = ' _ \+ -$/)
  expect(checkValidTextEnteredByUser('A/B_1', 'Reference', 'reff')).toBe('')
})
