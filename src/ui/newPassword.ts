/*
 * Holds what is typed into two or three password or PIN boxes, draws the boxes and judges their
 * content for a view. Typed text goes through the box's handler into the property of the same
 * name, takes away that box's error and asks the host to draw again. `check` sets the errors anew,
 * and `fields` shows texts and errors at the next drawing, so the host's own template has to
 * contain `fields()`.
 */
import { html, nothing, type TemplateResult } from 'lit'
import { t } from '#base/translate'
import { vibrate } from '#device/haptics'
import type { AnyView } from '#frame/view'
import { field } from './field'

/**
 * `labels` and `missing` are taken apart by position: old, new, repeated. Another order would put
 * the words on the wrong box.
 */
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

interface Options {
  kind?: keyof typeof texts
  /**
   * Without it the old box is neither drawn nor checked, and `old` stays empty.
   */
  asksOld?: boolean
  /** What stands between the new one and its repetition. */
  strength?: (password: string) => TemplateResult
}

/**
 * These are also the names of the class's properties, as the handler writes to `this[entry]`.
 */
type Entry = 'old' | 'password' | 'repeated'

/**
 * A new password or PIN, typed twice, after the old one where that is asked for.
 * `entry = new NewPassword(this)`, `${entry.fields()}`, and `if (entry.check()) send(entry.password)`.
 */
export class NewPassword {
  old = ''
  password = ''
  repeated = ''
  /**
   * Holds the verdict back while the repetition is still shorter than the password.
   */
  #isTyping = false
  #missing: Partial<Record<Entry, string>> = {}
  readonly #host: AnyView
  readonly #options: Options

  constructor(host: AnyView, options: Options = {}) {
    this.#host = host
    this.#options = options
  }

  /** True or false once both are typed; no verdict while the repetition is on its way. */
  get isMatching() {
    if (!this.password || !this.repeated || this.#isTyping) return undefined
    return this.password === this.repeated
  }

  /** Marks every field that is blank or wrong; true where none is. */
  check() {
    const { kind = 'password', asksOld } = this.#options
    const [old, password, repeated] = texts[kind].missing.map(text => t(text))
    const isBlank = (text: string) => !text.trim()
    // Whoever submits has finished typing: "abc" against "abcdef" now shows the mismatch too.
    this.#isTyping = false
    // A repetition that differs gets the same words as a blank one. With no new password, "abc" as
    // its repetition isn't marked, only the password is. Spaces alone count as blank, yet the
    // comparison trims nothing: "abc " and "abc" differ.
    this.#missing = {
      ...(asksOld && isBlank(this.old) ? { old } : {}),
      ...(isBlank(this.password) ? { password } : {}),
      ...(isBlank(this.repeated) || (!isBlank(this.password) && this.password !== this.repeated)
        ? { repeated }
        : {}),
    }
    this.#host.requestUpdate()
    const isRight = !Object.keys(this.#missing).length
    if (!isRight) vibrate()
    return isRight
  }

  #type = (entry: Entry) => (text: string) => {
    this[entry] = text
    // For "abcdef" the verdict comes with the sixth character of the repetition. Typing in another
    // box ends the wait, so a password changed afterwards is compared at once.
    this.#isTyping = entry === 'repeated' && text.length < this.password.length
    delete this.#missing[entry]
    this.#host.requestUpdate()
  }

  fields(): TemplateResult {
    const { kind = 'password', asksOld, strength } = this.#options
    const { labels, match, mismatch } = texts[kind]
    const [old, password, repeated] = labels.map(text => t(text))
    const entry = (name: Entry, id: string, label = '') =>
      field({
        id,
        label,
        type: 'password',
        value: this[name],
        error: this.#missing[name],
        autocomplete: name === 'old' ? 'current-password' : 'new-password',
        inputMode: kind === 'pin' ? 'numeric' : undefined,
        onInput: this.#type(name),
      })
    return html`
      ${asksOld ? entry('old', 'oldPassword', old) : nothing} ${entry('password', 'newPassword', password)}
      ${strength?.(this.password) ?? nothing} ${entry('repeated', 'confirmedPassword', repeated)}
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
