import type { ProfileAnswers } from './answers'
import { type FieldConfig, fieldType } from './fields'

const isDocumentDay = (field: FieldConfig) =>
  fieldType(field) === 'date' && /expir|valid|issue/i.test(field.fieldCode)

const plain = (number: string) => [...number.toLowerCase().replace(/\W/g, '')]

const alike = (one: string[], other: string[]) => {
  const place = one.findIndex((character, index) => character !== other[index])
  return place < 0 ? one.length : place
}

/** A typing mistake that is put right leaves all but two characters as they were. */
function isOtherNumber(before: string, now: string) {
  const [one, other] = [plain(before), plain(now)]
  const kept = alike(one, other) + alike(one.toReversed(), other.toReversed())
  return !!one.length && !!other.length && Math.max(one.length, other.length) - kept > 2
}

const isNumber = (field: FieldConfig) => fieldType(field) === 'text' && /number$/i.test(field.fieldCode)

const isSeen = (field: FieldConfig) => fieldType(field) === 'tick' && /original|verif/i.test(field.fieldCode)

const isCopy = (field: FieldConfig) => fieldType(field) === 'document'

/** Of several numbers nobody knows which one is the document's. */
function isOtherDocument(answers: ProfileAnswers) {
  const [number, another] = answers.fields.filter(isNumber)
  if (!number || another || !answers.fields.some(isDocumentDay)) return false
  return isOtherNumber(answers.stored(number.fieldCode), answers.value(number.fieldCode))
}

/**
 * A new passport has a last day of its own, and a copy where the company wants one: the stored ones don't hold for another
 * number, nor does the word that somebody has seen the original.
 */
export function isOfOldDocument(field: FieldConfig, answers: ProfileAnswers) {
  const isAbout = isDocumentDay(field) || isSeen(field) || (isCopy(field) && field.mandatoryFlag)
  return isAbout && field.editFlag && !!answers.stored(field.fieldCode) && isOtherDocument(answers)
}

/** The stored visa or tax number that would go with this change: it is of another country, kind or person. */
export function replacedDocument(answers: ProfileAnswers) {
  const { fields, untouched } = answers
  const telling = fields.filter(({ fieldCode }) => /country|^identitytype|^familyid$/i.test(fieldCode))
  const isOther = ({ fieldCode }: FieldConfig) =>
    !!untouched.text(fieldCode) && untouched.text(fieldCode) !== answers.text(fieldCode)
  if (!telling.some(isOther)) return ''
  return [...telling, ...fields.filter(isNumber)]
    .map(({ fieldCode }) => untouched.text(fieldCode))
    .filter(Boolean)
    .join(', ')
}

/** What to ask before a document goes out of which whoever decides can't see a copy. */
export function missingCopy(answers: ProfileAnswers) {
  const copies = answers.openFields.filter(isCopy).map(({ fieldCode }) => fieldCode)
  if (!copies.length) return
  if (!copies.some(code => answers.value(code))) return 'Send it without a copy?'
  const isUnchanged = copies.every(code => answers.value(code) === answers.untouched.value(code))
  if (isUnchanged && isOtherDocument(answers)) return 'Send it with the old copy?'
}
