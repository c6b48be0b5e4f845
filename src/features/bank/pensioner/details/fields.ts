import { decryptText } from '#server/crypto'
import { count, list, type Read, type Reader, record, text } from '#server/read'

const field = record({
  fieldCode: text,
  fieldDescription: text,
  value: text,
  seqNo: count,
  /** The key to a value that is enciphered. */
  syncVal: text,
})
export type PensionerField = Read<typeof field>

const wrapped = record({ fieldList: list(field) })

/** One record of a section: its fields as a list, which some replies hold under `fieldList`. */
export const pensionerRecord: Reader<PensionerField[]> = value =>
  Array.isArray(value) ? list(field)(value) : wrapped(value).fieldList

const find = (fields: PensionerField[], code: string) =>
  fields.find(({ fieldCode }) => fieldCode.toLowerCase() === code.toLowerCase())

export const pensionerValue = (fields: PensionerField[], code: string) => find(fields, code)?.value ?? ''

/** What a change sends of these values: what the record doesn't list and nobody has entered stays as it is. */
export const toldOf = (values: Record<string, string>, fields: PensionerField[]) =>
  Object.fromEntries(
    Object.entries(values).filter(
      ([code, value]) => value || find(fields, code) || find(fields, code.replace(/Id$/, '')),
    ),
  )

const isMasked = (number: string) => /^[x*]{4}/i.test(number)

/** A value that may be enciphered; empty where it can't be read, so that it is typed anew. */
export function secretOf(fields: PensionerField[], code: string) {
  const { value = '', syncVal } = find(fields, code) ?? {}
  try {
    if (value && syncVal) return decryptText(value, syncVal)
    return isMasked(value) ? '' : value
  } catch {
    return ''
  }
}

/** By their sequence numbers, among which the landline's is that of the last field. */
export function bySequence(fields: PensionerField[]) {
  const place = ({ fieldCode, seqNo }: PensionerField) => (fieldCode === 'LandlineNo' ? fields.length : seqNo)
  return fields.toSorted((one, other) => place(one) - place(other))
}

/** Whether a field is for reading: its id or picture isn't. */
export const isRead = ({ fieldCode }: { fieldCode: string }) => !/(?<!Email)(Id|ID)$|Picture$/.test(fieldCode)

/** Labels and values to read. Ids, pictures and what heads the record are left out. */
export const pensionerFacts = (fields: PensionerField[], heading?: string) =>
  bySequence(fields)
    .filter(field => field.fieldCode !== heading && isRead(field))
    .map(({ fieldCode, fieldDescription, value }) => [fieldDescription || fieldCode, value])
