/*
 * Feeds the readers and the date parsers untidy values of the kind that servers send, and compares
 * what comes out. Nothing here opens the app or a connection: readers are built on the spot and
 * called on literals, and the paging test brings a fetch of its own. `shownText` parses HTML, so
 * the tests need a browser's `DOMParser`.
 */
import { expect, test } from 'vitest'
import {
  asGiven,
  findInPages,
  first,
  id,
  idOrZero,
  isSameId,
  json,
  list,
  messageOf,
  named,
  number,
  record,
  shownText,
  text,
  yes,
} from './read'
import { type DateOrder, day, moment } from './readDates'

test('a record comes out the same however untidy it went in', () => {
  const rows = list(
    record({ id: text, days: number, isOwn: yes, cif: named(['CIFNumber', 'CIF Number'], text) }),
  )
  // Two records come out of three entries, as `list` drops the null one. In the first, `CIFNumber`
  // is there but empty, so `named` goes on to its second name, which is found as "cif number"
  // because case doesn't count.
  expect(
    rows([
      { ID: 4, Days: '0', isown: 'Y', CIFNumber: '', 'cif number': 7, more: 1 },
      null,
      { id: null, days: ' ' },
    ]),
  ).toEqual([
    { id: '4', days: 0, isOwn: true, cif: '7' },
    { id: '', days: undefined, isOwn: false, cif: '' },
  ])
  // "[broken" makes `JSON.parse` throw; `json` then gives its reader undefined, and `list` turns
  // that into [].
  expect([rows(null), rows('No data found'), json(rows)('[broken')]).toEqual([[], [], []])
  expect([[], null, 'None', [{ id: 1 }], { id: 1 }].map(first(record({ id: text })))).toEqual([
    undefined,
    undefined,
    undefined,
    { id: '1' },
    { id: '1' },
  ])
})

test('a name that was cut within an emoji can stand in an address', () => {
  // `encodeURIComponent` throws on half a surrogate pair. `text` puts U+FFFD in its place and
  // leaves the whole pair of 😀 alone.
  expect(
    ['Vikram \ud83d', 'Vikram 😀'].map(name => decodeURIComponent(encodeURIComponent(text(name)))),
  ).toEqual(['Vikram \ufffd', 'Vikram 😀'])
})

test('an id goes back as it came, and is known in either form', () => {
  expect([12, '12', null].map(id)).toEqual([12, '12', ''])
  // A missing id becomes '' and `Number('')` is 0, so null ends like "0"; "k7" gives NaN and is
  // kept.
  expect(['12', 'k7', '0', null].map(idOrZero)).toEqual(['12', 'k7', 0, 0])
  expect([isSameId(12, '12'), isSameId('', ''), isSameId(undefined, null)]).toEqual([true, false, false])
  expect([asGiven('12', [4, 12]), asGiven('', [4, 12])]).toEqual([12, ''])
})

test.each<[DateOrder, unknown, string | undefined]>([
  ['DD/MM/YYYY', '5/3/2024 10:41 AM', '2024-03-05'],
  ['MM/DD/YYYY', '05/03/2024', '2024-05-03'],
  ['MM/DD/YYYY', '05-Mar-2024', '2024-03-05'],
  ['DD/MM/YYYY', 'March 5, 2024', '2024-03-05'],
  ['DD/MM/YYYY', '2024-03-05T23:30:00Z', '2024-03-05'],
  ['YYYY-MM-DD', '05/03/2024', undefined],
  ['DD/MM/YYYY', '30/02/2024', undefined],
  ['DD/MM/YYYY', '01/01/1900', undefined],
  ['YYYY-MM-DD', '0001-01-01T00:00:00', undefined],
  ['DD/MM/YYYY', null, undefined],
])('in the order %s, %s is the day %s', (order, value, expected) => {
  // 30/02/2024 rolls over to 1 March in `Date.UTC`, so its month no longer fits and there is no
  // day.
  expect(day(order)(value)).toBe(expected)
})

test.each([
  ['05/03/2024 12:41 AM', new Date(2024, 2, 5, 0, 41).getTime()],
  ['05 Mar 2024 9:05:07 pm', new Date(2024, 2, 5, 21, 5, 7).getTime()],
  ['2024-03-05T10:00:00.5Z', Date.UTC(2024, 2, 5, 10, 0, 0, 500)],
  ['2024-03-05T10:00:00-02:00', Date.UTC(2024, 2, 5, 12)],
  ['/Date(1709632800000)/', 1709632800000],
  ['1709632800000', 1709632800000],
  ['', undefined],
])('%s is the moment %s', (value, expected) => {
  // Texts without a zone are compared with local dates and those with one with UTC, so the table
  // holds on any machine's clock.
  expect(moment('DD/MM/YYYY')(value)).toBe(expected)
})

test('a refusal’s text is found wherever it stands', () => {
  const replies = [
    { message: 'No' },
    { Message: 'No' },
    { message: null, data: { message: 'No' } },
    { data: 'No' },
  ]
  expect([...replies, null].map(messageOf)).toEqual(['No', 'No', 'No', 'No', ''])
})

test('a name that is only shown reads as its server means it', () => {
  // "P&L;" looks like an entity and goes through the parser, which knows none of that name and
  // leaves it.
  for (const [given, shown] of [
    ['Health &amp; safety', 'Health & safety'],
    ['R&D <Pune> &#8211; M&amp;M&#39;s', "R&D <Pune> – M&M's"],
    ['P&L; & more', 'P&L; & more'],
    [null, ''],
  ])
    expect(shownText(given)).toBe(shown)
})

test('a row is looked for on all pages, which end also where a server knows only one', async () => {
  // Past its last page this fetch gives that page again, as a server does that ignores the page
  // number.
  const find = (pages: number[][], wanted: number) =>
    findInPages(
      async page => pages[page - 1] ?? pages.at(-1)!,
      2,
      row => row === wanted,
    )
  expect(await find([[1, 2], [3, 4], [5]], 4)).toBe(4)
  // The only page is full with two rows, so another is asked for; it reads the same, which ends
  // the search.
  expect(await find([[1, 2]], 4)).toBeUndefined()
})
