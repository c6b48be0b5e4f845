import { isDay } from '#base/days'
import { t } from '#base/translate'
import { allowing, atMost } from '#ui/typing'
import type { ProfileAnswers } from './answers'
import { type FieldConfig, fieldType } from './fields'
import { lacksPinCode } from './oldPlace'
import { isOfOldDocument } from './otherDocument'
import { fits } from './validation'

export const notValid = ({ fieldName }: FieldConfig) =>
  t('Enter a Valid {fieldName}', { fieldName: t(fieldName) })

export const missing = ({ fieldName }: FieldConfig) =>
  t('{fieldName} is mandatory field, please provide {fieldName}', { fieldName: t(fieldName) })

/** How a form says that a value is missing, or doesn't fit. */
export type Wording = Record<'missing' | 'wrong', (field: FieldConfig, answers: ProfileAnswers) => string>

const usualWording: Wording = {
  missing: field => (['text', 'date'].includes(fieldType(field)) ? notValid(field) : missing(field)),
  wrong: notValid,
}

// A bar would end the value within the key-value text, and begin a field of the user's own choice.
const anyButBar = /[^|]/

function faultOf(field: FieldConfig, answers: ProfileAnswers, wording: Wording) {
  const value = answers.value(field.fieldCode)
  const type = fieldType(field)
  if (value.includes('|')) return allowing(anyButBar).fault?.(value)
  const { fault } = answers.rule(field)
  if (fault) return fault
  if (!value.trim() && isOfOldDocument(field, answers)) return 'Please give this for the new number, too.'
  if (!value.trim() && answers.isRequired(field))
    return lacksPinCode(field, answers)
      ? 'Please enter the PIN code of the new address.'
      : wording.missing(field, answers)
  if (!value.trim()) return false
  if (type === 'date') return !isDay(value) && wording.wrong(field, answers)
  const validation = answers.validation(field)
  if (type !== 'text' || fits(value, validation)) return false
  const { maxLength = Infinity, character = anyButBar } = validation
  const wrong = wording.wrong(field, answers)
  return atMost(maxLength).fault?.(value) || (wrong && (allowing(character).fault?.(value) || wrong))
}

/**
 * By the fields' codes, in the form's order. What stands on record, and was as wrong before, is no fault of the user:
 * it doesn't hold up a change beside it.
 */
export function answerFaults(answers: ProfileAnswers, wording = usualWording) {
  const before = answers.untouched
  const isOnRecord = ({ fieldCode }: FieldConfig) => {
    const value = answers.value(fieldCode)
    return !!value && value === before.value(fieldCode)
  }
  const newFault = (field: FieldConfig) => {
    const fault = faultOf(field, answers, wording)
    return !(fault && isOnRecord(field) && faultOf(field, before, wording)) && fault
  }
  return Object.fromEntries(answers.openFields.map(field => [field.fieldCode, newFault(field)]))
}
