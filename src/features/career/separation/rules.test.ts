/*
 * Checks the rules of the separation pages by calling them directly, with no page drawn and no
 * server asked. The path runs from configured fields and their prefilled values, through date
 * limits, refusal texts and notice days, to checklist groups and tabs. Every day that counts is
 * passed in, today's included, so the results don't depend on when the tests run.
 */
import { expect, test } from 'vitest'
import { checklistGroups } from './followUp/checklist'
import { type DateRules, endOfNotice, limitsOf, refusalText, settingsOf } from './form/dates'
import { boundValues, separationFields } from './form/fields'
import type { FieldRecord } from './form/forms.server'
import { noticeOf, recover, type Terms, waive } from './form/notice'
import { separationRecord } from './separation.server'
import { visibleTabs } from './tabs'

/**
 * Builds a configured field that is visible and stands at sequence 1, so that a test spells out
 * only what it is about.
 */
const field = (name: string, fieldType: FieldRecord['fieldType'], sepSequence = 1, fieldView = true) => ({
  name,
  label: '',
  fieldType,
  sepSequence,
  fieldView,
  isMandatory: false,
  isReadOnly: false,
  options: [],
})

test('fields stand by their sequence, equal ones as configured, without sections, buttons and hidden ones', () => {
  // B and A share sequence 2 and B comes first here, so an alphabetical tie-break would fail. C
  // has the highest number but stands first, which shows that the sequence is what sorts.
  const records = [
    field('C', 'text', 10),
    field('B', 'date', 2),
    field('A', 'list', 2),
    field('S', 'sec'),
    field('X', 'button'),
    field('H', 'text', 1, false),
  ]
  expect(separationFields(records).map(({ key }) => key)).toEqual(['b', 'a', 'c'])
})

test('a filed record fills every field, a new one only dates and texts', () => {
  // The names mix their cases on purpose: the keys of the bound values come out in small letters,
  // as do the names in the record's `values`.
  const fields = separationFields([
    field('DAY', 'date'),
    field('Kind', 'list'),
    field('Box', 'check'),
    field('RevokeReason', 'text'),
  ])
  const values = {
    day: '2027-03-01T00:00:00',
    kind: 3,
    box: 'true',
    revokeReason: 'Old',
    reasonForRevoke: '',
  }
  // The record goes through the real reader, so this also covers its lowering of names, such as
  // `revokeReason` to `revokereason`.
  const bound = (more: object) => boundValues(fields, separationRecord({ ...values, ...more }))
  // With id 0 the list and the tick box stay blank although the record has 3 and 'true' for them.
  // The date loses its time, and the empty `reasonForRevoke` lets 'Old' through.
  expect(bound({ id: 0 })).toEqual({ day: '2027-03-01', kind: '', box: false, revokereason: 'Old' })
  // With an id the number 3 becomes the text '3' and the text 'true' a real true. A filled
  // `reasonForRevoke` wins over `revokeReason`.
  expect(bound({ id: 7, reasonForRevoke: 'New' })).toEqual({
    day: '2027-03-01',
    kind: '3',
    box: true,
    revokereason: 'New',
  })
})

// The first day counts as served, so 30 days from 1 March end on the 30th and not the 31st. 2028
// is a leap year: 29 days of February and one of March make 30. Zero days end where one day does,
// on the first.
test.each([
  ['2027-03-01', 30, '2027-03-30'],
  ['2028-02-01', 30, '2028-03-01'],
  ['2027-03-01', 1, '2027-03-01'],
  ['2027-03-01', 0, '2027-03-01'],
])('a notice from %s of %i days ends on %s', (from, days, end) => {
  expect(endOfNotice(from, days)).toBe(end)
})

const type = { id: '1', name: 'Resignation', isAllowLwd: false, isNotAllowFutureLwd: false }

// Limits of the resignation's own date count from today, 10 March: 3 days back is the 7th,
// `MaxDOR` 5 the 15th. Those of a last working day count from the 8 March passed in: `maxlwd` 10
// gives the 18th. The 4 days before it open up only with the company's setting or the type's
// `isAllowLwd`. A type that bars future days, or one named for absconding, ends at today; there 30
// days back from 10 March give 8 February.
test.each<[string, Record<string, string>, Partial<DateRules>, (string | undefined)[]]>([
  ['dateofresignation', {}, {}, ['2027-03-10', undefined]],
  ['dateofresignation', { MaxDOR: '5' }, { daysBack: 3 }, ['2027-03-07', '2027-03-15']],
  ['lastworkingday', { LWDDaysPriorToDOR_Quenta: '4' }, {}, ['2027-03-08', undefined]],
  [
    'intendedlwd',
    { maxlwd: '10', LWDDaysPriorToDOR_Quenta: '4', IsAllowLWDPriorToDOR_Quenta: '1' },
    {},
    ['2027-03-04', '2027-03-18'],
  ],
  [
    'lastworkingday',
    { LWDDaysPriorToDOR_Quenta: '4' },
    { type: { ...type, isAllowLwd: true } },
    ['2027-03-04', undefined],
  ],
  [
    'lastworkingday',
    { maxlwd: '10' },
    { type: { ...type, isNotAllowFutureLwd: true } },
    ['2027-03-08', '2027-03-10'],
  ],
  ['actuallastworkingday', {}, { type: { ...type, name: 'Has absconded' } }, ['2027-03-08', '2027-03-10']],
  [
    'lastworkingday',
    { LWDDaysPriorToDOR_Quenta: '4' },
    { type: { ...type, name: 'Absconding' }, daysBack: 30 },
    ['2027-02-08', '2027-03-10'],
  ],
  ['revokedate', { maxlwd: '10' }, {}, [undefined, undefined]],
])('limits of %s with %j and %j', (key, values, rules, expected) => {
  const settings = settingsOf(Object.entries(values).map(([keyName, keyValue]) => ({ keyName, keyValue })))
  // The row's rules are spread last, so they replace the defaults before them.
  const { min, max } = limitsOf(key, '2027-03-08', { settings, daysBack: 0, today: '2027-03-10', ...rules })
  expect([min, max]).toEqual(expected)
})

