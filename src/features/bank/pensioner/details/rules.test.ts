/*
 * Pins down the checks on dependants, contacts, identities and addresses, and the order of a
 * record's fields. The checks are compared by their messages, so a change of wording or order
 * shows up here. Stored values are passed along where unchanged ones are to be spared the format
 * check.
 */
import { expect, test } from 'vitest'
import { flattened, storedAddress, validateAddress } from './address'
import { bySequence, pensionerRecord } from './fields'
import { validateContactDetails, validateDependent, validateIdentityDetails } from './rules'

/**
 * Checks that pass leave false, '' or undefined, which are dropped. The messages keep the order of
 * the object's keys.
 */
const messages = (faults: object) => Object.values(faults).filter(Boolean)

const file = new File([''], 'a.png')

test("a dependant's messages come in the form's order, under the record's names", () => {
  const good = {
    BloodGroupID: '3',
    ContactNo: '9822011002',
    Email: 'a@b.co.in',
    Aadhaar: '512345670081',
    PanCard: 'bqrpb4410m',
  }
  // The same values stand in as the stored ones, so only a blank, a '0' or a lacking picture could
  // give a message.
  expect(messages(validateDependent(good, good, file))).toEqual([])
  // '0' and '' count as missing. The phone number has a space in it, the e-mail no dot after the
  // @, and the PAN a digit where its last letter belongs.
  const bad = { BloodGroupID: '0', ContactNo: '98220 1100', Email: 'a@b', Aadhaar: '', PanCard: 'BQRPB44100' }
  expect(messages(validateDependent(bad, good, undefined))).toEqual([
    'Please enter a value for BloodGroupID.',
    'Please enter a valid ContactNo.',
    'Please enter a valid Email.',
    'Please enter a value for Aadhaar.',
    'Please enter a valid PanCard.',
    'Please upload a picture to proceed.',
  ])
})

test('numbers on record do not hold up a new e-mail', () => {
  const stored = {
    MobileNumber: '+91 98000 01001',
    AlternateMobileNumber: '020-25651100',
    PersonalEmailId: '',
  }
  // Both stored phone numbers would fail as new input and pass only because they are unchanged.
  const check = (changes: object) => messages(validateContactDetails({ ...stored, ...changes }, stored))
  expect(check({ PersonalEmailId: 'a@b.in' })).toEqual([])
  expect(check({ PersonalEmailId: 'a@b', MobileNumber: '98' })).toEqual([
    'Please enter a valid 10-digit mobile number.',
    'Please enter a valid e-mail address.',
  ])
})

// No row has a file, so each also gets the message about the proof. Only the first message is
// compared; in the last row that is the proof's.
test.for([
  ['', '', 'Please select a Document Type.'],
  ['2', '', 'Please enter a document number.'],
  ['2', '412345678901', 'Please enter a valid 10-digit pan number.'],
  ['3', '41234567890', 'Please enter a valid 12-digit aadhaar number.'],
  ['3', '412345678901', 'Please upload your document proof.'],
] as const)('identity of type "%s" with the number "%s": %s', ([docType, docNumber, first]) => {
  expect(messages(validateIdentityDetails({ docType, docNumber, doc: undefined }))[0]).toBe(first)
})

test('the landline takes the number of the last field, behind one that has it already', () => {
  // Four fields put the landline at 4, whatever its own 1 says. City is at 4 too and stays ahead,
  // since it comes first here and the sort is stable.
  const numbers = { City: 4, LandlineNo: 1, PinCode: '2', AddressLine: 1 }
  const fields = pensionerRecord(Object.entries(numbers).map(([fieldCode, seqNo]) => ({ fieldCode, seqNo })))
  expect(bySequence(fields).map(({ fieldCode }) => fieldCode)).toEqual([
    'AddressLine',
    'PinCode',
    'City',
    'LandlineNo',
  ])
})

test('an address that is sent unchanged goes back as it came', () => {
  // The spaces in the phone number and after the address line, the id '0' and the country without
  // a name must all survive the way there and back.
  const record: Record<string, string> = {
    CountryId: '47',
    Country: '',
    City: 'Pune',
    ContactNo: '020 2565 1100',
    FamilyRelationId: '0',
    AddressLine: '12 Gulmohar Society ',
  }
  const stored = (code: string) => record[code] ?? ''
  const address = storedAddress(stored)
  expect(flattened(address, stored)).toMatchObject(record)
  const fields = [{ fieldCode: 'ContactNo', fieldDescription: 'Contact' }]
  expect(messages(validateAddress(address, fields, stored))).toEqual([])
  // Once changed, the number is checked, and the message names it by the field's description.
  expect(messages(validateAddress({ ...address, ContactNo: '020' }, fields, stored))).toEqual([
    'Please enter a valid 10-digit contact.',
  ])
})
