import { t } from '#base/translate'
import { text, yes } from '#server/read'
import { serverDay } from '#server/readDates'
import { fileNameIn } from '#ui/documents'
import type { SeparationLetter } from '../letters'
import type { SeparationStoredRecord } from '../separation.server'
import type { FieldRecord } from './forms.server'

/** The fields that the rules know. A company's form may have any of them, and any others. */
export const keys = {
  type: 'separationtype',
  reason: 'reasonforresignation',
  resigned: 'dateofresignation',
  lastDay: 'lastworkingday',
  actualLastDay: 'actuallastworkingday',
  intendedLastDay: 'intendedlwd',
  superannuation: 'dateofsuperannuation',
  period: 'noticeperiod',
  served: 'noticedaystobeserved',
  recovered: 'noticedaystoberecovered',
  waiver: 'requestforwaivingofnoticeperiod',
  waiverFile: 'waiveofattachmentupload',
  remarks: 'remarks',
  revokeReason: 'revokereason',
  disclaimer: 'checkdisclaimer',
  condition: 'conditionapproval',
} as const

export interface SeparationField extends FieldRecord {
  /** Its name in small letters. */
  key: string
}

/** By the fields' keys: a day, a text, a list's id, or whether a box is ticked. */
export type SeparationValues = Record<string, string | boolean>

/** What a form shows, in its order. */
export const separationFields = (records: FieldRecord[]): SeparationField[] =>
  records
    .filter(({ fieldType, fieldView }) => fieldView && fieldType !== 'sec' && fieldType !== 'button')
    .sort((one, other) => one.sepSequence - other.sepSequence)
    .map(field => ({ ...field, key: field.name.toLowerCase(), label: field.label || field.name }))

const holdsValue = ({ fieldType }: SeparationField) => fieldType !== 'file' && fieldType !== 'letter'

function boundValue({ key, fieldType }: SeparationField, { id, values }: SeparationStoredRecord) {
  const value = (key === keys.revokeReason && values.reasonforrevoke) || values[key]
  if (fieldType === 'check') return !!id && yes(value)
  if (fieldType === 'date') return serverDay(value) ?? ''
  // The servers write 0 for a list that stands on "--Select--".
  if (fieldType === 'list') return id && text(value) !== '0' ? text(value) : ''
  return text(value)
}

/** What a record puts into the fields; one that isn't filed yet brings only dates and texts. */
export const boundValues = (fields: SeparationField[], stored: SeparationStoredRecord): SeparationValues =>
  Object.fromEntries(fields.filter(holdsValue).map(field => [field.key, boundValue(field, stored)]))

/** The record's values with the address and the name of a letter. */
const letterValues: Record<string, [address: string, name?: string]> = {
  letteruploaded: ['letteruploaded'],
  experienceletter: ['experienceletterurl', 'experienceletters'],
  relievingletter: ['relievingletterurl', 'relievingletters'],
  conditionalacceptanceletter: ['acceptanceletterurl', 'acceptanceletters'],
}

/** The file that a record holds for a letter or an attachment. An attachment's stored name alone counts too. */
export function recordFile(
  { key, fieldType }: SeparationField,
  { id, values }: SeparationStoredRecord,
): SeparationLetter | undefined {
  const [addressKey, nameKey = ''] = letterValues[key] ?? [`${key}url`, key]
  const address = text(values[addressKey])
  const name = text(values[nameKey])
  const isThere = id && (address || (fieldType === 'file' && name))
  return isThere ? { address, name: name || fileNameIn(address) } : undefined
}

/** What a mandatory field lacks. */
export function missingText({ fieldType, label }: SeparationField, value: string | boolean) {
  if (typeof value === 'string' ? value.trim() : value) return
  const asks = { list: 'Please select', date: 'Please select', check: 'Please tick', file: 'Please attach' }
  return `${t(asks[fieldType as keyof typeof asks] ?? 'Please enter')} ${t(label)}.`
}
