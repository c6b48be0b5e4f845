import { askBeforeLoss, latestAct } from '#frame/entered'
import { alert } from '#frame/popups'
import { textMessages } from '#frame/texts'
import { t } from '#frame/translate'
import { type AnyView, isDrawing } from '#frame/view'
import { sending } from '#server/communication'
import { sessionSignal } from '#session/scope'
import { sessionVars } from '#session/vars'
import { clear, unreadIn } from './entry'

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
  /**
   * Where the app itself leads away and back within one piece of work: what was entered waits under this name, the
   * record's own, such as "award 12", and nobody asks. Another name shows another record's values.
   */
  keepAs?: () => string | undefined
  /** A search or a filter, which nobody minds to lose. */
  isSearch?: boolean
  /** What the user is told who would leave it unsent, where that isn't plain. */
  loss?: () => string | undefined
  /** Goes with the host's other forms: checked, and sent, with them. */
  isPart?: boolean
}

/** Fields and lists hand back any text, also where the value is one of a few. */
type Entered<Value> = Value extends string ? string : Value

let forms = 0

/** What the forms of one view share. */
interface Together {
  /** Tell the parts that a check has passed. */
  passes: (() => void)[]
  /** Tell whether a form's values were taken out since the user's latest act. */
  takes: (() => boolean)[]
  keepAs?: Options['keepAs']
}

const together = new WeakMap<AnyView, Together>()

function joinForms(host: AnyView) {
  const known = together.get(host) ?? { passes: [], takes: [] }
  together.set(host, known)
  return known
}

/**
 * The values of a form, and the faults that follow from them.
 *
 *     form = new Form(this, { reason: '' }, ({ reason }) => ({ reason: !reason.trim() && 'Please enter a reason.' }))
 *     field({ label: t('Reason'), ...this.form.bind('reason') })
 *     if (this.form.check()) await send(this.form.values)
 *
 * The app asks before a page or a popup closes whose form holds what the user has entered and not sent. It counts as
 * sent once a server has taken what the screen made of the values, or where what follows a good check leads away by
 * itself.
 */
export class Form<Values extends object> {
  readonly #first: Values
  #values: Values
  #start: Values
  #isChecked = false
  readonly #edited = new Set<string>()
  /** What has changed for the user, with the values that stood there before. */
  #before: Partial<Values> = {}
  /** What the screen's code has taken out since the user's latest act, so that a request may carry it. */
  #taken?: { values: Values; before: Partial<Values>; act?: number; isChecked?: boolean }
  /** The user's latest act before the form was there. */
  #firstAct?: number
  /** The faults that have a place on the screen as it was last drawn. */
  readonly #placed = new Set<string>()
  /** Worked out once for a drawing, however many fields ask. */
  #drawn?: Record<string, string>
  readonly #id: string
  #keptAs?: string
  #connection?: AbortController
  /** An answer that comes after its end leaves nothing for the next one. */
  readonly #login = sessionSignal()
  readonly #names = new Map<string, string>()
  readonly #host: AnyView
  readonly #faultsOf?: (values: Values) => Faults<Values>
  readonly #options: Options

