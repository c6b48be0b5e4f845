/*
 * Checks the rules of the profile forms on small forms made up here: what a validation text
 * accepts, which fields are open, which answers are at fault and what is sent. Most form tests go
 * through `answering`, which first takes the fields, rules and stored record, and then what the
 * user typed. The result is read through `open`, `wrong` or the answers' own methods, with the
 * lists coming from the shared `masters`. Approver rows, server replies and document addresses are
 * tested directly, without a form.
 */
import { expect, test } from 'vitest'
import { addDays, today } from '#base/days'
import { updateMaritalStatus, vehicleRule } from '../aboutMe/rules'
import { approvalOf } from '../approval'
import type { ApproverRow } from '../profile.server'
import { ProfileAnswers, type Questions } from './answers'
import { chequeRule, hideShowFieldByBank } from './bankRules'
import { documentAddress } from './documents'
import { answerFaults } from './faults'
import { type FieldConfig, fieldConfig, fixedField, type ProfileValues, profileRecord } from './fields'
import { blanksOf, changedValues, keyValueOf, wholeOf } from './keyValue'
import type { MasterItem } from './masters'
import { missingCopy } from './otherDocument'
import { sectionOutcome } from './section.server'
import { fits, readValidation } from './validation'

// Each row holds the rules, the texts they accept and those they refuse. `length(4)` alone is an
// upper limit, but with `numeric` it is exact, so "123" fails. Without a Max the limit is 50. A
// regex may hold commas itself, so the rules can't simply be split at them; "ABC.12" matches the
// pattern but has six characters, over Max(5). A pattern that can't be compiled refuses nothing.
test.each([
  ['Min(2),Max(10),numeric', ['12', '1234567890'], ['1', '12345678901', '1a']],
  ['numeric,Min(2)', ['12', '1'.repeat(50)], ['1', '1'.repeat(51)]],
  ['length(3|5),Alphanumeric', ['ab1', 'abc12'], ['ab', 'abc123', 'a b']],
  ['length(4)', ['a', 'abcd'], ['abcde']],
  ['length(4),numeric', ['1234'], ['123']],
  ['', ['a-b, c', 'x'.repeat(50)], ['a&b', "d'x", 'a!', 'x'.repeat(51)]],
  ['Min(2),regex[A-Z]{2,3}[,.]\\d{1,2},Max(5)', ['AB,1', 'ABC.1'], ['A,1', 'AB,1x', 'ABC.12']],
  ['regex(', ['anything'], []],
])('the rules "%s"', (rules, good, bad) => {
  // One comparison covers both lists: a good text that is refused goes missing from the result,
  // and a bad one that is accepted turns up in it.
  expect([...good, ...bad].filter(text => fits(text, readValidation(rules)))).toEqual(good)
})

// For a pattern the example counts on through letters and digits: five letters, four digits and a
// letter give ABCDE, 2345, F. An equal Min and Max reads as a fixed length, like `length(10)`.
test.each([
  ['Max(11),regex^[A-Z]{4}0[A-Z0-9]{6}$', 'Such as ABCD0234567'],
  ['Max(10),regex[A-Z]{5}\\d{4}[A-Z]', 'Such as ABCDE2345F'],
  ['length(10),numeric', '10 digits'],
  ['length(3|5),numeric', '3–5 digits'],
  ['Min(8),Max(8),alphanumeric', '8 letters and digits'],
  // What needs no word, or can't be shown by one example.
  ['Max(18),numeric', undefined],
  ['Min(2),Max(30),alpha', undefined],
  ['regex[^\\s@]+@[^\\s@]+\\.[^\\s@]+', undefined],
])('what the rules "%s" take is said before anything is refused', (rules, note) => {
  expect(readValidation(rules).note).toBe(note)
})

/**
 * Ids count from "1" in the order given, so "Married" is "2" and "Widow" is "4". The tests type
 * these ids; an entry put in between would shift them.
 */
const entries = (...texts: string[]) =>
  texts.map((description, index) => ({ id: String(index + 1), description }))

/**
 * The banks 110 and 2090 carry the ids that `hideShowFieldByBank` looks for, under names that it
 * doesn't know, so the id alone has to decide. The two branches named "Camp" differ by their bank,
 * which is a number here while the bank's own id is a text.
 */
