import { type AnyView, html, t } from '#frame/view'
import { type Field, field } from '#ui/field'
import { Form } from '#ui/form'
import { remarksLimit, testRemarkForSpclChar } from '../bank/filters'

/** The one remark of a decision. */
export class Remark {
  readonly #form: Form<{ remark: string }>

  constructor(host: AnyView) {
    this.#form = new Form(host, { remark: '' }, ({ remark }) => ({
      remark: !remark.trim() && 'Please enter remarks!',
    }))
  }

  get text() {
    return this.#form.values.remark.trim()
  }

  /** Decides with it. Where there is none, it asks for it, and leads to its box. */
  send(decide: (remark: string) => Promise<boolean>) {
    return this.#form.send(({ remark }) => decide(remark.trim()))
  }

  show(label: string, more: Partial<Field> = {}) {
    return html`<div class="form mt-4">
      ${field({ label: t(label), type: 'textarea', ...this.#form.bind('remark'), ...more })}
    </div>`
  }

  /** With the bank's filter and its counter. */
  showCounted(label: string) {
    const note = `(${this.#form.values.remark.length} / ${remarksLimit})`
    return this.show(label, { typing: testRemarkForSpclChar, note })
  }
}
