import { richText } from '#frame/richText'
import { html, nothing, t, View } from '#frame/view'
import { documentButton } from '#ui/documents'
import { sheet } from '#ui/sheet'
import { Fetched } from '#ui/states'

export interface Article {
  heading?: string
  /** Formatted text. */
  text?: string
  /** The address of a document that belongs to it. */
  document?: string
}

/** A policy, an answer or a piece of news, as a whole. */
export default class HandbookArticle extends View<{ title: string; read: () => Promise<Article> }> {
  private article = new Fetched(this, () => this.options.read())

  override render() {
    return sheet(this, {
      title: this.options.title,
      body: this.article.show(
        ({ heading, text, document }) => html`
          ${heading ? html`<h2 class="mb-2">${heading}</h2>` : nothing}
          ${text ? html`<div class="mb-3">${richText(text)}</div>` : nothing}
          ${heading || text || document ? nothing : html`<p>${t('Nothing has been written here yet.')}</p>`}
          ${document ? documentButton(document) : nothing}`,
      ),
    })
  }
}
