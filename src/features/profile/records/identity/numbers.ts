/*
 * Checks, formats and enciphers identity numbers. A field counts as one when its code, in lower
 * case, is a key of `patterns`; the form's rule and both conversions of stored values rest on that
 * test. A code added there is therefore validated, typed in capitals and enciphered without
 * further changes.
 */
import { capitals, type Typing } from '#ui/typing'
import type { FieldRule, ProfileRule } from '../../form/answers'
import type { ProfileValues } from '../../form/fields'
import { exampleOf } from '../../form/validation'
import { decipher, encipher } from '../cipher'
import { enterValid } from '../wording'

/** By the field's code in lower case. */
const patterns = new Map([
  ['aadharcardnumber', /^[2-9]\d{3}\s\d{4}\s\d{4}$/],
  ['pancardnumber', /^[A-Z]{5}\d{4}[A-Z]$/],
  ['passportnumber', /^[A-PR-WY][1-9]\d\s?\d{4}[1-9]$/],
])

const isNumber = (code: string) => patterns.has(code.toLowerCase())
const isHoldersName = (code: string) => /holder.*name|^name(as|on)/i.test(code)

/** A field that holds no identity number takes a name. */
export const isValidIdNo = (value: string, code: string) =>
  (patterns.get(code.toLowerCase()) ?? /^[A-Za-z -]*$/).test(value)

/**
 * A blank follows a group only if another digit comes after it, so none trails: '23456789' becomes
 * '2345 6789'.
 */
const inFours: Typing = text => text.replace(/\D/g, '').replace(/\d{4}(?=\d)/g, '$& ')

export const identityRule: ProfileRule = answers => {
  const checked = answers.fields.filter(({ fieldCode }) => isNumber(fieldCode) || isHoldersName(fieldCode))
  const rules = checked.map((field): [string, FieldRule] => {
    const { fieldCode } = field
    const value = answers.value(fieldCode)
    // An empty value is no fault here; this rule judges only what has been entered.
    const fault = !!value && !isValidIdNo(value, fieldCode) && enterValid(field)
    const pattern = patterns.get(fieldCode.toLowerCase())
    const note = pattern && exampleOf(pattern)
    const isAadhaar = field === answers.field('AadharCardNumber')
    // Fourteen characters are twelve digits and the two blanks that `inFours` puts in.
    if (isAadhaar) return [fieldCode, { fault, note, typing: inFours, validation: 'Max(14)' }]
    return [fieldCode, isNumber(fieldCode) ? { fault, note, typing: capitals } : { fault }]
  })
  return Object.fromEntries(rules)
}

const withNumbers = (write: (number: string) => string) => (values: ProfileValues) =>
  Object.fromEntries(
    Object.entries(values).map(([code, value]) => [code, isNumber(code) ? write(value) : value]),
  )

/** The values as they may leave the phone. */
export const encryptImpFields = withNumbers(encipher)

/** Some records come back as they were sent. */
export const readableNumbers = withNumbers(text => decipher(text) || text)
