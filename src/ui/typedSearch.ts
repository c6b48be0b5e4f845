import type { TemplateResult } from 'lit'
import { after } from '#base/scope'
import { t } from '#base/translate'
import { toastAlert } from '#frame/toast'
import type { AnyView } from '#frame/view'
import { searchBox } from './searchBox'
import type { Typing } from './typing'

interface Options {
  /** Milliseconds between the last key and the search. */
  delay?: number
  /** A shorter text is not searched for, unless it is empty. */
  leastLength?: number
  /** What the box lets in. */
  typing?: Typing
}

/** A search box for a list that a server narrows: `onSearch` runs when the user has stopped typing. */
export class TypedSearch {
  /** What the list is narrowed to; empty where the box holds only blanks. */
  text = ''
  #typed = ''
  #stop?: () => void
  readonly #host: AnyView
  readonly #onSearch: () => unknown
  readonly #options: Options

  constructor(host: AnyView, onSearch: () => unknown, options: Options = {}) {
    this.#host = host
    this.#onSearch = onSearch
    this.#options = options
  }

  /** What stands in the box, searched for or not. */
  get typed() {
    return this.#typed
  }

  /** Fills or empties the box without a search. */
  set(text = '') {
    this.#stop?.()
    this.text = this.#typed = text
    this.#host.requestUpdate()
  }

  #type = (typed: string) => {
    this.#typed = this.#options.typing?.(typed, this.#typed) ?? typed
    this.#host.requestUpdate()
    this.#stop?.()
    this.#stop = after(this.#options.delay ?? 500, this.#search, this.#host.signal)
  }

  #search = () => {
    this.#stop?.()
    const text = this.#typed.trim()
    if (text === this.text || this.#isShort) return
    this.text = text
    this.#onSearch()
  }

  get #isShort() {
    const { length } = this.#typed.trim()
    return !!length && length < (this.#options.leastLength ?? 1)
  }

  #finish = () => {
    if (!this.#isShort) return this.#search()
    toastAlert(t('Type at least {count} characters', { count: this.#options.leastLength! }))
    return false
  }

  show(label: string): TemplateResult {
    return searchBox({ label, text: this.#typed, onInput: this.#type, onSearch: this.#finish })
  }
}
