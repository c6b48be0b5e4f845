import { alert } from '#frame/popups'
import { textMessages } from '#frame/texts'
import { t } from '#frame/translate'
import type { AnyView } from '#frame/view'
import { sessionVars } from '#session/vars'

declare global {
  interface SessionVars {
    /** What was entered and not sent, by the names that the forms gave. */
    unsent: Record<string, object | undefined>
  }
}

/** What is wrong, in the words for the user; anything false where nothing is. */
export type Fault = string | false | 0 | null | undefined

/** By the field's name, in the order in which they are told. Other names serve for what is no field. */
export type Faults<Values> = { [Name in keyof Values]?: Fault } & Record<string, Fault>

interface Options {
  /**
   * How a check tells what is wrong: each fault under its field (unless given), or only the first,
   * as an alert or through a function of one's own.
   */
  tell?: 'alert' | ((fault: string) => unknown)
  /** The alert's title, "Error" unless given. */
  title?: string
  /** Shows a field's fault from its first edit on, without waiting for a check. */
  isEager?: boolean
}

/** Fields and lists hand back any text, also where the value is one of a few. */
type Entered<Value> = Value extends string ? string : Value

let forms = 0

/**
 * The values of a form, and the faults that follow from them.
 *
 *     form = new Form(this, { reason: '' }, ({ reason }) => ({ reason: !reason.trim() && 'Please enter a reason.' }))
 *     field({ label: t('Reason'), ...this.form.bind('reason') })
 *     if (this.form.check()) await send(this.form.values)
 */
export class Form<Values extends object> {
  #values: Values
  #start: Values
  #isChecked = false
  readonly #edited = new Set<string>()
  /** The faults that have a place on the screen as it was last drawn. */
  readonly #placed = new Set<string>()
  /** Worked out once for a drawing, however many fields ask. */
  #drawn?: Record<string, string>
  readonly #id = `form${++forms}`
  #keep?: (entered?: Values) => void
  readonly #host: AnyView
  readonly #faultsOf: (values: Values) => Faults<Values>
  readonly #options: Options

  constructor(
    host: AnyView,
    values: Values,
    faultsOf: (values: NoInfer<Values>) => Faults<NoInfer<Values>> = () => ({}),
    options: Options = {},
  ) {
    this.#host = host
    this.#values = this.#start = values
    this.#faultsOf = faultsOf
    this.#options = options
    host.addController({
      hostUpdate: () => {
        this.#placed.clear()
        this.#drawn = undefined
      },
    })
  }

  get values(): Readonly<Values> {
    return this.#values
  }

  /** What is wrong now, told or not. */
  get faults(): Record<string, string> {
    const found = Object.entries<Fault>(this.#faultsOf(this.#values))
    return Object.fromEntries(found.flatMap(([name, fault]) => (fault ? [[name, t(fault)]] : [])))
  }

  get isValid() {
    return !Object.keys(this.faults).length
  }

  /** Whether a value differs from what the form started with. */
  get isChanged() {
    return Object.entries(this.#values).some(
      ([name, value]) => !isSame(value, this.#start[name as keyof Values]),
    )
  }

  set(values: Partial<Values>) {
    this.#values = { ...this.#values, ...values }
    this.#keep?.(this.#values)
    this.#drawn = undefined
    this.#host.requestUpdate()
  }

  /** Goes back to the start, with no fault shown. The values given, such as a stored record's, are the new start. */
  reset(values?: Partial<Values>) {
    this.#values = this.#start = { ...this.#start, ...values }
    this.#keep?.()
    this.#isChecked = false
    this.#edited.clear()
    this.#host.requestUpdate()
  }

  /**
   * Starts anew with what waits under this name, the record's own, such as "award 12". What is entered from now on
   * waits there for the user's return, until `reset` or the end of the login.
   */
  keepAs(name: string) {
    this.#keep = undefined
    this.reset()
    sessionVars.unsent ??= {}
    const { unsent } = sessionVars
    const earlier = unsent[name]
    if (earlier) this.set(earlier as Partial<Values>)
    this.#keep = entered => {
      unsent[name] = entered
    }
  }

  /**
   * Ties a `field`, `select`, `tick` or any other control to a value. `changed` runs after the user changed it:
   * the place to empty the fields below it, or to fetch their choices.
   */
  bind<Name extends keyof Values & string>(name: Name, changed?: (value: Values[Name]) => unknown) {
    const value = this.#values[name]
    const enter = (entered: Entered<Values[Name]>) => {
      if (entered === this.#values[name]) return
      this.#edited.add(name)
      this.set({ [name]: entered } as Partial<Values>)
      changed?.(entered as Values[Name])
    }
    return {
      id: this.#idOf(name),
      value,
      isOn: value,
      error: this.error(name),
      onInput: enter,
      onChange: enter,
    }
  }

  /** The fault to show now under this name; for what isn't bound, with `faultText`. */
  error(name: (keyof Values & string) | (string & {})): string | undefined {
    const { tell, isEager } = this.#options
    if (!tell) this.#placed.add(name)
    if (!(this.#isChecked && !tell) && !(isEager && this.#edited.has(name))) return undefined
    this.#drawn ??= this.faults
    return this.#drawn[name]
  }

  /** True where nothing is wrong. Otherwise it tells the user, and leads to the first fault. */
  check(): boolean {
    const faults = Object.entries(this.faults)
    if (!faults.length) return true
    this.#isChecked = true
    this.#host.requestUpdate()
    this.#leadTo(faults)
    return false
  }

  async #leadTo(faults: [name: string, fault: string][]) {
    await this.#host.updateComplete
    const { tell, title = textMessages.messageTitle.errorTitle } = this.#options
    const placed = faults.find(([name]) => this.#placed.has(name))
    const [name, message] = placed ?? faults[0]!
    if (!placed) await (typeof tell === 'function' ? tell(message) : alert({ title: t(title), message }))
    const control =
      this.#host.querySelector<HTMLElement>(`#${CSS.escape(this.#idOf(name))}`) ??
      (placed && this.#host.querySelector<HTMLElement>('.is-invalid, .invalid-feedback'))
    control?.scrollIntoView({ block: 'center' })
    control?.focus({ preventScroll: true })
  }

  #idOf(name: string) {
    return `${this.#id}-${name.replace(/\s/g, '_')}`
  }
}

const isSame = (a: unknown, b: unknown) =>
  a === b ||
  (Array.isArray(a) && Array.isArray(b) && a.length === b.length && a.every((item, at) => item === b[at]))

/** For a form that is no `sheet`: `<form novalidate @submit=${submitting(this.save)}>`. */
export const submitting = (send: () => unknown) => (event: Event) => {
  event.preventDefault()
  return send()
}
