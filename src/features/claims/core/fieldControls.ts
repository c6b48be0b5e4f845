import { repeat } from 'lit/directives/repeat.js'
import './fieldControls.css'
import { getMonthName } from '#base/dates'
import { html, type TemplateResult, t } from '#frame/view'
import { type Choice, select } from '#ui/choices'
import { dayName, toldTime } from '#ui/dayName'
import { facts } from '#ui/facts'
import { type Field, field } from '#ui/field'
import { type Currency, commaPartsThousands } from '#ui/money'
import { numeric } from '#ui/numeric'
import { searchSelect } from '#ui/searchList'
import { downloadOf } from '#ui/storedAttachment'
import type { Typing } from '#ui/typing'
import type { ClaimField, FieldKind } from './fields'
import { claimMasters } from './masters'
import { claimMoney, decimals } from './money'
import type { Voucher } from './vouchers'

/** The choices of a voucher's lists, by their fields' keys. */
export type ClaimLists = Record<string, Choice[] | undefined>

/** A list of thousands is looked through once, however often a rule asks for what is chosen. */
const indexes = new WeakMap<Choice[], Record<'values' | 'names', Map<string, Choice>>>()

function indexOf(choices: Choice[]) {
  const known = indexes.get(choices)
  if (known) return known
  // The first of a kind counts.
  const last = choices.toReversed()
  const index = {
    values: new Map(last.map(choice => [String(choice.value), choice])),
    names: new Map(last.map(choice => [choice.label.toLowerCase(), choice])),
  }
  indexes.set(choices, index)
  return index
}

/** A stored choice is its id; for some lists it is its name, in any case. */
export function chosenOf(choices: Choice[] | undefined, stored = '') {
  if (!choices) return undefined
  const { values, names } = indexOf(choices)
  return values.get(stored) ?? (stored ? names.get(stored.toLowerCase()) : undefined)
}

const months = () =>
  Array.from({ length: 12 }, (_, at) => ({ value: at + 1, label: t(getMonthName(at + 1)) }))

/** Pumps print 45.123 litres, in many countries as "45,123". */
const litres = numeric({ whole: 9, decimals: 3, hasThousands: false })

const typings: Record<string, Typing | undefined> = { AppliedUnits: litres }

const inputs: Partial<Record<FieldKind, Partial<Field>>> = {
  remark: { type: 'textarea' },
  amount: { inputMode: 'decimal', typing: numeric({ whole: 9, decimals }) },
  quantity: { inputMode: 'decimal', typing: numeric({ whole: 9, hasThousands: commaPartsThousands }) },
  date: { type: 'date' },
  time: { type: 'time' },
}

interface Control
  extends Pick<
    Field,
    | 'id'
    | 'value'
    | 'isGiven'
    | 'isRequired'
    | 'error'
    | 'min'
    | 'max'
    | 'typing'
    | 'inputMode'
    | 'note'
    | 'onLeave'
  > {
  /** Nothing before they have come. */
  choices?: Choice[]
  /** Its list narrows as one types. */
  isSearched?: boolean
  /** Its value is worked out, whatever the company allows. */
  isLocked?: boolean
  /** The label of the field that has to be filled in before this one opens. */
  waitsFor?: string
  onInput: (value: string) => void
}

/** A configured field to fill in. Its file is drawn by `Attachments`. */
export function fieldControl(
  configured: ClaimField,
  { choices, isLocked, isSearched, waitsFor, typing, ...control }: Control,
) {
  const { key, kind, isEditable } = configured
  const rule = typing ?? typings[key]
  const isDisabled = isLocked || !isEditable
  const common = { ...control, label: t(configured.label), isDisabled }
  const locked = waitsFor ? t('First choose: {field}', { field: t(waitsFor) }) : t('Filled in automatically')
  const isList = kind === 'list' || kind === 'month'
  if (waitsFor && !isList && !control.value) return field({ ...common, value: locked })
  // What has followed from the last key isn't set back by leaving the field.
  if (!isList)
    return field({ ...common, ...inputs[kind], ...(rule && { typing: rule }), onChange: undefined })
  const error = control.error && choices?.length === 0 ? t('There is nothing to choose from.') : control.error
  if (isSearched) return searchSelect({ ...common, error, choices, onChange: control.onInput })
  return select({
    ...common,
    error,
    choices: kind === 'month' ? months() : (choices ?? []),
    empty: isDisabled ? locked : t(claimMasters[key]?.first ?? 'Select'),
    onChange: control.onInput,
  })
}

const isShort = ({ kind, label }: ClaimField) =>
  ['amount', 'quantity', 'date', 'time'].includes(kind) && label.length <= 16

/**
 * The fields in their order; two short ones that follow each other share a line. A field that stays while others come and
 * go is the same element: somebody may be typing there.
 */
export const fieldRows = (fields: ClaimField[], control: (field: ClaimField) => unknown): TemplateResult =>
  html`<div class="row" ?hidden=${!fields.length}>
    ${repeat(
      fields,
      ({ key }) => key,
      field => html`<div class=${isShort(field) ? 'col-6' : 'col-12'}>${control(field)}</div>`,
    )}
  </div>`

type Readable = Pick<ClaimField, 'key' | 'label' | 'kind'>

function textOf({ key, label, kind }: Readable, value: string, { lists = {}, currency }: Reading) {
  if (kind === 'amount') return label.endsWith('%') ? value : claimMoney(value, currency)
  if (kind === 'date') return dayName(value)
  if (kind === 'time') return toldTime(value)
  if (kind === 'month') return t(getMonthName(Number(value))) || value
  return chosenOf(lists[key], value)?.label ?? value
}

interface Reading {
  lists?: ClaimLists
  /** That of the claim, where it isn't the user's own. */
  currency?: Currency
  /** Fetches a stored bill. */
  onDownload?: (name: string) => unknown
}

/** A voucher's values to read. Empty ones are left out, but for the attachment. */
export function fieldValues(fields: Readable[], values: Voucher, reading: Reading = {}) {
  const file = (name?: string) =>
    name
      ? html`<button
          class="btn btn-link btn-sm px-0"
          type="button"
          aria-label=${downloadOf(name)}
          @click=${() => reading.onDownload?.(name)}
        >
          <span class="text-truncate">${name}</span>
        </button>`
      : '–'
  const pairs = fields.map(field => {
    const value = values[field.key]
    return [field.label, field.kind === 'file' ? file(value) : value && textOf(field, value, reading)]
  })
  return html`<div class="claim-values">${facts(pairs)}</div>`
}
