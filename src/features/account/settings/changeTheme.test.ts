/*
 * Tests the theme page from the layering of choices up to the running app. The first test works on
 * the layers alone; most of the others open the app as a demo user, change the theme through the
 * page or keepTheme, and read the result from the controls, the computed styles or the storage. A
 * set of extreme themes checks that text stays readable, both by the contrast of the computed
 * colours and by the accessibility check in light and dark mode.
 */
import { afterEach, expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { contrast, readColor } from '#base/colors'
import { showPopup } from '#frame/popups'
import { isDarkMode, keepTheme, lookOf, setDarkMode, type ThemeColor, type ThemeRecord } from '#session/theme'
import { barriers } from '#tests/barriers'
import { startAgain } from '#tests/comeBack'
import { openApp } from '#tests/openApp'
import { type Layers, layerColors, pick, pickers, pickFromPalette, pickPreset, presets } from './themeLayers'

// Theme and dark mode are kept outside the page, so without this they would colour the next test.
afterEach(() => {
  keepTheme(undefined)
  setDarkMode(false)
})

/**
 * Reads the inline style of the root element, not the style sheet. It is therefore empty as soon
 * as no theme sets the colour.
 */
const brand = () => document.documentElement.style.getPropertyValue('--brand')
const text = pickers.find(({ name }) => name === 'textColor')!
/**
 * The cast to a tuple tells the compiler that there is a first preset, so `wine` needs no check
 * for undefined.
 */
const [wine] = presets as [(typeof presets)[0]]

// The preset overrides the text colour picked before it, and a later pick overrides the preset.
// The card colour of the preset remains, as the text picker doesn't touch it, while the caption
// colour follows the text.
test('lets the latest choice count for each colour', () => {
  let layers: Layers = pick([], text, '#111111')
  layers = pickPreset(layers, wine)
  expect(layerColors(layers)).toMatchObject({ '--text-color': wine.text, '--primary': wine.primary })
  layers = pick(layers, text, '#222222')
  expect(layerColors(layers)).toMatchObject({ '--caption-color': '#222222', '--card-color': wine.card })
  // toEqual and not toMatchObject, to prove that a palette colour sets these two and nothing else.
  expect(layerColors(pickFromPalette('#e83e8c'))).toEqual({
    '--primary': '#e83e8c',
    '--primary-fill': '#e83e8c',
  })
})

test('shows a theme at once, drops it with the page, and keeps it once saved', async () => {
  const { suite } = await openApp({ as: 'E1001', route: 'changeTheme' })
  await page.getByRole('radio', { name: 'Wine' }).click()
  expect(brand()).toBe(wine.primary)
  location.hash = 'settings'
  await page.getByRole('button', { name: 'Discard' }).click()
  await expect.element(page.getByRole('heading', { name: 'Settings' })).toBeVisible()
  // Polled, because the old theme returns when the page closes, which need not be done when the
  // heading appears.
  await expect.poll(brand).toBe('')

  location.hash = 'changeTheme'
  await page.getByRole('button', { name: '#e83e8c' }).click()
  suite.trouble('UpdateThemeConfiguration', { refuse: '' })
  await page.getByRole('button', { name: 'Save for everybody' }).click()
  await expect.element(page.getByText('No Success')).toBeVisible()
  // After the refused save the draft still counts as unsaved, so leaving asks again. Keep stays on
  // the page, and the next saves work on the same colour.
  location.hash = 'settings'
  await page.getByRole('button', { name: 'Keep' }).click()
  suite.trouble('UpdateThemeConfiguration', { status: 500 })
  await page.getByRole('button', { name: 'Save for everybody' }).click()
  await expect
    .element(page.getByText('Unable to update theme configuration, please try again.'))
    .toBeVisible()
  await page.getByRole('button', { name: 'Cancel' }).click()
  // Neither the refusal nor the failed request may have stored the theme; it is kept after a
  // success.
  expect(localStorage.getItem('ThemeConfig')).toBeNull()
  await page.getByRole('button', { name: 'Save for everybody' }).click()
  await expect.element(page.getByText(/^The theme has been saved/)).toBeVisible()
  expect(localStorage.getItem('ThemeConfig')).toContain('#e83e8c')

  await page.getByRole('switch', { name: 'Dark mode' }).click()
  expect(isDarkMode()).toBe(true)
  // Stored under the company and the user without a save, as dark mode is a personal choice and
  // not the company's.
  expect(localStorage.getItem('demo_e1001_isDarkModeSet')).toBe('true')

  await page.getByRole('button', { name: 'Reset' }).click()
  await page.getByRole('dialog').getByRole('button', { name: 'Reset for everybody' }).click()
  await expect.poll(brand).toBe('')
})

// Covers both ways back to a marked preset: the draft restored after a restart, and the theme
// loaded again after a save. In both the layer has lost the preset's name, so the mark must come
// from comparing colours.
test('a theme that comes back unsaved, or was saved, is marked as the chosen one', async () => {
  const forest = page.getByRole('radio', { name: 'Forest' })
  const { suite } = await openApp({ as: 'E1001', route: 'changeTheme' })
  await forest.click()
  await startAgain({ as: 'E1001', route: 'changeTheme', suite })
  await expect.element(forest).toBeChecked()
  await page.getByRole('button', { name: 'Save for everybody' }).click()
  await expect.element(page.getByText(/^The theme has been saved/)).toBeVisible()
  await expect.element(forest).toBeChecked()
})

// The menu's text colour is left open in both cases, so it must follow from the surface: dark on
// the light one, white on the dark one.
test.each([
  ['f7f3e8', '#15191e'],
  ['102030', '#ffffff'],
])('on a menu of #%s stands the text that the page names, %s', async (MenuBGColor, color) => {
  await openApp({ as: 'H1001' })
  keepTheme({ MenuBGColor })
  location.hash = 'changeTheme'
  await expect.element(page.getByLabelText(/Text in the menu/)).toHaveValue(color)
  await page.getByRole('button', { name: 'Menu' }).click()
  const entry = page.getByRole('dialog').getByRole('button', { name: 'Log out' }).element()
  // Lets the browser put the colour into its own notation. '#15191e' becomes 'rgb(21, 25, 30)',
  // the form in which getComputedStyle answers.
  const sample = document.createElement('i')
  sample.style.color = color
  expect(getComputedStyle(entry).color).toBe(sample.style.color)
})

/**
 * The worst case, text and surfaces all in one colour. Names that occur both in the list and in
 * the pickers do no harm, as they get the same value.
 */
const everywhere = (color: string): ThemeRecord => ({
  headerColor: color,
  HeaderFontColor: color,
  MenuBGColor: color,
  MenuFontColor: color,
  MenuProfileBGColor: color,
  themeChanges: Object.fromEntries(
    (['--text-color', '--caption-color', '--card-color', '--background-color'] as ThemeColor[])
      .concat(pickers.flatMap(({ colors }) => colors))
      .map(name => [name, color]),
  ),
})

// The colours come with and without the sign and in three or six digits, so the reading of each
// form is tested along with the contrast.
test.each<[string, ThemeRecord]>([
  ['white everywhere', everywhere('ffffff')],
  ['black everywhere', everywhere('#000')],
  ['yellow everywhere', everywhere('#ffe600')],
  ['red everywhere', everywhere('#e91f4f')],
  ['white text on surfaces left open', { HeaderFontColor: 'ffffff', MenuFontColor: 'ffffff' }],
  [
    'white on bright blue',
    { headerColor: '118cf5', HeaderFontColor: 'fff', MenuBGColor: '118cf5', MenuFontColor: 'fff' },
  ],
  ['a black background alone', { themeChanges: { '--background-color': '#000000' } }],
  ['white cards on black', { themeChanges: { '--card-color': '#ffffff', '--background-color': '#000000' } }],
])('%s: all can be read', async (_, theme) => {
  // What is as good as invisible the page's check leaves open.
  const { colors, header, menu, top } = lookOf(theme)
  const text = colors['--text-color']
  const onPage = ['--card-color', '--background-color'] as const
  // Five pairs of surface and text: header, menu, top of the menu, card and background. 4.5 is the
  // contrast that WCAG asks for normal text at level AA.
  for (const pair of [header, menu, top, ...onPage.map(name => ({ surface: colors[name], text }))])
    expect(contrast(pair.surface, pair.text)).toBeGreaterThanOrEqual(4.5)

  await openApp({ as: 'E1001', route: 'leaveNavigation' })
  for (const isDark of [false, true]) {
    setDarkMode(isDark)
    keepTheme(theme)
    expect(await barriers()).toEqual([])
    // The promise is held and awaited at the end of the round, so that the menu is gone before the
    // next mode is checked.
    const menu = showPopup('sideMenu', {})
    await expect.element(page.getByRole('dialog').getByRole('link', { name: 'Payslips' })).toBeVisible()
    expect(await barriers()).toEqual([])
    await page.getByRole('button', { name: 'Close menu' }).click()
    await menu
  }
})

// Guards against the defaults in the code drifting away from those in the style sheet, in both
// modes. readColor brings the sheet's values into the notation that lookOf uses.
test('without a theme the page names the colours of the style sheet', async () => {
  await openApp({ as: 'H1001' })
  for (const isDark of [false, true]) {
    setDarkMode(isDark)
    const sheet = getComputedStyle(document.documentElement)
    const named = (name: string) => readColor(sheet.getPropertyValue(name))
    expect(lookOf({}, isDark).colors).toMatchObject({
      '--primary': named('--brand'),
      '--card-color': named('--bs-body-bg'),
      '--text-color': named('--bs-body-color'),
      '--caption-color': named('--bs-secondary-color'),
    })
  }
})

test('says what a colour gives way to', async () => {
  await openApp({ as: 'H1001' })
  keepTheme({ headerColor: 'ffe600', HeaderFontColor: 'ffffff' })
  location.hash = 'changeTheme'
  // White on a yellow header can't be read, so the row names both colours. The pattern leaves open
  // which one replaces the white.
  await expect.element(page.getByText(/^#ffffff, shown as #\w{6} to be readable$/)).toBeVisible()
  // The theme has no themeChanges, so the picker falls back to the default main colour.
  await expect.element(page.getByLabelText(/Main colour/)).toHaveValue('#0d5c75')
})
