import { expect, test } from 'vitest'
import { pause } from '#base/scope'
import { getApprovalList, listQuestion } from '#features/approvals/approvals.server'
import { detailsOf } from '#features/approvals/details'
import { popupsClose, secondPopupsClose, showPopup } from '#frame/popups'
import { expectPopupKeepsEntry, hasField } from './filledForms'
import { openApp } from './openApp'

// Every popup that makes a form joins by itself. The pages' forms are tried in everyPage.test.ts.
const sources = import.meta.glob<string>('../src/features/**/*.popup.ts', {
  query: '?raw',
  import: 'default',
})

/** These can't be drawn without a real record. */
const needRecord = ['interviewFeedback', 'coordinatePopup', 'familyIdentityPopup']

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

/** Opens a dialog, fills in a field of its form, and closes it. Gives whether it has one. */
async function tryPopup(name: string, open: () => unknown) {
  const region = document.getElementById('popupRegion')!
  let isOver = false
  Promise.resolve(open()).finally(() => {
    isOver = true
  })
  while (region.hidden && !isOver) await pause(25)
  for (let turns = 0; turns < 20 && !hasField(region); turns++) await pause(25)
  const isTried = await expectPopupKeepsEntry(region, name, open)
  while (!isOver) {
    secondPopupsClose()
    popupsClose()
    await pause(25)
  }
  return isTried
}

test.each(['DEMO', 'AMBRA'])(
  '%s: no popup loses what was entered',
  async company => {
    await openApp({ as: 'M1001', company, route: 'changePassword' })
    const tried: string[] = []
    for (const [path, read] of Object.entries(sources)) {
      const name = path.match(/(\w+)[\w.]*\.popup\.ts$/)![1]!
      if (path.includes('/bank/') !== (company === 'AMBRA') || needRecord.includes(name)) continue
      if (!/new \w*Form\b/.test(await read())) continue
      if (await tryPopup(name, () => showPopup(name as keyof Popups, anything as never))) tried.push(name)
    }
    expect(tried).not.toEqual([])
  },
  120_000,
)

const waiting = { selectedModule: 'allnote', selectedStatus: '0', selectedYear: 2026, searchUserText: '' }

test.each(['DEMO', 'AMBRA'])(
  '%s: nor does the dialog of any request that waits for a decision',
  async company => {
    await openApp({ as: 'M1001', company, route: 'changePassword' })
    const requests = await getApprovalList({ ...listQuestion(waiting), PageIndex: 1, PageSize: 100 })
    const kinds = new Map(
      requests.map(one => [`${one.moduleCode} ${one.subModuleCode} ${one.claimCode}`, one]),
    )
    const tried: string[] = []
    for (const [kind, request] of kinds) {
      const open = detailsOf(request)
      if (open && (await tryPopup(kind, () => open(request)))) tried.push(kind)
    }
    expect(tried).not.toEqual([])
  },
  120_000,
)
