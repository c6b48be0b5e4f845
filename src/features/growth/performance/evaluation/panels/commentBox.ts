import { type AnyView, html, t } from '#frame/view'
import { aborted } from '#server/errors'
import { field } from '#ui/field'
import { commentForm } from '../../shared/commentForm'
import { mayChange } from '../../shared/guard'

interface Options {
  /** Gives false where it wasn't stored, which the user has been told. */
  store: (text: string) => Promise<unknown>
  onStored: (text: string) => unknown
  /** With it the text waits where the user looks at something else before. */
  keepAs?: () => string | undefined
}

/** Where a comment on a goal is written. */
export class CommentBox {
  readonly #form
  readonly #options: Options

  constructor(host: AnyView, options: Options) {
    this.#options = options
    this.#form = commentForm(host, options.keepAs)
  }

  get isEmpty() {
    return !this.#form.values.text.trim()
  }

  /** Goes on only where the comment was stored. */
  add = async () => {
    if (!mayChange('evaluation')) throw aborted()
    const { text } = this.#form.values
    await this.#form.send(() => this.#options.store(text))
    this.#form.reset()
    await this.#options.onStored(text)
  }

  show() {
    // Only its own button asks for it: what stands around it is saved without.
    const text = { ...this.#form.bind('text'), isRequired: false }
    return html`
      ${field({ label: t('Your comment'), type: 'textarea', maxLength: 1000, ...text })}
      <button class="btn btn-light" type="button" @click=${this.add}>${t('Add comment')}</button>`
  }
}
