/*
 * Checks the rules behind the position screens with literal data: card rows, short costs, doubles,
 * units, modes, roles, file names, remarks, effective dates and the form of a transfer. The
 * readers salaries and attributes are called directly on plain rows, so what they derive is tested
 * without a request. The tables of cases share a base object and override in each row what the
 * case is about.
 */
import { expect, test } from 'vitest'
import { amount } from '#ui/money'
import { remarkFault } from './decision/remark'
import { modesCaption, modesText, rolesText } from './edit/dataset'
import { approvalPath } from './holder/holder.server'
import type { Position, PositionData } from './positions.server'
import { salaries } from './salary/salary.server'
import { effectiveDateBounds } from './transfer/dates'
import { shortName } from './transfer/files'
import { transferRules } from './transfer/rules'
import type { TransferDetails } from './transfer/transfer.server'
import { cardRows, levelsFor, shortCost } from './tree'
import { sentUnits, unitsIn } from './units/chosenUnits'
import { attributes } from './units/units.server'

/**
 * The level lists its attributes as '12,7', the reverse of attributeMaster, so the expected rows
 * prove that the order comes from the level. Level 3 has a configuration too but is absent from
 * lvllist, which is why it must give no rows.
 */
const data: PositionData = {
  positionCodeData: [],
  lvllist: [{ lvl: 2 }],
  lvlWiseConfig: [2, 3].map(level => ({ level, lvlAttributeList: '12,7' })),
  attributeMaster: [
    { attributeTypeId: '7', attributeTypeCode: 'Grade' },
    { attributeTypeId: '12', attributeTypeCode: 'Branch' },
  ],
  positionAttribute: [{ positionId: '1', posCode: 'A', values: { 7: 'G1', 12: 'Fort' } }],
  employeeLevelAttribute: [{ positionId: '1', posCode: '', values: { 7: 'G2', 12: '' } }],
}

// In the first case Grade has two values and the holder's G2 beats the position's G1, while the
// holder's Branch is empty and falls back to Fort. In the last case position id 1 still matches,
// but code B doesn't match A, and the holder's G2 alone must not bring up a row.
test.each([
  ["the holder's own value first", { level: 2, positionCode: 'A' }, ['Branch Fort', 'Grade G2']],
  ['a level that is not listed', { level: 3, positionCode: 'A' }, []],
  ['a position without attributes', { level: 2, positionCode: 'B' }, []],
])('card rows: %s', (_, position, rows) => {
  const shown = cardRows(data, { positionId: '1', ...position } as Position)
  expect(shown.map(({ key, value }) => `${key} ${value}`)).toEqual(rows)
})

test('the cost in short, and the levels that going back asks for', () => {
  // 999,999 becomes 1000.00K and not 1.00M, because the unit is chosen before the rounding. An
  // unknown cost gives an empty text, not 0.
  const costs = [999, 1000, 999_999, 1_000_000, 2_500_000, null].map(cost => shortCost(amount(cost)))
  expect(costs).toEqual(['999', '1.00K', '1000.00K', '1.00M', '2.50M', ''])
  // The depth grows in steps of three: level 1 asks for 3 levels, 2 and 4 for 6, and 5 for 9.
  expect([1, 2, 4, 5].map(levelsFor)).toEqual([3, 6, 6, 9])
})

test('each kind of row drops its doubles in its own way', () => {
  const row = (headCode: string, yearlyValue: number) => ({
    headCode,
    payHeadDescription: headCode,
    yearlyValue,
  })
  // The CTC is taken from the last row but one before doubles are dropped, so it is 3, from the
  // second A. That row is then left out of revised, where the first A with 1 stays. Dropping
  // doubles first would leave A, B, C and give 2.
  const { revised, annualCTCAmount } = salaries({
    lstRevisedSalary: [row('A', 1), row('B', 2), row('A', 3), row('C', 4)],
  })
  expect(revised.map(({ yearlyValue }) => String(yearlyValue))).toEqual(['1', '2', '4'])
  expect(annualCTCAmount).toBe('3')
  // A single row has no last but one, so there is no CTC.
  expect(salaries({ lstRevisedSalary: [row('A', 1)] }).annualCTCAmount).toBe('')

  const paths = [{ approver1: 7 }, { approver1: 7, other: 1 }, { approver1: '7' }]
  expect(approvalPath(paths)).toHaveLength(2)

  // Here the later double wins but keeps the place of the first: Grade ends as G2 and still stands
  // before Branch. This is the opposite of the salary rows, where the first one stays.
  const units = ['Grade G1', 'Branch Fort', 'Grade G2'].map(text => text.split(' '))
  const read = attributes(
    units.map(([name, unit]) => ({ attributeTypeDescription: name, attributeTypeUnitDescription: unit })),
  )
  expect(read.map(({ unit }) => unit?.label)).toEqual(['G2', 'Fort'])
})

test('a unit without a name is kept, and goes back as it came', () => {
  // Unit 7 has an id but no description and must survive the round trip. Both 0 and null mean that
  // no unit is set and are sent as an empty text.
  const rows = [7, 0, null].map((id, index) => ({
    attributeTypeID: index,
    attributeTypeDescription: `Type ${index}`,
    attributeTypeUnitID: id,
  }))
  const read = attributes(rows)
  const sent = sentUnits(unitsIn(read), read)
  // Object.values depends on the order of the keys in what is sent: the type id first, then the
  // unit.
  expect(sent.map(Object.values)).toEqual([
    [0, 7],
    [1, ''],
    [2, ''],
  ])
})

