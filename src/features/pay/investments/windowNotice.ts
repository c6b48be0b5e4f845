import { html, nothing, t } from '#frame/view'
import { daySpan } from '#ui/dayName'
import { investments } from './store'

/** Says whether the declaration can be changed, and between which days. */
export function windowNotice() {
  const { period } = investments().value
  if (period?.IsOpen === undefined) return nothing
  return html`<p class="box" role="note">
    ${period.IsOpen ? html`<i class="bi bi-calendar-check"></i>` : html`<i class="bi bi-lock"></i>`}
    <span>
      <b>${period.IsOpen ? t('The declaration window is open') : t('The declaration window is closed')}</b>
      <small>${daySpan(period.FromDate, period.ToDate)}</small>
    </span>
  </p>`
}
