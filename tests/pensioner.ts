import { expect } from 'vitest'
import { page } from 'vitest/browser'
import { fakeDevice } from '#device/fake'
import { openApp } from './openApp'
import { button } from './taps'

// Steps that the tests of the pensioners' screens share.

type Opened = Parameters<typeof openApp>[0]

export const openBank = (as: string, more: Opened = {}) => openApp({ as, company: 'AMBRA', ...more })

export async function openTab(name: string, more: Opened = {}) {
  const app = await openBank('P1001', more)
  await page.getByRole('tab', { name }).click()
  return app
}

/** Types into a field that is searched, and takes an entry of its list. */
export async function search(label: string, typed: string, entry: string) {
  await page.getByRole('combobox', { name: label }).fill(typed)
  await page.getByRole('option', { name: entry }).click()
}

/** Opens the file that was just saved, and gives its text. */
export async function savedText() {
  const before = fakeDevice.opened.length
  await button('Open').click()
  await expect.poll(() => fakeDevice.opened.length).toBe(before + 1)
  return fakeDevice.saved.at(-1)!.file.text()
}

/** Opens the side menu, and gives the entry of this name. */
export async function menuEntry(name: string) {
  await page.getByRole('button', { name: 'Menu' }).first().click()
  const menu = page.getByRole('dialog', { name: 'Menu' })
  await expect.element(menu.getByText('Scholarship').first()).toBeVisible()
  return menu.getByText(name).first()
}

/** A long list has yet to lay out what is far from the window. */
const shown = (selector: string, within: Element) =>
  [...within.querySelectorAll<HTMLElement>(selector)].filter(
    element =>
      element.checkVisibility({ contentVisibilityAuto: true }) &&
      !element.closest('.visually-hidden, [aria-hidden=true]'),
  )

const named = (element: Element) =>
  `${element.localName} "${element.textContent.trim() || element.ariaLabel}"`

const hasOwnText = (element: Element) =>
  [...element.childNodes].some(node => node instanceof Text && node.data.trim())

/** A photo stands for a person as well as the initials do. */
const hasWords = (control: Element) =>
  control.textContent.trim() ||
  control.querySelector('.avatar img') ||
  /\w{2}/.test(getComputedStyle(control, '::after').content.replace(/^none$/, ''))

/** What leaves the window at a side, or is wider than the box that clips it. */
function cutOff(top: Element) {
  const isOutside = (element: Element) => {
    const { left, right } = element.getBoundingClientRect()
    return left < -1 || right > document.documentElement.clientWidth + 1
  }
  const isClipped = (element: Element) =>
    element.scrollWidth > element.clientWidth + 1 && getComputedStyle(element).overflowX !== 'visible'
  return shown(':not(input, select, svg *)', top).filter(element => isOutside(element) || isClipped(element))
}

/** The topmost popup, or else the page, is made for old eyes and hands, and loses nothing at double the text size. */
export async function expectLarge() {
  const top = [...document.querySelectorAll('#bodyRegion, .layer:not([hidden], #loaderRegion)')].at(-1)!
  const controls = shown('button, a, select, textarea, summary, input', top).map(
    one => one.closest('label') ?? one,
  )
  const found = {
    smallText: shown('*', top)
      .filter(element => hasOwnText(element) && Number.parseFloat(getComputedStyle(element).fontSize) < 18)
      .map(named),
    lowControls: controls.filter(control => control.offsetHeight < 48).map(named),
    withoutWords: shown('button', top)
      .filter(one => !hasWords(one))
      .map(named),
    cutOff: cutOff(top).map(named),
  }
  const { style } = document.documentElement
  style.fontSize = '225%'
  found.cutOff.push(...cutOff(top).map(element => `doubled: ${named(element)}`))
  style.fontSize = ''
  expect(found).toEqual({ smallText: [], lowControls: [], withoutWords: [], cutOff: [] })
}
