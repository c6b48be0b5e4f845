import { sessionSignal } from '#base/scope'
import { textMessages } from '#base/texts'
import { t } from '#base/translate'
import { askBeforeLoss } from '#frame/entered'
import { placeOfView } from '#frame/places'
import { alert, askToStartAnew } from '#frame/popups'
import { forgetWith, keepUnsent, knownAt, recordChanged, takeUp, unsentAt } from '#frame/unsent'
import type { AnyView } from '#frame/view'
import { aborted } from '#server/errors'
import { clear, unreadIn } from './entry'
import { differs, emptied, isSameValue } from './sameValue'
import { type Judged, type Sent, sendWith, togetherIn } from './sending'

/** What is wrong, in the words for the user; anything false where nothing is. */
export type Fault = string | false | 0 | null | undefined

/** By the field's name, in the order in which they are told. Other names serve for what is no field. */
export type Faults<Values> = { [Name in keyof Values]?: Fault } & Record<string, Fault>

interface Options {
  /** Of the alert that tells a fault which has no field on the screen, "Error" unless given. */
  title?: string
  /** Shows a field's fault from its first edit on, without waiting for a check. */
  isEager?: boolean
  /**
   * For a page that leads on by itself: what was entered waits under this name, the record's own, such as "award 12", for as
   * long as "back" leads to it. Another name shows another record's values.
   */
  keepAs?: () => string | undefined
  /** A search or a filter, which nobody minds to lose. */
  isSearch?: boolean
  /** What the user is told who would leave it unsent, where that isn't plain. */
  loss?: () => string | undefined
  /** Puts back what can't be written down, such as functions, once the values have waited on the phone. */
  revive?: (values: object) => object
}

interface Binding<Value> {
  /** Runs after the user changed it: the place to empty the fields below it, or to fetch their choices. */
  changed?: (value: Value) => unknown
  /** What the field shows where the form holds only what was changed, such as a stored record's. */
  shown?: Value
  /** Whether this value would take away what was entered elsewhere: the user is asked first, and may keep the old one. */
  loses?: (value: Value) => unknown
}

/** Fields and lists hand back any text, also where the value is one of a few. */
type Entered<Value> = Value extends string ? string : Value

let count = 0

/**
 * The values of a form, and the faults that follow from them.
 *
 *     form = new Form(this, { reason: '' }, ({ reason }) => ({ reason: !reason.trim() && 'Please enter a reason.' }))
 *     field({ label: t('Reason'), ...this.form.bind('reason') })
 *     await this.form.send(({ reason }) => askForLeave(reason.trim()))
 *
 * The app asks before a page or a popup closes whose form holds what the user has entered and not sent.
 */
export class Form<Values extends object> {
  readonly #first: Values
  #values: Values
  #start: Values
  /** What stood in fields whose values the form holds only once they are changed. */
  #shown: Partial<Values> = {}
  /** What nobody would lose: a server has it, or the app knows it by itself. */
  #safe: Values
  /** A server has some of it: even what the form started with is a change by now. */
  #isStored = false
  #isChecked = false
  /** What the last check was about. */
  #judged = new Set<string>()
  /** The tap that ended a change, and so brought the question, may have been on "Send". */
  #isAsking = false
  readonly #edited = new Set<string>()
  /** The faults that have a place on the screen as it was last drawn. */
  readonly #placed = new Set<string>()
  /** Worked out once for a drawing, however many fields ask. */
  #drawn?: Record<string, string>
  readonly #id: string
  /** Where what was entered waits if the phone ends the app. A search has no such place. */
  #place?: string
  /** Of the record, where the form or its screen names one. */
  #name?: string
  /** It waits also where the user leaves the view. */
  #isKept = false
  /** It has come back, and the record has yet to come. */
  #isBack = false
  /** What the record held where the user has entered something else. */
  #known: Partial<Values> = {}
  readonly #number: number
  /** An answer that comes after its end leaves nothing for the next one. */
  readonly #login = sessionSignal()
  readonly #names = new Map<string, string>()
  readonly #host: AnyView
  readonly #faultsOf?: (values: Values) => Faults<Values>
  readonly #options: Options
  readonly #keepAs: () => string | undefined

