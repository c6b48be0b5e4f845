import { now } from '#base/clock'
import { getDateTime } from '#base/dates'
import { getCompanyCode } from '#base/identity'
import { onceALogin } from '#base/once'
import { t } from '#base/translate'
import { user } from '#base/user'
import { sessionVars } from '#base/vars'
import deployment from '#deployment'
import { loggerAnalyticsAPICall } from '#device/analytics'
import { toastAlert } from '#frame/toast'
import { apisController, type Query } from '#server/addresses'
import { type Call, communication } from '#server/communication'
import { RequestError, refused, somethingWrong } from '#server/errors'
import { asIs, first, id, messageOf, number, type Read, type Reader, record, text } from '#server/read'
import { reasonIn } from '#server/reason'
import { type Asked, ask, type Request, sentAs, withToken } from '#server/servers'

const pmsUser = record({
  TokenId: text,
  EmployeeId: id,
  SignUpId: id,
  Subscription: text,
  UserFullName: text,
})

/** The user, as the performance server knows them. */
export type PmsUser = Read<typeof pmsUser>

/** The companies that sign in, and change their tasks, in a way of their own. */
export const isPelk = () => deployment.performance.pelkConfiguration.includes(getCompanyCode().toLowerCase())

function logFailure({ status, responseText }: RequestError, params: object) {
  const time = getDateTime(now(), { sqlTime: true }).sqlTime
  const event = {
    Event: 'PELK-PMS',
    EventCategory: 'Authentication for PELK PMS error',
    EventLabel: `Params - ${JSON.stringify(params)}\n Response - ${JSON.stringify({ status, responseText })}`,
    apiCode: status,
    apiMessage: '',
    apiUrl: apisController.address('_mService', 'pmsGetAuthenticationDetail'),
    timeTaken: 0,
    statusText: 'Error',
    network: null,
    apiStartTime: time,
    apiEndTime: time,
  }
  loggerAnalyticsAPICall(event)
}

const codeIn = record({ code: number })

/** The server answered, but has no such user: another try won't help. It may have said why. */
function unknownUser(reply: unknown) {
  const reason = reasonIn(verdict(reply).ErrorMessage || messageOf(reply))
  return Object.assign(refused(reason || 'Performance reviews are not set up for you.'), { isNone: true })
}

const signInOnce = onceALogin(async (userToken: string): Promise<PmsUser> => {
  const params = isPelk() ? {} : { SubscriptionName: getCompanyCode() }
  const call: Call = isPelk()
    ? { base: '_mService', key: 'pmsGetAuthenticationDetail', body: { userTokenId: userToken } }
    : { base: '_pms_base', key: 'authenticationForPMS', body: { UserTokenId: userToken, ...params } }
  const signIn = async () => {
    const reply = await communication({ ...call, header: 'setMicroServiceHeader', timeout: 35_000 })
    const me = first(pmsUser)(isPelk() ? record({ data: asIs })(reply).data : reply)
    if (me?.TokenId) return me
    throw [undefined, 0, 1].includes(codeIn(reply).code) ? unknownUser(reply) : refused()
  }
  const logged = (error: unknown): never => {
    if (error instanceof RequestError) logFailure(error, params)
    throw error
  }
  try {
    const me = await withToken(() => signIn().catch(logged))
    sessionVars.pmsAuthenticationDetails = me
    return me
  } catch (error) {
    // A 401 may tell that the login itself has ended.
    if (!(error instanceof RequestError) || error.isNone || error.status === 401) throw error
    // The performance server was not reached: one Retry is enough for all that waited for the sign-in.
    throw new RequestError('Error in PMS authentication, please try again')
  }
})

/**
 * Signs in at the performance server, once for each token of the login. It tells the user nothing; every request calls it
 * by itself.
 */
export const authenticateUserForPMS = () => signInOnce(user?.authToken ?? '')

