import type { ReactiveController } from 'lit'
import { html, nothing, type TemplateResult } from 'lit'
import { live } from 'lit/directives/live.js'
import { createRef, ref } from 'lit/directives/ref.js'
import { t } from '#base/translate'
import { isRestingIn } from '#frame/focus'
import type { AnyView } from '#frame/view'
import { holdStill } from './renewal'

/** The rows of a list that the user has ticked, by what names a row; rows may come and go meanwhile. */
export class Selection<T> implements ReactiveController {
  #chosen = new Map<unknown, T>()
  #isBySelectAll = false
  readonly #bar = createRef<HTMLElement>()
  readonly #host: AnyView
  readonly #keyOf: (row: T) => unknown

  constructor(host: AnyView, keyOf: (row: T) => unknown) {
    this.#host = host
    this.#keyOf = keyOf
    host.addController(this)
    holdStill(host, () => this.#chosen.size > 0)
  }

  /** The button that was pressed rests until something is ticked again. */
  hostUpdated() {
    const bar = this.#bar.value
    if (!this.#chosen.size && bar && isRestingIn(bar))
      bar.querySelector('input')!.focus({ preventScroll: true })
  }

  /** In the order in which they were ticked. */
  get rows() {
    return [...this.#chosen.values()]
  }

  /** Whether "Select All" made the choice, and the user has taken nothing out of it. */
  get isBySelectAll() {
    return this.#isBySelectAll && this.#chosen.size > 0
  }

  has = (row: T) => this.#chosen.has(this.#keyOf(row))

  /** Chooses exactly these. */
  choose(rows: T[], isBySelectAll = false) {
    this.#isBySelectAll = isBySelectAll
    this.#chosen = new Map(rows.map(row => [this.#keyOf(row), row]))
    this.#host.requestUpdate()
  }

  set(row: T, isChosen: boolean) {
    this.#isBySelectAll &&= isChosen
    if (isChosen) this.#chosen.set(this.#keyOf(row), row)
    else this.#chosen.delete(this.#keyOf(row))
    this.#host.requestUpdate()
  }

  box = (row: T, label: string): TemplateResult => html`<input
    class="form-check-input"
    type="checkbox"
    aria-label=${label}
    .checked=${live(this.has(row))}
    @change=${(event: Event) => this.set(row, (event.target as HTMLInputElement).checked)}
  />`

  /** The bar for what is done with all chosen rows; its box chooses `all` or none. `hint` says what is missing still. */
  bar(all: T[], total: number, buttons: TemplateResult, hint = ''): TemplateResult {
    const { size } = this.#chosen
    const isAll = size > 0 && all.every(this.has)
    return html`<section class="app-actions" aria-label=${t('Chosen rows')} ${ref(this.#bar)}>
      ${hint ? html`<p class="small mb-2" role="status">${hint}</p>` : nothing}
      <div class="selection-bar d-flex flex-wrap align-items-center gap-2">
        <label class="form-check">
          <input
            class="form-check-input"
            type="checkbox"
            aria-label=${t(isAll ? 'Deselect All' : 'Select All')}
            ?disabled=${!size && !all.length}
            .indeterminate=${live(size > 0 && !isAll)}
            .checked=${live(isAll)}
            @change=${() => this.choose(isAll ? [] : all, !isAll)}
          />
          <b class="text-nowrap" role="status">${t('{count} of {total}', { count: size, total })}</b>
        </label>
        <div class="d-flex flex-wrap gap-2">${buttons}</div>
      </div>
    </section>`
  }
}
