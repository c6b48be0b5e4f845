import { Happening } from '#base/happening'
import { lookAgain } from '#base/lookAgain'
import { after, sessionSignal } from '#base/scope'
import { t } from '#base/translate'
import { user } from '#base/user'
import { sessionVars } from '#base/vars'
import type { ServerBase } from '#deployment/deployment'
import { loading } from '#frame/loader'
import type { Query } from './addresses'
import { type Again, keeper, knownList, startAsking } from './again'
import { whoAsks } from './asker'
import { type Call, communication } from './communication'
import {
  aborted,
  ajaxErrorCall,
  isRefusal,
  isUnreached,
  mayBeDone,
  needNetwork,
  RequestError,
  refused,
  refusedAgain,
  sentBefore,
  somethingWrong,
  toLook,
  unclear,
} from './errors'
import { asIs, isRecord, json, messageOf, number, type Reader, record, unread } from './read'
import { generateMicroServiceForNonEmployeeToken, generateMicroServiceToken, renewEarly } from './token'

/** What a caller may ask of a request beside its answer. */
export interface Asked
  extends Pick<Call, 'timeout' | 'signal' | 'outlivesLogin' | 'withoutCookie' | 'headers' | 'address'> {
  /** Covers the page while the request runs; on unless told otherwise. */
  loader?: boolean
  /** No cover and no message: the caller shows the RequestError itself, as lists and widgets do. */
  quiet?: boolean
  /** Gives the caller every reply, also one whose code says that it was refused. */
  anyCode?: boolean
  /**
   * Code 0 says that there is nothing: the reader gets what rows came with it, and nobody is told. A quiet request for
   * a list takes it so by itself; `false` makes it a refusal there. A function decides by the server's message.
   */
  zeroIsNone?: Call['zeroIsNone']
  /** For a change: what another try would do. Without it the user is told to look where no clear answer came. */
  // biome-ignore lint/suspicious/noExplicitAny: `Request` holds it against the answer.
  again?: Again<any>
  /** What the user can do to learn whether it has arrived, where there is nothing to look at. */
  advice?: string
  /** Told where a refusal has no text of its own. */
  fallback?: string
  /** Stands over a refusal. */
  title?: string
  /** Tells a refusal in the screen's own way, in place of the alert; the operation ends all the same. */
  tellRefusal?: (message: string) => unknown
}

export { addsTo, goneFrom, harmless, isAsSent, own, seenBy } from './again'

/** For a read that shows its failure in its own place. */
export const quiet = { quiet: true } as const

/** The same for a record that may be missing: code 0 says that there is nothing. */
export const orNone = { quiet: true, zeroIsNone: true } as const

const isOnline = () => navigator.onLine

/** A server lets the user in no more: the login may have ended. */
export const turnedAway = new Happening()

/** What another try, or another login, sends anew. */
const isOfNow = (name: string) => /^(CreatedDate|StartTime|EndTime)$|[tT]oken$/.test(name)

/** Tells a request from all others, also after a new login: its key, then what it sends. */
export const sentAs = (key: string, sent: unknown) => () => {
  // Every photo that the phone takes has the same name.
  const parts =
    sent instanceof FormData &&
    [...sent].flatMap(([name, part]) =>
      isOfNow(name) ? [] : [name, part instanceof File ? `${part.name} ${part.size}` : part],
    )
  const lasting = (name: string, value: unknown) => (isOfNow(name) ? undefined : value)
  return `${key} ${JSON.stringify(parts || sent, lasting)}`
}

function refusedWith(refusal: string, reply: unknown, { fallback = '', zeroIsNone }: Asked) {
  // The request's own words tell of a failure, not that there is nothing.
  const isExplained = refusal || !fallback
  const mayBeNone = zeroIsNone !== false && typeof zeroIsNone !== 'function'
  const isNone = codeOf(reply) === 0 && mayBeNone && !!isExplained
  return Object.assign(refused(refusal || fallback), { isNone })
}

