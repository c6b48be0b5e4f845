import { html } from 'lit'

/** A text in which no line ends within a year such as "2026-2027". */
export const wholeYears = (text: string) =>
  text
    .split(/(\d{4}-\d{4})/)
    .map((part, index) => (index % 2 ? html`<span class="text-nowrap">${part}</span>` : part))
