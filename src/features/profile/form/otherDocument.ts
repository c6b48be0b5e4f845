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

/**
 * A new passport has a last day of its own, and a copy where the company wants one: the stored ones don't hold for another
 * number. Of several numbers nobody knows which one is the document's.
 */
export function isOfOldDocument(field: FieldConfig, answers: ProfileAnswers) {
  const isAbout = isDocumentDay(field) || (fieldType(field) === 'document' && field.mandatoryFlag)
  if (!isAbout || !field.editFlag || !answers.fields.some(isDocumentDay)) return false
  const [number, another] = answers.fields.filter(isNumber)
  if (!number || another || !answers.stored(field.fieldCode)) return false
  return isOtherNumber(answers.stored(number.fieldCode), answers.value(number.fieldCode))
}
