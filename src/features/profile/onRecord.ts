import { type Asker, askAs, whoAsks } from '#server/asker'
import { refused } from '#server/errors'
import { messageOf, number, record } from '#server/read'
import { reasonIn } from '#server/reason'
import type { Answering } from '#server/servers'

const coded = record({ code: number })

/**
 * For what is on record and can be changed. A server that says why it doesn't give it has refused it: taken for
 * nothing, it would be overwritten from an empty form.
 */
export function onRecord<T, Wanted>(ask: () => Answering<T, Wanted>): Answering<T, Wanted> {
  const asker = whoAsks()
  let reason = ''
  const hear: Asker['hear'] = (reply, name) => {
    if (coded(reply).code === 0) reason = reasonIn(messageOf(reply))
    asker?.hear?.(reply, name)
  }
  return askAs({ tell() {}, isUnseen: false, ...asker, hear }, ask).then(stored => {
    if (reason) throw refused(reason)
    return stored
  })
}
