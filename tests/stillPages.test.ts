import { expect, onTestFinished, test } from 'vitest'
import { user } from '#base/user'
import type { Route } from '#frame/openRoutes'
import { type Address, isSettled, navigate } from '#frame/pages'
import { routes } from '#frame/routes'
import { waitWithoutLimit } from './calm'
import { openApp } from './openApp'

// Each page gets its replies one by one: what could be tapped before one of them is still there after it.
// Only your own: VITE_PAGES=my_swipes,home npx vitest run stillPages

const things = 'button, a[href], input, select, textarea, summary, [role=button], [role=tab]'

const thingAt = (x: number, y: number) => document.elementFromPoint(x, y)?.closest(things)

/** How it begins: figures may change, and initials stand in for a late picture. */
function nameOf(thing: Element) {
  const copy = thing.cloneNode(true) as Element
  for (const picture of copy.querySelectorAll('.avatar')) picture.remove()
  const name = thing.id || thing.getAttribute('aria-label') || copy.textContent
  return name
    .replace(/[\d\s.,–₹]+/g, ' ')
    .trim()
    .slice(0, 12)
}

const isSame = (one: string, other: string) => one.startsWith(other) || other.startsWith(one)

/** What can be tapped now, by the middle of its place. */
function spotsIn(view: Element) {
  const spots = [...view.querySelectorAll(things)].map(thing => {
    const { left, top, width, height } = thing.getBoundingClientRect()
    return { thing, name: nameOf(thing), x: left + width / 2, y: top + height / 2 }
  })
  return spots.filter(
    ({ thing, name, x, y }) => name && !thing.matches(':disabled') && thingAt(x, y) === thing,
  )
}

/** Holds the demo company's replies back; the function that this gives lets the oldest go, if there is one. */
function holdReplies() {
  waitWithoutLimit()
  const held: (() => void)[] = []
  const { fetch } = window
  window.fetch = async (...asked) => {
    const reply = await fetch(...asked)
    if (String(asked[0]).includes('/suite/')) await new Promise<void>(resolve => held.push(resolve))
    return reply
  }
  onTestFinished(() => {
    window.fetch = fetch
    for (const answer of held) answer()
  })
  return () => {
    const answer = held.shift()
    answer?.()
    return !!answer
  }
}

/** Long enough for a reply to be drawn. */
async function frames() {
  for (let count = 0; count < 2; count++) await new Promise(requestAnimationFrame)
}

async function movedOn(address: Address, answer: () => boolean) {
  const moved = new Set<string>()
  let view: Element | undefined
  let spots: ReturnType<typeof spotsIn> = []
  navigate(address)
  // A page that asks again and again is left in the end.
  for (let rest = 2, looks = 0; rest && looks < 60; looks++) {
    await frames()
    const isWaiting = !isSettled() || document.querySelector('#loaderRegion:not([hidden]), hr-slot > .coming')
    const shown = [...document.querySelectorAll('[role=dialog], [role=alertdialog], #bodyRegion > *')].at(-1)
    // What has just come may still scroll to its chosen entry.
    if (isWaiting || shown !== view) spots = []
    else {
      for (const { name, x, y } of spots) {
        const there = thingAt(x, y)
        if (!there || !isSame(nameOf(there), name))
          moved.add(`${name} gives ${there ? nameOf(there) : 'nothing'}`)
      }
      spots = spotsIn(shown!)
    }
    const isNew = shown !== view
    view = shown
    if (isNew || answer() || isWaiting) rest = 2
    else rest--
  }
  return [...moved]
}

const files = Object.keys(import.meta.glob('../src/features/**/*.page.ts'))
const isOfBank = (page: string) =>
  files.some(file => file.includes(`/${page}.`) && /\/bank\/|\.ambra\./.test(file))
const wanted = import.meta.env.VITE_PAGES?.split(',')

test.each([
  ['M1001', 'DEMO'],
  ['H1001', 'AMBRA'],
])('nothing gives its place to something else while a page loads, for %s of %s', async (as, company) => {
  await openApp({ as, company, route: 'changePassword' })
  const answer = holdReplies()
  const found: Record<string, string[]> = {}
  for (const [address, { page, open }] of Object.entries<Route>(routes)) {
    if (open || address.includes(':') || isOfBank(page) !== (company === 'AMBRA')) continue
    if (wanted && !wanted.includes(address)) continue
    const moved = await movedOn(address as Address, answer)
    if (moved.length) found[address] = moved
  }
  expect(found).toEqual({})
})

test('nor does it for who is there before their roles', async () => {
  await openApp({ as: 'H1001', route: 'changePassword' })
  const answer = holdReplies()
  for (const address of ['settings', 'deviceDetailsModule', 'faceRegistration', 'approvals'] as const) {
    Object.assign(user!, { mServiceJWT: undefined, mServiceJWTParse: undefined })
    expect([address, ...(await movedOn(address, answer))]).toEqual([address])
  }
})
