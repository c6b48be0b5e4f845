import { setServerTime } from '#base/clock'
import { communication } from './communication'
import { record, reply, text } from './read'

const serverTime = reply(record({ currentDateTime: text }))

/** Asks the server for its time; without an answer the clock runs on as it is. */
export async function headCommunication() {
  const answer = await communication({ base: '_mService', key: 'getServerTime' }).catch(() => undefined)
  setServerTime(serverTime(answer).data.currentDateTime)
}
