import type { AnyView } from '#frame/view'
import { html, type TemplateResult, t } from '#frame/view'
import { field } from '#ui/field'
import type { Edits } from '../decide'

/** The times that an employee asked for, hh:mm, and that the approver may change. */
export class ApprovedTimes {
  #asked = ['', '']
  #chosen = ['', '']
  readonly #host: AnyView

  constructor(host: AnyView) {
    this.#host = host
  }

  start(inTime: string, outTime: string) {
    this.#asked = [inTime, outTime]
    this.#chosen = [inTime, outTime]
  }

  /** What goes with the decision: nothing while the times are those asked for. */
  get edits(): Edits {
    const [MgrIn, MgrOut] = this.#chosen
    return this.#chosen.join() === this.#asked.join() ? {} : { MgrIn, MgrOut }
  }

  #field(index: 0 | 1, id: string, label: string) {
    return html`<div class="col-6">
      ${field({
        id,
        label,
        type: 'time',
        value: this.#chosen[index],
        onChange: time => {
          // An emptied field shows its last time again.
          if (time) this.#chosen[index] = time
          this.#host.requestUpdate()
        },
      })}
    </div>`
  }

  show = (): TemplateResult => html`
    <div class="row g-2 my-2">
      ${this.#field(0, 'actualInTime', t('In time'))} ${this.#field(1, 'actualOutTime', t('Out time'))}
    </div>`
}
