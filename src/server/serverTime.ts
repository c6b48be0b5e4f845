import { setServerTime } from './clock'
import { communication } from './communication'

/** Asks the server for its time; without an answer the clock runs on as it is. */
export async function headCommunication() {
  const reply = await communication<{ data?: { currentDateTime?: string } }>({
    base: '_mService',
    key: 'getServerTime',
  }).catch(() => undefined)
  if (reply) setServerTime(reply.data?.currentDateTime)
}
