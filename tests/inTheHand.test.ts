import { expect, onTestFinished, test } from 'vitest'
import { page } from 'vitest/browser'
import { navigate } from '#frame/pages'
import { untilCalm } from './calm'
import { everyAddress } from './everyAddress'
import { openApp } from './openApp'

const frame = () => new Promise(requestAnimationFrame)

const nameOf = (element: Element) =>
  (
    element.getAttribute('aria-label') ??
    (element as HTMLInputElement).labels?.[0]?.textContent ??
    element.textContent
  ).trim()

const all = <E extends HTMLElement>(selector: string) =>
  [...document.querySelectorAll<E>(`#bodyHeightRegion :is(${selector})`)].filter(element =>
    element.checkVisibility(),
  )

/** The fields that something covers while one types in them. */
async function coveredFields() {
  const covered: string[] = []
  for (const field of all('input:not([type=checkbox], [type=radio], [type=file]), textarea')) {
    field.focus()
    await frame()
    // A message that came over the page holds the focus now.
    if (field.matches(':disabled, :read-only, [inert] *')) continue
    const { left, top, width, height } = field.getBoundingClientRect()
    const there = document.elementFromPoint(left + width / 2, top + Math.min(height / 2, 24))
    if (!field.parentElement!.contains(there) && !there?.contains(field)) covered.push(nameOf(field))
  }
  return covered
}

/** Does what the phone's setting for the text does: each text grows, and nothing else. */
function enlarge(size: number) {
  const texts = [...document.querySelectorAll<HTMLElement>('body *')]
  const sizes = texts
    .map(text => getComputedStyle(text))
    .map(({ fontSize, lineHeight }) => [fontSize, lineHeight])
  for (const [index, { style }] of texts.entries())
    for (const [at, name] of ['font-size', 'line-height'].entries()) {
      const grown = parseFloat(sizes[index]![at]!) * size
      if (grown) style.setProperty(name, `${grown}px`, 'important')
    }
  return () => {
    for (const { style } of texts) for (const name of ['font-size', 'line-height']) style.removeProperty(name)
  }
}

/** Does what a browser's setting for the text does. */
function enlargeAll(size: number) {
  const { style } = document.documentElement
  style.fontSize = `${size * 16}px`
  return () => style.removeProperty('font-size')
}

const isMovedSideways = (element: Element) => {
  for (let around = element.parentElement; around; around = around.parentElement)
    if (/auto|scroll/.test(getComputedStyle(around).overflowX)) return true
  return false
}

/** What is out of reach, or too low for its text. */
const unfitting = () =>
  all('a, button, input, select, textarea').filter(element => {
    const { right, width } = element.getBoundingClientRect()
    const { fontSize, paddingTop, paddingBottom } = getComputedStyle(element)
    const room = element.clientHeight - parseFloat(paddingTop) - parseFloat(paddingBottom)
    const isLow = element.matches('select, .form-control') && room < parseFloat(fontSize) * 0.95
    const isOutside = width > 0 && right > innerWidth + 1 && !isMovedSideways(element)
    return isLow || isOutside || width > innerWidth
  })

test('on every page one sees what one types in, and text of double size fits', async () => {
  // The keyboard takes the rest.
  await page.viewport(390, 514)
  onTestFinished(() => page.viewport(390, 844))
  const { suite } = await openApp({ as: 'E1001', route: 'changePassword' })
  const found: string[] = []
  for (const address of everyAddress) {
    navigate(address)
    await untilCalm(suite)
    found.push(...(await coveredFields()).map(name => `${address}: "${name}" is covered`))
    for (const way of [enlarge, enlargeAll]) {
      const shrink = way(2)
      // The page hears of it with the next frame, and its tiles with the one after.
      for (let frames = 0; frames < 3; frames++) await frame()
      found.push(...unfitting().map(element => `${address}: "${nameOf(element)}" doesn't fit (${way.name})`))
      shrink()
    }
  }
  expect(found).toEqual([])
})
