import { type AnyView, html, nothing, type TemplateResult, t } from '#frame/view'
import { sheet } from '#ui/sheet'
import type { Steps } from '#ui/steps'

interface StepSheet {
  title: string
  body: TemplateResult
  nextText: string
  /** Without it the step can't be left forwards yet. */
  next?: () => unknown
  /** In place of the way to the step before. */
  back?: { text: string; go: () => unknown }
}

/** A dialog that goes step by step. */
export function stepSheet<Name extends string>(popup: AnyView, steps: Steps<Name>, options: StepSheet) {
  const { title, body, nextText, next } = options
  const back = options.back ?? (steps.index ? { text: t('Back'), go: steps.back } : undefined)
  return sheet(popup, {
    title,
    body: [steps.show(), body],
    onSubmit: () => next?.(),
    foot: html`<div class="d-flex gap-2">
      ${back ? html`<button class="btn btn-light flex-fill" type="button" @click=${back.go}>${back.text}</button>` : nothing}
      <button class="btn btn-primary flex-fill" ?disabled=${!next}>${nextText}</button>
    </div>`,
  })
}
