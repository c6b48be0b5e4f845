import { confirm } from '#frame/popups'
import { stays } from '#frame/unsent'
import { type AnyView, html, nothing, type TemplateResult, t } from '#frame/view'
import { aborted } from '#server/errors'
import type { Id } from '#server/read'
import { select } from '#ui/choices'
import { dayText } from '#ui/dayName'
import { facts } from '#ui/facts'
import { field as textField, tick } from '#ui/field'
import { Form } from '#ui/form'
import { searchField } from '#ui/searchList'
import { togetherIn } from '#ui/sending'
import { Fetched, failedLine } from '#ui/states'
import { tooltip } from '../notice'
import { ProfileAnswers, type ProfileRules, type Questions } from './answers'
import { documentField, profileDocument } from './documentField'
import { type DocumentOptions, ProfileDocuments } from './documents'
import { answerFaults, type Wording } from './faults'
import { type FieldConfig, fieldType, isSame, type ProfileStoredRecord, type ProfileValues } from './fields'
import { changedValues, emptiedValues } from './keyValue'
import type { MasterItem, ProfileMaster } from './masters'
import { missingCopy, replacedDocument } from './otherDocument'

/** What every control is given. */
export interface BoundField {
  id: string
  label: string
  value: string
  isGiven: boolean
  error?: string
  isRequired: boolean
  isDisabled: boolean
  onChange: (value: string) => void
}

/** All in which the profile's forms differ, beside their fields. */
export interface FormKind extends ProfileRules, DocumentOptions {
  /** What the user must tick before the form can be saved. */
  declaration?: (answers: ProfileAnswers) => string | false
  /** Its copies prove who somebody is: the user is asked before it goes out without one. */
  isProof?: boolean
  /** The fields about whom or what is chosen here: another choice empties them. */
  empties?: (code: string) => FieldConfig[]
  /** The values that an edit of a field puts into others; later, where these wait for their lists. */
  sets?: (code: string, answers: ProfileAnswers) => ProfileValues | 'later' | undefined
  wording?: Wording
  /** A text that is being typed tells how much more it takes. */
  countsCharacters?: boolean
  /** For a field that none of the usual controls fits. */
  controlOf?: (field: FieldConfig, bound: BoundField, answers: ProfileAnswers) => TemplateResult | undefined
}

/** How faults are told: under their fields after a check, unless given. */
type Telling = ConstructorParameters<typeof Form>[3]

/**
 * The one form of the profile, for a section, a row or a popup. `setUp` gives its fields and the record in edit,
 * and is asked whenever they are needed.
 *
 *     form = new ProfileForm(this, () => ({ fields: this.fields, record: this.record, rules: [bankRule] }))
 *     html`${this.form.show()}`
 *     await this.form.send(() => save(keyValueOf(this.form.changes)))
 */
export class ProfileForm {
  readonly #host: AnyView
  readonly #setUp: () => Questions & FormKind
  /** Holds only what was typed. */
  readonly #form: Form<ProfileValues>
  readonly #documents: ProfileDocuments
  readonly #lists = new Map<string, Fetched<MasterItem[]>>()
  #sent: ProfileValues = {}
  #isDeclared = false
  /** What the user chose in each list, by the choices above it: it is there again once they are. */
  readonly #chosen = new Map<string, string | undefined>()
  /** The edited field that sets others once their lists have come. */
  #setsLater?: string

