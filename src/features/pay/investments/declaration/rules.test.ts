/*
 * Checks the declaration's arithmetic and what is made of it: expressions, formula fields, amounts
 * that follow the lenders, the form that is sent and the choice of payee. The functions are called
 * directly, on records that `declaration` and `lender` build from partial objects. Those objects
 * hold numbers, null and flags as 1 or '1', so the expected texts also depend on how the builders
 * read them.
 */
import { expect, test } from 'vitest'
import { declaration, lender } from '../records'
import { applied, type DeclarationDraft, payeeOf } from './draft'
import { evaluate, withFormulas } from './formula'
import { gathered, lenderLists } from './gather'

// A division by zero makes the whole expression 0, so '5+1/0' is not 5. Text with a token left
// over, such as the 2 in '1 2', has no value at all.
test.each([
  ['2 + 3 * 4', '14'],
  ['(2+3)*4', '20'],
  ['10-4-3', '3'],
  ['24/4/2', '3'],
  ['007 - -(1.5)', '8.5'],
  ['5+1/0', '0'],
  ['1 2', undefined],
  ['(1+2', undefined],
  ['1+2)', undefined],
  ['1+', undefined],
  ['alert(1)', undefined],
  ['', undefined],
])('%j comes to %s', (expression, value) => {
  expect(evaluate(expression)?.toFixed()).toBe(value)
})

// Formulas, given values and results match by position, and the position is also the id in braces.
// 10/3*3 is 9.99… until the rounding to 12 places makes it 10; 12349/10 is cut from 1234.9 to
// 1234. In the case of the former value, field 0 reads the 3 given for field 1, which becomes 7
// only afterwards.
test.each<[string, string[], string[], string[]]>([
  ['an empty or unknown field is 0', ['', '{0}|+|{9}|+|1'], ['', ''], ['', '1']],
  [
    'toward zero',
    ['', '{0}|/|10', '0|-|12.5', '10/3*3', '-1/2'],
    ['12349'],
    ['12349', '1234', '-12', '10', '0'],
  ],
  ['a negative result enters whole', ['0-5', '1|-|{0}'], [], ['-5', '6']],
  ['a later formula by its former value', ['{1}', '7'], ['', '3'], ['3', '7']],
  ['no arithmetic ends the pass', ['1', 'x', '3'], ['', '8', '9'], ['1', '8', '9']],
])('formula fields: %s', (_, formulas, given, computed) => {
  // An empty formula leaves `FieldType` empty too, which makes the field a typed one.
  const types = formulas.map((Formula, id) => ({
    InvestmentTypeId: String(id),
    FieldType: Formula && 'F',
    Formula,
  }))
  expect(withFormulas(types, given)).toEqual(computed)
})

// In order: the amount on record, the interest of the lenders on record, the typed amounts, the
// draft's lenders and the result. A recorded 180 equals the former lenders' sum and so follows to
// 190; 50 matches neither 0 nor that sum and stays.
test.each<[string, number, string[], DeclarationDraft['amounts'], string[] | undefined, string]>([
  ['one that nobody declared', 0, [], {}, ['180', '20'], '200'],
  ['one that was declared', 50, [], {}, ['180'], '50'],
  ['one that came from the lenders', 180, ['180'], {}, ['190'], '190'],
  ['one whose lender is gone', 180, ['180'], {}, [], ''],
  ['one that was typed', 180, ['180'], { 72: '7' }, ['190'], '7'],
  ['one that was typed as 0', 0, [], { 72: '0' }, ['180'], '0'],
  ['one that was emptied', 50, [], { 72: '' }, ['180'], '180'],
  ['one that was emptied, with lenders on record', 180, ['180'], { 72: '' }, undefined, '180'],
  ['one on record that differs', 0, ['180'], {}, undefined, '0'],
])('lenders change the amount of their section: %s', (_, DeclaredAmount, before, amounts, now, expected) => {
  const loans = (interest: string[]) => interest.map(A => lender({ InvestmentTypeId: 72, A }))
  const stored = declaration({
    collectionData: [{ SectionId: 7, investmentTypes: [{ InvestmentTypeId: 72, DeclaredAmount }] }],
    Lenders: loans(before),
  })
  // An empty list still goes into the draft and means that no lender is left; undefined leaves the
  // recorded ones in place.
  const { collectionData } = applied(stored, { amounts, ...(now && { lenders: { 72: loans(now) } }) })
  expect(collectionData[0]!.investmentTypes[0]!.DeclaredAmount).toBe(expected)
})

// Type 2 computes to '0' from an empty field, which doesn't count as entered, so it isn't sent.
// Type 4 was told and then emptied, so it goes as ''. For type 5 a null counts as told, unlike a
// missing key.
test('amounts that the service has not told do not go as empty ones', () => {
  const investmentTypes = [
    { InvestmentTypeId: 1 },
    { InvestmentTypeId: 2, FieldType: 'F', Formula: '{1}|*|2' },
    { InvestmentTypeId: 3 },
    { InvestmentTypeId: 4, DeclaredAmount: 500 },
    { InvestmentTypeId: 5, DeclaredAmount: null, OptionNo: 2 },
  ]
  const stored = declaration({ collectionData: [{ investmentTypes }] })
  const { Declarations } = gathered(applied(stored, { amounts: { 3: '700', 4: '' } }))
  expect(Declarations.map(({ DeclaredAmount }) => DeclaredAmount)).toEqual([
    undefined,
    undefined,
    '700',
    '',
    '',
  ])
  expect(Declarations.map(({ OptionNo }) => OptionNo)).toEqual([
    undefined,
    undefined,
    undefined,
    undefined,
    '2',
  ])
})

// Each list needs as many places as there are lenders, or values would move to the wrong one:
// three lenders without a G give '^^'.
test('lists keep the place of an empty value, and only a housing loan has figures', () => {
  const lenders = [100, null, 200].map((LAmount, A) => lender({ LenderName: `Bank ${A}`, LAmount, A }))
  expect(lenderLists('72', lenders)).toMatchObject({ A: '0^1^2', G: '^^', LAmount: '100^^200' })
  expect(lenderLists('51', lenders.slice(0, 1))).toEqual({
    LenderName: 'Bank 0',
    LAmount: '100',
    LenderPan: '',
    LenderType: '',
    LenderAddress: '',
  })
})

// The first row would ask for the landlord, so the other results show that it has no say. In the
// third case form '0' doesn't count without the flag, and section 7 decides.
test.each([
  [{ LimitPanCompulsory: 1, LenderForm: 0, SectionId: 7 }, 'landlord'],
  [{ LimitPanCompulsory: '1', LenderForm: '1' }, 'housingLenders'],
  [{ LimitPanCompulsory: false, LenderForm: '0', SectionId: '7' }, 'housingLenders'],
  [{ LimitPanCompulsory: false, LenderForm: '1' }, undefined],
])('the last row %j asks for %s', (last, payee) => {
  const investmentTypes = [{ LimitPanCompulsory: true, LenderForm: '0' }, last]
  expect(payeeOf(declaration({ collectionData: [{ investmentTypes }] }).collectionData[0]!)).toBe(payee)
})
