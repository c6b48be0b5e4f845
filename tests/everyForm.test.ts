import { expect, onTestFinished, test, vi } from 'vitest'
import { pause } from '#base/scope'
import { getApprovalList, listQuestion } from '#features/approvals/approvals.server'
import { openerOf } from '#features/approvals/details'
import { currentPage } from '#frame/pages'
import { popupsClose, secondPopupsClose, showPopup } from '#frame/popups'
import type { View } from '#frame/view'
import type { Suite } from '#suite/suite'
import { expectPopupKeepsEntry, placesOfEntry } from './filledForms'
import { knownWays } from './knownWays'
import { openApp } from './openApp'
import { expectKeysStand } from './typist'
import { addressesOf, closeAll, goFrom, hasForm, pagesTo, shownPopup, tapThrough, untilStill } from './wayTo'

// Every popup that makes a form joins by itself. The pages' forms are tried in everyPage.test.ts.
const popups = Object.keys(import.meta.glob('../src/features/**/*.popup.ts'))

/** A screen's file and its element have one name, but for the dashes. */
const nameOf = (path: string) => path.match(/([\w.]+)\.popup\.ts$/)![1]!
const elementNames = (shown: Element) => shown.localName.replace(/^hr|-|\.popup$/g, '')

/** The popups with a form that nothing has tried yet. */
const untried = new Map<string, string>()
for (const path of popups) if (await hasForm(path)) untried.set(nameOf(path).toLowerCase(), path)
// It takes nothing but PINs, which nobody types here.
untried.delete('resetdigipinpopupview')

const isOf = (company: string) => (path: string) => path.includes('/bank/') === (company === 'AMBRA')

/** These can't be drawn without a real record. */
const needRecord = ['coordinatePopup', 'familyIdentityPopup', ...Object.keys(knownWays)]

/** Stands for whatever a popup is given: any part of it can be read, called and drawn. */
const anything: object = new Proxy(() => {}, {
  get(_, name) {
    if (name === Symbol.toPrimitive || name === 'toJSON') return () => ''
    if (name === Symbol.iterator) return () => [].values()
    if (name === 'length') return 0
    const isOfLit = typeof name === 'symbol' || /^(then|nodeType|strings|_\$.*)$/.test(name)
    return isOfLit ? undefined : anything
  },
  apply: () => anything,
})

/** Fills in a field of the dialog on show and leaves it, then types through the whole form. */
async function tryShown(suite: Suite, open: () => unknown) {
  const shown = shownPopup()
  for (const fold of shown?.querySelectorAll('details') ?? []) fold.open = true
  if (!shown || !(await expectPopupKeepsEntry(shown.parentElement!, shown.localName, open))) return
  untried.delete(elementNames(shown))
  await expectKeysStand(suite, shownPopup()!.parentElement!)
  closeAll()
}

/** What a popup was given, as far as it can be written down. */
const givenTo = (popup: Element) =>
  JSON.stringify((popup as View).options, (_, held) => (held instanceof Node ? undefined : held))

/** What is entered for one record never stands on the next: it waits under another name. */
async function expectOwnPlace(openOne: () => unknown, openNext: () => unknown) {
  await openOne()
  const popup = shownPopup()
  const given = popup && givenTo(popup)
  const places = popup ? await placesOfEntry(popup) : []
  closeAll()
  await openNext()
  const next = shownPopup()
  if (next && next.localName === popup?.localName && givenTo(next) !== given) {
    const shared = (await placesOfEntry(next)).filter(place => places.includes(place))
    expect(shared, `${next.localName} tells its records apart`).toEqual([])
  }
  closeAll()
}

/** Opens a dialog, tries its form, and closes it. */
async function tryPopup(suite: Suite, open: () => unknown) {
  let isOver = false
  Promise.resolve(open()).finally(() => {
    isOver = true
  })
  await vi.waitUntil(() => isOver || shownPopup(), { interval: 10, timeout: 60_000 })
  await untilStill(suite)
  await tryShown(suite, open)
  while (!isOver) {
    secondPopupsClose()
    popupsClose()
    await pause(10)
  }
}

