import { sessionSignal } from '#base/scope'
import { hardware, type Sms } from './hardware'

/** The one-time password of a text message of the suite: the word before the first full stop. */
export function readOtp({ originatingAddress = '', messageBody = '' }: Partial<Sms>) {
  if (!originatingAddress.toLowerCase().includes('vqe')) return ''
  const end = messageBody.indexOf('.')
  return end < 0 ? '' : messageBody.slice(0, end).trimEnd().split(' ').pop()!
}

/** Hands over every one-time password that arrives by text message until `signal` ends; only Android tells. */
export async function startSMSReceiver(onOtp: (otp: string) => void, signal: AbortSignal) {
  const stop = await hardware.receiveSms(message => {
    const otp = readOtp(message)
    if (otp && !signal.aborted) onOtp(otp)
  })
  if (!stop) return false
  if (signal.aborted || sessionSignal().aborted) stop()
  for (const ending of [signal, sessionSignal()]) ending.addEventListener('abort', stop, { once: true })
  return true
}
