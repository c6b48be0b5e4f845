import { type Day, today } from '#base/days'
import { textMessages } from '#base/texts'
import { type AnyView, t } from '#frame/view'
import { asGiven, id, isSameId } from '#server/read'
import type { Attachments } from '#ui/attachments'
import { dayText } from '#ui/dayName'
import { Following } from '#ui/following'
import { type Faults, Form } from '#ui/form'
import { type Flow, separatedEmployeeCode } from '../flow'
import type { SeparationLetter } from '../letters'
import { showAlertDialog } from '../parts'
import type { SeparationDetails, SeparationStoredRecord } from '../separation.server'
import { separationFile } from './attachment'
import {
  checkIfAbsconding,
  endOfNotice,
  leadingNumber,
  limitFault,
  limitsOf,
  relievingKey,
  settingsOf,
} from './dates'
import {
  boundValues,
  keys,
  missingText,
  recordFile,
  type SeparationField,
  type SeparationValues,
  separationFields,
} from './fields'
import { getESeparationReasons, type Option, type SeparationConfiguration } from './forms.server'
import type { SeparationKind } from './kinds'
import { type Notice, noticeOf, recover, waive } from './notice'

/** Any form of a separation: the company's fields, their values, and what follows from them. */
export class SeparationForm {
  readonly host: AnyView
  readonly flow: Flow
  readonly kind: SeparationKind
  readonly details: SeparationDetails
  readonly stored: SeparationStoredRecord
  readonly entries: Form<SeparationValues>
  readonly reasons: Following<string, Option[]>
  readonly files = new Map<string, Attachments<SeparationLetter>>()
  /** The server's answer to the date picked last, until it is there. */
  picking?: Promise<boolean>
  /** The dates on which it has yet to answer. */
  readonly #picked = new Map<string, Day>()
  /** Who stays away was last there on a day that doesn't follow from the notice. */
  #chosenLastDay?: Day
  /** A rejection needs the remarks, whatever the company's form asks for. */
  isRejection = false
  /** The list of the separation types. */
  readonly typeKey: string
  readonly #fields: SeparationField[]
  readonly #settings: ReturnType<typeof settingsOf>
  readonly #start: SeparationValues

  constructor(
    host: AnyView,
    flow: Flow,
    kind: SeparationKind,
    configuration: SeparationConfiguration,
    details: SeparationDetails,
  ) {
    this.host = host
    this.flow = flow
    this.kind = kind
    this.details = details
    this.stored = details[kind.record]
    this.#fields = separationFields(configuration.fields)
    this.#settings = settingsOf(configuration.intendedLWDConfigs)

    const lists = this.#fields.filter(({ fieldType }) => fieldType === 'list').map(({ key }) => key)
    this.typeKey = (kind.notice === 'filing' && !lists.includes(keys.type) && lists[0]) || keys.type
    const start = boundValues(this.#fields, this.stored)
    const [onlyType, otherType] = details.separationTypes
    if (onlyType && !otherType) start[this.typeKey] ||= String(onlyType.id)
    if (this.stored.id) start[this.typeKey] ||= String(this.stored.separationType)
    start[keys.disclaimer] = !!this.stored.id
    start[keys.condition] = start[keys.waiver] ? waive : recover
    this.#start = start
    this.entries = new Form(host, start, () => this.#faults(), {
      title: textMessages.messageTitle.ohSnapTitle,
      // It waits for the return from its checklist.
      keepAs: () => `separation ${[flow.kind, separatedEmployeeCode(flow), kind.record, this.stored.id]}`,
    })

    this.reasons = new Following(
      host,
      () => keys.reason in start && this.text(this.typeKey),
      getESeparationReasons,
    )
    for (const field of this.#fields.filter(({ fieldType }) => fieldType === 'file')) {
      const options = { stored: recordFile(field, this.stored), replaces: kind.replacesFile }
      this.files.set(field.key, separationFile(host, separatedEmployeeCode(flow), options))
    }
  }

  /** Those that stand now; no other is checked or sent. */
  get fields() {
    const hidesWaiverFile = this.kind.notice && !this.entries.values[keys.waiver]
    return this.#fields.filter(({ key }) => key !== keys.waiverFile || !hidesWaiverFile)
  }

  get disclaimer() {
    return this.kind.notice === 'filing' ? this.#settings.disclaimerMsg : ''
  }

