import { today } from '#base/days'
import { asGiven, type Id, id, yes } from '#server/read'
import { day } from '#server/readDates'
import type { Choice } from '#ui/choices'
import type { Typing } from '#ui/typing'
import { type FieldConfig, fieldType, isSame, type ProfileStoredRecord, type ProfileValues } from './fields'
import { type MasterItem, type ProfileMaster, usualMaster } from './masters'
import { isOfOldPlace, lacksPinCode } from './oldPlace'
import { isOfOldDocument } from './otherDocument'
import { readValidation } from './validation'

/** What a rule says of a field. Where several speak of one, all that they say holds. */
export interface FieldRule {
  /** A hidden or locked field is neither checked nor sent. */
  isHidden?: boolean
  isLocked?: boolean
  /** For a hidden field: it is sent empty. What was entered is there again once the field is. */
  isCleared?: boolean
  /** Both go before the configuration's `mandatoryFlag`. */
  isOptional?: boolean
  isRequired?: boolean
  /** What is wrong with the value. It shows from the first edit on. */
  fault?: string | false
  /** In place of the configuration's `fieldValidation`. */
  validation?: string
  /** In place of the filter that `fieldValidation` gives. */
  typing?: Typing
  /** The text behind the field's information button. */
  hint?: string
  /** A short line under a text or a list. */
  note?: string
}

/** What follows from a form's answers, by the fields' codes. */
export type ProfileRule = (answers: ProfileAnswers) => Record<string, FieldRule>

/** How a form finds its lists' entries and what else holds for its fields. */
export interface ProfileRules {
  rules?: ProfileRule[]
  /** For the lists that don't take the usual master. */
  masterOf?: (field: FieldConfig) => ProfileMaster | undefined
  /** The usual masters are asked with the employee's code. */
  namesEmployee?: boolean
  /** A record holds its choices' ids, not their texts. */
  storesIds?: boolean
}

export interface Questions extends ProfileRules {
  fields: FieldConfig[]
  /** None for a record that is being added. */
  record?: ProfileStoredRecord
  /** What the app itself has filled in, from another record. */
  given?: ProfileValues
  /** What most likely holds for a record that is being added, as the server keeps it. */
  usual?: ProfileValues
}

/** A master's entries for the choice above it; none while they haven't come. */
type Entries = (master: ProfileMaster, above: Id) => MasterItem[] | undefined

const storedDay = day('DD/MM/YYYY')

const hasHappened = /birth|marriage|divorce|death/i

/** By the fields' codes, whatever else the form is about. */
const pastDays: ProfileRule = answers => {
  const future = answers.fields.filter(
    field =>
      fieldType(field) === 'date' &&
      hasHappened.test(field.fieldCode) &&
      answers.value(field.fieldCode) > today(),
  )
  return Object.fromEntries(
    future.map(({ fieldCode }) => [fieldCode, { fault: 'The date cannot be after today.' }]),
  )
}

/** What a form holds at one moment: what was typed, and the stored record for all else. */
export class ProfileAnswers {
  readonly fields: FieldConfig[]
  readonly #questions: Questions
  readonly #typed: ProfileValues
  readonly #entries: Entries
  #ruled?: [code: string, rule: FieldRule][]

  constructor(questions: Questions, typed: ProfileValues, entries: Entries) {
    this.fields = questions.fields
    this.#questions = questions
    this.#typed = typed
    this.#entries = entries
  }

  /** The record is being added. */
  get isNew() {
    return !this.#questions.record
  }

  field(code: string) {
    return this.fields.find(({ fieldCode }) => isSame(fieldCode, code))
  }

  /** As the server keeps it. */
  stored(code: string) {
    const { record, usual } = this.#questions
    return (record ? record.values : usual)?.[code.toLowerCase()] ?? ''
  }

  /** The record in edit doesn't say what it holds here, and neither has the user: it stays as it is. */
  isUntold(code: string) {
    const field = this.field(code)
    const { record } = this.#questions
    return (
      !!field &&
      !!record &&
      !(code.toLowerCase() in record.values) &&
      this.#typed[field.fieldCode] === undefined
    )
  }