/** A refusal that the caller tells itself. */
const isUnsaved = (answer: unknown): answer is { message?: string } =>
  isRecord(answer) && answer.isSaved === false

interface Judging<Reply, Answer> {
  read?: (reply: Reply) => Answer
  /** Tells the request from all others, also once the user comes back for it: its key, then what it sends. */
  name?: () => string
  /** What this server answers where all is well. */
  good?: unknown
}

/**
 * Sends a request as every screen needs it: refused offline, with the busy cover, and repeated where the user asks
 * for it. Goes on only with a good answer; where the user gives up it ends with an AbortError.
 */
export async function ask<Reply, Answer = Reply>(
  send: () => Promise<Reply>,
  refusal: (reply: Reply) => string | undefined = () => undefined,
  asked: Asked = {},
  { read = reply => reply as unknown as Answer, name, good }: Judging<Reply, Answer> = {},
): Promise<Answer> {
  const login = sessionSignal()
  const asker = whoAsks()
  const isQuiet = asked.quiet || asker?.isUnseen
  const isBeside = isQuiet || asked.loader === false
  const known = asker?.mayRecall && name && (knownList(name()) as Reply | undefined)
  if (known) return read(known)
  const keep = isQuiet && !asked.again && name ? keeper(name()) : undefined
  const change = startAsking(asked.again, name)
  // The user goes to look whether it has arrived.
  const showOutcome = () => after(0, () => lookAgain.tell(true), login)
  const attempt = async () => {
    const reply = await send()
    const no = asked.anyCode ? undefined : refusal(reply)
    if (no === undefined) return reply
    if (change.isDone(no)) return (good ?? reply) as Reply
    throw refusedWith(no, reply, asked)
  }
  // It is told of as such, also where there is no network any more.
  let mayBeThere = false
  for (;;) {
    if (!isOnline() && !mayBeThere) {
      if (isQuiet) throw new RequestError('')
      await needNetwork()
    }
    const done = isBeside ? undefined : loading()
    let reply: Reply | undefined
    try {
      reply = await change.send(attempt, isBeside)
    } catch (failure) {
      done?.()
      if (failure instanceof RequestError && failure.status === 401) turnedAway.tell()
      if (isQuiet || !(failure instanceof RequestError)) throw failure
      if (failure.mayBeDone && asked.advice)
        failure.message = `${t("We don't know yet whether it has arrived.")} ${t(asked.advice)}`
      const isFinal = isRefusal(failure)
      mayBeThere = isFinal ? change.isUnclear && !asked.tellRefusal : mayBeDone(failure)
      if (isFinal) {
        if (change.isUnclear) failure.message = refusedAgain(failure.told, asked.advice)
        failure.title ??= asked.title
      }
      if (isFinal && asked.tellRefusal) await asked.tellRefusal(failure.told)
      else if (await ajaxErrorCall(failure, !isFinal)) continue
      if (change.isUnclear || change.arrived) showOutcome()
      if (change.arrived) throw sentBefore()
      throw mayBeThere && !asked.advice ? toLook(() => change.end(undefined)) : aborted()
    }
    done?.()
    if (change.arrived && 'answer' in change.arrived) return change.end(change.arrived.answer as Answer)
    const answer = read((change.arrived ? (reply ?? good) : reply) as Reply)
    if ((change.isUnclear || change.arrived) && isUnsaved(answer)) {
      const { message = '' } = answer
      if (change.isDone(message)) return change.end({ ...answer, isSaved: true, message: '' })
      showOutcome()
      return { ...answer, message: refusedAgain(message) }
    }
    keep?.(reply)
    if (name) asker?.hear?.(reply, name())
    return change.end(answer)
  }
}

