/*
 * Turns what the sheet knows into pieces of the view: a coloured badge for a status, the statuses
 * to choose from, and a notice for a day that is closed. The functions keep no state of their own;
 * they read the sheet's `legend` and `lock`, or take the result of `meaningOf`. `markChoices` must
 * not run before the legend has its value, as it reads it unchecked.
 */
import { textMessages } from '#base/texts'
import { html, nothing, type TemplateResult, t } from '#frame/view'
import { isNone } from '#server/errors'
import type { DayStatus } from '#ui/monthCalendar'
import { type AttendanceSheet, meaningOf } from './sheet'

/** 1 person, 12 people */
export const peopleText = (count: number) => `${count} ${count === 1 ? t('person') : t('people')}`

/**
 * Statuses without an entry, such as `off` or the empty one of an unknown code, get the neutral
 * colours in `markBadge`.
 */
const colours: Partial<Record<DayStatus | '', string>> = {
  present: 'bg-success-subtle text-success-emphasis',
  absent: 'bg-danger-subtle text-danger-emphasis',
  leave: 'bg-info-subtle text-info-emphasis',
  holiday: 'bg-warning-subtle text-warning-emphasis',
}

export const markBadge = ({ label, status }: ReturnType<typeof meaningOf>): TemplateResult =>
  html`<span class="badge ${colours[status] ?? 'bg-body-secondary text-body'}">${label}</span>`

/** The statuses that may be given. */
export const markChoices = ({ legend, allowedMarking }: AttendanceSheet) =>
  allowedMarking.map(code => ({ value: code, label: meaningOf(legend.value!, code).label }))

/** Says why the day on show can't be marked. */
export function lockNotice(sheet: AttendanceSheet): TemplateResult | typeof nothing {
  const { lock } = sheet
  if (lock.error && !isNone(lock.error))
    return html`<p class="box bg-danger-subtle text-danger-emphasis mb-2" role="alert">
      <span class="flex-fill">${t('Unable to fetch details, please try again')}</span>
      <button class="btn btn-link" @click=${lock.load}>${t('Retry')}</button>
    </p>`
  // `isOpen` is false as long as the lock has no value, so without the test for loading an open
  // day would first be announced as closed.
  if (lock.isLoading || sheet.isOpen()) return nothing
  return html`<p class="box mb-2"><i class="bi bi-lock"></i>${t(lock.reason || textMessages.messageSubject.cantMarkAttendence)}</p>`
}
