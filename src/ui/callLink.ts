import { html } from 'lit'

/** A text in which one tap calls each telephone number. */
export const callLink = (text: string) =>
  text
    .split(/(\+?\d[\d ()-]{4,}\d)/)
    .map((part, at) =>
      at % 2
        ? html`<a class="btn btn-link px-0" href="tel:${part.replace(/[^\d+]/g, '')}">${part}</a>`
        : part,
    )