/** One repeat with a new token after a refusal for want of a valid one. `isPassive` is as in `communication`. */
export async function withToken<T>(send: () => Promise<T>, isPassive = false) {
  if (user && !user.mServiceJWT) await generateMicroServiceToken(isPassive)
  else renewEarly(isPassive)
  const sentWith = user?.mServiceJWT
  try {
    return await send()
  } catch (error) {
    if (!(error instanceof RequestError && error.status === 401 && user)) throw error
    if (user.mServiceJWT === sentWith) await generateMicroServiceToken(isPassive)
    return send()
  }
}

const coded = record({ code: number })
const codeOf = (reply: unknown) => coded(reply).code

/** A list, or a reply that holds nothing but lists. */
function isListing(answer: unknown) {
  if (!isRecord(answer)) return Array.isArray(answer)
  const parts = Object.entries(answer).filter(([name]) => !/^(code|message|totalCount)$/i.test(name))
  return parts.length > 0 && parts.every(([, part]) => Array.isArray(part))
}

/** Asks a server whose replies carry a code, and reads what is good or says that there is nothing. */
async function askCoded<T>(
  send: () => Promise<unknown>,
  tidy: (reply: unknown) => unknown,
  read: Reader<T>,
  asked: Asked,
  judging: Omit<Judging<unknown, T>, 'read'> = {},
) {
  const asker = whoAsks()
  const isNone = (reply: unknown) => {
    if (codeOf(reply) !== 0) return false
    if (typeof asked.zeroIsNone === 'function') return asked.zeroIsNone(messageOf(reply))
    return asked.zeroIsNone ?? (!!asked.quiet && isListing(read(reply)))
  }
  const refusal = (reply: unknown) => (codeOf(reply) === 1 || isNone(reply) ? undefined : messageOf(reply))
  const readAll = (reply: unknown) => {
    const answer = read(reply)
    const isEmpty = Array.isArray(answer) && !answer.length
    if (codeOf(reply) === 0 || isEmpty) asker?.tell(messageOf(reply))
    return answer
  }
  return ask(() => send().then(tidy), refusal, asked, { read: readAll, ...judging })
}

/** What a request gives; the compiler knows what it wants of which key, also after a `then`. */
export interface Answering<T, Wanted> extends Promise<T> {
  wanted?: Wanted
  then<Made = T, Otherwise = never>(
    make?: ((answer: T) => Made | PromiseLike<Made>) | null,
    fail?: ((reason: unknown) => Otherwise | PromiseLike<Otherwise>) | null,
  ): Answering<Made | Otherwise, Wanted>
}

/** A request whose answer is what its reader makes of the reply. */
export type Request<Sent, Options = Asked> = <Key extends string, T, Wanted>(
  key: Key,
  sent: Sent,
  reader: Reader<T, Wanted>,
  asked?: Options & { again?: Again<NoInfer<T>> },
) => Answering<T, { [Name in Key]: Wanted }>

const withData = record({ data: asIs })

/** Where the code isn't 1, a text in the place of the data is only the reason. */
function withoutReason(reply: unknown) {
  const { data } = withData(reply)
  const isReason = isRecord(data)
    ? Object.keys(data).every(name => /^message$/i.test(name))
    : !Array.isArray(data)
  return isReason ? { code: 0, message: messageOf(reply) } : reply
}

function askMicroService<T>(
  send: () => Promise<unknown>,
  reader: Reader<T>,
  asked: Asked,
  name?: () => string,
) {
  // Some answer with a bare list.
  const wrap = (reply: unknown) => (Array.isArray(reply) ? { code: 1, data: reply } : reply)
  const read = (reply: unknown) => {
    const answer = codeOf(reply) === 1 || asked.anyCode ? reply : withoutReason(reply)
    return reader('isWhole' in reader ? answer : withData(answer).data)
  }
  return askCoded(send, wrap, read, asked, { name, good: { code: 1 } })
}

const inAddressOrBody = (method: Call['method'], sent?: object) =>
  method === 'GET' ? { method, query: sent as Query } : { method, body: sent ?? {} }

