import type { ServerBase } from '#deployment/deployment'
import { loading } from '#frame/loader'
import { t } from '#frame/translate'
import { user } from '#session/user'
import { sessionVars } from '#session/vars'
import type { Query } from './addresses'
import { type Call, communication } from './communication'
import { aborted, ajaxErrorCall, networkError, RequestError } from './errors'
import { generateMicroServiceForNonEmployeeToken, generateMicroServiceToken, renewEarly } from './token'

/** What a caller may ask of a request beside its answer. */
export interface Asked extends Pick<Call, 'timeout' | 'signal' | 'outlivesLogin' | 'headers' | 'address'> {
  /** Covers the page while the request runs; on unless told otherwise. */
  loader?: boolean
  /** No cover and no message: the caller shows the RequestError itself, as lists and widgets do. */
  quiet?: boolean
  /** Gives the caller every reply, also one whose code says that it was refused. */
  anyCode?: boolean
}

/** A good answer of the micro-services. */
export interface MicroReply<T> {
  code: number
  data: T
  message: string
}

/** A good answer of the core web service, its tables read. */
export type CoreReply<Tables> = { Code: number; Message: string } & Tables

const isOnline = () => navigator.onLine

/**
 * Sends a request as every screen needs it: refused offline, with the busy cover, and repeated where the user asks
 * for it. Goes on only with a good answer; where the user gives up it ends with an AbortError.
 */
async function ask<T>(send: () => Promise<T>, refusal: (reply: T) => string | undefined, asked: Asked) {
  for (;;) {
    if (!isOnline()) {
      if (asked.quiet) throw new RequestError('')
      await networkError()
      throw aborted()
    }
    const done = asked.quiet || asked.loader === false ? undefined : loading()
    let failure: unknown
    try {
      const reply = await send()
      const refused = asked.anyCode ? undefined : refusal(reply)
      if (refused === undefined) return reply
      failure = new RequestError(refused, 200)
    } catch (error) {
      failure = error
    } finally {
      done?.()
    }
    if (asked.quiet || !(failure instanceof RequestError)) throw failure
    if (!(await ajaxErrorCall(failure, failure.status !== 200))) throw aborted()
  }
}

/** One repeat with a new token after a refusal for want of a valid one. */
async function withToken<T>(send: () => Promise<T>) {
  if (user && !user.mServiceJWT) await generateMicroServiceToken()
  else renewEarly()
  const sentWith = user?.mServiceJWT
  try {
    return await send()
  } catch (error) {
    if (!(error instanceof RequestError && error.status === 401 && user)) throw error
    if (user.mServiceJWT === sentWith) await generateMicroServiceToken()
    return send()
  }
}

const refusal = (reply: MicroReply<unknown> | null) =>
  reply?.code === 1 ? undefined : (reply?.message ?? '')

const micro =
  (method: 'GET' | 'POST' | 'PUT') =>
  <T = unknown>(key: string, sent?: object, asked: Asked = {}) =>
    ask<MicroReply<T>>(
      () =>
        withToken(() =>
          communication({
            base: '_mService',
            key,
            method,
            ...(method === 'GET' ? { query: sent as Query } : { body: sent ?? {} }),
            header: sent instanceof FormData ? 'setMicroServiceHeaderFormData' : 'setMicroServiceHeader',
            ...asked,
          }),
        ),
      refusal,
      asked,
    )

/** The micro-services. What is sent by `get` goes into the address; a form goes out as a form. */
export const microService = { get: micro('GET'), post: micro('POST'), put: micro('PUT') }

/** The same for somebody who checks identity cards without being an employee. */
export const scannerService = <T>(key: string, body: object, asked: Asked = {}) =>
  ask<MicroReply<T>>(
    async () => {
      const send = () =>
        communication<MicroReply<T>>({
          base: '_mService',
          key,
          body,
          header: 'setMicroServiceHeaderNonEmployee',
          ...asked,
        })
      if (!sessionVars.scannerUserDetails?.mServiceToken) await generateMicroServiceForNonEmployeeToken()
      try {
        return await send()
      } catch (error) {
        if (!(error instanceof RequestError && error.status === 401)) throw error
        await generateMicroServiceForNonEmployeeToken()
        return send()
      }
    },
    refusal,
    asked,
  )

/** The core web service sends its tables as JSON texts within its JSON. */
function readTables<T extends object>(reply: T): T {
  if (!reply) return reply
  const read = (name: string, value: unknown) => {
    if (name === 'Code') return Number(value)
    if (typeof value !== 'string' || !/^\s*[[{]/.test(value) || !name.startsWith('Table')) return value
    try {
      return JSON.parse(value)
    } catch {
      return value
    }
  }
  return Object.fromEntries(Object.entries(reply).map(([name, value]) => [name, read(name, value)])) as T
}

const core =
  (method: 'GET' | 'POST') =>
  <Tables = object>(key: string, sent?: object, asked: Asked & Pick<Call, 'header'> = {}) =>
    ask<CoreReply<Tables>>(
      async () =>
        readTables(
          await communication<CoreReply<Tables>>({
            base: '_server_new',
            key,
            method,
            ...(method === 'GET' ? { query: sent as Query } : { body: sent ?? {} }),
            ...asked,
          }),
        ),
      reply => (reply?.Code === 1 ? undefined : (reply?.Message ?? '')),
      asked,
    )

/** The core web service. */
export const coreService = { get: core('GET'), post: core('POST') }

/** Any other server, whose replies have forms of their own; `refusal` finds what a reply refuses, and why. */
export const otherService =
  (base: ServerBase, header?: Call['header'], refusal?: (reply: unknown) => string | undefined) =>
  <T>(key: string, call: Partial<Call> = {}, asked: Asked = {}) =>
    ask<T>(
      () => communication({ base, key, header, ...call, ...asked }),
      reply => refusal?.(reply),
      asked,
    )

/** The performance-management service. */
export const pmsService = otherService('_pms_base', 'SETCOMMONREQUESTHEADER')

/** The message of a failure for a list or a widget that shows it itself. */
export const failureText = (error: unknown) =>
  t(
    (error instanceof RequestError && (error.responseJSON?.message || error.message)) ||
      'Check your connection, then try again.',
  )
