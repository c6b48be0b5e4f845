import './fold.css'
import { html, type TemplateResult } from 'lit'

/** A part of a sheet under a heading that opens and closes it. With `onToggle` the screen decides whether it is open. */
export function fold(
  title: string,
  content: TemplateResult | TemplateResult[],
  isOpen = true,
  onToggle?: () => void,
): TemplateResult {
  const toggle = (event: Event) => {
    event.preventDefault()
    onToggle?.()
  }
  return html`<details class="fold" ?open=${isOpen}>
    <summary class="head" @click=${onToggle && toggle}>
      <h2>${title}</h2>
      <i class="bi bi-chevron-down"></i>
    </summary>
    ${content}
  </details>`
}
