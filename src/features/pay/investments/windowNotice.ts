import { html, nothing, t } from '#frame/view'
import { daySpan } from '#ui/dayName'
import { investments, isOpen } from './store'

/** Says whether the declaration can be changed, and between which days. */
export function windowNotice() {
  const { period } = investments().value
  const isNow = isOpen()
  if (!period || isNow === undefined) return nothing
  return html`<p class="box" role="note">
    ${isNow ? html`<i class="bi bi-calendar-check"></i>` : html`<i class="bi bi-lock"></i>`}
    <span>
      <b>${isNow ? t('The declaration window is open') : t('The declaration window is closed')}</b>
      <small>${daySpan(period.FromDate, period.ToDate)}</small>
    </span>
  </p>`
}