  constructor(host: AnyView, setUp: () => Questions & FormKind, telling?: Telling) {
    this.#host = host
    this.#setUp = setUp
    this.#form = new Form<ProfileValues>(host, {}, () => this.#faults, telling)
    this.#documents = new ProfileDocuments(setUp)
    // The host may have several of these forms.
    stays<true>(host, `declaration ${togetherIn(host).forms.length}`, {
      get: () => this.#isDeclared || undefined,
      set: () => {
        this.#isDeclared = true
      },
    })
    host.addController({ hostUpdated: () => this.#setsLater && this.#setOthers(this.#setsLater) })
  }

  get answers() {
    return this.#answersOf(this.#form.values)
  }

  get #faults() {
    const faults = answerFaults(this.answers, this.#setUp().wording)
    if (!this.#setsLater) return faults
    return { ...faults, [this.#setsLater]: 'This choice needs a list that has not loaded yet.' }
  }

  /** What differs from the stored record, as the server takes it. */
  get changes() {
    return changedValues(this.answers, this.#answersOf(this.#sent))
  }

  /** Gives what is entered now and a stored record doesn't hold, also after the form has ended. */
  get missing() {
    const { answers } = this
    return (record: ProfileStoredRecord) => changedValues(answers, this.#answersOf({}, { record }))
  }

  /** False while a declaration waits for its tick. */
  get maySave() {
    return this.#isDeclared || !this.#setUp().declaration?.(this.answers)
  }

  /** True where nothing is wrong; otherwise it tells the user. */
  check() {
    return this.maySave && this.#form.check()
  }

  /** Who has a further visa or tax number may edit the one on record in place of adding it. */
  async mayReplace() {
    const name = replacedDocument(this.answers)
    if (!name) return true
    return !!(await confirm({
      title: t('Replace the one on record?'),
      message: t('{name} would be gone. To keep both, cancel the edit and tap “Add”.', { name }),
      btnText: t('Replace'),
    }))
  }

  async #mayLackCopy() {
    const question = this.#setUp().isProof && missingCopy(this.answers)
    return !question || !!(await confirm({ title: t(question), btnText: t('Send') }))
  }

  /** `Form.send`, but it waits for the declaration, and for a proof's copy. */
  send: Form<ProfileValues>['send'] = async post => {
    if (!this.maySave || !(await this.#mayLackCopy())) throw aborted()
    return this.#form.send(post)
  }

  set(values: ProfileValues) {
    this.#form.set(values)
  }

  /** Goes back to the stored record. */
  reset() {
    this.#sent = {}
    this.#isDeclared = false
    this.#setsLater = undefined
    this.#chosen.clear()
    this.#form.reset()
  }

  /** For a form that stays open after its save: what it holds now is no change any more. */
  markSent() {
    this.#sent = this.#form.values
  }

  /** The fields, to fill in. They belong in an element of the class `form`. */
  show() {
    const { answers } = this
    const declaration = this.#setUp().declaration?.(answers)
    const declare = (isOn: boolean) => {
      this.#isDeclared = isOn
      this.#host.requestUpdate()
    }
    return html`
      ${answers.fields.map(field => this.#row(field, answers))}
      ${declaration ? tick({ label: t(declaration), isOn: this.#isDeclared, onChange: declare }) : nothing}`
  }

  /** Any record of these fields, to read. */
  read(record?: ProfileStoredRecord) {
    const answers = this.#answersOf({}, { record })
    const shown = answers.shownFields
    const isDocument = (field: FieldConfig) => fieldType(field) === 'document'
    const values = shown
      .filter(field => !isDocument(field))
      .map(field => [field.fieldName, reading(field, answers)])
    const documents = shown.filter(isDocument).map(({ fieldCode, fieldName }) => {
      const name = answers.value(fieldCode)
      return name ? profileDocument(this.#documents, t(fieldName), name) : nothing
    })
    const failed = shown
      .filter(field => isUnread(field, answers))
      .flatMap(field => this.#listOf(field, answers) ?? [])
      .filter(({ error }) => error)
    const load = async () => void (await Promise.all(failed.map(list => list.load())))
    return html`${facts(values, { missing: t('Not given') })} ${documents}
      ${failedLine({ error: failed[0]?.error, load }, t('Some details did not load'))}`
  }

  #answersOf(typed: ProfileValues, of?: Pick<Questions, 'record'>) {
    return new ProfileAnswers({ ...this.#setUp(), ...of }, typed, this.#entries)
  }

  #entries = (master: ProfileMaster, above: Id) => this.#list(master, above).value

  /** A list is fetched when it is first needed, and once. */
  #list(master: ProfileMaster, above: Id) {
    const key = `${master.name} ${master.belongs ? '' : above}`
    const list = this.#lists.get(key) ?? new Fetched(this.#host, () => master.fetch(above))
    this.#lists.set(key, list)
    return list
  }

  /** None while a list waits for the choice above it. */
  #listOf(field: FieldConfig, answers: ProfileAnswers) {
    if (fieldType(field) !== 'list') return undefined
    const master = answers.master(field)
    const above = answers.above(master)
    return master.follows && !above ? undefined : this.#list(master, above)
  }

  #listFailure(field: FieldConfig, answers: ProfileAnswers) {
    const list = this.#listOf(field, answers)
    return list ? failedLine(list, `${t('This list did not load:')} ${t(field.fieldName)}`) : nothing
  }

  #setOthers(code: string) {
    const values = this.#setUp().sets?.(code, this.answers)
    if (values === 'later') this.#setsLater = code
    else if (code === this.#setsLater) {
      this.#setsLater = undefined
      this.#host.requestUpdate()
    }
    if (values && values !== 'later') this.#form.preset(values)
  }

  #emptiedBy(code: string) {
    return this.#setUp().empties?.(code) ?? []
  }

  /** Whether this answer takes away a text that was typed by hand, or a document. */
  #losesEntry(code: string, answer: string) {
    const answers = this.#answersOf({ ...this.#form.values, [code]: answer })
    const { untouched } = answers
    return this.#emptiedBy(code).some(field => {
      const entered = answers.value(field.fieldCode)
      const isMissed = ['text', 'document'].includes(fieldType(field))
      return isMissed && entered.trim() && entered !== untouched.value(field.fieldCode)
    })
  }

  #edited(code: string) {
    const { answers } = this
    const below = answers.fields.filter(
      field => fieldType(field) === 'list' && isSame(answers.master(field).follows ?? '', code),
    )
    const gone = Object.entries(emptiedValues(this.#emptiedBy(code)))
    this.#form.set(Object.fromEntries(gone.filter(([name, value]) => value !== answers.value(name))))
    this.#setOthers(code)
    const edited = answers.field(code)
    if (edited) this.#chosen.set(`${code} ${answers.placeOf(edited)}`, this.#form.values[code])
    for (const field of below) {
      const { fieldCode } = field
      const place = answers.placeOf(field)
      const untouched = place === answers.untouched.placeOf(field) ? undefined : ''
      this.#form.set({ [fieldCode]: this.#chosen.get(`${fieldCode} ${place}`) ?? untouched })
      this.#edited(fieldCode)
    }
  }

  #row(field: FieldConfig, answers: ProfileAnswers) {
    const { isHidden, hint } = answers.rule(field)
    if (isHidden) return nothing
    const control = html`${this.#control(field, answers)}${this.#listFailure(field, answers)}`
    return hint
      ? html`<div class="d-flex align-items-center">
          <div class="form flex-fill">${control}</div>
          ${tooltip(t(field.fieldName), hint)}
        </div>`
      : control
  }

  #control(field: FieldConfig, answers: ProfileAnswers) {
    const { fieldCode, fieldName } = field
    const rule = answers.rule(field)
    const isDisabled = !field.editFlag || !!rule.isLocked
    const isRequired = !isDisabled && answers.isRequired(field)
    const value = answers.value(fieldCode)
    const { id, isGiven, error, onChange } = this.#form.bind(fieldCode, {
      changed: () => this.#edited(fieldCode),
      shown: value,
      loses: answer => this.#losesEntry(fieldCode, answer),
    })
    const ruleFault = !isDisabled && value !== answers.untouched.value(fieldCode) && rule.fault
    const common: BoundField = {
      id,
      label: t(fieldName),
      value,
      isGiven,
      error: error ?? (ruleFault ? t(ruleFault) : undefined),
      isRequired,
      isDisabled,
      onChange,
    }
    const own = this.#setUp().controlOf?.(field, common, answers)
    if (own) return own
    switch (fieldType(field)) {
      case 'document':
        return documentField(this.#documents, common)
      case 'tick':
        return tick({ ...common, isOn: common.value === 'true', onChange: isOn => onChange(String(isOn)) })
      case 'date':
        return textField({ ...common, type: 'date', onInput: onChange })
      case 'list': {
        const list = { ...common, choices: answers.choices(field) }
        if (answers.master(field).isSearched)
          return searchField({
            ...list,
            // What stands on record is known before its list.
            value: list.choices.find(choice => choice.value === value),
            choices: answers.isWaiting(field) ? undefined : list.choices,
            onChange: choice => onChange(String(choice?.value ?? '')),
          })
        const isEmpty = !isDisabled && !list.choices.length && !!this.#listOf(field, answers)?.value
        const notes = [isEmpty && t('There is nothing to choose from.'), rule.note].filter(Boolean)
        return html`<div>
          ${select({ ...list, empty: t('Select {name}', { name: t(fieldName) }) })}
          ${notes.length ? html`<small class="d-block mt-1 text-secondary">${notes.join(' ')}</small>` : nothing}
        </div>`
      }
      case 'text': {
        const { maxLength, typing, isNumeric, note } = answers.validation(field)
        const inputMode = isNumeric ? 'tel' : undefined
        const isCounted = maxLength && this.#setUp().countsCharacters && fieldCode in this.#form.values
        return textField({
          ...common,
          note: isCounted
            ? `${t('Characters left:')} ${maxLength - common.value.length}`
            : (rule.note ?? note),
          maxLength,
          inputMode,
          typing: rule.typing ?? typing,
          onInput: onChange,
        })
      }
    }
  }
}

/** What stands on record has no words before its list has come, nor before the one that it follows. */
function isUnread(field: FieldConfig, answers: ProfileAnswers): boolean {
  if (answers.text(field.fieldCode) || !answers.value(field.fieldCode)) return false
  const above = fieldType(field) === 'list' && answers.field(answers.master(field).follows ?? '')
  return answers.isWaiting(field) || (!!above && isUnread(above, answers))
}

function reading(field: FieldConfig, answers: ProfileAnswers) {
  const text = answers.text(field.fieldCode)
  const type = fieldType(field)
  if (type === 'tick') return t(text === 'true' ? 'Yes' : 'No')
  if (isUnread(field, answers)) return '…'
  return type === 'date' ? dayText(text) || text : text
}
