/*
 * Checks how a theme record turns into custom properties and attributes on the root element,
 * mostly by applying one and reading the inline style back. A property that is not set reads as an
 * empty string, which here means that the style sheet's own colour holds. The theme module keeps
 * the shown record and the dark flag between calls, so they are put back after each test.
 */
import { afterEach, expect, test } from 'vitest'
import { applyTheme, keepTheme, lookOf, resetAppTheme, setDarkMode, storedTheme } from './theme'

const root = document.documentElement
const color = (name: string) => root.style.getPropertyValue(name)

afterEach(() => {
  // This writes the choice to `localStorage`, so clearing comes after it; the other way round a
  // stored "false" would be left over.
  setDarkMode(false)
  localStorage.clear()
  keepTheme(undefined)
})

test('takes colours only', () => {
  applyTheme({
    headerColor: '7a2e4d',
    themeChanges: { '--primary': 'red;}body{display:none', '--text-color': '#123' },
  })
  // The value is no hex colour, so nothing is set, while "#123" doubles its digits to #112233, in
  // decimals 17, 34 and 51.
  expect(color('--brand')).toBe('')
  expect(color('--bs-body-color')).toBe('#112233')
  expect(color('--bs-body-color-rgb')).toBe('17,34,51')
  applyTheme({ headerColor: '7a2e4d' })
  expect(color('--brand')).toBe('')
  expect(color('--bs-body-color')).toBe('')
  expect([color('--header-color'), color('--header-font-color')]).toEqual(['#7a2e4d', '#ffffff'])
  expect(root.matches('[data-own-header]:not([data-own-menu])')).toBe(true)
  applyTheme()
  expect(root.matches('[data-own-header]')).toBe(false)
})

test('each colour stays where it was meant for', () => {
  applyTheme({ themeChanges: { '--primary': '3F65D5', '--border-fill': 'ffffff', '--icon-color': '7a2e4d' } })
  expect(['--brand', '--icon', '--icon-border', '--ink'].map(color)).toEqual([
    '#3F65D5',
    '#7a2e4d',
    '#ffffff',
    '',
  ])
})

test('the colour of the menu’s entries leaves its head alone where it doesn’t read there', () => {
  const menu = { MenuProfileBGColor: 'E4002B', MenuBGColor: 'FFFFFF' }
  // #222222 on the red has a contrast of only about 3.3, so `lookOf` drops it for the head and
  // white takes its place; on #EEEEEE it is kept.
  expect(lookOf({ ...menu, MenuFontColor: '222222' }).top).toEqual({ surface: '#E4002B', text: '#ffffff' })
  expect(lookOf({ ...menu, MenuProfileBGColor: 'EEEEEE', MenuFontColor: '222222' }).top.text).toBe('#222222')
})

test('keeps the theme and the dark mode for the next start', () => {
  keepTheme({ themeChanges: { '--primary': '#7a2e4d', '--card-color': '#ffffff' } })
  setDarkMode(true)
  // In the dark only `--primary` is taken from the record, so the white card is not applied.
  expect(color('--bs-body-bg')).toBe('')
  // Empties the shown record, and the next line undoes the dark look by hand, so that what is
  // checked below can only come from what was kept.
  applyTheme()
  root.dataset.bsTheme = 'light'
  resetAppTheme()
  expect(root.dataset.bsTheme).toBe('dark')
  expect(color('--brand')).toBe('#7a2e4d')
  expect(storedTheme()?.themeChanges?.['--primary']).toBe('#7a2e4d')
})
