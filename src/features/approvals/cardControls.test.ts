/*
 * Checks which controls a request's card offers, for both generations of server rules, and how a
 * request's text tells its years. Each row passes through `readRecord` and `controlsOf`, and is
 * compared with `none` plus what the row expects.
 */
import { afterEach, expect, test } from 'vitest'
import { settings } from '#base/settings'
import { type CardControls, controlsOf } from './cardControls'
import { readRecord, requestText } from './record'

// The settings are shared by the tests, so a row of the second edition would otherwise change the
// rules for those after it.
afterEach(() => {
  settings.isSelvaneCustomer = false
})

const none: CardControls = { box: false, details: undefined, reject: false, approve: false }

// A row names only what differs from `none`. "LMS" gets "Details", which leaves rejecting to the
// dialog, so `reject` stays false; "lms" misses the exact match in `detailsName`, has no details
// and can be rejected on the card.
test.each<[string, object, Partial<CardControls>, edition?: 'second']>([
  ['a leave', { moduleCode: 'LMS' }, { box: true, details: 'Details', approve: true }],
  ['a module in small letters', { moduleCode: 'lms' }, { box: true, reject: true, approve: true }],
  ['a decided leave', { moduleCode: 'LMS', approvalStatusString: 'Approved' }, {}],
  ['a rejected leave', { moduleCode: 'LMS', approvalStatusString: 'Rejected' }, { details: 'Details' }],
  ['a cancelled leave', { moduleCode: 'LMS', approvalStatusString: 'Canceled' }, {}],
  ['a roster', { moduleCode: 'shift roster' }, { details: 'Details' }],
  ['a trip', { moduleCode: 'timesheet', subModuleCode: 'TRF' }, { approve: true }],
  ['a short list', { moduleCode: 'timesheet', subModuleCode: 'shortlisting' }, {}],
  ['a claim that is decided elsewhere', { moduleCode: 'CLAIM', claimCode: 'HRLPV' }, { details: 'Details' }],
  ['a claim', { moduleCode: 'CLAIM' }, { details: 'Details' }],
  ['a claim without details', { moduleCode: 'CLAIM', claimCode: 'LFC' }, { reject: true }],
  [
    'a revoked resignation',
    { moduleCode: 'ER', subModuleCode: 'ERevoke' },
    { details: 'View', reject: true, approve: true },
  ],
  ['an unknown module', { moduleCode: 'canteen' }, {}],
  [
    'extra time',
    { ModuleCode: 'TNA', SubModuleCode: 'ExtraTime' },
    { box: true, details: 'Details', approve: true },
    'second',
  ],
  ['a roster', { ModuleCode: 'shift roster' }, { details: 'Details', approve: true }, 'second'],
])('%s', (_, record, expected, edition) => {
  settings.isSelvaneCustomer = !!edition
  // The status comes before the spread, so a row is pending unless it brings its own.
  expect(controlsOf(readRecord({ approvalStatusString: 'Pending', ...record }))).toEqual({
    ...none,
    ...expected,
  })
})

test('a far leave over the New Year tells both years', () => {
  const requestDescription = 'Earned Leave, 28 December to 6 January'
  const textOf = (toDate: string) =>
    requestText(readRecord({ requestDescription, fromDate: '28/12/2037', toDate }))
  // Two different years are both told; an empty end date leaves the first alone.
  expect(textOf('06/01/2038')).toContain('(2037-2038)')
  expect(textOf('')).toContain('(2037)')
})
