import { setServerTime } from '#base/clock'
import { Happening } from '#base/happening'
import { sessionSignal } from '#base/scope'
import type { ServerBase } from '#deployment/deployment'
import { apisController, carriesCookies, type Query } from './addresses'
import { forgetLists } from './again'
import { aborted, RequestError } from './errors'
import { type HeaderSetter, headersFor, isSigned } from './headers'
import { network } from './network'
import { checkCertificate } from './pinning'
import { isRecord } from './read'

/** When a server was last asked, by the phone's clock. */
export let lastAPIHitTime = 0

/** The user has sent something to a server. */
export const posted = new Happening()

/** A server has taken a change. */
export const changed = new Happening()

export interface Call {
  base: ServerBase
  key: string
  /** The whole address, where it isn't one of the table's. */
  address?: string
  method?: 'GET' | 'POST' | 'PUT' | 'DELETE'
  query?: Query
  /** Sent as JSON, or as it is where it is a form. */
  body?: unknown
  header?: HeaderSetter
  /** More headers, which replace those of `header`. */
  headers?: Record<string, string>
  /** Milliseconds for the answer, beside the time that a slow line needs to send the body. */
  timeout?: number
  /** Ends the request beside the end of the login. */
  signal?: AbortSignal
  /** Leaves the cookie to another login, which may have it by now. */
  withoutCookie?: boolean
  /** Goes on when the login ends. */
  outlivesLogin?: boolean
  /** Is no sign that the user is at work. */
  isPassive?: boolean
  /** Its reply may say that there is nothing: so it only reads. */
  zeroIsNone?: boolean | ((message: string) => boolean)
  /** It changes something, whatever its name says. */
  isChange?: boolean
  reply?: 'json' | 'text' | 'blob'
  /** Its replies say by a code how it went. */
  isCoded?: boolean
  /** The caller judges the code, and may do without one. */
  anyCode?: boolean
}

/** A bare list says it by itself. */
const saysHow = (reply: unknown) =>
  isRecord(reply) ? Object.keys(reply).some(name => /^(code|message)$/i.test(name)) : Array.isArray(reply)

/** Whoever judges a change would take it for a no. */
const isNothing = (reply: unknown) => reply === null || (isRecord(reply) && !Object.keys(reply).length)

/** Neither empty nor a page that came in place of the answer. */
const isPlain = (text: unknown) => /^\s*[^\s<]/.test(String(text))

/** Many a request that is posted only reads: these say so by their names, which two others borrow. */
const onlyReads =
  /(^|\/)(get(?!Submit|ApproveReject)|check|fetch|download|search|validate|verify(CIF|GST)|calculat|fillAll|dropDown|leave(Type|Date)Change|dayPartChange|leavePassbook|oas(?!Mark)|regularization_info|claim_(other|fuel|edit|standard)|\w+_(get|master|old)|lastPunch|tweets|CDView|doDownload|dashboard_|leave_transaction|createSas)[^/]*$/i

/** What isn't posted only reads, but for these. */
const changesUnposted = /delete|revise/i

/** Nobody answered, or a gateway that had no answer itself. */
const unanswered = [0, 502, 504, 524]

const sizeOf = (part: unknown) => (part instanceof Blob ? part.size : String(part ?? '').length)

/** Ms in which a line of 200 kbit/s has sent it; nobody waits for more than ten minutes. */
function sendingTime(body: unknown) {
  const parts = body instanceof FormData ? [...body.values()] : [body]
  const size = parts.reduce<number>((sum, part) => sum + sizeOf(part), 0)
  return Math.min(size / 25, 600_000)
}

/** For the servers that want no headers of their own. */
const ownHeaders = ({ reply = 'json' }: Call, body: unknown): Record<string, string> => ({
  ...(reply === 'json' ? { Accept: 'application/json' } : {}),
  ...(typeof body === 'string' ? { 'Content-Type': 'application/json; charset=utf-8' } : {}),
})

/** Every way to the suite's servers ends here. No reply is kept: an old one would set the clock back, or outlive its user. */
export function send(address: string, request: RequestInit) {
  const fresh = { ...request, cache: 'no-store' } as const
  return carriesCookies(address) && request.credentials !== 'omit'
    ? network.fetchWithCookies(address, fresh)
    : fetch(address, fresh)
}

/** Sends one request and gives its reply. Throws a RequestError, or an AbortError where nobody waits any more. */
export async function communication<T>(call: Call): Promise<T> {
  const isWhole = call.body === undefined || call.body instanceof FormData
  const body = isWhole ? call.body : JSON.stringify(call.body)
  const method = call.method ?? (call.body === undefined ? 'GET' : 'POST')
  const address = call.address ?? apisController.address(call.base, call.key, call.query)
  // Whoever hears of it may end the login.
  const login = sessionSignal()
  if (method === 'POST' && !call.isPassive) posted.tell()
  const changes =
    method === 'GET'
      ? changesUnposted.test(call.key)
      : call.isChange || (!call.zeroIsNone && !onlyReads.test(call.key))

  const ending = new AbortController()
  const end = () => ending.abort()
  const signals = [call.signal, call.outlivesLogin ? undefined : login]
  for (const signal of signals) {
    if (signal?.aborted) throw aborted()
    signal?.addEventListener('abort', end)
  }
  let late = false
  let isSent = false
  const timer = setTimeout(
    () => {
      late = true
      end()
    },
    (call.timeout ?? (method === 'GET' ? 30_000 : 60_000)) + sendingTime(body),
  )

  try {
    const headers: Record<string, string> = {
      ...(call.header ? await headersFor[call.header](address) : ownHeaders(call, body)),
      ...call.headers,
    }
    if (method === 'POST' && typeof body === 'string' && !call.header && isSigned(address))
      headers['X-Request-Code'] = (await import('./signature')).signature(body)
    await checkCertificate(address)
    if (!call.isPassive) lastAPIHitTime = Date.now()
    isSent = true
    if (changes && !call.isPassive) forgetLists()
    const response = await send(address, {
      method,
      body: body as BodyInit | undefined,
      headers,
      credentials: call.withoutCookie ? 'omit' : 'same-origin',
      signal: ending.signal,
    })
    setServerTime(response.headers.get('Date'))
    if (!response.ok) throw new RequestError('', response.status, await response.text())
    const reply = await (call.reply === 'blob' ? response.blob() : response.text())
    // A reply that was here already must not reach the next login either.
    ending.signal.throwIfAborted()
    // One that can't be read, such as an empty one, is no answer.
    const answer = typeof reply === 'string' && call.reply !== 'text' ? JSON.parse(reply) : reply
    const isUnclear = call.anyCode ? changes && isNothing(answer) : !saysHow(answer)
    if ((call.isCoded && isUnclear) || (call.reply === 'text' && !isPlain(answer))) throw new SyntaxError()
    if (changes) changed.tell()
    return answer
  } catch (error) {
    const isAnswered = error instanceof RequestError
    if (!isAnswered && ending.signal.aborted && !late) throw aborted()
    const isUnderWay = isSent && changes
    // What we give up is as what a gateway gives up.
    const failure = isAnswered ? error : new RequestError('', late && isUnderWay ? 504 : 0)
    failure.mayBeDone = isUnderWay && unanswered.includes(failure.status)
    throw failure
  } finally {
    clearTimeout(timer)
    for (const signal of signals) signal?.removeEventListener('abort', end)
  }
}