  /** What a field shows, be it entered or worked out. */
  text(key: string): string {
    if (key === keys.recovered) return String(this.notice.recovered ?? '')
    if (key === keys.served) return String(this.notice.served ?? '')
    return String(this.entries.values[key] ?? '')
  }

  isFixed({ key, isReadOnly }: SeparationField) {
    return isReadOnly || key === keys.served || key === keys.recovered
  }

  /** What a list offers. */
  offered({ key, options }: SeparationField): Option[] {
    if (key === this.typeKey) return this.details.separationTypes
    return key === keys.reason ? (this.reasons.value ?? []) : options
  }

  get #type() {
    return this.details.separationTypes.find(({ id }) => isSameId(id, this.text(this.typeKey)))
  }

  get #period() {
    return leadingNumber(this.entries.values[keys.period] ?? this.stored.noticePeriod)
  }

  /** A revoke that isn't filed yet repeats the values of a resignation that is. */
  #isAsFiled(...names: string[]) {
    return !!this.details.fieldData.id && names.every(key => this.entries.values[key] === this.#start[key])
  }

  get notice(): Notice {
    const { stored, kind, details } = this
    const { values } = this.entries
    const relieving = relievingKey(values)
    const settled = { served: stored.noticeDaysToBeServed, isConditional: false }
    if (!kind.notice) return { ...settled, recovered: 0 }
    // What an earlier approver has settled stands until its grounds change.
    if (this.#isAsFiled(keys.resigned, relieving, keys.period, keys.waiver, this.typeKey))
      return { ...settled, recovered: stored.noticeDaysToBeRecovered }
    const terms = {
      resigned: this.#resigned,
      relieved: this.text(relieving),
      period: this.#period,
      isWaived: !!values[keys.waiver],
      isRetirement: /retire/i.test(this.#type?.name ?? ''),
      condition: this.text(keys.condition),
    }
    return noticeOf(terms, kind.notice === 'review' ? { stored, asked: details.validateSelfData } : undefined)
  }

  /** The days of the notice that are neither served nor paid for, since somebody waives them. */
  get waivedDays() {
    const { served = Number.NaN, recovered, isConditional } = this.notice
    const { values } = this.entries
    const isWaived = isConditional ? this.text(keys.condition) === waive : values[keys.waiver]
    const period = isConditional ? this.stored.noticePeriod : this.#period
    return isWaived && !recovered ? Math.max((period ?? 0) - served, 0) || 0 : 0
  }

  /** Who resigns only asks for it. */
  get hopesForWaiver() {
    return this.flow.kind === 'own' && !this.details.fieldData.id && !!this.entries.values[keys.waiver]
  }

  /** What its boxes say, ticked or left as they were. That of the waiver speaks by its days. */
  get boxesInWords() {
    return this.fields
      .filter(({ key, fieldType }) => fieldType === 'check' && key !== keys.waiver)
      .map(({ key, label }) => `${t(label)}: ${t(this.entries.values[key] ? 'Yes' : 'No')}.`)
  }

  /** The last day at work, which an approver may have changed. */
  get endInWords() {
    const end = relievingKey(this.entries.values)
    const field = this.fields.find(({ key }) => key === end)
    return field && this.text(end) ? [`${t(field.label)}: ${dayText(this.text(end))}.`] : []
  }

  get #resigned() {
    return String(this.entries.values[keys.resigned] ?? this.stored.dateOfResignation ?? '')
  }

  limits(key: string) {
    if (!this.kind.dateCheck) return {}
    const settings = this.#settings
    const daysBack = settings[this.kind.backDating]
    return limitsOf(key, this.#resigned, { settings, daysBack, type: this.#type, today: today() })
  }

  /** A filed date stays good as time passes. */
  dateFault(field: SeparationField) {
    const { key, label } = field
    const grounds = key === keys.resigned ? [] : [keys.resigned, this.typeKey]
    if (this.isFixed(field) || this.#isAsFiled(key, ...grounds)) return
    return limitFault(label, this.text(key), this.limits(key))
  }

  #faultOf(field: SeparationField) {
    const { key, fieldType, isMandatory } = field
    if (this.isFixed(field) || fieldType === 'letter') return
    const value = fieldType === 'file' ? !!this.files.get(key)!.list.length : this.entries.values[key]!
    return (isMandatory && missingText(field, value)) || (fieldType === 'date' && this.dateFault(field))
  }

  #faults(): Faults<SeparationValues> {
    const isUnsaid = this.isRejection && !this.text(keys.remarks).trim()
    return {
      ...Object.fromEntries(this.fields.map(field => [field.key, this.#faultOf(field)])),
      ...(isUnsaid && { [keys.remarks]: textMessages.messages.eResignRemarks }),
      [keys.disclaimer]:
        this.disclaimer && !this.entries.values[keys.disclaimer] && 'Please accept the disclaimer.',
    }
  }

  setType(chosen: string) {
    const wasAbsconding = checkIfAbsconding(this.#type)
    this.entries.set({ [this.typeKey]: chosen, [keys.reason]: '' })
    if (wasAbsconding !== checkIfAbsconding(this.#type)) this.#setLastWorkingDate()
  }

  /** Until the conditional approval stands, the choice that it will start on follows the waiver. */
  setWaiver(isOn: boolean) {
    if (!this.notice.isConditional) this.entries.set({ [keys.condition]: isOn ? waive : recover })
    this.entries.set({ [keys.waiver]: isOn })
  }

  /** What a date's field shows: what was picked last, also while nobody knows whether it may stand. */
  shownDate(key: string) {
    return this.#picked.get(key) ?? this.text(key)
  }

  pick(key: string, day: Day) {
    this.#picked.set(key, day)
    this.host.requestUpdate()
  }

  letGoPicked(key: string, day: Day) {
    if (this.#picked.get(key) === day) this.#picked.delete(key)
    this.host.requestUpdate()
  }

  setDate(key: string, day: Day) {
    this.entries.set({ [key]: day })
    if (key === keys.resigned) this.#setLastWorkingDate()
    else if (key === keys.intendedLastDay) this.#setAlike(relievingKey(this.entries.values), day)
    else if (key === relievingKey(this.entries.values)) {
      this.#chosenLastDay = day
      this.#setAlike(keys.intendedLastDay, day)
    }
  }

  /** The intended last working day is the last one that is asked for, and the days of notice go by it. */
  #setAlike(key: string, day: Day) {
    const field = this.#fields.find(one => one.key === key)
    if (field && !this.isFixed(field) && this.kind.notice) this.entries.set({ [key]: day })
  }

  #setLastWorkingDate() {
    const end = endOfNotice(this.#resigned, this.#period)
    if (!end || !this.kind.notice) return
    const isTooLate = checkIfAbsconding(this.#type) && end > today()
    const chosen = this.#chosenLastDay && this.#chosenLastDay <= today() ? this.#chosenLastDay : undefined
    const day = isTooLate ? (chosen ?? today()) : end
    const relieving = relievingKey(this.entries.values)
    this.entries.set({ [relieving]: day })
    this.#setAlike(keys.intendedLastDay, day)
    if (relieving === keys.lastDay && this.kind.notice === 'filing')
      this.entries.set({ [keys.superannuation]: day })
    if (isTooLate && !chosen)
      showAlertDialog(
        `${t('Please select date between today and date of resignation for relieving date')}\n${t('The last working day is set to today. If the employee was last at work on an earlier day, please enter that day.')}`,
      )
  }

  #sent(field: SeparationField) {
    const { key, fieldType } = field
    if (fieldType === 'check') return this.entries.values[key]
    const text = this.text(key).trim()
    if (fieldType !== 'list') return text
    return asGiven(text, [...this.offered(field).map(({ id }) => id), id(this.stored.values[key])])
  }

  /** The values under the fields' names; a file goes as its stored name and its address. */
  get body() {
    const body: Record<string, unknown> = {}
    for (const field of this.fields) {
      const { key, name, fieldType } = field
      if (fieldType === 'letter') continue
      if (fieldType === 'file') {
        const [file] = this.files.get(key)!.data
        body[name] = file?.name ?? ''
        if (!this.kind.replacesFile) body[`${name}Url`] = file?.address ?? ''
      } else body[name] = this.#sent(field)
    }
    if (this.disclaimer) body.isDisclaimerAccepted = this.entries.values[keys.disclaimer]
    if (this.notice.isConditional) body.conditionApproval = Number(this.text(keys.condition))
    return body
  }
}
