import { pause, sessionSignal } from '#base/scope'
import { t } from '#base/translate'
import { sessionVars } from '#base/vars'
import { timeOf } from '#frame/waiting'
import { type Again, Asking, careForChanges, type FirstTry, type Trace } from './again'
import type { Asker } from './asker'
import { hasFailed, isRefusal, isUnreached, mayBeDone, RequestError } from './errors'
import { isRecord } from './read'
import { reasonIn, saysNoAccess, withReason } from './reason'

/**
 * What stands there. Some servers refuse a list that holds nothing; one that is refused or empty for a reason of its own
 * tells nothing.
 */
async function readRows({ rows }: Trace<unknown>, more: Partial<Asker>) {
  const { answer, reason } = withReason(rows, true, more)
  const found = await answer.catch(error =>
    isRefusal(error) && !reasonIn(error.told) ? [] : Promise.reject(error),
  )
  return found.length || !reason() ? found : undefined
}

/** The longest list in a reply, however deep it stands. */
function rowsIn(reply: unknown): Record<string, unknown>[] {
  if (Array.isArray(reply)) return reply
  const lists = isRecord(reply) ? Object.values(reply).map(rowsIn) : []
  return lists.sort((one, other) => other.length - one.length)[0] ?? []
}

/** A full page that begins with the oldest, as its rising ids tell: what is new may stand on any other. */
function isAnyPage(reply: unknown, name: string) {
  const size = Number(/"(?:pageSize|perPage)":"?(\d+)/i.exec(name)?.[1])
  const rows = rowsIn(reply)
  const goes = (way: 1 | -1) =>
    Object.keys(rows[0] ?? {}).some(field =>
      rows.every((row, at) => !at || way * (Number(row[field]) - Number(rows[at - 1]![field])) > 0),
    )
  return rows.length >= size && goes(1) && !goes(-1)
}

/** Gives nothing where it takes longer. */
const within = <T>(ms: number, answer: Promise<T>) => Promise.race([answer, pause(ms).then(() => undefined)])

/** A gateway that gave up sooner wasn't waiting for a slow server. */
const patience = 2000

/** Whoever sends something urgent anew after that means another one, whatever they have seen of the first. */
const moment = 120_000

/** So long after nobody waited for a slow server any more a change may still come to its list. */
const lateness = 17_000

const saysDone = /\balready\b|\bduplicate\b/i
/** “You have already voted” tells of the first try; “already approved” may tell of somebody else. */
const saysYouDid = /\byou\b.*\balready\b/i
/** What was to be deleted has gone, whoever did it. */
const saysGone =
  /\b(no such|no longer (there|exists?)|not (there|found|exist)|already (been )?(deleted|removed))\b/i

const tryAgain = "We don't know yet whether it has arrived. Please try again."

/** The user is asked to look: "Retry" is only the second button there. */
const unsure = () => Object.assign(new RequestError('', 0), { mayBeDone: true })

const kindOf = (name: string) => name.split(' ', 1)[0]!

/** The end of the newest change of each kind that goes out beside the user's work. */
const newest = new Map<string, Promise<unknown>>()

/** Their answers get lost where the phone ends the app. */
const underWay = new Map<string, FirstTry>()

const hasSecret = /otp|password|pin"|syncVal/i

/** What may have arrived although nobody knows, for the app's next start. */
export const openChanges = () =>
  [...(sessionVars.unanswered ?? []), ...underWay]
    .filter(([name]) => !hasSecret.test(name))
    .map(([name, { at, before }]): [string, FirstTry] => [name, { at, before }])
export type OpenChanges = ReturnType<typeof openChanges> | undefined

/** However long ago it was: who finds the form again has yet to send it. */
export function takeBackChanges(changes: OpenChanges = []) {
  sessionVars.unanswered ??= new Map()
  // Where nobody knows what stood there before, any row may be it.
  for (const [name, { at, before = [] }] of changes) sessionVars.unanswered.set(name, { at, before })
}

/**
 * A change, with all its tries. Where no clear answer comes, a harmless one goes out again by itself, and one with a trace is
 * looked for there, against what stood there before. Of any other, and wherever that doesn't tell, the user is told to look.
 * What stays unclear is remembered for whoever sends it anew.
 */
class Change extends Asking {
  /** Shared with whoever sends the same once more. */
  #first: FirstTry = { at: 0 }
  /** The user has tapped anew, and doesn't wait for a look. */
  #isUrgent = false
  /** What is new may stand on another page of its list. */
  #isElsewhere = false
  readonly #again?: Again
  readonly #trace?: Trace<unknown>
  readonly #name?: () => string
  readonly #login = sessionSignal()

  constructor(again?: Again, name?: () => string) {
    super()
    this.#again = again
    if (typeof again === 'object') this.#trace = again
    this.#name = this.#trace?.name ?? name
    const last = this.#name && sessionVars.unanswered?.get(this.#name())
    if (!last) return
    const { before, isIt, tappedAt } = this.#trace ?? {}
    last.isIt = isIt
    // What is urgent, or adds something, may be meant once more: as another one it goes out, or is asked about.
    const mayBeNew = tappedAt ? tappedAt - last.at > moment : isIt && !before
    if (mayBeNew && last.before) return
    this.isUnclear = true
    this.#first = last
    this.#isUrgent = !!tappedAt
  }

  override isDone(refusal: string) {
    const says = { harmless: saysYouDid, own: saysDone }[String(this.#again)]
    const isGone =
      says &&
      /delete/i.test(kindOf(this.#name?.() ?? '')) &&
      saysGone.test(refusal) &&
      !saysNoAccess.test(refusal)
    if (this.isUnclear && (isGone || says?.test(refusal))) this.arrived = {}
    return !!this.arrived
  }

  override end<Answer>(answer: Answer) {
    if (this.#name) sessionVars.unanswered?.delete(this.#name())
    return answer
  }

  /**
   * Changes of one kind that go out beside the user's work do so one after the other, or the second try of an older one
   * would win over a newer one.
   */
  override send<Reply>(attempt: () => Promise<Reply>, isBeside: boolean): Promise<Reply | undefined> {
    if (typeof this.#again !== 'string' || !isBeside || !this.#name) return this.#send(attempt)
    const kind = kindOf(this.#name())
    const start = () => {
      this.#login.throwIfAborted()
      return this.#send(attempt)
    }
    const end = Promise.resolve(newest.get(kind)).then(start, start)
    newest.set(kind, end)
    return end
  }

  async #send<Reply>(attempt: () => Promise<Reply>): Promise<Reply | undefined> {
    this.arrived = undefined
    // All others go out at once: what a log-out sends needs the login that it ends.
    if (this.#trace) {
      if (await this.#hasArrived()) return
      await this.#noteBefore(this.#trace)
    }
    const first = this.#first
    const name = (this.#again && this.#name?.()) || ''
    first.at = Date.now()
    if (name) underWay.set(name, first)
    try {
      return await attempt()
    } catch (error) {
      const isSlip = hasFailed(error) && !error.mayBeDone
      if (!mayBeDone(error) && !(this.#again && isSlip)) throw error
      this.#remember()
      const isLeftToUser = !this.#again || (this.#trace && !first.before)
      // Its server has said that it failed: another try looks first, where it can.
      if (isSlip) error.mayBeDone = !!isLeftToUser
      if (isSlip || isLeftToUser) throw error
      // Its server was too slow for a gateway, or for us, and may be at it still.
      if (hasFailed(error) && Date.now() - first.at > patience) first.lateUntil = Date.now() + lateness
    } finally {
      underWay.delete(name)
    }
    const { before } = first
    const step = before ? () => this.#look(before) : async () => ({ reply: await attempt() })
    const found: { reply?: Reply } = await this.#findOut(step)
    return found.reply
  }

  /** Whether the try before, which had no clear answer, has done it. */
  async #hasArrived() {
    const { before } = this.#first
    if (!before || !this.isUnclear) return false
    const look = this.#lookForLong(before)
    if (await (this.#isUrgent ? within(2000, look).catch(() => {}) : look)) return true
    // From now on it is another one.
    this.end(undefined)
    this.#first = { at: 0 }
    this.isUnclear = false
    this.#isUrgent = false
    return false
  }

  /** Notes what stands in its list before it goes out. A slow server isn't waited for. */
  async #noteBefore(trace: Trace<unknown>) {
    const first = this.#first
    first.isIt = trace.isIt
    first.before = trace.before
    if (first.before) return
    const name = this.#name!()
    const former = [...(sessionVars.unanswered ?? [])].filter(
      ([other, { before }]) => before && kindOf(other) === kindOf(name),
    )
    // What got lost may have come to the list since it was read, or come late, which is worth the wait.
    while (former.some(([, { lateUntil = 0 }]) => Date.now() < lateUntil)) await pause(1000, this.#login)
    const read = readRows(trace, { mayRecall: !former.length })
    first.before = await (former.length ? read : within(2000, read)).catch(() => {
      if (former.some(([other]) => other === name)) throw unsure()
      return undefined
    })
    this.#askAbout(former, first.before)
  }

  /** Who sends once more what had no clear answer, or corrects it, such as its sum, would ask for both. */
  #askAbout(former: [string, FirstTry][], found: unknown[] = []) {
    const rows = found.map(row => JSON.stringify(row))
    for (const [name, { at, before = [], isIt }] of former) {
      const isSame = name === this.#name!()
      // The same words in another conversation say nothing of it.
      const isHere = isSame || !before.length || before.some(row => rows.includes(JSON.stringify(row)))
      if (!isIt || !isHere) continue
      // From now on this one may stand there, too.
      sessionVars.unanswered?.delete(name)
      if (found.filter(isIt).length <= before.filter(isIt).length) continue
      if (isSame) this.arrived = {}
      const message = t('What you sent at {time} has arrived.', { time: timeOf(at) })
      throw Object.assign(new RequestError(message, 0, '', 'Send this one, too?'), { retryText: 'Send' })
    }
  }

  #remember() {
    this.isUnclear = true
    if (!this.#name || this.#login.aborted) return
    sessionVars.unanswered ??= new Map()
    sessionVars.unanswered.set(this.#name(), this.#first)
  }

  async #read() {
    const hear = (reply: unknown, name: string) => {
      this.#isElsewhere ||= isAnyPage(reply, name)
    }
    try {
      return await readRows(this.#trace!, { hear })
    } catch (error) {
      if (this.#login.aborted) throw error
      // A trace throws where its record lacks what would show the change, such as a status.
      if (!(error instanceof RequestError)) return
      throw this.#notKnown()
    }
  }

  /** What the user reads as long as nobody knows what has become of it: the next try finds out where it can. */
  #notKnown() {
    if (typeof this.#again === 'string') return new RequestError(tryAgain, 0)
    return unsure()
  }

  /** Gives nothing where it isn't there. */
  async #look(before: unknown[]): Promise<object | undefined> {
    const { isIt, answer } = this.#trace!
    const found = await this.#read()
    if (!found || (before.length && !found.length)) throw this.#leftToUser()
    const known = before.map(row => JSON.stringify(row))
    // Two rows may be alike.
    const news = found.filter(row => {
      const at = known.indexOf(JSON.stringify(row))
      return at < 0 || !known.splice(at, 1)
    })
    const its = found.filter(isIt)
    if (its.length > before.filter(isIt).length) {
      this.arrived = answer ? { answer: answer(news.find(isIt) ?? its[0]) } : {}
      return this.arrived
    }
    // One row was looked up alone.
    const isPart = this.#isElsewhere && found.length > 1
    if (!news.length && !isPart) return
    // A new row may be it in other words, such as a shortened text.
    throw this.#leftToUser()
  }

  /** Some servers are done late, or show it late: another try is worth the wait. */
  async #lookForLong(before: unknown[]) {
    for (;;) {
      const found = await this.#look(before)
      if (found || Date.now() > (this.#first.lateUntil ?? 0)) return found
      await pause(2000, this.#login)
    }
  }

  /** The user is told to look, and whoever tries again has done so. */
  #leftToUser() {
    this.#first.before = undefined
    return this.#notKnown()
  }

  /** Runs `step` until it gives what has become of it, for some seconds. */
  async #findOut<Found>(step: () => Promise<Found | undefined>): Promise<Found> {
    let isOver = false
    let isKnown = false
    const steps = async () => {
      for (const wait of [0, 1000, 2000]) {
        await pause(wait, this.#login)
        // The user may have changed it anew.
        if (isOver) return
        try {
          const found = await step()
          if (found) return found
          isKnown = true
        } catch (error) {
          if (!isUnreached(error) && !mayBeDone(error)) throw error
          isKnown = false
          if (!navigator.onLine) return
        }
      }
    }
    const tooLate = pause(10_000, this.#login).then(() => {
      isKnown = false
    })
    const found = await Promise.race([steps(), tooLate]).finally(() => {
      isOver = true
    })
    if (found) return found
    throw isKnown ? new RequestError('It has not arrived. Please try again.') : this.#notKnown()
  }
}

careForChanges(Change)
