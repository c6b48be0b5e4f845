/*
 * Logs in as different people, taps what their menu offers and gathers whatever looks like a
 * refusal. Each tap opens the menu afresh through `menuRows`, so entries can be tried one after
 * the other within one login. The ways to walk beyond the menu are read from the README's table,
 * which thereby has to stay true.
 */
import { expect, test, vi } from 'vitest'
import { page } from 'vitest/browser'
import { prepareTripClaims } from '#features/claims/trips/setUp'
import { entryLabel, isOffered, menuEntries, routeOf } from '#features/home/menu/entries'
import { prepareMenu } from '#features/home/menu/prepareMenu'
import { openMenu } from '#frame/menu'
import { secondPopupsClose } from '#frame/popups'
import { clearToasts } from '#frame/toast'
import type { Suite } from '#suite/suite'
import readme from '../suite/README.md?raw'
import { untilCalm } from './calm'
import { longScreen } from './longScreen'
import { openApp } from './openApp'

const texts = (selector: string) =>
  [...document.querySelectorAll<HTMLElement>(selector)].map(({ innerText }) => innerText.trim())

/**
 * Toasts go first, or one left by the entry before would count among the `refusals` of the next.
 */
async function menuRows() {
  secondPopupsClose()
  clearToasts()
  openMenu()
  await vi.waitUntil(() => document.querySelector('.menu > a'), { interval: 10, timeout: 60_000 })
  return [...document.querySelectorAll<HTMLElement>('.menu > :is(a, button)')]
}

/**
 * Takes a counter off the end where the row has one: "Approvals 3" gives "Approvals", but "Form
 * 16" without a `.count` keeps its number.
 */
const nameOf = (row: HTMLElement) =>
  (row.querySelector('span:has(+ small)') ?? row)
    .textContent!.replace(/\d+\s*$/, end => (row.querySelector('.count') ? '' : end))
    .trim()

/** Whatever tells the user that the page is not for them, or has failed. */
const refusals = () => [
  ...texts('[role=alertdialog], .toast'),
  ...texts('#bodyRegion main').flatMap(
    text => text.match(/.*(\bRetry\b|not (allowed|authori[sz]ed)|no access).*/gi) ?? [],
  ),
]

async function tapEntry(suite: Suite, name: string) {
  const row = (await menuRows()).find(row => nameOf(row) === name)
  expect(row, `the entry "${name}"`).toBeDefined()
  row!.click()
  // A refusal may leave the menu open, so either one ends the wait.
  await vi.waitUntil(() => !document.querySelector('.menu') || refusals().length, { timeout: 60_000 })
  await untilCalm(suite)
}

const people = ['DEMO', 'NEXT', 'AMBRA'].flatMap(company =>
  ['E1001', 'M1001', 'H1001', ...(company === 'AMBRA' ? ['P1001'] : [])].map(as => [as, company]),
)

async function logIn(as?: string, company?: string) {
  const { suite } = await openApp({ as, company })
  // One entry is offered only once the app knows that trips can be claimed.
  await Promise.all([prepareMenu(), prepareTripClaims()])
  await untilCalm(suite)
  return suite
}

test('every entry with something behind it is offered to somebody', async () => {
  // Each login strikes out what it is offered; what is left at the end was offered to nobody.
  let hidden = menuEntries
  for (const [as, company] of people) {
    await logIn(as, company)
    hidden = hidden.filter(entry => !isOffered(entry))
  }
  expect(hidden.map(({ trigger }) => trigger)).toEqual(['showPensionerDetails', 'showAssetsManagement'])
})

test.for(people)('each entry of %s at %s has a name of its own, and opens', async ([as, company]) => {
  const suite = await logIn(as, company)
  const names = (await menuRows()).map(nameOf)
  const lower = names.map(name => name.toLowerCase())
  // Keeps each name that stood earlier in the list, whatever its case: "Leave" and "leave" give
  // ["leave"].
  expect(names.filter((_, index) => lower.indexOf(lower[index]!) < index)).toEqual([])

  const refused: Record<string, string[]> = {}
  // The camera of a test sees no code.
  for (const name of names.filter(name => name !== 'Scan an ID')) {
    const route = routeOf(menuEntries.find(entry => isOffered(entry) && entryLabel(entry) === name)!)
    await tapEntry(suite, name)
    // An entry without a route is judged by its refusals alone, as there is no address to compare.
    const found = [...refusals(), ...(route && location.hash !== `#${route}` ? [location.hash] : [])]
    if (found.length) refused[name] = found
  }
  expect(refused).toEqual({})
  expect(suite.unanswered).toEqual([])
})

/** The ways that the demo company's table names, by who goes them. */
const ways = new Map<string, string[][]>()
// A row "| E1001 | DEMO | Leave › Apply |" adds ["Leave", "Apply"] to "E1001 at DEMO". The heading
// does not match, as the first cell must end in four digits.
for (const [, as, company, way] of readme.matchAll(/\| (\w\d{4}) +\| (\w+) +\| (\w.*?) +\|$/gm)) {
  const who = `${as} at ${company}`
  ways.set(who, [...(ways.get(who) ?? []), way!.split(' › ')])
}

test.for([...ways])('the README leads %s the right ways', async ([who, own]) => {
  await longScreen()
  const [as, company] = who.split(' at ')
  const suite = await logIn(as, company)
  for (const [entry, ...steps] of own) {
    await tapEntry(suite, entry!)
    for (const step of steps) {
      // Digits may follow the step's text, so "Pending" also finds "Pending 3".
      await page
        .getByRole('main')
        .getByText(new RegExp(`^\\s*${step}[\\s\\d]*$`))
        .first()
        .click()
      await untilCalm(suite)
    }
    // Being soft, it lets the person's other ways be walked after a failure.
    expect.soft(refusals(), entry).toEqual([])
  }
})

test("a pensioner's holiday list has no tabs for the staff's attendance", async () => {
  await openApp({ as: 'P1001', company: 'AMBRA', route: 'holiday_list' })
  await expect.element(page.getByText('Republic Day')).toBeVisible()
  // Checked after the holiday is visible, since a page not yet drawn has no links either.
  expect(document.querySelector('#bodyRegion a')).toBeNull()
})
