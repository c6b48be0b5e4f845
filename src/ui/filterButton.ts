import { html, nothing, type TemplateResult, t } from '#frame/view'

/** Opens a list's filters, and says how many are in force. */
export const filterButton = (count: number, open: () => unknown): TemplateResult => html`
  <button
    class="btn btn-icon ${count ? 'text-primary' : ''}"
    type="button"
    aria-label=${count ? `${t('Filters')}: ${count}` : t('Filters')}
    @click=${open}
  >
    <i class="bi bi-funnel"></i>${count ? html`<span class="count">${count}</span>` : nothing}
  </button>`

/** A search box with buttons at its end. */
export const searchRow = (search: unknown, ...buttons: TemplateResult[]): TemplateResult =>
  html`<div class="d-flex align-items-start gap-1"><div class="flex-fill">${search}</div>${buttons}</div>`
