/*
 * Checks how texts are looked up, filled with values and kept per language, and how Arabic names
 * and dates share a line. The language in force outlasts a test, so a test that needs certain
 * texts first calls `useLanguage` or `readLanguage`.
 */
import { beforeEach, expect, test } from 'vitest'
import { unbroken } from './days'
import { dotted, inOneLine } from './lines'
import { readLanguage, t, useLanguage } from './translate'
import { session } from './vars'

beforeEach(() => {
  localStorage.clear()
  session.languageTranslationNotFoundObject = undefined
})

test('an Arabic name within a line of the app keeps its direction to itself', () => {
  const name = 'فاطمة'
  expect([inOneLine(name, '3 January'), inOneLine(name), dotted('Priya', 'Pune')]).toEqual([
    `\u2068${name}\u2069, 3 January`,
    name,
    'Priya · Pune',
  ])
  expect(unbroken(`${name}, 3 January`)).toBe(`${name}, \u20663\u00a0January\u2069`)
  // Only the last number is tied to its month, and "20%" stays bare as it belongs to no date.
  expect(unbroken(`${name}, 13 to 19 January (2026), ${name} 20%`)).toBe(
    `${name}, \u206613 to 19\u00a0January (2026)\u2069, ${name} 20%`,
  )
  expect(t('{name} (5 days)', { name })).toBe(`\u2068${name}\u2069 (5 days)`)
})

test('shows translations, and the English text where there is none', () => {
  useLanguage('hindi', '{"Leave":"छुट्टी","Home":""}')
  // `constructor` would find a built-in member if the texts were a plain object instead of a Map.
  // The empty text for "Home" counts as missing.
  expect([t('Leave'), t('Home'), t('constructor'), t('Home')]).toEqual([
    'छुट्टी',
    'Home',
    'constructor',
    'Home',
  ])
  expect(session.languageTranslationNotFoundObject?.get('Home')).toMatchObject({
    count: 2,
    languageCode: 'hindi',
  })
  expect(document.body.classList).toContain('lang-hindi')
  expect(document.documentElement.lang).toBe('hi')
})

test('a sentence has its values where the language wants them', () => {
  const asked = () => t('{day} of {month}', { day: 2, month: 'May' })
  useLanguage('english', null)
  expect(asked()).toBe('2 of May')
  useLanguage('hindi', '{"{day} of {month}":"{month} {day}","1 of 3":"One"}')
  // "2 of May" has no entry of its own, so the pattern's translation is filled instead.
  expect(asked()).toBe('May 2')
  // A file may know the whole sentence; and nobody misses what is translated already.
  expect([t('{day} of {month}', { day: 1, month: 3 }), t(asked())]).toEqual(['One', 'May 2'])
  // `t(asked())` asks for "May 2", which is remembered as already filled and so isn't noted as
  // missing.
  expect(session.languageTranslationNotFoundObject).toBeUndefined()
})

test.each(['hindi', undefined])("kept texts are used for their own language, kept with '%s'", ofTexts => {
  localStorage.setItem('languageFile', '{"Leave":"छुट्टी"}')
  if (ofTexts) localStorage.setItem('languageFileCode', ofTexts)
  readLanguage()
  // With no language chosen, English is written back and the kept texts are left alone.
  expect([t('Leave'), localStorage.getItem('app-lang')]).toEqual(['Leave', 'english'])
  localStorage.setItem('app-lang', 'hindi')
  readLanguage()
  expect(t('Leave')).toBe('छुट्टी')
  localStorage.setItem('languageFileCode', 'marathi')
  readLanguage()
  expect(t('Leave')).toBe('Leave')
  useLanguage('hindi', 'no map')
  expect(t('Leave')).toBe('Leave')
})
