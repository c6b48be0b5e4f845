import { type AnyView, html, t } from '#frame/view'
import { sheet } from '#ui/sheet'

/** A few paragraphs to read; they are translated here. */
export const noteSheet = (view: AnyView, title: string, paragraphs: string[]) =>
  sheet(view, {
    title: t(title),
    body: paragraphs.map(paragraph => html`<p>${t(paragraph)}</p>`),
    foot: html`<button class="btn btn-primary w-100" @click=${() => view.close()}>${t('Ok')}</button>`,
  })
