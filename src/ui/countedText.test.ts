/*
 * Checks which fault `textFault` finds under a limit of 10 characters, which "Good work!!" exceeds
 * by one.
 */
import { expect, test } from 'vitest'
import { type TextRule, textFault } from './countedText'

test.each<[string, Partial<TextRule>, string]>([
  ['Good work', {}, ''],
  ['Good work!!', {}, 'at most 10 characters'],
  [' ', {}, 'Please enter remark.'],
  [' ', { isOptional: true }, ''],
  ['100%', {}, 'at least one alphabet'],
  ['100%', { needsNoLetter: true }, ''],
  ['100%', { needsNoLetter: true, kind: 'reff' }, 'valid remark'],
  ['<b>', { isOptional: true }, 'valid remark'],
])('"%s" under %o', (text, rule, fault) => {
  // An empty `fault` must match exactly; any other need only be part of the message.
  const found = textFault(text, { name: 'remark', maxLength: 10, ...rule })
  expect(found).toEqual(fault && expect.stringContaining(fault))
})
