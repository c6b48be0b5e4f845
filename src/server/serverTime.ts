import { lastServerTime, setServerTime } from '#base/clock'
import { communication } from './communication'
import { getIVKey } from './crypto'
import { RequestError } from './errors'
import { record, reply, text } from './read'

const serverTime = reply(record({ currentDateTime: text }))

/** Asks the server for its time; without an answer the clock runs on as it is. */
export async function headCommunication() {
  const answer = await communication({ base: '_mService', key: 'getServerTime' }).catch(() => undefined)
  setServerTime(serverTime(answer).data.currentDateTime)
}

const isAnswered = (error: unknown) => error instanceof RequestError && error.status > 0

/**
 * Signs in with what is encrypted by the server's date. Where the phone's was another one, no server could read it: once
 * the right one is known, it goes out again.
 */
export async function byServerDate<Reply extends { Code: number }>(send: () => Promise<Reply>) {
  const date = getIVKey()
  const reply = send()
  const isRefused = await reply.then(({ Code }) => Code !== 1, isAnswered)
  // Some replies don't show when they were written.
  if (isRefused && !lastServerTime()) await headCommunication()
  return isRefused && getIVKey() !== date ? send() : reply
}
