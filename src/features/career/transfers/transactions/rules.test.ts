/*
 * Checks the date limits, date faults, order of approvers and list queries on which the transfer
 * popups and lists rely. One stored order serves the date tests, and today is handed in as
 * 2024-08-20, so the results do not depend on the clock.
 */
import { expect, test } from 'vitest'
import { queryOf } from '../lists/lists.server'
import { followingDate, intraOrgBounds, letterBounds, ownOrderBounds, relievingBounds } from './dates'
import { actedOn, boundsFaults, byLevel, orderFault } from './rules'

/**
 * The effective date is the last of a long month, so six months later has to be cut to 28
 * February. With no relieving date stored, the effective date stands in for it.
 */
const stored = {
  effectiveDate: '2024-08-31',
  relievingDate: undefined,
  directedReportingDate: undefined,
  officeOrderDate: '2024-08-01',
  noOfDaysForMaxDirReportingDate: 30,
  minEffectiveDate: 0,
}

// The last two columns are the ranges for relieving and for reporting, with a blank side where
// there is no limit. The letter's range ends today because `minEffectiveDate` is 0.
test.each([
  ['relieving, as it opens', relievingBounds, '2024-08-31', '..', '2024-09-01..2024-09-19'],
  ['relieving on another day', relievingBounds, '2024-09-30', '..', '2024-10-01..2025-02-28'],
  ['a letter', letterBounds, '2024-08-10', '2024-08-01..2024-08-20', '2024-08-10..'],
  ['an own order', ownOrderBounds, '2024-10-02', '2024-08-31..2025-02-28', '2024-10-02..2025-02-28'],
  ['intra-organisation', intraOrgBounds, '2024-10-02', '2024-08-31..2025-02-28', '2024-10-02..2025-03-02'],
  ['no relieving date', intraOrgBounds, '', '2024-08-31..2025-02-28', '..'],
])('the bounds of %s', (_, boundsOf, relievingDate, ...wanted) => {
  // Reading the values in order relies on `relievingDate` being written before
  // `directedReportingDate` in the bounds.
  const bounds = boundsOf(stored, relievingDate, '2024-08-20')
  expect(Object.values(bounds).map(({ min = '', max = '' }) => `${min}..${max}`)).toEqual(wanted)
})

// A directed date equal to the old relieving date moves along even to an earlier day. The last row
// holds, although it lies before the relieving, because the relieving date is unchanged.
test.each([
  [undefined, '2024-09-05', '2024-09-05'],
  ['2024-08-31', '2024-08-20', '2024-08-20'],
  ['2024-09-10', '2024-09-05', '2024-09-10'],
  ['2024-09-10', '2024-09-15', '2024-09-15'],
  ['2024-08-01', '2024-08-31', '2024-08-01'],
])('the stored directed date %s, with the relieving on %s, shows as %s', (own, relievingDate, shown) => {
  expect(followingDate({ ...stored, directedReportingDate: own }, relievingDate)).toBe(shown)
})

// The same day passes, and a missing date is not judged.
test.each([
  ['2024-05-02', '2024-05-01', true],
  ['2024-05-01', '2024-05-01', false],
  ['2024-05-02', '', false],
  ['', '2024-05-01', false],
])(
  'relieving on "%s" and reporting on "%s" is refused: %s',
  (relievingDate, directedReportingDate, isRefused) => {
    expect(!!orderFault({ relievingDate, directedReportingDate })).toBe(isRefused)
  },
)

// The limits are worked out for relieving on 31 August, whatever is entered, and both ends are
// allowed: 31 August and 31 January pass.
test.each([
  [{}, false],
  [{ relievingDate: '2024-08-31', directedReportingDate: '2025-01-31' }, false],
  [{ relievingDate: '2024-08-30' }, 'Please select a date from 31 Aug 2024 to 28 Feb 2025'],
  [{ directedReportingDate: '2025-02-01' }, 'Please select a date from 31 Aug 2024 to 31 Jan 2025'],
])('entered dates %j give %s', (entered, fault) => {
  const faults = boundsFaults(entered, intraOrgBounds(stored, '2024-08-31', '2024-08-20'))
  // Day texts contain non-breaking spaces, which are made plain for the comparison.
  expect(String(Object.values(faults).find(Boolean) ?? false).replaceAll('\u00a0', ' ')).toBe(String(fault))
})

// Only action 1 at status 0 leaves out the employee whose `isEmpRelieve` is false.
test.each([
  [0, 1, [true]],
  [1, 1, [true, false]],
  [0, 2, [true, false]],
] as const)('at status %i the action %i is sent for %j', (statusID, action, named) => {
  const employees = [{ isEmpRelieve: true }, { isEmpRelieve: false }]
  expect(actedOn(employees, statusID, action).map(one => one.isEmpRelieve)).toEqual(named)
})

test('approvers stand by level, whole levels first', () => {
  // The index shows where each approver stood: 10 comes after 2 by number, and the two of level 2
  // keep their order.
  const approvers = ['HR', '10', '2', '1.5', '2'].map((approverLevel, index) => ({ approverLevel, index }))
  const groups = byLevel(approvers).map(
    group => `${group.level}: ${group.approvers.map(({ index }) => index)}`,
  )
  expect(groups).toEqual(['2: 2,4', '10: 1', 'HR: 0', '1.5: 3'])
})

test.each([
  ['', 'SearchText=&PageIndex=2&PageSize=5&TransType=LM&'],
  [
    'Anita',
    'SearchText=Anita&PageIndex=2&PageSize=5&TransType=LM&StartDate=&EndDate=&TransferType=&Status=&',
  ],
])("a list's query for the text '%s'", (text, start) => {
  // The undefined entry is left out of both lists, so types and units still pair up by place: 1
  // with 101, 8 with 803.
  const filter = { 1: { value: '101', label: 'Quality' }, 2: undefined, 8: { value: '803', label: 'W2' } }
  const query = Object.entries(queryOf({ TransType: 'LM', text, page: 2, filter }))
  expect(query.map(pair => pair.join('=')).join('&')).toBe(
    `${start}AttributeFilter=1,8&AttributeUnitFilter=101,803`,
  )
})
