import { expect, test } from 'vitest'
import { holding, plainSigns } from './plainText'

test.each([
  ['Maria da Conceição (E1012)', 'conceicao'],
  ['Maria da Conceicao', 'Conceição'],
  ['Zürich', 'ZURICH'],
  ['Łukasz Sørensen', 'sorensen lukasz'],
  ['İzmir', 'izmir'],
  ['Siobhan O’Brien', "o'brien"],
  ['Siobhan O’Brien', 'bri'],
  ['Rahul Desai (E1002)', '002 e10'],
  ['प्रिया नायर', 'प्रिया'],
  ['प्रिया नायर', 'ना'],
])('%s is found as %s', (text, typed) => {
  expect(holding(typed)(text)).toBe(true)
})

test.each([
  ['José', 'jose maria'],
  ['on behalf of', 'half'],
  // Vowels are marks of their own in Hindi.
  ['प्रिया', 'प्रय'],
  ['प्रिया', 'या'],
])('%s is not found as %s', (text, typed) => {
  expect(holding(typed)(text)).toBe(false)
})

test('a copied text is what one sees of it, and keeps the joiners of Hindi', () => {
  expect(plainSigns('\u202d+91 98765 43210\u202c – \u2068Rahul’s\u2069')).toBe("+91 98765 43210 - Rahul's")
  expect(plainSigns('क्\u200dष')).toBe('क्\u200dष')
})
