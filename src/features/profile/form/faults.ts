import { isDay } from '#frame/days'
import { t } from '#frame/translate'
import type { Answers } from './answers'
import { type FieldConfig, typeOf } from './fields'
import { fits, readValidation } from './validation'

export const notValid = ({ fieldName }: FieldConfig) => `${t('Enter a Valid')} ${t(fieldName)}`

const missing = ({ fieldName }: FieldConfig) =>
  `${t(fieldName)} ${t('is mandatory field, please provide')} ${t(fieldName)}`

function faultOf(field: FieldConfig, answers: Answers) {
  const value = answers.value(field.fieldCode)
  const type = typeOf(field)
  // A bar would end the value within the key-value text, and begin a field of the user's own choice.
  if (value.includes('|')) return notValid(field)
  const { fault } = answers.rule(field)
  if (fault) return fault
  if (!value.trim()) {
    if (!answers.isRequired(field)) return false
    return type === 'text' || type === 'date' ? notValid(field) : missing(field)
  }
  if (type === 'date') return !isDay(value) && notValid(field)
  return type === 'text' && !fits(value, readValidation(field.fieldValidation)) && notValid(field)
}

/** By the fields' codes, in the form's order. */
export const faultsOf = (answers: Answers) =>
  Object.fromEntries(answers.openFields.map(field => [field.fieldCode, faultOf(field, answers)]))
