import { html, nothing, t } from '#frame/view'

/** A detail that goes with a pledge, and the way to correct it. */
export const detailRow = (label: string, value: string, onChange?: () => unknown) => html`
  <div class="item flex-wrap p-0" role="group" aria-label=${label}>
    <span><small>${label}</small><b>${value || t('Not given')}</b></span>
    ${onChange ? html`<button class="btn btn-light" @click=${onChange}>${value ? t('Change') : t('Add')}</button>` : nothing}
  </div>`
