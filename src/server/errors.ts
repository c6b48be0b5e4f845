import { firstTexts } from '#base/firstTexts'
import { t } from '#base/translate'
import { alert } from '#frame/popups'
import { messageOf } from './read'

/** A request that failed, or that the server refused. */
export class RequestError extends Error {
  override name = 'RequestError'
  /** The HTTP status; 0 where no reply came. */
  status: number
  responseText: string
  responseJSON?: { message?: string; Message?: string }
  title?: string
  /** The server may have done what it was asked for, although no clear answer came. */
  mayBeDone = false
  /** What another try does, where that isn't plain: the button says so. */
  retryText?: string
  /** The server has nothing to give, and may have said why: another try won't help. */
  isNone = false

  constructor(message: string, status = 0, responseText = '', title?: string) {
    super(message)
    this.status = status
    this.responseText = responseText
    this.title = title
    try {
      this.responseJSON = JSON.parse(responseText)
    } catch {
      // Not every reply is JSON.
    }
  }

  /** What the server, or the request in its place, has to say to the user. */
  get told() {
    const { status } = this
    const isForUser = status < 500 && (status === 403 || !turnedBack[status])
    return (isForUser && messageOf(this.responseJSON)) || this.message || turnedBack[status] || ''
  }
}

/** By status, what the user can do where a server, or a gateway before it, lets nothing through. It has no words for them. */
const turnedBack: Record<number, string | undefined> = {
  401: firstTexts.messages.tokenFetchError,
  403: 'Access was refused. Please try another network, or ask your IT team.',
  413: 'This is too large to send. Please shorten it, or choose a smaller file.',
  429: 'There are too many requests right now. Please wait a minute, then try again.',
}

/** The same would be turned back again. */
const isInVain = (status?: number) => status === 403 || status === 413

export const somethingWrong = 'Something went wrong. Please try again.'

export const unclear = "We don't know yet whether it has arrived. Please check before you try again."

const firstTry = 'Your first try may have arrived. Please check before you send it again.'

/** A refusal of another try: the first one, which had no clear answer, may be its cause. */
export function refusedAgain(message: string, advice = firstTry) {
  const hint = t(advice)
  return message.includes(hint) ? message : `${t(message)} ${hint}`.trim()
}

/** No reply came at all. */
export const isUnreached = (error: unknown) => error instanceof RequestError && error.status === 0

/** The server, or a gateway before it, has said something. */
export const isAnswered = (error: unknown): error is RequestError =>
  error instanceof RequestError && error.status > 0

/** The server may have done what it was asked for. */
export const mayBeDone = (error: unknown) => error instanceof RequestError && error.mayBeDone

/** The server, or a gateway before it, failed at its work: it may have done it all the same, or be at it still. */
export const hasFailed = (error: unknown): error is RequestError =>
  error instanceof RequestError && error.status >= 500

/** A server's no, for an answer that says so in its own way, or lacks what was asked for. */
export const refused = (message = '') => new RequestError(message, 200)

/** The server answered, and said no. */
export const isRefusal = (error: unknown): error is RequestError =>
  error instanceof RequestError && error.status === 200

/** The server answered that there is nothing. */
export const isNone = (error: unknown): error is RequestError => error instanceof RequestError && error.isNone

/** For `catch`: a failure without words of its own gets these. */
export const inWords =
  (message: string, title?: string) =>
  (error: unknown): never => {
    if (!(error instanceof RequestError)) throw error
    throw new RequestError(error.told || message, error.status, '', title ?? error.title)
  }

/** Ends an operation that the user gave up or that nobody waits for any more; no one reports it. */
export const aborted = () => new DOMException('', 'AbortError')

/** The same where the user goes to look whether what they have sent has arrived. `forget` is for who gives it up. */
export const toLook = (forget: () => void) => Object.assign(aborted(), { forget })

export const isToLook = (error: unknown): error is ReturnType<typeof toLook> =>
  !!(error as Partial<ReturnType<typeof toLook>>)?.forget

/** The same where what they would send has arrived before, and they want no other one. */
export const sentBefore = () => Object.assign(aborted(), { isSentBefore: true })

export const isSentBefore = (error: unknown) =>
  !!(error as Partial<ReturnType<typeof sentBefore>>)?.isSentBefore

export const isAborted = (error: unknown) => (error as Error)?.name === 'AbortError'

const { messageTitle, messageSubject, messageButton } = firstTexts

/** Those that mean the same by “Retry” are asked as one. */
const questions = new Map<string, Promise<boolean>>()

/**
 * Tells the user once of whatever failed meanwhile, and whether to try again. What may have been done already, and would
 * be done twice, waits for a look at it: "Retry" is only the second button there.
 */
export function ajaxErrorCall(error?: unknown, mayRetry = false): Promise<boolean> {
  const failure = error instanceof RequestError ? error : undefined
  const canRetry = mayRetry && !isInVain(failure?.status)
  const mayDouble = canRetry && !!failure?.mayBeDone
  const unreached = navigator.onLine ? messageSubject.servicefail : messageSubject.networkError
  const unexplained = isRefusal(error) ? somethingWrong : mayDouble ? unclear : unreached
  const [ok, retry] = [t(messageButton.ok), t(failure?.retryText ?? messageButton.retry)]
  const cancel = t(messageButton.cancel)
  const [btnText, secondBtnTxt] = mayDouble ? [ok, retry] : canRetry ? [retry, cancel] : [ok]
  const kind = `${mayDouble} ${retry}`
  const question =
    questions.get(kind) ??
    alert({
      title: t(failure?.title ?? messageTitle.ohSnapTitle),
      message: t(failure?.told || unexplained),
      btnText,
      secondBtnTxt,
    })
      .then(answer => canRetry && answer === (mayDouble ? 'second' : 'main'))
      .finally(() => questions.delete(kind))
  questions.set(kind, question)
  return question
}

/** Goes on once there is a network. Without one the user tries again, or gives up. */
export async function needNetwork(title?: string) {
  const failure = new RequestError('', 0, '', title)
  while (!navigator.onLine) if (!(await ajaxErrorCall(failure, true))) throw aborted()
}
