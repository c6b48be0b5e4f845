import type { Edits } from '#features/approvals/decide'
import { type AnyView, html, type TemplateResult, t } from '#frame/view'
import { field } from '#ui/field'
import { Form } from '#ui/form'

/** A day's times, hh:mm. */
interface Times {
  InTime?: string
  OutTime?: string
}

/** The times that an approver gives in place of those asked for. A time that is changed holds for every accepted day. */
export class ApprovedTimes {
  readonly #changed: Form<Times>
  readonly #host: AnyView

  constructor(host: AnyView) {
    this.#host = host
    this.#changed = new Form<Times>(host, {})
  }

  /** What a day gets if it is accepted now. */
  of = (day: Times): Times => ({
    InTime: this.#changed.values.InTime || day.InTime,
    OutTime: this.#changed.values.OutTime || day.OutTime,
  })

  /** The time that all these days get; empty where each keeps its own. */
  #common(days: Times[], name: keyof Times) {
    const [time = '', ...others] = new Set(days.map(day => this.of(day)[name] ?? ''))
    return others.length ? '' : time
  }

  /** What goes with the approval of these days: nothing while their times are those asked for. */
  edits(days: Times[]): Edits {
    const isChanged = days.some(day => {
      const { InTime, OutTime } = this.of(day)
      return InTime !== day.InTime || OutTime !== day.OutTime
    })
    return isChanged ? { MgrIn: this.#common(days, 'InTime'), MgrOut: this.#common(days, 'OutTime') } : {}
  }

  #field(days: Times[], name: keyof Times, label: string, isReadonly: boolean) {
    const bound = this.#changed.bind(name, { shown: this.#common(days, name) })
    return html`<div class="col-6">
      ${field({
        ...bound,
        label,
        type: 'time',
        isReadonly,
        onInput: undefined,
        onChange: time => (time ? bound.onChange(time) : this.#host.requestUpdate()),
      })}
    </div>`
  }

  show = (
    days: Times[],
    {
      isReadonly,
      labels: [from, until] = [t('In time'), t('Out time')],
    }: { isReadonly: boolean; labels?: [from: string, until: string] },
  ): TemplateResult => html`
    <div class="row g-2 my-2">
      ${this.#field(days, 'InTime', from, isReadonly)} ${this.#field(days, 'OutTime', until, isReadonly)}
    </div>`
}
