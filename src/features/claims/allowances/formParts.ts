/*
 * Small templates that the claim forms share: heading, notes, notice, history button and the bar
 * with the actions. They keep no state and draw what they are given. The submit button comes from
 * the caller, who also decides when it is enabled.
 */
import '../core/fieldControls.css'
import { backButtonHandler } from '#frame/back'
import { html, nothing, type TemplateResult, t } from '#frame/view'
import { section } from '#ui/section'

/** Names the claim that a page is for. */
export const typeHeading = (sign: TemplateResult, name: string, beside: unknown = nothing) => html`
  <section class="card">
    <div class="item">
      <span class="icon">${sign}</span>
      <span class="d-flex flex-fill flex-wrap justify-content-between gap-1"><b>${name}</b>${beside}</span>
    </div>
  </section>`

/**
 * The notes are translated here, so they are passed as they are, but a title of one's own must
 * come translated. Missing or empty notes draw no section.
 */
export const notesCard = (notes: string | undefined, title = t('Notes')) =>
  notes ? section({ title }, html`<p class="card card-body small mb-0">${t(notes)}</p>`) : nothing

/** Why a form can't be filled in. */
export const barNotice = (message: string) =>
  html`<p class="box bg-warning-subtle text-warning-emphasis py-2" role="status">${t(message)}</p>`

/**
 * The type keeps the button from submitting a form around it.
 */
export const viewReimbursement = (open: () => unknown) => html`
  <button class="btn btn-link" type="button" @click=${open}>
    <i class="bi bi-receipt"></i>${t('View Reimbursement')}
  </button>`

/** `above` stays in sight with the buttons. */
export const backAnd = (submitButton: TemplateResult, above: unknown = nothing) => html`
  <section class="app-actions stack">
    ${above}
    <div class="d-flex flex-wrap gap-2">
      <button class="btn btn-light px-3 flex-fill" @click=${backButtonHandler}>${t('Back')}</button>
      ${submitButton}
    </div>
  </section>`
