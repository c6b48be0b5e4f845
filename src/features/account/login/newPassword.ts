import { html, nothing, type TemplateResult } from 'lit'
import { t } from '#base/translate'
import { vibrate } from '#device/haptics'
import type { AnyView } from '#frame/view'
import { aborted } from '#server/errors'
import { field } from '#ui/field'
import { type Fault, Form } from '#ui/form'

const texts = {
  password: {
    labels: ['Old password', 'New password', 'Confirm new password'],
    missing: ['Enter Old Password', 'Enter New Password', 'Confirm New Password'],
    match: 'Passwords match',
    mismatch: 'Passwords do not match',
  },
  pin: {
    labels: ['Old PIN', 'New PIN', 'Confirm new PIN'],
    missing: ['Enter Old Pin', 'Enter New Pin', 'Confirm New Pin'],
    match: 'PINs match',
    mismatch: 'Pin do not match',
  },
}

type Values = Record<'old' | 'password' | 'repeated', string>

interface Options {
  kind?: keyof typeof texts
  asksOld?: boolean
  /** What is wrong with the new one, beside that it is missing. */
  faultOf?: (password: string) => Fault
  /** What stands between the new one and its repetition. */
  strength?: (password: string) => TemplateResult
}

const isBlank = (text: string) => !text.trim()

/**
 * A new password or PIN, typed twice, after the old one where that is asked for.
 * `entry = new NewPassword(this)`, `${entry.fields()}`, and `await entry.send(({ password }) => setPassword(password))`.
 */
export class NewPassword {
  #isTyping = false
  readonly #form: Form<Values>
  readonly #options: Options

  constructor(host: AnyView, options: Options = {}) {
    const { kind = 'password', asksOld, faultOf } = options
    const [missingOld, missing, missingRepeated] = texts[kind].missing
    this.#options = options
    this.#form = new Form(host, { old: '', password: '', repeated: '' }, ({ old, password, repeated }) => ({
      old: asksOld && isBlank(old) && missingOld,
      password: isBlank(password) ? missing : faultOf?.(password),
      repeated: (isBlank(repeated) || (!isBlank(password) && password !== repeated)) && missingRepeated,
    }))
  }

  get old() {
    return this.#form.values.old
  }

  get password() {
    return this.#form.values.password
  }

  /** True or false once both are typed; no verdict while the repetition is on its way. */
  get isMatching() {
    const { password, repeated } = this.#form.values
    if (!password || !repeated || this.#isTyping) return undefined
    return password === repeated
  }

  /** Marks every field that is blank or wrong; true where none is. */
  check() {
    this.#isTyping = false
    const isRight = this.#form.check()
    if (!isRight) vibrate()
    return isRight
  }

  /** The same as that of its form. */
  send: Form<Values>['send'] = async post => {
    if (!this.check()) throw aborted()
    return this.#form.send(post)
  }

  fields(): TemplateResult {
    const { kind = 'password', asksOld, strength } = this.#options
    const { labels, match, mismatch } = texts[kind]
    const [old, password, repeated] = labels.map(text => t(text))
    const entry = (name: keyof Values, label = '') =>
      field({
        label,
        type: 'password',
        autocomplete: name === 'old' ? 'current-password' : 'new-password',
        inputMode: kind === 'pin' ? 'numeric' : undefined,
        ...this.#form.bind(name, text => {
          this.#isTyping = name === 'repeated' && text.length < this.password.length
        }),
      })
    return html`
      ${asksOld ? entry('old', old) : nothing} ${entry('password', password)}
      ${strength?.(this.password) ?? nothing} ${entry('repeated', repeated)}
      ${
        this.isMatching === undefined
          ? nothing
          : html`<small
              class=${this.isMatching ? 'text-success-emphasis' : 'text-danger-emphasis'}
              role="status"
              >${t(this.isMatching ? match : mismatch)}</small
            >`
      }`
  }
}
