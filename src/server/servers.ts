import { Happening } from '#base/happening'
import { lookAgain } from '#base/lookAgain'
import { after, sessionSignal } from '#base/scope'
import { t } from '#base/translate'
import { user } from '#base/user'
import { sessionVars } from '#base/vars'
import type { ServerBase } from '#deployment/deployment'
import { loading } from '#frame/loader'
import type { Query } from './addresses'
import { type Call, communication } from './communication'
import {
  aborted,
  ajaxErrorCall,
  inDoubt,
  isRefusal,
  isUnreached,
  networkError,
  RequestError,
  refused,
  refusedAgain,
  somethingWrong,
} from './errors'
import { asIs, isRecord, json, messageOf, number, type Reader, record } from './read'
import { whoAsks } from './reason'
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
   * a list takes it so by itself; `false` makes it a refusal there.
   */
  zeroIsNone?: boolean
  /** Offers to try again where there is no network. */
  retriesOffline?: boolean
  /** Hears of a try that may have done its work although no clear answer came. */
  onUnclear?: () => void
  /**
   * What it asks for can be done only once. Where no clear answer came to the first try, and another one is refused as
   * done already, it is done: the reader gets no data, and the operation goes on.
   */
  once?: boolean
  /**
   * It sets a value, or does nothing that would stand there twice: after an unclear answer "Retry" stays the main button.
   * For any other change the user is to look first whether it has arrived.
   */
  isRepeatable?: boolean
  /** Told where a refusal has no text of its own. */
  fallback?: string
  /** Stands over a refusal. */
  title?: string
  /** Tells a refusal in the screen's own way, in place of the alert; the operation ends all the same. */
  tellRefusal?: (message: string) => unknown
}

/** For a change that sets a value. */
export const repeatable = { isRepeatable: true } as const

/** For a read that shows its failure in its own place. */
export const quiet = { quiet: true } as const

/** The same for a record that may be missing: code 0 says that there is nothing. */
export const orNone = { quiet: true, zeroIsNone: true } as const

const isOnline = () => navigator.onLine

/** A server lets the user in no more: the login may have ended. */
export const turnedAway = new Happening()

declare global {
  interface SessionVars {
    /** What was sent and had no clear answer yet, for the user who sends it once more. */
    unanswered: Set<string>
  }
}

/** Tells a request from all others, so that it is known again when the user comes back to send it once more. */
export const sentAs = (key: string, sent: unknown) => () => {
  const parts =
    sent instanceof FormData && [...sent].flat().map(part => (part instanceof File ? part.name : part))
  return `${key} ${JSON.stringify(parts || sent)}`
}

const saysDone = (refusal: string) => /\balready\b|\bduplicate\b/i.test(refusal)

function refusedWith(refusal: string, reply: unknown, { fallback = '', zeroIsNone }: Asked) {
  // Without a word it says nothing, and the request's own words speak of a failure.
  const isExplained = refusal || !fallback
  const isNone = codeOf(reply) === 0 && zeroIsNone !== false && !!isExplained
  return Object.assign(refused(refusal || fallback), { isNone })
}

/** A refusal that the caller tells itself. */
const isUnsaved = (answer: unknown): answer is { message: string } =>
  isRecord(answer) && answer.isSaved === false && typeof answer.message === 'string'

interface Judging<Reply, Answer> {
  read?: (reply: Reply) => Answer
  /** Tells the request from all others, also once the user comes back for it. */
  name?: () => string
}

/**
 * Sends a request as every screen needs it: refused offline, with the busy cover, and repeated where the user asks
 * for it. Goes on only with a good answer; where the user gives up it ends with an AbortError.
 */
