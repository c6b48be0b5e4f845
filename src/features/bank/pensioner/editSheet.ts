import { type AnyView, html, type TemplateResult, t } from '#frame/view'
import { sheet } from '#ui/sheet'

interface EditSheet {
  title: string
  body: TemplateResult
  /** Without it there is nothing to save yet. */
  save?: () => unknown
  saveText?: string
}

/** A form with the buttons that send it and leave it. */
export const editSheet = (popup: AnyView, { title, body, save, saveText = t('Save') }: EditSheet) =>
  sheet(popup, {
    title,
    body,
    onSubmit: () => save?.(),
    foot:
      save &&
      html`<div class="d-flex gap-2">
        <button class="btn btn-light flex-fill" type="button" @click=${() => popup.close()}>${t('Cancel')}</button>
        <button class="btn btn-primary flex-fill">${saveText}</button>
      </div>`,
  })