const masters: Record<string, MasterItem[]> = {
  MaritalStatusID: entries('Single', 'Married', 'Divorced', 'Widow'),
  VehicletypeId: entries('Car', 'No Vehicle'),
  StateofBirth: entries('Goa'),
  PaymentMode: entries('Transfer', 'Cheque'),
  BankID: [
    { id: '110', description: 'Our bank', minLength: 4, maxLength: 5 },
    { id: '7', description: 'Hill Bank' },
    { id: '2090', description: 'None' },
  ],
  BranchID: [
    { id: '1', description: 'Camp', bankBranchID: 110 },
    { id: '2', description: 'Camp', bankBranchID: 7 },
  ],
}

/**
 * The code serves as the name too, which is why the expected faults quote codes.
 */
const list = (code: string) => fixedField(code, code, { control: 'ddl' })
const text = (code: string, mandatoryFlag = false) => fixedField(code, code, { mandatoryFlag })

/**
 * Given in two steps, so that one form can be tried with several sets of typed values.
 * `profileRecord` puts the stored names in lower case, so a record's `maritalStatusID` answers for
 * the field `MaritalStatusID`.
 */
const answering = (questions: Questions, stored: object) => (typed: ProfileValues) =>
  new ProfileAnswers({ ...questions, record: profileRecord(stored) }, typed, ({ name }) => masters[name])

const open = (answers: ProfileAnswers) => answers.openFields.map(({ fieldCode }) => fieldCode)

/**
 * The faults come in the form's order; fields without one give a falsy value and are dropped.
 */
const wrong = (answers: ProfileAnswers) => Object.values(answerFaults(answers)).filter(Boolean)

// The typed "3" is Divorced and "4" is Widow. Widow chosen over a stored Married opens the
// marriage date alone, while a stored Widow opens both dates.
test.each([
  ['Single', {}, []],
  ['married', {}, ['DateofMarriage']],
  ['Single', { MaritalStatusID: '3' }, ['DivorceDate']],
  ['Married', { MaritalStatusID: '4' }, ['DateofMarriage']],
  ['Widow', {}, ['DateofMarriage', 'DivorceDate']],
])('stored as %s, with %j, the dates are %j', (maritalStatusID, typed, dates) => {
  const fields = [list('MaritalStatusID'), text('DateofMarriage'), text('DivorceDate')]
  const answers = answering({ fields, rules: [updateMaritalStatus] }, { maritalStatusID })
  // The first open field is the marital status itself, which is left out of the comparison.
  expect(open(answers(typed)).slice(1)).toEqual(dates)
})

// Both dates are open for a stored Widow, as the test above shows, yet neither is demanded even
// though both are marked mandatory.
test.each([
  ['Widow', []],
  ['Divorced', ['Enter a Valid DivorceDate']],
])('of who is stored as %s, the mandatory dates that are missed are %j', (maritalStatusID, faults) => {
  const fields = [list('MaritalStatusID'), text('DateofMarriage', true), text('DivorceDate', true)]
  expect(wrong(answering({ fields, rules: [updateMaritalStatus] }, { maritalStatusID })({}))).toEqual(faults)
})

// Vehicle "1" is a car, whose registration needs 7 to 12 characters: "AB12" has 4 and
// "AB12345678901" has 13. An empty one is refused although the field isn't mandatory, because
// `faultOf` asks the rule before it looks at blanks. Vehicle "2" is "No Vehicle" and needs none.
test.each([
  ['1', 'AB12', ['Minimum length:07']],
  ['1', 'AB12345678901', ['Maximum length:12']],
  ['1', 'AB12345', []],
  ['1', '', ['Minimum length:07']],
  ['2', '', []],
])('vehicle %s with the registration "%s"', (VehicletypeId, RegistrationNumber, faults) => {
  const answers = answering(
    { fields: [list('VehicletypeId'), text('RegistrationNumber')], rules: [vehicleRule] },
    {},
  )
  expect(wrong(answers({ VehicletypeId, RegistrationNumber }))).toEqual(faults)
})

