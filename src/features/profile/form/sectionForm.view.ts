import { sessionVars } from '#base/vars'
import { leadTo } from '#frame/focus'
import { confirm, mayDiscard, showPopup, tell } from '#frame/popups'
import { stays } from '#frame/unsent'
import { html, nothing, state, t, View } from '#frame/view'
import { holdStill } from '#ui/renewal'
import { isSameValue } from '#ui/sameValue'
import { Fetched } from '#ui/states'
import { noDataState } from '../openTab'
import { getEDFieldConfig } from '../profile.server'
import type { SectionOptions } from '../sectionPage'
import {
  type FieldConfig,
  fieldType,
  isProfileFieldShown,
  type ProfileStoredRecord,
  type ProfileValues,
  profileRecord,
} from './fields'
import { blanksOf, configuredIn } from './keyValue'
import { type FormKind, ProfileForm } from './profileForm'
import { editingCard, readingCard } from './recordCard'
import {
  deleteBankDetails,
  getAboutMeDetails,
  type ProfileChange,
  type ProfileOutcome,
  setAboutMe,
} from './section.server'

type AddPopup = 'edBankDetailsPopup' | 'skillDetailsPopup'

type Send = (change: ProfileChange, record?: ProfileStoredRecord) => Promise<ProfileOutcome>

const usualSave: Send = change => setAboutMe(change)

/** All in which the configured sections differ. */
export interface SectionKind extends FormKind {
  /** The tab that the requests name, where it isn't the page's own. */
  tabId?: string
  /** The section has several records, of which one is in edit at a time. */
  rows?: {
    mayDelete?: boolean
    /** The popup that adds one. */
    addPopup?: AddPopup
  }
  /** Which document fields it has; those with `viewFlag` in rows, and else all, unless given. */
  showsDocument?: (field: FieldConfig) => boolean
  /** The configured fields, and what the form itself asks beside them. */
  withOwn?: (fields: FieldConfig[]) => FieldConfig[]
  isReadOnly?: boolean
  staysInEdit?: (fields: FieldConfig[]) => boolean
  /** For records that hold a value under another name than its field's. */
  valuesOf?: (stored: ProfileValues) => ProfileValues
  /** In place of `setAboutMe`. */
  save?: Send
}

type LeftInEdit = Pick<ProfileStoredRecord, 'id' | 'values'>

/** A section whose fields the company has set up: one record or several, read and changed through approval. */
export default class SectionForm extends View<SectionOptions & { kind: SectionKind }> {
  @state() private inEdit?: ProfileStoredRecord
  /** The record that was in edit when the phone ended the app. */
  private leftInEdit?: LeftInEdit

  private content = new Fetched(this, async () => {
    const { sectionId } = this.options.section
    const [{ fields, role }, stored] = await Promise.all([
      getEDFieldConfig(this.tabId, sectionId),
      getAboutMeDetails(this.tabId, sectionId),
    ])
    const { valuesOf = values => values } = this.options.kind
    const records = stored.map(record => ({ ...record, values: valuesOf(record.values) }))
    const { leftInEdit: left } = this
    if (left) {
      // Not every row has an id.
      const isLeft = ({ id, values }: LeftInEdit) =>
        left.id ? id === left.id : isSameValue(values, left.values)
      this.inEdit = records.find(isLeft) ?? (this.options.kind.rows ? undefined : profileRecord({}))
      // The row is gone: what was entered for it must not stand in another one.
      if (!this.inEdit) this.form.reset()
    }
    this.leftInEdit = undefined
    return { role, records, fields: fields.filter(field => this.has(field)) }
  })

  private form = new ProfileForm(this, () => ({
    ...this.options.kind,
    fields: this.options.kind.withOwn?.(this.fields) ?? this.fields,
    record: this.inEdit,
  }))

  constructor() {
    super()
    stays<LeftInEdit>(this, 'edit', {
      get: () => (this.inEdit ? { id: this.inEdit.id, values: this.inEdit.values } : this.leftInEdit),
      set: record => {
        this.leftInEdit = record
      },
    })
  }

  override init() {
    // Who looks up an account number in another app comes back to the form as it was.
    holdStill(this, () => !!this.inEdit)
  }

  private get tabId() {
    return this.options.kind.tabId ?? this.options.tab.tabId
  }

  private get fields() {
    return this.content.value?.fields ?? []
  }

