import { html, type TemplateResult } from 'lit'
import { t } from '#base/translate'

/** A row of a `list-group` that leads on. It translates its texts. */
export const actionRow = (
  sign: TemplateResult,
  title: string,
  detail: string,
  onClick: () => unknown,
) => html`
  <button class="list-group-item list-group-item-action" type="button" @click=${onClick}>
    <span class="icon">${sign}</span>
    <span><b>${t(title)}</b><small>${t(detail)}</small></span>
    <i class="bi bi-chevron-right"></i>
  </button>`