test('modes and roles as they are shown and sent', () => {
  // Doubles go and the modes are sorted as numbers; sorted as text, 10 would come before 2.
  expect([modesText(['10', '2', '2']), modesText([])]).toEqual(['2|10', ''])
  expect([modesCaption(['a,b,c', 'd']), modesCaption([])]).toEqual(['a b,c, d', 'Select Attendance Mode'])
  // The position code is escaped, so a '<' in it can't break the XML, and each role gets a quoted
  // root element of its own.
  expect(rolesText('P<1', ['1', '2'])).toBe(
    '"<root><positioncode>P&lt;1</positioncode><roleid>1</roleid></root>","<root><positioncode>P&lt;1</positioncode><roleid>2</roleid></root>"',
  )
})

// A name of more than 20 characters before its extension keeps the first 20 and the last 3, so the
// 27 of the first case become 'abcdefghijklmnopqrst...yz1'. Exactly 20 stay whole, and a name
// without an extension is cut in the same way.
test.each([
  ['abcdefghijklmnopqrstuvwxyz1.pdf', 'abcdefghijklmnopqrst...yz1.pdf'],
  ['abcdefghijklmnopqrst.pdf', 'abcdefghijklmnopqrst.pdf'],
  ['order.v2.pdf', 'order.v2.pdf'],
  ['abcdefghijklmnopqrstuvwxyz', 'abcdefghijklmnopqrst...xyz'],
])('the file %s shows as %s', (name, shown) => expect(shortName(name)).toBe(shown))

test.each([
  ['Well earned, from 1-2.', undefined],
  ['  ', undefined],
  ['', 'Please enter remarks'],
  ...["it's", 'a\\b', 'é', 'a\nb'].map(remark => [remark, expect.stringContaining('only letters')]),
])('the remark %j', (remark, fault) => expect(remarkFault(remark)).toEqual(fault))

const holder = {
  doj: '2020-01-01',
  promotionLastEffDate: '2023-04-01',
  noOfDaystoPriorEOD: 10,
} as TransferDetails

// With today at 2024-03-15, 30 days back is 02-14 and 10 days ahead is 03-25. Joining on 03-01
// raises the first day only, but joining on 03-20 lies after today and moves the start as well.
// The last case sets both flags to show that a fitment goes before a fixed date.
test.each([
  ['usually', {}, {}, ['2024-02-14', '2024-03-15', '2024-03-25']],
  ['for a newcomer', { doj: '2024-03-01' }, {}, ['2024-03-01', '2024-03-15', '2024-03-25']],
  ['before joining', { doj: '2024-03-20' }, {}, ['2024-03-20', '2024-03-20', '2024-03-25']],
  ['when it is fixed', {}, { hasFixedDate: true }, ['2024-02-14', '2024-02-14', '2024-02-14']],
  ['for a fitment', {}, { isFitment: true, hasFixedDate: true }, ['2023-04-01', '2024-03-15', '2024-03-25']],
])('the first, the starting and the last effective date %s', (_, own, limits, days) => {
  const usual = { today: '2024-03-15', noOfDaysForMinEffDate: 30, isFitment: false, hasFixedDate: false }
  const { min, start, max } = effectiveDateBounds({ ...holder, ...own }, { ...usual, ...limits })
  expect([min, start, max]).toEqual(days)
})

// Only the listed keys are compared. The marker matters as much as the type: type 3 appears with
// 0, 2 and 1, and its reason field is in turn required, optional and absent.
test.each<[string, number, object]>([
  [
    '3',
    0,
    { hasChecklist: true, needsTarget: true, reasonField: { label: 'Reason for Action', isRequired: true } },
  ],
  [
    '1009',
    0,
    { isPromotion: true, hasChecklist: false, attachmentField: { label: 'File', isRequired: false } },
  ],
  ['1011', 0, { reasonField: { label: 'Why', isRequired: false } }],
  ['3', 2, { reasonField: { label: 'Why', isRequired: false } }],
  ['1013', 0, { reasonField: undefined, attachmentField: { isRequired: true }, waitsForTargetDetails: true }],
  ['3', 1, { reasonField: undefined, reason: undefined, waitsForTargetDetails: false }],
  ['1004', 0, { isDeputation: true, depDes: true, payrollOrg: false }],
  ['1016', 0, { hasTarget: true, needsDepartment: false }],
  ['1019', 0, { hasTarget: false }],
  ['1019', 6, { hasTarget: true, needsTarget: false }],
  ['4', 10, { hasTarget: false, hasFixedDate: true }],
])('the form of action type %s with the marker %i', (actionType, isWithAssignPos, expected) => {
  // Labels come from these fields, but the rules may overrule isMandatory: the attachment is
  // mandatory here, yet type 1009 expects it to be optional.
  const fields = [
    { fieldCode: 'ReasonType', fieldDesc: 'Why', isMandatory: false },
    { fieldCode: 'UploadAttachment', fieldDesc: 'File', isMandatory: true },
  ]
  const reasons = ['1', '1024'].map(id => ({ id, name: id, isHighScale: true, isPayrol: false }))
  expect(transferRules({ actionType, isWithAssignPos, fields, reasons, reasonId: '1024' })).toMatchObject(
    expected,
  )
})
