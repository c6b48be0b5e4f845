/*
 * Feeds the shared checks tables of inputs and compares the exact answers, including odd ones such
 * as negative scores and NaN. The validators answer true for a text that fails, so their table is
 * read through filters. The picture and file tests rely on the browser's own decoding, canvas and
 * fetch, and need no server because their addresses carry or refer to local data.
 */
import { describe, expect, test } from 'vitest'
import {
  allowKeyCodeNumberChar,
  billNumberValidation,
  billNumberValidationForQuenta,
  checkPan,
  convertFileToDataURLviaFileReader,
  doctorNameValidation,
  elcRemarkValidations,
  getColorCodes,
  imageURLtoBase65,
  isNumber,
  numberValidation,
  remarkValidation,
  scorePassword,
  splitStringWithLastComma,
  versionCompare,
  wholeNumberValidation,
} from './checks'

// A row holds a label, the check, texts that must pass and texts that must fail. `checkPan` wraps
// its answer in an object, so its row unwraps it.
describe.each<[string, (text: string) => boolean, string[], string[]]>([
  ['bill number', billNumberValidation, ['-12/A.7', 'A'], ['', '12/', '1 2', '1(2', '1_2', '12)']],
  ['bill number for Quenta', billNumberValidationForQuenta, ['[1]_(2)3'], ['12)', '1 2', '']],
  ["doctor's name", doctorNameValidation, ['Dr. A Rao'], ['', "O'Neil", 'Anne-Marie']],
  ['PAN', pan => checkPan(pan).result, ['ABCDE1234F', 'abcde1234f'], ['', 'ABCD1234F', 'ABCDE1234FG']],
  [
    'separation remark',
    elcRemarkValidations,
    ['', 'Fine, 5% = $5!\n*_+?;/-.', 'ठीक है', 'दुसर\u200dया', 'بعد ٣ أيام، هل يناسبك؟'],
    ['a & b', '(a)', "it's"],
  ],
  ['approval remark', remarkValidation, ['', "A & B's (no. #4/5, 6-7)", 'ठीक है'], ['Fine!', '5%', '<b>']],
  ['number', numberValidation, ['12', '12.50', '.5'], ['', '.', 'a', '1.2.3', '1e3', '-1']],
  ['whole number', wholeNumberValidation, ['12'], ['', '1.5', 'i']],
])('%s', (_, fails, passing, failing) => {
  // The filter keeps the texts that the check stops, so a failure shows the very text that was
  // wrongly refused.
  test('lets through', () => expect(passing.filter(fails)).toEqual([]))
  test('stops', () => expect(failing.filter(fails)).toEqual(failing))
})

// A character earns 5 divided by its count so far: 'aaa' gives 5 + 2.5 + 1.67, cut to 9. 'Abc1!'
// gets 25 plus 30 for four classes. The underscore belongs to no class, hence 5 - 10.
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

// Compared as text, '10' sorts before '9', which turns 2 into -1. `toBe` treats NaN as equal to
// itself.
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
  expect(versionCompare(first, second, options)).toBe(result)
})

test('only keys that belong into a number get through', () => {
  const through = (key: string) => isNumber(new KeyboardEvent('keypress', { key }))
  expect(['5', '.', 'Backspace', 'Tab', 'Delete'].every(through)).toBe(true)
  expect(['a', 'i', 'n', '%', 'Enter', 'F5'].some(through)).toBe(false)
  // 47 and 91 lie just outside the digits and capitals; 304 is 48 + 256, which would pass as '0'
  // if cut to one byte.
  expect([48, 90, 97, 47, 91, 304].filter(allowKeyCodeNumberChar)).toEqual([48, 90, 97])
})

test('files and pictures become data addresses', async () => {
  const file = URL.createObjectURL(new Blob(['hi'], { type: 'text/plain' }))
  expect(await convertFileToDataURLviaFileReader(file)).toBe('data:text/plain;base64,aGk=')

  const svg = `data:image/svg+xml,${encodeURIComponent('<svg xmlns="http://www.w3.org/2000/svg" width="3" height="2"/>')}`
  const png = new Image()
  png.src = await imageURLtoBase65(svg)
  await png.decode()
  expect(png.src).toMatch(/^data:image\/png;base64,/)
  expect([png.naturalWidth, png.naturalHeight]).toEqual([3, 2])
  // Bytes that form no picture make `decode()` reject, and the caller must receive that.
  await expect(imageURLtoBase65('data:image/png;base64,AAAA')).rejects.toThrow()
})

test('splits at the last comma', () => {
  // Parts are trimmed only where there is a comma.
  expect(['a, b, c', ' a ', 'a,'].map(splitStringWithLastComma)).toEqual([['a, b', 'c'], [' a '], ['a', '']])
})

test('tile colours', () => {
  // There are twenty colours, so 19 is the last index.
  expect([0, '0', 19, 20, 'x', undefined].map(getColorCodes)).toEqual([
    undefined,
    '#b9e2ff',
    '#c9adde',
    undefined,
    undefined,
    undefined,
  ])
})