  constructor(
    host: AnyView,
    values: Values,
    faultsOf?: (values: NoInfer<Values>) => Faults<NoInfer<Values>>,
    options: Options = {},
  ) {
    this.#host = host
    this.#first = this.#values = this.#start = this.#safe = values
    this.#faultsOf = faultsOf
    this.#options = options
    this.#id = `${options.isSearch ? 'search' : 'form'}${++count}`
    const shared = togetherIn(host)
    const isPart = !faultsOf
    this.#number = shared.forms.length + 1
    shared.forms.push({ hold: this.#hold, isPart })
    shared.keepAs ??= options.keepAs
    const nameOfPart = () => shared.keepAs?.() && `${shared.keepAs()} ${this.#number}`
    this.#keepAs = options.keepAs ?? (isPart ? nameOfPart : () => undefined)
    host.addController({
      hostUpdate: () => {
        this.#placed.clear()
        this.#drawn = undefined
        this.#takeKept()
      },
      hostConnected: () => this.#keep(),
      hostDisconnected: () => this.#leave(),
    })
    askBeforeLoss(host, this)
    // What is asked next may follow from the values.
    if (host.isConnected) this.#takeKept()
  }

  get values(): Readonly<Values> {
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
    return { ...faults, ...unread }
  }

  get isValid() {
    return !Object.keys(this.faults).length
  }

  /** Whether a value differs from what the form started with. */
  get isChanged() {
    const held = Object.entries(this.#values).filter(
      ([name, value]) => value !== this.#start[name as keyof Values],
    )
    return differs(Object.fromEntries(held), { ...this.#start, ...this.#shown })
  }

  /** Whether the user has entered something that would be lost with the form. */
  get isUnsent() {
    const isEntered = this.#isEntered || this.#unread.length > 0
    return isEntered && !this.#options.isSearch && !this.#host.isBroken
  }

  get isKept() {
    return this.#isKept
  }

  get place() {
    return this.#place
  }

  get loss() {
    return this.#options.loss?.()
  }

  /** The boxes with what can't be their value, such as half a date. */
  get #unread() {
    return unreadIn(this.#host).flatMap(([box]) => (this.#names.has(box.id) ? [box] : []))
  }

  get #isEntered() {
    return (this.#isStored || this.isChanged) && differs(this.#values, this.#safe)
  }

  letGo() {
    this.#unread.forEach(clear)
    this.#safe = this.#values
    this.#keep()
  }

  /** Changes values for the user, who is asked before they would be lost. */
  set(values: Partial<Values>) {
    this.#change(values)
  }

  /** Fills in what the app knows by itself: nobody minds to lose it. */
  preset(values: Partial<Values>) {
    this.#safe = { ...this.#safe, ...values }
    this.#change({ ...values, ...(this.#isBack && this.#waiting) })
  }

  #change(values: Partial<Values>) {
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
    this.#unread.forEach(clear)
    if (values) this.#follow()
    this.#values = this.#start = this.#safe = { ...this.#start, ...values }
    this.#shown = {}
    this.#isStored = false
    // A record that comes after the user's return leaves what waited for them.
    if (values && (this.#isKept || this.#isBack)) this.#restore(values)
    if (values) this.#known = values
    this.#isBack = false
    this.#keep()
    this.hideFaults()
  }

  /** Shows no fault until the next check or edit. */
  hideFaults() {
    this.#isChecked = false
    this.#edited.clear()
    this.#redraw()
  }

  #takeKept() {
    const keepAs = this.#keepAs()
    const name = keepAs ?? this.#host.recordName?.()
    if (this.#options.isSearch || (this.#place !== undefined && name === this.#name)) return
    this.#leave()
    if (this.#name !== undefined) {
      this.#values = this.#start = this.#safe = { ...this.#first }
      this.#shown = {}
      this.#isStored = false
      this.#isChecked = false
      this.#edited.clear()
    }
    this.#name = name
    this.#isKept = keepAs !== undefined
    this.#place = keepAs ?? this.#placeOfNow
    const isThere = this.#restore()
    this.#isBack = isThere && !this.#isKept
    // A record that has just got its name takes along what was entered.
    if (!isThere) this.#keep()
  }

  /** Its screen may have gone on to another record, as where a claim gets another type. */
  #follow() {
    if (this.#place === undefined || this.#name !== undefined || !this.#host.isConnected) return
    const place = this.#placeOfNow
    if (place === this.#place) return
    this.#leave()
    this.#place = place
    this.#isBack = this.#waiting !== undefined
  }

  get #placeOfNow() {
    return `${placeOfView(this.#host)}, form ${this.#number}`
  }

  /** What doesn't wait for the user's return goes with its view. */
  #leave() {
    if (this.#place !== undefined && !this.#isKept) forgetWith(this.#host, this.#place)
  }

  get #waiting(): Partial<Values> | undefined {
    return this.#place === undefined ? undefined : (unsentAt(this.#place) as Partial<Values> | undefined)
  }

  #restore(record?: Partial<Values>) {
    if (this.#place === undefined) return false
    const { revive = values => values } = this.#options
    this.#known = (knownAt(this.#place) ?? {}) as Partial<Values>
    const held = takeUp(this.#place, this.#host, this.#isKept)
    if (!held) return false
    this.#values = { ...this.#values, ...revive(held) }
    // What holds by now what was entered has changed by the user's own hand.
    const isOthers = (name: keyof Values) =>
      [this.#known, this.#values].every(values => !isSameValue(values[name], record![name]))
    const names = Object.keys(this.#known) as (keyof Values)[]
    if (record && names.some(name => name in record && isOthers(name))) recordChanged.tell(this.#host)
    return true
  }

  #keep() {
    if (this.#place === undefined || this.#login.aborted) return
    const entered = this.#isEntered ? this.#changed : undefined
    const known = Object.entries(this.#known).filter(([name]) => entered && name in entered)
    keepUnsent(this.#place, entered, this.#host, { isKept: this.#isKept, known: Object.fromEntries(known) })
  }

  get #changed() {
    // What a choice has emptied isn't as on record.
    const changed = Object.entries(this.#values).filter(([name, value]) =>
      [this.#start, this.#safe].some(
        known => !(name in known) || !isSameValue(value, known[name as keyof Values]),
      ),
    )
    return Object.fromEntries(changed) as Partial<Values>
  }

  /** Gives what to call once a server has taken the values of now. */
  #hold = () => {
    const [sent, safe, place] = [this.#values, this.#safe, this.#place]
    return () => {
      if (place && place !== this.#place) return this.#forget(place)
      const now = this.#values
      // What the app has filled in meanwhile is as safe.
      const known = Object.entries(this.#safe).filter(
        ([name, value]) => this.#safe !== safe && value === now[name as keyof Values],
      )
      this.#safe = { ...sent, ...Object.fromEntries(known) }
      this.#isStored = true
      this.#keep()
    }
  }

  #forget(place: string) {
    if (!this.#login.aborted) keepUnsent(place, undefined, this.#host)
  }

  /** The user is about to change a field for the first time. */
  #note(name: keyof Values, shown: Values[keyof Values]) {
    if (name in this.#shown || !isSameValue(this.#values[name], this.#start[name])) return
    this.#shown = { ...this.#shown, [name]: shown }
    this.#safe = { ...this.#safe, [name]: shown }
  }

  async #mayLose() {
    this.#isAsking = true
    const isMeant = await askToStartAnew()
    this.#isAsking = false
    return isMeant
  }

  /** Ties a `field`, `select`, `tick` or any other control to a value. A function alone is `changed`. */
  bind<Name extends keyof Values & string>(
    name: Name,
    more: Binding<Values[Name]> | Binding<Values[Name]>['changed'] = {},
  ) {
    const { changed, shown, loses }: Binding<Values[Name]> =
      typeof more === 'function' ? { changed: more } : more
    const value: Values[Name] = shown ?? this.#values[name]
    const enter = async (entered: Entered<Values[Name]>) => {
      // Some fields tell a change twice.
      if (this.#isAsking) return
      // The text in the field may be wrong in another way.
      if (entered === this.#values[name]) return this.#redraw()
      if (loses?.(entered as Values[Name]) && !(await this.#mayLose())) return this.#redraw()
      this.#edited.add(name)
      if (shown !== undefined) this.#note(name, shown)
      this.#change({ [name]: entered } as Partial<Values>)
      changed?.(entered as Values[Name])
    }
    const isRequired = () => this.#isRequired(name, value)
    const { id, error } = this.mark(name)
    // A field that has come since the last check is no omission yet.
    const isNew = !this.#judged.has(name) && !this.#edited.has(name)
    return {
      id,
      error: isNew ? undefined : error,
      value,
      isOn: value,
      isGiven: [this.#start, this.#safe].some(known => isSameValue(this.#values[name], known[name])),
      get isRequired() {
        return isRequired()
      },
      onInput: enter,
      onChange: enter,
    }
  }

  /** Whether the form would refuse it empty. The rules may ask the form itself for its values. */
  #isRequired(name: keyof Values & string, value: unknown) {
    const values = this.#values
    this.#values = { ...values, [name]: emptied(value) }
    try {
      return !!this.#faultsOf?.(this.#values)[name]
    } catch {
      // A rule that can't judge the empty value does so when it is checked: no star is worth the screen.
      return false
    } finally {
      this.#values = values
    }
  }

  /** For what isn't bound, such as files: where `check` leads, and the fault to show there. */
  mark(name: string) {
    return { id: this.#idOf(name), error: this.error(name) }
  }

  /** The fault to show now under this name. */
  error(name: (keyof Values & string) | (string & {})): string | undefined {
    this.#placed.add(name)
    if (!this.#isChecked && !(this.#options.isEager && this.#edited.has(name))) return undefined
    this.#drawn ??= this.faults
    return this.#drawn[name]
  }

  /** True where nothing is wrong. Otherwise it tells the user, and leads to the first fault. */
  check(): boolean {
    if (this.#isAsking) return false
    const faults = Object.entries(this.faults)
    if (!faults.length) return true
    this.#isChecked = true
    this.#judged = new Set([...this.#placed, ...faults.map(([name]) => name)])
    this.#host.requestUpdate()
    this.#leadToFirst(faults)
    return false
  }

  /**
   * Checks the form, and where nothing is wrong runs `post` with its values and gives the reply. From then on the form and
   * the files of its view hold nothing unsent. They still do after an error, or a reply of `false` or `isSaved: false`.
   * Code after it runs only where the form was good and `post` gave no `false`: lead away there, not within `post`.
   */
  async send<Reply>(post: (values: Readonly<Values>) => Reply & Judged<Reply>): Promise<Sent<Reply>> {
    if (!this.check()) throw aborted()
    const forms = togetherIn(this.#host).forms.filter(({ hold, isPart }) => isPart || hold === this.#hold)
    return sendWith<Reply>(this.#host, forms, () => post(this.#values))
  }

  /** Brings a field into sight and into the focus, as where the user was asked about it and says no. */
  async leadTo(name: keyof Values & string) {
    await this.#host.updateComplete
    const control = this.#host.querySelector<HTMLElement>(`#${CSS.escape(this.#idOf(name))}`)
    if (control) reach(control)
  }

  async #leadToFirst(faults: [name: string, fault: string][]) {
    await this.#host.updateComplete
    // It may have started anew.
    if (!this.#isChecked) return
    const { title = textMessages.messageTitle.errorTitle } = this.#options
    const isShown = !!this.#host.querySelector('.invalid-feedback')
    const placed = faults.filter(([name]) => isShown && this.#placed.has(name))
    if (!placed.length) await alert({ title: t(title), message: faults[0]![1] })
    const names = (placed.length ? placed : faults.slice(0, 1)).map(([name]) => name)
    const ids = names.flatMap(name => [this.#idOf(name), name])
    // The first on the screen, whatever the order of the faults.
    const control =
      this.#host.querySelector<HTMLElement>(ids.map(id => `#${CSS.escape(id)}`).join()) ??
      (placed.length && this.#host.querySelector<HTMLElement>('.is-invalid, .invalid-feedback'))
    if (control) reach(control)
  }

  #idOf(name: string) {
    const id = `${this.#id}-${name.replace(/\s/g, '_')}`
    this.#names.set(id, name)
    return id
  }
}

function reach(control: HTMLElement) {
  control.scrollIntoView({ block: 'center' })
  control.focus({ preventScroll: true })
  // A group is reached by what stands in it.
  if (document.activeElement !== control)
    control.querySelector<HTMLElement>('button, input, select, textarea')?.focus({ preventScroll: true })
}

/** Several forms may share a view. */
const isOfOther = (form: string, id: string) => /^form\d+-/.test(id) && !id.startsWith(`${form}-`)

/** For a form that is no `sheet`: `<form novalidate @submit=${submitting(this.save)}>`. */
export const submitting = (send: () => unknown) => (event: Event) => {
  event.preventDefault()
  return send()
}
