/*
 * Opens page after page with the names in the replies made into long words, and lists what then
 * sticks out of its box or the window. Replies pass through a wrapped `fetch`, which has to go in
 * after `openApp`, since that sets `window.fetch` itself. Findings gather under address and width
 * instead of failing at once, so that one run shows them together.
 */
import { expect, onTestFinished, test } from 'vitest'
import { page } from 'vitest/browser'
import { navigate } from '#frame/pages'
import { untilCalm } from './calm'
import { everyAddress } from './everyAddress'
import { openApp } from './openApp'

// Only your own: VITE_PAGES=my_swipes,home npx vitest run longWords

/** Their texts say what a record is, or have a form of their own. */
const isFixed =
  /(id|ids|code|type|status|state|flag|key|val|token|url|path|date|day|time|mode|format)$|^(is|can|has|show|encrypted)[A-Z_]/i
/**
 * "Priya Nair" counts as a name; "E1001" doesn't, as a second letter has to follow the first, nor
 * does a lone "Pending".
 */
const isName = /^(?!(yes|no|pending|approved|rejected|draft)$)\p{Lu}\p{Ll}+(?=[ .,&']|$)[^/@<>:\d]*$/iu

/** Makes one long word of each name in a reply. */
function lengthen(value: unknown, field = ''): unknown {
  // Entries go by the field name of their list, so the texts of an array under `status` stay as
  // they are.
  if (Array.isArray(value)) return value.map(one => lengthen(one, field))
  if (value && typeof value === 'object')
    return Object.fromEntries(Object.entries(value).map(([name, one]) => [name, lengthen(one, name)]))
  if (typeof value !== 'string') return value
  // The core service sends its tables as texts.
  if (/^[[{]/.test(value)) return JSON.stringify(lengthen(JSON.parse(value)))
  // Under `name`, "Priya Nair" becomes `Priya_Nair_venkatanarasimharajuvaripeta`, with no space
  // left to break at. Under `code` it would stay.
  return isFixed.test(field) || !isName.test(value)
    ? value
    : `${value.replace(/\s+/g, '_')}_venkatanarasimharajuvaripeta`
}

function lengthenReplies() {
  const { fetch } = window
  window.fetch = async (...asked) => {
    const reply = await fetch(...asked)
    if (!reply.headers.get('Content-Type')?.includes('json')) return reply
    const { status, headers } = reply
    // A body can be read only once, so the app gets a new reply with the old status and headers.
    return new Response(JSON.stringify(lengthen(await reply.json())), { status, headers })
  }
  onTestFinished(() => {
    window.fetch = fetch
  })
}

/** Whether one can get at what stands there, though it is wider. */
function isReachable(element: Element | null) {
  // Starts at the element itself: a scroller, an ellipsis or a line clamp there or further out
  // excuses the width.
  for (let around = element; around; around = around.parentElement) {
    const { overflowX, textOverflow, webkitLineClamp } = getComputedStyle(around)
    if (/auto|scroll/.test(overflowX) || textOverflow === 'ellipsis' || webkitLineClamp !== 'none')
      return true
  }
  return false
}

const boxes = '.card, .list-group, .item, .tile, .chip, .badge, .btn, .offcanvas'

/** The texts and controls outside their box or the window, and the short words that break. */
function misplaced() {
  const found = new Set<string>()
  const range = document.createRange()
  const texts = document.createTreeWalker(document.getElementById('app')!, NodeFilter.SHOW_TEXT)
  for (let node = texts.nextNode(); node; node = texts.nextNode()) {
    const around = node.parentElement!
    const text = node.textContent!
    if (
      !text.trim() ||
      !around.checkVisibility() ||
      around.closest('.visually-hidden, option, svg, textarea')
    )
      continue
    range.selectNodeContents(node)
    const { left, right, width } = range.getBoundingClientRect()
    // The nearer edge counts. In a window of 390 with a box that ends at 374, a text may reach
    // 375, given the pixel of leeway, but not 376.
    const edge = Math.min(innerWidth, around.closest(boxes)?.getBoundingClientRect().right ?? innerWidth)
    if (width > 1 && (left < -1 || right > edge + 1) && !isReachable(around)) found.add(`${text} is outside`)
    for (const { index, 0: word } of text.matchAll(/[^\s\-–/\u00ad\u200b]+/g)) {
      range.setStart(node, index)
      range.setEnd(node, index + word.length)
      // A word that wraps has rectangles at different heights. Up to 12 characters it must stay on
      // one line; the lengthened names are longer and may break.
      const lines = new Set([...range.getClientRects()].map(({ top }) => Math.round(top)))
      if (word.length < 13 && lines.size > 1) found.add(`${word} breaks`)
    }
  }
  // Fields and buttons with only an icon have no text node for the loop above to measure.
  for (const control of document.querySelectorAll('#app :is(a, button, input, select, textarea)')) {
    const { right, width } = control.getBoundingClientRect()
    if (
      width > 1 &&
      right > innerWidth + 1 &&
      control.checkVisibility() &&
      !isReachable(control.parentElement)
    )
      found.add(`${control.ariaLabel ?? control.textContent.trim()} is outside`)
  }
  return [...found]
}

const wanted = import.meta.env.VITE_PAGES?.split(',')

test.each([
  ['E1001', 'DEMO'],
  ['M1001', 'DEMO'],
  ['E1001', 'NEXT'],
  ['H1001', 'AMBRA'],
])('long words push nothing off the screen, for %s of %s', async (as, company) => {
  const { suite } = await openApp({ as, company, route: 'changePassword' })
  lengthenReplies()
  onTestFinished(() => page.viewport(390, 844))
  const found: Record<string, string[]> = {}
  for (const address of everyAddress) {
    if (wanted && !wanted.includes(address)) continue
    navigate(address)
    await untilCalm(suite)
    for (const width of [390, 320]) {
      await page.viewport(width, 844)
      // The new width needs a frame or two to reach the layout before it is measured.
      for (let frames = 0; frames < 2; frames++) await new Promise(requestAnimationFrame)
      const faults = misplaced()
      if (faults.length) found[`${address}, ${width} px`] = faults
    }
  }
  expect(found).toEqual({})
})
