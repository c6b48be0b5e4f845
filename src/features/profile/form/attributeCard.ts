/*
 * Turns attribute rows into one read-only card of label and value pairs, or into the no-data state
 * where there are none.
 */
import { html, t } from '#frame/view'
import { facts } from '#ui/facts'
import { noDataState } from '../openTab'
import type { AttributeRow } from '../profile.server'

/** Labels and values that nobody changes here. */
export function attributeCard(rows: AttributeRow[]) {
  if (!rows.length) return noDataState()
  // The value goes through `t`; the label is handed on as it came.
  const pairs = rows.map(row => [row.attributeTypeDescription, t(row.attributeTypeUnitDescription)])
  return html`<div class="card card-body profile-record">${facts(pairs, { missing: t('Not given') })}</div>`
}
