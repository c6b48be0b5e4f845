import './fold.css'
import { html, type TemplateResult } from 'lit'

/** A part of a sheet under a heading that opens and closes it. */
export const fold = (
  title: string,
  content: TemplateResult | TemplateResult[],
  isOpen = true,
): TemplateResult =>
  html`<details class="fold" ?open=${isOpen}>
    <summary class="head">
      <h2>${title}</h2>
      <i class="bi bi-chevron-down"></i>
    </summary>
    ${content}
  </details>`