  private has(field: FieldConfig) {
    const { rows, showsDocument = ({ viewFlag }) => viewFlag || !rows } = this.options.kind
    return fieldType(field) === 'document' ? showsDocument(field) : isProfileFieldShown(field)
  }

  private isFree() {
    if (this.inEdit) tell('One edit is already in Process.')
    return !this.inEdit
  }

  private updateDetails(record: ProfileStoredRecord) {
    if (!this.isFree()) return
    this.inEdit = record
    leadTo(this, 'form')
  }

  /** Nothing typed survives: the section is read again. */
  private cancelUpdate = () => {
    const place = Math.max(0, this.content.value!.records.indexOf(this.inEdit!))
    this.inEdit = undefined
    this.form.reset()
    this.content.load()
    leadTo(this, `.profile-record:nth-of-type(${place + 1})`)
  }

  private changeTo(values: ProfileValues): ProfileChange {
    const { section, approval, kind } = this.options
    return {
      tabId: this.tabId,
      sectionId: section.sectionId,
      role: this.content.value!.role,
      approval: approval!,
      row: kind.rows && this.inEdit,
      values,
    }
  }

  /** True where the server took the change. */
  private async told({ isSaved, title, message }: ProfileOutcome) {
    await tell(message, title)
    if (isSaved) this.options.onSaved?.()
    return isSaved
  }

  private save = async () => {
    const { rows, isProof } = this.options.kind
    if (!this.form.check() || (rows && isProof && !(await this.form.mayReplace()))) return
    const changes = configuredIn(this.fields, this.form.changes)
    if (!Object.keys(changes).length) return tell('No Changes were made!').then(this.cancelUpdate)
    const { save = usualSave, staysInEdit } = this.options.kind
    const outcome = await this.form.send(() => save(this.changeTo(changes), this.inEdit))
    if (!(await this.told(outcome))) return
    if (staysInEdit?.(this.fields)) this.form.markSent()
    else this.cancelUpdate()
  }

  private delete = async () => {
    const question = { title: t('Confirm?'), message: t('Are you sure you want to delete this?') }
    if (!(await confirm({ ...question, btnText: t('Delete'), isDanger: true }))) return
    const outcome = await deleteBankDetails(this.changeTo(blanksOf(this.fields)))
    if (await this.told(outcome)) this.cancelUpdate()
  }

  private async add(popup: AddPopup) {
    if (!this.isFree()) return
    const { section, kind, approval } = this.options
    const { role, fields } = this.content.value!
    const title = t('Add {name}', { name: t(section.name) })
    const options = { title, tabId: this.tabId, section, kind, fields, role, approval: approval! }
    if (await showPopup(popup, options)) this.options.onSaved?.()
    this.content.load()
  }

  override render() {
    const { kind, section } = this.options
    const name = t(section.name)
    return this.content.show(({ fields, records }) => {
      if (!fields.length) return noDataState()
      if (!kind.rows) return this.card(records[0] ?? profileRecord({}), name)
      return html`
        ${records.length ? records.map((record, index) => this.card(record, `${name} ${index + 1}`)) : noDataState()}
        ${this.addButton(kind.rows.addPopup)}`
    })
  }

  private get isBusy() {
    return !this.options.approval || this.content.isLoading
  }

  private card(record: ProfileStoredRecord, name: string) {
    const { rows, isReadOnly } = this.options.kind
    if (this.inEdit && (!rows || this.inEdit === record))
      return editingCard(this.form, {
        name,
        saveLabel: t(rows ? 'Save' : 'Submit'),
        isBusy: !this.options.approval,
        onSave: this.save,
        onCancel: async () => (await mayDiscard(this)) && this.cancelUpdate(),
        onDelete: rows?.mayDelete ? this.delete : undefined,
      })
    const mayEdit = !isReadOnly && (rows?.mayDelete || this.fields.some(({ editFlag }) => editFlag))
    const onEdit = mayEdit ? () => this.updateDetails(record) : undefined
    return readingCard(this.form, { name, record, onEdit, isBusy: this.isBusy })
  }

  private addButton(popup?: AddPopup) {
    if (!popup || this.options.kind.isReadOnly || sessionVars.viewProfile) return nothing
    return html`<button class="btn btn-light" ?disabled=${this.isBusy} @click=${() => this.add(popup)}>
      <i class="bi bi-plus-lg"></i>${t('Add')}
    </button>`
  }
}