  /** The same form before anyone touched it. */
  get untouched() {
    return new ProfileAnswers(this.#questions, this.#questions.given ?? {}, this.#entries)
  }

  isTyped(code: string) {
    const field = this.field(code)
    return !!field && this.#typed[field.fieldCode] !== undefined
  }

  value(code: string): string {
    const field = this.field(code)
    if (!field) return ''
    const isOld = () => isOfOldDocument(field, this) || isOfOldPlace(field, this)
    const none = fieldType(field) === 'tick' ? 'false' : ''
    return this.#typed[field.fieldCode] ?? (isOld() ? none : this.#storedValue(field))
  }

  /** The entry that is chosen in a list. */
  entry(code: string): MasterItem | undefined {
    const field = this.field(code)
    const value = this.value(code)
    return field && value ? this.#entriesOf(field)?.find(item => valueOf(field, item) === value) : undefined
  }

  /** The value as the server gave it where it is an entry's id: for what is sent beside the key-value text. */
  sent(code: string): Id {
    const stored = id(this.#questions.record?.asCame[code.toLowerCase()])
    return this.entry(code)?.sentId ?? asGiven(this.value(code), [stored])
  }

  /** The value as the user reads it: of a list, the chosen entry's text. */
  text(code: string) {
    const field = this.field(code)
    if (!field || fieldType(field) !== 'list') return this.value(code)
    const held = this.#typed[field.fieldCode] ?? this.stored(code)
    return this.entry(code)?.description ?? (this.#questions.storesIds && /^\d+$/.test(held) ? '' : held)
  }

  master(field: FieldConfig) {
    return this.#questions.masterOf?.(field) ?? usualMaster(field, this.#questions)
  }

  /** The id that is chosen in the list which this one follows; the stored one where the form lacks that list. */
  above({ follows }: ProfileMaster) {
    if (!follows) return ''
    if (this.field(follows)) return this.entry(follows) ? this.sent(follows) : ''
    return this.#questions.storesIds ? this.stored(follows) : ''
  }

  /** All that is chosen above a list: another country may have a state of the same name. */
  placeOf(field: FieldConfig): string {
    const above = this.field(this.master(field).follows ?? '')
    return above ? `${this.value(above.fieldCode)}/${this.placeOf(above)}` : ''
  }

  /** Whether a list's entries have yet to come. */
  isWaiting(field: FieldConfig) {
    const master = this.master(field)
    const isOpen = !master.follows || !!this.above(master)
    return fieldType(field) === 'list' && isOpen && !this.#entriesOf(field)
  }

  /** What a list offers. A stored entry that its master lacks stays among it while the choice above is the stored one. */
  choices(field: FieldConfig): Choice[] {
    const entries = this.#entriesOf(field)
    const choices = (entries ?? []).map(item => ({
      value: valueOf(field, item),
      label: item.description,
    }))
    const stored = this.#storedValue(field)
    const isKept =
      stored && (entries || this.#storesText(field)) && this.placeOf(field) === this.untouched.placeOf(field)
    if (!isKept || choices.some(({ value }) => value === stored)) return choices
    const isId = !this.#storesText(field) && /^\d+$/.test(stored)
    return [{ value: stored, label: isId ? '--' : stored }, ...choices]
  }

  rule({ fieldCode }: FieldConfig): FieldRule {
    this.#ruled ??= [pastDays, ...(this.#questions.rules ?? [])].flatMap(rule => Object.entries(rule(this)))
    const said = this.#ruled.flatMap(([code, rule]) => (isSame(code, fieldCode) ? Object.entries(rule) : []))
    return Object.fromEntries(said.filter(([, value]) => value))
  }

  get shownFields() {
    return this.fields.filter(field => !this.rule(field).isHidden)
  }

  /** The fields that can be changed, and so are checked and sent. */
  get openFields() {
    return this.shownFields.filter(field => field.editFlag && !this.rule(field).isLocked)
  }

  get clearedFields() {
    return this.fields.filter(field => field.editFlag && this.rule(field).isCleared)
  }

  validation(field: FieldConfig) {
    const own = this.rule(field).validation ?? field.fieldValidation
    return readValidation(field.control === 'number' ? ['numeric', own].filter(Boolean).join() : own)
  }

  isRequired(field: FieldConfig) {
    const { isOptional, isRequired } = this.rule(field)
    const isTick = fieldType(field) === 'tick'
    if ((!isTick && isOfOldDocument(field, this)) || lacksPinCode(field, this)) return true
    return !!(isRequired || field.mandatoryFlag) && !isOptional && !this.#isVoid(field)
  }

  /** A country may have no states to choose from. */
  #isVoid(field: FieldConfig) {
    return !!this.master(field).follows && this.#entriesOf(field)?.length === 0
  }

  #storesText(field: FieldConfig) {
    return field.isCustomField || !this.#questions.storesIds
  }

  #entriesOf(field: FieldConfig) {
    if (fieldType(field) !== 'list') return undefined
    const master = this.master(field)
    const above = this.above(master)
    if (master.follows && !above) return undefined
    return this.#entries(master, above)?.filter(item => master.belongs?.(item, above) ?? true)
  }

  #storedValue(field: FieldConfig) {
    const stored = this.stored(field.fieldCode)
    const type = fieldType(field)
    if (type === 'tick') return String(yes(stored))
    if (type === 'date') return storedDay(stored) ?? ''
    const isText = this.#storesText(field)
    if (type === 'list' && !isText && stored === '0') return ''
    const entries = stored ? this.#entriesOf(field) : undefined
    if (!entries) return stored
    const match =
      entries.find(({ id }) => !isText && id === stored) ??
      entries.find(({ description }) => isSame(description, stored)) ??
      entries.find(({ code = '' }) => isSame(code, stored))
    return match ? valueOf(field, match) : stored
  }
}

const valueOf = ({ isCustomField }: FieldConfig, { id, description }: MasterItem) =>
  isCustomField ? description : id
