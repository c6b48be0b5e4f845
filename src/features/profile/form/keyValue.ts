import { getDateTime } from '#base/dates'
import type { Answers } from './answers'
import { type FieldConfig, typeOf, type Values } from './fields'

/** 05 March 2024 */
const longDay = (day: string) => getDateTime(day, { month: true }).date

const written = (field: FieldConfig, value: string) =>
  value && typeOf(field) === 'date' ? longDay(value) : value

/** What these fields hold once they are emptied. */
export const emptyValues = (fields: FieldConfig[]): Values =>
  Object.fromEntries(fields.map(field => [field.fieldCode, typeOf(field) === 'tick' ? 'false' : '']))

/** All that can be changed or has been cleared, as the server takes it. */
export const wholeOf = (answers: Answers, fields = answers.openFields): Values => ({
  ...Object.fromEntries(
    fields.map(field => [field.fieldCode, written(field, answers.value(field.fieldCode).trim())]),
  ),
  ...emptyValues(answers.clearedFields),
})

/** The same without what a record in edit doesn't tell. */
export const knownOf = (answers: Answers) =>
  wholeOf(
    answers,
    answers.openFields.filter(({ fieldCode }) => !answers.isUntold(fieldCode)),
  )

/** The values that differ from those before, as the server takes them. */
export function changedValues(now: Answers, before: Answers): Values {
  const changed = now.openFields.flatMap(field => {
    const { fieldCode } = field
    const value = now.value(fieldCode)
    if (value === before.value(fieldCode)) return []
    return [[fieldCode, written(field, value)]]
  })
  return Object.fromEntries(changed)
}

/** "Code=value|Code=value"; null where there is nothing to say. */
export const keyValueOf = (values: Values) =>
  Object.entries(values)
    .map(([code, value]) => `${code}=${value}`)
    .join('|') || null

/** A deletion names every editable field, and a document's button too, with one blank. */
export function blanksOf(fields: FieldConfig[]): Values {
  const codes = fields
    .filter(({ editFlag }) => editFlag)
    .flatMap(field =>
      typeOf(field) === 'document' ? [field.fieldCode, `${field.fieldCode}btn`] : field.fieldCode,
    )
  return Object.fromEntries(codes.map(code => [code, ' ']))
}
