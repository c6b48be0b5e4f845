import { sessionSignal } from '#base/scope'
import { textMessages } from '#base/texts'
import { t } from '#base/translate'
import { sessionVars } from '#base/vars'
import { askBeforeLoss } from '#frame/entered'
import { currentPage } from '#frame/pages'
import { alert, askToStartAnew } from '#frame/popups'
import { toastAlert } from '#frame/toast'
import type { AnyView } from '#frame/view'
import { aborted, isInDoubt, refusedAgain } from '#server/errors'
import { clear, unreadIn } from './entry'
import { formSent } from './renewal'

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

/** What was sent from popups without a clear answer: it waits for its popup as long as the page below stays. */
const waiting = new WeakMap<Element, Map<string, object>>()

/** Where a popup's form waits; nowhere for a page's, or where it can't be told for what the popup was opened. */
function waitingPlace(host: AnyView, place: number) {
  const popup = host.closest<AnyView>('[role="dialog"]')
  const page = currentPage()
  if (!popup || !page) return
  const known = waiting.get(page) ?? new Map<string, object>()
  waiting.set(page, known)
  try {
    const name = JSON.stringify([popup.localName, popup.options, host.localName, place])
    return { known, name }
  } catch {
    return
  }
}

interface Options {
  /** Of the alert that tells a fault which has no field on the screen, "Error" unless given. */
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

/** What the forms of one view share. One without faults of its own, as that of files, goes with any other. */
interface Together {
  forms: { hold: () => () => void; doubt: () => void; isPart: boolean }[]
  /** The name under which the parts wait. */
  keepAs?: Options['keepAs']
}

const together = new WeakMap<AnyView, Together>()

function togetherIn(host: AnyView) {
  const known = together.get(host) ?? { forms: [] }
  together.set(host, known)
  return known
}

/**
 * The check of what may be incomplete, such as a draft, and of a view without a form: true unless a box holds what can't
 * be its value. Otherwise it tells the user, and leads there.
 */
export function checkReadable(view: AnyView) {
  const [first] = unreadIn(view)
  if (first) {
    const [box, message] = first
    const label = box.labels?.[0]?.textContent?.trim() ?? box.ariaLabel ?? ''
    alert({ title: label, message }).then(() => box.focus())
  }
  return !first
}

/** The compiler refuses a reply whose refusal nobody would notice. */
type Judged<Reply, Given = Awaited<Reply>> = [Extract<Given, { code: unknown } | { Code: unknown }>] extends [
  { isSaved: unknown },
]
  ? 'main' extends Given
    ? string extends Given
      ? unknown
      : 'After a message, return false.'
    : unknown
  : 'The reader must give isSaved.'

type Sent<Reply> = Exclude<Awaited<Reply>, false>

/** Runs `post`. Once a server has taken it, nothing of what the forms held before is unsent. */
async function sendWith<Reply>(forms: Together['forms'], post: () => Reply) {
  const settles = forms.map(({ hold }) => hold())
  const noteDoubt = (end: unknown) => {
    if (isInDoubt(end)) for (const { doubt } of forms) doubt()
  }
  let reply: Awaited<Reply>
  try {
    reply = await post()
    noteDoubt(reply)
  } catch (error) {
    noteDoubt(error)
    throw error
  }
  if (reply === false) throw aborted()
  const { isSaved } = (reply ?? {}) as { isSaved?: boolean }
  if (isSaved !== false) {
    // Unsent, it held the page still by itself.
    formSent()
    for (const settle of settles) settle()
  }
  return reply as Sent<Reply>
}

/** `Form.send` for all that a view holds, which may be incomplete: a draft, the last step, or a view without a form. */
export async function sendAll<Reply>(view: AnyView, post: () => Reply & Judged<Reply>): Promise<Sent<Reply>> {
  if (!checkReadable(view)) throw aborted()
  return sendWith<Reply>(togetherIn(view).forms, post)
}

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
  /** It was sent and may have arrived. */
  #isInDoubt = false
  /** The user has gone on with it since. */
  #isResumed = false
  /** Where it waits for the user, who has gone to look. */
  #waits?: ReturnType<typeof waitingPlace>
  readonly #place: number
  #isChecked = false
  /** The tap that ended a change, and so brought the question, may have been on "Send". */
  #isAsking = false
  readonly #edited = new Set<string>()
  /** The faults that have a place on the screen as it was last drawn. */
  readonly #placed = new Set<string>()
  /** Worked out once for a drawing, however many fields ask. */
  #drawn?: Record<string, string>
  readonly #id: string
  #keptAs?: string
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
    const place = shared.forms.push({ hold: this.#hold, doubt: this.#doubt, isPart })
    this.#place = place
    shared.keepAs ??= options.keepAs
    const nameOfPart = () => shared.keepAs?.() && `${shared.keepAs()} ${place}`
    this.#keepAs = options.keepAs ?? (isPart ? nameOfPart : () => undefined)
    host.addController({
      hostUpdate: () => {
        this.#placed.clear()
        this.#drawn = undefined
        this.#takeKept()
        if (!host.hasUpdated) this.#takeWaiting()
      },
      hostDisconnected: () => {
        if (this.#waits && this.#isEntered) this.#waits.known.set(this.#waits.name, this.#changed)
      },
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
    const faults = Object.fromEntries(
      found.flatMap(([name, fault]) => (fault ? [[name, this.#explained(name, fault)]] : [])),
    )
    const unread: Record<string, string> = {}
    for (const [{ id }, fault] of unreadIn(this.#host)) {
      const name = this.#names.get(id) ?? id
      // A value that is there may be judged in the form's own words.
      const isJudged = !!faults[name] && !!this.#values[name as keyof Values]
      if (!isJudged && !isOfOther(this.#id, id)) unread[name] = fault
    }
    return { ...faults, ...unread }
  }

  /** What was good when it was sent may be refused now because it has arrived: it has used up the balance. */
  #explained(name: string, fault: string) {
    const isMissing = name in this.#values && isEmpty(this.#values[name as keyof Values])
    return this.isInDoubt && !isMissing ? refusedAgain(fault) : t(fault)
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
    return this.#isEntered && !this.#options.isSearch && !this.#host.isBroken
  }

  get isKept() {
    return this.#keptAs !== undefined
  }

  get isWaiting() {
    return !!this.#waits
  }

  get isInDoubt() {
    return this.#isInDoubt && !this.#isResumed
  }

  get loss() {
    return this.#options.loss?.()
  }

  get #isEntered() {
    return (this.#isStored || this.isChanged) && differs(this.#values, this.#safe)
  }

  letGo() {
    this.#safe = this.#values
    this.#endDoubt()
    this.#keep()
  }

  /** Changes values for the user, who is asked before they would be lost. */
  set(values: Partial<Values>) {
    this.#change(values)
  }

  /** Fills in what the app knows by itself: nobody minds to lose it. */
  preset(values: Partial<Values>) {
    this.#safe = { ...this.#safe, ...values }
    this.#change(values)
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
    for (const [box] of unreadIn(this.#host)) if (this.#names.has(box.id)) clear(box)
    // A record that shows whether it has arrived leaves what may have to be sent again.
    const sent = values && this.#isInDoubt ? this.#changed : undefined
    this.#start = this.#safe = { ...this.#start, ...values }
    this.#values = { ...this.#start, ...sent }
    this.#shown = {}
    this.#isStored = false
    if (!sent) this.#endDoubt()
    // A record that comes after the user's return leaves what waited for them.
    if (values) this.#restore()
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
    const name = this.#keepAs()
    if (name === this.#keptAs) return
    if (this.#keptAs !== undefined) {
      this.#endDoubt()
      this.#values = this.#start = this.#safe = { ...this.#first }
      this.#shown = {}
      this.#isStored = false
      this.#isChecked = false
      this.#edited.clear()
    }
    this.#keptAs = name
    this.#restore()
  }

  #restore() {
    const kept = this.#keptAs && sessionVars.unsent?.[this.#keptAs]
    if (kept) this.#values = { ...this.#values, ...kept }
  }

  #keep() {
    if (!this.#keptAs || this.#login.aborted) return
    sessionVars.unsent ??= {}
    sessionVars.unsent[this.#keptAs] = this.#isEntered ? this.#changed : undefined
  }

  get #changed() {
    const changed = Object.entries(this.#values).filter(([name, value]) =>
      [this.#start, this.#safe].some(known => !isSame(value, known[name as keyof Values])),
    )
    return Object.fromEntries(changed) as Partial<Values>
  }

  #doubt = () => {
    this.#isInDoubt = true
    this.#isResumed = false
    this.#waits = waitingPlace(this.#host, this.#place)
  }

  #endDoubt() {
    this.#isInDoubt = false
    this.#waits = undefined
  }

  /** It opens once with what may not have arrived. */
  #takeWaiting() {
    const place = waitingPlace(this.#host, this.#place)
    const sent = place?.known.get(place.name)
    if (!place || !sent) return
    place.known.delete(place.name)
    toastAlert(refusedAgain(''), 5000)
    this.#isInDoubt = true
    this.#values = { ...this.#values, ...sent }
  }

  /** Gives what to call once a server has taken the values of now. */
  #hold = () => {
    const [sent, safe, keptAs] = [this.#values, this.#safe, this.#keptAs]
    return () => {
      if (keptAs !== this.#keptAs) return this.#forget(keptAs)
      const now = this.#values
      // What the app has filled in meanwhile is as safe.
      const known = Object.entries(this.#safe).filter(
        ([name, value]) => this.#safe !== safe && value === now[name as keyof Values],
      )
      this.#safe = { ...sent, ...Object.fromEntries(known) }
      this.#isStored = true
      this.#endDoubt()
      this.#keep()
    }
  }

  #forget(name: string | undefined) {
    if (name && sessionVars.unsent && !this.#login.aborted) sessionVars.unsent[name] = undefined
  }

  /** The user is about to change a field for the first time. */
  #note(name: keyof Values, shown: Values[keyof Values]) {
    if (name in this.#shown || !isSame(this.#values[name], this.#start[name])) return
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
      this.#isResumed = true
      if (shown !== undefined) this.#note(name, shown)
      this.#change({ [name]: entered } as Partial<Values>)
      changed?.(entered as Values[Name])
    }
    const isRequired = () => this.#isRequired(name, value)
    return {
      ...this.mark(name),
      value,
      isOn: value,
      isGiven: [this.#start, this.#safe].some(known => isSame(this.#values[name], known[name])),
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
    this.#host.requestUpdate()
    this.#leadTo(faults)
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
    return sendWith<Reply>(forms, () => post(this.#values))
  }

  async #leadTo(faults: [name: string, fault: string][]) {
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
    if (!control) return
    control.scrollIntoView({ block: 'center' })
    control.focus({ preventScroll: true })
    // A group is reached by what stands in it.
    if (document.activeElement !== control)
      control.querySelector<HTMLElement>('button, input, select, textarea')?.focus({ preventScroll: true })
  }

  #idOf(name: string) {
    const id = `${this.#id}-${name.replace(/\s/g, '_')}`
    this.#names.set(id, name)
    return id
  }
}

/** A person or a category that isn't chosen is missing; it is no text. */
function emptied(value: unknown) {
  if (Array.isArray(value)) return []
  if (typeof value === 'boolean') return false
  return value === undefined || isPlain(value) ? undefined : ''
}

/** Several forms may share a view. */
const isOfOther = (form: string, id: string) => /^form\d+-/.test(id) && !id.startsWith(`${form}-`)

const isPlain = (value: unknown): value is Record<string, unknown> =>
  Array.isArray(value) || (value as object | undefined)?.constructor === Object

/** A list or an entry is empty, too, where all that it holds is. */
const isEmpty = (value: unknown): boolean =>
  (value ?? '') === '' || (isPlain(value) && Object.values(value).every(isEmpty))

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