interface AskedOfPms extends Omit<Asked, 'zeroIsNone'> {
  /** Told where a refusal has no text of its own. With it, an empty reply is a refusal too. */
  fallback?: string
  /** What a good reply must show besides. */
  isDone?: Reader<boolean>
  /** Tells a refusal's `ErrorMessage` or `Message` alone, without its code. */
  withoutCode?: boolean
  /** A notice beside the alert where the request fails. */
  failure?: string
  /** Code 0 refuses a change; elsewhere it may say that there is nothing. */
  isChange?: boolean
}

const verdict = record({ Status: asIs, ErrorMessage: text, ErrorCode: text, Message: text })

/** Some replies are a list, whose first entry tells how it went. */
const told = first(record({ Code: number, Message: text }))

/** For `isDone`. */
export const hasStatus: Reader<boolean> = reply => !!verdict(reply).Status

export function pmsRefusal(reply: unknown, { fallback, isDone, withoutCode, isChange }: AskedOfPms) {
  const { Status, ErrorMessage, ErrorCode, Message } = verdict(reply)
  const said = told(reply)
  const isNo = !!isChange && said?.Code === 0 && Status !== true
  const isRefused =
    Status === false || ErrorMessage || isNo || (fallback && !reply) || isDone?.(reply) === false
  if (!isRefused) return
  const withCode = ErrorMessage && ErrorCode ? `${ErrorMessage} Error code ${ErrorCode}` : ErrorMessage
  return (
    (withoutCode ? ErrorMessage || Message : withCode) || (isNo && said.Message) || fallback || somethingWrong
  )
}

function explain(error: unknown, { failure, quiet }: AskedOfPms): never {
  if (!(error instanceof RequestError)) throw error
  if (error.status === 401)
    throw new RequestError('Authorization has been denied for this request.', 401, '', 'Unauthorized')
  if (failure && !quiet && !error.mayBeDone) toastAlert(t(failure))
  throw error
}

function request<T>(toCall: (me: PmsUser) => Omit<Call, 'base'>, reader: Reader<T>, asked: AskedOfPms) {
  const callOf = (me: PmsUser): Call => ({
    base: '_pms_base',
    header: 'SETCOMMONREQUESTHEADER',
    ...toCall(me),
  })
  const callOfNow = () => callOf(pmsUser(sessionVars.pmsAuthenticationDetails))
  const sendAs = (me: PmsUser) => communication({ ...callOf(me), ...asked })
  const send = async () => {
    const me = await authenticateUserForPMS()
    return sendAs(me)
      .catch(async error => {
        if (!(error instanceof RequestError) || error.status !== 401) throw error
        // The sign-in has ended, as that of an earlier login does. Whoever else waits shares the new one.
        if ((await authenticateUserForPMS()) === me) signInOnce.forget()
        return sendAs(await authenticateUserForPMS())
      })
      .catch(error => explain(error, asked))
  }
  const name = () => {
    const { key, body, query } = callOfNow()
    return sentAs(key, { body, query })()
  }
  const tellRefusal = (refusal: string) => toastAlert(t(refusal), 3000)
  const judged = { ...asked, zeroIsNone: false, tellRefusal }
  return ask(send, reply => pmsRefusal(reply, asked), judged, { read: reader, name })
}

/** What is sent, or how to make it of the signed-in user. */
type Sent<T> = T | ((me: PmsUser) => T) | undefined

const made = <T extends object>(sent: Sent<T>, me: PmsUser) =>
  typeof sent === 'function' ? (sent(me) as T) : sent

interface Pms {
  get: Request<Sent<Query>, AskedOfPms>
  post: Request<Sent<Record<string, unknown>>, AskedOfPms & { query?: Query }>
}

/**
 * The performance server: the reader gets the whole reply. One with `Status` false or an `ErrorMessage` is a refusal,
 * which is told in a notice and ends the operation; a `quiet` request throws it instead, and `anyCode` lets it pass.
 */
export const pms: Pms = {
  get: (key, query, reader, asked = {}) => request(me => ({ key, query: made(query, me) }), reader, asked),

  post: (key, body, reader, asked = {}) =>
    request(me => ({ key, method: 'POST', body: made(body, me) }), reader, { isChange: true, ...asked }),
}