// Another case, a blank, two swapped digits, or one digit too few or too many still count as the
// same document. A quite different number makes it a new one; an empty number doesn't.
test.each([
  ['M4810017', false],
  ['m481 0017', false],
  ['M4810071', false],
  ['M481017', false],
  ['M48100178', false],
  ['K7345121', true],
  ['DE100', true],
  ['', false],
])('with the number %s, the last day and the copy of M4810017 are asked for anew: %s', (Number, isAnew) => {
  const date = fixedField('DateOfExpiry', 'Valid until', { isDateControl: true })
  const copy = fixedField('UploadedDocument', 'Copy', { control: 'btn', mandatoryFlag: true })
  const stored = { number: 'M4810017', dateOfExpiry: '14/08/2031', uploadedDocument: 'old.pdf' }
  const faults = (fields: FieldConfig[], typed: ProfileValues) =>
    wrong(answering({ fields: [text('Number'), ...fields] }, stored)({ Number, ...typed })).length
  // With a new number the stored date and copy no longer answer for it, hence two faults although
  // both stand on record.
  expect(faults([date, copy], {})).toBe(isAnew ? 2 : 0)
  // The day typed here equals the stored 14/08/2031; given again for the new number, it counts.
  expect(faults([date, copy], { DateOfExpiry: '2031-08-14', UploadedDocument: 'new.pdf' })).toBe(0)
  // A copy that isn't mandatory is not demanded for a new number either.
  expect(faults([date, { ...copy, mandatoryFlag: false }], { DateOfExpiry: '2031-08-14' })).toBe(0)
  // On a form that also has a `ContactNumber`, the same change of number asks for nothing.
  expect(faults([date, copy, text('ContactNumber')], {})).toBe(0)
  // An Aadhaar number is for life: another one puts a mistake right.
  expect(faults([copy], {})).toBe(0)
})

// Each row holds the record, what is typed and the question to ask. Removing the stored copy asks
// as if there had been none. Two swapped digits keep the old copy valid without a question, while
// a new number asks about it unless a new copy comes along.
test.each([
  [{}, {}, 'Send it without a copy?'],
  [{}, { UploadedDocument: 'new.pdf' }, undefined],
  [{ uploadedDocument: 'old.pdf' }, { Place: 'Pune' }, undefined],
  [{ uploadedDocument: 'old.pdf' }, { UploadedDocument: '' }, 'Send it without a copy?'],
  [{ uploadedDocument: 'old.pdf' }, { Number: 'M4810071' }, undefined],
  [{ uploadedDocument: 'old.pdf' }, { Number: 'K7345121' }, 'Send it with the old copy?'],
  [{ uploadedDocument: 'old.pdf' }, { Number: 'K7345121', UploadedDocument: 'new.pdf' }, undefined],
])('a passport that holds %j, with %j, is asked about: %s', (stored, typed, question) => {
  const date = fixedField('DateOfExpiry', 'Valid until', { isDateControl: true })
  const copy = fixedField('UploadedDocument', 'Copy', { control: 'btn' })
  const fields = [text('Number'), text('Place'), date]
  const asked = (fields: FieldConfig[]) =>
    missingCopy(answering({ fields }, { number: 'M4810017', ...stored })(typed))
  expect(asked([...fields, copy])).toBe(question)
  // Without a field for the copy there is nothing to ask, whatever the number.
  expect(asked(fields)).toBeUndefined()
})

test('what stands on record does not hold up a change beside it', () => {
  const named = { fieldValidation: 'alpha' }
  const fields = [
    fixedField('LastName', 'Last name', named),
    fixedField('Place', 'Place', named),
    text('Address'),
  ]
  // The apostrophe in the stored last name breaks the rule `alpha`, so this record is at fault
  // before anything is typed.
  const answers = answering({ fields }, { lastName: "D'Souza", address: 'A-12, Green & Co' })
  expect(wrong(answers({ Place: 'Pune' }))).toEqual([])
  // Typing the stored name again counts as unchanged, so the fault is that of the new place, "x1",
  // and names the digit alone.
  expect(wrong(answers({ LastName: "D'Souza", Place: 'x1' }))).toEqual([
    'These characters cannot be used here: 1',
  ])
  // Once the name differs from the record, the same apostrophe is refused.
  expect(wrong(answers({ LastName: "D'Silva" }))).toEqual(["These characters cannot be used here: '"])
})

// The stored divorce date lies far ahead, to show that a wrong date on record doesn't block a
// change of the place.
test('what has happened has a day up to today; one on record that is later holds up nothing', () => {
  const date = (code: string) => fixedField(code, code, { isDateControl: true })
  const codes = ['DateofMarriage', 'DivorceDate', 'RecordDateofBirth', 'ValidUntil']
  const answers = answering({ fields: [...codes.map(date), text('Place')] }, { divorceDate: '05/03/2099' })
  const all = (day: string) => Object.fromEntries(codes.map(code => [code, day]))
  expect(wrong(answers({ Place: 'Pune' }))).toEqual([])
  expect(wrong(answers(all(today())))).toEqual([])
  // Three of the four dates are refused; `ValidUntil` may lie ahead. The divorce date is among the
  // three, since the typed day is not the one on record.
  expect(wrong(answers(all(addDays(today(), 1))))).toEqual(Array(3).fill('The date cannot be after today.'))
})

