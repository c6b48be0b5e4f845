import { isOwnCode } from '#base/identity'
import { textMessages } from '#base/texts'
import { confirm } from '#frame/popups'
import { type AnyView, html, t } from '#frame/view'
import { findColleagues } from '#ui/directory.server'
import { field } from '#ui/field'
import { Following } from '#ui/following'
import { Form } from '#ui/form'
import { PersonSearch } from '#ui/personSearch'
import { failedLine } from '#ui/states'
import { atMost, inTurn, without } from '#ui/typing'
import { getEmployeeByPfIndex } from './nextApprover.server'

/** The app writes it as a code, such as "E1004". */
const pfIndex = inTurn(without(/\D/), atMost(10))

/** Whom the first approver names by PF index. It is looked up when the field is left. */
export class NextApprover {
  readonly #host: AnyView
  readonly #form: Form<{ pfIndex: string }>
  readonly #named
  readonly #search
  #isTyping = false

  constructor(host: AnyView) {
    this.#host = host
    this.#form = new Form(host, { pfIndex: '' }, ({ pfIndex }) => ({
      pfIndex: !pfIndex && 'Please enter the PF index of the next approver.',
    }))
    this.#named = new Following(host, () => !this.#isTyping && this.pfIndex, getEmployeeByPfIndex)
    this.#search = new PersonSearch(host, findColleagues, ({ code }) => {
      this.#form.set({ pfIndex: pfIndex(code, '') })
      this.#settle()
    })
  }

  get pfIndex() {
    return this.#form.values.pfIndex
  }

  /** Why the person that was looked up won't do. */
  get fault() {
    const named = this.#named.value
    if (named === null) return t('No approver has this PF index.')
    return isOwnCode(named?.EmployeeCode) ? t('You cannot name yourself.') : undefined
  }

  /** True once somebody who will do is named. */
  async check() {
    if (!this.#form.check()) return false
    this.#settle()
    return !!(await this.#named.answer()) && !this.fault
  }

  /** A mistyped number is somebody else's: nothing goes on to a person whose name nobody has read. */
  async mayGoOn() {
    const { EmployeeName: name, EmployeeCode: code } = this.#named.value!
    return !!(await confirm({
      title: t(textMessages.messages.approveRequest),
      message: t('{name} decides next.', { name: name || code }),
      btnText: t('Approve'),
    }))
  }

  #settle = () => {
    this.#isTyping = false
    this.#host.requestUpdate()
  }

  show() {
    const bound = this.#form.bind('pfIndex', () => {
      this.#isTyping = true
    })
    return html`<div class="form mt-4">
      ${this.#search.show(t('Find who decides after you'))}
      ${field({
        label: t('Approver PF Index'),
        inputMode: 'numeric',
        typing: pfIndex,
        ...bound,
        error: bound.error ?? this.fault,
        note: this.fault ? undefined : this.#named.value?.EmployeeName,
        onChange: this.#settle,
      })}
      ${failedLine(this.#named, t('The PF index could not be checked'))}
    </div>`
  }
}
