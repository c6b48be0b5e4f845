import { asIs, count, dictionary, id, map, named, oneOf, type Read, record, text, yes } from '#server/read'

/** One field of a section, as the company has set it up. */
export const fieldConfig = record({
  fieldCode: text,
  /** The code, for a field without a name. */
  fieldName: named(['fieldName', 'fieldCode'], text),
  /** A text (twice), a list, a tick box, a document (twice), or the caption of a section. */
  control: oneOf('txt', 'number', 'ddl', 'chk', 'btn', 'upld', 'sec'),
  viewFlag: yes,
  editFlag: yes,
  mandatoryFlag: yes,
  isDateControl: yes,
  /** A custom list sends its entry's text in place of an id. */
  isCustomField: yes,
  fieldValidation: text,
  tabId: count,
  sectionId: count,
})
export type FieldConfig = Read<typeof fieldConfig>

/** A field that the app itself puts on a form: an editable text unless told otherwise. */
export const fixedField = (fieldCode: string, fieldName: string, more: Partial<FieldConfig> = {}) =>
  fieldConfig({
    fieldCode,
    fieldName,
    control: 'txt',
    viewFlag: true,
    editFlag: true,
    fieldValidation: 'Max(50)',
    ...more,
  })

export function fieldType({ control, isDateControl }: FieldConfig) {
  if (control === 'ddl') return 'list'
  if (control === 'chk') return 'tick'
  if (control === 'btn' || control === 'upld') return 'document'
  return isDateControl ? 'date' : 'text'
}

export const isProfileFieldShown = ({ control, viewFlag }: FieldConfig) => !!control && viewFlag

/** Codes, and the texts that rules look for, count in any case. */
export const isSame = (one: string, other: string) => one.trim().toLowerCase() === other.trim().toLowerCase()

/** By the field's code. A list holds its entry's id, a tick box "true" or "false", a date YYYY-MM-DD. */
export type ProfileValues = Record<string, string>

/** A record as the server keeps it, and calls its id. */
export const recordWith = (idName: string) =>
  map(dictionary(asIs), row => {
    const stored = Object.entries(row).map(([name, one]) => [name.toLowerCase(), one] as const)
    const values: ProfileValues = Object.fromEntries(stored.map(([name, one]) => [name, text(one)]))
    return {
      id: id(stored.find(([name]) => name === idName)?.[1]),
      /** A change of it waits for approval. */
      isPending: /^(false|0)$/i.test(values.isactionable ?? ''),
      /** By their names in lower case. */
      values,
      asCame: Object.fromEntries(stored),
    }
  })

export const profileRecord = recordWith('id')
export type ProfileStoredRecord = Read<typeof profileRecord>