test('a stored text reads as the list writes it, and a field without a name has its code', () => {
  const answers = answering({ fields: [list('BankID')] }, { bankId: 'hill bank' })({})
  expect(answers.text('BankID')).toBe('Hill Bank')
  expect(fieldConfig({ fieldCode: 'Place', fieldName: null }).fieldName).toBe('Place')
})

// No bank has the id 909. The number stays a number and the text stays a text, so an untouched
// value is sent in the type it came in.
test('an id on record goes back as it came, also where its list lacks it', () => {
  const sent = (bankId: unknown) => answering({ fields: [list('BankID')] }, { bankId })({}).sent('BankID')
  expect([909, '909'].map(sent)).toEqual([909, '909'])
})

// Bank "7" has one branch, so leaving the branch empty is a fault; bank "2090" has none to choose,
// so the mandatory flag doesn't count.
test('a list that holds nothing for the choice above it is demanded of nobody', () => {
  const branch = fixedField('BranchID', 'Branch', { control: 'ddl', mandatoryFlag: true })
  const answers = answering({ fields: [list('BankID'), branch] }, {})
  expect(['7', '2090'].map(BankID => wrong(answers({ BankID })).length)).toEqual([1, 0])
})

test('a number field takes figures without a rule too', () => {
  const field = fixedField('Height', 'Height', { control: 'number', fieldValidation: '' })
  const answers = answering({ fields: [field] }, {})
  const { typing } = answers({}).validation(field)
  // Typing drops the letter and the hyphen but leaves the point. Without it "5.5" would silently
  // become 55; as it is, the check below refuses the value.
  expect(['12a-3', '5.5'].map(typed => typing!(typed, ''))).toEqual(['123', '5.5'])
  expect(['123', '5.5'].map(Height => wrong(answers({ Height })).length)).toEqual([0, 1])
})

/**
 * The stored bank is "Our bank", id 110, whose account numbers have 4 to 5 characters. Its IFSC is
 * hidden, so the mandatory `IFSCCode` that the record lacks is no fault until another bank is
 * chosen.
 */
const account = answering(
  {
    fields: [
      list('PaymentMode'),
      list('BankID'),
      list('BranchID'),
      text('AccountNo', true),
      text('IFSCCode', true),
    ],
    rules: [hideShowFieldByBank, chequeRule],
  },
  { paymentMode: 'TRANSFER', bankID: 'Our bank', branchID: 'Camp', accountNo: '1234' },
)

// Each row holds what is typed, the changes as key-value text and the faults. Ids that match the
// stored texts are no change, hence null. "123456" is one character over the bank's limit. With
// bank 2090 the account is hidden, so its "x" is neither checked nor sent. With a cheque the
// emptied account number is neither sent nor missed.
test.each<[ProfileValues, string | null, string[]]>([
  [{ PaymentMode: '1', BankID: '110', AccountNo: '1234' }, null, []],
  [{ AccountNo: '123456' }, 'AccountNo=123456', ['Enter a Valid AccountNo']],
  [{ AccountNo: '1|a=1' }, 'AccountNo=1|a=1', ['These characters cannot be used here: |']],
  // The other bank has a branch of the same name.
  [{ BankID: '7', BranchID: '2' }, 'BankID=7|BranchID=2', ['Enter a Valid IFSCCode']],
  [{ BankID: '2090', BranchID: '', AccountNo: 'x' }, 'BankID=2090|BranchID=', []],
  [{ PaymentMode: '2', AccountNo: '' }, 'PaymentMode=2', []],
])('a bank row with %j', (typed, keyValue, faults) => {
  expect(keyValueOf(changedValues(account(typed), account({})))).toBe(keyValue)
  expect(wrong(account(typed))).toEqual(faults)
})

