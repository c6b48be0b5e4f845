import { html, nothing, type TemplateResult } from 'lit'
import { t } from '#base/translate'
import { toldDay } from './dayName'
import { facts } from './facts'
import { table } from './table'

export type ComparedFields = Record<string, unknown>

/** The fields of the old record whose values differ exactly, with the new values and the old ones. */
export function compareObj(
  before: ComparedFields,
  after: ComparedFields,
): { new_Ob?: ComparedFields; old?: ComparedFields } {
  const names = Object.keys(before)
  if (!names.length) return {}
  const changed = names.filter(name => before[name] !== after[name])
  const pick = (record: ComparedFields) => Object.fromEntries(changed.map(name => [name, record[name]]))
  return { new_Ob: pick(after), old: pick(before) }
}

interface Naming {
  /** What a field is called, by its name in small letters or as it stands. */
  labels?: Record<string, string>
  /** The names of fields that nobody sees. */
  hidden?: string[]
}

/** "PinCode" as "Pin Code" where no label is known. */
const labelOf = (name: string, { labels }: Naming = {}) =>
  labels?.[name] || name.replace(/([a-z])([A-Z])/g, '$1 $2')

const isHidden = (name: string, { hidden }: Naming) =>
  !!hidden && (hidden.includes(name) || hidden.includes(name.toLowerCase()))

const shownFields = (record: ComparedFields, naming: Naming) =>
  Object.entries(record).filter(([name]) => !isHidden(name, naming))

/** The servers write a record's dates with the day first. */
const isDate = /^\d\d?[-/]\d\d?[-/]\d{4}$/

function shown(name: string, value: unknown) {
  const text = String(value ?? '')
  if (!text || (name === 'PinCode' && text === '0')) return '-'
  return isDate.test(text) ? toldDay(text) : text
}

/** The values of a record, each under its label. */
export const fieldList = (record: ComparedFields, naming: Naming): TemplateResult =>
  facts(shownFields(record, naming).map(([name, value]) => [labelOf(name, naming), shown(name, value)]))

/** A record begins with what tells it apart from its likes: whose passport it is, say. */
const tellingFields = 3

/** What has changed in a record, field by field, below what tells which one it is; a field that was added counts too. */
export function comparison(before: ComparedFields, after: ComparedFields, naming: Naming): TemplateResult {
  const kept = shownFields(before, naming)
    .filter(([name, value]) => shown(name, value) !== '-' && value === after[name])
    .slice(0, tellingFields)
  const none = Object.fromEntries(Object.keys(after).map(name => [name, undefined]))
  const { new_Ob = {}, old = {} } = compareObj({ ...none, ...before }, after)
  return html`${kept.length ? html`<div class="mb-4">${fieldList(Object.fromEntries(kept), naming)}</div>` : nothing}
  <div class="list-group">
    ${shownFields(new_Ob, naming).map(
      ([name, value]) => html`
        <section class="list-group-item d-block px-0" aria-label=${t(labelOf(name, naming))}>
          <h3 class="h2 mb-1">${t(labelOf(name, naming))}</h3>
          ${facts({ 'Old data': shown(name, old[name]), 'Updated data': shown(name, value) })}
        </section>`,
    )}
  </div>`
}

/** Records below each other, with the first one's fields as columns. */
export function recordTable(records: ComparedFields[], naming: Naming): TemplateResult {
  const names = shownFields(records[0] ?? {}, naming).map(([name]) => name)
  return table<ComparedFields>({
    label: t('Records'),
    rows: records,
    columns: names.map(name => ({
      label: t(labelOf(name, naming)),
      cell: record => shown(name, record[name]),
    })),
  })
}
