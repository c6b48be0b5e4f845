/*
 * Pins the server's XML format twice over: as exact strings, blanks included, and by parsing the
 * result again to compare values.
 */
import { expect, test } from 'vitest'
import { amount } from '#ui/money'
import { dataSet, elementDataSet } from './dataSet'

test('rows keep the order of their values, and the blanks that the server expects', () => {
  // `Left` is undefined and drops out, while the null `A` stays as an empty attribute.
  expect(dataSet([{ Z: amount('12.50'), Left: undefined, A: null }, { Z: 0 }])).toBe(
    "<NewDataset><Root Z = '12.5' A = ''  /><Root Z = '0'  /></NewDataset>",
  )
  expect(dataSet([{ A: 1, B: 2 }], { root: 'Set', row: 'Car', equals: '=', between: '  ', end: ' />' })).toBe(
    "<Set><Car A='1'  B='2' /></Set>",
  )
})

test('whatever is typed comes out of a parser as it went in', () => {
  const typed = `St John's "A&B" &amp; <Root x='1'/> ₹ 🙂`
  const parse = (xml: string) => new DOMParser().parseFromString(xml, 'text/xml')
  // XML can't carry these three, the last being half a surrogate pair, so they are dropped and
  // only `typed` comes back.
  const pasted = `${typed}\u0000\u000b\ud83d`
  expect(
    parse(dataSet([{ Vendor: pasted }]))
      .querySelector('Root')!
      .getAttribute('Vendor'),
  ).toBe(typed)
  expect(parse(elementDataSet('Tax', { Rent: pasted })).querySelector('Tax > Rent')!.textContent).toBe(typed)
  // Names are written unescaped, so this one would otherwise add an attribute of its own.
  expect(() => dataSet([{ "a='1' b": 2 }])).toThrow('no name for XML')
})
