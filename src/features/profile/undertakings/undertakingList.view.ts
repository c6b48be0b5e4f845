import { repeat } from 'lit/directives/repeat.js'
import { view } from '#frame/slot'
import { html, nothing, t, View } from '#frame/view'
import type { Id } from '#server/read'
import { Fetched } from '#ui/states'
import { getUndertakingDetails, type Undertaking } from './undertakings.server'

/** The undertakings of a tab. With a `title` they are a part of its page, which is left out where there are none. */
export default class UndertakingList extends View<{ tabId: number; title?: string }> {
  private undertakings = new Fetched(this, () => getUndertakingDetails(this.options.tabId))

  /** A missing declaration of dependants stands first, and stays there once it is made: the employee was sent for it. */
  private first?: Id

  private cards = (all: Undertaking[]) => {
    this.first ??= all.find(({ endPoints, isAgreed }) => endPoints && !isAgreed)?.undertakingMasterId
    const isFirst = ({ undertakingMasterId }: Undertaking) => undertakingMasterId === this.first
    return html`<div class="stack">
      ${this.options.title && all.length ? html`<h2 class="mt-2 mb-0">${this.options.title}</h2>` : nothing}
      ${repeat(
        all.toSorted((one, other) => Number(isFirst(other)) - Number(isFirst(one))),
        ({ undertakingMasterId }) => undertakingMasterId,
        undertaking => view('undertakingCard', { undertaking, onAgreed: this.undertakings.load }),
      )}
    </div>`
  }

  override render() {
    return this.undertakings.show(
      this.cards,
      this.options.title ? {} : { empty: { title: t('No data found') } },
    )
  }
}
