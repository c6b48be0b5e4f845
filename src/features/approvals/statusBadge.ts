/*
 * Draws the state of a request as a coloured label, or nothing where the record has no state.
 */
import { html, nothing, type TemplateResult, t } from '#frame/view'
import type { ApprovalRecord, Status } from './record'

/**
 * The first entry becomes part of class names: 'warning' gives `bg-warning-subtle` and
 * `text-warning-emphasis`.
 */
const states: Record<Status, [color: string, text: string]> = {
  Pending: ['warning', 'Pending'],
  Approved: ['success', 'Approved'],
  Rejected: ['danger', 'Rejected'],
  Returned: ['warning', 'Returned'],
  Canceled: ['secondary', 'Cancelled'],
}

/**
 * Translates the text itself, so callers pass it untranslated.
 */
export const badge = (color: string, text: string): TemplateResult =>
  html`<span class="badge bg-${color}-subtle text-${color}-emphasis">${t(text)}</span>`

/** Where a request stands. */
export const statusBadge = ({ approvalStatusString: status }: ApprovalRecord) =>
  status ? badge(...states[status]) : nothing