export async function ask<Reply, Answer = Reply>(
  send: () => Promise<Reply>,
  refusal: (reply: Reply) => string | undefined = () => undefined,
  asked: Asked = {},
  { read = reply => reply as unknown as Answer, name }: Judging<Reply, Answer> = {},
): Promise<Answer> {
  const login = sessionSignal()
  const isQuiet = asked.quiet || whoAsks()?.isUnseen
  let isUnclear = !!name && !!sessionVars.unanswered?.has(name())
  // The user was told to check whether it has arrived: the page shows what has become of it, once the form that sent it
  // knows of the doubt.
  const look = <End extends object>(end: End) => {
    after(0, () => lookAgain.tell(true, true), login)
    return inDoubt(end)
  }
  for (;;) {
    if (!isOnline()) {
      if (isQuiet) throw new RequestError('')
      if (await networkError(asked.retriesOffline)) continue
      throw aborted()
    }
    const done = isQuiet || asked.loader === false ? undefined : loading()
    let good: { reply: Reply } | undefined
    let failure: unknown
    try {
      const reply = await send()
      const no = asked.anyCode ? undefined : refusal(reply)
      const isDone = asked.once && isUnclear && saysDone(no ?? '')
      if (no !== undefined && !isDone) throw refusedWith(no, reply, asked)
      good = { reply }
    } catch (error) {
      failure = error
    } finally {
      done?.()
    }
    if (good) {
      const answer = read(good.reply)
      if (isUnclear && isUnsaved(answer)) return look({ ...answer, message: refusedAgain(answer.message) })
      if (isUnclear && name) sessionVars.unanswered?.delete(name())
      return answer
    }
    if (failure instanceof RequestError && failure.status === 401) turnedAway.tell()
    if (failure instanceof RequestError && failure.mayBeDone) {
      isUnclear = true
      failure.isRepeatable ||= !!(asked.once || asked.isRepeatable)
      if (name && !login.aborted) {
        sessionVars.unanswered ??= new Set()
        sessionVars.unanswered.add(name())
      }
      asked.onUnclear?.()
    }
    if (isQuiet || !(failure instanceof RequestError)) throw failure
    const isFinal = isRefusal(failure)
    if (isFinal) {
      if (isUnclear) failure.message = refusedAgain(failure.told)
      failure.title ??= asked.title
    }
    if (isFinal && asked.tellRefusal) await asked.tellRefusal(failure.told)
    else if (await ajaxErrorCall(failure, !isFinal)) continue
    throw isUnclear ? look(aborted()) : aborted()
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
  name?: () => string,
) {
  const asker = whoAsks()
  const isNone = (reply: unknown) =>
    codeOf(reply) === 0 && (asked.zeroIsNone ?? (!!asked.quiet && isListing(read(reply))))
  const refusal = (reply: unknown) => (codeOf(reply) === 1 || isNone(reply) ? undefined : messageOf(reply))
  const readAll = (reply: unknown) => {
    const answer = read(reply)
    const isEmpty = Array.isArray(answer) && !answer.length
    if (codeOf(reply) === 0 || isEmpty) asker?.tell(messageOf(reply))
    return answer
  }
  return ask(() => send().then(tidy), refusal, asked, { read: readAll, name })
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
  asked?: Options,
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
  return askCoded(send, wrap, read, asked, name)
}

const inAddressOrBody = (method: Call['method'], sent?: object) =>
  method === 'GET' ? { method, query: sent as Query } : { method, body: sent ?? {} }

const micro =
  (method: Call['method']): Request<object | undefined> =>
  (key, sent, reader, asked = {}) => {
    const header = sent instanceof FormData ? 'setMicroServiceHeaderFormData' : 'setMicroServiceHeader'
    const send = () =>
      communication({ base: '_mService', key, header, ...inAddressOrBody(method, sent), ...asked })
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
    const send = () => communication({ base: '_server_new', key, ...inAddressOrBody(method, sent), ...asked })
    return askCoded(send, readTables, reader, asked, sentAs(key, sent))
  }

/** The core web service: the reader gets the whole reply, with its tables. */
export const coreService = { get: core('GET'), post: core('POST') }

/** Any other server, whose replies have forms of their own; `refusal` finds what a reply refuses, and why. */
export const otherService =
  (
    base: ServerBase,
    header?: Call['header'],
    refusal: Reader<string | undefined> = () => undefined,
  ): Request<Partial<Call>> =>
  async (key, call, reader, asked = {}) => {
    const send = () => communication({ base, key, header, ...call, ...asked })
    const hasBearer = header === 'setMicroServiceHeaderFormData'
    const name = sentAs(key, call.body)
    return ask(hasBearer ? () => withToken(send) : send, refusal, asked, { read: reader, name })
  }

/** The message of a failure for a list or a widget that shows it itself. */
export const failureText = (error: unknown) =>
  t(
    (error instanceof RequestError && error.told) ||
      (isUnreached(error) ? 'Check your connection, then try again.' : somethingWrong),
  )