test.each(['DEMO', 'AMBRA'])('%s: no popup loses what was entered', async company => {
  const { suite } = await openApp({ as: 'M1001', company, route: 'changePassword' })
  for (const path of [...untried.values()].filter(isOf(company))) {
    const [name] = nameOf(path).split('.') as [keyof Popups]
    if (!needRecord.includes(name)) await tryPopup(suite, () => showPopup(name, anything as never))
  }
})

const waiting = { selectedModule: 'allnote', selectedStatus: '0', selectedYear: 2026, searchUserText: '' }

test.each(['DEMO', 'AMBRA'])(
  '%s: nor does the dialog of any request that waits for a decision',
  async company => {
    const { suite } = await openApp({ as: 'M1001', company, route: 'changePassword' })
    const requests = await getApprovalList({ ...listQuestion(waiting), PageIndex: 1, PageSize: 100 })
    const kinds = new Map<string, typeof requests>()
    for (const request of requests) {
      const kind = [request.moduleCode, request.subModuleCode, request.claimCode].join()
      kinds.set(kind, [...(kinds.get(kind) ?? []), request])
    }
    for (const [request, next] of kinds.values()) {
      const open = openerOf(request!)
      if (!open) continue
      await tryPopup(suite, () => open(request!))
      if (!next) continue
      const show = async (one: typeof next) => {
        open(one)
        await untilStill(suite)
      }
      await expectOwnPlace(
        () => show(request!),
        () => show(next),
      )
    }
  },
)

test.each(Object.entries(knownWays))(
  'nor does %s, to which a way of its own leads',
  async (name, { open, ...opened }) => {
    const { suite } = await openApp(opened)
    const tap = () => open(suite)
    await tap()
    await untilStill(suite)
    await tryShown(suite, tap)
    expect([...untried.keys()]).not.toContain(name.toLowerCase())
  },
)

test.each([
  ['E1001', 'DEMO'],
  ['M1001', 'DEMO'],
  ['H1001', 'DEMO'],
  ['P1001', 'AMBRA'],
  ['P1002', 'AMBRA'],
  ['E1001', 'AMBRA'],
  ['M1001', 'AMBRA'],
  ['H1001', 'AMBRA'],
])('nor do those that need a record, opened by the taps of %s at %s', async (as, company) => {
  // Only a real finger opens the browser's calendar.
  const picker = vi.spyOn(HTMLInputElement.prototype, 'showPicker').mockReturnValue()
  onTestFinished(() => picker.mockRestore())
  const { suite } = await openApp({ as, company, route: 'changePassword' })
  const ways = new Map<string, string[]>()
  for (const [name, path] of untried) if (isOf(company)(path)) ways.set(name, await pagesTo(path))
  const leading = () => [...ways].flatMap(([name, pages]) => (untried.has(name) ? pages : []))
  const isOnTheWay = () => {
    const page = elementNames(currentPage()!).replace(/\.page$/, '')
    return leading().some(path => path.toLowerCase().endsWith(`/${page}.page.ts`))
  }
  const addresses = new Map(leading().flatMap(page => addressesOf(page).map(address => [address, page])))
  const found: Parameters<typeof goFrom>[1][] = []
  for (const [address, page] of addresses)
    if (leading().includes(page))
      await tapThrough(suite, address, isOnTheWay, async (again, way) => {
        const shown = shownPopup()
        if (shown && untried.has(elementNames(shown))) {
          await tryShown(suite, again)
          found.push(way)
        }
        return !leading().includes(page)
      })
  for (const way of found)
    await expectOwnPlace(
      () => goFrom('same', way, suite),
      () => goFrom('next', way, suite),
    )
})

test('no popup with a form is left out', () => {
  expect([...untried.values()].map(nameOf)).toEqual([])
})
