/*
 * Renders a picture from a server along with a substitute that is always in the markup. The image
 * is left out for an empty address or one ending in the file name NA.jpg, and takes itself away if
 * it fails to load, so the substitute remains.
 */
import './rewards.css'
import { html, nothing, type TemplateResult } from 'lit'
import { keyed } from 'lit/directives/keyed.js'

/**
 * Removes the element behind lit's back. That is why the image is keyed by its address: a new
 * address creates a new element instead of updating the removed one.
 */
const remove = (event: Event) => (event.target as HTMLElement).remove()

/** A server's picture; `substitute` shows where there is none or it fails. */
export const picture = (address: string, substitute: TemplateResult, className: string): TemplateResult =>
  html`<span class="rnr-picture ${className}" aria-hidden="true"
    >${
      address && !/(^|\/)NA\.jpg$/i.test(address)
        ? keyed(address, html`<img src=${address} alt="" loading="lazy" @error=${remove} />`)
        : nothing
    }${substitute}</span
  >`

export const badgePicture = (address: string) => picture(address, html`<i class="bi bi-award"></i>`, 'icon')
