import type { Route } from '#frame/openRoutes'
import { type Address, navigate } from '#frame/pages'
import { popupsClose, secondPopupsClose, thirdPopupsClose } from '#frame/popups'
import { routes } from '#frame/routes'
import type { Suite } from '#suite/suite'
import { untilCalm } from './calm'

const files = import.meta.glob<string>(['../src/features/**/*.ts', '!**/*.test.ts'], {
  query: '?raw',
  import: 'default',
})

let sources: Promise<[path: string, text: string][]> | undefined

const readSources = () =>
  Promise.all(Object.entries(files).map(async ([path, read]) => [path, await read()] as [string, string]))

const isPage = (path: string) => path.endsWith('.page.ts')

/** The nearest pages that lead to a screen, by what the files name: each other's files, or a screen. */
export async function pagesTo(screen: string) {
  sources ??= readSources()
  const seen = new Set([screen])
  for (let level = [screen]; level.length; ) {
    const names = level.flatMap(path => {
      const file = path.slice(path.lastIndexOf('/') + 1, -'.ts'.length)
      return [file.replaceAll('.', '\\.'), file.split('.')[0]]
    })
    const mention = new RegExp(`['/](${names.join('|')})'`)
    level = (await sources).flatMap(([path, text]) => (!seen.has(path) && mention.test(text) ? [path] : []))
    for (const path of level) seen.add(path)
    if (level.some(isPage)) return level.filter(isPage)
  }
  return []
}

/** Whether a screen makes a form, by itself or through the files that it imports. A search is none. */
export async function hasForm(screen: string) {
  sources ??= readSources()
  const texts = new Map(await sources)
  const times = (text: string, what: RegExp) => [...text.matchAll(what)].length
  const seen = new Set([screen])
  for (const path of seen) {
    const text = texts.get(path) ?? ''
    if (times(text, /new \w*Form\b/g) > times(text, /isSearch: true/g)) return true
    for (const [, name] of text.matchAll(/from '(\.[^']+|#features\/[^']+)'/g)) {
      const file = name!.replace('#features/', '/src/features/')
      const imported = `..${new URL(`${file}.ts`, `file:///${path.slice(3)}`).pathname}`
      if (!/\.(popup|page|view)\.ts$/.test(imported)) seen.add(imported)
    }
  }
  return false
}

const pageOf = (path: string) => path.match(/(\w+)[\w.]*\.page\.ts$/)![1]!

/** Where the way to a page begins: at its own address, or at its feature's others where that names a record. */
export function addressesOf(path: string) {
  const folder = path.slice(0, path.lastIndexOf('/') + 1)
  const all = Object.entries<Route>(routes).filter(([address, { open }]) => !open && !address.includes(':'))
  const own = all.filter(([, { page }]) => page === pageOf(path))
  const beside = all.filter(([, { page }]) =>
    Object.keys(files).some(file => file === `${folder}${page}.page.ts`),
  )
  return (own.length ? own.slice(0, 1) : beside).map(([address]) => address as Address)
}

/** The popup on top. */
export const shownPopup = () =>
  [...document.querySelectorAll<HTMLElement>('.layer:not([hidden], #loaderRegion) > *')].at(-1)

/** A screen that never rests is used all the same. */
export const untilStill = (suite: Suite) => untilCalm(suite, 30_000).catch(() => {})

const tappable =
  ':is(button, a[href^="#"], summary, [role=button], [role=tab]):not(:disabled, [aria-label=Close])'

const isEnd = (thing: HTMLElement) => /^\s*Log out/.test(thing.textContent!)

export const closeAll = () => {
  thirdPopupsClose()
  secondPopupsClose()
  popupsClose()
}

const lookOf = ({ localName, className }: HTMLElement) => `${localName} ${className}`

/** The taps that lead from a page to a popup. */
interface Way {
  hash: string
  taps: { look: string; text: string | null }[]
}

/** Goes this way once more: from the same row of the page, or from the next one. */
export async function goFrom(row: 'same' | 'next', { hash, taps }: Way, suite: Suite) {
  closeAll()
  // Another page first: this one may have been used.
  for (const address of ['#changePassword', hash]) {
    location.hash = address
    await untilStill(suite)
  }
  for (const [index, { look, text }] of taps.entries()) {
    const things = [...(shownPopup() ?? document).querySelectorAll<HTMLElement>(tappable)].filter(
      thing => thing.checkVisibility() && lookOf(thing) === look,
    )
    const same = things.findIndex(({ textContent }) => textContent === text)
    things[row === 'next' && !index ? same + 1 : same]?.click()
    await untilStill(suite)
  }
}

/**
 * Taps whatever can be tapped on a page and on what it opens, until `look` has seen enough. What is like the things
 * tapped before comes last. Other pages than those on the way are left at once. `look` gets what taps once more, and the
 * way so far.
 */
export async function tapThrough(
  suite: Suite,
  address: Address,
  isOnTheWay: () => boolean,
  look: (again: () => void, way: Way) => Promise<boolean>,
) {
  const tapped = new Map<string | HTMLElement, number>()
  const timesOf = (key: string | HTMLElement) => tapped.get(key) ?? 0
  let last: HTMLElement | undefined
  let way: Way = { hash: '', taps: [] }
  navigate(address)
  await untilStill(suite)
  // A page that needs a record gives way to its list.
  const start = location.hash
  for (let turns = 0; turns < 60; turns++) {
    await untilStill(suite)
    if (await look(() => last?.click(), way)) break
    const popup = shownPopup()
    const isStart = location.hash === start
    const place = popup?.localName ?? location.hash
    const kindOf = (thing: HTMLElement) =>
      `${place} ${thing.localName} ${thing.className} ${Object.values(thing.dataset)}`
    // A button may change its text with each tap.
    const timesLike = (thing: HTMLElement) => timesOf(kindOf(thing)) + timesOf(thing)
    const keyOf = (thing: HTMLElement) => `${place} ${thing.ariaLabel ?? thing.textContent!.trim()}`
    const things = popup
      ? popup.querySelectorAll<HTMLElement>(tappable)
      : document.querySelectorAll<HTMLElement>(
          `#bodyRegion ${tappable}, #headerRegion [aria-label=Add], .quick-actions`,
        )
    const [next] = [...things]
      .filter(
        thing =>
          thing.checkVisibility() && !isEnd(thing) && !timesOf(keyOf(thing)) && timesOf(kindOf(thing)) < 8,
      )
      .sort((one, other) => timesLike(one) - timesLike(other))
    if (next && (popup || isStart || isOnTheWay())) {
      for (const key of [next, keyOf(next), kindOf(next)]) tapped.set(key, timesOf(key) + 1)
      last = next
      const taps = [...(popup ? way.taps : []), { look: lookOf(next), text: next.textContent }]
      way = { hash: popup ? way.hash : location.hash, taps }
      next.click()
    } else if (popup) closeAll()
    else if (isStart) break
    else location.hash = start
  }
  closeAll()
}