  constructor(
    host: AnyView,
    values: Values,
    faultsOf?: (values: NoInfer<Values>) => Faults<NoInfer<Values>>,
    options: Options = {},
  ) {
    this.#host = host
    this.#first = this.#values = this.#start = values
    this.#faultsOf = faultsOf
    this.#options = options
    this.#id = `${options.isSearch ? 'search' : 'form'}${++forms}`
    const shared = joinForms(host)
    shared.takes.push(() => this.#isTaken)
    if (options.isPart) {
      const place = shared.passes.push(this.#pass)
      options.keepAs = () => shared.keepAs?.() && `${shared.keepAs()} ${place}`
    } else shared.keepAs ??= options.keepAs
    host.addController({
      hostConnected: () => {
        this.#connection = new AbortController()
        this.#firstAct = latestAct(host)
        sending.listen(this.#follow, this.#connection.signal)
      },
      hostDisconnected: () => this.#connection?.abort(),
      hostUpdate: () => {
        this.#placed.clear()
        this.#drawn = undefined
        this.#takeKept()
      },
    })
    askBeforeLoss(host, this)
  }

  get values(): Readonly<Values> {
    if (!isDrawing() && latestAct(this.#host) !== this.#firstAct) this.#take()
    return this.#values
  }

  /** What is wrong now, told or not. */
  get faults(): Record<string, string> {
    const found = Object.entries<Fault>(this.#faultsOf?.(this.#values) ?? {})
    const faults = Object.fromEntries(found.flatMap(([name, fault]) => (fault ? [[name, t(fault)]] : [])))
    const unread: Record<string, string> = {}
    for (const [{ id }, fault] of unreadIn(this.#host)) {
      const name = this.#names.get(id) ?? id
      // A value that is there may be judged in the form's own words.
      const isJudged = !!faults[name] && !!this.#values[name as keyof Values]
      if (!isJudged && !isOfOther(this.#id, id)) unread[name] = fault
    }
    return { ...unread, ...faults, ...unread }
  }

  get isValid() {
    return !Object.keys(this.faults).length
  }

  /** Whether a value differs from what the form started with. */
  get isChanged() {
    return differs(this.#values, this.#start)
  }

  /** Whether the user has entered something that would be lost with the form. */
  get isUnsent() {
    return (
      this.#isEntered &&
      !this.#options.isSearch &&
      this.#keptAs === undefined &&
      !this.#isLeadingOn &&
      !this.#host.isBroken
    )
  }

  /** What follows from a passed check, until the user does something else or a server refuses it. */
  get #isLeadingOn() {
    return !!this.#taken?.isChecked && this.#taken.act === latestAct(this.#host)
  }

  get loss() {
    return this.#options.loss?.()
  }

  get #isEntered() {
    return differs(this.#before, this.#values)
  }

  letGo() {
    this.#before = {}
    this.#keep()
  }

  /** Changes values for the user, who is asked before they would be lost. */
  set(values: Partial<Values>) {
    const names = Object.keys(values) as (keyof Values)[]
    this.#change(values, {
      ...Object.fromEntries(names.map(name => [name, this.#values[name]])),
      ...this.#before,
    })
  }

  /** Fills in what the app knows by itself: nobody minds to lose it. */
  preset(values: Partial<Values>) {
    this.#change(values, { ...this.#before, ...values })
  }

  #change(values: Partial<Values>, before: Partial<Values>) {
    this.#before = before
    this.#values = { ...this.#values, ...values }
    this.#keep()
    this.#redraw()
  }

  #redraw() {
    this.#drawn = undefined
    this.#host.requestUpdate()
  }

  /** Goes back to the start, with no fault shown. The values given, such as a stored record's, are the new start. */
  reset(values?: Partial<Values>) {
    // A record that comes after the user's return leaves what waited for them.
    const isArrival = !!values && !this.#taken?.isChecked
    for (const [box] of unreadIn(this.#host)) if (this.#names.has(box.id)) clear(box)
    this.#values = this.#start = { ...this.#start, ...values }
    this.#before = {}
    this.#taken = undefined
    if (isArrival) this.#restore()
    else this.#keep()
    this.hideFaults()
  }

  /** Shows no fault until the next check or edit. */
  hideFaults() {
    this.#isChecked = false
    this.#edited.clear()
    this.#redraw()
  }

  #takeKept() {
    const name = this.#options.keepAs?.()
    if (name === this.#keptAs) return
    const isOther = this.#keptAs !== undefined
    this.#keptAs = name
    this.#taken = undefined
    if (isOther) {
      this.#before = {}
      this.#values = this.#start = { ...this.#first }
      this.#isChecked = false
      this.#edited.clear()
    }
    this.#restore()
  }

  #restore() {
    const kept = this.#keptAs && sessionVars.unsent?.[this.#keptAs]
    if (!kept) return
    this.#before = Object.fromEntries(
      Object.keys(kept).map(name => [name, this.#values[name as keyof Values]]),
    ) as Partial<Values>
    this.#values = { ...this.#values, ...kept }
  }

  #keep() {
    if (!this.#keptAs || this.#login.aborted) return
    sessionVars.unsent ??= {}
    const changed = Object.entries(this.#values).filter(
      ([name, value]) => !isSame(value, this.#start[name as keyof Values]),
    )
    sessionVars.unsent[this.#keptAs] = this.#isEntered ? Object.fromEntries(changed) : undefined
  }

  get #isTaken() {
    return !!this.#taken && this.#taken.act === latestAct(this.#host)
  }

  #take() {
    const act = latestAct(this.#host)
    const earlier = this.#taken?.act === act ? this.#taken : undefined
    const before = { ...this.#before, ...earlier?.before }
    this.#taken = { ...earlier, values: this.#values, before, act }
    return this.#taken
  }

  #pass = () => {
    this.#take().isChecked = true
  }

  /** What a server takes of the values is the user's start from then on; what it refuses is as unsent as before. */
  #follow = async (isTaken: Promise<boolean>) => {
    const start = this.#start
    // One save sends all that a view holds, and leaves out what no longer counts.
    if (!together.get(this.#host)!.takes.some(isTaken => isTaken())) return
    const { values, before } = this.#isTaken ? this.#taken! : this.#take()
    const isSent = await isTaken
    if (start !== this.#start) return
    if (!isSent && this.#taken) this.#taken.isChecked = false
    const names = Object.keys(before) as (keyof Values)[]
    const from = isSent ? values : (before as Values)
    this.#before = { ...this.#before, ...Object.fromEntries(names.map(name => [name, from[name]])) }
    this.#keep()
  }

  /**
   * Ties a `field`, `select`, `tick` or any other control to a value. `changed` runs after the user changed it:
   * the place to empty the fields below it, or to fetch their choices.
   */
  bind<Name extends keyof Values & string>(name: Name, changed?: (value: Values[Name]) => unknown) {
    const value = this.#values[name]
    const enter = (entered: Entered<Values[Name]>) => {
      // The text in the field may be wrong in another way.
      if (entered === this.#values[name]) return this.#redraw()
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
    if (!faults.length) {
      this.#pass()
      for (const pass of together.get(this.#host)!.passes) pass()
      return true
    }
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
      this.#host.querySelector<HTMLElement>(`#${CSS.escape(this.#idOf(name))}, #${CSS.escape(name)}`) ??
      (placed && this.#host.querySelector<HTMLElement>('.is-invalid, .invalid-feedback'))
    control?.scrollIntoView({ block: 'center' })
    control?.focus({ preventScroll: true })
  }

  #idOf(name: string) {
    const id = `${this.#id}-${name.replace(/\s/g, '_')}`
    this.#names.set(id, name)
    return id
  }
}

/** Several forms may share a view. */
const isOfOther = (form: string, id: string) => /^form\d+-/.test(id) && !id.startsWith(`${form}-`)

const isEmpty = (value: unknown) => value === undefined || value === null || value === ''

const isPlain = (value: unknown): value is Record<string, unknown> =>
  Array.isArray(value) || (value as object | undefined)?.constructor === Object

/** Lists and entries are the same where all that they hold is. */
const isSame = (a: unknown, b: unknown): boolean =>
  a === b || (isEmpty(a) && isEmpty(b)) || (isPlain(a) && isPlain(b) && !differs(a, b) && !differs(b, a))

const differs = (values: object, others: object) =>
  Object.entries(values).some(([name, value]) => !isSame(value, others[name as keyof typeof others]))

/** For a form that is no `sheet`: `<form novalidate @submit=${submitting(this.save)}>`. */
export const submitting = (send: () => unknown) => (event: Event) => {
  event.preventDefault()
  return send()
}
