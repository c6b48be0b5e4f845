import { getDateTime } from '#base/dates'
import type { ProfileAnswers } from './answers'
import { type FieldConfig, fieldType, type ProfileValues } from './fields'

/** 05 March 2024 */
const longDay = (day: string) => getDateTime(day, { month: true }).date

const written = (field: FieldConfig, value: string) =>
  value && fieldType(field) === 'date' ? longDay(value) : value

/** What these fields hold once they are emptied. */
export const emptiedValues = (fields: FieldConfig[]): ProfileValues =>
  Object.fromEntries(fields.map(field => [field.fieldCode, fieldType(field) === 'tick' ? 'false' : '']))

/** All that can be changed or has been cleared, as the server takes it. */
export const wholeOf = (answers: ProfileAnswers, fields = answers.openFields): ProfileValues => ({
  ...Object.fromEntries(
    fields.map(field => [field.fieldCode, written(field, answers.value(field.fieldCode).trim())]),
  ),
  ...emptiedValues(answers.clearedFields),
})

/** The same without what a record in edit doesn't tell. */
export const knownOf = (answers: ProfileAnswers) =>
  wholeOf(
    answers,
    answers.openFields.filter(({ fieldCode }) => !answers.isUntold(fieldCode)),
  )

/** The values that differ from those before, as the server takes them. */
export function changedValues(now: ProfileAnswers, before: ProfileAnswers): ProfileValues {
  const changed = now.openFields.flatMap(field => {
    const { fieldCode } = field
    const value = now.value(fieldCode)
    if (value === before.value(fieldCode)) return []
    return [[fieldCode, written(field, value)]]
  })
  return Object.fromEntries(changed)
}

/** The server takes only what the company has set up. */
export const configuredIn = (fields: FieldConfig[], values: ProfileValues): ProfileValues =>
  Object.fromEntries(
    Object.entries(values).filter(([code]) => fields.some(({ fieldCode }) => fieldCode === code)),
  )

/** "Code=value|Code=value"; null where there is nothing to say. */
export const keyValueOf = (values: ProfileValues) =>
  Object.entries(values)
    .map(([code, value]) => `${code}=${value}`)
    .join('|') || null

/** A deletion names every editable field, and a document's button too, with one blank. */
export function blanksOf(fields: FieldConfig[]): ProfileValues {
  const codes = fields
    .filter(({ editFlag }) => editFlag)
    .flatMap(field =>
      fieldType(field) === 'document' ? [field.fieldCode, `${field.fieldCode}btn`] : field.fieldCode,
    )
  return Object.fromEntries(codes.map(code => [code, ' ']))
}
