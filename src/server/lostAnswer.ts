import { pause, sessionSignal } from '#base/scope'
import { sessionVars } from '#base/vars'
import { type Again, Asking, careForChanges, type Trace } from './again'
import { isRefusal, isUnreached, mayBeDone, RequestError } from './errors'
import { unseen } from './reason'

/** A list that is refused holds nothing: some servers say so in this way. */
const none = (error: unknown) => (isRefusal(error) ? [] : Promise.reject(error))

/** Gives nothing where it doesn't come. */
const lookBefore = ({ rows }: Trace<unknown>): Promise<unknown[] | undefined> =>
  unseen(rows, true)
    .catch(none)
    .catch(() => undefined)

/** Gives nothing where it takes longer. */
const within = <T>(ms: number, answer: Promise<T>) => Promise.race([answer, pause(ms).then(() => undefined)])

/** Later the same content is meant as another one. */
const memory = 120_000

const saysDone = /\balready\b|\bduplicate\b/i
/** What others have decided or named is refused as well, but not in these words. */
const saysYouDid = /\byou\b.*\balready\b/i

/** The app finds out by itself what has become of it: nobody is told to check. */
const unreached = () => new RequestError('', 0)

/** The newest change of each kind that goes out beside the user's work. */
const newest = new Map<string, Change>()

const kindOf = (name: string) => name.split(' ', 1)[0]!

class Change extends Asking {
  /** What stood there before the first try. */
  #before?: unknown[]
  #isOther = false
  /** The former one of its kind held something else, or went to another place. */
  #isChanged = false
  #end?: Promise<unknown>
  /** A newer one didn't wait for it. */
  #isPassed = false
  readonly #again?: Again
  readonly #name?: () => string
  readonly #login = sessionSignal()

  constructor(again?: Again, name?: () => string) {
    super()
    this.#again = again
    this.#name = name
    const last =
      name && sessionVars.unanswered?.size ? sessionVars.unanswered.get(this.#key(name)) : undefined
    this.isUnclear = !!last && Date.now() - last.at < memory
    if (!this.isUnclear) return
    this.#before = last!.before
    this.#isChanged = last!.name !== name!()
  }

  /** A trace knows by itself whether it is the same, also in other words. */
  #key = (name: () => string) => (typeof this.#again === 'object' ? kindOf(name()) : name())

  override isDone(refusal: string) {
    const says = { harmless: saysYouDid, own: saysDone }[String(this.#again)]
    if (this.isUnclear && says?.test(refusal)) this.arrived = {}
    return !!this.arrived
  }

  override end<Answer>(answer: Answer) {
    if (this.isUnclear && this.#name) sessionVars.unanswered?.delete(this.#key(this.#name))
    return answer
  }

  /**
   * Changes of one kind that go out beside the user's work do so one after the other, or the second try of an
   * older one would win over a newer one. One that hangs is not waited for long, and doesn't try again.
   */
  override send<Reply>(attempt: () => Promise<Reply>, isBeside: boolean): Promise<Reply | undefined> {
    if (typeof this.#again !== 'string' || !isBeside || !this.#name) return this.#send(attempt)
    const kind = kindOf(this.#name())
    const former = newest.get(kind)
    const ready = former && Promise.race([former.#end, pause(10_000)])
    const start = () => {
      if (former) former.#isPassed = true
      return this.#send(attempt)
    }
    const leave = () => void (newest.get(kind) === this && newest.delete(kind))
    newest.set(kind, this)
    const end = Promise.resolve(ready).then(start, start).finally(leave)
    this.#end = end
    return end
  }

  async #send<Reply>(attempt: () => Promise<Reply>): Promise<Reply | undefined> {
    const again = this.#again
    const isTraced = typeof again === 'object'
    let asked: Promise<unknown[] | undefined> | undefined
    if (isTraced) {
      if (this.isUnclear && this.#before) {
        if (await this.#look(again)) return
        if (this.#isOther) throw this.#askUser()
        this.isUnclear = false
      }
      this.#before ??= again.before
      if (!this.#before) {
        asked = lookBefore(again)
        // A slow server isn't waited for.
        this.#before = await within(2000, asked)
      }
    }
    try {
      return await attempt()
    } catch (error) {
      if (!mayBeDone(error)) throw error
      if (isTraced && asked && !this.#before) {
        const late = await within(5000, asked)
        // It may have been read after the change, and hold what that has added.
        if (!late?.some(again.isIt)) this.#before = late
      }
      this.#note()
      if (!again || (isTraced && !this.#before)) throw error
      if (!navigator.onLine || this.#isPassed) throw unreached()
    }
    const found = await this.#findOut(async () => (isTraced ? this.#look(again) : { reply: await attempt() }))
    if (found) return found.reply
    if (this.#isOther) throw this.#askUser()
    throw new RequestError('It has not arrived. Please try again.')
  }

  #note() {
    this.isUnclear = true
    this.#isChanged = false
    if (!this.#name || this.#login.aborted) return
    sessionVars.unanswered ??= new Map()
    const note = { name: this.#name(), before: this.#before, at: Date.now() }
    sessionVars.unanswered.set(this.#key(this.#name), note)
  }

  /** Gives nothing where it isn't there. */
  async #look(trace: Trace<unknown>): Promise<{ reply?: undefined } | undefined> {
    const { rows, isIt, answer } = trace
    const before = this.#before!
    const known = new Set(before.map(row => JSON.stringify(row)))
    const found = await unseen(rows).catch(error => (before.length ? Promise.reject(error) : none(error)))
    const isNew = (row: unknown) => !known.has(JSON.stringify(row))
    const its = found.filter(isIt)
    const isElsewhere = this.#isChanged && !trace.before && found.every(isNew)
    if (!isElsewhere && its.length > before.filter(isIt).length) {
      this.arrived = answer ? { answer: answer(its.find(isNew) ?? its[0]) } : {}
      return {}
    }
    // Nobody can tell an empty list from another one.
    this.#isOther = this.#isChanged ? isElsewhere && !before.length && its.length > 0 : found.some(isNew)
    if (this.#isChanged) this.#before = trace.before ?? found
  }

  /** Something else is new there, which may be the same in other words. Who tries again has looked. */
  #askUser() {
    this.#isOther = false
    this.#before = undefined
    this.#note()
    return Object.assign(unreached(), { mayBeDone: true })
  }

  /** Runs `step` until it gives what has become of it, for some seconds. */
  async #findOut<Found>(step: () => Promise<Found | undefined>): Promise<Found | undefined> {
    let isOver = false
    const steps = async () => {
      let failure: RequestError | undefined
      for (const wait of [0, 1500, 3000]) {
        await pause(wait, this.#login)
        // The user may have changed it anew.
        if (isOver) return
        try {
          const found = await step()
          if (found) return found
          failure = undefined
        } catch (error) {
          // A list that doesn't come, whatever the reason, tells nothing.
          const isRead = typeof this.#again === 'object' && error instanceof RequestError
          if (!isRead && !isUnreached(error) && !mayBeDone(error)) throw error
          failure = unreached()
        }
      }
      if (failure) throw failure
    }
    const tooLate = pause(10_000, this.#login).then(() => {
      throw this.#isOther ? this.#askUser() : unreached()
    })
    return Promise.race([steps(), tooLate]).finally(() => {
      isOver = true
    })
  }
}

careForChanges(Change)