// The unknown text is offered first, with itself as its value, so the form can show what is
// stored.
test('a stored text that the master lacks stays a choice', () => {
  const field = list('PaymentMode')
  const answers = answering({ fields: [field] }, { paymentMode: 'Cash' })({})
  expect(answers.choices(field).map(({ value }) => value)).toEqual(['Cash', '1', '2'])
})

// "2" is found in the list and "Cash" can't be an id, so it reads as itself. "9" looks like an id
// without an entry, and gives an empty text rather than a bare number.
test('among stored ids, a text that the master lacks is read as it is, and a lost id is not', () => {
  const answers = (paymentMode: string) =>
    answering({ fields: [list('PaymentMode')], storesIds: true }, { paymentMode })({})
  expect(['2', 'Cash', '9'].map(stored => answers(stored).text('PaymentMode'))).toEqual([
    'Cheque',
    'Cash',
    '',
  ])
})

test('a stored id that the master lacks is kept by a save of the whole record', () => {
  const field = list('PaymentMode')
  const answers = (paymentMode: string) =>
    answering({ fields: [field], storesIds: true }, { paymentMode })({})
  // "9" is kept although no entry explains it, whereas "0" counts as no choice and is sent empty.
  expect(['9', '0'].map(stored => wholeOf(answers(stored)))).toEqual([
    { PaymentMode: '9' },
    { PaymentMode: '' },
  ])
  expect(answers('9').choices(field)[0]).toEqual({ value: '9', label: '--' })
})

test('a list has entries also where the company hides the list above it', () => {
  const [state, branch] = [list('StateofBirth'), list('BranchID')]
  // The form has no bank field, but the stored bank 7 still narrows the branches to the one with
  // id "2".
  const answers = answering({ fields: [state, branch], storesIds: true }, { bankID: 7 })({})
  expect([state, branch].map(field => answers.choices(field))).toEqual([
    [{ value: '1', label: 'Goa' }],
    [{ value: '2', label: 'Camp' }],
  ])
})

test('a deletion without editable fields has no key-value text', () => {
  expect(keyValueOf(blanksOf([fixedField('A', 'A', { editFlag: false })]))).toBeNull()
})

// The answer about approval counts in any case, and a reply may come as a list. A missing
// `sendForApproval` has a wording of its own, apart from "no". Without a message, code 0 and an
// empty reply both give the general failure text.
test.each([
  [{ code: 1, sendForApproval: 'YES' }, true, 'Details sent for approval'],
  [{ code: 1, sendForApproval: 'no' }, true, 'Details successfully updated'],
  [{ code: 1 }, true, 'Details updated successfully'],
  [[{ message: 'Twice the same' }], false, 'Twice the same'],
  [{ code: 0 }, false, expect.stringMatching(/^Something went wrong/)],
  [null, false, expect.stringMatching(/^Something went wrong/)],
])('the reply %j', (data, isSaved, message) => {
  expect(sectionOutcome(data)).toMatchObject({ isSaved, message })
})

test("a section's approver type is that of its own last first level", () => {
  // `type` fills both the approver type and the combination, so the result tells which row each
  // was taken from.
  const row = (sectionid: string, approverlevel: string, type: number, more = {}) =>
    ({
      sectionid,
      approverlevel,
      sectionApproverTypeID: type,
      approvalTypeid: 1,
      combinationID: type,
      ...more,
    }) as ApproverRow
  const rows = [
    row('2', '1', 20),
    row('1', '1', 10),
    row('1', '1', 11),
    row('1', '2', 12),
    row('3', '1', 30, { approvalTypeid: 0 }),
  ]
  // The approver type 11 comes from the section's last row of level 1, and the combination 10 from
  // its first. The level 2 row and section 2's row, though it stands first, are passed over.
  expect(approvalOf(rows, 1)).toEqual({ approverTypeID: 11, combinationID: 10, approvers: [] })
  // Section 3 has a row, but its `approvalTypeid` is 0; section 4 has no row. Both give null.
  expect([3, 4].map(id => approvalOf(rows, id).approverTypeID)).toEqual([null, null])
})

// The company's name is looked for in lower case and its first occurrence alone gets the folder,
// so the file name and the query stay as they are. A link without the name comes back unchanged.
test.each([
  ['https://files/acme/acme.pdf?s=acme', 'https://files/acme/Documents/ED/acme.pdf?s=acme'],
  ['https://files/other/a.pdf', 'https://files/other/a.pdf'],
])('the address of %s', (link, address) => {
  expect(documentAddress(link, 'ACME')).toBe(address)
})
