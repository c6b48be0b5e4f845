/*
 * Makes sure that the app's texts have their Hindi, from two sides. Four tests collect texts from
 * the source code, the page titles, the menu and the voucher fields and look them up in
 * hindi.json. The last one opens the app in Hindi, walks through the daily pages and looks for
 * English that the demo company's answers didn't bring. Gaps are gathered into lists and compared
 * with an empty one, so a failure names them all at once.
 */
import { expect, test } from 'vitest'
import { commands } from 'vitest/browser'
import { useLanguage } from '#base/translate'
import { session } from '#base/vars'
import { keyInWords } from '#features/claims/core/fields'
import { menuEntries } from '#features/home/menu/entries'
import { type Address, navigate } from '#frame/pages'
import { pages } from '#frame/routes'
import { catalogueOf } from '#suite/claims/catalogue'
import { fieldRowsOf } from '#suite/claims/types'
import { createSuite } from '#suite/start'
import type { Suite } from '#suite/suite'
import { untilCalm } from '#tests/calm'
import { openApp } from '#tests/openApp'
import hindi from './hindi.json'

/**
 * Only the paths are taken, so no module is loaded by this. The tests' own texts need no Hindi and
 * are left out.
 */
const sources = Object.keys(import.meta.glob(['/src/**/*.ts', '!/src/**/*.test.ts']))

/** `t('Text')`, or a form's fault, but not with values within a template. */
const given = /(?<!\* .*)(?:\bt\(|&&(?=\s*'[A-Z][^']* ))\s*(['"`])((?:\\.|(?!\1|\$\{)[^\\])+)\1/g

test('every text that stands in the code has its Hindi', async () => {
  const missing = sources.map(async path => {
    const code = await commands.readFile(path.slice(1))
    // The second group is the text without its quotes. A backslash before a character is dropped,
    // so that don\'t is looked up as don't.
    const texts = [...code.matchAll(given)].map(([, , text = '']) => text.replace(/\\(.)/g, '$1'))
    return texts.filter(text => !(text in hindi)).map(text => `${path}: ${text}`)
  })
  expect((await Promise.all(missing)).flat()).toEqual([])
})

test("every page's title has its Hindi", () => {
  // Pages without a title, or flagged as untranslated, need no entry.
  const titles = Object.values<readonly string[]>(pages).flatMap(([, title, ...flags]) =>
    title && !flags.includes('untranslated') ? [title] : [],
  )
  // Without this, an empty list of titles would pass the next check unnoticed.
  expect(titles).toContain('Change password')
  expect(titles.filter(title => !(title in hindi))).toEqual([])
})

test('every menu entry has its Hindi, with the words that find it', () => {
  // A part that an entry doesn't have is dropped before the look-up.
  const texts = menuEntries.flatMap(({ label, about, finds }) => [label, about, finds].filter(Boolean))
  expect(texts.filter(text => !(text! in hindi))).toEqual([])
})

test("a voucher's fields have their Hindi, whichever of them a company switches on", () => {
  const company = createSuite().company('DEMO')
  const rows = catalogueOf(company).flatMap(({ subTypes }) => subTypes.flatMap(fieldRowsOf))
  const labels = rows
    .map(({ FieldIDName, DisplayName }) => String(DisplayName ?? keyInWords(String(FieldIDName))))
    .filter(label => !label.endsWith('MIN'))
  // Proves that labels were found at all, so the check below can't pass on an empty list.
  expect(labels).toContain('Bill date')
  expect([...new Set(labels)].filter(label => !(label in hindi))).toEqual([])
})

/**
 * Who opens the app, the code they log in with, and the pages they walk through in this order.
 * Without a code nobody is logged in.
 */
const daily: [who: string, as: string | undefined, pages: Address[]][] = [
  ['a visitor', undefined, ['user_login', 'forgot_password']],
  [
    'an employee',
    'E1001',
    [
      'home',
      'my_swipes',
      'leaveNavigation',
      'holiday_list',
      'timecard',
      'transaction',
      'notificationsHistoryList',
      'claims',
      'travel',
      'pay_slips',
      'tax',
      'form16',
      'investmentDashboard',
      'investmentDetails',
      'myProfile',
      'aboutMe',
      'co_ordinates',
      'family',
      'employee_search',
      'help_desk',
      'recentChats',
      'chatContactList',
      'socialWallLayout',
      'settings',
      'appFeedback',
    ],
  ],
  ['a manager', 'M1001', ['home', 'approvals', 'team_attendance']],
]

/** Notes what the demo company says: that stays as it is. */
function listenTo(suite: Suite) {
  // An object and not a bare string, because the text goes on growing after it was returned. It
  // starts with the app's name, which may stand in Latin letters.
  const told = { text: 'KelvoHR' }
  // Taken before the method is replaced; otherwise the new one would call itself without end.
  const answer = suite.answer.bind(suite)
  suite.answer = async (...asked) => {
    const answered = await answer(...asked)
    // A body can be read only once, so the copy is read and the app gets the original.
    const text = await answered.response.clone().text()
    // Quotes escaped within JSON are made plain, so that texts compare as the page shows them.
    told.text += text.replaceAll('\\"', '"')
    return answered
  }
  return told
}

test.each(daily)('the daily pages of %s show no English text of the app', async (_, as, pages) => {
  const suite = createSuite()
  // Must come before the app opens, or its first answers would be missing and their words taken
  // for the app's.
  const told = listenTo(suite)
  await openApp({ as, suite })
  useLanguage('hindi', JSON.stringify(hindi))
  const english = new Set<string>()
  for (const page of pages) {
    // Emptied before each page, so that a missing text is put down to the page that asked for it.
    session.languageTranslationNotFoundObject = undefined
    navigate(page)
    // Until the answers are in and drawn, the page's text isn't complete.
    await untilCalm(suite)
    const missing = [...(session.languageTranslationNotFoundObject ?? new Map<string, object>()).keys()]
    // Takes runs of three Latin letters or more, so "OK" or "pm" isn't reported.
    const words = document.body.innerText.match(/[A-Za-z]{3,}/g) ?? []
    // A missing text is excused only where the company said it as a whole, in quotes; a single
    // word may stand anywhere in what it said.
    const own = [
      ...missing.filter(text => !told.text.includes(`"${text}"`)),
      ...words.filter(word => !told.text.includes(word)),
    ]
    for (const text of own) english.add(`${page}: ${text}`)
  }
  expect([...english]).toEqual([])
})
