import { writeDay } from '#frame/days'
import { html, nothing, t } from '#frame/view'
import { investments } from './store'

/** Says whether the declaration can be changed, and between which days. */
export function windowNotice() {
  const { period } = investments().value
  if (!period) return nothing
  const days = [period.FromDate, period.ToDate].map(day => writeDay(day, 'D MMM YYYY')).filter(Boolean)
  return html`<p class="box" role="note">
    ${period.IsOpen ? html`<i class="bi bi-calendar-check"></i>` : html`<i class="bi bi-lock"></i>`}
    <span>
      <b>${period.IsOpen ? t('The declaration window is open') : t('The declaration window is closed')}</b>
      <small>${days.join(' – ')}</small>
    </span>
  </p>`
}