// The text up to the separate word "day" gives way to the field's name; the "day" inside "holiday"
// or "Sunday" doesn't count. The next valid date is written with non-breaking spaces, which a
// plain space would not match.
test.each([
  ['actuallastworkingday', 'This day is a holiday.', undefined, 'The actual last working day is a holiday.'],
  ['lastworkingday', 'A holiday is no good day to go.', undefined, 'The last working day to go.'],
  [
    'dateofresignation',
    'Sunday is a holiday.',
    '2027-03-01',
    'Sunday is a holiday.The next valid date set is 1\u00a0Mar\u00a02027',
  ],
  ['revokedate', 'This day is closed.', undefined, 'day is closed.'],
])('the refusal for %s of "%s"', (key, message, nextValidDate, expected) => {
  expect(refusalText(key, { message, nextValidDate })).toBe(expected)
})

/**
 * Both ends count: 31 days of January and 14 of February make 45 served, which leaves 15 of the 60
 * to recover.
 */
const terms: Terms = {
  resigned: '2027-01-01',
  relieved: '2027-02-14',
  period: 60,
  isWaived: false,
  isRetirement: false,
  condition: recover,
}

// Neither number falls below zero: 70 days served leave 0 to recover, and leaving before the
// resignation serves 0. A waiver or a retirement clears only what is recovered. Without a
// relieving day both are unknown, not zero.
test.each<[Partial<Terms>, number | undefined, number | undefined]>([
  [{}, 45, 15],
  [{ relieved: '2027-03-11' }, 70, 0],
  [{ relieved: '2026-12-20' }, 0, 60],
  [{ isWaived: true }, 45, 0],
  [{ isRetirement: true }, 45, 0],
  [{ relieved: '' }, undefined, undefined],
])('notice days with %j', (change, served, recovered) => {
  expect(noticeOf({ ...terms, ...change })).toEqual({ served, recovered, isConditional: false })
})

// The condition matters only where the approval is conditional. There `waive` brings 15 down to 0,
// and `recover` keeps 15 even with `isWaived`; elsewhere `waive` changes nothing. The stored
// notice of 30 replaces the 60 of the terms, so 45 served leave 0.
test.each<[string, Partial<Terms>, object, boolean, number]>([
  ['an earlier day', { isWaived: true }, {}, true, 15],
  ['an earlier day, waived', { condition: waive }, {}, true, 0],
  ['more days than the notice', {}, { noticePeriod: 30 }, true, 0],
  ['the day asked for', { relieved: '2027-02-20', condition: waive }, {}, false, 9],
  ['as many days as are filed', { condition: waive }, { noticeDaysToBeServed: 45 }, false, 15],
  ['no record', { condition: waive }, { id: 0 }, false, 15],
])('conditional approval for %s', (_, change, record, isConditional, recovered) => {
  // The 51 days filed match the day asked for: 31 in January and 20 in February. Being relieved on
  // 14 February gives 45, so it counts as earlier.
  const stored = { id: 7, noticePeriod: 60, noticeDaysToBeServed: 51, ...record }
  const asked = { lastWorkingDay: '2027-03-01', actualLastWorkingDay: '2027-02-20' }
  expect(noticeOf({ ...terms, ...change }, { stored, asked })).toMatchObject({ isConditional, recovered })
})

test('the checklist is grouped by exact category, under the first line’s approver', () => {
  // Each text is a category and an approver. Cy differs from Ann within category A, and the small
  // "a" must stay a group of its own.
  const lines = ['A Ann', 'B Bob', 'A Cy', 'a Di'].map(line => {
    const [category = '', approverName = ''] = line.split(' ')
    return { category, approverName, description: '', isCleared: false, remarks: '' }
  })
  expect(
    checklistGroups(lines).map(({ name, approver, data }) => `${name} ${approver} ${data.length}`),
  ).toEqual(['A Ann 2', 'B Bob 1', 'a Di 1'])
})

test.each([
  ['own', true, true],
  ['own', false, false],
  ['initiate', true, false],
  ['review', true, false],
] as const)('Self revoke in the %s flow, with a separation: %s', (flow, hasSeparation, isOffered) => {
  // No records are passed, so the configuration hides nothing and only the flow and the separation
  // decide.
  const tabs = visibleTabs({ here: 'eResignDashboard', flow, hasSeparation, records: [] })
  expect(tabs.some(({ label }) => label === 'Self revoke')).toBe(isOffered)
})
