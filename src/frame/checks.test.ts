/*
 * Fixes in tables of examples what the text checks, the password score, the version comparison and
 * the tile colours give, and reads one small file.
 */
import { describe, expect, test } from 'vitest'
import {
  checkPan,
  convertFileToDataURLviaFileReader,
  elcRemarkValidations,
  getColorCodes,
  leaveEncashment,
  numberValidation,
  remarkValidation,
  scorePassword,
  versionCompare,
  wholeNumberValidation,
} from './checks'

// Each check gives true for a text that it refuses: the first list must give false throughout, the
// second true.
describe.each<[string, (text: string) => boolean, string[], string[]]>([
  ['sanction number', leaveEncashment, ['HR/2026-12'], ['HR 12', 'HR#']],
  ['PAN', pan => checkPan(pan).result, ['ABCDE1234F', 'abcde1234f'], ['', 'ABCD1234F', 'ABCDE1234FG']],
  [
    'separation remark',
    elcRemarkValidations,
    ['', 'Fine, 5% = $5!\n*_+?;/-.', 'ठीक है'],
    ['a & b', '(a)', "it's"],
  ],
  ['approval remark', remarkValidation, ['', "A & B's (no. #4/5, 6-7)", 'ठीक है'], ['Fine!', '5%', '<b>']],
  ['number', numberValidation, ['12', '12.50', '.5'], ['', '.', 'a', '1.2.3', '1e3', '-1']],
  ['whole number', wholeNumberValidation, ['12'], ['', '1.5', 'i']],
])('%s', (_, fails, passing, failing) => {
  test('lets through', () => expect(passing.filter(fails)).toEqual([]))
  test('stops', () => expect(failing.filter(fails)).toEqual(failing))
})

// Repeated letters count for less, 9 for "aaa" against 15 for "abc", and a score can fall below
// zero.
test.each([
  ['', 0],
  ['_', -5],
  ['a', 5],
  ['aaa', 9],
  ['abc', 15],
  ['Abc1!', 55],
])('password "%s" scores %i', (text, score) => {
  expect(scorePassword(text)).toBe(score)
})

// The sign tells which version is higher. Here 2 means that the first or second part decides, 1
// that only the third does. Parts compare as numbers, so 1.10 is above 1.9, unless lexicographical
// is set.
test.each([
  ['2.0', '1.9', {}, 2],
  ['1.3', '1.2.9', {}, 2],
  ['1.2.4', '1.2.3', {}, 1],
  ['1.2.0', '1.2', {}, 1],
  ['1.2', '1.2.0', {}, -1],
  ['1.2', '1.2.0', { zeroExtend: true }, 0],
  ['1.10', '1.9', {}, 2],
  ['1.10', '1.9', { lexicographical: true }, -1],
  ['1.02', '1.2', {}, 0],
  ['1.2b', '1.2', {}, Number.NaN],
  ['1.2b', '1.2', { lexicographical: true }, 2],
  ['', '1', {}, Number.NaN],
])('version %s against %s with %o: %i', (first, second, options, result) => {
  // toBe compares as Object.is does, so NaN matches NaN.
  expect(versionCompare(first, second, options)).toBe(result)
})

test('a file becomes a data address', async () => {
  const file = URL.createObjectURL(new Blob(['hi'], { type: 'text/plain' }))
  expect(await convertFileToDataURLviaFileReader(file)).toBe('data:text/plain;base64,aGk=')
})

test('tile colours', () => {
  expect([0, '0', 19, 20, 'x', undefined].map(getColorCodes)).toEqual([
    undefined,
    '#b9e2ff',
    '#c9adde',
    undefined,
    undefined,
    undefined,
  ])
})
