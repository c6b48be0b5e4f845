/*
 * Renders a card on the browser's own details element, so folding needs no handler and no state
 * here; `isOpen` only sets the open attribute at rendering, and counts as false when left out.
 */
import './foldingCard.css'
import { html, type TemplateResult } from '#frame/view'

interface Head {
  picture: TemplateResult
  title: string
  detail: string
  isOpen?: boolean
}

/** A card that a tap on its head opens and closes. */
export const foldingCard = (
  { picture, title, detail, isOpen = false }: Head,
  content: TemplateResult,
) => html`
  <details class="card folding-card" aria-label=${title} ?open=${isOpen}>
    <summary class="item">
      ${picture}<span><b>${title}</b><small>${detail}</small></span>
      <i class="bi bi-chevron-down"></i>
    </summary>
    <div class="card-body pt-0 stack">${content}</div>
  </details>`
