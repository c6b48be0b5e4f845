import { html, nothing, type TemplateResult } from 'lit'
import { t } from '#base/translate'
import { type Address, navigate } from '#frame/pages'
import { icon } from '#ui/icon'

interface Entry {
  label: string
  icon: TemplateResult
  /** A page, or what to do. Without it the entry is disabled. */
  lead?: Address | (() => unknown)
  detail?: string
  /** What waits for the user there. */
  count?: number
}

/** The ways on from a dashboard. */
export const dashboardLinks = (entries: Entry[]): TemplateResult => html`<div class="list-group">
  ${entries.map(
    ({ label, icon, lead, detail, count }) => html`<button
      class="list-group-item list-group-item-action ${lead ? '' : 'opacity-50'}"
      ?disabled=${!lead}
      @click=${typeof lead === 'string' ? () => navigate(lead) : lead}
    >
      <span class="icon">${icon}</span>
      <span><b>${t(label)}</b>${detail ? html`<small>${t(detail)}</small>` : nothing}</span>
      ${count ? html`<span class="count">${count}</span>` : nothing}
      <i class="bi bi-chevron-right"></i>
    </button>`,
  )}
</div>`

export const addGoals: Entry = {
  label: 'Add goals',
  detail: 'Choose a sheet to fill',
  icon: icon('plus-circle'),
  lead: 'addEditGoals',
}
