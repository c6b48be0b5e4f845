/*
 * Sets out what a typed text finds and what `plainSigns` leaves of a copied one. `holding` and
 * `holdingUnseen` take the typed text and return a check for the text searched, hence the double
 * calls.
 */
import { expect, test } from 'vitest'
import { holding, holdingUnseen, plainSigns } from './plainText'

test.each([
  ['Maria da Conceição (E1012)', 'conceicao'],
  ['Maria da Conceicao', 'Conceição'],
  ['Zürich', 'ZURICH'],
  ['Łukasz Sørensen', 'sorensen lukasz'],
  ['İzmir', 'izmir'],
  ['Siobhan O’Brien', "o'brien"],
  ['प्रिया नायर', 'प्रिया'],
])('%s is found as %s', (text, typed) => {
  expect(holding(typed)(text)).toBe(true)
})

test('what differs by more than accents is not found', () => {
  // Vowels are marks of their own in Hindi.
  const found = [holding('jose maria')('José'), holding('प्रय')('प्रिया')]
  expect(found).toEqual([false, false])
})

// Here typed words match only where a word begins, in whatever order: "half" misses "behalf",
// "coll beh" finds both.
test.each([
  ['on behalf, colleague', 'half', 'coll beh'],
  ['मैनेजर, फ़ोन', 'जर', 'फ़ो मैने'],
])('among unseen words %s is not found as %s, but as %s', (text, middle, beginnings) => {
  expect([middle, beginnings].map(typed => holdingUnseen(typed)(text))).toEqual([false, true])
})

test('a copied text is what one sees of it, and keeps the joiners of Hindi', () => {
  expect(plainSigns('\u202d+91 98765 43210\u202c – \u2068Rahul’s\u2069')).toBe("+91 98765 43210 - Rahul's")
  expect(plainSigns('क्\u200dष')).toBe('क्\u200dष')
})
