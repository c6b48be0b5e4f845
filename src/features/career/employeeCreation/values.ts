import { record, text, yes } from '#server/read'
import { day } from '#server/readDates'
import { dayText } from '#ui/dayName'
import type { NewEmployeeField, TabDetails } from './employeeCreation.server'

const attribute = record({ AttributeTypeDescription: text, AttributeTypeUnitDescription: text })

/** By field key. A tab of attributes has a row for each, whose key is its name without blanks. */
export function tabValues(rows: TabDetails['rows']): Record<string, unknown> {
  const attributes = rows
    .map(attribute)
    .filter(row => row.AttributeTypeDescription)
    .map(row => [row.AttributeTypeDescription.replace(/\s/g, ''), row.AttributeTypeUnitDescription])
  return { ...rows[0], ...Object.fromEntries(attributes) }
}

const missing = '--'

/** A text; or whether the answer is yes, for a box and for a yes/no pair that has one. */
export function shownValue(kind: NewEmployeeField['ControlType'], value: unknown): string | boolean {
  switch (kind) {
    case 'CheckBox':
      return yes(value)
    case 'Radio':
      return text(value) ? yes(value) : missing
    case 'Date':
      return dayText(day('MM/DD/YYYY')(value)) || missing
    case 'Password':
      return '*'.repeat(text(value).length)
    default:
      return (!!value && text(value)) || missing
  }
}
