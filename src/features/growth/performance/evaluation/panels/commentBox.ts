import { oneAtATime } from '#base/oneAtATime'
import { type AnyView, html, t } from '#frame/view'
import { field } from '#ui/field'
import { commentForm } from '../../shared/commentForm'
import { mayChange } from '../../shared/guard'

/** Where a comment on a goal is written. The text stays until `store` gives true. */
export class CommentBox {
  readonly #form
  readonly #store: (text: string) => Promise<boolean>

  /** With `keepAs` the text waits where the user looks at something else before. */
  constructor(host: AnyView, store: (text: string) => Promise<boolean>, keepAs?: () => string | undefined) {
    this.#store = store
    this.#form = commentForm(host, keepAs)
  }

  get isEmpty() {
    return !this.#form.values.text.trim()
  }

  /** Gives whether the comment was stored. */
  async add() {
    const isStored =
      mayChange('evaluation') && this.#form.check() && (await this.#store(this.#form.values.text))
    if (isStored) this.#form.reset()
    return isStored
  }

  readonly #addOnce = oneAtATime(() => this.add())

  show() {
    return html`
      ${field({ label: t('Your comment'), type: 'textarea', maxLength: 1000, ...this.#form.bind('text') })}
      <button class="btn btn-light" type="button" @click=${this.#addOnce}>${t('Add comment')}</button>`
  }
}
