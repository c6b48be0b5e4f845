import { expect, test, vi } from 'vitest'
import { page } from 'vitest/browser'
import { entries, isOffered, labelOf, routeOf } from '#features/home/menu/entries'
import { prepareMenu } from '#features/home/menu/prepareMenu'
import { openMenu } from '#frame/menu'
import { secondPopupsClose } from '#frame/popups'
import { clearToasts } from '#frame/toast'
import { untilCalm } from './calm'
import { openApp } from './openApp'

const texts = (selector: string) =>
  [...document.querySelectorAll<HTMLElement>(selector)].map(({ innerText }) => innerText.trim())

async function menuRows() {
  secondPopupsClose()
  clearToasts()
  openMenu()
  await vi.waitUntil(() => document.querySelector('.menu'), { interval: 10, timeout: 10_000 })
  return [...document.querySelectorAll<HTMLElement>('.menu > :is(a, button)')]
}

const nameOf = (row: HTMLElement) =>
  row.textContent!.replace(/\d+\s*$/, end => (row.querySelector('.count') ? '' : end)).trim()

/** Whatever tells the user that the page is not for them, or has failed. */
const refusals = () => [
  ...texts('[role=alertdialog], .toast'),
  ...texts('#bodyRegion main').flatMap(
    text => text.match(/.*(\bRetry\b|not (allowed|authori[sz]ed)|no access).*/gi) ?? [],
  ),
]

test.for([
  ['E1001', 'DEMO'],
  ['M1001', 'DEMO'],
  ['H1001', 'DEMO'],
  ['E1001', 'NEXT'],
  ['M1001', 'NEXT'],
  ['H1001', 'NEXT'],
  ['E1001', 'AMBRA'],
  ['M1001', 'AMBRA'],
  ['H1001', 'AMBRA'],
  ['P1001', 'AMBRA'],
])('each entry of %s at %s has a name of its own, and opens', { timeout: 180_000 }, async ([as, company]) => {
  const { suite } = await openApp({ as, company })
  await prepareMenu()
  await untilCalm(suite)
  const names = (await menuRows()).map(nameOf)
  const lower = names.map(name => name.toLowerCase())
  expect(names.filter((_, index) => lower.indexOf(lower[index]!) < index)).toEqual([])

  const refused: Record<string, string[]> = {}
  // The camera of a test sees no code.
  for (const name of names.filter(name => name !== 'Scan an ID')) {
    const route = routeOf(entries.find(entry => isOffered(entry) && labelOf(entry) === name)!)
    ;(await menuRows()).find(row => nameOf(row) === name)!.click()
    await vi.waitUntil(() => !document.querySelector('.menu') || refusals().length, { timeout: 10_000 })
    await untilCalm(suite)
    const found = [...refusals(), ...(route && location.hash !== `#${route}` ? [location.hash] : [])]
    if (found.length) refused[name] = found
  }
  expect(refused).toEqual({})
  expect(suite.unanswered).toEqual([])
})

test("a pensioner's holiday list has no tabs for the staff's attendance", async () => {
  await openApp({ as: 'P1001', company: 'AMBRA', route: 'holiday_list' })
  await expect.element(page.getByText('Republic Day')).toBeVisible()
  expect(document.querySelector('#bodyRegion a')).toBeNull()
})
