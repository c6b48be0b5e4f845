import { html, type TemplateResult } from 'lit'
import { t } from '#base/translate'

/** A button of the failed state. */
export const wayOut = (label: string, onClick: () => unknown) =>
  html`<button class="btn btn-light" type="button" @click=${onClick}>${label}</button>`

/** Stands in place of a page, a popup or a part that can't be shown. */
export const brokenState = (...buttons: unknown[]): TemplateResult => html`
  <section class="card state" role="alert">
    <span class="icon bg-danger-subtle text-danger-emphasis"><i class="bi bi-exclamation-triangle"></i></span>
    <h2>${t('This did not load')}</h2>
    <p>${t('Something went wrong. Please try again.')}</p>
    ${buttons}
  </section>`

let isShown = false

/** Hands the console an error that the user sees on the screen already. */
export function reportShown(error: unknown) {
  isShown = true
  reportError(error)
  isShown = false
}

/** Whether the error that is being reported is one of those. */
export const isShownAlready = () => isShown
