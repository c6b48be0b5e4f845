import type { AnyView } from '#frame/view'
import { type Page, Paged, type Paging } from './paged'

/**
 * A long list for some of a view's values, such as its search and its filters. It starts again from the first page
 * whenever they change, and waits while `question` gives nothing. Questions are compared as JSON.
 */
export class FollowingList<Question, T> extends Paged<T> {
  readonly #question: () => unknown

  constructor(
    host: AnyView,
    question: () => Question | false | undefined,
    fetch: (question: Question, index: number) => Promise<Page<T>>,
    paging?: Paging<T>,
  ) {
    super(
      host,
      index => {
        const asked = question()
        return asked ? fetch(asked, index) : new Promise<never>(() => {})
      },
      paging,
    )
    this.#question = question
  }

  override hostConnected() {
    this.asked ||= this.#written
    super.hostConnected()
  }

  hostUpdate() {
    if (this.#written === this.asked) return
    this.asked = this.#written
    this.begin()
  }

  get #written() {
    return JSON.stringify(this.#question() || null)
  }
}
