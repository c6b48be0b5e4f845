import type { ReactiveController } from 'lit'
import { keyed } from 'lit/directives/keyed.js'
import { header } from '#frame/header'
import { stays } from '#frame/unsent'
import { type AnyView, html, nothing, type TemplateResult, t } from '#frame/view'
import { finds } from '#ui/found'
import { emptyState } from '#ui/states'
import { tabs } from '#ui/tabs'

/** A row of a common page's table; each page adds what its own sub-tabs differ in. */
export interface SubTab {
  fieldCode: string
  title: string
}

interface Options {
  /** The user has chosen another sub-tab. */
  onChange?: () => unknown
  /** The header keeps the page's own title until the user chooses. */
  keepsTitle?: boolean
  /** The code of another sub-tab to start on than the first. */
  start?: () => string | undefined
}

/** The sub-tabs of a page. The first one shows until the user chooses, and the header names the one on show. */
export class SubTabs<Tab extends SubTab> implements ReactiveController {
  #chosen?: string
  readonly #host: AnyView
  readonly #offered: () => readonly Tab[]
  readonly #options: Options

  /** `offered` gives those that the user may see now. */
  constructor(host: AnyView, offered: () => readonly Tab[], options: Options = {}) {
    this.#host = host
    this.#offered = offered
    this.#options = options
    host.addController(this)
    const chosen = {
      get: () => this.#chosen,
      set: (chosen?: string) => {
        this.#chosen = chosen
      },
    }
    finds(host, 'sub-tab', chosen)
    stays(host, 'sub-tab', chosen)
  }

  get current(): Tab | undefined {
    const offered = this.#offered()
    const wanted = this.#chosen ?? this.#options.start?.()
    return offered.find(({ fieldCode }) => fieldCode === wanted) ?? offered[0]
  }

  hostUpdated() {
    const { current } = this
    if (!current || !this.#host.isConnected || (this.#options.keepsTitle && !this.#chosen)) return
    if (header.value.title !== t(current.title)) header.set({ title: t(current.title) })
  }

  #choose = (fieldCode: string) => {
    if (fieldCode === this.current?.fieldCode) return
    this.#chosen = fieldCode
    this.#options.onChange?.()
    this.#host.requestUpdate()
  }

  /** The strip, and below it the content of the sub-tab on show: each starts anew. */
  show(content: (tab: Tab) => unknown): TemplateResult {
    const { current } = this
    if (!current) return emptyState({ title: t('There is nothing for you here') })
    const choices = this.#offered().map(({ fieldCode, title }) => ({ value: fieldCode, label: t(title) }))
    const hasStrip = choices.length > 1
    return html`
      ${hasStrip ? tabs({ label: t('Sections'), value: current.fieldCode, choices, onChange: this.#choose }) : nothing}
      <section role=${hasStrip ? 'tabpanel' : nothing} aria-label=${t(current.title)}>
        ${keyed(current.fieldCode, content(current))}
      </section>`
  }
}
