/*
 * Draws CIF rows for both popups and holds the wording they share for statuses, days and
 * percentages. The caller decides by RowControls what a row offers, so the drawing knows nothing
 * of who is reading; a row with empty controls is text alone.
 */
import { live } from 'lit/directives/live.js'
import { writeDay } from '#base/days'
import { html, type TemplateResult, t } from '#frame/view'
import { badge, type Tone } from '#ui/badge'
import type { Paged } from '#ui/paged'
import { dataNotFound } from '../roleList'
import type { CifRow } from './cif.server'
import { type CifStatus, cifStatusOf } from './rules'

/**
 * Keyed by every CifStatus, so a status added to that type does not compile until it has a look
 * here.
 */
export const statusLooks: Record<CifStatus, [Tone, label: string]> = {
  waiting: ['warning', 'To be approved'],
  approved: ['success', 'Approved'],
  rejected: ['danger', 'Rejected'],
  created: ['secondary', 'Not submitted yet'],
}

export const cifDay = (day?: string) => writeDay(day, 'DD-MM-YYYY')

/**
 * Compared with undefined, so that a share of 0 is still written as 0%.
 */
export const percentText = ({ percentage }: CifRow) => (percentage === undefined ? '' : `${percentage}%`)

export const cifNumbers = (rows: CifRow[]) => rows.map(({ cifNumber }) => cifNumber).join(', ')

/**
 * What is left out is not drawn: no box means no checkbox, and no buttons means none.
 */
export interface RowControls {
  box?: { isOn: boolean; isDisabled?: boolean; onChange: (isOn: boolean) => void }
  /** They keep their place: the rows must not move under the finger. */
  areButtonsHidden?: boolean
  buttons?: { label: string; sign?: TemplateResult; onClick: () => unknown }[]
}

/**
 * A missing day becomes a dash, and a date is never broken over two lines.
 */
const unbroken = (day?: string) => html`<span class="text-nowrap">${cifDay(day) || '-'}</span>`

function cifRow(row: CifRow, { box, buttons = [], areButtonsHidden }: RowControls) {
  const number = row.cifNumber || '-'
  const share = percentText(row)
  // Reads, for example, 62.5% · 01-05-2026 to 30-09-2026; without a percentage the dot goes too.
  const words = html`<span>
    <b>${number} ${badge(...statusLooks[cifStatusOf(row)])}</b>
    <small>${share && `${share} · `}${unbroken(row.cifStartDate)} ${t('to')} ${unbroken(row.cifEndDate)}</small>
  </span>`
  // The live directive compares with the box as it stands in the page and not with the value last
  // drawn. Without it, a tick that the view turns down at once would stay visible, as the drawn
  // value has not changed.
  return html`<div class="d-flex align-items-center" role="group" aria-label=${`${t('CIF')} ${number}`}>
    ${
      box
        ? html`<label class="item flex-fill px-0">
            <input
              class="form-check-input"
              type="checkbox"
              .checked=${live(box.isOn)}
              ?disabled=${box.isDisabled}
              @change=${(event: Event) => box.onChange((event.target as HTMLInputElement).checked)}
            />${words}
          </label>`
        : html`<div class="item flex-fill px-0">${words}</div>`
    }
    ${buttons.map(
      ({ label, sign, onClick }) =>
        html`<button class="btn ${areButtonsHidden ? 'invisible' : ''} ${sign ? 'btn-icon' : 'btn-link text-nowrap ps-2'}" type="button" aria-label=${t(label)} @click=${onClick}>${sign ?? t(label)}</button>`,
    )}
  </div>`
}

/** A role's CIF rows, each with the controls that its reader has. */
export const cifRows = (rows: Paged<CifRow>, controlsOf: (row: CifRow) => RowControls) =>
  rows.show(row => cifRow(row, controlsOf(row)), { empty: dataNotFound(), className: 'cif-rows' })
