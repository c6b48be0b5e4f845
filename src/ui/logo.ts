import { html, type TemplateResult } from 'lit'
import { keyed } from 'lit/directives/keyed.js'

/** A company's logo for a `.logo`, in its own proportions; "K" stands for one that is missing or doesn't load. */
export const logo = (address?: string, name = ''): TemplateResult =>
  html`${
    address
      ? keyed(
          address,
          html`<img
            src=${address}
            alt=${name}
            @error=${(event: Event) => (event.target as HTMLElement).replaceWith('K')}
          />`,
        )
      : 'K'
  }`
