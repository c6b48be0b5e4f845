import { expect, test } from 'vitest'
import { popupsClose, showPopup } from '#frame/popups'
import { pause } from '#session/scope'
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

test.each(['DEMO', 'AMBRA'])(
  '%s: no popup loses what was entered',
  async company => {
    await openApp({ as: 'M1001', company, route: 'changePassword' })
    const tried: string[] = []
    for (const [path, read] of Object.entries(sources)) {
      const name = path.match(/(\w+)[\w.]*\.popup\.ts$/)![1]!
      if (path.includes('/bank/') !== (company === 'AMBRA') || needRecord.includes(name)) continue
      if (!/new \w*Form\b/.test(await read())) continue
      const open = () => showPopup(name as keyof Popups, anything as never)
      const closed = open()
      const region = document.getElementById('popupRegion')!
      for (let turns = 0; turns < 20 && !hasField(region); turns++) await pause(25)
      if (await expectPopupKeepsEntry(region, name, open)) tried.push(name)
      popupsClose()
      await closed
    }
    expect(tried).not.toEqual([])
  },
  120_000,
)