/** What is posted changes something where nobody reads the reply. */
const isChange = (reader: Reader<unknown>, { again }: Asked) => !!again || reader === unread

const micro =
  (method: Call['method']): Request<object | undefined> =>
  (key, sent, reader, asked = {}) => {
    const header = sent instanceof FormData ? 'setMicroServiceHeaderFormData' : 'setMicroServiceHeader'
    const call = { base: '_mService', key, header, ...inAddressOrBody(method, sent), ...asked } as const
    const send = () => communication({ ...call, isChange: isChange(reader, asked), isCoded: true })
    return askMicroService(() => withToken(send), reader, asked, sentAs(key, sent))
  }

/**
 * The micro-services: the reader gets the reply's `data`.
 * What is sent by `get` goes into the address; a form goes out as a form.
 */
export const microService = {
  get: micro('GET'),
  post: micro('POST'),
  put: micro('PUT'),
  delete: micro('DELETE'),
}

/** The same for somebody who checks identity cards without being an employee. */
export const scannerService: Request<object> = (key, body, reader, asked = {}) => {
  const send = () =>
    communication({ base: '_mService', key, body, header: 'setMicroServiceHeaderNonEmployee', ...asked })
  const withScannerToken = async () => {
    if (!sessionVars.scannerUserDetails?.mServiceToken) await generateMicroServiceForNonEmployeeToken()
    try {
      return await send()
    } catch (error) {
      if (!(error instanceof RequestError && error.status === 401)) throw error
      await generateMicroServiceForNonEmployeeToken()
      return send()
    }
  }
  return askMicroService(withScannerToken, reader, asked)
}

/** The core web service sends its tables as JSON texts within its JSON. */
function readTables(reply: unknown) {
  if (!isRecord(reply)) return reply
  const read = (name: string, value: unknown) => {
    if (name === 'Code') return Number(value)
    const isTable = name.startsWith('Table') && typeof value === 'string' && /^\s*[[{]/.test(value)
    return isTable ? (json(asIs)(value) ?? value) : value
  }
  return Object.fromEntries(Object.entries(reply).map(([name, value]) => [name, read(name, value)]))
}

type AskedOfCore = Asked & Pick<Call, 'header'>

const core =
  (method: 'GET' | 'POST'): Request<object | undefined, AskedOfCore> =>
  (key, sent, reader, asked = {}) => {
    const call = { base: '_server_new', key, ...inAddressOrBody(method, sent), ...asked } as const
    const send = () => communication({ ...call, isChange: isChange(reader, asked), isCoded: true })
    const good = { Code: 1, Message: 'Success' }
    return askCoded(send, readTables, reader, asked, { name: sentAs(key, sent), good })
  }

/** The core web service: the reader gets the whole reply, with its tables. */
export const coreService = { get: core('GET'), post: core('POST') }

/** Any other server, whose replies have forms of their own: `refusal` finds what one refuses, and why; `good` is one that says yes. */
export const otherService =
  (
    base: ServerBase,
    header?: Call['header'],
    refusal: Reader<string | undefined> = () => undefined,
    good?: object,
  ): Request<Partial<Call>> =>
  async (key, asking, reader, asked = {}) => {
    const send = () =>
      communication({ base, key, header, ...asking, ...asked, isChange: isChange(reader, asked) })
    const hasBearer = header === 'setMicroServiceHeaderFormData'
    const judging = { read: reader, name: sentAs(key, asking.body), good }
    return ask(hasBearer ? () => withToken(send) : send, refusal, asked, judging)
  }

/** The message of a failure for whoever shows it itself. What was only read, as a list is, can't have arrived. */
export const failureText = (error: unknown, { isRead = false } = {}) =>
  t(
    (error instanceof RequestError && error.told) ||
      (!isRead && mayBeDone(error) && unclear) ||
      (isUnreached(error) ? 'Check your connection, then try again.' : somethingWrong),
  )
